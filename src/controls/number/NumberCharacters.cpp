#include "controls/number/NumberCharacters.h"

#include <QApplication>
#include <QLineEdit>
#include <QRegularExpressionValidator>

namespace zelto {

void AllowOnlyNumbers(QLineEdit& field, const QString& marks)
{
    // Blanks around the number come with pasted text.
    const QRegularExpression pattern(QStringLiteral("\\s*[0-9%1]*\\s*").arg(QRegularExpression::escape(marks)));
    field.setValidator(new QRegularExpressionValidator(pattern, &field));
    QObject::connect(&field, &QLineEdit::inputRejected, &QApplication::beep);
}

} // namespace zelto
