/*
 * Fills a page with six check boxes, each tied to one field of `m_options`. The constructor does
 * all of it, and the page adds no handling of its own, so what happens when a box is ticked or the
 * page is cancelled rests with `PreferencePage`.
 */
#include "shell/preferences/COptCompatibilityPage.h"

namespace zelto {

COptCompatibilityPage::COptCompatibilityPage(PreferenceValues& values, EditSession& session)
    : PreferencePage(values, session)
{
    CheckWithNote("switchAfterCreate", tr("Switch to Modify Tab after Creating object"),
                  m_options.SwitchToModifyAfterCreate,
                  tr("(Pressing Shift during create will override this setting and not switch)"));
    // The tip is set on what the call returns and so belongs to this row alone; the note is passed
    // in and is a separate text.
    CheckWithNote("switchAfterSelect", tr("Switch to Modify Tab after Selecting object"),
                  m_options.SwitchToModifyAfterSelect,
                  tr("(Pressing Shift during select will override this setting and not switch)"))
        .Tip(tr("For an object that is picked in the browser, or after Select in a pane's menu"));
    // The note only tells the user of the condition; nothing here makes the box depend on it.
    CheckWithNote("renderToBackdrop", tr("Always render to backdrop of 3D-View"), m_options.RenderToBackdrop,
                  tr("(Only available with POV-Ray and with enabled GUI Extensions)"));
    Check("selectOnClick", tr("Select contents of edit fields when they receive the focus"), m_options.SelectOnClick);
    Gap();
    Check("leaveEditOnOK", tr("Kill focus of edit fields on Transformation dialog when left by Enter"),
          m_options.LeaveEditOnOK)
        .Tip(tr("After Enter the keys work on the scene again"));
    Gap();
    Check("switchMoveMode", tr("Switch transformation mode to non-limited channel on selection"),
          m_options.SwitchMoveModeOnLock)
        .Tip(tr("Selecting an object that can only be rotated, for one, makes drags rotate"));
}

} // namespace zelto
