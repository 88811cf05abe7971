#pragma once

#include "Classes/data/quests/CMissionData.h"
#include "Classes/data/records/AccountRecords.h"
#include "Classes/data/records/CPostData.h"
#include "Classes/data/records/CUserPointData.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/records/PlainRecords.h"
#include "Classes/data/records/battles/BattleLogRecords.h"
#include "Classes/data/records/battles/BattleResults.h"
#include "Classes/data/records/battles/CMatchData.h"
#include "Classes/data/records/battles/CStageInfo.h"
#include "Classes/data/records/battles/FormationRecords.h"
#include "Classes/data/records/cards/CArmyData.h"
#include "Classes/data/records/cards/CEquipItem.h"
#include "Classes/data/records/cards/CGateData.h"
#include "Classes/data/records/cards/CHeroData.h"
#include "Classes/data/records/cards/CResourceItem.h"
#include "tests/Classes/net/replies/Packed.h"
#include "tests/support/game/GameStateTest.h"

#include <functional>
#include <sstream>

/// A key that doesn't fit 32 bits.
constexpr int64_t bigKey = 5'000'000'000;

/// Values with blanks between them, to compare many at once.
std::string words(const auto&... values) {
    std::ostringstream out;
    auto write = [&](const auto& value) {
        if (out.tellp() > 0) out << ' ';
        if constexpr (requires {
                          +value;
                          static_cast<int>(value);
                      })
            out << +value;
        else if constexpr (std::is_enum_v<std::remove_cvref_t<decltype(value)>>)
            out << static_cast<int>(value);
        else
            out << value;
    };
    (write(values), ...);
    return out.str();
}

/// Account 77 in guild 5 has 1,000 gold, 100 cash, 10 medals of each kind and 10 each of the crests 4 to 6. He owns
/// hero 1 (key 11), army card 31 and item 41, and has hired the mercenary with key 51. For every event there is a daily
/// quest.
class ReplyTest : public GameStateTest {
protected:
    ReplyTest();

    /// Sends the command and answers it. `inHandler` runs as the waiting screen's handler.
    void reply(Command command, int result, const Packed& record);
    void reply(Command command, int result, std::string_view json = "{}");
    void send(Command command);
    std::function<void()> inHandler;
    std::vector<int> heardResults;

    /// How much the quests have counted of an event.
    static int counted(QUEST_TYPE type);
    void addQuest(int id, QUEST_TYPE type, PERIOD_TYPE period, int goal);
    /// The text of the short notice on the screen, or "".
    std::string notice() const;

private:
    Value quests_;
};
