/*
 * Adds a length limit in bytes and more closing keys to Qt's in-place editing. Qt makes the field
 * in createEditor, and its key presses then pass through eventFilter.
 */
#include "controls/widgets/CListItemEdit.h"

#include "controls/widgets/ByteLimit.h"

#include <QKeyEvent>
#include <QLineEdit>

#include <algorithm>

namespace zelto {

namespace {

constexpr std::size_t kMostBytes = 254; // what a scene file holds

bool EndsEditing(const QKeyEvent& event)
{
    constexpr int kKeys[] = {Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down, Qt::Key_PageUp, Qt::Key_PageDown};
    return event.modifiers() & Qt::ControlModifier && std::ranges::count(kKeys, event.key());
}

} // namespace

QWidget* CListItemEdit::createEditor(QWidget* parent, const QStyleOptionViewItem& option,
                                     const QModelIndex& index) const
{
    QWidget* editor = QStyledItemDelegate::createEditor(parent, option, index);
    // Qt picks the editor by the type of the value, so it needn't be a line edit.
    if (auto* field = qobject_cast<QLineEdit*>(editor))
        LimitBytes(*field, kMostBytes);
    return editor;
}

bool CListItemEdit::eventFilter(QObject* editor, QEvent* event)
{
    if (event->type() != QEvent::KeyPress || !EndsEditing(*static_cast<QKeyEvent*>(event)))
        return QStyledItemDelegate::eventFilter(editor, event);
    // The text is committed first, while the editor is still open. Answering true keeps the key
    // from the field, where Ctrl+Left would move the cursor by a word.
    emit commitData(static_cast<QWidget*>(editor));
    emit closeEditor(static_cast<QWidget*>(editor));
    return true;
}

} // namespace zelto
