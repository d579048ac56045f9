#include "dialogs/pages/common/CDlgTransformationLimits.h"

#include "controls/HelpTopic.h"
#include "controls/number/CNumericEdit.h"
#include "dialogs/pages/common/TransformPart.h"
#include "editing/EditSession.h"

#include <QCheckBox>
#include <QPushButton>

namespace zelto {

namespace {

constexpr Range kLimitRange{0, 0, 4, 100};
constexpr Range kRotationDampening{0, 360, 4, 5};
constexpr Range kTranslationDampening{0, 100, 4, 10};

QString KeyOf(const TransformPart& part, const QString& row, int axis)
{
    return part.key + row + kAxisNames[axis];
}

} // namespace

CDlgTransformationLimits::CDlgTransformationLimits(EditSession& session, BaseObject& object, QWidget* parent)
    : FormDialog(tr("Transformation Limits"), parent), m_session(session), m_object(object)
{
    SetHelpTopic(*this, HelpTopic::Transformation);
    if (object.GetConstraints())
        m_constraints = *object.GetConstraints();
    for (const TransformPart* part : kTransformParts) {
        for (int axis = 0; axis < 3; ++axis) {
            if (auto& limit = (m_constraints.*part->limits)[axis]; !limit.limited)
                limit.min = limit.max = (object.*part->get)()[axis];
        }
    }

    Form& form = GetForm();
    form.UseOptions(session.GetState());
    form.OnReload([this] { DropFixedJoints(); });
    form.Section(tr("Scaling components"), [&] { AddLimitRows(kScalePart); });
    form.Section(tr("Rotation components"), [&] {
        AddLimitRows(kRotationPart);
        AddJointRows(kRotationPart, kRotationDampening);
    });
    form.Section(tr("Translation components"), [&] {
        AddLimitRows(kTranslationPart);
        AddJointRows(kTranslationPart, kTranslationDampening);
    });
    form.Line({}, [&] {
        form.Button("toggleAll", tr("Toggle Limit State of all components in all axes"), [this] { ToggleAll(); });
    });
}

void CDlgTransformationLimits::AddLimitRows(const TransformPart& part)
{
    GetForm().Line(tr("Limit:"), [&] {
        for (int axis = 0; axis < 3; ++axis)
            GetForm().Check(KeyOf(part, "Limit", axis), kAxisNames[axis], (m_constraints.*part.limits)[axis].limited);
    });
    AddEndRow(part, "Min", tr("Min:"), &ObjectConstraints::Limit::min);
    AddEndRow(part, "Max", tr("Max:"), &ObjectConstraints::Limit::max);
}

void CDlgTransformationLimits::AddEndRow(const TransformPart& part, const QString& key, const QString& caption,
                                         double ObjectConstraints::Limit::*end)
{
    GetForm().Line(caption, [&] {
        for (int axis = 0; axis < 3; ++axis) {
            auto& limit = (m_constraints.*part.limits)[axis];
            CNumericEdit* edit = GetForm()
                                     .Number(KeyOf(part, key, axis), {}, kLimitRange, limit.*end)
                                     .EnabledWhen([&limit] { return limit.limited; })
                                     .Get();
            connect(edit, &CNumericEdit::dragStarted, this,
                    [this, &part] { m_beforePreview = (m_object.*part.get)(); });
            connect(edit, &CNumericEdit::valueEdited, this, [this, &part, axis](double value) {
                if (std::optional<Vector3> shown = m_beforePreview) {
                    (*shown)[axis] = value;
                    Preview(part, *shown);
                }
            });
            connect(edit, &CNumericEdit::dragFinished, this,
                    [this, &part] { Preview(part, *std::exchange(m_beforePreview, std::nullopt)); });
        }
    });
}

void CDlgTransformationLimits::AddJointRows(const TransformPart& part, Range dampening)
{
    if (!m_object.AsGroup())
        return;
    Form& form = GetForm();
    ObjectConstraints::Joints& joints = m_constraints.*part.joints;
    form.Line(tr("IK Usage:"), [&] {
        for (int axis = 0; axis < 3; ++axis) {
            form.Check(KeyOf(part, "Joint", axis), kAxisNames[axis], joints[axis].used)
                .EnabledWhen([&limit = (m_constraints.*part.limits)[axis]] { return !limit.IsFixed(); });
        }
    });
    form.Line(tr("Dampen:"), [&] {
        for (int axis = 0; axis < 3; ++axis) {
            form.Number(KeyOf(part, "Dampen", axis), {}, dampening, joints[axis].dampening)
                .EnabledWhen([&joint = joints[axis]] { return joint.used; });
        }
    });
}

void CDlgTransformationLimits::ToggleAll()
{
    for (const TransformPart* part : kTransformParts) {
        for (auto& limit : m_constraints.*part->limits)
            limit.limited = !limit.limited;
    }
}

void CDlgTransformationLimits::DropFixedJoints()
{
    for (const TransformPart* part : {&kRotationPart, &kTranslationPart}) {
        for (int axis = 0; axis < 3; ++axis) {
            if ((m_constraints.*part->limits)[axis].IsFixed())
                (m_constraints.*part->joints)[axis].used = false;
        }
    }
}

void CDlgTransformationLimits::Preview(const TransformPart& part, const Vector3& value)
{
    m_session.Preview(&m_object, Change::Transform, [&] {
        ObjectConstraints* present = m_object.GetConstraints();
        if (present)
            present->SuspendClamping();
        (m_object.*part.set)(value);
        if (present)
            present->ResumeClamping();
    });
}

void CDlgTransformationLimits::Apply()
{
    bool inUse = m_constraints.GetAxisFlags() != 0;
    for (const TransformPart* part : kTransformParts) {
        for (auto& limit : m_constraints.*part->limits) {
            inUse |= limit.limited;
            if (limit.min > limit.max)
                std::swap(limit.min, limit.max);
        }
    }
    m_session.Edit(&m_object, Change::Shape | Change::Tree, [&] {
        m_object.SetConstraints(inUse ? &m_constraints : nullptr);
        m_object.ApplyConstraints();
    });
}

void CDlgTransformationLimits::done(int result)
{
    FormDialog::done(result); // hiding ends a preview that still runs
    if (result == Accepted)
        Apply();
}

} // namespace zelto
