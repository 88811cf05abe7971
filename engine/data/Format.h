#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

/// One value for a placeholder.
class FormatArgument {
public:
    enum class Kind : uint8_t { Signed, Unsigned, Float, Double, Text };

    template <class T>
    requires std::is_integral_v<T> FormatArgument(T value)
        : kind_(std::is_signed_v<T> ? Kind::Signed : Kind::Unsigned),
          bytes_(sizeof(T)),
          integer_(static_cast<int64_t>(value)) {}
    template <class T>
    requires std::is_enum_v<T> FormatArgument(T value)
        : FormatArgument(static_cast<std::underlying_type_t<T>>(value)) {}
    FormatArgument(float value) : kind_(Kind::Float), real_(value) {}
    FormatArgument(double value) : kind_(Kind::Double), real_(value) {}
    FormatArgument(std::string_view text) : kind_(Kind::Text), text_(text) {}
    FormatArgument(const std::string& text) : FormatArgument(std::string_view(text)) {}
    FormatArgument(const char* text) : FormatArgument(std::string_view(text ? text : "")) {}

    Kind kind() const { return kind_; }
    bool isInteger() const { return kind_ <= Kind::Unsigned; }
    bool isReal() const { return kind_ == Kind::Float || kind_ == Kind::Double; }
    /// The whole number; its 64 bits also hold an unsigned one.
    int64_t integer() const { return integer_; }
    /// How many bytes the whole number had.
    int bytes() const { return bytes_; }
    double real() const { return real_; }
    std::string_view text() const { return text_; }

private:
    Kind kind_;
    uint8_t bytes_ = 0;
    int64_t integer_ = 0;
    double real_ = 0;
    std::string_view text_;
};

std::string formatArguments(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

/// Fills the placeholders of a pattern: `formatted("id_%03d", id)`.
///
/// Patterns may come from language files and tables. A placeholder takes only an argument that suits it: %d, %i,
/// %u, %x, %X and %c a whole number of any width, %f and %g any number, %s a text or a number. The flags -, + and 0,
/// width and precision are as in C, %'d and %'s write a whole number as 1,234,567, and %% is the sign itself. Length
/// letters (l, ll, z) are allowed and mean nothing. Arguments without a placeholder are left out. A pattern that does
/// not match its arguments is returned as it stands, and logged once.
template <class... Args>
std::string formatted(std::string_view pattern, const Args&... args) {
    return formatArguments(pattern, {FormatArgument(args)...});
}

/// The shortest decimal form that reads back as the same number, without an exponent: 7, 0.1, 100000.
std::string decimalText(float number);
std::string decimalText(double number);
