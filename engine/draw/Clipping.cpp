/*
 * Draws a node's children through a stencil: visit has the renderer take the stencil's shape, then
 * the children inside it, then end the clipping. A stencil without a parent gets its enter, exit
 * and cleanup calls from here, since no other node would pass them on.
 */
#include "engine/draw/Clipping.h"

#include "engine/draw/Renderer.h"

ClippingNode::ClippingNode() = default;
ClippingNode::~ClippingNode() = default;

RefPtr<ClippingNode> ClippingNode::create(Node* stencil) {
    auto node = make<ClippingNode>();
    node->setStencil(stencil);
    return node;
}

Node* ClippingNode::ownStencil() const { return stencil_ && !stencil_->parent() ? stencil_.get() : nullptr; }

void ClippingNode::setStencil(Node* stencil) {
    if (stencil == stencil_) return;
    // This comes before the assignment, which may drop the last reference to the old stencil.
    if (Node* old = ownStencil()) {
        old->onExit();
        old->cleanup();
    }
    stencil_ = stencil;
    if (isRunning() && ownStencil()) stencil->onEnter();
}

void ClippingNode::onEnter() {
    Node::onEnter();
    if (Node* stencil = ownStencil()) stencil->onEnter();
}

void ClippingNode::onExit() {
    if (Node* stencil = ownStencil()) stencil->onExit();
    Node::onExit();
}

void ClippingNode::cleanup() {
    if (Node* stencil = ownStencil()) stencil->cleanup();
    Node::cleanup();
}

void ClippingNode::visit(Renderer& renderer, const Transform& parent, bool moved) {
    if (!isVisible()) return Node::visit(renderer, parent, moved);

    renderer.setGlobalZ(globalZ());
    renderer.beginStencil(alphaThreshold_, inverted_);
    if (stencil_) {
        // Where parent * localTransform() equals this node's world transform, the inverse below
        // cancels it, and just the other parent's world transform remains.
        Transform space = parent * localTransform();
        // This picture may go to a render target, where nothing stands at its place on the screen.
        if (Node* other = stencil_->parent()) space = space * worldTransform().inverse() * other->worldTransform();
        stencil_->visit(renderer, space, true);
    }
    renderer.beginStenciled();
    Node::visit(renderer, parent, moved);
    renderer.endStencil();
    renderer.setGlobalZ(0);
}
