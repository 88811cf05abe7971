/*
 * Shows two tabs of battle records, attacks on the player and calls from friends, as scrolling
 * rows with buttons. The lists live in the game state: a tab press clears one and asks the server
 * for it, and the reply runs drawBattleBook(), which hands the list view a copy to draw from. The
 * buttons claim a reward, ask a friend for help or leave for a revenge. Claiming a reward or
 * asking for help takes the record out of the game state, after which the rows are drawn again.
 */
#include "Classes/Components/Popup/battlelog/BattleLogPopup.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/Components/Popup/battlelog/Revenge.h"
#include "Classes/Components/Popup/friends/CFriendTableView.h"
#include "Classes/Components/Popup/host/PopupParts.h"
#include "Classes/Components/Popup/host/SnappingList.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/popups/Popup.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/FriendInfo.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/village/VillageStatus.h"
#include "engine/scene/Events.h"

using namespace PopupParts;

namespace {

// These are the values of a log's state that a defence row tells apart. With another value the row
// shows the team, time and name, but no mark or buttons.
enum LogState { Lost = 0, Held = 1, Avenged = 3 };

constexpr float rowWidth = 869;
constexpr Color3 spent{100, 100, 100};
constexpr std::string_view helpPicture = "Images/PVPLayer/main_battle_renewal_btn_help.png";
constexpr std::string_view revengePicture = "Images/PVPLayer/main_battle_renewal_btn_revenge.png";

constexpr TextStyle onButton{.size = 20, .color = {255, 250, 243}, .outline = {87, 58, 32}, .kerning = 2};
constexpr TextStyle onDark{.size = 22, .outline = black, .kerning = 3};
constexpr TextStyle explaining{.size = 24, .color = {87, 58, 32}};

Node* drawInfoBox(Node* row, Size size, Vec2 position, uint8_t opacity, Vec2 anchor = Anchor::middle) {
    Node* box = drawBox(row, "ShopUI_item_infobox3.png", size, position, anchor);
    box->setOpacity(opacity);
    return box;
}

Node* drawDarkBox(Node* row, Size size, Vec2 position, uint8_t opacity) {
    Node* box = drawInfoBox(row, size, position, opacity);
    box->setColor({0, 0, 0});
    return box;
}

/// The hero, and his armies in two rows of five at the top of the box.
void drawTeam(Node* box, int heroId, int heroLevel, const std::vector<LoggedArmy>& armies) {
    constexpr int slots = 10, inRow = 5;
    drawInfoBox(box, {622, 204}, {rowWidth - 12.5f, box->height() - 7.5f}, 127, Anchor::topRight);
    drawSprite(drawSprite(box, "ui_main_hero_frame.png", {.x = 320, .y = box->height() - 108}),
               heroFace(heroId, heroLevel));
    // Slot 7 is the third of the second five: x = 442 + 89 * 2 = 620. The second five get 96.5
    // added to y, so they stand above the first five.
    for (int i = 0; i < slots; ++i) {
        Sprite* slot = drawSprite(box, "Images/PVPLayer/main_battle_renewal_solt.png",
                                  {.x = 442 + 89 * (i % inRow), .y = box->height() - 157 + (i < inRow ? 0 : 96.5f)});
        // The slot's frame is already drawn at this point, so an unused slot shows up empty. An
        // armyId below 1 marks a gap, and the loop goes on because later slots may be filled.
        if (i >= std::ssize(armies) || armies[i].armyId < 1) continue;
        // The icon is drawn from a CArmyData, so the logged values are put into a temporary one.
        auto card = make<CArmyData>();
        card->initData(armies[i].armyId, armies[i].grade, armies[i].level);
        card->titleAwarded = armies[i].titleAwarded;
        drawArmySlotIcon(slot, card)->setScale(0.615f);
    }
}

void writeName(Node* parent, Coordinate x, Coordinate y, std::string_view name, float maxWidth,
               const TextStyle& style = onDark) {
    _putTextScale(parent, x, y, formatted(localizable("kelMorPopViewLayer_008"), name), style, maxWidth);
}

MenuItemSprite* drawRowButton(Node* box, std::string_view name, std::string_view picture, std::string_view key,
                              Vec2 place, MenuItem::Function function, int textSize = onButton.size) {
    MenuItemSprite* button =
        SetButton(box, picture, std::move(function), {.name = name, .x = place.x, .y = place.y, .z = frontZ});
    _putTextScale(button, center, center, localizable(key), onButton.sized(textSize), button->width() - 20);
    return button;
}

}  // namespace

/// The friends whom the player can call against an attack. It closes when he has called one.
class BattleLogPopup::HelpPopup : public Popup {
public:
    bool init(CBattleLogData* log) {
        if (!initWithDim(0)) return false;
        // The frame brings its own dimming, so the popup itself starts with a dim of 0.
        Node* frame = getMakePopup(this, 1020, 610, localizable("kelMorInfoLayer_066"), 0, 0, 0,
                                   {this, &HelpPopup::close}, BattleLogPopup::usualDim);
        // The log goes along to the friend list, which leaves the attacker out of its rows and
        // counts the request on this log.
        CFriendTableView::fill(drawListBox(frame, CFriendTableView::areaSize, {MidX, Height - 120}), FRIEND_TABLE_HELP,
                               log);
        // The battle book listens to the same event: this popup closes while the book behind it
        // redraws its rows.
        Events::listen(CFriendTableView::helpAsked, {this, &HelpPopup::close});
        return true;
    }

protected:
    void closing() override {
        Popup::closing();
        game().PlayEffect(Effect::Close);
    }
};

BattleLogPopup::BattleLogPopup() : VillagePopup({.code = BackCode::BattleBook, .view = "BATTLE_LOG"}) {}
BattleLogPopup::~BattleLogPopup() = default;

void BattleLogPopup::build() {
    // Opening the book empties the list of new battle logs, whichever tab is read afterwards.
    game().newsInfo->newBattleLogs.clear();
    loadSheets({"QZ_UI_BattleLog.plist", "UI_Friend.plist", "UI_Friend_Text.plist", "PVPLayer_Texture_01.plist",
                "GuildImageText.plist", "ShopUI.plist"});
    Node* panel = drawFrame(955, 621, localizable("kelMorPopViewLayer_002"));
    // The tab's value is index, place and tag in one: Defences stands at x = 148 and Calls at 348.
    // BattleBookCB() turns the tag back into the tab.
    for (Tab tab : {Defences, Calls})
        tabButtons_[tab] = SetButton(panel, "ui_common_tap02.png", {this, &BattleLogPopup::BattleBookCB},
                                     {.name = tab == Defences ? "DefencesTab" : "CallsTab",
                                      .x = 148 + 200 * tab,
                                      .y = panel->height() - 64,
                                      .tag = tab});
    setBattleBookButton();
    Node* box = drawListBox(panel, {895, 493}, {panel->width() / 2, panel->height() - 94});
    emptyNotes_[Defences] = drawEmptyNote(box, box->contentSize().middle(), "EmptyList_Defences");
    emptyNotes_[Calls] = drawEmptyNote(box, box->contentSize().middle(), "EmptyList_Calls");
    drawWallButton(panel);
    list_ = SnappingList::addTo(panel->parent(), {183, 53, 892, 472});
    // The notes and the list must exist before this first drawing, which uses both without a
    // check. It shows what the game state already holds and asks the server for nothing.
    drawBattleBook();
    Events::listen(CFriendTableView::helpAsked, {this, &BattleLogPopup::drawBattleBook});
}

void BattleLogPopup::drawWallButton(Node* panel) {
    Vec2 place{panel->width() / 2 + 355, panel->height() - 60};
    auto goToGate = [this] {
        game().PushStatus(VillageStatus::CastleGate);
        close();
    };
    Node* button = drawCaptionedButton(panel, "ui_common_btn07.png", "ui_txt_rank_wall_upgrade.png", {this, goToGate},
                                       {.name = "WallButton", .x = place.x, .y = place.y, .press = Press::Grow});
    // The box is 50 wider than the button and ends 2 short of its right edge, so 52 stick out on
    // the left. The shield at x = 30 sits in that strip.
    Node* box = drawPlainBox(panel, {button->width() + 50, button->height() - 2},
                             place + Vec2{button->width() / 2 - 2, 0}, {58, 44, 16});
    box->setAnchor(Anchor::right);
    drawSprite(box, "ui_main_icon_sheid.png", {.x = 30});
}

// ---- Tabs

void BattleLogPopup::BattleBookCB(Node* tab) {
    game().PlayEffect(Effect::Select);
    tab_ = static_cast<Tab>(tab->tag());
    // The look of the tabs changes at once, but the new rows wait for the reply.
    setBattleBookButton();
    list_->jumpToTop();
    if (tab_ == Calls) {
        // Clearing the list before the reply doesn't hurt the rows still on show, because their
        // drawing function holds a copy of its own.
        game().revengeRequests.clear();
        CWebClient::ask(this, &BattleLogPopup::drawBattleBook)->GetRevengeRequestList();
    } else {
        game().battleLogs.clear();
        CWebClient::ask(this, &BattleLogPopup::drawBattleBook)->GetBattleLog();
    }
}

void BattleLogPopup::setBattleBookButton() {
    showTab(tabButtons_[Defences], localizable("kelMorPopViewLayer_003"), tab_ == Defences);
    showTab(tabButtons_[Calls], localizable("kelMorPopViewLayer_004"), tab_ == Calls);
}

// ---- Rows

/// Rows are drawn as they come into sight, so they keep the list as it is now.
void BattleLogPopup::drawBattleBook() {
    // A note needs both its own tab and an empty list, so at most one of the two is visible.
    emptyNotes_[Defences]->setVisible(tab_ == Defences && game().battleLogs.empty());
    emptyNotes_[Calls]->setVisible(tab_ == Calls && game().revengeRequests.empty());
    if (tab_ == Defences) {
        // The copy keeps each row index valid while the list in the game state is cleared or loses
        // a record.
        auto draw = [this, logs = game().battleLogs](Node* row, int i) { add_Battlelog_defence(row, logs[i]); };
        // The rows are 288 apart and their boxes 293 high, so neighbours overlap by 5. The calls
        // below keep the same overlap with 223 and 228.
        list_->setRows(static_cast<int>(game().battleLogs.size()), 288, MidY + 15, {this, draw});
    } else {
        auto draw = [this, calls = game().revengeRequests](Node* row, int i) { add_Battlelog_call(row, calls[i]); };
        list_->setRows(static_cast<int>(game().revengeRequests.size()), 223, MidY + 48, {this, draw});
    }
}

void BattleLogPopup::add_Battlelog_defence(Node* row, CBattleLogData* log) {
    Node* box = drawBox(row, "ui_popview_userbox.png", {rowWidth, 293}, {});
    drawTeam(box, log->attackerProfileId, log->attackerHeroLevel, log->attackerArmies);
    drawInfoBox(box, {622, 60}, {rowWidth - 12.5f, 79}, 127, Anchor::topRight);
    _putTextScale(drawDarkBox(box, {220, 60}, {123, 49.5f}, 204), center, center, timeSince(log->battleTime), onDark,
                  204);
    writeName(drawDarkBox(box, {160, 40}, {123, 264}, 153), center, center, log->attackerName, 150,
              {.size = 22, .outline = {45, 45, 45}, .kerning = 3});

    if (log->state == Lost) drawAnswers(box, log);
    if (log->state == Held) drawReward(box, log);
    if (log->state == Avenged) drawSprite(box, "ui_mark_02.png", {.x = 122, .y = 160});
}

void BattleLogPopup::drawAnswers(Node* box, CBattleLogData* log) {
    drawSprite(box, formatted("ui_Emoticon_%02d.png", log->emoticonId), {.x = 125, .y = 160});
    MenuItem* help = drawRowButton(box, "HelpButton", helpPicture, "kelMorInfoLayer_066", {765, 49},
                                   {this, [this, log = RefPtr(log)] { drawBattleHelpMe(log); }});
    // One request for help per log: the count goes up when the server accepts it, and from then on
    // the button is drawn disabled.
    if (log->helpRequestCount >= 1) disable(help, spent);
    // The row and its popup go away during this call, so the log is held by reference count and
    // not by a bare pointer.
    auto avenge = [this, log = RefPtr(log)] {
        leaveForRevenge();
        goAttackRevenge(log);
    };
    drawRowButton(box, "RevengeButton", revengePicture, "kelMorPopViewLayer_291", {585, 49}, {this, avenge});
}

void BattleLogPopup::drawReward(Node* box, CBattleLogData* log) {
    drawSprite(box, "ui_mark_01.png", {.x = 122, .y = 160});
    Node* reward = drawDarkBox(box, {125, 51}, {615, 49.5f}, 204);
    drawSprite(reward, "ui_main_icon_cash.png", {.x = 33, .y = 24, .scale = 0.8f});
    _putTextScale(reward, 55, center, formatted("x%d", log->defenceReward), onDark.sized(35).aligned(Align::Left), 66);

    // The pressed button is passed on, so that it can be disabled while the server is being asked.
    auto claim = [this, log = RefPtr(log)](Node* button) { get_Battlelog_Reward(static_cast<MenuItem*>(button), log); };
    // A log without a reward keeps the button in the same place, under another name and text, and
    // it is disabled right below.
    MenuItem* button = drawRowButton(box, log->withoutReward ? "NoRewardButton" : "RewardButton", helpPicture,
                                     log->withoutReward ? "kelMorPopViewLayer_006" : "kelMorOfficeLayer_157", {765, 49},
                                     {this, claim});
    if (log->withoutReward) disable(button, spent);
}

void BattleLogPopup::add_Battlelog_call(Node* row, CRevengeRequestData* request) {
    constexpr int x = 122, room = 210;
    Node* box = drawBox(row, "ui_popview_userbox.png", {rowWidth, 228}, {});
    drawTeam(box, request->targetProfileId, request->targetHeroLevel, request->targetArmies);
    // State 0 is a call that still waits for its revenge. Any other value gives the short row with
    // the requester's name and a mark.
    bool isOpen = request->state == 0;
    _putTextScale(box, x, 200, localizable(isOpen ? "kelMorPopViewLayer_016" : "kelMorPopViewLayer_292"), explaining,
                  room);
    writeName(box, x, 171, request->requesterName, room);
    // Leaving here keeps the target's name and the revenge button off a call that is no longer
    // open.
    if (!isOpen) {
        drawSprite(box, "ui_mark_02.png", {.x = x, .y = 90, .scale = 0.85f});
        return;
    }
    _putTextScale(box, x, 141, localizable("kelMorPopViewLayer_292"), explaining, room);
    writeName(box, x, 112, request->targetName, room);
    auto avenge = [this, request = RefPtr(request)] {
        leaveForRevenge();
        goAttackRevengeRequest(request);
    };
    drawRowButton(box, "RevengeButton", revengePicture, "kelMorPopViewLayer_291", {122.5f, 54}, {this, avenge}, 28);
}

// ---- What the rows' buttons do

void BattleLogPopup::get_Battlelog_Reward(MenuItem* button, CBattleLogData* log) {
    // Disabled before the request goes out, so a second press can't claim the same reward while
    // the reply is on its way.
    button->setEnabled(false);
    // The game state owns the reply, so the cash is added even if the popup has closed by then.
    // The weak pointer decides only whether there are rows to redraw.
    CWebClient::ask(&game(), [popup = WeakPtr(this), log = RefPtr(log)](int result) {
        if (result != 0) return;
        game().AddCash(log->defenceReward);
        // The record must be gone before the redraw, or its row would come back with a button that
        // can be pressed again.
        std::erase(game().battleLogs, log);
        if (popup) popup->drawBattleBook();
    })->GetBattleDefenceReward(log->logKey);
}

// Both revenge buttons call this before they ask the server, so the book has been dismissed by the
// time the reply opens the next screen.
void BattleLogPopup::leaveForRevenge() {
    game().PlayEffect(Effect::Button);
    dismiss();
    closed();
}

void BattleLogPopup::drawBattleHelpMe(CBattleLogData* log) {
    game().PlayEffect(Effect::Button);
    // The popup is shown on top of the book, which stays open and draws its rows again when a
    // friend has been asked.
    makeWith<HelpPopup>(&HelpPopup::init, log)->show(this, popupZ, BackCode::BattleHelp);
}

void CPopViewLayer::initBattleBook() {
    // A book that is already open stays as it is, with its tab and its scroll position.
    if (!opened<BattleLogPopup>()) open<BattleLogPopup>();
}
void CPopViewLayer::closeBattleBook() { close<BattleLogPopup>(); }
