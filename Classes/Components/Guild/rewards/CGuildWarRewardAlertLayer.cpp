/*
 * Builds a popup that shows rewards side by side, one node for each. show() puts it up and returns
 * it, so that the caller can add what the rewards don't hold: the stage of the war, or the record
 * of the season. The view state picks the title, the height of the row and whether the message
 * shows, while each reward's category picks the texts and icon of its node.
 */
#include "Classes/Components/Guild/rewards/CGuildWarRewardAlertLayer.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/data/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using Utility::CStringFormatter::getCommaString;

namespace GuildLayer {

namespace {

using enum CGuildWarRewardData::Category;

// By view state, and by category.
constexpr std::string_view titleKeys[] = {"CGuildWarRewardAlertLayer_000", "kelMorPopViewLayer_308",
                                          "kelMorPopViewLayer_309"};
// The enum's number is the index, so a new category needs its key at the matching place. Places 1
// and 3 share one text on purpose of the table, not by position alone.
constexpr std::string_view categoryKeys[] = {"CGuildWarRewardNode_000", "CGuildWarRewardNode_001",
                                             "kelMorPopViewLayer_312", "CGuildWarRewardNode_001",
                                             "kelMorPopViewLayer_313"};

// Categories that are not named here get the medal of their reward kind. An empty result is
// allowed: createRewardNode then keeps the picture of the layout.
std::string iconOf(const CGuildWarRewardData& reward) {
    if (reward.category == Guild) return rewardIcon(RewardType::GuildCoins);
    if (reward.category == Individual || reward.category == PvpRanking) return rewardIcon(RewardType::Cash);
    return rewardMedalIcon(reward.rewardKind);
}

// The two plunder categories are settled first because their text comes from the player's own
// count or rank, not from the bracket. Past lastPlainRank the percentage follows the rank, so
// 12.34 adds " (12.3%)". For the others, a percent bracket from 10 to 30 reads "10~30%".
std::string boundaryText(const CGuildWarRewardData& reward) {
    const RankRewardInfo& bracket = reward.bracket;
    if (reward.category == PvpParticipation) return formatted(localizable("kelMorOfficeLayer_008"), reward.count);
    if (reward.category == PvpRanking)
        return rankText(reward.rank) + (reward.rank > lastPlainRank ? formatted(" (%.1lf%%)", reward.rankPercent) : "");
    if (bracket.isRankBracket) return rankText(static_cast<int>(bracket.min), static_cast<int>(bracket.max));
    return formatted("%.0lf~%.0lf%%", bracket.min, bracket.max);
}

/// It hangs from its upper left corner, and is as wide as its background.
RefPtr<Node> createRewardNode(const CGuildWarRewardData& reward) {
    RefPtr<Node> root = Layouts::load("GuildWarRewardNode");
    // An empty node keeps drawRewards going when the layout can't be loaded; it takes its place in
    // the row but shows nothing.
    if (!root) return Node::create();
    // drawRewards spaces the nodes by their width, so the root must have the width of its
    // background.
    root->setContentSize({Layouts::part<ImageView>(root, "BackgroundImageView")->width(), 0});
    showText(root, "CategoryText", localizable(categoryKeys[static_cast<int>(reward.category)]));
    showText(root, "BoundaryText", boundaryText(reward));

    auto* icon = Layouts::part<Sprite>(root, "IconSprite");
    auto* value = Layouts::part<TextWidget>(root, "ValueText");
    if (std::string picture = iconOf(reward); !picture.empty()) icon->setFrame(GetPicture(picture));
    showAmount(value, reward.rewardValue);
    constexpr float gap = 5;
    // This needs the final widths, so it comes after the picture and the amount are set. With a
    // root of 200, an icon of 40 and a value of 55, left is (200 - 100) / 2 + 5 = 55, the icon's
    // middle lies at 75 and the value at 100.
    float left = (root->width() - (icon->width() + gap + value->width())) / 2 + gap;
    icon->setPosition(left + icon->width() / 2, icon->position().y);
    value->setPosition(left + icon->width() + gap, value->position().y);
    return root;
}

}  // namespace

CGuildWarRewardAlertLayer* CGuildWarRewardAlertLayer::show(const Rewards& rewards, EViewState viewState) {
    auto alert = makeWith<CGuildWarRewardAlertLayer>(&CGuildWarRewardAlertLayer::initWithRewards, rewards, viewState);
    alert->showOnOffice();
    return alert;
}

bool CGuildWarRewardAlertLayer::initWithRewards(const Rewards& rewards, EViewState viewState) {
    if (!initWithLayout("GuildWarRewardAlertLayer")) return false;
    Node* background = addFrame("SkillBuyAlertBackgroundLayer", localizable(titleKeys[static_cast<int>(viewState)]));
    part<Button>("OKButton")->setClickHandler({this, &CGuildWarRewardAlertLayer::didTouchCancelButton});
    // Outside the guild war the text is hidden but still of use: setPVPRankingData takes its place
    // and color from it.
    part<TextWidget>("MessageText")->setVisible(viewState == EViewState::GuildWar);
    // The message has a stage from the start, and the caller may replace it later.
    if (viewState == EViewState::GuildWar) setStageNumber(1);

    float top = part("PositionNode")->position().y;
    drawRewards(rewards, Layouts::part<ImageView>(background, "BoxImageView"),
                viewState == EViewState::TimeCrevice ? top + 20 : top);
    return true;
}

// Spreads the nodes evenly between margins of 100. In a box of 800 with three nodes of 200, room
// is 400 and the shares 0, 0.5 and 1 put their left edges 100, 300 and 500 from the box's left
// side. A single node takes share 0.5, which centers it and avoids dividing by zero.
void CGuildWarRewardAlertLayer::drawRewards(const Rewards& rewards, const Node* box, float top) {
    constexpr float margin = 100;
    for (size_t i = 0; i < rewards.size(); ++i) {
        RefPtr<Node> node = createRewardNode(rewards[i]);
        float room = box->width() - 2 * margin - node->width();
        float share = rewards.size() == 1 ? 0.5f : static_cast<float>(i) / static_cast<float>(rewards.size() - 1);
        node->setPosition(box->position().x - box->width() / 2 + margin + room * share, top);
        addChild(node, 2, "GuildWarRewardNode");
    }
}

// A stage below 1 counts as the first.
void CGuildWarRewardAlertLayer::setStageNumber(int stage) {
    const Value& row = GuildDailyDungeon::getStageData(std::max(stage, 1));
    showText(this, "MessageText", localizable(row["Title"].text()));
}

// Puts two lines around the place of the hidden message, the record 15 above it and the points 15
// below. Each call adds new labels, so call it once for a popup.
void CGuildWarRewardAlertLayer::setPVPRankingData(int points, const std::array<int, 4>& record) {
    constexpr Color4 yellow{255, 255, 0};
    auto* message = part<TextWidget>("MessageText");
    Vec2 place = message->position();
    _putStr(this, place.x, place.y + 15,
            formatted(localizable("kelMorPopViewLayer_307"), getCommaString(record[0]), getCommaString(record[1]),
                      getCommaString(record[2]), getCommaString(record[3])),
            {.size = 18, .color = message->label()->textColor()}, 3);
    _putStr(this, place.x, place.y - 15, formatted(localizable("kelMorPopViewLayer_306"), getCommaString(points)),
            {.size = 28, .color = yellow}, 3);
}

void CGuildWarRewardAlertLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Button);
    close();
}

}  // namespace GuildLayer
