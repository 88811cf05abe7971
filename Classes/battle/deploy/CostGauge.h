#pragma once

#include "engine/scene/Node.h"

class Label;
class Sprite;
struct BattleSide;

/// What the player can spend on cards, and how many of his units are on the field.
class CostGauge : public Node {
public:
    static RefPtr<CostGauge> create(int populationLimit);
    CostGauge();
    ~CostGauge() override;

    /// Only what has changed is drawn anew.
    void setCostButtons(const BattleSide& side);
    /// The population stays.
    void hideCost();

private:
    bool init(int populationLimit);
    void showCost(int cost, int maxCost);
    void showPopulation(int population, int limit);

    RefPtr<Sprite> frame_;
    RefPtr<Sprite> bar_;
    RefPtr<Sprite> glow_;
    RefPtr<Node> digits_;
    RefPtr<Label> populationLabel_;
    int cost_ = -1;
    int maxCost_ = -1;
    int population_ = -1;
};
