#include "dialogs/prompts/CDlgCopyObject.h"

#include "controls/HelpTopic.h"
#include "controls/Keyboard.h"
#include "dialogs/pages/common/TransformPart.h"
#include "foundation/settings/RegistryKey.h"
#include "model/Object.h"

#include <QCheckBox>
#include <QPushButton>

#include <algorithm>

namespace zelto {

namespace {

constexpr char kDuplicationKey[] = "Duplication";
constexpr char kCopies[] = "NumCopies";
constexpr int kCopiesPage = 20;

/// Hands each flag and each number to its function, with the name under which it is stored.
void ForStoredValues(DuplicateOptions& options, const std::function<void(const std::string&, bool&)>& flag,
                     const std::function<void(const std::string&, double&)>& number)
{
    const auto vector = [&](const std::string& name, Vector3& value) {
        for (int axis = 0; axis < 3; ++axis)
            number(name + "XYZ"[axis], value[axis]);
    };
    const auto step = [&](const std::string& name, DuplicateOptions::Step& value) {
        flag(name + "On", value.on);
        flag("Use" + name + "Factor", value.isFactor);
        vector(name, value.value);
    };
    flag("Reference", options.references);
    flag("Attach", options.attach);
    step("Scale", options.scale);
    step("Rot", options.rotation);
    step("Trans", options.translation);
    flag("OrbitOn", options.orbitOn);
    vector("Orbit", options.orbit);
}

/// A step that changed nothing changes nothing afterwards either.
void SetFactor(DuplicateOptions::Step& step, bool isFactor)
{
    if (std::exchange(step.isFactor, isFactor) == isFactor)
        return;
    for (int axis = 0; axis < 3; ++axis) {
        if (NearlyEqual(step.value[axis], isFactor ? 0.0 : 1.0))
            step.value[axis] = isFactor ? 1.0 : 0.0;
    }
}

void MakeHeading(QCheckBox& box)
{
    QFont bold = box.font();
    bold.setBold(true);
    box.setFont(bold);
}

} // namespace

CDlgCopyObject::CDlgCopyObject(const Object& object, const GlobalState& state, QWidget* parent)
    : FormDialog(tr("Duplicate Object"), parent), m_hasParent(object.GetParentGroup()),
      m_referable(object.Supports(Capability::Referable))
{
    SetHelpTopic(*this, HelpTopic::Duplicate);
    ResetToDefaults();
    if (RegistryKey key; key.Open(RegistryKeyPath(kDuplicationKey))) {
        key.ReadDword(kCopies, m_options.copies);
        ForStoredValues(
            m_options, [&](const std::string& name, bool& value) { key.ReadBool(name, value); },
            [&](const std::string& name, double& value) { key.ReadDouble(name, value); });
    }
    KeepToWhatIsAllowed();

    Form& form = GetForm();
    form.UseOptions(state);
    const auto setCopies = [this](int copies) { m_copiesTyped |= std::exchange(m_options.copies, copies) != copies; };
    form.Line({}, [&] {
        form.Integer("copies", tr("&Copies:"), Range{1, DuplicateOptions::kMaxCopies, 0, kCopiesPage},
                     {[this] { return m_options.copies; }, setCopies});
        form.Check("references", tr("Create R&eferences"), m_options.references)
            .Tip(tr("The copies show the original, and follow every change of it"))
            .EnabledWhen([this] { return m_referable; });
        form.Check("attach", tr("&Attach to same parent"), m_options.attach)
            .Tip(tr("The copies join the original's group; off leaves them outside any"))
            .EnabledWhen([this] { return m_hasParent; });
    });
    AddStepRows("scale", tr("&Scaling"), m_options.scale);
    AddStepRows("rotation", tr("&Rotation"), m_options.rotation);
    AddStepRows("translation", tr("&Translation"), m_options.translation);
    AddOrbitRows();

    QPushButton* reset = GetButtons().addButton(tr("Reset to &Defaults"), QDialogButtonBox::ResetRole);
    reset->setObjectName("reset");
    reset->setAutoDefault(false);
    connect(reset, &QPushButton::clicked, this, [this] {
        ResetToDefaults();
        GetForm().Reload();
    });
}

void CDlgCopyObject::AddStepRows(const QString& key, const QString& title, DuplicateOptions::Step& step)
{
    Form& form = GetForm();
    const auto isOn = [&step] { return step.on; };
    form.Gap();
    MakeHeading(*form.Check(key, title, step.on).Get());
    form.Radio(key + "Mode", {}, 2, {tr("Offset (values are added)"), tr("Factor (values are multiplied)")},
               {[&step] { return static_cast<int>(step.isFactor); }, [&step](int index) { SetFactor(step, index); }})
        .EnabledWhen(isOn);
    const auto addFields = [&] {
        for (int axis = 0; axis < 3; ++axis)
            form.Float(key + kAxisNames[axis], kAxisNames[axis], step.value[axis]);
    };
    form.Line({}, addFields).EnabledWhen(isOn);
}

void CDlgCopyObject::AddOrbitRows()
{
    Form& form = GetForm();
    const auto setOn = [this](bool on) {
        m_options.orbitOn = on;
        if (on && !m_options.scale.on && !m_options.translation.on)
            m_options.rotation.on = true;
    };
    form.Gap();
    MakeHeading(*form.Check("orbit", tr("Or&bit"), {[this] { return m_options.orbitOn; }, setOn})
                     .Tip(tr("Swings each copy on about the origin, by these angles"))
                     .Get());
    const auto addFields = [&] {
        for (int axis = 0; axis < 3; ++axis) {
            form.Float(QString("orbit") + kAxisNames[axis], kAxisNames[axis],
                       {[=, this] { return m_options.orbit[axis]; },
                        [=, this](double degrees) { SetOrbitAngle(axis, degrees); }});
        }
    };
    form.Line({}, addFields).EnabledWhen([this] { return m_options.orbitOn; });
}

void CDlgCopyObject::SetOrbitAngle(int axis, double degrees)
{
    if (NearlyEqual(std::exchange(m_options.orbit[axis], degrees), degrees) || NearlyEqual(degrees, 0.0) ||
        m_copiesTyped)
        return;
    // A full ring with the original, each facing the axis.
    m_options.copies =
        static_cast<int>(std::clamp<double>(std::abs(360.0 / degrees) - 1, 1, DuplicateOptions::kMaxCopies));
    if (m_options.rotation.value.NearlyEquals({}))
        m_options.rotation.value[axis] = degrees;
}

void CDlgCopyObject::ResetToDefaults()
{
    m_options = {.attach = m_hasParent};
    m_copiesTyped = false;
}

void CDlgCopyObject::KeepToWhatIsAllowed()
{
    m_options.copies = std::clamp(m_options.copies, 1, DuplicateOptions::kMaxCopies);
    m_options.attach &= m_hasParent;
    m_options.references &= m_referable;
}

void CDlgCopyObject::done(int result)
{
    CommitTyping();
    if (RegistryKey key; key.Create(RegistryKeyPath(kDuplicationKey))) {
        key.WriteDword(kCopies, m_options.copies);
        ForStoredValues(
            m_options, [&](const std::string& name, bool value) { key.WriteBool(name, value); },
            [&](const std::string& name, double value) { key.WriteDouble(name, value); });
    }
    FormDialog::done(result);
}

} // namespace zelto
