/*
 * Builds figures from short source texts and checks the skeleton, the atlas and the error messages
 * that come out. Each test writes its text into a temporary source folder, beside a palette shared
 * by all, and has a new FigureBook read it. Expected parts are compared as JSON text, so the order
 * of keys and the form of numbers count too.
 */
#include "engine/data/Documents.h"
#include "resources/builder/Build.h"
#include "resources/builder/Figures.h"
#include "tests/support/PrintValue.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

#include <algorithm>

/// Small sources of the test's own.
class FigureSourceTest : public testing::Test {
protected:
    FigureSourceTest() {
        setSourceFolder(folder.path());
        folder.write("pictures/base.pictures", "color red #ff0000\ncolor white #ffffff\n");
    }

    FigureBook::Files made(std::string_view source, std::string_view name) {
        folder.write("figures/test.figures", source);
        // The book is created after the file has been written, so it sees this source and not the
        // one of an earlier call.
        const FigureBook book;
        for (const FigureBook::Figure& figure : book.figures())
            if (figure.name == name) return book.make(figure);
        ADD_FAILURE() << "there is no figure " << name;
        return {};
    }
    std::string mistake(std::string_view source) {
        try {
            made(source, "Hen");
        } catch (const SourceError& error) {
            return error.what();
        }
        // No error gives an empty text, which matches none of the expected messages.
        return "";
    }

    TestFolder folder;
};

TEST_F(FigureSourceTest, RowsFillInAPlan) {
    // The second row sets id 7 and size 2 and overrides the plan's two wings with three. `{id:02}`
    // pads the number, hence Bird07.
    const FigureBook::Files files = made(
        "plan bird wings=2 color=red size=1\n"
        "  bone root scale size/2\n"
        "  repeat i 1..wings\n"
        "    bone wing{i} root at i*10 4\n"
        "    slot wing{i} wing{i} color color\n"
        "    picture wing{i} 20 10 pivot 5 10\n"
        "      box 0 fill white\n"
        "  move fly 1\n"
        "    wing1 turn @0 0 out @0.5 size*30\n"
        "    event flap @0.5 3\n"
        "  move land like fly\n"
        "figure Bird{id:02} bird id size\n"
        "  1 1\n"
        "  7 2 wings=3\n",
        "Bird07");
    const Value& figure = files.skeleton;
    EXPECT_EQ(figure["bones"].size(), 4);
    // Expressions are worked out for each round of `repeat`: the third wing is at 3 * 10.
    EXPECT_EQ(writeJson(figure["bones"][3]), R"({"at":[30,4],"name":"wing3","parent":"root"})");
    EXPECT_EQ(writeJson(figure["slots"][0]["color"]), "[255,0,0]");
    // The pivot becomes a share of the picture with the vertical axis turned round: 5 / 20 = 0.25
    // and 1 - 10 / 10 = 0.
    EXPECT_EQ(writeJson(figure["pictures"]["wing1"]["wing1"]["anchor"]), "[0.25,0]");
    EXPECT_EQ(writeJson(figure["animations"]["land"]),
              R"({"bones":{"wing1":{"turn":[[0,0,"out"],[0.5,60]]}},"events":[[0.5,"flap",3]],"length":1})");
    // All wings look the same, so they share one picture.
    EXPECT_EQ(files.atlas.find("texture Bird07.png\n0 0 20 10 0\n"), 0U);
    // One line for the texture and one for the shared picture.
    EXPECT_EQ(std::ranges::count(files.atlas, '\n'), 2);
}

TEST_F(FigureSourceTest, MistakesAreReportedWithTheirLine) {
    const std::string plan = "plan hen eggs\n  bone root\n  slot body root\n";
    const std::pair<std::string, const char*> cases[] = {
        {"figure Hen cock\n", "1: there is no plan 'cock'"},
        {plan + "figure Hen hen\n", "4: the plan needs a value for 'eggs'"},
        {plan + "figure Hen hen egs=3\n", "4: the plan has no value 'egs'"},
        {plan + "  move run 1\n    leg turn @0 3\nfigure Hen hen eggs=3\n", "5: there is no bone 'leg' above"},
        {plan + "  move run 1\n    root turn @1 3 @0.5 4\nfigure Hen hen eggs=3\n",
         "5: the time at '@0.5' isn't later than the one before"},
        {plan + "  stamp body feather\nfigure Hen hen eggs=3\n", "4: there is no stamp 'feather'"},
        {plan + "  legs 2\nfigure Hen hen eggs=3\n", "4: plans have no 'legs'"},
    };
    for (const auto& [source, message] : cases)
        EXPECT_EQ(mistake(source), std::string("figures/test.figures:") + message) << source;
}
