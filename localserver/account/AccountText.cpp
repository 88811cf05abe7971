/*
 * Turns the text form of an account into AccountData, and looks up single values by path. A Reader
 * cuts each file into lines and words and applies them in order to one Value map, so a later line
 * overrides an earlier one. Only the finished map goes through accountOf, so an unknown field is
 * found at the end and reported by its path, not by its line. A Mistake thrown while reading is
 * caught in readAccountFile and becomes the complaint. Files and valueAt share isField and
 * positionIn, so path steps are told apart in the same way in both.
 */
#include "localserver/account/AccountText.h"

#include "engine/data/Format.h"
#include "localserver/Folders.h"
#include "localserver/account/Account.h"
#include "localserver/account/AccountValue.h"

#include <charconv>
#include <filesystem>
#include <stdexcept>

namespace Server {

namespace {

using Words = std::span<const std::string_view>;

/// Ends the reading of a file.
struct Mistake : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Separators in quotation marks don't count.
std::vector<std::string_view> split(std::string_view text, char separator) {
    // Empty parts are dropped, so several spaces in a row count as one. The parts are views into
    // the text, which must outlive them.
    std::vector<std::string_view> parts;
    bool isQuoted = false;
    size_t start = 0;
    // Runs one step past the end, so that the last part is pushed by the same line as the others.
    for (size_t at = 0; at <= text.size(); ++at) {
        if (at < text.size() && text[at] == '"') isQuoted = !isQuoted;
        if (at < text.size() && (isQuoted || text[at] != separator)) continue;
        if (at > start) parts.push_back(text.substr(start, at - start));
        start = at + 1;
    }
    return parts;
}

// The whole word must be a number: "12" gives 12, while "12x", "+5" and an empty word give none.
std::optional<int64_t> numberOf(std::string_view text) {
    int64_t number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

/// Both sides of the first sign; the second is empty when there is none.
std::pair<std::string_view, std::string_view> halves(std::string_view text, std::string_view sign) {
    size_t at = text.find(sign);
    // A sign after a quotation mark belongs to the quoted text, so "a=b" in quotation marks stays
    // whole. Without a quotation mark, find gives npos, and no position is greater than that.
    if (at == text.npos || at > text.find('"')) return {text, ""};
    return {text.substr(0, at), text.substr(at + sign.size())};
}

// ---- Paths

bool matches(const Value& record, std::string_view step) {
    auto [field, wanted] = halves(step, "=");
    const Value& value = record[field];
    if (wanted == "true" || wanted == "false") return value.toBool() == (wanted == "true");
    return value.toText() == wanted;
}

/// -1 when the step names no item.
int positionIn(const Value& list, std::string_view step) {
    // A number is taken as the position itself; other steps are compared with the records in
    // order, and the first match wins.
    if (auto position = numberOf(step)) return static_cast<int>(*position);
    for (int i = 0; i < list.size(); ++i)
        if (matches(list[i], step)) return i;
    return -1;
}

bool isField(std::string_view step) { return !numberOf(step) && step.find('=') == step.npos; }

// Takes the child out, changes it by recursion and sets it back, level by level. For
// buildings.id=5001.level that is the field, then the position found in the list, then the field
// level, where the path is empty and the change is applied.
void changeAt(Value& value, Words path, const std::function<void(Value&)>& change) {
    if (path.empty()) return change(value);
    // The step is auto because it is a name for a field and an int for an item.
    auto changeChild = [&](auto step) {
        Value child = value[step];
        changeAt(child, path.subspan(1), change);
        value.set(step, child);
    };
    if (isField(path[0])) return changeChild(path[0]);
    int position = positionIn(value, path[0]);
    // A missing field is created by set, but a missing item is a mistake, since a step like id=9
    // doesn't say what the rest of the record would be.
    if (position < 0) throw Mistake(formatted("nothing has %s", path[0]));
    changeChild(position);
}

// ---- Lines

class Reader {
public:
    explicit Reader(Time now) : now_(now) {}

    void readFile(const std::filesystem::path& file, int depth = 0) {
        // Depths 0 to 10 are read, so a circle of "like" lines ends with a Mistake at the twelfth
        // file.
        constexpr int deepest = 10;
        // Lines and words are views into this text, so it must live until the loop ends.
        std::optional<std::string> text = readWholeFile(file);
        if (!text || depth > deepest) throw Mistake(formatted("%s can't be read", file.filename().string()));
        for (std::string_view line : split(*text, '\n')) {
            std::vector<std::string_view> words = split(halves(line, "#").first, ' ');
            // When a quotation mark comes before the #, halves leaves the line whole, and the
            // comment is cut off here. A # within quotation marks isn't at the start of its word
            // and stays.
            words.erase(std::ranges::find_if(words, [](auto word) { return word.starts_with('#'); }), words.end());
            if (words.size() == 2 && words[0] == "like")
                readFile(std::filesystem::path(sampleAccountFolder()) / words[1], depth + 1);
            else if (!words.empty())
                readLine(words, line);
        }
    }

    // Begins as a map because accountOf refuses anything else; "like" files write into the same
    // one.
    Value account = Value::map();

private:
    // The try covers the whole function, so a Mistake from any depth of a path or value gets its
    // line added.
    void readLine(Words words, std::string_view line) try {
        if (words.size() < 2) throw Mistake("a value is missing");
        if (words[0] == "remove") return remove(split(words[1], '.'));
        if (words[0] == "add") return add(split(words[1], '.'), words.subspan(2));
        changeAt(account, split(words[0], '.'), [&](Value& value) { assign(value, words.subspan(1), 0); });
    } catch (const Mistake& mistake) {
        throw Mistake(formatted("%s in \"%s\"", mistake.what(), line));
    }

    void remove(Words path) {
        // A path that ends in a field empties that field as a whole; one that ends in an item goes
        // to the list above it.
        if (isField(path.back())) return changeAt(account, path, [](Value& value) { value.clear(); });
        changeAt(account, path.first(path.size() - 1), [&](Value& list) {
            std::vector<Value> items = list.items();
            // Takes all matches, where positionIn stops at the first. The count of erased items is
            // tested so that a step which matches nothing is reported.
            if (!std::erase_if(items, [&](const Value& item) { return matches(item, path.back()); }))
                throw Mistake(formatted("nothing has %s", path.back()));
            list = Value::listOf(std::move(items));
        });
    }

    void add(Words path, Words words) {
        int64_t count = 1;
        // The longest range decides the count: id=1..74 grade=0..5 has ranges of 74 and 6 and adds
        // 74 items. A word without = is looked at whole, as npos + 1 is 0.
        for (std::string_view word : words)
            if (auto range = rangeOf(word.substr(word.find('=') + 1))) count = std::max(count, range->second);
        // A last word like x250 sets the count and is taken off before assign sees it. The field
        // x=14..20 begins with x too, but "=14..20" is no number, so it stays.
        if (auto times = words.empty() || words.back()[0] != 'x' ? std::nullopt : numberOf(words.back().substr(1))) {
            count = *times;
            words = words.first(words.size() - 1);
        }
        changeAt(account, path, [&](Value& list) {
            for (int round = 0; round < count; ++round) {
                Value item;
                assign(item, words, round);
                list.add(item);
            }
        });
    }

    /// One value, or fields of a record.
    void assign(Value& target, Words words, int round) const {
        for (std::string_view word : words) {
            auto [field, value] = halves(word, "=");
            // Several plain values would overwrite each other, so a word may stand without = only
            // when it is alone.
            if (value.empty() && words.size() > 1) throw Mistake(formatted("%s has no value", word));
            if (value.empty())
                target = parsed(word, round);
            else
                changeAt(target, split(field, '.'), [&, text = value](Value& each) { each = parsed(text, round); });
        }
    }

    /// The first number, and how many.
    static std::optional<std::pair<int64_t, int64_t>> rangeOf(std::string_view word) {
        // 14..20 gives 14 and 7. For 20..14, or a word without "..", there is no range.
        auto [from, to] = halves(word, "..");
        std::optional<int64_t> first = numberOf(from), last = numberOf(to);
        if (!first || !last || *last < *first) return std::nullopt;
        return std::pair(*first, *last - *first + 1);
    }

    Value parsed(std::string_view word, int round) const {
        // The order of these tests decides the kind. Lists come first, as their items are parsed
        // one by one; quotation marks come before numbers, so that a quoted 5 stays a text.
        if (auto items = split(word, ','); items.size() > 1) {
            Value list;
            for (std::string_view item : items) list.add(parsed(item, round));
            return list;
        }
        if (word.size() >= 2 && word.front() == '"' && word.back() == '"') return word.substr(1, word.size() - 2);
        if (word == "true" || word == "false") return word == "true";
        if (auto number = numberOf(word)) return *number;
        // The remainder makes a short range go round: 0..5 has 6 numbers, so round 7 gives 0 + 7 %
        // 6 = 1.
        if (auto range = rangeOf(word)) return range->first + round % range->second;
        if (word == "now") return now_.text();
        // A text that really begins with now- or now+ needs quotation marks, or lengthOf throws on
        // what follows.
        if (word.starts_with("now-")) return (now_ - lengthOf(word.substr(4))).text();
        if (word.starts_with("now+")) return (now_ + lengthOf(word.substr(4))).text();
        return word;
    }

    static int64_t lengthOf(std::string_view text) {
        static constexpr std::pair<char, int64_t> units[] = {{'s', 1}, {'m', minute}, {'h', hour}, {'d', day}};
        // 20m is the number 20 and the unit m, so 20 * minute. For an empty text size() - 1 wraps
        // round, substr still gives nothing, and the throw follows.
        for (auto [letter, seconds] : units)
            if (auto count = numberOf(text.substr(0, text.size() - 1)); count && text.ends_with(letter))
                return *count * seconds;
        throw Mistake(formatted("%s is no length of time", text));
    }

    Time now_;
};

}  // namespace

std::optional<AccountData> readAccountFile(const std::string& name, const Tables& tables, Time now,
                                           std::string& complaint) {
    Reader reader(now);
    try {
        reader.readFile(name.find('/') == name.npos ? sampleAccountFolder() + "/" + name : name);
    } catch (const Mistake& mistake) {
        complaint = mistake.what();
        return std::nullopt;
    }
    std::optional<AccountData> data = accountOf(reader.account, complaint);
    if (!data) return std::nullopt;
    Account account(std::move(*data), tables, now);
    // Comes before the two loops, so that they also see what it leaves in the lists.
    account.fillIn();
    for (const Stored::Army& army : account.armies) account.collect(army);
    for (const Stored::Item& item : account.items) account.collect(item);
    return account;
}

Value valueAt(const Value& account, std::string_view path) {
    Value value = account;
    for (std::string_view step : split(path, '.')) {
        // Only a list answers its size; in a record, count is looked up like another field.
        if (step == "count" && value.isList()) return value.size();
        // The result can lie inside value itself, so it becomes a Value of its own before value is
        // replaced.
        value = Value(isField(step) ? value[step] : value[positionIn(value, step)]);
    }
    return value;
}

}  // namespace Server
