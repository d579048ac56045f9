#pragma once

#include "TextureEd/MaterialEdits.h"
#include "controls/commands/CommandSet.h"

#include <QPointer>

class QWidget;

namespace zelto {

class CDlgTextureEditor;
class CommandRouter;

/// The main window's way to the materials: the commands "Material Editor" and "Assign Material".
class MaterialCommands : public CommandSet {
public:
    MaterialCommands(QWidget& window, EditSession& session, CommandRouter& mainCommands);
    ~MaterialCommands() override;

    /// The editor's window, made at the first call.
    CDlgTextureEditor& GetEditor();

private:
    void OnMaterialEditor();
    void OnAssignMaterial();
    void FollowSelection();

    QWidget& m_window;
    CommandRouter& m_mainCommands;
    MaterialEdits m_edits;
    /// A child of the window, which may delete it first.
    QPointer<CDlgTextureEditor> m_editor;
};

} // namespace zelto
