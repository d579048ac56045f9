#pragma once

#include "TextureEd/library/PaneEdits.h"
#include "TextureEd/library/PaneLibraries.h"

#include <QDialog>

class QMenuBar;

namespace zelto {

class SceneRender;

/// Shows two libraries side by side, or one beside the scene's materials, to make, fill and tidy them.
class CDlgTextureLibManager : public QDialog {
    Q_OBJECT

public:
    /// The editor must show the scene's materials, and hold no library with unsaved changes. The first pane that
    /// `libraries` leaves free gets the scene's materials. Thumbnails are rendered over `link`.
    CDlgTextureLibManager(MaterialEdits& edits, SceneRender& link, const PaneLibraries& libraries, QWidget* parent);

    PaneLibraries GetLibraries() const;

    /// Asks for each library that has unsaved changes; Cancel keeps the window open.
    void done(int result) override;

    // ---- Called by no program so far.

    /// Lets the user choose a library, and deletes nothing.
    void OnDeleteLibrary();

private:
    /// The buttons that take materials from one pane to the other.
    struct Transfer {
        LibraryPane* source;
        QAction* copy;
        QAction* move;
    };

    QMenuBar* MakeMenus();
    QLayout* MakeMiddleColumn();
    void ConnectPane(LibraryPane& pane);
    void RestorePlacement();
    void UpdateCopyMoveButtons();

    void OnNewLibrary(LibraryPane& pane);
    void OnOpenLibrary(LibraryPane& pane);
    void OnSaveLibrary(LibraryPane& pane);
    /// An empty path stands for the scene. A file that can't be read is told of, and changes nothing.
    void LoadPane(LibraryPane& pane, const std::string& path);
    /// False when the user wants to stay.
    bool AskSaveLibrary(LibraryPane& pane);
    void NoteSaved(LibraryPane& pane);
    void DropChanges(LibraryPane& pane);
    void RenderThumbnails(LibraryPane& pane, bool all);

    const std::string& GetRootFolder() const;

    MaterialEdits& m_edits;
    SceneRender& m_link;
    LibraryPane* m_left;
    LibraryPane* m_right;
    PaneEdits m_paneEdits;
    std::vector<Transfer> m_transfers;
};

} // namespace zelto
