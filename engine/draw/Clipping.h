#pragma once

#include "engine/scene/Node.h"

/// Shows its children only where a stencil lets them: nowhere without one.
class ClippingNode : public Node {
public:
    static RefPtr<ClippingNode> create(Node* stencil = nullptr);
    ClippingNode();
    ~ClippingNode() override;

    /// Any node; stencil and children may move and change. It stands in this node's space, unless it is also the child
    /// of another node: then it clips where it is seen there.
    void setStencil(Node* stencil);
    Node* stencil() const { return stencil_; }
    /// Only where the stencil's alpha is above this part of the full, 0 to 1. With 1, its shape alone counts.
    void setAlphaThreshold(float threshold) { alphaThreshold_ = threshold; }
    void setInverted(bool inverted) { inverted_ = inverted; }

    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    void visit(Renderer& renderer, const Transform& parent, bool moved) override;

private:
    /// The stencil if nobody else lets it live on the scene.
    Node* ownStencil() const;

    RefPtr<Node> stencil_;
    float alphaThreshold_ = 1;
    bool inverted_ = false;
};
