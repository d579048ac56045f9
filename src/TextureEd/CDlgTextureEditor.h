#pragma once

#include "controls/commands/CommandRouter.h"
#include "controls/commands/CommandSet.h"
#include "materials/tree/CTreeViewer.h"

#include <QMainWindow>
#include <QTimer>

class QLabel;
class QPushButton;

namespace zelto {

class CItemViewer;
class CTreeCtrlViewer;
class MaterialEdits;

/// The window of the materials editor: the open scene's materials as a tree, beside the pages of the current node.
/// It stays open beside the main window, and follows the scene and its selection.
class CDlgTextureEditor : public QMainWindow, private CTreeViewer {
    Q_OBJECT

public:
    /// The keys that save and render reach `mainCommands` from here too.
    CDlgTextureEditor(MaterialEdits& edits, CommandRouter& mainCommands, QWidget* parent);
    ~CDlgTextureEditor() override;

    CommandRouter& GetCommands() { return m_router; }

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private:
    void AddCommands();
    void BorrowCommands(CommandRouter& mainCommands);
    void AddBars();
    void AddPanes();
    QPushButton* MakeButton(const QString& key, const QString& text, CommandId command);
    void RestorePlacement();
    void SaveSettings() const;

    void AttachViewers();
    void DetachViewers();
    void UpdateButtons();
    QString DescribeTarget() const;
    void OnCurrentChanged(const CTreePosition&) override { UpdateButtons(); }
    void OnCurrentCleared() override { m_updateSoon.start(); }
    void OnRefresh() override { UpdateButtons(); }

    void OnCreate();

    MaterialEdits& m_edits;
    CommandSet m_commands;
    CommandRouter m_router;
    QTimer m_updateSoon;
    CTreeCtrlViewer* m_tree;
    CItemViewer* m_pages;
    QLabel* m_target;
};

} // namespace zelto
