/*
 * Feeds short recipes to PictureBook and checks the pictures and names that come out, or the
 * message if a recipe is wrong. Most tests paint the one picture of a recipe and compare single
 * pixels just inside and just outside a shape's edge. The others look at how families multiply
 * into names, and at the ingredients text that tells whether a picture has to be painted again.
 */
#include "resources/builder/Pictures.h"

#include "resources/builder/Builder.h"

#include <gtest/gtest.h>

namespace {

/// The only picture of a recipe.
Image painted(std::string_view recipe, int enlarged = 1) {
    PictureBook book("test.pictures", "files\n" + std::string(recipe));
    const PictureBook::Family& family = book.families().at(0);
    return book.paint(family, family.pictures.at(0), enlarged);
}

std::vector<std::string> names(std::string_view recipes) {
    PictureBook book("test.pictures", recipes);
    std::vector<std::string> result;
    for (const PictureBook::Family& family : book.families())
        for (const PictureBook::Picture& picture : family.pictures)
            result.push_back((picture.sheet.empty() ? "" : picture.sheet + "/") + picture.name);
    return result;
}

constexpr Color4 red{255, 0, 0}, blue{0, 0, 255}, nothing{0, 0, 0, 0};

TEST(PicturesTest, AFamilyHasAPictureForEachCombination) {
    // Two grades, two values of n and two sides make eight combinations. "only n>grade" drops n 1
    // in grade 1 with both its sides, which leaves six. The grade changes slowest and the side
    // fastest.
    EXPECT_EQ(names("table grades grade color\n"
                    "  0 #111111\n"
                    "  1 #222222\n"
                    "sheet Cards{grade}\n"
                    "picture card_{n:02}_{side}.png 10 10\n"
                    "  each grades\n"
                    "  each n 1..2\n"
                    "  each side a b\n"
                    "  only n>grade\n"),
              (std::vector<std::string>{"Cards0/card_01_a.png", "Cards0/card_01_b.png", "Cards0/card_02_a.png",
                                        "Cards0/card_02_b.png", "Cards1/card_02_a.png", "Cards1/card_02_b.png"}));
}

TEST(PicturesTest, ShapesLieWhereTheyShould) {
    // The second box starts at w/2 = 10 and 2*3 = 6, so pixel (10, 5) is just above it and (10, 6)
    // is its first.
    Image image = painted(
        "color rose #ff0000\n"
        "picture a.png 20 10\n"
        "  box 0 0 w/2 h fill rose\n"
        "  box w/2 2*3 10 4 fill #0000ff\n");
    EXPECT_EQ(image.at(9, 9), red);
    EXPECT_EQ(image.at(10, 5), nothing);
    EXPECT_EQ(image.at(10, 6), blue);
}

TEST(PicturesTest, AnEnlargedPictureKeepsItsShape) {
    // Lengths in the recipe stay those of the plain picture: w/2 is 2 there, and doubled the box
    // begins at pixel 4.
    Image image = painted("picture a.png 4 2\n  box w/2 0 w/2 h fill #ff0000\n", 2);
    EXPECT_EQ(image.width, 8);
    EXPECT_EQ(image.at(3, 3), nothing);
    EXPECT_EQ(image.at(4, 3), red);
}

TEST(PicturesTest, ColoursBecomeLighterDarkerAndTransparent) {
    Image image = painted(
        "picture a.png 3 1\n"
        "  let c #804000\n"
        "  box 0 0 1 1 fill c+50\n"
        "  box 1 0 1 1 fill c-(25+25)\n"
        "  box 2 0 1 1 fill c/50\n");
    // Plus goes that share of the way to white: 128 + 127/2 gives 191, and 0 becomes 127. Minus
    // goes towards black, so 128 and 64 become 64 and 32. The slash sets the opacity, half of 255.
    EXPECT_EQ(image.at(0, 0), Color4(191, 159, 127));
    EXPECT_EQ(image.at(1, 0), Color4(64, 32, 0));
    EXPECT_NEAR(image.at(2, 0).a, 127, 1);
}

TEST(PicturesTest, PartsTakeValuesFromWhereTheyAreUsed) {
    // The first use keeps side at 0 and is moved by 20, so it fills x 20 to 29 in red. The second
    // has side 1 in a width of 20 and fills 10 to 19, in the blue that the picture's own "color"
    // holds.
    Image image = painted(
        "part half color side=0\n"
        "  box side*w/2 0 w/2 h fill color\n"
        "picture a.png 40 10\n"
        "  let color #0000ff\n"
        "  half #ff0000 at 20 0 w=20\n"
        "  half color side=1 w=20\n");
    EXPECT_EQ(image.at(5, 5), nothing);
    EXPECT_EQ(image.at(15, 5), blue);
    EXPECT_EQ(image.at(25, 5), red);
    EXPECT_EQ(image.at(35, 5), nothing);
}

TEST(PicturesTest, ConditionsAndRepetitionsDraw) {
    // The kind is stone, so the last box is left out. Having no numbers it would cover the whole
    // picture, and the odd pixels would turn blue.
    Image image = painted(
        "picture a.png 6 1\n"
        "  each kind stone\n"
        "  repeat i 0..5\n"
        "    when i%2==0\n"
        "      box i 0 1 1 fill #ff0000\n"
        "  when kind is wood\n"
        "    box fill #0000ff\n");
    for (int x = 0; x < 6; ++x) EXPECT_EQ(image.at(x, 0), x % 2 ? nothing : red) << x;
}

TEST(PicturesTest, LayersAreChangedAsAWhole) {
    Image image = painted(
        "picture a.png 30 30\n"
        "  layer opacity 50 outline 2 #0000ff\n"
        "    box 10 10 10 10 fill #ff0000\n"
        "    box 10 10 10 10 fill #ff0000\n"
        "  box 14 14 2 2 cut\n");
    // Half opacity for each box alone would add up to about 191 where they overlap; applied to the
    // finished layer it stays at 128.
    EXPECT_NEAR(image.at(12, 12).a, 128, 1);  // not darker where two shapes lie over each other
    // The outline is 2 wide around a square that starts at 10, so it covers x 8 and 9. It is half
    // transparent like the rest of the layer, so only its colour is compared.
    EXPECT_EQ(image.at(8, 15).rgb(), blue.rgb());
    EXPECT_EQ(image.at(7, 15), nothing);
    EXPECT_EQ(image.at(14, 14), nothing);
}

TEST(PicturesTest, CutsReachNoFurtherThanTheirLayerOrPart) {
    // A box with one number keeps that distance from each side: "box 2" covers 2 to 7 and "box 4"
    // cuts out 4 and 5. The red ground must show through the hole, as the cut belongs to the ring
    // alone. Layer and part are tried in turn.
    for (const char* ring : {"  layer\n    box 2 fill #0000ff\n    box 4 cut\n", "  ring\n"}) {
        Image image = painted(
            "part ring\n"
            "  box 2 fill #0000ff\n"
            "  box 4 cut\n"
            "picture a.png 10 10\n"
            "  box fill #ff0000\n" +
            std::string(ring));
        EXPECT_EQ(image.at(5, 5), red) << ring;
        EXPECT_EQ(image.at(3, 5), blue) << ring;
    }
}

TEST(PicturesTest, GlyphsAndWordsAreThere) {
    // A woman with a job is two characters that make one picture.
    for (const char* line : {"glyph 🏰", "glyph 👩‍🌾", "text \"Kelmor\""}) {
        Image image = painted("picture a.png 60 60\n  " + std::string(line) + "\n");
        int covered = 0;
        // Pixels have four bytes with the opacity last, so counting starts at 3. The test asks
        // only for more than 200 mostly opaque pixels of 3600, as the exact shape depends on the
        // font.
        for (size_t i = 3; i < image.pixels.size(); i += 4) covered += image.pixels[i] > 128;
        EXPECT_GT(covered, 200) << line;
    }
}

TEST(PicturesTest, MistakesAreFoundWithTheirLine) {
    struct Case {
        const char* recipe;
        const char* message;
    };
    // Line numbers are one higher than in the recipe because of the line that painted() adds:
    // "bix" stands on its fourth line and is reported at 5. In the last case the line inside the
    // part is named, not the one in the picture that uses it.
    for (auto [recipe, message] : std::initializer_list<Case>{
             {"picture a.png 10\n", "test.pictures:2: 'picture' takes a name, a width and a height"},
             {"picture a.png 10 0\n", "test.pictures:2: a picture must have a size"},
             {"picture a.png 9 9\n\n  # a comment\n  bix 1 1\n", "test.pictures:5: there is no command or part 'bix'"},
             {"picture a.png 9 9\n  box 1 2\n", "test.pictures:3: 'box' takes another number of values"},
             {"picture a.png 9 9\n  box fill gren\n", "test.pictures:3: there is no colour 'gren'"},
             {"picture a.png 9 9\n  box wide\n", "test.pictures:3: 'wide' is no number"},
             {"picture a.png 9 9\n  box edge 2\n", "test.pictures:3: 'edge' needs more values"},
             {"picture a.png 9 9\n  text \"no end\n", "test.pictures:3: a quotation mark is missing"},
             {"picture a.png 9 9\n    box\n  box\n", "test.pictures:4: this line is indented like none above it"},
             {"picture {x}.png 9 9\n", "test.pictures:2: 'x' has no value here"},
             {"picture a.png 9 9\n  each n m\n    1\n", "test.pictures:4: this row has 1 values, not 2"},
             {"picture a.png 9 9\npicture a.png 9 9\n", "test.pictures:3: a.png is there already: test.pictures:2"},
             {"part loop\n  loop\npicture a.png 9 9\n  loop\n", "test.pictures:3: parts use each other in a circle"}}) {
        try {
            painted(recipe);
            // Reached only if the recipe was accepted, which would otherwise pass unnoticed.
            ADD_FAILURE() << "no mistake found in\n" << recipe;
        } catch (const SourceError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST(PicturesTest, IngredientsChangeWithEverythingThatIsUsed) {
    // Builds a book with one picture that uses a colour through one part, next to a second part it
    // doesn't use. Each comparison below changes a single argument.
    auto ingredients = [](std::string_view color, std::string_view used, std::string_view unused) {
        PictureBook book("test.pictures", "color tone " + std::string(color) + "\npart used\n  box fill " +
                                              std::string(used) + "\npart unused\n  box fill " + std::string(unused) +
                                              "\nfiles\npicture a.png 9 9\n  used\n");
        return book.ingredients(book.families().at(0));
    };
    std::string before = ingredients("#111111", "tone", "tone");
    EXPECT_NE(before, ingredients("#222222", "tone", "tone"));
    EXPECT_NE(before, ingredients("#111111", "tone+9", "tone"));
    // A change in a part that the picture doesn't use must leave its ingredients equal, or it
    // would be painted again for nothing.
    EXPECT_EQ(before, ingredients("#111111", "tone", "tone+9"));
}

}  // namespace
