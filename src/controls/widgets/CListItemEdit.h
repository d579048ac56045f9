#pragma once

#include <QStyledItemDelegate>

namespace zelto {

/// Renames an item of a list in place, in a field that grows with its text. Enter, Tab and leaving the field take the
/// text, and so do the arrow and page keys with Ctrl; Escape keeps the old one.
class CListItemEdit : public QStyledItemDelegate {
    Q_OBJECT

public:
    using QStyledItemDelegate::QStyledItemDelegate;

    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem& option, const QModelIndex& index) const override;

protected:
    bool eventFilter(QObject* editor, QEvent* event) override;
};

} // namespace zelto
