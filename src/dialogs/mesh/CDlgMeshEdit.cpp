/*
 * Builds the rows of the mesh page: toggles for the kind of element, marking buttons with a count,
 * display checks and two subdivision levels. Rows given a `CommandId` leave their work to that
 * command, and the captions and counts are read from the sub-controller, so the page holds no copy
 * of the marks or the mode. The levels are read from the bound `Mesh` but written through the
 * sub-controller. The tag boxes join both directions: a click sends a command, and a reload works
 * out what the box shows.
 */
#include "dialogs/mesh/CDlgMeshEdit.h"

#include "editing/mesh/CMeshSubController.h"
#include "editing/mesh/operations/PointOperations.h"
#include "model/objects/meshes/Mesh.h"

#include <QCheckBox>
#include <QLabel>

namespace zelto {

using enum CommandId;

CDlgMeshEdit::CDlgMeshEdit(const PageContext& context, CMeshSubController& mode)
    : PointEditDialog({}, context, mode), m_mode(mode)
{
    Form& form = GetForm();
    form.Line({}, [this] {
        AddToggle("points", tr("Po&ints"), MeshPoints);
        AddToggle("edges", tr("E&dges"), MeshEdges);
        AddToggle("faces", tr("Faces"), MeshFaces);
    });
    form.Section(tr("Selection"), [this] { AddSelection(); });
    form.Section(tr("Display"), [this] { AddDisplay(); });
    form.Section(tr("Subdivision Surface"), [this] { AddSubdivision(); });
    AddCoordinateSystem(MeshLocalCoordinates);
}

void CDlgMeshEdit::AddSelection()
{
    Form& form = GetForm();
    form.Line({}, [this] {
        AddButton("markAll", tr("&All"), MeshMarkAll);
        AddButton("unmarkAll", tr("&None"), MeshUnmarkAll);
        AddButton("toggleMarks", tr("To&ggle"), MeshToggleMarks);
    });
    AddSelectionMode(MeshAddMode);
    form.Line({}, [&] {
        form.Label("markedCaption", {}, [this] {
            // The captions stand in the order of `SelectMode` from `Points` on, so the distance of
            // the mode from `Points` is the index: `Points` gives 0, and the mode two places after
            // it gives 2, the faces. The array has no entry for a mode outside these three, so a
            // change to the enum must be matched here.
            const QString captions[] = {tr("Sel'd Points:"), tr("Sel'd Edges:"), tr("Sel'd Faces:")};
            return captions[int(m_mode.GetSelectMode()) - int(SelectMode::Points)];
        });
        form.Label("marked", {}, [this] {
            const MeshSelection& selection = m_mode.GetSelection();
            return QString("%1/%2").arg(selection.CountMarked()).arg(selection.GetElementCount());
        });
    });
    form.Line({}, [this] {
        AddButton("showAll", tr("Show All"), MeshShowAll);
        AddButton("hideMarked", tr("Hide Selected"), MeshHideMarked);
    });
}

void CDlgMeshEdit::AddDisplay()
{
    Form& form = GetForm();
    // The entries fill the two columns row by row, so the order of the calls is the layout: each
    // check for what is marked must be followed at once by its partner for what is not. The last
    // two checks are no such pair and merely share a row.
    form.Grid({}, 2, [&] {
        form.Label("markedColumn", {}, [] { return tr("Selected"); });
        form.Label("unmarkedColumn", {}, [] { return tr("Deselected"); });
        AddCheck("markedFaces", tr("Faces"), MeshShowMarkedFaces);
        AddCheck("showFaces", tr("Faces"), MeshShowFaces);
        AddCheck("markedOutline", tr("Outline"), MeshShowMarkedOutline);
        AddCheck("showOutline", tr("Outline"), MeshShowOutline);
        AddCheck("markedCenters", tr("Centers"), MeshShowMarkedCenters);
        AddCheck("showCenters", tr("Centers"), MeshShowCenters);
        AddCheck("indices", tr("Indeces"), MeshShowIndices).Tip(tr("Show the numbers of what is selected"));
        AddCheck("showRest", tr("All ob&jects in Scene"), MeshShowRestOfScene);
    });
}

void CDlgMeshEdit::AddSubdivision()
{
    Form& form = GetForm();
    // Serves both levels. `get` is a member of `Mesh` and `set` one of the sub-controller, so each
    // is called on a different object. The getter asks `Bound` at each call because the page is
    // built once and later bound to other meshes. The field deals in doubles, so the level is
    // rounded: 2.6 is set as 3.
    const auto addLevel = [&](const QString& key, auto get, auto set) {
        return form.Number(key, {}, Range{0, 6, 0, 7, true},
                           {[this, get] { return (Bound<Mesh>().*get)(); },
                            [this, set](double level) { std::invoke(set, m_mode, qRound(level)); }},
                           {});
    };
    form.Line(tr("Subdiv. Level:"), [&] {
        addLevel("editLevel", &Mesh::GetEditSubdivisionLevel, &CMeshSubController::SetEditSubdivisionLevel)
            .Tip(tr("How smooth the panes show the surface"));
        AddTag("corners", tr("Corners"), MeshCorners, GetCornerState);
    });
    form.Line(tr("Render Level:"), [&] {
        addLevel("renderLevel", &Mesh::GetRenderSubdivisionLevel, &CMeshSubController::SetRenderSubdivisionLevel)
            .Tip(tr("How smooth it is rendered"));
        AddTag("crease", tr("Crease"), MeshCrease, GetCreaseState);
    });
}

void CDlgMeshEdit::AddTag(const QString& key, const QString& text, CommandId command,
                          TagState (*getState)(const MeshData&, const MeshSelection&))
{
    Form& form = GetForm();
    const Form::Condition enabled = IsEnabled(command);
    QCheckBox* box = form.Custom(key, {}, new QCheckBox(text)).EnabledWhen(enabled).Get();
    // `clicked` comes only from the user and not from `setCheckState`, so showing a new state on
    // reload does not run the command again.
    connect(box, &QCheckBox::clicked, this, [this, command] { m_mode.OnZeltoCommand(command); });
    form.OnReload([this, box, enabled, getState] {
        // `getState` is asked only while the command is enabled; otherwise the box shows no tag,
        // without looking at the mesh or the marks.
        const TagState state = enabled() ? getState(m_mode.GetControlMesh(), m_mode.GetSelection()) : TagState::None;
        // A partial state makes a `QCheckBox` tristate, so a later click may step it through the
        // partial mark too. That does not matter for the tag, because the click only sends the
        // command and the next reload sets the box from the mesh.
        box->setCheckState(state == TagState::All    ? Qt::Checked
                           : state == TagState::Some ? Qt::PartiallyChecked
                                                     : Qt::Unchecked);
    });
}

} // namespace zelto
