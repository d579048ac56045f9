/*
 * Edits a node's color map through a ramp control, which works on the map of the working copy and
 * knows the current entry. The color rows of ColorPage and the position field read and write that
 * entry, so a new selection reloads the form. Buttons run their change inside a form commit, while
 * dragging a marker is one live change from the first move to the release. CanEdit decides which
 * rows are enabled, and the methods behind the buttons count on it.
 */
#include "TextureEd/pages/color/CDlgTColormap.h"

#include "controls/color/CCtrlColormap.h"
#include "controls/number/CNumericEdit.h"
#include "imaging/color/ColorMap.h"

#include <algorithm>

namespace zelto {

CDlgTColormap::CDlgTColormap(const PageHost& host) : ColorPage(tr("Colormap"), host), m_ramp(new CCtrlColormap)
{
    AddRamp();
    AddButtons();
    AddPosition();
    AddColorRows(FineMarks::FilterTransmit, [this] { return CanEdit(1); });
}

void CDlgTColormap::AddRamp()
{
    Form& form = GetForm();
    form.Custom("ramp", {}, m_ramp)
        .EnabledWhen([this] { return CanEdit(0); })
        .Tip(tr("The colors along the pattern, with their filter and transmit below.\n"
                "Click a swatch to edit its color, and drag a marker to move it."));
    form.OnReload([this] { m_ramp->Redraw(); });
    // The position and color rows show the current entry, so they must load again when another one
    // is selected.
    connect(m_ramp, &CCtrlColormap::currentEntryChanged, &form, &Form::Reload);
    connect(m_ramp, &CCtrlColormap::entryPairPicked, this, &CDlgTColormap::CopyColor);
    // The change begins with the first move: a click on a marker only selects it.
    connect(m_ramp, &CCtrlColormap::entryMoved, &form, &Form::BeginLiveChange);
    connect(m_ramp, &CCtrlColormap::entryMoved, &form, &Form::Reload);
    connect(m_ramp, &CCtrlColormap::dragFinished, &form, &Form::EndLiveChange);
}

void CDlgTColormap::AddButtons()
{
    Form& form = GetForm();
    // Wraps the change in a commit, so the methods passed here alter the map without committing
    // themselves.
    const auto button = [&](const char* key, const QString& text, void (CDlgTColormap::*change)()) {
        return form.Button(key, text, [this, change] { GetForm().Commit(Change::Value, [&] { (this->*change)(); }); });
    };
    const auto hasEnds = [this] { return CanEdit(CCtrlColormap::kMinEntries); };
    form.Line({}, [&] {
        button("add", tr("Add"), &CDlgTColormap::AddEntry)
            .EnabledWhen([this] { return ProposeEntry().has_value(); })
            .Tip(tr("Adds an entry beside the current one. A map holds up to 25."));
        button("delete", tr("Delete"), &CDlgTColormap::DeleteEntry)
            .EnabledWhen([this] { return CanEdit(CCtrlColormap::kMinEntries + 1); })
            .Tip(tr("Deletes the current entry. Two must stay."));
        // Only starts the picking. The map changes later, in CopyColor, when the ramp reports both
        // swatches.
        form.Button("copy", tr("Copy"), [this] { m_ramp->PickEntryPair(); })
            .EnabledWhen(hasEnds)
            .Tip(tr("Copies a color: click its swatch, then the swatch that is to take it."));
        button("mirror", tr("Mirror"), &CDlgTColormap::Mirror)
            .EnabledWhen(hasEnds)
            .Tip(tr("Turns the map from left to right."));
        button("spaceEvenly", tr("Space Evenly"), &CDlgTColormap::SpaceEvenly)
            .EnabledWhen(hasEnds)
            .Tip(tr("Puts the same distance between all entries."));
    });
}

void CDlgTColormap::AddPosition()
{
    // The gap the current entry may move in, so that the entries stay in order. There is none when
    // a neighbour position is missing, the width is not finite or the two do not ascend; the field
    // is then disabled. Neighbours at 0.2 and 0.6 give a range from 0.2 to 0.6.
    const auto freedom = [this]() -> std::optional<Range> {
        const auto neighbours = m_ramp->GetNeighbourPositions(m_ramp->GetCurrentEntry());
        if (!neighbours || !std::isfinite(neighbours->next - neighbours->previous) ||
            neighbours->previous >= neighbours->next)
            return std::nullopt;
        return Range{neighbours->previous, neighbours->next, 3, 1, true};
    };
    const auto get = [this] {
        // An empty map has no current entry to ask, so the field shows 0.
        return m_ramp->GetEntryCount() > 0 ? m_ramp->GetEntryPosition(m_ramp->GetCurrentEntry()) : 0;
    };
    const auto set = [this](double position) { m_ramp->GetEntry(m_ramp->GetCurrentEntry()).SetPosition(position); };

    Form& form = GetForm();
    const auto addField = [&] {
        CNumericEdit* field = form.Number("position", tr("Color Position:"), {0, 1, 3}, {get, set}).Get();
        form.OnReload([field, freedom, get] {
            // The range depends on the current entry and is set anew at each reload, before the
            // value that belongs in it.
            field->SetRange(freedom().value_or(Range{0, 1, 3}));
            field->SetValue(get());
        });
    };
    form.Line({}, addField)
        .EnabledWhen([this, freedom] { return CanEdit(1) && freedom(); })
        .Tip(tr("Where the current entry lies, between its neighbours. Close entries give a sharp edge."));
}

void CDlgTColormap::OnWorkingCopyChanged()
{
    // Without a working copy there is no map to refer to, and GetMap must not be called.
    m_ramp->SetColorMap(HasWorkingCopy() ? &GetMap() : nullptr);
}

CColorModel CDlgTColormap::GetColor() const
{
    return m_ramp->GetEntryCount() > 0 ? CColorModel(m_ramp->GetEntry(m_ramp->GetCurrentEntry())) : CColorModel();
}

void CDlgTColormap::SetColor(const CColorModel& color)
{
    // Replaces only the color part of the entry and leaves its position alone.
    static_cast<CColorModel&>(m_ramp->GetEntry(m_ramp->GetCurrentEntry())) = color;
}

ColorRanges CDlgTColormap::GetRanges() const
{
    const ColorMap& map = GetMap();
    return {map.minRGB, map.maxRGB, map.minFilterTransmit, map.maxFilterTransmit};
}

void CDlgTColormap::SetRanges(const ColorRanges& ranges)
{
    ColorMap& map = GetMap();
    map.minRGB = ranges.rgbMinimum;
    map.maxRGB = ranges.rgbMaximum;
    map.minFilterTransmit = ranges.filterTransmitMinimum;
    map.maxFilterTransmit = ranges.filterTransmitMaximum;
}

bool CDlgTColormap::CanEdit(int entries) const
{
    // With 0 this asks only whether the map is editable at all; with 1 it also makes sure that
    // there is a current entry to work on.
    return GetWorkingCopy().GetKind() != NodeKind::Halo && m_ramp->GetEntryCount() >= entries;
}

std::optional<ColorMapEntry> CDlgTColormap::ProposeEntry() const
{
    if (!CanEdit(CCtrlColormap::kMinEntries))
        return std::nullopt;
    // The last entry has no right neighbour, so it uses the gap on its left. With four entries and
    // entry 3 current, the index becomes min(3, 2) = 2, and the new entry falls between 2 and 3.
    const int index = std::min(m_ramp->GetCurrentEntry(), m_ramp->GetEntryCount() - 2);
    const ColorMapEntry &left = m_ramp->GetEntry(index), &right = m_ramp->GetEntry(index + 1);
    const ColorMapEntry entry(MixColors(left.GetColor(), right.GetColor(), 0.5),
                              (left.GetPosition() + right.GetPosition()) / 2);
    return m_ramp->FindPlace(entry.GetPosition()) ? std::optional(entry) : std::nullopt;
}

void CDlgTColormap::AddEntry()
{
    // The ramp's result is used without a check because ProposeEntry has just found a place for
    // this same position.
    if (const std::optional<ColorMapEntry> entry = ProposeEntry())
        m_ramp->SetCurrentEntry(*m_ramp->AddEntry(entry->GetPosition(), entry->GetColor()));
}

void CDlgTColormap::DeleteEntry()
{
    const int index = m_ramp->GetCurrentEntry();
    if (!m_ramp->DeleteEntry(index))
        return;
    // When an end entry goes, its neighbour moves out to 0 or 1, so the map still spans the whole
    // pattern. The count is already the reduced one: deleting entry 3 of four leaves three, and
    // index 3 equals that count.
    if (index == 0)
        GetMap().entries.front().SetPosition(0);
    else if (index == m_ramp->GetEntryCount())
        GetMap().entries.back().SetPosition(1);
}

void CDlgTColormap::Mirror()
{
    // Both steps are needed to keep the positions ascending. Entries at 0, 0.3 and 1 are reversed
    // to 1, 0.3 and 0, then become 0, 0.7 and 1.
    std::ranges::reverse(GetMap().entries);
    for (ColorMapEntry& entry : GetMap().entries)
        entry.SetPosition(1 - entry.GetPosition());
}

void CDlgTColormap::SpaceEvenly()
{
    // The index is a double so that the division keeps its fraction: five entries land on 0, 0.25,
    // 0.5, 0.75 and 1. A single entry would divide zero by zero, so the minimum set on the button
    // matters here.
    for (double index = 0; ColorMapEntry & entry : GetMap().entries)
        entry.SetPosition(index++ / (GetMap().GetCount() - 1));
}

void CDlgTColormap::CopyColor(int source, int target)
{
    // This is called by the ramp's signal and not by a wrapped button, so it commits by itself.
    // The target keeps its position.
    GetForm().Commit(Change::Value,
                     [&] { static_cast<CColorModel&>(m_ramp->GetEntry(target)) = m_ramp->GetEntry(source); });
}

} // namespace zelto
