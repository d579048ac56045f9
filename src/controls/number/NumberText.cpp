#include "controls/number/NumberText.h"

#include "foundation/AppClosing.h"

#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QMouseEvent>
#include <QRegularExpressionValidator>

#include <utility>

namespace zelto {

NumberText::NumberText(QLineEdit& field, QWidget& editor, const QString& marks) : QObject(&field), m_field(field)
{
    // Blanks around the number come with pasted text.
    const QRegularExpression pattern(QStringLiteral("\\s*[0-9%1]*\\s*").arg(QRegularExpression::escape(marks)));
    field.setValidator(new QRegularExpressionValidator(pattern, &field));
    connect(&field, &QLineEdit::inputRejected, &QApplication::beep);
    field.installEventFilter(this);
    if (&editor != &field)
        editor.installEventFilter(this);
}

void NumberText::Show(const QString& text)
{
    const bool isNew = m_field.text() != text;
    if (!isNew && !m_field.isModified())
        return;
    const int start = m_field.selectionStart(), length = m_field.selectionLength();
    // Setting the text also ends the field's own undo, which leaves that key to the scene.
    m_field.setText(text);
    m_field.setCursorPosition(0);
    if (!isNew && length > 0 && m_selectedByUser)
        m_field.setSelection(start, length);
    else if (m_field.hasFocus())
        m_field.selectAll();
}

bool NumberText::IsSelectedByUser() const
{
    return m_selectedByUser && m_field.hasSelectedText();
}

void NumberText::Refuse()
{
    if (!IsAppClosing())
        QApplication::beep();
    m_refused = true;
    connect(qApp, &QApplication::focusChanged, this, &NumberText::OnFocusChanged, Qt::UniqueConnection);
}

bool NumberText::TakeRefusal()
{
    if (!std::exchange(m_refused, false) || !m_field.isVisible() || !m_field.isEnabled())
        return false;
    m_field.setFocus();
    m_field.selectAll();
    return true;
}

bool NumberText::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::FocusIn: OnFocusIn(static_cast<QFocusEvent*>(event)->reason()); return false;
    case QEvent::KeyPress: OnKey(static_cast<QKeyEvent&>(*event)); return false;
    case QEvent::MouseButtonRelease: m_selectingPress.reset(); return false;
    case QEvent::MouseMove: return OnMove(static_cast<QMouseEvent&>(*event));
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
        if (watched == &m_field)
            return OnPress(static_cast<QMouseEvent&>(*event));
        m_gotKeyboardByMouse = m_selectedByUser = false; // a click on an arrow
        return false;
    default: return false;
    }
}

void NumberText::OnFocusIn(Qt::FocusReason reason)
{
    m_gotKeyboardByMouse = reason == Qt::MouseFocusReason;
    const bool windowIsBack = reason == Qt::ActiveWindowFocusReason;
    if (reason == Qt::PopupFocusReason || (windowIsBack && IsSelectedByUser()))
        return;
    m_selectedByUser = false;
    if (windowIsBack)
        m_field.selectAll(); // as after Enter, or Delete would take one digit
    else
        m_refused = false;
}

void NumberText::OnFocusChanged(const QWidget* left, const QWidget* entered)
{
    const bool leftField = left == &m_field || left == m_field.focusProxy();
    m_refused &= leftField && entered;
}

void NumberText::OnKey(const QKeyEvent& key)
{
    const bool moves = key.key() == Qt::Key_Left || key.key() == Qt::Key_Right || key.key() == Qt::Key_Home ||
                       key.key() == Qt::Key_End;
    if (key.matches(QKeySequence::SelectAll) || (moves && key.modifiers() & Qt::ShiftModifier))
        m_selectedByUser = true;
    else if (!key.text().isEmpty() && !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier)))
        m_selectedByUser = m_refused = false;
}

bool NumberText::OnPress(const QMouseEvent& press)
{
    const bool firstClick = std::exchange(m_gotKeyboardByMouse, false);
    if (press.button() != Qt::LeftButton)
        return false;
    m_selectedByUser = true;
    if (press.type() == QEvent::MouseButtonDblClick)
        m_doubleClickTime = press.timestamp();
    // A third click belongs to the double click before it.
    const bool isDouble =
        m_doubleClickTime != 0 && press.timestamp() - m_doubleClickTime < quint64(QApplication::doubleClickInterval());
    if (!isDouble && !(firstClick && m_selectOnClick))
        return false;
    m_field.selectAll();
    m_selectingPress = press.pos();
    return true;
}

bool NumberText::OnMove(const QMouseEvent& move)
{
    if (!m_selectingPress)
        return false;
    if ((move.pos() - *m_selectingPress).manhattanLength() < QApplication::startDragDistance())
        return true; // The hand that clicks is never quite still.
    m_field.setCursorPosition(m_field.cursorPositionAt(*m_selectingPress));
    m_selectingPress.reset();
    return false;
}

} // namespace zelto
