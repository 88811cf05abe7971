#pragma once

#include <string>

// What the player calls the game's numbers, in his language. "" for a number without a name.

std::string getCivilString(int civil);
std::string getAgeString(int age);
/// Roman, the same in every language.
std::string getAgeNumber(int age);
/// The class of an army: warrior, archer or magician.
std::string getArmsString(int soldierType);
std::string getArmyNameString(int armyId);
/// The trophy for a place in the ranking, given as a fraction of all players.
std::string getRankTropyString(double fraction);

/// Of equipment, by its type: what it is, and which class of armies wears it.
std::string getItemWearString(int itemType);
std::string getItemWearTypeString(int itemType);
/// An attribute of a weapon, 0 to 9.
std::string getHeroString(int option);
/// What a player says after a battle, 1 to 6.
std::string getEmotionMsg(int emotion);

/// By how much an age multiplies what storages hold and buildings produce.
float getAgeValue(int age);

/// The player's language needs more room than Korean and Chinese, for which the screens were laid out.
bool hasLongWords();
