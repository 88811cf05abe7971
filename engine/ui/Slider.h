#pragma once

#include "engine/scene/Node.h"

/// A thumb on a track that sets a value. As large as its track; a touch anywhere on it brings the thumb there.
class Slider : public Node {
public:
    /// Any of them may be missing.
    static RefPtr<Slider> create(Node* track, Node* progress, Node* thumb);
    Slider();
    ~Slider() override;
    bool initWithFaces(Node* track, Node* progress, Node* thumb);

    float value() const { return value_; }
    /// Without a call of the handler.
    void setValue(float value);
    void setRange(float smallest, float largest);
    float smallest() const { return smallest_; }
    float largest() const { return largest_; }

    /// Called while the finger moves the thumb, and once more when it lets go.
    void setHandler(Callback<void(Slider*)> changed) { changed_ = std::move(changed); }
    /// A disabled slider lets touches through.
    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }
    /// The thumb is still held.
    bool isHeld() const { return held_; }

private:
    bool onTouchBegan(Touch& touch);
    void onTouchMoved(Touch& touch);
    void letGo();
    void follow(const Touch& touch);
    void refresh();

    RefPtr<Node> track_;
    RefPtr<Node> progress_;
    RefPtr<Node> thumb_;
    Rect progressPicture_;
    WeakPtr<TouchListener> touches_;
    Callback<void(Slider*)> changed_;
    float value_ = 0;
    float smallest_ = 0;
    float largest_ = 1;
    bool enabled_ = true;
    bool held_ = false;
};
