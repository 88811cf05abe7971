/*
 * Picks the picture or figure that flies from a shooter, and the burst where it lands. The unit's
 * kind decides first: armies go through id lists, heroes through a switch, and a gate borrows the
 * catapult's figures. Nothing is kept between the two steps, so the landing works out its look
 * again from the shooter's id and variant.
 */
#include "Classes/battle/effects/Projectiles.h"

#include "Classes/battle/effects/FigureEffect.h"
#include "Classes/battle/units/CBattleUnit.h"
#include "Classes/common/drawing/Drawing.h"
#include "engine/data/Format.h"
#include "engine/services/Files.h"
#include "engine/skeleton/Skeleton.h"

namespace {

constexpr ArmyIds armiesWithOwnShot{47, 52, 53, 54, 59, 62, 67, 72, 86, 87, 88, 91, 92, 95, 96};
constexpr ArmyIds armiesWithSkillShot{52, 53};
constexpr ArmyIds sharingOneShot{3006, 3032, 3101, 3102, 3103, 3105, 3106, 3108};
constexpr int ownerOfSharedShot = 3103;
constexpr ArmyIds armiesWithShotHit{55, 59, 60, 87, 92, 93, 96, 512};
constexpr int armyWithSkillShotHit = 53;

/// Most shooters have none, so it isn't missed.
RefPtr<Node> pictureIfThere(const std::string& name) {
    // Asks for a loaded frame first and a loose file second, so GetPicture is called only for
    // names that were found.
    if (!Pictures::frame(name) && !Files::exists(name)) return nullptr;
    return Sprite::withFrame(GetPicture(name));
}

RefPtr<Node> carry(const CBattleUnit& shooter, std::string_view figure, std::string_view animation, float scale = 1,
                   float y = 0) {
    // The looping figure hangs under an empty node, so whoever moves the node takes the figure
    // along and needn't know its offset.
    RefPtr<Node> carrier = Node::create();
    drawSkeletonAction(carrier, {0, y}, shooter.side,
                       {.figure = figure, .animation = animation, .seconds = 5, .loop = Loop::Yes, .scale = scale});
    return carrier;
}

RefPtr<Node> armyShot(const CBattleUnit& army) {
    // A picture wins over the lists below. The id is padded to two digits: 7 looks for
    // s_07_arm.png, 3006 for s_3006_arm.png.
    if (RefPtr<Node> picture = pictureIfThere(formatted("s_%02d_arm.png", army.id))) return picture;
    if (sharingOneShot.has(army.id)) return carry(army, armyFigure(ownerOfSharedShot, "shoot"), "attk01");
    if (!armiesWithOwnShot.has(army.id)) return nullptr;
    bool isSkill = armiesWithSkillShot.has(army.id) && army.variant == AnimationVariant::SkillShot;
    return carry(army, armyFigure(army.id, "shoot"), isSkill ? "shoot_sk01" : "shoot");
}

RefPtr<Node> heroShot(const CBattleUnit& hero) {
    switch (hero.id) {
        case 1:
            return carry(hero, "HeroUnit01_shoot", "animation", 1.5f);
        case 3:
            return carry(hero, "HeroUnit03_shoot", hero.attackStep == 7 ? "attk08_shoot" : "attk06_shoot", 1, -50);
        case 4:
            // Steps count from zero and animations from one: step 0 plays shoot01.
            return carry(hero, "HeroUnit04_shoot", formatted("shoot%02d", hero.attackStep + 1), 1.5f);
        case 6:
            return pictureIfThere("h01_arm.png");
        case 7:
            return pictureIfThere("HeroUnit07_shoot.png");
        default:
            return nullptr;
    }
}

}  // namespace

RefPtr<Node> makeProjectile(const CBattleUnit& shooter) {
    if (shooter.kind == UnitKind::Army) return armyShot(shooter);
    if (shooter.kind == UnitKind::Hero) return heroShot(shooter);
    if (shooter.kind == UnitKind::Gate) return carry(shooter, armyFigure(ArmyId::GateCatapult, "shoot"), "shoot");
    return nullptr;
}

void drawShotHit(const CBattleUnit& shooter, Vec2 point) {
    if (shooter.kind == UnitKind::Hero) return;
    int id = shooter.kind == UnitKind::Gate ? ArmyId::GateCatapult : shooter.id;
    CBattleUnit* target = shooter.target;
    // 53 has to stay out of this list, or the branch below could not be reached. Its skill hit
    // hangs on the target itself, hence the check that the target is alive.
    if (armiesWithShotHit.has(id))
        drawSkeletonAction(shooter.parent(), point, shooter.side,
                           {.figure = armyFigure(id, "hit"), .animation = "hit", .z = BattleZ::Front});
    else if (id == armyWithSkillShotHit && shooter.variant == AnimationVariant::SkillShot && target && target->alive)
        drawSkeletonAction(target, {center, target->bodySize.height / 2},
                           {.figure = armyFigure(id, "hit"), .animation = "hit_sk01", .z = BattleZ::Front});
}
