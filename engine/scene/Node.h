#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"
#include "engine/data/Value.h"
#include "engine/scene/Input.h"

#include <climits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Action;
class Renderer;
struct TouchListeners;

/// A thing on the screen, or a group of them: it has a place in its parent, children, actions and timers.
///
///     auto star = Sprite::create("title_star_icon.png");
///     star->setPosition({640, 360});
///     scene->addChild(star, 3);
///     star->run(act::sequence({act::fadeOut(0.5f), act::removeSelf()}));
class Node : public Ref {
public:
    static constexpr int noTag = -1;

    static RefPtr<Node> create();
    Node();
    ~Node() override;

    // ---- Tree

    /// A node that has a parent already is refused with a line in the log. Subclasses may override these two; all
    /// other forms end in one of them.
    virtual void addChild(Node* child, int z, int tag);
    virtual void addChild(Node* child, int z, const std::string& name);
    void addChild(Node* child);
    void addChild(Node* child, int z);

    Node* parent() const { return parent_; }
    /// In drawing order: by z, then by order of adding. A snapshot, so whoever walks it may change the tree.
    std::vector<RefPtr<Node>> children() const { return inOrder(); }
    /// Direct children, the first that matches, or none.
    virtual Node* childByTag(int tag) const;
    virtual Node* childByName(std::string_view name) const;
    std::vector<Node*> childrenWithTag(int tag) const;
    /// The same with a checked cast: `slot->child<Sprite>(3)`.
    template <class T>
    T* child(int tag) const {
        return dynamic_cast<T*>(childByTag(tag));
    }
    template <class T>
    T* child(std::string_view name) const {
        return dynamic_cast<T*>(childByName(name));
    }
    /// The first node of that name anywhere below: for layouts, whose parts may lie in containers.
    Node* findBelow(std::string_view name) const;
    template <class T>
    T* findBelow(std::string_view name) const {
        return dynamic_cast<T*>(findBelow(name));
    }
    /// Calls a function for this node and everything below it, parents first, on a snapshot of the tree.
    void forEach(const std::function<void(Node&)>& function);

    /// Removal with clean-up ends the actions, timers and listeners of the whole subtree; without it, the node can
    /// go on under another parent. A subclass may delay its own removal.
    virtual void removeFromParentAndCleanup(bool cleanup);
    virtual void removeFromParent() { removeFromParentAndCleanup(true); }
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);

    int zOrder() const { return z_; }
    void setZOrder(int z);
    /// In front of all siblings of the same z.
    void bringToFront();
    /// Beats every z in drawing and touch order. Not handed down to children.
    float globalZ() const { return globalZ_; }
    void setGlobalZ(float z) { globalZ_ = z; }

    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    const std::string& name() const;
    void setName(std::string_view name);

    // ---- Place

    Vec2 position() const { return position_; }
    virtual void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }

    /// The point of the node that stands at its position and that it scales and turns around: (0, 0) is the lower
    /// left corner, (1, 1) the upper right one.
    Vec2 anchor() const { return anchor_; }
    virtual void setAnchor(Vec2 anchor);
    /// For layers: the lower left corner stands at the position whatever the anchor, which still is the middle of
    /// scaling and turning.
    void setCornerAtPosition(bool corner);

    Vec2 scale() const { return scale_; }
    virtual void setScale(float x, float y);
    void setScale(float both) { setScale(both, both); }

    /// Degrees, clockwise.
    float rotation() const { return rotation_; }
    virtual void setRotation(float degrees);
    /// Degrees about the horizontal and the vertical axis: (0, 180) shows the node mirrored, (0, 90) edge on.
    Vec2 turn() const { return turn_; }
    void setTurn(Vec2 degrees);
    /// Degrees by which the vertical and the horizontal axis turn by themselves: (0, 180) mirrors left to right.
    Vec2 skew() const { return skew_; }
    void setSkew(Vec2 degrees);

    /// Unscaled.
    virtual Size contentSize() const { return size_; }
    virtual void setContentSize(Size size);
    float width() const { return contentSize().width; }
    float height() const { return contentSize().height; }

    /// Around the node, in its parent's space.
    virtual Rect boundingBox() const;
    /// Around the node, on the screen.
    Rect worldBox() const;

    /// From the node's own space to its parent's, and to the screen. Right at any time, not only after a frame.
    Transform localTransform() const {
        return plain_ && anchor_ == Vec2{} ? Transform{1, 0, 0, 1, position_.x, position_.y} : placedTransform();
    }
    Transform worldTransform() const;
    Vec2 toWorld(Vec2 point) const { return worldTransform().apply(point); }
    Vec2 fromWorld(Vec2 point) const { return worldTransform().inverse().apply(point); }
    /// True when a point of the screen lies on the node's own rectangle, or on another one in its points.
    bool containsWorld(Vec2 point) const { return containsWorld(point, {{}, contentSize()}); }
    bool containsWorld(Vec2 point, const Rect& area) const;

    // ---- Look

    /// A hidden node hides everything below it; its actions and timers run on.
    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible);
    bool isVisibleWithParents() const;

    uint8_t opacity() const { return opacity_; }
    virtual void setOpacity(uint8_t opacity);
    Color3 color() const { return color_; }
    virtual void setColor(Color3 color);
    /// What is seen: its own value times what the parents pass on.
    uint8_t displayedOpacity() const { return displayedOpacity_; }
    Color3 displayedColor() const { return displayedColor_; }
    /// Opacity and colour stay with the node unless it is told to pass them on.
    void setPassesOpacity(bool passes);
    void setPassesColor(bool passes);
    bool passesOpacity() const { return passesOpacity_; }
    bool passesColor() const { return passesColor_; }

    // ---- Actions

    /// Runs an action from the next action step on, beside those that run already. Actions rest while the node is
    /// not on the running scene or is paused. An action that runs on another node is copied; the answer is the one
    /// that runs here.
    Action* run(Action* action);
    void stopAction(Action* action);
    void stopActionsByTag(int tag);
    void stopAllActions();
    Action* actionByTag(int tag) const;
    bool isActing() const;

    // ---- Timers, which rest like actions; see `Director` for those that never do

    /// Seconds 0 means every frame. Scheduling what is scheduled already changes nothing but its interval.
    void schedule(std::string_view key, float seconds, Callback<void(float)> function);
    void scheduleOnce(std::string_view key, float seconds, Callback<void(float)> function);
    /// The same with a lambda that works on this node.
    template <CalledWith<float> F>
    void schedule(std::string_view key, float seconds, F function) {
        schedule(key, seconds, {this, std::move(function)});
    }
    template <CalledWith<float> F>
    void scheduleOnce(std::string_view key, float seconds, F function) {
        scheduleOnce(key, seconds, {this, std::move(function)});
    }
    bool isScheduled(std::string_view key) const;
    void unschedule(std::string_view key);
    void unscheduleAll();
    /// Calls `update` every frame, as a timer with the key "update".
    void scheduleUpdate();
    void unscheduleUpdate();

    /// Puts actions, timers and listeners to rest, of this node or of everything below it too.
    void pause();
    void resume();
    void pauseAll();
    void resumeAll();
    bool isPaused() const { return rest_ & Paused; }

    // ---- Input, which ends with clean-up

    TouchListener* addTouchListener();
    AllTouchesListener* addAllTouchesListener();
    void removeTouchListener(Ref* listener);
    /// Every listener of the scene on top hears a released key, the topmost node first, the scene last.
    void setKeyListener(Callback<void(Key)> listener);

    // ---- Things to carry along

    Ref* userObject() const;
    void setUserObject(Ref* object);
    /// Owns something for as long as this node exists.
    void keep(Ref* object);

    // ---- Life on the scene

    /// On the running scene: false before it enters and while another scene covers it.
    bool isRunning() const { return running_; }
    void setOnEnter(Callback<void()> function);
    void setOnExit(Callback<void()> function);

    /// Hooks. An override calls the base first; the base enters and leaves the children.
    virtual void onEnter();
    /// Right after `onEnter`, or at the end of the transition that brings the scene.
    virtual void onEntranceFinished();
    virtual void onExit();
    /// At removal with clean-up, and at the latest before the end: undo effects on the outside here.
    virtual void cleanup();
    virtual void update(float seconds);

    /// Draws this node and everything below it. `parent` leads to the screen; `moved` says that it differs from the
    /// last time.
    virtual void visit(Renderer& renderer, const Transform& parent, bool moved);
    /// Draws only this node.
    virtual void draw(Renderer& renderer, const Transform& world);

protected:
    void aboutToBeDestroyed() override;

    /// A displayed colour or opacity has changed.
    virtual void displayedLookChanged() {}
    /// For classes that are made to be touched, like buttons: this one stays through removal with clean-up.
    TouchListener* addOwnTouchListener();
    /// Joins the action step: `animate` is called every frame while the node is neither paused nor at rest.
    void setAnimated(bool animated);
    virtual void animate(float seconds);

private:
    friend class ActionRunner;
    friend class Timers;
    friend class TouchDispatcher;
    friend struct TouchListeners;
    friend class Stage;
    struct Extras;

    /// Why a node's actions, timers and touches are at rest.
    enum Rest : uint8_t { OffScene = 1, Paused = 2, Leaving = 4 };

    Extras& extras();
    void adopt(Node* child, int z);
    void letGo(Node* child, bool cleanup);
    void endActivity();
    const std::vector<RefPtr<Node>>& inOrder() const;
    void sortChildren() const;
    void drawSelf(Renderer& renderer);
    Transform placedTransform() const;
    void changeTransform() { localDirty_ = worldDirty_ = true; }
    void refreshLook();
    void refreshChildrenLook();
    void setRest(Rest reason, bool rests);
    bool acts() const { return rest_ == 0; }

    // What every frame touches comes first.
    Vec2 position_;
    Vec2 anchor_;
    bool worldDirty_ = true;
    mutable bool localDirty_ = false;
    bool visible_ = true;
    uint8_t rest_ = OffScene;
    bool plain_ = true;  // neither scaled, turned nor skewed
    bool cornerAtPosition_ = false;
    bool running_ = false;
    bool entranceFinished_ = false;
    mutable bool unsorted_ = false;
    int z_ = 0;
    float globalZ_ = 0;
    mutable std::vector<RefPtr<Node>> children_;
    Transform world_;

    mutable Transform local_;  // of a node that isn't plain
    Node* parent_ = nullptr;
    Action* firstAction_ = nullptr;
    int tag_ = noTag;
    Vec2 scale_{1, 1};
    Size size_;
    float rotation_ = 0;
    Vec2 turn_;
    Vec2 skew_;
    uint8_t opacity_ = 255;
    uint8_t displayedOpacity_ = 255;
    Color3 color_;
    Color3 displayedColor_;
    bool passesOpacity_ = false;
    bool passesColor_ = false;
    bool clean_ = false;
    std::unique_ptr<Extras> extras_;
};
