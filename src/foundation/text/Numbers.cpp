/*
 * Formats, rounds and parses numbers, rewrites printf formats for `fmt` and chooses the steps of a
 * grid. The two strict parsers strip the ends and take the sign off first, so `std::from_chars`
 * gets bare digits and must use them up to the last one. The lenient `ParseDouble` tries the
 * strict one and falls back to reading a leading number. Apart from one compiled regular
 * expression, nothing is kept between calls.
 */
#include "foundation/text/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <fmt/format.h>
#include <regex>

namespace zelto {

namespace {

// Commas are dropped in front as well, so a piece left over from a comma-separated list can be
// parsed. Text of nothing but such characters becomes empty, as npos + 1 wraps to 0.
std::string_view StripNumber(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" ,\t"), text.size()));
    return text.substr(0, text.find_last_not_of(" \t\r\n") + 1);
}

/// Takes a leading sign off the text; true for a minus.
bool TakeSign(std::string_view& text)
{
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+'))
        text.remove_prefix(1);
    return negative;
}

template <typename Number, typename Form>
bool ParseAll(std::string_view text, Number& value, Form form)
{
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, form);
    return error == std::errc() && end == text.data() + text.size();
}

/// Text around a conversion, for `fmt`; nothing when it holds another conversion.
std::optional<std::string> TranslateLiteral(std::string_view text)
{
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // The `++i` steps onto the second character, so "%%" gives one "%". A lone "%" at the end
        // is refused too.
        if (text[i] == '%' && (++i == text.size() || text[i] != '%'))
            return std::nullopt;
        // Braces are doubled because `fmt` would take a single one for a field.
        result.append(text[i] == '{' || text[i] == '}' ? 2 : 1, text[i]);
    }
    return result;
}

/// 1, 2, 5 or 10 times a power of ten: the nearest, or the next at or above the value.
double NiceNumber(double value, bool nearest)
{
    const double power = std::pow(10.0, std::floor(std::log10(value)));
    const double f = value / power;
    if (nearest)
        return power * (f < 1.5 ? 1 : f < 3 ? 2 : f < 7 ? 5 : 10);
    return power * (f <= 1 ? 1 : f <= 2 ? 2 : f <= 5 ? 5 : 10);
}

} // namespace

std::string FormatNumber(double value, int decimals, int width)
{
    std::string text = fmt::format("{:.{}f}", value, std::max(decimals, 0));
    // Without a point the zeros belong to the number, so "100" stays whole. With one, "2.50"
    // becomes "2.5" and "2.00" becomes "2.0".
    if (const auto point = text.find('.'); point != std::string::npos)
        text.resize(std::max(text.find_last_not_of('0'), point + 1) + 1);
    if (std::ssize(text) < width)
        text.resize(width, ' ');
    return text;
}

double RoundSignificant(float value)
{
    if (value == 0 || !std::isfinite(value))
        return value;
    // For 123.456 the logarithm rounds down to 2, which leaves 3 places. For 12345678 it is -2, so
    // the value is divided by 100, rounded and multiplied again: 12345700.
    const double places = 5 - std::floor(std::log10(std::abs(static_cast<double>(value))));
    const double power = std::pow(10.0, std::abs(places));
    return places >= 0 ? std::round(value * power) / power : std::round(value / power) * power;
}

bool ParseInt(std::string_view text, int& value)
{
    text = StripNumber(text);
    const bool negative = TakeSign(text);
    int base = 10;
    if (const auto x = text.find_first_of("xX"); x != std::string_view::npos) {
        // Only zeros may precede the "x": "0x1F" and "x1F" pass, "1x2" does not.
        if (text.find_first_not_of('0') != x)
            return false;
        text.remove_prefix(x + 1);
        base = 16;
    }
    uint32_t magnitude = 0;
    if (!ParseAll(text, magnitude, base))
        return false;
    // The 64 bits hold both signs of any magnitude, so -2147483648 passes the range check while
    // 2147483648 and 0xFFFFFFFF fail it.
    const int64_t number = negative ? -int64_t{magnitude} : magnitude;
    if (number < INT32_MIN || number > INT32_MAX)
        return false;
    value = static_cast<int>(number);
    return true;
}

bool ParseDouble(std::string_view text, double& value)
{
    text = StripNumber(text);
    const bool negative = TakeSign(text);
    if (text.find_first_not_of("0123456789.,") != std::string_view::npos)
        return false;

    std::string digits(text);
    if (const auto last = text.find_last_of(".,"); last != std::string_view::npos) {
        // The last separator is the decimal one and the other kind groups digits: "1.234,5" gives
        // 1234.5, but "1,234" gives 1.234. Two of the deciding kind leave two points, which
        // `ParseAll` refuses.
        std::erase(digits, text[last] == '.' ? ',' : '.');
        std::ranges::replace(digits, ',', '.');
    }
    double number = 0;
    if (!ParseAll(digits, number, std::chars_format::fixed))
        return false;
    // Subtracting from 0.0 turns "-0" into a plain 0; a negation would give a negative zero.
    value = negative ? 0.0 - number : number;
    return true;
}

double ParseDouble(std::string_view text)
{
    double value = 0;
    if (ParseDouble(text, value))
        return value;

    std::string start(StripNumber(text));
    std::ranges::replace(start, ',', '.');
    // `std::from_chars` accepts a minus but no plus, so the plus is skipped here. "12,5 mm" gives
    // 12.5.
    const char* first = start.data() + (start.starts_with('+') ? 1 : 0);
    std::from_chars(first, start.data() + start.size(), value, std::chars_format::fixed);
    // `std::from_chars` also reads "inf" and "nan", which must not get out as numbers.
    return std::isfinite(value) ? value : 0;
}

std::optional<std::string> TranslatePrintf(std::string_view format, NumberKind kind)
{
    std::size_t start = format.find('%');
    while (start != std::string_view::npos && format.substr(start).starts_with("%%"))
        start = format.find('%', start + 2);
    if (start == std::string_view::npos)
        return std::nullopt;

    static const std::regex conversion(R"(%([-+ #0]{0,5})([1-9]\d?)?(\.\d{0,2})?(?:hh?|ll?|L)?([diuxXofFeEgG]))");
    std::cmatch match;
    // The match has to begin at `start`; without that flag the search could skip an unsupported
    // conversion and find a later one.
    if (!std::regex_search(format.data() + start, format.data() + format.size(), match, conversion,
                           std::regex_constants::match_continuous))
        return std::nullopt;
    const auto before = TranslateLiteral(format.substr(0, start));
    const auto behind = TranslateLiteral(format.substr(start + match.length()));
    const char letter = *match[4].first;
    const bool integer = std::string_view("diuxXo").find(letter) != std::string_view::npos;
    if (!before || !behind || integer != (kind == NumberKind::Integer))
        return std::nullopt;

    const auto has = [&](char flag) { return match.str(1).find(flag) != std::string::npos; };
    const std::string precision = match.str(3) == "." ? ".0" : match.str(3);
    std::string spec = has('-') ? "<" : "";
    spec += has('+') ? "+" : has(' ') ? " " : "";
    spec += has('#') ? "#" : "";
    if (integer && precision.size() > 1 && precision != ".0" && !match[2].matched) {
        // The precision of an integer is its least number of digits.
        spec += "0" + precision.substr(1);
    } else {
        // In printf a minus overrides the zero flag, and zeros have no effect without a width.
        // "%05d" becomes "{:05}", "%.3d" above becomes "{:03}" and "%6.2f" becomes "{:6.2f}".
        spec += has('0') && !has('-') && match[2].matched ? "0" : "";
        spec += match.str(2) + (integer ? "" : precision);
    }
    if (letter != 'd' && letter != 'i' && letter != 'u')
        spec += letter;
    return *before + (spec.empty() ? "{}" : "{:" + spec + "}") + *behind;
}

GridLabels LooseLabel(double minimum, double maximum)
{
    GridLabels labels;
    // A range of 2.9 is widened to 5; 5 / 13 is about 0.38, and the nearest round step is 0.5. An
    // empty or reversed range gives no normal number, and the step stays 1.
    const double step = NiceNumber(NiceNumber(maximum - minimum, false) / 13, true);
    if (std::isnormal(step))
        labels.step = step;
    if (std::isfinite(minimum) && std::isfinite(maximum)) {
        labels.first = std::floor(minimum / labels.step) * labels.step;
        labels.last = std::ceil(maximum / labels.step) * labels.step;
    }
    // The small addend keeps a logarithm that falls just short of a whole number from being
    // rounded down by one. A step of 0.5 gives exponent 1 and "{:.1f}".
    labels.exponent = -static_cast<int>(std::floor(std::log10(labels.step) + 1e-9));
    labels.format = std::abs(labels.exponent) > 5 ? "{:.1E}" : fmt::format("{{:.{}f}}", std::max(labels.exponent, 0));
    return labels;
}

} // namespace zelto
