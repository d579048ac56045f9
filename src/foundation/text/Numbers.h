#pragma once

#include <optional>
#include <string>
#include <string_view>

// Numbers as text. They have a point, whatever the user's locale.

namespace zelto {

/// Without trailing zeros, but with one digit after a point: "2.0". A width pads with blanks on the right.
std::string FormatNumber(double value, int decimals, int width = 0);

/// Rounded to six significant digits.
double RoundSignificant(float value);

/// Decimal, or hexadecimal with an "x". On failure `value` stays as it was.
bool ParseInt(std::string_view text, int& value);
/// Point or comma as decimal separator, no exponent. On failure `value` stays as it was.
bool ParseDouble(std::string_view text, double& value);
/// The number that the text starts with, or 0.
double ParseDouble(std::string_view text);

enum class NumberKind { Integer, Real };

/// A printf format as one for `fmt`; nothing unless it holds exactly one conversion, of that kind.
std::optional<std::string> TranslatePrintf(std::string_view format, NumberKind kind);

/// Where the lines of a grid lie, and how they are labelled.
struct GridLabels {
    double step = 1;
    double first = 0;
    double last = 0;
    int exponent = 0;   ///< -floor(log10(step))
    std::string format; ///< For `fmt::runtime`, with one double.
};

/// Round steps for the visible range.
GridLabels LooseLabel(double minimum, double maximum);

} // namespace zelto
