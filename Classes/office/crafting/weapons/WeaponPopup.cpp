/*
 * Holds what the weapon pop-ups share: the look of each rank, the drawing of costs and options,
 * and the check before paying. The functions take rows of the data tables and read the player's
 * amounts from the game state at the moment of the call, so a screen must call them again after a
 * change. The base class itself only makes sure that the pictures are loaded.
 */
#include "Classes/office/crafting/weapons/WeaponPopup.h"

#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/draw/Sprite.h"

#include <algorithm>

using namespace Office;

namespace WeaponLayer {

namespace {

// Also the last index of rankLooks, which is in the order of the ranks; a further rank needs both
// changed.
constexpr int legendRank = 2;
constexpr RankLook rankLooks[] = {
    {{191, 149, 254}, "CWeaponMakeEffectLayer_000", "weapon_rare_tit.png"},
    {{254, 73, 74}, "CWeaponMakeEffectLayer_001", "weapon_hero_tit.png"},
    {{253, 240, 110}, "CWeaponMakeEffectLayer_002", "weapon_choice_legend.png"},
};

void showAmount(TextWidget* text, int64_t amount, bool isEnough) {
    text->setText(CommaNumber(amount));
    // The colour is set in both cases, because the same text is used again and would otherwise
    // stay red.
    text->label()->setTextColor(isEnough ? Color4{} : Color4{255, 0, 0});
}

}  // namespace

// ---- Weapons

const RankLook& lookOfWeapon(const Value& weapon) {
    // A rank outside the table takes the nearest look: 5 gives the legend's, -1 the first.
    return rankLooks[std::clamp(weapon["Rank"].toInt(), 0, legendRank)];
}

// The ID is filled up to four digits: 123 gives \"Mitem_0123.png\".
std::string pictureOfWeapon(const Value& weapon) { return formatted("Mitem_%04d.png", weapon["ID"].toInt()); }

void showRankMark(Node* icon, const Value& weapon, float scale) {
    // For a legend the mark is left just as the layout has it.
    if (weapon["Rank"].toInt() == legendRank) return;
    Sprite* mark = Layouts::part<Sprite>(icon, "MarkSprite");
    mark->showFrame(lookOfWeapon(weapon).titlePicture);
    mark->setScale(scale);
}

// ---- Costs

void showCost(Node* icon, const ResourceAmount& cost) {
    using Layouts::part;
    const Value& item = tables().getResourceData(cost.id);
    showText(icon, "NameText", localizable(item["name"].text()));
    part<Sprite>(icon, "RankSprite")->showFrame(formatted("ui_resourceItem_grade%02d.png", item["grade"].toInt()));
    part<Button>(icon, "IconButton")->setPictures(item["img"].text());
    showText(icon, "PageText", CommaNumber(cost.count, "/"));
    // What the player owns, red if it is too little: with 3 of 5 needed, a red 3 stands here and
    // the 5 in PageText.
    showAmount(part<TextWidget>(icon, "CountText"), game().GetResource(cost.id), cost.isOwned());
}

// Exactly enough counts as enough: a price of 500 with 500 gold isn't red.
void showPrice(TextWidget* text, int64_t gold) { showAmount(text, gold, gold <= game().GetGold()); }

bool canPay(const std::vector<ResourceAmount>& resources, int64_t gold, Callback<void()> again) {
    auto isOwned = [](const ResourceAmount& cost) { return office().hasCrests(cost.id, cost.count); };
    // Stops at the first lack, so gold is looked at only when all resources are there. The retry
    // goes to the gold check alone.
    return std::ranges::all_of(resources, isOwned) && office().canPay(Lack::Gold, gold, std::move(again));
}

// ---- Options

const Value& optionKindOf(int type) { return tables().getWeaponOptionData()[formatted("%03d", type)]; }

std::string iconOfOption(const Value& kind) {
    return formatted("Images/WeaponLayer/08_specialitem_character%02d.png", kind["OptionIconType"].toInt());
}

void showOption(Node* row, const _stItem_option& option, int reached, const CArmyData* army) {
    const Value& kind = optionKindOf(option.optionType);
    auto percent = static_cast<float>(option.minValue);
    // A card's class scales the option: 10 with a factor of 1.25 shows \"12.5%\". Without a card
    // the item's own value stands.
    if (army) percent *= tables().getArmyEquipPlusValue(armyClassOfCard(army->grade), "Option");

    Layouts::part<ImageView>(row, "IconSprite")->setPicture(iconOfOption(kind));
    TextWidget* title = showText(row, "OptionText", kind["Title"].toText());
    TextWidget* value = showText(row, "ValueText", formatted("%.1f%%", percent));
    // Yellow marks an option at its maximum. It goes by the reached value, not by the percentage
    // shown, so a card's factor doesn't change it.
    if (reached >= kind["MaxValue"].toInt())
        for (TextWidget* text : {title, value}) text->label()->setTextColor({255, 255, 0});
    // Must follow the yellow: with a card the value is green even at the maximum, and only the
    // title stays yellow.
    if (army) value->label()->setTextColor({75, 255, 75});
}

// ---- The pop-up

WeaponPopup::WeaponPopup() {
    // Done in the constructor, so the sheets are requested before a subclass loads its layout in
    // its init method.
    for (const char* sheet : {"ResourceUI.plist", "WeaponLayer_Texture_01.plist"}) addPlistCache(sheet);
}

}  // namespace WeaponLayer
