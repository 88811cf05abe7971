#pragma once

#include "engine/text/Label.h"

#include <memory>
#include <vector>

/// How a run of text looks.
struct TextLook {
    std::string font = "";
    float size = 20;
    Color4 color = {255, 255, 255};
    int outline = 0;  // width in points
    Color4 outlineColor{0, 0, 0, 255};
    bool shadow = false;
    bool underline = false;
    Color4 underlineColor{0, 0, 0, 0};  // transparent means that of the text
};

/// Runs of text, pictures and other nodes set one after the other and wrapped like words.
class RichBlock : public Node {
public:
    /// With height 0 the block becomes as high as its content. With width 0 nothing is wrapped, and it becomes as wide.
    static RefPtr<RichBlock> create(Size box = {}, Align align = Align::Left, AlignV alignV = AlignV::Top);
    RichBlock();
    ~RichBlock() override;

    /// Line feeds in the text begin new lines. A touch on the run gives `touched` the run's text.
    void addText(std::string_view text, const TextLook& look, Callback<void(const std::string&)> touched = {});
    void addNode(Node* node);
    void clear();
    /// Sets what was added: the size is right afterwards. Before the next frame this happens by itself.
    void layOut();

    void setBox(Size box);
    void setAlign(Align align, AlignV alignV);
    /// Added to the height of each line, also less than 0.
    void setLineSpacing(float points);

    /// What the content itself takes, whatever the box.
    Size textSize() const { return textSize_; }

    void visit(Renderer& renderer, const Transform& parent, bool moved) override;

private:
    struct Element;
    struct Piece;
    struct Row;

    static void measure(Row& row, const Element& element);
    void addRow(const Row& row, Vec2 foot);
    void addPiece(Node* node, size_t element);
    const Element* touchedElement(const Touch& touch) const;

    std::vector<Element> elements_;
    std::vector<Piece> pieces_;
    Size box_;
    Size textSize_;
    Align align_ = Align::Left;
    AlignV alignV_ = AlignV::Top;
    float lineSpacing_ = 0;
    bool upToDate_ = true;
    bool touchable_ = false;
};

/// A text whose parts have looks of their own. Every tag has a closing form but the picture's:
///
///     <color=RRGGBBAA>   also with 0x before the number; six digits are opaque
///     <size=30>  <fontname="file.ttf">  <outline=2=RRGGBBAA>  <shadow>  <u>  <u=RRGGBBAA>
///     <link="address">  <img="picture.png">
///     <literal>          in here "<<" is a "<" that begins no tag
///
/// A tag that is broken or cut off is left out and never takes text with it; a "<" that begins no tag is itself.
class RichText : public RichBlock {
public:
    static RefPtr<RichText> create(std::string_view text, std::string_view font, float fontSize, Color4 color,
                                   Size box = {}, Align align = Align::Left, AlignV alignV = AlignV::Top);
    bool initWithText(std::string_view text, std::string_view font, float fontSize, Color4 color, Size box = {},
                      Align align = Align::Left, AlignV alignV = AlignV::Top);

    /// Markup that shows a text as it is, whatever it holds. All that players have typed goes through this.
    static std::string literal(std::string_view text);

    const std::string& text() const { return text_; }
    void setText(std::string_view text);

private:
    std::string text_;
    TextLook look_;
};
