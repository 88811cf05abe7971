#include "localserver/commands/Commands.h"

#include "localserver/wire/Documents.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

Answer listHeroes(const Question&, World& world) { return Packed().counted(world.account.heroes); }

Answer buyActionPoints(const Question& question, World& world) {
    Account& account = world.account;
    const Value& offer = world.tables["OBJDAT"]["Acting"];
    Hero* hero = findKey(account.heroes, question.key("seqID"));
    if (!hero) return refused(Result::NotFound);
    if (account.today.actionPointsBought >= offer["MaxDayChargeCount"].toInt()) return refused();
    int price = atLevel(offer["NeedCache"], ++account.today.actionPointsBought);
    if (!account.spend(Currency::Cash, price)) return refused(Result::TooPoor);
    account.gainActionPoints(*hero, offer["Charge"].toInt());
    account.count(Deed::ActionPointsBought, offer["Charge"].toInt());
    return document({{"ap", hero->actionPoints}, {"cd", hero->lastAction.text()}});
}

Answer chooseHero(const Question& question, World& world) {
    const Hero* chosen = findKey(world.account.heroes, question.key("key"));
    if (!chosen) return refused(Result::NotFound);
    for (Hero& hero : world.account.heroes) hero.current = &hero == chosen;
    return Packed();
}

Answer dressHero(const Question& question, World& world) {
    constexpr int firstAccessorySlot = 2;
    Account& account = world.account;
    Hero* hero = findKey(account.heroes, question.key("hero"));
    const Item* item = findKey(account.items, question.key("item"));
    int slot = question.number("slot");
    if (!hero || !item || slot >= std::ssize(hero->worn)) return refused(Result::NotFound);

    bool takesOff = question.flag("takeOff");
    bool isItsSlot = world.tables.item(item->id)["Location"].toInt() == std::min(slot, firstAccessorySlot);
    if (takesOff ? hero->worn[slot] != item->key : !isItsSlot || account.isWorn(item->key)) return refused();
    hero->worn[slot] = takesOff ? 0 : item->key;
    return Packed();
}

Answer tellGate(const Question&, World& world) { return document({{"gate", documentOf(world.account.gate)}}); }

}  // namespace

const CommandTable heroCommands = {
    {"GetHero", Record, "0", listHeroes},
    {"ChargeCardAP", Document, "chargeCount cost costType seqID", buyActionPoints},
    {"UpdateCard", Record, "key:i64", chooseHero},
    {"BuyCard", Document, "cardID moneyType"},
    {"HeroLevelUp", Record, "key:i64 crest:i32"},
    {"EquipItemToHero", Record, "hero:i64 item:i64 slot:u8 takeOff:u8", dressHero},

    {"GetCastleGate", Document, "", tellGate},
    {"BuyGateSkill", Document, "skillID"},
    {"UseGateSkill", Document, "inSkillID outSkillID"},
    {"EnchantGateSkill", Document, "skillID"},
    {"UpdateGateSkill", Document, "skill{Count ID Level useFlag}"},
    {"UpdateCastleGate", Document,
     "gate{ID RunTime StartTime:time enchantLevel skills[Count ID Level useFlag] workerID}"},
};

}  // namespace Server
