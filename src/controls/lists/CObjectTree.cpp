/*
 * Draws list items whose text and picture come from callbacks, keyed by the number stored with the
 * row. The delegate lays the text out anew for measuring and for painting, so both work from the
 * same rules and no layout is kept. `LayOutLine` splits a line at its control characters into
 * pieces and lets the layout's height grow.
 */
#include "controls/lists/CObjectTree.h"

#include "controls/CTBitmap.h"
#include "controls/Icons.h"

#include <QPainter>
#include <QStyledItemDelegate>

namespace zelto {

namespace {

constexpr int kItemRole = Qt::UserRole;
constexpr int kMostTabStops = 5;
constexpr int kDefaultTabWidth = 16;
constexpr int kTextMargin = 12;
constexpr int kLineGap = 4;
constexpr QPoint kPicturePlace(6, 4);
constexpr int kPictureColumnMargin = 18;
constexpr QColor kSeparatorColor(96, 96, 96, 110);

/// A run of text in one font, placed relative to the item's text area.
struct Piece {
    QString text;
    QFont font;
    QRect rect;
};

struct TextLayout {
    std::vector<Piece> pieces;
    int height = 0;
};

// The first stop beyond the offset, or else a multiple of the default width: with stops 40 and
// 100, offset 40 gives 100, and offset 100 gives (100 / 16 + 1) * 16 = 112.
int NextTabStop(const QList<int>& stops, int offset)
{
    const auto stop = std::ranges::upper_bound(stops, offset);
    return stop != stops.end() ? *stop : (offset / kDefaultTabWidth + 1) * kDefaultTabWidth;
}

// Appends one line below what the layout holds. `font` applies until a control character switches
// to `normal`.
void LayOutLine(TextLayout& layout, const QString& line, QFont font, const QFont& normal, const QList<int>& stops,
                int width)
{
    const int top = layout.height;
    int x = 0;
    bool flushRight = false;
    QString text;
    const auto endPiece = [&] {
        // The room has no height of its own: the measured rectangle grows downwards with the
        // wrapped text. At least one pixel of width remains when a tab stop lies beyond the edge.
        const QRect room(x, top, std::max(width - x, 1), 0);
        const QRect rect = QFontMetrics(font).boundingRect(room, Qt::TextWordWrap, text);
        layout.pieces.push_back({std::exchange(text, {}), font, rect});
        if (flushRight)
            layout.pieces.back().rect.moveRight(width - 1);
        layout.height = std::max(layout.height, top + rect.height());
        x += rect.width();
    };
    for (const QChar character : line) {
        if (character == u'\t') {
            endPiece();
            x = NextTabStop(stops, x);
        } else if (character == CObjectTree::kFlushRight || character == CObjectTree::kNormalFont) {
            // The text so far ends first, in its old font and place; only what follows changes.
            endPiece();
            font = normal;
            flushRight |= character == CObjectTree::kFlushRight;
        } else {
            text += character;
        }
    }
    // Adds a piece even for an empty line, by which `LayOutText` knows that the heading is past.
    endPiece();
}

} // namespace

class CObjectTree::Delegate : public QStyledItemDelegate {
public:
    explicit Delegate(CObjectTree& list) : QStyledItemDelegate(&list), m_list(list) {}

    QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex& index) const override
    {
        // Text 40 high beside a picture 32 high gives 40 + 2 * 4 + 1 = 49; the one extra pixel
        // holds the separator.
        return {0, std::max(LayOutText(index).height, m_list.m_pictureSize.height()) + 2 * kPicturePlace.y() + 1};
    }

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        const QRect item = option.rect;
        const int column = HasPictures() ? m_list.m_pictureSize.width() + kPictureColumnMargin : 0;
        const bool selected = option.state & QStyle::State_Selected;
        painter->save();
        if (selected)
            painter->fillRect(item.adjusted(column, 0, 0, 0), option.palette.highlight());
        if (HasPictures())
            DrawPicture(*painter, {item.topLeft() + kPicturePlace, m_list.m_pictureSize}, index);
        if (m_list.m_separators) {
            painter->fillRect(item.left(), item.bottom(), item.width(), 1, kSeparatorColor);
            painter->fillRect(item.left() + column - 1, item.top(), 1, item.height() - 1, kSeparatorColor);
        }

        const TextLayout text = LayOutText(index);
        // Centres the text above the separator: in a row of 49, text of 40 starts at (49 - 1 - 40)
        // / 2 = 4.
        painter->translate(item.left() + GetTextLeft(), item.top() + (item.height() - 1 - text.height) / 2);
        painter->setPen(option.palette.color(selected ? QPalette::HighlightedText : QPalette::Text));
        for (const Piece& piece : text.pieces) {
            painter->setFont(piece.font);
            // The extra pixel keeps a text that just fits from wrapping.
            painter->drawText(piece.rect.adjusted(0, 0, 1, 0), Qt::TextWordWrap | Qt::TextDontClip, piece.text);
        }
        painter->restore();
    }

private:
    bool HasPictures() const { return !m_list.m_pictureSize.isEmpty(); }
    int GetTextLeft() const { return HasPictures() ? m_list.m_pictureSize.width() + 2 * kTextMargin : kTextMargin; }

    TextLayout LayOutText(const QModelIndex& index) const
    {
        const QFont& normal = m_list.font();
        QFont heading = normal;
        heading.setBold(true);
        heading.setUnderline(true);
        const int width = m_list.viewport()->width() - GetTextLeft() - kTextMargin;

        TextLayout layout;
        for (const QString& line : m_list.m_text ? m_list.m_text(index.data(kItemRole).toInt()) : QStringList()) {
            const bool first = layout.pieces.empty();
            layout.height += first ? 0 : kLineGap;
            LayOutLine(layout, line, first ? heading : normal, normal, m_list.m_tabStops, width);
        }
        return layout;
    }

    void DrawPicture(QPainter& painter, const QRect& place, const QModelIndex& index) const
    {
        const int item = index.data(kItemRole).toInt();
        if (!m_list.m_bitmap) {
            const QIcon icon = m_list.m_icon ? m_list.m_icon(item) : QIcon();
            (icon.isNull() ? Icon("zelto") : icon).paint(&painter, place);
            return;
        }
        const qreal ratio = m_list.devicePixelRatio();
        // Made in device pixels: at a ratio of 1.5 a picture 32 wide gets 48. The scaling below
        // lets the callback still draw in units of the 32.
        CTBitmap bitmap({{}, place.size() * ratio});
        if (!bitmap.GetPixelBitmap())
            return;
        bitmap.GetMemoryDC()->scale(ratio, ratio);
        m_list.m_bitmap(item, bitmap);
        painter.drawImage(place, bitmap.GetImage());
    }

    CObjectTree& m_list;
};

CObjectTree::CObjectTree(QWidget* parent) : QListWidget(parent)
{
    // The delegate is a child of the list, which deletes it; setting it doesn't pass on ownership.
    setItemDelegate(new Delegate(*this));
    // Resizing lays the items out anew, because their height depends on where the text wraps.
    setResizeMode(Adjust);
    setWordWrap(true);
    setVerticalScrollMode(ScrollPerPixel);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void CObjectTree::SetTabStops(const QList<int>& stops)
{
    m_tabStops = stops.mid(0, kMostTabStops);
}

// Set the text callback before: the row's own text is taken here once, unlike the painted one.
void CObjectTree::AddItem(int item)
{
    // The row's own text is for finding it by typing, and for screen readers.
    QString text = m_text ? m_text(item).join(u'\n') : QString();
    auto* row = new QListWidgetItem(text.replace(kFlushRight, u' ').remove(kNormalFont));
    row->setData(kItemRole, item);
    addItem(row);
}

} // namespace zelto
