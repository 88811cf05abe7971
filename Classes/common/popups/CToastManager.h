#pragma once

#include "engine/base/Ref.h"

#include <deque>
#include <string>
#include <string_view>
#include <vector>

class Action;
class Node;
class TimedAction;

/// Short banners that come and go by themselves, above every scene. Each kind shows one at a time; the others wait.
class CToastManager : public Ref {
public:
    void showMessage(std::string_view title, std::string_view message);
    bool isShowing() const { return toast_; }
    void forgetWaiting() { waiting_.clear(); }

protected:
    CToastManager();
    ~CToastManager() override;

    /// Draws a toast and lets it in.
    virtual RefPtr<Node> show(std::string_view title, std::string_view message) = 0;
    /// Another message waits for this one to go.
    virtual void hurry() {}
    /// What the toast does from now on, up to its way out. Then comes the next message.
    void play(Node* toast, std::vector<RefPtr<Action>> steps);

    WeakPtr<Node> toast_;
    RefPtr<TimedAction> way_;

private:
    void showNext();

    struct Message {
        std::string title;
        std::string text;
    };
    std::deque<Message> waiting_;
};

/// What has been completed, at the top of the screen. A toast leaves sooner when another one waits.
class CCompleteToastManager : public CToastManager {
public:
    static CCompleteToastManager* getInstance();

protected:
    RefPtr<Node> show(std::string_view title, std::string_view message) override;
    void hurry() override;
};

/// What the operators have to say, running along the top of the screen.
class CGMNoticeToastManager : public CToastManager {
public:
    static CGMNoticeToastManager* getInstance();

protected:
    RefPtr<Node> show(std::string_view title, std::string_view message) override;
};

/// A bar at the bottom that stays until it is hidden or the next message comes.
class CAlertToastManager : public CToastManager {
public:
    static CAlertToastManager* getInstance();
    void hideMessage();

protected:
    RefPtr<Node> show(std::string_view title, std::string_view message) override;
    void hurry() override { hideMessage(); }
};
