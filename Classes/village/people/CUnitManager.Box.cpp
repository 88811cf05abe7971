/*
 * Gives a villager a box that the player can open for a gift. setRandomBox() puts a balloon on
 * him, and pressing it removes the box and asks the server. The reply sets the times of the next
 * event, records the gift and shows it in a pop-up. The flag hasRandomBox outlives the drawing, so
 * SetUNIT() can draw the balloon when the figure is set up.
 */
#include "Classes/village/people/CUnitManager.h"
#include "Classes/Components/Menu/CRewardIconNode.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/net/replies/VillageReplies.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "engine/scene/Director.h"

// Ties drawing and removal together: removeRandomBox() finds the balloon by this tag alone.
static constexpr int randomBoxTag = 5003;
static constexpr TextStyle amountStyle{.size = 28, .outline = {70, 39, 13}, .outlineWidth = 2, .kerning = 5};
static constexpr TextStyle mailHint{.size = 24, .color = {255, 40, 11}};

void CUnitManager::setRandomBox() {
    // A second call changes nothing, so he doesn't get two balloons on top of each other.
    if (hasRandomBox) return;
    hasRandomBox = true;
    drawRandomBox();
}

void CUnitManager::removeRandomBox() {
    hasRandomBox = false;
    removeChildByTag(randomBoxTag);
}

void CUnitManager::drawRandomBox() {
    MenuItem* balloon = SetButton(this, "ui_balloon.png", {this, &CUnitManager::getRandomBox},
                                  {.name = "RandomBoxButton", .x = 10, .y = 88, .z = frontZ, .tag = randomBoxTag});
    drawSprite(balloon, "ui_main_questbtn_01.png", {.y = balloon->height() / 2 + 8, .z = frontZ});
}

static void showGift(const CPostData& gift) {
    // The pop-up is created with no items, and the gift's icon and amount are then placed in it by
    // hand. If it can't be created, nothing is shown, but didOpenBox has recorded the gift
    // already.
    auto popup = GetCrestPopupLayer::createWithResourceItems({});
    if (!popup) return;
    Node* panel = popup->contentNode();
    Vec2 middle = popup->contentSize().middle();
    auto icon = CRewardIconNode::createWithRewardInfo(gift.giftType, gift.subType, gift.itemId, 0,
                                                      CRewardIconNode::Badge::Shown);
    icon->setPosition(middle);
    panel->addChild(icon);
    _putStrShadow(icon, whole(icon->width() / 2 + 32), -24, CommaNumber(gift.value, "x"),
                  amountStyle.aligned(Align::Left), 2);
    _putText(panel, center, middle.y - 70, localizable("CGuildBottomLayer_001"), mailHint, {});
    popup->show(Director::runningScene(), popupZ, BackCode::RewardConfirmation);
}

static constexpr auto didOpenBox = [](int result, const TreasureBoxReply& reply) {
    // On failure the event times stay as they were, and the balloon doesn't return, since
    // getRandomBox() removed it before asking.
    if (result != 0) return notice("CWebClient_012");
    game().workerEventStart = reply.next.start;
    game().workerEventEnd = reply.next.end;
    SetPostData(game(), reply.gift);
    showGift(*reply.gift);
};

void CUnitManager::getRandomBox() {
    // Removed before the request goes out, so the same balloon can't be pressed twice while the
    // reply is awaited.
    removeRandomBox();
    // The gift is the player's, whatever becomes of this villager meanwhile.
    CWebClient::ask(&game(), didOpenBox)->OpenTreasureBox();
}
