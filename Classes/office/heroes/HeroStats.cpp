/*
 * Works out what a guild skill adds to one of a hero's values, read through the stat's member
 * pointer, and draws the sign of a civilisation.
 */
#include "Classes/office/heroes/HeroStats.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/common/drawing/Drawing.h"
#include "Classes/common/texts/GameNumbers.h"
#include "engine/data/Format.h"

namespace Office {

int HeroStat::guildBonus(const HeroValues& hero) const {
    return _section(hero.*value, GuildLayer::CGuildDataManager::getInstance()->getGuildSkillBonus(guildSkill));
}

void drawCivilSign(Node* parent, int civil, Coordinate x, Coordinate y) {
    constexpr std::string_view names[] = {"asia", "euro", "ame"};
    // Civilisations count from 1: 2 picks names[1], "euro", while 0 or 4 draws nothing.
    if (civil < 1 || civil > std::ssize(names)) return;
    drawSprite(parent, formatted("Images/Temp/N_01_a_heropop_%s.png", names[civil - 1]),
               {.x = x, .y = y, .scale = 1.7f});
}

}  // namespace Office
