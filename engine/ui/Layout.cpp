#include "engine/ui/Layout.h"

#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/services/Files.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <unordered_map>

namespace {

// ---- Kinds of nodes

enum Kinds : unsigned {
    Root = 1,
    PlainNode = 2,
    Picture = 4,
    Image = 8,
    Text = 16,
    Push = 32,
    Check = 64,
    Field = 128,
    Bar = 256,
    Slide = 512,
    Scroll = 1024,
    List = 2048,
    Include = 4096,

    Widgets = Image | Text | Push | Check | Field | Bar,
    Labels = Text | Push | Field,
    Lists = Scroll | List,
    // A sprite, a check box and a slider are as large as their pictures.
    Sized = Root | PlainNode | Image | Text | Push | Field | Bar | Lists | Include,
    Any = ~0u,
};

template <class T>
RefPtr<Node> makeNode() {
    return make<T>();
}

// The words that begin a node's line. "layout" has no maker: `buildOne` builds the file named by
// its "from" instead.
constexpr LayoutKind kinds[] = {
    {"node", PlainNode, makeNode<Node>},   {"sprite", Picture, makeNode<Sprite>},
    {"image", Image, makeNode<ImageView>}, {"text", Text, makeNode<TextWidget>},
    {"button", Push, makeNode<Button>},    {"check", Check, makeNode<CheckBox>},
    {"field", Field, makeNode<TextField>}, {"bar", Bar, makeNode<LoadingBar>},
    {"slider", Slide, makeNode<Slider>},   {"scroll", Scroll, makeNode<ScrollView>},
    {"list", List, makeNode<ListView>},    {"layout", Include, nullptr},
};

// ---- What can be said of them

using Values = LayoutValues;

/// The properties' table says which kinds come here.
template <class T>
T& as(Node& node) {
    // A reference cast throws std::bad_cast on the wrong kind, so a row in `properties` must list
    // only kinds that its function can take.
    return dynamic_cast<T&>(node);
}

/// The label that shows the node's text.
Label& labelOf(Node& node) {
    if (auto* text = dynamic_cast<TextWidget*>(&node)) return *text->label();
    if (auto* field = dynamic_cast<TextField*>(&node)) return *field->box()->placeholderLabel();
    auto& button = as<Button>(node);
    // A button gets its title on first need, so that a font or a color can be set on one without
    // "says".
    if (!button.title()) button.setTitle("");
    return *button.title();
}

void setPicture(Node& node, const Values& v) {
    const std::string& name = v.text();
    if (auto* sprite = dynamic_cast<Sprite*>(&node))
        sprite->setFrame(Pictures::picture(name));
    else if (auto* image = dynamic_cast<ImageView*>(&node))
        image->setPicture(name);
    else if (auto* button = dynamic_cast<Button*>(&node))
        button->setNormalPicture(name);
    else if (auto* bar = dynamic_cast<LoadingBar*>(&node))
        bar->setPicture(name);
}

void setFaces(Node& node, const Values& v) {
    RefPtr<Sprite> faces[3];
    for (int i = 0; i < 3; ++i) {
        faces[i] = Sprite::create();
        setPicture(*faces[i], {{v.list[i]}, {}});
    }
    as<Slider>(node).initWithFaces(faces[0], faces[1], faces[2]);
}

void setSize(Node& node, const Values& v) {
    Vec2 size = v.place();
    node.setContentSize({size.x, size.y});
}

// With one value the last is also the first, so "scale 2" sets 2 both ways, while "scale 2 3" sets
// 2 across and 3 up.
void setScale(Node& node, const Values& v) { node.setScale(v.number(), v.number(v.count() - 1)); }

void setMiddle(Node& node, const Values& v) {
    if (auto* button = dynamic_cast<Button*>(&node))
        button->setMiddle(v.rect());
    else
        as<ImageView>(node).setMiddle(v.rect());
}

void setFlip(Node& node, bool x) {
    if (auto* sprite = dynamic_cast<Sprite*>(&node))
        x ? sprite->setFlipX(true) : sprite->setFlipY(true);
    else
        x ? as<ImageView>(node).setFlipX(true) : as<ImageView>(node).setFlipY(true);
}

void setFontSize(Node& node, const Values& v) {
    // A field has two texts of this size: what is typed, and the placeholder that `labelOf`
    // returns.
    if (auto* field = dynamic_cast<TextField*>(&node)) field->box()->setFont("", v.number());
    labelOf(node).setFontSize(v.number());
}

void setTextColor(Node& node, const Values& v) {
    if (auto* field = dynamic_cast<TextField*>(&node))
        field->box()->setTextColor(v.color());
    else
        labelOf(node).setTextColor(v.color());
}

// Changes one direction and reads the other back from the label, so "right" and "top" can be
// combined.
template <Align align>
void setAlign(Node& node, const Values&) {
    labelOf(node).setAlign(align, labelOf(node).alignV());
}
template <AlignV align>
void setAlignV(Node& node, const Values&) {
    labelOf(node).setAlign(labelOf(node).align(), align);
}

/// In the order in which they take effect: pictures before sizes, sizes before places.
const LayoutProperty properties[] = {
    {"sheet", Root, "t", [](Node&, const Values& v) { Pictures::addSheet(v.text()); }},
    {"horizontal", Lists, "",
     [](Node& n, const Values&) { as<ScrollView>(n).setDirection(ScrollDirection::Horizontal); }},
    {"bothways", Scroll, "", [](Node& n, const Values&) { as<ScrollView>(n).setDirection(ScrollDirection::Both); }},
    {"nobounce", Lists, "", [](Node& n, const Values&) { as<ScrollView>(n).setBounces(false); }},
    {"margin", List, "n", [](Node& n, const Values& v) { as<ListView>(n).setMargin(v.number()); }},

    {"picture", Picture | Image | Push | Bar, "t", setPicture},
    {"pressed", Push, "t", [](Node& n, const Values& v) { as<Button>(n).setPressedPicture(v.text()); }},
    {"greyed", Push, "t", [](Node& n, const Values& v) { as<Button>(n).setDisabledPicture(v.text()); }},
    {"boxes", Check, "tt", [](Node& n, const Values& v) { as<CheckBox>(n).setPictures(v.text(0), v.text(1)); }},
    {"faces", Slide, "ttt", setFaces},
    {"middle", Image | Push, "nnnn", setMiddle},
    {"flipx", Picture | Image, "", [](Node& n, const Values&) { setFlip(n, true); }},
    {"flipy", Picture | Image, "", [](Node& n, const Values&) { setFlip(n, false); }},

    {"says", Labels, "t", [](Node& n, const Values& v) { labelOf(n).setText(v.text()); }},
    {"typeface", Text | Push, "t",
     [](Node& n, const Values& v) { labelOf(n).setFont(v.text(), labelOf(n).fontSize()); }},
    {"font", Labels, "n", setFontSize},
    {"color", Labels, "c", setTextColor},
    {"outline", Text | Push, "cn", [](Node& n, const Values& v) { labelOf(n).setOutline(v.color(), v.whole(1)); }},
    {"shadow", Text | Push, "cnn",
     [](Node& n, const Values& v) {
         labelOf(n).setShadow(v.color(), {v.number(1), v.number(2)});
     }},
    {"letters", Text | Push, "n", [](Node& n, const Values& v) { labelOf(n).setLetterSpacing(v.number()); }},
    {"line", Text | Push, "n", [](Node& n, const Values& v) { labelOf(n).setLineHeight(v.number()); }},
    {"width", Text | Push, "n", [](Node& n, const Values& v) { labelOf(n).setMaxWidth(v.number()); }},
    {"left", Text | Push, "", setAlign<Align::Left>},
    {"center", Text | Push, "", setAlign<Align::Center>},
    {"right", Text | Push, "", setAlign<Align::Right>},
    {"top", Text | Push, "", setAlignV<AlignV::Top>},
    {"halfway", Text | Push, "", setAlignV<AlignV::Center>},
    {"bottom", Text | Push, "", setAlignV<AlignV::Bottom>},
    {"longest", Field, "n", [](Node& n, const Values& v) { as<TextField>(n).box()->setMaxLength(v.whole()); }},
    {"digits", Field, "", [](Node& n, const Values&) { as<TextField>(n).box()->setDigitsOnly(true); }},

    {"range", Slide, "nn", [](Node& n, const Values& v) { as<Slider>(n).setRange(v.number(0), v.number(1)); }},
    {"value", Slide, "n", [](Node& n, const Values& v) { as<Slider>(n).setValue(v.number()); }},
    {"percent", Bar, "n", [](Node& n, const Values& v) { as<LoadingBar>(n).setPercent(v.number()); }},
    {"leftwards", Bar, "", [](Node& n, const Values&) { as<LoadingBar>(n).setFromRight(true); }},
    {"checked", Check, "", [](Node& n, const Values&) { as<CheckBox>(n).setChecked(true); }},

    {"size", Sized, "ll", setSize},
    {"inner", Scroll, "nn",
     [](Node& n, const Values& v) {
         as<ScrollView>(n).setInnerSize({v.number(0), v.number(1)});
     }},

    {"custom", Widgets, "t", [](Node& n, const Values& v) { as<Widget>(n).setCustomProperty(v.text()); }},
    {"touchable", Widgets, "", [](Node& n, const Values&) { as<Widget>(n).setTouchable(true); }},
    {"untouchable", Widgets, "", [](Node& n, const Values&) { as<Widget>(n).setTouchable(false); }},
    {"disabled", Widgets, "", [](Node& n, const Values&) { as<Widget>(n).setEnabled(false); }},
    {"nogrow", Push, "", [](Node& n, const Values&) { as<Button>(n).setPressEffect(false); }},

    {"anchor", Any, "nn",
     [](Node& n, const Values& v) {
         n.setAnchor({v.number(0), v.number(1)});
     }},
    {"at", Any, "ll", [](Node& n, const Values& v) { n.setPosition(v.place()); }},
    {"scale", Any, "n?n", setScale},
    {"rotate", Any, "n", [](Node& n, const Values& v) { n.setRotation(v.number()); }},
    {"z", Any, "n", [](Node& n, const Values& v) { n.setZOrder(v.whole()); }},
    {"tag", Any, "n", [](Node& n, const Values& v) { n.setTag(v.whole()); }},
    {"tint", Any, "c", [](Node& n, const Values& v) { n.setColor(v.color().rgb()); }},
    {"opacity", Any, "n",
     [](Node& n, const Values& v) { n.setOpacity(static_cast<uint8_t>(std::clamp(v.whole(), 0, 255))); }},
    {"passing", Any, "",
     [](Node& n, const Values&) {
         n.setPassesColor(true);
         n.setPassesOpacity(true);
     }},
    {"hidden", Any, "", [](Node& n, const Values&) { n.setVisible(false); }},

    // These speak of several nodes at once, or of how one is made.
    {"repeat", ~Root, "n", nullptr},
    {"step", ~Root, "nn", nullptr},
    {"columns", ~Root, "n", nullptr},
    {"from", Include, "t", nullptr},
};

// ---- Making nodes

/// What `Layouts::load` returns: it has the timeline, and knows where it comes from.
class LayoutRoot : public Node {
public:
    std::string file;
    // Null when the file has none. The Timeline holds its root weakly, so the two don't keep each
    // other alive.
    RefPtr<Timeline> timeline;
};

// One substitute handed out by `Layouts::part`. Both pointers are weak: the root keeps the widget,
// and this entry must not prolong either life.
struct StandIn {
    WeakPtr<Node> root;
    std::string name;
    WeakPtr<Node> widget;
};

struct Library {
    // Also holds null for a file that is absent or unreadable, so it is looked for and reported
    // once until the cache is cleared.
    std::unordered_map<std::string, std::shared_ptr<const LayoutFile>> files;
    std::function<void(Node*)> textHook;
    std::vector<StandIn> standIns;
    /// The root of parts that were asked of no layout at all.
    RefPtr<Node> nowhere = Node::create();
};

Library& library() {
    // Never destroyed, as nodes may outlive every other static object.
    static auto* library = new Library;
    return *library;
}

const LayoutFile* find(const std::string& name) {
    auto known = library().files.find(name);
    if (known != library().files.end()) return known->second.get();

    std::shared_ptr<const LayoutFile> file;
    std::string path = name + ".layout";
    if (Files::exists(path)) {
        std::string problem;
        // After a failed parse the same path is read again for as long as `fallBack` returns true;
        // the report gives the problem of the last try.
        do file = LayoutFile::read(Files::read(path), problem);
        while (!file && Files::fallBack(path));
        if (!file) reportMissing("layout", formatted("%s (%s)", path, problem));
    } else {
        reportMissing("layout", path);
    }
    return (library().files[name] = file).get();
}

/// Makes the nodes of one file, with those of the layouts that it takes in.
class Builder {
public:
    // `buildOne` calls this again for layouts inside layouts, with the same `open_` and `made_`,
    // so the limits hold for the whole tree.
    RefPtr<LayoutRoot> build(const std::string& name) {
        constexpr size_t deepest = 32;
        // `open_` has only the files around this one, so the same layout may stand twice side by
        // side, but A in B in A is refused.
        bool isOpen = std::ranges::find(open_, name) != open_.end();
        if (isOpen || open_.size() == deepest) {
            const char* problem = isOpen ? "it contains itself" : "it lies in too many others";
            reportMissing("layout", formatted("%s.layout (%s)", name, problem));
            return nullptr;
        }
        const LayoutFile* file = find(name);
        if (!file) return nullptr;

        open_.push_back(name);
        auto root = make<LayoutRoot>();
        root->file = name;
        // Set before the settings, so that a layout without "size" is as large as the screen and
        // its children have something to take percentages of.
        root->setContentSize(Director::size);
        apply(*root, file->root, Director::size);
        addChildren(*root, file->root);
        // Shares the parsed data, so the movements outlast a `clearCache`.
        if (file->timeline) root->timeline = make<Timeline>(root, file->timeline);
        // Must match the push above, or a later sibling from the same file would be taken for one
        // inside itself.
        open_.pop_back();
        return root;
    }

    /// Repeats inside repeats multiply, and no screen has so many nodes.
    bool isFull() const { return made_ > 10'000; }

private:
    // Runs the settings in the order the parser has sorted them into. Those without a function are
    // read elsewhere: "repeat" in `addChildren`, "step" and "columns" in `number`, "from" in
    // `buildOne`.
    static void apply(Node& node, const LayoutFile::Item& item, Size around) {
        for (const auto& [property, values] : item.settings)
            if (property->apply) property->apply(node, {values, around});
    }

    // The parent's own settings must be applied before, since children take their percentages from
    // its content size. Nodes are collected first because a list takes them all together.
    void addChildren(Node& parent, const LayoutFile::Item& item) {
        std::vector<RefPtr<Node>> nodes;
        for (const LayoutFile::Item& child : item.children) {
            const auto* repeat = child.setting("repeat");
            // "repeat 0" makes none, and more than 1000 is cut to 1000.
            int count = repeat ? std::clamp(static_cast<int>(repeat->values[0].number), 0, 1000) : 1;
            for (int i = 0; i < count && !isFull(); ++i) {
                nodes.push_back(buildOne(child, parent.contentSize()));
                if (repeat) number(*nodes.back(), child, i);
            }
        }
        if (auto* list = dynamic_cast<ListView*>(&parent)) return list->append(nodes);
        for (Node* node : nodes) parent.addChild(node);
    }

    /// Place, name and tag of one of several.
    static void number(Node& node, const LayoutFile::Item& item, int index) {
        // With "repeat 6", "columns 3" and "step 100 -50", index 4 lies in column 1 and row 1 and
        // moves by (100, -50). Without columns both grow with the index: index 2 moves by (200,
        // -100).
        const auto* step = item.setting("step");
        const auto* columns = item.setting("columns");
        // 0 stands for no columns; a given number is at least 1, as it divides below.
        int perRow = columns ? std::max(static_cast<int>(columns->values[0].number), 1) : 0;
        int column = perRow ? index % perRow : index;
        int row = perRow ? index / perRow : index;
        if (step)
            node.setPosition(node.position() + Vec2{step->values[0].number * static_cast<float>(column),
                                                    step->values[1].number * static_cast<float>(row)});
        // Counts from 1 with two digits, like "Slot_01" and "Slot_02", which is the pattern that
        // `Layouts::parts` walks through.
        if (!item.name.empty()) node.setName(formatted("%s_%02d", item.name, index + 1));
        if (item.setting("tag")) node.setTag(node.tag() + index);
    }

    // The node takes its settings before its children are built. For a layout that was taken in,
    // what stands on the "layout" line is applied after the file's own settings, and adds to its
    // children.
    RefPtr<Node> buildOne(const LayoutFile::Item& item, Size around) {
        ++made_;
        RefPtr<Node> node;
        if (item.kind->make) {
            node = item.kind->make();
        } else if (const auto* from = item.setting("from")) {
            node = build(from->values[0].text);
        }
        // A layout that failed leaves an empty node, which still takes its name, place and
        // children.
        if (!node) node = Node::create();
        node->setName(item.name);
        apply(*node, item, around);
        addChildren(*node, item);
        return node;
    }

    std::vector<std::string> open_;
    // Nodes made for items, with repeats and nested layouts included; the roots of files are not
    // counted.
    int made_ = 0;
};

}  // namespace

const LayoutKind LayoutKind::root{"", Root, nullptr};

const LayoutKind* LayoutKind::find(std::string_view word) {
    auto found = std::ranges::find(kinds, word, &LayoutKind::word);
    return found == std::end(kinds) ? nullptr : found;
}

// The result points into `properties` itself, and the parser sorts by these addresses, so it must
// not be a copy.
const LayoutProperty* LayoutProperty::find(std::string_view word) {
    auto found = std::ranges::find(properties, word, &LayoutProperty::word);
    return found == std::end(properties) ? nullptr : found;
}

RefPtr<Node> Layouts::load(std::string_view name) {
    Builder builder;
    RefPtr<Node> root = builder.build(std::string(name));
    // A tree that hit the limit is cut short and not returned. Before another try the parsed file
    // must leave the cache, or `find` would return the same one again.
    if (builder.isFull()) {
        std::string path = formatted("%s.layout", name);
        if (Files::fallBack(path)) {
            library().files.erase(std::string(name));
            return load(name);
        }
        reportMissing("layout", formatted("%s (it has too many nodes)", path));
        return nullptr;
    }
    // Runs once on the outermost root, when the layouts inside are already in place. A copy is
    // called, so the hook may be replaced while it runs.
    auto hook = library().textHook;
    if (root && hook) hook(root);
    return root;
}

void Layouts::setTextHook(std::function<void(Node*)> hook) { library().textHook = std::move(hook); }

void Layouts::clearCache() {
    library().files.clear();
    library().nowhere = Node::create();
}

Node* Layouts::standIn(Node* root, std::string_view name) {
    if (!root) root = library().nowhere;
    for (const StandIn& known : library().standIns)
        if (known.root == root && known.name == name) return known.widget;
    return nullptr;
}

void Layouts::setStandIn(Node* root, std::string_view name, Node* widget) {
    std::string file = "none";
    // The nearest layout at or above the root names the file in the log, since `root` may be any
    // node inside it.
    for (Node* node = root; node; node = node->parent()) {
        if (auto* layout = dynamic_cast<LayoutRoot*>(node)) {
            file = layout->file;
            break;
        }
    }
    reportMissing("layout part", formatted("%s in %s", name, file));
    if (!root) root = library().nowhere;
    // Must come before the caller lets go of the widget: the entry below is weak, so this is what
    // keeps it alive.
    root->keep(widget);
    auto& standIns = library().standIns;
    std::erase_if(standIns, [](const StandIn& known) { return !known.root; });
    standIns.insert(standIns.begin(), {root, std::string(name), widget});
}

// Looks at this node alone: a part inside a layout gives null, as does null itself. A layout that
// was taken in has its own timeline at its own root.
Timeline* Timeline::of(Node* root) {
    auto* layout = dynamic_cast<LayoutRoot*>(root);
    return layout ? layout->timeline.get() : nullptr;
}
