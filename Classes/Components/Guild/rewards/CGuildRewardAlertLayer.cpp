/*
 * Shows the attendance rewards for the level of the player's guild and lets him claim them.
 * Opening draws the table's rewards side by side and sets the button by whether a claim is
 * possible, which is checked again at each "InitGuildReward" event. A claim locks the buttons and
 * goes to the server; once granted, the player's record gets the time, the post list is fetched
 * and the popup closes.
 */
#include "Classes/Components/Guild/rewards/CGuildRewardAlertLayer.h"

#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Events.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

namespace {

/// By the table's "Type"; any other keeps the layout's picture.
constexpr std::pair<int, std::string_view> icons[] = {
    {1, "ui_balloon_gold.png"}, {17, "ui_main_icon_acting.png"}, {22, "09_a_guildcoin_small.png"}};

// The layout's own icon stays unless the reward's type is in the table above, so a new type still
// gets a row with its value.
RefPtr<Node> createRewardNode(const Value& reward) {
    RefPtr<Node> node = Layouts::load("GuildRewardNode");
    for (auto [type, icon] : icons)
        if (type == reward["Type"].toInt()) Layouts::part<Sprite>(node, "IconSprite")->setFrame(GetPicture(icon));
    showNumber(node, "ValueText", reward["Value"].toInt());
    return node ? node : Node::create();
}

void didReceiveReward() {
    if (CGuildMemberData* player = game().GetPlayerGuildMemberData()) player->dailyRewardTime = game().GetGameTime();
    // Asked in the name of the game and not of the popup, which closes after the claim. The notice
    // waits until the post list has really arrived.
    CWebClient::ask(&game(), [](int result) {
        if (result == 0) notice("CGuildBottomLayer_001");
    })->GetPostList();
}

}  // namespace

void CGuildRewardAlertLayer::show() {
    const CGuildData* guild = game().GetPlayerGuildData();
    // A player without a guild sees no popup, as the rewards depend on the guild's level.
    if (!guild) return;
    auto alert = makeWith<CGuildRewardAlertLayer>(&CGuildRewardAlertLayer::initWithRewards,
                                                  tables().getGuildAttendanceRewardData(guild->level));
    alert->showOnOffice();
}

bool CGuildRewardAlertLayer::initWithRewards(const Value& rewards) {
    if (!initWithLayout("GuildRewardAlertLayer")) return false;
    // The frame comes before the rewards because it brings the box that they are spread over.
    Node* background = addFrame("SkillBuyAlertBackgroundLayer", localizable("CGuildRewardAlertLayer_000"));
    bindButton(this, "RewardButton", {this, &CGuildRewardAlertLayer::didTouchRewardButton});
    drawRewards(rewards, Layouts::part<ImageView>(background, "BoxImageView"));
    // Called once by hand for the first look; the event below covers later changes.
    updateState();
    Events::listen("InitGuildReward", this, &CGuildRewardAlertLayer::updateState);
    return true;
}

/// With equal gaps between them and at both ends of the box.
void CGuildRewardAlertLayer::drawRewards(const Value& rewards, const Node* box) {
    auto count = static_cast<float>(rewards.size());
    float x = box->position().x - box->width() / 2;
    float y = part("PositionNode")->position().y;
    for (const Value& reward : rewards.items()) {
        RefPtr<Node> node = createRewardNode(reward);
        // The box's free width is shared among one gap more than there are rewards. Three nodes of
        // 100 in a box of 500 leave gaps of 50, so they begin 50, 200 and 350 from its left edge.
        // This counts on nodes of equal width, which holds as they share one layout. An empty
        // table never gets here.
        x += (box->width() - count * node->width()) / (count + 1);
        drawSprite(this, node, {.x = x, .y = y, .z = 2, .anchor = Anchor::left});
        x += node->width();
    }
}

void CGuildRewardAlertLayer::updateState() {
    setButtonActive(Layouts::part<Button>(this, "RewardButton"),
                    CGuildDataManager::getInstance()->isGuildRewardEnable());
}

// Touch alone is switched, not the grey look, which updateState decides. The close button is
// included, so the popup stays open while the claim is under way.
void CGuildRewardAlertLayer::setWaiting(bool isWaiting) {
    for (const char* name : {"RewardButton", "CloseButton"})
        Layouts::part<Button>(this, name)->setTouchable(!isWaiting);
}

void CGuildRewardAlertLayer::didTouchRewardButton() {
    // Locked before the request goes out, so that a second touch cannot send another claim; the
    // answer unlocks the buttons again.
    setWaiting(true);
    askForChange(didReceiveReward, {this, &Popup::close})
        .whenAnswered({this, [this] { setWaiting(false); }})
        ->requestGuildDailyReward(game().m_hGuildID);
}

}  // namespace GuildLayer
