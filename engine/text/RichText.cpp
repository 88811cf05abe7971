/*
 * Arranges runs of text and other nodes in wrapped lines of child nodes, and reads a small markup
 * into such runs. Adding only collects elements; a layout flattens them into one list of measured
 * characters, has it divided into lines, and makes one child for each stretch of an element on a
 * line. The pieces record these children with the index of their element, which is how a touch
 * finds its run and how the next layout removes what the last one made. The markup reader goes
 * through the text once, keeps a current look that tags change, and hands each stretch between
 * tags to the block.
 */
#include "engine/text/RichText.h"

#include "engine/base/Log.h"
#include "engine/data/Utf.h"
#include "engine/draw/Shapes.h"
#include "engine/text/FontFace.h"
#include "engine/text/Lines.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

// ---- RichBlock

struct RichBlock::Element {
    std::string text;
    TextLook look;
    Callback<void(const std::string&)> touched;
    RefPtr<Node> node;  // in place of a text
};

/// What an element has become on one line.
struct RichBlock::Piece {
    RefPtr<Node> node;
    size_t element;
};

// The spans point into vectors local to layOut(), so a row must not outlive that call.
struct RichBlock::Row {
    std::span<const Lines::Item> items;
    std::span<const size_t> elements;  // of each item
    float width = 0;
    // From the foot of the letters.
    float above = 0;
    float below = 0;

    float height() const { return above + below; }
};

RefPtr<RichBlock> RichBlock::create(Size box, Align align, AlignV alignV) {
    auto block = make<RichBlock>();
    block->setBox(box);
    block->setAlign(align, alignV);
    return block;
}

RichBlock::RichBlock() {
    setAnchor({0.5f, 0.5f});
    setPassesOpacity(true);
    setPassesColor(true);
}

RichBlock::~RichBlock() = default;

void RichBlock::addText(std::string_view text, const TextLook& look, Callback<void(const std::string&)> touched) {
    // One listener serves all runs and is added with the first that can be touched. It stays after
    // clear(), when touchedElement() simply finds nothing.
    if (touched && !touchable_) {
        touchable_ = true;
        TouchListener* touches = addOwnTouchListener();
        touches->swallows = true;
        touches->began = {this, [this](Touch& touch) { return touchedElement(touch) != nullptr; }};
        // The element is looked up again instead of being kept from the start of the touch, since
        // elements_ may have been refilled or moved in between.
        touches->ended = {this, [this](Touch& touch) {
                              // A copy, as the function may fill the block anew.
                              if (const Element* element = touchedElement(touch))
                                  element->touched(std::string(element->text));
                          }};
    }
    elements_.push_back({std::string(text), look, std::move(touched), nullptr});
    float& size = elements_.back().look.size;
    // The element's own copy is limited, so measuring and the label later use the same size.
    size = std::clamp(size, 0.0f, FontFace::largestSize);
    upToDate_ = false;
}

void RichBlock::addNode(Node* node) {
    if (!node) return;
    elements_.push_back({{}, {}, {}, node});
    upToDate_ = false;
}

void RichBlock::clear() {
    // Pieces go before elements: layOut() reads elements_ through the index in each piece, which
    // would point past the end of an emptied list.
    for (const Piece& piece : pieces_) removeChild(piece.node);
    pieces_.clear();
    elements_.clear();
    layOut();
}

void RichBlock::setBox(Size box) {
    box_ = box;
    layOut();
}

void RichBlock::setAlign(Align align, AlignV alignV) {
    align_ = align;
    alignV_ = alignV;
    layOut();
}

void RichBlock::setLineSpacing(float points) {
    lineSpacing_ = points;
    layOut();
}

const RichBlock::Element* RichBlock::touchedElement(const Touch& touch) const {
    if (!ScrollView::isInSight(this, touch.position())) return nullptr;
    // An underline is a piece with the same index as its text, so a touch on it counts for the run
    // too.
    for (const Piece& piece : pieces_) {
        const Element& element = elements_[piece.element];
        if (element.touched && piece.node->containsWorld(touch.position())) return &element;
    }
    return nullptr;
}

void RichBlock::visit(Renderer& renderer, const Transform& parent, bool moved) {
    // Adding only marks the block as out of date, so many runs added in one frame cost one layout
    // here.
    if (!upToDate_) layOut();
    Node::visit(renderer, parent, moved);
}

void RichBlock::layOut() {
    upToDate_ = true;
    for (const Piece& piece : pieces_) {
        // Labels and underlines are made anew below, while a node that was added is only taken out
        // and put back by addRow(). removeChild() is told which of the two it is.
        bool madeHere = !elements_[piece.element].node;
        removeChild(piece.node, madeHere);
    }
    pieces_.clear();

    std::vector<Lines::Item> items;
    std::vector<size_t> elementOf;
    for (size_t i = 0; i < elements_.size(); ++i) {
        const auto& [text, look, touched, node] = elements_[i];
        if (node)
            items.push_back({Lines::object, node->boundingBox().width});
        else
            Lines::append(items, text, FontFace::named(look.font), look.size);
        // Gives the items just added the index i, so elementOf runs parallel to items: three
        // characters and then a picture give 0, 0, 0, 1. An element without items leaves no trace.
        elementOf.resize(items.size(), i);
    }

    std::vector<Row> rows;
    textSize_ = {};
    // Lines::set() answers one line even for no items, and that line would have no element to take
    // its height from.
    if (!items.empty())
        for (const Lines::Line& line : Lines::set(items, box_.width, Lines::Break::LongWords)) {
            // An empty line starts at its line feed, or one past the last item when the text ends
            // with a feed. The index is therefore limited below to the last item, that final feed.
            Row& row = rows.emplace_back();
            row.items = std::span(items).subspan(line.first, line.count);
            row.elements = std::span(elementOf).subspan(line.first, line.count);
            row.width = line.width;
            // An empty line is as high as the text around it.
            if (row.elements.empty())
                measure(row, elements_[elementOf[std::min(line.first, items.size() - 1)]]);
            else
                for (size_t i = 0; i < row.elements.size(); ++i)
                    if (i == 0 || row.elements[i] != row.elements[i - 1]) measure(row, elements_[row.elements[i]]);
            textSize_.width = std::max(textSize_.width, row.width);
            // Spacing lies between rows, so the first adds none: three rows of 24 with a spacing
            // of 4 make 80.
            textSize_.height += row.height() + (rows.size() > 1 ? lineSpacing_ : 0);
        }

    Size size{box_.width > 0 ? box_.width : textSize_.width, box_.height > 0 ? box_.height : textSize_.height};
    setContentSize(size);
    // y grows upwards, and top is the upper edge of the next row. With a height of 100, content of
    // 60 and a share of 0.5 before it, 20 stay free and top starts at 80. Content higher than the
    // box makes the difference negative and sticks out.
    float top = size.height - std::floor((size.height - textSize_.height) * spaceBefore(alignV_));
    for (const Row& row : rows) {
        addRow(row, {std::floor((size.width - row.width) * spaceBefore(align_)), top - row.above});
        top -= row.height() + lineSpacing_;
    }
}

// Grows the row until the element fits and never shrinks it, so it can be called for one element
// after another.
void RichBlock::measure(Row& row, const Element& element) {
    if (element.node) {
        // A node is centred on the row, so what it lacks is split between both sides. A row of 18
        // above and 6 below with a picture 41 high lacks 17: it gets 9 above and 8 below.
        float more = std::max(element.node->boundingBox().height - row.height(), 0.0f);
        row.above += std::ceil(more / 2);
        row.below += std::floor(more / 2);
        return;
    }
    const FontFace& face = FontFace::named(element.look.font);
    float above = face.baseline(element.look.size);
    // Letters of all sizes stand on one foot line, so both sides take their largest value
    // separately: 20 and 4 together with 16 and 8 give a row of 28, higher than either font alone.
    row.above = std::max(row.above, above);
    row.below = std::max(row.below, face.lineHeight(element.look.size) - above);
}

// Makes one piece of each stretch of neighbouring items with the same element and moves foot to
// the right by its width. An element wrapped over three lines thus becomes three labels with one
// index.
void RichBlock::addRow(const Row& row, Vec2 foot) {
    for (size_t first = 0, last = 0; first < row.items.size(); first = last) {
        size_t index = row.elements[first];
        std::string text;
        float width = 0;
        for (; last < row.items.size() && row.elements[last] == index; ++last) {
            Utf::append(text, row.items[last].character);
            width += row.items[last].width;
        }

        const Element& element = elements_[index];
        const TextLook& look = element.look;
        if (Node* node = element.node) {
            Rect box = node->boundingBox();
            // The lower left corner the node's box should get: centred between the lower and upper
            // edge of the row.
            Vec2 corner{foot.x, foot.y - row.below + std::floor((row.height() - box.height) / 2)};
            // Moves the node by the distance between its present and its wanted corner, so its
            // anchor does not matter: at position 5 with the box starting at 0, a corner of 40
            // gives position 45.
            node->setPosition(node->position() + corner - box.origin());
            addPiece(node, index);
        } else {
            const FontFace& face = FontFace::named(look.font);
            auto label = Label::create(text, look.font, look.size);
            label->setAnchor({0, 0});
            // The label is placed by its lower edge, which lies below the foot of the letters:
            // with a line height of 24 and a baseline of 18 it is 6 lower.
            label->setPosition(foot.x, foot.y + face.baseline(look.size) - face.lineHeight(look.size));
            label->setTextColor(look.color);
            label->setOutline(look.outlineColor, look.outline);
            if (look.shadow) label->setShadow({0, 0, 0, 128}, {2, -2});
            addPiece(label, index);
        }
        if (look.underline) {
            Color4 color = look.underlineColor.a > 0 ? look.underlineColor : look.color;
            auto line = ColorLayer::create(color, {width, 2});
            line->setPosition(foot.x, foot.y - 4);
            addPiece(line, index);
        }
        foot.x += width;
    }
}

// Each child that a layout adds has to come through here, as layOut() and clear() remove only what
// is in pieces_.
void RichBlock::addPiece(Node* node, size_t element) {
    pieces_.push_back({node, element});
    addChild(node);
}

// ---- RichText

namespace {

// Answers what is between the first two quotes, and nothing without a quote. If the second is
// absent, the length becomes huge and substr() cuts it at the end, so the rest is taken.
std::string_view quoted(std::string_view value) {
    size_t first = value.find('"');
    if (first == value.npos) return {};
    return value.substr(first + 1, value.find('"', first + 1) - first - 1);
}

// The number of hex digits read decides, and what follows them is ignored. "FF8000" becomes
// FF8000FF, which is 255, 128, 0 and opaque. Any count but 6 or 8 gives no colour, and callers
// then choose what to keep.
std::optional<Color4> colorOf(std::string_view value) {
    if (value.starts_with("0x") || value.starts_with("0X")) value.remove_prefix(2);
    uint32_t number = 0;
    auto digits = std::from_chars(value.data(), value.data() + value.size(), number, 16).ptr - value.data();
    if (digits == 6) number = number << 8 | 0xFF;
    if (digits != 6 && digits != 8) return {};
    auto byte = [&](int place) { return static_cast<uint8_t>(number >> (8 * place)); };
    return Color4(byte(3), byte(2), byte(1), byte(0));
}

// Reads up to the first character that is no digit, so "2=FF0000FF" gives 2. Text without a
// number, or with one too large for an int, gives 0.
int numberOf(std::string_view value) {
    int number = 0;
    std::from_chars(value.data(), value.data() + value.size(), number);
    return number;
}

/// Cuts a text into the runs of a block.
class Markup {
public:
    Markup(RichBlock& block, const TextLook& plain) : block_(block), plain_(plain), look_(plain) {}

    void read(std::string_view text);

private:
    struct Tag {
        std::string_view name;
        void (*open)(Markup&, std::string_view value);
        void (*close)(Markup&);
    };
    static const Tag tags[];

    size_t readTag(std::string_view text);
    void add(std::string_view text);

    RichBlock& block_;
    // A closing tag goes back to this look and not to that of an enclosing tag: after
    // "<size=30><size=40>a</size>" the size is the plain one, not 30.
    const TextLook& plain_;
    TextLook look_;
    std::string link_;
    bool literal_ = false;
};

/// The first whose name begins a tag is the one that is meant.
const Markup::Tag Markup::tags[] = {
    {"size",
     [](Markup& m, std::string_view value) {
         if (int size = numberOf(value); size > 0) m.look_.size = static_cast<float>(size);
     },
     [](Markup& m) { m.look_.size = m.plain_.size; }},
    {"fontname", [](Markup& m, std::string_view value) { m.look_.font = quoted(value); },
     [](Markup& m) { m.look_.font = m.plain_.font; }},
    {"outline",
     [](Markup& m, std::string_view value) {
         // The value begins behind the tag's first "=", so for "<outline=2=FF0000FF>" it is
         // "2=FF0000FF": first the width, then after another "=" the colour. Without a readable
         // colour the current one stays.
         m.look_.outline = numberOf(value);
         size_t equals = value.find('=');
         if (equals == value.npos) return;
         m.look_.outlineColor = colorOf(value.substr(equals + 1)).value_or(m.look_.outlineColor);
     },
     [](Markup& m) {
         m.look_.outline = m.plain_.outline;
         m.look_.outlineColor = m.plain_.outlineColor;
     }},
    {"shadow", [](Markup& m, std::string_view) { m.look_.shadow = true; }, [](Markup& m) { m.look_.shadow = false; }},
    {"link", [](Markup& m, std::string_view value) { m.link_ = quoted(value); }, [](Markup& m) { m.link_.clear(); }},
    {"literal", [](Markup& m, std::string_view) { m.literal_ = true; }, [](Markup& m) { m.literal_ = false; }},
    {"img", [](Markup& m, std::string_view value) { m.block_.addNode(Sprite::fromFile(quoted(value))); },
     [](Markup&) {}},
    {"color", [](Markup& m, std::string_view value) { m.look_.color = colorOf(value).value_or(m.look_.color); },
     [](Markup& m) { m.look_.color = m.plain_.color; }},
    {"u",
     [](Markup& m, std::string_view value) {
         m.look_.underline = true;
         // No colour, or an unreadable one, becomes transparent, for which addRow() takes the
         // colour of the text.
         m.look_.underlineColor = colorOf(value).value_or(Color4(0, 0, 0, 0));
     },
     [](Markup& m) { m.look_.underline = false; }},
};

void Markup::read(std::string_view text) {
    while (!text.empty()) {
        size_t plain = std::min(text.find('<'), text.size());
        add(text.substr(0, plain));
        text.remove_prefix(plain);
        if (text.empty()) return;
        // Only the doubled sign is special inside a literal. A single "<" still goes to readTag(),
        // which is how the closing tag is found.
        if (literal_ && text.starts_with("<<")) {
            add("<");
            text.remove_prefix(2);
            continue;
        }
        size_t tag = readTag(text);
        if (tag == 0) add(text.substr(0, 1));
        // At least one byte goes in each round, so a "<" that begins no tag cannot stop the loop.
        text.remove_prefix(std::max<size_t>(tag, 1));
    }
}

/// Answers how many bytes the tag at the start of the text takes, 0 when there is none.
size_t Markup::readTag(std::string_view text) {
    size_t end = text.find_first_of("<>", 1);
    std::string_view inside = text.substr(1, std::min(end, text.size()) - 1);
    // Counted before the slash is dropped, so that it is included: "</u" has 3 bytes, and the ">"
    // makes 4.
    size_t length = 1 + inside.size();
    bool closes = inside.starts_with('/');
    if (closes) inside.remove_prefix(1);
    // Only the beginning is compared, so "<color =FF0000>" is still a color tag, with its value
    // behind the "=".
    const Tag* tag = std::ranges::find_if(tags, [&](const Tag& t) { return inside.starts_with(t.name); });
    bool known = tag != std::end(tags);

    // The tag has no ">" of its own. At the end of the text even a part of a name counts as cut
    // off, as in "<col", and so does a lone "<". Before another "<" the name must be whole and
    // followed by "=" or nothing: "<color=FF<" is dropped up to the second sign, while in
    // "<colorful<" the first is shown.
    if (end == text.npos || text[end] == '<') {
        bool cutInName =
            end == text.npos && std::ranges::any_of(tags, [&](const Tag& t) { return t.name.starts_with(inside); });
        bool cutBehindName = known && (inside.size() == tag->name.size() || inside[tag->name.size()] == '=');
        return cutInName || cutBehindName ? length : 0;
    }
    if (!known) return 0;
    size_t equals = inside.find('=');
    if (closes)
        tag->close(*this);
    else
        tag->open(*this, equals == inside.npos ? "" : inside.substr(equals + 1));
    return length + 1;
}

void Markup::add(std::string_view text) {
    if (text.empty()) return;
    Callback<void(const std::string&)> touched;
    // The function gets its own copy of the link, since link_ is emptied or replaced by later tags
    // long before a touch.
    if (!link_.empty()) touched = unowned([link = link_] { logLine("call open url %s", link); });
    block_.addText(text, look_, std::move(touched));
}

}  // namespace

RefPtr<RichText> RichText::create(std::string_view text, std::string_view font, float fontSize, Color4 color, Size box,
                                  Align align, AlignV alignV) {
    return makeWith<RichText>(&RichText::initWithText, text, font, fontSize, color, box, align, alignV);
}

bool RichText::initWithText(std::string_view text, std::string_view font, float fontSize, Color4 color, Size box,
                            Align align, AlignV alignV) {
    look_.font = font;
    look_.size = fontSize;
    look_.color = color;
    // Each of these lays out at once, which costs little while the block has no elements yet.
    setBox(box);
    setAlign(align, alignV);
    setText(text);
    return true;
}

std::string RichText::literal(std::string_view text) {
    std::string markup = "<literal>";
    // Doubling leaves an even number of signs in any row of them, and read() takes them in pairs
    // from the front. So none is left over to begin a tag, and the closing tag's own "<" stays
    // whole.
    for (char character : text) markup.append(character == '<' ? 2 : 1, character);
    return markup + "</literal>";
}

void RichText::setText(std::string_view text) {
    text_ = text;
    clear();
    // Reads the stored copy, since the argument may have pointed into the old content of text_.
    Markup(*this, look_).read(text_);
    layOut();
}
