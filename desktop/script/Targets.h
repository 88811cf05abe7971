#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <string>
#include <vector>

/// What a finger could press on the screen as it is now: buttons, edit boxes and the cells of lists. Whether something
/// lies over them only a touch can tell.
class Targets {
public:
    struct Target {
        RefPtr<Node> node;
        Rect box;  // on the screen
        /// The same at every visit: "CShopLayer/BuyButton".
        std::string name;
        int order;  // of drawing
    };
    /// For what a game's screens listen for themselves: its name, or "" for all other nodes.
    using OwnTargets = std::function<std::string(const Node&)>;

    explicit Targets(const OwnTargets& own);

    const std::vector<Target>& all() const { return targets_; }
    /// Takes away one whose touch has gone elsewhere, and whatever else lies below the node that has taken it.
    void drop(const Target& target, const Node* taker);

private:
    void collect(Node& node, const std::string& screen, const OwnTargets& own);

    std::vector<Target> targets_;
    std::vector<const Node*> nodes_;  // in the order of drawing
};
