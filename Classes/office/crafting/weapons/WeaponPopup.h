#pragma once

#include "Classes/common/popups/CPopupLayer.h"
#include "Classes/office/crafting/CraftingRules.h"
#include "engine/ui/Widgets.h"

class CArmyData;
struct _stItem_option;

// What the screens about a hero's own weapons and about options share.

namespace WeaponLayer {

struct RankLook {
    Color4 color;
    std::string_view textKey;
    std::string_view titlePicture;
};
/// Of a row of the weapon table.
const RankLook& lookOfWeapon(const Value& weapon);
std::string pictureOfWeapon(const Value& weapon);
/// On a "WeaponIconNode". The highest rank keeps the layout's own mark.
void showRankMark(Node* icon, const Value& weapon, float scale);

/// Fills a "ResourceIconNode": what is needed, and how many of it the player has.
void showCost(Node* icon, const ResourceAmount& cost);
void showPrice(TextWidget* text, int64_t gold);
/// Otherwise the player is told what he lacks, and `again` runs when he has bought the gold.
bool canPay(const std::vector<ResourceAmount>& resources, int64_t gold, Callback<void()> again);

/// The row of the option table, and its icon.
const Value& optionKindOf(int type);
std::string iconOfOption(const Value& kind);
/// Its icon, name and value on a layout's row, yellow when `reached` is among the best of its kind. An army that wears
/// the item has more of it, in green.
void showOption(Node* row, const _stItem_option& option, int reached, const CArmyData* army);

/// A pop-up with pictures from the weapons' sheets.
class WeaponPopup : public Utility::CPopupLayer {
protected:
    WeaponPopup();
};

}  // namespace WeaponLayer
