/*
 * Surrounds each test with its own files, caught requests and a clock that reads `now`, and
 * destroys the game's singletons before and after it. The constructor clears first, then sets the
 * clock, and only then creates the global data, so that whatever this reads from the clock is the
 * test's time.
 */
#pragma once

#include "Classes/common/popups/CPlatform.h"
#include "Classes/common/texts/GameClockText.h"
#include "Classes/data/quests/QuestDataManager.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/data/state/CInitManager.h"
#include "Classes/data/state/CUserGlobalData.h"
#include "Classes/net/CWebClient.h"
#include "tests/support/EngineTest.h"
#include "tests/support/GameFiles.h"
#include "tests/support/Requests.h"

/// A new account at noon of a Saturday. The clock stands still unless the test moves it.
class GameStateTest : public EngineTest {
protected:
    GameStateTest() {
        startAfresh();
        Clock::setSource([this] { return now * 1'000'000; });
        game = CGlobalData::getInstance();
    }
    // Members outlive this body, so the singletons go while files and requests still exist. The
    // clock's source refers to this test and must be gone before `now` is.
    ~GameStateTest() override {
        startAfresh();
        Clock::setSource({});
    }

    static int64_t secondsOf(std::string_view time) {
        return convertTimevalWithTime(convertTimeWihGameTime(stringToGAME_TIME(time)));
    }

    /// Fills the tables of a kind, as their file would.
    static void load(TableKind kind, std::initializer_list<std::pair<std::string_view, Value>> tables) {
        GameDataManager::getInstance()->addDataWithBuf(writePropertyList(Value::map(tables)), kind);
    }

    GameFiles files;
    Requests requests;
    // In seconds; the clock's source multiplies it by a million.
    int64_t now = secondsOf("2024-05-04 12:00:00");
    CGlobalData* game = nullptr;

private:
    static void startAfresh() {
        CWebClient::destroyInstance();
        CUserGlobalData::destroyInstance();
        CInitManager::destroyInstance();
        QuestDataManager::destroyInstance();
        CGlobalData::destroyInstance();
        CPlatform::getInstance()->removeAllreferenceCount();
        Ref::releaseUnowned();
    }
};
