/*
 * Turns the indented text of the table sources into trees of TableItem. Lines are nested by their
 * indentation first, then the table and let lines at the left edge of all files are registered,
 * and only then is each file built, so a source can use what a later one defines. Block walks the
 * nested lines and fills maps and lists, Calculation parses and evaluates values, and repeat runs
 * the loops of both. They share Sources, which keeps tables and lets once they are calculated, and
 * a Scope that serves as a stack of names.
 */
#include "resources/builder/TableSource.h"

#include "resources/builder/Builder.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <functional>
#include <optional>

using Kind = TableItem::Kind;

// The pointer leads into entries, so it holds only until the item is changed or assigned.
const TableItem* TableItem::find(std::string_view key) const {
    auto found = std::ranges::find(entries, key, &std::pair<std::string, TableItem>::first);
    return found == entries.end() ? nullptr : &found->second;
}

namespace {

using Line = SourceLine;

struct Table {
    std::vector<std::string> columns;
    std::vector<std::vector<TableItem>> rows;
};

/// All files together: what one of them defines at its left edge, the others know.
struct Sources {
    std::vector<std::string> files;
    std::vector<std::vector<Line>> lines;
    // These point into lines, so no line may be added or moved once they are filled.
    std::map<std::string, const Line*> tableLines;
    std::map<std::string, const Line*> letLines;
    std::map<std::string, Table> tables;
    // An entry without a value is being calculated right now. That is how variable notices a let
    // that leads back to itself.
    std::map<std::string, std::optional<TableItem>> lets;
};

[[noreturn]] void fail(const Sources& sources, const Line& line, const std::string& message) {
    throw SourceError(sources.files[static_cast<size_t>(line.file)], line.number, message);
}

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }
bool isDigit(char c) { return c >= '0' && c <= '9'; }

using Scope = std::vector<std::pair<std::string, TableItem>>;
// Lets at the left edge and the cells of tables are calculated with this. They can't see the names
// of the loop that happens to ask for them first, so their results can be kept for everyone.
const Scope noScope;

const Table& tableOf(Sources& sources, const std::string& name, const Line& asking);

/// Calculates the value that a text states, in one pass.
class Calculation {
public:
    // Each level of precedence is a method that calls the next tighter one: choice, either, both,
    // comparison, sum, product, power, part, simple. Scope, line and text are only referred to, so
    // they must outlive the object.
    Calculation(Sources& sources, const Scope& scope, const Line& line, std::string_view text)
        : sources_(sources), scope_(scope), line_(line), text_(text) {}

    // The whole text has to be used up: "1 2" stops after the 1, and the 2 is reported.
    TableItem whole() {
        TableItem value = choice();
        if (!atEnd()) fail("'" + std::string(text_.substr(at_)) + "' makes no sense here");
        return value;
    }
    // A cell of a table row. It stops before + and the other signs of sum and product, so "10 -5"
    // is two cells, and a sum in a cell needs brackets: "(1 + 2)".
    TableItem operand() { return power(); }
    bool atEnd() {
        skipBlanks();
        return at_ == text_.size();
    }

private:
    [[noreturn]] void fail(const std::string& message) const { ::fail(sources_, line_, message); }

    void skipBlanks() {
        while (at_ < text_.size() && text_[at_] == ' ') ++at_;
    }
    // Moves on only if the sign is there; otherwise just blanks are skipped, so callers can try
    // one sign after another.
    bool take(std::string_view sign) {
        skipBlanks();
        if (text_.substr(at_, sign.size()) != sign) return false;
        size_t end = at_ + sign.size();
        // A sign made of letters must end where the word ends, or "or" would be found at the start
        // of "order".
        if (isLetter(sign[0]) && end < text_.size() && (isLetter(text_[end]) || isDigit(text_[end]))) return false;
        at_ = end;
        return true;
    }
    void need(std::string_view sign) {
        if (!take(sign))
            fail("there should be '" + std::string(sign) + "' before '" + std::string(text_.substr(at_)) + "'");
    }
    // The result is empty if neither a letter nor a digit follows. A digit may come first, so
    // callers that need a name look at the first letter themselves.
    std::string word() {
        skipBlanks();
        size_t start = at_;
        while (at_ < text_.size() && (isLetter(text_[at_]) || isDigit(text_[at_]))) ++at_;
        return std::string(text_.substr(start, at_ - start));
    }

    TableItem make(Kind kind) const {
        TableItem item;
        item.kind = kind;
        item.file = line_.file;
        item.line = line_.number;
        return item;
    }
    TableItem make(double number) const {
        TableItem item = make(Kind::Number);
        item.number = number;
        return item;
    }
    // While skipping, an item of another kind passes with whatever its number is, 0 by default,
    // because the result is dropped anyway.
    double numberOf(const TableItem& item) const {
        if (item.kind != Kind::Number && !skipping_) fail("only numbers can be calculated with");
        return item.number;
    }

    // Both branches are parsed, since only that shows where they end, but the one not chosen is
    // parsed with skipping. In "2 > 1 ? 10 : 20" first is true, so 10 is calculated normally and
    // 20 is skipped.
    TableItem choice() {
        TableItem value = either();
        if (!take("?")) return value;
        bool first = numberOf(value) != 0;
        TableItem yes = choice(!first);
        need(":");
        TableItem no = choice(first);
        return first ? yes : no;
    }
    /// What isn't chosen needs no sensible value: there may be no such item.
    TableItem choice(bool skip) {
        // Skipping is only ever added here: a choice inside a skipped branch stays skipped
        // whatever its own condition says. The outer state comes back afterwards.
        bool outer = std::exchange(skipping_, skipping_ || skip);
        TableItem value = choice();
        skipping_ = outer;
        return value;
    }
    // The right side is calculated even if the left one has decided already, because its text has
    // to be consumed. A mistake there is reported all the same. The result is 1 or 0, not one of
    // the operands.
    TableItem either() {
        TableItem value = both();
        while (take("or")) {
            TableItem other = both();
            value = make(numberOf(value) != 0 || numberOf(other) != 0);
        }
        return value;
    }
    TableItem both() {
        TableItem value = comparison();
        while (take("and")) {
            TableItem other = comparison();
            value = make(numberOf(value) != 0 && numberOf(other) != 0);
        }
        return value;
    }
    TableItem comparison() {
        TableItem left = sum();
        // The signs of two characters come first: "<" would otherwise match the start of "<=" and
        // leave "=" behind. After one comparison the method returns, so "1 < 2 < 3" isn't accepted
        // without brackets.
        for (std::string_view sign : {"==", "!=", "<=", ">=", "<", ">"}) {
            if (!take(sign)) continue;
            TableItem right = sum();
            // Two texts or two names are compared by their text. A text and a name have different
            // kinds, so they go on to numberOf and fail there.
            if (left.kind != Kind::Number && left.kind == right.kind && (sign == "==" || sign == "!="))
                return make((left.text == right.text) == (sign == "=="));
            double a = numberOf(left), b = numberOf(right);
            return make(sign == "=="   ? a == b
                        : sign == "!=" ? a != b
                        : sign == "<=" ? a <= b
                        : sign == ">=" ? a >= b
                        : sign == "<"  ? a < b
                                       : a > b);
        }
        return left;
    }
    // Works from left to right: "10 - 3 - 2" is 7 and then 5.
    TableItem sum() {
        TableItem value = product();
        while (true) {
            if (take("+")) {
                TableItem other = product();
                // Lists are joined only if both sides are lists: "[1, 2] + [3]" has three items. A
                // list and a number fail in numberOf.
                if (value.kind == Kind::List && other.kind == Kind::List)
                    value.items.insert(value.items.end(), other.items.begin(), other.items.end());
                else
                    value = make(numberOf(value) + numberOf(other));
            } else if (take("-")) {
                value = make(numberOf(value) - numberOf(product()));
            } else {
                return value;
            }
        }
    }
    TableItem product() {
        TableItem value = power();
        while (true) {
            bool divide = take("/");
            bool rest = !divide && take("%");
            if (!divide && !rest && !take("*")) return value;
            double a = numberOf(value), b = numberOf(power());
            if ((divide || rest) && b == 0) {
                if (!skipping_) fail("this divides by zero");
                // Any divisor but zero will do here, since the result of a skipped branch is
                // dropped.
                b = 1;
            }
            // The rest takes the sign of the divisor: -1 % 3 is -1 - 3 * floor(-1 / 3) = -1 + 3 =
            // 2.
            value = make(divide ? a / b : rest ? a - b * std::floor(a / b) : a * b);
        }
    }
    // The signs before a value apply to the whole power: "-2 ^ 2" is -4. The exponent is a power
    // again, so "2 ^ 3 ^ 2" is 2 ^ 9 = 512 and "2 ^ -1" works. "not" binds just as tightly: "not a
    // == b" compares "not a" with b.
    TableItem power() {
        if (take("-")) return make(-numberOf(power()));
        if (take("not")) return make(numberOf(power()) == 0);
        TableItem value = part();
        if (!take("^")) return value;
        return make(std::pow(numberOf(value), numberOf(power())));
    }

    // Looks at the text without skipping blanks, so "." and "[" must follow the value directly.
    // That keeps "a [1, 2]" in a table row two cells instead of an index into a.
    TableItem part() {
        TableItem value = simple();
        while (at_ < text_.size()) {
            if (text_[at_] == '.' && at_ + 1 < text_.size() && isLetter(text_[at_ + 1])) {
                ++at_;
                std::string key = word();
                const TableItem* entry = value.find(key);
                if (!entry) fail("there is no '" + key + "' in it");
                // The entry lives inside value, so it is copied out before value is overwritten.
                // The same goes for the item of a list below.
                TableItem found = *entry;
                value = std::move(found);
                continue;
            }
            if (text_[at_] != '[') break;
            ++at_;
            double index = numberOf(choice());
            need("]");
            // The index has been parsed but isn't applied, so value stays what it was before the
            // bracket.
            if (skipping_) continue;
            if (value.kind != Kind::List) fail("only a list has items");
            if (index < 0 || index >= static_cast<double>(value.items.size()))
                fail("there is no item " + std::to_string(static_cast<int>(index)) + " in a list of " +
                     std::to_string(value.items.size()));
            // A fraction is cut off: index 1.9 takes item 1.
            TableItem item = value.items[static_cast<size_t>(index)];
            value = std::move(item);
        }
        return value;
    }

    TableItem simple() {
        skipBlanks();
        char c = at_ < text_.size() ? text_[at_] : '\0';
        if (isDigit(c)) return number();
        if (c == '"' || c == '\'') return quoted(c);
        if (c == '[') return list();
        if (c == '{') return map();
        if (take("(")) {
            TableItem value = choice();
            need(")");
            return value;
        }
        if (!isLetter(c)) fail("a value is missing before '" + std::string(text_.substr(at_)) + "'");
        std::string name = word();
        // The bracket must follow the name directly, otherwise the name is taken for a variable.
        if (at_ < text_.size() && text_[at_] == '(') return function(name);
        return variable(name);
    }

    // The fixed format takes no exponent: of "1e5" only the 1 is read, and the rest is left to the
    // caller.
    TableItem number() {
        double value = 0;
        auto [end, error] =
            std::from_chars(text_.data() + at_, text_.data() + text_.size(), value, std::chars_format::fixed);
        // A range follows: "1..30".
        if (end < text_.data() + text_.size() && *end == '.' && end[-1] == '.') --end;
        at_ = static_cast<size_t>(end - text_.data());
        return make(value);
    }

    TableItem variable(const std::string& name) {
        // Searched from the end, so the innermost loop or let hides an outer one of the same name.
        for (auto known = scope_.rbegin(); known != scope_.rend(); ++known)
            if (known->first == name) return placed(known->second);
        // These two come after the scope but before the lets at the left edge, so a local name can
        // replace them and a let at the left edge can't.
        if (name == "yes") return make(1);
        if (name == "no") return make(0.0);
        auto let = sources_.letLines.find(name);
        if (let == sources_.letLines.end()) fail("nothing is called '" + name + "'");
        auto known = sources_.lets.find(name);
        if (known == sources_.lets.end()) {
            // Marks the let as begun before its text is calculated. If that text leads back here,
            // the entry is found without a value and the failure below ends what would be an
            // endless recursion.
            sources_.lets[name] = std::nullopt;
            const std::string& text = let->second->text;
            // The let is calculated with its own line, so mistakes inside it are reported where it
            // is defined.
            TableItem value =
                Calculation(sources_, noScope, *let->second, std::string_view(text).substr(text.find('=') + 1)).whole();
            known = sources_.lets.insert_or_assign(name, std::move(value)).first;
        }
        if (!known->second) fail("'" + name + "' depends on itself");
        return placed(*known->second);
    }
    /// A mistake is reported where the value is used.
    TableItem placed(TableItem item) const {
        item.file = line_.file;
        item.line = line_.number;
        return item;
    }

    TableItem function(const std::string& name) {
        need("(");
        std::vector<TableItem> values;
        while (!take(")")) {
            if (!values.empty()) need(",");
            values.push_back(choice());
        }
        // Calculated on demand, so that count can take a list while the other functions insist on
        // numbers.
        auto argument = [&](size_t index) { return numberOf(values[index]); };
        if (name == "count" && values.size() == 1) return make(static_cast<double>(values[0].items.size()));
        if (name == "round" && values.size() == 1) return make(std::round(argument(0)));
        if (name == "floor" && values.size() == 1) return make(std::floor(argument(0)));
        if (name == "nice" && values.size() == 1) {
            // The unit is a power of ten that leaves two digits before it: for 1234 the logarithm
            // is rounded down to 3, the unit is 10 ^ 2 = 100 and the result 1200. It is never
            // below 1, so 7.6 becomes 8. The inner max keeps zero and negative numbers out of the
            // logarithm.
            double unit = std::pow(10, std::max(0.0, std::floor(std::log10(std::max(argument(0), 1.0))) - 1));
            return make(std::round(argument(0) / unit) * unit);
        }
        if ((name == "min" || name == "max") && !values.empty()) {
            double value = argument(0);
            for (size_t i = 1; i < values.size(); ++i)
                value = name == "min" ? std::min(value, argument(i)) : std::max(value, argument(i));
            return make(value);
        }
        fail("there is no function '" + name + "' with " + std::to_string(values.size()) + " values");
    }

    TableItem quoted(char quote) {
        // The next quotation mark of the same kind ends the text, even inside an insert. An insert
        // that needs quotes has to use the other kind.
        size_t end = text_.find(quote, ++at_);
        if (end == text_.npos) fail("a quotation mark is missing");
        TableItem item = make(quote == '"' ? Kind::Text : Kind::Name);
        item.text = filled(text_.substr(at_, end - at_));
        at_ = end + 1;
        return item;
    }

public:
    /// A text with its inserts: "ID_{id:3}".
    std::string filled(std::string_view pattern) {
        std::string result;
        while (true) {
            size_t open = pattern.find('{');
            // Without a further "{" open is npos, and this adds all that is left.
            result += pattern.substr(0, open);
            if (open == pattern.npos) return result;
            size_t close = pattern.find('}', open);
            if (close == pattern.npos) fail("'}' is missing");
            std::string_view insert = pattern.substr(open + 1, close - open - 1);
            pattern.remove_prefix(close + 1);

            size_t digits = 0;
            // Only a colon just before the last character states a width; the expression is what
            // stands before it. "id:3" gives 3 digits and "id".
            if (size_t colon = insert.rfind(':'); colon != insert.npos && colon + 2 == insert.size()) {
                digits = static_cast<size_t>(insert.back() - '0');
                insert = insert.substr(0, colon);
            }
            TableItem value = Calculation(sources_, scope_, line_, insert).whole();
            if (value.kind == Kind::List || value.kind == Kind::Map) fail("only numbers and texts can be inserted");
            std::string text = value.kind == Kind::Number ? numberText(value.number) : value.text;
            // With id 7, "{id:3}" becomes "007". A longer text is never cut.
            if (text.size() < digits) text.insert(0, digits - text.size(), '0');
            result += text;
        }
    }

private:
    // Rounds to three decimals and writes no needless zeros: 40 gives "40", and 2.50004 gives
    // "2.5".
    static std::string numberText(double number) {
        char text[32];
        auto end =
            std::to_chars(text, text + sizeof text, std::round(number * 1000) / 1000, std::chars_format::fixed).ptr;
        return {text, end};
    }

    TableItem list();
    // Key and value stand side by side without a sign between them. After a comma another key must
    // follow, so "{Type 1,}" fails.
    TableItem map() {
        need("{");
        TableItem item = make(Kind::Map);
        while (!take("}")) {
            if (!item.entries.empty()) need(",");
            std::string key = word();
            if (key.empty()) fail("a key is missing before '" + std::string(text_.substr(at_)) + "'");
            item.entries.emplace_back(key, choice());
        }
        return item;
    }

    Sources& sources_;
    const Scope& scope_;
    const Line& line_;
    std::string_view text_;
    size_t at_ = 0;
    // Set while a branch that wasn't chosen is parsed. Its text must be consumed, but wrong kinds,
    // division by zero and indexes out of range don't count as mistakes.
    bool skipping_ = false;
};

/// Runs `body` for each value of a loop: "level in 1..30", "id in [3, 5]", "army" or "army if strength > 10".
void repeat(Sources& sources, Scope& scope, const Line& line, std::string_view loop,
            const std::function<void()>& body) {
    std::string_view condition;
    // The condition is cut off before anything is calculated, as it needs the names that each pass
    // adds.
    if (size_t found = loop.find(" if "); found != loop.npos) {
        condition = loop.substr(found + 4);
        loop = loop.substr(0, found);
    }
    auto calculate = [&](std::string_view text) { return Calculation(sources, scope, line, text).whole(); };
    size_t outer = scope.size();
    // Called after the names of a pass have been pushed, so condition and body both see them. The
    // resize removes them again, together with any let that the body has added.
    auto run = [&] {
        if (condition.empty() || calculate(condition).number != 0) body();
        scope.resize(outer);
    };

    size_t in = loop.find(" in ");
    std::string name(loop.substr(0, in));
    // Without " in " the loop is the name of a table, and the columns of each row become names.
    if (in == loop.npos) {
        const Table& table = tableOf(sources, name, line);
        for (const std::vector<TableItem>& row : table.rows) {
            for (size_t column = 0; column < row.size(); ++column)
                scope.emplace_back(table.columns[column], row[column]);
            run();
        }
        return;
    }

    std::string_view values = loop.substr(in + 4);
    if (size_t dots = values.find(".."); dots != values.npos) {
        // Both ends belong to the range, and the step is 1: "1..3" runs for 1, 2 and 3, while
        // "3..1" doesn't run at all. The end is calculated once, before the first pass.
        double last = calculate(values.substr(dots + 2)).number;
        for (double value = calculate(values.substr(0, dots)).number; value <= last; ++value) {
            TableItem number;
            number.kind = Kind::Number;
            number.number = value;
            scope.emplace_back(name, number);
            run();
        }
        return;
    }
    TableItem list = calculate(values);
    if (list.kind != Kind::List) fail(sources, line, "a loop goes through a range, a list or a table");
    for (const TableItem& item : list.items) {
        scope.emplace_back(name, item);
        run();
    }
}

TableItem Calculation::list() {
    need("[");
    TableItem result = make(Kind::List);
    if (take("for")) {
        skipBlanks();
        // The loop ends at the first colon outside of brackets, what it repeats at the closing bracket.
        size_t start = at_, colon = text_.npos, depth = 0;
        char quote = '\0';
        for (size_t i = at_; i < text_.size(); ++i) {
            char c = text_[i];
            if (quote) {
                if (c == quote) quote = '\0';
            } else if (c == '"' || c == '\'') {
                quote = c;
            } else if (c == '[' || c == '(' || c == '{') {
                ++depth;
            } else if (c == ':' && depth == 0 && colon == text_.npos) {
                colon = i;
            } else if ((c == ']' || c == ')' || c == '}') && depth-- == 0) {
                // Leaves at_ on the closing bracket, which ends the body here and is consumed by
                // need below.
                at_ = i;
                break;
            }
        }
        if (colon == text_.npos || at_ == start) fail("a loop is written [for level in 1..30: value]");
        std::string_view body = text_.substr(colon + 1, at_ - colon - 1);
        // The scope of a calculation is constant, so the loop pushes its names onto a copy. The
        // body refers to that copy and sees the current value in each pass.
        Scope inner = scope_;
        repeat(sources_, inner, line_, text_.substr(start, colon - start),
               [&] { result.items.push_back(Calculation(sources_, inner, line_, body).whole()); });
        need("]");
        return result;
    }
    while (!take("]")) {
        if (!result.items.empty()) need(",");
        result.items.push_back(choice());
    }
    return result;
}

// The table is calculated when a loop first asks for it and then kept. The reference stays valid
// while other tables are added, as a std::map doesn't move its elements; nested loops over tables
// rely on that.
const Table& tableOf(Sources& sources, const std::string& name, const Line& asking) {
    if (auto known = sources.tables.find(name); known != sources.tables.end()) return known->second;
    auto found = sources.tableLines.find(name);
    if (found == sources.tableLines.end()) fail(sources, asking, "there is no table '" + name + "'");

    const Line& head = *found->second;
    Table table;
    std::string_view columns = std::string_view(head.text).substr(head.text.find(':') + 1);
    for (size_t at = 0; (at = columns.find_first_not_of(' ', at)) != columns.npos;) {
        // The last column has no blank behind it, so npos is brought down to the end of the text.
        size_t end = std::min(columns.find(' ', at), columns.size());
        table.columns.emplace_back(columns.substr(at, end - at));
        at = end;
    }
    for (const Line& line : head.below) {
        std::vector<TableItem> row;
        // One calculation reads the whole row and goes on where the last cell ended.
        Calculation cells(sources, noScope, line, line.text);
        while (!cells.atEnd()) row.push_back(cells.operand());
        if (row.size() != table.columns.size())
            fail(sources, line,
                 std::to_string(row.size()) + " values for " + std::to_string(table.columns.size()) + " columns");
        table.rows.push_back(std::move(row));
    }
    return sources.tables.emplace(name, std::move(table)).first->second;
}

/// Builds a map or a list from a block of lines.
class Block {
public:
    Block(Sources& sources, Scope& scope) : sources_(sources), scope_(scope) {}

    // Lets inside the block count until its end: the scope is cut back to its old size. Without
    // any lines the result is an empty map, the default kind.
    TableItem build(const std::vector<Line>& lines, const Line& owner) {
        TableItem item;
        item.file = owner.file;
        item.line = owner.number;
        size_t outer = scope_.size();
        add(lines, item);
        scope_.resize(outer);
        return item;
    }

private:
    TableItem calculate(const Line& line, std::string_view text) {
        return Calculation(sources_, scope_, line, text).whole();
    }

    // Fills an item that exists already. The lines below "for" and "if" are added to the same
    // item, so their entries land beside those around them instead of in a map of their own.
    void add(const std::vector<Line>& lines, TableItem& item) {
        for (size_t i = 0; i < lines.size(); ++i) {
            const Line& line = lines[i];
            std::string_view text = line.text;
            if (text.starts_with("let ")) {
                size_t equals = text.find('=');
                if (equals == text.npos) fail(sources_, line, "a value is named like this: let price = 100");
                // Cuts the blanks before the equals sign. In "let price = 100" the name ends at
                // index 8, and 8 - 3 = 5 characters from index 4 give "price".
                std::string_view name = text.substr(4, text.find_last_not_of(' ', equals - 1) - 3);
                // The value is calculated before the name is pushed, so "let price = price * 2"
                // takes an earlier price.
                scope_.emplace_back(std::string(name), calculate(line, text.substr(equals + 1)));
            } else if (text.starts_with("for ")) {
                repeat(sources_, scope_, line, text.substr(4), [&] { add(line.below, item); });
            } else if (text.starts_with("if ")) {
                bool holds = calculate(line, text.substr(3)).number != 0;
                // An else belongs to the if only as the very next line at the same level. It is
                // handled together with it, which is why i then moves past it.
                bool hasElse = i + 1 < lines.size() && lines[i + 1].text == "else";
                if (holds) add(line.below, item);
                if (hasElse && !holds) add(lines[i + 1].below, item);
                if (hasElse) ++i;
            } else if (text == "-" || text.starts_with("- ")) {
                // A block is either a map or a list. This refuses an item after a key, and
                // addEntry refuses a key after an item.
                if (!item.entries.empty()) fail(sources_, line, "a list has no keys");
                item.kind = Kind::List;
                item.items.push_back(valueOf(line, text.substr(1)));
            } else {
                addEntry(line, item);
            }
        }
    }

    void addEntry(const Line& line, TableItem& item) {
        if (item.kind == Kind::List) fail(sources_, line, "an item of a list begins with '-'");
        // Inserts in a key may hold blanks.
        size_t end = 0;
        // The key ends at the first blank outside of braces, so "ID_{id + 1:3} 5" has the key
        // "ID_{id + 1:3}".
        for (int depth = 0; end < line.text.size() && (depth > 0 || line.text[end] != ' '); ++end)
            depth += line.text[end] == '{' ? 1 : line.text[end] == '}' ? -1 : 0;
        std::string key = Calculation(sources_, scope_, line, "").filled(std::string_view(line.text).substr(0, end));
        // A loop adds to one map in all its passes, so a key without an insert fails here in the
        // second pass.
        if (item.find(key)) fail(sources_, line, "'" + key + "' is there already");
        TableItem value = valueOf(line, std::string_view(line.text).substr(end));
        item.entries.emplace_back(std::move(key), std::move(value));
    }

    // A value stands either behind the key or below it. Having both is an error, and having
    // neither gives an empty map.
    TableItem valueOf(const Line& line, std::string_view text) {
        if (text.find_first_not_of(' ') == text.npos) return build(line.below, line);
        if (!line.below.empty()) fail(sources_, line.below[0], "this belongs to nothing");
        return calculate(line, text);
    }

    Sources& sources_;
    Scope& scope_;
};

}  // namespace

// A "#" in quotes belongs to the text. Cutting the line also ends the loop, as its size is then i.
static std::string_view withoutComment(std::string_view line) {
    char quote = '\0';
    for (size_t i = 0; i < line.size(); ++i) {
        char c = line[i];
        if (quote) {
            if (c == quote) quote = '\0';
        } else if (c == '"' || c == '\'') {
            quote = c;
        } else if (c == '#') {
            line = line.substr(0, i);
        }
    }
    // Also drops the "\r" of Windows line ends. For a line of blanks find_last_not_of gives npos,
    // and npos + 1 is 0, so nothing is left.
    return line.substr(0, line.find_last_not_of(" \r") + 1);
}

std::vector<SourceLine> readSourceLines(const std::string& file, int index) {
    const std::string content = readSource(file);
    std::vector<SourceLine> top;
    // The blocks that are open at the current line, outermost first, each with its indentation. A
    // line is only added to the innermost one, so no vector grows while a pointer leads into its
    // elements.
    std::vector<std::pair<size_t, std::vector<SourceLine>*>> open = {{0, &top}};
    int number = 0;
    for (std::string_view rest = content; !rest.empty();) {
        std::string_view raw = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(raw.size() + 1, rest.size()));
        // Empty lines and comments are counted too, so that messages name the line seen in an
        // editor.
        ++number;
        std::string_view text = withoutComment(raw);
        size_t indent = text.find_first_not_of(' ');
        if (indent == text.npos) continue;
        if (text[indent] == '\t') throw SourceError(file, number, "lines are indented by blanks, not by tabs");

        if (indent > open.back().first) {
            if (open.back().second->empty()) throw SourceError(file, number, "the first line can't be indented");
            // A deeper line opens a block below the last line of the current one.
            open.emplace_back(indent, &open.back().second->back().below);
        }
        while (indent < open.back().first) open.pop_back();
        // With lines at 0 and 4, a line at 2 closes the block of 4 and then doesn't fit the one of
        // 0.
        if (indent != open.back().first) throw SourceError(file, number, "this line is indented like none above it");
        open.back().second->push_back({std::string(text.substr(indent)), index, number, {}});
    }
    return top;
}

std::map<std::string, TableItem> readTableSources(const std::vector<std::string>& files) {
    Sources sources;
    sources.files = files;
    // All files are read before any line is registered, because the maps keep pointers into these
    // vectors. The index given to each file is its place in files, which fail uses to find the
    // name.
    for (const std::string& file : files)
        sources.lines.push_back(readSourceLines(file, static_cast<int>(sources.lines.size())));

    auto define = [&](std::map<std::string, const Line*>& known, const Line& line, size_t start, size_t end) {
        std::string name = line.text.substr(start, end - start);
        while (name.ends_with(' ')) name.pop_back();
        if (!known.emplace(name, &line).second) fail(sources, line, "'" + name + "' is defined twice");
    };
    for (const std::vector<Line>& lines : sources.lines) {
        for (const Line& line : lines) {
            if (line.text.starts_with("table ")) define(sources.tableLines, line, 6, line.text.find(':'));
            if (line.text.starts_with("let ")) define(sources.letLines, line, 4, line.text.find('='));
        }
    }

    std::map<std::string, TableItem> result;
    for (size_t i = 0; i < files.size(); ++i) {
        // Tables and lets at the left edge are left out of the content. They are found through the
        // maps instead, so their order doesn't matter.
        std::vector<Line> content;
        for (Line& line : sources.lines[i])
            if (!line.text.starts_with("table ") && !line.text.starts_with("let ")) content.push_back(line);
        Scope scope;
        // "tables/army.table" is stored as "army".
        std::string name = files[i].substr(files[i].rfind('/') + 1);
        result.emplace(name.substr(0, name.find('.')),
                       Block(sources, scope).build(content, Line{"", static_cast<int>(i), 1, {}}));
    }
    return result;
}
