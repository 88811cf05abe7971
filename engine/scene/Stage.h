#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Input.h"

#include <chrono>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

class Node;

/// What the director is made of. For the engine's own use; the game talks to `Director`.

/// The running actions, in the order in which they started.
class ActionRunner {
public:
    void run(Action* action, Node* node);
    void stop(Action* action);
    void stopAll(Node* node);
    void step(float seconds);

    void addAnimated(Node* node);
    void removeAnimated(Node* node);

private:
    void end(Action* action);

    std::vector<RefPtr<Action>> actions_;
    std::vector<Node*> animated_;
};

/// A function that is called after some time, or every so often.
struct Timer : Ref {
    Timer(std::string_view name, float interval, Callback<void(float)> job)
        : key(name), seconds(interval), function(std::move(job)) {}

    std::string key;
    float seconds;
    float waited = 0;
    bool once = false;
    bool over = false;
    Callback<void(float)> function;
    Node* node = nullptr;  // whose rest it shares
    WeakRef owner;         // of a timer that never rests
    RefPtr<Ref> keptAlive;
};

class Timers {
public:
    void add(RefPtr<Timer> timer);
    /// One of an owner outside the scene.
    Timer* find(const Ref* owner, std::string_view key) const;
    void removeAll(const Ref* owner);
    void step(float seconds);

private:
    void call(Timer& timer, float seconds);

    std::vector<RefPtr<Timer>> timers_;
    std::vector<RefPtr<Timer>> ownersTimers_;
};

/// Brings touches and keys to their listeners.
class TouchDispatcher {
public:
    struct Event {
        enum class Kind : uint8_t { Began, Moved, Ended, Cancelled, Key } kind;
        int finger = 0;
        Vec2 position;
        Key key{};
    };

    void post(const Event& event) { events_.push_back(event); }
    /// So many seconds after the last delivery, whatever the time scale.
    void deliver(float seconds);
    void forget();
    void takeOver(TouchListener* by, Touch& touch);
    /// Ends the touches that a node and those below it have claimed: for what is given another use meanwhile.
    void cancelOn(const Node* node);
    bool isSwallowed(const TouchListener* listener, const Touch& touch) const;
    std::vector<Node*> touchedNodes(int finger) const;

    int blocked = 0;

private:
    struct Held {
        Touch touch;
        std::vector<RefPtr<TouchListener>> claimers;
        WeakPtr<TouchListener> swallower;
        std::vector<RefPtr<AllTouchesListener>> hearers;  // while nobody has swallowed it
        std::vector<RefPtr<TouchListener>> audience;      // who listened when it began
        WeakPtr<Node> surface;                            // what it began on: a pop-up, a screen
        /// The delivery in which another finger has last let go of a button meanwhile.
        std::optional<int> overtaken;
    };

    /// The last touch that was lifted.
    struct Tap {
        Vec2 place;
        WeakPtr<Node> surface;
        float age = 0;
    };

    void begin(const Event& event);
    bool isSecondHalf(const Event& event) const;
    void follow(const Event& event);
    /// The end of a touch that somebody has swallowed.
    void release(const Event& event, const Held& held);
    void tellHearers(const Event& event, Held& held);

    std::vector<Event> events_;
    std::unordered_map<int, Held> held_;
    std::optional<Tap> lastTap_;
    int deliveries_ = 0;
};

/// The scenes and their changes.
class Stage {
public:
    Node* top() const { return scenes_.empty() ? nullptr : scenes_.back().get(); }
    /// The scene that has entered: what is on the screen.
    Node* shown() const { return shown_; }
    /// Made when it is first asked for.
    Node* topNode();

    void replace(Node* scene, Transition transition);
    void push(Node* scene);
    void pop();
    void popToRoot();

    void changeScenes(float seconds);
    void draw(Renderer& renderer);
    void clear();

private:
    void discard(RefPtr<Node> scene);
    void cleanUp(const std::vector<RefPtr<Node>>& discarded);
    void finishTransition();

    std::vector<RefPtr<Node>> scenes_;
    std::vector<RefPtr<Node>> discarded_;
    RefPtr<Node> shown_;
    RefPtr<Node> leaving_;
    RefPtr<Node> topNode_;
    Transition next_;
    Transition transition_;
    float transitionTime_ = 0;
};

/// Everything together.
struct Engine {
    static Engine& get();

    Stage stage;
    ActionRunner actions;
    Timers timers;
    TouchDispatcher touches;

    std::recursive_timed_mutex frame;  // held while one runs, and for good once the process ends
    std::mutex jobsMutex;
    std::condition_variable jobsArrived;
    std::vector<std::function<void()>> jobs;
    std::function<void()> draw;
    std::chrono::steady_clock::time_point frameStart;
    float timeScale = 1;
    bool framesStopped = false;
    bool ended = false;

    void runJobs();
};
