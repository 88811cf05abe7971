#include "engine/ui/Layout.h"

#include "engine/scene/Actions.h"
#include "engine/services/Files.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Widgets.h"
#include "tests/support/CaughtLog.h"
#include "tests/support/EngineTest.h"
#include "tests/support/TestFolder.h"

namespace {

struct LayoutTest : EngineTest {
    void SetUp() override {
        EngineTest::SetUp();
        folders = Files::searchFolders();
        Files::setSearchFolders({folder.path()});
        // The cache outlives a test, and nearly all of them use the name "Screen", so an earlier
        // layout could otherwise be returned.
        Layouts::clearCache();
        forgetMissingResources();
    }
    void TearDown() override {
        // The hook may refer to local variables of the test that has just ended.
        Layouts::setTextHook({});
        Files::setSearchFolders(folders);
        EngineTest::TearDown();
    }
    RefPtr<Node> load(std::string_view text, std::string_view name = "Screen") {
        folder.write(std::string(name) + ".layout", text);
        // Both memories have to go after the file is written: where a name was found, and what was
        // read from it.
        Files::forgetLookups();
        Layouts::clearCache();
        return Layouts::load(name);
    }

    TestFolder folder;
    std::vector<std::string> folders;
};

TEST_F(LayoutTest, OneThatCannotBeUsedLeavesItsPlaceToThePackagedOne) {
    CaughtLog log;
    TestFolder app;
    app.write("Screen.layout", "node Packaged\n");
    // The folder searched first plays the download, the second the installed app. load() writes to
    // the first.
    Files::setSearchFolders({folder.path(), app.path()});
    // Three nested repeats of 1000 ask for a billion nodes, which must be refused before they are
    // built. The other text fails by its grammar, as "at" needs two numbers.
    const char* endless = "node A repeat 1000\n  node B repeat 1000\n    node C repeat 1000\n";
    for (const char* downloaded : {"button OKButton at 44", endless}) {
        auto root = load(downloaded);
        ASSERT_TRUE(root) << downloaded;
        EXPECT_TRUE(root->childByName("Packaged"));
        EXPECT_FALSE(load(downloaded, "OnlyInThePack"));
    }
}

TEST_F(LayoutTest, MakesATreeOfNamedWidgets) {
    auto root = load(R"(
# A question with one answer.
size 640 360
text TitleText "Title_000" at 50% 300 size 500 40 font 30 color f1ead380 center
  outline 584f3c 2
  custom "1"
button OKButton "Yes\nplease" at 440 40 size 180 60 tag 88 disabled hidden z 3
  sprite Sprite_15 at 50% 50% scale 2 anchor 0 1
  node Place at 1 2
scroll List at 10 10 size 300 200 horizontal inner 900 200
)");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->contentSize(), Size(640, 360));

    auto* title = root->child<TextWidget>("TitleText");
    ASSERT_TRUE(title);
    EXPECT_EQ(title->text(), "Title_000");
    // Half of the screen's width of 640 is 320.
    EXPECT_EQ(title->position(), Vec2(320, 300));
    EXPECT_EQ(title->contentSize(), Size(500, 40));
    EXPECT_EQ(title->customProperty(), "1");
    EXPECT_EQ(title->label()->fontSize(), 30);
    // The last two of eight colour digits are the opacity.
    EXPECT_EQ(title->label()->textColor(), Color4(0xf1, 0xea, 0xd3, 0x80));
    EXPECT_EQ(title->label()->align(), Align::Center);

    auto* button = root->child<Button>("OKButton");
    ASSERT_TRUE(button);
    // The raw string passes a backslash and an n to the layout, so it is the layout's reader that
    // makes the line break.
    EXPECT_EQ(button->title()->text(), "Yes\nplease");
    EXPECT_EQ(button->tag(), 88);
    EXPECT_EQ(button->zOrder(), 3);
    EXPECT_FALSE(button->isEnabled());
    EXPECT_FALSE(button->isVisible());
    auto* sprite = button->child<Sprite>("Sprite_15");
    ASSERT_TRUE(sprite);
    // Percentages refer to the parent, here the button of 180 by 60, not to the screen.
    EXPECT_EQ(sprite->position(), Vec2(90, 30));
    EXPECT_EQ(sprite->scale(), Vec2(2, 2));
    // Place lies inside the button, so it needs the search through all levels.
    EXPECT_EQ(root->findBelow("Place")->position(), Vec2(1, 2));
    EXPECT_EQ(root->child<ScrollView>("List")->innerSize(), Size(900, 200));
    // The file may come from the cache, but the nodes are new with each load.
    EXPECT_NE(Layouts::load("Screen"), root);
}

TEST_F(LayoutTest, EveryKindTakesItsProperties) {
    auto root = load(R"(
field Name "Your name" at 1 1 size 200 40 font 22 color 000000 longest 12
check Free boxes box.png tick.png checked
bar Progress bar.png size 200 20 percent 30 leftwards
slider Volume faces a.png b.png c.png range 0 10 value 4
list Lines size 100 100 margin 15 nobounce
  text "One"
  text "Two"
image Frame frame.png middle 10 10 5 5 size 300 200 flipx tint 808080 opacity 100
)");
    ASSERT_TRUE(root);
    EXPECT_EQ(root->child<TextField>("Name")->box()->placeholderLabel()->text(), "Your name");
    EXPECT_TRUE(root->child<CheckBox>("Free")->isChecked());
    EXPECT_EQ(root->child<LoadingBar>("Progress")->percent(), 30);
    EXPECT_EQ(root->child<Slider>("Volume")->value(), 4);
    // Entries need no name to be counted.
    EXPECT_EQ(root->child<ListView>("Lines")->entryCount(), 2);
    EXPECT_EQ(root->child<ImageView>("Frame")->opacity(), 100);
}

TEST_F(LayoutTest, RowsAreNumbered) {
    auto root = load("button RewardNode repeat 5 step 108 -50 columns 3 at 100 200 tag 10\n  text NameText");
    auto rewards = Layouts::parts<Button>(root, "RewardNode");
    ASSERT_EQ(rewards.size(), 5u);
    // The third of three columns: 100 + 2 * 108 = 316. The fifth button opens the second column of
    // the next row: 100 + 108 = 208 and 200 - 50 = 150.
    EXPECT_EQ(rewards[2]->position(), Vec2(316, 200));
    EXPECT_EQ(rewards[4]->position(), Vec2(208, 150));
    // Tags count up from the given one, 10 + 4, while the names count from _01.
    EXPECT_EQ(rewards[4]->tag(), 14);
    EXPECT_EQ(root->childByName("RewardNode_05"), rewards[4]);
    EXPECT_TRUE(rewards[4]->child<TextWidget>("NameText"));
}

TEST_F(LayoutTest, AListSetsItsEntriesBelowEachOther) {
    auto root = load("list Lines size 100 100 margin 5\n  node Row size 100 20 repeat 3\n  node Last size 50 40");
    auto* list = root->child<ListView>("Lines");
    ASSERT_EQ(list->entryCount(), 4);
    std::string tops;
    for (int i = 0; i < 4; ++i) tops += formatted("%s@%g ", list->entry(i)->name(), list->entry(i)->worldBox().maxY());
    // From the top at 100, each row takes 20 and the margin 5. The list places its entries itself,
    // and repeated ones count singly.
    EXPECT_EQ(tops, "Row_01@100 Row_02@75 Row_03@50 Last@25 ");
}

TEST_F(LayoutTest, TakesInOtherLayouts) {
    // Written and loaded before the hook is set, so this load is not counted below.
    load("size 80 90\ntext NameText \"Iron\"", "ResourceIconNode");
    folder.write("Screen.layout", "layout ResourceNode from ResourceIconNode repeat 2 step 100 0 at 5 5");
    int hooked = 0;
    Layouts::setTextHook([&](Node* root) { hooked += root->findBelow("NameText") != nullptr; });
    auto root = Layouts::load("Screen");
    Node* second = root->childByName("ResourceNode_02");
    EXPECT_EQ(second->position(), Vec2(105, 5));
    EXPECT_EQ(second->contentSize(), Size(80, 90));
    EXPECT_EQ(second->child<TextWidget>("NameText")->text(), "Iron");
    // The hook runs once for the finished screen and not for each layout taken in.
    EXPECT_EQ(hooked, 1);

    CaughtLog log;
    // This overwrites Screen with a layout that takes in itself. It still loads, the circle is
    // cut, and one line is logged.
    EXPECT_TRUE(load("layout Again from Screen"));
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(LayoutTest, AChainOfLayoutsHasAnEnd) {
    CaughtLog log;
    // The chain has 99 links and ends at a file that does not exist. A limit on depth has to stop
    // it well before that, with a single report.
    for (int i = 1; i < 100; ++i)
        folder.write(formatted("Link%d.layout", i), formatted("layout Next from Link%d", i + 1));
    auto root = load("layout Next from Link1");
    int depth = 0;
    for (Node* node = root; node; node = node->childByName("Next")) ++depth;
    EXPECT_LT(depth, 50);
    EXPECT_EQ(missingResources().size(), 1u);
}

TEST_F(LayoutTest, MistakesAreReportedWithTheirLine) {
    std::string deep;
    for (int i = 0; i < 100; ++i) deep += std::string(static_cast<size_t>(i), ' ') + "node\n";
    const std::pair<std::string, const char*> cases[] = {
        {"node\nwindow Main", "line 2: unknown word \"window\""},
        {"node Place ast 1 1", "line 1: unknown word \"ast\""},
        {"node Place at 1", "line 1: missing or wrong value after \"at\""},
        {"text T color red", "line 1: missing or wrong value after \"color\""},
        {"text T size 1e9 4", "line 1: missing or wrong value after \"size\""},
        {"sprite S percent 5", "line 1: sprite can't have \"percent\""},
        {"text T \"open", "line 1: a quotation mark is missing"},
        {"node\n  node\n node", "line 3: indented unlike its neighbours"},
        {"\tnode", "line 1: a tab; only spaces may stand between words"},
        {deep, "line 33: nested too deeply"},
        {"timeline Show\n  Node", "line 2: after the node's name comes what changes: at, scale, opacity ..."},
        {"timeline Show\n  Node at @0 5", "line 2: missing or wrong value in a key of \"at\""},
        {"timeline Show\n  Node scale @1 5 @0 4", "line 2: keys stand in order of time, and not like \"@0\""},
        {"timeline Show\n  Node scale 5", "line 2: a key begins with its time, like \"@0.5\", and not with \"5\""},
    };
    for (auto& [text, problem] : cases) {
        CaughtLog log;
        forgetMissingResources();
        EXPECT_FALSE(load(text)) << text;
        // This second try, with the cache left alone, must fail as well but add no report; the
        // single log line below depends on that.
        EXPECT_FALSE(Layouts::load("Screen"));
        EXPECT_EQ(missingResources(), std::vector{formatted("layout: Screen.layout (%s)", problem)});
        EXPECT_EQ(log.lines.size(), 1u);
    }
}

TEST_F(LayoutTest, MissingPartsAreStoodInFor) {
    CaughtLog log;
    auto root = load("text OKButton");
    WeakPtr<Button> button = Layouts::part<Button>(root, "OKButton");
    button->setTitle("Yes");
    EXPECT_EQ(missingResources(), std::vector<std::string>{"layout part: OKButton in Screen"});
    EXPECT_EQ(root->findBelow("CancelButton"), nullptr);
    EXPECT_EQ(Layouts::part<Button>(root, "OKButton"), button);
    frames(2);
    EXPECT_TRUE(button);
    root = nullptr;
    frames(2);
    EXPECT_FALSE(button);

    // Also when the whole layout is missing.
    WeakPtr<TextWidget> text = Layouts::part<TextWidget>(Layouts::load("Other"), "TitleText");
    frames(2);
    EXPECT_TRUE(text);
    EXPECT_TRUE(Layouts::parts<TextWidget>(nullptr, "TitleText").empty());
}

// ---- Timelines

struct TimelineTest : LayoutTest {
    void SetUp() override {
        LayoutTest::SetUp();
        // Show lasts 2 seconds, the time of its latest key, though the card's own keys end sooner.
        // Turn lasts 1 second.
        root = load(R"(
node Card
node Light hidden
timeline Show
  Card opacity @0.5 0 @1 200
  Card at @0 100 50
  Light visible @0 0 @0.5 1 @2 1
timeline Turn
  Card rotate @0 0 @1 90
)");
        scene->addChild(root);
        card = root->childByName("Card");
        light = root->childByName("Light");
        timeline = Timeline::of(root);
    }
    void TearDown() override {
        // The tree goes before the base class is torn down; card, light and timeline are plain
        // pointers and not to be used after this.
        root = nullptr;
        LayoutTest::TearDown();
    }

    RefPtr<Node> root;
    Node* card = nullptr;
    Node* light = nullptr;
    Timeline* timeline = nullptr;
};

TEST_F(TimelineTest, PlaysAPartOnceAndTellsOfItsLastFrame) {
    int ends = 0;
    EXPECT_TRUE(timeline->play("Show", unowned([&] { ++ends; })));
    // Starting a part applies its first values at once, without a step. Opacity takes the value of
    // its first key, although that key stands at 0.5 seconds.
    EXPECT_EQ(card->position(), Vec2(100, 50));
    EXPECT_EQ(card->opacity(), 0);
    Director::step(0.75f);
    // 0.75 lies halfway between the keys at 0.5 and 1, so the opacity is halfway from 0 to 200.
    EXPECT_EQ(card->opacity(), 100);
    EXPECT_TRUE(light->isVisible());
    Director::step(1);
    EXPECT_EQ(card->opacity(), 200);
    // At 1.75 seconds the card is finished, but the part runs until 2.
    EXPECT_EQ(ends, 0);
    Director::step(0.5f);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(timeline->isPlaying());
    // An unknown name starts nothing, and its handler is never called.
    EXPECT_FALSE(timeline->play("Hide", unowned([&] { ++ends; })));
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(timeline->length("Show"), 2);
}

TEST_F(TimelineTest, ScreenMayPlaceWhatHasReachedItsLastKey) {
    timeline->play("Show");
    // The position has its single key at 0, so later steps leave it alone and the screen may move
    // the card. Playing the part again sets it once more.
    card->setPosition({1, 1});
    Director::step(0.1f);
    EXPECT_EQ(card->position(), Vec2(1, 1));
    timeline->play("Show");
    EXPECT_EQ(card->position(), Vec2(100, 50));
}

TEST_F(TimelineTest, AnotherPartOrAStopEndsTheOneThatPlays) {
    timeline->play("Turn");
    Director::step(0.25f);
    timeline->play("Show");
    Director::step(0.75f);
    // A quarter of a second of 90 degrees a second is 22.5. Show has no key for the rotation, so
    // it stays where Turn left it.
    EXPECT_NEAR(card->rotation(), 22.5f, 0.01f);
    EXPECT_EQ(card->opacity(), 100);

    timeline->stop();
    EXPECT_FALSE(timeline->isPlaying());
    Director::step(0.1f);
    // Stopping freezes the values as they are; it neither resets them nor jumps to the end.
    EXPECT_EQ(card->opacity(), 100);
}

TEST_F(TimelineTest, HandlerMayStartTheNextPartOrRemoveTheScreen) {
    // The first handler starts a new part while the old one is just ending, and that must not be
    // cleared afterwards. The second takes the screen out of the scene from inside the timeline's
    // own step.
    timeline->play("Turn", unowned([this] { timeline->play("Show", unowned([this] { root->removeFromParent(); })); }));
    Director::step(1);
    EXPECT_TRUE(timeline->isPlaying());
    Director::step(2);
    EXPECT_EQ(root->parent(), nullptr);
    RefPtr<Timeline> kept = timeline;
    root = nullptr;
    Director::step(0);
    // The timeline is kept alive beyond its tree, so it must refuse to play instead of reaching
    // for nodes that are gone.
    EXPECT_FALSE(kept->play("Show"));
}

}  // namespace
