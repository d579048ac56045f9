#include "controls/number/CFloatEdit.h"

#include "controls/number/NumberCharacters.h"
#include "controls/number/ShownNumber.h"
#include "foundation/AppClosing.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/QtText.h"

#include <QApplication>
#include <QFocusEvent>
#include <QRegularExpression>
#include <QTimer>

#include <fmt/format.h>

#include <algorithm>
#include <limits>

namespace zelto {

CFloatEdit::CFloatEdit(QWidget* parent) : CFloatEdit(kNumberMarks, parent) {}

CFloatEdit::CFloatEdit(const QString& marks, QWidget* parent)
    : QLineEdit(parent), m_minimum(std::numeric_limits<double>::lowest()), m_maximum(std::numeric_limits<double>::max())
{
    AllowOnlyNumbers(*this, marks);
    connect(this, &QLineEdit::editingFinished, this, &CFloatEdit::CommitText);
    connect(this, &QLineEdit::returnPressed, this, &QLineEdit::selectAll);
    SetValue(0);
}

void CFloatEdit::SetFormat(std::string_view format)
{
    if (auto translated = TranslatePrintf(format, NumberKind::Real))
        m_format = std::move(*translated);
}

void CFloatEdit::SetLimits(double minimum, double maximum)
{
    m_minimum = minimum;
    m_maximum = maximum;
}

QString CFloatEdit::Format(double value) const
{
    static const QRegularExpression kTrailingZeros(QStringLiteral("(\\.\\d+?)0+$"));
    const QString text =
        ToQString(fmt::format(fmt::runtime(m_format), value)).trimmed().replace(kTrailingZeros, QStringLiteral("\\1"));
    return WithoutMinusOfZero(text);
}

void CFloatEdit::SetValue(double value)
{
    if (value != m_value || !isModified())
        ShowValue(value);
}

void CFloatEdit::ShowValue(double value)
{
    m_value = value;
    // Setting the text also ends the field's own undo, which leaves that key to the scene.
    if (const QString shown = Format(value); shown != text() || isModified()) {
        setText(shown);
        setCursorPosition(0);
        if (hasFocus())
            selectAll();
    }
}

void CFloatEdit::CommitText()
{
    if (text() == Format(m_value))
        return ShowValue(m_value);
    double typed = 0;
    if (!text().trimmed().isEmpty() && !ParseDouble(text().toStdString(), typed)) {
        if (!IsAppClosing())
            QApplication::beep();
        selectAll();
        return;
    }
    const double value = std::clamp(typed, m_minimum, m_maximum);
    if (value != typed)
        QApplication::beep();
    const bool changed = Format(value) != Format(m_value);
    ShowValue(changed ? value : m_value);
    if (changed)
        emit valueEdited(value);
}

QSize CFloatEdit::sizeHint() const
{
    return {fontMetrics().horizontalAdvance(QStringLiteral("-000.00000 ")), QLineEdit::sizeHint().height()};
}

QSize CFloatEdit::minimumSizeHint() const
{
    return {fontMetrics().horizontalAdvance(QStringLiteral("-00.000 ")), QLineEdit::minimumSizeHint().height()};
}

void CFloatEdit::focusInEvent(QFocusEvent* event)
{
    QLineEdit::focusInEvent(event);
    // Later, since the click itself still places the caret.
    if (m_selectOnClick && event->reason() == Qt::MouseFocusReason)
        QTimer::singleShot(0, this, &QLineEdit::selectAll);
}

void CFloatEdit::focusOutEvent(QFocusEvent* event)
{
    if (event->reason() != Qt::PopupFocusReason) {
        CommitText();
        ShowValue(m_value); // rejected text must not stay behind as if it were the value
        setCursorPosition(0);
    }
    QLineEdit::focusOutEvent(event);
}

} // namespace zelto
