#pragma once

#include "Classes/battle/kelMorBattleScene.h"
#include "Classes/data/state/CGlobalData.h"
#include "engine/ui/Menu.h"
#include "tests/support/game/PlayedTest.h"

/// The whole game in its village, ready for battles whose results the local server hears.
class ResultTest : public PlayedTest {
protected:
    void enterVillage(std::string account = "Veteran") {
        launch({.account = std::move(account)});
        ASSERT_TRUE(play("include ToTheVillage.play\npatience 60"));
    }
    static kelMorBattleScene& battle() { return *game().battleScene.get(); }
    static bool canPress(std::string_view name) {
        auto* button = battle().findBelow<MenuItem>(name);
        return button && button->isEnabled();
    }
};
