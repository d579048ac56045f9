#include "TextureEd/MaterialEdits.h"

#include "TextureEd/CTaskAssignMaterial.h"
#include "controls/Keyboard.h"
#include "editing/EditSession.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/library/MaterialLibraries.h"
#include "materials/library/Thumbnails.h"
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
        hasLostMaterials |= parent.GetKind() == NodeKind::Root;
        NoteOwners(parent);
    }

    std::set<std::string> materials;
    /// Whole materials went, and their names were not told.
    bool hasLostMaterials = false;
    /// Any material may be another now.
    bool hasUnknownChanges = false;

private:
    void NoteOwners(const CTreeItem& item)
    {
        for (const CTreeItem* material : CTextureModel::GetOwningMaterials(item))
            materials.insert(GetItemNode(*material).GetName());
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

MaterialEdits::MaterialEdits(EditSession& session) : m_session(session), m_thumbnails(session)
{
    connect(&session, &EditSession::sceneClosing, this, [this] {
        emit documentLeaving();
        m_thumbnails.Restore(GetUser());
    });
    connect(&session, &EditSession::sceneReplaced, this, [this] {
        m_shownLibrary = nullptr;
        m_thumbnails.FollowNewScene();
        emit documentShown();
    });
    connect(&m_thumbnails, &SceneThumbnails::thumbnailsChanged, this, &MaterialEdits::thumbnailsChanged);
}

MaterialEdits::~MaterialEdits()
{
    UserInterface nobody; // the windows are going
    m_thumbnails.Restore(nobody);
}

UserInterface& MaterialEdits::GetUser() const
{
    return m_session.GetContext().user;
}

MaterialLibraries& MaterialEdits::GetLibraries()
{
    if (!m_libraries)
        m_libraries = std::make_unique<MaterialLibraries>(m_session.GetState().TextureLibraryPath, GetUser());
    return *m_libraries;
}

bool MaterialEdits::AskToSaveLibraries()
{
    if (!m_libraries)
        return true;
    const bool mayLeave = m_libraries->AskToSaveChanges();
    if (!GetDoc().IsLoaded())
        ShowScene();
    emit historyChanged();
    return mayLeave;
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

void MaterialEdits::Step(CTextureDoc& doc, const std::function<void(CTextureDoc&)>& step)
{
    ChangeWatch watch(doc.GetModel());
    step(doc);
    if (doc.GetPictures().FollowLooks())
        emit thumbnailsChanged();
    if (!doc.IsModified()) // Undo has led back to what is saved
        doc.GetPictures().SetSaved();
    if (&doc == &GetSceneDoc()) {
        if (watch.hasUnknownChanges || watch.hasLostMaterials) {
            TextureUseVisitor uses;
            m_session.GetDocument().AcceptObjects(uses);
            const auto present = doc.IndexMaterials();
            for (const std::string& material : uses.GetMaterialNames()) {
                if (watch.hasUnknownChanges || !present.contains(material))
                    watch.materials.insert(material);
            }
            watch.materials.emplace();
        }
        for (const std::string& material : watch.materials)
            m_session.NotifyMaterialChanged(material);
        emit m_session.titleChanged(); // the history may have marked the scene first
    }
    emit historyChanged();
}

void MaterialEdits::AddTask(CTextureDoc& doc, std::unique_ptr<CTask> task)
{
    Step(doc, [&](CTextureDoc&) { doc.GetForeman().AddTask(std::move(task)); });
}

bool MaterialEdits::Undo()
{
    return Walk(&CForeman::Undo);
}

bool MaterialEdits::Redo()
{
    return Walk(&CForeman::Redo);
}

bool MaterialEdits::Walk(bool (CForeman::*step)(const std::function<bool()>&))
{
    std::set<std::string> missing;
    Change([&](CTextureDoc& doc) {
        ChangeWatch watch(doc.GetModel());
        const auto misses = [&] { return IsSceneShown() ? FindMissingMaterials() : std::set<std::string>(); };
        (doc.GetForeman().*step)([&] {
            if (watch.hasLostMaterials || watch.hasUnknownChanges)
                missing = misses();
            return missing.empty();
        });
        if (missing.empty())
            return;
        for (const std::string& name : misses())
            missing.erase(name);
        if (missing.empty()) // those were missing before
            (doc.GetForeman().*step)([] { return true; });
    });
    if (missing.empty())
        return true;
    const std::string& name = *missing.begin();
    MayDelete(GetSceneDoc().HasMaterial(name) ? name : GetSceneDoc().GetMaterialOfItem(name).value_or(name));
    return false;
}

std::set<std::string> MaterialEdits::FindMissingMaterials() const
{
    TextureUseVisitor uses;
    m_session.GetDocument().AcceptObjects(uses);
    std::set<std::string> missing = uses.GetMaterialNames();
    for (const auto& [name, material] : GetSceneDoc().IndexMaterials())
        missing.erase(name);
    if (const std::string& media = m_session.GetDocument().GetSettings().globalMedia.name;
        !media.empty() && !GetSceneDoc().ItemExists(media))
        missing.insert(media);
    return missing;
}

void MaterialEdits::CreateMaterial(TreeItemPtr material, ThumbnailPicture thumbnail)
{
    CTextureModel& model = GetDoc().GetModel();
    model.RenameClashingNames(*material);
    AddTask(
        std::make_unique<CTaskInsertItem>(model, CTreePosition(), std::move(material), "Create Material",
                                          GetDoc().GetPictures().Bring([thumbnail] { return thumbnail; }, GetUser())));
}

void MaterialEdits::DeleteItem(const CTreePosition& position)
{
    CTextureModel& model = GetDoc().GetModel();
    for (const CTreeItem* material : model.CollectItemsOfKind(NodeKind::Material, &model.GetItemAt(position)))
        if (IsSceneShown() && !MayDelete(GetItemNode(*material).GetName()))
            return;
    AddTask(std::make_unique<CTaskRemoveItem>(model, position, "Remove a item"));
    if (position.IsTopLevel())
        emit materialDeleted();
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

void MaterialEdits::RefreshScene()
{
    Step(GetSceneDoc(), [](CTextureDoc& doc) { doc.GetModel().Refresh(); });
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
    Object* object = GetTarget();
    if (!object || !FitsTarget(GetSceneDoc().IsMesh2Material(name)))
        return;
    auto task = std::make_unique<CTaskAssignMaterial>(m_session, *object, name);
    if (task->CanRedo())
        AddTask(GetSceneDoc(), std::move(task));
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
        AssignCopy(*material);
}

void MaterialEdits::AssignCopy(const CTreeItem& material)
{
    ThumbnailReader thumbnail = ThumbnailFolder::Of(GetDoc()).ReaderOf(GetItemNode(material).GetName());
    TreeItemPtr copy = material.Clone();
    ShowScene();
    CTextureModel& model = GetSceneDoc().GetModel();
    model.RenameClashingNames(*copy);
    const std::string name = GetItemNode(*copy).GetName();
    auto group = std::make_unique<CTaskGroup>("Assign Texture");
    group->AddTask(
        std::make_unique<CTaskInsertItem>(model, CTreePosition(), std::move(copy), "Copy material from library",
                                          GetSceneDoc().GetPictures().Bring(std::move(thumbnail), GetUser())));
    group->AddTask(std::make_unique<CTaskAssignMaterial>(m_session, *GetTarget(), name));
    AddTask(std::move(group));
}

void MaterialEdits::SelectMaterial(const std::string& name, bool expand)
{
    const CTreeItem* material = GetDoc().GetModel().FindMaterial(name);
    if (material && material != GetCurrentMaterialItem())
        GetDoc().SelectItem(*material, expand);
}

void MaterialEdits::Tell(const QString& text, MessageIcon icon) const
{
    GetUser().Tell(text.toStdString(), icon);
}

} // namespace zelto
