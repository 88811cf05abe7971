/*
 * Checks the equipment lists and what can be done with an item: wearing, selling, enchanting,
 * combining, transcending, locking and buying room for more. Pure rules are tested on items made
 * on the spot, the rest in the hero office with a prepared account. The list state is shared by
 * the list and its panels, since it holds the purpose, the chosen item and the rank of the weapon
 * to be made, so a panel must reset the purpose when it closes. Many tests therefore end by
 * looking at that state or at the back key's entry. Questions must come before the request, which
 * the scripts prove by counting requests.
 */
#include "Classes/app/BackCode.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/office/equipment/EquipItemDetailPopupLayer.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/equipment/ItemRules.h"
#include "Classes/office/heroes/HeroOperations.h"
#include "Classes/office/lists/CInventorySlotBuyPopupLayer.h"
#include "engine/scene/Events.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;
using Keys = std::vector<int64_t>;

class EquipmentTest : public OfficeTest {
protected:
    // The change is made on the server's world before the client shows it. Waiting for WeaponTab
    // makes sure the manager is there before a test uses it.
    void openManager(const std::function<void(Server::World&)>& change = {}) {
        open(OfficeView::HeroManager, "Armourer", change);
        ASSERT_TRUE(play("expect WeaponTab"));
    }
    static CEquipItem* item(int64_t key) { return game().equipItems.find(key); }
    static ItemListState& list() { return office().items(); }

    /// Those that the account names by their keys.
    static Keys listedWeapons() {
        Keys keys;
        // Asks for the list as the state stands at this moment, so a test has to set purpose,
        // target and rank before calling it.
        for (const CEquipItem* listed : listedItems(ItemKind::Weapon, list()))
            if (listed->itemKey < 1000) keys.push_back(listed->itemKey);
        return keys;
    }
};

TEST(ItemRulesTest, APoorerMaterialWorksLessOften) {
    auto item = make<CEquipItem>(), material = make<CEquipItem>();
    // The gap is the item's grade less the material's. With a material of grade 2, an item of
    // grade 3 gives 50 percent and one of grade 6 gives 5. Equal or better material gives 100, and
    // from a gap of 5 on it stays at 1.
    for (auto [gap, percent] : {std::pair{-2, 100}, {0, 100}, {1, 50}, {2, 25}, {3, 10}, {4, 5}, {5, 1}, {9, 1}}) {
        item->grade = 2 + gap;
        material->grade = 2;
        EXPECT_EQ(getItemLevelUpPer(item, material), percent) << gap;
    }
    // No material chosen yet means no chance, not an error.
    EXPECT_EQ(getItemLevelUpPer(item, nullptr), 0);
}

TEST_F(EquipmentTest, TheListOffersWhatItsPurposeCanUse) {
    using enum ItemSelectState;
    openManager();
    // Locked items come first in the plain list and are missing from the lists that would use them
    // up, as 412 and 416 show in the first two cases.
    item(412)->locked = item(416)->locked = true;
    item(406)->level = item(406)->maxLevel;  // of grade 3, and worn by an army
    sortEquipItems(999, 1);
    struct Case {
        ItemSelectState purpose;
        int64_t target;
        int weaponRank;
        Keys listed;
    };
    const Case cases[] = {
        {None, 0, 0, {412, 416, 401, 411, 413, 414, 415, 417, 418, 419, 420}},
        {Sale, 0, 0, {401, 411, 413, 414, 415, 417, 418, 419, 420}},
        {LevelUp, 401, 0, {411, 413, 414, 415, 417, 418, 419, 420}},
        {RankUp, 413, 0, {414}},
        {RankUp, 411, 0, {}},
        {WeaponBase, 0, 0, {413, 414}},
        {WeaponBase, 0, 1, {415}},
        {Transcendence, 408, 0, {409}},
    };
    // The state outlives a round, so all three values are set again, even where a purpose doesn't
    // need them. Otherwise a target or rank of the case before could hide a mistake.
    for (const Case& each : cases) {
        list().itemSelectState = each.purpose;
        list().selectedItem = item(each.target);
        list().weaponRank = each.weaponRank;
        // An item isn't offered as material for itself, as 401 shows under LevelUp. The weapon's
        // rank decides about its base: 413 and 414 for rank 0, but 415 for rank 1. The case of 411
        // shows that a list may be empty.
        EXPECT_EQ(listedWeapons(), each.listed) << static_cast<int>(each.purpose);
    }
}

TEST_F(EquipmentTest, TheChosenTypeLeadsAndTheOthersGoRound) {
    openManager();
    // The two calls sort the same weapons and none are filtered out, so both lists have the same
    // eleven keys and differ just in their order.
    sortEquipItems(1, 2);
    EXPECT_EQ(listedWeapons(), (Keys{419, 415, 416, 417, 401, 413, 414, 418, 411, 412, 420}));
    sortEquipItems(999, 5);
    // Behind the three leaders the others follow by their keys, from 401 up to 417.
    EXPECT_EQ(listedWeapons(), (Keys{419, 418, 420, 401, 411, 412, 413, 414, 415, 416, 417}));
}

TEST_F(EquipmentTest, AnArmyWearsWhatSuitsItsClassAndGrade) {
    openManager();
    auto warrior = make<CArmyData>();
    warrior->soldierType = 1;
    warrior->grade = 4;
    // A sword, a staff, a sword of grade 5, a hero's own sword and a ring.
    for (auto [key, wears] : {std::pair{413, true}, {415, false}, {417, false}, {418, false}, {404, true}})
        EXPECT_EQ(canArmyWear(*item(key), *warrior), wears) << key;

    CArmyData& noble = *card(310);
    EXPECT_TRUE(canArmyWear(*item(409), noble));
    // Nothing but the army's id changes, and the same item no longer suits it. So some items are
    // bound to certain armies, beyond class and grade.
    noble.armyId = 505;
    EXPECT_FALSE(canArmyWear(*item(409), noble));
}

TEST_F(EquipmentTest, ASaleFillsTheStorageAndNoMore) {
    // There is room for just 50 more gold, less than the sale brings, so the player is warned
    // first.
    openManager([](Server::World& world) { world.account.gold = world.account.capacity(Server::Currency::Gold) - 50; });
    ASSERT_TRUE(play("press ArmourTab\npress MultiSellButton\nwait 0.4"));
    EXPECT_FALSE(isEnabled("SellButton"));
    // The zero count before OKButton shows that the warning comes before the sale. Three requests
    // follow, and the gold stops at the storage's limit instead of passing it.
    ASSERT_TRUE(
        play("press SelectAllButton\npress SelectAllButton_1\nwait 0.4\npress SellButton\nwait 0.4\n"
             "asked SellEquipmentItem 0\npress OKButton\ngone SellButton\nasked SellEquipmentItem 3\nagree"));
    EXPECT_EQ(game().GetGold(), game().getMaxGold());
}

TEST_F(EquipmentTest, ValuableItemsAreSoldTogetherAfterAQuestion) {
    openManager();
    // One question covers the whole selection. After it 401 and 415 have both left the account,
    // and no popup is left in front of the office.
    ASSERT_TRUE(
        play("press MultiSellButton\nwait 0.4\npress SelectAllButton\npress SelectAllButton_5\nwait 0.4\n"
             "press SellButton\nexpect This is a valuable item*\npress OKButton\ngone SellButton\n"
             "account items.key=415 none\naccount items.key=401 none\nagree"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(EquipmentTest, AHeroWeaponGoesOnlyAfterAQuestionHoweverNewItIs) {
    openManager([](Server::World& world) {
        // Adds a weapon made for a hero to the account, as the prepared one has none that can be
        // combined with 413.
        world.account.items.push_back({.key = 430, .id = 11030, .grade = 3, .level = 8, .value = 900});
    });
    const std::string valuable = "expect This is a valuable item*\n", usedUp = "expect *made for a hero*\n";
    // Each case has a name for the failure message, the item whose popup is opened and the steps
    // up to the question. In the last two the hero's weapon is once the item itself and once the
    // second one, and either must raise the question.
    const std::tuple<const char*, int, std::string> cases[] = {
        {"sold", 418, "press SellButton\npress SellButton\n" + valuable},
        {"enchanting another", 419,
         "press EnchantButton\nwait 0.4\npress SortButton\npress SortButton_5\nwait 0.4\n"
         "press Item418\npress LevelUpButton\n" +
             valuable},
        {"combined", 430, "press ComposeButton\nwait 0.4\npress Item413\npress RankUpButton\n" + usedUp},
        {"combined as the second", 413, "press ComposeButton\nwait 0.4\npress Item430\npress RankUpButton\n" + usedUp},
    };
    for (const auto& [use, key, steps] : cases) {
        SCOPED_TRACE(use);
        openViewItemInfo(item(key));
        // The first back key closes the question and the second the panel or popup under it. The
        // next case needs the office in front again.
        ASSERT_TRUE(play(steps + "wait 0.4\nback\nwait 0.4\nback\nwait 0.4"));
        EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
    }
    openViewItemInfo(item(413));
    // The first three counts cover the four cases above: none of them may have sent anything. Then
    // the question is answered with yes, and the combination goes through up to the new item's
    // popup.
    EXPECT_TRUE(
        play("asked SellEquipmentItem 0\nasked EnchantItem 0\nasked ComposeItem 0\npress ComposeButton\nwait 0.4\n"
             "press Item430\npress RankUpButton\npress OKButton\naccount items.key=430 none\npatience 20\n"
             "press OKButton\nexpect itemInfo\nback\nagree"));
}

TEST_F(EquipmentTest, BothQuestionsOfASaleComeInTurn) {
    openManager([](Server::World& world) { world.account.gold = world.account.capacity(Server::Currency::Gold) - 50; });
    openViewItemInfo(item(415));
    // The warning about the full storage comes first and the question about the value second.
    // Saying yes to the first must not sell the item yet.
    ASSERT_TRUE(
        play("press SellButton\npress SellButton\nwait 0.4\npress OKButton\nexpect This is a valuable item*\n"
             "press OKButton\ngone SellButton\naccount items.key=415 none\nagree"));
    EXPECT_EQ(game().GetGold(), game().getMaxGold());
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(EquipmentTest, BoughtGoldPaysForTheComposition) {
    openManager([](Server::World& world) { world.account.gold = 0; });
    openViewItemInfo(item(413));
    // Once the gold is bought, the composition goes on by itself, without another press of
    // RankUpButton. The new item's popup then closes with one back key.
    ASSERT_TRUE(
        play("press ComposeButton\nwait 0.4\npress Item414\npress RankUpButton\npress BuyButton\n"
             "account items.key=413 none\npatience 20\npress OKButton\nexpect itemInfo\nback\ngone itemInfo\nagree"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(EquipmentTest, WithoutGoldNothingIsSentAndThePanelStillWorks) {
    openManager([](Server::World& world) { world.account.gold = 0; });
    openViewItemInfo(item(413));
    ASSERT_TRUE(play("press ComposeButton\nwait 0.4"));
    // The button is grey because no second item is chosen, not for lack of gold. With 414 picked
    // it can be pressed, and only then the missing gold shows.
    EXPECT_FALSE(isEnabled("RankUpButton"));
    ASSERT_TRUE(play("press Item414\npress RankUpButton\nwait 0.5"));
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::NeedToBuy);
    ASSERT_TRUE(play("back\nwait 0.5\nasked ComposeItem 0"));
    // Refusing the offer keeps the chosen item, so the button is still bright and the player could
    // try again.
    EXPECT_TRUE(isEnabled("RankUpButton"));
    ASSERT_TRUE(play("back\ngone RankUpButton"));
    EXPECT_EQ(list().itemSelectState, ItemSelectState::None);
}

TEST_F(EquipmentTest, ABoundItemIsTranscendedWithItsCopy) {
    openManager();
    EXPECT_EQ(uniqueEffectOf(*item(408)), 50);
    openViewItemInfo(item(408));
    // The panel is opened with the same button as for enchanting, but it takes a copy as its
    // material and sends a request of its own, so EnchantItem stays at 0. One level more raises
    // the effect from 50 to 60 percent.
    ASSERT_TRUE(
        play("press EnchantButton\nwait 0.4\nexpect transcendence_tit.png\npress Item409\npress LevelUpButton\n"
             "press OKButton\naccount items.key=408.level 11\nasked EnchantItem 0\nwait 5\npress OKButton\n"
             "expect *60% of the blows*\nagree"));
    // At level 15 even this way of raising the item ends.
    item(408)->level = 15;
    EXPECT_FALSE(canLevelUp(*item(408)));
}

TEST_F(EquipmentTest, TheChosenSlotGetsTheAccessoryThatWasGiven) {
    openManager();
    ASSERT_TRUE(play("press AccessoryTab\nwait 0.4"));
    // The list's index points at its first entry while the item handed over is 403. The slot must
    // get the item that was handed over.
    list().itemIndex = 0;
    setEquipItem(item(403));
    // The buttons count the slots from 1 and the account from 0, so ChooseSlot3 fills worn.2.
    ASSERT_TRUE(play("wait 0.4\npress ChooseSlot3\naccount heroes.id=2.worn.2 403"));
}

TEST_F(EquipmentTest, InTheTutorialARefusedItemStaysOn) {
    openManager();
    ASSERT_TRUE(play("trouble EquipItemToHero result=1"));
    // The tutorial has to run just while the item is put on, since that is when the way of
    // handling the answer is chosen. The refused request is sent once and the slot keeps its item.
    game().tutorialInfo->isRunning = true;
    setEquipItem(item(417));
    game().tutorialInfo->isRunning = false;
    ASSERT_TRUE(play("wait 1\nasked EquipItemToHero 1\nexpect HeroSlot1"));
}

TEST_F(EquipmentTest, TheArmyDetailIsToldWhatThePlayerChooses) {
    // A bare node that plays the army's detail screen. It has just enough of the interface for the
    // item popup to know which army is shown.
    struct Detail : Node, ArmyEquipView {
        CArmyData* shownArmy() const override { return card(301); }
        void closeItemPanel() override {}
        void redrawItems() override {}
    };
    openManager();
    office().getPopupBG(PopupStyle::Office, {700, 400});
    auto detail = make<Detail>();
    // The popup made above must exist before the node can be added to it. The name matters, as it
    // is the one the real detail layer goes by.
    office().popup()->addChild(detail, 0, "ArmyDetailLayer");
    std::vector<int> messages;
    // The listener is tied to the node and writes to a local list, so both have to live until the
    // last message has come.
    Events::listen(ArmyEquipView::messageEvent, detail.get(),
                   [&](const Value& kind) { messages.push_back(kind.toInt()); });

    // The popup doesn't act by itself here: a press closes it and sends a number that says what
    // was chosen. Item 406 comes twice, as a worn item can be enchanted as well as taken off.
    for (auto [key, button] : {std::pair{406, "Enchant"}, {413, "Compose"}, {404, "Equip"}, {406, "Unequip"}}) {
        card(301)->soldierType = 1;
        openViewItemInfo(item(key), ItemDetail::WithActions, detail->shownArmy());
        EXPECT_FALSE(isEnabled("SellButton"));
        ASSERT_TRUE(play(formatted("press %sButton\ngone itemInfo", button)));
    }
    EXPECT_EQ(messages, (std::vector{0, 1, 3, 4}));
}

TEST_F(EquipmentTest, APromisedItemShowsItsRangeAndNoButtons) {
    openManager();
    auto promised = make<CEquipItem>();
    // This item isn't in the player's possession. Its data comes from the tables, and the range is
    // put in last, to be shown in place of a single value.
    promised->initData(50504, 5, 0);
    game().SetEquipItemInfo(promised);
    promised->valueRange = "2000 ~ 3000";
    openViewItemInfo(promised, ItemDetail::OnlyLook);
    ASSERT_TRUE(
        play("expect 2000 ~ 3000\nexpect Made for *\ngone LockButton\ngone CustomiseButton\ngone EquipButton\n"
             "press CloseButton\ngone itemInfo"));
    // Without an item there is no popup, and the caller gets a null pointer.
    EXPECT_FALSE(EquipItemDetailPopupLayer::create(nullptr, EquipItemDetailPopupLayer::ViewType::OnlyLook));
}

TEST_F(EquipmentTest, TheLockFollowsTheServerWhenItsPopupHasGone) {
    openManager();
    openViewItemInfo(item(420));
    ASSERT_TRUE(play("trouble ItemLock delay=1\npress LockButton"));
    // The popup closes while the answer is a second away. The lock must be set on the item's
    // record when it arrives, without help from the popup that asked.
    office().child<Popup>("itemInfo")->close();
    ASSERT_TRUE(play("wait 2"));
    EXPECT_TRUE(item(420)->locked);
}

TEST_F(EquipmentTest, RoomIsBoughtOnceAndOnlyWithEnoughCash) {
    openManager();
    int purchases = 0;
    // The second argument is how often room has been bought already. At 15 there is no more to
    // buy, and a message comes instead of the popup.
    auto offer = [&](int made) { CInventorySlotBuyPopupLayer::offer(100, made, unowned([&] { ++purchases; })); };
    offer(15);
    ASSERT_TRUE(play("expect You have all the places there are.\ngone InventorySlotBuyPopupLayer\nwait 3"));

    // With 49 the purchase isn't made, with 50 it is, so the first extension costs exactly 50.
    game().SetCash(49);
    offer(0);
    ASSERT_TRUE(play("tap 755 210\npress CancelButton"));
    EXPECT_EQ(purchases, 0);

    game().SetCash(50);
    offer(0);
    // The pointer keeps the popup alive, as the first press may close it. The second press then
    // plays an impatient finger and must not buy again.
    RefPtr popup = office().child<CInventorySlotBuyPopupLayer>("InventorySlotBuyPopupLayer");
    popup->onTouchOKButton();
    popup->onTouchOKButton();
    EXPECT_EQ(purchases, 1);
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(EquipmentTest, TheBaseItemOfAWeaponIsPickedAmongTheWeapons) {
    openManager();
    // The search starts from the armour tab and must show weapons all the same. Item 413 can be
    // the base and 415 can't, and going back clears the purpose.
    ASSERT_TRUE(play("press ArmourTab\nbutton 50000\nwait 0.4\nexpect Item413\ngone Item415\nback\ngone CancelButton"));
    EXPECT_EQ(list().itemSelectState, ItemSelectState::None);
    EXPECT_EQ(backKey().checkSubSeq(), BackCode::WarOffice);
}

TEST_F(EquipmentTest, AnItemIsPaleOnlyWhereItIsToBeWorn) {
    constexpr int iconTag = 159;
    openManager();
    // An icon counts as pale when it isn't fully opaque.
    auto isPale = [](std::string_view box) { return office().findBelow(box)->childByTag(iconTag)->opacity() < 255; };
    ASSERT_TRUE(play("press SortButton\npress SortButton_2\nexpect Item415"));
    EXPECT_FALSE(isPale("Item417"));
    EXPECT_TRUE(isPale("Item415")) << "a staff, for a knight";
    // The rank is set before the list opens, because a weapon of rank 0 wouldn't offer 415 as its
    // base.
    list().weaponRank = 1;
    ASSERT_TRUE(play("button 50000\nexpect Item415"));
    EXPECT_FALSE(isPale("Item415")) << "the base of a weapon";
}

TEST_F(EquipmentTest, EveryHeroHasHisInfo) {
    openManager();
    // The number is written with two digits, so hero 1 needs the picture ending in 01. Each popup
    // has to be gone before the next one opens, or the old one could satisfy the check.
    for (int heroId = 1; heroId <= 9; ++heroId) {
        openViewHeroInfo(heroId);
        ASSERT_TRUE(play(formatted("expect ui_sp_skill_icon_%02d.png\npress CloseButton\ngone Health", heroId)));
    }
}

}  // namespace
