/*
 * Converts between AccountData and a tree of Values by walking the fields that the records
 * declare. The templates written and read choose at compile time between record, list, time and
 * plain value, and call themselves for what is nested. Both go through forEachField, so a field
 * that a record lists is written and read without further code here. Reading stops at the first
 * thing that doesn't fit, and the path to it is put together on the way back up for the complaint
 * of accountOf.
 */
#include "localserver/account/AccountValue.h"

namespace Server {

namespace {

template <class T>
concept Record = requires {
    T::fieldNames;
};
// A string is a range of characters too and would otherwise be read as a list.
template <class T>
concept List = std::ranges::range<T> && !std::same_as<T, std::string>;

/// Calls the function with each field's name and the field.
void forEachField(auto& record, const auto& function) {
    std::string_view names = record.fieldNames;
    auto nextName = [&] {
        std::string_view name = names.substr(0, names.find(','));
        // Names are parted by a comma and a space: from "id, level" the first call drops four
        // characters. The min is for the last name, which has nothing after it.
        names.remove_prefix(std::min(name.size() + 2, names.size()));
        return name;
    };
    // The fold runs from left to right, so fieldNames must have the same order as fields().
    std::apply([&](auto&... fields) { (function(nextName(), fields), ...); }, record.fields());
}

template <class T>
Value written(const T& data) {
    if constexpr (Record<T>) {
        std::vector<Value::Entry> entries;
        forEachField(data, [&](std::string_view name, const auto& field) {
            entries.push_back({std::string(name), written(field)});
        });
        return Value::mapOf(std::move(entries));
    } else if constexpr (List<T>) {
        std::vector<Value> items;
        for (const auto& item : data) items.push_back(written(item));
        return Value::listOf(std::move(items));
    } else if constexpr (std::same_as<T, Time>) {
        return data.text();
    } else {
        return data;
    }
}

/// These answer false when the value doesn't fit; `where` then leads to it.
template <class T>
bool read(const Value& value, T& data, std::string& where);

bool readRecord(const Value& value, auto& record, std::string& where) {
    // Goes by the entries of the value, not the fields of the record: a field left out keeps its
    // default, and an entry that no field matches is refused.
    for (const Value::Entry& entry : value.entries()) {
        bool fits = false;
        forEachField(record, [&](std::string_view name, auto& field) {
            if (name == entry.key) fits = read(entry.value, field, where);
        });
        // The path grows from the inside out: "level" becomes "guild.level" one record higher.
        // Lists add no position.
        if (fits) continue;
        where = entry.key + (where.empty() ? "" : ".") + where;
        return false;
    }
    return value.isMap();
}

bool readList(const Value& value, auto& list, std::string& where) {
    // A single value passes as a list of one, so worn=501 needs no comma.
    const Value items = value.isList() ? value : Value::list({value});
    // A list that can grow takes the size of the value. A fixed one keeps its own, so fewer items
    // leave the rest at their defaults and more are refused.
    if constexpr (requires { list.resize(0); }) list.resize(items.size());
    if (items.size() > std::ssize(list)) return false;
    for (int i = 0; i < items.size(); ++i)
        if (!read(items[i], list[i], where)) return false;
    return true;
}

template <class T>
bool read(const Value& value, T& data, std::string& where) {
    if (value.isNone()) return true;
    if constexpr (Record<T>) {
        return readRecord(value, data, where);
    } else if constexpr (List<T>) {
        return readList(value, data, where);
    } else if constexpr (std::same_as<T, Time>) {
        std::optional<Time> time = Time::read(value.text());
        data = time.value_or(data);
        return time.has_value();
    } else if constexpr (std::same_as<T, std::string>) {
        data = value.toText();
        return value.isText() || value.isNumber();
    } else if constexpr (std::same_as<T, bool>) {
        data = value.toBool();
        return value.kind() == Value::Kind::Bool;
    } else {
        // The cast can cut a number short, which the comparison finds: in an 8-bit field 300 would
        // become 44.
        data = static_cast<T>(value.toInt64());
        return value.isNumber() && data == value.toInt64();
    }
}

}  // namespace

Value valueOf(const AccountData& account) { return written(account); }

std::optional<AccountData> accountOf(const Value& value, std::string& complaint) {
    // Set in advance, so the complaint means something only when no account is returned.
    complaint = "an account must be a map";
    if (!value.isMap()) return std::nullopt;
    AccountData account;
    std::string where;
    if (read(value, account, where)) return account;
    complaint = "an account has no such \"" + where + "\"";
    return std::nullopt;
}

}  // namespace Server
