/*
 * Opens the popup that tells players what they lack, presses its buttons and checks what follows.
 * lack() draws the popup with two counting callbacks, popup() and button() find it and its buttons
 * in the scene, and press() taps them like a player. The outcome is then read from the counters,
 * from the village status waiting in the game and from the requests sent to the server.
 */
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/PriceTags.h"
#include "Classes/common/popups/AlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/text/RichText.h"
#include "engine/ui/Menu.h"
#include "tests/Classes/common/DrawingTest.h"

class ShortagesTest : public DrawingTest {
protected:
    void SetUp() override {
        DrawingTest::SetUp();
        for (const char* picture : {"ui_buy_btn.png", "ui_buy_btn02.png"}) addPicture(picture, 200, 80);
        files.setTexts(
            "\"CGlobalData_005\" = \"%d gold for %d\";\n\"CGlobalData_015\" = \"%d cash\";\n"
            "\"CGlobalData_034\" = \"%s: %s\";");
        // The back key's state is not part of the fixture, so it is reset before and after each
        // test. A popup left open by one test would otherwise still be registered in the next.
        backKey().reset();
        // Level 12 keeps the plunder button enabled, which level 9 does not, and 100 cash covers
        // the prices the tests pay. Tests that need a poorer or younger player change these values
        // themselves.
        game->SetLevel(12);
        game->SetCash(100);
    }
    void TearDown() override {
        backKey().reset();
        DrawingTest::TearDown();
    }

    // The 20 frames let the popup settle before a test reads or presses it. A popup that opens
    // without this helper needs its own frames() call.
    void lack(Lack what, int64_t amount) {
        game->drawNeedBuyPopup(unowned([this] { ++bought; }), unowned([this] { ++went; }), what, amount);
        frames(20);
    }
    // Looked up anew on each call, so null means that no such popup is in the scene. text() and
    // press() use the result unchecked and therefore need an open popup.
    AlertPopupLayer* popup() const { return scene->child<AlertPopupLayer>(20006); }
    std::string text() const {
        for (Node* child : popup()->frameNode()->children())
            if (auto* rich = dynamic_cast<RichText*>(child)) return rich->text();
        return "";
    }
    static constexpr int buyButton = 0, otherButton = 1, highestLevel = 5;
    // Searches the whole tree below the frame. A node with the right tag that is no MenuItem
    // leaves found null, so the search goes on. Null at the end means the popup doesn't offer that
    // button, which several tests check; press() must not be used then.
    static MenuItem* button(const AlertPopupLayer* of, int tag) {
        MenuItem* found = nullptr;
        of->frameNode()->forEach([&](Node& node) {
            if (node.tag() == tag && !found) found = dynamic_cast<MenuItem*>(&node);
        });
        return found;
    }
    void press(int tag) { tap(button(popup(), tag)->worldBox().middle()); }

    CObjectManager* addBuilding(int objectId, ObjectState state = ObjectState::Idle) {
        OBJECT_INFO record;
        record.objectId = objectId;
        // The key is one more than the number of buildings, so the first gets 1 and the second 2.
        // It stays unique as long as buildings are only added, or the list is cleared as a whole.
        record.objectKey = static_cast<int64_t>(game->buildings.size()) + 1;
        record.state = state;
        game->SetObjectInfo(record, true);
        CObjectManager* added = game->buildings.back();
        // Replaces all the static data, so the highest level is the only thing these buildings
        // know from the tables.
        added->staticData = Value::map({{"MaxUpgradeLv", highestLevel}});
        return added;
    }

    int bought = 0;
    int went = 0;
};

TEST_F(ShortagesTest, GoldIsThereWhenTheServerSaysSo) {
    // The server first refuses with 7 and then agrees with 0. The counter is not reset between the
    // rounds, so the 1 at the end comes from the second answer alone.
    for (int result : {7, 0}) {
        lack(Lack::Gold, 1000);
        EXPECT_EQ(text(), "1000 gold for 5");
        press(buyButton);
        EXPECT_FALSE(popup());
        EXPECT_EQ(requests.commands().back(), Command::ExchangeGold);
        // The count is up while the request is under way and must drop to 0 after a refusal as
        // well as after a success.
        EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 1);
        EXPECT_EQ(bought, 0);
        requests.answer(Command::ExchangeGold, result);
        EXPECT_EQ(CPlatform::getInstance()->referenceCount(), 0);
    }
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(went, 0);
}

TEST_F(ShortagesTest, WhoCannotPayIsSentToTheShop) {
    // The price of 1000 gold is 5 cash, so with 2 in hand 3 are missing. Pressing buy then sends
    // nothing to the server and puts a popup for the missing cash in place of the first.
    game->SetCash(2);
    lack(Lack::Gold, 1000);
    press(buyButton);
    EXPECT_EQ(requests.count(Command::ExchangeGold), 0);
    ASSERT_TRUE(popup());
    EXPECT_EQ(text(), "3 cash");
    // This second popup was opened by the press and not by lack(), so it has not had its frames
    // yet.
    frames(20);
    press(otherButton);
    EXPECT_EQ(went, 1);
    EXPECT_EQ(game->popStatus(), VillageStatus::ShopCash);
}

TEST_F(ShortagesTest, OnlyWhatCashBuysIsOfferedForCash) {
    struct Case {
        Lack lack;
        bool forSale;
        VillageStatus screen;
    };
    addBuilding(Building::GoldProduction);
    addBuilding(Building::FoodProduction);
    for (const Case& c : {Case{Lack::Gold, true, VillageStatus::FindOpponent},
                          {Lack::Food, false, VillageStatus::BuildingUpgrade},
                          {Lack::Cash, false, VillageStatus::ShopCash},
                          {Lack::Crests, false, VillageStatus::ResourceItemManager}}) {
        SCOPED_TRACE(static_cast<int>(c.lack));
        // The same amount is used for each kind of shortage, so the buy button depends on the kind
        // alone. The other button always calls back, which is why went reaches 4.
        lack(c.lack, 10);
        EXPECT_EQ(button(popup(), buyButton) != nullptr, c.forSale);
        press(otherButton);
        EXPECT_EQ(game->popStatus(), c.screen);
    }
    EXPECT_EQ(went, 4);
    EXPECT_EQ(game->GetFood(), 0);
    // selectedObject is a position in game->buildings, not a key: the farm was added second, so it
    // has position 1 and key 2.
    EXPECT_EQ(game->selectedObject, 1) << "the farm";
}

TEST_F(ShortagesTest, WhatDoesNotFitNeedsALargerStorage) {
    addBuilding(Building::GoldProduction);
    CObjectManager* storage = addBuilding(Building::GoldStorage);
    // The 500 would come on top of 2800 and not fit. Buying gold would be no help, so the popup
    // has no buy button and leads to the storage, at position 1.
    game->SetGold(2800);
    lack(Lack::Gold, 500);
    EXPECT_FALSE(button(popup(), buyButton));
    press(otherButton);
    EXPECT_EQ(game->popStatus(), VillageStatus::BuildingUpgrade);
    EXPECT_EQ(game->selectedObject, 1);

    // With the storage already being upgraded there is nothing to open, so no status is queued.
    // The callback still runs, which makes went 2.
    storage->objState = ObjectState::Upgrading;
    lack(Lack::GoldStorage, 0);
    press(otherButton);
    EXPECT_EQ(game->popStatus(), VillageStatus::Nothing) << "it is being enlarged";
    EXPECT_EQ(went, 2);
}

TEST_F(ShortagesTest, AVillagerCostsTheRestOfHisWork) {
    CObjectManager* house = addBuilding(Building::Temple, ObjectState::Constructing);
    // The house is under construction but has no worker yet, so there is no work whose end could
    // be bought.
    lack(Lack::Villager, 0);
    EXPECT_FALSE(button(popup(), buyButton)) << "all of them are out exploring";
    game->NeedPopupClose();

    house->workerIndex = 0;
    // Work of 60 seconds that starts now has all its time left, and that costs 10.
    house->record.runTime = 60;
    house->record.startTime = game->GetGameTime();
    lack(Lack::Villager, 0);
    EXPECT_EQ(button(popup(), buyButton)->child<Label>(PricePart::Amount)->text(), "10");

    // The work changes hands while the popup is open: the price was worked out for the house, but
    // now only the other building has a worker. The press must neither finish that building nor
    // send a request.
    CObjectManager* another = addBuilding(Building::HeroOffice, ObjectState::Constructing);
    another->workerIndex = 1;
    house->workerIndex = -1;
    press(buyButton);
    EXPECT_TRUE(another->isRising()) << "another one's work would have another price";
    EXPECT_TRUE(requests.all().empty());

    lack(Lack::Villager, 0);
    frames(60);
    EXPECT_TRUE(popup());
    // The popup watches the work it was opened for. It stays for 60 frames while the worker is
    // busy and closes without a press once he is free.
    another->workerIndex = -1;
    frames(60);
    EXPECT_FALSE(popup()) << "he has finished by himself";
}

TEST_F(ShortagesTest, BeginnersCannotPlunder) {
    game->SetLevel(9);
    lack(Lack::Gold, 10);
    EXPECT_FALSE(button(popup(), otherButton)->isEnabled());
}

TEST_F(ShortagesTest, NobodyIsSentToABuildingAtItsHighestLevel) {
    struct Case {
        Lack lack;
        int64_t amount;
        int building;
        std::string_view before, atLast;
    };
    for (const Case& c :
         {Case{Lack::Villager, 0, Building::WorkerHouse, "CGlobalData_023", "Need_Villager_Notice"},
          {Lack::Food, 1, Building::FoodProduction, "Need_Food_Notice", "Need_Food_Notice"},
          {Lack::GoldStorage, 0, Building::GoldStorage, "CGlobalData_001", "Full_Storage_Notice"},
          {Lack::Gold, 1'000'000, Building::GoldStorage, "CGlobalData_001", "CGameUtil_030"},
          {Lack::FoodStorage, 0, Building::FoodStorage, "Need_FoodStorage_Notice", "Full_Storage_Notice"}}) {
        SCOPED_TRACE(c.before);
        CObjectManager* building = addBuilding(c.building);
        for (bool isLast : {false, true}) {
            // The highest level is 5: at 4 the button can be pressed, at 5 it is disabled and the
            // text changes where a separate one exists.
            building->setOBJ_Level(isLast ? highestLevel : highestLevel - 1);
            lack(c.lack, c.amount);
            EXPECT_EQ(button(popup(), otherButton)->isEnabled(), !isLast);
            EXPECT_EQ(text(), isLast ? c.atLast : c.before);
            game->NeedPopupClose();
        }
        // The next case must find only its own building; a leftover one of the same kind could be
        // picked instead.
        game->buildings.clear();
    }
}

TEST_F(ShortagesTest, OnePopupKeepsTheScreenBelowFromTouches) {
    int pressed = 0;
    // The item below is as large as the screen, so a tap at any point would press it if the popup
    // let touches through.
    auto below = MenuItem::create(Director::size, unowned([&] { ++pressed; }));
    scene->addChild(Menu::create({below}));
    lack(Lack::Gold, 10);
    lack(Lack::Cash, 10);
    EXPECT_EQ(scene->childrenWithTag(20006).size(), 1u);
    tap({5, 5});
    EXPECT_EQ(pressed, 0);

    EXPECT_EQ(backKey().checkSubSeq(), BackCode::NeedToBuy);
    game->NeedPopupClose();
    // Closing with no popup open must change nothing, so the back key still reports None
    // afterwards.
    game->NeedPopupClose();
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::None);
    tap({5, 5});
    EXPECT_EQ(pressed, 1);
}

TEST_F(ShortagesTest, TheRestIsLostOnlyIfThePlayerAgrees) {
    auto sender = Node::create();
    sender->setTag(44);
    int tag = 0;
    // Returns the question if one was asked, or null if the gain went straight through. The
    // callback copies the tag of the node it receives, so tag turns 44 only when the callback has
    // run.
    auto gain = [&](RESOURCE_TYPE type, int amount) {
        game->checkAddOverResource(type, amount, unowned([&](Node* node) { tag = node->tag(); }), sender);
        frames(20);
        return scene->child<AlertPopupLayer>("SPopupLayer");
    };
    game->SetGold(2500);
    // 2500 and 500 make 3000, which still fits, so the callback runs at once. One more, 501,
    // brings up the question below.
    EXPECT_FALSE(gain(RESOURCE_TYPE::Gold, 500));
    EXPECT_EQ(tag, 44);

    tag = 0;
    AlertPopupLayer* alert = gain(RESOURCE_TYPE::Food, 501);
    ASSERT_TRUE(alert);
    EXPECT_EQ(tag, 0);
    backKey().topPopup()->didTouchCancelButton();
    EXPECT_EQ(tag, 0);

    alert = gain(RESOURCE_TYPE::Gold, 501);
    ASSERT_TRUE(alert);
    // The button that agrees carries the sender's tag, so it is found by 44 and not by one of the
    // fixture's button numbers.
    tap(button(alert, 44)->worldBox().middle());
    EXPECT_EQ(tag, 44);
    EXPECT_FALSE(scene->childByName("SPopupLayer"));
}

TEST_F(ShortagesTest, TheLatestNoticeShowsForAMoment) {
    constexpr int noticeTag = 99997;
    game->NoticeMessage("first");
    game->NoticeMessage("second");
    auto notices = scene->childrenWithTag(noticeTag);
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(dynamic_cast<Label*>(notices[0]->children()[0].get())->text(), "second");
    // A notice is still there after 145 frames and gone ten frames later, so its time ends between
    // 145 and 155.
    frames(145);
    EXPECT_TRUE(scene->childByTag(noticeTag));
    frames(10);
    EXPECT_FALSE(scene->childByTag(noticeTag));
}

TEST_F(ShortagesTest, OnlyTheTreasuryAndTheFarmWaitForTheirLevel) {
    // All four kinds of building ask for level 30 while the player has 12, yet only two of them
    // are held back by it.
    Value late = Value::map({{"ActiveLevel", 30}});
    load(TableKind::Objects,
         {{"dwIDs", Value::map({{"id_1002", late}, {"id_1003", late}, {"id_1004", late}, {"id_5003", late}})}});
    addBuilding(Building::GoldStorage);
    addBuilding(Building::FoodStorage);
    for (auto [what, opens] :
         {std::pair(Lack::GoldStorage, VillageStatus::Nothing), {Lack::FoodStorage, VillageStatus::BuildingUpgrade}}) {
        // Busy is neither of the expected results, so a callback that never runs fails the check.
        // The status is taken inside the callback, which shows that it was queued before the
        // caller was told.
        VillageStatus asked = VillageStatus::Busy;
        game->drawNeedBuyPopup({}, unowned([&] { asked = game->popStatus(); }), what, 1);
        frames(20);
        game->NoticeMessage("Above it");
        EXPECT_GT(scene->childByTag(99'997)->zOrder(), popup()->zOrder());
        press(otherButton);
        EXPECT_EQ(asked, opens) << "the caller hears of it last";
    }
    addBuilding(Building::FoodProduction);
    lack(Lack::Food, 1);
    press(otherButton);
    EXPECT_EQ(game->popStatus(), VillageStatus::Nothing);
    addBuilding(Building::WorkerHouse);
    lack(Lack::Villager, 0);
    press(otherButton);
    EXPECT_EQ(game->popStatus(), VillageStatus::BuildingUpgrade);
}
