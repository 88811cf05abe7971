#pragma once

/// What a side can still send: its cost gauge, and its room for units.
struct BattleSide {
    float maxCost = 0;
    float cost = 0;
    int populationLimit = 0;
    int population = 0;

    bool canPay(int price) const { return static_cast<float>(price) <= cost; }
    bool canEverPay(int price) const { return static_cast<float>(price) <= maxCost; }
    bool isFull() const { return population >= populationLimit; }
};
