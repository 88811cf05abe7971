/*
 * Decides which cards may be lent, puts them in order, words the hires and sends the requests for
 * lending and taking back. It keeps no state of its own: slots, teams and cards are read from the
 * game's global data at each call. A card counts as lent if it is marked so or stands in a
 * registered slot, and the mark is changed only by an agreed request.
 */
#include "Classes/Components/Guild/mercenaries/Lending.h"

#include "Classes/Components/Guild/home/Membership.h"
#include "Classes/Components/Menu/SortNodes.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/CardValues.h"
#include "Classes/net/CWebClient.h"
#include "Classes/office/kelMorOfficeLayer.h"
#include "engine/data/Format.h"
#include "engine/text/RichText.h"

#include <algorithm>
#include <array>

namespace GuildLayer {

namespace {

bool isLendable(const CArmyData* army) {
    // The tests run from the card's own fields to the searches through teams and slots, and the
    // table is looked up last.
    return !army->guildLent && army->defenseSlot <= 0 && !isEquipArmy(army) && !isRegisterArmy(army) &&
           game().GetArmyInfo(army->armyId, army->grade, army->level).eventType <= 0;
}

/// The card with the lower rank comes first.
std::array<int64_t, 4> rankOf(const CArmyData& army, LendingOrder order) {
    enum { Newest, Grade, Level };
    constexpr int soldierTypes = 3;
    bool filters = order.filter != AbstractionSortNode::SORT_BASIC_TYPE;
    int64_t unlocked = !army.locked;
    // Turns the soldier types round so that the chosen one gets 0: with filter 2, type 2 gives 0,
    // type 3 gives 1 and type 1 gives 2. Adding 3 keeps the difference from going negative.
    int64_t group = filters ? (army.soldierType - order.filter + soldierTypes) % soldierTypes : 0;
    // One number holds both key and direction: its half names the key, an odd value means
    // ascending. Sort 2 is Grade with -1, so the highest grade comes first; sort 3 begins with the
    // lowest.
    int64_t direction = order.sort % 2 == 1 ? 1 : -1;
    if (order.sort / 2 == Grade) return {unlocked, group, direction * army.grade, direction * army.level};
    if (order.sort / 2 == Level) return {unlocked, group, direction * army.level, direction * army.grade};
    // The fourth place stays 0 here, as the card's key alone settles the order.
    return {unlocked, group, direction * army.armyKey};
}

Asking askToMark(CArmyData* army, bool isLent, Callback<void()> done) {
    // The marking is bound to the card and `done` to its own owner, so the card is still marked
    // when the layer that asked is gone.
    return askForChange({army, [army, isLent] { army->guildLent = isLent; }}, std::move(done));
}

}  // namespace

CArmyRegisterData* lentInSlot(int slot) {
    const auto& lent = game().registeredArmies;
    // Slots are found by their number, not by their place in the list, which may have gaps.
    auto found = std::ranges::find(lent, slot, &CArmyRegisterData::slot);
    return found == lent.end() ? nullptr : found->get();
}

bool isEquipArmy(const CArmyData* army) {
    return std::ranges::count(game().attackArmySlots, army, &WeakPtr<CArmyData>::get) > 0;
}

bool isRegisterArmy(const CArmyData* army) {
    return std::ranges::any_of(game().registeredArmies,
                               [army](const CArmyRegisterData* lent) { return lent->army.get() == army; });
}

std::vector<RefPtr<CArmyData>> lendableArmies() {
    std::vector<RefPtr<CArmyData>> armies;
    std::ranges::copy_if(game().armyList, std::back_inserter(armies), isLendable);
    return armies;
}

void sortArmyDataList(std::vector<RefPtr<CArmyData>>& armies, LendingOrder order) {
    // Being stable, the sorting leaves cards of equal rank as the previous choice had them.
    std::ranges::stable_sort(armies, {}, [order](const CArmyData* army) { return rankOf(*army, order); });
}

std::string hireText(const STRegisterInfo& hire) {
    auto worded = [&](std::string_view key, int count) {
        // The name is a player's text, so it goes in as a literal; otherwise signs in it could be
        // read as markup.
        return formatted(localizable(key), RichText::literal(hire.hirerName), count);
    };
    TimeSpan ago = game().GetDeltaGameTime(hire.hireTime);
    // Whole days only: 49 hours give 2. Below one hour minutes are shown, and a hire of a few
    // seconds ago counts as 1 minute.
    if (ago.hours >= 24) return worded("CMercRegisterNode_002", ago.hours / 24);
    if (ago.hours < 1) return worded("CMercRegisterNode_004", std::max(ago.minutes, 1));
    return worded("CMercRegisterNode_006", ago.hours);
}

void registerMerc(CArmyData* army, int slot, Callback<void()> done) {
    askToMark(army, true, std::move(done))->requestRegisterArmy(army->armyKey, slot);
}

void unregisterMerc(const CArmyRegisterData* lent, Callback<void()> done) {
    // The server is told the slot, while the mark is taken off the card that the record holds.
    askToMark(lent->army, false, std::move(done))->requestUnregisterArmy(lent->slot);
}

}  // namespace GuildLayer
