// Creating, deleting, renaming and regrouping objects.

#include "editing/EditSession.h"

#include "editing/ChangeQueue.h"
#include "editing/Rebuild.h"
#include "editing/UsedFiles.h"
#include "editing/undo/StructureRecords.h"
#include "foundation/SceneMaterials.h"
#include "foundation/UserInterface.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/file/BlobFile.h"
#include "model/file/udo/UdoImport.h"
#include "model/objects/Camera.h"
#include "model/objects/PluginObject.h"
#include "model/objects/TextureLink.h"
#include "model/objects/UserObject.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/lights/SpotLight.h"
#include "model/objects/primitives/Blob.h"
#include "model/walks/Changes.h"
#include "model/walks/Searches.h"
#include "model/walks/WalkTree.h"

#include <algorithm>

namespace zelto {

namespace {

// Posted wherever an object gets a new place in the tree: by PutIn, by MoveObject and for the
// camera that comes with a spot light.
constexpr Changes kJoined = Change::Tree | Change::Transform | Change::Color;
constexpr double kBoundMargin = 0.01; // of the largest side
// Without this floor an object of no extent would get a box of zero size, since its margin is a
// share of its largest side and so zero too.
constexpr double kMinBoundHalfSize = 0.001;

// An empty path marks a file as missing. Each name is listed once, in the order of first use.
std::vector<std::string> FindMissingFiles(const CZeltoDoc& document)
{
    std::vector<std::string> missing;
    for (const UsedFile& file : FindUsedFiles(document)) {
        if (file.path.empty() && !std::ranges::count(missing, file.name))
            missing.push_back(file.name);
    }
    return missing;
}

// MakeNewObject and ProposeName both ask this, so that an object read from a file is also named
// after its content and not by its type.
bool IsImported(ObjectType type, const CreateOptions& options)
{
    return type == ObjectType::UserObject && !options.file.empty();
}

// The result can be null, which CreateNewObject takes as a failure.
std::unique_ptr<Object> MakeNewObject(CZeltoDoc& document, ObjectType type, const CreateOptions& options)
{
    if (type == ObjectType::PluginObject)
        return document.MakePluginObject(options.plugin);
    return IsImported(type, options) ? ImportUserObjects(document, options.file) : document.MakeObject(type);
}

// The cast relies on MakeNewObject having made the object for the same type and options. An
// imported object keeps the name it came with, altered only as far as needed to be unique.
std::string ProposeName(const Object& made, ObjectType type, const CreateOptions& options)
{
    const CZeltoDoc& document = made.GetDocument();
    if (type == ObjectType::PluginObject)
        return static_cast<const PluginObject&>(made).MakeDefaultName();
    return IsImported(type, options) ? document.MakeUniqueName(made.GetName()) : document.MakeDefaultName(type);
}

} // namespace

// Takes the object out of the scene and hands its ownership to the caller, who may drop it or give
// it back through PutIn. Selection and highlight are cleared first if they lie within the object,
// since they would otherwise point into a tree that is no longer part of the document.
std::unique_ptr<Object> EditSession::TakeOut(Object& object)
{
    const auto deselect = [&] {
        if (GetSelectedObject() && GetSelectedObject()->IsWithin(object))
            SelectObject(nullptr);
    };
    deselect();
    if (m_highlighted && m_highlighted->IsWithin(object))
        SetHighlightedObject(nullptr);
    // Sent while the object is still in its place, so listeners can still look at its parent and
    // siblings.
    emit objectLeaving(&object);

    // Read before the removal, because the change is posted to the former parent afterwards.
    BaseObject* parent = object.GetParent();
    m_document->UnregisterAllNames(object);
    if (ObjectRef* reference = object.AsReference())
        reference->Detach();
    std::unique_ptr<Object> taken = m_document->RemoveObject(object);
    deselect(); // those who heard of it may have selected it again, and no longer can
    m_changes->Post(parent, Change::Tree);
    return taken;
}

// The counterpart of TakeOut: takes ownership, finds the right slot, then registers names and
// attaches a reference. A bounding box fills its parent's bound slot and therefore needs a parent;
// anything else goes into the parent's group, or to the top level without one.
Object& EditSession::PutIn(std::unique_ptr<Object> owned, const ObjectPlace& place)
{
    // The reference stays good after the pointer is moved away, as only ownership changes hands.
    Object& object = *owned;
    if (object.GetType() == ObjectType::BoundingBox) {
        // An earlier box leaves by the regular way, so that selection, names and listeners let go
        // of it. The returned pointer is dropped, which destroys that box.
        if (place.parent->GetBound())
            TakeOut(*place.parent->GetBound());
        place.parent->SetBound(std::unique_ptr<BoundingBox>(static_cast<BoundingBox*>(owned.release())));
    } else if (place.parent) {
        m_document->InsertObject(std::move(owned), place.parent->AsGroup(), place.index);
    } else if (object.GetType() == ObjectType::Camera) {
        // A camera without a parent goes to the end of the document, whatever index the place
        // holds.
        m_document->AddTail(std::move(owned));
    } else {
        m_document->InsertObject(std::move(owned), nullptr, place.index);
    }
    m_document->RegisterAllNames(object);
    if (ObjectRef* reference = object.AsReference())
        reference->Attach();

    // Rebuilding comes before the posts and the signal, so those who hear of the object find it up
    // to date.
    RebuildAfterChange(*m_document, &object, kJoined);
    // During a batch the change is posted without naming the object.
    m_changes->Post(IsBatching() ? nullptr : &object, kJoined);
    if (place.parent)
        m_changes->Post(place.parent, Change::Tree);
    emit objectJoined(&object);
    return object;
}

// Unlike TakeOut followed by PutIn, this leaves names registered, references attached and the
// selection alone, and sends one objectMoved instead of a leaving and a joining.
void EditSession::MoveObject(Object& object, const ObjectPlace& place)
{
    // The old parent has to be told before the removal, while the object still knows it.
    m_changes->Post(object.GetParent(), Change::Tree);
    // The object is removed before InsertObject runs, so within one parent the index counts the
    // siblings without it.
    m_document->InsertObject(m_document->RemoveObject(object), place.parent ? place.parent->AsGroup() : nullptr,
                             place.index);
    NoteChange(&object, kJoined);
    m_changes->Post(place.parent, Change::Tree);
    emit objectMoved(&object);
}

void EditSession::SetPluginObjectMaker(const PluginObjectMaker& maker)
{
    // The session's context and the present document each hold the maker, so both are set
    // together.
    m_context.makePluginObject = maker;
    m_document->SetPluginObjectMaker(maker);
}

// Everything that can fail or be cancelled happens before PutIn, while the new object belongs to
// this function alone. An early return then just destroys it and leaves neither an object in the
// scene nor an undo record.
Object* EditSession::CreateNewObject(ObjectType type, const CreateOptions& options)
{
    EndLiveChange();
    std::unique_ptr<Object> made = MakeNewObject(*m_document, type, options);
    if (!made)
        return nullptr;
    // A reference cannot exist without a target, and SetTarget may refuse the one offered.
    if (ObjectRef* reference = made->AsReference()) {
        if (!options.target || !reference->SetTarget(options.target))
            return nullptr;
    }
    // For a blob the file fills an object that is already made, whereas a user object is made from
    // its file in MakeNewObject.
    if (auto* blob = dynamic_cast<Blob*>(made.get()); blob && !options.file.empty()) {
        if (std::string problem; !ReadBlobSection(*blob, options.file, &problem)) {
            m_context.user.Tell(tr("Cannot import %1.").arg(ToQString(options.file)).toStdString() + "\n\n" + problem,
                                MessageIcon::Error);
            return nullptr;
        }
    }
    if (options.prepare && !options.prepare(*made))
        return nullptr;

    // Holds no value once the user cancels the prompt; without a prompt the proposal is used as it
    // is.
    std::optional<std::string> name = ProposeName(*made, type, options);
    if (options.mayAskName && !GetState().AutoNameOnCreate)
        name = m_prompts.AskObjectName(*name);
    if (!name)
        return nullptr;
    made->SetName(*name);
    made->InitWire();

    // The empty place names no parent, so the object lands at the top level.
    Object& object = PutIn(std::move(made), {});
    std::vector<Object*> companions;
    // The camera does not pass through PutIn, so its change and its joining are announced here. As
    // a companion in the undo record it is undone together with its light.
    if (auto* light = dynamic_cast<SpotLight*>(&object)) {
        Camera& camera = m_document->CreateSpotCamera(*light);
        NoteChange(&camera, kJoined);
        emit objectJoined(&camera);
        companions.push_back(&camera);
    }
    m_undo.Push(options.isPasted ? std::make_unique<UndoPaste>(object, companions)
                                 : std::make_unique<UndoCreate>(object, companions));
    SetSceneModified();
    return &object;
}

// Gives the object a new box fitted to its local extents. An existing box is deleted through
// DeleteObject, so replacing one leaves two undo records, the deletion and the creation.
bool EditSession::CreateBoundingBox(Object& object)
{
    if (!object.Supports(Capability::Attributes) || IsEndless(object))
        return false;
    EndLiveChange();
    if (object.GetBound())
        DeleteObject(*object.GetBound());

    auto bound = std::make_unique<BoundingBox>(*m_document);
    // The scale is a half size. Extents from (0, 0, 0) to (2, 4, 1) give a margin of 0.01 * 4 =
    // 0.04 on every axis, a scale of (1.04, 2.04, 0.54) and a centre of (1, 2, 0.5). Without
    // extents the box keeps the size and place it was made with.
    if (Vector3 min, max; object.GetLocalExtents(min, max)) {
        const Vector3 size = max - min;
        const Vector3 margin(kBoundMargin * std::max({size.x, size.y, size.z}));
        bound->SetScale(ComponentMax(size / 2 + margin, Vector3(kMinBoundHalfSize)));
        bound->SetTranslate((min + max) / 2);
    }
    bound->SetName(m_document->MakeDefaultName(ObjectType::BoundingBox));
    bound->InitWire();
    m_undo.Push(std::make_unique<UndoCreate>(PutIn(std::move(bound), {&object})));
    SetSceneModified();
    return true;
}

// An object that cannot be deleted stays, and the user is shown the names of the references to it;
// choosing one selects it. Returns whether the object was deleted.
bool EditSession::DeleteObject(Object& object)
{
    EndLiveChange();
    if (!object.CanDelete()) {
        ReferenceFinderVisitor finder(object, true);
        m_document->AcceptObjects(finder);
        std::vector<std::string> names;
        for (const ObjectRef* reference : finder.GetReferences())
            names.push_back(reference->GetName());
        // The choice is an index into the names just passed, or empty if none was picked.
        if (const auto chosen = m_prompts.ExplainReferences(object.GetName(), names))
            SelectObject(m_document->FindObjectByName(names[*chosen]));
        return false;
    }
    UndoContext& scene = *this;
    // TakeOut is not called here: the undo record receives the session as its context together
    // with the object, and the removal is left to it.
    m_undo.Push(std::make_unique<UndoDelete>(scene, object));
    SetSceneModified();
    return true;
}

// Objects and materials share one set of names here, so a name used by either is refused, as is an
// empty one.
bool EditSession::RenameObject(Object& object, const std::string& name)
{
    const SceneMaterials* materials = m_document->GetMaterials();
    if (name.empty() || !m_document->IsNameFree(name) || (materials && materials->IsNameUsed(name)))
        return false;
    EndLiveChange();
    // Made before the edit, while the object still bears its old name.
    m_undo.Push(std::make_unique<UndoRename>(object));
    // A name that is too long is cut, and may be taken then.
    Edit(&object, Change::Renamed, [&] { m_document->RenameObject(object, m_document->MakeUniqueName(name)); });
    return true;
}

// Objects with a material list only gain an entry, and an empty or already used name changes
// nothing. The others have a single material, which is replaced, or taken away by an empty name.
void EditSession::AssignMaterial(Object& object, const std::string& material, const TextureLink* former)
{
    if (!object.Supports(Capability::Material) && object.Supports(Capability::MaterialList)) {
        if (!material.empty() && !object.UsesMaterial(material)) {
            Edit(&object, Change::Value, [&] { object.AddSubTextureName(material); });
            emit materialAssigned();
        }
        return;
    }
    if (material == object.GetOwnTextureName())
        return;
    // Announced before the edit, while the link still exists for listeners to look at.
    if (object.GetTextureLink())
        emit textureLinkLeaving(object.GetTextureLink());
    // Taking the material away destroys its link.
    if (material.empty() && GetSelectedObject() == object.GetTextureLink())
        SelectObject(nullptr);
    // The copy of the former link goes in before SetTexture, so that the material is set on an
    // object that already has that link. A link the object still has takes precedence over the
    // former one.
    Edit(&object, Change::Value | Change::Tree, [&] {
        if (former && !object.GetTextureLink())
            object.SetTextureLink(std::make_unique<TextureLink>(*former));
        object.SetTexture(material);
        object.UpdateMatrix();
    });
    // Asked anew, since the edit may have destroyed the link or made one.
    if (object.GetTextureLink())
        emit textureLinkJoined(object.GetTextureLink());
    emit materialAssigned();
}

void EditSession::NotifyMaterialChanged(const std::string& material)
{
    // The visitor goes through the objects before the signals are sent, so listeners meet its
    // results.
    MaterialPointsVisitor outlines(material);
    m_document->AcceptObjects(outlines);
    emit materialChanged(material);
    emit titleChanged();
}

/// Of the objects that have been in neither panes nor picture since the scene was opened.
std::vector<std::string> EditSession::FindMissingDescriptions()
{
    // Collected first and resolved afterwards, because resolving links can change the tree that is
    // being walked.
    std::vector<UserObject*> objects;
    WalkTree(*m_document, [&](Object& object) {
        if (auto* user = dynamic_cast<UserObject*>(&object); user && user->GetError() == UdoError::FileNotFound)
            objects.push_back(user);
    });
    std::vector<std::string> missing;
    for (UserObject* object : objects) {
        Preview(object, Change::Shape | Change::Tree, [&] { object->ResolveLinks(); }); // it may have come since
        if (object->GetError() == UdoError::FileNotFound && !std::ranges::count(missing, object->GetFileName()))
            missing.push_back(object->GetFileName());
    }
    return missing;
}

// True if nothing is missing or the user agrees to go on regardless; the prompt appears only in
// the second case.
bool EditSession::CheckDescriptions()
{
    const std::vector<std::string> missing = FindMissingDescriptions();
    return missing.empty() || m_prompts.ConfirmMissingFiles(missing);
}

// Runs three checks in turn and stops at the first that fails. Missing files the user accepts do
// not fail the check, but they do suppress the message of success.
bool EditSession::CheckScene(bool showSuccess)
{
    const auto tell = [&](const QString& text, MessageIcon icon) { m_context.user.Tell(text.toStdString(), icon); };
    const auto confirm = [&](const std::vector<std::string>& missing) {
        if (missing.empty() || m_prompts.ConfirmMissingFiles(missing))
            return true;
        tell(tr("The check was cancelled."), MessageIcon::Information);
        return false;
    };
    // Comes first because it tries to resolve the links again, which may bring in objects that the
    // later checks must cover.
    const std::vector<std::string> descriptions = FindMissingDescriptions();
    if (!confirm(descriptions))
        return false;
    if (Object* bare = m_document->FindMissingMaterial()) {
        SelectObject(bare);
        tell(tr("This object has no material. It has been selected."), MessageIcon::Warning);
        return false;
    }
    std::vector<std::string> others = FindMissingFiles(*m_document);
    // Descriptions the user has already accepted are not asked about a second time.
    std::erase_if(others, [&](const std::string& name) { return std::ranges::count(descriptions, name) > 0; });
    if (!confirm(others))
        return false;
    if (showSuccess && descriptions.empty() && others.empty())
        tell(tr("The scene was checked. No problems were found."), MessageIcon::Information);
    return true;
}

} // namespace zelto
