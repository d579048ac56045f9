/*
 * Lays out the general options in three sections. Most rows edit m_options, while the visibility
 * level and the length of the recent file list are separate numbers that the constructor passes on
 * by reference. All of these wait for the sheet to commit them, except that the button for
 * clearing the undo stack acts on the session at once.
 */
#include "shell/preferences/COptZeltoPage.h"

#include "controls/form/PathEdit.h"
#include "controls/number/CNumericEdit.h"
#include "editing/EditSession.h"
#include "model/CZeltoDoc.h"

namespace zelto {

COptZeltoPage::COptZeltoPage(PreferenceValues& values, EditSession& session) : PreferencePage(values, session)
{
    // The base class keeps only the options out of values, so the two numbers beside them have to
    // be handed to the functions that make their rows.
    Section(tr("Panes"), [&] { AddPaneRows(values.visibilityLevel); });
    Section(tr("Editing and exporting"), [this] { AddEditingRows(); });
    Section(tr("Scene files"), [&] { AddFileRows(values.recentFileCount); });
}

void COptZeltoPage::AddPaneRows(int& visibilityLevel)
{
    Check("textureProxies", tr("Show Material pro&xies (Alt-Shift-T)"), m_options.TextureProxies)
        .Tip(tr("Outlines that show how a material is mapped onto its object"));
    Radio("localAxis", tr("Show Local Ax&is (Alt-Shift-A) "), 2,
          {tr("None"), tr("Selected only"), tr("Selected and subobjects"), tr("All")}, m_options.ShowLocalAxis);
    // Bound to the copy in PreferenceValues, not to the document; CPreferenceSheet::Commit carries
    // it over as an edit of the scene.
    Integer("visibilityLevel", tr("&Global Visibility Level:"), {1, CZeltoDoc::kShowAllLevel, 0, 20, true},
            visibilityLevel)
        .Tip(tr("Objects above this level are not drawn. It is saved with the scene."));
}

void COptZeltoPage::AddEditingRows()
{
    Check("autoName", tr("&Automatically assign a name to new objects"), m_options.AutoNameOnCreate);
    Check("checkTextures", tr("&Check that all objects have textures before exporting (Alt-V)"),
          m_options.CheckTexturesBeforeExport);
    Check("askBeforeExport", tr("&Prompt before exporting over existing script"), m_options.AskBeforeExport)
        .Tip(tr("Export and Raytrace ask before they replace the scene's POV-Ray file"));
    Line(tr("&Undo Buffer retains:"), [this] {
        // The limits are the undo stack's own constants, so the field follows when they change.
        Integer("undoSize", {}, {UndoStack::kMinCapacity, UndoStack::kMaxCapacity, 0, 100, true},
                m_options.UndoBufferSize);
        Note(tr("actions"));
        const auto clear = [this] {
            // Works on the live stack instead of the edited values, so cancelling the sheet cannot
            // bring the actions back. The signal reports that.
            m_session.GetUndoStack().Clear();
            emit actedForGood();
        };
        // Off while there is nothing to forget, and so also after a click.
        Button("clearUndo", tr("C&lear"), clear)
            .Tip(tr("Forgets at once all that could be undone"))
            .EnabledWhen([this] { return m_session.GetUndoStack().GetCount() > 0; });
    });
}

void COptZeltoPage::AddFileRows(int& recentFileCount)
{
    Line(tr("&Recent File List contains:"), [&] {
        // Edits the copy in PreferenceValues; the list itself gets the new size in
        // CPreferenceSheet::Commit.
        Integer("recentFiles", {}, {1, 10, 0, 10, true}, recentFileCount).Tip(tr("Holds from the next start on"));
        Note(tr("files"));
        Note({});
    });
    Line({}, [this] {
        Check("saveThumbnails", tr("Save &Thumbnail to MDL"), m_options.MDLSaveThumbnails)
            .Tip(tr("The picture that the Open dialog shows of a scene"));
        Integer("thumbnailSize", tr("Si&ze:"), {32, 120, 0, 50, true}, m_options.MDLThumbnailSize)
            .Narrow()
            .EnabledWhen([this] { return m_options.MDLSaveThumbnails; });
    });
    Folder("modelPath", tr("Directories for &MDL files:"), m_options.ModelPath);
    // Folder() would make a folder chooser; this row needs a file with a filter, so it passes its
    // own control to Path.
    Path("startupScene", tr("Name of scene to l&oad on Startup:"),
         new CFileNameCtrl(CFileNameCtrl::Mode::ExistingFile, tr("Specify startup MDL file"),
                           tr("Zelto Scenes (*.mdl);;All Files (*)")),
         m_options.StartupScene);
    Check("loadStartupOnNew", tr("'New Scene' loads this scene"), m_options.LoadStartupOnNew);
    Check("loadLastScene", tr("Loa&d last edited scene on startup"), m_options.LoadLastScene);
}

} // namespace zelto
