#pragma once

#include "engine/scene/Node.h"

/// A node as large as the window. Its lower left corner stands at its position; it scales and turns around its middle.
class Layer : public Node {
public:
    static RefPtr<Layer> create();
    Layer();

    /// Lets the layer take touches through the four handlers below. What lies under it hears none that it claims.
    /// With all that lies on it, it is a surface of its own: the second half of a double tap on it never reaches
    /// another.
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const;

    /// Whether it claims the touch: any, unless it says otherwise.
    virtual bool onTouchBegan(Touch&) { return true; }
    virtual void onTouchMoved(Touch&) {}
    virtual void onTouchEnded(Touch&) {}
    virtual void onTouchCancelled(Touch&) {}

protected:
    TouchListener* touchListener();

private:
    WeakPtr<TouchListener> touches_;
};

/// What the director runs: a node as large as the window that holds everything on the screen.
class Scene : public Node {
public:
    static RefPtr<Scene> create();
    Scene();
};
