#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CNoneInteractionLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/equipment/ItemPanels.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/heroes/HeroStats.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace Office {

namespace {

constexpr TextStyle storyStyle{.size = 18, .color = {209, 158, 98}, .align = Align::Left};
constexpr TextStyle statNameStyle{.size = 30, .color = {255, 244, 227}, .outline = {46, 35, 26}, .kerning = 4};
constexpr TextStyle statStyle{
    .size = 18, .color = {201, 184, 149}, .outline = {46, 35, 26}, .kerning = 4, .align = Align::Left};

void drawPortrait(Node* frame, int heroId, const _CARD_DATA_INFO& hero) {
    drawCivilSign(frame, std::max(hero.activeCivil, 1), 240, 325);
    drawHeroChar(frame, heroId, 240, 195, HeroStand::WithName);
    _putStrRect(frame, 60, frame->height() - 113, hero.contents, storyStyle, {370, 65});
}

void drawStat(Node* frame, int y, const HeroStat& stat, int own, int fromItems) {
    _putTextScale(frame, 72, y, CLocalizable::localizable(stat.titleKey), statNameStyle, 100);
    Node* gauge = drawSprite(frame, "ui_hero_pop_gagebg.png", {.x = 127, .y = y, .anchor = Anchor::left});
    _drawGage(gauge, "ui_hero_pop_gage_bar.png", static_cast<float>(_percent(stat.fullGauge, own + fromItems)));
    Label* number = _putStr(gauge, gauge->width() - 295, center, CommaNumber(own), statStyle, 1);
    if (fromItems < 1) return;
    _putStr(gauge, number->position().x + number->width() + 4, center, CommaNumber(fromItems, "+"),
            statStyle.colored({255, 201, 107}), 1);
}

void drawStats(Node* frame, const _CARD_DATA_INFO& hero, const WornItems& worn) {
    auto fromItems = [&](int kind) {
        int sum = 0;
        for (const CEquipItem* item : worn)
            if (item && item->location == kind) sum += item->value();
        return sum;
    };
    constexpr int raisedBy[] = {ItemKind::Weapon, ItemKind::Accessory, ItemKind::Armour};
    for (int row = 0; const HeroStat& stat : heroStats) {
        drawStat(frame, 104 - 34 * row, stat, hero.*stat.value + stat.guildBonus(hero), fromItems(raisedBy[row]));
        ++row;
    }
}

/// With a title on its upper edge.
Node* drawBox(Node* frame, std::string_view title, float height, float y) {
    Node* box = drawPanel(frame, "ui_hero_itembox_bg.png", {}, {450, height}, {frame->width() * 0.75f - 20, y});
    drawSprite(box, title, {.y = height});
    return box;
}

void drawSkillText(Node* row, std::string_view description) {
    constexpr Size view{310, 60};
    auto scroll = ScrollView::create(view);
    Label* text = _putStrRect(scroll, 0, 0, description, storyStyle, {280});
    text->setAnchor(Anchor::bottomLeft);
    scroll->setInnerSize({view.width, text->height()});
    scroll->jumpToStart();
    scroll->setPosition(98, 13);
    row->addChild(scroll);
}

/// The third is his special one.
void drawSkills(Node* frame, int heroId, const _CARD_DATA_INFO& hero) {
    constexpr float height = 310;
    constexpr int specialSkill = 2;
    addPlistCache("HeroSkills.plist");
    Node* box = drawBox(frame, "ui_title_hero_skill.png", height, frame->height() - 94 - height / 2);
    for (int i = 0; i <= specialSkill && i < std::ssize(hero.skills); ++i) {
        Node* row = drawPanel(box, "ui_hero_skillinfo_box.png", {}, {420, 86},
                              {box->width() / 2, height - 68 - 90 * static_cast<float>(i)});
        if (i == specialSkill)
            drawSprite(row, formatted("ui_sp_skill_icon_%02d.png", heroId), {.x = 45, .y = 45, .scale = 0.65f});
        else
            drawSprite(row, formatted("ui_skill_icon_%02d.png", hero.skills[i].id), {.x = 45, .y = 45, .scale = 0.8f});
        drawSkillText(row, hero.skills[i].contents);
    }
}

void drawEquipment(Node* frame, const WornItems& worn) {
    Node* box = drawBox(frame, "ui_title_hero_useitem.png", 129, 86.5f);
    for (int slot = 0; slot < std::ssize(worn); ++slot)
        drawHeroSlot(drawSprite(box, itemBoxPicture, {.x = 66 + 106 * slot, .y = 64}), slot, worn[slot]);
}

}  // namespace

void openViewHeroInfo(int heroId) {
    Node* frame = office().getPopupBG(PopupStyle::Ornamented, {956, 668}, pressing<OfficeButton::ClosePopup>);
    // A weapon list may lie below.
    office().popup()->addChild(CNoneInteractionLayer::create(), -1);
    _CARD_DATA_INFO hero = game().GetHeroInfo(heroId, levelOfHero(heroId));

    drawPortrait(frame, heroId, hero);
    game().PlayVocTalk(heroId);
    drawSprite(frame, "ui_title_hero_info.png", {.y = frame->height() - 32});
    drawPanel(frame, "ui_hero_pop_tagline.png", {}, {2, 510}, {frame->width() / 2 - 25, frame->height() - 82})
        ->setAnchor(Anchor::top);

    WornItems worn = heroEquipSlots(heroId);
    drawStats(frame, hero, worn);
    drawSkills(frame, heroId, hero);
    drawEquipment(frame, worn);
    backKey().pushSubSeq(BackCode::HeroInfo);
}

}  // namespace Office
