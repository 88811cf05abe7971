/*
 * Puts the side menu, one tab and the bottom bar on one screen and turns what they report into
 * changes of tab or of office view. A choice in the menu comes back through `eventCallback` to
 * `resetState`, which swaps the content. The first tab comes the same way: `init` only wires the
 * parts, and `onEnter` makes the menu report its view. A guild state event refreshes the menu and
 * the hall's level, but leaves the tab alone.
 */
#include "Classes/Components/Guild/home/CGuildCommunityLayer.h"

#include "Classes/Components/Guild/home/CGuildBottomLayer.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Guild/members/CGuildMemberLayer.h"
#include "Classes/Components/Guild/mercenaries/CGuildMercLayer.h"
#include "Classes/Components/Guild/skills/CGuildSkillLayer.h"
#include "Classes/Components/Guild/store/CGuildStoreLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/OfficeAlerts.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/scene/Director.h"

using namespace Office;

namespace GuildLayer {

namespace {
// Order comes from these values, not from the time of adding, so a tab put in later still lies
// above the menu and under the bar.
enum : int { MenuZ = 1, ContentZ, BottomBarZ };
}

RefPtr<CGuildCommunityLayer> CGuildCommunityLayer::create() {
    return makeWith<CGuildCommunityLayer>(&CGuildCommunityLayer::init);
}

bool CGuildCommunityLayer::init() {
    setName("GuildCommunityLayer");
    drawSprite(this, "guild_bg.png");

    menu_ = CGuildMenuLayer::create(EViewState::Members);
    menu_->eventCallback = {this, &CGuildCommunityLayer::resetState};
    menu_->managerCallback = {this, &CGuildCommunityLayer::didReceiveManagerCallback};
    menu_->dropOutCallback = didReceiveDropOutCallback;
    addChild(menu_, MenuZ);

    RefPtr<CGuildBottomLayer> bottomBar = CGuildBottomLayer::create();
    bottomBar->warCallback = {this, &CGuildCommunityLayer::didReceiveWarCallback};
    addChild(bottomBar, BottomBarZ);

    Events::listen(guildStateEvent, this, &CGuildCommunityLayer::didUpdateGuildState);
    return true;
}

void CGuildCommunityLayer::onEnter() {
    Layer::onEnter();
    // On the first entry this goes from None to Members and builds the tab. On a later one the
    // menu reports the view that is shown already, and `resetState` stops there.
    menu_->resetState(menu_->getViewState());
}

// ---- Tabs

void CGuildCommunityLayer::resetState(EViewState viewState) {
    // The new view is stored even as the old one is compared, so a call for the same view does
    // nothing further.
    if (std::exchange(viewState_, viewState) == viewState) return;
    if (content_) content_->removeFromParent();
    // The old tab has left the scene by now, but `content_` holds it until the new one is made and
    // assigned.
    content_ = createContentLayer(viewState);
    if (content_) addChild(content_, ContentZ);
}

RefPtr<Node> CGuildCommunityLayer::createContentLayer(EViewState viewState) {
    switch (viewState) {
        case EViewState::Members:
            return CGuildMemberLayer::create();
        case EViewState::Mercenaries:
            return CGuildMercLayer::create();
        case EViewState::Store:
            return CGuildStoreLayer::create();
        case EViewState::Skills:
            return CGuildSkillLayer::create();
        default:
            return nullptr;
    }
}

void CGuildCommunityLayer::didUpdateGuildState() {
    menu_->updateViewState();
    showGuildLevelOnHall();
}

// ---- Ways out

void CGuildCommunityLayer::didReceiveManagerCallback() {
    // The change of view waits until the button's own handler is done. The office may have closed
    // by then, so it is asked again before anything is shown.
    Director::runLater(this, [] {
        if (!office().isOpen()) return;
        office().showView(OfficeView::GuildManager);
        backKey().pushSubSeq(BackCode::GuildManagerMenu);
    });
}

void CGuildCommunityLayer::didReceiveWarCallback() {
    Director::runLater(this, [] { office().showView(OfficeView::GuildWarChoice); });
}

void CGuildCommunityLayer::didReceiveDropOutCallback() {
    askOnOffice("CGuildCommunityLayer_001", didReceiveDropOutOKCallback);
}

void CGuildCommunityLayer::didReceiveDropOutOKCallback() {
    // The id is read as the request goes out. `partWithGuild` sets it to 0, but runs only once the
    // server has agreed.
    askForChange(partWithGuild)->requestWithdrawGuild(game().m_hGuildID);
}

}  // namespace GuildLayer
