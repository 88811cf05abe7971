#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <string_view>

class CArmyData;
class CEquipItem;
class Node;
class Sprite;
struct _AMRY_DATA_INFO;

// The little pictures that come back on every screen: what gauges and rewards show, equipment and armies in their
// slots, army cards, and players. Each is drawn onto a parent, mostly a slot's own picture, and finds its places in it.
// What things cost: PriceTags.h.

/// What gauges, rewards and lists show. Other numbers look like gold.
enum class Icon : int {
    Gold = 1,
    Food = 2,
    Cash = 3,
    Item = 16,
    Villager = 18,
    Shield = 19,
    Experience = 20,
    ActionPoints = 21,
    GuildCoins = 22,
    AttackPoints = 25,
    Defence = 26,
    Crevice = 31,
    Attack = 104,
    Life = 105,
    GoldAndFood = 106,
    Ranking = 107,
    Star = 108,
};
/// None when its sheet isn't loaded.
RefPtr<Sprite> GetItemIcon(Icon icon);

/// Shows a picture as large as this, whatever its own size.
void stretchTo(Node* picture, float width, float height);

// ---- Equipment and armies

Color3 itemGradeColor(int grade);
enum class ItemSlot : int {
    Large = 0,  // with its name, and marked when it is new
    Small = 1,
};
void drawItemIcon(Node* slot, const CEquipItem* item, ItemSlot layout);

/// In its lower left corner a card shows its level, or how it is got.
enum class CardCorner { Level, Source };
/// Of an opponent's card whose level the player may not see.
inline constexpr int unknownLevel = -1;
/// The slot itself becomes transparent. Answers the card; no army draws nothing.
Sprite* drawArmySlotIcon(Node* slot, const CArmyData* army, CardCorner corner = CardCorner::Level);
/// The same without level and cost, for an army that the player need not have. Answers the card; none for an id below
/// 0.
Sprite* drawSimpleArmySlotIcon(Node* slot, int armyId, int grade, bool titleAwarded = false);
/// Plainer, and with values of one's own.
void _drawArmyIcon(Node* slot, const CArmyData* army, const _AMRY_DATA_INFO& info);
/// The large card with the living figure. Its level is the label "LevelLabel".
Sprite* getCardIMG(Node* parent, const CArmyData* army);

// ---- Players

/// 75 points wide and high.
Sprite* drawProfileIMG(Node* parent, int civil, float x, float y, int z, int tag);

enum class PhotoSide : int { Left = 0, Right = 1 };
/// His picture with level, name and civilisation beside it. One who has a photo of his own gets an empty frame for it.
void drawUserInfo(Node* parent, int level, int civil, std::string_view photoAddress, std::string_view name,
                  PhotoSide side);

/// What winners write under the loser's village: 1 to 3.
void drawEmotionMsg(Node* node, int taunt);
