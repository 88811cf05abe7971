/*
 * Sells random draws and hands over what the server has drawn. A press on a good reaches
 * didReceiveGachaItemNodeEvent(), which checks the inventory for armies and equipment and then
 * calls requestDraw(). The reply spends the coins, and the table of draw kinds picks the function
 * that gives the item to the player. That function presents the item only if the shelf still
 * exists, so closing the store early loses the show but not the goods.
 */
#include "Classes/Components/Guild/store/CGachaStoreLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/cases/Loaders.h"
#include "Classes/office/crafting/GetCrestPopupLayer.h"
#include "Classes/office/detail/DetailOperations.h"
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/shop/effects/EffectScene.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Documents.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

namespace {

// These are the shop's ids 1, 2 and 3; the larger crests follow as 4 and 5. The same numbers
// choose the pictures by place in the table, so a draw's place and its ID have to agree.
enum : int { armyDraw = 1, equipmentDraw, firstCrestDraw };

class CGachaItemNode : public StoreGood {
public:
    CGachaItemNode(int number, const Value& draw)
        : StoreGood("GachaItemNode", draw, formatted("BuyStoreDraw%d", number)) {
        Size left = Layouts::part<Node>(root(), "BackgroundSprite_01")->contentSize();
        // The two backgrounds lie side by side, and the shelf needs their joint width to place the
        // next good.
        setContentSize({left.width + Layouts::part<Node>(root(), "BackgroundSprite_02")->width(), left.height});
        showText(root(), "NameText", storeText(draw["Name"], " "));
        showText(root(), "ContentText", storeText(draw["Contents"], "\n"));
        showPicture(number);
    }

private:
    void showPicture(int number) {
        auto* sprite = Layouts::part<Sprite>(root(), "ItemSprite");
        if (number == armyDraw) {
            sprite->setFrame(GetPicture(storePicture("guild_store_high01.png")));
            sprite->setPosition(105, -159.35f);
        } else if (number == equipmentDraw) {
            sprite->setFrame(GetPicture("guild_store_high02.png"));
            sprite->setPosition(105, -165.35f);
        } else {
            // Crest pictures count from 1, so draw 3 takes "guild_store_Essence01.png" and draw 5
            // takes 03.
            sprite->setFrame(GetPicture(storePicture(formatted("guild_store_Essence%02d.png", number - 2))));
        }
    }
};

// ---- What has been drawn becomes the player's, and is presented while the store is still there. Each answers false
// when the document holds nothing of its kind.

bool handleArmyGachaData(const Value& drawn, Node* store) {
    // An absent or zero id stops here, before SetArmyData() is called.
    RefPtr<CArmyData> army = drawn["aID"].toInt() > 0 ? SetArmyData(game(), drawn, IsNew::Yes) : nullptr;
    if (!army) return false;
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ArmyDrawn, 1);
    game().checkAddArmyCollection();
    // All that belongs to the player is done above this line, so a closed store skips the
    // presentation alone. Steps that must happen in any case go before it.
    if (!store) return true;

    EffectScene* effect = EffectScene::push();
    effect->setArmyData(army);
    // The callback is bound to the store, while the captured pointer keeps the army alive until
    // the effect ends.
    effect->endCallback = {store, [army] {
                               addPlistCache("gacha_imgs.plist");
                               lookAtArmy(army, DetailMode::Actions, {});
                           }};
    effect->drawGachaArmyEffect(1);
    return true;
}

// Opens on the game scene, with an order high enough to lie over whatever else is there.
void showItemDetail(CEquipItem* item) {
    constexpr int aboveAllScreens = 999'999'999;
    auto detail = EquipItemDetailPopupLayer::create(item, EquipItemDetailPopupLayer::ViewType::Received);
    detail->show(game().gameScene, aboveAllScreens, BackCode::GuildStoreEquipment, SPopupLayer::Entrance::AtOnce);
    detail->setName("S_POP_GUILD_STORE_EQUIP_POPUP");
}

bool handleEquipGachaData(const Value& drawn, Node* store) {
    // The same guard as for armies: without a positive ID no item is made and the draw counts as
    // unreadable.
    RefPtr<CEquipItem> item = drawn["ID"].toInt() > 0 ? SetItemData(game(), drawn, IsNew::Yes) : nullptr;
    if (!item) return false;
    QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::EquipmentDrawn, 1);
    game().checkAddEquipCollection();
    if (!store) return true;

    EffectScene* effect = EffectScene::push();
    effect->setEquipData(item);
    effect->endCallback = {store, [item] { showItemDetail(item); }};
    effect->drawGachaArmyEffect(1);
    return true;
}

bool handleCrestGachaData(const Value& drawn, Node* store) {
    auto crests = make<CResourceItem>();
    crests->init(drawn["itemID"].toInt(), drawn["count"].toInt(), drawn["itemType"].toInt());
    // Both the id and the count have to be positive, so a document with an item but a count of 0
    // gives nothing and answers false.
    if (crests->resourceId <= 0 || crests->resourceCount <= 0) return false;
    game().AddResource(crests->resourceId, crests->resourceCount);
    if (!store) return true;

    // Crests go straight to a popup, with no effect scene before it and no quest progress.
    auto popup = GetCrestPopupLayer::createWithResourceItems({crests}, GetCrestPopupLayer::Title::RandomReward);
    popup->show(BackCode::GuildStoreCrest);
    popup->setName("S_POP_GUILD_STORE_CREST_POPUP");
    return true;
}

// Ties a shop id to its analytics label and to the function that takes the goods. A new kind of
// draw needs a row here, or its reply ends in the error message.
struct DrawKind {
    int id;
    std::string_view analyticsLabel;
    bool (*take)(const Value& drawn, Node* store);
};
constexpr DrawKind drawKinds[] = {
    {armyDraw, "ARMY", handleArmyGachaData},
    {equipmentDraw, "EQUIP", handleEquipGachaData},
    {firstCrestDraw, "LOW_CREST", handleCrestGachaData},
    {firstCrestDraw + 1, "MIDDLE_CREST", handleCrestGachaData},
    {firstCrestDraw + 2, "HIGH_CREST", handleCrestGachaData},
};

void requestDraw(const Value& draw, StoreShelf* store) {
    int id = draw["ID"].toInt();
    // The reply may come after the shelf has gone. The closure therefore keeps its own copy of the
    // entry and a weak pointer, which turns null with the shelf.
    CWebClient::ask(&game(), [draw, id, store = WeakPtr<StoreShelf>(store)](int result, const Value& reply) {
        // A refusal ends here, with no coins spent and nothing handed over.
        if (result != 0) return showServerErrorCodeMessage(result);
        // The server has taken them, whether or not its answer can be read.
        spendGuildCoins(draw);
        // With fewer coins some goods may be out of reach, so their buttons are switched off at
        // once.
        if (store) store->updateState();
        const DrawKind* kind = std::ranges::find(drawKinds, id, &DrawKind::id);
        // The test for an unknown id comes first because kind must not be dereferenced at the end
        // of the table. Either failure shows the message and skips the analytics event.
        if (kind == std::end(drawKinds) || !kind->take(readJson(reply["receiveItem"].text()), store.get()))
            return showServerErrorCodeMessage(result);
        game().ga_send_event("GUILD", "GACHA", kind->analyticsLabel);
    })->requestBuyGuildShopItem(id);
}

}  // namespace

CGachaStoreLayer::CGachaStoreLayer() : StoreShelf("GachaStoreLayer", "GachaScrollView") {
    addPlistCache("GuildImageText.plist");
    // Table entries are asked for by number from 1, so the loop includes size() itself.
    for (int number = 1; number <= tables().getGuildGachaItemData().size(); ++number)
        addGood(make<CGachaItemNode>(number, tables().getGuildGachaItemInfo(number)),
                {this, &CGachaStoreLayer::didReceiveGachaItemNodeEvent});
}

void CGachaStoreLayer::didReceiveGachaItemNodeEvent(const Value& draw) {
    using enum CGlobalData::Inventory;
    int id = draw["ID"].toInt();
    // Crests are added as a resource count and need no inventory check; ids 1 and 2 go on to it.
    if (id >= firstCrestDraw) return requestDraw(draw, this);
    // Called with whether the player leaves the store; on true the office closes and no draw is
    // requested from here.
    auto leave = [](bool goes) {
        if (goes) office().pressClose();
    };
    // The request waits in the second callback, which copies the entry because it may run after
    // this method has returned.
    game().checkInventoryVolume(leave, {this, [this, draw] { requestDraw(draw, this); }}, 1,
                                id == armyDraw ? Armies : Equipment);
}

}  // namespace GuildLayer
