#pragma once

#include "TextureEd/NodeEdits.h"
#include "controls/commands/CommandSet.h"

#include <QObject>

class QMenu;
class QWidget;

namespace zelto {

/// The commands of the materials editor that work on the shown tree, with the dialogs that they need.
class EditorCommands : public QObject, public CommandSet {
    Q_OBJECT

public:
    EditorCommands(MaterialEdits& edits, QWidget& window);

    /// Appends what may be added below the current item; false when that is nothing.
    bool FillAddMenu(QMenu& menu);

signals:
    /// For a reason other than a command or the tree.
    void statesChanged();

private:
    void AddHistoryCommands();
    void AddTreeCommands();
    void AddMaterialCommands();
    CTextureModel& GetModel() const;

    void OnAddCommand(NodeKind kind);
    void OnPaste(void (NodeEdits::*paste)(TreeItemPtr) const);
    void OnProperties();
    void OnCreate();
    void OnUsedBy();
    std::optional<std::string> PickMaterial(QWidget& parent) const;

    MaterialEdits& m_edits;
    NodeEdits m_nodes;
    QWidget& m_window;
    /// Asking another program's clipboard takes its time.
    bool m_canPaste;
};

} // namespace zelto
