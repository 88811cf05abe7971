/*
 * Runs the ready screen of the time crevice: its ranking, the start of a run, the claim of the
 * ranking reward and the way to the team editor. On entering, the layer draws what the game state
 * knows, then asks for the ranking list and after it for the player's own rank. A run passes
 * through the checks of the War button, the price of paid runs and the server's consent before the
 * office starts the stage. updateViewState brings the texts and buttons in line with the game
 * state and the last standing received.
 */
#include "Classes/office/rankings/CCreviceReadyLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/rewards/CGuildWarRewardAlertLayer.h"
#include "Classes/Components/Guild/rewards/CGuildWarRewardPopupLayer.h"
#include "Classes/Components/Guild/war/CGuildWarAlertLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/net/replies/RankingReplies.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/rankings/RankingList.h"
#include "Classes/office/rankings/Rankings.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/office/teams/Teams.h"
#include "engine/scene/Events.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <cmath>

using namespace GuildLayer;
using namespace Office;

namespace PVPLayer {

namespace {

constexpr int freeRuns = 3;

/// While the server counts the ranking, nothing starts and nothing is paid.
bool isRankingResetTime() {
    int hour = game().GetGameTime().hour;
    // The start hour belongs to the span and the end hour does not: from 2 to 4 it holds from 2:00
    // to 3:59. A span across midnight, such as 23 to 1, would never match.
    return game().rankingResetStartHour <= hour && hour < game().rankingResetEndHour;
}

/// A run that begins now may end too late to count.
bool isWarStartWarning() {
    _GAME_TIME now = game().GetGameTime();
    // True from 23:30 to 23:59 by the game's time.
    return now.hour == 23 && now.minute >= 30;
}

/// Until one o'clock.
std::string timeLeftText() {
    _GAME_TIME now = game().GetGameTime();
    // At 22:15 this gives 2 hours and 44 minutes. The remainder turns the 24 at hour 0 into 0, so
    // at 0:20 it is 0 hours and 39 minutes.
    return formatted(localizable("GuildDailyDungeonReadyInfoNodeCS_000"), (24 - now.hour) % 24, 59 - now.minute);
}

/// Books it, and answers what it was.
CGuildWarRewardData takeRankingReward(const CNetRetGetCrackOfTimeRankReward& reply) {
    // The reply carries the new total of medals, so the gain is its difference to the old one: 620
    // after 500 is a reward of 120. It must be worked out before SetMedal, or it would be 0.
    CGuildWarRewardData reward{
        .category = CGuildWarRewardData::Category::Crevice,
        .bracket = findRewardBracket(rewardTable("TimeCreviceRewards"), reply.standing.rank, percentOf(reply.standing)),
        .rewardValue = reply.medals - game().GetMedal(reply.medalKind),
        .rewardKind = reply.medalKind};
    game().SetMedal(reply.medalKind, reply.medals);
    return reward;
}

std::string_view refusalOfClaim(int result) {
    if (result == Result::NoReward) return "Add_not_reward03";
    return result == Result::RankingCounted ? "kelMorPopViewLayer_303" : "Add_not_reward01";
}

/// The rules of a run.
class CCreviceHelpPopupLayer : public Utility::CPopupLayer {
public:
    static void open() {
        auto popup = makeWith<CCreviceHelpPopupLayer>(&CCreviceHelpPopupLayer::init);
        popup->show(&office(), OfficeZ::Alert, BackCode::CreviceHelp);
    }

private:
    bool init() {
        if (!initWithLayout("CreviceHelpPopupLayer")) return false;
        showText(this, "TitleText", localizable("kelMorPopViewLayer_301"));

        auto* page = part<ScrollView>("ScrollView");
        auto* sample = part<TextWidget>("HelpText");
        sample->setVisible(false);
        auto rules = RichText::create(localizable("TIME_CREVICE_READY_LAYER_005"), CLocalizable::getInstance()->font(),
                                      sample->label()->fontSize() - 2.5f, white, {page->width(), 0});
        // The text has to be laid out at the page's width before its height can be read.
        rules->layOut();
        // Leaves 50 below the text, and never makes the page smaller than its window. The text
        // hangs from the top edge at this height.
        float height = std::max(page->height(), rules->height() + 50);
        drawSprite(page, rules, {.x = 0, .y = height, .z = 1, .anchor = Anchor::topLeft});
        page->setInnerSize({page->width(), height});
        page->jumpToStart();
        return true;
    }

    void didTouchCancelButton() override {
        game().PlayEffect(Effect::Button);
        close();
    }
};

class TimeCreviceView : public OfficeScreen {
    void drawView() override {
        office().clearLayers();
        office().contentId = OfficeContent::Front;
        if (auto layer = CCreviceReadyLayer::create()) office().getBGLayer()->addChild(layer, 0, "CreviceReadyLayer");
        // removeArmyEditView shows this view again, and a code already on top is not pushed a
        // second time.
        backKey().pushUnlessOnTop(BackCode::WarOffice);
    }
};

}  // namespace

RefPtr<CCreviceReadyLayer> CCreviceReadyLayer::create() {
    return makeWith<CCreviceReadyLayer>(&CCreviceReadyLayer::init);
}

CCreviceReadyLayer::CCreviceReadyLayer() = default;
CCreviceReadyLayer::~CCreviceReadyLayer() = default;

bool CCreviceReadyLayer::init() {
    root_ = Layouts::load("CreviceReadyLayer");
    if (!root_) return false;
    // The score known to the game state stands in until the server sends the player's standing.
    myScore_ = game().timeCreviceScore;
    list_ = RankingList::addTo(root_, RankingList::Kind::CreviceRanking, 2);

    bindButton(root_, "ShowRewardButton",
               [] { CGuildWarRewardPopupLayer::show(CGuildWarRewardPopupLayer::EViewType::TimeCrevice); });
    bindButton(root_, "HelpButton", CCreviceHelpPopupLayer::open);
    bindButton(root_, "MercManagerButton", {this, &CCreviceReadyLayer::onTouchMercManagerButton});
    bindButton(root_, "WarButton", {this, &CCreviceReadyLayer::onTouchWarButton});
    bindButton(root_, "GetRewardButton", {this, &CCreviceReadyLayer::onTouchGetRewardButton});
    addChild(root_);

    Events::listen("InitTimeCrevice", this, &CCreviceReadyLayer::updateViewState);
    // The team editor reports its end by this event, which is how the layer gets to show itself
    // again.
    Events::listen(CAttackManagerNode::finishEvent, this, &CCreviceReadyLayer::removeArmyEditView);
    return true;
}

// ---- The ranking

void CCreviceReadyLayer::onEnter() {
    Layer::onEnter();
    updateViewState();
    // The whole office is disabled until the ranking request is answered. The answer's callback is
    // tied to the office's screen and not to this layer.
    _enableButtons(&office(), false);
    CWebClient::ask(this, &CCreviceReadyLayer::didLoadRanking)
        .whenAnswered({office().screen(), [] { _enableButtons(&office(), true); }})
        ->requestCreviceRankingList(true, 0);
}

void CCreviceReadyLayer::didLoadRanking(int result, const CNetRetGetCrackOfTimeRankingList& reply) {
    // On a failure the list stays as it was, and the player's own rank is not asked for.
    if (result != 0) return;
    std::vector<RankingList::Entry> entries;
    for (CCreviceRankingData* row : reply.rows) entries.push_back({row->rank, row});
    list_->setEntries(std::move(entries));
    CWebClient::ask(this, &CCreviceReadyLayer::didLoadOwnRank)->requestCreviceMyRank(true);
}

void CCreviceReadyLayer::didLoadOwnRank(int result, const CNetRetGetMyCrackOfTimeRanking& reply) {
    if (result == 0) {
        myScore_ = reply.standing.score;
        myRanking_ = reply.standing.rank;
        myRankingPercent_ = percentOf(reply.standing);
    }
    // Redraws after a failure too, with the score and rank held before.
    updateViewState();
}

void CCreviceReadyLayer::updateViewState() {
    // Only the colour changes here; the button can still be pressed, and onTouchWarButton then
    // tells why no run starts.
    Layouts::part<Button>(root_, "WarButton")->setColor(isRankingResetTime() ? inactiveGrey : Color3{});
    setRewardButtonActive(!game().timeCreviceRewardReceived && !isRankingResetTime());

    showText(root_, "TitleText", localizable("TIME_CREVICE_READY_LAYER_001"));
    showText(root_, "DescriptionText", localizable("TIME_CREVICE_READY_LAYER_002"));
    showNumber(root_, "ScoreText", myScore_);
    showText(root_, "TimesText", "-1");
    showText(root_, "TimeText", timeLeftText());
    // Ranks from 1 to lastPlainRank are written as a rank, later ones as a percentage. Without a
    // rank, or when the percentage is not a number, "(0.0%)" is shown.
    bool hasPercent = myRanking_ > lastPlainRank && !std::isnan(myRankingPercent_);
    showText(root_, "PercentText",
             myRanking_ >= 1 && myRanking_ <= lastPlainRank
                 ? "(" + rankText(myRanking_) + ")"
                 : formatted("(%.1f%%)", hasPercent ? myRankingPercent_ : 0.0));
}

void CCreviceReadyLayer::setRewardButtonActive(bool isActive) {
    setButtonActive(Layouts::part<Button>(root_, "GetRewardButton"), isActive);
}

// ---- A run

void CCreviceReadyLayer::onTouchWarButton() {
    // The order matters: the reset hours bar a run outright, an unclaimed reward comes next, and
    // only then is the late hour put as a question that the player may accept.
    if (isRankingResetTime())
        notice("kelMorPopViewLayer_304");
    else if (!game().timeCreviceRewardReceived)
        tellOnOffice("kelMorPopViewLayer_305");
    else if (isWarStartWarning())
        askOnOffice("TIME_CREVICE_READY_LAYER_010", {this, &CCreviceReadyLayer::startTimeCreviceWar});
    else
        startTimeCreviceWar();
}

void CCreviceReadyLayer::startTimeCreviceWar() {
    if (!canStartStage(StageKind::TimeAttack)) return;
    // The count of runs already played becomes an index into the prices. After 2 runs it is -1 and
    // the next is free; after 3 it is 0, the first price; after 5 it is 2.
    int paidRuns = game().timeCrevicePlayCount - freeRuns;
    if (paidRuns < 0) return requestStart();
    const Value& prices = tables().getGuildPriceData()["TimeCrevicePrices"];
    if (prices.empty()) return;
    // The request goes out only through the callback handed to the price alert.
    CGuildWarAlertLayer::show(nearestEntry(prices, paidRuns).toInt(), {this, &CCreviceReadyLayer::requestStart});
}

void CCreviceReadyLayer::requestStart() {
    CWebClient::ask(this, &CCreviceReadyLayer::didAnswerStart)->requestCreviceStart();
}

void CCreviceReadyLayer::didAnswerStart(int result) {
    // The server has agreed, so the office's own button action takes over and starts the stage.
    if (result == 0) return office().press(OfficeButton::StartStage);
    if (result == Result::CreviceRewardWaits) {
        // The server knows of a reward still waiting, so its button is opened and the local count
        // of runs starts again at 0, which makes the next ones free by startTimeCreviceWar's
        // reckoning.
        setRewardButtonActive(true);
        game().timeCrevicePlayCount = 0;
    }
    if (result == Result::CreviceRewardWaits || result == Result::RankingCounted)
        CPopupManager::getInstance()->showWarningPopup(
            localizable(result == Result::CreviceRewardWaits ? "CExploreNode_006" : "CExploreNode_007"));
    else
        tellOnOffice("CExploreNode_006", refusalZ);
}

// ---- Its reward

void CCreviceReadyLayer::onTouchGetRewardButton() {
    // Tested again on the press, since the button may have been drawn active before the reset
    // hours began.
    if (isRankingResetTime()) {
        setRewardButtonActive(false);
        tellOnOffice("TIME_CREVICE_READY_LAYER_009", refusalZ);
        return;
    }
    // The request is tied to the game state and holds the layer weakly. Medals are thus booked
    // even when the player has left the screen, and only the button and the alerts depend on the
    // layer.
    auto answered = [layer = WeakPtr<CCreviceReadyLayer>(this)](int result,
                                                                const CNetRetGetCrackOfTimeRankReward& reply) {
        game().timeCreviceRewardReceived = true;
        CGuildWarRewardAlertLayer::Rewards rewards;
        if (result == 0) rewards.push_back(takeRankingReward(reply));
        if (!layer) return;
        layer->setRewardButtonActive(false);
        if (result != 0)
            tellOnOffice(refusalOfClaim(result), refusalZ);
        else
            CGuildWarRewardAlertLayer::show(rewards, CGuildWarRewardAlertLayer::EViewState::TimeCrevice);
    };
    CWebClient::ask(&game(), answered)->requestCreviceRankingReward();
}

// ---- The team

void CCreviceReadyLayer::onTouchMercManagerButton() {
    // Only hidden, so the layer lives on and can hear the editor's finish event.
    root_->setVisible(false);
    onAttackManager(AttackManagerTab::Heroes);
    backKey().pushSubSeq(BackCode::ArmyTeamEdit);
}

void CCreviceReadyLayer::removeArmyEditView() {
    backKey().deleteSubSeq(BackCode::ArmyTeamEdit);
    office().attackManagerTab = AttackManagerTab::None;
    updateServerSlotArmys();
    // Showing the view clears the office's layers, this one among them, so it waits until the
    // event's handler has returned.
    Director::runLater(office().screen(), [] { office().showView(OfficeView::TimeCrevice); });
}

}  // namespace PVPLayer

// Gives the office access to the view class, which is private to the file above.
RefPtr<OfficeScreen> Office::makeTimeCreviceView() { return make<PVPLayer::TimeCreviceView>(); }
