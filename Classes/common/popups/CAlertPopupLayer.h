#pragma once

#include "Classes/common/popups/CPopupLayer.h"

#include <string_view>

class Button;
class TextWidget;

namespace Utility {

/// Which buttons an alert has, and what OK does when nobody has said anything else.
enum class EAlertType : int {
    Notice = 0,    // only OK
    Farewell = 1,  // only OK: logs out and ends the game
    Question = 2,  // OK leads back to the title
    Quit = 3,      // OK logs out and ends the game
    Stays = 4,     // only OK, which leaves it open: its callback closes it when it has what it wants
};

/// The message that stands before everything else, with OK and mostly Cancel:
///
///     CAlertPopupLayer* alert = CAlertPopupLayer::show(EAlertType::Question, localizable("Auto_mode_002"));
///     alert->setTitle(localizable("Auto_mode_001"));
///     alert->setOKCallback({this, [this] { setAutoHunting(true); }});
///
/// With Cancel, the back key closes it. Without, the back key does nothing until it is answered, and then leaves one
/// that stays open alone.
class CAlertPopupLayer : public CPopupLayer {
public:
    using Answer = Callback<void(CAlertPopupLayer* alert)>;

    static RefPtr<CAlertPopupLayer> create(EAlertType type);
    /// On the running scene, where pop-ups stand.
    static CAlertPopupLayer* show(EAlertType type, std::string_view message);
    /// On this node. The z is its tag as well.
    static CAlertPopupLayer* show(EAlertType type, std::string_view message, Node* parent, int z);
    CAlertPopupLayer();
    ~CAlertPopupLayer() override;

    EAlertType type() const { return type_; }
    void setTitle(std::string_view text);
    void setMessage(std::string_view text);
    /// With colours inside the text, and more room.
    void setRichMessage(std::string_view text);
    /// In place of what the type does, also when its owner has gone by then. The alert closes after it.
    void setOKCallback(Answer answer);
    void setCancelCallback(Answer answer) { cancel_ = std::move(answer); }

    // ---- Changes to its look
    void setTextAreaSize(Size size);
    void moveMessagePosition(Vec2 distance);
    void setMessageScale(float scale);
    void setMessageOpacity(uint8_t opacity);
    void setOKButtonLook(std::string_view picture, float width);
    /// A picture in place of its word.
    void setOKButtonCaption(std::string_view picture);
    TextWidget* getTitleText() const { return title_; }
    TextWidget* getMessageText() const { return message_; }
    Button* getOKButton() const { return okButton_; }
    Button* getCancelButton() const { return cancelButton_; }

    void didTouchOKButton();
    void didTouchCancelButton() override;

protected:
    virtual bool initWithType(EAlertType type);

private:
    bool hasCancel() const { return type_ == EAlertType::Question || type_ == EAlertType::Quit; }
    void doUsual();

    EAlertType type_ = EAlertType::Notice;
    bool hasOwnAnswer_ = false;
    Answer ok_;
    Answer cancel_;
    RefPtr<TextWidget> title_;
    RefPtr<TextWidget> message_;
    RefPtr<Button> okButton_;
    RefPtr<Button> cancelButton_;
};

}  // namespace Utility

/// A message with only OK, on the running scene among its pop-ups.
Utility::CAlertPopupLayer* showNoticeAlert(std::string_view message);
/// Leads to a page or a new mail outside the game, or says that this device can't open it.
void openOutside(std::string_view address);
