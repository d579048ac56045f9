#pragma once

#include "TextureEd/EditorCommands.h"
#include "TextureEd/library/LibraryCommands.h"
#include "controls/commands/CommandRouter.h"
#include "materials/tree/CTreeViewer.h"

#include <QMainWindow>
#include <QTimer>

class QLabel;
class QPushButton;
class QToolButton;

namespace zelto {

class CItemViewer;
class CTextViewer;
class CTreeCtrlViewer;
class MaterialEdits;
class PreviewPane;
class SceneRender;

/// The window of the materials editor: the libraries, the shown materials as a tree, the pages of the current node, and
/// its material's picture and text.
/// It stays open beside the main window, and follows the scene and its selection.
class CDlgTextureEditor : public QMainWindow, private CTreeViewer {
    Q_OBJECT

public:
    /// The keys that save, export and stop a render reach `mainCommands` from here too. Previews go over `link`.
    CDlgTextureEditor(MaterialEdits& edits, CommandRouter& mainCommands, SceneRender& link, QWidget* parent);
    ~CDlgTextureEditor() override;

    void FocusTree();

    // ---- Called by no program so far.

    CommandRouter& GetCommands() { return m_router; }

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    void BorrowCommands(CommandRouter& mainCommands);
    void AddMenus();
    void AddToolBar();
    void AddPanes();
    QWidget* MakeBrowser();
    QWidget* MakeTreePane();
    QWidget* MakeSidePane();
    void ShowContextMenu(const QPoint& point);
    QPushButton* MakeButton(const QString& key, const QString& text, CommandId command);
    void RestorePlacement();

    std::vector<CTreeViewer*> GetViewers();
    void AttachViewers();
    void DetachViewers();
    void UpdateDocumentTitle();
    void UpdateButtons();
    QString DescribeTarget() const;
    void OnCurrentChanged(const CTreePosition&) override { UpdateButtons(); }
    void OnCurrentCleared() override { m_updateSoon.start(); }
    void OnRefresh() override { UpdateButtons(); }

    MaterialEdits& m_edits;
    EditorCommands m_commands;
    LibraryCommands m_libraryCommands;
    CommandRouter m_router;
    QTimer m_updateSoon;
    CTreeCtrlViewer* m_tree;
    CItemViewer* m_pages;
    CTextViewer* m_text;
    PreviewPane* m_preview;
    QLabel* m_target;
    QLabel* m_documentName;
    QToolButton* m_showBrowser;
};

} // namespace zelto
