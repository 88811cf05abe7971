/*
 * Answers an empty string, or 0 for getAgeValue, whatever the argument, and reports a fault each
 * time. The report names the function that was called, because the default argument of notBuiltYet
 * takes the caller's source location.
 */
#include "Classes/common/GameStrings.h"

#include "Classes/common/Later.h"

std::string getCivilString(int) { return notBuiltYet<std::string>(); }
std::string getAgeString(int) { return notBuiltYet<std::string>(); }
std::string getAgeNumber(int) { return notBuiltYet<std::string>(); }
std::string getArmsString(int) { return notBuiltYet<std::string>(); }
std::string getArmyNameString(int) { return notBuiltYet<std::string>(); }
std::string getRankTropyString(double) { return notBuiltYet<std::string>(); }
std::string getItemWearString(int) { return notBuiltYet<std::string>(); }
std::string getItemWearTypeString(int) { return notBuiltYet<std::string>(); }
std::string getHeroString(int) { return notBuiltYet<std::string>(); }
float getAgeValue(int) { return notBuiltYet<float>(); }
