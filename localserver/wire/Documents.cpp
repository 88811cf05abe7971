#include "localserver/wire/Documents.h"

namespace Server {

using namespace Stored;

Value documentOf(const Army& army) {
    int slot = 0;
    auto option = [&](const Option& each) {
        return Value::map({{"ot", each.type}, {"si", slot++}, {"value", each.value}});
    };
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

}  // namespace Server
