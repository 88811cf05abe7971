#pragma once

#include "engine/scene/Node.h"

#include <optional>
#include <utility>

/// A number in picture digits on a panel with an icon at its left end. It is drawn anew only when it changes, and
/// smaller when it would reach the icon.
class PictureCounter : public Node {
public:
    /// It ends so far before the panel's right end, and the icon so far behind the left one.
    static PictureCounter* addTo(Node* panel, float margin, float iconEnd = 30);

    void show(int64_t number);
    /// "1/2"
    void show(int part, int whole);
    const std::string& text() const { return text_; }

private:
    void setText(std::string text);

    std::optional<std::pair<int64_t, int>> shown_;
    std::string text_;
    float room_ = 0;
};
