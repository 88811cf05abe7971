/*
 * Fills printf-like patterns without calling printf. The pattern is walked from one percent sign
 * to the next, what follows is parsed into a Placeholder, and the next argument must suit its
 * conversion before it is written. Numbers go through std::to_chars and padding through one common
 * step. The first placeholder that cannot be parsed, has no argument or gets an unfit one drops
 * the partial output and yields the pattern itself.
 */
#include "engine/data/Format.h"

#include "engine/base/Log.h"
#include "engine/data/Utf.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace {

struct Placeholder {
    bool left = false;
    bool plus = false;
    bool zeros = false;
    bool commas = false;
    size_t width = 0;
    // Optional, because a missing precision and a zero differ: %f writes six decimals, %.0f none.
    std::optional<int> precision;
    char conversion = 0;
};

/// Reads what follows a percent sign and takes it off the pattern. None when it is no placeholder.
std::optional<Placeholder> readPlaceholder(std::string_view& rest) {
    Placeholder p;
    auto take = [&](char c) {
        if (rest.empty() || rest[0] != c) return false;
        rest.remove_prefix(1);
        return true;
    };
    // Nobody needs a thousand digits: that is a broken text, and it must not fill the memory.
    auto takeNumber = [&](int& number) {
        // No digits at all give 0 and count as success, so %.f has precision 0 as in C.
        for (number = 0; !rest.empty() && rest[0] >= '0' && rest[0] <= '9'; rest.remove_prefix(1)) {
            number = number * 10 + (rest[0] - '0');
            if (number >= 1000) return false;
        }
        return true;
    };

    // Goes round until no flag is taken, so flags may come in any order. In %05d the 0 is taken
    // here and 5 is left as the width; in %10d the 1 ends the flags and the 0 belongs to the
    // width.
    for (bool flag = true; flag;) {
        flag = false;
        if (take('-')) flag = p.left = true;
        if (take('+')) flag = p.plus = true;
        if (take('0')) flag = p.zeros = true;
        if (take('\'')) flag = p.commas = true;
    }
    int number = 0;
    if (!takeNumber(number)) return {};
    p.width = static_cast<size_t>(number);
    if (take('.')) {
        if (!takeNumber(number)) return {};
        p.precision = number;
    }
    while (take('l') || take('h') || take('z')) {
    }
    if (rest.empty()) return {};
    // Any character passes here. appendArgument() refuses the unknown ones, such as the space in
    // "100% sure".
    p.conversion = rest[0];
    rest.remove_prefix(1);
    return p;
}

/// Brings a text to its width. Zeros stand between the sign and the digits.
void appendPadded(std::string& out, std::string_view text, const Placeholder& p, bool zeros = false) {
    size_t missing = p.width > text.size() ? p.width - text.size() : 0;
    if (missing && !p.left) {
        // With %05d, -42 lacks two bytes: the sign goes out first, then 00, then 42, which gives
        // -0042.
        bool sign = zeros && !text.empty() && (text[0] == '-' || text[0] == '+');
        if (sign) out += text[0];
        out.append(missing, zeros ? '0' : ' ');
        if (sign) text.remove_prefix(1);
    }
    out += text;
    if (p.left) out.append(missing, ' ');
}

void appendInteger(std::string& out, const Placeholder& p, const FormatArgument& argument) {
    bool hexadecimal = p.conversion == 'x' || p.conversion == 'X';
    auto number = static_cast<uint64_t>(argument.integer());
    bool negative = !hexadecimal && argument.kind() == FormatArgument::Kind::Signed && argument.integer() < 0;
    // Unsigned negation also works for the smallest int64_t, whose positive counterpart does not
    // fit into that type.
    if (negative) number = 0 - number;
    // The number was widened to 64 bits with its sign, so it is cut back to the argument's own
    // size: an int32_t of -1 gives ffffffff. Eight bytes are left out because a shift by 64 is
    // undefined.
    if (hexadecimal && argument.bytes() < 8) number &= (uint64_t{1} << argument.bytes() * 8) - 1;

    // The largest uint64_t has exactly 20 decimal digits. The sign is never stored here.
    char digits[20];
    char* end = std::to_chars(digits, std::end(digits), number, hexadecimal ? 16 : 10).ptr;
    if (p.conversion == 'X') std::transform(digits, end, digits, [](char c) { return c >= 'a' ? c - 'a' + 'A' : c; });
    if (!p.width && !p.precision && !p.plus && !p.commas) {
        if (negative) out += '-';
        out.append(digits, end);
        return;
    }

    std::string text;
    if (negative) text += '-';
    if (p.plus && !negative && !hexadecimal) text += '+';
    size_t first = text.size();
    auto count = static_cast<size_t>(end - digits);
    // One digit at least, unless the precision says otherwise. With precision 0 the number 0
    // writes no digits, as in C.
    size_t least = static_cast<size_t>(p.precision.value_or(1));
    if (least > count) text.append(least - count, '0');
    if (least > 0 || number != 0) text.append(digits, end);
    // Commas go in from the right, so positions further left stay valid: 1234567 becomes 1234,567
    // and then 1,234,567. Counting from first keeps a sign from getting a comma behind it.
    if (p.commas)
        for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, 1, ',');
    appendPadded(out, text, p, p.zeros && !p.precision);
}

void appendReal(std::string& out, const Placeholder& p, double number) {
    // The largest double has 309 digits before the point. Together with the precision, at most
    // 999, and the spare ten, the buffer is always large enough, so the error code of to_chars
    // needs no check.
    constexpr size_t longestWholePart = 310;
    int precision = p.precision.value_or(6);
    std::string text(longestWholePart + static_cast<size_t>(precision) + 10, '\0');
    auto form = p.conversion == 'f' ? std::chars_format::fixed : std::chars_format::general;
    char* end = std::to_chars(text.data(), text.data() + text.size(), number, form, precision).ptr;
    text.resize(static_cast<size_t>(end - text.data()));
    if (p.plus && text[0] != '-') text.insert(0, 1, '+');
    // Infinity or NaN minus itself is NaN, so both give false and are padded with spaces instead
    // of zeros.
    bool finite = number - number == 0;
    appendPadded(out, text, p, p.zeros && finite);
}

void appendText(std::string& out, const Placeholder& p, const FormatArgument& argument) {
    if (argument.isInteger()) return appendInteger(out, p, argument);
    // Narrowed back to float first: 0.1f is then written as 0.1, while its double would give
    // 0.10000000149011612.
    if (argument.kind() == FormatArgument::Kind::Float)
        return appendPadded(out, decimalText(static_cast<float>(argument.real())), p);
    if (argument.kind() == FormatArgument::Kind::Double) return appendPadded(out, decimalText(argument.real()), p);
    std::string_view text = argument.text();
    if (p.precision) text = Utf::fitting(text, static_cast<size_t>(*p.precision));
    appendPadded(out, text, p);
}

/// False when the argument does not suit the placeholder.
bool appendArgument(std::string& out, const Placeholder& p, const FormatArgument& argument) {
    switch (p.conversion) {
        case 'd':
        case 'i':
        case 'u':
        case 'x':
        case 'X':
            if (!argument.isInteger()) return false;
            appendInteger(out, p, argument);
            return true;
        case 'c': {
            if (!argument.isInteger()) return false;
            std::string character;
            // Number 0 writes no character, which keeps zero bytes out of the text, but the width
            // is still filled.
            if (argument.integer() != 0) Utf::append(character, static_cast<char32_t>(argument.integer()));
            appendPadded(out, character, p);
            return true;
        }
        case 'f':
        case 'g':
            if (argument.kind() == FormatArgument::Kind::Text) return false;
            if (argument.isReal())
                appendReal(out, p, argument.real());
            else if (argument.kind() == FormatArgument::Kind::Signed)
                appendReal(out, p, static_cast<double>(argument.integer()));
            else
                appendReal(out, p, static_cast<double>(static_cast<uint64_t>(argument.integer())));
            return true;
        case 's':
            appendText(out, p, argument);
            return true;
        default:
            return false;
    }
}

std::string mismatch(std::string_view pattern) {
    reportFault(Fault::UnfitPattern, pattern);
    return std::string(pattern);
}

template <class Number>
std::string shortestDecimal(Number number) {
    // Without an exponent the longest doubles are tiny ones near 1e-308, which need fewer than 330
    // characters.
    char digits[400];
    if (number == 0) number = 0;  // without the sign of a negative zero
    return {digits, std::to_chars(digits, std::end(digits), number, std::chars_format::fixed).ptr};
}

}  // namespace

std::string formatArguments(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    std::string out;
    const FormatArgument* next = arguments.begin();
    std::string_view rest = pattern;
    for (size_t sign; (sign = rest.find('%')) != rest.npos;) {
        out += rest.substr(0, sign);
        rest.remove_prefix(sign + 1);
        if (rest.starts_with('%')) {
            out += '%';
            rest.remove_prefix(1);
            continue;
        }
        auto placeholder = readPlaceholder(rest);
        // The order matters: next may only be read once it is known not to be the end.
        if (!placeholder || next == arguments.end() || !appendArgument(out, *placeholder, *next))
            return mismatch(pattern);
        // Only a written placeholder uses up an argument; %% does not.
        ++next;
    }
    out += rest;
    return out;
}

std::string decimalText(float number) { return shortestDecimal(number); }
std::string decimalText(double number) { return shortestDecimal(number); }
