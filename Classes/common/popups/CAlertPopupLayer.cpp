/*
 * Shows an alert with OK and, for some types, Cancel, and carries out the answer. initWithType
 * fetches the parts from a layout, writes the captions and sets up the back key according to
 * whether there is a Cancel. A touch on OK runs the caller's callback or, if none was given, what
 * the type does by itself, and then closes the alert unless its type stays open. The functions at
 * the end open plain notices and outside addresses.
 */
#include "Classes/common/popups/CAlertPopupLayer.h"

#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/title/kelMorMenuScene.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "Classes/social/chat/ChatManager.h"
#include "device/ActivityCalls.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/services/Platform.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace Utility {

/// Of the words on the buttons.
static constexpr int captionTag = 88;

/// The layout's buttons come with words in their pictures. These take any language.
static void writeOn(Button* button, std::string_view key) {
    // The words in the layout's picture are hidden, not removed, since setOKButtonCaption brings
    // this sprite back with another picture.
    if (Node* words = button->childByName("Sprite_15")) words->setVisible(false);
    _putTextShadow(button, center, center, localizable(key),
                   {.size = 26, .color = {241, 234, 211}, .outline = {88, 79, 60}, .outlineWidth = 1, .kerning = 3},
                   {.width = button->width(), .height = button->height()}, captionTag);
}

RefPtr<CAlertPopupLayer> CAlertPopupLayer::create(EAlertType type) {
    return makeWith<CAlertPopupLayer>(&CAlertPopupLayer::initWithType, type);
}

CAlertPopupLayer* CAlertPopupLayer::show(EAlertType type, std::string_view message) {
    return show(type, message, Director::runningScene(), popupZ);
}

CAlertPopupLayer* CAlertPopupLayer::show(EAlertType type, std::string_view message, Node* parent, int z) {
    RefPtr<CAlertPopupLayer> alert = create(type);
    alert->setMessage(message);
    parent->addChild(alert, z, z);
    // The parent holds the alert from here on, so the plain pointer stays good after the local
    // reference is gone, for as long as the alert is on its parent.
    return alert;
}

CAlertPopupLayer::CAlertPopupLayer() = default;
CAlertPopupLayer::~CAlertPopupLayer() = default;

bool CAlertPopupLayer::initWithType(EAlertType type) {
    if (!initWithLayout("AlertPopupLayer")) return false;
    // Must be set before hasCancel is asked below, which goes by the type.
    type_ = type;
    title_ = part<TextWidget>("TitleText");
    message_ = part<TextWidget>("MessageText");
    title_->setArea({640, 40});
    message_->setArea({640, 120});
    message_->label()->setTextColor({209, 158, 98});
    okButton_ = part<Button>("OKButton");
    cancelButton_ = part<Button>("CancelButton");
    writeOn(okButton_, "kelMorPopViewLayer_115");
    writeOn(cancelButton_, "CommonText_001");
    okButton_->setClickHandler({this, &CAlertPopupLayer::didTouchOKButton});

    if (hasCancel()) {
        backKey().pushPopup(this, BackCode::Alert);
    } else {
        backKey().lockFor(this);
        cancelButton_->setVisible(false);
        // OK stands alone now, so it moves to the middle and keeps its height.
        okButton_->setPosition(width() / 2, okButton_->position().y);
    }
    return true;
}

// ---- Answers

void CAlertPopupLayer::didTouchOKButton() {
    game().PlayEffect(Effect::Button);
    // Asks the flag and not ok_ itself: an answer whose owner has gone must still keep the type's
    // own action from running, which could log out and end the game.
    if (hasOwnAnswer_)
        ok_(this);
    else
        doUsual();
    // The type is read after the answer has run, so the alert has to outlive its callback even
    // when that closes it. One that stays open gives back the back key here, and remains on the
    // screen.
    if (type_ == EAlertType::Stays)
        backKey().unlock(this);
    else
        close();
}

void CAlertPopupLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    // Nothing is set by default, so cancel_ may be empty here.
    cancel_(this);
    close();
}

// Returns to didTouchOKButton, which still closes the alert after a new scene or the end of the
// game has been asked for. A type that stays open and has no callback does nothing here.
void CAlertPopupLayer::doUsual() {
    switch (type_) {
        case EAlertType::Notice:
        case EAlertType::Stays:
            return;
        case EAlertType::Question:
            return Director::replaceScene(kelMorMenuScene::createScene(), Transition::fade(0.25f));
        case EAlertType::Farewell:
        case EAlertType::Quit:
            adbrix_end();
            CWebClient::getInstance()->AuthLogOut();
            CWebClient::getInstance()->accountId = CWebClient::noAccount;
            ChatManager::getInstance()->closeForGood();
            dasquin_HideFloatButton();
            return Director::end();
    }
}

void CAlertPopupLayer::setRichMessage(std::string_view text) {
    // The plain message is hidden but kept, as the rich one takes its font size and position from
    // it. Move the message before this call: the setters below go on changing the hidden one. No
    // member remembers the rich text, so a second call would lay another over it.
    message_->setVisible(false);
    auto rich = RichText::create(text, CLocalizable::getInstance()->font(), message_->label()->fontSize(),
                                 {209, 158, 98}, {740, 210}, Align::Center, AlignV::Center);
    rich->setAnchor({0.5f, 0.5f});
    rich->setPosition(message_->position());
    addChild(rich, 100);
}

void CAlertPopupLayer::setOKCallback(Answer answer) {
    // Must come before the move, which may leave the answer empty. An empty answer brings back
    // what the type does by itself.
    hasOwnAnswer_ = static_cast<bool>(answer);
    ok_ = std::move(answer);
}

// ---- Look

void CAlertPopupLayer::setTitle(std::string_view text) { title_->setText(text); }
void CAlertPopupLayer::setMessage(std::string_view text) { message_->setText(text); }
void CAlertPopupLayer::setTextAreaSize(Size size) { message_->setArea(size); }
// The distance is added to the present place, so calls add up: two of (0, 10) raise the message by
// 20.
void CAlertPopupLayer::moveMessagePosition(Vec2 distance) { message_->setPosition(message_->position() + distance); }
void CAlertPopupLayer::setMessageScale(float scale) { message_->setScale(scale); }
void CAlertPopupLayer::setMessageOpacity(uint8_t opacity) { message_->setOpacity(opacity); }

void CAlertPopupLayer::setOKButtonLook(std::string_view picture, float width) {
    okButton_->setPictures(picture, picture, picture);
    okButton_->setContentSize({width, okButton_->height()});
    // The caption's place was worked out for the old width, so it has to be centred again.
    if (Node* caption = okButton_->childByTag(captionTag)) caption->setPosition(placeOn(okButton_, center, center));
}

void CAlertPopupLayer::setOKButtonCaption(std::string_view picture) {
    // Hides the written word that writeOn put there, so that it doesn't stand behind the picture.
    if (Node* caption = okButton_->childByTag(captionTag)) caption->setVisible(false);
    RefPtr<Sprite> words = Layouts::part<Sprite>(okButton_, "Sprite_15");
    words->setFrame(GetPicture(picture));
    words->setPosition(placeOn(okButton_, center, center));
    words->setVisible(true);
}

}  // namespace Utility

Utility::CAlertPopupLayer* showNoticeAlert(std::string_view message) {
    return Utility::CAlertPopupLayer::show(Utility::EAlertType::Notice, message);
}

void openOutside(std::string_view address) {
    if (Platform::openAddress(address)) return;
    // Reached only when the address couldn't be opened. initWithType has already locked the back
    // key for this notice, and here it is entered as a pop-up as well.
    backKey().pushPopup(showNoticeAlert(localizable("kelMorPopViewLayer_276")), BackCode::Notice);
}
