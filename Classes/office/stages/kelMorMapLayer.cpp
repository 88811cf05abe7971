/*
 * Draws the explore map of one chapter and opens the pop-ups of its stages. init settles the
 * chapter in the shared stage record and draws the buttons, the selector and a curtain; the map
 * itself comes with drawMap, which a change of chapter schedules as well. loadedChapter_ names the
 * chapter that is drawn, while the record may already hold the next one. A pop-up asked for while
 * the layer is not running waits in pendingPopups_ until the entrance has finished.
 */
#include "Classes/office/stages/kelMorMapLayer.h"

#include "Classes/Components/Menu/RScrollViewController.h"
#include "Classes/app/BackCode.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/CExploreStageNode.h"
#include "Classes/office/stages/CExploreStagePopupLayer.h"
#include "Classes/office/stages/ExploreChapterNode.h"
#include "Classes/office/stages/StageRules.h"
#include "Classes/onboarding/tutorial/CTutorialManager.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/data/Format.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr int mapWidth = 2 * Width;
constexpr int stagesPerPicture = 10;
constexpr float curtainSeconds = 0.3f;

CStageInfo& progress() { return *game().stageInfo; }
// Chapter 3, half 2 gives "stageMap_03_02.png".
std::string pictureOf(int chapter, int half) { return formatted("stageMap_%02d_%02d.png", chapter, half); }

/// White, with clouds along its right edge.
Node* drawCurtain(Node* map, int z) {
    constexpr int curtainTag = 4000;
    auto curtain = ColorLayer::create(white);
    map->addChild(curtain, z, curtainTag);
    // The clouds begin where the white ends, so they lead when the curtain comes in from the left
    // and trail when it leaves that way.
    stretchTo(drawSprite(curtain, "stageMap_cloud_left.png", {.x = Width, .y = 0, .anchor = Anchor::bottomLeft}), Width,
              Height);
    return curtain;
}

void queueGuide() {
    std::optional<ETutorial> guide = guideOfMap(progress());
    if (guide && !game().tutorialInfo->isRunning) CTutorialManager::getInstance()->addTutorialOnce(*guide);
}

CExploreStageNode::Status statusOf(int chapter, int stage) {
    using enum CExploreStageNode::Status;
    // Asked first, so a stage that is both cleared and reachable shows as Cleared, not as Next.
    if (isStageCleared(progress(), chapter, stage)) return Cleared;
    return isStageReachable(progress(), chapter, stage) ? Next : Locked;
}

}  // namespace

RefPtr<kelMorMapLayer> kelMorMapLayer::create() { return makeWith<kelMorMapLayer>(&kelMorMapLayer::init); }
kelMorMapLayer::kelMorMapLayer() = default;
kelMorMapLayer::~kelMorMapLayer() = default;

bool kelMorMapLayer::init() {
    for (std::string_view sheet : {"UI_ExploreStage.plist", "Merc2UI.plist"}) addPlistCache(sheet);
    // The exchange resets the flag, so the step to the next chapter is taken once. After chapter 3
    // this gives 4, and the limit below brings it back to 3 if 4 isn't open.
    if (std::exchange(progress().chapterCleared, false)) progress().chapter = progress().lastClearedChapter + 1;
    // It may have been left at one that isn't open yet.
    progress().chapter = std::min(progress().chapter, lastOpenChapter(progress()));
    setTouchEnabled(true);
    drawFrameButtons();
    drawBattleButtons();
    drawChapterSelector();

    Node* curtain = drawCurtain(this, 0);
    curtain->setPosition(-Width - MidX, 0);
    curtain->run(act::moveTo(curtainSeconds, {0, 0}));
    queueGuide();
    return true;
}

void kelMorMapLayer::onEntranceFinished() {
    Layer::onEntranceFinished();
    if (pendingPopups_.empty()) return;
    auto [chapter, stage] = pendingPopups_.front();
    // Taken off before the call, because openStageInfoPopup can queue it again. One request is
    // opened per entrance, the oldest first.
    pendingPopups_.pop_front();
    openStageInfoPopup(chapter, stage);
}

void kelMorMapLayer::cleanup() {
    // The pop-up hangs on the game scene, not on this layer, so it would not go away with the map.
    if (popup_) popup_->close();
    Layer::cleanup();
}

// ---- Chapters

void kelMorMapLayer::drawChapterSelector() {
    chapterNode_ = ExploreChapterNode::createWithChapter(progress().chapter);
    chapterNode_->chapterChangedCallback = {this, &kelMorMapLayer::changeChapter};
    chapterNode_->setVisible(progress().chapter >= 1);
    drawSprite(this, chapterNode_, {.y = Height - 120, .z = 100});
}

void kelMorMapLayer::changeChapter(int chapter) {
    constexpr float outOfSight = Width + mapWidth;
    // The record takes the new chapter at once, and the old value tells the direction: from 2 to 3
    // the map leaves to the left.
    bool isLater = chapter > std::exchange(progress().chapter, chapter);
    // Those in sight still belong to the chapter before.
    if (stagePoints_) stagePoints_->setEnabled(false);
    if (scrollController_)
        scrollController_->getScrollView()->run(act::moveTo(0.1f, {isLater ? -outOfSight : outOfSight, 0}));
    // Later than the 0.1 seconds of the slide, so the old map is out of sight before it is
    // replaced.
    scheduleOnce("drawMap", 0.15f, {this, &kelMorMapLayer::drawMap});
}

// ---- The map

void kelMorMapLayer::drawMap() {
    int chapter = progress().chapter;
    bool scrolls = chapter > 0;
    // Before loadedChapter_ changes, since closeMap needs it to know whose pictures to drop. From
    // chapter 2 to 3 both pictures of chapter 2 go; when the same chapter is drawn again they
    // stay.
    closeMap();
    loadedChapter_ = chapter;
    // Without notice, as the selector's callback is changeChapter, which would schedule another
    // drawMap.
    if (scrolls) chapterNode_->setChapter(chapter, ExploreChapterNode::Notify::No);

    auto background = Layer::create();
    drawPictures(background);
    drawStagePoint(background);

    scrollController_ = RScrollViewController::create();
    scrollController_->setScrollViewSize(Director::size);
    scrollController_->setScrollViewContentSize({mapWidth, Height});
    scrollController_->setScrollViewBackgroundLayer(background);
    scrollController_->setScrollDirection(RScrollViewControllerDirection::Horizontal);
    // Chapter 0 has a single picture, so there is nothing to scroll to.
    scrollController_->setScrollEnabled(scrolls);
    scrollController_->setScrollBounces(scrolls);
    addChild(scrollController_->getScrollView());
    // Needs the focus that drawStagePoint has just set.
    setMapOffset(focusX_);

    // It covers the new map from the start, slides away to the left and then removes itself.
    drawCurtain(this, 1)->run(act::sequence({act::moveTo(curtainSeconds, {-Width - 456, 0}), act::removeSelf()}));
}

void kelMorMapLayer::closeMap() {
    if (!scrollController_) return;
    scrollController_->destroyController();
    // The member is emptied first, so setMapTouch and setMapOffset find no controller from here
    // on.
    std::exchange(scrollController_, nullptr)->getScrollView()->removeFromParent();
    if (loadedChapter_ == progress().chapter) return;
    for (int half : {1, 2}) removeSpriteCache(pictureOf(loadedChapter_, half));
}

void kelMorMapLayer::drawPictures(Node* background) const {
    auto draw = [&](int half) {
        Sprite* picture = drawSprite(background, pictureOf(loadedChapter_, half), {.x = MidX + Width * (half - 1)});
        stretchTo(picture, Width, Height);
        return picture;
    };
    Sprite* first = draw(1);
    // With a single picture both clouds go onto that one.
    Sprite* last = loadedChapter_ > 0 ? draw(2) : first;
    drawSprite(first, "stageMap_cloud_left.png", {.x = first->width() / 5.4f, .y = 0, .anchor = Anchor::bottomRight});
    drawSprite(last, "stageMap_cloud_right.png",
               {.x = last->width() / 5 * 3.541f, .y = 0, .anchor = Anchor::bottomLeft});
}

void kelMorMapLayer::drawStagePoint(Node* background) {
    // The view looks a little ahead of the next stage.
    constexpr float lookAhead = 1.25f;
    int chapter = loadedChapter_;
    auto menu = Menu::create();
    menu->setPosition(0, 0);
    background->addChild(menu);
    stagePoints_ = menu;
    stagePositions_.clear();

    for (int stage = 1; stage <= tables().getStageDestoryCount(chapter); ++stage) {
        auto status = statusOf(chapter, stage);
        auto open = [this, chapter, stage] {
            game().PlayEffect(Effect::Button);
            openStageInfoPopup(chapter, stage);
        };
        auto point = CExploreStageNode::createWithStageInfo(status, chapter, stage, {this, open});
        // A stage without a point gets no position either, and moveFocusMapOffset then ignores it.
        if (!point) continue;
        const Value& entry = tables().getStageDestory(chapter, stage);
        // MapPointX counts within its own picture. Stage 10 at 300 stays at 300, while stage 11 at
        // 300 moves to 300 + Width.
        auto x = static_cast<float>(entry["MapPointX"].toInt() + (stage > stagesPerPicture ? Width : 0));
        point->setPosition(x, static_cast<float>(entry["MapPointY"].toInt()));
        menu->addChild(point);
        stagePositions_[stage] = x;
        // A next stage at 400 puts the focus at 500.
        if (status == CExploreStageNode::Status::Next) focusX_ = x * lookAhead;
    }
}

void kelMorMapLayer::setMapOffset(float x) {
    if (scrollController_ && loadedChapter_ > 0)
        scrollController_->setContainerPosition({std::clamp<float>(MidX - x, Width - mapWidth, 0), 0});
}

void kelMorMapLayer::moveFocusMapOffset(int stage) {
    auto found = stagePositions_.find(stage);
    if (found == stagePositions_.end()) return;
    focusX_ = found->second;
    setMapOffset(focusX_);
}

void kelMorMapLayer::setMapTouch(bool enabled) {
    if (scrollController_) scrollController_->setScrollTouchEvent(enabled);
}

// ---- The pop-up of a stage

void kelMorMapLayer::openStageInfoPopup(int chapter, int stage) {
    if (!mayOpenStage(progress(), chapter, stage)) return;
    // Only requests that passed the check above are queued, and they are checked again when their
    // turn comes.
    if (!isRunning()) return pendingPopups_.push_back({chapter, stage});

    closePop();
    auto popup = CExploreStagePopupLayer::create(chapter, stage);
    popup->armyManagerCallback = {this, [this] {
                                      office().press(OfficeButton::EditHuntingTeam);
                                      makeWayForTeam();
                                  }};
    popup->closeCallback = {this, &kelMorMapLayer::showButtons};
    popup->show(game().gameScene, OfficeZ::Panel, BackCode::StageInfo, SPopupLayer::Entrance::AtOnce);
    popup_ = popup;
    // Comes last, because closing an earlier pop-up can run showButtons, and the slide started
    // last replaces the other.
    hideButtons();
}

// With stageNumber at 4 this asks for stage 5. Whether that one may be entered is left to
// openStageInfoPopup.
void kelMorMapLayer::showNextStagePop() { openStageInfoPopup(progress().chapter, progress().stageNumber + 1); }

void kelMorMapLayer::closePop() {
    if (auto* popup = game().gameScene->child<SPopupLayer>(CExploreStagePopupLayer::nodeName)) popup->close();
}
