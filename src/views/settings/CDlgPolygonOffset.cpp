/*
 * Builds a small window of four depth-offset fields, each bound through Setting to one member of
 * the pane's ViewSettings, so that an edit goes straight to the pane.
 */
#include "views/settings/CDlgPolygonOffset.h"

#include <QPushButton>

namespace zelto {

CDlgPolygonOffset::CDlgPolygonOffset(BaseView& pane) : PaneWindow(tr("PolygonOffset Settings"), pane)
{
    constexpr Range kOffset{-5, 5, 1, 4};
    Form& form = GetForm();
    form.Number("polyUnit", tr("Polygon Offset:"), kOffset, Setting<double>(&ViewSettings::polyUnit))
        .Tip(tr("Moves all faces away from the viewer, so that lines on them show"));
    form.Number("polyFact", tr("Polygon Factor:"), kOffset, Setting<double>(&ViewSettings::polyFact))
        .Tip(tr("The same, the more the steeper a face is seen"));
    form.Number("edgeUnit", tr("Edge Offset:"), kOffset, Setting<double>(&ViewSettings::edgeUnit))
        .Tip(tr("Moves the outline of the selected object away from the viewer; below 0, nearer"));
    form.Number("edgeFact", tr("Edge Factor:"), kOffset, Setting<double>(&ViewSettings::edgeFact))
        .Tip(tr("The same, the more the steeper a face is seen"));
    // PaneWindow starts without buttons; this one is made the default so that Enter presses it.
    GetButtons().addButton(QDialogButtonBox::Ok)->setDefault(true);
}

} // namespace zelto
