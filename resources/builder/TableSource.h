#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A line of a source without its comment, and what is indented below it.
struct SourceLine {
    std::string text;
    int file = 0;  // in the list of sources
    int number = 0;
    std::vector<SourceLine> below;
};
std::vector<SourceLine> readSourceLines(const std::string& file, int index = 0);

/// A piece of a table source, which knows where it stands.
struct TableItem {
    enum class Kind : unsigned char { Number, Text, Name, List, Map };

    Kind kind = Kind::Map;
    double number = 0;
    std::string text;  // of a text that the player reads, or a name that only the game knows
    std::vector<TableItem> items;
    std::vector<std::pair<std::string, TableItem>> entries;

    int file = 0;  // in the list of sources
    int line = 0;

    const TableItem* find(std::string_view key) const;
};

/// Reads the sources of the tables, "NAME.table". Their language, line by line:
///
///     # a comment
///     Charge 30                            a key and its value
///     Acting                               a key with a map or a list: what is indented below
///         MaxActing 20
///     Rewards
///         - {Type 1, Value 100}            an item of a list; a lone "-" takes what is indented below
///     Prices [100, 200, 300]
///     Prices [for level in 1..30: 100 * level ^ 1.5]
///     ID_{id:3}                            inserts in keys and texts; the number after the colon fills up with zeros
///     Name "Spearmen"                      a text that the player reads
///     Image 'icon_{id}.png'                a name that only the game knows
///     let price = 100 * age                a name for a value, from here on and below
///     for level in 1..30                   repeats what is indented below; also `for id in [3, 5, 7]`
///     if age > 2                           leaves it out; `else` may follow
///     table army: id name strength         rows of values, which any source can go through:
///         1 "Spearmen" 40
///     for army if strength > 10            here `id`, `name` and `strength` are those of the row
///
/// Values are calculated with + - * / % ^, comparisons, `and`, `or`, `not`, `a ? b : c`, `list[0]`, `map.key` and the
/// functions round, floor, min, max, nice (two leading digits) and count; + also joins lists. A `let` at the left edge
/// counts for all sources.
///
/// Throws a SourceError with file and line.
std::map<std::string, TableItem> readTableSources(const std::vector<std::string>& files);
