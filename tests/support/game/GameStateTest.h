#pragma once

#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/tables/GameDataManager.h"
#include "tests/support/EngineTest.h"
#include "tests/support/game/GameFiles.h"
#include "tests/support/game/Requests.h"

/// A new account at noon of a Saturday. The clock stands still unless the test moves it.
class GameStateTest : public EngineTest {
protected:
    GameStateTest();
    ~GameStateTest() override;

    static int64_t secondsOf(std::string_view time);
    /// Fills the tables of a kind, as their file would.
    static void load(TableKind kind, std::initializer_list<std::pair<std::string_view, Value>> tables);

    GameFiles files;
    Requests requests;
    int64_t now = secondsOf("2024-05-04 12:00:00");
    CGlobalData* game = nullptr;
};
