/*
 * Lays out a line with one number field for m_percentage, which GetPercentage hands to the caller;
 * the lights themselves are not changed here.
 */
#include "dialogs/settings/CDlgAdjustLighting.h"

#include "controls/HelpTopic.h"

#include <QLabel>

namespace zelto {

CDlgAdjustLighting::CDlgAdjustLighting(QWidget* parent) : FormDialog(tr("Global Lighting Adjustment"), parent)
{
    SetHelpTopic(*this, HelpTopic::Light);
    Form& form = GetForm();
    form.Line(tr("Adjust the intensity of all lights in the scene by:"), [&] {
        form.Number("percentage", {}, {-50, 100, 1, 80, true}, m_percentage)
            .Tip(tr("-50 halves the brightness, 100 doubles it. Undo does not take it back."));
        form.Note(tr("%")).Narrow();
    });
}

} // namespace zelto
