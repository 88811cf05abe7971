/*
 * Runs a production from the start button to the collected products. The record kept by game()
 * outlives the machine: resume() reads it to choose between producing and finished, both when the
 * view is built and after a server answer. onProduction() starts the gauge, whose callback leads
 * to finishProduction(); the finish button then opens the doors, and onReward() asks the server
 * for the products. The tutorial's lesson takes the same path without the requests.
 */
#include "Classes/office/crafting/workshop/ResourceItemProductionNode.h"

#include "Classes/app/LocalNotifications.h"
#include "Classes/common/effects/ActionSprite.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/cards/CMakeItemData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/data/tables/TableIds.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/crafting/CraftingOperations.h"
#include "Classes/office/crafting/workshop/ResourceItemProductionTimer.h"
#include "Classes/office/kelMorOfficeLayer.h"

using namespace Office;

namespace {

constexpr int startSound = 61, lessonSeconds = 3, lessonCrests = 10;

/// The tutorial's production is short, and the server doesn't hear of it.
bool isLesson() {
    constexpr int productionLesson = 518;
    return game().tutorialInfo->isRunning && game().tutorialInfo->step == productionLesson;
}

void rewardLesson() {
    int own = Resource::crestOf(game().civil);
    auto crests = make<CResourceItem>();
    // Falls back to the Asian crest when the player's civilization has none of its own.
    crests->init(own != 0 ? own : Resource::AsianCrest, lessonCrests);
    game().receivedResourceItems = {crests};
    openViewResourceItemRewardConfirm();
}

void forgetProduction(int age) { game().setMakeItem(age, {}, 0); }

}  // namespace

// ---- All three

ResourceItemProductionNode* ResourceItemProductionNode::ofAge(int age) {
    // Null when that machine isn't on the layer, which callers have to test.
    return office().getBGLayer()->child<ResourceItemProductionNode>(tagOf(age));
}

int ResourceItemProductionNode::busyAge() {
    for (int age = 1; age <= ages; ++age) {
        const ResourceItemProductionNode* machine = ofAge(age);
        if (machine && (machine->state_ == State::Producing || machine->state_ == State::Finished)) return age;
    }
    return 0;
}

void ResourceItemProductionNode::tintStartButtons(int busyAge) {
    for (int age = 1; age <= ages; ++age)
        if (ResourceItemProductionNode* machine = ofAge(age))
            machine->startButton_->setColor(busyAge == 0 || busyAge == age ? Color3{} : Color3{100, 100, 100});
}

// ---- One

RefPtr<ResourceItemProductionNode> ResourceItemProductionNode::create(int age) {
    return makeWith<ResourceItemProductionNode>(&ResourceItemProductionNode::initWithGameAge, age);
}

ResourceItemProductionNode::ResourceItemProductionNode() = default;
ResourceItemProductionNode::~ResourceItemProductionNode() = default;

// A machine is locked until the game's age passes its own: at age 2 the first is open, the second
// and third are locked. The callback is set before resume(), which may start the gauge. setState()
// comes before drawLock(), because it empties the doors.
bool ResourceItemProductionNode::initWithGameAge(int age) {
    age_ = age;
    leadTime_ = isLesson() ? lessonSeconds : tables().getMakeSeconds(age);
    drawMachine();
    timer_->finishCallback = {this, &ResourceItemProductionNode::finishProduction};
    bool isLocked = age >= game().age;
    setState(isLocked ? State::Locked : State::Idle);
    isLocked ? drawLock() : resume();
    return true;
}

void ResourceItemProductionNode::cleanup() {
    // Lifts the input block if the machine is taken down before onReward() could do it.
    block_.reset();
    Node::cleanup();
}

void ResourceItemProductionNode::setState(State state) {
    state_ = state;
    for (auto [button, shown] :
         {std::pair{startButton_, state == State::Idle}, {finishButton_, state == State::Finished}}) {
        button->setVisible(shown);
        button->setEnabled(shown);
    }
    // Closed doors are seen when locked or finished. While producing, the hidden window uncovers
    // the moving parts.
    window_->setVisible(state == State::Locked || state == State::Finished);
    for (Node* door : {leftDoor_, rightDoor_}) door->removeAllChildren();

    bool works = state == State::Producing;
    timer_->setVisible(works);
    if (!works) timer_->stopTimer();
    for (ActionSprite* part : animated_) works ? part->startAction() : part->stopAction();
}

// ---- Producing

void ResourceItemProductionNode::resume() {
    const CMakeItemData* production = game().getMakeItem(age_);
    if (!production || production->count < 1) return;
    // The gauge needs the start time before it can tell what is left. A negative result means that
    // the time ran out, perhaps while the player was away, and leads straight to the finished
    // doors.
    timer_->start(production->startTime);
    timer_->calculateElapsedTime() < 0 ? finishProduction() : onProduction(production->startTime);
}

void ResourceItemProductionNode::onProductionCurrentTime() {
    if (state_ == State::Producing) return;
    int producing = game().getResourceProductionAge();
    // Asks both the machines on view and the game's own record, since either may know of a
    // production elsewhere.
    if (busyAge() != 0 || (producing != 0 && producing != age_)) return notice("ResourceItemProductionNode_000");
    if (isLesson()) return onProduction(game().GetGameTime());

    // Holds the age and not the machine, which may be gone when the answer comes. The record is
    // written first, so a machine built later finds it.
    auto begin = [age = age_, leadTime = leadTime_](int result) {
        if (result != 0) return;
        game().setMakeItem(age, game().GetGameTime(), leadTime);
        if (ResourceItemProductionNode* machine = ofAge(age)) machine->resume();
    };
    CWebClient::ask(&game(), begin)->MakeUserItem(age_);
    game().ga_send_event("MAKE_CREST", "CREST", std::to_string(age_));
}

void ResourceItemProductionNode::onProduction(const _GAME_TIME& start) {
    setState(State::Producing);
    timer_->start(start);
    tintStartButtons(age_);
    // For the lesson this is the first record; otherwise it repeats the one that resume() has
    // read.
    game().setMakeItem(age_, start, leadTime_);
    game().PlayEffect(startSound);
    if (!game().tutorialInfo->isRunning) handleMakeNotificationEvent(game().settingInfo->makeCompletePush);
}

void ResourceItemProductionNode::finishProduction() {
    setState(State::Finished);
    drawBolts();
}

// ---- Collecting

void ResourceItemProductionNode::onReward() {
    block_.reset();
    setState(State::Idle);
    tintStartButtons(0);
    if (isLesson()) {
        forgetProduction(age_);
        return rewardLesson();
    }
    // The server client has the office show the products, or tells of the refusal.
    CWebClient::ask(&game(), [age = age_](int result) {
        // The record is forgotten on success alone. After a refusal resume() reads it again and
        // brings the finished doors back, and the other start buttons turn grey once more.
        if (result == 0) return forgetProduction(age);
        if (ResourceItemProductionNode* machine = ofAge(age)) machine->resume();
        tintStartButtons(busyAge());
    })->CompleteMakeUserItem(age_);
}
