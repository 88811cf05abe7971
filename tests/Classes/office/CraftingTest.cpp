/*
 * Checks the workshop and the smith: composing and exchanging resources, the machines that produce
 * over time, and making, taking apart and rerolling equipment. Two plain tests call the rules
 * directly; the others open an office on a prepared account, play a script of presses, and compare
 * the screen with the client's records and the server's account. The counts of requests matter as
 * much as the results, since several steps must end before the server is asked. Tests that touch
 * the tutorial or a machine's clock set the client's records by hand and then have the view follow
 * them.
 */
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/CraftingRules.h"
#include "Classes/office/crafting/workshop/ResourceItemProductionNode.h"
#include "Classes/office/crafting/workshop/ResourceItemSlotSprite.h"
#include "Classes/office/equipment/EquipmentOperations.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace Office;

// The change given to openSmith works on the server's world, so the client gets to know it as part
// of its account. The half second afterwards lets the office settle before the first press.
class CraftingTest : public OfficeTest {
protected:
    void openSmith(OfficeView view, const std::function<void(Server::World&)>& change = {}) {
        open(view, "Smith", change);
        ASSERT_TRUE(play("wait 0.5"));
    }
    // Goes through the weapon list to a weapon and picks item 413 as its base, which leaves
    // MakeButton ready to be pressed.
    void chooseBaseItem() {
        ASSERT_TRUE(play("press WeaponListButton\npress WeaponButton[3]\npress SelectButton\nwait 0.4\npress Item413"));
    }
};

TEST(CraftingRulesTest, ARecipeNamesItsRequest) {
    using enum ExchangeType;
    struct Case {
        int id, recipes, recipe;
        std::optional<ExchangeType> type;
    };
    // The request depends on how many recipes an item has and not just on which is chosen. Item 9
    // with three recipes asks for Crest at 1 and CrestDisassembly at 2, but with a single recipe
    // it has no exchange at all.
    for (const Case& each : {Case{4, 2, 1, Crest},
                             {7, 1, 0, EssenceFirst},
                             {11, 2, 0, EssenceFirst},
                             {11, 2, 1, EssenceSecond},
                             {9, 3, 1, Crest},
                             {9, 3, 2, CrestDisassembly},
                             {9, 1, 0, std::nullopt}})
        EXPECT_EQ(exchangeTypeOf(each.id, each.recipes, each.recipe), each.type) << each.id << " " << each.recipe;
    for (auto [id, civil] : {std::pair{3, 0}, {4, 1}, {7, 0}, {9, 2}, {14, 3}, {15, 0}, {16, 0}})
        EXPECT_EQ(getResourceCivilType(id), civil) << id;
}

TEST(CraftingRulesTest, TheSliderRoundsToAtLeastOne) {
    // Halves go up, so 1.49 gives 1 and 1.5 gives 2. Whatever would round to 0 becomes 1, because
    // a count of nothing can't be ordered.
    for (auto [value, count] : {std::pair{0.0f, 1}, {0.9f, 1}, {1.49f, 1}, {1.5f, 2}, {99.0f, 99}})
        EXPECT_EQ(countAtSlider(value), count) << value;
}

TEST_F(CraftingTest, ComposingStopsAt99AndAsksForMissingGold) {
    // The price at the end of the slider is 99,000, and the account has 98,999. That single
    // missing gold brings up the offer before a request is sent.
    openSmith(OfficeView::ResourceItemManager, [](Server::World& world) {
        world.account.gainCrests(5, 1000);
        world.account.gold = 98'999;
    });
    // The slider is already at its end when PlusButton is pressed, so the press must not add a
    // hundredth. After the purchase the gold is used up to exactly 0.
    ASSERT_TRUE(
        play("press ComposeViewButton\npress Resource9\nexpect ComposeButton\ndrag 200 160 520 160 0.3\n"
             "expect 99,000*\npress PlusButton\npress ComposeButton\nexpect BuyButton\nasked CrestCompose 0\n"
             "press BuyButton\naccount crests.id=9.count 139\naccount gold 0\nagree"));
}

TEST_F(CraftingTest, ASlotIsBrightAgainWhenThePlayerGetsItsItem) {
    openSmith(OfficeView::ResourceItemManager);
    // The default colour is the bright one. The slot starts in another colour, as the player has
    // none of item 6, and changes with the exchange while the view stays open.
    EXPECT_NE(office().findBelow("Resource6")->color(), Color3{});
    ASSERT_TRUE(
        play("press ExchangeViewButton\npress Resource7\npress ExchangeButton\naccount crests.id=6.count 1\n"
             "expect ExchangeButton"));
    EXPECT_EQ(office().findBelow("Resource6")->color(), Color3{});
}

TEST_F(CraftingTest, NoExchangeGoesBeyondWhatCanBeOwned) {
    // The account is filled with item 6, which is what the exchange of Resource7 gives. The client
    // itself turns the exchange down, so the server isn't asked.
    openSmith(OfficeView::ResourceItemManager, [](Server::World& world) { world.account.gainCrests(6, 999'999'999); });
    EXPECT_TRUE(
        play("press ExchangeViewButton\npress Resource7\npress ExchangeButton\nexpect *hold that many.\n"
             "wait 3\nasked DisassembleEssence 0"));
}

TEST_F(CraftingTest, AnOfficeThatClosesDuringAnEffectGivesTheInputBack) {
    openSmith(OfficeView::ResourceItemManager);
    ASSERT_TRUE(play("press ComposeViewButton\npress Resource9\npress ComposeButton\nwait 0.5"));
    // While the effect plays, the back key is held. Whoever locks the input must also free it when
    // the office goes before the effect has ended.
    EXPECT_TRUE(backKey().ignoresKey());
    // Closing from code stands for a close that doesn't come from the player, whose keys are
    // ignored at this moment. Afterwards a new office must react to presses and to the back key
    // again, and the interrupted composition is not sent.
    office().closeAction();
    EXPECT_TRUE(play("view -1\noffice 4\npress ProductionButton\nwait 0.5\nback\nview 4\nasked CrestCompose 0"));
}

TEST_F(CraftingTest, MachinesOpenWithTheAges) {
    // At age 2 the first machine can be started and the second can't. The later ones name the age
    // they wait for.
    openSmith(OfficeView::ResourceItemProduction, [](Server::World& world) { world.account.age = 2; });
    EXPECT_TRUE(play("expect StartButton1\ngone StartButton2\nexpect From age 3\nexpect From age 4"));
}

TEST_F(CraftingTest, AMachineResumesInItsFirstSecondAndShowsASecondProduction) {
    openSmith(OfficeView::ResourceItemManager);
    ASSERT_TRUE(play("press ProductionButton\npress StartButton1\nexpect Gauge1"));
    // The start is the current second, so no time has passed yet. Even then the machine must count
    // as busy.
    game().setMakeItem(1, game().GetGameTime(), 1);
    // The view is drawn anew because the record was changed behind its back.
    office().drawBG();
    EXPECT_EQ(ResourceItemProductionNode::busyAge(), 1);

    // It ends before the player's eyes.
    game().setMakeItem(1, game().AddGameTimeSec(game().GetGameTime(), 2 - 7200), 1);
    // The client's start lies 7198 seconds back and the server's 7200. So the server already takes
    // the production as finished when the client, two seconds later, lets the player collect it.
    session->servers().game.changeAccount(
        [](Server::World& world) { world.account.ovens[0].start = world.now - 7200; });
    office().drawBG();
    // 7198 of 7200 seconds are 99.97 percent, shown as 99%. The production started afterwards has
    // to begin at 0% and not keep the old gauge.
    EXPECT_TRUE(play("expect 99%\npress FinishButton1\npress OKButton\npress StartButton1\nexpect 0%\nagree"));
}

TEST_F(CraftingTest, TheTutorialProducesWithoutTheServer) {
    openSmith(OfficeView::ResourceItemManager);
    // The lesson's own frames don't run: the test plays its part.
    game().tutorialInfo->isRunning = true;
    // The step is set before the view opens, so that the machines are built as the lesson needs
    // them.
    game().tutorialInfo->step = 518;
    office().showView(OfficeView::ResourceItemProduction);
    // The machine belongs to the view and can be fetched only once that view is shown.
    ResourceItemProductionNode* machine = ResourceItemProductionNode::ofAge(1);
    machine->onProductionCurrentTime();
    EXPECT_EQ(game().getMakeItem(1)->count, 3);
    // The reward is taken while the tutorial still counts as running. Turned round, the last lines
    // would go the normal way and ask the server, which the two zero counts rule out.
    machine->onReward();
    game().tutorialInfo->isRunning = false;
    EXPECT_EQ(game().GetResource(5), 70);
    EXPECT_TRUE(
        play("press OKButton\nwait 5\nexpect StartButton1\nasked MakeUserItem 0\nasked CompleteMakeUserItem 0"));
}

TEST_F(CraftingTest, WithoutCrestsTheWeaponStaysOpenForTheBackKey) {
    // Spending must succeed, which makes sure that the account really had these 56 crests and that
    // the test starts from the shortage it is about.
    openSmith(OfficeView::HeroManager, [](Server::World& world) { ASSERT_TRUE(world.account.spendCrests(7, 56)); });
    chooseBaseItem();
    // Each back key closes one layer: first the offer, then the panel with MakeButton, and the
    // weapon itself is still shown after both.
    EXPECT_TRUE(
        play("press MakeButton\nexpect OtherButton\nback\ngone OtherButton\nwait 0.4\nexpect MakeButton\nback\n"
             "gone MakeButton\nexpect Oath Keeper\nasked MakeEquipmentItem 0"));
}

TEST_F(CraftingTest, AHeroWeaponIsTakenApartOrMadeIntoAnotherOnlyAfterAQuestion) {
    open(OfficeView::ResourceItemManager, "Armourer", [](Server::World& world) {
        world.account.items.push_back({.key = 430, .id = 11030, .grade = 3, .level = 8, .value = 900});
    });
    // Item 418 brings up the question when it is to be taken apart. Going back leaves the
    // selection and sends nothing, and after leaving this office the other one is opened for the
    // second half.
    ASSERT_TRUE(
        play("wait 0.5\npress ItemDisassemblyButton\nwait 0.4\npress SortButton\npress SortButton_5\nwait 0.4\n"
             "press Item418\npress DisassembleButton\nexpect There's a valuable item among them*\nwait 0.4\nback\n"
             "wait 0.4\nback\n"
             "view 4\nasked Disassemble 0\nwait 0.4\nback\nview -1\noffice 1"));
    // Item 430 is the base here. The first answer is no and must not reach the server; the same
    // choice is still in place for the second press, which uses the item up.
    ASSERT_TRUE(
        play("press WeaponListButton\npress WeaponButton[3]\npress SelectButton\nwait 0.4\npress Item430\n"
             "press MakeButton\nexpect *made for a hero*\nwait 0.4\nback\nwait 0.4\n"
             "asked MakeEquipmentItem 0\npress MakeButton\npress OKButton\naccount items.key=430 none\npress "
             "OKButton\nexpect itemInfo\nagree"));
}

TEST_F(CraftingTest, OnlyInKoreanTheWeaponsDetailBeginsWithItsRank) {
    openSmith(OfficeView::HeroManager);
    // The pattern is put together before the language changes and serves both checks: the line
    // must be absent at first and present in Korean.
    const std::string rank = "'" + localizable("CWeaponMakeEffectLayer_000") + "'*";
    ASSERT_TRUE(play("press WeaponListButton\npress WeaponButton[3]"));
    EXPECT_TRUE(play("press BaseItemButton\nexpect OKButton\ngone " + rank + "\npress OKButton"));
    CLocalizable::getInstance()->setLanguage(Language::Korean);
    EXPECT_TRUE(play("press BaseItemButton\nexpect " + rank));
}

TEST_F(CraftingTest, ARefusedRerollCostsNothing) {
    openSmith(OfficeView::HeroManager);
    // The record stays the same object during the reroll, so the pointer can be read again after
    // the script.
    CEquipItem* item = game().equipItems.find(417);
    openViewItemInfo(item);
    EXPECT_TRUE(
        play("trouble ChangeItemOption result=1 x1\n"
             "press CustomiseButton\npress CustomizeButton\nwait 2\nasked ChangeItemOption 1\nagree"));
    // The server has refused once and is not asked again. The old option must still be there with
    // its value.
    EXPECT_EQ(item->options[0].minValue, 99);
}

}  // namespace
