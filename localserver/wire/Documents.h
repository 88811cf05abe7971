#pragma once

#include "engine/data/Value.h"
#include "localserver/account/AccountData.h"

namespace Server {

/// The things of an account as they stand in the documents of answers.
Value documentOf(const Stored::Army& army);
Value documentOf(const Stored::Item& item);
Value documentOf(const Stored::Hero& hero);
Value documentOf(const Stored::Gate& gate);
Value documentOf(const Stored::Guild& guild);

/// A list of what the function makes of each record.
Value listOf(const auto& records, const auto& make) {
    Value list = Value::list();
    for (const auto& record : records) list.add(make(record));
    return list;
}

/// The same as most lists travel: each under "Value", beside its "Key".
Value keyedListOf(const auto& records, const auto& make) {
    int position = 0;
    return listOf(records, [&](const auto& record) {
        return Value::map({{"Key", position++}, {"Value", make(record)}});
    });
}

}  // namespace Server
