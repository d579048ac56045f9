#include "TextureEd/MaterialEdits.h"

#include "TextureEd/CTaskAssignMaterial.h"
#include "editing/EditSession.h"
#include "editing/SceneStructure.h"
#include "foundation/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "materials/tree/CTreeViewer.h"
#include "materials/undo/ModelTasks.h"
#include "model/CZeltoDoc.h"
#include "model/Object.h"

namespace zelto {

namespace {

/// Finds out which materials a step adds, removes or changes.
class ChangeWatch : public CTreeViewer {
public:
    explicit ChangeWatch(CTextureDoc& doc) : m_doc(doc), m_before(GetNames()) { doc.GetModel().AddViewer(*this); }

    std::set<std::string> GetChangedMaterials() const
    {
        std::set<std::string> names = m_edited;
        std::ranges::set_symmetric_difference(m_before, GetNames(), std::inserter(names, names.end()));
        return names;
    }

    void OnItemInserted(const CTreePosition& position) override { NoteOwners(GetModel()->GetParentItemAt(position)); }
    void OnItemRemoved(const CTreePosition& position) override { NoteOwners(GetModel()->GetParentItemAt(position)); }
    void OnDataReplaced(const CTreePosition& position) override { NoteOwners(GetModel()->GetItemAt(position)); }

private:
    std::set<std::string> GetNames() const
    {
        const std::vector<std::string> names = m_doc.GetMaterialNames();
        return {names.begin(), names.end()};
    }

    void NoteOwners(const CTreeItem& item)
    {
        if (item.GetKind() == NodeKind::Material)
            m_edited.insert(GetItemNode(item).GetName());
        for (int index = 0; index < item.GetParentCount(); ++index)
            NoteOwners(item.GetParent(index));
    }

    const CTextureDoc& m_doc;
    std::set<std::string> m_before;
    std::set<std::string> m_edited;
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

CTextureDoc& MaterialEdits::GetDoc() const
{
    return *AsTextureDoc(m_session.GetDocument().GetMaterials());
}

Object* MaterialEdits::GetTarget() const
{
    BaseObject* selected = m_session.GetSelectedObject();
    const bool takesOne =
        selected && (selected->Supports(Capability::Material) || selected->Supports(Capability::MaterialList));
    return takesOne ? selected->AsObject() : nullptr;
}

std::string MaterialEdits::GetCurrentMaterial() const
{
    const CTextureModel& model = GetDoc().GetModel();
    const CTreeItem* material = model.HasCurrentPosition() ? model.GetMaterialAt(*model.GetCurrentPosition()) : nullptr;
    return material ? GetItemNode(*material).GetName() : std::string();
}

void MaterialEdits::Step(const std::function<void()>& step)
{
    ChangeWatch watch(GetDoc());
    step();
    for (const std::string& material : watch.GetChangedMaterials())
        m_session.NotifyMaterialChanged(material);
    emit historyChanged();
}

void MaterialEdits::AddTask(std::unique_ptr<CTask> task)
{
    Step([&] { GetDoc().GetForeman().AddTask(std::move(task)); });
}

void MaterialEdits::Undo()
{
    Step([this] { GetDoc().GetForeman().Undo(); });
}

void MaterialEdits::Redo()
{
    Step([this] { GetDoc().GetForeman().Redo(); });
}

void MaterialEdits::CreateMaterial(const std::string& name)
{
    AddTask(std::make_unique<CTaskInsertItem>(GetDoc().GetModel(), CTreePosition(),
                                              MakePlainMaterial(name, {.finish = kSimpleFinish}), "Create Material"));
}

void MaterialEdits::DeleteMaterial(const std::string& name)
{
    CTextureModel& model = GetDoc().GetModel();
    const CTreeItem* material = model.FindMaterial(name);
    if (!material)
        return;

    const auto [users, inAtmosphere] = SceneStructure(m_session).CountMaterialUsers(name);
    if (users == 0 && !inAtmosphere)
        return AddTask(std::make_unique<CTaskRemoveItem>(model, *model.FindPositionOf(*material), "Remove a item"));
    Tell(tr("Cannot delete material  '%1',\n %2").arg(ToQString(name), WhyItStays(users, inAtmosphere)),
         MessageIcon::Error);
}

void MaterialEdits::AssignMaterial(const std::string& name)
{
    const Object* object = GetTarget();
    const bool intoList = object && !object->Supports(Capability::Material);
    if (GetDoc().IsMesh2Material(name) && !intoList)
        Tell(tr("Only for use with mesh2."), MessageIcon::Warning);
    else if (object && (intoList ? !name.empty() && !object->UsesMaterial(name) : object->GetOwnTextureName() != name))
        AddTask(std::make_unique<CTaskAssignMaterial>(m_session, *object, name));
}

void MaterialEdits::SelectMaterial(const std::string& name)
{
    CTextureModel& model = GetDoc().GetModel();
    const CTreeItem* material = model.FindMaterial(name);
    if (!material || name == GetCurrentMaterial())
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
