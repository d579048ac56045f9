#pragma once

#include "TextureEd/EditorCommands.h"
#include "controls/commands/CommandRouter.h"
#include "materials/tree/CTreeViewer.h"

#include <QMainWindow>
#include <QTimer>

class QLabel;
class QPushButton;

namespace zelto {

class CItemViewer;
class CTextViewer;
class CTreeCtrlViewer;
class MaterialEdits;

/// The window of the materials editor: the shown materials as a tree, the pages of the current node, and its text.
/// It stays open beside the main window, and follows the scene and its selection.
class CDlgTextureEditor : public QMainWindow, private CTreeViewer {
    Q_OBJECT

public:
    /// The keys that save and render reach `mainCommands` from here too.
    CDlgTextureEditor(MaterialEdits& edits, CommandRouter& mainCommands, QWidget* parent);
    ~CDlgTextureEditor() override;

    CommandRouter& GetCommands() { return m_router; }
    void FocusTree();

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    void BorrowCommands(CommandRouter& mainCommands);
    void AddMenus();
    void AddToolBar();
    void AddPanes();
    QWidget* MakeSidePane();
    void ShowContextMenu(const QPoint& point);
    QPushButton* MakeButton(const QString& key, const QString& text, CommandId command);
    void RestorePlacement();
    void SaveSettings() const;

    std::vector<CTreeViewer*> GetViewers();
    void AttachViewers();
    void DetachViewers();
    void UpdateButtons();
    QString DescribeTarget() const;
    void OnCurrentChanged(const CTreePosition&) override { UpdateButtons(); }
    void OnCurrentCleared() override { m_updateSoon.start(); }
    void OnRefresh() override { UpdateButtons(); }

    MaterialEdits& m_edits;
    EditorCommands m_commands;
    CommandRouter m_router;
    QTimer m_updateSoon;
    CTreeCtrlViewer* m_tree;
    CItemViewer* m_pages;
    CTextViewer* m_text;
    QLabel* m_target;
};

} // namespace zelto
