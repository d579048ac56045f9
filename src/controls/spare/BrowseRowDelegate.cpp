#include "controls/spare/BrowseRowDelegate.h"

#include <QPainter>
#include <qdrawutil.h>

namespace zelto {

void BrowseRowDelegate::paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex&) const
{
    constexpr QColor kSeparatorColor(192, 192, 192);
    const QRect row = option.rect;
    const bool selected = option.state & QStyle::State_Selected;
    painter->fillRect(row, selected ? option.palette.highlight() : option.palette.base());
    if (m_separators)
        painter->fillRect(row.left(), row.bottom(), row.width(), 1, kSeparatorColor);
    if (!selected)
        return;

    QRect box = row;
    box.setLeft(row.right() - row.height());
    painter->save();
    qDrawWinButton(painter, box, option.palette, false, &option.palette.button());
    painter->setPen(option.palette.color(QPalette::ButtonText));
    painter->drawText(box, Qt::AlignCenter, tr("..."));
    painter->restore();
}

} // namespace zelto
