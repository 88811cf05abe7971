#pragma once

#include "engine/scene/Node.h"

namespace DetailLayer {

std::string attributeIcon(int attribute);

/// A newly rolled attribute drops into its slot, shines and fades. The node removes itself.
class CAttributeNode : public Node {
public:
    static RefPtr<CAttributeNode> create(Node* shakeTarget, int attribute);
    CAttributeNode(Node* shakeTarget, int attribute);
    void setFinishCallback(Callback<void()> finished) { finishCallback_ = std::move(finished); }

private:
    void sweep(Node* light) const;
    void land();

    WeakPtr<Node> shakeTarget_;
    Callback<void()> finishCallback_;
    Vec2 corner_;  // where the lights begin
    RefPtr<Node> backLight_, iconLight_;
};

}  // namespace DetailLayer
