/*
 * Offers the next guild level for the guild's score, and books it once the server has agreed.
 * Opening the popup shows the price and both levels and decides whether OK can be pressed. The
 * press sends the request; on success the guild record is changed first, then the caller is told
 * and the popup closes.
 */
#include "Classes/Components/Guild/management/CGuildLevelUpAlertPopupLayer.h"

#include "Classes/Components/Guild/home/GuildAlerts.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/CStringFormatter.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

static int priceOfNextLevel(const CGuildData* guild) {
    return CGuildDataManager::getInstance()->getGuildLevelNeedPrice(guild);
}

/// The reply has no totals: the server has booked the same.
static void bookLevelUp(CGuildData* guild) {
    // The price has to be taken while the guild still has its old level, since it is asked of the
    // guild record itself; after the next line it would be asked for a guild one level up.
    guild->score -= priceOfNextLevel(guild);
    ++guild->level;
    // Level 1 gives 20 places and each further level 5 more: level 4 has 5 * 4 + 15 = 35.
    guild->maxMemberCount = 5 * guild->level + 15;
    showGuildLevelOnHall();
    announceGuildState();
}

CGuildLevelUpAlertPopupLayer* CGuildLevelUpAlertPopupLayer::show(CGuildData* guild, Callback<void()> raised) {
    auto popup = makeWith<CGuildLevelUpAlertPopupLayer>(&CGuildLevelUpAlertPopupLayer::initWithGuild, guild);
    popup->okCallback_ = std::move(raised);
    popup->showOnOffice(BackCode::GuildLevelUp);
    return popup;
}

CGuildLevelUpAlertPopupLayer::CGuildLevelUpAlertPopupLayer() = default;
CGuildLevelUpAlertPopupLayer::~CGuildLevelUpAlertPopupLayer() = default;

bool CGuildLevelUpAlertPopupLayer::initWithGuild(CGuildData* guild) {
    if (!initWithLayout("GuildLevelUpAlertPopupLayer")) return false;
    guild_ = guild;
    addFrame("GuildJoinAlertBackgroundLayer", localizable("CGuildLevelUpAlertPopupLayer_002"));

    int price = priceOfNextLevel(guild);
    auto drawLine = [this](Vec2 place, std::string_view markup) { putMessage(this, place, markup, 30, {680, 90}); };
    drawLine(
        Layouts::part<Node>(this, "MessageText")->position() + Vec2{0, 50},
        formatted(localizable("CGuildLevelUpAlertPopupLayer_000"), Utility::CStringFormatter::getCommaString(price)));
    drawLine(Layouts::part<Node>(this, "LevelText")->position(),
             formatted("Lv.%d   >   <color=DC1B00FF>Lv.%d</color>", guild->level, guild->level + 1));

    bindButton(this, "OKButton", {this, &CGuildLevelUpAlertPopupLayer::didTouchOKButton});
    // A score equal to the price is enough, and leaves the guild with 0.
    setButtonActive(Layouts::part<Button>(this, "OKButton"), guild->score >= price);
    return true;
}

void CGuildLevelUpAlertPopupLayer::didTouchOKButton() {
    auto finish = [this] {
        okCallback_();
        close();
    };
    // The booking holds its own reference to the guild and is not bound to the popup; `finish`
    // uses the popup's members and so is bound to it.
    askForChange(unowned([guild = guild_] { bookLevelUp(guild); }), {this, finish})
        ->requestGuildLevelUp(game().m_hGuildID);
}

}  // namespace GuildLayer
