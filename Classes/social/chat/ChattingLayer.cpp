/*
 * Builds the chat window from two views, one for the channel and one for the guild, and shows one
 * of them at a time. Both are created while the window is set up and stay children of the frame. A
 * touched tab reaches didChangeTab, which either passes the index on to showView or turns the
 * player back to the channel. Closing also tidies up state that lives outside the window, in the
 * game state and the chat manager.
 */
#include "Classes/social/chat/ChattingLayer.h"

#include "Classes/Components/Menu/CTabButtonNode.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/social/chat/ChattingInnerNode.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/draw/Sprite.h"

namespace {

// These two values are tab index, ChatLayerType and position in views_ at once. The array has two
// places, so they have to remain 0 and 1.
constexpr int channelTab = static_cast<int>(ChatLayerType::Channel);
constexpr int guildTab = static_cast<int>(ChatLayerType::Guild);

RefPtr<MenuItem> tabLook(std::string_view picture, std::string_view caption, Color4 color) {
    Sprite* face = drawSprite(nullptr, picture);
    _putStr(face, center, center, caption, {.size = 22, .color = color});
    return MenuItemSprite::create(face);
}

RefPtr<MenuItemToggle> createTab(std::string_view name, std::string_view captionKey, float x) {
    const std::string caption = localizable(captionKey);
    auto tab = MenuItemToggle::create(
        {tabLook("00_main_chat_tap01.png", caption, white), tabLook("00_main_chat_tap02.png", caption, {90, 74, 39})});
    tab->setName(name);
    tab->setPosition(x, 568);
    return tab;
}

}  // namespace

RefPtr<ChattingLayer> ChattingLayer::createWithSize(Size size) {
    return makeWith<ChattingLayer>(&ChattingLayer::initWithSize, size, CloseButton::Yes, Corners::Both);
}

void ChattingLayer::open() { createWithSize({952, 618})->show(game().gameScene, 10'000, BackCode::Info); }

ChattingLayer::ChattingLayer() = default;
ChattingLayer::~ChattingLayer() = default;

bool ChattingLayer::initWithSize(Size size, CloseButton closeButton, Corners corners) {
    game().ga_send_view("CHAT");
    if (!BrownAlertPopupLayer::initWithSize(size, closeButton, corners)) return false;
    for (int tab : {channelTab, guildTab}) {
        views_[tab] = ChattingInnerNode::createWithType(ChatLayerType{tab});
        drawSprite(frameNode(), views_[tab], {.y = views_[tab]->height() / 2 + 26});
    }
    drawTabs();
    // Comes last because showView dereferences both views and fills the chosen one.
    showView(channelTab);
    return true;
}

void ChattingLayer::drawTabs() {
    tabs_ = CTabButtonNode::create();
    tabs_->addChild(createTab("ChannelTab", "ChattingLayer_000", 162));
    tabs_->addChild(createTab("GuildTab", "ChattingLayer_001", 162 + 234));
    tabs_->tabChangeCallback = {this, &ChattingLayer::didChangeTab};
    tabs_->setPosition({});
    frameNode()->addChild(tabs_);
}

// A guild ID of 0 means the player has no guild. The guild tab is then refused: this branch never
// calls showView, so the view seen before stays, and the tab buttons are set back to the channel
// to match it.
void ChattingLayer::didChangeTab(int index) {
    game().PlayEffect(Effect::Select);
    if (index != guildTab || game().m_hGuildID != 0) return showView(index);
    notice("ChattingLayer_003");
    tabs_->setActivateButton(tabs_->child<MenuItem>(channelTab));
}

void ChattingLayer::showView(int index) {
    for (int tab : {channelTab, guildTab}) views_[tab]->setVisible(tab == index);
    views_[index]->reloadMessage();
}

// Whatever arrived while the window was open counts as read, hence the cleared flag. The manager
// is a singleton, so a callback left in it would remain registered after the window has gone.
void ChattingLayer::closing() {
    BrownAlertPopupLayer::closing();
    game().setNewChat(false);
    game().PlayEffect(Effect::Close);
    ChatManager::getInstance()->removeChangeChannelCallback();
}
