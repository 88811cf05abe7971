#include "localserver/commands/Commands.h"

#include "engine/data/Format.h"
#include "localserver/wire/Documents.h"

namespace Server {

using namespace Stored;
using enum Wrapping;

namespace {

/// Page 1 has the weapons, 2 the armour, 3 the accessories.
Answer listItems(const Question& question, World& world) {
    int page = question.number("page");
    if (page < 1 || page > 3) return refused();
    std::vector<Item> items = world.account.items;
    std::erase_if(items, [&](const Item& item) { return world.tables.item(item.id)["Location"].toInt() != page - 1; });
    return Packed().u8(page).counted(items);
}

Answer tellCollection(const Question&, World& world) { return Packed().bits(world.account.marks.items, 76); }

Answer lockItem(const Question& question, World& world) {
    Item* item = findKey(world.account.items, question.key("key"));
    if (!item) return refused(Result::NotFound);
    item->locked = question.flag("locked");
    return Packed();
}

Answer buyItemRoom(const Question& question, World& world) {
    Account& account = world.account;
    int kind = question.number("kind");
    if (kind < 1 || kind > 3) return refused();
    const Value& offer = world.tables["SHOPDAT"]["ExtraSlotPrice"];
    int& room = account.itemRoom[kind - 1];
    int step = offer["PlusSlotCount"].toInt();
    int purchases = (room - AccountData().itemRoom[kind - 1]) / step;
    if (purchases >= std::ssize(offer["Prices"].items())) return refused();
    if (!account.spend(Currency::Cash, atLevel(offer["Prices"], purchases + 1))) return refused(Result::TooPoor);
    room += step;
    return Packed().u8(kind).i64(account.cash).u8(room);
}

// ---- Selling and improving

const Value& rulesOf(const Item& item, const World& world) {
    return world.tables["Equip_INFO"]["Enchant"][std::to_string(item.grade)];
}

/// 0 at its highest normal level.
int levelsBeyondFull(const Item& item, const World& world) {
    return item.level - (rulesOf(item, world)["MaxLevel"].toInt() - 1);
}

/// Takes an item away and answers it. None when he hasn't got it, or it is locked or worn.
std::optional<Item> useUp(Account& account, int64_t key) {
    const Item* found = findKey(account.items, key);
    if (!found || found->locked || account.isWorn(key)) return std::nullopt;
    Item item = *found;
    removeKey(account.items, key);
    return item;
}

Answer sellItems(const Question& question, World& world) {
    for (const Question& sale : question.parts("sellItems")) {
        std::optional<Item> item = useUp(world.account, sale.key("key"));
        if (!item) return refused(Result::NotFound);
        world.account.gain(Currency::Gold, rulesOf(*item, world)["SellCost"].toInt());
        world.account.count(Deed::ItemsSold);
    }
    return document();
}

/// Gold and material are gone whether it works or not.
Answer raise(Item& item, const Item& material, World& world) {
    constexpr int chanceByGap[] = {100, 50, 25, 10, 5, 1};
    Account& account = world.account;
    if (!account.spend(Currency::Gold, atLevel(rulesOf(item, world)["ExpCost"], item.level + 1)))
        return refused(Result::TooPoor);
    account.count(Deed::ItemUpgraded);
    bool works = world.dice.chance(chanceByGap[std::clamp(item.grade - material.grade, 0, 5)]);
    if (works) ++item.level;
    return {Packed().i64(item.key).i64(material.key).u8(item.level).i64(account.gold),
            works ? Result::Fine : Result::UpgradeFailed};
}

Answer enchantItem(const Question& question, World& world) {
    std::optional<Item> material = useUp(world.account, question.key("material"));
    Item* item = findKey(world.account.items, question.key("key"));
    if (!item || !material) return refused(Result::NotFound);
    return levelsBeyondFull(*item, world) < 0 ? raise(*item, *material, world) : refused();
}

/// An item that is made for one army goes five levels further, each for a copy of itself.
Answer transcendItem(const Question& question, World& world) {
    std::optional<Item> copy = useUp(world.account, question.key("material"));
    Item* item = findKey(world.account.items, question.key("key"));
    if (!item || !copy) return refused(Result::NotFound);
    int beyond = levelsBeyondFull(*item, world);
    bool isBound = world.tables.item(item->id)["UniqueEquipArmyId"].toInt() > 0;
    return isBound && copy->id == item->id && beyond >= 0 && beyond < 5 ? raise(*item, *copy, world) : refused();
}

/// Ordinary pieces are numbered from 1 within their type, four to a grade.
std::vector<int> ordinaryItems(int type, int grade, const Tables& tables) {
    std::vector<int> ids;
    for (const Value::Entry& row : tables["Equip_INFO"]["EquipID"].entries()) {
        int id = Tables::idOf(row);
        const Value& item = tables.item(id);
        if (item["Type"].toInt() == type && item["Rank"].toInt() == grade && (id % 1000 - 1) / 4 == grade)
            ids.push_back(id);
    }
    return ids;
}

/// The result is of the first one's type.
Answer composeItems(const Question& question, World& world) {
    Account& account = world.account;
    std::optional<Item> first = useUp(account, question.key("first")), second = useUp(account, question.key("second"));
    if (!first || !second) return refused(Result::NotFound);
    std::vector<int> results =
        ordinaryItems(world.tables.item(first->id)["Type"].toInt(), first->grade + 1, world.tables);
    bool areFull = levelsBeyondFull(*first, world) >= 0 && levelsBeyondFull(*second, world) >= 0;
    if (first->grade != second->grade || !areFull || results.empty()) return refused();
    if (!account.spend(Currency::Gold, rulesOf(*first, world)["MergeCost"].toInt())) return refused(Result::TooPoor);
    const Item& composed = account.add(Item{.id = world.dice.pick(results)});
    return Packed().i64(account.gold).i64(first->key).i64(second->key).put(composed);
}

// ---- Crests

Answer listCrests(const Question&, World& world) { return Packed().counted(world.account.crests); }

Answer listOvens(const Question&, World& world) {
    auto describe = [&](const Oven& oven) {
        int minutes =
            world.tables["ITEM_INFO"]["MakeResourceID"][formatted("id_%02d", oven.number)]["maketime"].toInt();
        return Value::map({{"type", oven.number}, {"runTime", minutes}, {"startTime", oven.start.text()}});
    };
    return document({{"data", Value::map({{"itemList", keyedListOf(world.account.ovens, describe)}})}});
}

}  // namespace

const CommandTable itemCommands = {
    {"GetItemList", Record, "page:u8", listItems},
    {"ReqItemCollection", Record, "0", tellCollection},
    {"ItemLock", Record, "key:i64 locked:u8", lockItem},
    {"ExpansionItemInvenSlot", Record, "kind:u8", buyItemRoom},
    {"SellEquipmentItem", Document, "sellItems[key gold]", sellItems},
    {"EnchantItem", Record, "key:i64 material:i64", enchantItem},
    {"ItemTranscendence", Record, "key:i64 material:i64", transcendItem},
    {"ComposeItem", Record, "first:i64 second:i64", composeItems},
    {"ChangeItemOption", Record, "key:i64 slot:u8"},
    {"MakeEquipmentItem", Document, "makeItemID resourceKey"},

    {"GetCrestInfoList", Record, "0", listCrests},
    {"GetMakeItemList", Document, "", listOvens},
    {"MakeUserItem", Document, "makeType"},
    {"CompleteMakeUserItem", Document, "makeType"},
    {"CrestCompose", Record, "id:i32 count:i32 recipe:u8"},
    {"ExchangeCrest", Record, "id:i32 count:i32 civil:u8"},
    {"DisassembleCrest", Record, "id:i32 count:i32"},
    {"DisassembleEssence", Record, "id:i32 count:i32 kind:u8"},
};

}  // namespace Server
