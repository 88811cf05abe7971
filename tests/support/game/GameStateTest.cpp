/*
 * Ties the game's clock to the test's `now` and clears the singletons afterwards.
 */
#include "tests/support/game/GameStateTest.h"

#include "Classes/common/Singleton.h"
#include "engine/data/Documents.h"

GameStateTest::GameStateTest() {
    Clock::setSource([this] { return now * 1'000'000; });
    game = CGlobalData::getInstance();
}

GameStateTest::~GameStateTest() {
    // Files and requests are members and still exist here, so the singletons can use them while
    // they go.
    Singletons::resetAll();
    Clock::setSource({});
}

int64_t GameStateTest::secondsOf(std::string_view time) {
    return convertTimevalWithTime(convertTimeWihGameTime(stringToGAME_TIME(time)));
}

void GameStateTest::load(TableKind kind, std::initializer_list<std::pair<std::string_view, Value>> tables) {
    GameDataManager::getInstance()->addDataWithBuf(writePropertyList(Value::map(tables)), kind);
}
