#pragma once

#include <span>
#include <string_view>

/// One row of the credits.
struct CreditData {
    enum class Kind : int { Logo = 0, Heading = 1, Role = 2, Name = 3, LegalNotice = 4 };

    Kind kind;
    /// A heading, or a role. Without one, the role above goes on.
    std::string_view title;
    /// A name, or the picture of a logo.
    std::string_view value;
    /// Free points below it.
    float spacing;

    /// From the top.
    static std::span<const CreditData> all();
};
