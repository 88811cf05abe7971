/*
 * Handles the player's heroes, what they wear, and the skills of the castle gate. Heroes and items
 * are named by their key in the account, while gate skills and heroes for sale are named by their
 * table id. Purchases follow one pattern: find the thing, check its limits against the tables,
 * take the price, then count the deed and answer with the new state.
 */
#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/wire/Documents.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer listHeroes(const Question&, World& world) { return Packed().counted(world.account.heroes); }

Answer buyActionPoints(const Question& question, World& world) {
    // The limit and the count are for the player's day, not for the single hero, so points bought
    // for one hero make those for another dearer where the table's prices rise.
    Account& account = world.account;
    const Value& offer = world.tables["OBJDAT"]["Acting"];
    Hero* hero = findKey(account.heroes, question.key("seqID"));
    if (!hero) return refused(Result::NotFound);
    if (account.today.actionPointsBought >= offer["MaxDayChargeCount"].toInt()) return refused();
    // The count goes up first, so the first purchase of the day is priced at step 1.
    int price = atLevel(offer["NeedCache"], ++account.today.actionPointsBought);
    if (!account.spend(Currency::Cash, price)) return refused(Result::TooPoor);
    account.gainActionPoints(*hero, offer["Charge"].toInt());
    account.count(Deed::ActionPointsBought, offer["Charge"].toInt());
    return document({{"ap", hero->actionPoints}, {"cd", hero->lastAction.text()}});
}

Answer chooseHero(const Question& question, World& world) {
    const Hero* chosen = findKey(world.account.heroes, question.key("key"));
    if (!chosen) return refused(Result::NotFound);
    // Sets the flag on the chosen hero and clears it on the others in one pass, so exactly one is
    // current. The key was checked above, as an unknown one would leave none.
    for (Hero& hero : world.account.heroes) hero.current = &hero == chosen;
    return Packed();
}

Answer dressHero(const Question& question, World& world) {
    constexpr int firstAccessorySlot = 2;
    Account& account = world.account;
    // A player who plays alone gets a plain success, and nothing is changed.
    if (account.playsAlone()) return Packed();
    Hero* hero = findKey(account.heroes, question.key("hero"));
    const Item* item = findKey(account.items, question.key("item"));
    int slot = question.number("slot");
    if (!hero || !item || slot >= std::ssize(hero->worn)) return refused(Result::NotFound);

    bool takesOff = question.flag("takeOff");
    // Slots 0 and 1 each take items of their own location. From slot 2 on, the slots share
    // location 2, so an accessory fits any of them.
    bool isItsSlot = world.tables.item(item->id)["Location"].toInt() == std::min(slot, firstAccessorySlot);
    // Taking off needs exactly this item in this slot. Putting on needs a fitting slot and an item
    // that isn't worn yet, so one item can't be in two places.
    if (takesOff ? hero->worn[slot] != item->key : !isItsSlot || account.isWorn(item->key)) return refused();
    // A slot holds only the item's key, and 0 means empty. Whatever was in the slot before is
    // simply no longer worn and stays among the items.
    hero->worn[slot] = takesOff ? 0 : item->key;
    return Packed();
}

Answer buyHero(const Question& question, World& world) {
    Account& account = world.account;
    const int id = question.number("cardID");
    const Value& row = world.tables.hero(id);
    if (row.empty()) return refused(Result::NotFound);
    // A hero can be owned only once, and only if he belongs to the player's civil.
    if (findId(account.heroes, id) || row["ActiveCivil"].toInt() != account.civil) return refused();
    if (!account.spend(Currency::Cash, row["BuyResID"]["1"].toInt())) return refused(Result::TooPoor);
    account.count(Deed::HeroBought);
    return document({{"newCard", documentOf(account.add(Hero{.id = id}))}});
}

/// The game says which crests it pays with, and is believed.
Answer raiseHero(const Question& question, World& world) {
    Account& account = world.account;
    Hero* hero = findKey(account.heroes, question.key("key"));
    if (!hero) return refused(Result::NotFound);
    const Value& steps = world.tables["HERO_INFO"]["Enchant"];
    if (hero->level >= steps["MaxLevel"].toInt()) return refused();
    const int crest = question.number("crest");
    // The two tables count differently: ExpCrest starts at 0 and needs level - 1, while atLevel is
    // given the level itself. Gold is touched only once the crests have been paid.
    if (!account.spendCrests(crest, steps["ExpCrest"][hero->level - 1]["resourceCount"].toInt()) ||
        !account.spend(Currency::Gold, atLevel(steps["ExpCost"], hero->level)))
        return refused(Result::TooPoor);
    account.count(Deed::HeroUpgraded);
    // Tells the game the raised level and what is left of the crest and the gold.
    return Packed().i64(hero->key).u8(++hero->level).put(Count{crest, account.crestCount(crest)}).i64(account.gold);
}

// ---- The gate

const Value& rowOf(const GateSkill& skill, const World& world) {
    // Skill ids are padded to two digits, so skill 3 is row "03".
    return world.tables.building(Building::Gate)["SKInfo"][formatted("%02d", skill.id)];
}

Answer useGateSkill(const Question& question, World& world) {
    constexpr int slots = 3;
    Gate& gate = world.account.gate;
    // Either one may be absent: only the first puts a skill in, only the second takes one out, and
    // both together swap them.
    GateSkill* in = findId(gate.skills, question.number("inSkillID"));
    GateSkill* out = findId(gate.skills, question.number("outSkillID"));
    if (!in && !out) return refused(Result::NotFound);
    if (in && gate.level < rowOf(*in, world)["SkNeedLv"].toInt()) return refused();
    // Taking out comes before putting in, so a swap needs no free slot, and a skill named as both
    // stays in use.
    if (out) out->used = false;
    if (in) in->used = true;
    // Counted after the change, so a fourth skill in use is refused, while a swap at three passes.
    return std::ranges::count(gate.skills, true, &GateSkill::used) > slots ? refused() : document();
}

Answer raiseGateSkill(const Question& question, World& world) {
    Account& account = world.account;
    GateSkill* skill = findId(account.gate.skills, question.number("skillID"));
    if (!skill) return refused(Result::NotFound);
    const Value& prices = rowOf(*skill, world)["SkUpCost"];
    // A skill can't rise above the gate's level or past the end of its prices. At gate level 4
    // with ten prices, it stops at 4.
    if (skill->level >= std::min(prices.size(), account.gate.level)) return refused();
    // The price is that of the level before the increment.
    return account.spend(Currency::Gold, atLevel(prices, skill->level++)) ? document() : refused(Result::TooPoor);
}

Answer tellGate(const Question&, World& world) { return document({{"gate", documentOf(world.account.gate)}}); }

}  // namespace

// The cost, costType, chargeCount and moneyType fields belong to the messages but aren't read by
// the handlers; prices and amounts come from the tables.
const CommandTable heroCommands = {
    {"GetHero", Record, "0", listHeroes},
    {"ChargeCardAP", Document, "chargeCount cost costType seqID", buyActionPoints},
    {"UpdateCard", Record, "key:i64", chooseHero},
    {"BuyCard", Document, "cardID moneyType", buyHero},
    {"HeroLevelUp", Record, "key:i64 crest:i32", raiseHero},
    {"EquipItemToHero", Record, "hero:i64 item:i64 slot:u8 takeOff:u8", dressHero},

    {"GetCastleGate", Document, "", tellGate},
    {"UseGateSkill", Document, "inSkillID outSkillID", useGateSkill},
    {"EnchantGateSkill", Document, "skillID", raiseGateSkill},
};

}  // namespace Server
