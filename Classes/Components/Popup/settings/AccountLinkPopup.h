#pragma once

#include "Classes/Components/Popup/settings/SettingsLooks.h"
#include "Classes/app/BackCode.h"

/// Moves an account to another device: the one that has it shows a code, the other one takes it. The server client
/// turns its pages when the replies come.
class AccountLinkPopup : public SettingsCover {
public:
    static void initInterLock(Node* host);

    enum class State : int {
        SignedOut = 0,
        Choice = 1,
        Issue = 2,
        Explanation = 3,
        Moved = 4,
        Expired = 6,
        WrongCode = 7,
        Warning = 8,
    };
    void showInterLock(State state);
    /// With the time that it has left.
    void showInterLockCode(std::string_view code);

    /// One page back.
    void didTouchCancelButton() override;

private:
    bool init() { return initWithDim(0); }
    void beginPage(BackCode code);
    void drawQuestion(std::string_view textKey);
    void drawChoices(std::string_view leftKey, MenuItem::Function left, std::string_view rightKey,
                     MenuItem::Function right);
    Node* drawTitledBox(std::string_view titleKey);
    Node* drawMessage(std::string_view titleKey, std::string_view textKey, Color4 color = SettingsLooks::ink);
    Node* drawCodePlate();
    void drawConfirmButton(MenuItem::Function function);
    void drawBackButton(State to);
    MenuItem::Function leadingTo(State state);

    void inputInterLockCode();
    void login();
    void closing() override;

    RefPtr<Node> page_;
    BackCode code_ = BackCode::None;
    bool hasMoved_ = false;  // another account is here, and waits for a new start
};
