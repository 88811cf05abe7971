/*
 * Packs the work on equipment and resource items into requests. Pieces of equipment are named by
 * their own 64-bit keys, while crests and essences are named by an id and a count. Making a
 * resource item takes two calls, MakeUserItem and CompleteMakeUserItem, which name the work by
 * makeType.
 */
#include "Classes/net/requests/Sending.h"

// ---- Equipment

void CWebClient::EnchantItem(int64_t targetKey, int64_t materialKey) {
    // The item to improve comes first and the material second. Both are plain int64_t keys, so
    // swapping them would compile and name the wrong item as the material.
    SendDataPacket(Command::EnchantItem, RequestRecord().i64(targetKey).i64(materialKey));
}

void CWebClient::TranscendenceItem(int64_t targetKey, int64_t materialKey) {
    SendDataPacket(Command::ItemTranscendence, RequestRecord().i64(targetKey).i64(materialKey));
}

void CWebClient::ComposeItem(int64_t firstKey, int64_t secondKey) {
    SendDataPacket(Command::ComposeItem, RequestRecord().i64(firstKey).i64(secondKey));
}

void CWebClient::ChangeItemOption(int64_t itemKey, int optionSlot) {
    SendDataPacket(Command::ChangeItemOption, RequestRecord().i64(itemKey).u8(optionSlot));
}

void CWebClient::MakeEquipmentItem(int makeItemId, int64_t baseItemKey) {
    // makeItemID tells what to make, and resourceKey is the key of the one item that it is made
    // from.
    SendJsonPacket(Command::MakeEquipmentItem, GetSendDoc({{"makeItemID", makeItemId}, {"resourceKey", baseItemKey}}));
}

// ---- Resource items

void CWebClient::MakeUserItem(int makeType) {
    SendJsonPacket(Command::MakeUserItem, GetSendDoc({{"makeType", makeType}}));
}

void CWebClient::CompleteMakeUserItem(int makeType) {
    SendJsonPacket(Command::CompleteMakeUserItem, GetSendDoc({{"makeType", makeType}}));
}

void CWebClient::ComposeCrest(int crestId, int count, int recipe) {
    SendDataPacket(Command::CrestCompose, RequestRecord().i32(crestId).i32(count).u8(recipe));
}

void CWebClient::requestExchangeCrest(int crestId, int count, int civil) {
    SendDataPacket(Command::ExchangeCrest, RequestRecord().i32(crestId).i32(count).u8(civil));
}

void CWebClient::requestDisassembleCrest(int crestId, int count) {
    SendDataPacket(Command::DisassembleCrest, RequestRecord().i32(crestId).i32(count));
}

void CWebClient::requestDisassembleEssence(int essenceId, int count, EssenceRecipe recipe) {
    // The byte is not a running index: EssenceRecipe::First goes out as 1 and Second as 0.
    SendDataPacket(Command::DisassembleEssence, RequestRecord().i32(essenceId).i32(count).u8(recipe));
}
