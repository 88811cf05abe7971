#pragma once

#include "engine/scene/Node.h"

/// A thumb on a track that sets a value.
class Slider : public Node {
public:
    static RefPtr<Slider> create(Node* track, Node* progress, Node* thumb);
    Slider();
    ~Slider() override;
    bool initWithFaces(Node* track, Node* progress, Node* thumb);

    float value() const { return value_; }
    void setValue(float value);
    void setRange(float smallest, float largest);
    float smallest() const { return smallest_; }
    float largest() const { return largest_; }

    void setHandler(Callback<void(Slider*)> changed) { changed_ = std::move(changed); }
    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled);
    /// The thumb is still held.
    bool isHeld() const { return held_; }

private:
    void follow(const Touch& touch);
    void refresh();

    RefPtr<Node> track_;
    RefPtr<Node> progress_;
    RefPtr<Node> thumb_;
    Callback<void(Slider*)> changed_;
    float value_ = 0;
    float smallest_ = 0;
    float largest_ = 1;
    bool enabled_ = true;
    bool held_ = false;
};
