/*
 * Builds the pop-up in front of a stage and takes the player from there into battle. The battle
 * button hides the start buttons, has the inventories checked and goes on to goAttackStage, which
 * checks the action points, settles the guild's mercenary and asks the server for the start. Only
 * a good reply leads to startBattle; the tutorial's offline stages skip these checks and the
 * request. The stage may change while the pop-up is open: the info panel reports it to
 * didChangeStage, and whatever depends on the stage is read anew through entry().
 */
#include "Classes/office/stages/CExploreStagePopupLayer.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Menu/RewardContentSlotButton.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/Figures.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/common/popups/CAlertPopupLayer.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/heroes/HeroFigure.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/CExploreStageInfoNode.h"
#include "Classes/office/stages/StageLooks.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/teams/TeamFrame.h"
#include "engine/data/Format.h"
#include "engine/skeleton/Skeleton.h"

#include <algorithm>

using namespace Office;

namespace {

constexpr std::string_view sheets[] = {"MainUI.plist",       "Merc2UI.plist",       "MercTitleUI.plist",
                                       "MercButtonUI.plist", "MercImageText.plist", "ClearTicketUI.plist",
                                       "LocalizeText.plist"};

constexpr TextStyle priceStyle{.size = 30, .outline = black, .kerning = 3};
constexpr TextStyle autoStyle{.color = {255, 245, 230}, .outline = {100, 60, 0}, .outlineWidth = 1, .kerning = 2};
constexpr Color4 discountYellow{255, 255, 0};

/// The tutorial's first stages are played before the server knows the player.
bool isPlayedOffline() {
    // Step 522 of a running tutorial is still offline, step 523 is online. Without a running
    // tutorial the step doesn't matter.
    constexpr int firstStepOnline = 523;
    return game().tutorialInfo->isRunning && game().tutorialInfo->step < firstStepOnline;
}

}  // namespace

RefPtr<CExploreStagePopupLayer> CExploreStagePopupLayer::create(int chapter, int stage) {
    return makeWith<CExploreStagePopupLayer>(&CExploreStagePopupLayer::initWithStageInfo, chapter, stage);
}
CExploreStagePopupLayer::CExploreStagePopupLayer() = default;
CExploreStagePopupLayer::~CExploreStagePopupLayer() = default;

bool CExploreStagePopupLayer::initWithStageInfo(int chapter, int stage) {
    if (!initWithOpacity(200)) return false;
    setName(nodeName);
    // Chapter and stage must be known before the drawing starts, since entry() looks them up.
    chapter_ = chapter;
    stage_ = stage;
    // drawAutoButton switches it off as well, but isn't called in chapter 0 or in the tutorial.
    game().setAutoHunting(false);
    for (std::string_view sheet : sheets) addPlistCache(sheet);

    drawButton("ui_full_close_btn.png", "StageCloseButton", {1230, 675},
               {this, &CExploreStagePopupLayer::didTouchCancelButton});
    drawTeam();
    drawStageInfo();
    if (chapter >= 1 && !game().tutorialInfo->isRunning) drawAutoButton();
    drawBattleButton();
    drawArmyManagerButton();
    return true;
}

// Looked up at each call and not kept, so it follows stage_ when the info panel moves on.
const Value& CExploreStagePopupLayer::entry() const { return tables().getStageDestory(chapter_, stage_); }

int CExploreStagePopupLayer::actingCost() const { return CStageInfo::actionPointCost(entry()); }

void CExploreStagePopupLayer::didTouchCancelButton() {
    game().PlayEffect(Effect::Close);
    close();
}

// ---- Drawing

/// In the tutorial it waits a moment, so that the touch that opened the pop-up can't go on to it.
MenuItemSprite* CExploreStagePopupLayer::drawButton(std::string_view picture, std::string_view name, Vec2 place,
                                                    Callback<void(Node*)> function) {
    MenuItemSprite* button = SetButton(contentNode(), picture, std::move(function),
                                       {.name = name, .x = place.x, .y = place.y, .z = OfficeZ::Panel});
    if (game().tutorialInfo->isRunning) {
        button->setEnabled(false);
        button->scheduleOnce("enable", 0.5f, [button] { button->setEnabled(true); });
    }
    return button;
}

void CExploreStagePopupLayer::drawTeam() {
    team_ = TeamFrame::drawOwn(contentNode(), OfficeZ::Popup);
    // Without a hero the team frame stands alone.
    if (const CHeroData* hero = game().currentHero)
        drawHeroChar(contentNode(), hero->heroId, 298, 331, HeroStand::Shadow);
}

void CExploreStagePopupLayer::drawStageInfo() {
    auto info = CExploreStageInfoNode::createWithStageNumer(chapter_, stage_);
    // didChangeStage needs the battle caption and the sweep panel, which initWithStageInfo makes
    // only after this. That works because the info node doesn't call back while it is first drawn,
    // only when an arrow is pressed.
    info->stageChangedCallback = {this, &CExploreStagePopupLayer::didChangeStage};
    drawSprite(contentNode(), info, {.x = Width, .y = 128, .z = OfficeZ::Popup + 1, .anchor = Anchor::bottomRight});
}

void CExploreStagePopupLayer::didChangeStage(int stage) {
    // The stage is stored first, because both updates below read it.
    stage_ = stage;
    updateActingLabel();
    updateSweepPanel();
}

void CExploreStagePopupLayer::drawBattleButton() {
    auto attack = [this] {
        // The buttons vanish before the checks begin, so a second press can't start another attack
        // while an answer is pending. A full inventory that the player leaves as it is, a lack of
        // points or a refused mercenary brings them back.
        showStartButtons(false);
        checkInventoryVolume({this, &CExploreStagePopupLayer::goAttackStage});
    };
    battleButton_ = drawButton("ui_common_battle_btn.png", "StageBattleButton", {1140, 63}, {this, attack});
    // The caption has a node of its own, so that updateActingLabel can clear it without touching
    // the button's other children.
    battleCaption_ = Node::create();
    drawSprite(battleButton_, battleCaption_);
    updateActingLabel();
    // The event of cheaper action points comes and goes by the clock.
    schedule("followEvent", 0, [this, shown = actingCost()]() mutable {
        if (int cost = actingCost(); std::exchange(shown, cost) != cost) updateActingLabel();
    });
}

/// The tutorial's stages cost nothing.
void CExploreStagePopupLayer::updateActingLabel() {
    // This asks the table's price and not the reduced one. With a price the word moves up from -18
    // to 2.5 and leaves room for the line at -25.
    bool hasPrice = entry()["NeedActivePoint"].toInt() > 0;
    battleCaption_->removeAllChildren();
    drawSprite(battleCaption_, "ui_main_battle_start2.png", {.y = hasPrice ? 2.5f : -18});
    if (!hasPrice) return;

    bool isCheaper = game().getBurningTimeValue(EBurningTimeType::ActionPointDiscount) > 0;
    drawSprite(battleCaption_, "ui_main_icon_acting.png", {.x = -10, .y = -25, .scale = 0.75f});
    _putStr(battleCaption_, 25, -25, formatted("-%d", actingCost()),
            priceStyle.colored(isCheaper ? discountYellow : white));
    if (!isCheaper) return;
    addPlistCache("DetailLayer_Texture_01.plist");
    drawSprite(battleCaption_, "main_burning_time_icon_3.png", {.x = 75, .y = -25, .scale = 0.6f});
}

void CExploreStagePopupLayer::drawArmyManagerButton() {
    constexpr Vec2 place{180, 63};
    auto edit = [this] {
        backUpAttackTeam();
        close();
        // exchange empties the member before the callback runs, so the same callback can't be run
        // twice.
        std::exchange(armyManagerCallback, {})();
    };
    MenuItemSprite* button = drawButton("ui_wr_btn01_bg.png", "EditTeamButton", place, {this, edit});
    drawSprite(button, "ui_txt_btn_army_manager.png");
    drawSweepPanel(place - button->contentSize().middle() + Vec2{630, 78});
}

// ---- Automatic hunting

void CExploreStagePopupLayer::drawAutoButton() {
    autoButton_ = drawButton("auto_mode_on.png", "AutoHuntingButton", {890, 63},
                             {this, &CExploreStagePopupLayer::onTouchAutoHunting});
    _putTextScale(autoButton_, center, 28, localizable("Auto_mode_001"), autoStyle, 132, 100)->setName("TitleLabel");
    // The effect may be missing. The button works without it, and setAutoHunting looks for it by
    // name each time.
    if (RefPtr<Skeleton> effect = getSkeleton("auto_mode")) {
        effect->play(0, "animation", true);
        drawSprite(autoButton_, effect, {.name = "AutoHuntingEffect", .y = autoButton_->height() / 2 + 1, .z = 1000});
    }
    // This comes last because it needs the title label. It also replaces the "on" picture with
    // which the button was made.
    setAutoHunting(false);
}

void CExploreStagePopupLayer::onTouchAutoHunting() {
    // Switching off happens at once; switching on first asks the player.
    if (game().getAutoHunting()) return setAutoHunting(false);
    auto* alert = Utility::CAlertPopupLayer::show(Utility::EAlertType::Question, localizable("Auto_mode_002"), this,
                                                  OfficeZ::Popup);
    alert->setTitle(localizable("Auto_mode_001"));
    alert->setOKCallback({this, [this] { setAutoHunting(true); }});
}

void CExploreStagePopupLayer::setAutoHunting(bool isOn) {
    // Record, picture, title and effect change together here, so a change of the mode should go
    // through this method while the button exists. It must not be called without the button, which
    // is used unchecked.
    game().setAutoHunting(isOn);
    changeButtonImage(autoButton_, isOn ? "auto_mode_on.png" : "auto_mode_off.png");
    autoButton_->childByName("TitleLabel")->setOpacity(isOn ? 255 : 150);
    if (Node* effect = autoButton_->childByName("AutoHuntingEffect")) effect->setVisible(isOn);
}

// ---- The attack

void CExploreStagePopupLayer::showStartButtons(bool shown) {
    battleButton_->setVisible(shown);
    if (autoButton_) autoButton_->setVisible(shown);
}

void CExploreStagePopupLayer::checkInventoryVolume(Callback<void()> goOn) {
    auto gives = [this](StageRewardType type) {
        // One fitting entry among the stage's rewards is enough. If there is neither an army nor
        // equipment, goOn runs at once and the inventories aren't looked at.
        return std::ranges::any_of(entry()["Reward"]["Rewards"].items(), [type](const Value& reward) {
            return reward["Type"].toInt() == static_cast<int>(type);
        });
    };
    bool givesArmy = gives(StageRewardType::Army);
    if (!givesArmy && !gives(StageRewardType::Equipment)) return goOn();

    // True means that the player goes off to make room: the pop-up and the map close. False leaves
    // him here with the start buttons shown again. After a sweep button that changes nothing, as
    // they weren't hidden.
    auto answer = [this](bool goesToInventory) {
        if (!goesToInventory) return showStartButtons(true);
        close();
        closeStageMap(MapExit::ToVillage);
    };
    using enum CGlobalData::Inventory;
    game().checkInventoryVolume({this, answer}, std::move(goOn), 1, givesArmy ? Armies : Equipment);
}

bool CExploreStagePopupLayer::checkActingPoints(int cost) {
    // Having exactly the cost is enough: 10 points pay for a stage that costs 10.
    if (game().getValidActingCount() >= cost) return true;
    showStartButtons(true);
    notice("CGlobalData_038");
    return false;
}

void CExploreStagePopupLayer::goAttackStage() {
    game().PlayEffect(stageSound);
    // Match record and stage number are set before the ways part, so the offline battle gets them
    // too.
    game().matchData->init();
    game().stageInfo->stageNumber = stage_;
    if (isPlayedOffline()) return Director::runLater(this, &CExploreStagePopupLayer::startBattle);
    // Without a current hero no points are asked for, and requestStart then counts none as spent.
    if (game().currentHero && !checkActingPoints(actingCost())) return;
    // Result 0 leads on to the server's start; any other one empties the mercenary's slot and
    // brings the buttons back.
    GuildDailyDungeon::useGuildArmy(
        {this, [this](int result) { result == 0 ? requestStart() : didRefuseMercenary(); }});
}

/// He has left the team.
void CExploreStagePopupLayer::didRefuseMercenary() {
    team_->drawAttackSlot();
    showStartButtons(true);
}

void CExploreStagePopupLayer::requestStart() {
    // The price is taken before the request, so the quest counts this amount even if the discount
    // begins or ends before the reply.
    int spent = game().currentHero ? actingCost() : 0;
    CWebClient::ask(this, [this, spent](int result) {
        if (result != 0) return showStageRefusal(result);
        startBattle();
        // The pop-up has been closed by startBattle, so this uses only the lambda's own copy of
        // the price and no member.
        if (spent > 0) QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ActionPointsSpent, spent);
    })->requestStageStart({chapter_, StageType::Normal, stage_}, StagePlay::Battle);
}

void CExploreStagePopupLayer::startBattle() {
    // Chapter and stage are read after close(), so the object has to outlive that call.
    close();
    game().goExploreStage(chapter_, stage_);
}
