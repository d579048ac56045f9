/*
 * Offers the given layouts as rows of a two-column tree, with preview and number of panes in the
 * first column and the name in the second. The constructor draws the pictures and copies the texts
 * at once, so the vector is not needed afterwards. Rows keep the vector's order, which lets
 * `GetChosenLayout` return a row as an index into it.
 */
#include "shell/window/LayoutChooser.h"

#include "foundation/QtText.h"
#include "views/layout/ViewLayout.h"

#include <QDialogButtonBox>
#include <QPainter>
#include <QTreeWidget>
#include <QVBoxLayout>

namespace zelto {
namespace {

constexpr QSize kPreviewSize(48, 36);
constexpr int kRowHeight = 44;
constexpr int kColumnGap = 24;
constexpr QSize kDialogSize(460, 420);
constexpr QColor kDefaultLayoutColour(159, 255, 159);
constexpr QColor kLayoutColour(208, 208, 208);

QPixmap DrawLayoutPreview(const ViewLayout& layout, qreal pixelRatio)
{
    // Made in device pixels and then marked with the ratio, so the painting below works in logical
    // units: at a ratio of 2 the picture has 96 by 72 pixels but is still drawn on as 48 by 36.
    QPixmap picture(kPreviewSize * pixelRatio);
    picture.setDevicePixelRatio(pixelRatio);
    picture.fill(layout.IsDefault() ? kDefaultLayoutColour : kLayoutColour);

    QPainter painter(&picture);
    QFont digits = painter.font();
    digits.setPixelSize(10);
    painter.setFont(digits);
    painter.setPen(Qt::black);
    painter.translate(0.5, 0.5);
    // Turns percentages into positions. 100 gives 47 across and 35 down, one less than the size,
    // so that the right and bottom lines stay inside the picture.
    const auto point = [&](const LayoutEdge& x, const LayoutEdge& y) {
        return QPointF(layout.GetValue(x) * (kPreviewSize.width() - 1) / 100,
                       layout.GetValue(y) * (kPreviewSize.height() - 1) / 100);
    };
    for (const ViewPlacement& pane : layout.GetPlacements()) {
        const QRectF area(point(pane.left, pane.top), point(pane.right, pane.bottom));
        painter.drawRect(area);
        painter.drawText(area, Qt::AlignCenter, QString::number(pane.viewIndex + 1));
    }
    return picture;
}

} // namespace

LayoutChooser::LayoutChooser(const std::vector<ViewLayout>& layouts, int current, QWidget* parent)
    : QDialog(parent), m_list(new QTreeWidget)
{
    setWindowTitle(tr("Window Layout"));
    resize(kDialogSize);

    m_list->setObjectName("layouts");
    m_list->setColumnCount(2);
    m_list->setHeaderHidden(true);
    m_list->setRootIsDecorated(false);
    m_list->setIconSize(kPreviewSize);
    for (const ViewLayout& layout : layouts) {
        const QString count = layout.GetPlacements().size() == 1
                                  ? tr("1 Viewport")
                                  : tr("%1 Viewports").arg(layout.GetPlacements().size());
        auto* row = new QTreeWidgetItem(m_list, {count, ToQString(layout.GetName())});
        row->setIcon(0, DrawLayoutPreview(layout, devicePixelRatioF()));
        // A row is as high as its tallest column, so the hint on the second one is enough: 44
        // leaves 8 pixels beside a preview of 36.
        row->setSizeHint(1, {0, kRowHeight});
    }
    // Has to follow the filling of the rows, whose contents it measures; the gap is then added to
    // the measured width.
    m_list->resizeColumnToContents(0);
    m_list->setColumnWidth(0, m_list->columnWidth(0) + kColumnGap);
    // An index outside the list gives a null item, and then no row is current.
    m_list->setCurrentItem(m_list->topLevelItem(current));
    connect(m_list, &QTreeWidget::itemDoubleClicked, this, &QDialog::accept);

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto* column = new QVBoxLayout(this);
    column->addWidget(m_list);
    column->addWidget(buttons);
}

int LayoutChooser::GetChosenLayout() const
{
    // Gives -1 while no row is current, as an invalid index has that row; the caller has to check
    // for it before using the result as an index.
    return m_list->currentIndex().row();
}

} // namespace zelto
