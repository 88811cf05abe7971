#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <string_view>
#include <vector>

class FontFace;
namespace Lines {
enum class Break : uint8_t;
}

enum class Align : uint8_t { Left, Center, Right };
enum class AlignV : uint8_t { Top, Center, Bottom };

/// How much of the free space lies before the text: nothing, half or all of it.
constexpr float spaceBefore(Align align) { return static_cast<float>(align) / 2; }
constexpr float spaceBefore(AlignV align) { return static_cast<float>(align) / 2; }

/// A text on the screen. Its size is right directly after every change, also without a graphics context; changing the
/// text costs no texture, since glyphs come from shared atlases.
class Label : public Node {
public:
    /// `font` is a file of the search path; empty or unknown means the system font. A box of size 0 is free on that
    /// side: the text then takes what it needs.
    static RefPtr<Label> create(std::string_view text, std::string_view font, float fontSize, Size box = {},
                                Align align = Align::Left, AlignV alignV = AlignV::Top);
    Label();
    ~Label() override;
    bool initWithText(std::string_view text, std::string_view font, float fontSize, Size box = {},
                      Align align = Align::Left, AlignV alignV = AlignV::Top);

    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    void setFont(std::string_view font, float fontSize);
    void setFontSize(float fontSize);
    const std::string& font() const { return fontName_; }
    float fontSize() const { return fontSize_; }

    // ---- Lines

    void setAlign(Align align, AlignV alignV);
    Align align() const { return align_; }
    AlignV alignV() const { return alignV_; }
    /// The area the text is wrapped and aligned in; 0 is free.
    void setBox(Size box);
    Size box() const { return box_; }
    /// Wraps at this width but stays as narrow as the text; 0 is no limit.
    void setMaxWidth(float width);
    float maxWidth() const { return maxWidth_; }
    /// Breaks lines anywhere, for texts without spaces.
    void setBreaksAnywhere(bool anywhere);
    /// One point smaller until the text fits its box, down to a third of the size asked for. Long words break if that
    /// keeps it above two thirds.
    void setShrinksToFit(bool shrinks);
    /// Added between letters, mostly negative.
    void setLetterSpacing(float points);
    float letterSpacing() const { return letterSpacing_; }
    /// From line to line; 0 is the font's own.
    void setLineHeight(float points);
    float lineHeight() const;
    /// Added to the line height.
    void setLineSpacing(float points);
    int lineCount() const;
    /// What the lines take, in the label's own space: less than its box, or more when they stick out.
    Rect textBox() const;

    // ---- Look

    /// Apart from the node's colour and opacity: both multiply.
    void setTextColor(Color4 color);
    Color4 textColor() const { return textColor_; }
    void setOutline(Color4 color, int width);
    void setShadow(Color4 color, Vec2 offset);
    void setGlow(Color4 color);
    void clearEffects();

    // ---- Fitting, never enlarging

    void shrinkToWidth(float width);

    Size contentSize() const override;
    void setContentSize(Size size) override { setBox(size); }
    void draw(Renderer& renderer, const Transform& world) override;

private:
    struct Layout;

    void changed();
    Layout& layout() const;
    Layout setLines(float fontSize, Lines::Break breaks) const;
    void placeGlyphs(Layout& layout) const;
    void drawGlyphs(Layout& layout, float scale) const;

    std::string text_;
    std::string fontName_;
    FontFace* face_;
    float fontSize_ = 0;
    Size box_;
    float maxWidth_ = 0;
    float letterSpacing_ = 0;
    float lineHeight_ = 0;
    float lineSpacing_ = 0;
    Align align_ = Align::Left;
    AlignV alignV_ = AlignV::Top;
    bool breaksAnywhere_ = false;
    bool shrinks_ = false;
    Color4 textColor_;
    Color4 outlineColor_;
    Color4 shadowColor_{0, 0, 0, 0};
    Color4 glowColor_{0, 0, 0, 0};
    int outlineWidth_ = 0;
    Vec2 shadowOffset_;
    mutable std::unique_ptr<Layout> layout_;
    Transform drawnAt_;
    bool drawn_ = false;
};
