#include "Classes/office/heroes/HeroStats.h"

#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "Classes/village/panels/BuildingFigures.h"
#include "engine/data/Format.h"

namespace Office {

int HeroStat::guildBonus(const HeroValues& hero) const {
    const CGuildData* guild = game().GetPlayerGuildData();
    const CGuildSkillData* skill = guild ? guild->getGuildSkillData(guildSkill) : nullptr;
    if (!skill) return 0;
    const Value& percents = tables().getGuildSkillInfo(guildSkill)["Values"];
    return _section(hero.*value, entryOf(percents, skill->level).toInt());
}

void drawCivilSign(Node* parent, int civil, Coordinate x, Coordinate y) {
    constexpr std::string_view names[] = {"asia", "euro", "ame"};
    if (civil < 1 || civil > std::ssize(names)) return;
    drawSprite(parent, formatted("Images/Temp/N_01_a_heropop_%s.png", names[civil - 1]),
               {.x = x, .y = y, .scale = 1.7f});
}

}  // namespace Office
