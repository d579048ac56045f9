/*
 * A table view over a LayerTableModel that works in one of two modes, chosen by the constructor:
 * editing the layers, or ticking them. Mouse and keyboard input ends in Activate, PickColor or the
 * model's ToggleCheck, and those change the model, whose signal repaints the row. Which mode
 * applies is asked of the model through HasCheckMarks and not stored here a second time.
 */
#include "dialogs/layers/CLayerListCtrl.h"

#include "controls/color/ColourPickerPopup.h"
#include "controls/color/Swatch.h"
#include "controls/widgets/CListItemEdit.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>

namespace zelto {

namespace {

constexpr QSize kIconSize(18, 18);
constexpr QMargins kSwatchMargins(8, 4, 8, 4);
constexpr int kRowPadding = 8;

// Paints the color column. The base class draws the cell's ground and selection first, and the
// swatch goes on top, inset by the margins: a cell of 60 by 24 leaves 44 by 16. A layer without a
// color gets a swatch in the ground's color with a diagonal line through it.
class SwatchDelegate : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        QStyledItemDelegate::paint(painter, option, index);
        const Color color = index.data(LayerTableModel::kColorRole).toUInt();
        const QRect area = option.rect - kSwatchMargins;
        // The view uses the same painter for the other cells, so the pen must not stay changed.
        painter->save();
        PaintSwatch(*painter, area, color == kNoColor ? option.palette.base().color() : QColor(color), option.palette);
        if (color == kNoColor) {
            painter->setPen(option.palette.text().color());
            painter->drawLine(area.bottomLeft(), area.topRight());
        }
        painter->restore();
    }
};

} // namespace

CLayerListCtrl::CLayerListCtrl(std::vector<Layer> layers, ColorTable colors, QWidget* parent)
    : QTableView(parent), m_model(new LayerTableModel(std::move(layers), std::nullopt, this)),
      m_colors(std::move(colors))
{
    SetUp();
    // Connected in this mode only, as a list with check marks offers no colors.
    connect(this, &QTableView::clicked, this, &CLayerListCtrl::PickColor);
}

// An empty `checked` still gives check marks, because the model then holds an empty set and not
// none at all.
CLayerListCtrl::CLayerListCtrl(std::vector<Layer> layers, const std::vector<int>& checked, QWidget* parent)
    : QTableView(parent),
      m_model(new LayerTableModel(std::move(layers), std::set(checked.begin(), checked.end()), this))
{
    SetUp();
}

void CLayerListCtrl::SetUp()
{
    // The model comes first, because the header settings for single columns need its columns to
    // exist.
    setModel(m_model);
    setItemDelegateForColumn(LayerTableModel::kName, new CListItemEdit(this));
    setItemDelegateForColumn(LayerTableModel::kColor, new SwatchDelegate(this));
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    // The model's flags narrow this down to the names, and to lists without check marks.
    setEditTriggers(DoubleClicked | EditKeyPressed);
    // Tab moves on to the dialog's next widget instead of the next cell.
    setTabKeyNavigation(false);
    setShowGrid(false);
    setWordWrap(false);
    setTextElideMode(Qt::ElideMiddle);
    setIconSize(kIconSize);
    verticalHeader()->hide();
    verticalHeader()->setDefaultSectionSize(fontMetrics().height() + kRowPadding);

    QHeaderView& header = *horizontalHeader();
    header.setSectionsClickable(false);
    header.setHighlightSections(false);
    header.setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    const int letter = fontMetrics().averageCharWidth();
    // For letters 7 pixels wide, the columns beside the name get 42 pixels with check marks, which
    // leaves room for icons, and 105 without, for icon and text.
    header.setDefaultSectionSize(letter * (m_model->HasCheckMarks() ? 6 : 15));
    header.setSectionResizeMode(LayerTableModel::kName, QHeaderView::Stretch);
    if (!m_model->HasCheckMarks())
        header.resizeSection(LayerTableModel::kColor, letter * 9);

    connect(this, &QTableView::doubleClicked, this, &CLayerListCtrl::Activate);
}

int CLayerListCtrl::GetSelectedRow() const
{
    // With nothing selected, value(0) answers an invalid index, whose row is -1.
    return selectionModel()->selectedRows().value(0).row();
}

void CLayerListCtrl::SetAllVisible(bool on)
{
    for (int row = 0; row < m_model->rowCount(); ++row)
        m_model->Change(row, [on](Layer& layer) { layer.SetVisible(on); });
}

void CLayerListCtrl::SetAllLocked(bool on)
{
    for (int row = 0; row < m_model->rowCount(); ++row)
        m_model->Change(row, [on](Layer& layer) { layer.SetLocked(on); });
}

// With check marks, any column toggles the row's mark. Otherwise the visibility and lock columns
// flip their state, and a double click on a name is left to the edit trigger.
void CLayerListCtrl::Activate(const QModelIndex& index)
{
    if (m_model->HasCheckMarks())
        m_model->ToggleCheck(index.row());
    else if (index.column() == LayerTableModel::kVisibility)
        m_model->Change(index.row(), [](Layer& layer) { layer.SetVisible(!layer.IsVisible()); });
    else if (index.column() == LayerTableModel::kState)
        m_model->Change(index.row(), [](Layer& layer) { layer.SetLocked(!layer.IsLocked()); });
}

void CLayerListCtrl::PickColor(const QModelIndex& index)
{
    // The test of the column is needed because clicks and Space arrive here from every column.
    if (index.column() != LayerTableModel::kColor || m_model->HasCheckMarks())
        return;
    const int row = index.row();
    // The viewport is the parent because visualRect answers in its coordinates.
    auto* popup = new ColourPickerPopup(m_model->GetLayers()[row].GetColor(), m_colors, {}, tr("Custom"), viewport());
    connect(popup, &ColourPickerPopup::accepted, this,
            [this, row](Color color) { m_model->Change(row, [color](Layer& layer) { layer.SetColor(color); }); });
    popup->Open(visualRect(index));
}

// Toggles a mark at a single click. The model doesn't flag its names as checkable by the user, so
// the view wouldn't do it by itself.
void CLayerListCtrl::mousePressEvent(QMouseEvent* event)
{
    QTableView::mousePressEvent(event);
    const QPoint point = event->position().toPoint();
    const QModelIndex index = indexAt(point);
    // The width of the indicator with its margins on both sides: an indicator of 13 and a margin
    // of 2 give 13 + 2 * 3 = 19 pixels from the cell's left edge.
    const int markWidth =
        style()->pixelMetric(QStyle::PM_IndicatorWidth) + 2 * (style()->pixelMetric(QStyle::PM_FocusFrameHMargin) + 1);
    if (event->button() == Qt::LeftButton && index.column() == LayerTableModel::kName &&
        point.x() < visualRect(index).left() + markWidth)
        m_model->ToggleCheck(index.row());
}

void CLayerListCtrl::keyPressEvent(QKeyEvent* event)
{
    if (event->key() != Qt::Key_Space || !currentIndex().isValid())
        return QTableView::keyPressEvent(event);
    // At most one of the two calls acts, since Activate passes over the color column when editing
    // and PickColor does nothing when there are check marks.
    Activate(currentIndex());
    PickColor(currentIndex());
}

} // namespace zelto
