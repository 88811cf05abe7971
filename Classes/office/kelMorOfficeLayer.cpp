/*
 * Runs the war office from opening to release and draws the frame around its views. initBG builds
 * the frame and shows the busy indicator; after the transition finishOpening calls drawBG, which
 * looks up the row of viewId, loads its sheets and puts the new OfficeScreen in screen_.
 * closeAction plays the closing animation, whose last step, ReleaseBG, empties the layer and tells
 * the village. openState_ guards this course: drawing and switching views have no effect unless
 * the office is opening or open. Since title, background and bar are looked up by viewId, it must
 * be set before they are drawn.
 */
#include "Classes/office/kelMorOfficeLayer.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/app/BackCode.h"
#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/drawing/CMyTableView.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Icons.h"
#include "Classes/common/drawing/NodeTree.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CBattleInfo.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/OfficeResourceBar.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/OfficeTouches.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/equipment/ItemListState.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "Classes/office/teams/Teams.h"
#include "Classes/village/VillageStatus.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "Classes/village/hud/kelMorUILayer.h"
#include "Classes/village/map/kelMorWorldLayer.h"
#include "engine/data/Format.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Actions.h"

using namespace Office;

kelMorOfficeLayer& Office::office() { return *game().officeLayer; }

namespace {

constexpr float transitionSeconds = 0.3f;

constexpr std::string_view frameSheets[] = {"MercTitleUI.plist", "MainUI.plist", "Temp_Texture_01.plist",
                                            "GuildLayer_Texture_01.plist"};
constexpr std::string_view sheetsOfAllViews[] = {"MercButtonUI.plist", "Merc2UI.plist", "MercImageText.plist"};
// ReleaseBG drops these when the office has closed. The list differs from the sheets loaded above:
// MainUI.plist, for one, is loaded with the frame but is not removed here.
constexpr std::string_view releasedSheets[] = {
    "MercTitleUI.plist", "MercImageText.plist", "UI_ResourceItem.plist",     "UI_Hunt_Common.plist",
    "gacha_imgs.plist",  "GuildText.plist",     "GuildImageText.plist",      "WeaponLayer_Texture_01.plist",
    "UI_Explore.plist",  "Text_Explore.plist",  "collectionImageText.plist", "HeroSkills.plist",
};

void load(std::span<const std::string_view> sheets) {
    for (std::string_view sheet : sheets) addPlistCache(sheet);
}

/// The stage map brings its own background, back button and back-key code.
bool isStageMap(OfficeView view) { return view == OfficeView::StageMap || view == OfficeView::NextStage; }

void showVillage(bool visible) {
    if (game().worldLayer) game().worldLayer->setVisible(visible);
}

/// Some views explain themselves when the office opens on them for the first time.
void startGuideOf(OfficeView view) {
    constexpr int guildGuide = 684, plunderGuide = 618, nobleGuide = 682, armyOfficeLevelOfNobles = 7;
    const CObjectManager* armyOffice = game().armyOffice;
    if (view == OfficeView::Guild) game().tutorialInfo->startIfDue(guildGuide);
    if (view == OfficeView::FindOpponent) game().tutorialInfo->startIfDue(plunderGuide);
    // The level must match exactly: at level 8 this guide no longer starts from here. The test for
    // a missing army office has to come before its level is read.
    if (view == OfficeView::ArmyManager && armyOffice && armyOffice->getOBJ_Level() == armyOfficeLevelOfNobles)
        game().tutorialInfo->startIfDue(nobleGuide);
}

/// A rank-up whose result the player had not yet chosen when he left the game.
bool hasPendingCompound() { return game().pendingArmyCompound == 2 || game().pendingArmyCompound == 3; }

// Clears the old selection before the compound scene starts. The pending value is reset last, as
// the call needs it as its argument.
void resumeCompound() {
    office().armies().selectedArmy = nullptr;
    office().armies().selectedArmies.clear();
    goArmyCompoundScene(game().pendingArmyCompound);
    game().pendingArmyCompound = 0;
}

}  // namespace

RefPtr<kelMorOfficeLayer> kelMorOfficeLayer::create() { return make<kelMorOfficeLayer>(); }

kelMorOfficeLayer::kelMorOfficeLayer()
    : backButton(MenuItem::create({})),
      closeButton(MenuItem::create({})),
      background_(Node::create()),
      touches_(std::make_unique<OfficeTouches>()),
      armies_(std::make_unique<ArmyListState>()),
      items_(std::make_unique<ItemListState>()) {
    // The layers exist from the start, so getBGLayer and getListLayer give a node even before the
    // first opening.
    makeLayers();
}

kelMorOfficeLayer::~kelMorOfficeLayer() = default;

void kelMorOfficeLayer::makeLayers() {
    bgLayer_ = Layer::create();
    listLayer_ = ClippingLayer::create();
}

// ---- Opening

void kelMorOfficeLayer::initBG(OfficeView view) {
    // The old view ends while viewId still names it.
    endScreen();
    viewId = view;
    load(frameSheets);
    removeAllChildren();
    // New layers have no parent yet, which is how drawFrame knows that it must add them.
    makeLayers();
    battlePending = false;
    attackManagerTab = AttackManagerTab::None;
    armies_->forgetSelection();
    items_->forgetSelection();

    if (!game().heroList.empty()) game().SetSlotToHero();
    if (game().currentHero) heroId = game().currentHero->heroId;
    game().setMercLoadCache();
    backUpAttackTeam();

    drawFrame();
    if (!isStageMap(view)) {
        drawBackButton();
        drawCloseButton();
        // A stage map reached from an attack gets the two buttons but adds no back-key code. The
        // plain stage map gets neither from here.
        if (view != OfficeView::StageMapFromAttack) backKey().pushUnlessOnTop(BackCode::WarOffice);
    }
    beginOpening();
}

// Leaves the background, title and buttons in place and empties just the two layers. viewId is set
// before initResButton, which picks the bar's points by it.
void kelMorOfficeLayer::openAgain(OfficeView view) {
    endScreen();
    viewId = view;
    clearLayers();
    initResButton();
    beginOpening();
}

void kelMorOfficeLayer::beginOpening() {
    openState_ = State::Opening;
    contentId = OfficeContent::Front;
    showBusy(localizable("kelMorOfficeLayer_003"));
    // If the office is opened again while it is closing, this stops the closing sequence.
    // Otherwise its last step would run ReleaseBG and empty the new view. Scale and opacity are
    // then put back, as the animation may have left them halfway.
    stopAllActions();
    setScale(1);
    setOpacity(255);
    callAfter(transitionSeconds, this, &kelMorOfficeLayer::finishOpening);
}

void kelMorOfficeLayer::finishOpening() {
    // The state changes first, because onTouchBegan passes touches to a view only in this state.
    // The busy indicator from beginOpening ends within drawBG, through endScreen.
    openState_ = State::Open;
    setTouch(true);
    showVillage(false);

    bool resumes = viewId == OfficeView::ArmyManager && hasPendingCompound();
    // A rank-up that still awaits its choice goes before the guide; the two don't start together.
    if (!resumes) startGuideOf(viewId);
    drawBG();
    if (screen_ && resumes) Director::runLater(screen_.get(), resumeCompound);
    if (screen_) screen_->didOpen();
    // The callback is taken out before it runs, so it runs once, and a new one that it sets for
    // the next opening is not lost.
    std::exchange(onOpenedCallback, {})();
}

// ---- Closing

void kelMorOfficeLayer::closeAction(GuildArmy mercenary) {
    // A second call during the animation does nothing, so the steps below are not repeated.
    if (openState_ == State::Closing) return;
    // From here isOpen() is false, so late calls of drawBG or showView are ignored while the
    // office shrinks away from the player's use.
    openState_ = State::Closing;
    Pictures::cancelLoading();
    endScreen();
    setTouch(false);
    _enableButtons(this, false);
    stopSchedule();
    if (!battlePending) game().PlayEffect(Effect::Close);
    showVillage(true);

    // Old actions are stopped before the closing sequence starts, so that it isn't stopped with
    // them.
    SetAllStopAction(this);
    run(act::sequence({act::ease(Ease::BackOut, act::scaleTo(transitionSeconds, 1.2f)),
                       act::call(this, &kelMorOfficeLayer::ReleaseBG)}));
    // The fade takes 0.2 seconds and the scaling 0.3, so everything has faded by the time
    // ReleaseBG removes it.
    SetAllFadeOut(this, 0.2f);
    bgLayer_->removeChildByTag(OfficeTag::Transient);

    // What was not saved is dropped; only a mock battle comes back to the defence as it was left.
    bool editsDefence = viewId == OfficeView::DefenceFormation || viewId == OfficeView::SummonOrder;
    if (editsDefence && !battlePending) restoreDefence();
    if (attackManager()) restoreAttackTeam();
    if (GameStatus != G_STATUS_GO_BATTLE && mercenary == GuildArmy::Leaves)
        GuildLayer::CGuildDataManager::getInstance()->unequipGuildArmyFromArmySlot();

    BackCode top = backKey().checkSubSeq();
    // With one of the mail codes on top, the back-key sequence is kept and not reset.
    if (top != BackCode::Mail && top != BackCode::MailArmy) backKey().initVal();
    game().ga_send_view("FARM");
}

// Repeats some steps of closeAction, since it is public and may also be called without the
// animation before it.
void kelMorOfficeLayer::ReleaseBG() {
    openState_ = State::Closed;
    endScreen();
    setTouch(false);
    showVillage(true);
    stopAllActions();
    removeAllChildren();
    makeLayers();
    // Empty nodes stand in for the old ones and not null, because drawBackground calls background_
    // without a test and the buttons are promised never to be none.
    background_ = Node::create();
    backButton = MenuItem::create({});
    closeButton = MenuItem::create({});
    setScale(1);
    setOpacity(255);
    viewId = OfficeView::None;
    onOpenedCallback = {};

    for (std::string_view sheet : releasedSheets) removePlistCache(sheet);
    Director::runLater([] {
        game().removeAllSkeletonCache();
        game().removeAllSpriteCache();
    });
    // The marks for new cards and items last as long as the office is open, and go only when the
    // flag of their list is set. If the army manager was not shown, its cards are still marked as
    // new next time.
    if (armies_->armyManagerShown) game().newsInfo->newArmyKeys.clear();
    if (items_->newItemShown) game().newsInfo->newItemKeys.clear();
    armies_->forgetSelection();
    items_->forgetSelection();

    game().PushStatus(VillageStatus::BackToVillage);
    // The battle is announced only now, when the layer is empty. Taking the flag back keeps the
    // next closing from starting another one.
    if (std::exchange(battlePending, false)) GameStatus = G_STATUS_GO_BATTLE;
    if (game().uiLayer) game().uiLayer->drawFrame();
}

// ---- Views

void kelMorOfficeLayer::drawBG() {
    if (!isOpen()) return;
    endScreen();
    const ViewRow& row = rowOf(viewId);
    load(sheetsOfAllViews);
    load(row.sheets);
    drawTitle();
    bar_->setResButton(row.bar);

    // A row without a maker gets a plain OfficeScreen, so that screen_ is set for every view id.
    // It is stored and attached before drawView, which can therefore already reach it through the
    // office.
    RefPtr<OfficeScreen> view = row.make ? row.make() : nullptr;
    screen_ = view ? view : make<OfficeScreen>();
    addChild(screen_);
    screen_->drawView();
}

void kelMorOfficeLayer::showView(OfficeView view) {
    if (!isOpen()) return;
    viewId = view;
    drawBG();
}

void kelMorOfficeLayer::showView(OfficeView view, OfficeContent content) {
    // Set before the view is drawn, as showView draws at once.
    contentId = content;
    showView(view);
}

void kelMorOfficeLayer::initOfficeBG(OfficeView view, OfficeContent content) {
    if (!isOpen()) return;
    viewId = view;
    // The two layers keep their parent, so drawFrame does not add them a second time. The old
    // screen is taken off here as well, and drawBG then lets go of it.
    for (Node* child : children())
        if (child != bgLayer_.get() && child != listLayer_.get()) child->removeFromParent();
    drawFrame();
    showView(view, content);
}

void kelMorOfficeLayer::endScreen() {
    // screen_ is already null while the old view is being removed, so code that runs during the
    // removal finds no present view. The exchanged pointer keeps the object alive until then.
    if (screen_) std::exchange(screen_, nullptr)->removeFromParent();
    hideBusy();
}

void kelMorOfficeLayer::drawFrame() {
    if (!bgLayer_->parent()) {
        addChild(bgLayer_, OfficeZ::Content);
        addChild(listLayer_, OfficeZ::List);
    }
    initResButton();
    if (isStageMap(viewId)) return placeStageMap();
    std::string_view own = rowOf(viewId).background;
    // A view without a background of its own gets one by civilisation from age 2 on: age 2 with
    // civil 4 gives "il_warbg04.png", while age 1 gives "il_warbg00.png" whatever civil is.
    drawBackground(own.empty() ? formatted("il_warbg%02d.png", game().age >= 2 ? game().civil : 0) : std::string(own));
    background_->setOpacity(0);
    // Takes as long as the opening, so the background is fully there at about the time the view is
    // drawn.
    background_->run(act::fadeIn(transitionSeconds));
}

void kelMorOfficeLayer::drawBackground(std::string_view picture) {
    background_->removeFromParent();
    background_ = drawSprite(this, picture, {.x = 0, .y = 0, .tag = 1, .anchor = Anchor::bottomLeft});
    stretchTo(background_, Width, Height);
}

void kelMorOfficeLayer::drawTitle(std::string_view picture) {
    if (title_) title_->removeFromParent();
    const ViewRow& row = rowOf(viewId);
    // Compares the maker and not the view id, so the revenge title goes to all views that
    // makeAttackReadyView makes. battleInfo is read for those alone.
    bool isRevenge = row.make == makeAttackReadyView && game().battleInfo->isRevenge;
    // A picture that the caller gives wins over both the revenge title and the one in the row. If
    // none is left, the old title is gone and no new one is drawn.
    if (picture.empty()) picture = isRevenge ? "ui_title_revenge.png" : row.title;
    if (picture.empty()) return;
    int y = Height - (viewId == OfficeView::Hunting ? 42 : 40);
    title_ = drawSprite(this, picture, {.x = 84, .y = y, .z = OfficeZ::Title, .tag = 2, .anchor = Anchor::left});
    constexpr float roomBeforeBar = 262;
    // Long titles shrink to end before the resource bar: one 524 wide is drawn at half size, one
    // 200 wide stays as it is.
    if (title_->width() > roomBeforeBar) title_->setScale(roomBeforeBar / title_->width());
}

void kelMorOfficeLayer::clearLayers() {
    // The cast gives both entries the same type, which the braced list needs. Actions stop before
    // the position is reset, or a running move would shift the layer again.
    for (Node* layer : {getBGLayer(), static_cast<Node*>(listLayer_)}) {
        layer->removeAllChildren();
        layer->stopAllActions();
        layer->setPosition(0, 0);
    }
    listLayer_->setClip(0, 0, Width, Height);
    removeChildByTag(OfficeTag::ScrollShade);
    showLayers();
}

void kelMorOfficeLayer::showLayers() {
    bgLayer_->setVisible(true);
    listLayer_->setVisible(true);
}

void kelMorOfficeLayer::showBusy(std::string_view text) {
    // Calls are not counted: while the indicator is shown, a second call and its text are ignored,
    // and one hideBusy ends it.
    if (!std::exchange(isBusy_, true)) CPlatform::getInstance()->viewIndicate(text);
}

void kelMorOfficeLayer::hideBusy() {
    if (std::exchange(isBusy_, false)) CPlatform::getInstance()->hideIndicate();
}

/// Under another scene its steps rest, and must not keep that one busy.
void kelMorOfficeLayer::onExit() {
    hideBusy();
    Layer::onExit();
}

// ---- What views share

bool kelMorOfficeLayer::canPay(Lack lack, int64_t price, Callback<void()> again) {
    // What the player wanted ends with the view.
    return game().canPay(lack, price, {this, [this] { closeAction(); }},
                         {screen(), [again = std::move(again)] { again(); }});
}

bool kelMorOfficeLayer::hasCrests(int id, int count) {
    // Having exactly the count is enough: with 10 needed, 10 passes and 9 opens the pop-up.
    if (game().GetResource(id) >= count) return true;
    game().drawNeedBuyPopup({}, {this, [this] { closeAction(); }}, Lack::Crests, 0);
    return false;
}

// ---- Touches

void kelMorOfficeLayer::setTouch(bool enabled) {
    setTouchEnabled(enabled && isOpen());
    for (int tag : {OfficeTag::ArmyTable, OfficeTag::ItemTable}) {
        // Most views don't have both tables, and a list may not have its table view yet, so each
        // is tested.
        auto* list = listLayer_->child<CMyTableView>(tag);
        if (list && list->tableView()) list->tableView()->setTouchEnabled(enabled);
    }
}

bool kelMorOfficeLayer::onTouchBegan(Touch& touch) {
    // Until the office is fully open, a touch begins without a screen, so it can't reach a view
    // that is still to be drawn.
    touches_->begin(touch, openState_ == State::Open ? screen() : nullptr);
    return true;
}

void kelMorOfficeLayer::onTouchMoved(Touch& touch) { touches_->move(touch); }
void kelMorOfficeLayer::onTouchEnded(Touch& touch) { touches_->end(touch); }

// ---- The resource bar

void kelMorOfficeLayer::initResButton() {
    // The pointer is weak and the bar belongs to the node tree. If removeAllChildren has already
    // taken it, there is nothing to remove here.
    if (bar_) bar_->removeFromParent();
    auto bar = OfficeResourceBar::create();
    addChild(bar, OfficeZ::Button);
    bar_ = bar;
    bar->setResButton(rowOf(viewId).bar);
}

void kelMorOfficeLayer::stopSchedule() {
    if (bar_) bar_->unscheduleUpdate();
}
