/*
 * Creates the overlay, draws the hero with his army slots, and switches the overlay between views.
 * create runs initData, which settles on a game state and then builds buttons, badges and the
 * player's figures. setUIView walks a table of elements and sends each aside, fades it or brings
 * it home, as the view demands. Elements are held weakly, and a null one means that this overlay
 * lacks it.
 */
#include "Classes/village/hud/kelMorUILayer.h"

#include "Classes/common/drawing/Buttons.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/hud/ArmyFrame.h"
#include "Classes/village/scene/kelMorGameScene.h"
#include "engine/scene/Actions.h"

#include <optional>

RefPtr<kelMorUILayer> kelMorUILayer::create(CGlobalData* game) {
    return makeWith<kelMorUILayer>(&kelMorUILayer::initData, game);
}

bool kelMorUILayer::initData(CGlobalData* game) {
    game_ = game ? game : CGlobalData::getInstance();
    initUI();
    return true;
}

void kelMorUILayer::initUI() {
    for (const char* sheet : {"LayoutText.plist", "LayoutImageText.plist", "Temp_Texture_01.plist"})
        addPlistCache(sheet);
    // The order matters: initMyInfo draws into the PlayerInfo element and ends in drawMyInfo,
    // which sets badges.
    initButtons();
    initBadges();
    initMyInfo();
}

void kelMorUILayer::removeElement(Element which) {
    // The parent is the menu made for this one button, so the menu goes with it. Not for the army
    // frame, which hangs directly on the layer: its parent is the whole overlay.
    if (Node* button = element(which)) button->parent()->removeFromParent();
    setElement(which, nullptr);
}

// ---- The hero and his armies

void kelMorUILayer::initArmyFrame() {
    addElement(Element::Hero, "ui_main_hero_frame.png",
               {.name = "HeroButton", .x = 85, .y = 75, .z = frontZ, .tag = 516, .press = Press::Nothing});
    auto frame = ArmyFrame::create(game_, {this, &kelMorUILayer::ButtonCB});
    addChild(frame);
    armyFrame_ = frame;
    setElement(Element::ArmyFrame, frame);
    // Comes last, as it needs both the Hero element and armyFrame_.
    drawFrame();
}

void kelMorUILayer::drawFrame(Flip flip) {
    drawHeroFace();
    flip == Flip::Yes ? armyFrame_->flipSlots() : armyFrame_->drawSlots();
}

void kelMorUILayer::drawHeroFace() {
    constexpr int faceTag = 118;
    const CHeroData* hero = game_->currentHero;
    Node* frame = element(Element::Hero);
    // The old face goes first, or each redraw would lay another one on top.
    frame->removeChildByTag(faceTag);
    drawSprite(frame, hero ? heroFace(hero->heroId, hero->level) : "ui_hero_face_lock.png", {.z = -1, .tag = faceTag});
    showActionPoints();
}

void kelMorUILayer::doSlotOpenAction(int slot) { armyFrame_->doSlotOpenAction(slot); }

// ---- Views

namespace {

constexpr float viewSeconds = 0.3f, soonerSeconds = 0.2f;

enum class Way { Back, Away };

/// An element fades as one, so what is pale or unseen in it is the same afterwards.
void SetActon(Node* node, Vec2 position, Way way) {
    SetAllPassOpacity(node);
    // Stops a move or fade still running from the previous view, which would otherwise pull
    // against the new one.
    node->stopAllActions();
    node->run(act::moveTo(way == Way::Away ? viewSeconds : soonerSeconds, position));
    // Going away, the fade takes 0.2 of the 0.3 seconds, so the element is gone before it stops
    // moving. Coming back, it arrives after 0.2 and is fully visible after 0.3.
    node->run(way == Way::Away ? act::fadeOut(soonerSeconds) : act::fadeTo(viewSeconds, 255));
}

void fadeAway(Node* node) {
    SetAllPassOpacity(node);
    node->run(act::fadeOut(viewSeconds));
}

}  // namespace

void kelMorUILayer::setUIView(UIView view) {
    /// Where an element goes, if it gives way at all.
    struct GivingWay {
        Element element;
        std::optional<Vec2> toBuildingPanel, toPlacement;
        bool toFullScreen = true;
    };
    using enum Element;
    constexpr Vec2 left{-256, 0}, right{128, 0}, farRight{256, 0}, down{0, -135};
    // Offsets count from an element's home, and an empty one means that it stays: Shop moves 128
    // to the right for a building panel but 135 down for a placement, while MedalShop doesn't move
    // for a placement. The resource counters aren't listed, as setCountersVisible handles them.
    static constexpr GivingWay ways[] = {
        {RankBox, {}, {}},
        {WarBook, left, farRight},
        {LordQuests, left, right},
        {Packages, left, left},
        {Roulette, left, left},
        {DevelopmentQuests, left, left},
        {LevelUpRewards, left, left},
        {BurningTime, left, left},
        {Quests, farRight, farRight},
        {Friends, farRight, right},
        {Settings, right, right},
        {Mail, right, right},
        {Chat, right, right},
        {EventPage, right, right},
        {Attendance, right, right},
        {NewUserAttendance, right, right},
        {Platform, right, right, false},
        {Achievements, right, right, false},
        {PlatformLogin, right, right, false},
        {TreasureStore, right, right},
        {MedalShop, right, {}},
        {Shop, right, down},
        {PendingPurchase, right, down},
        {Battle, down, down},
        {Stage, down, down},
        {Hero, down, down},
        {ArmyFrame, down, down},
    };

    bool isNormal = view == UIView::Normal;
    view_ = view;
    if (game_->tutorialInfo->isRunning && game_->gameScene)
        if (Node* tutorial = game_->gameScene->childByTag(kelMorGameScene::tutorialTag)) tutorial->setVisible(isNormal);
    _enableButtons(this, isNormal);
    // Hiding skips the moves below, so the elements stay where the view before had put them.
    if (view == UIView::Hidden) return setVisible(false);

    for (const GivingWay& way : ways) {
        Node* node = element(way.element);
        if (!node) continue;
        if (isNormal) SetActon(node, {}, Way::Back);
        if (view == UIView::BuildingPanel && way.toBuildingPanel) SetActon(node, *way.toBuildingPanel, Way::Away);
        if (view == UIView::Placement && way.toPlacement) SetActon(node, *way.toPlacement, Way::Away);
        if (view == UIView::FullScreen && way.toFullScreen) fadeAway(node);
    }
    // The rank panel is no element and never moves, so its target is its own position and only the
    // fade has an effect.
    if (rankPanel_ && isNormal) SetActon(rankPanel_, rankPanel_->position(), Way::Back);
    if (rankPanel_ && view == UIView::FullScreen) fadeAway(rankPanel_);
    if (isNormal) {
        setCountersVisible(true);
        chatPreview_->stopAllActions();
        // show has to come first, because the other branch ends in hide and a fade alone would
        // stay unseen.
        chatPreview_->run(act::sequence({act::show(), act::fadeIn(viewSeconds)}));
    } else if (view != UIView::Placement) {
        chatPreview_->stopAllActions();
        chatPreview_->run(act::sequence({act::fadeOut(viewSeconds), act::hide()}));
    }
}
