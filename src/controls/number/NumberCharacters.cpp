#include "controls/number/NumberCharacters.h"

#include <QApplication>
#include <QEvent>
#include <QLineEdit>
#include <QRegularExpressionValidator>
#include <QTimer>

namespace zelto {
namespace {

/// Has a double click select the whole number: the point parts it into two words.
class WholeNumber : public QObject {
public:
    explicit WholeNumber(QLineEdit& field) : QObject(&field), m_field(field) { field.installEventFilter(this); }

    bool eventFilter(QObject*, QEvent* event) override
    {
        // Later, since the field itself still selects the word.
        if (event->type() == QEvent::MouseButtonDblClick)
            QTimer::singleShot(0, &m_field, &QLineEdit::selectAll);
        return false;
    }

private:
    QLineEdit& m_field;
};

} // namespace

void AllowOnlyNumbers(QLineEdit& field, const QString& marks)
{
    // Blanks around the number come with pasted text.
    const QRegularExpression pattern(QStringLiteral("\\s*[0-9%1]*\\s*").arg(QRegularExpression::escape(marks)));
    field.setValidator(new QRegularExpressionValidator(pattern, &field));
    QObject::connect(&field, &QLineEdit::inputRejected, &QApplication::beep);
    new WholeNumber(field);
}

} // namespace zelto
