#pragma once

#include "engine/scene/Node.h"

#include <vector>

/// A light that sweeps over the occupied places of the summon order, one after the other, again and again.
class SummonLights : public Node {
public:
    /// The spark travels between neighbours; to the second row it lies as `turnedSpark` does.
    SummonLights(const std::vector<Node*>& buttons, Node* spark, const Node* turnedSpark);

    /// From the first of these places on, which ascend.
    void restart(std::vector<int> occupied);

private:
    void sweep(size_t turn);
    void sendSpark(int place);

    struct Place {
        RefPtr<Node> button, clip, light;
    };
    std::vector<Place> places_;
    std::vector<int> lightPositions_;
    RefPtr<Node> spark_;
    float turnToSecondRow_;
};
