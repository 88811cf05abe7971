/*
 * Joins the tables of all subjects into one map from command to reply case, built at the first
 * lookup and kept from then on. The map holds pointers into the tables, so what each span points
 * to must outlive the call that returned it.
 */
#include "Classes/net/replies/ReplyCase.h"

#include "engine/base/Log.h"

#include <unordered_map>

// Each subject's table stands in the file of its name.
ReplyCases loginCases();
ReplyCases startUpCases();
ReplyCases accountCases();
ReplyCases battleCases();
ReplyCases cardCases();
ReplyCases friendCases();
ReplyCases guildCases();
ReplyCases itemCases();
ReplyCases rewardCases();
ReplyCases shopCases();
ReplyCases villageCases();
ReplyCases purchaseCases();

namespace {

constexpr ReplyCases (*subjects[])() = {
    accountCases, battleCases, cardCases,    friendCases, guildCases,   itemCases,
    rewardCases,  shopCases,   villageCases, loginCases,  startUpCases, purchaseCases,
};

std::unordered_map<Command, const ReplyCase*> collectCases() {
    std::unordered_map<Command, const ReplyCase*> cases;
    // `emplace` keeps the case that came first, so for a command listed twice the subject further
    // ahead in `subjects` would win.
    for (auto subject : subjects)
        for (const ReplyCase& each : subject())
            expect(cases.emplace(each.command, &each).second, "a command has two reply cases");
    return cases;
}

}  // namespace

const ReplyCase* findReplyCase(Command command) {
    static const auto cases = collectCases();
    auto found = cases.find(command);
    return found == cases.end() ? nullptr : found->second;
}
