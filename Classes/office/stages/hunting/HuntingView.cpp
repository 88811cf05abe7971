/*
 * Draws the hunting screen in one pass: information on the chosen stage to the left, and a
 * container to the right with the list, its title plate and two buttons. drawHunting clears the
 * layers and builds everything again, so container_ and list_ point to new nodes after it. A
 * choice in the list calls redrawHunting, which repeats the pass a little later at the same scroll
 * offset. The chosen hunt is kept in the game's stage record and the chosen raid in
 * GuildDailyDungeon, so both outlast a redraw.
 */
#include "Classes/office/stages/hunting/HuntingView.h"

#include "Classes/Components/Guild/GuildDailyDungeonUtil.h"
#include "Classes/Components/Guild/raid/CGuildRaidStageTableView.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/drawing/PictureCaches.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/office/OfficeTables.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/StageLooks.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/StageRules.h"
#include "Classes/office/stages/hunting/CStageTableView.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Events.h"

using namespace Office;

namespace {

constexpr TextStyle priceStyle{.size = 35, .outline = black, .kerning = 3};

void drawHuntPrice(MenuItem* button) {
    Vec2 middle = button->contentSize().middle();
    drawSprite(button, "ui_main_battle_start3.png", {.x = middle.x - 25, .y = middle.y + 2.5f});
    _putStr(button, button->width() - 50, middle.y + 1.5f, "-1", priceStyle);

    const CUserPointData& points = *game().userPoint;
    // One point in hand or one still for sale keeps the button live. It turns grey only when
    // stagePoint is down to 0 and buyCount has reached huntPointsForSale.
    if (points.buyCount < huntPointsForSale || points.stagePoint > 0) return;
    // By its menu, because the office enables all its items at once.
    static_cast<Menu*>(button->parent())->setEnabled(false);
    button->setColor({100, 100, 100});
}

}  // namespace

RefPtr<OfficeScreen> Office::makeHuntingView() { return make<HuntingView>(HuntingView::Type::Defence); }

void HuntingView::drawView() {
    // A new day brings new points. The attack manager has the view drawn anew when it is left.
    Events::listen("InitDefenseBattle", this, [this] {
        if (!attackManager()) redrawHunting(list_->tableView()->offset());
    });
    drawHunting();
}

void HuntingView::drawHunting(std::optional<Vec2> offset) {
    for (std::string_view sheet : {"UI_GuildDailyDungeon.plist", "QZ_UI_Common.plist"}) addPlistCache(sheet);
    office().background()->setColor({});
    office().clearLayers();
    // chooseStage also writes the stage record, so the choice is settled before the list is built.
    drawSprite(office().getBGLayer(), HuntInfoNode::createWithType(type_, chooseStage()),
               {.x = 10, .y = 13, .anchor = Anchor::bottomLeft});
    drawContainer();

    Node* frame = drawPanel(container_, "06_battle_hunt_scroll_BG_rd.png", {}, {590, 429}, {14, 145});
    frame->setAnchor(Anchor::bottomLeft);
    drawList(frame, offset);
    // With a frame of 590 by 429 at 14, 145 this gives 309, 584: the middle of the container, 10
    // above the frame.
    Sprite* plate = drawSprite(container_, "10_a_guildbattle_nobletitlebg.png",
                               {.x = 14 + frame->width() / 2, .y = 145 + frame->height() + 10, .z = 3});
    drawSprite(plate, type_ == Type::GuildRaid ? "11_title02.png" : "battletype_c_title02.png");
    drawButtons();
}

/// Not at once: the list that asks for it is still at work.
void HuntingView::redrawHunting(Vec2 offset) {
    Director::runLater(this, [this, offset] { drawHunting(offset); });
}

/// At the first visit that is the hunt after the last one that was won, or the last open one before it.
const Value& HuntingView::chooseStage() const {
    if (type_ == Type::GuildRaid) return tables().getGuildRaidStageInfo(GuildDailyDungeon::getSelectedGuildRaidIndex());
    CStageInfo& stage = *game().stageInfo;
    if (stage.defenceStageId == 0) {
        // With 7 hunts cleared the search starts at 8 and goes down past closed ones. With all 20
        // of 20 cleared, the minimum keeps it at 20 instead of 21. It ends at 1 without asking
        // whether that one is open.
        int number = std::min(stage.clearedDefenceStages + 1, tables().getStageDefenceCount());
        while (number > 1 && !isHuntOpen(stage, tables().getStageDefence(number))) --number;
        stage.defenceStageId = number;
    }
    // The explore map counts on from stageNumber too, so it is set again on each call for a hunt,
    // not only at the first choice.
    stage.stageNumber = stage.defenceStageId;
    return tables().getStageDefence(stage.defenceStageId);
}

void HuntingView::drawContainer() {
    auto container = Node::create();
    container->setContentSize({618, 613});
    drawSprite(office().getBGLayer(), container,
               {.name = "WarOfficeHuntingStageNode",
                .x = 650,
                .y = 0,
                .z = OfficeZ::Title,
                .tag = 100'000,
                .anchor = Anchor::bottomLeft});
    auto shade = GradientLayer::create({53, 35, 4}, black, {0, -1}, {616, 1011});
    shade->setPosition(0, -400);
    container->addChild(shade);
    drawOrnaments(container, Side::Right);
    container_ = container;
}

RefPtr<CMyTableView> HuntingView::makeList() {
    if (type_ != Type::GuildRaid) {
        auto hunts = CStageTableView::create();
        hunts->setSelectCallback({this, &HuntingView::redrawHunting});
        return hunts;
    }
    auto raids = CGuildRaidStageTableView::create();
    raids->setSelectedIndex(GuildDailyDungeon::getSelectedGuildRaidIndex());
    raids->setSelectCallback({this, &HuntingView::redrawHunting});
    return raids;
}

void HuntingView::drawList(Node* frame, std::optional<Vec2> offset) {
    constexpr int listTag = 151;
    int rows = type_ == Type::GuildRaid ? tables().getGuildRaidStageData().size() : tables().getStageDefenceCount();
    RefPtr<CMyTableView> list = makeList();
    frame->addChild(list, OfficeZ::Panel, listTag);
    list->setTableView({579, 405}, {10, 11}, {574, 92}, rows, 1, ScrollDirection::Vertical);
    // After setTableView, which gives the table its size and rows. Without an offset the list
    // stays where that call leaves it.
    if (offset) list->tableView()->setOffset(*offset);
    list_ = list;
}

void HuntingView::drawButtons() {
    MenuItemSprite* team =
        office().drawButton(container_, {"ui_wr_btn01_bg.png", "ui_txt_btn_army_manager.png"},
                            OfficeButton::EditHuntingTeam, {.name = "EditTeamButton", .x = 230, .y = MidY - 290});
    team->setCallback({this, &HuntingView::didTouchArmyManagerButton});

    MenuItemSprite* battle = office().drawButton(container_, "ui_common_battle_btn.png", OfficeButton::StartHunt,
                                                 {.name = "HuntButton", .x = container_->width() - 9, .y = 13});
    battle->setAnchor(Anchor::bottomRight);
    if (type_ == Type::GuildRaid)
        drawSprite(battle, raidButtonPicture());
    else
        drawHuntPrice(battle);
}

/// The attack manager brings the hero and the team along.
void HuntingView::didTouchArmyManagerButton(Node* button) {
    // Hiding is enough, because the redraw after the attack manager makes a new container.
    container_->setVisible(false);
    game().SetInitHeroEquipItemSlot();
    office().ButtonCB(button);
}

void HuntingView::didTouchBattleButton() {
    if (type_ == Type::GuildRaid) return didTouchRaidButton();
    // The first hunt is shown even while none is open.
    const Value& hunt = chooseStage();
    // chooseStage can fall back to a closed first hunt, so the check is repeated here. The player
    // is then told the condition and no battle starts.
    if (!isHuntOpen(*game().stageInfo, hunt)) return game().NoticeMessage(CStageTableView::conditionOf(hunt));
    // The cast needs both enums to use the same number for the same kind, so they have to change
    // together.
    enterDefenseWar(static_cast<StageKind>(type_));
}
