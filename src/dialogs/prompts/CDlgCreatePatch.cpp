/*
 * Builds a form of three radio buttons, each followed by a line of count fields that is enabled
 * only while its kind is chosen. Two copies of each number are in play: the form keeps the entered
 * one in `Count::value`, while `Validate` reads the raw text of the fields, so that the Create
 * button can follow the typing. `Shape` works from the entered values and hands them to the create
 * function of the patch that matches the chosen kind.
 */
#include "dialogs/prompts/CDlgCreatePatch.h"

#include "controls/HelpTopic.h"
#include "controls/Keyboard.h"
#include "controls/number/CNumericEdit.h"
#include "model/objects/patches/Patch.h"

#include <QButtonGroup>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>

namespace zelto {

CDlgCreatePatch::CDlgCreatePatch(QWidget* parent)
    : FormDialog(tr("Create a Bezier Patch"), parent), m_columns{PatchNet::kMaxSubPatches},
      m_rows{PatchNet::kMaxSubPatches}, m_segments2{PatchNet::kMaxCylinder2Segments},
      m_segments4{PatchNet::kMaxCylinder4Segments}, m_kinds(new QButtonGroup(this))
{
    SetHelpTopic(*this, HelpTopic::BezierPatch);
    GetButtons().button(QDialogButtonBox::Ok)->setText(tr("Create"));
    GetForm().Note(tr("What type of Bezier Patch would you like to create?"));
    AddKind(kFlatSheet, tr("&Flat Sheet"), [this] {
        AddCount("columns", m_columns, tr("x"));
        AddCount("rows", m_rows, tr("patches"));
    });
    AddKind(kCylinder2, tr("Cylinder (&2-Sheet)"), [this] { AddCount("segments2", m_segments2, tr("patches high")); });
    AddKind(kCylinder4, tr("Cylinder (&4-Sheet)"), [this] { AddCount("segments4", m_segments4, tr("patches high")); });

    connect(m_kinds, &QButtonGroup::idClicked, this,
            [this](int kind) { GetForm().Commit({}, [&] { m_kind = static_cast<Kind>(kind); }); });
    const auto enableCreate = [this] { GetButtons().button(QDialogButtonBox::Ok)->setEnabled(Validate()); };
    GetForm().OnReload(enableCreate);
    // The field pointers are set by `AddCount`, so this loop has to come after the three `AddKind`
    // calls. Listening to the text, not to the entered value, updates the button with each
    // keystroke.
    for (const Count* count : {&m_columns, &m_rows, &m_segments2, &m_segments4})
        connect(count->field, &QLineEdit::textChanged, this, enableCreate);
}

void CDlgCreatePatch::AddKind(Kind kind, const QString& text, const std::function<void()>& addCounts)
{
    Form& form = GetForm();
    auto* button = new QRadioButton(text);
    button->setChecked(kind == m_kind);
    m_kinds->addButton(button, kind);
    form.Custom(QString("kind%1").arg(kind), {}, button);
    form.Line(" ", addCounts).EnabledWhen([this, kind] { return m_kind == kind; });
}

void CDlgCreatePatch::AddCount(const QString& key, Count& count, const QString& behind)
{
    count.field = LineEditOf(GetForm().Integer(key, {}, 1, count.maximum, count.value).Narrow().Get());
    auto unit = GetForm().Custom(key + "Unit", {}, new QLabel(behind));
    // The address tells which count this is: the "x" stands between columns and rows on one line
    // and is kept narrow.
    if (&count == &m_columns)
        unit.Narrow();
}

int CDlgCreatePatch::Count::GetTyped() const
{
    // `toInt` gives 0 for an empty or non-numeric text, which then fails the lower limit like a
    // typed 0.
    const int typed = field->text().toInt();
    return typed >= 1 && typed <= maximum ? typed : 0;
}

bool CDlgCreatePatch::Validate()
{
    if (m_kind != kFlatSheet)
        return (m_kind == kCylinder2 ? m_segments2 : m_segments4).GetTyped() > 0;
    // An invalid field counts as 0 and makes the product 0, so one test covers both fields. The
    // limit holds for the product: each field alone may reach `kMaxSubPatches`, but with 2 columns
    // only half as many rows pass.
    const int count = m_columns.GetTyped() * m_rows.GetTyped();
    return count > 0 && count <= PatchNet::kMaxSubPatches;
}

bool CDlgCreatePatch::Shape(Patch& patch) const
{
    if (m_kind == kFlatSheet)
        return patch.CreateFlatSheet(m_columns.value, m_rows.value);
    return m_kind == kCylinder2 ? patch.CreateCylinder2(m_segments2.value) : patch.CreateCylinder4(m_segments4.value);
}

} // namespace zelto
