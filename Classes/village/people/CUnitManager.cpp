/*
 * Moves a villager between strolling, running to work and being hidden inside a building.
 * SetWork() gives him a workplace, GetMoveTarget() directs his walk there, and arrive() decides
 * whether he goes in or has nothing left to do. releaseFromWork() brings him back out. His cell
 * must match workSpot() for him to count as arrived.
 */
#include "Classes/village/people/CUnitManager.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/village/buildings/CObjectManager.h"
#include "engine/data/Format.h"
#include "engine/skeleton/Skeleton.h"

static constexpr int workSound = 10;
static constexpr const char* workBubble = "ui_work_sim03.png";

CUnitManager::CUnitManager(const POPULATION_INFO& from) : record(from) {
    cell = {static_cast<float>(from.x), static_cast<float>(from.y)};
}

void CUnitManager::SetUNIT() {
    setUpFigure("worker");
    SetAnimation();
    // Without a building he starts at a random place, which is written back to his record as whole
    // numbers. With one, the recorded place is kept.
    if (record.buildingKey <= 0) {
        Vec2 anywhere = CWorldMap::getInstance()->GetRandomMapPos();
        record.x = static_cast<int16_t>(anywhere.x);
        record.y = static_cast<int16_t>(anywhere.y);
    }
    standOn({static_cast<float>(record.x), static_cast<float>(record.y)});

    tail_ = drawSprite(this, workBubble, {.x = 0, .y = -28, .anchor = Anchor::bottom});
    tail_->setFlipX(true);
    tail_->setVisible(false);
    if (hasRandomBox) drawRandomBox();
    restart();
}

/// Until the third age, villagers of all civilisations look alike.
void CUnitManager::SetAnimation() {
    bool ownLook = game().age >= 3;
    // In age 2, kind 1 gives Worker_01_00_02 for any civilisation. In age 4 with civilisation 3,
    // another kind gives Worker_04_03_01.
    figure()->setSkin(formatted("Worker_%02d_%02d_%02d", ownLook ? game().age : 1, ownLook ? game().civil : 0,
                                record.kind == 1 ? 2 : 1));
}

void CUnitManager::changeAni(Ani ani) {
    if (ani == Ani::Walk) return restart();
    // The old movement must stop before StartMove() below, or the new one would be stopped with
    // it. Struggle alone leaves him on the spot.
    stopAllActions();
    if (figure()) figure()->play(0, "struggle", true);
    if (ani == Ani::WalkStruggling) StartMove();
}

// ---- Work

void CUnitManager::SetWork(CObjectManager* building) {
    workplace_ = building;
    working_ = true;
    setVisible(true);
    // Before SetUNIT() there is no figure to move, so only the work is noted; SetUNIT() calls
    // restart() later.
    if (!figure()) return;
    // He may be between two cells, so his cell is taken from where he really stands. If that is
    // the work spot already, he goes in without a walk.
    cell = CWorldMap::getInstance()->GetPosToMAP(position());
    if (building && cell == workSpot()) return goInside();
    restart();
}

void CUnitManager::leaveVillage() {
    // SetWork() makes him visible and starts him walking, so stopping and hiding have to come
    // after it.
    SetWork(nullptr);
    stopAllActions();
    setVisible(false);
}

void CUnitManager::releaseFromWork() {
    workplace_ = nullptr;
    working_ = false;
    setVisible(true);
    // Once he has arrived, his cell is the work spot, so he reappears at the building and strolls
    // on from there.
    standOn(cell);
    if (tail_) tail_->setVisible(false);
    restart();
}

void CUnitManager::SetTailVisible(bool visible) {
    if (tail_ && working_ && !game().isVisiting) tail_->setVisible(visible);
}

Vec2 CUnitManager::workSpot() const {
    // Needs a workplace: callers check for one first, since it is dereferenced here.
    return CWorldMap::getInstance()->GetBuildingPos(workplace_->mapCell, workplace_->isMirrored(),
                                                    workplace_->footprint);
}

Vec2 CUnitManager::GetMoveTarget() {
    if (!workplace_) return Walker::GetMoveTarget();
    // Hidden while he is on his way; only the picture is chosen here, for SetTailVisible() to
    // show. A mystery that is being upgraded gets the ordinary work bubble.
    tail_->setVisible(false);
    tail_->showFrame(workplace_->isMystery && !workplace_->isRising() ? "ui_event_sim.png" : workBubble);
    tail_->setPosition(15, -25);
    return workSpot();
}

bool CUnitManager::arrive() {
    // The spot is computed anew on arrival instead of trusting the target he set out for.
    if (!workplace_ || cell != workSpot()) return false;  // it has been moved meanwhile
    if (workplace_->isRising()) game().PlayEffect(workSound);
    if (workplace_->isRising() || workplace_->isMystery)
        goInside();
    else
        game().SetObjToWorker(workplace_, this, CGlobalData::Work::NothingToDo);
    return true;
}

void CUnitManager::goInside() {
    stopAllActions();
    setVisible(false);
    // Rising is tested first, so a mystery under upgrade is treated as a building site, not as an
    // event.
    if (workplace_->isRising())
        workplace_->SetOBJECT_STATUS();
    else if (workplace_->isMystery)
        workplace_->setOBJ_EVENT_ANI();
}
