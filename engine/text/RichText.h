#pragma once

#include "engine/text/Label.h"

#include <memory>
#include <vector>

/// A text whose parts have colours and sizes of their own: `<color=RRGGBBAA>`, `<size=30>` and their closing tags.
/// Broken or cut tags are left out; they never lose the text around them.
class RichText : public Node {
public:
    /// With height 0 the text is wrapped at the width and the node becomes as high as it needs. With width 0 as well it
    /// is one line.
    static RefPtr<RichText> create(std::string_view text, std::string_view font, float fontSize, Color4 color,
                                   Size box = {}, Align align = Align::Left, AlignV alignV = AlignV::Top);
    RichText();
    ~RichText() override;
    bool initWithText(std::string_view text, std::string_view font, float fontSize, Color4 color, Size box = {},
                      Align align = Align::Left, AlignV alignV = AlignV::Top);

    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    void setLineSpacing(float points);
    /// What the text itself takes, whatever the box.
    Size textSize() const;

private:
    void layOut();

    std::string text_;
    std::string font_;
    float fontSize_ = 0;
    Color4 color_;
    Size box_;
    Align align_ = Align::Left;
    AlignV alignV_ = AlignV::Top;
    float lineSpacing_ = 0;
    Size textSize_;
};

/// Runs of text, pictures and other nodes set one after the other and wrapped like words.
class RichBlock : public Node {
public:
    static RefPtr<RichBlock> create(float width);
    RichBlock();
    ~RichBlock() override;

    /// A touch on the run gives `touched` the run's text.
    void addText(std::string_view text, std::string_view font, float fontSize, Color4 color,
                 Callback<void(const std::string&)> touched = {});
    void addNode(Node* node);
    void addLineBreak();
    void clear();
    void setWidth(float width);
    void setLineSpacing(float points);
    /// Sets everything anew; `contentSize` is right afterwards. Each change is followed by one before the next frame.
    void layOut();

private:
    struct Element;

    std::vector<Element> elements_;
    float width_ = 0;
    float lineSpacing_ = 0;
};
