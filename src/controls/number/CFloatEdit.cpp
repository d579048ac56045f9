#include "controls/number/CFloatEdit.h"

#include "controls/number/NumberText.h"
#include "controls/number/ShownNumber.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/QtText.h"

#include <QApplication>
#include <QFocusEvent>
#include <QRegularExpression>

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <utility>

namespace zelto {

CFloatEdit::CFloatEdit(QWidget* parent) : CFloatEdit(kNumberMarks, parent) {}

CFloatEdit::CFloatEdit(const QString& marks, QWidget* parent)
    : QLineEdit(parent), m_typing(new NumberText(*this, *this, marks)),
      m_minimum(std::numeric_limits<double>::lowest()), m_maximum(std::numeric_limits<double>::max())
{
    connect(this, &QLineEdit::editingFinished, this, &CFloatEdit::CommitText);
    connect(this, &QLineEdit::returnPressed, this, [this] {
        m_isEntered = true;
        selectAll();
    });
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

void CFloatEdit::SetSelectOnClick(bool on)
{
    m_typing->SetSelectOnClick(on);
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
    m_typing->Show(Format(value));
}

bool CFloatEdit::CommitText()
{
    const bool isEntered = std::exchange(m_isEntered, false);
    // Whoever only leaves the field may have typed a digit and erased it.
    const bool isTyped = text() != Format(m_value) || (m_isMean && isEntered && isModified());
    if (!isTyped) {
        ShowValue(m_value);
        return true;
    }
    double typed = 0;
    if (!ParseDouble(text().toStdString(), typed)) {
        const bool isEmpty = text().trimmed().isEmpty();
        if (isEmpty)
            ShowValue(m_value);
        m_typing->Refuse();
        selectAll();
        return !isEmpty;
    }
    m_typing->Accept();
    const double value = std::clamp(typed, m_minimum, m_maximum);
    if (value != typed)
        QApplication::beep();
    const bool changed = m_isMean || Format(value) != Format(m_value);
    ShowValue(changed ? value : m_value);
    if (changed)
        emit valueEdited(value);
    return true;
}

QSize CFloatEdit::sizeHint() const
{
    return {fontMetrics().horizontalAdvance(QStringLiteral("-000.00000 ")), QLineEdit::sizeHint().height()};
}

QSize CFloatEdit::minimumSizeHint() const
{
    return {fontMetrics().horizontalAdvance(QStringLiteral("-00.000 ")), QLineEdit::minimumSizeHint().height()};
}

void CFloatEdit::focusOutEvent(QFocusEvent* event)
{
    if (event->reason() != Qt::PopupFocusReason) {
        CommitText();
        ShowValue(m_value); // rejected text must not stay behind as if it were the value
        if (event->reason() != Qt::ActiveWindowFocusReason)
            setCursorPosition(0);
    }
    QLineEdit::focusOutEvent(event);
}

} // namespace zelto
