/*
 * Draws a hero with his stand, level, name, skin and equipment, and changes which hero is current.
 * drawHeroChar() clears the former stand, draws the new one in the chosen manner and sets the
 * figure from drawHeroFigure() on it. The level that picks the skin and the captions comes from
 * levelOfHero(), so heroes the player doesn't own appear at level 1.
 */
#include "Classes/office/heroes/HeroFigure.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/Teams.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

namespace Office {

namespace {

// These mark what lies beside the stand in the parent. Anything given such a tag in the same
// parent is removed when the hero is redrawn.
constexpr int glowTag = 5, nameTag = 168, levelTag = 169;
constexpr TextStyle nameStyle{.size = 30, .color = {255, 244, 227}, .outline = {45, 7, 7}, .kerning = 4};
constexpr TextStyle levelStyle{.size = 25, .outline = {44, 7, 8}, .kerning = 4};

Node* drawLights(Node* parent, int x, int y) {
    Node* light = drawSprite(parent, "ui_hero_stand_light_01.png", {.x = x, .y = y, .tag = OfficeTag::Hero});
    drawSprite(parent, "ui_hero_stand_light_02.png", {.x = x, .y = y + 35, .tag = glowTag})
        ->run(act::forever(act::sequence({act::fadeTo(0.7f, 255), act::fadeTo(0.6f, 64)})));
    return light;
}

void drawName(Node* light, int heroId, HeroStand stand) {
    int level = levelOfHero(heroId);
    Node* parent = light->parent();
    Vec2 place = light->position() - Vec2{0, light->height() / 2 + 5};
    Label* name = _putStr(parent, place.x, place.y, game().GetHeroInfo(heroId, level).name, nameStyle, nameTag);
    name->setZOrder(3);
    _putStr(parent, place.x, place.y + 30, formatted("Lv.%02d", level), nameStyle.sized(25), levelTag)->setZOrder(3);
    // The mark is a child of the light, so x counts from the light's left edge: with a light 200
    // wide and a name 120 wide it is 320 / 2 + 25 = 185, just right of the name.
    if (stand == HeroStand::WithInfoMark)
        drawSprite(light, "ui_hero_info_btn.png", {.x = (light->width() + name->width()) / 2 + 25, .y = -5});
}

}  // namespace

int levelOfHero(int heroId) {
    const CHeroData* hero = game().getHeroDataWithHeroId(heroId);
    return hero ? hero->level : 1;
}

Skeleton* drawHeroChar(Node* parent, int heroId, int x, int y, HeroStand stand) {
    game().SetInitHeroEquipItemSlot();
    // Leaves before anything is removed, so an id below 1 keeps the former hero on show.
    if (heroId < 1) return nullptr;
    // Glow, name and level are siblings of the stand and must go one by one; the figure is the
    // stand's child and goes with it.
    for (int tag : {int{OfficeTag::Hero}, glowTag, nameTag, levelTag}) parent->removeChildByTag(tag);

    if (stand == HeroStand::Shadow) {
        Node* shadow = drawSprite(parent, "ui_shadow.png", {.x = x, .y = y, .z = 5005, .tag = OfficeTag::Hero});
        _putStr(shadow, center, 25, formatted("Lv.%d", levelOfHero(heroId)), Style::outlined.sized(24), 5004);
        return drawHeroFigure(shadow, heroId, center, center, OfficeTag::Hero);
    }
    Node* light = drawLights(parent, x, y);
    if (stand == HeroStand::WithLevel)
        _putStr(light, center, -20, formatted("Lv.%02d", levelOfHero(heroId)), levelStyle, 3);
    else
        drawName(light, heroId, stand);
    return drawHeroFigure(light, heroId, center, whole(light->height()) - 25, OfficeTag::Hero);
}

Skeleton* drawHeroFigure(Node* parent, int heroId, int x, int y, int tag) {
    constexpr std::string_view mixes[][2] = {{"stand", "walk"}, {"walk", "stand"}, {"stand", "attk"}, {"walk", "attk"}};
    Skeleton* figure = drawSkeleton(parent, formatted("HeroUnit%02d", heroId), x, y, 1, tag);
    if (!figure) return nullptr;
    // Blends these changes of movement over 0.1 seconds instead of jumping.
    for (const auto& [from, to] : mixes) figure->setMix(from, to, 0.1f);
    figure->play(0, "stand", true);
    setHeroSkin(figure, levelOfHero(heroId));
    setHeroEquipedItem(figure, heroId);
    return figure;
}

void setHeroEquipedItem(Skeleton* figure, int heroId) {
    bool isArmed = false;
    // Every worn item is put on, because |= doesn't stop at the first success. The base item is
    // used only if none of them answered true.
    for (const CEquipItem* item : game().equipItems)
        if (item->wearerHeroId == heroId) isArmed |= setEquipItemView(item, figure, heroId);
    if (!isArmed) setEquipBaseItem(figure, heroId);
}

void setHeroData(int heroId) {
    CHeroData* chosen = game().getHeroDataWithHeroId(heroId);
    if (!chosen) return;
    game().PlayVocTalk(heroId);
    // In the defence formation only the defence flags and the formation's hero change; the current
    // hero and office().heroId stay as they are.
    if (editedTeam() == TeamKind::Defence) {
        for (CHeroData* hero : game().heroList) hero->isDefenseHero = hero == chosen;
        game().heroFormation->heroId = heroId;
        return;
    }
    // Exactly the chosen hero keeps the flag, as the loop also clears it on all others.
    for (CHeroData* hero : game().heroList) hero->isCurrent = hero == chosen;
    office().heroId = heroId;
    chosen->updateHeroData();
    game().SetSlotToHero();
    game().updateCurrentHero(heroId);
}

}  // namespace Office
