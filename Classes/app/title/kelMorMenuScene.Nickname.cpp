/*
 * Asks a new player for his nickname and shows how the server takes it. `drawCreateNick` opens the
 * pop-up, and its OK runs `checkNickname`, which either writes an objection over the field or
 * sends the name and covers the title with a waiting overlay. The reply arrives as a phase in
 * `GameStatus`, which `updateFrame` turns into `showNicknameRefused` or `showNicknameAccepted`. A
 * refusal goes back to the nickname phase, where the pop-up is built anew. `onceDone_` keeps that
 * phase, which is entered in every frame, from building a second one.
 */
#include "Classes/app/title/kelMorMenuScene.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/common/texts/GameText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/onboarding/prologue/CPrologoScene.h"
#include "engine/data/Utf.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Widgets.h"

using Utility::CAlertPopupLayer;

namespace {

constexpr int nicknamePopupTag = 5005;  // and z, like the next
constexpr int overlayTag = 5004;
constexpr int messageTag = 99'997;
constexpr int messageZ = 99'998;
constexpr const char* pictureName = "TitleFigure";

constexpr int shortestNickname = 2;
constexpr int longestNickname = 8;

/// The key of the text that says why not, or none.
const char* objectionTo(const std::string& nickname) {
    // Asked before the length, so a name that is both forbidden and too long gets the first text.
    if (!checkUseHangle(nickname) || CLocalizable::getInstance()->findNotWord(nickname)) return "kelMorMenuScene_021";
    int length = Utf::length(nickname);
    // Both limits are allowed: 2 and 8 pass, 1 and 9 don't. An empty name has length 0 and is
    // refused here at the latest.
    return length < shortestNickname || length > longestNickname ? "kelMorMenuScene_017" : nullptr;
}

void drawStillTitle(Node* title) {
    if (title->childByName(pictureName)) return;
    RefPtr<Skeleton> figure = game().getSkeleton("intro");
    if (!figure) return;
    drawSprite(title, figure, {.name = pictureName});
    // A still picture from an animation: `advance(0)` puts the figure into the first frame of the
    // loop, and clearing the tracks afterwards keeps it there. Cleared earlier, the animation
    // would have no effect on the pose.
    figure->play(0, "intro_loop", true);
    figure->setToSetupPose();
    figure->advance(0);
    figure->clearTracks();
}

}  // namespace

void kelMorMenuScene::startNewPlayer() {
    // The question whether to leave lies on the scene, and would still be there when the player comes back.
    backKey().removePopup();
    removeAllChildren();
    // Pushed and not replaced, so the title waits underneath, but emptied. That is why
    // `drawCreateNick` brings a picture of its own.
    Director::pushScene(CPrologoScene::createScene());
}

// ---- The question

void kelMorMenuScene::drawCreateNick() {
    if (std::exchange(onceDone_, true)) return;
    // After a refusal the overlay of the last attempt is still there.
    removeChildByTag(overlayTag);
    // Before the pop-up is added, so that its own buttons aren't disabled along with the title's.
    _enableButtons(this, false);
    drawStillTitle(this);

    CAlertPopupLayer* popup =
        CAlertPopupLayer::show(Utility::EAlertType::Stays, localizable("kelMorMenuScene_006"), this, nicknamePopupTag);
    popup->setTitle(localizable("kelMorMenuScene_008"));
    popup->moveMessagePosition({0, -75});
    popup->setMessageScale(0.7f);
    popup->setMessageOpacity(150);
    // Runs after the touch has been dealt with, because the check may disable this button and send
    // the pop-up away.
    popup->setOKCallback({this, [this] { Director::runLater(this, &kelMorMenuScene::checkNickname); }});
    drawNicknameField(popup);
    popup->setScale(0);
    popup->run(act::ease(Ease::BounceOut, act::scaleTo(0.4f, 1)));
}

void kelMorMenuScene::drawNicknameField(Node* popup) {
    constexpr int fontSize = 24;
    constexpr Size size{400, 60};
    const std::string& font = CLocalizable::getInstance()->font();
    auto field = EditBox::create(size, drawPanel(nullptr, "ui_main_gage_bg.png", {}, size, {}));
    field->setFont(font, fontSize);
    field->setPlaceholder(localizable("kelMorMenuScene_012"), font, fontSize, {166, 166, 166});
    // What was wrong with the last name is written over the field.
    field->began = {this, [this] { removeChildByTag(messageTag); }};
    drawSprite(popup, field, {.name = "NicknameField", .x = MidX, .y = MidY + 50, .z = 10'000});
    // The pop-up owns the field, and this pointer is weak. It is also the sign that a name can
    // still be entered: `dropNicknamePopup` empties it.
    nicknameField_ = field;
}

void kelMorMenuScene::checkNickname() {
    if (!nicknameField_) return;  // OK was touched twice
    std::string nickname = nicknameField_->text();
    // The pop-up stays open with what was typed, and nothing is sent.
    if (const char* objection = objectionTo(nickname)) return drawMessage(localizable(objection));
    game().nickname = nickname;
    CWebClient::getInstance()->DuplicationNickName(nickname);
    // After the request, so that hiding the busy indicator also catches one that the request may
    // have put up.
    drawMakeNickMessage();
}

void kelMorMenuScene::dropNicknamePopup() {
    // On success this is called twice, for the overlay and for the server's answer. The second
    // call finds no pop-up by the tag and leaves, which also keeps it from using the emptied field
    // pointer.
    auto* popup = child<CAlertPopupLayer>(nicknamePopupTag);
    if (!popup) return;
    std::exchange(nicknameField_, nullptr)->setVisible(false);
    // The next one may be there before this one has gone.
    popup->setTag(Node::noTag);
    // The pop-up is on the screen for another half second while it slides down, and OK mustn't be
    // taken in that time.
    popup->getOKButton()->setEnabled(false);
    popup->run(act::sequence({act::moveBy(0.5f, {0, -200}), act::removeSelf()}));
    SetAllFadeOut(popup, 0.3f, 0.1f);
}

// ---- The server's answer

void kelMorMenuScene::drawMakeNickMessage() {
    dropNicknamePopup();
    CPlatform::getInstance()->hideIndicate();  // the overlay has its own

    auto overlay = ColorLayer::create({0, 0, 0, 128});
    // z is 5004, one below the pop-up's 5005, so the pop-up slides away in front of the overlay.
    addChild(overlay, overlayTag, overlayTag);
    Node* box = drawPanel(overlay, "ui_popup_in.png", {35, 35, 1, 1}, {860, 180}, {MidX, MidY});
    drawPanel(box, "ui_popup_s_frame.png", {}, {916, 225}, box->contentSize().middle());
    _putStrShadow(box, center, center, localizable("kelMorMenuScene_013"), Style::outlined.sized(28), 1);
    drawSprite(overlay, "loading.png", {.x = MidX + 300, .y = MidY})->run(act::forever(act::rotateBy(0.8f, 360)));
}

void kelMorMenuScene::showNicknameRefused() {
    // Lets `drawCreateNick` build again. Without this the nickname phase would return at once and
    // the overlay would stay.
    onceDone_ = false;
    drawMessage(localizable("kelMorMenuScene_020"));
    // Ends the refused phase after one frame; otherwise the message would be drawn anew in each.
    // It lies at 99,998 and so stays above the pop-up that the next frame adds.
    GameStatus = G_STATUS_NICKNAME;
}

void kelMorMenuScene::showNicknameAccepted() {
    // Runs in each frame until the phase changes, so whatever is added here has to bear
    // repetition.
    removeChildByTag(overlayTag);
    dropNicknamePopup();
}

void kelMorMenuScene::drawMessage(std::string_view text) {
    constexpr float height = 76;
    constexpr float seconds = 2;
    removeChildByTag(messageTag);
    // The box grows with the text: 20 characters give 13 * 20 + 60 = 320. The text may then take
    // 260 of it, and its middle moves 16 to the right, to 176, to leave room for the icon.
    auto width = static_cast<float>(13 * Utf::length(text) + 60);
    Node* box =
        drawPanel(this, "notice-box.png", {20, 20, 2, 2}, {width, height}, {MidX, MidY + 40}, messageZ, messageTag);
    drawSprite(box, "notice-icon.png", {.x = 6, .y = height - 14});
    _putTextScale(box, width / 2 + 16, center, text, Style::plain.sized(26), width - 60);

    // Each part fades on its own and is done at 2.4 seconds. The box takes until 2.5 and then
    // removes itself with them, so nothing is cut off half faded.
    for (Node* part : box->children()) part->run(act::sequence({act::wait(seconds), act::fadeOut(0.4f)}));
    box->run(act::sequence({act::wait(seconds), act::fadeOut(0.5f), act::removeSelf()}));
}
