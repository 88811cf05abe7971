/*
 * Draws the page about a hero from the card data it is handed, without reading which hero is
 * current. drawHeroProfile() puts portrait and story on the left and the skills in a box on the
 * right. The gauge and the titled box are offered separately, so that a caller can add stats and
 * further boxes in the same look.
 */
#include "Classes/office/heroes/HeroProfile.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Gauges.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/heroes/HeroStats.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace Office {

namespace {

constexpr TextStyle storyStyle{.size = 18, .color = {209, 158, 98}, .align = Align::Left};
constexpr TextStyle statNameStyle{.size = 30, .color = {255, 244, 227}, .outline = {46, 35, 26}, .kerning = 4};

void drawPortrait(Node* frame, int heroId, const _CARD_DATA_INFO& hero) {
    // A civilisation below 1 is shown with the sign of the first.
    drawCivilSign(frame, std::max(hero.activeCivil, 1), 240, 325);
    drawHeroChar(frame, heroId, 240, 195, HeroStand::WithName);
    _putStrRect(frame, 60, frame->height() - 113, hero.contents, storyStyle, {370, 65});
}

void drawSkillText(Node* row, std::string_view description) {
    constexpr Size view{310, 60};
    auto scroll = ScrollView::create(view);
    Label* text = _putStrRect(scroll, 0, 0, description, storyStyle, {280});
    text->setAnchor(Anchor::bottomLeft);
    // The inner height follows the text, so a description taller than the 60 of the view can be
    // scrolled; the size must be known before the jump to the start.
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
    // The centre lies half the box's height below its upper edge, which keeps that edge 94 under
    // the top of the frame: 668 - 94 - 155 = 419.
    Node* box = drawProfileBox(frame, "ui_title_hero_skill.png", height, frame->height() - 94 - height / 2);
    // A hero with fewer than three skills simply gets fewer rows.
    for (int i = 0; i <= specialSkill && i < std::ssize(hero.skills); ++i) {
        // The rows are centred at 242, 152 and 62; being 86 high and 90 apart, they leave a gap of
        // 4.
        Node* row = drawPanel(box, "ui_hero_skillinfo_box.png", {}, {420, 86},
                              {box->width() / 2, height - 68 - 90 * static_cast<float>(i)});
        // The special skill's icon is found by the hero's id, the others by the skill's own id.
        if (i == specialSkill)
            drawSprite(row, formatted("ui_sp_skill_icon_%02d.png", heroId), {.x = 45, .y = 45, .scale = 0.65f});
        else
            drawSprite(row, formatted("ui_skill_icon_%02d.png", hero.skills[i].id), {.x = 45, .y = 45, .scale = 0.8f});
        drawSkillText(row, hero.skills[i].contents);
    }
}

}  // namespace

void drawHeroProfile(Node* frame, int heroId, const _CARD_DATA_INFO& hero) {
    drawPortrait(frame, heroId, hero);
    game().PlayVocTalk(heroId);
    drawSprite(frame, "ui_title_hero_info.png", {.y = frame->height() - 32});
    drawPanel(frame, "ui_hero_pop_tagline.png", {}, {2, 510}, {frame->width() / 2 - 25, frame->height() - 82})
        ->setAnchor(Anchor::top);
    drawSkills(frame, heroId, hero);
}

Node* drawStatGauge(Node* frame, int row, int value) {
    const HeroStat& stat = heroStats[row];
    // Counts downwards from the top stat: rows 0, 1 and 2 lie at 104, 70 and 36.
    const int y = 104 - 34 * row;
    _putTextScale(frame, 72, y, localizable(stat.titleKey), statNameStyle, 100);
    Node* gauge = drawSprite(frame, "ui_hero_pop_gagebg.png", {.x = 127, .y = y, .anchor = Anchor::left});
    // The full gauge is the first argument and the value the second.
    _drawGage(gauge, "ui_hero_pop_gage_bar.png", static_cast<float>(_percent(stat.fullGauge, value)));
    return gauge;
}

Node* drawProfileBox(Node* frame, std::string_view title, float height, float y) {
    Node* box = drawPanel(frame, "ui_hero_itembox_bg.png", {}, {450, height}, {frame->width() * 0.75f - 20, y});
    drawSprite(box, title, {.y = height});
    return box;
}

}  // namespace Office
