#include "editing/structure/SceneStructure.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "editing/structure/DuplicateOptions.h"
#include "editing/undo/MaterialAssignment.h"
#include "editing/undo/StructureRecords.h"
#include "editing/undo/TransformRecords.h"
#include "foundation/UserInterface.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/file/SceneFormat.h"
#include "model/objects/Camera.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/lights/SpotLight.h"
#include "model/objects/meshes/Mesh.h"
#include "model/walks/Changes.h"
#include "model/walks/ReferenceCopies.h"
#include "model/walks/Searches.h"
#include "model/walks/WalkTree.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr double kMaxDuplicatedObjects = 1e6;

QString Explain(JoinAnswer refusal)
{
    const auto tr = [](const char* text) { return SceneStructure::tr(text); };
    switch (refusal) {
    case JoinAnswer::Yes: break;
    case JoinAnswer::Ancestor: return tr("Cannot add own ancestors to objects.");
    case JoinAnswer::NoSolid: return tr("CSG Objects may only use finite primitives or other CSG objects.");
    case JoinAnswer::PluginNotInCsg: return tr("This object does not support being add to a CSG object.");
    case JoinAnswer::NoMember: return tr("Cannot add cameras to Groups.");
    case JoinAnswer::PluginNotInGroup: return tr("This object does not support being add to a Group object.");
    case JoinAnswer::Itself: return tr("Cannot add object to itself.");
    case JoinAnswer::Circle: return tr("Cannot add the object since that would create a circular reference.");
    case JoinAnswer::TooDeep:
        return tr("Groups would lie more than %1 levels deep. Such a scene cannot be saved.").arg(mdl::kMaxNesting);
    case JoinAnswer::TooManyCopies:
        return tr("References would show more than %L1 objects. Such a scene cannot be saved.")
            .arg(static_cast<int>(mdl::kMaxReferenceCopies));
    }
    return {};
}

void UnevaluateWithin(Group& group)
{
    CsgEvaluateVisitor unevaluate;
    group.Accept(unevaluate);
}

/// Whether there is anything to cut or to join: a light and an empty CSG object have no surface.
bool HasSurface(const Object& member)
{
    bool found = false;
    WalkPlaced(member, {}, [&](const Object& shown, const Matrix4&) {
        found = found || (!shown.AsLight() && !shown.GetCurrentWire().GetMesh().vertices.empty());
        return !found;
    });
    return found;
}

QString EvaluationFailed()
{
    return SceneStructure::tr("Evaluation failed. Probably out of memory.");
}

/// Gives the object the values that leave it where it is once `parent` is its frame.
void KeepInWorld(Object& object, const Matrix4& parent)
{
    Decomposition parts;
    if (object.GetParentMatrix() != parent && MatDecompose(object.GetMatrix() * InverseOf(parent), parts))
        Transformation{parts.scale, parts.rotation, parts.translation}.ApplyInNewFrame(object);
}

/// The own values with which a reference comes closest to `shown`, given its target's matrix and its present values.
/// None of them hold a shear. Where that is large, what is left without it may be out of all proportion, and the
/// present values fit better. They also stay when they fit as well, for the same rotation can be written in two ways.
std::optional<Transformation> FitReference(const Matrix4& target, const Matrix4& shown, const Vector3& middle,
                                           const Transformation& present)
{
    Decomposition parts;
    if (!MatDecompose(InverseOf(target) * shown, parts))
        return std::nullopt;
    const auto misfit = [&](const Transformation& own) {
        const Matrix4 fitted = target * own.ToMatrix();
        double sum = 0;
        for (int axis = 0; axis < 3; ++axis)
            sum += (fitted.Row(axis) - shown.Row(axis)).Length();
        return sum;
    };
    Transformation own{parts.scale, parts.rotation, parts.translation};
    if (misfit(present) < misfit(own) + 1e-9)
        own = present;
    own.translate += middle * shown - middle * (target * own.ToMatrix());
    return own;
}

/// A reference shows its target with the target's own transformation in front. When the object got a new one for its
/// new frame, in place of `former`, its references stay where they are, too. So do the cameras that follow them.
void KeepReferencesInWorld(EditSession& session, const Object& object, const Matrix4& former)
{
    const Matrix4 present = object.GetOwnMatrix();
    if (present == former || object.GetRefCount() == 0)
        return;
    Vector3 min, max;
    const Vector3 middle = object.GetLocalExtents(min, max) ? (min + max) / 2 : Vector3();
    ReferenceFinderVisitor finder(object, true);
    session.GetDocument().AcceptObjects(finder);
    for (ObjectRef* reference : finder.GetReferences()) {
        if (reference->GetTarget() != &object || reference->GetNoInherit())
            continue;
        const Matrix4 shown = former * reference->GetOwnMatrix();
        if (const auto own = FitReference(present, shown, middle, Transformation::Of(*reference)))
            session.Restructure(
                [&](UndoContext& scene) { return std::make_unique<UndoMoveAlone>(scene, *reference, *own); });
    }
}

bool IsFinite(const Transformation& own)
{
    const auto finite = [](const Vector3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); };
    return finite(own.scale) && finite(own.rotate) && finite(own.translate);
}

/// The own values of the copies. A reference shows its target with the target's own transformation in front.
std::vector<Transformation> PlanCopies(const Object& original, const DuplicateOptions& options)
{
    std::vector<Transformation> run = MakeTransformationRun(Transformation::Of(original), options);
    if (!options.references)
        return run;
    const Matrix4 undoOriginal = InverseOf(original.GetOwnMatrix());
    for (Transformation& own : run) {
        if (Decomposition parts; IsFinite(own) && MatDecompose(undoOriginal * own.ToMatrix(), parts))
            own = {parts.scale, parts.rotation, parts.translation};
    }
    return run;
}

Object& PutInNamedAfter(const Object& original, std::unique_ptr<Object> copy, Group* group, UndoContext& scene)
{
    copy->SetName(original.GetDocument().MakeUniqueName(original.GetName(), true));
    return scene.PutIn(std::move(copy), {group, ObjectPlace::kLast});
}

void AddSpotCameras(const std::vector<Object*>& copies, UndoCopy& record, UndoContext& scene)
{
    for (Object* copy : copies) {
        WalkTree(*copy, [&](Object& member) {
            CZeltoDoc& document = member.GetDocument();
            if (auto* light = dynamic_cast<SpotLight*>(&member))
                record.AddCopy(scene.PutIn(document.RemoveObject(document.CreateSpotCamera(*light)), {}));
        });
    }
}

} // namespace

void SceneStructure::Tell(const QString& text, MessageIcon icon) const
{
    m_session.GetContext().user.Tell(text.toStdString(), icon);
}

// ---- Groups

void SceneStructure::AdviseOnJoining(const Object& object, const Group& group) const
{
    using enum ObjectType;
    const ObjectType type = object.GetType();
    const bool intoCsg = group.GetType() == CSG;
    for (const BaseObject* above = &group; above && intoCsg && type == Light; above = above->GetParent()) {
        const auto* csg = dynamic_cast<const zelto::CSG*>(above);
        if (csg && csg->GetOperation() != CsgOperation::Union) {
            return Tell(tr("One of the parents is a CSG %1. A light will not work correctly in this object.")
                            .arg(ToQString(GetOperationName(csg->GetOperation()))),
                        MessageIcon::Error);
        }
    }

    if (!m_session.GetTools().GetSwitches().showGroupingAdvice)
        return;
    if (intoCsg && (type == TranslationalSweep || type == RotationalSweep || type == TaperingSweep)) {
        Tell(tr("Sweeps in CSG Objects do not work like primitives, and may not render correctly unless you use the "
                "spline types that are native to the raytracer.."),
             MessageIcon::Error);
    } else if (intoCsg && type == Mesh) {
        Tell(tr("Meshes in CSG Objects do not work like primitives, and may not render correctly."),
             MessageIcon::Error);
    } else if (type == SpotLight || type == AreaLight) {
        Tell(tr("Non-Uniform scaling will not affect Spotlights or Arealights in groups."), MessageIcon::Information);
    }
}

bool SceneStructure::AddObjectToGroup(Object& object, Group& group, bool keepWorld) const
{
    if (const JoinAnswer answer = m_session.GetDocument().CanJoin(object, group); answer != JoinAnswer::Yes) {
        Tell(Explain(answer), MessageIcon::Error);
        return false;
    }
    AdviseOnJoining(object, group);
    const EditSession::OneStep step(m_session);
    const Matrix4 former = object.GetOwnMatrix();
    m_session.Restructure([&](UndoContext& scene) {
        auto record = std::make_unique<UndoAddToGroup>(object);
        UnevaluateWithin(group);
        if (keepWorld)
            KeepInWorld(object, group.GetEffectiveMatrix());
        scene.MoveObject(object, {&group, ObjectPlace::kLast});
        return record;
    });
    KeepReferencesInWorld(m_session, object, former);
    return true;
}

bool SceneStructure::RemoveObjectFromGroup(Object& object, bool keepWorld) const
{
    if (!object.GetParentGroup())
        return false;
    const EditSession::OneStep step(m_session);
    const Matrix4 former = object.GetOwnMatrix();
    m_session.Restructure([&](UndoContext& scene) {
        auto record = std::make_unique<UndoRemoveFromGroup>(object);
        UnevaluateWithin(*object.GetParentGroup());
        if (keepWorld)
            KeepInWorld(object, Matrix4());
        scene.MoveObject(object, {});
        return record;
    });
    KeepReferencesInWorld(m_session, object, former);
    return true;
}

void SceneStructure::SetOperation(CSG& csg, CsgOperation operation) const
{
    if (operation == csg.GetOperation())
        return;
    m_session.Edit(&csg, Change::Value | Change::Tree, [&] {
        csg.SetOperation(operation);
        UnevaluateAround(csg);
        UnevaluateUsersOf(csg);
    });
    const auto isPointLight = [](const auto& member) { return member->GetType() == ObjectType::Light; };
    if (operation != CsgOperation::Union && std::ranges::any_of(csg.GetChildList(), isPointLight)) {
        Tell(tr("One of the subobjects is a point light. This will not work in a CSG %1.")
                 .arg(ToQString(GetOperationName(operation))),
             MessageIcon::Warning);
    }
}

void SceneStructure::CycleOrder(Group& group) const
{
    if (group.GetChildCount() < 2)
        return;
    m_session.Restructure([&](UndoContext& scene) {
        scene.MoveObject(*group.GetChildList().front(), {&group, ObjectPlace::kLast});
        return nullptr;
    });
}

// ---- Duplicating

bool SceneStructure::CanDuplicate(const Object& original, const DuplicateOptions& options) const
{
    double inOriginal = 0.0;
    WalkTree(original, [&](const Object&) { ++inOriginal; });
    const double made = options.copies * (options.references ? 1.0 : inOriginal);
    const double shown = options.copies * (CountShown(original) + (options.references ? 1.0 : 0.0));
    const GroupGrowth growth{{options.attach ? original.GetParentGroup() : nullptr, shown}};

    QString refusal;
    if (options.references && !original.Supports(Capability::Referable))
        refusal = tr("There can be no references to this object.");
    else if (made > kMaxDuplicatedObjects)
        refusal = tr("That would make more than a million objects. Make fewer copies, or references.");
    else if (CountReferenceCopies(m_session.GetDocument(), growth) + shown - made > mdl::kMaxReferenceCopies)
        refusal = Explain(JoinAnswer::TooManyCopies);
    else if (!std::ranges::all_of(PlanCopies(original, options), IsFinite))
        refusal = tr("The values of the last copies would be too large. Make fewer copies, or take smaller steps.");
    if (!refusal.isEmpty())
        Tell(refusal, MessageIcon::Error);
    return refusal.isEmpty();
}

Object* SceneStructure::Duplicate(Object& original, const DuplicateOptions& options) const
{
    std::vector<Object*> copies;
    if (original.GetType() == ObjectType::Camera) {
        m_session.Restructure([&](UndoContext& scene) {
            copies.push_back(&PutInNamedAfter(original, original.Copy(), nullptr, scene));
            return std::make_unique<UndoCreate>(*copies.front());
        });
        return copies.front();
    }
    if (original.GetType() == ObjectType::BoundingBox || !CanDuplicate(original, options))
        return nullptr;

    Group* group = options.attach ? original.GetParentGroup() : nullptr;
    const EditSession::Batch batch(m_session);
    ProgressScope progress(m_session.GetContext().user.GetProgress(), options.copies,
                           tr("Copying Objects ....").toStdString());
    m_session.Restructure([&](UndoContext& scene) {
        auto record = std::make_unique<UndoCopy>(original);
        for (const Transformation& own : PlanCopies(original, options)) {
            std::unique_ptr<Object> copy =
                options.references ? std::make_unique<ObjectRef>(original.GetDocument(), &original) : original.Copy();
            if (!copy)
                break;
            own.ApplyTo(*copy);
            record->AddCopy(*copies.emplace_back(&PutInNamedAfter(original, std::move(copy), group, scene)));
            progress.Step();
        }
        AddSpotCameras(copies, *record, scene);
        return copies.empty() ? nullptr : std::move(record);
    });
    return copies.empty() ? nullptr : copies.front();
}

// ---- Lights and evaluating

void SceneStructure::AdjustAllLights(double percentage) const
{
    LightScaleVisitor lights(1.0 + percentage / 100.0);
    m_session.GetDocument().AcceptObjects(lights);
    if (lights.HasChanged())
        m_session.Edit(nullptr, Change::Value, [] {});
}

void SceneStructure::EvaluateCsgs(Object* root, bool onlyCuts) const
{
    const auto walk = [&](CsgEvaluateVisitor::Operation operation) {
        CsgEvaluateVisitor visitor(operation, onlyCuts);
        root ? root->Accept(visitor) : m_session.GetDocument().AcceptObjects(visitor);
        return visitor.GetCount();
    };
    const int steps = walk(CsgEvaluateVisitor::Operation::Count);
    if (steps == 0)
        return;

    const EditSession::Batch batch(m_session);
    try {
        const ProgressScope progress(m_session.GetContext().user.GetProgress(), steps,
                                     tr("Evaluating CSG object ...").toStdString(),
                                     tr("CSG Evaluation Progress").toStdString());
        walk(CsgEvaluateVisitor::Operation::Evaluate);
    } catch (const std::bad_alloc&) {
        Tell(EvaluationFailed(), MessageIcon::Error);
    }
    m_session.Preview(nullptr, Change::Value, [] {});
}

void SceneStructure::ToggleEvaluation(CSG& csg, bool asWhole) const
{
    if (csg.IsEvaluated())
        m_session.Preview(&csg, Change::Value, [&] { asWhole ? csg.UnevaluateWhole() : csg.Unevaluate(); });
    else if (csg.GetChildCount() > 0 && !csg.CanEvaluate())
        Tell(tr("Cannot evaluate CSGs containing User-Defined objects."), MessageIcon::Warning);
    else if (csg.GetChildCount() > 0 && (asWhole || csg.Cuts()) && !HasSurface(*csg.GetChildAt(1)))
        Tell(EvaluationFailed(), MessageIcon::Error);
    else
        EvaluateCsgs(&csg, !asWhole);
}

void SceneStructure::UnevaluateAllCsgs() const
{
    CsgEvaluateVisitor unevaluate;
    m_session.Preview(nullptr, Change::Value, [&] { m_session.GetDocument().AcceptObjects(unevaluate); });
}

// ---- Layers

void SceneStructure::SetLayers(const std::vector<Layer>& layers) const
{
    CZeltoDoc& document = m_session.GetDocument();
    if (layers == document.GetLayers())
        return;
    m_session.Edit(nullptr, Change::Color | Change::Tree, [&] {
        for (const Layer& before : std::vector(document.GetLayers())) {
            if (const auto kept = std::ranges::find(layers, before.GetId(), &Layer::GetId); kept != layers.end())
                *document.GetLayer(before.GetId()) = *kept;
            else
                document.RemoveLayer(before.GetId());
        }
        for (const Layer& layer : layers) {
            if (layer.GetId() == Layer::kNoId)
                document.AddLayer(layer);
        }
    });
}

void SceneStructure::ToggleLayer(std::optional<int> place) const
{
    std::vector<Layer> layers = m_session.GetDocument().GetLayers();
    for (int index = 0; Layer & layer : layers) {
        if (place.value_or(index) == index)
            layer.SetVisible(!layer.IsVisible());
        ++index;
    }
    SetLayers(layers);
}

void SceneStructure::SetLayersOf(BaseObject& object, const std::vector<int>& ids) const
{
    if (std::ranges::is_permutation(ids, object.GetLayers()))
        return;
    // Those that stay keep their order, in which they decide the color.
    m_session.Edit(&object, Change::Color | Change::Tree, [&] {
        for (const int id : std::vector(object.GetLayers())) {
            if (std::ranges::count(ids, id) == 0)
                object.RemoveLayer(id);
        }
        for (const int id : ids)
            object.AddLayer(id);
    });
}

// ---- Materials

MaterialUse SceneStructure::CountMaterialUsers(const std::string& material) const
{
    CZeltoDoc& document = m_session.GetDocument();
    TextureUseVisitor uses(material);
    ProgressScope progress(m_session.GetContext().user.GetProgress(), document.CountTopLevelObjects(),
                           tr("Checking if material is in use ...").toStdString());
    for (const auto& object : document.GetObjectList()) {
        object->Accept(uses);
        progress.Step();
    }
    const SceneMaterials* materials = document.GetMaterials();
    return {static_cast<int>(uses.GetUsers().size()),
            materials && materials->GetMaterialOfItem(document.GetSettings().globalMedia.name) == material};
}

void SceneStructure::AssignMaterial(Object& object, const std::string& material) const
{
    MaterialAssignment assignment(object, material);
    if (!assignment.CanDo())
        return;
    m_session.Restructure([&](UndoContext& scene) {
        assignment.Do(scene);
        return std::make_unique<UndoAssignMaterial>(assignment);
    });
}

void SceneStructure::RemoveMaterial(Mesh& mesh, int place) const
{
    ChangeMaterials(mesh, QT_TRANSLATE_NOOP("Undo", "Undo Remove Material"), [&] { mesh.RemoveSubTextureAt(place); });
}

void SceneStructure::MoveMaterial(Mesh& mesh, int from, int to) const
{
    ChangeMaterials(mesh, QT_TRANSLATE_NOOP("Undo", "Undo Move Material"), [&] {
        std::vector<ListedMaterial> list = mesh.GetListedMaterials();
        const ListedMaterial moved = list[from];
        list.erase(list.begin() + from);
        list.insert(list.begin() + to, moved);
        mesh.SetListedMaterials(list);
    });
}

void SceneStructure::ChangeMaterials(Mesh& mesh, const char* undoText, const std::function<void()>& change) const
{
    m_session.Restructure(
        [&](UndoContext& scene) { return std::make_unique<UndoMeshMaterials>(scene, mesh, undoText, change); });
}

void SceneStructure::RenameMaterial(const std::string& oldName, const std::string& newName) const
{
    if (oldName.empty() || newName.empty() || oldName == newName)
        return;
    m_session.GetUndoStack().FollowMaterialRename(oldName, newName);
    CZeltoDoc& document = m_session.GetDocument();
    std::vector<Object*> users;
    document.ForEachLivingObject([&](Object& object) {
        if (object.UsesMaterial(oldName))
            users.push_back(&object);
    });
    const bool isMedia = document.GetSettings().globalMedia.name == oldName;
    if (users.empty() && !isMedia)
        return;

    m_session.Edit(nullptr, Change::Value | Change::Tree, [&] {
        for (Object* user : users)
            user->RenameMaterials([&](const std::string& name) { return name == oldName ? newName : name; });
        if (isMedia) {
            SceneSettings settings = document.GetSettings();
            settings.globalMedia.name = newName;
            document.SetSettings(std::move(settings));
        }
    });
}

void SceneStructure::DeleteUnusedMaterials() const
{
    if (m_session.GetDocument().DeleteUnusedMaterials())
        m_session.Edit(nullptr, Change::Value, [] {});
    m_session.NotifyMaterialChanged({});
}

} // namespace zelto
