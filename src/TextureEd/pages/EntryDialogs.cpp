#include "TextureEd/pages/EntryDialogs.h"

#include "controls/Keyboard.h"
#include "controls/number/CNumericEdit.h"
#include "foundation/UserInterface.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/Text.h"

#include <QLineEdit>

#include <algorithm>

namespace zelto {

namespace {

/// Leaves room for the titles.
constexpr int kFormWidth = 300;

/// What is typed next replaces the field's text.
void StartIn(QWidget& field)
{
    field.setFocus(Qt::TabFocusReason);
    LineEditOf(&field)->selectAll();
}

/// Answers false, for `Validate`.
bool Complain(UserInterface& user, const QString& text, QWidget& field)
{
    user.Tell(text.toStdString(), MessageIcon::Warning);
    StartIn(field);
    return false;
}

} // namespace

CDlgMapEntryCreate::CDlgMapEntryCreate(double position, QWidget* parent)
    : FormDialog(tr("Create/Edit Map Entry"), parent), m_position(position)
{
    GetForm()
        .Slider("position", tr("Position:"), Range{0, 1, 3}.Soft(), {1, 0.1}, m_position)
        .Tip(tr("Where the entry lies in its map, from 0 to 1. In an average it is the entry's weight."));
    GetForm().setMinimumWidth(kFormWidth);
}

CDlgFTEntry::CDlgFTEntry(Mode mode, const BitmapIndexValue& entry, std::vector<int> takenIndexes, UserInterface& user,
                         QWidget* parent)
    : FormDialog(mode == Mode::Filter ? tr("Filter Entry") : tr("Transmit Entry"), parent),
      m_entry{std::clamp(entry.index, 0, 255), std::clamp(entry.value, 0.0, 1.0)},
      m_takenIndexes(std::move(takenIndexes)), m_user(user)
{
    m_indexField = GetForm()
                       .Integer("index", tr("&Index:"), {0, 255, 0, 400, true}, m_entry.index)
                       .Tip(tr("The number of the color in the picture's palette. A paint program shows it."))
                       .Get();
    GetForm()
        .Number("amount", mode == Mode::Filter ? tr("Filter:") : tr("Transmit:"), {0, 1, 3, 2, true}, m_entry.value)
        .Tip(tr("How much light this color lets through, from 0 to 1."));
    GetForm().setMinimumWidth(kFormWidth);
}

bool CDlgFTEntry::Validate()
{
    return std::ranges::count(m_takenIndexes, m_entry.index) == 0 ||
           Complain(m_user, tr("Index already exists."), *m_indexField);
}

CDlgSlopemapEntry::CDlgSlopemapEntry(const SlopemapEntry& entry, UserInterface& user, QWidget* parent)
    : FormDialog(tr("Slopemap entry"), parent), m_user(user)
{
    AddField(m_position, "number", tr("&Num:"), entry.value, tr("The place along the pattern, from 0 to 1."));
    AddField(m_height, "height", tr("&Height:"), entry.point.x,
             tr("How high the surface looks there, usually from 0 to 1."));
    AddField(m_slope, "slope", tr("&Slope:"), entry.point.y, tr("0 is level, 1 rises at 45 degrees, -1 falls."));
    GetForm().setMinimumWidth(kFormWidth);
    GetForm().Reload();
    StartIn(*m_position.editor);
}

void CDlgSlopemapEntry::AddField(Field& field, const QString& key, const QString& caption, double value,
                                 const QString& tip)
{
    field.text = QString::number(value, 'f', 3).toStdString();
    field.editor = GetForm().Text(key, caption, field.text).Tip(tip).Get();
}

bool CDlgSlopemapEntry::Validate()
{
    const auto parse = [](Field& field) {
        return !Trim(field.text).empty() && ParseDouble(Trim(field.text), field.value);
    };
    if (!parse(m_position) || m_position.value < 0 || m_position.value > 1)
        return Complain(m_user, tr("Please enter a number between 0.0 and 1.0."), *m_position.editor);
    if (!parse(m_height))
        return Complain(m_user, tr("Please enter a height."), *m_height.editor);
    return parse(m_slope) || Complain(m_user, tr("Please enter a slope."), *m_slope.editor);
}

} // namespace zelto
