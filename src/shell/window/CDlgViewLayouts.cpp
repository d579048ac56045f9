/*
 * Lets the user pick one of the given layouts from a list with drawn previews. An item's number is
 * its index in the caller's vector: the constructor adds the items in that order, the callbacks
 * use the number to look up caption and picture, and `GetChosenLayout` hands back the current row
 * as the same index. OK and a double click both accept, so the caller reads the choice after the
 * dialog has been accepted.
 */
#include "shell/window/CDlgViewLayouts.h"

#include "controls/CTBitmap.h"
#include "controls/HelpTopic.h"
#include "controls/lists/CObjectTree.h"
#include "controls/widgets/DialogButtons.h"
#include "foundation/text/QtText.h"
#include "views/layout/ViewLayout.h"

#include <QPainter>
#include <QVBoxLayout>

namespace zelto {
namespace {

constexpr QSize kPreviewSize(48, 36);
constexpr QSize kDialogSize(400, 480);
constexpr QColor kDefaultLayoutColor(159, 255, 159);
constexpr QColor kLayoutColor(208, 208, 208);

void DrawLayoutPreview(const ViewLayout& layout, QPainter& painter)
{
    painter.fillRect(QRect({}, kPreviewSize), layout.IsDefault() ? kDefaultLayoutColor : kLayoutColor);
    QFont digits = painter.font();
    digits.setPixelSize(10);
    painter.setFont(digits);
    painter.setPen(Qt::black);
    // Moves the one-pixel lines onto pixel centers, so that they come out sharp.
    painter.translate(0.5, 0.5);
    // Edges are percentages of the picture. The span is one less than the size, so 100 gives 47
    // across and 35 down, and the outermost lines still fall on the last pixels instead of being
    // cut off.
    const auto point = [&](const LayoutEdge& x, const LayoutEdge& y) {
        return QPointF(layout.GetValue(x) * (kPreviewSize.width() - 1) / 100,
                       layout.GetValue(y) * (kPreviewSize.height() - 1) / 100);
    };
    for (const ViewPlacement& pane : layout.GetPlacements()) {
        const QRectF area(point(pane.left, pane.top), point(pane.right, pane.bottom));
        painter.drawRect(area);
        painter.drawText(area, Qt::AlignCenter, QString::number(pane.viewIndex + 1));
    }
}

QStringList GetLayoutCaption(const ViewLayout& layout)
{
    const std::size_t panes = layout.GetPlacements().size();
    return {panes == 1 ? CDlgViewLayouts::tr("1 Viewport") : CDlgViewLayouts::tr("%1 Viewports").arg(panes),
            ToQString(layout.GetName())};
}

} // namespace

CDlgViewLayouts::CDlgViewLayouts(const std::vector<ViewLayout>& layouts, int current, QWidget* parent)
    : QDialog(parent), m_list(new CObjectTree)
{
    setWindowTitle(tr("View Layouts"));
    SetHelpTopic(*this, HelpTopic::Panes);
    resize(kDialogSize);

    m_list->setObjectName("layouts");
    m_list->SetPictureSize(kPreviewSize);
    // Both callbacks keep a reference to the caller's vector, so it has to outlive the dialog and
    // must not change while the dialog is open.
    m_list->SetItemCallback([&layouts](int item) { return GetLayoutCaption(layouts[item]); });
    m_list->SetBitmapCallback(
        [&layouts](int item, CTBitmap& bitmap) { DrawLayoutPreview(layouts[item], *bitmap.GetMemoryDC()); });
    for (int item = 0; item < std::ssize(layouts); ++item)
        m_list->AddItem(item);
    m_list->setCurrentRow(current);
    connect(m_list, &CObjectTree::itemDoubleClicked, this, &QDialog::accept);

    auto* buttons = new DialogButtons(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto* column = new QVBoxLayout(this);
    column->addWidget(m_list);
    column->addWidget(buttons);
}

int CDlgViewLayouts::GetChosenLayout() const
{
    return m_list->currentRow();
}

} // namespace zelto
