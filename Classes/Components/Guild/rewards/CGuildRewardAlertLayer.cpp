#include "Classes/Components/Guild/rewards/CGuildRewardAlertLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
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

RefPtr<Node> createRewardNode(const Value& reward) {
    RefPtr<Node> node = Layouts::load("GuildRewardNode");
    for (auto [type, icon] : icons)
        if (type == reward["Type"].toInt()) Layouts::part<Sprite>(node, "IconSprite")->setFrame(GetPicture(icon));
    Layouts::part<TextWidget>(node, "ValueText")
        ->setText(Utility::CStringFormatter::getCommaString(reward["Value"].toInt()));
    return node ? node : Node::create();
}

void didReceiveReward() {
    if (CGuildMemberData* player = game().GetPlayerGuildMemberData()) player->dailyRewardTime = game().GetGameTime();
    CWebClient::ask(&game(), [](int result) {
        if (result == 0) game().NoticeMessage(CLocalizable::localizable("CGuildBottomLayer_001"));
    })->GetPostList();
}

}  // namespace

void CGuildRewardAlertLayer::show() {
    const CGuildData* guild = game().GetPlayerGuildData();
    if (!guild) return;
    auto alert =
        makeWith<CGuildRewardAlertLayer>(&CGuildRewardAlertLayer::initWithRewards,
                                         GameDataManager::getInstance()->getGuildAttendanceRewardData(guild->level));
    office().addChild(alert, OfficeZ::Alert, "GuildRewardAlertLayer");
    backKey().pushPopup(alert, BackCode::GuildPopup);
}

RefPtr<Node> CGuildRewardAlertLayer::createRootNode() const { return Layouts::load("GuildRewardAlertLayer"); }

bool CGuildRewardAlertLayer::initWithRewards(const Value& rewards) {
    if (!init()) return false;
    Node* background = addBackground(this, "SkillBuyAlertBackgroundLayer");
    Layouts::part<TextWidget>(background, "TitleText")
        ->setText(CLocalizable::localizable("CGuildRewardAlertLayer_000"));
    Layouts::part<Button>(this, "CloseButton")->setClickHandler({this, &CGuildRewardAlertLayer::didTouchCloseButton});
    bindButton(this, "RewardButton", {this, &CGuildRewardAlertLayer::didTouchRewardButton});
    drawRewards(rewards, Layouts::part<ImageView>(background, "BoxImageView"));
    updateState();
    Events::listen("InitGuildReward", this, &CGuildRewardAlertLayer::updateState);
    return true;
}

/// With equal gaps between them and at both ends of the box.
void CGuildRewardAlertLayer::drawRewards(const Value& rewards, const Node* box) {
    auto count = static_cast<float>(rewards.size());
    float x = box->position().x - box->width() / 2;
    float y = Layouts::part<Node>(getRootNode(), "PositionNode")->position().y;
    for (const Value& reward : rewards.items()) {
        RefPtr<Node> node = createRewardNode(reward);
        x += (box->width() - count * node->width()) / (count + 1);
        drawSprite(this, node, {.x = x, .y = y, .z = 2, .anchor = Anchor::left});
        x += node->width();
    }
}

void CGuildRewardAlertLayer::updateState() {
    setButtonActive(Layouts::part<Button>(this, "RewardButton"),
                    CGuildDataManager::getInstance()->isGuildRewardEnable());
}

void CGuildRewardAlertLayer::setWaiting(bool isWaiting) {
    for (const char* name : {"RewardButton", "CloseButton"})
        Layouts::part<Button>(this, name)->setTouchable(!isWaiting);
}

void CGuildRewardAlertLayer::didTouchRewardButton() {
    setWaiting(true);
    // The reward counts as taken also when the pop-up has gone by then.
    auto didAnswer = [alert = WeakPtr<Popup>(this)](int result) {
        if (result != 0) return showServerErrorCodeMessage(result);
        didReceiveReward();
        if (alert) alert->close();
    };
    CWebClient::ask(&game(), didAnswer)
        .whenAnswered({this, [this] { setWaiting(false); }})
        ->requestGuildDailyReward(game().m_hGuildID);
}

void CGuildRewardAlertLayer::didTouchCloseButton() {
    game().PlayEffect(Effect::Close);
    close();
}

}  // namespace GuildLayer
