/*
 * Leads the player through moving an account to another device with a code, page by page in one
 * popup. showInterLock draws the page for a state, while showInterLockCode and inputInterLockCode
 * draw the pages that show and take a code. Each page starts with beginPage, which replaces page_
 * and notes a back code, and the cancel button goes by that code. Codes are requested and sent
 * through the web client. Once the account has moved, closing the popup restarts the game.
 */
#include "Classes/Components/Popup/settings/AccountLinkPopup.h"

#include "Classes/Components/Popup/CPopViewLayer.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/title/SnsLoginLayer.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "engine/base/Clock.h"
#include "engine/data/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/services/Settings.h"
#include "engine/ui/EditBox.h"

using namespace SettingsLooks;

namespace {

constexpr int codeLength = 16;
constexpr int64_t codeSeconds = 300;
constexpr Color4 warningRed{164, 23, 16};
constexpr Color4 onPlate{245, 229, 198};
constexpr float textWidth = 680;

void putWrapped(Node* parent, Coordinate y, std::string_view key, int size, Color4 color) {
    _putText(parent, center, y, localizable(key), {.size = size, .color = color}, {.width = textWidth});
}

std::string inGroupsOfFour(std::string_view code) {
    constexpr size_t group = 4;
    std::string groups;
    // "1234567890123456" becomes "1234 5678 9012 3456". An unfinished "12345" becomes "1234 5",
    // and an empty code stays empty.
    for (size_t at = 0; at < code.size(); at += group) groups.append(at ? " " : "").append(code.substr(at, group));
    return groups;
}

/// By the device's clock, which also runs while the player is away to write the code down.
void interLockCodeTimer(Label* label, int64_t issued) {
    // Worked out anew from the time of issue at each tick, so late or missed ticks don't add up.
    // It starts at 5:00, 75 seconds read 1:15, and it never falls below 0:00.
    const int64_t left = std::max<int64_t>(issued + codeSeconds - Clock::seconds(), 0);
    label->setText(formatted("%s %d:%02d", localizable("kelMorPopViewLayer_096"), left / 60, left % 60));
    // Each tick orders the next one, and the last at 0:00 orders none.
    if (left > 0) label->scheduleOnce("countdown", 1, [label, issued] { interLockCodeTimer(label, issued); });
}

void reqInterLockCode() { CWebClient::ask()->reqInterLockCode(); }

void interLockRestart() {
    Settings::set("isGuestMode", false);
    Settings::set("isGuestModePopup", false);
    // Written out before the restart, so the new start finds the player no longer marked as a
    // guest.
    Settings::flush();
    SnsLoginLayer::restartGame();
}

}  // namespace

void AccountLinkPopup::initInterLock(Node* host) {
    constexpr const char* name = "interLockPop";
    // A popup that is still open on this host is closed first, so that two don't lie on each
    // other.
    if (auto* before = host->child<Popup>(name)) before->close();
    RefPtr<AccountLinkPopup> popup = makeWith<AccountLinkPopup>(&AccountLinkPopup::init);
    host->addChild(popup, popupZ, name);
    // Drawn once the popup is in the scene. Without a login there is no account to move, so the
    // first page offers to sign in.
    popup->showInterLock(SnsLoginLayer::getLoginState() ? State::Choice : State::SignedOut);
}

void AccountLinkPopup::didTouchCancelButton() {
    // The back code tells which page is open. First pages and results close the popup, pages of
    // the second step return to the choice, and the explanation returns to the page for issuing a
    // code.
    if (code_ == BackCode::AccountTransfer) return close();
    showInterLock(code_ == BackCode::AccountTransferCode ? State::Choice : State::Issue);
}

void AccountLinkPopup::login() {
    close();
    // The login may have been completed while the page was open, and then closing is enough.
    // Nothing below uses this popup's own members, as it has been closed already.
    if (SnsLoginLayer::getLoginState()) return;
    game().popViewLayer->closeSetting();
    SnsLoginLayer::create()->checkLogin();
}

void AccountLinkPopup::closing() {
    SettingsCover::closing();
    // Done here and not in the confirm button, so that the game restarts however the popup is
    // closed after a move.
    if (hasMoved_) interLockRestart();
}

// ---- Pages

void AccountLinkPopup::showInterLock(State state) {
    using enum State;
    const bool isSecondStep = state == Issue || state == Warning;
    // Comes before any drawing, because the pages below draw into the new page_.
    beginPage(state == Explanation ? BackCode::AccountTransferInput
              : isSecondStep       ? BackCode::AccountTransferCode
                                   : BackCode::AccountTransfer);
    switch (state) {
        case SignedOut:
            drawQuestion("kelMorPopViewLayer_098");
            SetButton(page_, "00_connect_google_login.png", {this, &AccountLinkPopup::login},
                      {.name = "SignInButton", .y = 223, .z = frontZ});
            return;
        case Choice:
            drawQuestion("kelMorPopViewLayer_100");
            return drawChoices("kelMorPopViewLayer_101", leadingTo(Issue), "kelMorPopViewLayer_102",
                               leadingTo(Warning));
        case Issue:
            drawQuestion("kelMorPopViewLayer_103");
            // The left button opens a page. The right one only asks the server for a code and
            // leaves this page as it is.
            drawChoices("kelMorPopViewLayer_104", leadingTo(Explanation), "kelMorPopViewLayer_106", &reqInterLockCode);
            return drawBackButton(Choice);
        case Explanation:
            drawMessage("kelMorPopViewLayer_108", "kelMorPopViewLayer_109");
            return drawBackButton(Choice);
        case Moved:
            drawMessage("kelMorPopViewLayer_113", "kelMorPopViewLayer_114");
            // Just noted here; the restart waits until the player has read the message and closes
            // it.
            hasMoved_ = true;
            return drawConfirmButton({this, &Popup::close});
        case Expired:
            drawMessage("kelMorPopViewLayer_121", "kelMorPopViewLayer_122");
            return drawConfirmButton({this, &Popup::close});
        case WrongCode:
            // The extra line in red goes into the box that drawMessage returns, near its lower
            // left corner.
            _putStr(drawMessage("kelMorPopViewLayer_125", "kelMorPopViewLayer_126"), 40, 30,
                    localizable("kelMorPopViewLayer_127"), {.size = 20, .color = warningRed, .align = Align::Left});
            // Leads back to an empty field, so the player can type the code again.
            return drawConfirmButton({this, &AccountLinkPopup::inputInterLockCode});
        case Warning:
            drawMessage("kelMorPopViewLayer_129", "kelMorPopViewLayer_130", warningRed);
            return drawConfirmButton({this, &AccountLinkPopup::inputInterLockCode});
    }
}

void AccountLinkPopup::showInterLockCode(std::string_view code) {
    beginPage(BackCode::AccountTransferCode);
    drawBox(page_, {730, 406}, {MidX, 561});
    putWrapped(page_, 485, "kelMorPopViewLayer_091", 32, ink);

    Node* plate = drawCodePlate();
    putWrapped(plate, plate->height() * 0.8f, "kelMorPopViewLayer_093", 32, onPlate);
    RefPtr<Node> field = createField({680, 44});
    drawSprite(plate, field, {.y = plate->height() * 0.4f + 8});
    _putStr(field, center, center, inGroupsOfFour(code), {.size = 35});
    // The countdown starts when the page is drawn, with the full 300 seconds.
    interLockCodeTimer(_putStr(page_, center, 281, "", {.size = 25, .color = {239, 196, 45}}), Clock::seconds());

    putWrapped(page_, 205, "kelMorPopViewLayer_094", 25, {170, 44, 16});
    drawBackButton(State::Issue);
}

void AccountLinkPopup::inputInterLockCode() {
    constexpr Size size{520, 60};
    constexpr int y = 302;
    beginPage(BackCode::AccountTransferCode);
    drawTitledBox("kelMorPopViewLayer_133");
    drawCodePlate();
    putWrapped(page_, 385, "kelMorPopViewLayer_134", 28, onPlate);

    // The box takes the digits, and a button in its place shows them in groups.
    EditBox* box = EditBox::create(size);
    box->setDigitsOnly(true);
    box->setMaxLength(codeLength);
    // Hidden because it would show the digits without gaps. It still holds the text, and pressing
    // the button over it opens its keyboard.
    box->setVisible(false);
    drawSprite(page_, box, {.y = y});
    Node* display = SetButton(page_, createField(size), nullptr, nullptr, {box, &EditBox::openKeyboard},
                              {.name = "CodeBox", .y = y});
    Label* digits = _putStr(display, center, center, "", {.size = 30});

    MenuItem* check = SetButton(page_, drawSprite(nullptr, "00_connect_btn_checkoff.png"), nullptr, nullptr,
                                {box, [box] { CWebClient::ask()->interLockLogin(box->text()); }},
                                {.name = "SendCodeButton", .x = MidX + size.width / 2, .y = y, .z = frontZ});
    check->setAnchor(Anchor::left);
    Node* light = drawSprite(check, "00_connect_btn_checkon.png", {.name = "light", .x = 33, .y = 27, .z = 1});

    auto checkInterLockCodeLength = [=] {
        // Only a code of all 16 digits lights the button and lets it be pressed; with 15 it stays
        // off.
        const bool isWhole = box->text().size() == codeLength;
        light->setVisible(isWhole);
        check->setEnabled(isWhole);
        digits->setText(inGroupsOfFour(box->text()));
    };
    // Called once by hand, since an empty box reports no change and the button would otherwise
    // start enabled.
    checkInterLockCodeLength();
    box->changed = {page_, checkInterLockCodeLength};
    drawBackButton(State::Choice);
}

// ---- What pages are made of

void AccountLinkPopup::beginPage(BackCode code) {
    page_ = drawFrame("kelMorPopViewLayer_038");
    // Remembered for didTouchCancelButton, which knows the page by this code alone. The back key
    // is given the same code.
    code_ = code;
    backKey().pushPopup(this, code);
}

MenuItem::Function AccountLinkPopup::leadingTo(State state) {
    // Draws the page on the press and not when the button is made, so the state is captured by
    // value.
    return {this, [this, state] { showInterLock(state); }};
}

void AccountLinkPopup::drawQuestion(std::string_view textKey) {
    putWrapped(drawBox(page_, {730, 273}, {MidX, 561}), center, textKey, 32, ink);
}

void AccountLinkPopup::drawChoices(std::string_view leftKey, MenuItem::Function left, std::string_view rightKey,
                                   MenuItem::Function right) {
    constexpr int apart = 194, y = 223;
    drawPlate(page_, {730, 128}, {MidX, 285});
    // The two buttons stand 194 to either side of the middle, over the plate that was drawn first.
    drawButton(page_, "00_connect_btn_bg02.png", leftKey, 30, std::move(left),
               {.name = "LeftChoiceButton", .x = MidX - apart, .y = y});
    drawButton(page_, "00_connect_btn_bg01.png", rightKey, 30, std::move(right),
               {.name = "RightChoiceButton", .x = MidX + apart, .y = y});
}

Node* AccountLinkPopup::drawTitledBox(std::string_view titleKey) {
    putWrapped(page_, 512, titleKey, 45, ink);
    return drawBox(page_, {730, 320}, {MidX, 477});
}

Node* AccountLinkPopup::drawMessage(std::string_view titleKey, std::string_view textKey, Color4 color) {
    Node* box = drawTitledBox(titleKey);
    putWrapped(box, center, textKey, 29, color);
    // Returned so that a page can add a line of its own to the box.
    return box;
}

// Shared by the pages that show and take a code, so the plate keeps its place between them.
Node* AccountLinkPopup::drawCodePlate() { return drawPlate(page_, {704, 163}, {MidX, 417}, {110, 89, 50}); }

void AccountLinkPopup::drawConfirmButton(MenuItem::Function function) {
    drawButton(page_, "ui_btn_common_pop_bg02.png", "kelMorPopViewLayer_115", 37, std::move(function),
               {.name = "ConfirmButton", .y = 115});
}

void AccountLinkPopup::drawBackButton(State to) {
    // The target is chosen by each page, apart from where the cancel button leads.
    drawButton(page_, "ui_btn_common_pop_bg02.png", "kelMorPopViewLayer_095", 37, leadingTo(to),
               {.name = "BackButton", .x = 340, .y = 115})
        ->setScale(0.8f);
}
