#pragma once

#include "TextureEd/MaterialEdits.h"
#include "controls/commands/CommandSet.h"

#include <QPointer>

class QWidget;

namespace zelto {

class CDlgTextureEditor;
class CommandRouter;
class SceneRender;

/// The main window's way to the materials: the commands "Material Editor" and "Assign Material".
class MaterialCommands : public CommandSet {
public:
    MaterialCommands(QWidget& window, EditSession& session, CommandRouter& mainCommands, SceneRender& link);
    ~MaterialCommands() override;

    /// The editor's window, made at the first call.
    CDlgTextureEditor& GetEditor();
    /// Before the program ends; false when the user wants to stay.
    bool AskToSaveLibraries() { return m_edits.AskToSaveLibraries(); }

private:
    void OnMaterialEditor();
    void OnAssignMaterial();
    void FollowSelection();

    QWidget& m_window;
    CommandRouter& m_mainCommands;
    SceneRender& m_link;
    MaterialEdits m_edits;
    /// A child of the window, which may delete it first.
    QPointer<CDlgTextureEditor> m_editor;
};

} // namespace zelto
