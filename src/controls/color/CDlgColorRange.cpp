/*
 * Edits a copy of the given limits, two number fields to a row. Pointers to members let AddRow
 * serve both pairs, and the fields write directly into m_ranges, from which GetRanges reads.
 */
#include "controls/color/CDlgColorRange.h"

#include "foundation/Maths.h"

#include <QLabel>

namespace zelto {

CDlgColorRange::CDlgColorRange(const ColorRanges& ranges, QWidget* parent)
    : FormDialog(tr("Color range values"), parent), m_ranges(ranges)
{
    Form& form = GetForm();
    form.Line(" ", [&] {
        form.Custom({}, {}, new QLabel(tr("Minimum")));
        form.Custom({}, {}, new QLabel(tr("Maximum")));
    });
    AddRow("rgb", tr("&RGB:"), &ColorRanges::rgbMinimum, &ColorRanges::rgbMaximum);
    AddRow("filterTransmit", tr("Filter + Transmit:"), &ColorRanges::filterTransmitMinimum,
           &ColorRanges::filterTransmitMaximum);
}

void CDlgColorRange::AddRow(const QString& key, const QString& caption, double ColorRanges::*minimum,
                            double ColorRanges::*maximum)
{
    const auto bind = [this](double ColorRanges::*limit) {
        return Binding<double>([this, limit] { return m_ranges.*limit; },
                               [this, limit, old = m_ranges.*limit](double value) {
                                   // `old` is the limit from when the row was built, not the last
                                   // one typed. A field that hands back 1.0000005 for 1 thus
                                   // leaves exactly 1, so small rounding in the field doesn't
                                   // count as a change.
                                   m_ranges.*limit = NearlyEqual(value, old) ? old : value;
                               });
    };
    Form& form = GetForm();
    form.Line(caption, [&] {
        form.Number(key + "Minimum", {}, Range{-10, 0, 1, 4}.Soft(), bind(minimum))
            .Tip(tr("The sliders' left end, usually 0. Values below 0 take light away."));
        form.Number(key + "Maximum", {}, Range{1, 10, 1, 4}.Soft(), bind(maximum))
            .Tip(tr("The sliders' right end, usually 1. Try 5 for colors that glow."));
    });
}

} // namespace zelto
