/*
 * Lets the user try out radii for a weld. The constructor and each new radius call `Preview`,
 * which has the sub-controller compute the weld and keeps the number it returns for the label of
 * weld centers, while `SetProgress` moves the bar. The dialog itself neither applies nor drops the
 * weld.
 */
#include "dialogs/mesh/CDlgWeldDistance.h"

#include "controls/HelpTopic.h"
#include "controls/user/ApplicationCursors.h"
#include "editing/mesh/CMeshSubController.h"

#include <QProgressBar>
#include <QPushButton>

namespace zelto {

CDlgWeldDistance::CDlgWeldDistance(CMeshSubController& mode, WeldTarget target, QWidget* parent)
    : FormDialog(tr("Welding Distance"), parent), m_mode(mode), m_target(target), m_progress(new QProgressBar)
{
    SetHelpTopic(*this, HelpTopic::MeshEditing);
    Form& form = GetForm();
    form.Number("radius", tr("&Radius Threshold:"), Range{0, 1, 4, 0.5}.Soft(),
                {[this] { return m_mode.GetWeldTolerance(); }, [this](double radius) { Preview(radius); }});
    form.Note(tr("Check the UV view to make sure only those vertices overlap that you want to weld."));
    form.Label("points", tr("Number of selected points:"), [this] { return QString::number(CountPoints()); });
    form.Label("centers", tr("Number of Weld Centers:"), [this] { return QString::number(m_centres); });
    form.Custom("progress", {}, m_progress);

    // The hidden bar keeps its place in the layout, so the dialog does not change size whenever a
    // preview shows and hides it.
    QSizePolicy keepsRoom = m_progress->sizePolicy();
    keepsRoom.setRetainSizeWhenHidden(true);
    m_progress->setSizePolicy(keepsRoom);
    m_progress->hide();
    GetButtons().button(QDialogButtonBox::Ok)->setText(tr("&Weld"));
    GetButtons().button(QDialogButtonBox::Cancel)->setText(tr("&Cancel"));
    // Comes last because the preview already uses the progress bar. It gives the dialog a count
    // for the current tolerance before the user changes anything.
    Preview(mode.GetWeldTolerance());
}

int CDlgWeldDistance::CountPoints() const
{
    const MeshSelection& selection = m_mode.GetSelection();
    return m_target == WeldTarget::UVs ? selection.CountMarkedUVs() : selection.CountMarked();
}

void CDlgWeldDistance::Preview(double radius)
{
    const WaitCursor waiting;
    // A radius below zero counts as zero.
    m_centres = m_mode.PreviewWeld(m_target, std::max(radius, 0.0), [this](int step) { SetProgress(step); });
}

void CDlgWeldDistance::SetProgress(int step)
{
    // A negative step announces the number of steps: -40 sets the range to 0 to 40 and shows the
    // bar at 0. After that 12 moves it to 12, and 0 hides it.
    if (step < 0)
        m_progress->setRange(0, -step);
    m_progress->setVisible(step != 0);
    m_progress->setValue(std::max(step, 0)); // paints at once
}

} // namespace zelto
