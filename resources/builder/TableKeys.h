#pragma once

#include "engine/data/Value.h"
#include "resources/builder/TableSource.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

/// What the game reads from each table: "tables/keys.txt" says it like this.
///
///     HERO_INFO.DAT                 a file, with what it holds
///         heroID
///             ID_%03d               every key of this form, so that ID_%03d and ID_5%02d may differ; the first match
///             counts
///                 Name text         a text that the player reads
///                 Picture name      a name that only the game knows
///                 Level int         also real and bool
///                 Event? int        may be missing
///                 Hp [int]          a list
///                 Attacks []        a list of maps with these keys
///                     action name
///                 Rewards [] @Reward
///                 Steps []? @Reward         a list of them, or a single one
///                 Pages [] text @Page       a list of texts and maps
///     @Reward                       keys that several places have in common
///         Type int
///
/// Files of packed records list their fields in order, with the kinds byte, int16, int, int64, double, `chars 25` for
/// a text in so many bytes, and `zeros 3`.
class TableKeys {
public:
    explicit TableKeys(const std::string& file);
    ~TableKeys();

    std::vector<std::string> files() const;

    /// What the game reads, or a SourceError for a key that is missing, unknown or of the wrong kind. Readable texts
    /// become keys of language files and are added to `texts`.
    using Texts = std::vector<std::pair<std::string, std::string>>;
    Value checked(const std::string& file, const TableItem& content, const std::vector<std::string>& sources,
                  Texts& texts);
    std::string packed(const std::string& file, const TableItem& content, const std::vector<std::string>& sources);

private:
    struct Shape;
    struct Field;
    class Checking;

    std::shared_ptr<Shape> readShape(const std::vector<SourceLine>& lines);
    Field readField(const SourceLine& line);
    const Shape& shapeOf(const std::string& file) const;

    std::string file_;
    std::vector<std::pair<std::string, std::shared_ptr<Shape>>> shapes_;
};
