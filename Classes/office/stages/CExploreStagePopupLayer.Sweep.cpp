/*
 * Draws the ticket panel and runs the sweeps that its buttons start. A press goes through the
 * inventory check to goStageSweep, which checks the price of the whole series and hands over to
 * Sweeps. There each sweep asks for a start, then reports a victory, and only the good reply to
 * that begins the next one. The chain carries its state along in copies and so doesn't need the
 * pop-up. The ticket event after each victory refreshes the panel if it is still there.
 */
#include "Classes/office/stages/CExploreStagePopupLayer.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/replies/Dispatch.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/stages/CClearTicketRewardPopupLayer.h"
#include "Classes/office/stages/StageLooks.h"
#include "Classes/office/stages/StageOperations.h"
#include "Classes/office/stages/StageRules.h"
#include "engine/data/Format.h"
#include "engine/scene/Events.h"

using namespace Office;

namespace {

/// Sweeps in a row, each a start and a victory. They belong to no screen: what the server gives must be booked.
struct Sweeps {
    StageAddress stage;
    int remaining;
    WeakPtr<WarLayer::CClearTicketRewardPopupLayer> list;

    void getSweepStageReward() const {
        // The event of cheaper action points may end between two of them.
        int cost = CStageInfo::actionPointCost(tables().getStageDestory(stage.chapter, stage.stage));
        // Too few points end the series here, and the sweeps that remain are dropped.
        if (game().getValidActingCount() < cost) return notice("CGlobalData_038");
        // bind_front copies this object into the callback, so the request doesn't depend on the
        // temporary that made it. The cost travels along, so that the quest counts the price that
        // was checked and not the one at the time of the reply.
        CWebClient::ask(&game(), std::bind_front(&Sweeps::didStart, *this, cost))
            ->requestStageStart(stage, StagePlay::Sweep);
    }

    void didStart(int cost, int result) const {
        if (result != 0) return showStageRefusal(result);
        // The shared record is set up anew before the victory is reported, so didWin copies what
        // has been filled in since.
        game().stageRewardInfo->init();
        CWebClient::ask(&game(), std::bind_front(&Sweeps::didWin, *this))->StageSocreUpdate(BattleEnd::Won, stage);
        // The points count as spent once the start is accepted, without waiting for the victory's
        // reply.
        QuestDataManager::getInstance()->addProgressValue(QUEST_TYPE::ActionPointsSpent, cost);
    }

    void didWin(int result) const {
        if (result != 0) return showSessionEnd(result);
        // The list gets a reward of its own, because the next sweep calls init() on the shared
        // record.
        auto reward = make<CStageRewardInfo>();
        *reward = *game().stageRewardInfo;
        game().AddExpPoint(reward->userExp);
        // The list is held weakly. If it is gone, the experience is still added and the series
        // goes on.
        if (list) list->addRewardNode(reward);
        // A series of five runs with remaining at 5, 4, 3, 2 and 1, and the last one starts no
        // other.
        if (remaining > 1) Sweeps{stage, remaining - 1, list}.getSweepStageReward();
        Events::send(CExploreStagePopupLayer::ticketEvent);
    }
};

}  // namespace

void CExploreStagePopupLayer::drawSweepPanel(Vec2 boxPlace) {
    sweepPanel_ = Node::create();
    contentNode()->addChild(sweepPanel_, OfficeZ::Panel);
    Sprite* box = drawSprite(sweepPanel_, "00_clear_ticket_bg.png", {.x = boxPlace.x, .y = boxPlace.y});
    float y = box->height() / 2 + 6;
    drawSprite(box, "00_clear_ticket_icon.png", {.x = 15, .y = y});
    ticketLabel_ = _putStr(box, box->width() - 25, y, "", {.size = 22});

    auto draw = [this](std::string_view picture, std::string_view name, int x, int count) {
        // Both buttons share one handler, which tells them apart by the tag.
        sweepButtons_.emplace_back(SetButton(sweepPanel_, picture,
                                             {this, &CExploreStagePopupLayer::checkInventoryVolumeToClear},
                                             {.name = name, .x = x, .y = 35, .tag = count}));
    };
    draw("01_clear_ticket_btn_start_01.png", "SweepOnceButton", 602, 1);
    draw("01_clear_ticket_btn_start_02.png", "SweepFiveButton", 720, 5);
    Events::listen(ticketEvent, this, &CExploreStagePopupLayer::updateSweepPanel);
    // The first update needs the label and both buttons, so it comes last.
    updateSweepPanel();
}

void CExploreStagePopupLayer::updateSweepPanel() {
    sweepPanel_->setVisible(isStageCleared(*game().stageInfo, chapter_, stage_));
    ticketLabel_->setText(formatted("x%d", game().userPoint->sweepTickets));
    for (MenuItemSprite* button : sweepButtons_) {
        // With 3 tickets the button for one sweep is enabled, and the one for five is disabled and
        // grey.
        bool isPossible = maySweep(button->tag());
        button->setEnabled(isPossible);
        button->setColor(isPossible ? Color3{} : Color3{128, 128, 128});
    }
}

bool CExploreStagePopupLayer::maySweep(int count) const {
    return isStageCleared(*game().stageInfo, chapter_, stage_) && game().userPoint->sweepTickets >= count;
}

void CExploreStagePopupLayer::checkInventoryVolumeToClear(Node* button) {
    int count = button->tag();
    // The tickets are counted again at the press, since the button shows only how things stood at
    // the last update.
    if (maySweep(count)) checkInventoryVolume({this, [this, count] { goStageSweep(count); }});
}

void CExploreStagePopupLayer::goStageSweep(int count) {
    game().PlayEffect(stageSound);
    game().matchData->init();
    game().stageInfo->stageNumber = stage_;
    // The points must cover the whole series: at a cost of 6, five sweeps need 30. Each sweep
    // checks its own price again later, as it may have changed.
    if (!game().currentHero || !checkActingPoints(actingCost() * count)) return;

    auto list = WarLayer::CClearTicketRewardPopupLayer::create(count);
    list->show();
    Sweeps{{chapter_, StageType::Normal, stage_}, count, list.get()}.getSweepStageReward();
}
