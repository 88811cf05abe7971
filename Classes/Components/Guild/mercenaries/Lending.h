#pragma once

#include "engine/base/Callback.h"

#include <string>
#include <vector>

class CArmyData;
class CArmyRegisterData;
struct STRegisterInfo;

// The rules of lending one's own cards to the guild.
namespace GuildLayer {

/// They are counted from 1.
inline constexpr int lendingSlots = 2;
/// None for an empty slot.
CArmyRegisterData* lentInSlot(int slot);

bool isEquipArmy(const CArmyData* army);
bool isRegisterArmy(const CArmyData* army);
/// What is neither lent, nor in a team, nor an event's card.
std::vector<RefPtr<CArmyData>> lendableArmies();

/// As the select boxes above a list of cards report it.
struct LendingOrder {
    int filter;
    int sort = 0;
};
/// Locked cards first, then the filter's soldier type and those after it. Equal cards keep their order.
void sortArmyDataList(std::vector<RefPtr<CArmyData>>& armies, LendingOrder order);

/// Who has hired a card, and how long ago, as rich text.
std::string hireText(const STRegisterInfo& hire);

/// `done` runs when the server has agreed; a refusal is shown. The card is marked also when its owner has gone.
void registerMerc(CArmyData* army, int slot, Callback<void()> done);
void unregisterMerc(const CArmyRegisterData* lent, Callback<void()> done);

}  // namespace GuildLayer
