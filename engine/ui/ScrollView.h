#pragma once

#include "engine/scene/Node.h"

enum class ScrollDirection : uint8_t { Vertical, Horizontal, Both };

/// A window onto a larger container that a finger moves. It glides on after a fling and bounces at its ends. Children
/// land in the container, and are found and removed there.
class ScrollView : public Node {
public:
    static RefPtr<ScrollView> create(Size view, ScrollDirection direction = ScrollDirection::Vertical);
    ScrollView();
    ~ScrollView() override;
    bool initWithSize(Size view, ScrollDirection direction);

    using Node::addChild;
    void addChild(Node* child, int z, int tag) override;
    void addChild(Node* child, int z, const std::string& name) override;
    Node* childByTag(int tag) const override;
    Node* childByName(std::string_view name) const override;
    void removeChild(Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;
    /// Holds the children; may be moved by code and run actions. Its size is the inner size.
    Node* container() const { return container_; }

    /// The window's own size.
    void setContentSize(Size view) override;
    /// As given, also smaller than the view: the content then hangs from the top and does not scroll. Until it is
    /// given, it fits the children. A change keeps what is shown at the top where it is.
    Size innerSize() const;
    void setInnerSize(Size size);

    /// Where the container stands. Its y is 0 at the bottom end, and view height less container height at the top.
    Vec2 offset() const { return container_->position(); }
    /// At once, and also beyond the ends.
    void setOffset(Vec2 offset);
    void animateOffset(Vec2 offset, float seconds);
    Vec2 minOffset() const;
    Vec2 maxOffset() const;
    void jumpToStart();

    void setDirection(ScrollDirection direction) { direction_ = direction; }
    ScrollDirection direction() const { return direction_; }
    void setBounces(bool bounces) { bounces_ = bounces; }
    void setTouchEnabled(bool enabled);
    /// How far a finger may slip before the list follows it. A screen that itself tells the taps on the list from drags
    /// gives it its own measure here; buttons inside keep the usual one.
    void setTapReach(float points) { tapReach_ = points; }
    /// A drag is going on.
    bool isDragging() const { return dragging_; }
    /// Ends a glide where it is. To finish one instead, call `update` with a long time.
    void stopScrolling();

    enum class Phase : uint8_t { Began, Moved, Ended, Cancelled };
    /// Hears the touches on the view, but not those on a button inside, with their start and present place on the
    /// screen.
    void setTouchHandler(Callback<void(Phase phase, Vec2 start, Vec2 now)> handler) {
        touchHandler_ = std::move(handler);
    }

    /// False when a place on the screen lies outside of a list that the node is in, or is itself: there, the node can't
    /// be touched.
    static bool isInSight(const Node* node, Vec2 screen);

    void visit(Renderer& renderer, const Transform& parent, bool moved) override;
    void update(float seconds) override;

protected:
    /// A touch that ended without a drag and not on a button.
    virtual void tapped(Touch&) {}
    /// The container has moved, whoever moved it.
    virtual void scrolled() {}

private:
    class Container;
    static constexpr int noFinger = -1;
    /// A little more than a millimetre on a phone, as in its other apps.
    static constexpr float usualTapReach = 14;

    bool onTouchBegan(Touch& touch);
    void onTouchMoved(Touch& touch);
    void onTouchEnded(Touch& touch);
    void onTouchCancelled(Touch& touch);
    void letGo();
    void glide(float seconds);
    void resize(Size view, Size inner);
    bool scrollsAlong(ScrollDirection axis) const { return direction_ == axis || direction_ == ScrollDirection::Both; }
    Vec2 alongAxes(Vec2 way) const;
    Vec2 bounded(Vec2 offset) const;

    RefPtr<Node> container_;
    WeakPtr<TouchListener> touches_;
    Callback<void(Phase, Vec2, Vec2)> touchHandler_;
    ScrollDirection direction_ = ScrollDirection::Vertical;
    Size innerSize_{-1, -1};
    float tapReach_ = usualTapReach;
    bool bounces_ = true;
    bool dragging_ = false;

    int finger_ = noFinger;
    bool scrolls_ = false;     // the finger has moved far enough
    bool onButton_ = false;    // it came down on a button inside
    bool stopsGlide_ = false;  // it caught a gliding list
    bool gliding_ = false;
    Vec2 speed_;
    Vec2 lastOffset_;  // as this view itself has left it
};
