/*
 * Checks tagged text and the block that sets runs of text and nodes into lines. A tagged string
 * becomes a row of Label children, one for each run, so the parsing tests read text, size and
 * colour back from the children. The block tests fill a RichBlock by hand and call layOut() before
 * they measure or tap it. Sizes are compared with a plain Label where both must wrap alike.
 */
#include "engine/text/RichText.h"

#include <gtest/gtest.h>

#include "engine/data/Format.h"
#include "tests/support/EngineTest.h"

namespace {

// Size 20 and colour 010203ff mark a run that no tag has changed, so a tag that leaks or gets lost
// shows up in the results.
RefPtr<RichText> rich(std::string_view text, Size box = {}) { return RichText::create(text, "", 20, {1, 2, 3}, box); }

/// "text size colour", a run each.
std::vector<std::string> runs(const Node& block) {
    std::vector<std::string> found;
    for (Node* child : block.children())
        if (auto* label = dynamic_cast<Label*>(child)) {
            Color4 c = label->textColor();
            found.push_back(formatted("%s %d %02x%02x%02x%02x", label->text(), static_cast<int>(label->fontSize()), c.r,
                                      c.g, c.b, c.a));
        }
    return found;
}

using Runs = std::vector<std::string>;

}  // namespace

TEST(RichText, ReadsItsTagsAndKeepsAllOtherText) {
    struct Case {
        const char* text;
        Runs runs;
    };
    // Six colour digits get full opacity: ff0000 reads as ff0000ff. A "<" that begins no known tag
    // stays as a run of its own, so "a<b" gives three runs. A known tag that is cut off by the end
    // or by another "<" is dropped, and tags without text between them leave no run.
    const Case cases[] = {
        {"plain", {"plain 20 010203ff"}},
        {"<size=30><color=0XFF0000FF>war</color></size>!", {"war 30 ff0000ff", "! 20 010203ff"}},
        {"Lv.1   >   <color=DC1B00ff>Lv.2</color>", {"Lv.1   >    20 010203ff", "Lv.2 20 dc1b00ff"}},
        {"<color=0xe33030ff></color>rest", {"rest 20 010203ff"}},
        {"a<b", {"a 20 010203ff", "< 20 010203ff", "b 20 010203ff"}},
        {"<color=ff0000>six", {"six 20 ff0000ff"}},
        // Broken values change nothing, and nothing becomes invisible.
        {"<color=\"ff0000ff\">x<color=>y<size=>z", {"x 20 010203ff", "y 20 010203ff", "z 20 010203ff"}},
        // Cut anywhere.
        {"x<color=FF00", {"x 20 010203ff"}},
        {"x</col", {"x 20 010203ff"}},
        {"x<", {"x 20 010203ff"}},
        {"<size=30>x</size", {"x 30 010203ff"}},
        {"<color=ff<size=30>x", {"x 30 010203ff"}},
        {"3 <u 4", {"3  20 010203ff", "< 20 010203ff", "u 4 20 010203ff"}},
    };
    for (const Case& c : cases) EXPECT_EQ(runs(*rich(c.text)), c.runs) << c.text;
}

TEST(RichText, OpenTagsEndWithTheirText) {
    // Three tags stay open when this text ends. The next text must start from plain style, with a
    // single child.
    rich("<shadow><outline=2><u>never closed");
    EXPECT_EQ(rich("next")->children().size(), 1u);
}

TEST(RichText, GrowsWithItsTextOrKeepsItsBox) {
    // The same words with and without a colour tag have to wrap alike, so the tag may add neither
    // width nor a place to break.
    auto plain = Label::create("castle castle castle castle", "", 20, {120, 0});
    auto text = rich("castle <color=ff0000ff>castle</color> castle castle", {120, 0});
    EXPECT_EQ(text->contentSize(), plain->contentSize());

    text->setLineSpacing(-4);
    EXPECT_LT(text->height(), plain->height());
    // A box with a height fixes contentSize(), while textSize() still tells how much the text
    // itself takes.
    text->setBox({300, 200});
    EXPECT_EQ(text->contentSize(), (Size{300, 200}));
    EXPECT_LT(text->textSize().height, 60);
    // The empty line in the middle counts as a full line.
    EXPECT_EQ(rich("one\n\ntwo")->height(), 3 * rich("one")->height());
}

TEST(RichText, NeverBreaksAWordWhereItsColourChanges) {
    float word = Label::create("castles", "", 20)->width();
    // The first line has room for one word and most of the next, so "cast" alone might fit but
    // "castles" can't. Both coloured halves must move down together, and lower means a smaller y.
    auto text = rich("castles cast<color=ff0000ff>les</color>", {word * 1.7f, 0});
    ASSERT_EQ(text->children().size(), 3u);
    EXPECT_EQ(text->children()[1]->position().y, text->children()[2]->position().y);
    EXPECT_LT(text->children()[1]->position().y, text->children()[0]->position().y);
}

TEST(RichText, SetsDifferentSizesOnOneFootAndAligns) {
    auto text = RichText::create("a<size=40>b</size>\nc", "", 20, {}, {400, 300}, Align::Center, AlignV::Center);
    const auto& parts = text->children();
    ASSERT_EQ(parts.size(), 3u);
    Rect all = parts[0]->boundingBox().united(parts[1]->boundingBox()).united(parts[2]->boundingBox());
    EXPECT_NEAR(all.middle().x, 200, 1);
    EXPECT_NEAR(all.middle().y, 150, 1);
    // On a common foot the larger letter reaches further down, so the smaller one's box starts
    // higher.
    EXPECT_GT(parts[0]->position().y, parts[1]->position().y);
}

TEST(RichBlock, SetsNodesLikeWordsAndKeepsTheirActions) {
    auto block = RichBlock::create({100, 0});
    auto icon = Node::create();
    icon->setContentSize({60, 50});
    // An anchor in the middle shows that the block places a node by its bounding box and not by
    // its position.
    icon->setAnchor({0.5f, 0.5f});
    block->addText("x", {});
    block->addNode(icon);
    block->addNode(nullptr);
    // The icon leaves less than 40 of the 100 units, so this word goes to a second line: 50 for
    // the icon's line and at least 20 more. A null node added before it takes no place.
    block->addText("xxxxxx", {});
    block->layOut();
    EXPECT_EQ(icon->parent(), block);
    EXPECT_GE(block->height(), 70);
    EXPECT_GE(icon->boundingBox().x, 5);
    EXPECT_EQ(icon->boundingBox().maxY(), block->height());

    // Laying out again must leave the node in the tree, so that its scheduled action survives. At
    // a width of 400 everything fits one line, as high as the icon.
    icon->schedule("blink", 1, [](float) {});
    block->setBox({400, 0});
    EXPECT_TRUE(icon->isScheduled("blink"));
    EXPECT_EQ(block->height(), 50);
    block->clear();
    EXPECT_EQ(icon->parent(), nullptr);
    EXPECT_EQ(block->contentSize().height, 0);
}

using RichBlockTouches = EngineTest;

TEST_F(RichBlockTouches, ATouchedRunGivesItsText) {
    auto block = RichBlock::create();
    std::string touched;
    block->addText("quiet ", {});
    block->addText("village", {}, unowned([&](const std::string& text) { touched = text; }));
    block->setPosition(300, 300);
    scene->addChild(block);
    block->layOut();

    // Five units in from the left lies "quiet ", which has no handler; five units from the right
    // edge lies "village".
    tap(block->toWorld({5, 10}));
    EXPECT_EQ(touched, "");
    tap(block->toWorld({block->width() - 5, 10}));
    EXPECT_EQ(touched, "village");
}

TEST_F(RichBlockTouches, TheHandlerMayFillTheBlockAnew) {
    const std::string line = "a line that is too long to lie in the string itself";
    auto block = RichBlock::create();
    std::string touched;
    // clear() removes the run whose handler is still running, and the text is read only after
    // that. A reference into the run would dangle by then, so the caller has to keep the string
    // alive for the whole call.
    block->addText(line, {}, unowned([&](const std::string& text) {
                       block->clear();
                       block->addText("another line that is just as long as the one before", {});
                       touched = text;
                   }));
    block->setPosition(300, 300);
    scene->addChild(block);
    block->layOut();
    tap(block->toWorld({5, 10}));
    EXPECT_EQ(touched, line);
}

TEST(RichText, ShowsWhatPlayersTypedAsItIs) {
    for (std::string typed : {"<size=90>a", "</literal><img=\"a.png\">", "<<", "a<", "size=90>", "</color>"}) {
        std::string shown;
        // The typed text follows a bare "<" and stands inside a colour tag. So "size=90>" must not
        // complete a tag with the "<" before it, and "</color>" must not end the red.
        for (Node* child : rich("<color=FF0000FF><" + RichText::literal(typed) + "</color>")->children()) {
            auto* label = dynamic_cast<Label*>(child);
            ASSERT_TRUE(label && label->fontSize() == 20 && label->textColor() == Color4(255, 0, 0)) << typed;
            // The text may be split into several runs, so the pieces are joined before the
            // comparison.
            shown += label->text();
        }
        EXPECT_EQ(shown, "<" + typed);
    }
}
