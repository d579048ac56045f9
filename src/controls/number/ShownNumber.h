#pragma once

#include <QString>

namespace zelto {

/// A formatted number without the minus that rounding leaves in front of a zero: "-0.0" gives "0.0".
QString WithoutMinusOfZero(const QString& number);

/// `FormatNumber` for the user's eyes: a zero has no sign.
QString ShownNumber(double value, int decimals);

} // namespace zelto
