#include "dialogs/pages/points/CDlgBezierEdit.h"

#include "controls/HelpTopic.h"
#include "editing/modes/CBezierSubController.h"
#include "model/objects/patches/Patch.h"

namespace zelto {

using enum CommandId;

CDlgBezierEdit::CDlgBezierEdit(const PageContext& context, CBezierSubController& mode)
    : PointEditDialog(tr("Bezier Patch"), context, mode), m_mode(mode)
{
    SetHelpTopic(*this, HelpTopic::BezierPatch);
    Form& form = GetForm();
    form.Section(tr("Selection"), [this] { AddSelection(); });
    form.Section(tr("Coordinates"), [this] { AddCoordinates(); });
    form.Section(tr("Snap Points"), [&] {
        AddSnap(5, {[this] { return m_mode.GetSnapStep(); }, [this](double step) { m_mode.SetSnapStep(step); }},
                [this] { m_mode.SnapMarked(); })
            .EnabledWhen([this] { return m_mode.CanEditPoints(); });
    });
    form.Section(tr("Mirror"), [&] {
        form.Line({}, [this] {
            AddButton("mirrorX", tr("X-axis"), PatchMirrorX);
            AddButton("mirrorY", tr("Y-axis"), PatchMirrorY);
            AddButton("mirrorZ", tr("Z-axis"), PatchMirrorZ);
        });
    });
    form.Section(tr("Display"), [this] { AddDisplay(); });
    AddCoordinateSystem(PatchLocalCoordinates);
}

void CDlgBezierEdit::AddSelection()
{
    GetForm().Line({}, [this] {
        AddButton("markAll", tr("&All"), PatchMarkAll);
        AddButton("unmarkAll", tr("&None"), PatchUnmarkAll);
        AddButton("toggleMarks", tr("To&ggle"), PatchToggleMarks);
    });
    AddSelectionMode(PatchAddMode);
    AddMarkedCount(tr("Selected Points"));
}

void CDlgBezierEdit::AddCoordinates()
{
    Form& form = GetForm();
    form.Line({},
              [&] {
                  for (int axis = 0; axis < 3; ++axis) {
                      const QString name(QChar('X' + axis));
                      AddCoordinate("point" + name, name,
                                    {[this, axis] { return m_mode.GetPivot().value_or(Vector3())[axis]; },
                                     [this, axis](double value) { m_mode.SetMarkedCoordinate(axis, value); }});
                  }
              })
        .EnabledWhen(CanMoveMarked());
}

void CDlgBezierEdit::AddDisplay()
{
    GetForm().Grid({}, 2, [this] {
        AddCheck("showMesh", tr("Ob&ject Mesh"), PatchShowMesh);
        AddCheck("showWire", tr("Wire"), PatchShowWire);
        AddCheck("showControlMesh", tr("Control Mesh"), PatchShowControlMesh);
        AddCheck("depthTest", tr("Depth"), PatchDepthTest).Tip(tr("Let the surface hide the points behind it"));
    });
    AddCheck("showRest", tr("All objects &in Scene"), PatchShowRestOfScene);
    AddDivisions(Field(&Patch::GetSteps, &Patch::SetSteps));
}

} // namespace zelto
