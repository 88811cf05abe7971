/*
 * Reads the arguments of a command by name. The list readers all go through field, which reports a
 * name that the command's shape lacks.
 */
#include "localserver/wire/Question.h"

#include "engine/base/Log.h"

namespace Server {

const Value& Question::field(std::string_view name) const {
    if (!has(name)) expect(false, formatted("a command of the server asks for \"%s\", which its shape lacks", name));
    return fields_[name];
}

std::vector<int64_t> Question::numbers(std::string_view name) const {
    std::vector<int64_t> list;
    for (const Value& item : field(name).items()) list.push_back(item.toInt64());
    return list;
}

std::vector<int64_t> Question::keys(std::string_view name) const {
    std::vector<int64_t> list = numbers(name);
    // Dropping zeros moves later keys forward: 5, 0, 7 becomes 5, 7. Where positions matter, use
    // numbers.
    std::erase(list, 0);
    return list;
}

std::vector<Question> Question::parts(std::string_view name) const {
    const std::vector<Value>& items = field(name).items();
    return std::vector<Question>(items.begin(), items.end());
}

}  // namespace Server
