#include "TextureEd/MaterialCommands.h"

#include "TextureEd/CDlgTextureEditor.h"
#include "TextureEd/dialogs/CDlgTSelectTexture.h"
#include "editing/EditSession.h"
#include "materials/CTextureDoc.h"
#include "model/Object.h"

namespace zelto {

MaterialCommands::MaterialCommands(QWidget& window, EditSession& session, CommandRouter& mainCommands,
                                   SceneRender& link)
    : m_window(window), m_mainCommands(mainCommands), m_link(link), m_edits(session)
{
    Add(CommandId::MaterialEditor, [this] { OnMaterialEditor(); });
    Add(
        CommandId::AssignMaterial, [this] { OnAssignMaterial(); },
        [this] { return CommandState{.enabled = m_edits.GetTarget() != nullptr}; });
    QObject::connect(&session, &EditSession::selectionChanged, &m_edits, [this] { FollowSelection(); });
}

MaterialCommands::~MaterialCommands()
{
    delete m_editor;
}

CDlgTextureEditor& MaterialCommands::GetEditor()
{
    if (!m_editor)
        m_editor = new CDlgTextureEditor(m_edits, m_mainCommands, m_link, &m_window);
    return *m_editor;
}

void MaterialCommands::OnMaterialEditor()
{
    CDlgTextureEditor& editor = GetEditor();
    // A material left current from before would pass for that of the selected object.
    if (!editor.isVisible() && m_edits.GetTarget()) {
        m_edits.ShowScene();
        m_edits.GetSceneDoc().GetModel().ClearCurrentPosition();
    }
    editor.show();
    editor.raise();
    editor.activateWindow();
    editor.FocusTree();
    FollowSelection();
}

void MaterialCommands::FollowSelection()
{
    // Whoever looks through a library selects an object to give it one of those materials.
    if (m_editor && m_editor->isVisible() && m_edits.GetTarget() && m_edits.IsSceneShown())
        m_edits.SelectMaterial(m_edits.GetTarget()->GetTextureName());
}

void MaterialCommands::OnAssignMaterial()
{
    // With nothing to choose from, the user first needs to make a material.
    if (m_edits.GetSceneDoc().GetMaterialNames().empty())
        return OnMaterialEditor();

    CDlgTSelectTexture dialog(m_edits.GetSceneDoc(), CDlgTSelectTexture::Mode::Assign,
                              m_edits.GetTarget()->GetTextureName(), &m_window);
    if (dialog.exec() != QDialog::Accepted)
        return;
    m_edits.AssignMaterial(dialog.GetName());
    FollowSelection();
}

} // namespace zelto
