/*
 * Draws the plunder season's screen from the game's own battle record and refreshes it as replies
 * come in. Entering the layer draws at once, then asks for the ranking list, and the answer to
 * that asks for the player's own rank, so the requests run one after the other. Claiming the
 * season's reward changes the cash, the medals and the reward flag in game() before the screen is
 * redrawn. The view at the end puts the layer on the office.
 */
#include "Classes/office/rankings/CPVPRankingLayer.h"

#include "Classes/Components/Guild/rewards/CGuildWarRewardAlertLayer.h"
#include "Classes/Components/Guild/rewards/CGuildWarRewardPopupLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/common/texts/GameStrings.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "Classes/net/replies/RankingReplies.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/rankings/RankingList.h"
#include "Classes/office/rankings/Rankings.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

#include <cmath>

using namespace GuildLayer;
using namespace Office;
using Utility::CStringFormatter::getCommaString;

namespace PVPLayer {

namespace {

/// Which trophy goes to whom.
class CTrophyInfoPopupLayer : public Utility::CPopupLayer {
public:
    // Static, so that it can be bound as a button handler without an object.
    static void open() {
        auto popup = makeWith<CTrophyInfoPopupLayer>(&CTrophyInfoPopupLayer::init);
        popup->show(&office(), OfficeZ::Alert, BackCode::TrophyInfo);
    }

private:
    // Without its layout the popup fails to initialise. The OK button only closes it, through the
    // handler that the cancel button uses.
    bool init() {
        if (!initWithLayout("TrophyInfoPopupLayer")) return false;
        showText(this, "TitleText", localizable("Add_plunder_trophies_info"))->label()->setFontSize(48);
        part<Button>("OKButton")->setClickHandler({this, &Popup::didTouchCancelButton});
        return true;
    }
};

// Clears the office before it adds the layer. If the layer can't be created, the content id is
// already set and nothing is added.
class PvpRankingView : public OfficeScreen {
    void drawView() override {
        office().clearLayers();
        office().contentId = OfficeContent::PvpRanking;
        if (auto layer = CPVPRankingLayer::create())
            office().getBGLayer()->addChild(layer, 8'000'000, "PVPRankingLayer");
    }
};

std::string recordText(const CBattleRecordInfo::Count& count) {
    return formatted(localizable("kelMorUILayer_005"), count.wins, count.losses);
}

// Splits the time left into days, hours and minutes by whole divisions, so a rest below one minute
// is dropped. With 100000 seconds there are 1666 minutes, shown as 1 day, 3 hours and 46 minutes.
std::string countdownText() {
    int64_t minutes = game().getPvPSeaonTime() / 60;
    return formatted(localizable("Add_season_endtime"), std::to_string(minutes / 60 / 24),
                     std::to_string(minutes / 60 % 24), std::to_string(minutes % 60));
}

// ---- The season's reward

/// Books it, and answers what it was: for the rank, and for taking part.
CGuildWarRewardAlertLayer::Rewards takeSeasonReward(const CNetRetGetRankReward& reply) {
    using enum CGuildWarRewardData::Category;
    const Standing& standing = reply.standing;
    double percent = percentOf(standing);
    // The sum is formed in 64 bits and only then narrowed to int.
    int battles = static_cast<int>(int64_t{reply.recordValues[0]} + reply.recordValues[1]);
    // The reply holds the new total of cash, not the gain, so the reward is the difference from
    // what the game holds now: 1200 in the reply and 1000 held make 200. The percentage is NaN
    // when nobody is counted in; the bracket search gets it as it is, the reward data gets 0
    // instead.
    CGuildWarRewardData forRank{.category = PvpRanking,
                                .bracket = findRewardBracket(rewardTable("PVPRewards"), standing.rank, percent),
                                .rewardValue = std::max<int64_t>(reply.cash, 0) - game().GetCash(),
                                .rank = standing.rank,
                                .rankPercent = std::isnan(percent) ? 0 : percent};
    // This bracket goes by the number of battles, which is passed both as the rank and as the
    // percentage. The medals are a new total too, of the kind that the reply names.
    CGuildWarRewardData forBattles{.category = PvpParticipation,
                                   .bracket = findRewardBracket(rewardTable("PVPJoinRewards"), battles, battles),
                                   .rewardValue = reply.medals - game().GetMedal(reply.medalKind),
                                   .rewardKind = reply.medalKind,
                                   .count = battles};
    // The totals may be stored only after both differences are taken, or the rewards would come
    // out as 0.
    game().SetCash(reply.cash);
    game().SetMedal(reply.medalKind, reply.medals);
    return {forRank, forBattles};
}

std::string_view refusalOfClaim(int result) {
    if (result == Result::NoReward) return "Add_not_reward02";
    return result == Result::SeasonEnds ? "kelMorPopViewLayer_303" : "Add_not_reward01";
}

}  // namespace

RefPtr<CPVPRankingLayer> CPVPRankingLayer::create() { return makeWith<CPVPRankingLayer>(&CPVPRankingLayer::init); }

CPVPRankingLayer::CPVPRankingLayer() = default;
CPVPRankingLayer::~CPVPRankingLayer() = default;

// Fails when the layout is missing, and then no handler has been bound.
bool CPVPRankingLayer::init() {
    root_ = Layouts::load("PVPRankingLayer");
    if (!root_) return false;
    for (std::string_view line : {"Grade", "Score", "AttackRecord", "DefenseRecord"}) {
        auto* title = Layouts::part<TextWidget>(root_, formatted("%sTitleText", line));
        title->setText(StringReplace(title->text(), ":", "|"));
    }
    // The list has to exist before the buttons are bound, since one of them calls it.
    list_ = RankingList::addTo(root_, RankingList::Kind::PvpRanking, 1);

    bindButton(root_, "ShowMyRankingButton", {list_, &RankingList::adjustFocusOnUserIndex});
    bindButton(root_, "TrophyInfoButton", CTrophyInfoPopupLayer::open);
    bindButton(root_, "ShowRewardButton",
               [] { CGuildWarRewardPopupLayer::show(CGuildWarRewardPopupLayer::EViewType::PvpRanking); });
    bindButton(root_, "GetRewardButton", {this, &CPVPRankingLayer::onTouchGetRewardButton});
    Layouts::part<Button>(root_, "ShowMyRankingButton")->setVisible(false);
    addChild(root_);
    return true;
}

// Draws what the game already knows, so that the screen is filled while the requests run.
void CPVPRankingLayer::onEnter() {
    Layer::onEnter();
    updateViewState();
    CWebClient::ask(this, &CPVPRankingLayer::didLoadRanking)->requestPVPRankingList();
}

// Rows without a positive rank are left out. After an error the list keeps its former entries, but
// the own rank is asked for all the same.
void CPVPRankingLayer::didLoadRanking(int result, const CNetRetGetRangeRankList& reply) {
    std::vector<RankingList::Entry> entries;
    for (CPVPRankingData* row : reply.rows)
        if (row->rank > 0) entries.push_back({row->rank, row});
    if (result == 0) list_->setEntries(std::move(entries));
    CWebClient::ask(this, &CPVPRankingLayer::didLoadOwnRank)->requestUserPVPRanking();
}

// After an error the former rank stays. The view is redrawn in every case.
void CPVPRankingLayer::didLoadOwnRank(int result, const CNetRetMyRank& reply) {
    constexpr std::string_view alertName = "ErrorCodeAlertPopupLayer";
    if (result == 0)
        myRanking_ = reply.rank;
    else if (result != Result::SeasonEnds)
        showServerErrorCodeMessage(result);
    else if (!office().childByName(alertName))
        tellOnOffice("kelMorPopViewLayer_275", refusalZ)->setName(alertName);
    updateViewState();
}

// The request belongs to game() and the layer is held weakly, so a reward is booked even if the
// player has left the screen before the answer.
void CPVPRankingLayer::onTouchGetRewardButton() {
    auto answered = [layer = WeakPtr<CPVPRankingLayer>(this)](int result, const CNetRetGetRankReward& reply) {
        // Cleared on a refusal too, so the redraw below turns the button off in either case.
        game().battleRecord->rewardAvailable = false;
        auto rewards = result == 0 ? takeSeasonReward(reply) : CGuildWarRewardAlertLayer::Rewards();
        // From here on it's only display, which needs the layer. The booking must stay above this
        // line.
        if (!layer) return;
        layer->updateViewState();
        if (result != 0)
            tellOnOffice(refusalOfClaim(result), refusalZ);
        else
            CGuildWarRewardAlertLayer::show(rewards, CGuildWarRewardAlertLayer::EViewState::PvpRanking)
                ->setPVPRankingData(reply.standing.score, reply.recordValues);
    };
    CWebClient::ask(&game(), answered)->requestPVPRankingReward();
}

// Reads the shared record afresh at each call, so whoever changes the record or the rank must call
// this afterwards.
void CPVPRankingLayer::updateViewState() {
    const CBattleRecordInfo& record = *game().battleRecord;
    showText(root_, "GradeText", getRankTropyString(record.rankingRatio));
    showNumber(root_, "ScoreText", game().GetBattlePoint());
    showText(root_, "AttackRecordText", recordText(record.attackRecord));
    showText(root_, "DefenseRecordText", recordText(record.defenseRecord));
    showText(root_, "TimeText", countdownText());
    updateOwnRank();

    int trophy = getRankTropy(record.rankingRatio);
    auto* cup = Layouts::part<Sprite>(root_, "TrophySprite");
    // Without a trophy the first picture serves, greyed. Trophy 3 gives "trophy03.png".
    cup->setFrame(GetPicture(formatted("Images/PVPLayer/trophy%02d.png", std::max(trophy, 1))));
    cup->setColor(trophy > 0 ? Color3{} : inactiveGrey);
    setButtonActive(Layouts::part<Button>(root_, "GetRewardButton"), record.rewardAvailable);
}

/// Both texts are anchored at their right end.
void CPVPRankingLayer::updateOwnRank() {
    auto* rank = Layouts::part<TextWidget>(root_, "RankingText");
    auto* percent = Layouts::part<TextWidget>(root_, "PercentText");
    // Only ranks beyond lastPlainRank come with a percentage, capped at 100: a ratio of 0.1234567
    // gives "(12.346%)". An unknown rank shows "(0.000%)", and for the ranks between, the text is
    // hidden.
    bool hasPercent = myRanking_ > lastPlainRank;
    percent->setText(
        formatted("(%.3lf%%)", hasPercent ? std::min(game().battleRecord->rankingRatio * 100, 100.0) : 0.0));
    percent->setVisible(hasPercent || myRanking_ <= 0);
    rank->setText(getCommaString(myRanking_));
    // Needs the new percent text, whose width decides the place. A hidden text still takes up its
    // width. With the percentage at 300 and 80 wide, the rank ends at 215.
    rank->setPosition(percent->position().x - (percent->width() + 5), rank->position().y);
}

}  // namespace PVPLayer

// The view's class is local to this file, so other code gets it through this function.
RefPtr<OfficeScreen> Office::makePvpRankingView() { return make<PVPLayer::PvpRankingView>(); }
