/*
 * Fever points come in one by one from ghosts or in larger numbers from potions, and are spent all
 * at once. A press on the button starts an event when the points are full, and `doStartFever` then
 * empties them and freezes the battle for the hero's special skill. The points are not capped, so
 * being full means reaching the maximum or passing it.
 */
#include "Classes/battle/heroes/Fever.h"

#include "Classes/battle/events/BattleEvents.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/heroes/BattleHeroes.h"
#include "Classes/battle/hud/BattleHud.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Actions.h"

#include <cmath>

namespace {

/// How long the battle stands still for a hero's special skill.
float feverSeconds(int heroId) {
    constexpr std::array seconds{4.0f, 2.5f, 1.9f, 8.5f, 8.9f, 3.5f, 2.9f, 3.7f, 3.7f};
    // Ids count from 1: hero 1 gets 4 seconds, hero 4 gets 8.5, and an id outside the table gets
    // 3.5.
    return heroId >= 1 && heroId <= std::ssize(seconds) ? seconds[heroId - 1] : 3.5f;
}

}  // namespace

void Fever::doActionFeverPoint(int more) {
    points += more;
    scene->hud->flashFever();
}

void Fever::doActionGhost(Vec2 place) {
    const CBattleUnit* hero = scene->heroes->steeredHero();
    // Without a steered hero or the particle file there is no ghost, and its point is not given
    // either.
    RefPtr<Particles> ghost = hero ? Particles::fromFile("pf_ghost.plist") : nullptr;
    if (!ghost) return;
    // The ghost lives on the HUD layer, so its place on the field is converted to the screen. At
    // zoom 1, with the field at -200, a place at x 500 becomes 300.
    float zoom = scene->mapLayer->zoom, scroll = std::trunc(scene->fieldNode()->position().x * zoom);
    drawSprite(scene->hudLayer, ghost, {.x = scroll + zoom * place.x, .y = place.y * (2 - zoom), .z = BattleZ::Effect});
    ghost->setOpacity(124);
    Vec2 overHero = hero->position() + Vec2{scroll, hero->boundingBox().height};
    // The point counts only after the flight and the short wait, 1.4 seconds after the start.
    ghost->run(act::sequence({act::curveTo(1, overHero, overHero, {Width - 94, 94}), act::wait(0.4f),
                              act::call(this, [this] { doActionFeverPoint(1); }), act::removeSelf()}));
}

void Fever::feverButtonCB() {
    if (isFull() && scene->heroes->takesOrders()) scene->events->start(EventKind::Fever);
}

void Fever::doStartFever() {
    const CBattleUnit* hero = scene->myHero;
    if (!hero || scene->heroes->heroSkills.player.empty()) return;
    // The points go first, so that the redraw finds the fever no longer full and hides its button.
    // The buttons are disabled after the redraw, because refreshing would enable them again.
    points = 0;
    scene->hud->doBattleUI();
    scene->hud->setPlayingButtons(false);
    scene->touches->setTouch(false);
    scene->heroes->doActSpecialSkill(feverSeconds(hero->id));
}
