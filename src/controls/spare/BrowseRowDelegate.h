#pragma once

#include <QStyledItemDelegate>

namespace zelto {

/// Draws rows without text, of which the selected one ends in a square "..." box.
class BrowseRowDelegate : public QStyledItemDelegate {
    Q_OBJECT

public:
    using QStyledItemDelegate::QStyledItemDelegate;

    /// A line below each row.
    void ShowSeparators(bool show) { m_separators = show; }

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;

private:
    bool m_separators = false;
};

} // namespace zelto
