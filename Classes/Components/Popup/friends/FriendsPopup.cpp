/*
 * Shows the player's friends on one tab and, on the other, requests, recommendations or a search,
 * one at a time. Pressing a tab or sub-tab sets `tab_` or `subTab_`, and drawFriend then rebuilds
 * the list and the buttons round it from those two. Players are read from the game state's
 * friendInfo once the server has answered. While all recommended players are being asked,
 * `frozenButtons_` holds the buttons concerned and the platform's indicator is up; endAskingAll
 * undoes both.
 */
#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/friends/CFriendTableView.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/VillagePopup.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/net/CWebClient.h"
#include "engine/ui/EditBox.h"

#include <algorithm>

using namespace PopupParts;

namespace {

/// The player's friends on one tab, and three ways to new ones on the other.
class FriendsPopup : public VillagePopup {
public:
    FriendsPopup() : VillagePopup({.code = BackCode::Friends, .view = "FRIEND"}) {}
    void cleanup() override;

private:
    // The values double as indexes into `tabButtons_`, as the buttons' tags and as steps of 202 in
    // their x: 122 for Friends, 324 for Adding.
    enum Tab { Friends, Adding };

    void build() override;
    void FriendCB(Node* tab);
    void openSubTab(FRIEND_LIST_TABLE_TYPE subTab);
    void setFriendButton();
    void drawFriend();
    void drawAction(std::string_view name, std::string_view picture, std::string_view caption, Vec2 place,
                    Callback<void()> action);
    void drawSearchBox();

    void refreshRecommendationFriendList();
    void askAll();
    void endAskingAll();
    void editBoxReturn(EditBox* box, EditBox::End how);

    Tab tab_ = Friends;
    // Kept while the Friends tab is open, so that going back to Adding opens the sub-tab that was
    // left.
    FRIEND_LIST_TABLE_TYPE subTab_ = FRIEND_TABLE_REQUESTS;
    std::array<RefPtr<MenuItemSprite>, 2> tabButtons_;
    RefPtr<Node> subTabs_;
    RefPtr<Node> area_;
    RefPtr<CFriendTableView> list_;
    std::vector<RefPtr<MenuItem>> frozenButtons_;  // while all are being asked
};

struct SubTab {
    FRIEND_LIST_TABLE_TYPE mode;
    std::string_view name;
    std::string_view title;
    int x;
};
constexpr SubTab subTabs[] = {
    {FRIEND_TABLE_REQUESTS, "RequestsTab", "kelMorPopViewLayer_079", 152},
    {FRIEND_TABLE_RECOMMEND, "RecommendedTab", "kelMorPopViewLayer_080", 386},
    {FRIEND_TABLE_SEARCH, "SearchTab", "kelMorPopViewLayer_081", 620},
};

void FriendsPopup::build() {
    // Search results belong to the game state and outlive the pop-up, so those of an earlier visit
    // are dropped here.
    game().friendInfo->found.clear();
    addPlistCache("GuildText.plist");
    loadSheets({"UI_Friend.plist", "UI_Friend_Text.plist"});
    Node* panel = drawFrame(1020, 610, localizable("kelMorPopViewLayer_076"));
    for (Tab tab : {Friends, Adding})
        tabButtons_[tab] = SetButton(panel, "ui_common_tap02.png", {this, &FriendsPopup::FriendCB},
                                     {.name = tab == Friends ? "FriendsTab" : "AddingTab",
                                      .x = 122 + 202 * tab,
                                      .y = panel->height() - 62,
                                      .tag = tab});
    area_ = drawListBox(panel, CFriendTableView::areaSize, {panel->width() / 2, panel->height() - 90});
    // The sub-tabs get a node of their own, in front of `area_`. At y 476 they overlap that box,
    // whose top is at 520 on a panel 610 high, but they can't be its children because drawFriend
    // empties it.
    subTabs_ = Node::create();
    panel->addChild(subTabs_, frontZ);
    drawFriend();
}

void FriendsPopup::cleanup() {
    // The indicator is the platform's and no child of this pop-up, so it would stay up if the
    // pop-up left while players were still being asked.
    endAskingAll();
    VillagePopup::cleanup();
}

// ---- Tabs

void FriendsPopup::FriendCB(Node* tab) {
    game().PlayEffect(Effect::Select);
    if (tab->tag() == tab_) return;
    tab_ = static_cast<Tab>(tab->tag());
    drawFriend();
}

void FriendsPopup::openSubTab(FRIEND_LIST_TABLE_TYPE subTab) {
    game().PlayEffect(Effect::Select);
    // `subTab_` is set before anything is drawn. With no recommendations at hand the old sub-tab
    // stays in sight until the server answers, and a second press stops here instead of asking
    // again.
    if (std::exchange(subTab_, subTab) == subTab) return;
    if (subTab == FRIEND_TABLE_RECOMMEND && game().friendInfo->recommended.empty())
        return refreshRecommendationFriendList();
    drawFriend();
}

void FriendsPopup::setFriendButton() {
    showTab(tabButtons_[Friends], localizable("kelMorPopViewLayer_077"), tab_ == Friends);
    showTab(tabButtons_[Adding], localizable("kelMorPopViewLayer_078"), tab_ == Adding);
    // Made anew each time, since the open one differs in picture and colour. On the Friends tab
    // they are removed and none follow.
    subTabs_->removeAllChildren();
    if (tab_ == Friends) return;
    for (const SubTab& subTab : subTabs) {
        bool isOpen = subTab.mode == subTab_;
        Node* button = SetButton(
            subTabs_, isOpen ? "05_main_friend_smalltap_on.png" : "05_main_friend_smalltap_off.png",
            {this, [this, mode = subTab.mode] { openSubTab(mode); }}, {.name = subTab.name, .x = subTab.x, .y = 476});
        _putStr(button, center, center, localizable(subTab.title),
                {.size = 22, .color = isOpen ? white : Color4{91, 73, 39}});
    }
}

// ---- The list, and what stands around it

void FriendsPopup::drawFriend() {
    constexpr std::string_view green = "09_a_list_btn03", blue = "09_a_list_btn04";
    setFriendButton();
    area_->removeAllChildren();
    FRIEND_LIST_TABLE_TYPE mode = tab_ == Friends ? FRIEND_TABLE_FRIENDS : subTab_;
    // The buttons for giving and taking are bound to this very list. They are children of the same
    // area, so the next call removes them along with it.
    list_ = CFriendTableView::fill(area_, mode);
    if (mode == FRIEND_TABLE_FRIENDS) {
        float y = area_->height() - 31;
        drawAction("GiveAllButton", green, "09_a_list_btn_txt03.png", {88, y}, {list_, &CFriendTableView::giveToAll});
        drawAction("TakeAllButton", blue, "09_a_list_btn_txt05.png", {259, y}, {list_, &CFriendTableView::takeFromAll});
    } else if (mode == FRIEND_TABLE_RECOMMEND) {
        drawAction("RefreshButton", green, "05_main_friend_refresh.png", {715, 30},
                   {this, &FriendsPopup::refreshRecommendationFriendList});
        drawAction("AskAllButton", blue, "05_main_friend_sendall.png", {886, 30}, {this, &FriendsPopup::askAll});
    } else if (mode == FRIEND_TABLE_SEARCH) {
        drawSearchBox();
    }
}

void FriendsPopup::drawAction(std::string_view name, std::string_view picture, std::string_view caption, Vec2 place,
                              Callback<void()> action) {
    auto press = [action] {
        game().PlayEffect(Effect::Button);
        action();
    };
    drawCaptionedButton(area_, picture, caption, {this, press}, {.name = name, .x = place.x, .y = place.y});
}

void FriendsPopup::drawSearchBox() {
    constexpr Color4 ink{180, 148, 108};
    constexpr int longestName = 10;
    constexpr Place place{.name = "SearchBox", .x = 961, .y = 402, .anchor = Anchor::right};
    const std::string& font = CLocalizable::getInstance()->font();
    Size size =
        drawSprite(area_, "09_a_guildserch.png", {.x = place.x, .y = place.y, .anchor = place.anchor})->contentSize();
    RefPtr<EditBox> box = EditBox::create({size.width - 16, size.height});
    box->setFont(font, 22);
    box->setTextColor(ink);
    box->setPlaceholder(localizable("kelMorPopViewLayer_084"), font, 22, ink);
    box->setMaxLength(longestName);
    box->setReturnKey(EditBox::ReturnKey::Search);
    box->returned = {this, &FriendsPopup::editBoxReturn};
    drawSprite(area_, box, place);

    // The box is held by a plain pointer: the button is the box's own child, and a counted
    // reference would keep both alive.
    auto search = [box = box.get()] {
        box->openKeyboard();
        // pressReturn names no box, so the keyboard is opened for this one first. Without text it
        // just stays open for typing.
        if (!box->text().empty()) EditBox::pressReturn();
    };
    auto magnifier = Node::create();
    magnifier->setContentSize({size.height, size.height});
    SetButton(box, magnifier, nullptr, nullptr, {box, search},
              {.name = "SearchButton", .x = size.width - 16 - size.height / 2});
}

// ---- Finding friends

void FriendsPopup::refreshRecommendationFriendList() {
    CWebClient::ask(this, [this] {
        FriendInfo& info = *game().friendInfo;
        // Players who are friends already are taken out by account id: with friends 3 and 7,
        // recommendations of 7 and 9 leave only 9.
        std::erase_if(info.recommended, [&](const FriendData* player) {
            return std::ranges::count(info.friends, player->accountId, &FriendData::accountId) > 0;
        });
        // Draws whichever tab is open by now, so a late answer doesn't pull the player back to the
        // recommendations.
        drawFriend();
    })->GetRecommandFriend();
}

void FriendsPopup::askAll() {
    CPlatform::getInstance()->viewIndicate();
    // Has to come before the asking starts: endAskingAll takes an empty `frozenButtons_` to mean
    // that nothing is under way, and would leave the indicator up.
    _getEnableButtons(this, frozenButtons_);
    list_->allApplyFriend({this, &FriendsPopup::endAskingAll});
}

void FriendsPopup::endAskingAll() {
    if (frozenButtons_.empty()) return;
    _EnableButtonsArray(frozenButtons_);
    CPlatform::getInstance()->hideIndicate();
}

void FriendsPopup::editBoxReturn(EditBox* box, EditBox::End how) {
    if (how != EditBox::End::ReturnKey) return;
    game().PlayEffect(Effect::Button);
    if (box->text().empty()) return;
    // The list is captured, so the answer goes to the one that was open when the search began,
    // even if `list_` holds another by then. A result other than 0 leaves the old rows standing.
    CWebClient::ask(list_, [list = list_.get()](int result) {
        if (result == 0) list->setData(game().friendInfo->found);
    })->SearchUser(box->text());
}

}  // namespace

void CPopViewLayer::initFriendManager() { open<FriendsPopup>(); }
void CPopViewLayer::closeFriend() { close<FriendsPopup>(); }
