/*
 * Draws a color map as gradients, a ruler, markers and swatches, and lets the user edit it with
 * the mouse. The layout functions all build on GetInside, and painting and hit testing share them,
 * so a click lands on what is drawn there. A press on an inner marker sets m_dragged, moves write
 * straight into the map, and a release or hiding ends the drag. PickEntryPair starts a separate
 * mode, in which presses go to Pick and an event filter on the application watches for whatever
 * ends it. The map is used through a bare pointer, so it must stay alive while it is set.
 */
#include "controls/color/CCtrlColormap.h"

#include "controls/CTBitmap.h"
#include "controls/color/Swatch.h"
#include "controls/user/ApplicationCursors.h"
#include "imaging/CIndexedBitmap.h"
#include "imaging/color/ColorMap.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPainter>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr int kMargin = 2;
constexpr int kSwatchGap = 4;
constexpr int kMinSwatchHeight = 18;
constexpr int kRulerHeight = 4;
constexpr int kMarkerReach = 5;
constexpr QSize kSmallestSize(200, 120);

/// Also for what is no number.
double Unit(double value)
{
    // NaN fails this comparison and so gives 0, where it could slip through a plain clamp.
    return value > 0 ? std::min(value, 1.0) : 0;
}

/// The bands are lightened, so that small amounts show.
QColor GreyOf(double amount)
{
    constexpr double kGamma = 1.4;
    // The sign is dropped, so -0.1 looks like 0.1. That amount becomes 25 of 255, and the gamma
    // lifts it to level 49.
    const int level = int(255 * std::pow(int(255 * Unit(std::abs(amount))) / 255.0, 1 / kGamma) + 0.5);
    return {level, level, level};
}

/// The colors of `count` columns. The outer entries reach to the ends, as in the render.
std::vector<RgbftColor> SampleColumns(const std::vector<ColorMapEntry>& entries, int count)
{
    std::vector<RgbftColor> colors;
    size_t right = 0;
    for (int column = 0; column < count && !entries.empty(); ++column) {
        const double position = double(column) / std::max(count - 1, 1);
        // Positions only grow from column to column, so `right` never has to go back and one pass
        // over the entries is enough.
        while (right < entries.size() && Unit(entries[right].GetPosition()) < position)
            ++right;
        const ColorMapEntry& from = entries[std::max<size_t>(right, 1) - 1];
        const ColorMapEntry& to = entries[std::min(right, entries.size() - 1)];
        const double start = Unit(from.GetPosition()), way = Unit(to.GetPosition()) - start;
        // With entries at 0.25 and 0.75, position 0.5 mixes them half and half. Before the first
        // entry and past the last, `from` and `to` are the same entry, so `way` is 0 and its color
        // is used unmixed.
        colors.push_back(MixColors(from.GetColor(), to.GetColor(), way > 0 ? (position - start) / way : 0));
    }
    return colors;
}

} // namespace

CCtrlColormap::CCtrlColormap(QWidget* parent) : QWidget(parent)
{
    // A field gives up what was typed into it before another entry becomes current.
    setFocusPolicy(Qt::ClickFocus);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

// Entries

void CCtrlColormap::SetColorMap(ColorMap* map)
{
    m_map = map;
    // An empty optional compares less than any index, so this ends the picking only if a first
    // entry was picked and no longer exists. A null map counts 0 entries and so ends it too.
    if (m_firstPick >= GetEntryCount())
        EndPick();
    if (map)
        SetCurrentEntry(m_current);
}

int CCtrlColormap::GetEntryCount() const
{
    return m_map ? m_map->GetCount() : 0;
}

ColorMapEntry& CCtrlColormap::GetEntry(int index) const
{
    // Needs a map. An index out of range makes at() throw std::out_of_range.
    return m_map->entries.at(index);
}

double CCtrlColormap::GetEntryPosition(int index) const
{
    return GetEntry(index).GetPosition();
}

std::optional<CCtrlColormap::Neighbours> CCtrlColormap::GetNeighbourPositions(int index) const
{
    // An index out of range gives nothing too. Dragging and painting use this result as the test
    // for a marker that can be moved.
    if (index <= 0 || index >= GetEntryCount() - 1)
        return std::nullopt;
    return Neighbours{GetEntryPosition(index - 1), GetEntryPosition(index + 1)};
}

void CCtrlColormap::SetCurrentEntry(int index)
{
    // Without entries the upper limit is -1, so the max has to come last to leave 0. std::clamp
    // doesn't allow limits in that order.
    m_current = std::max(0, std::min(index, GetEntryCount() - 1));
    update();
}

std::optional<int> CCtrlColormap::FindPlace(double position) const
{
    // With entries at 0, 0.4 and 1, position 0.7 gives index 2, while 0.4 itself gives nothing.
    for (int index = 1; index < GetEntryCount() && GetEntryCount() < kMaxEntries; ++index)
        if (GetEntryPosition(index - 1) < position && position < GetEntryPosition(index))
            return index;
    return std::nullopt;
}

std::optional<int> CCtrlColormap::AddEntry(double position, const RgbftColor& color)
{
    const std::optional<int> index = FindPlace(position);
    // FindPlace gives nothing without a map, so m_map is set here. The entries from this index on
    // move up by one, but m_current keeps its number, and references from GetEntry may no longer
    // be valid.
    if (index)
        m_map->entries.emplace(m_map->entries.begin() + *index, color, position);
    update();
    return index;
}

bool CCtrlColormap::DeleteEntry(int index)
{
    if (GetEntryCount() <= kMinEntries || index < 0 || index >= GetEntryCount())
        return false;
    m_map->entries.erase(m_map->entries.begin() + index);
    // Brings m_current back into range if the last entry was current: of 5 entries, index 4
    // becomes 3. It also repaints.
    SetCurrentEntry(m_current);
    return true;
}

// Layout

QSize CCtrlColormap::sizeHint() const
{
    return kSmallestSize;
}

QSize CCtrlColormap::minimumSizeHint() const
{
    return kSmallestSize;
}

QRect CCtrlColormap::GetInside() const
{
    // The outer markers need room for their heads.
    return rect().adjusted(kMarkerReach, kMargin, -kMarkerReach, -kMargin);
}

QRect CCtrlColormap::GetRampRect() const
{
    const QRect inside = GetInside();
    return {inside.topLeft(), QSize(inside.width(), 6 * inside.height() / 20)};
}

QRect CCtrlColormap::GetBandRect(int band) const
{
    const QRect ramp = GetRampRect();
    const int height = 2 * GetInside().height() / 20;
    // One row stays free between the areas, and their outlines share it. In a widget 120 high the
    // inside has 116 rows: the ramp covers y 2 to 35, and the bands, 11 high each, start at 37 and
    // 49.
    return {ramp.left(), ramp.bottom() + 2 + band * (height + 1), ramp.width(), height};
}

int CCtrlColormap::GetSwatchHeight() const
{
    return std::max(kMinSwatchHeight, 3 * GetInside().height() / 20);
}

int CCtrlColormap::GetMarkerX(int index) const
{
    const QRect ramp = GetRampRect();
    // Position 1 would land one pixel past the ramp, so it is held at the right edge.
    return std::min(ramp.left() + int(ramp.width() * Unit(GetEntryPosition(index))), ramp.right());
}

QRect CCtrlColormap::GetMarkerRect(int index) const
{
    return {QPoint(GetMarkerX(index) - kMarkerReach, GetBandRect(1).bottom() + 1 + kRulerHeight),
            QPoint(GetMarkerX(index) + kMarkerReach, GetInside().bottom() - GetSwatchHeight() - 1)};
}

QRect CCtrlColormap::GetSwatchRect(int index) const
{
    const QRect inside = GetInside();
    const int count = GetEntryCount();
    // Divides by the count, so there must be at least one entry. The width is shared out with one
    // extra gap, which lets the last swatch end flush with the inside: 190 pixels and 4 entries
    // give edges at 0, 48, 97 and 145, and widths of 44, 45, 44 and 45. With many entries the gap
    // shrinks, and a swatch keeps at least 1 pixel.
    const int gap = std::min(kSwatchGap, inside.width() / count / 2);
    const auto edge = [&](int n) { return inside.left() + n * (inside.width() + gap) / count; };
    return {edge(index), inside.bottom() + 1 - GetSwatchHeight(), std::max(edge(index + 1) - edge(index) - gap, 1),
            GetSwatchHeight()};
}

std::optional<int> CCtrlColormap::SwatchAt(QPoint point) const
{
    for (int index = 0; index < GetEntryCount(); ++index)
        if (GetSwatchRect(index).contains(point))
            return index;
    return std::nullopt;
}

std::optional<int> CCtrlColormap::MarkerAt(QPoint point) const
{
    // Of markers that overlap, the one further right; of those in one place, the current one.
    std::optional<int> hit;
    // The first and last entries are left out, as their markers stay where they are.
    for (int index = 1; index < GetEntryCount() - 1; ++index) {
        if (GetMarkerRect(index).contains(point) && (!hit || GetMarkerX(index) > GetMarkerX(*hit) ||
                                                     (GetMarkerX(index) == GetMarkerX(*hit) && index == m_current)))
            hit = index;
    }
    return hit;
}

// Painting

void CCtrlColormap::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setOpacity(isEnabled() ? 1 : 0.5);
    PaintGradients(painter);
    PaintRuler(painter);
    // The current entry is painted last, so that it lies on top where markers overlap. The check
    // after the loop covers a map that has no entries or has lost some since m_current was set.
    for (int index = 0; index < GetEntryCount(); ++index)
        if (index != m_current)
            PaintEntry(painter, index);
    if (m_current < GetEntryCount())
        PaintEntry(painter, m_current);
}

void CCtrlColormap::PaintGradients(QPainter& painter) const
{
    const QRect areas[] = {GetRampRect(), GetBandRect(0), GetBandRect(1)};
    // Counted in device pixels, so that the gradient stays sharp on a scaled screen: 190 wide at a
    // ratio of 1.5 gives 285 columns.
    const int columns = qRound(areas[0].width() * devicePixelRatio());
    const std::vector<RgbftColor> colors = m_map ? SampleColumns(m_map->entries, columns) : std::vector<RgbftColor>();

    // One row of pixels for each area, stretched to its height.
    CTBitmap bitmap(QRect(0, 0, int(colors.size()), std::size(areas)));
    for (int x = 0; x < std::ssize(colors) && bitmap.GetPixelBitmap(); ++x) {
        // The order of these three colors must match that of `areas`, since the rows are drawn by
        // the same count below.
        for (int row = 0;
             const QColor& color : {SwatchColor(colors[x]), GreyOf(colors[x].filter), GreyOf(colors[x].transmit)})
            bitmap.GetPixelBitmap()->SetPixelRGB(x, row++, color.red(), color.green(), color.blue());
    }
    painter.setPen(palette().color(QPalette::Mid));
    for (int row = 0; const QRect& area : areas) {
        painter.drawRect(area.adjusted(-1, -1, 0, 0));
        // Each row is cut out as an image of its own, so that stretching it can't take in its
        // neighbours.
        if (!colors.empty())
            painter.drawImage(area, bitmap.GetImage().copy(0, row++, columns, 1));
    }
}

void CCtrlColormap::PaintRuler(QPainter& painter) const
{
    const QRect band = GetBandRect(1);
    for (int percent = 0; percent <= 100; ++percent) {
        const int length = percent % 10 == 0 ? kRulerHeight : percent % 5 == 0 ? 2 : 1;
        // Width less one puts the tick for 100 percent on the band's last pixel.
        painter.fillRect(band.left() + (band.width() - 1) * percent / 100, band.bottom() + 2, 1, length,
                         palette().windowText());
    }
}

void CCtrlColormap::PaintEntry(QPainter& painter, int index) const
{
    const bool isCurrent = index == m_current;
    const QColor ink = palette().color(isCurrent ? QPalette::Highlight : QPalette::WindowText);
    const QRect marker = GetMarkerRect(index), swatch = GetSwatchRect(index);
    const QPointF tip(GetMarkerX(index) + 0.5, marker.top() + 1), foot(swatch.center().x() + 0.5, swatch.top());
    const double head = isCurrent ? kMarkerReach : kMarkerReach - 1.5, neck = 2 * kMarkerReach + 2;

    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(ink, isCurrent ? 2 : 1));
    // The line starts inside the head and is painted before it, so that the head's fill covers
    // that end, also when it is hollow.
    painter.drawPolyline({tip + QPointF(0, head), tip + QPointF(0, neck), foot - QPointF(0, kRulerHeight), foot});
    painter.setPen(ink);
    // The outer markers can't be dragged, and are hollow.
    painter.setBrush(GetNeighbourPositions(index) ? QBrush(ink) : palette().window());
    painter.drawPolygon({tip, tip + QPointF(head, 2 * head), tip + QPointF(-head, 2 * head)});
    painter.restore();

    // The highlight reaches kMargin beyond the swatch, which is the room that GetInside leaves
    // below it. The swatch itself shrinks by 1, so the frame is 3 pixels wide.
    if (isCurrent)
        painter.fillRect(swatch.adjusted(-kMargin, -kMargin, kMargin, kMargin), ink);
    PaintSwatch(painter, isCurrent ? swatch.adjusted(1, 1, -1, -1) : swatch, SwatchColor(GetEntry(index).GetColor()),
                palette());
}

// Mouse

void CCtrlColormap::Select(int index)
{
    SetCurrentEntry(index);
    emit currentEntryChanged(index);
}

void CCtrlColormap::mousePressEvent(QMouseEvent* event)
{
    const bool isLeft = event->button() == Qt::LeftButton;
    // While picking, presses end here, so they can't start a drag. Another button or a miss passes
    // nothing on, which ends the picking.
    if (m_picking)
        return Pick(isLeft ? SwatchAt(event->pos()) : std::nullopt);
    if (!isLeft)
        return;
    if (const std::optional<int> swatch = SwatchAt(event->pos())) {
        Select(*swatch);
    } else if (const std::optional<int> marker = MarkerAt(event->pos())) {
        m_dragged = marker;
        Select(*marker);
        emit dragStarted(*marker);
    }
}

void CCtrlColormap::mouseMoveEvent(QMouseEvent* event)
{
    // Looked up again for each move, so a dragged entry that has meanwhile become an outer one, or
    // is gone, stops moving.
    const std::optional<Neighbours> limits = m_dragged ? GetNeighbourPositions(*m_dragged) : std::nullopt;
    if (!limits)
        return;
    const QRect ramp = GetRampRect();
    const double wanted = Unit(double(event->pos().x() - ramp.left()) / ramp.width());
    // On a ramp from x 5 with width 190, x 100 means 0.5; between neighbours at 0.6 and 0.8 that
    // becomes 0.6. Should the neighbours be out of order, the min, applied last, decides for the
    // next one.
    const double position = std::min(std::max(wanted, limits->previous), limits->next);
    if (position == GetEntryPosition(*m_dragged))
        return;
    GetEntry(*m_dragged).SetPosition(position);
    update();
    emit entryMoved(*m_dragged);
}

void CCtrlColormap::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        EndDrag();
}

void CCtrlColormap::hideEvent(QHideEvent*)
{
    // Otherwise the filter on the application and an unfinished drag would outlast the hiding.
    EndPick();
    EndDrag();
}

void CCtrlColormap::EndDrag()
{
    // m_dragged is cleared before the signal goes out, so dragFinished is sent once for each drag,
    // and its receivers can already start from a clean state.
    if (const std::optional<int> dragged = std::exchange(m_dragged, std::nullopt))
        emit dragFinished(*dragged);
}

// Picking two entries

void CCtrlColormap::PickEntryPair()
{
    m_picking = true;
    m_firstPick.reset();
    setCursor(ApplicationCursors::Get(CursorKind::FirstSwatch));
    // Calling this again during a pick starts over. Qt keeps a filter object only once, so the
    // single removal in EndPick is enough.
    qApp->installEventFilter(this);
}

void CCtrlColormap::Pick(std::optional<int> swatch)
{
    if (!swatch)
        return EndPick();
    Select(*swatch);
    // The first click finds m_firstPick empty and only stores its swatch; the second gets the
    // first one back. Clicking one swatch twice gives a pair of equal indices. Picking ends before
    // the signal, so a receiver may start the next pick at once.
    if (const std::optional<int> first = std::exchange(m_firstPick, swatch)) {
        EndPick();
        emit entryPairPicked(*first, *swatch);
    } else {
        setCursor(ApplicationCursors::Get(CursorKind::SecondSwatch));
    }
}

void CCtrlColormap::EndPick()
{
    m_picking = false;
    m_firstPick.reset();
    unsetCursor();
    qApp->removeEventFilter(this);
}

bool CCtrlColormap::eventFilter(QObject* watched, QEvent* event)
{
    // The filter sees the events of the whole application. Windows get a press before their
    // widgets do, so without the widget test a click on a swatch would end the picking too early.
    // The press is passed on and still does its usual work.
    if (event->type() == QEvent::MouseButtonPress && watched->isWidgetType() && watched != this)
        EndPick();
    const bool isKey = event->type() == QEvent::KeyPress || event->type() == QEvent::ShortcutOverride;
    if (!isKey || static_cast<QKeyEvent*>(event)->key() != Qt::Key_Escape)
        return false;
    // Qt asks with ShortcutOverride before it sends the key press. Accepting that keeps Escape
    // from triggering a shortcut, and the filter must stay until the press itself, or Escape would
    // go on to the focused widget.
    if (event->type() == QEvent::KeyPress)
        EndPick();
    event->accept();
    return true;
}

} // namespace zelto
