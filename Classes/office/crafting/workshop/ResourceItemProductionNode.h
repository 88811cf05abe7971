#pragma once

#include "Classes/data/records/GameTime.h"
#include "Classes/office/crafting/InputBlock.h"
#include "engine/ui/Menu.h"

#include <optional>

class ActionSprite;
class ResourceItemProductionTimer;
class TimedAction;
struct Place;

/// One of the workshop's three machines, which make crests and essences in their own time. Each opens with the age
/// after its own, and only one works at a time.
class ResourceItemProductionNode : public Node {
public:
    static constexpr int ages = 3;
    /// On the office's content layer.
    static constexpr int tagOf(int age) { return 423 + age; }
    /// None while the office shows another view.
    static ResourceItemProductionNode* ofAge(int age);
    /// Of the one that produces or waits to be emptied, or 0.
    static int busyAge();
    /// Those of the other machines turn grey; with 0, none.
    static void tintStartButtons(int busyAge);

    static RefPtr<ResourceItemProductionNode> create(int age);
    ResourceItemProductionNode();
    ~ResourceItemProductionNode() override;
    bool initWithGameAge(int age);

    /// The start button.
    void onProductionCurrentTime();
    /// The finish button: the doors open, and `onReward` follows.
    void showRewardDoorAnimation();
    /// Collects the products, which the office then shows.
    void onReward();

    void cleanup() override;

private:
    enum class State { Idle, Locked, Producing, Finished };

    void resume();
    void onProduction(const _GAME_TIME& start);
    void finishProduction();
    void setState(State state);

    // ---- Its looks (ResourceItemProductionNode.Looks.cpp)

    void drawMachine();
    void drawProductInfo();
    void drawWindow();
    void drawLamps();
    void drawWorks();
    Node* drawAnimated(Node* parent, std::string_view picture, const Place& place, TimedAction* loop, Action* stop);
    void placeDoors(float height);
    void drawBolts();
    void drawLock();

    int age_ = 0;
    int leadTime_ = 0;
    State state_ = State::Idle;
    RefPtr<Node> body_, window_, leftDoor_, rightDoor_;
    RefPtr<MenuItem> startButton_, finishButton_;
    RefPtr<ResourceItemProductionTimer> timer_;
    std::vector<RefPtr<ActionSprite>> animated_;
    std::optional<InputBlock> block_;
};
