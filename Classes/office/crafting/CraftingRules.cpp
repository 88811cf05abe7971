/*
 * Works out the workshop's rules from the data tables and the player's state: which recipes can be
 * paid, how a choice is numbered, which item a product stands for and which weapons a hero is
 * offered. Nothing is kept between calls, so each answer follows the tables and resources of the
 * moment. Recipe and weapon rows come in as raw table values and leave as ResourceAmount lists.
 */
#include "Classes/office/crafting/CraftingRules.h"

#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/battles/WarCards.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"

#include <algorithm>
#include <cmath>

bool ResourceAmount::isOwned() const { return game().GetResource(id) >= count; }

namespace Office {

namespace {

constexpr int firstEssence = 7, lastCrest = 14, idsOfARank = 4;
constexpr size_t mostMaterials = 3, weaponsOfAHero = 3;

// Rank and item type must both be 0 to 2, and exactly two resources listed. A row of rank 3 is
// left out, and so is one with a single resource.
bool canBeShown(const Value& weapon) {
    auto isOneOfThree = [](const Value& number) { return number.toInt() >= 0 && number.toInt() <= 2; };
    return isOneOfThree(weapon["Rank"]) && isOneOfThree(tables().getItemData(weapon["ID"].toInt())["Type"]) &&
           weapon["Resources"].size() == 2;
}

}  // namespace

// ---- Recipes

std::vector<int> workshopItemIds() {
    std::vector<int> ids = tables().getResourceItemIdsWithItemType(ResourceItemType::Crest, ResourceItemType::Essence);
    std::ranges::sort(ids);
    return ids;
}

std::vector<ResourceAmount> materialsOf(const Value& recipe) {
    std::vector<ResourceAmount> materials;
    // Rows without a positive count take up none of the three places: counts of 0, 2, 1, 4 and 5
    // give 2, 1 and 4.
    for (const Value& row : recipe["List"].items())
        if (row["count"].toInt() > 0 && materials.size() < mostMaterials)
            materials.push_back({row["itemid"].toInt(), row["count"].toInt()});
    return materials;
}

bool canCompose(int id) {
    return std::ranges::any_of(tables().getResourceData(id)["composes"].items(), [](const Value& recipe) {
        std::vector<ResourceAmount> materials = materialsOf(recipe);
        // all_of is true for an empty list, so without the first test a recipe with no materials
        // would count as payable.
        return !materials.empty() && std::ranges::all_of(materials, &ResourceAmount::isOwned);
    });
}

// Among several recipes the number is the index plus one. A sole recipe is 1 if it has more than
// one material, otherwise 0.
int recipeNumberOf(const Value& recipes, int recipe) {
    if (recipes.size() > 1) return recipe + 1;
    return materialsOf(recipes[0]).size() > 1 ? 1 : 0;
}

// Rounds to the nearest whole number, but never below 1: 2.5 gives 3, and 0.4 gives 1.
int countAtSlider(float value) { return std::max(static_cast<int>(std::lround(value)), 1); }

std::optional<ExchangeType> exchangeTypeOf(int id, int recipeCount, int recipe) {
    using enum ExchangeType;
    // Up to firstEssence the id alone decides. Above it the number of recipes does, and a count
    // other than 2 or 3 has no exchange.
    if (id <= firstEssence) return id == firstEssence ? EssenceFirst : Crest;
    if (recipeCount == 2) return recipe == 0 ? EssenceFirst : EssenceSecond;
    if (recipeCount == 3) return recipe == 2 ? CrestDisassembly : Crest;
    return std::nullopt;
}

int getResourceCivilType(int id) {
    // Within the range, ids 8, 9 and 10 give 1, 2 and 3, as do 12, 13 and 14, while 11 falls
    // between the two groups and gives 0.
    return id >= Resource::AsianCrest && id <= lastCrest ? (id + 1) % idsOfARank : Civil::None;
}

// ---- Production

int productIdOf(const Value& product, int civil) {
    int type = product["itemType"].toInt();
    std::vector<int> ids = tables().getResourceItemIdsWithItemType(type);
    std::erase_if(ids,
                  [&](int id) { return tables().getResourceData(id)["grade"].toInt() != product["grade"].toInt(); });
    if (ids.empty()) return 0;
    if (type == ResourceItemType::Essence) return ids.front();
    // The crests of a grade are taken to have consecutive ids in the order of the civilisations:
    // if the lowest is 8, the civilisation two after Asia gets 10. One without a crest gets the
    // lowest.
    return std::ranges::min(ids) + (Resource::crestOf(civil) ? civil - Civil::Asia : 0);
}

std::string productionTimeText(int minutes) {
    // Three texts: 45 is shown as minutes, 120 as 2 hours, and 135 as 2 hours and 15 minutes.
    if (minutes < 60) return formatted(localizable("ResourceItemProductionNode_003"), minutes);
    if (minutes % 60 == 0) return formatted(localizable("ResourceItemProductionNode_001"), minutes / 60);
    return formatted(localizable("ResourceItemProductionNode_002"), minutes / 60, minutes % 60);
}

// ---- Equipment

int yieldGradeOf(const CEquipItem& item) {
    // Raised to 0 first, because the remainder of a negative number would be negative. A table
    // value of 4 gives 1.
    return std::max(tables().getItemData(item.itemId)["MakeResourceItemType"].toInt(), 0) % 3;
}

std::vector<Value> weaponsOf(int heroId) {
    std::string_view civil = Civil::keyOf(game().GetHeroInfo(heroId, 1).activeCivil);
    std::vector<Value> weapons;
    for (const Value& weapon : tables().getCustomizeWeaponData()[formatted("ID_%03d", heroId)][civil].items())
        if (canBeShown(weapon) && weapons.size() < weaponsOfAHero) weapons.push_back(weapon);
    return weapons;
}

std::vector<ResourceAmount> resourcesOfWeapon(const Value& weapon) {
    std::vector<ResourceAmount> resources;
    for (const Value& row : weapon["Resources"].items())
        resources.push_back({row["IntegerID"].toInt(), row["Count"].toInt()});
    return resources;
}

}  // namespace Office
