/*
 * Gives CGuildSkillLayer a create() that hands on what notBuiltYet() returns.
 */
#include "Classes/Components/Guild/skills/CGuildSkillLayer.h"

#include "Classes/common/Later.h"

using GuildLayer::CGuildSkillLayer;

RefPtr<CGuildSkillLayer> CGuildSkillLayer::create() { return notBuiltYet<RefPtr<CGuildSkillLayer>>(); }
