/*
 * Sells what guild membership earns: permanent skills for the guild, and timed skills, drawn
 * armies and items, and crests for the player. Three purses are involved: the player's cash, the
 * guild's score and the player's guild coins. The shop is a single command that splits by the shop
 * number into a draw or a timed skill. Timed skills belong to the player's membership, and expired
 * ones are dropped whenever the running ones are asked for.
 */
#include "localserver/commands/Commands.h"

#include "engine/data/Documents.h"
#include "engine/data/Format.h"
#include "localserver/commands/GuildRanks.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/Lottery.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

constexpr Result tooLittleCash{303}, tooFewCoins{713}, highestLevel{727}, runsAlready{728};

// Numbers are padded to three digits, so 7 is looked up as "007".
const Value& rowOf(const World& world, std::string_view table, int number) {
    return world.tables[table][formatted("%03d", number)];
}

Answer raiseSkill(const Question& question, World& world) {
    enum { inCash = 1, inScore };
    Account& account = world.account;
    Guild& guild = account.guild;
    int type = question.number("skillType"), payment = question.number("priceType");
    // Skill types count from 1, the skills in the guild from 0. The range has to be checked before
    // the type is used as an index below.
    if (type < 1 || type > std::ssize(guild.skills) || (payment != inCash && payment != inScore)) return refused();

    // The price is read with the level before the increment: a skill at level 4 reads entry 4 and
    // is then at level 5.
    const Value& price = rowOf(world, "GUILD_SKILL_INFO", type)["Prices"][guild.skills[type - 1]++];
    // No entry for this level means that the list of prices has ended.
    if (price.empty()) return refused(highestLevel);
    if (payment == inCash && !account.spend(Currency::Cash, price["Cash"].toInt())) return refused(tooLittleCash);
    if (payment == inScore && (guild.score -= price["Score"].toInt()) < 0) return refused(Result::TooLittleGuildScore);
    return document();
}

// Like openRaids, this removes the expired entries from the stored list itself, so both the count
// and the search for a type see only skills that still run.
std::vector<TimedSkill>& runningSkills(World& world) {
    std::vector<TimedSkill>& skills = world.account.membership.skills;
    std::erase_if(skills, [&](const TimedSkill& skill) { return skill.end <= world.now; });
    return skills;
}

Answer listTimedSkills(const Question&, World& world) {
    auto describe = [](const TimedSkill& skill) {
        return Value::map({{"skillType", skill.type}, {"skillExpireTime", skill.end.text()}});
    };
    return document({{"skillList", listOf(runningSkills(world), describe)}});
}

// Called by sell once the coins have been taken. A skill that is still running can't be prolonged;
// it has to expire before it can be bought again.
Answer startTimedSkill(const Value& row, World& world) {
    constexpr size_t mostRunning = 3;
    std::vector<TimedSkill>& skills = runningSkills(world);
    int type = row["ID"].toInt();
    if (findBy(skills, &TimedSkill::type, type)) return refused(runsAlready);
    if (skills.size() >= mostRunning) return refused();
    // KeepingTime is given in hours.
    skills.push_back({type, world.now + row["KeepingTime"].toInt() * hour});
    return document();
}

// Expects a shop number from 1 to 5, which sell makes sure of through the table. Whatever is drawn
// is put into the account here, and the returned value only describes it.
Value draw(int shopId, World& world) {
    enum { army = 1, item, smallCrests };
    constexpr int lowestGrade = 2, crestCount = 3, crestType = 1;
    Account& account = world.account;
    if (shopId == army || shopId == item) account.count(shopId == army ? Deed::ArmyDrawn : Deed::ItemDrawn);
    if (shopId == army) return documentOf(account.add(drawArmy(world, lowestGrade)));
    if (shopId == item) return documentOf(account.add(drawItem(world, lowestGrade)));
    // The dice choose among three kinds of crest, and the shop number chooses the second argument:
    // 3 gives 0, 4 gives 1 and 5 gives 2.
    int crest = crestId(world.dice.between(1, 3), shopId - smallCrests);
    account.gainCrests(crest, crestCount);
    return Value::map({{"itemID", crest}, {"itemType", crestType}, {"count", crestCount}});
}

Answer sell(const Question& question, World& world) {
    constexpr int draws = 5;
    // Numbers up to 5 are draws, and higher ones are timed skills with a table of their own that
    // starts at 1 again, so shop number 6 is its row "001".
    int shopId = question.number("shopID");
    const Value& row = shopId > draws ? rowOf(world, "GUILD_STORE_SKILL_INFO", shopId - draws)
                                      : rowOf(world, "GUILD_GACHA_ITEM_INFO", shopId);
    if (world.account.guild.id == 0 || row.empty()) return refused();
    if ((world.account.guildCoins -= row["Price"].toInt()) < 0) return refused(tooFewCoins);
    // The drawn thing is sent as JSON text inside a field of the document, not as a nested
    // document.
    return shopId > draws ? startTimedSkill(row, world) : document({{"receiveItem", writeJson(draw(shopId, world))}});
}

}  // namespace

// Only raising a guild skill asks for a rank. The list of timed skills also works without a guild,
// because partWithGuild lets a player keep them.
const CommandTable guildStoreCommands = {
    {"AllianceSkillLevelUp", Document, "allianceID priceType skillType", from<Member::SubMaster, raiseSkill>},
    {"GetUserAllianceSkillList", Document, "", listTimedSkills},
    {"BuyAllianceShopItem", Document, "shopID", sell},
};

}  // namespace Server
