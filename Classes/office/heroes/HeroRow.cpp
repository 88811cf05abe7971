/*
 * Draws a row of heroes to pick from: the backdrop once, then a HeroCard for each hero. The
 * constructor sets up the stand and, for a hero the table knows, his name and level. The figure
 * and the buttons are hung on the stand by later calls. drawFigure has to come before
 * markAsCurrent and shade, since both look the figure up by figureTag and pass over it when it
 * isn't there. drawInfoButton and markAsCurrent use the labels, so they need a card for which
 * isKnown() holds.
 */
#include "Classes/office/heroes/HeroRow.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

namespace Office {

namespace {

constexpr TextStyle buttonStyle{.size = 32, .color = {255, 248, 226}, .outline = {86, 36, 0}, .kerning = 4};

// The end point mirrors the start: from Width the ornament travels to 0, from 0 to Width. With the
// anchor on the side it comes from, it starts wholly outside and ends flush with the opposite
// edge.
Sprite* slideOrnamentIn(Node* parent, Vec2 from, Vec2 anchor) {
    Sprite* ornament = drawSprite(parent, "ui_h_bg_deco.png", {.x = from.x, .y = from.y, .anchor = anchor});
    ornament->run(act::ease(Ease::CircularIn, act::moveTo(0.3f, {Width - from.x, from.y})));
    return ornament;
}

}  // namespace

void drawHeroRowBackdrop(Node* parent) {
    auto band = GradientLayer::create({54, 37, 7}, {0, 0, 0, 0}, {MidX, -200}, {Width, 548});
    band->setPosition(0, 74);
    // Starts invisible, so that nothing shows during the 0.2 seconds of waiting before the fade.
    band->setOpacity(0);
    band->run(act::sequence({act::wait(0.2f), act::fadeIn(0.2f)}));
    parent->addChild(band);

    slideOrnamentIn(parent, {Width, 622}, Anchor::topLeft);
    Sprite* lower = slideOrnamentIn(parent, {0, 74}, Anchor::bottomRight);
    // Both flips together turn the picture by half, so that one file serves two opposite corners.
    lower->setFlipX(true);
    lower->setFlipY(true);
}

HeroCard::HeroCard(Node* row, int heroId, int index)
    : heroId_(heroId),
      stand_(drawSprite(row, "ui_hero_stand_light_01.png", {.x = xOf(index), .y = 241, .tag = heroId})) {
    _CARD_DATA_INFO info = game().GetHeroInfo(heroId, levelOfHero(heroId));
    // An id of 0 marks a hero the table lacks. Both labels then stay empty, and isKnown() reads
    // that from name_.
    if (info.heroId == 0) return;
    Vec2 place = namePlace();
    name_ = _putStr(stand_, place.x, place.y, info.name, Style::outlined.sized(26), 2);
    level_ = _putStr(stand_, place.x, place.y + 28, formatted("Lv.%02d", info.level), Style::outlined, OfficeZ::Panel);
}

Vec2 HeroCard::namePlace() const { return {stand_->width() / 2, stand_->height() + 300}; }

Skeleton* HeroCard::drawFigure() {
    return drawHeroFigure(stand_, heroId_, center, whole(stand_->height()) - 25, figureTag);
}

void HeroCard::drawInfoButton(MenuItem::Function function) {
    // Half the name's width plus a gap of 25: a name 100 wide puts the button 75 from the name's
    // place.
    Vec2 place = namePlace() + Vec2{name_->width() / 2 + 25, 0};
    SetButton(
        stand_, "ui_hero_info_btn.png", std::move(function),
        {.name = formatted("HeroInfo%d", heroId_), .x = place.x, .y = place.y, .z = OfficeZ::Button, .tag = heroId_});
}

void HeroCard::drawChooseButton(MenuItem::Function function) {
    Node* button =
        SetButton(stand_, "ui_buy_btn02.png", std::move(function),
                  {.name = formatted("ChooseHero%d", heroId_), .y = -25, .z = OfficeZ::Button, .tag = heroId_});
    _putStr(button, center, center, localizable("CExploreChoiceHeroPopupLayer_002"), buttonStyle);
}

void HeroCard::markAsCurrent(std::string_view pulsingPicture, float y) {
    constexpr int highlightTag = 400;
    // Hung on the row, not on the stand, so that z -1 puts it behind the stand. It takes over the
    // stand's x once and won't follow if the stand moves later.
    drawSprite(stand_->parent(), "ui_hero_choice_list_bg.png",
               {.x = stand_->position().x, .y = 336, .z = -1, .scale = 1.4f, .tag = highlightTag});
    if (auto* figure = stand_->child<Skeleton>(figureTag)) figure->play(0, "victory", true);
    drawSprite(stand_, "ui_hero_choice_on.png",
               {.name = formatted("CurrentHero%d", heroId_), .y = -10, .z = OfficeZ::Panel});
    // One pulse lasts 1.3 seconds and never drops below an opacity of 64, so the picture dims
    // without vanishing.
    drawSprite(stand_, pulsingPicture, {.y = y})
        ->run(act::forever(act::sequence({act::fadeTo(0.7f, 255), act::fadeTo(0.6f, 64)})));
    for (Label* label : {name_, level_}) label->setTextColor({255, 255, 0});
}

void HeroCard::shade(Color3 stand, Color3 figure) {
    stand_->setColor(stand);
    if (Node* drawn = stand_->childByTag(figureTag)) drawn->setColor(figure);
}

}  // namespace Office
