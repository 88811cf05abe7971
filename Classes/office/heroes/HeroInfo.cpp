/*
 * Builds the popup about one hero: his profile, his stats and what he wears. The worn items are
 * fetched once and feed both the stat bonuses and the row of slots. drawStats() works out the
 * numbers, and drawStat() shows them on a gauge.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/heroes/HeroProfile.h"
#include "Classes/office/heroes/HeroStats.h"
#include "engine/draw/Sprite.h"

namespace Office {

namespace {

constexpr TextStyle statStyle{
    .size = 18, .color = {201, 184, 149}, .outline = {46, 35, 26}, .kerning = 4, .align = Align::Left};

void drawStat(Node* frame, int row, int own, int fromItems) {
    // The gauge shows the whole, the labels its parts: 100 of his own and 20 from items fill it to
    // 120 and read "100" and "+20".
    Node* gauge = drawStatGauge(frame, row, own + fromItems);
    Label* number = _putStr(gauge, gauge->width() - 295, center, CommaNumber(own), statStyle, 1);
    if (fromItems < 1) return;
    _putStr(gauge, number->position().x + number->width() + 4, center, CommaNumber(fromItems, "+"),
            statStyle.colored({255, 201, 107}), 1);
}

void drawStats(Node* frame, const _CARD_DATA_INFO& hero, const WornItems& worn) {
    // Slots can be empty, hence the check for null before an item's kind is compared.
    auto fromItems = [&](int kind) {
        int sum = 0;
        for (const CEquipItem* item : worn)
            if (item && item->location == kind) sum += item->value();
        return sum;
    };
    // Indexed by the row of heroStats, so both must keep the same order, and a further stat needs
    // a further entry here.
    constexpr int raisedBy[] = {ItemKind::Weapon, ItemKind::Accessory, ItemKind::Armour};
    for (int row = 0; const HeroStat& stat : heroStats) {
        drawStat(frame, row, hero.*stat.value + stat.guildBonus(hero), fromItems(raisedBy[row]));
        ++row;
    }
}

void drawEquipment(Node* frame, const WornItems& worn) {
    Node* box = drawProfileBox(frame, "ui_title_hero_useitem.png", 129, 86.5f);
    // Empty slots are drawn too; the first three stand at x 66, 172 and 278.
    for (int slot = 0; slot < std::ssize(worn); ++slot)
        drawHeroSlot(drawSprite(box, itemBoxPicture, {.x = 66 + 106 * slot, .y = 64}), slot, worn[slot]);
}

}  // namespace

void openViewHeroInfo(int heroId) {
    Node* frame = office().getPopupBG(PopupStyle::Ornamented, {956, 668}, pressing<OfficeButton::ClosePopup>);
    _CARD_DATA_INFO hero = game().GetHeroInfo(heroId, levelOfHero(heroId));

    drawHeroProfile(frame, heroId, hero);
    WornItems worn = heroEquipSlots(heroId);
    drawStats(frame, hero, worn);
    drawEquipment(frame, worn);
    backKey().pushSubSeq(BackCode::HeroInfo);
}

}  // namespace Office
