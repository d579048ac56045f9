/*
 * Tells typed text from text set by the program, using the document's modified flag and the last
 * text shown or committed.
 */
#include "controls/widgets/TextLinesEdit.h"

namespace zelto {

TextLinesEdit::TextLinesEdit(int lines, QWidget* parent) : QPlainTextEdit(parent), m_lines(lines)
{
    setTabChangesFocus(true);
}

void TextLinesEdit::ShowText(const QString& text)
{
    // Setting the same text again would throw away the typing, the cursor's place and the undo
    // history.
    if (text == m_shown)
        return;
    m_shown = text;
    setPlainText(text);
    document()->setModified(false);
}

void TextLinesEdit::CommitText()
{
    if (!document()->isModified())
        return;
    // The state is settled before the signal, so a receiver may call ShowText with the same text
    // without effect.
    document()->setModified(false);
    m_shown = toPlainText();
    emit textEdited(toPlainText());
}

QSize TextLinesEdit::sizeHint() const
{
    const int margins = 2 * (frameWidth() + static_cast<int>(document()->documentMargin()));
    return {minimumSizeHint().width(), m_lines * fontMetrics().lineSpacing() + margins};
}

void TextLinesEdit::focusOutEvent(QFocusEvent* event)
{
    // Opening the context menu isn't leaving the field.
    if (event->reason() != Qt::PopupFocusReason)
        CommitText();
    QPlainTextEdit::focusOutEvent(event);
}

} // namespace zelto
