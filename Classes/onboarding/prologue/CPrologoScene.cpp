/*
 * Plays the story from a table of steps. A step may perform something, and its seconds tell how
 * the next one is reached: after that time, after the last narrated line, or when whatever it
 * started calls back. step_, talkEntry_ and line_ together are the place in the story. Talk
 * entries are used up in the order of the steps that show them, so a narrated step or talk added
 * or removed shifts those after it. The battle is pushed over this scene, and checks in every
 * frame notice when the talk has gone and when this scene runs again.
 */
#include "Classes/onboarding/prologue/CPrologoScene.h"

#include "Classes/Shake/Shake.h"
#include "Classes/ShatteredSprite/ShatteredSprite.h"
#include "Classes/app/GameStatus.h"
#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/effects/EffSprite.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/onboarding/prologue/ShowBattle.h"
#include "Classes/onboarding/tutorial/CTutorialLayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

namespace {

constexpr int layerTag = 9876;
constexpr int talkBoxTag = 6000;
namespace Z {
// The skip button lies above the shards, and lines and talks above the button. The lands lie below
// their flags.
enum : int { Land = 1, Flag = 2, Shards = 5002, Skip = 5003, Line = 5004, TalkBox = 5005 };
}

// The two parts, as the tutorial's table numbers them.
constexpr int firstTale = 1;
constexpr int secondTale = 4;
// The nine narrated steps before step 22 use entries 0 to 8, so a skip has to load entry 9 to
// arrive at the same talk.
constexpr int firstTaleTalk = 9;  // the entry that follows its narration

// From the first of these steps until the battle is over there is nothing to skip.
constexpr int beforeFirstTalk = 22;
constexpr int afterBattle = 25;
constexpr int secondTalk = 27;

constexpr std::string_view worldPicture = "ui_prologo_01.png";
constexpr TextStyle lineStyle{.size = 36, .color = black, .outline = white, .kerning = 4};

// The flag is set by flagPlace, the land by its bottom left corner. The index in realms is what
// lightRealm takes, and it is added to the first tags: the third realm has flag 102 and land 202.
struct Realm {
    std::string_view flag;
    Vec2 flagPlace;
    std::string_view land;
    Vec2 landCorner;
};
constexpr Realm realms[] = {
    {"ui_europe_flag.png", {MidX - 200, MidY}, "ui_map_eu.png", {98, 53}},
    {"ui_asia_flag.png", {MidX + 100, MidY + 180}, "ui_map_as.png", {497, 354}},
    {"ui_america_flag.png", {MidX + 230, MidY - 100}, "ui_map_am.png", {593, 21}},
};
constexpr int firstFlagTag = 100;
constexpr int firstLandTag = 200;

/// Any backslash breaks the line, whatever letter follows it.
std::string narration(std::string_view key) {
    std::string text = localizable(key);
    // The length stays the same: a backslash becomes the line break, and the letter after it a
    // space. "A\nB", written with a real backslash, turns into A, break, space, B. A backslash at
    // the very end has no letter to overwrite.
    for (size_t at = 0; (at = text.find('\\', at)) != std::string::npos;) {
        text[at] = '\n';
        if (at + 1 < text.size()) text[at + 1] = ' ';
    }
    return text;
}

void fadeIn(Node* node, float seconds) {
    node->setOpacity(0);
    node->run(act::fadeTo(seconds, 255));
}

}  // namespace

// ---- The story

struct CPrologoScene::Step {
    static constexpr float narrated = -1;  // lasts as long as its lines
    static constexpr float open = -2;      // what it starts goes on by itself

    // Either a time or one of the two negative marks above, which drawPrologo compares for
    // equality. Without perform a step just waits or narrates.
    float seconds;
    void (*perform)(CPrologoScene&) = nullptr;
};

const Vec2 CPrologoScene::middle{MidX, MidY};

// clang-format off
const CPrologoScene::Step CPrologoScene::steps[] = {
    // 0: the world and its three realms
    {2, [](auto& story) {
        game().PlayBGM(Music::Prologue);
        // The picture starts at double size and shrinks to its own in 1.5 of the step's 2 seconds,
        // while it fades in during the first 0.5.
        story.showPicture(worldPicture, 0.5f, 2)->run(act::scaleTo(1.5f, 1));
    }},
    {Step::narrated},
    {1, [](auto& story) { story.drawRealms(); }},
    {Step::narrated, [](auto& story) { story.lightRealm(0); }},
    {Step::narrated, [](auto& story) { story.lightRealm(1); }},
    {Step::narrated, [](auto& story) { story.lightRealm(2); }},
    {Step::narrated, [](auto& story) { story.lightAllRealms(); }},
    {1, [](auto& story) { SetAllFadeOut(&story, 1.2f); }},
    {Step::narrated},

    // 9: the sky cracks
    {2, [](auto& story) {
        // The fade of step 7 left the realms in place, though transparent. They have to go before
        // the next picture comes.
        story.clearStage();
        story.showPicture("ui_prologo_03.png", 1, 3, {MidX, -MidY});
    }},
    {2, [](auto& story) { story.panAndQuake({Width + 250, Height + 150}); }},
    {2, [](auto& story) { story.panAndQuake({-MidX, Height - 250}); }},
    {1.5f, [](auto& story) { story.movePicture(1, middle, 1); }},
    {Step::narrated},
    {2, [](auto& story) {
        // This has to come before showPicture, which points picture_ at the new picture. The old
        // one then fades and removes itself, while movePicture below already moves the new one.
        story.dismissPicture(1);
        story.showPicture("ui_prologo_04.png", 1.5f, 3, {-MidX, -50});
        story.movePicture(1.5f, middle, 1);
    }},
    {Step::narrated},

    // 16: the war
    {2, [](auto& story) {
        story.dismissPicture(1);
        story.showPicture("ui_prologo_05.png", 1.5f, 3, {-150, -50});
    }},
    {2, [](auto& story) { story.panPicture({MidX + 1150, Height + 50}); }},
    {2, [](auto& story) { story.panPicture({MidX + 700, 350 - MidY / 2}); }},
    {2, [](auto& story) { story.movePicture(1, middle, 1); }},
    {Step::narrated},
    {2.5f, [](auto& story) {
        story.movePicture(1, {MidX + 400, -150}, 3);
        SetAllFadeOut(&story, 2);
    }},

    // 22: the aide shows how it was
    {1, [](auto& story) {
        story.clearStage();
        story.showPicture(worldPicture, 0.5f);
    }},
    {Step::open, [](auto& story) { story.setTutorialText(); }},
    {Step::open, [](auto& story) { story.schedule("checkPreview", 0, {&story, &CPrologoScene::checkPreview}); }},
    {0.3f},
    {0.1f, [](auto& story) {
        story.clearStage();
        // checkNextTick drew the world without keeping it in picture_. Step 28 dismisses picture_,
        // so it has to hold a picture again.
        story.picture_ = drawEffSprite(&story, worldPicture, {.name = "OldBG"});
        story.loadTalks(secondTale, 0);
    }},
    {Step::open, [](auto& story) { story.setTutorialText(); }},

    // 28: a new beginning
    {1.5f, [](auto& story) {
        game().PlayBGM(Music::Opening);
        story.dismissPicture(0.3f);
        // Entry 0 was the talk of step 27. The narrated steps 31, 32, 35 and 37 take entries 1 to
        // 4.
        story.loadTalks(secondTale, 1);
        story.showPicture("ui_opening_01.png", 0.5f, 3, {MidX + 250, -MidY});
    }},
    {3.5f, [](auto& story) {
        story.picture_->run(act::curveTo(3, {-Width, -MidY}, {280 - Width, 0}, {MidX + 200, MidY + 150}));
    }},
    {1, [](auto& story) { story.movePicture(0.5f, middle, 1); }},
    {Step::narrated},
    {Step::narrated},
    {1.5f, [](auto& story) { story.shatterPicture(); }},
    {0.5f, [](auto& story) {
        // The shards have had their 1.5 seconds to fade. The picture they came from is still there
        // with opacity 0, and goes with them.
        story.clearStage();
        // The fade lasts far longer than the step's 0.5 seconds, so the narration begins while the
        // picture is still appearing.
        story.showPicture("ui_opening_03.png", 5);
    }},
    {Step::narrated},
    {0.5f, [](auto& story) {
        story.dismissPicture(1);
        story.showPicture("ui_opening_04.png", 1.5f);
    }},
    {Step::narrated},
    {4, [](auto& story) { story.picture_->run(act::together({act::fadeOut(3), act::scaleTo(3, 3)})); }},
    {Step::open, [](auto& story) { story.closePrologo(); }},
};
// clang-format on

RefPtr<Scene> CPrologoScene::createScene() {
    auto scene = Scene::create();
    scene->addChild(makeWith<CPrologoScene>(&CPrologoScene::init));
    return scene;
}

bool CPrologoScene::init() {
    logLine("init CPrologoScene");
    setTag(layerTag);
    // The show battle is to be seen at its own pace.
    Settings::set("battle_speed", false);
    Settings::set("battle_autoplay", false);
    Settings::flush();
    GameStatus = G_STATUS_PROLOGUE;
    initPrologo();
    game().ga_send_view("PROLOGUE");
    return true;
}

void CPrologoScene::initPrologo() {
    loadTalks(firstTale, 0);
    drawPrologo();
}

// Carries out the present step without moving on. A narrated step comes through here once for each
// of its lines, so its perform must bear repeating: with three lines, lightRealm runs three times.
void CPrologoScene::drawPrologo() {
    const Step& step = steps[step_];
    if (step.perform) step.perform(*this);
    // Whatever perform has started must lead on by itself: a talk through nextPrologo, the preview
    // through checkNextTick.
    if (step.seconds == Step::open) return;
    if (step.seconds == Step::narrated) return drawPrologoContents();
    callAfter(step.seconds, this, &CPrologoScene::nextPrologo);
    // This follows perform, which may have cleared the stage or set everything fading: the button
    // is then made anew, or its fade is stopped.
    if (step_ != beforeFirstTalk) updateSkipButton();
}

// There is no check for the end of the table, because the last step is open and closes the story
// instead of coming back here.
void CPrologoScene::nextPrologo() {
    ++step_;
    drawPrologo();
}

void CPrologoScene::updateSkipButton() {
    if (!skipButton_)
        skipButton_ =
            SetButton(this, "ui_prologo_skip.png", {this, &CPrologoScene::SkipPrologoCB},
                      {.name = "SkipButton", .x = Width - 100, .y = Height - 50, .z = Z::Skip, .press = Press::Grow});
    // setTutorialText hides the button during a talk, and the next timed step brings it back.
    skipButton_->setVisible(true);
    SetAllStopAction(skipButton_->parent());  // it stays when everything else fades
}

// From step 27 on a skip ends the story. Before step 22 it leads to the aide's talk: pressed in
// step 10, it goes on at step 22 with entry 9. In steps 25 and 26 the present step starts again on
// an empty stage.
void CPrologoScene::SkipPrologoCB() {
    // Ends what runs on the layer itself, such as the shake of panAndQuake. clearStage takes away
    // the children alone.
    stopAllActions();
    clearStage();
    if (step_ >= secondTalk) return closePrologo();
    if (step_ < beforeFirstTalk) {
        step_ = beforeFirstTalk;
        loadTalks(firstTale, firstTaleTalk);
    }
    drawPrologo();
}

void CPrologoScene::clearStage() {
    removeAllChildren();
    // Reset by hand, so that updateSkipButton makes a new button even if something still holds the
    // old one, as may be while its own callback runs.
    skipButton_ = nullptr;
}

void CPrologoScene::closePrologo() {
    game().initStartData();
    game().hiredMercenaries.clear();  // they were only lent for the show battle
    GameStatus = G_STATUS_NICKNAME;
    // The pictures are taken down before the caches they may draw from are emptied.
    clearStage();
    game().removeAllSkeletonCache();
    game().removeAllSpriteCache();
    Director::popScene();
}

// ---- Words

void CPrologoScene::loadTalks(int tale, int entry) {
    // setTutorialText passes this number on to the talk layer, so it must agree with the entries
    // in talks_.
    game().tutorialInfo->step = tale;
    talks_ = tables().getTutorialVectorData(tale);
    talkEntry_ = entry;
    line_ = 0;
}

void CPrologoScene::drawPrologoContents() {
    // Beyond the last entry no call is arranged, and the story stands still here.
    if (talkEntry_ >= talks_.items().size()) return logLine("iStep error !!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
    const Value& talk = talks_.items()[talkEntry_];
    const auto& lines = talk["contents"].items();
    // An entry without lines shows an empty text and still leads on after its next_time.
    std::string text = line_ < lines.size() ? narration(lines[line_].text()) : "";

    Label* label = _putStrShadow(this, center, talk["y"].toInt(), text, lineStyle, Z::Line);
    label->setOpacity(0);
    // The line is on the screen for view_time and one second more: with a view_time of 2, three
    // seconds. next_time runs from the same moment, so when it is shorter than that, two lines
    // overlap.
    label->run(act::sequence(
        {act::fadeIn(0.5f), act::wait(talk["view_time"].toFloat()), act::fadeOut(0.5f), act::removeSelf()}));
    callAfter(talk["next_time"].toFloat(), this, &CPrologoScene::nextPrologoTalk);
}

// With two lines, the first call finds line_ at 1 and draws the step again; the second finds 2,
// and the story moves on. The entry has to be advanced before nextPrologo, which may draw the next
// narrated step at once.
void CPrologoScene::nextPrologoTalk() {
    if (++line_ < talks_.items()[talkEntry_]["contents"].items().size()) return drawPrologo();
    line_ = 0;
    ++talkEntry_;
    nextPrologo();
}

void CPrologoScene::setTutorialText() {
    if (skipButton_) skipButton_->setVisible(false);
    game().PlayBGM(Music::Talk);
    auto talk = CTutorialLayer::create();
    // The talk gets the present entry, and talkEntry_ already points at the one after it. The end
    // of the talk calls nextPrologo.
    talk->setPreView(game().tutorialInfo->step, static_cast<int>(talkEntry_++), {this, &CPrologoScene::nextPrologo});
    addChild(talk, Z::TalkBox, talkBoxTag);
}

// ---- Pictures

EffSprite* CPrologoScene::showPicture(std::string_view picture, float fadeSeconds, float scale, Vec2 place) {
    picture_ = drawEffSprite(this, picture, {.x = place.x, .y = place.y, .scale = scale});
    fadeIn(picture_, fadeSeconds);
    return picture_;
}

void CPrologoScene::dismissPicture(float seconds) {
    // A fade-in that is still running would work against the fade-out.
    picture_->stopAllActions();
    picture_->run(act::sequence({act::fadeOut(seconds), act::removeSelf()}));
}

void CPrologoScene::movePicture(float seconds, Vec2 place, float scale) {
    picture_->run(act::together({act::moveTo(seconds, place), act::scaleTo(seconds, scale)}));
}

void CPrologoScene::panPicture(Vec2 place) { picture_->run(act::ease(Ease::CircularOut, act::moveTo(1, place))); }

void CPrologoScene::panAndQuake(Vec2 place) {
    panPicture(place);
    // The wait is as long as the pan, so the shake begins when the picture arrives. Together they
    // take 1.5 of the step's 2 seconds. The shake runs on the layer, and so moves all that is on
    // it.
    run(act::sequence({act::wait(1), Shake::actionWithDuration(0.5f, 10)}));
}

void CPrologoScene::shatterPicture() {
    auto shards = ShatteredSprite::shatterWithSprite(picture_, 5, 7, 10, 0.1f, ShatteredSprite::Flight::Radial);
    // Hidden after the shards have been made from it, not before. Without shards the picture
    // simply vanishes.
    picture_->setOpacity(0);
    if (!shards) return;
    drawSprite(this, shards, {.z = Z::Shards});
    shards->run(act::fadeOut(1.5f));
}

// Needs the world in picture_. The flags grow from nothing, and the lands stay transparent until
// lightRealm, which finds both by their tags.
void CPrologoScene::drawRealms() {
    picture_->setGray();
    for (int i = 0; const auto& [flagPicture, place, landPicture, corner] : realms) {
        EffSprite* flag = drawEffSprite(
            this, flagPicture, {.x = place.x, .y = place.y, .z = Z::Flag, .scale = 0, .tag = firstFlagTag + i});
        flag->setGray();
        flag->run(act::scaleTo(0.5f, 1));
        drawSprite(this, landPicture,
                   {.x = corner.x, .y = corner.y, .z = Z::Land, .tag = firstLandTag + i, .anchor = Anchor::bottomLeft})
            ->setOpacity(0);
        ++i;
    }
}

// One flag at a time has its colours, but lands lit earlier stay visible, so after the third call
// all three are seen.
void CPrologoScene::lightRealm(int realm) {
    for (int i = 0; i < std::ssize(realms); ++i) {
        auto* flag = child<EffSprite>(firstFlagTag + i);
        i == realm ? flag->setNormal() : flag->setGray();
    }
    childByTag(firstLandTag + realm)->run(act::fadeTo(1, 255));
}

void CPrologoScene::lightAllRealms() {
    picture_->setNormal();
    for (int i = 0; i < std::ssize(realms); ++i) child<EffSprite>(firstFlagTag + i)->setNormal();
}

// ---- The show battle

void CPrologoScene::checkPreview() {
    // The talk's callback may come while its layer is still a child, so this asks again in every
    // frame until the layer has gone.
    if (childByTag(talkBoxTag)) return;
    clearStage();
    unschedule("checkPreview");
    Director::runLater(this, &CPrologoScene::goPreview);
}

void CPrologoScene::goPreview() {
    logLine("goPreview !!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
    GameStatus = G_STATUS_PROLOGUE_PREVIEW;
    // Set before the battle covers this scene, so that the story goes on with step 25 when
    // checkNextTick draws it again.
    step_ = afterBattle;
    prepareShowBattle();
    Director::pushScene(kelMorBattleScene::createScene());
    schedule("checkNextTick", 0, {this, &CPrologoScene::checkNextTick});
}

void CPrologoScene::checkNextTick() {
    // The parent is the scene from createScene. While the battle's scene runs in its place, there
    // is nothing to do.
    if (Director::runningScene() != parent()) return;
    unschedule("checkNextTick");
    // checkPreview left the stage empty, so the world is drawn at once and stands until step 26
    // replaces it.
    drawSprite(this, worldPicture);
    Director::runLater(this, &CPrologoScene::drawPrologo);
}
