#pragma once

#include "engine/ui/Menu.h"

#include <optional>

class CHeroData;
class Label;
struct ButtonPlace;

/// A gauge of points that refill with time, and the button that buys more. The game state knows every one on the
/// screen. It shows no numbers while the player has no hero.
class ActingButtonItem : public MenuItemSprite {
public:
    enum class UiType : int {
        Acting = 0,
        ActingSmall = 1,  // without a gauge, and nothing to press
        AttackAct = 2,
        Defence = 3,
        TimeCrevice = 4,
    };
    enum class Tint { None, Brown };

    /// In a menu of its own, like every button. It starts with the next frame.
    static ActingButtonItem* createWithParentNode(Node* parent, int heroId, UiType type, Function function,
                                                  const ButtonPlace& place, Tint tint = Tint::None);
    ActingButtonItem();
    ~ActingButtonItem() override;
    virtual bool initWithType(int heroId, UiType type, Function function, Tint tint);

    UiType uiType = UiType::Acting;
    /// -1 is the current hero.
    void setHeroId(int heroId);
    void drawActingInfo();
    /// Draws the points, and follows them until they are full.
    void onTimer();
    void offTimer();

private:
    struct Points;

    void drawGauge(Tint tint);
    void drawIcon();
    void drawCountdown();
    const CHeroData* hero() const;
    Points points() const;
    void updateTimer();

    std::optional<int> heroId_;  // his card may be replaced by the server's, or go with a restart
    RefPtr<Node> labelHolder_;   // of the caption and the countdown
    RefPtr<Label> countdown_;
    int shownCount_ = 0;
    int shownSeconds_ = -1;
};
