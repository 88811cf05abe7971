/*
 * Handles the raid button of the hunting view. A press leads one of four ways: to the guild
 * entrance without a guild, into the raid if it is already open, to a message if the player can't
 * open it, or to a question with its price. Agreeing to the price sends the request, and success
 * books the guild's coins and redraws the view. The selected raid index is shared state, read anew
 * by each helper.
 */
#include "Classes/office/stages/hunting/HuntingView.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/RefusalAlert.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/guild/GuildViews.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/ui/Widgets.h"

using namespace Office;
using GuildDailyDungeon::getSelectedGuildRaidIndex;
using GuildLayer::CGuildDataManager;

namespace {

constexpr TextStyle questionStyle{.size = 26, .color = {209, 158, 98}};

// Needs both a name longer than one character and the guild's data; the steps behind it count on
// that data.
bool hasGuild() { return game().guildName.size() > 1 && game().GetPlayerGuildData(); }
// The index counts from 0 and stage types from 1, so index 2 is type 3.
int chosenStageType() { return getSelectedGuildRaidIndex() + 1; }
// Open means that the guild manager holds an entry for this type.
bool isRaidOpen() { return CGuildDataManager::getInstance()->getGuildRaidInfoByStageType(chosenStageType()); }
const Value& chosenRaid() { return tables().getGuildRaidStageInfo(getSelectedGuildRaidIndex()); }

/// Why the player can't call the chosen boss; empty when he can.
std::string_view obstacleKey() {
    if (!CGuildDataManager::getInstance()->isGuildRaidCreateEnable(getSelectedGuildRaidIndex()))
        return "kelMorOfficeLayer_132";
    // A plain member, or a player without member data, is turned away; any other member type may
    // open the raid.
    const CGuildMemberData* player = game().GetPlayerGuildMemberData();
    return player && player->memberType != CGuildMemberData::EType::Member ? "" : "kelMorOfficeLayer_133";
}

}  // namespace

std::string_view HuntingView::raidButtonPicture() {
    // The same two conditions that let a press go straight into the raid, so picture and action
    // agree.
    return hasGuild() && isRaidOpen() ? "11_btn_ready02.png" : "11_btn_open02.png";
}

void HuntingView::didTouchRaidButton() {
    game().PlayEffect(Effect::Button);
    // Must be asked first, as the remaining steps rest on the guild's data.
    if (!hasGuild()) return offerGuild();
    if (isRaidOpen()) return Director::runLater(this, &HuntingView::goToRaid);
    if (std::string_view obstacle = obstacleKey(); !obstacle.empty())
        tellOnOffice(obstacle);
    else
        askToOpenRaid();
}

void HuntingView::offerGuild() {
    askOnOffice("kelMorOfficeLayer_131", {this, [this] { Director::runLater(this, goToGuildEntrance); }});
}

void HuntingView::goToRaid() {
    office().showView(OfficeView::GuildRaid);
    // Pushed for the way back: goBack removes this entry when it leaves the GuildRaid view.
    backKey().pushSubSeq(BackCode::Hunting);
}

void HuntingView::askToOpenRaid() {
    int price = chosenRaid()["Price"].toInt();
    // Opened with an empty message because the question is rich text. It is drawn below at the
    // position of the alert's own text, on the same parent.
    Utility::CAlertPopupLayer* alert = askOnOffice("", {this, &HuntingView::openRaid});
    alert->setTitle(localizable("kelMorOfficeLayer_134"));

    Node* message = alert->getMessageText();
    _putStrRich(message->parent(), message->position().x, message->position().y,
                formatted(localizable("kelMorOfficeLayer_135"), Utility::CStringFormatter::getCommaString(price),
                          localizable(chosenRaid()["Name"].text())),
                questionStyle, {700, 0}, 1);

    // The guild pays, not the player, and having exactly the price is enough. The data can be used
    // unchecked, as didTouchRaidButton has just asked hasGuild().
    if (game().GetPlayerGuildData()->totalCoin >= price) return;
    disable(alert->getOKButton(), {100, 100, 100});
}

void HuntingView::openRaid() {
    CWebClient::ask(this, [this](int result) {
        // A refusal shows the server's message and leaves coins and view as they were.
        if (result != 0) return GuildLayer::showServerErrorCodeMessage(result);
        // The reply doesn't say what the guild has left.
        if (CGuildData* guild = game().GetPlayerGuildData()) guild->totalCoin -= chosenRaid()["Price"].toInt();
        // Passing the current offset keeps the list where the player had scrolled it.
        redrawHunting(list_->tableView()->offset());
    })->requestCreateGuildRaid(game().m_hGuildID, chosenStageType());
}
