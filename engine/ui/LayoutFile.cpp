/*
 * Parses the text of a layout into a tree of items with their settings and children, from which
 * Layout.cpp builds nodes. The Reader first splits the whole text into lines of words, then walks
 * them once with `next_`; a line further in belongs to the one above it. Words are checked against
 * the tables of kinds and properties while reading. At the first mistake `fail` writes the problem
 * with its line number, and its false runs back through the callers.
 */
#include "engine/ui/LayoutFile.h"

#include "engine/data/RealNumbers.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>

namespace {

struct Word {
    std::string text;
    // Keeps a quoted word from being taken for a kind, a property, a name or a number.
    bool quoted = false;
};

struct Line {
    int number;
    int indent;
    std::vector<Word> words;
};

constexpr std::pair<std::string_view, Ease> eases[] = {
    {"in", Ease::In},          {"out", Ease::Out},      {"inout", Ease::InOut},
    {"sine", Ease::SineInOut}, {"back", Ease::BackOut}, {"bounce", Ease::BounceOut},
};

// The whole word must be a number below a million either way, so "12px" fails, and so do infinity
// and NaN. Later casts to int rely on that bound.
bool readNumber(std::string_view text, float& number) {
    auto [end, error] = readReal(text, number);
    return error == std::errc() && end == text.data() + text.size() && std::abs(number) < 1e6f;
}

// Six or eight hex digits without a "#", which would start a comment.
bool isColor(std::string_view text) {
    return (text.size() == 6 || text.size() == 8) &&
           std::ranges::all_of(text, [](unsigned char c) { return std::isxdigit(c); });
}

// "50%" becomes the number 50, marked as a percentage. "112233" counts as a number here although
// it may be a color; `suits` decides by what the property wants.
LayoutValue valueOf(const Word& word) {
    LayoutValue value{word.text};
    if (word.quoted) return value;
    std::string_view digits = word.text;
    value.isPercentage = digits.ends_with('%');
    if (value.isPercentage) digits.remove_suffix(1);
    value.isNumber = readNumber(digits, value.number);
    return value;
}

// 'n' is a plain number, 'l' a length that may be a percentage, 'c' a color; anything else, like
// 't', takes any word.
bool suits(const LayoutValue& value, char type) {
    switch (type) {
        case 'n':
            return value.isNumber && !value.isPercentage;
        case 'l':
            return value.isNumber;
        case 'c':
            return isColor(value.text);
        default:
            return true;
    }
}

/// Goes through the lines once. After the first mistake everything answers false.
class Reader {
public:
    Reader(std::string_view text, std::string& problem) : problem_(problem) { ok_ = split(text); }

    bool read(LayoutFile& file) {
        file.root.kind = &LayoutKind::root;
        // With -1 even lines without indentation lie below the root.
        if (!ok_ || !readBelow(file.root, -1, &file)) return false;
        sortSettings(file.root);
        return true;
    }

private:
    static constexpr int deepest = 32;

    bool fail(const Line& line, std::string_view what, std::string_view word = "") {
        problem_ = word.empty() ? formatted("line %d: %s", line.number, what)
                                : formatted("line %d: %s \"%s\"", line.number, what, word);
        return false;
    }

    // ---- Words

    bool split(std::string_view text) {
        // Counts blank lines too, so the number in a message is that of the text.
        for (int number = 1; !text.empty(); ++number) {
            size_t end = std::min(text.find('\n'), text.size());
            Line line{number, 0, {}};
            if (!splitLine(text.substr(0, end), line)) return false;
            // Lines without words are dropped; later code relies on `words[0]` being there.
            if (!line.words.empty()) lines_.push_back(std::move(line));
            text.remove_prefix(std::min(end + 1, text.size()));
        }
        return true;
    }

    bool splitLine(std::string_view rest, Line& line) {
        if (rest.ends_with('\r')) rest.remove_suffix(1);
        line.indent = static_cast<int>(std::min(rest.find_first_not_of(' '), rest.size()));
        while (true) {
            rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
            // A "#" begins a comment only at the start of a word; within one, or in quotation
            // marks, it is text.
            if (rest.empty() || rest.front() == '#') return true;
            if (rest.front() == '\t') return fail(line, "a tab; only spaces may stand between words");
            Word word;
            if (rest.front() == '"') {
                if (!unquote(rest, word.text)) return fail(line, "a quotation mark is missing");
                word.quoted = true;
            } else {
                size_t end = std::min(rest.find_first_of(" \t"), rest.size());
                word.text = rest.substr(0, end);
                rest.remove_prefix(end);
            }
            line.words.push_back(std::move(word));
        }
    }

    // Moves `rest` past the closing mark. A backslash before "n" gives a line break, and before
    // another character that character itself, which is how a quotation mark gets into a text.
    static bool unquote(std::string_view& rest, std::string& text) {
        for (size_t i = 1; i < rest.size(); ++i) {
            if (rest[i] == '"') {
                rest.remove_prefix(i + 1);
                return true;
            }
            if (rest[i] == '\\' && i + 1 < rest.size()) {
                ++i;
                text += rest[i] == 'n' ? '\n' : rest[i];
            } else {
                text += rest[i];
            }
        }
        return false;
    }

    // ---- Nodes

    /// All lines that stand further in than `indent`: children of the item, and more of its own properties. Only the
    /// root gives its file, which takes the timelines.
    bool readBelow(LayoutFile::Item& item, int indent, LayoutFile* file = nullptr) {
        ++depth_;
        // The first line below sets the indentation for its neighbours. Under a parent at 0, after
        // a line at 4, one at 2 is a mistake, while one at 0 ends the loop and is left to a
        // caller.
        int here = next_ < lines_.size() ? lines_[next_].indent : 0;
        while (next_ < lines_.size() && lines_[next_].indent > indent) {
            // The reference holds through the recursion, since `lines_` doesn't change after
            // `split`.
            const Line& line = lines_[next_++];
            if (line.indent != here) return fail(line, "indented unlike its neighbours");
            if (depth_ > deepest) return fail(line, "nested too deeply");
            const std::string& first = line.words[0].text;
            if (file && first == "timeline") {
                if (!readTimeline(line, *file)) return false;
            } else if (const LayoutKind* kind = line.words[0].quoted ? nullptr : LayoutKind::find(first)) {
                item.children.push_back({kind, "", {}, {}});
                if (!readItem(line, item.children.back())) return false;
            } else if (!readSettings(line, 0, item)) {
                return false;
            }
        }
        --depth_;
        return true;
    }

    bool readItem(const Line& line, LayoutFile::Item& item) {
        size_t next = 1;
        if (line.words.size() > 1 && isName(line.words[1])) item.name = line.words[next++].text;
        // Settings may stand on the node's own line and on lines below it, so sorting waits for
        // both.
        if (!readSettings(line, next, item) || !readBelow(item, line.indent)) return false;
        sortSettings(item);
        return true;
    }

    // A capital letter marks a name and a dot rules it out, so "OkButton" names a node but
    // "Star.png" is its picture.
    static bool isName(const Word& word) {
        unsigned char first = word.text.empty() ? ' ' : word.text[0];
        return !word.quoted && std::isupper(first) && word.text.find('.') == std::string::npos;
    }

    bool readSettings(const Line& line, size_t next, LayoutFile::Item& item) {
        while (next < line.words.size()) {
            const Word& word = line.words[next];
            // Two need no name: a text in quotation marks, and a picture file.
            const LayoutProperty* property = word.quoted ? nullptr : LayoutProperty::find(word.text);
            if (property)
                ++next;
            else if (word.quoted)
                property = LayoutProperty::find("says");
            else if (word.text.find('.') != std::string::npos && !valueOf(word).isNumber)
                property = LayoutProperty::find("picture");
            else
                return fail(line, "unknown word", word.text);
            if (!(property->kinds & item.kind->bit))
                return fail(line, formatted("%s can't have", item.kind->word.empty() ? "a layout" : item.kind->word),
                            property->word);
            // In the two short forms `next` still stands on the word itself, which thus becomes
            // the value; after a property's word it has moved on.
            if (!readValues(line, next, *property, item)) return false;
        }
        return true;
    }

    // What follows "?" may be left out. In "scale 2 at 10 20" the word "at" is no number, so the
    // loop ends with one value and `next` stays on "at" for the next property.
    bool readValues(const Line& line, size_t& next, const LayoutProperty& property, LayoutFile::Item& item) {
        LayoutFile::Setting setting{&property, {}};
        bool optional = false;
        for (char type : property.values) {
            if (type == '?') {
                optional = true;
                continue;
            }
            LayoutValue value;
            bool given = next < line.words.size();
            if (given) value = valueOf(line.words[next]);
            if (!given || !suits(value, type)) {
                if (optional) break;
                return fail(line, "missing or wrong value after", property.word);
            }
            setting.values.push_back(std::move(value));
            ++next;
        }
        item.settings.push_back(std::move(setting));
        return true;
    }

    // Compares addresses within the `properties` table, so its order decides what takes effect
    // first, whatever the file's order. Being stable, it leaves a property given twice in the
    // order written.
    static void sortSettings(LayoutFile::Item& item) {
        std::ranges::stable_sort(item.settings, {}, &LayoutFile::Setting::property);
    }

    // ---- Timelines

    bool readTimeline(const Line& head, LayoutFile& file) {
        if (head.words.size() != 2) return fail(head, "a timeline has a name and nothing else");
        // Made with the first timeline, so a layout without one keeps null.
        if (!file.timeline) file.timeline = std::make_shared<Timeline::Data>();
        Timeline::Data::Part part{head.words[1].text, 0, {}};
        while (next_ < lines_.size() && lines_[next_].indent > head.indent) {
            Timeline::Data::Track track;
            if (!readTrack(lines_[next_++], track)) return false;
            // `readTrack` refuses a track without keys, so there is a last one; the latest of all
            // tracks gives the part's length.
            part.length = std::max(part.length, track.keys.back().time);
            part.tracks.push_back(std::move(track));
        }
        file.timeline->parts.push_back(std::move(part));
        return true;
    }

    bool readTrack(const Line& line, Timeline::Data::Track& track) {
        const auto& words = line.words;
        track.node = words[0].text;
        track.property = words.size() > 1 ? TimelineProperty::find(words[1].text) : nullptr;
        if (!track.property) return fail(line, "after the node's name comes what changes: at, scale, opacity ...");
        for (size_t next = 2; next < words.size();)
            if (!readKey(line, next, track)) return false;
        return !track.keys.empty() || fail(line, "no key, like \"@0.5 100\"");
    }

    // Reads a time, the values and perhaps an ease, as in "@0.5 100 200 out", and leaves `next` at
    // the word after them.
    bool readKey(const Line& line, size_t& next, Timeline::Data::Track& track) {
        const auto& words = line.words;
        Timeline::Data::Key key;
        if (words[next].text[0] != '@' || !readNumber(std::string_view(words[next].text).substr(1), key.time))
            return fail(line, "a key begins with its time, like \"@0.5\", and not with", words[next].text);
        // Two keys may share a time; only going back is refused.
        if (key.time < 0 || (!track.keys.empty() && key.time < track.keys.back().time))
            return fail(line, "keys stand in order of time, and not like", words[next].text);
        ++next;

        // A color may be one hex word, whose opacity is dropped, or `count` numbers.
        if (track.property->kind == TimelineProperty::Kind::Color && next < words.size() && isColor(words[next].text)) {
            Color4 color = LayoutValue{words[next++].text}.color();
            key.values = {float(color.r), float(color.g), float(color.b)};
        } else {
            for (int i = 0; i < track.property->count; ++i, ++next)
                if (next >= words.size() || !readNumber(words[next].text, key.values[i]))
                    return fail(line, "missing or wrong value in a key of", track.property->word);
        }
        // A word that is no ease is left alone: the next call must find a key's time in it.
        if (next < words.size())
            for (auto& [word, ease] : eases)
                if (word == words[next].text) key.ease = ease;
        if (key.ease) ++next;
        track.keys.push_back(key);
        return true;
    }

    std::string& problem_;
    std::vector<Line> lines_;
    size_t next_ = 0;
    int depth_ = 0;
    bool ok_ = false;
};

}  // namespace

// Null after a mistake, with `problem` filled; otherwise `problem` is left as it was.
std::shared_ptr<const LayoutFile> LayoutFile::read(std::string_view text, std::string& problem) {
    auto file = std::make_shared<LayoutFile>();
    return Reader(text, problem).read(*file) ? file : nullptr;
}

const LayoutFile::Setting* LayoutFile::Item::setting(std::string_view word) const {
    auto found = std::ranges::find(settings, word, [](const Setting& setting) { return setting.property->word; });
    return found == settings.end() ? nullptr : &*found;
}

// Counts on `isColor` having passed. Six digits get full opacity: "ff8000" becomes ff8000ff and so
// 255, 128, 0, 255.
Color4 LayoutValue::color() const {
    uint32_t digits = 0;
    std::from_chars(text.data(), text.data() + text.size(), digits, 16);
    if (text.size() == 6) digits = digits << 8 | 0xff;
    auto channel = [&](int shift) { return static_cast<uint8_t>(digits >> shift); };
    return {channel(24), channel(16), channel(8), channel(0)};
}

// Percentages are of the width for the first value and of the height for the second: "50% 20" in
// 960 x 640 gives 480, 20.
Vec2 LayoutValues::place() const {
    auto along = [&](int index, float whole) {
        return list[index].isPercentage ? number(index) / 100 * whole : number(index);
    };
    return {along(0, around.width), along(1, around.height)};
}
