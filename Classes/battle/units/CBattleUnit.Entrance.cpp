/*
 * Brings a unit onto the field in the way SetUnitAppear is asked for. Nobles get a staged
 * entrance, common and elite soldiers drop from above, and guards that walk in receive a march
 * point. The noble's path is the long one: drawActionApperArmy sets godTime, stages the show and
 * promises SetActionBegin, which puts the unit in place, clears godTime and lets it stand.
 */
#include "Classes/battle/units/CBattleUnit.h"

#include "Classes/battle/effects/UnitLooks.h"
#include "Classes/battle/field/kelMorBattleMapLayer.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Place.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/base/Log.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

namespace {

struct NobleEntrance {
    int id;
    int sound;
    std::vector<const char*> effects;  // endings of the figures' names
    Blend blend = Blend::normal();
};

// Null means that the id has no row. The table is static, so the pointer stays valid.
const NobleEntrance* entranceOf(int armyId) {
    constexpr int silent = 0;
    static const NobleEntrance entrances[] = {
        {501, 81, {"noscreen"}},
        {502, 82, {"noscreen"}},
        {503, 83, {"noscreen"}},
        {504, 84, {"noscreen"}},
        {505, 85, {"noscreen"}},
        {506, 86, {"noscreen"}},
        {507, 87, {"effect"}, Blend::additive()},
        {508, 88, {"noscreen"}, Blend::additive()},
        {509, 89, {"effect"}},
        {510, silent, {"noscreen"}},
        {511, 91, {"effect", "noscreen"}},
        {512, 92, {"effect"}, Blend::additive()},
        {601, silent, {}},
    };
    auto found = std::ranges::find(entrances, armyId, &NobleEntrance::id);
    return found == std::end(entrances) ? nullptr : found;
}

void stage(CBattleUnit& noble, const NobleEntrance& entrance) {
    bool isPlayers = noble.side == Side::Player;
    if (entrance.sound) game().PlayEffectGain(entrance.sound, noble.soundGain);
    faceRight(noble.skeleton, isPlayers);
    for (const char* ending : entrance.effects) {
        std::string figure = formatted("WarUnit%03d_%s", noble.id, ending);
        // Noble 507 draws "WarUnit507_effect", blended additively.
        faceRight(drawOnField(noble, figure, "start", entrance.blend), isPlayers);
    }
    // Row 601 has no figures and so raises no wave, however loud it is.
    if (!entrance.effects.empty() && noble.soundGain > 0.5f) noble.scene->mapLayer->setAfterWave(5, 5, 0.2f, 0);
}

}  // namespace

void CBattleUnit::SetUnitAppear(Entrance entrance, Vec2 point) {
    constexpr int guardPost = 600;
    constexpr float dropSeconds = 1.5f;
    if (entrance == Entrance::Appears && isNoble()) {
        logLine("noble %d enters", id);
        drawActionApperArmy(point);
    } else if (entrance == Entrance::Appears &&
               (armyClass == SoldierClass::Common || armyClass == SoldierClass::Elite)) {
        // The unit itself is at its landing point from the start; the skeleton alone is lifted by
        // Height and eased back within 1.5 seconds.
        setPosition(point);
        SetActions(ActionCode::InTheAir);
        giveGodTime(dropSeconds);
        actionTimer = dropSeconds;
        resumeDue_ = true;
        Vec2 ground = skeleton->position();
        skeleton->setPosition(ground + Vec2{0, Height});
        skeleton->run(act::ease(Ease::Out, act::moveTo(dropSeconds, ground)));
    } else if (entrance == Entrance::WalksIn && behaviour == Behaviour::Guard) {
        // The post lies 600 from the unit's own end: on a map 3000 wide, x is 600 for the player
        // and 2400 for the enemy.
        marchPoint = {static_cast<float>(side == Side::Player ? guardPost : scene->mapWidth - guardPost), point.y};
    }
    setZOrder(zOnLane(point.y));
}

void CBattleUnit::drawActionApperArmy(Vec2 point) {
    enter(ActionCode::Entrance);
    godTime = true;
    soundGain = gainAt(point.x);
    game().PlayVocTalk(id, soundGain);

    const NobleEntrance* entrance = entranceOf(id);
    // A noble without a row waits left of the field until SetActionBegin places it a second later.
    setPosition(entrance ? point : Vec2{-MidX, 0});
    float seconds = 1;
    if (entrance) {
        if (skeleton->play(0, "start", false)) seconds = skeleton->playingLength();
        stage(*this, *entrance);
    }
    promise("entrance", seconds, {this, [this, point] { SetActionBegin(point); }});
}

void CBattleUnit::SetActionBegin(Vec2 point) {
    // It may have died before the promise came due.
    if (!alive) return;
    setPosition(point);
    godTime = false;
    SetActions(ActionCode::Stand);
    faceRight(skeleton, side == Side::Player);
}
