/*
 * Checks how numbers are turned into text and read back, in forms that differ from the standard
 * library's. Parsers report success and leave the target alone on failure. TranslatePrintf turns a
 * printf format into one for fmt, or gives nothing when it does not hold exactly one number of the
 * asked kind. Grid labels and rounding to significant digits follow at the end.
 */
#include "foundation/text/Numbers.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace zelto {
namespace {

TEST(Numbers, FormatNumberDropsTrailingZeros)
{
    // One digit stays after the point, so 1e-7 at six decimals reads "0.0"; with zero decimals
    // there is no point. A width pads on the right.
    const struct {
        double value;
        int decimals, width;
        const char* text;
    } cases[] = {{2, 6, 0, "2.0"}, {0.1234567, 6, 0, "0.123457"}, {1e-7, 6, 0, "0.0"},   {-0.0, 6, 0, "-0.0"},
                 {10, 0, 0, "10"}, {100, 2, 0, "100.0"},          {-1.5, 3, 6, "-1.5  "}};
    for (const auto& [value, decimals, width, text] : cases)
        EXPECT_EQ(FormatNumber(value, decimals, width), text);
}

TEST(Numbers, ParseDoubleTakesPointOrComma)
{
    // When both signs occur, the later one is the decimal sign and the earlier one groups
    // thousands. Both "1,234.5" and "1.234,5" give 1234.5.
    const std::pair<const char*, double> good[] = {{"2,5", 2.5},        {" -1.5\r\n", -1.5}, {"1,234.5", 1234.5},
                                                   {"1.234,5", 1234.5}, {"5,", 5},           {"+.5", 0.5}};
    for (const auto& [text, expected] : good) {
        double value = 0;
        EXPECT_TRUE(ParseDouble(text, value)) << text;
        EXPECT_EQ(value, expected);
    }
    for (const char* text : {"1-2", "1e5", "1.2.3", "", "-", ".", "--1", "nan", "1 2"}) {
        double value = 7;
        EXPECT_FALSE(ParseDouble(text, value)) << text;
        EXPECT_EQ(value, 7);
    }
    // This form reads the number at the start and ignores what follows; without a number it gives
    // 0.
    EXPECT_EQ(ParseDouble("-2,5 metres"), -2.5);
    EXPECT_EQ(ParseDouble("infinite"), 0);
}

TEST(Numbers, ParseIntRefusesWhatDoesNotFit)
{
    // A leading zero does not mean octal: "010" is 10. Hexadecimal needs its 0x, and the sign goes
    // before it.
    const std::pair<const char*, int> good[] = {
        {", 12\r\n", 12}, {"010", 10}, {"0xfF", 255}, {"-0X10", -16}, {"-2147483648", INT32_MIN}};
    for (const auto& [text, expected] : good) {
        int value = 0;
        EXPECT_TRUE(ParseInt(text, value)) << text;
        EXPECT_EQ(value, expected);
    }
    // 2147483648 is one more than an int can hold and is refused, not wrapped.
    for (const char* text : {"", "-", "0x", "ff", "1.0", "1-2", "+-1", "2147483648", "99999999999999999999"}) {
        int value = 7;
        EXPECT_FALSE(ParseInt(text, value)) << text;
        EXPECT_EQ(value, 7);
    }
}

TEST(Numbers, TranslatedFormatsPrintAsPrintfDoes)
{
    // -12.5 in "%.1E" is halfway between two results and goes to the even digit, 1.2. Literal
    // braces must be doubled in translation, or fmt would take them for a field.
    const std::pair<const char*, const char*> reals[] = {
        {"%0.5f", "-12.50000"}, {"%09.2f", "-00012.50"}, {"%.1E", "-1.2E+01"}, {"{%g%%}", "{-12.5%}"}};
    for (const auto& [format, text] : reals)
        EXPECT_EQ(fmt::format(fmt::runtime(TranslatePrintf(format, NumberKind::Real).value()), -12.5), text);

    const std::pair<const char*, const char*> integers[] = {
        {"%-8ld", "42      "}, {"%%%+d", "%+42"}, {"%#x", "0x2a"}, {"%.3d", "042"}, {"%5i", "   42"}};
    for (const auto& [format, text] : integers)
        EXPECT_EQ(fmt::format(fmt::runtime(TranslatePrintf(format, NumberKind::Integer).value()), 42), text);

    for (const char* format : {"%s", "%d %d", "%n", "{}", "", "%", "%d%", "%f", "%*d", "%999999999d", "%%d"})
        EXPECT_EQ(TranslatePrintf(format, NumberKind::Integer), std::nullopt) << format;
}

TEST(Numbers, GridStepsAreRound)
{
    // The first label is the multiple of the step at or below the minimum: 0.33 with step 0.1
    // starts at 0.3. An empty, reversed or infinite range falls back to step 1 from the minimum.
    const struct {
        double minimum, maximum, step;
        const char* firstLabel;
    } cases[] = {{-10, 10, 2, "-10"}, {0.33, 1.2, 0.1, "0.3"}, {1e7, 2e7, 1e6, "1.0E+07"},
                 {3, 3, 1, "3"},      {5, 1, 1, "5"},          {0, HUGE_VAL, 1, "0"}};
    for (const auto& [minimum, maximum, step, firstLabel] : cases) {
        const GridLabels labels = LooseLabel(minimum, maximum);
        EXPECT_DOUBLE_EQ(labels.step, step);
        EXPECT_EQ(fmt::format(fmt::runtime(labels.format), labels.first), firstLabel);
    }
}

TEST(Numbers, RoundSignificantRemovesTheNoiseOfFloats)
{
    // 0.1f widened to double is 0.10000000149; rounding brings back the double nearest to 0.1.
    EXPECT_EQ(RoundSignificant(0.1f), 0.1);
    // Six digits are kept, and the half goes away from zero.
    EXPECT_EQ(RoundSignificant(-1234565.f), -1234570);
    EXPECT_EQ(RoundSignificant(0), 0);
}

} // namespace
} // namespace zelto
