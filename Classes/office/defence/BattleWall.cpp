/*
 * Lays two skeletons of the same wall over one another, one for each damage animation, and stops
 * at the first that cannot be made.
 */
#include "Classes/office/defence/BattleWall.h"

#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Place.h"
#include "engine/data/Format.h"
#include "engine/skeleton/Skeleton.h"

void Office::drawBattleWall(Node* parent, int wallImage, bool mirrored) {
    // Images 5 to 7 are lowered by 31, the others by 9: image 6 loads WarWallAni06 and goes down
    // 31.
    float lowered = wallImage >= 5 && wallImage <= 7 ? 31 : 9;
    for (std::string_view half : {"damage_b", "damage_a"}) {
        Skeleton* wall = drawSkeleton(parent, formatted("WarWallAni%02d", wallImage), center, center, 0, 1);
        if (!wall) return;
        wall->setSkin("typeA");
        wall->play(0, half, false);
        // A mirrored wall keeps the skew that drawSkeleton gave it.
        if (!mirrored) wall->setSkew({0, 0});
        wall->setPosition(wall->position() - Vec2{0, lowered});
    }
}
