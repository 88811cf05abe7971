/*
 * Tests the mercenary, skill and store tabs of the guild, along with the sorting and wording that
 * the mercenaries use. The fixture puts a single tab into an otherwise empty office view, so a
 * test can remove it while a request is still on its way. What counts then is that the game's
 * records and the server's account are right without the tab. Some tests need no tab and call the
 * functions or the web client directly.
 */
#include "Classes/Components/Guild/mercenaries/CGuildMercLayer.h"
#include "Classes/Components/Guild/mercenaries/Lending.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/Components/Guild/skills/CGuildSkillLayer.h"
#include "Classes/Components/Guild/store/CGuildStoreLayer.h"
#include "Classes/Components/Guild/store/CSkillStoreLayer.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/net/CWebClient.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/office/OfficeTest.h"

namespace {

using namespace GuildLayer;
using namespace Office;

std::vector<int64_t> keysOf(const std::vector<RefPtr<CArmyData>>& armies) {
    std::vector<int64_t> keys;
    for (const CArmyData* army : armies) keys.push_back(army->armyKey);
    return keys;
}

TEST(LendingTest, LockedCardsComeFirstThenTheFiltersTypeAndThoseAfterIt) {
    struct Card {
        int type, grade, level;
        bool locked = false;
    };
    std::vector<RefPtr<CArmyData>> armies;
    for (Card card : {Card{1, 3, 5}, {2, 3, 9}, {3, 1, 9}, {1, 0, 1, true}, {2, 4, 2}}) {
        auto army = make<CArmyData>();
        // Keys run from 1 to 5 in the order of the list above, and the expected orders below name
        // the cards by them.
        army->armyKey = std::ssize(armies) + 1;
        army->soldierType = card.type;
        army->grade = card.grade;
        army->level = card.level;
        army->locked = card.locked;
        armies.push_back(army);
    }
    // Filter 999 prefers no type. Sorts 0 and 1 go by key, 2 and 3 by grade, 4 and 5 by level, the
    // even ones downwards. With filter 2 the types follow as 2, 3, 1, and with filter 3 as 3, 1,
    // 2. Card 4 is locked and leads in each case, though its grade and level are the lowest.
    std::pair<LendingOrder, std::vector<int64_t>> cases[] = {{{999, 0}, {4, 5, 3, 2, 1}}, {{999, 1}, {4, 1, 2, 3, 5}},
                                                             {{999, 2}, {4, 5, 2, 1, 3}}, {{999, 3}, {4, 3, 1, 2, 5}},
                                                             {{999, 4}, {4, 2, 3, 1, 5}}, {{999, 5}, {4, 5, 1, 3, 2}},
                                                             {{2, 1}, {4, 2, 5, 3, 1}},   {{3, 0}, {4, 3, 1, 5, 2}}};
    for (const auto& [order, keys] : cases) {
        // Each case sorts what the one before has left, so the result must not depend on the order
        // the cards come in.
        sortArmyDataList(armies, order);
        EXPECT_EQ(keysOf(armies), keys) << order.filter << " " << order.sort;
    }
}

class GuildTabsTest : public OfficeTest {
protected:
    template <class Tab>
    void openTab(const std::string& account, const std::function<void(Server::World&)>& change = {}) {
        open(emptyView, account, change);
        addPlistCache("GuildText.plist");
        tab = Tab::create();
        office().getBGLayer()->addChild(tab.get());
    }
    bool isTouchable(std::string_view name) const { return office().findBelow<Widget>(name)->isTouchable(); }

    // Weak, so that the fixture doesn't keep a tab alive that a test has removed from the office.
    WeakPtr<Node> tab;
};

// ---- Mercenaries

TEST_F(GuildTabsTest, OnlyCardsThatHaveNoOtherTaskAreOffered) {
    // The added card is free of tasks but must still be missing from the result.
    open(emptyView, "GuildTrader", [](Server::World& world) {
        std::erase_if(world.account.armies, [](const auto& army) { return army.key > 321; });
        constexpr int goldenGoose = 400;
        world.account.add(Server::Stored::Army{.id = goldenGoose});
    });
    std::vector<int64_t> keys = keysOf(lendableArmies());
    // The order of the offer is not tested here, only which cards are in it.
    std::ranges::sort(keys);
    EXPECT_EQ(keys, (std::vector<int64_t>{312, 321}));
}

TEST_F(GuildTabsTest, TimesAreToldInTheirLargestUnitAndNamesAsTheyAre) {
    open(emptyView);
    STRegisterInfo hire;
    hire.hirerName = "<size=99>Bo";
    // Less than a minute counts as one, and other remainders are dropped: 3599 seconds are 59
    // minutes, and 90000, which are 25 hours, are one day.
    for (auto [seconds, words] : {std::pair{30, "1 min ago"},
                                  {3599, "59 min ago"},
                                  {3600, "1 h ago"},
                                  {86399, "23 h ago"},
                                  {90000, "1 d ago"}}) {
        hire.hireTime = game().AddGameTimeSec(game().GetGameTime(), -seconds);
        EXPECT_TRUE(hireText(hire).ends_with(words)) << hireText(hire);
    }
    // The name holds a text tag and must appear in its literal form, or it would change the size
    // of the text.
    EXPECT_NE(hireText(hire).find(RichText::literal(hire.hirerName)), std::string::npos);
    // The three texts are joined without a gap. 7260 seconds are two hours and a minute, of which
    // the minute is dropped.
    EXPECT_EQ(keepingTimeText(45) + keepingTimeText(1800) + keepingTimeText(7260), "45 s30 min2 h");
}

TEST_F(GuildTabsTest, ACardIsTheirsOrHisAgainAlsoWhenTheTabHasGone) {
    openTab<CGuildMercLayer>("GuildTrader");
    // The answer is delayed so that it comes after the tab has been removed.
    ASSERT_TRUE(play("trouble UnRegisterAllianceArmy delay=1\nwait 1\npress UnregisterButton"));
    tab->removeFromParent();
    ASSERT_TRUE(play("wait 2\naccount guildCoins 4800\nagree"));
    const CArmyData* card = game().armyList.find(320);
    EXPECT_FALSE(card->guildLent);
    EXPECT_EQ(CGuildDataManager::getInstance()->findGuildArmyData(card), nullptr) << "it is no mercenary";
}

TEST_F(GuildTabsTest, AMercenaryIsHiredOnceADay) {
    open(emptyView, "GuildTrader");
    // A mercenary counts as hired as long as its hire time isn't empty.
    auto hired = [] {
        return std::ranges::count_if(game().guildArmyList, [](const auto& each) { return !each->hireTime.empty(); });
    };
    const CGuildArmyData* mercenary = game().guildArmyList.front();
    CWebClient::ask()->requestGetUseGuildArmyInfo(mercenary->ownerId, mercenary->slot, mercenary->army->armyKey);
    // The restart makes the game load its records anew, so the hire has to come from the server.
    ASSERT_TRUE(play("account today.hiredFrom.count 1\nrestart\ninclude LogIn.play"));
    EXPECT_EQ(hired(), 1);
    // 86400 seconds are one day, after which the hire no longer counts.
    ASSERT_TRUE(play("away 86400\nrestart\ninclude LogIn.play"));
    EXPECT_EQ(hired(), 0);
}

// ---- Skills

TEST_F(GuildTabsTest, AMemberSeesOnlyTheBoughtLevels) {
    openTab<CGuildSkillLayer>("GuildMember");
    EXPECT_FALSE(isTouchable("Skill1Level4"));
    // The second tooltip must still be there 1.5 seconds after its press, which is 3 seconds after
    // the first, so each press has to start the time anew.
    EXPECT_TRUE(
        play("gone +8%\npress Skill1Level2\nexpect Health of heroes 4%\nwait 1.5\npress Skill1Level3\n"
             "wait 1.5\nexpect SkillTooltip\ngone SkillTooltip"));
}

TEST_F(GuildTabsTest, AnOfficerNeedsTheWholePriceAndNoMore) {
    // The cash is exactly the price of the skill bought below, which leaves 0. The score is too
    // low for the level that is pressed first.
    openTab<CGuildSkillLayer>("GuildMaster", [](Server::World& world) {
        world.account.cash = 200;
        world.account.guild.score = 100;
    });
    EXPECT_FALSE(isTouchable("Skill1Level5"));
    ASSERT_TRUE(play("press Skill1Level4"));
    EXPECT_FALSE(isTouchable("ScoreButton"));
    // Going back from the choice of payment must not send anything, which is checked before the
    // real purchase raises the count.
    ASSERT_TRUE(play("press CashButton\nexpect OtherButton\nback\ngone OtherButton\nasked AllianceSkillLevelUp 0"));
    ASSERT_TRUE(play("trouble AllianceSkillLevelUp delay=1\npress Skill3Level2\npress CashButton"));
    tab->removeFromParent();
    EXPECT_TRUE(play("wait 2\naccount cash 0\nagree"));
    EXPECT_EQ(CGuildDataManager::getInstance()->getGuildSkillLevel(3), 2);
}

// ---- The store

TEST_F(GuildTabsTest, TheButtonsFollowTheCoinsAndAFullInventorySendsNothing) {
    openTab<CGuildStoreLayer>("GuildMaster", [](Server::World& world) {
        world.account.guildCoins = 800;
        // Fills the inventory to 20 cards above the account's room, the point at which a card draw
        // is refused.
        while (std::ssize(world.account.armies) < world.account.armyRoom + 20)
            world.account.add(Server::Stored::Army{.id = 1});
    });
    EXPECT_FALSE(isTouchable("BuyStoreSkill1")) << "it is running";
    EXPECT_FALSE(isTouchable("BuyStoreDraw5"));
    // The first draw needs room for a card and is refused without a request. The third goes
    // through despite the full inventory and costs 150 of the 800 coins.
    ASSERT_TRUE(
        play("press GachaStoreButton\npress BuyStoreDraw1\nexpect No room for army cards!\nback\ngone CancelButton\n"
             "asked BuyAllianceShopItem 0\ntrouble BuyAllianceShopItem delay=1\npress BuyStoreDraw3"));
    ASSERT_TRUE(play("press OKButton\naccount guildCoins 650"));
    EXPECT_FALSE(isTouchable("BuyStoreDraw2"));

    // Only the game's own record changes, without a request, so the buttons have to notice the
    // coins by themselves.
    game().userPoint->guildCoins = 800;
    ASSERT_TRUE(play("wait 0.3"));
    EXPECT_TRUE(isTouchable("BuyStoreDraw2"));
}

TEST_F(GuildTabsTest, ADrawIsBookedWithoutTheStore) {
    openTab<CGuildStoreLayer>("GuildTrader");
    ASSERT_TRUE(play("trouble BuyAllianceShopItem delay=1\npress GachaStoreButton\npress BuyStoreDraw1"));
    // The card is booked when the answer comes, and no result may pop up without the store.
    tab->removeFromParent();
    EXPECT_TRUE(play("wait 2\naccount guildCoins 3200\nagree\ngone OKButton"));
}

TEST_F(GuildTabsTest, ADrawWithoutItsResultSaysSoAndPresentsNoOlderCard) {
    openTab<CGuildStoreLayer>("GuildTrader");
    // Neither the count of cards nor the detail view may suggest that something was drawn.
    size_t cards = game().armyList.size();
    EXPECT_TRUE(
        play("trouble BuyAllianceShopItem result=0\npress GachaStoreButton\npress BuyStoreDraw1\n"
             "expect That didn't work.*\npress OKButton\nwait 1\ngone CArmyDetailLayer"));
    EXPECT_EQ(game().armyList.size(), cards);
}

}  // namespace
