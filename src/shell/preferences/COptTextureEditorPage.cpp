/*
 * Lays out the options of the materials editor and of pasting, with each row bound to a member of
 * m_options. Whether a pasted object shares an equal material or gets a copy can be chosen only
 * while DontAskTexOnPaste is set; the condition reads the edited options, so it follows the box
 * above it.
 */
#include "shell/preferences/COptTextureEditorPage.h"

namespace zelto {

COptTextureEditorPage::COptTextureEditorPage(PreferenceValues& values, EditSession& session)
    : PreferencePage(values, session)
{
    CheckWithNote("reducePreview", tr("Do a colorreduction pass after Material Previews"), m_options.ReducePreview,
                  tr("(on 256-color desktops)"))
        .Tip(tr("Stored, but means nothing on a true-color display"));
    Check("useAddMenus", tr("Use 'Add ..' submenu on Material Editor context menus"), m_options.UseAddMenus);
    Gap();
    Check("dontAskOnPaste", tr("Do not ask whether to use material references on pasting object"),
          m_options.DontAskTexOnPaste);
    Check("useReferenceIfSame", tr("Use reference to existing materials if the materials are the same"),
          m_options.UseTexRefIfSame)
        .Tip(tr("Off gives a pasted object a copy of its material"))
        .EnabledWhen([this] { return m_options.DontAskTexOnPaste; });
    Gap();
    Folder("libraryPath", tr("Material Libraries are found in:"), m_options.TextureLibraryPath);
}

} // namespace zelto
