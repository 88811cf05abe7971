/*
 * Passes a guide on only while its stored flag is set, and clears and flushes that flag first.
 */
#include "Classes/onboarding/CTutorialManager.h"

#include "engine/data/Format.h"
#include "engine/services/Settings.h"

void CTutorialManager::addTutorialOnce(ETutorial guide) {
    std::string isDue = formatted("Tutorial_%02d", guide);
    if (!Settings::getBool(isDue)) return;
    Settings::set(isDue, false);
    Settings::flush();
    addTutorial(guide);
}
