/*
 * Checks text labels in two ways: by the measures a label gives, such as size, line count and line
 * height, and by the pixels it leaves in a screenshot. The measuring tests read sizes directly
 * after a setter, with no frame between, so a label has to lay itself out by the time it is asked.
 * The picture tests pass a scene through drawn(), which steps, draws and reads back, and then
 * through inkOf(), which reduces the picture to a pixel count and its bounds. Many expected sizes
 * come from a second label instead of written numbers, so they follow the font in use.
 */
#include "engine/text/Label.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/GraphicsDevice.h"
#include "engine/text/FontFace.h"
#include "tests/support/EngineTest.h"

namespace {

RefPtr<Label> label(std::string_view text, Size box = {}, float size = 20) {
    return Label::create(text, "", size, box);
}

/// The pixels that a text covers on the screen, by a test of their colour.
struct Ink {
    int count = 0;
    // The bounds start inside out, so the first matching pixel sets all four. Without a match they
    // stay at 9999 and -1, which lie far from any expected edge.
    int left = 9999, right = -1, top = 9999, bottom = -1;
};
// Rows count downwards from the top of the picture while the scene's y grows upwards, so tests
// convert with 720 - y, and a shift of -50 in the scene is +50 here.
template <class Test>
Ink inkOf(const Image& picture, Test test) {
    Ink ink;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (test(picture.at(x, y))) {
                ++ink.count;
                ink.left = std::min(ink.left, x);
                ink.right = std::max(ink.right, x);
                ink.top = std::min(ink.top, y);
                ink.bottom = std::max(ink.bottom, y);
            }
    return ink;
}

class LabelPicture : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // A failed ASSERT in SetUp makes the framework skip the test body, so no test draws
        // without a device.
        ASSERT_TRUE(GraphicsDevice::ensure());
    }

    // Each call gives a new picture of the scene as it stands, so a test can change a label and
    // call again to compare.
    Image drawn() {
        frames(1);
        GraphicsDevice::drawFrame();
        return GraphicsDevice::screenshot();
    }
};

// One channel is enough for green, as the outlines and shadows here are pure red. Red needs the
// other two low, so that an edge pixel mixed half and half, about (128, 128, 0), counts as
// neither.
bool isGreen(Color4 c) { return c.g > 200; }
bool isRed(Color4 c) { return c.r > 200 && c.g < 50 && c.b < 50; }

}  // namespace

TEST(Label, HasItsSizeAtOnceAndAfterEachChange) {
    auto text = label("Gold");
    Size four = text->contentSize();
    EXPECT_GT(four.width, 30);
    EXPECT_GT(four.height, 15);
    EXPECT_EQ(four.width, std::floor(four.width));

    text->setText("Gold Gold");
    // More than twice, because the space between the words has a width too.
    EXPECT_GT(text->width(), 2 * four.width);
    EXPECT_EQ(text->height(), four.height);
    text->setFontSize(40);
    // Line heights need not double exactly with the font size, hence the tolerance.
    EXPECT_NEAR(text->height(), 2 * four.height, 1.5f);
    text->setText("");
    // An empty text has no size at all, not even the height of one line.
    EXPECT_EQ(text->contentSize(), Size());
    text->setContentSize({200, 50});
    EXPECT_EQ(text->box(), (Size{200, 50}));
}

TEST(Label, StandsAroundItsAnchorAfterItsTextHasChanged) {
    auto text = label("1");
    // With the anchor at the right edge, growth has to go to the left: the right edge stays at x =
    // 300 however long the text becomes.
    text->setAnchor({1, 0.5f});
    text->setPosition(300, 40);
    EXPECT_FLOAT_EQ(text->boundingBox().maxX(), 300);
    text->setText("1,000,000");
    EXPECT_FLOAT_EQ(text->boundingBox().maxX(), 300);
    EXPECT_FLOAT_EQ(text->boundingBox().middle().y, 40);
}

TEST(Label, WrapsAtSpacesAndKeepsLongWordsWhole) {
    float word = label("castle")->width();
    // Two and a half words of room hold two words and a space, so the third word wraps. A box
    // height of 0 leaves the height to the text.
    auto text = label("castle castle castle", {word * 2.5f, 0});
    EXPECT_EQ(text->lineCount(), 2);
    EXPECT_FLOAT_EQ(text->width(), word * 2.5f);
    EXPECT_FLOAT_EQ(text->height(), 2 * text->lineHeight());

    // Narrower than one word: each word gets its own line and sticks out. Once breaks are allowed
    // anywhere, half a word fits a line, so three words need at least six lines.
    text->setBox({word * 0.5f, 0});
    EXPECT_EQ(text->lineCount(), 3);
    text->setBreaksAnywhere(true);
    EXPECT_GT(text->lineCount(), 5);

    text->setBreaksAnywhere(false);
    text->setBox({});
    // A maximum width wraps like a box but does not fix the width, which is then that of the
    // longest line.
    text->setMaxWidth(word * 2.5f);
    EXPECT_EQ(text->lineCount(), 2);
    EXPECT_LT(text->width(), word * 2.5f);
}

TEST(Label, WrapsChineseWithoutSpacesButStartsNoLineWithAStop) {
    float one = label("城")->width();
    auto text = label("城城城。", {one * 3.2f, 0});
    EXPECT_EQ(text->lineCount(), 2);
    // A line of 3.2 characters holds three, so six characters split into 3 + 3 without a space to
    // break at.
    auto two = label("城城城城城城", {one * 3.2f, 0});
    EXPECT_EQ(two->lineCount(), 2);
}

TEST(Label, ShrinksPointByPointUntilItFitsItsBoxAndHasAFloor) {
    auto text = label("Fortress of the north", {120, 26}, 30);
    text->setShrinksToFit(true);
    EXPECT_EQ(text->contentSize(), (Size{120, 26}));
    EXPECT_LE(text->lineHeight() * static_cast<float>(text->lineCount()), 26);
    // fontSize() keeps the size that was asked for; the size actually used shows in lineHeight().
    EXPECT_EQ(text->fontSize(), 30);

    auto hopeless = label("Fortress", {5, 5}, 30);
    hopeless->setShrinksToFit(true);
    // No size fits 5 by 5, so shrinking stops at about 10 points and the text overflows.
    EXPECT_NEAR(hopeless->lineHeight(), label("x", {}, 10)->lineHeight(), 1);
}

TEST(Label, BreaksALongWordOnlyWhenItWouldBecomeTooSmallToRead) {
    auto fitted = [](std::string_view text, Size box) {
        auto label = Label::create(text, "", 22, box);
        label->setShrinksToFit(true);
        return label;
    };
    // On one line, fifty wide letters would have to shrink far below a readable size, so the word
    // is broken and keeps its full 22 points.
    auto notice = fitted(std::string(50, 'W'), {350, 200});
    EXPECT_EQ(notice->lineHeight(), label("W", {}, 22)->lineHeight());
    EXPECT_LE(notice->textBox().width, 350);
    EXPECT_LE(notice->textBox().height, 200);

    // At 0.7 of its width the word still fits at about 15 points (0.7 * 22 = 15.4), so it shrinks
    // and stays whole.
    float word = label("Improvement", {}, 22)->width();
    EXPECT_EQ(fitted("Improvement", {word * 0.7f, 200})->lineCount(), 1);
    // Two lines in the height of one would be smaller still.
    EXPECT_EQ(fitted("1,234,567,890", {60, 26})->lineCount(), 1);
}

TEST(Label, FittingNeverEnlarges) {
    auto text = label("A long name of a village");
    // Fitting sets the node's scale and leaves the font alone. One unit of spare room would give a
    // scale above 1, which must be held at 1.
    text->shrinkToWidth(text->width() + 1);
    EXPECT_EQ(text->scale(), (Vec2{1, 1}));
    text->shrinkToWidth(text->width() / 2);
    EXPECT_FLOAT_EQ(text->scale().x, 0.5f);
    EXPECT_FLOAT_EQ(text->scale().y, 0.5f);
}

TEST(Label, PutsSpacingBetweenLettersAndLines) {
    auto text = label("aaaa\naaaa");
    Size plain = text->contentSize();
    text->setLetterSpacing(-2);
    // Four letters have three gaps: 3 * -2 = -6. Nothing is added after the last letter.
    EXPECT_FLOAT_EQ(text->width(), plain.width - 6);
    text->setLineSpacing(5);
    EXPECT_FLOAT_EQ(text->height(), plain.height + 5);
    text->setLineHeight(14);
    // Two lines of 14 and the one gap of 5 between them make 33.
    EXPECT_FLOAT_EQ(text->height(), 33);
}

TEST(Label, BearsAnyText) {
    // A control character, a zero-width space, a variation selector and a carriage return add no
    // width.
    EXPECT_EQ(label("Ann\x01\u200B\uFE0F\r")->width(), label("Ann")->width());
    for (std::string_view text :
         {"\xFF\xFE\xC3", "\xF0\x9F\x98", "שלום", "e\u0301", "👨‍👩‍👧", "\n\n\n", "   ", "\t"}) {
        // A box this narrow, together with shrinking, sends each text through both wrapping and
        // fitting. The comparisons below also fail for a size that is not a number.
        auto any = label(text, {10, 0});
        any->setShrinksToFit(true);
        EXPECT_GE(any->width(), 0) << text;
        EXPECT_GT(any->height(), 0) << text;
    }
    EXPECT_EQ(label("x", {}, -5)->contentSize(), Size());
    EXPECT_GT(label("x", {}, 1e9f)->height(), 0);
}

TEST(FontFace, ANameIsWrittenInOneFontInEveryLanguageOfTheGame) {
    // All letters must come from the same face; a fallback for some of them would show one name in
    // two styles.
    FontFace& system = FontFace::named("");
    for (char32_t letter : std::u32string_view(U"Üßéçãñ가あ中"))
        EXPECT_EQ(system.glyph(letter).face, &system) << static_cast<uint32_t>(letter);
}

TEST(FontFace, TheGamesOwnFontsHelpOutWhereTheSystemsLackACharacter) {
    FontFace& system = FontFace::named("");
    EXPECT_FALSE(system.has(U'⤶'));
    // The list is searched past an entry that gives no font. It is shared by all faces, so it is
    // emptied again at the end of the test.
    FontFace::setLastResorts({"missing.ttf", "/usr/share/fonts/truetype/nanum/NanumBarunGothic.ttf"});
    EXPECT_TRUE(system.has(U'⤷'));
    EXPECT_NE(system.glyph(U'⤷').face, &system);
    FontFace::setLastResorts({});
}

TEST_F(LabelPicture, ShowsSharpLettersAtTheirPlace) {
    auto text = label("HHH", {}, 30);
    text->setTextColor({0, 255, 0});
    text->setPosition(200.4f, 300.6f);
    scene->addChild(text);
    Ink ink = inkOf(drawn(), isGreen);
    Rect box = text->worldBox();
    EXPECT_GT(ink.count, 200);
    EXPECT_NEAR(ink.left, box.x, 5);
    EXPECT_NEAR(ink.right, box.maxX(), 5);
    // Capital letters stand a little above the middle of their line.
    EXPECT_NEAR((ink.top + ink.bottom) / 2.0f, 720 - box.middle().y, 4);

    // Between two pixels it takes the nearer one instead of smearing over both.
    Image between = GraphicsDevice::screenshot();
    // Moves the label so that its box begins on whole pixels. If drawing rounds to the nearest
    // pixel, the picture must not change by a single byte.
    text->setPosition(text->position() + Vec2{std::round(box.x) - box.x, std::round(box.y) - box.y});
    drawn();
    EXPECT_TRUE(between.pixels == drawn().pixels);
}

TEST_F(LabelPicture, PutsOutlinesBehindAllLettersAndShadowsBehindThose) {
    auto text = label("MMM", {}, 40);
    text->setTextColor({0, 255, 0});
    text->setPosition(300, 300);
    scene->addChild(text);
    Ink plain = inkOf(drawn(), isGreen);

    text->setOutline({255, 0, 0}, 3);
    Image outlined = drawn();
    Ink fill = inkOf(outlined, isGreen);
    Ink outline = inkOf(outlined, isRed);
    // The fill may differ by two percent. If a letter's outline were drawn over its neighbour, it
    // would eat into the green by more.
    EXPECT_NEAR(fill.count, plain.count, plain.count / 50);
    EXPECT_NEAR(outline.left, fill.left - 3, 1);
    EXPECT_NEAR(outline.right, fill.right + 3, 1);
    EXPECT_NEAR(outline.top, fill.top - 3, 1);
    EXPECT_NEAR(outline.bottom, fill.bottom + 3, 1);

    // The outline has to go first, as its red would be counted as shadow.
    text->clearEffects();
    text->setShadow({255, 0, 0}, {100, -50});
    Ink shadow = inkOf(drawn(), isRed);
    EXPECT_EQ(shadow.left, plain.left + 100);
    EXPECT_EQ(shadow.top, plain.top + 50);
}

TEST_F(LabelPicture, ManyLargeGlyphsOnlyMakeRoomForEachOther) {
    auto text = label("", {}, 200);
    text->setPosition(640, 360);
    scene->addChild(text);
    std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    // Thirteen sizes of 62 characters are 806 large glyphs, drawn four at a time so that each
    // group is in use for a frame. However many had to give way, the last "H" must still appear.
    for (int size = 120; size < 250; size += 10) {
        text->setFontSize(static_cast<float>(size));
        for (size_t i = 0; i < letters.size(); i += 4) {
            text->setText(letters.substr(i, 4));
            GraphicsDevice::drawFrame();
        }
    }
    text->setText("H");
    EXPECT_GT(inkOf(drawn(), [](Color4 c) { return c.r > 200; }).count, 1000);
}
