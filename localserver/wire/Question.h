#pragma once

#include "engine/data/Value.h"
#include "localserver/world/Time.h"

namespace Server {

/// A request that has been read in full. Its fields have the names of its command's shape, whether it came as a
/// document or as a packed record; asking for another name is a fault.
class Question {
public:
    explicit Question(Value fields = {}) : fields_(std::move(fields)) {}

    int number(std::string_view name) const { return field(name).toInt(); }
    int64_t amount(std::string_view name) const { return field(name).toInt64(); }
    int64_t key(std::string_view name) const { return field(name).toInt64(); }
    bool flag(std::string_view name) const { return field(name).toBool(); }
    const std::string& text(std::string_view name) const { return field(name).text(); }
    Time time(std::string_view name) const { return Time::read(text(name)).value_or(Time()); }
    /// A list, with the zeros of its empty places.
    std::vector<int64_t> numbers(std::string_view name) const;
    /// The same without them.
    std::vector<int64_t> keys(std::string_view name) const;

    /// An object inside it, or a list of them.
    Question part(std::string_view name) const { return Question(field(name)); }
    std::vector<Question> parts(std::string_view name) const;

    bool has(std::string_view name) const { return fields_.has(name); }

private:
    const Value& field(std::string_view name) const;

    Value fields_;
};

}  // namespace Server
