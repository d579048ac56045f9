#include "dialogs/pages/points/CDlgSweepEdit.h"

#include "controls/HelpTopic.h"
#include "controls/Keyboard.h"
#include "controls/number/NumberText.h"
#include "editing/modes/CSweepSubController.h"
#include "foundation/UserInterface.h"
#include "model/curves/SweepForm.h"
#include "model/objects/sweeps/TranslationalSweep.h"
#include "model/wires/FaceBudget.h"

#include <QKeyEvent>
#include <QLineEdit>

#include <algorithm>

namespace zelto {

namespace {

using enum CommandId;

constexpr double kMaxLength = 100000;

bool HaveOneCoordinate(const Sweep& sweep, int axis)
{
    const double middle = sweep.GetMarkedCentroid()[axis];
    return std::ranges::all_of(sweep.GetNodeList(), [&](const SweepNode& node) {
        return !node.IsMarked() || NearlyEqual(node.GetPosition()[axis], middle);
    });
}

} // namespace

CDlgSweepEdit::CDlgSweepEdit(const QString& title, const PageContext& context, CSweepSubController& mode)
    : PointEditDialog(title, context, mode), m_mode(mode)
{
}

void CDlgSweepEdit::AddRows(bool closed, const std::function<void()>& addShapeRows)
{
    Form& form = GetForm();
    AddSplineType();
    addShapeRows();
    form.Section(tr(" Points "), [this] { AddPoints(); });
    form.Section(tr("Mirror"), [&] {
        form.Line({}, [&] {
            if (closed)
                AddButton("mirrorX", tr("X-axis"), SweepMirrorX);
            AddButton("mirrorY", tr("Y-axis"), SweepMirrorY);
        });
    });
    form.Section(tr("Display and Export"), [this] { AddDisplay(); });
    AddCoordinateSystem(SweepLocalCoordinates);
}

void CDlgSweepEdit::keyPressEvent(QKeyEvent* event)
{
    // The field has taken its number by now, and leaves the key to us.
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const QLineEdit* field = LineEditOf(window()->focusWidget());
    if (!isEnter || !field)
        return PointEditDialog::keyPressEvent(event);
    if (auto* number = field->findChild<NumberText*>(); !number || !number->TakeRefusal())
        focusNextPrevChild(true);
}

void CDlgSweepEdit::AddSplineType()
{
    const auto choose = [this](int index) {
        if (!m_mode.SetSplineType(static_cast<SplineType>(index + 1))) {
            const QString text =
                tr("There are not enough Control Points for this type of curve. Please insert some and try again.");
            GetUser().Tell(text.toStdString(), MessageIcon::Information);
        }
    };
    GetForm().Section(tr(" Spline Type "), [&] {
        GetForm().Choice("splineType", {}, {tr("Linear"), tr("Quadratic"), tr("Cubic"), tr("Glyph")},
                         {[this] { return static_cast<int>(Bound<Sweep>().GetSplineType()) - 1; }, choose}, {});
    });
}

void CDlgSweepEdit::AddHeights()
{
    using Kind = TranslationalSweep;
    constexpr Range kHeights{0, kMaxLength, 4, 1};
    GetForm().Number("topZ", tr("Top Z:"), kHeights, Field(&Kind::GetTopZ, &Kind::SetTopZ), Change::Shape);
    GetForm().Number("bottomZ", tr("Bottom Z:"), kHeights, Field(&Kind::GetBottomZ, &Kind::SetBottomZ), Change::Shape);
}

void CDlgSweepEdit::AddPoints()
{
    Form& form = GetForm();
    form.Grid({}, 2, [this] {
        AddButton("markAll", tr("Mark &All"), SweepMarkAll);
        AddButton("unmarkAll", tr("U&nmark All"), SweepUnmarkAll);
        AddButton("toggleMarks", tr("To&ggle Marks"), SweepToggleMarks);
        AddButton("onOffCurve", tr("On/Off Curve"), SweepToggleOnCurve).EnabledWhen([this] {
            return m_mode.CanEditPoints() && Bound<Sweep>().GetSplineType() == SplineType::Glyph;
        });
    });
    AddMarkedCount(tr("Marked"));
    form.Note(tr("Coordinates of Selected Points")).EnabledWhen(CanMoveMarked());
    form.Line({}, [&] {
        const auto middle = [this] { return Bound<Sweep>().GetMarkedCentroid(); };
        AddCoordinate("nodeX", tr("X:"), {[middle] { return middle().x; }, [this](double x) { m_mode.SetMarkedX(x); }})
            .EnabledWhen([this] { return CanTypeCoordinate(0); });
        AddCoordinate("nodeY", tr("Y:"), {[middle] { return middle().y; }, [this](double y) { m_mode.SetMarkedY(y); }})
            .EnabledWhen([this] { return CanTypeCoordinate(1); });
    });
    AddSnap(4, {[this] { return m_mode.GetSnapStep(); }, [this](double step) { m_mode.SetSnapStep(step); }}, [this] {
        m_mode.OnZeltoCommand(SweepSnap);
    }).EnabledWhen(CanMoveMarked());
    form.Note(tr("Right-click a pane to insert or delete a node."));
}

/// Not when that would bring all marked nodes to one place.
bool CDlgSweepEdit::CanTypeCoordinate(int axis) const
{
    const Sweep& sweep = Bound<Sweep>();
    return m_mode.CanEditPoints() && sweep.CountMarkedNodes() > 0 &&
           (HaveOneCoordinate(sweep, axis) || !HaveOneCoordinate(sweep, 1 - axis));
}

void CDlgSweepEdit::AddDisplay()
{
    Form& form = GetForm();
    form.Grid({}, 2, [&] {
        AddCheck("showMesh", tr("Mesh"), SweepShowMesh);
        AddCheck("showWire", tr("Wire"), SweepShowWire);
        AddCheck("showRest", tr("Rest of scene"), SweepShowRestOfScene);
        form.Check("smoothing", tr("Smoothing"), Field(&Sweep::GetSmoothing, &Sweep::SetSmoothing), Change::Shape)
            .EnabledWhen(
                [this] { return !Bound<Sweep>().IsClosed() || Bound<Sweep>().GetSplineType() != SplineType::Linear; });
    });
    AddDivisions(Field(&Sweep::GetDivisions, &Sweep::SetDivisions));
    form.Line({}, [&] {
        form.Label("exportedAs", tr("Will be exported as:"),
                   [this] { return IsExportedAsPrimitive(Bound<Sweep>()) ? tr("Primitive") : tr("Triangles"); });
    });
}

CDlgTransSweepEdit::CDlgTransSweepEdit(const PageContext& context, CSweepSubController& mode)
    : CDlgSweepEdit(tr("Translational Sweep"), context, mode)
{
    using Kind = TranslationalSweep;
    SetHelpTopic(*this, HelpTopic::TranslationalSweep);
    AddRows(true, [this] {
        AddHeights();
        GetForm().Number("bevelWidth", tr("Bevel width:"), {0, kMaxLength, 3, 1},
                         Field(&Kind::GetBevelWidth, &Kind::SetBevelWidth), Change::Shape);
        GetForm()
            .Number("smoothingAngle", tr("Smoothing angle:"), {0, 90, 3, 10},
                    Field(&Kind::GetSmoothingAngle, &Kind::SetSmoothingAngle))
            .EnabledWhen([this] { return Bound<Sweep>().GetSmoothing(); });
    });
}

CDlgTaperSweepEdit::CDlgTaperSweepEdit(const PageContext& context, CSweepSubController& mode)
    : CDlgSweepEdit(tr("Tapering Sweep"), context, mode)
{
    SetHelpTopic(*this, HelpTopic::TaperingSweep);
    AddRows(true, [this] { AddHeights(); });
}

CDlgRotSweepEdit::CDlgRotSweepEdit(const PageContext& context, CSweepSubController& mode)
    : CDlgSweepEdit(tr("Rotational Sweep"), context, mode)
{
    SetHelpTopic(*this, HelpTopic::RotationalSweep);
    AddRows(false, [this] {
        GetForm().Integer("rotationalDivisions", tr("Z-Rot Divisions:"), Range{3, kMostRotationalDivisions, 0, 20},
                          Field(&Sweep::GetRotationalDivisions, &Sweep::SetRotationalDivisions), Change::Shape);
    });
}

} // namespace zelto
