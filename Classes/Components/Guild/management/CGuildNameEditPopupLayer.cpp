/*
 * Takes a new guild name, checks it and buys it with the player's cash. The text lives in a hidden
 * edit box; changes are mirrored to the visible text, and the OK button is judged anew when the
 * typing ends. OK sends the name to the server, and on agreement the cash and both copies of the
 * name are booked before the caller is told and the popup closes.
 */
#include "Classes/Components/Guild/management/CGuildNameEditPopupLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/management/TypedWords.h"
#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Utf.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

using namespace Office;

namespace GuildLayer {

namespace {

int price() { return CGuildDataManager::getInstance()->getGuildNameEditNeedPrice(); }

/// The reply has no totals: the server has taken the same price.
void bookName(CGuildData* guild, const std::string& name) {
    game().UseCash(price());
    game().guildName = guild->name = name;
}

}  // namespace

CGuildNameEditPopupLayer* CGuildNameEditPopupLayer::show(CGuildData* guild, Callback<void()> renamed) {
    auto popup = makeWith<CGuildNameEditPopupLayer>(&CGuildNameEditPopupLayer::initWithGuild, guild);
    popup->eventCallback_ = std::move(renamed);
    popup->showOnOffice(BackCode::GuildNameEdit);
    return popup;
}

CGuildNameEditPopupLayer::CGuildNameEditPopupLayer() = default;
CGuildNameEditPopupLayer::~CGuildNameEditPopupLayer() = default;

bool CGuildNameEditPopupLayer::initWithGuild(CGuildData* guild) {
    if (!initWithLayout("GuildNameEditPopupLayer")) return false;
    guild_ = guild;
    addFrame("GuildJoinAlertBackgroundLayer", localizable("CGuildNameEditPopupLayer_000"));
    Layouts::part<Button>(this, "OKButton")->setClickHandler({this, &CGuildNameEditPopupLayer::didTouchOKButton});
    showPrice(Layouts::part<TextWidget>(this, "PriceText"), price());
    addNameBox();
    // Has to come after addNameBox(), as it reads the box. The box starts with the present name,
    // so OK starts inactive.
    updateViewState();
    return true;
}

void CGuildNameEditPopupLayer::addNameBox() {
    auto* text = Layouts::part<TextWidget>(this, "GuildNameText");
    applySystemFont(text);
    nameBox_ = addHiddenEditBox(text, longestGuildName);
    nameBox_->setText(guild_->name);
    // Replaces the handler from addHiddenEditBox(), because here the placeholder has to follow the
    // text too.
    nameBox_->changed = {this, &CGuildNameEditPopupLayer::showName};
    nameBox_->returned = {this, &CGuildNameEditPopupLayer::updateViewState};
    Layouts::part<TextWidget>(this, "PlaceholderText")->setClickHandler({nameBox_, &EditBox::openKeyboard});
}

void CGuildNameEditPopupLayer::showName() {
    showText(this, "GuildNameText", nameBox_->text());
    // Made transparent instead of invisible: the placeholder is also what the player touches to
    // open the keyboard.
    Layouts::part<TextWidget>(this, "PlaceholderText")->setOpacity(nameBox_->text().empty() ? 255 : 0);
}

void CGuildNameEditPopupLayer::updateViewState() {
    showName();
    // Counts characters, not bytes: a name of three Hangul syllables has length 3, though it takes
    // 9 bytes in UTF-8.
    int length = Utf::length(nameBox_->text());
    bool isNew = nameBox_->text() != guild_->name && length >= shortestGuildName && length <= longestGuildName;
    setButtonActive(Layouts::part<Button>(this, "OKButton"), isNew && game().GetCash() >= price());
}

void CGuildNameEditPopupLayer::didTouchOKButton() {
    // The typing is ended first, so that the name read next is the final one.
    nameBox_->closeKeyboard();
    std::string name = nameBox_->text();
    // A refused name has already brought up its notice, and the popup stays open for another try.
    if (!checkGuildName(name)) return;

    game().PlayEffect(Effect::Button);
    auto finish = [this] {
        eventCallback_();
        close();
    };
    askForChange(unowned([guild = guild_, name] { bookName(guild, name); }), {this, finish}, showRefusalOfName)
        ->requestUpdateGuildName(game().m_hGuildID, name);
}

}  // namespace GuildLayer
