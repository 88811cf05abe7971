/*
 * Holds the reading of real numbers through the C library against std::from_chars. For each text,
 * both must agree on the error, on where reading stopped and on the number itself, as float and as
 * double.
 */
#include "engine/data/RealNumbers.h"

#include "engine/data/Format.h"

#include <gtest/gtest.h>

namespace {

template <class Real>
void expectAgreement(std::string_view text) {
    // Both start at 42, so a failed reading must also treat the number as from_chars does.
    Real number = 42, expected = 42;
    auto [end, error] = readRealByCLibrary(text, number);
    auto [expectedEnd, expectedError] = std::from_chars(text.data(), text.data() + text.size(), expected);
    EXPECT_EQ(error, expectedError) << text;
    EXPECT_EQ(end - text.data(), expectedEnd - text.data()) << text;
    // Compared as text because a NaN does not equal itself.
    EXPECT_EQ(decimalText(number), decimalText(expected)) << text;
}

TEST(RealNumbersTest, TheCLibraryReadsWhatTheOtherWayReads) {
    // 1.00000005960464477540 lies just above the middle between 1 and the next float. Read as a
    // double first, it lands exactly on the middle and then rounds down to 1; rounded once, it
    // goes up.
    const std::string_view texts[] = {
        "0", "-0", "12", "-12.5", ".5", "5.", "-.5e-3", "1E+5", "0.1", "12,5", "12 gold", "1.2.3", "1e", "1e+", "1ex",
        "", "-", ".", "--1", "- 1", "-+1", "+3", " 3", "\n3", "e5", "xx", "0x10", "-0X1p3", "inf", "-INFINITY",
        "infantry", "nan", "-nan", "nano",
        // Rounded once, and at the ends of both ranges.
        "1.00000005960464477540", "1e39", "-1e39", "1e-40", "1e-50", "1e308", "-1e309", "1e-310", "1e-400", "0e999",
        // Nothing behind the end belongs to it.
        std::string_view("12345", 3), std::string_view("1e5", 2), std::string_view("1\0002", 3)};
    for (std::string_view text : texts) {
        expectAgreement<float>(text);
        expectAgreement<double>(text);
    }
}

}  // namespace
