/*
 * Draws the pop-up in which a hero is upgraded: his figure, his values now and at the next level,
 * the crests and the price. openViewHeroUpgrade works out one HeroStep and hands it to the parts,
 * so that they agree on what is lacking and whether a next level exists. Nothing here is updated
 * in place: after a gained level, raise opens the whole pop-up again with Celebrate::Yes.
 */
#include "Classes/Shake/CBright.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/effects/NodeLooks.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/UpgradeFrame.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/heroes/HeroStats.h"
#include "Classes/office/heroes/HeroUpgrade.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

using namespace Office;

namespace {

constexpr int figureX = 192, figureY = 172;
// Distance between two stats. The block of the next level is offset by a multiple of it.
constexpr float rowStep = 34;
constexpr TextStyle statStyle{.size = 30, .color = {255, 244, 227}, .outline = {46, 35, 26}, .kerning = 4};
constexpr TextStyle noteStyle{.size = 25, .color = {209, 158, 98}, .align = Align::Left};
constexpr TextStyle warningStyle{.size = 26, .color = {254, 40, 47}, .align = Align::Left};

// Accepts a null effect and then does nothing, so callers can pass on the result of a drawing call
// unchecked. The animation isn't looped.
void playOnce(Skeleton* effect, std::string_view name, std::string_view animation) {
    if (!effect) return;
    effect->setName(name);
    effect->play(0, animation, false);
    effect->removeAfter(0);
}

// Expects the level already gained. The figure may be null; the effects on the frame play all the
// same.
void celebrate(Node* frame, Skeleton* figure, int level) {
    if (figure) {
        setBright(figure);
        figure->run(act::sequence({CBright::create(0.2f, 1.2f), act::wait(0.8f), CBright::create(1, 0)}));
    }
    playOnce(drawSkeleton(frame, "hero_upgrade", figureX, figureY, OfficeZ::Panel, 1), "UpgradeEffect", "animation");
    // The second effect is kept for a level that changes the hero's skin compared with the level
    // before.
    if (getHeroSkin(level) == getHeroSkin(level - 1)) return;
    playOnce(drawSkeletonFile(frame, "hero_evolution", center, whole(frame->height() / 2) - 70, 1000, 1),
             "EvolutionEffect", "hero_evolution");
}

/// Without a next level, its box says so.
void drawValues(Node* frame, const HeroValues& now, const HeroValues* next) {
    constexpr Size boxSize{435, 122};
    float boxX = frame->width() * 0.75f - 30;
    drawPanel(frame, "ui_hero_markcount_box.png", {}, boxSize, {boxX, 330})->setColor({200, 200, 200});
    drawSprite(frame, "N_01_a_heropop_level01.png", {.x = boxX, .y = 395});
    Node* nextBox = drawPanel(frame, "ui_hero_itembox_bg.png", {}, boxSize, {boxX, 161});
    drawSprite(frame, "N_01_a_heropop_level02.png", {.x = boxX, .y = 225});
    if (!next)
        _putText(nextBox, center, center, localizable("kelMorOfficeLayer_070"),
                 noteStyle.sized(24).aligned(Align::Center), {.width = 400, .height = 100});

    Vec2 place{frame->width() / 2 + 30, frame->height() - 124};
    drawSprite(frame, "ui_hero_pop_arrow.png", {.x = place.x + 165, .y = place.y - 98})->setRotation(90);
    for (const HeroStat& stat : heroStats) {
        auto drawRow = [&](Vec2 at, int value, std::optional<int> gain) {
            _putTextScale(frame, at.x, at.y, localizable(stat.titleKey), statStyle, 92);
            // Both rows add the guild bonus of the current values, so their totals differ by
            // exactly the gain. With attack 1,000 now, 1,100 next and a bonus of 50, the gauges
            // get 1,050 and 1,150, and the gain is 100.
            drawUpgradeGauge(frame, at + Vec2{50, 0}, value + stat.guildBonus(now), stat.fullGauge, gain);
        };
        drawRow(place, now.*stat.value, {});
        // The next level's rows lie 2 * 34 + 100 = 168 lower. The first stat stands 124 below the
        // frame's top now and 292 below it for the next level.
        if (next) drawRow(place - Vec2{0, 2 * rowStep + 100}, next->*stat.value, next->*stat.value - now.*stat.value);
        place.y -= rowStep;
    }
}

void drawCrests(Node* frame, const HeroStep& step) {
    Node* box =
        drawPanel(frame, "Images/Temp/N_01_a_heropop_markcount_box.png", {}, {215, 40}, {frame->width() - 28.5f, 41});
    // The position given above now means the right edge, so the box reaches from 243.5 to 28.5
    // short of the frame's right side.
    box->setAnchor(Anchor::right);
    drawSprite(box, tables().getResourceData(step.crestId)["img"].text(), {.x = -10, .scale = 0.9f});
    // What the player owns goes above the box; what the step costs goes inside it, aligned to the
    // right.
    _putStr(box, 40, box->height() + 12,
            CommaNumber(game().GetResource(step.crestId), localizable("kelMorOfficeLayer_041")), noteStyle.sized(18));
    _putStr(box, box->width() - 14, center, CommaNumber(step.crestCount),
            Style::outlined.sized(25).aligned(Align::Right));
}

void drawCrestWarning(Node* panel) {
    _putStr(panel, 28, panel->height() - 34, localizable("kelMorOfficeLayer_080"), warningStyle);
    _putText(panel, 28, panel->height() - 66, localizable("kelMorOfficeLayer_081"), warningStyle.sized(20), {450, 36});
    _putText(panel, 28, panel->height() - 90, localizable("kelMorOfficeLayer_082"), warningStyle.sized(20), {450, 36});
}

/// Tells that the hero has outgrown his hall. It stops nobody.
void drawHallSticker(Node* panel, int heroLevel) {
    const CObjectManager* hall = game().heroOffice;
    // Without a hall there is no level to compare with, so no sticker is drawn.
    if (!hall) return;
    int hallLevel = hall->getOBJ_Level();
    // The table is asked with the hall's level less one: a hall at level 3 looks up 2. A hero
    // exactly at the level found already gets the sticker.
    if (heroLevel < nearestEntry(hall->staticData["HeroTech"], hallLevel - 1, 10).toInt()) return;

    Node* sticker = drawPanel(panel, "Images/Temp/00_main_pop_stickerbg.png", {}, {205, 0}, {25, panel->height() / 2});
    sticker->setAnchor(Anchor::left);
    sticker->setName("HallSticker");
    drawSprite(sticker, "Group_1141.png", {.x = 50});
    Node* sign = drawSprite(sticker, "Images/Temp/01_a_hero_pop_sticker01.png",
                            {.x = sticker->width() - 60, .y = sticker->height() / 2 + 10});
    // Names the hall level to reach: 4 for a hall at level 3.
    _putStr(sign, center, center, std::to_string(hallLevel + 1), Style::outlined.sized(35));
    _putTextScale(sign, center, sign->height() / 2 - 32, localizable("kelMorOfficeLayer_083"), Style::outlined, 110);
}

void drawPrice(Node* frame, const HeroStep& step, int level) {
    Node* panel = drawPricePanel(frame, 390);
    // The warning and the sticker share the panel, so at most one is drawn, and missing crests
    // come first. At the highest level neither appears.
    if (step.exists) step.lacksCrests ? drawCrestWarning(panel) : drawHallSticker(panel, level);
    MenuItemSprite* button =
        office().drawButton(panel, "ui_buy_btn.png", OfficeButton::ConfirmHeroUpgrade,
                            {.name = "ConfirmHeroUpgradeButton", .x = panel->width() - 146, .z = OfficeZ::Panel});
    drawBuyBtnIMG(button, Currency::Gold, step.expCost);
    // Only the highest level disables the button. Lacking crests or gold merely turns it grey, and
    // a press still reaches ButtonCB.
    button->setEnabled(step.exists);
    if (!step.exists || step.lacksCrests || step.lacksGold) button->setColor({128, 128, 128});
}

}  // namespace

void Office::openViewHeroUpgrade(int heroId, Celebrate rise) {
    const CHeroData* hero = game().getHeroDataWithHeroId(heroId);
    // Leaves before the frame is drawn, so an id without hero data opens nothing.
    if (!hero) return;
    HeroStep step(*hero);
    // The next level is looked up even at the highest one, so its result may be used only when
    // step.exists holds.
    _CARD_DATA_INFO now = game().GetHeroInfo(heroId, hero->level), next = game().GetHeroInfo(heroId, hero->level + 1);

    Node* frame = drawUpgradeFrame("ui_title_hero_upgrade.png", 42, BackCode::HeroUpgrade);
    drawCivilSign(frame, now.activeCivil, figureX, 292);
    Skeleton* figure = drawHeroChar(frame, heroId, figureX, figureY, HeroStand::WithName);
    // Needs the figure just drawn, since it brightens that very one.
    if (rise == Celebrate::Yes) celebrate(frame, figure, hero->level);
    drawValues(frame, now, step.exists ? &next : nullptr);
    _putTextScale(frame, 28, 46, localizable("kelMorOfficeLayer_077"), noteStyle, 540);
    drawCrests(frame, step);
    drawPrice(frame, step, hero->level);
}
