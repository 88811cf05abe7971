#pragma once

#include "engine/base/Callback.h"

#include <string>

enum class ECostType : int;

// The skills that a guild buys for all its members, level by level.
namespace GuildLayer {

enum class SkillLevelState { Bought, ForSale, Locked };
/// Only officers are offered the next level. Levels count from 1.
SkillLevelState stateOfSkillLevel(int skillType, int level);

/// "Attack of heroes 6%"; 0% at level 0.
std::string skillBonusText(int skillType, int level);
/// The path of one of the skills' own pictures.
std::string skillPicture(std::string_view name);
std::string skillIcon(int skillType);

/// The next level, for the player's cash or the guild's score. `done` runs when it has been booked; a refusal is shown.
void requestBuySkillToServer(int skillType, ECostType priceType, Callback<void()> done);

}  // namespace GuildLayer
