#pragma once

#include "engine/data/Value.h"
#include "localserver/account/AccountData.h"

namespace Server {

class Tables;

/// The game asks for a village in five lists.
enum class VillageList { Basic, Production, Storage, Mystery, Tiles };
VillageList listFor(const Stored::Building& building);
/// The others are put up by themselves.
bool isBuiltByVillager(int buildingId);

/// The buildings of one of them, each under "Value"; tiles as a plain list.
Value documentOf(VillageList list, const AccountData& owner, const Tables& tables);

}  // namespace Server
