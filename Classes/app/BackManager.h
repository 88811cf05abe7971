#pragma once

#include "engine/base/Callback.h"

#include <string_view>
#include <vector>

class Node;
class Popup;
enum class BackCode : int;
enum class VillageStatus : int;
namespace Utility {
enum class EAlertType : int;
}

/// Knows what is open, so that the back key closes it from the top.
///
/// A screen pushes its code when it opens and takes it away when it closes, if it is still on top. The scene that hears
/// the key reads the top code and closes what belongs to it. A pop-up is registered together with its code as it is
/// shown: the key then closes it without the scene knowing it, and it takes its code away by itself.
class BackManager : public Ref {
public:
    static BackManager* getShared();

    // ---- What is open

    void pushSubSeq(BackCode code);
    void pushUnlessOnTop(BackCode code);
    /// `None` when nothing is open.
    BackCode checkSubSeq() const;
    /// Takes the top code away; nothing happens when there is none.
    void deleteSubSeq();
    /// The same, but only when it is this one. Answers whether it was.
    bool deleteSubSeq(BackCode code);
    /// Takes the last code of a pop-up away, also from under the codes of screens. The pop-up stays open.
    void deletePopupSubSeq();

    /// One that is registered already goes to the top, with its new code.
    void pushPopup(Popup* popup, BackCode code);
    /// Closes the registered pop-up on top, also from under the codes of screens. An alert's answers don't hear of it.
    void removePopup();
    /// The registered pop-up on top, or none: `topPopup()->didTouchCancelButton()` is what its own button does.
    Popup* topPopup() const;
    /// What the back key closes, whatever its code: the same, but none when a screen's code or another scene lies over
    /// it.
    Popup* uncoveredPopup() const;
    /// Whether an alert waits for an answer.
    bool checkPopupSubSeq() const;

    /// Forgets all codes and pop-ups.
    void clearSubSeqAndPopupNode();
    /// The same for a village whose screens have all been closed: its level and the lock go too.
    void initVal();
    /// For a new start of the game: as if nothing had ever been open.
    void reset();

    // ---- When the key does nothing

    /// Scenes ask this first.
    bool ignoresKey() const;
    /// A transition or an effect is running. Whoever sets it clears it.
    bool locked = false;
    /// The village has only just answered the key.
    bool repeatGuard = false;
    /// Ignores the key for so long.
    void doBackDelay2(float seconds);
    /// Ignores it while a loading screen is there, or a pop-up that wants an answer. Registering the pop-up ends that.
    void lockFor(Node* node);
    void unlock(const Node* node);

    // ---- The village

    /// The screen that covers the village without a code of its own.
    VillageStatus level;
    /// Where the player returns to when the shop closes: the hero manager or the army manager.
    VillageStatus returnStatus;
    void checkBackStatus();

    // ---- Messages

    /// Asks whether to leave the game, when nothing else is open.
    void showExitPop();
    /// The connection is lost: see `CPopupManager::showAbortPopup`.
    void showNetworkErrorPop(Utility::EAlertType type, std::string_view message);

    /// The connection is lost: no busy indicator opens, and hardly a request leaves.
    bool aborted = false;
    /// Until this pop-up, which says so, has gone. The key is ignored as well.
    void abortFor(Popup* popup);

    /// For pop-ups, which call it as they leave the screen.
    void forget(const Popup* popup);

private:
    struct Open {
        BackCode code;
        WeakPtr<Popup> popup;
    };

    template <class>
    friend class Singleton;
    BackManager();
    ~BackManager() override;

    std::vector<Open> open_;
    std::vector<WeakPtr<Node>> lockingNodes_;
    WeakPtr<Popup> abortPopup_;
    float delay_ = 0;
};

inline BackManager& backKey() { return *BackManager::getShared(); }
