/*
 * Offers a grid of colors in a popup, with optional text entries above and below it. The
 * constructor lays everything out once in m_items, and painting, hit testing and keys all work
 * with indices into that list. Mouse and keys move m_hot, and each change of it is announced by
 * hovered. The popup ends once, through Accept or by being hidden, then sends either accepted or
 * rejected and deletes itself, so it has to be created with new.
 */
#include "controls/color/ColourPickerPopup.h"

#include "controls/ToolTip.h"
#include "controls/color/Swatch.h"
#include "foundation/WindowPlacement.h"
#include "foundation/text/QtText.h"

#include <QColorDialog>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>
#include <QToolTip>

#include <algorithm>

namespace zelto {

namespace {

constexpr int kPopupMargin = 4;
constexpr int kCellInset = 3;

std::vector<NamedColor> BuiltInColors()
{
    return {{"Black", 0x000000},
            {"Brown", 0xA52A00},
            {"Dark Olive Green", 0x004040},
            {"Dark Green", 0x005500},
            {"Dark Teal", 0x00005E},
            {"Dark blue", 0x00008B},
            {"Indigo", 0x4B0082},
            {"Dark grey", 0x282828},
            {"Dark red", 0x8B0000},
            {"Orange", 0xFF6820},
            {"Dark yellow", 0x8B8B00},
            {"Green", 0x009300},
            {"Teal", 0x388E8E},
            {"Blue", 0x0000FF},
            {"Blue-grey", 0x7B7BC0},
            {"Grey - 40", 0x666666},
            {"Red", 0xFF0000},
            {"Light orange", 0xFFAD5B},
            {"Lime", 0x32CD32},
            {"Sea green", 0x3CB371},
            {"Aqua", 0x7FFFD4},
            {"Light blue", 0x7D9EC0},
            {"Violet", 0x800080},
            {"Grey - 50", 0x7F7F7F},
            {"Pink", 0xFFC0CB},
            {"Gold", 0xFFD700},
            {"Yellow", 0xFFFF00},
            {"Bright green", 0x00FF00},
            {"Turquoise", 0x40E0D0},
            {"Skyblue", 0xC0FFFF},
            {"Plum", 0x480048},
            {"Light grey", 0xC0C0C0},
            {"Rose", 0xFFE4E1},
            {"Tan", 0xD2B48C},
            {"Light yellow", 0xFFFFE0},
            {"Pale green ", 0x98FB98},
            {"Pale turquoise", 0xAFEEEE},
            {"Pale blue", 0x68838B},
            {"Lavender", 0xE6E6FA},
            {"White", 0xFFFFFF}};
}

int CellSize(int columns)
{
    return columns <= 5 ? 28 : columns <= 8 ? 24 : 20;
}

} // namespace

ColourPickerPopup::ColourPickerPopup(Color initial, ColorTable table, const QString& automaticText,
                                     const QString& customText, QWidget* owner)
    : QFrame(owner, Qt::Popup), m_initial(initial), m_columns(std::max(table.columns, 1))
{
    setFrameShape(StyledPanel);
    setMouseTracking(true);
    // Keeps Qt from passing the press that closes the popup on to the widget below, where a press
    // on the opening button would open it again.
    setAttribute(Qt::WA_NoMouseReplay);
    if (table.colors.empty())
        table.colors = BuiltInColors();
    const int count = static_cast<int>(table.colors.size());
    // No more columns than colors, so that the grid has no empty ones. Both numbers are at least 1
    // here, which the divisions below rely on.
    m_columns = std::min(m_columns, count);

    const int cell = CellSize(m_columns);
    const int textWidth =
        std::max(fontMetrics().horizontalAdvance(automaticText), fontMetrics().horizontalAdvance(customText));
    const QSize entry(std::max(m_columns * cell, textWidth + 4 * kPopupMargin),
                      fontMetrics().height() + 2 * kPopupMargin);
    int top = kPopupMargin;
    const auto addEntry = [&](Kind kind, Color color, const QString& text) {
        if (text.isEmpty())
            return;
        m_items.push_back({kind, color, text, QRect(QPoint(kPopupMargin, top), entry)});
        top += entry.height();
    };

    addEntry(Kind::Automatic, kNoColor, automaticText);
    // 1 after an automatic entry, otherwise 0.
    m_firstCell = static_cast<int>(m_items.size());
    m_lastCell = m_firstCell + count - 1;
    for (int i = 0; i < count; ++i) {
        // Cells fill row by row: with 8 columns of 24 pixels, cell 10 is in column 2 of row 1, at
        // x 52.
        const QRect area(kPopupMargin + i % m_columns * cell, top + i / m_columns * cell, cell, cell);
        m_items.push_back({Kind::Cell, table.colors[i].color, ToQString(table.colors[i].name), area});
    }
    top = m_items.back().area.bottom() + 1;
    addEntry(Kind::Custom, initial, customText);
    setFixedSize(entry.width() + 2 * kPopupMargin, top + kPopupMargin);

    // The custom entry carries the initial color as well but comes last, so it is marked only if
    // no earlier item has that color.
    if (const auto match = std::ranges::find(m_items, initial, &Item::color); match != m_items.end())
        m_marked = static_cast<int>(match - m_items.begin());
}

void ColourPickerPopup::Open()
{
    Open(parentWidget()->rect());
}

void ColourPickerPopup::Open(const QRect& part)
{
    const QRect owner(parentWidget()->mapToGlobal(part.topLeft()), part.size());
    const QRect room = parentWidget()->screen()->availableGeometry();
    // The popup would cover the rows from owner.bottom() + 1 to owner.bottom() + height(): below a
    // part that ends at 500, a height of 200 needs room down to 700. Otherwise it goes above. Only
    // the horizontal place is taken from the clamped rectangle, so that the popup doesn't cover
    // the part.
    const bool fitsBelow = owner.bottom() + height() <= room.bottom();
    move(ClampWindowToScreen(room, {owner.topLeft(), size()}).left(),
         fitsBelow ? owner.bottom() + 1 : owner.top() - height());
    show();
}

std::optional<int> ColourPickerPopup::ItemAt(QPoint point) const
{
    const auto item = std::ranges::find_if(m_items, [&](const Item& each) { return each.area.contains(point); });
    return item == m_items.end() ? std::nullopt : std::optional<int>(item - m_items.begin());
}

int ColourPickerPopup::Neighbour(int key) const
{
    const int count = static_cast<int>(m_items.size());
    const bool forward = key == Qt::Key_Down || key == Qt::Key_Right;
    // Without a hot item, going forward starts at the first cell and going back at the item before
    // it, which wraps round to the last item if there is no automatic entry.
    if (!m_hot)
        return forward ? m_firstCell : (m_firstCell + count - 1) % count;
    int next = *m_hot + (forward ? 1 : -1);
    // A step down past the grid stops at the item after it, and a step up at the one before. With
    // 40 cells in 8 columns and only a custom entry, down from 35 gives 40, the custom entry, and
    // up from 3 gives -1, which wraps round to 40 as well.
    if (m_items[*m_hot].kind == Kind::Cell && key == Qt::Key_Down)
        next = std::min(*m_hot + m_columns, m_lastCell + 1);
    else if (m_items[*m_hot].kind == Kind::Cell && key == Qt::Key_Up)
        next = std::max(*m_hot - m_columns, m_firstCell - 1);
    return (next + count) % count;
}

void ColourPickerPopup::SetHot(int item)
{
    // Mouse moves within one item stop here, so hovered is sent only on a change.
    if (std::exchange(m_hot, item) == item)
        return;
    update();
    emit hovered(m_items[item].color);
}

void ColourPickerPopup::Accept()
{
    // Must be set before hide(), whose hideEvent would otherwise send rejected as well.
    m_ending = true;
    hide();
    // With nothing hot, the initial color is accepted. For the custom entry the dialog decides,
    // and cancelling it gives an invalid color, which ends in rejected.
    std::optional<Color> color = m_hot ? m_items[*m_hot].color : m_initial;
    if (m_hot && m_items[*m_hot].kind == Kind::Custom) {
        const QColor custom = QColorDialog::getColor(QColor(m_initial), parentWidget());
        color = custom.isValid() ? std::optional(MakeRGB(custom.red(), custom.green(), custom.blue())) : std::nullopt;
    }
    if (color)
        emit accepted(*color);
    else
        emit rejected();
    // Deferred, because this runs inside the popup's own mouse and key handlers.
    deleteLater();
}

void ColourPickerPopup::hideEvent(QHideEvent*)
{
    if (std::exchange(m_ending, true))
        return;
    emit rejected();
    deleteLater();
}

bool ColourPickerPopup::event(QEvent* event)
{
    if (event->type() != QEvent::ToolTip)
        return QFrame::event(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    // Only cells need a tip, as the other entries show their text. With the cell's area passed
    // along, the tip goes away when the pointer leaves that cell.
    if (const auto item = ItemAt(help->pos()); item && m_items[*item].kind == Kind::Cell)
        QToolTip::showText(help->globalPos(), ToolTipOf(m_items[*item].text), this, m_items[*item].area);
    return true;
}

void ColourPickerPopup::paintEvent(QPaintEvent* event)
{
    QFrame::paintEvent(event);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QColor accent = palette().color(QPalette::Active, QPalette::Highlight);
    for (int i = 0; const Item& item : m_items) {
        const bool hot = m_hot == i;
        // Also advances i, so `hot` has to be worked out before it.
        const bool marked = m_marked == i++;
        if (hot || marked) {
            painter.setPen(QPen(accent, 1.5));
            painter.setBrush(hot ? QBrush(accent) : Qt::NoBrush);
            painter.drawRoundedRect(item.area.adjusted(1, 1, -1, -1), 3, 3);
        }
        if (item.kind == Kind::Cell) {
            PaintSwatch(painter, item.area.adjusted(kCellInset, kCellInset, -kCellInset, -kCellInset),
                        QColor(item.color), palette());
        } else {
            painter.setPen(palette().color(hot ? QPalette::HighlightedText : QPalette::WindowText));
            painter.drawText(item.area, Qt::AlignCenter, item.text);
        }
    }
}

void ColourPickerPopup::mouseMoveEvent(QMouseEvent* event)
{
    // Over the margin the last hot item stays hot.
    if (const auto item = ItemAt(event->pos()))
        SetHot(*item);
}

void ColourPickerPopup::mouseReleaseEvent(QMouseEvent* event)
{
    // The release that belongs to the opening double click is used up here and clears the flag, so
    // the next one counts.
    if (event->button() != Qt::LeftButton || std::exchange(m_openedByDoubleClick, false))
        return;
    // Brings m_hot up to date first, since Accept takes its item from there.
    mouseMoveEvent(event);
    if (rect().contains(event->pos()))
        Accept();
    else
        hide();
}

void ColourPickerPopup::mouseDoubleClickEvent(QMouseEvent* event)
{
    // Its first click opened the popup, and the second does not close it again.
    m_openedByDoubleClick = !rect().contains(event->pos());
}

void ColourPickerPopup::keyPressEvent(QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_Up:
    case Qt::Key_Down: SetHot(Neighbour(event->key())); break;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space: Accept(); break;
    // Hiding is enough, as hideEvent sends rejected and deletes the popup.
    case Qt::Key_Escape: hide(); break;
    default: QFrame::keyPressEvent(event);
    }
}

} // namespace zelto
