#pragma once

#include <string_view>

namespace Utility {
class CAlertPopupLayer;
enum class EAlertType : int;
}  // namespace Utility

/// The game's own messages, on the running scene and above everything else. While one is shown, the next is dropped, so
/// that the player sees the first cause; the answer is none then. Only the question whether to quit stands apart.
class CPopupManager {
public:
    static CPopupManager* getInstance();

    Utility::CAlertPopupLayer* showWarningPopup(std::string_view message);
    /// Ends the session: replies that still come are dropped. Its OK leads back to the intro, with a new game state.
    Utility::CAlertPopupLayer* showRestartPopup(std::string_view message);
    /// The same, but its OK ends the game.
    Utility::CAlertPopupLayer* showForceExitPopup(std::string_view message);
    /// The connection is lost: no more requests leave, and no busy indicator opens.
    Utility::CAlertPopupLayer* showAbortPopup(Utility::EAlertType type, std::string_view message);
    void showExitPopup(std::string_view title, std::string_view message);

    bool isShowPopup() const { return shownPopup() != nullptr; }
    Utility::CAlertPopupLayer* shownPopup() const;
    /// Takes the message away whose reason is gone.
    void closePopup();

    /// Begins anew at the intro, as the restart message does after its OK.
    void restart();
};
