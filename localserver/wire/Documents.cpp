/*
 * Turns the records of an account into the maps that go into the documents of answers. The
 * overloads only read their record and work out the rest on each call, such as positions in a list
 * or sums over members. Inner lists are made by listOf, or by keyedListOf where each entry also
 * needs its "Key". Flags travel as 0 or 1 and times as text.
 */
#include "localserver/wire/Documents.h"

#include "localserver/account/Account.h"

namespace Server {

using namespace Stored;

Value documentOf(const Army& army) {
    // Shared by the calls of the lambda below, so the options get "si" 0, 1, 2 in step with their
    // "Key". This relies on keyedListOf calling it once for each option, in order. It starts again
    // at 0 for each army.
    int slot = 0;
    auto option = [&](const Option& each) {
        return Value::map({{"ot", each.type}, {"si", slot++}, {"value", each.value}});
    };
    // This "si" is the army's attack slot, while the "si" inside "opt" is the position of an
    // option.
    return Value::map({{"sk", army.key},
                       {"aID", army.id},
                       {"Grade", army.grade},
                       {"lv", army.level},
                       {"Exp", army.experience},
                       {"si", army.attackSlot},
                       {"HireAlliance", int{army.lent}},
                       {"lo", int{army.locked}},
                       {"opt", keyedListOf(army.options, option)}});
}

// Unlike those of an army, the options stand in the list directly, without "Key" and "Value"
// around them, and carry their own "index" from 0.
Value documentOf(const Item& item) {
    int index = 0;
    auto option = [&](const Option& each) {
        return Value::map(
            {{"index", index++}, {"Type", each.type}, {"minValue", each.value}, {"maxValue", each.value}});
    };
    return Value::map({{"ik", item.key},
                       {"ID", item.id},
                       {"Grade", item.grade},
                       {"ec", item.level},
                       {"Value", item.value},
                       {"efv", item.effect},
                       {"lo", int{item.locked}},
                       {"Opt", listOf(item.options, option)}});
}

Value documentOf(const Hero& hero) {
    Value worn = Value::list();
    // The slot is counted before the test, so empty slots are left out but still numbered: worn
    // items 0, 77, 0, 88 give the keys 2 and 4. These keys begin at 1, those of keyedListOf at 0.
    for (int slot = 0; int64_t item : hero.worn)
        if (++slot; item != 0) worn.add(Value::map({{"Key", slot}, {"Value", item}}));
    return Value::map({{"sk", hero.key},
                       {"cID", hero.id},
                       {"lv", hero.level},
                       {"sf", int{hero.current}},
                       {"sd", int{hero.defends}},
                       {"ap", hero.actionPoints},
                       {"cd", hero.lastAction.text()},
                       {"ei", worn}});
}

Value documentOf(const Gate& gate) {
    auto skill = [](const GateSkill& each) {
        return Value::map({{"ID", each.id}, {"Level", each.level}, {"Count", each.count}, {"useFlag", int{each.used}}});
    };
    return Value::map({{"enchantLevel", gate.level}, {"skills", listOf(gate.skills, skill)}});
}

Value documentOf(const Guild& guild) {
    // Null when no member is the master; "masterID" is then 0.
    const Member* master = findBy(guild.members, &Member::type, Member::Master);
    int64_t warScore = 0;
    for (const Member& member : guild.members) warScore += member.warScore;
    Value skills = Value::list();
    // Skill types begin at 1 and the stored levels at index 0. Skills of level 0 are left out, so
    // levels 0, 3 give a single entry with type 2 and level 3.
    for (int type = 1; type <= std::ssize(guild.skills); ++type)
        if (int level = guild.skills[type - 1]; level > 0)
            skills.add(Value::map({{"skillType", type}, {"level", level}}));
    const auto& [background, frame, mark] = guild.emblem;
    // The one stored rank fills all three rankings, and "siegeScore" is the sum of the members'
    // war scores.
    return Value::map({{"allianceID", guild.id},
                       {"allianceName", guild.name},
                       {"notice", guild.notice},
                       {"emblem", Value::map({{"bg", background}, {"frameID", frame}, {"markID", mark}})},
                       {"masterID", master ? master->id : 0},
                       {"level", guild.level},
                       {"score", guild.score},
                       {"totalCoin", guild.coins},
                       {"siegeScore", warScore},
                       {"makeTime", guild.founded.text()},
                       {"rank", guild.rank},
                       {"siegeRank", guild.rank},
                       {"raidRank", guild.rank},
                       {"memberCount", static_cast<int>(guild.members.size())},
                       {"maxMemberCount", guild.room()},
                       {"joinType", guild.joinType},
                       {"skillList", skills}});
}

}  // namespace Server
