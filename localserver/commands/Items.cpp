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
    {"ItemLock", Record, "key:i64 locked:u8"},
    {"ExpansionItemInvenSlot", Record, "step:u8"},
    {"SellEquipmentItem", Document, "sellItems[key gold]"},
    {"Disassemble", Record, "areItems:u8 count:u8 keys:i64*count"},
    {"EnchantItem", Record, "key:i64 material:i64"},
    {"ItemTranscendence", Record, "key:i64 material:i64"},
    {"ComposeItem", Record, "first:i64 second:i64"},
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
