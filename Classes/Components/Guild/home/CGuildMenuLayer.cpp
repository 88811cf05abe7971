/*
 * Runs the side menu as a set of buttons that report outwards. A touched tab button locks itself,
 * then `resetState` stores the view, greys its button and calls `eventCallback`. The guild's own
 * values come from the game state through `updateViewState`, on entry and whenever the owner calls
 * it. Touches are switched for all the buttons together by the menu state event. The owner must
 * set the callbacks after `create` and before the first report.
 */
#include "Classes/Components/Guild/home/CGuildMenuLayer.h"

#include "Classes/Components/Guild/GuildLooks.h"
#include "Classes/Components/Guild/home/GuildCardNode.h"
#include "Classes/Components/Guild/home/GuildEvents.h"
#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/common/drawing/LayoutParts.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace GuildLayer {

namespace {

using enum CGuildMenuLayer::EViewState;

struct ViewButton {
    CGuildMenuLayer::EViewState view;
    std::string_view name;
};
// The click handlers keep references to these entries, which works because the array lives as long
// as the program.
constexpr ViewButton viewButtons[] = {
    {Members, "MemberButton"}, {Mercenaries, "MercButton"}, {Store, "StoreButton"}, {Skills, "SkillButton"}};

constexpr Color3 chosenGrey{150, 150, 150};

}  // namespace

RefPtr<CGuildMenuLayer> CGuildMenuLayer::create(EViewState viewState) {
    return makeWith<CGuildMenuLayer>(&CGuildMenuLayer::initWithViewState, viewState);
}

CGuildMenuLayer::CGuildMenuLayer() = default;
CGuildMenuLayer::~CGuildMenuLayer() = default;

bool CGuildMenuLayer::initWithViewState(EViewState viewState) {
    // The view is only stored here, as no callback is set yet. The owner calls `resetState` later
    // to colour the button and report it.
    viewState_ = viewState;
    card_ = GuildCardNode::addTo(this);
    addLayout(this, "GuildMenuLayer");
    for (const ViewButton& each : viewButtons)
        bindButton(this, each.name, {this, [this, &each] {
                                         button(each.name)->setTouchable(false);
                                         resetState(each.view);
                                     }});
    bindButton(this, "ManagerButton", {this, &CGuildMenuLayer::didTouchManagerButton});
    bindButton(this, "DropOutButton", {this, [this] { dropOutCallback(); }});
    placeBehind(button("ManagerButton"), Layouts::part<TextWidget>(card_, "NameText"), 2.5f);
    // Also while another scene covers it: a tab that has finished loading says so only once.
    Events::listen(guildMenuStateEvent, this, &CGuildMenuLayer::didReceiveMenuState);
    return true;
}

void CGuildMenuLayer::onEnter() {
    Layer::onEnter();
    updateViewState();
}

Button* CGuildMenuLayer::button(std::string_view name) { return Layouts::part<Button>(this, name); }

void CGuildMenuLayer::updateViewState() {
    using MemberType = CGuildMemberData::EType;
    const CGuildData* guild = game().GetPlayerGuildData();
    if (!guild) return;
    card_->show(*guild);
    Layouts::part<Sprite>(this, "FreeJoinSprite")->setVisible(guild->openJoin);
    // A plain member sees only the way out, and the master only the manager button, as he cannot
    // withdraw from here. Any other grade sees both.
    button("ManagerButton")->setVisible(playerMemberType() != MemberType::Member);
    button("DropOutButton")->setVisible(playerMemberType() != MemberType::Master);
}

void CGuildMenuLayer::resetState(EViewState viewState) {
    viewState_ = viewState;
    for (const ViewButton& each : viewButtons)
        button(each.name)->setColor(each.view == viewState ? chosenGrey : Color3{});
    eventCallback(viewState);
}

void CGuildMenuLayer::didTouchManagerButton() {
    // Locked at the first touch, so that a second one cannot ask for the manager's view again
    // before it comes. The next "1" of the menu state event frees it.
    button("ManagerButton")->setTouchable(false);
    managerCallback();
}

void CGuildMenuLayer::didReceiveMenuState(const Value& state) {
    // The event's text is read as a number: "0" locks and "1" frees. Freeing includes the tab
    // button that locked itself when touched.
    bool isOpen = state.toInt() != 0;
    for (const ViewButton& each : viewButtons) button(each.name)->setTouchable(isOpen);
    for (std::string_view name : {"ManagerButton", "DropOutButton"}) button(name)->setTouchable(isOpen);
}

}  // namespace GuildLayer
