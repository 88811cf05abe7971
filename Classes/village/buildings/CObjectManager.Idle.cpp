/*
 * Keeps the look of a finished building in step with the game: name plate, news badge, lock and
 * upgrade offer. doCheckUpgrade is the entry and may be called again and again, because each step
 * compares the game's state with what shown_ remembers and draws just the difference. When
 * clearLook has emptied shown_, the next call therefore draws plate and badge anew. A tap on the
 * offer leads through goCheckUpgrade to the guide or to the upgrade popup.
 */
#include "Classes/village/buildings/CObjectManager.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/BuildingTypes.h"
#include "Classes/village/buildings/NamePlate.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/data/Format.h"
#include "engine/scene/Actions.h"
#include "engine/skeleton/Skeleton.h"

namespace {

// Holding exactly the price is enough. A resource other than gold, food or cash can't be paid, so
// it yields no offer.
bool canPay(const CGlobalData& game, int resource, int price) {
    if (resource == Resource::Gold) return game.GetGold() >= price;
    if (resource == Resource::Food) return game.GetFood() >= price;
    return resource == Resource::Cash && game.GetCash() >= price;
}

/// The offer that leads into a new age has them.
void drawWings(Node* button) {
    for (bool isLeft : {true, false}) {
        Sprite* wing = drawSprite(button, "ui_main_revol_wing.png",
                                  {.x = isLeft ? 30 : whole(button->width()) - 30,
                                   .y = whole(button->height() / 2 + 20),
                                   .z = -1,
                                   .anchor = isLeft ? Anchor::right : Anchor::left});
        wing->setFlipX(isLeft);
        // Opposite signs make the wings beat as mirror images: the left turns to -10 and back to
        // 10 while the right turns to 10 and back to -10.
        float down = isLeft ? -10 : 10;
        wing->run(act::forever(act::sequence({act::rotateTo(0.5f, down), act::rotateTo(0.3f, -down)})));
    }
}

}  // namespace

void CObjectManager::doCheckUpgrade() {
    // Must come before updateBadge, which hangs the badge on shown_.title.
    if (!shown_.title) drawNamePlate();
    updateBadge();
    if (isRising() || objState == ObjectState::ReadyToStart || isLocked()) return;

    // The exchange empties shown_.lock, so the fade starts once even though the sprite lives on
    // for three seconds. Gold production then waits for its start button and gets no offer in this
    // call; other buildings go on to the check below.
    if (Sprite* lock = std::exchange(shown_.lock, nullptr)) {
        lock->run(act::sequence({act::fadeOut(3), act::removeSelf()}));
        if (objectId() == Building::GoldProduction) return drawBuildComplete();
        drawProductsing();
    }
    // The offer takes the top place only when it is free, so a full balloon or a start button is
    // not pushed aside. It goes again as soon as the price can't be paid: with a price of 500,
    // dropping from 500 gold to 499 removes it at the next call.
    if (shown_.top == Top::None && canOfferUpgrade())
        drawUpgradeOffer();
    else if (shown_.top == Top::UpgradeOffer && !canOfferUpgrade())
        removeTop();
}

// ---- Name plate and badge

void CObjectManager::drawNamePlate() {
    // Left empty, it gives a plate without a number, as for types that have no levels. The guild
    // hall shows the guild's level instead of its own, and 1 when there is no guild.
    std::optional<int> level = getOBJ_Level();
    NamePlate::Look look{.y = height()};
    if (objectId() == Building::GuildHall) {
        const CGuildData* guild = game().GetPlayerGuildDataByGuildID();
        level = guild ? guild->level : 1;
    } else if (!type().hasLevels()) {
        level.reset();
        look.margin = objectId() == Building::Workshop ? 6 : 20;
    }
    NamePlate plate = NamePlate::draw(this, objectId(), level, look);
    shown_.title = plate.title;
    if (objectId() != Building::Temple) return;

    Node* banner =
        drawPanel(this, "s_age_background.png", {}, {plate.width + 4, 58}, {width() / 2, height() - 14}, 5001);
    banner->setAnchor(Anchor::bottom);
    drawSprite(banner, formatted("s_age_text_%d.png", game().age),
               {.y = whole(banner->height() - 4), .anchor = Anchor::top});
}

void CObjectManager::updateBadge() {
    bool hasNews = false;
    // This call also starts and stops the workshop's figure, so it has to run even when the badge
    // will not change.
    if (objectId() == Building::Workshop) hasNews = doCheckMakeResourceItem();
    if (objectId() == Building::ArmyOffice)
        hasNews =
            !game().armyList.empty() && (!game().newsInfo->newArmyKeys.empty() || game().isCollectionRewardReady());
    if (objectId() == Building::HeroOffice)
        hasNews = !game().equipItems.empty() && !game().newsInfo->newItemKeys.empty();
    // Stores the new answer and compares it with the old one; when they are equal, the badge is
    // already right.
    if (std::exchange(shown_.hasBadge, hasNews) == hasNews) return;

    // Clears everything that hangs on the title, so nothing but the badge should be attached
    // there.
    if (!hasNews) return shown_.title->removeAllChildren();
    drawSprite(shown_.title, "ui_main_icon_new.png",
               {.name = formatted("Badge%d", objectId()), .x = whole(shown_.title->width() + 15)});
}

/// Shows the workshop at work, and answers whether something waits to be fetched there.
bool CObjectManager::doCheckMakeResourceItem() {
    constexpr int recipes = 3;
    bool isRunning = false, isFinished = false;
    // The age opens the recipes one by one: age 2 looks at recipes 1 and 2, and from age 3 on it
    // is all three.
    for (int recipe = 1; recipe <= std::min(recipes, game().age); ++recipe) {
        const CMakeItemData* making = game().getMakeItem(recipe);
        if (!making || making->count < 1) continue;
        int total = tables().getMakeSeconds(recipe);
        int passed = game().GetCurrentGTime(making->startTime);
        // The results are gathered over the recipes, so one may be running while another is
        // finished. With a total of 600 seconds, 200 passed counts as running and 700 as finished.
        isRunning |= passed > 0 && passed < total;
        isFinished |= passed > total;
    }

    if (isRunning && !shown_.workshopFigure) {
        auto figure = Skeleton::create("obj_01_5007_ani");
        drawSprite(this, figure, {.name = "WorkshopAtWork", .y = 0, .tag = 2112, .anchor = Anchor::bottom});
        // Mirrored by a skew rather than a flip; SetFlipX has to use the same values when the
        // building is turned later.
        figure->setSkew({0, isMirrored() ? 180.0f : 0.0f});
        figure->play(0, "action", true);
        shown_.workshopFigure = figure;
    } else if (!isRunning && shown_.workshopFigure) {
        std::exchange(shown_.workshopFigure, nullptr)->removeFromParent();
    }
    return isFinished;
}

// ---- The offer

bool CObjectManager::isAllowedByWonder() const {
    // Without this record nothing may rise. The temple compares the wonder level with the player's
    // level, the others their own level with a cap: under a cap of 5, level 4 may rise and level 5
    // may not.
    const CActiveObject* allowed = game().activeObject;
    if (!allowed) return false;
    if (objectId() == Building::Temple) return allowed->wonderLevel <= game().GetLevel();
    return getOBJ_Level() < levelCapOf(objectId(), *allowed);
}

bool CObjectManager::canOfferUpgrade() const {
    return isAllowedByWonder() && getOBJ_Level() < staticData["MaxUpgradeLv"].toInt() &&
           canPay(game(), staticData["upgradeResID"].toInt(), upgradePrice());
}

void CObjectManager::drawUpgradeOffer() {
    Node* button = showTop(Top::UpgradeOffer, {this, &CObjectManager::goCheckUpgrade});
    drawSprite(button, "Images/Temp/00_main_upgradebtn_on02.png", {.y = whole(button->height() / 2 + 5)});
    if (objectId() == Building::Temple && game().GetActiveData(getOBJ_Level() + 1)->evolution) drawWings(button);
}

void CObjectManager::goCheckUpgrade() {
    constexpr int offerSound = 5;
    game().PlayEffect(offerSound);
    // When startGuide answers true, the guide takes over the tap and no popup opens.
    if (!game().worldLayer->startGuide(this)) openPopup(VillageStatus::BuildingUpgrade);
}
