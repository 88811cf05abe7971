/*
 * Picks the members with a score above 0, gives them places by that score and hands them to the
 * base list. The kind of score, war or raid, is fixed at construction, while raidId_ can change
 * between two calls of updateState.
 */
#include "Classes/Components/Guild/war/CMyRankingLayer.h"

#include "Classes/Components/Guild/rules/CGuildDataManager.h"
#include "Classes/data/records/GuildRecords.h"
#include "Classes/data/state/CGlobalData.h"

#include <algorithm>

namespace GuildLayer {

CMyRankingLayer::CMyRankingLayer(EViewState viewState)
    : RankingList(viewState == EViewState::GuildWar ? Kind::WarRanking : Kind::RaidRanking), viewState_(viewState) {
    loadLayout("MyRankingLayer");
}

void CMyRankingLayer::updateState() {
    std::vector<Entry> entries;
    for (CGuildMemberData* member : game().guildMembers) {
        Entry entry{0, member, CGuildDataManager::getInstance()->findGuildMemberRaidInfo(member, raidId_)};
        if (scoreOf(entry) > 0) entries.push_back(entry);
    }
    // Of two with the same score, the later one in the list of members stands above.
    std::ranges::stable_sort(entries, {}, [this](const Entry& entry) { return scoreOf(entry); });
    // The order is ascending, so the ranks count down: scores 10, 30, 70 get 3, 2, 1, and the best
    // comes last in the vector.
    for (int64_t rank = std::ssize(entries); Entry & entry : entries) entry.rank = rank--;
    setEntries(std::move(entries));
}

int64_t CMyRankingLayer::scoreOf(const Entry& entry) const {
    if (viewState_ == EViewState::GuildWar) return entry.member->siegeScore;
    return entry.raid ? entry.raid->score : 0;
}

}  // namespace GuildLayer
