/*
 * Shows the layers with check marks in a frameless dialog and answers the ids of the ticked ones.
 * The ticks are kept by the list's model, where GetCheckedLayers looks them up row by row. Cancel
 * doesn't take them back, so the caller has to look at the dialog's result before using the ids.
 */
#include "dialogs/layers/CDlgLayerMembership.h"

#include "controls/HelpTopic.h"
#include "controls/widgets/DialogButtons.h"
#include "dialogs/layers/CLayerListCtrl.h"
#include "foundation/WindowPlacement.h"

#include <QLabel>
#include <QScreen>
#include <QVBoxLayout>

namespace zelto {

CDlgLayerMembership::CDlgLayerMembership(const std::vector<Layer>& layers, const std::vector<int>& checked,
                                         QWidget* parent)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_list(new CLayerListCtrl(layers, checked))
{
    setWindowTitle(tr("Layers"));
    SetHelpTopic(*this, HelpTopic::Layers);
    // A frameless window has no border to drag, so the grip is there for resizing.
    setSizeGripEnabled(true);
    m_list->setObjectName("layers");
    auto* hint = new QLabel(tr("The scene has no layers yet. Edit | Edit Layers makes them."));
    hint->setWordWrap(true);
    auto* buttons = new DialogButtons(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto* frame = new QFrame;
    frame->setFrameShape(QFrame::StyledPanel);
    auto* rows = new QVBoxLayout(frame);
    rows->addWidget(m_list);
    rows->addWidget(hint);
    rows->addWidget(buttons);
    // This has to wait until the layout has given the hint a parent, since a widget shown without
    // one opens as a window of its own.
    hint->setVisible(layers.empty());
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(frame);
    resize(fontMetrics().averageCharWidth() * 44, fontMetrics().height() * 16);
}

void CDlgLayerMembership::SetPosition(QPoint globalPoint)
{
    // The parent must not be null, as its screen sets the bounds. The present size counts, so any
    // resizing belongs before this call.
    move(ClampWindowToScreen(parentWidget()->screen()->availableGeometry(), {globalPoint, size()}).topLeft());
}

std::vector<int> CDlgLayerMembership::GetCheckedLayers() const
{
    const LayerTableModel& model = m_list->GetModel();
    std::vector<int> ids;
    for (int row = 0; row < model.rowCount(); ++row) {
        if (model.IsChecked(row))
            ids.push_back(model.GetLayers()[row].GetId());
    }
    return ids;
}

} // namespace zelto
