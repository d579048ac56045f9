#pragma once

#include <QString>

class QLineEdit;

namespace zelto {

/// The characters of a decimal number besides its digits.
inline constexpr QLatin1String kNumberMarks(".,+-");

/// Lets the field take digits and these marks only; it beeps at everything else. A double click selects them all.
void AllowOnlyNumbers(QLineEdit& field, const QString& marks = kNumberMarks);

} // namespace zelto
