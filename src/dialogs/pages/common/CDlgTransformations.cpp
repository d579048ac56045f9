/*
 * Shows the scale, rotation and translation of the bound object as three alike groups of fields,
 * with the mouse modes and limits that go with them. The groups are built from TransformPart
 * records, whose member pointers let the same code read, write and test each part. Fields read
 * through GetTarget, so in local mode they show the object's coordinate system instead of the
 * object. A field's edit goes through SetComponent, while freezing and unlimiting go through
 * ChangeLimits, which wraps them in one Commit on the form.
 */
#include "dialogs/pages/common/CDlgTransformations.h"

#include "controls/Icons.h"
#include "controls/number/CFloatEdit.h"
#include "controls/widgets/CMenuButtonCtrl.h"
#include "dialogs/pages/common/CDlgTransformationLimits.h"
#include "dialogs/pages/common/TransformPart.h"
#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "foundation/UserInterface.h"
#include "foundation/settings/GlobalState.h"
#include "model/objects/Coordinates.h"
#include "model/objects/groups/Group.h"
#include "model/walks/WalkTree.h"

#include <QMenu>

namespace zelto {

namespace {

// The flags must equal kFrozen exactly: an object with any other set of limits does not count as
// frozen, nor does one without constraints.
bool IsFrozen(const BaseObject& object)
{
    return object.GetConstraints() && object.GetConstraints()->GetFlags() == ObjectConstraints::kFrozen;
}

// Starts from a copy of the existing constraints, so whatever FreezeFrom leaves alone carries
// over; an object without any starts from the defaults.
void Freeze(BaseObject& object)
{
    ObjectConstraints constraints = object.GetConstraints() ? *object.GetConstraints() : ObjectConstraints();
    constraints.FreezeFrom(object);
    object.SetConstraints(&constraints);
}

void FreezeUnlimited(BaseObject& object)
{
    if (!object.GetConstraints())
        Freeze(object);
}

void Unlimit(BaseObject& object)
{
    object.SetConstraints(nullptr);
}

void UnlimitFrozen(BaseObject& object)
{
    if (IsFrozen(object))
        Unlimit(object);
}

} // namespace

CDlgTransformations::CDlgTransformations(const PageContext& context) : CDialogBase(tr("Transformation"), context)
{
    SetHelpTopic(*this, HelpTopic::Transformation);
    AddPart(kScalePart, [this] {
        AddModeButton("scaleMode", tr("&Scale"), Icon("scale"), MouseMode::Scale);
        AddModeButton("uniformScaleMode", tr("&U-Scale"), Icon("scale-uniform"), MouseMode::UniformScale);
    });
    AddPart(kRotationPart, [this] { AddModeButton("rotateMode", tr("&Rotate"), Icon("rotate"), MouseMode::Rotate); });
    AddPart(kTranslationPart,
            [this] { AddModeButton("translateMode", tr("&Translate"), Icon("translate"), MouseMode::Move); });

    Form& form = GetForm();
    form.Line({}, [&] {
        form.Toggle(
                "localCoordinates", tr("Local Coordinates"),
                {[this] { return IsLocalMode(); }, [this](bool) { GetSession().GetTools().ToggleLocalCoordinates(); }},
                {})
            .EnabledWhen([this] { return GetSession().GetTools().CanUseLocalCoordinates(); })
            .Tip(tr("Move, turn and scale the object's pivot instead of the object"));
        AddLimitButtons();
    });
}

void CDlgTransformations::AddModeButton(const QString& key, const QString& text, const QIcon& icon, MouseMode mode)
{
    // The bool is ignored: a click asks for this mode whether the button was going on or off.
    const Binding<bool> isMode{[this, mode] { return GetSession().GetTools().GetSwitches().mouseMode == mode; },
                               [this, mode](bool) { GetSession().GetTools().SetMode(mode); }};
    QPushButton* button = GetForm().Toggle(key, text, isMode, {}).Tip(tr("What dragging in a pane does")).Get();
    button->setIcon(icon);
    // The underlined letter is the mode's own key; with Alt it would take a menu's.
    button->setShortcut({});
}

// The callbacks keep a reference to part long after this returns, so it must be one of the
// constants in TransformPart.h and not a temporary.
void CDlgTransformations::AddPart(const TransformPart& part, const std::function<void()>& addModeButtons)
{
    Form& form = GetForm();
    form.Line({}, [&] {
        addModeButtons();
        form.Button(part.key + QString("Clear"), tr("Clear"),
                    [this, &part] {
                        GetForm().Commit(Change::Transform, [&] { (GetTarget().*part.set)(Vector3(part.neutral)); });
                    })
            .Narrow()
            .EnabledWhen([this, &part] {
                // Clear writes all three axes at once, so one editable axis is enough to offer it.
                return std::ranges::any_of(std::array{0, 1, 2}, [&](int axis) { return IsEditable(part, axis); });
            });
    });
    form.Line({}, [&] {
        for (int axis = 0; axis < 3; ++axis) {
            auto field = form.Float(part.key + QString(kAxisNames[axis]), kAxisNames[axis],
                                    {[this, &part, axis] { return (GetTarget().*part.get)()[axis]; },
                                     [this, &part, axis](double value) { SetComponent(part, axis, value); }},
                                    Change::Transform);
            field.EnabledWhen([this, &part, axis] { return IsEditable(part, axis); });
            connect(field.Get(), &QLineEdit::returnPressed, this, [this] {
                // The lookup relies on the key given to the scale button in the constructor; if
                // one changes, the other must follow, or there is nothing to focus.
                if (GetSession().GetState().LeaveEditOnOK)
                    findChild<QPushButton*>("scaleMode")->setFocus();
            });
        }
    });
    form.Gap();
}

void CDlgTransformations::AddLimitButtons()
{
    Form& form = GetForm();
    auto* limits = new CMenuButtonCtrl(tr("Limits"), [this](QMenu& menu) { FillLimitsMenu(menu); });
    form.Custom("limits", {}, limits).Narrow();
    QPushButton* button = form.Button("freeze", tr("Modify"), [this] { FreezeOrModify(); }).Narrow().Get();
    form.OnReload(
        [this, button] { button->setText(Bound().GetConstraints() && !IsLocalMode() ? tr("Modify") : tr("Freeze")); });
}

void CDlgTransformations::FillLimitsMenu(QMenu& menu)
{
    menu.addAction(tr("Remove Limits"), this, [this] { ChangeLimits(Unlimit); });
    menu.addAction(tr("Freeze"), this, [this] { ChangeLimits(Freeze); })->setEnabled(!IsFrozen(Bound()));
    menu.addSeparator();
    const auto addForGroup = [&](const QString& text, const QString& question, void (*change)(BaseObject&)) {
        // The action runs after this function has ended, so question and change are copied into
        // it. Requiring a group here also covers ChangeAllLimits, which dereferences AsGroup
        // without a test.
        menu.addAction(text, this, [=, this] { ChangeAllLimits(question, change); })->setEnabled(Bound().AsGroup());
    };
    addForGroup(tr("Limit All Children"), tr("Lock all axes of all children that do not have lock information?"),
                FreezeUnlimited);
    addForGroup(tr("Unlimit All Children"), tr("Unlock all axes of all children even if they have non-fixed locks?"),
                Unlimit);
    addForGroup(tr("Unlimit Fixed Children"), {}, UnlimitFrozen);
}

bool CDlgTransformations::IsLocalMode() const
{
    return GetSession().GetTools().GetSwitches().localCoordinates;
}

// Falls back to the object itself when local mode is on but there is no coordinate system to edit.
BaseObject& CDlgTransformations::GetTarget() const
{
    const Object* object = Bound().AsObject();
    return IsLocalMode() && object && object->GetCoordinates() ? *object->GetCoordinates() : Bound();
}

// The object's limits are skipped in local mode, where another target is edited; a lock on the
// object blocks editing in both modes.
bool CDlgTransformations::IsEditable(const TransformPart& part, int axis) const
{
    const ObjectConstraints* constraints = IsLocalMode() ? nullptr : Bound().GetConstraints();
    return !Bound().IsLocked() && !(constraints && (constraints->*part.limits)[axis].IsFixed());
}

// Setting one axis writes the whole vector, with the other two taken from the current value. In
// uniform scale mode those two then follow in proportion: with (1, 2, 3), entering 2 for X under a
// limit of 1.5 stores 1.5, the ratio is 1.5 / 1 and the result is (1.5, 3, 4.5). The test for the
// scale part compares addresses, so callers must pass kScalePart itself, not a copy.
void CDlgTransformations::SetComponent(const TransformPart& part, int axis, double value)
{
    BaseObject& target = GetTarget();
    const Vector3 before = (target.*part.get)();
    Vector3 after = before;
    after[axis] = value;
    (target.*part.set)(after);
    // The ratio is that of the stored value, which limits may have cut.
    if (&part == &kScalePart && GetSession().GetTools().GetSwitches().mouseMode == MouseMode::UniformScale)
        target.SetScale(before * (target.GetScale()[axis] / before[axis]));
}

void CDlgTransformations::FreezeOrModify()
{
    if (Bound().GetConstraints())
        CDlgTransformationLimits(GetSession(), Bound(), this).exec();
    else
        ChangeLimits(Freeze);
}

void CDlgTransformations::ChangeLimits(const std::function<void(BaseObject&)>& change)
{
    GetForm().Commit(Change::Tree, [&] { change(Bound()); });
}

// The walk runs inside a single ChangeLimits call, so the whole tree changes in one Commit. An
// empty question skips the prompt; any answer but yes leaves everything as it was.
void CDlgTransformations::ChangeAllLimits(const QString& question, const std::function<void(BaseObject&)>& change)
{
    if (question.isEmpty() || GetUser().ShowMessage(MessageIcon::Question, MessageButtons::YesNo,
                                                    question.toStdString()) == MessageAnswer::Yes)
        ChangeLimits([&](BaseObject& group) { WalkTree(*group.AsGroup(), std::function<void(Object&)>(change)); });
}

} // namespace zelto
