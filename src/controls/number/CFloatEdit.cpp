#include "controls/number/CFloatEdit.h"

#include "foundation/Numbers.h"

#include <QApplication>
#include <QFocusEvent>
#include <QRegularExpression>
#include <QTimer>

#include <fmt/format.h>

#include <algorithm>
#include <limits>

namespace zelto {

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
    const QString text = QString::fromStdString(fmt::format(fmt::runtime(m_format), value))
                             .trimmed()
                             .replace(kTrailingZeros, QStringLiteral("\\1"));
    return text == u"-0.0" ? text.mid(1) : text;
}

void CFloatEdit::SetValue(double value)
{
    m_value = value;
    if (const QString shown = Format(value); shown != text()) {
        setText(shown);
        setCursorPosition(0);
        if (hasFocus())
            selectAll();
    }
}

void CFloatEdit::CommitText()
{
    if (text() == Format(m_value))
        return;
    double typed = 0;
    if (!text().trimmed().isEmpty() && !ParseDouble(text().toStdString(), typed)) {
        QApplication::beep();
        selectAll();
        return;
    }
    const double value = std::clamp(typed, m_minimum, m_maximum);
    if (value != typed)
        QApplication::beep();
    const bool changed = Format(value) != Format(m_value);
    SetValue(changed ? value : m_value);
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
    QLineEdit::focusOutEvent(event);
    if (event->reason() == Qt::PopupFocusReason)
        return;
    // Rejected text must not stay behind as if it were the value.
    CommitText();
    SetValue(m_value);
    setCursorPosition(0);
}

} // namespace zelto
