#include "controls/number/CNumericEdit.h"

#include "controls/number/NumberText.h"
#include "controls/number/ShownNumber.h"
#include "controls/user/ApplicationCursors.h"
#include "foundation/text/Numbers.h"

#include <QApplication>
#include <QLineEdit>
#include <QMouseEvent>
#include <QScreen>
#include <QStyleOptionSpinBox>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr double kDefaultPageInRanges = 1.5;
constexpr double kRoundingNoise = 1e-6; // of a step

} // namespace

CNumericEdit::CNumericEdit(Range range, QWidget* parent)
    : WheelPassing(parent), m_typing(new NumberText(*lineEdit(), *this)), m_range(range)
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    connect(this, &QAbstractSpinBox::editingFinished, this, &CNumericEdit::CommitText);
    ShowValue(range.IsBounded() ? std::clamp(0.0, range.minimum, std::max(range.minimum, range.maximum)) : 0);
}

void CNumericEdit::SetRange(Range range)
{
    if (range == m_range)
        return;
    m_range = range;
    ShowValue(m_value);
}

void CNumericEdit::SetSelectOnClick(bool on)
{
    m_typing->SetSelectOnClick(on);
}

double CNumericEdit::GetResolution() const
{
    return std::pow(10.0, -m_range.decimals);
}

void CNumericEdit::SetValue(double value)
{
    if (m_range.IsBounded()) {
        const double inside = std::max(m_range.minimum, std::min(value, m_range.maximum));
        // A whole last digit outside must widen, although the difference may round to a little less.
        if (m_range.clamp || (!m_range.soft && std::abs(value - inside) < GetResolution() * (1 - 1e-9)))
            value = inside;
        Widen(value);
    }
    if (value != m_value || !lineEdit()->isModified())
        ShowValue(value);
}

void CNumericEdit::Widen(double value)
{
    m_range.minimum = std::min(m_range.minimum, value);
    m_range.maximum = std::max(m_range.maximum, value);
}

void CNumericEdit::EnterValue(double value)
{
    if (m_range.IsBounded())
        value = std::max(m_range.minimum, std::min(value, m_range.maximum));
    const bool changed = value != m_value;
    m_typing->Accept();
    ShowValue(value);
    if (changed)
        emit valueEdited(value);
}

bool CNumericEdit::CommitText()
{
    if (text() == m_shownText) {
        ShowValue(m_value);
        return true;
    }
    double value = m_value;
    const bool isNumber = ParseDouble(text().toStdString(), value);
    if (isNumber && m_range.soft && m_range.IsBounded())
        Widen(value);
    EnterValue(value);
    if (!isNumber)
        m_typing->Refuse();
    return isNumber;
}

void CNumericEdit::EnterStepped(double value)
{
    // Steps up and as many down must lead back to exactly 0 or 1, which the export leaves out.
    const double digits = std::pow(10.0, m_range.decimals);
    const double even = std::round(value * digits) / digits;
    EnterValue(std::abs(value - even) * digits < kRoundingNoise ? even + 0.0 : value);
}

void CNumericEdit::ShowValue(double value)
{
    m_value = value;
    m_shownText = ShownNumber(value, m_range.decimals);
    m_typing->Show(m_shownText);
    update();
    emit valueShown();
}

void CNumericEdit::BeginLiveChange()
{
    if (m_live)
        return;
    setFocus(Qt::OtherFocusReason);
    CommitText();
    m_live = true;
    emit dragStarted();
}

void CNumericEdit::EndLiveChange()
{
    if (std::exchange(m_live, false))
        emit dragFinished();
}

void CNumericEdit::stepBy(int steps)
{
    CommitText();
    EnterStepped(m_value + steps * GetResolution());
}

QAbstractSpinBox::StepEnabled CNumericEdit::stepEnabled() const
{
    // At a limit, too, an arrow is where a drag starts.
    return StepUpEnabled | StepDownEnabled;
}

QSize CNumericEdit::SizeFor(const QString& sample) const
{
    ensurePolished();
    QStyleOptionSpinBox option;
    initStyleOption(&option);
    const QSize content(fontMetrics().horizontalAdvance(sample + u' ') + 2, lineEdit()->sizeHint().height());
    return style()->sizeFromContents(QStyle::CT_SpinBox, &option, content, this);
}

QSize CNumericEdit::sizeHint() const
{
    return SizeFor(QStringLiteral("-000.000"));
}

QSize CNumericEdit::minimumSizeHint() const
{
    return SizeFor(QStringLiteral("00.") + QString(m_range.decimals, u'0'));
}

void CNumericEdit::initStyleOption(QStyleOptionSpinBox* option) const
{
    QAbstractSpinBox::initStyleOption(option);
    if (m_spin) {
        option->state |= QStyle::State_Sunken;
        option->activeSubControls = m_spin->GetDirection() > 0 ? QStyle::SC_SpinBoxUp : QStyle::SC_SpinBoxDown;
    }
}

bool CNumericEdit::event(QEvent* event)
{
    // No button release will come after these; the focus goes when a dialog opens in mid-drag.
    if (event->type() == QEvent::Hide || event->type() == QEvent::FocusOut ||
        (event->type() == QEvent::EnabledChange && !isEnabled()))
        ReleaseSpin();
    return QAbstractSpinBox::event(event);
}

void CNumericEdit::focusInEvent(QFocusEvent* event)
{
    QAbstractSpinBox::focusInEvent(event);
    if (event->reason() == Qt::ShortcutFocusReason)
        selectAll();
}

void CNumericEdit::mousePressEvent(QMouseEvent* event)
{
    QStyleOptionSpinBox option;
    initStyleOption(&option);
    const auto part = style()->hitTestComplexControl(QStyle::CC_SpinBox, &option, event->pos(), this);
    const bool onArrow = part == QStyle::SC_SpinBoxUp || part == QStyle::SC_SpinBoxDown;
    if (event->button() != Qt::LeftButton || !onArrow || m_spin)
        return;

    BeginLiveChange();
    const double page = m_range.page != 0 ? m_range.page : kDefaultPageInRanges * (m_range.maximum - m_range.minimum);
    m_spin.emplace(part == QStyle::SC_SpinBoxUp ? 1 : -1, event->pos().y(),
                   CSpin::Scale{GetResolution(), page, screen()->availableGeometry().height()});
    StepSpin(event->modifiers());
}

void CNumericEdit::StepSpin(Qt::KeyboardModifiers modifiers)
{
    const double value = m_spin->Step(m_value, modifiers);
    m_repeat.start(m_spin->GetDelay(), this);
    EnterStepped(value);
}

void CNumericEdit::timerEvent(QTimerEvent* event)
{
    if (event->timerId() == m_repeat.timerId())
        StepSpin(QGuiApplication::queryKeyboardModifiers());
    else
        QAbstractSpinBox::timerEvent(event);
}

void CNumericEdit::mouseMoveEvent(QMouseEvent* event)
{
    if (!m_spin)
        return;
    if (const auto value = m_spin->Drag(m_value, event->pos().y(), event->modifiers())) {
        m_repeat.stop();
        setCursor(ApplicationCursors::Get(CursorKind::SpinDrag));
        EnterStepped(*value);
    }
}

void CNumericEdit::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        ReleaseSpin();
}

void CNumericEdit::ReleaseSpin()
{
    m_repeat.stop();
    m_spin.reset();
    unsetCursor();
    update();
    EndLiveChange();
}

} // namespace zelto
