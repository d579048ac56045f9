#include "TextureEd/MaterialCommands.h"

#include "TextureEd/CDlgTextureEditor.h"
#include "TextureEd/dialogs/CDlgTSelectTexture.h"
#include "editing/EditSession.h"
#include "materials/CTextureDoc.h"
#include "model/Object.h"

#include <QScopedValueRollback>

namespace zelto {

namespace {

/// Its own or its group's, or the only one of the list that a mesh has in their place.
std::string MaterialOf(const Object& object)
{
    const std::vector<std::string>& list = object.GetSubTextureNames();
    if (object.Supports(Capability::Material) || list.empty())
        return object.GetTextureName();
    return list.size() == 1 ? list.front() : std::string();
}

} // namespace

MaterialCommands::MaterialCommands(QWidget& window, EditSession& session, CommandRouter& mainCommands,
                                   SceneRender& link)
    : m_window(window), m_mainCommands(mainCommands), m_link(link), m_edits(session)
{
    Add(CommandId::MaterialEditor, [this] { OnMaterialEditor(); });
    Add(
        CommandId::AssignMaterial, [this] { OnAssignMaterial(); },
        [this] { return CommandState{.enabled = m_edits.GetTarget() != nullptr}; });
    QObject::connect(&session, &EditSession::selectionChanged, &m_edits, [this] { OnSelectionChanged(); });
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

void MaterialCommands::OnSelectionChanged()
{
    // A material's link or a point is a part of the object that was selected before.
    BaseObject* selected = m_edits.GetSession().GetSelectedObject();
    const bool hasNone = !selected || (selected->AsObject() && MaterialOf(*selected->AsObject()).empty());
    if (hasNone && m_editor && m_editor->isVisible())
        m_edits.GetSceneDoc().GetModel().ClearCurrentPosition();
    FollowSelection();
}

void MaterialCommands::FollowSelection()
{
    // Whoever looks through a library selects an object to give it one of those materials.
    if (m_editor && m_editor->isVisible() && m_edits.GetTarget() && m_edits.IsSceneShown())
        m_edits.SelectMaterial(MaterialOf(*m_edits.GetTarget()), true);
}

void MaterialCommands::OnAssignMaterial()
{
    // With nothing to choose from, the user first needs to make a material.
    if (m_edits.GetSceneDoc().GetMaterialNames().empty())
        return OnMaterialEditor();

    if (const std::optional<std::string> name = PickMaterialSelected(MaterialOf(*m_edits.GetTarget()))) {
        m_edits.AssignMaterial(*name);
        FollowSelection();
    }
}

std::optional<std::string> MaterialCommands::PickMaterial()
{
    return RunPick({m_edits.GetSceneDoc(), CDlgTSelectTexture::Mode::Select, {}, m_edits.GetUser(), &m_window});
}

std::optional<std::string> MaterialCommands::PickMaterialSelected(const std::string& preselected)
{
    return RunPick(
        {m_edits.GetSceneDoc(), CDlgTSelectTexture::Mode::Assign, preselected, m_edits.GetUser(), &m_window});
}

std::optional<std::string> MaterialCommands::RunPick(CDlgTSelectTexture&& dialog)
{
    const QScopedValueRollback<QPointer<QDialog>> open(m_openPick, &dialog);
    QObject::connect(&m_edits.GetSession(), &EditSession::sceneClosing, &dialog, &QDialog::reject);
    return dialog.Pick();
}

void MaterialCommands::CancelPick()
{
    if (m_openPick)
        QMetaObject::invokeMethod(m_openPick, &QDialog::reject, Qt::QueuedConnection);
}

void MaterialCommands::SelectItem(const CTreeItem& item, bool expand)
{
    m_edits.GetSceneDoc().SelectItem(item, expand);
}

void MaterialCommands::SelectMaterial(const std::string& name)
{
    const CTextureModel& model = m_edits.GetSceneDoc().GetModel();
    if (const CTreeItem* item = model.FindTopLevelItem(name); item && item != model.GetCurrentItem())
        SelectItem(*item, true);
}

void MaterialCommands::RefreshTree()
{
    m_edits.RefreshScene();
}

} // namespace zelto
