/*
 * Sorts the army cards by the settings in ArmyListState and shows the result. The sort boxes
 * report a choice to didChooseOrder, which stores it and calls ButtonArmySort; that sorts, redraws
 * the list on show and slides it in. The order itself comes from rankOf, which turns a card into a
 * row of numbers compared from left to right.
 */
#include "Classes/office/lists/ArmySorting.h"

#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/common/sound/Sounds.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/office/armies/ArmyListState.h"
#include "Classes/office/armies/ArmyOperations.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "Classes/office/teams/CAttackManagerNode.h"
#include "engine/scene/Actions.h"

namespace Office {

namespace {

/// The card with the lower rank comes first. A filter hides nothing: it only brings its soldier type to the front.
std::array<int64_t, 7> rankOf(const CArmyData& card, const ArmyListState& list) {
    bool filters = list.armyFilterType != AbstractionSortNode::SORT_BASIC_TYPE;
    // False counts as 0, so locked cards come before all others, whatever the filter and sort
    // order say.
    int64_t unlocked = !card.locked;
    // With filter 2, types 2 and 3 get 0 here and type 1 gets 1. The type decides next, so the
    // order is 2, 3, 1.
    int64_t behindFilter = filters && card.soldierType < list.armyFilterType;
    int64_t type = filters ? card.soldierType : 0;
    // An odd sort value means ascending, an even one descending, by a negated number.
    int64_t direction = list.armySortValue & 1 ? 1 : -1;
    if (list.armySortKey == ArmySortKey::Grade)
        return {unlocked, behindFilter, type, direction * card.grade, -card.level, -card.exp, card.armyId};
    if (list.armySortKey == ArmySortKey::Level)
        return {unlocked, behindFilter, type, direction * card.level, -card.exp, -card.grade, card.armyId};
    // The tutorial's cards are newer than any that the server knows.
    int64_t age = card.armyKey == CArmyData::placeholderKey ? INT64_MAX : card.armyKey;
    // The places left out are filled with 0. INT64_MAX can be negated without overflow, so
    // placeholder cards come first in descending order and last in ascending order.
    return {unlocked, behindFilter, type, direction * age};
}

void didChooseOrder(int filter, int sort) {
    ArmyListState& list = office().armies();
    if (filter != AbstractionSortNode::unchanged) list.armyFilterType = filter;
    if (sort != AbstractionSortNode::unchanged) {
        list.armySortValue = sort;
        // Two values share one key: 4 and 5 both give key 2, the first descending and the second
        // ascending.
        list.armySortKey = static_cast<ArmySortKey>(sort / 2);
    }
    ButtonArmySort();
    game().PlayEffect(Effect::Button);
}

}  // namespace

void doSortArmy() {
    auto goesBefore = [&list = office().armies()](const CArmyData& a, const CArmyData& b) {
        return rankOf(a, list) < rankOf(b, list);
    };
    if (office().attackManagerTab != AttackManagerTab::Mercenaries) return game().armyList.sort(goesBefore);
    // Guild records are ranked by the card they hold, so each needs one.
    game().guildArmyList.sort(
        [&](const CGuildArmyData& a, const CGuildArmyData& b) { return goesBefore(*a.army, *b.army); });
}

void ButtonArmySort() {
    doSortArmy();
    if (CAttackManagerNode* manager = attackManager())
        manager->drawAttackManagerArmy();
    else if (office().viewId == OfficeView::ArmyManager)
        drawArmyList(office().armies().armySelectMode, Selection::Keep);
    slideListIn(office().getListLayer()->childByTag(OfficeTag::ArmyTable));
}

Node* drawArmySortNode(Node* parent, Vec2 place, int z) {
    constexpr int sortNodeTag = 104;
    auto boxes = ArmySortNode::createWithType(office().armies().armyFilterType, office().armies().armySortValue);
    boxes->reportCallback = didChooseOrder;
    boxes->setPosition(place);
    parent->addChild(boxes, z, sortNodeTag);
    return boxes;
}

void slideListIn(Node* table) {
    if (!table) return;
    // A slide still under way would otherwise go on moving the table along with the new one.
    table->stopAllActions();
    table->setPosition(0, -MidY);
    table->run(act::ease(Ease::ExponentialOut, act::moveTo(0.3f, {0, 0})));
}

}  // namespace Office
