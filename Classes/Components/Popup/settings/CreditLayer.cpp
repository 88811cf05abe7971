/*
 * Shows the credits as a long list that moves upwards by itself over a darkened screen. The list
 * starts at its lowest offset and an action carries it to 0, while updateFrame checks in each
 * frame whether it has arrived. A touch stops the action; lifting the finger only sets a flag, and
 * updateFrame starts the movement again once the list is no longer dragged. The close button, the
 * back key and the end of the list all lead to hideCredit, which fades the layer out before
 * removeCredit takes it away.
 */
#include "Classes/Components/Popup/settings/CreditLayer.h"

#include "Classes/Components/Popup/settings/CreditData.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"
#include "engine/ui/ScrollView.h"

#include <ranges>

namespace {

// For the whole way; from a place further on, startAutoScroll takes a matching part of it.
constexpr float passSeconds = 32;
constexpr int autoScrollTag = 10'000;
constexpr std::string_view closePicture = "sns_close.png";

constexpr TextStyle heading{.size = 35};
constexpr TextStyle person{.size = 26};
constexpr TextStyle role{.size = 26, .color = {255, 255, 0}, .align = Align::Right};

/// From this height upwards. Answers how much it takes.
float drawRow(Node* list, const CreditData& row, float y) {
    constexpr float lineHeight = 21;
    const int line = whole(y + lineHeight / 2);
    switch (row.kind) {
        case CreditData::Kind::Logo: {
            const float logo = drawSprite(list, row.value, {.x = MidX, .y = y, .anchor = Anchor::bottom})->height();
            // The title stands 50 above the picture's upper edge. A logo 120 high has it at y +
            // 170 and takes 200 in all.
            _putStr(list, MidX, whole(y + logo + 50), row.title, heading);
            return logo + 80;
        }
        case CreditData::Kind::Heading:
            _putStr(list, MidX, whole(y + 30), row.title, heading);
            return 60;
        case CreditData::Kind::Role:
            // The role ends 20 left of the middle and the name begins 20 right of it, which leaves
            // a gap of 40.
            if (!row.title.empty()) _putStr(list, MidX - 20, line, row.title, role);
            _putStr(list, MidX + 20, line, row.value, person.aligned(Align::Left));
            break;
        case CreditData::Kind::Name:
            _putStr(list, MidX, line, row.value, person);
            break;
        case CreditData::Kind::LegalNotice:
            _putStrFont(list, MidX, line, Deployment::text("legalNotice"), person);
            break;
    }
    return lineHeight;
}

}  // namespace

RefPtr<CreditLayer> CreditLayer::create() { return makeWith<CreditLayer>(&CreditLayer::init); }
CreditLayer::CreditLayer() = default;
CreditLayer::~CreditLayer() = default;

bool CreditLayer::init() {
    game().PlayBGM(Music::Credits);
    setTouchEnabled(true);
    addChild(ColorLayer::create({0, 0, 0, 180}));
    drawList();
    SetButton(this, closePicture, {this, &CreditLayer::hideCredit},
              {.name = "CloseButton", .x = 1216, .y = 669, .z = frontZ});
    startAutoScroll();
    schedule("updateFrame", 0, {this, &CreditLayer::updateFrame});
    backKey().pushSubSeq(BackCode::Credits);
    return true;
}

void CreditLayer::drawList() {
    list_ = ScrollView::create(Director::size);
    list_->setBounces(false);
    drawSprite(this, list_, {.name = "CreditList"});

    // Rows are laid from the bottom up, so the table is read backwards and a row's spacing is
    // added before the row itself. The legal notice starts at Height + 30 and takes 21; with the
    // 100 below the last logo, that one starts at Height + 151.
    float y = Height;
    for (const CreditData& row : CreditData::all() | std::views::reverse) {
        y += row.spacing;
        y += drawRow(list_, row, y);
    }
    list_->setInnerSize({Width, y + Height});
    list_->setOffset(list_->minOffset());
}

// ---- Scrolling

void CreditLayer::startAutoScroll() {
    stopAutoScroll();
    list_->stopScrolling();
    // Keeps the speed the same wherever the list was let go. With a lowest offset of -6400 and the
    // list at -1600, a quarter is left, which takes 8 of the 32 seconds.
    const float partLeft = list_->offset().y / list_->minOffset().y;
    list_->container()->run(act::moveTo(passSeconds * partLeft, {}))->setTag(autoScrollTag);
}

void CreditLayer::stopAutoScroll() { list_->container()->stopActionsByTag(autoScrollTag); }

bool CreditLayer::onTouchBegan(Touch&) {
    // A new finger cancels a restart that is still waiting for the next frame.
    resumePending_ = false;
    stopAutoScroll();
    return true;
}

void CreditLayer::updateFrame() {
    // Checked before the dragging, so pulling the list to its end by hand closes the credits too.
    if (list_->offset().y >= 0) return hideCredit();
    if (!resumePending_ || list_->isDragging()) return;
    resumePending_ = false;
    startAutoScroll();
}

// ---- The end

void CreditLayer::hideCredit() {
    // The close button and the back key can still call this during the fade; without the flag a
    // second sequence would start.
    if (std::exchange(hiding_, true)) return;
    unschedule("updateFrame");
    backKey().deleteSubSeq(BackCode::Credits);
    SetAllPassOpacity(this);
    run(act::sequence({act::fadeOut(0.4f), act::wait(0.1f), act::call(this, &CreditLayer::removeCredit)}));
}

void CreditLayer::removeCredit() {
    if (kelMorGameScene* village = game().gameScene) village->playMusic();
    // The layer may be gone after this, so the task below captures nothing of it.
    removeFromParent();
    // Pictures stay for as long as something shows them, which is until the frame ends.
    Director::runLater([] {
        removeSpriteCache(closePicture);
        for (const CreditData& row : CreditData::all())
            if (row.kind == CreditData::Kind::Logo) removeSpriteCache(row.value);
    });
}
