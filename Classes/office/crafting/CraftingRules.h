#pragma once

#include "engine/data/Value.h"

#include <optional>
#include <string>
#include <vector>

class CEquipItem;

// The rules of the workshop that need no screen.

namespace ResourceItemType {
enum : int { Crest = 1, Essence = 2 };
}

/// So many of a crest or an essence.
struct ResourceAmount {
    int id = 0;
    int count = 0;
    bool isOwned() const;
};

namespace Office {

// ---- Recipes

/// Crests and essences, in ascending order.
std::vector<int> workshopItemIds();
/// Three at most.
std::vector<ResourceAmount> materialsOf(const Value& recipe);
/// The player has the materials of one of its recipes.
bool canCompose(int id);
/// How the server knows a recipe, from 0, of these.
int recipeNumberOf(const Value& recipes, int recipe);
/// What a slider that is let go at this value means.
int countAtSlider(float value);

enum class ExchangeType { Crest = 0, EssenceFirst = 1, CrestDisassembly = 2, EssenceSecond = 3 };
/// None when the server knows no such exchange.
std::optional<ExchangeType> exchangeTypeOf(int id, int recipeCount, int recipe);
/// 0 for what is no crest.
int getResourceCivilType(int id);

// ---- Production

/// The resource item that stands for a product of a machine; 0 when there is none.
int productIdOf(const Value& product, int civil);
std::string productionTimeText(int minutes);

// ---- Equipment

/// 0 to 2.
int yieldGradeOf(const CEquipItem& item);
/// The rows of the weapons that can be made for a hero, without those that the screens can't show.
std::vector<Value> weaponsOf(int heroId);
std::vector<ResourceAmount> resourcesOfWeapon(const Value& weapon);

}  // namespace Office
