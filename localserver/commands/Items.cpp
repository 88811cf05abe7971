/*
 * Carries out what a player does with items, crests and workshop ovens. A handler typically finds
 * its target in world.account, checks it against the rows in world.tables, takes the price,
 * changes the account and answers the new state. Items that are sold or used as material leave
 * through useUp, while enchanting and transcending share raise, and the crest exchanges share
 * exchange. Ovens work in two steps: lightOven notes the start time, and emptyOven compares it
 * with the clock before it hands out crests. The table at the end ties command names to handlers.
 */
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
    // A copy, because the filter below erases from it and the account must keep the items of the
    // other pages. Page 1 keeps the items whose Location is 0.
    std::vector<Item> items = world.account.items;
    std::erase_if(items, [&](const Item& item) { return world.tables.item(item.id)["Location"].toInt() != page - 1; });
    return Packed().u8(page).counted(items);
}

Answer tellCollection(const Question&, World& world) { return Packed().bits(world.account.marks.items, 76); }

Answer lockItem(const Question& question, World& world) {
    Item* item = findKey(world.account.items, question.key("key"));
    if (!item) return refused(Result::NotFound);
    // The pointer leads into the account, so this changes the stored item. useUp refuses it from
    // then on, for selling as well as for material, until the flag is cleared.
    item->locked = question.flag("locked");
    return Packed();
}

// ---- Selling and improving

const Value& rulesOf(const Item& item, const World& world) {
    // Rows are keyed by the grade as text, so two items of one grade share their highest level and
    // their costs, whatever their ids.
    return world.tables["Equip_INFO"]["Enchant"][std::to_string(item.grade)];
}

/// 0 at its highest normal level.
int levelsBeyondFull(const Item& item, const World& world) {
    // Levels count from 0, hence the 1 taken off. With a MaxLevel of 10, level 9 gives 0, level 7
    // gives -2, and a transcended item of level 11 gives 2.
    return item.level - (rulesOf(item, world)["MaxLevel"].toInt() - 1);
}

/// Takes an item away and answers it. None when he hasn't got it, or it is locked or worn.
std::optional<Item> useUp(Account& account, int64_t key) {
    const Item* found = findKey(account.items, key);
    if (!found || found->locked || account.isWorn(key)) return std::nullopt;
    // Copied before the removal, after which the pointer no longer leads to this item. Callers
    // still need its id, grade and level.
    Item item = *found;
    removeKey(account.items, key);
    return item;
}

Answer sellItems(const Question& question, World& world) {
    // The price comes from the table by grade, not from the gold in the question. A key that is
    // named twice is not found the second time, since useUp has removed the item by then.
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
    // Indexed by how many grades the material lies below the item. Grade 5 with material of grade
    // 3 is a gap of 2 and a chance of 25; material of the same or a higher grade gives 100, and
    // gaps above 5 count as 5.
    constexpr int chanceByGap[] = {100, 50, 25, 10, 5, 1};
    Account& account = world.account;
    // The cost is that of the level to be reached: an item of level 3 pays the entry for level 4.
    if (!account.spend(Currency::Gold, atLevel(rulesOf(item, world)["ExpCost"], item.level + 1)))
        return refused(Result::TooPoor);
    // Counted before the dice are thrown, so failed attempts count too.
    account.count(Deed::ItemUpgraded);
    bool works = world.dice.chance(chanceByGap[std::clamp(item.grade - material.grade, 0, 5)]);
    if (works) ++item.level;
    // Success and failure send the same record. After a failure it holds the old level, and the
    // result code tells the two apart.
    return {Packed().i64(item.key).i64(material.key).u8(item.level).i64(account.gold),
            works ? Result::Fine : Result::UpgradeFailed};
}

Answer enchantItem(const Question& question, World& world) {
    std::optional<Item> material = useUp(world.account, question.key("material"));
    // Looked up after the material is gone, because removing an element from the vector shifts
    // those behind it and would spoil an earlier pointer. It also means that an item given as its
    // own material is no longer found.
    Item* item = findKey(world.account.items, question.key("key"));
    if (!item || !material) return refused(Result::NotFound);
    return levelsBeyondFull(*item, world) < 0 ? raise(*item, *material, world) : refused();
}

/// An item that is made for one army goes five levels further, each for a copy of itself.
Answer transcendItem(const Question& question, World& world) {
    // As in enchantItem, the copy goes first and the item is looked up afterwards, so that the
    // pointer stays good.
    std::optional<Item> copy = useUp(world.account, question.key("material"));
    Item* item = findKey(world.account.items, question.key("key"));
    if (!item || !copy) return refused(Result::NotFound);
    int beyond = levelsBeyondFull(*item, world);
    bool isBound = world.tables.item(item->id)["UniqueEquipArmyId"].toInt() > 0;
    // Starts where enchantItem stops. Values of beyond from 0 to 4 pass, so the last successful
    // raise brings the item to 5 above its normal limit.
    return isBound && copy->id == item->id && beyond >= 0 && beyond < 5 ? raise(*item, *copy, world) : refused();
}

/// Ordinary pieces are numbered from 1 within their type, four to a grade.
std::vector<int> ordinaryItems(int type, int grade, const Tables& tables) {
    std::vector<int> ids;
    for (const Value::Entry& row : tables["Equip_INFO"]["EquipID"].entries()) {
        int id = Tables::idOf(row);
        const Value& item = tables.item(id);
        // The last three digits give the place within the type: 001 to 004 belong to grade 0, 005
        // to 008 to grade 1. An id that ends in 030 with Rank 3 is left out, as 29 / 4 is 7.
        if (item["Type"].toInt() == type && item["Rank"].toInt() == grade && (id % 1000 - 1) / 4 == grade)
            ids.push_back(id);
    }
    return ids;
}

/// The result is of the first one's type.
Answer composeItems(const Question& question, World& world) {
    Account& account = world.account;
    // The first is removed before the second is looked for, so the same key given twice fails as
    // not found.
    std::optional<Item> first = useUp(account, question.key("first")), second = useUp(account, question.key("second"));
    if (!first || !second) return refused(Result::NotFound);
    // Candidates are one grade above the first item. The list is empty when the table has no such
    // grade, and that must be refused before the dice pick from it.
    std::vector<int> results =
        ordinaryItems(world.tables.item(first->id)["Type"].toInt(), first->grade + 1, world.tables);
    bool areFull = levelsBeyondFull(*first, world) >= 0 && levelsBeyondFull(*second, world) >= 0;
    if (first->grade != second->grade || !areFull || results.empty()) return refused();
    // The grades are known to be equal here, so the first item's row holds for both.
    if (!account.spend(Currency::Gold, rulesOf(*first, world)["MergeCost"].toInt())) return refused(Result::TooPoor);
    const Item& composed = account.add(Item{.id = world.dice.pick(results)}, Quests::Ignore);
    return Packed().i64(account.gold).i64(first->key).i64(second->key).put(composed);
}

// ---- Options and the heroes' own weapons

/// Of a kind that the item doesn't have yet.
Option rollOption(const Item& item, World& world) {
    const Value& kinds = world.tables["WEAPON_OPTION_INFO"];
    // Collects the kinds that are still free. An option that is about to be replaced still counts
    // as present, so a new roll can't repeat its kind.
    std::vector<int> types;
    for (const Value::Entry& row : kinds.entries())
        if (!findBy(item.options, &Option::type, Tables::idOf(row))) types.push_back(Tables::idOf(row));
    int type = world.dice.pick(types);
    // Rows are keyed with three digits, so type 7 is found under 007. The value is drawn between 1
    // and the MaxValue of that kind.
    return {type, world.dice.between(1, kinds[formatted("%03d", type)]["MaxValue"].toInt())};
}

Answer changeOption(const Question& question, World& world) {
    constexpr std::string_view priceLists[] = {"armor", "jewel", "weapon"};
    Account& account = world.account;
    Item* item = findKey(account.items, question.key("key"));
    int slot = question.number("slot");
    // Type 0 marks a slot without an option, and there is nothing in it to change.
    if (!item || slot >= std::ssize(item->options) || item->options[slot].type == 0) return refused(Result::NotFound);
    int location = world.tables.item(item->id)["Location"].toInt();
    // The price depends on the item's Location and grade, not on the option that is given up.
    const Value& price = world.tables["Equip_INFO"]["OptionTierCost"][priceLists[location]][item->grade];
    if (!account.spend(Currency::Gold, price["Goldvalue"].toInt()) ||
        !account.spendCrests(price["type"].toInt(), price["value"].toInt()))
        return refused(Result::TooPoor);
    // The roll is made while the old option is still in its slot, so the new one differs in kind
    // from it and from the item's other options.
    const Option& option = item->options[slot] = rollOption(*item, world);
    return Packed().i64(item->key).u8(slot).u8(option.type).i16(option.value).i16(option.value);
}

Value weaponRow(int id, const Tables& tables) {
    // The table is nested by hero and civilisation, and the id alone doesn't tell where to look,
    // so the search goes through them in turn. An unknown id gives an empty value, which
    // makeWeapon tests for.
    for (const auto& [hero, civilisations] : tables["CUSTOMIZE_WEAPON_INFO"].entries())
        for (const auto& [civilisation, weapons] : civilisations.entries())
            for (const Value& weapon : weapons.items())
                if (weapon["ID"].toInt() == id) return weapon;
    return {};
}

/// It has an option for each rank.
Answer makeWeapon(const Question& question, World& world) {
    constexpr int gradeOfFirstRank = 3;
    Account& account = world.account;
    Value row = weaponRow(question.number("makeItemID"), world.tables);
    std::optional<Item> base = useUp(account, question.key("resourceKey"));
    if (row.empty() || !base) return refused(Result::NotFound);
    int rank = row["Rank"].toInt();
    // A weapon of rank 1 needs a base of grade 4, and that base must have reached its highest
    // normal level.
    if (base->grade != gradeOfFirstRank + rank || levelsBeyondFull(*base, world) < 0) return refused();
    if (!account.spend(Currency::Gold, row["Price"].toInt())) return refused(Result::TooPoor);
    for (const Value& cost : row["Resources"].items())
        if (!account.spendCrests(cost["IntegerID"].toInt(), cost["Count"].toInt())) return refused(Result::TooPoor);

    // The reference leads to the stored item, so the value and options set below stay with the
    // account.
    Item& weapon = account.add(Item{.id = row["ID"].toInt()}, Quests::Ignore);
    weapon.value = world.dice.between(row["ValueMin"].toInt(), row["ValueMax"].toInt());
    // Rank 2 fills slots 0, 1 and 2. Each option is stored before the next is rolled, which keeps
    // the kinds different.
    for (int slot = 0; slot <= rank; ++slot) weapon.options.at(slot) = rollOption(weapon, world);
    account.count(Deed::WeaponMade);
    return document({{"makeItem", documentOf(weapon)}});
}

// ---- Crests

constexpr int mostAtOnce = 99;

const Value& crestRow(int id, const World& world) {
    // The number is padded to three digits, so crest 7 is looked up as id_007.
    return world.tables["ITEM_INFO"]["ResourceID"][formatted("id_%03d", id)];
}

// Kinds repeat every four ids: crest 5 gives 2, crest 7 gives 4, and crest 8 gives 1 again.
int civilOf(int crest) { return crest % 4 + 1; }
bool isEssence(int id) { return civilOf(id) == essence; }

Answer listCrests(const Question&, World& world) { return Packed().counted(world.account.crests); }

/// Recipe 0 and 1 are both the first.
Answer composeCrests(const Question& question, World& world) {
    Account& account = world.account;
    int id = question.number("id"), count = question.number("count");
    const Value& recipe = crestRow(id, world)["composes"][std::max(question.number("recipe") - 1, 0)];
    // A count of 0 or less would make the price and materials zero or negative, so it has to be
    // refused before anything is spent.
    if (recipe.empty() || count < 1 || count > mostAtOnce) return refused();
    // Multiplied in 64 bits. The price is that of the crest to be made, whichever recipe is used.
    if (!account.spend(Currency::Gold, crestRow(id, world)["composePrice"].toInt64() * count))
        return refused(Result::TooPoor);
    for (const Value& material : recipe["List"].items())
        if (!account.spendCrests(material["itemid"].toInt(), material["count"].toInt() * count))
            return refused(Result::TooPoor);
    account.gainCrests(id, count);
    account.count(Deed::CrestsComposed, count);
    return Packed().u8(0).i64(account.gold);
}

const Value& exchangesOf(const Question& question, const World& world) {
    return crestRow(question.number("id"), world)["exchange"];
}

/// Crests and essences tell their new totals in another order.
Answer exchange(const Question& question, World& world, const Value& recipe) {
    Account& account = world.account;
    int id = question.number("id"), count = question.number("count");
    // An empty recipe is refused here for all three callers, which pass on what they find in the
    // table without testing it.
    if (recipe.empty() || count < 1 || count > mostAtOnce) return refused();
    if (!account.spend(Currency::Gold, crestRow(id, world)["exchangeprice"].toInt64() * count) ||
        !account.spendCrests(id, count))
        return refused(Result::TooPoor);

    std::vector<Count> totals;
    for (const Value& gain : recipe["List"].items()) {
        int gained = gain["itemid"].toInt();
        account.gainCrests(gained, gain["count"].toInt() * count);
        // Read after the gain, so it is the new total and not the number received.
        totals.push_back({gained, account.crestCount(gained)});
    }
    Packed answer = Packed().put(Count{id, account.crestCount(id)});
    // Essences send the gold, then a byte that is 1 when there are several gains, then the totals.
    // Crests send the totals first and the gold last, without that byte.
    return isEssence(id) ? answer.i64(account.gold).u8(totals.size() > 1).all(totals)
                         : answer.all(totals).i64(account.gold);
}

Answer exchangeCrests(const Question& question, World& world) {
    if (isEssence(question.number("id"))) return refused();
    for (const Value& recipe : exchangesOf(question, world).items()) {
        // A recipe's civilisation is judged by the first crest it yields. Crest 5 is of civil 2,
        // so a wish for civil 3 finds the recipe that starts with a crest such as 6, while a wish
        // for civil 2 is refused.
        int civil = civilOf(recipe["List"][0]["itemid"].toInt());
        if (civil == question.number("civil") && civil != civilOf(question.number("id")))
            return exchange(question, world, recipe);
    }
    return refused();
}

Answer disassembleCrests(const Question& question, World& world) {
    // A crest's third exchange is the one that takes it apart.
    return exchange(question, world, exchangesOf(question, world)[2]);
}

Answer disassembleEssences(const Question& question, World& world) {
    if (!isEssence(question.number("id"))) return refused();
    // The flag chooses between the first two entries: set takes the first, clear the second.
    return exchange(question, world, exchangesOf(question, world)[question.flag("kind") ? 0 : 1]);
}

// ---- The workshop's ovens

const Value& ovenRow(int number, const World& world) {
    // Two digits here, unlike the three of the crests: oven 3 is id_03.
    return world.tables["ITEM_INFO"]["MakeResourceID"][formatted("id_%02d", number)];
}

/// One burns at a time, and each from the age after its own.
Answer lightOven(const Question& question, World& world) {
    int number = question.number("makeType");
    // At age 3 ovens 1 and 2 can be lit. A finished oven blocks the next one until emptyOven has
    // removed it.
    if (ovenRow(number, world).empty() || number >= world.account.age || !world.account.ovens.empty()) return refused();
    world.account.ovens.push_back({number, world.now});
    return document();
}

/// Crests are those of the player's civilisation, and their number lies in a range like "2 ~ 4".
Count bake(const Value& product, World& world) {
    constexpr int essenceType = 2;
    // A player whose civil is still 0 gets crests of the first civilisation.
    int civil = product["itemType"].toInt() == essenceType ? essence : std::max(world.account.civil, 1);
    std::string range = product["itemCount"].toText();
    // For "2 ~ 4" the lower end is the leading number and the upper end is what follows the sign.
    // Without a sign, find gives npos, adding 1 wraps to 0, and the whole text is read again, so
    // both ends are equal. Grades count from 1 in the table and ranks from 0.
    return {crestId(civil, product["grade"].toInt() - 1),
            world.dice.between(product["itemCount"].toInt(), std::stoi(range.substr(range.find('~') + 1)))};
}

Answer emptyOven(const Question& question, World& world) {
    Account& account = world.account;
    const Oven* oven = findBy(account.ovens, &Oven::number, question.number("makeType"));
    if (!oven) return refused(Result::NotFound);
    const Value& row = ovenRow(oven->number, world);
    // The table has minutes and the clock seconds: a maketime of 90 means 5400 after the start.
    if (world.now < oven->start + row["maketime"].toInt() * 60) return refused();
    // The number is copied into the lambda because the oven pointer leads into the very list that
    // is being erased from. It must not be used after this line.
    std::erase_if(account.ovens, [number = oven->number](const Oven& each) { return each.number == number; });

    std::vector<Count> products;
    // A range may begin at 0, and a product that comes out as 0 is neither booked nor listed.
    for (const Value& product : row["item"].items())
        if (Count baked = bake(product, world); baked.count > 0) products.push_back(baked);
    for (const Count& baked : products) account.gainCrests(baked.id, baked.count);
    // Counts one for the oven, however many crests came out.
    account.count(Deed::CrestsProduced);
    auto describe = [&](const Count& baked) {
        return Value::map(
            {{"itemID", baked.id}, {"count", baked.count}, {"itemType", crestRow(baked.id, world)["itemType"]}});
    };
    return document({{"makeItem", Value::map({{"itemList", keyedListOf(products, describe)}})}});
}

Answer listOvens(const Question&, World& world) {
    auto describe = [&](const Oven& oven) {
        int minutes = ovenRow(oven.number, world)["maketime"].toInt();
        return Value::map({{"type", oven.number}, {"runTime", minutes}, {"startTime", oven.start.text()}});
    };
    return document({{"data", Value::map({{"itemList", keyedListOf(world.account.ovens, describe)}})}});
}

}  // namespace

// The field names in a pattern are those by which the handler asks its question, so a change of
// name has to be made in both places.
const CommandTable itemCommands = {
    {"GetItemList", Record, "page:u8", listItems},
    {"ReqItemCollection", Record, "0", tellCollection},
    {"ItemLock", Record, "key:i64 locked:u8", lockItem},
    {"SellEquipmentItem", Document, "sellItems[key gold]", sellItems},
    {"EnchantItem", Record, "key:i64 material:i64", enchantItem},
    {"ItemTranscendence", Record, "key:i64 material:i64", transcendItem},
    {"ComposeItem", Record, "first:i64 second:i64", composeItems},
    {"ChangeItemOption", Record, "key:i64 slot:u8", changeOption},
    {"MakeEquipmentItem", Document, "makeItemID resourceKey", makeWeapon},

    {"GetCrestInfoList", Record, "0", listCrests},
    {"GetMakeItemList", Document, "", listOvens},
    {"MakeUserItem", Document, "makeType", lightOven},
    {"CompleteMakeUserItem", Document, "makeType", emptyOven},
    {"CrestCompose", Record, "id:i32 count:i32 recipe:u8", composeCrests},
    {"ExchangeCrest", Record, "id:i32 count:i32 civil:u8", exchangeCrests},
    {"DisassembleCrest", Record, "id:i32 count:i32", disassembleCrests},
    {"DisassembleEssence", Record, "id:i32 count:i32 kind:u8", disassembleEssences},
};

}  // namespace Server
