/*
 * Binds the editor's import, export and library manager commands to their handlers. Imports and
 * exports work on the document shown in the editor, while the manager needs the scene shown and
 * the libraries settled first. The libraries in the manager's panes are remembered from one
 * opening to the next.
 */
#include "TextureEd/library/LibraryCommands.h"

#include "TextureEd/MaterialEdits.h"
#include "TextureEd/library/CDlgTextureExport.h"
#include "TextureEd/library/CDlgTextureLibManager.h"
#include "editing/EditSession.h"
#include "foundation/files/FileSelector.h"
#include "materials/CTextureDoc.h"
#include "materials/library/LibraryImport.h"

namespace zelto {

LibraryCommands::LibraryCommands(MaterialEdits& edits, SceneRender& link, QWidget& window)
    : m_edits(edits), m_link(link), m_window(window)
{
    Add(CommandId::MaterialImportAppend, [this] { OnImport(ImportMode::Append); });
    Add(CommandId::MaterialImportMerge, [this] { OnImport(ImportMode::Merge); });
    Add(CommandId::MaterialImportReplaceOnly, [this] { OnImport(ImportMode::ReplaceOnly); });
    Add(CommandId::MaterialImportReplaceAppend, [this] { OnImport(ImportMode::ReplaceAndAppend); });
    Add(CommandId::MaterialExport, [this] { OnExport(); });
    Add(CommandId::MaterialLibraries, [this] { OnLibraries(); });
}

void LibraryCommands::OnImport(ImportMode mode)
{
    const SceneContext& context = m_edits.GetSession().GetContext();
    std::string path;
    // The order counts: no file is asked for if the document can't take the import, and the
    // confirmation needs the chosen path.
    if (!CanImport(m_edits.GetDoc(), mode, context.user) ||
        !context.files.PromptForFilename(path, prompts::kImportLibrary, FileMustExist) ||
        !ConfirmImport(mode, path, context.user))
        return;
    // A merge goes into the scene's materials. Change works on the shown document, so the scene
    // must be shown before it.
    if (mode == ImportMode::Merge)
        m_edits.ShowScene();
    m_edits.Change([&](CTextureDoc& doc) { ImportMaterials(doc, path, mode, &context.user); });
}

void LibraryCommands::OnExport()
{
    if (m_edits.GetDoc().GetModel().IsEmpty())
        m_edits.Tell(MaterialEdits::tr("Nothing to export."), MessageIcon::Information);
    else
        CDlgTextureExport(m_edits, &m_window).exec();
}

void LibraryCommands::OnLibraries()
{
    if (!m_edits.AskToSaveLibraries())
        return;
    m_edits.ShowScene();
    CDlgTextureLibManager manager(m_edits, m_link, m_lastLibraries, &m_window);
    manager.exec();
    // Read while the manager still exists, as the paths come from its panes.
    m_lastLibraries = manager.GetLibraries();
    m_edits.NotifyThumbnailsChanged();
}

} // namespace zelto
