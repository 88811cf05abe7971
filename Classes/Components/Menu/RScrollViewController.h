#pragma once

#include "Classes/Components/Menu/RScrollViewControllerDelegate.h"
#include "Classes/Components/Menu/RScrollViewItem.h"
#include "engine/scene/Actions.h"

#include <vector>

enum class RScrollViewControllerDirection : int { Both = 0, Vertical = 1, Horizontal = 2 };

/// Lets the player drag and fling a large layer, like the map of the stages. It clips nothing, but hides the items
/// that are out of sight. Whoever makes it holds it, and adds its scroll view to his screen.
///
/// The container moves between view size less content size, where the content's top and right edges show, and (0, 0).
class RScrollViewController : public Ref {
public:
    static RefPtr<RScrollViewController> create();
    RScrollViewController();

    Layer* getScrollView() const { return scrollView_; }
    /// Ends all that moves or listens. The scroll view stays with its parent.
    void destroyController();
    /// Ends a glide and a press that is still to come.
    void unscheduleAll();

    // ---- Setting up

    void setScrollViewSize(Size size);
    void setScrollViewContentSize(Size size);
    Size getScrollViewContentSize() const { return contentSize_; }
    /// Where it takes touches, on the screen. With the empty rectangle that is the view.
    void setScrollViewTouchRect(const Rect& rect) { touchRect_ = rect; }
    void setScrollDirection(RScrollViewControllerDirection direction) { direction_ = direction; }
    void setScrollBounces(bool bounces) { bounces_ = bounces; }
    /// Disabled, it still swallows touches and tells its delegate.
    void setScrollEnabled(bool enabled) { scrollEnabled_ = enabled; }
    /// Off, it lets touches through.
    void setScrollTouchEvent(bool on);
    void setScrollViewControllerDelegate(RScrollViewControllerDelegate* delegate) { delegate_ = delegate; }

    // ---- What scrolls

    /// Behind the items, in place of the one before; none takes it away with its offset.
    void setScrollViewBackgroundLayer(Node* background);
    void setScrollViewBackgroundOffset(Vec2 offset);
    Vec2 getScrollViewBackgroundOffset() const;
    void setScrollViewContentOffset(Vec2 offset) { content_->setPosition(offset); }
    Vec2 getScrollViewContentOffset() const { return content_->position(); }

    using Items = std::vector<RefPtr<RScrollViewItem>>;
    void addScrollViewItem(RScrollViewItem* item);
    void addScrollViewItemVector(const Items& items);
    void removeScrollViewItem(RScrollViewItem* item);
    void removeAllScrollViewItem();
    const Items& getScrollViewItemVector() const { return items_; }
    /// Shows the items in sight and hides the others.
    void refreshItemVisible();

    // ---- Scrolling by code, also beyond the limits

    Vec2 containerPosition() const { return container_->position(); }
    /// Along the axes that scroll; the delegate hears of it.
    void setContainerPosition(Vec2 position);

    enum class Motion { AtOnce, Animated };
    /// Only an animated scroll has an end to tell of.
    void scrollBy(Vec2 offset, Motion motion, Callback<void()> completion = {});
    void scrollTo(Vec2 point, Motion motion, Callback<void()> completion = {});
    void scrollToTop(Motion motion, Callback<void()> completion = {});
    void scrollToBottom(Motion motion, Callback<void()> completion = {});
    void scrollToLeft(Motion motion, Callback<void()> completion = {});
    void scrollToRight(Motion motion, Callback<void()> completion = {});
    /// Ends the bouncing glide that runs, or else the next one.
    void stopScrolling() { stopRequested_ = true; }

    bool isScrollViewOverTheTop() const { return containerPosition().y < lowest_.y; }
    bool isScrollViewOverTheBottom() const { return containerPosition().y > 0; }

private:
    bool onTouchBegan(Touch& touch);
    void onTouchMoved(Touch& touch);
    void onTouchEnded(Touch& touch);
    void onTouchCancelled(Touch& touch);
    RScrollViewItem* getItemForTouch(const Touch& touch) const;
    void pressItem();
    void withdrawPress(Vec2 finger);
    void drag(Vec2 way);
    void release(Vec2 finger);

    void glideWithBounce();
    void glideWithoutBounce();
    Vec2 takeGlideStep();
    void finishGlideStep(Vec2 next);
    void scroll(Vec2 point, Ease ease, Motion motion, Callback<void()> completion);

    void calcScrollingLimitPosition();
    Vec2 withinLimits(Vec2 position) const;
    /// With 0 for the axis that doesn't scroll.
    Vec2 alongAxes(Vec2 way) const;
    void tell(void (RScrollViewControllerDelegate::*news)(Vec2), Vec2 point) const;

    RefPtr<Layer> scrollView_ = Layer::create();
    RefPtr<Layer> container_ = Layer::create();
    RefPtr<Layer> content_ = Layer::create();
    RefPtr<Layer> backgroundHolder_;
    Items items_;
    WeakPtr<TouchListener> touches_;
    WeakPtr<RScrollViewControllerDelegate> delegate_;

    Size viewSize_;
    Size contentSize_;
    Rect touchRect_;
    Vec2 lowest_;  // of the container's positions; the highest is (0, 0)
    RScrollViewControllerDirection direction_ = RScrollViewControllerDirection::Both;
    bool scrollEnabled_ = true;
    bool bounces_ = true;

    int finger_ = 0;  // of several, the one that came last
    WeakPtr<RScrollViewItem> touchedItem_;
    Vec2 touchStart_;
    bool itemPressed_ = false;
    bool dragging_ = false;
    bool overScrolled_ = false;  // by the last step of a drag

    Vec2 overScroll_;
    Vec2 velocity_;  // ten times the next frame's step
    bool settledX_ = false;
    bool settledY_ = false;
    bool stopRequested_ = false;
};
