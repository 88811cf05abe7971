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
    virtual void showMessage(std::string_view title, std::string_view message) = 0;
    bool isShowing() const { return showing_; }

protected:
    CToastManager();
    ~CToastManager() override;

    /// False when the message has to wait.
    bool begin(std::string_view title, std::string_view message);
    /// The steps end with the toast's way out; then comes the next message.
    void play(Node* toast, std::vector<RefPtr<Action>> steps);

    RefPtr<TimedAction> running_;

private:
    void popMessage();

    struct Message {
        std::string title;
        std::string text;
    };
    std::deque<Message> waiting_;
    bool showing_ = false;
};

/// What has been completed, at the top of the screen. A toast leaves sooner when another one waits.
class CCompleteToastManager : public CToastManager {
public:
    static CCompleteToastManager* getInstance();
    void showMessage(std::string_view title, std::string_view message) override;
};

/// What the operators have to say, running along the top of the screen.
class CGMNoticeToastManager : public CToastManager {
public:
    static CGMNoticeToastManager* getInstance();
    void showMessage(std::string_view title, std::string_view message) override;
};

/// A bar at the bottom that stays until it is hidden or the next message comes.
class CAlertToastManager : public CToastManager {
public:
    static CAlertToastManager* getInstance();
    void showMessage(std::string_view title, std::string_view message) override;
    void hideMessage();

private:
    WeakPtr<Node> bar_;
};
