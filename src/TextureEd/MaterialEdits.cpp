#include "TextureEd/MaterialEdits.h"

#include "TextureEd/CTaskAssignMaterial.h"
#include "controls/Keyboard.h"
#include "editing/EditSession.h"
#include "editing/SceneStructure.h"
#include "foundation/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "materials/tree/CTreeViewer.h"
#include "materials/undo/CTaskGroup.h"
#include "materials/undo/ModelTasks.h"
#include "model/CZeltoDoc.h"
#include "model/Object.h"
#include "model/walks/Searches.h"

namespace zelto {

namespace {

/// Finds out which materials a step adds or changes.
class ChangeWatch : public CTreeViewer {
public:
    explicit ChangeWatch(CTextureModel& model) { model.AddViewer(*this); }

    void OnItemInserted(const CTreePosition& position) override { NoteOwners(GetModel()->GetItemAt(position)); }
    void OnDataReplaced(const CTreePosition& position) override { NoteOwners(GetModel()->GetItemAt(position)); }
    void OnRefresh() override { hasUnknownChanges = true; }
    void OnItemRemoved(const CTreePosition& position) override
    {
        const CTreeItem& parent = GetModel()->GetParentItemAt(position);
        hasUnknownChanges |= parent.GetKind() == NodeKind::Root;
        NoteOwners(parent);
    }

    std::set<std::string> materials;
    /// Whole materials came or went, and their names were not told.
    bool hasUnknownChanges = false;

private:
    void NoteOwners(const CTreeItem& item)
    {
        if (item.GetKind() == NodeKind::Material)
            materials.insert(GetItemNode(item).GetName());
        for (int index = 0; index < item.GetParentCount(); ++index)
            NoteOwners(item.GetParent(index));
    }
};

QString WhyItStays(int users, bool inAtmosphere)
{
    if (!inAtmosphere)
        return MaterialEdits::tr("since it is still used by %1 objects.").arg(users);
    if (users == 0)
        return MaterialEdits::tr("since it is used by the atmosphere (see Scene | Settings | Media).");
    return MaterialEdits::tr("since it is used by %1 objects and in the atmosphere (see Scene | Settings | Media).")
        .arg(users);
}

} // namespace

MaterialEdits::MaterialEdits(EditSession& session) : m_session(session)
{
    connect(&session, &EditSession::sceneClosing, this, &MaterialEdits::documentLeaving);
    connect(&session, &EditSession::sceneReplaced, this, [this] {
        m_shownLibrary = nullptr;
        emit documentShown();
    });
}

CTextureDoc& MaterialEdits::GetSceneDoc() const
{
    return *AsTextureDoc(m_session.GetDocument().GetMaterials());
}

void MaterialEdits::SelectDocument(CTextureDoc* library)
{
    if (library == m_shownLibrary)
        return;
    CommitTyping();
    emit documentLeaving();
    m_shownLibrary = library;
    emit documentShown();
}

Object* MaterialEdits::GetTarget() const
{
    BaseObject* selected = m_session.GetSelectedObject();
    const bool takesOne =
        selected && (selected->Supports(Capability::Material) || selected->Supports(Capability::MaterialList));
    return takesOne ? selected->AsObject() : nullptr;
}

const CTreeItem* MaterialEdits::GetCurrentMaterialItem() const
{
    const CTextureModel& model = GetDoc().GetModel();
    return model.HasCurrentPosition() ? model.GetMaterialAt(*model.GetCurrentPosition()) : nullptr;
}

std::string MaterialEdits::GetCurrentMaterial() const
{
    const CTreeItem* material = GetCurrentMaterialItem();
    return material ? GetItemNode(*material).GetName() : std::string();
}

void MaterialEdits::Step(CTextureDoc& doc, const std::function<void(CForeman&)>& step)
{
    ChangeWatch watch(doc.GetModel());
    step(doc.GetForeman());
    if (&doc == &GetSceneDoc()) {
        if (watch.hasUnknownChanges) {
            TextureUseVisitor uses;
            m_session.GetDocument().AcceptObjects(uses);
            watch.materials.insert(uses.GetMaterialNames().begin(), uses.GetMaterialNames().end());
            watch.materials.emplace();
        }
        for (const std::string& material : watch.materials)
            m_session.NotifyMaterialChanged(material);
    }
    emit historyChanged();
}

void MaterialEdits::AddTask(CTextureDoc& doc, std::unique_ptr<CTask> task)
{
    Step(doc, [&](CForeman& history) { history.AddTask(std::move(task)); });
}

void MaterialEdits::Undo()
{
    Step(GetDoc(), &CForeman::Undo);
}

void MaterialEdits::Redo()
{
    Step(GetDoc(), &CForeman::Redo);
}

void MaterialEdits::CreateMaterial(const std::string& name)
{
    AddTask(std::make_unique<CTaskInsertItem>(GetDoc().GetModel(), CTreePosition(),
                                              MakePlainMaterial(name, {.finish = kSimpleFinish}), "Create Material"));
}

void MaterialEdits::DeleteItem(const CTreePosition& position)
{
    CTextureModel& model = GetDoc().GetModel();
    for (const CTreeItem* material : model.CollectItemsOfKind(NodeKind::Material, &model.GetItemAt(position)))
        if (IsSceneShown() && !MayDelete(GetItemNode(*material).GetName()))
            return;
    AddTask(std::make_unique<CTaskRemoveItem>(model, position, "Remove a item"));
}

bool MaterialEdits::MayDelete(const std::string& material) const
{
    const auto [users, inAtmosphere] = SceneStructure(m_session).CountMaterialUsers(material);
    if (users == 0 && !inAtmosphere)
        return true;
    Tell(tr("Cannot delete material  '%1',\n %2").arg(ToQString(material), WhyItStays(users, inAtmosphere)),
         MessageIcon::Error);
    return false;
}

void MaterialEdits::DeleteUnusedMaterials()
{
    ShowScene();
    SceneStructure(m_session).DeleteUnusedMaterials();
    emit historyChanged();
}

bool MaterialEdits::FitsTarget(bool isMesh2) const
{
    if (!isMesh2 || !GetTarget()->Supports(Capability::Material))
        return true;
    Tell(tr("Only for use with mesh2."), MessageIcon::Warning);
    return false;
}

void MaterialEdits::AssignMaterial(const std::string& name)
{
    const Object* object = GetTarget();
    if (!object || !FitsTarget(GetSceneDoc().IsMesh2Material(name)))
        return;
    const bool intoList = !object->Supports(Capability::Material);
    if (intoList ? !name.empty() && !object->UsesMaterial(name) : object->GetOwnTextureName() != name)
        AddTask(GetSceneDoc(), std::make_unique<CTaskAssignMaterial>(m_session, *object, name));
}

void MaterialEdits::AssignCurrentMaterial(bool clear)
{
    const CTreeItem* material = GetCurrentMaterialItem();
    if (!material)
        return Tell(tr("Please select a material."), MessageIcon::Warning);
    if (!GetTarget() || !FitsTarget(CTextureDoc::IsMesh2Material(*material)))
        return;
    if (clear)
        AssignMaterial({});
    else if (IsSceneShown())
        AssignMaterial(GetItemNode(*material).GetName());
    else
        AssignCopy(material->Clone());
}

void MaterialEdits::AssignCopy(TreeItemPtr copy)
{
    ShowScene();
    CTextureModel& model = GetSceneDoc().GetModel();
    model.RenameClashingNames(*copy);
    const std::string name = GetItemNode(*copy).GetName();
    auto group = std::make_unique<CTaskGroup>("Assign Texture");
    group->AddTask(
        std::make_unique<CTaskInsertItem>(model, CTreePosition(), std::move(copy), "Copy material from library"));
    group->AddTask(std::make_unique<CTaskAssignMaterial>(m_session, *GetTarget(), name));
    AddTask(std::move(group));
}

void MaterialEdits::SelectMaterial(const std::string& name)
{
    CTextureModel& model = GetDoc().GetModel();
    const CTreeItem* material = model.FindMaterial(name);
    if (!material || material == GetCurrentMaterialItem())
        return;
    const CTreePosition position = *model.FindPositionOf(*material);
    model.SetCurrentPosition(position);
    model.Expand(position);
}

void MaterialEdits::Tell(const QString& text, MessageIcon icon) const
{
    m_session.GetContext().user.Tell(text.toStdString(), icon);
}

} // namespace zelto
