/*
 * Builds what commands return: either a packed record or a document, with a result code. Packed
 * appends to a single writer and returns itself, so the order of a chain of calls is the layout of
 * the record. The bytes carry no field names, so a changed width or order moves everything behind
 * it.
 */
#include "localserver/wire/Answer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "localserver/world/Strangers.h"

namespace Server {

using namespace Stored;

Packed& Packed::text(std::string_view words, size_t units) {
    writer_.text16(words, units);
    return *this;
}

// Six bytes. A moment before the default Time is written as the default Time, and the year as its
// distance from 2000, so 2024 becomes 24.
Packed& Packed::time(Time moment) {
    CalendarTime date = std::max(moment, Time()).calendar();
    return u8(date.year - 2000).u8(date.month).u8(date.day).u8(date.hour).u8(date.minute).u8(date.second);
}

// Number n is bit n % 8 of byte n / 8, lowest bit first: 10 in two bytes gives 0, 4.
Packed& Packed::bits(const std::vector<int>& numbers, size_t bytes) {
    std::vector<uint8_t> set(bytes);
    // As size_t a negative number becomes huge, so it is dropped like one too large for the bytes.
    for (size_t number : numbers)
        if (number / 8 < bytes) set[number / 8] |= 1 << number % 8;
    writer_.bytes(set);
    return *this;
}

Packed& Packed::skip(size_t bytes) { return bits({}, bytes); }

Packed& Packed::at(size_t offset) {
    // Offsets count from the start of this record: after one i64, at(16) adds eight zeros.
    if (offset >= writer_.size()) return skip(offset - writer_.size());
    expect(false, formatted("a record of the server has already gone past offset %d", offset));
    return *this;
}

// The fields before the options take 24 bytes, then each option takes 5 and each worn item 8.
Packed& Packed::put(const Army& army) {
    i64(army.key).i32(army.id).i32(army.experience).u8(army.level).u8(army.grade).skip(1);
    u8(army.attackSlot).u8(army.defenceSlot).u8(army.titled).u8(army.lent).u8(army.locked);
    for (const Option& option : army.options) u8(option.type).i32(option.value);
    for (int64_t item : army.worn) i64(item);
    return *this;
}

Packed& Packed::put(const Item& item) {
    i64(item.key).i32(item.id).skip(1).u8(item.grade).i32(item.value).u8(item.level).u8(item.effect).u8(item.locked);
    // The single stored value goes out twice, as the item's document does with "minValue" and
    // "maxValue".
    for (const Option& option : item.options) u8(option.type).i16(option.value).i16(option.value);
    return *this;
}

Packed& Packed::put(const Hero& hero) {
    i64(hero.key).u8(hero.id).u8(hero.level).u8(hero.current).u8(hero.defends);
    i32(hero.actionPoints).time(hero.lastAction);
    for (int64_t item : hero.worn) i64(item);
    return *this;
}

Packed& Packed::put(const Mail& mail) {
    skip(1).u8(mail.gift).u8(mail.subType).i32(mail.itemId).i32(mail.amount).i64(mail.key);
    // Mail with sender 0 comes from no player, so no Stranger is looked up for it.
    i64(mail.from).text(mail.from ? Stranger(mail.from).name : "Kelmor", 18);
    return text(mail.title, 40).text(mail.message, 100).time(mail.time).u8(mail.status).u8(mail.bought);
}

Packed& Packed::put(const Defence& defence) {
    for (int slot : defence.summonOrder) u8(slot);
    return i16(defence.plunderTime).u8(defence.wallHp).u8(defence.mode);
}

Packed& Packed::put(const Packed& record) {
    writer_.bytes(record.bytes());
    return *this;
}

Answer document(std::initializer_list<std::pair<std::string_view, Value>> entries) {
    Answer answer;
    answer.document = Value::map(entries);
    return answer;
}

Answer refused(Result result) {
    Answer answer;
    answer.result = result;
    answer.isRefusal = true;
    return answer;
}

}  // namespace Server
