#pragma once

#include "Classes/battle/BattlePart.h"

#include <vector>

class CBattleUnit;
class Node;

/// Others are picked up and do nothing.
enum class DropKind : int { SmallHeal = 3, SmallFever = 4, LargeHeal = 5, LargeFever = 6 };

/// One that flies to the hero.
struct CItemDat {
    DropKind kind{};
    int speed = 1;
    WeakPtr<Node> sprite{};
};

/// Potions that lie on the field until the player's hero comes near.
class DropItems : public BattlePart {
public:
    using BattlePart::BattlePart;

    /// A picture on the field, whose tag is its kind. It lies there for ten seconds.
    void onDropItem(Node* item);
    /// Takes away those that lie.
    void clear();

    // ---- Every played frame

    void doCollisionItem();
    void doMoveGetItem(CBattleUnit& hero);

private:
    void pickUp(Node& item);
    void use(DropKind kind, CBattleUnit& hero);

    std::vector<WeakPtr<Node>> lying_;
    std::vector<CItemDat> items_;
};
