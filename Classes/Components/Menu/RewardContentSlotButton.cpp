/*
 * Draws one reward into its slot and gives the base class the name to show under the finger. The
 * type picks a draw method, which adds the picture and answers a text key; initWithDictionary has
 * that key localized and passes it to setRewardName. Items, equipment and armies also get a light
 * that sweeps over them again and again.
 */
#include "Classes/Components/Menu/RewardContentSlotButton.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/GameDataManager.h"
#include "engine/data/Format.h"
#include "engine/draw/Clipping.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

RefPtr<RewardContentSlotButton> RewardContentSlotButton::createWithDictionary(const Value& reward, int index) {
    return makeWith<RewardContentSlotButton>(&RewardContentSlotButton::initWithDictionary, reward, index);
}

bool RewardContentSlotButton::initWithDictionary(const Value& reward, int index) {
    // Comes before initWithFileName, which asks getIndex on which side the name box goes.
    index_ = index;
    addPlistCache(sheet);
    initWithFileName(box, {});
    setName(formatted("RewardSlot_%d", index));
    setRewardName(localizable(drawReward(reward)));
    return true;
}

// Gold and experience use neither the ID nor the rank, and a resource item takes its grade from
// the tables instead. A type outside the enum draws nothing.
std::string RewardContentSlotButton::drawReward(const Value& reward) {
    int id = reward["ID"].toInt(), rank = reward["Rank"].toInt();
    switch (static_cast<StageRewardType>(reward["Type"].toInt())) {
        case StageRewardType::ResourceItem:
            return drawResourceItem(id);
        case StageRewardType::Equipment:
            return drawEquipment(id, rank);
        case StageRewardType::Army:
            return drawArmy(id, rank);
        case StageRewardType::Gold:
            drawSprite(this, "ui_battle_reward_gold.png");
            return "RewardContentSlotButton_001";
        case StageRewardType::Experience:
            drawSprite(this, "ui_battle_reward_exp.png");
            return "RewardContentSlotButton_002";
    }
    return "";
}

std::string RewardContentSlotButton::drawResourceItem(int id) {
    const Value& entry = tables().getResourceData(id);
    sweepLightOver(drawSprite(this, entry["img"].text(), {.y = height() / 2 + 6}));
    drawBadge(formatted("ui_resourceItem_grade0%d.png", entry["grade"].toInt()));
    return entry["name"].text();
}

std::string RewardContentSlotButton::drawEquipment(int id, int rank) {
    sweepLightOver(drawSprite(this, formatted("item_icon_%04d.png", id), {.y = height() / 2 + 4, .scale = 0.8f}));
    drawBadge(formatted("ui_item_rank_%02d.png", rank));
    return tables().getItemData(id)["Name"].text();
}

// The name depends on the rank too, and is answered even if there is no card.
std::string RewardContentSlotButton::drawArmy(int id, int rank) {
    if (Sprite* card = drawSimpleArmySlotIcon(this, id, rank)) {
        stretchTo(card, size.width, size.height);
        sweepLightOver(card);
    }
    setOpacity(255);
    return tables().getArmyData(id)["Name"][rank].text();
}

void RewardContentSlotButton::drawBadge(std::string_view picture) {
    drawSprite(this, picture, {.y = height() / 2 - 42});
}

// Uses the picture as a stencil, so that the light falls on it alone and not on the box around it.
// Both actions take 2.5 seconds a round and start with the half second of the sweep, so the clip
// is shown just while the light moves.
void RewardContentSlotButton::sweepLightOver(Node* picture) {
    constexpr float sweep = 0.5f, pause = 2;
    auto onPicture = ClippingNode::create(picture);
    onPicture->setAlphaThreshold(0.05f);
    onPicture->setPosition(contentSize().middle());
    addChild(onPicture, 2);
    // A stencil costs draw calls even while the light waits beside it.
    onPicture->run(act::forever(act::sequence({act::show(), act::wait(sweep), act::hide(), act::wait(pause)})));

    Sprite* light = drawSprite(onPicture, "06_c-1_stage_itemlist_itemlight.png");
    // A light 100 wide travels from x -143 to 165, counted from the slot's middle.
    Vec2 start{-(light->width() + 43), -20};
    light->setPosition(start);
    light->setRotation(-34);
    light->setOpacity(100);
    light->run(act::forever(
        act::sequence({act::moveTo(sweep, {light->width() + 65, 0}), act::place(start), act::wait(pause)})));
}
