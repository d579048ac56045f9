#include "povray/export/objects/ModifierWriter.h"

#include "foundation/text/Numbers.h"
#include "model/ObjectConstraints.h"
#include "model/objects/Coordinates.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/objects/groups/Group.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/TransformWriter.h"

namespace zelto {

namespace {

void WriteUVMapping(PovText& out, const Object& object)
{
    if (object.GetType() == ObjectType::Sphere) {
        out.PovPrintf("rotate -x*90    // Compensate for different orientation in POV-Ray\n");
        out.PovPrintf("scale <1,1,-1>\n");
    }
    out.PovPrintf("uv_mapping\n");
}

/// The groups around an object will transform its material, the nearest first. So the topmost is undone first.
void UndoGroups(PovText& out, const Group* group)
{
    if (!group)
        return;
    UndoGroups(out, group->GetParentGroup());
    WritePovTransform(out, *group);
}

void WriteMaterial(ExportRun& run, const Object& object, const TextureLink& link)
{
    PovText& out = run.out;
    out.PovPrintf("material {{\n");
    out.Indent();
    if (run.materials.IsMesh2(link.GetName()))
        out.PovPrintf("texture {{ {} }}\n", run.materials.IdentifierOf(link.GetName()));
    else
        out.PovPrintf("{}\n", run.materials.IdentifierOf(link.GetName()));
    WriteMaterialTransform(out, link);

    // No group moves what is mapped by UV coordinates, so there is nothing to undo.
    const TextureSpace space = object.UsesUVMapping() ? TextureSpace::Object : object.GetTextureSpace();
    const Group* parent = object.GetParentGroup();
    if (space == TextureSpace::World) {
        out.PovPrintf("// Transform to world space\n");
        UndoGroups(out, parent);
    } else if (space == TextureSpace::Parent) {
        out.PovPrintf("// Transform to parent space\n");
        if (parent && parent->GetCoordinates())
            WritePovTransform(out, *parent->GetCoordinates());
    }
    out.Outdent();
    out.PovPrintf("}}\n");
}

void WriteBound(ExportRun& run, const BoundingBox& bound)
{
    PovText& out = run.out;
    out.PovPrintf("bounded_by {{ // {}\n", ExportRun::LabelOf(bound));
    out.Indent();
    out.PovPrintf("box {{\n");
    out.Indent();
    out.PovPrintf("<-1.0, -1.0, -1.0>, <1.0, 1.0, 1.0>\n");
    WritePovModifiers(run, bound);
    out.Outdent();
    out.PovPrintf("}}\n");
    out.Outdent();
    out.PovPrintf("}}\n");
}

void WriteFlags(PovText& out, const Object& object)
{
    const std::pair<bool, const char*> flags[] = {{object.GetNoShadow(), "no_shadow"},
                                                  {object.GetNoImage(), "no_image"},
                                                  {object.GetNoReflection(), "no_reflection"},
                                                  {object.GetDoubleIlluminate(), "double_illuminate"},
                                                  {object.GetHollow(), "hollow"}};
    for (const auto& [isSet, keyword] : flags) {
        if (isSet)
            out.PovPrintf("{}\n", keyword);
    }
}

void WritePhotons(PovText& out, const Object& object)
{
    if (!object.GetPhotonTarget() && !object.GetPhotonReflection() && !object.GetPhotonRefraction() &&
        object.GetPhotonCollect() && !object.GetPhotonPassThrough() && !object.GetNoShadow())
        return;

    out.PovPrintf("photons {{\n");
    out.Indent();
    if (!object.AsLight() && object.GetPhotonTarget())
        out.PovPrintf("target {}\n", FormatNumber(object.GetPhotonSpacing(), 2));
    if (object.GetPhotonReflection())
        out.PovPrintf("reflection on\n");
    if (object.GetPhotonRefraction())
        out.PovPrintf("refraction on\n");
    if (!object.AsLight()) {
        if (!object.GetPhotonCollect())
            out.PovPrintf("collect off\n");
        if (object.GetPhotonPassThrough())
            out.PovPrintf("pass_through\n");
        else if (object.GetNoShadow())
            out.PovPrintf("pass_through off\n");
    }
    out.Outdent();
    out.PovPrintf("}}\n");
}

void WriteConstraints(PovText& out, const ObjectConstraints& constraints)
{
    const uint32_t flags = constraints.GetFlags();
    if (flags == ObjectConstraints::kFrozen) {
        out.PovPrintf("// All transformations fixed\n");
        return;
    }

    const struct {
        const ObjectConstraints::Limits& limits;
        uint32_t frozen;
        const char* name;
        const char* shortName;
        bool negated;
    } parts[] = {{constraints.scale, ObjectConstraints::kScaleFrozen, "Scaling", "Scale", false},
                 {constraints.rotation, ObjectConstraints::kRotationFrozen, "Rotation", "Rot", true},
                 {constraints.translation, ObjectConstraints::kTranslationFrozen, "Translation", "Trans", false}};
    for (const auto& part : parts) {
        if ((flags & part.frozen) == part.frozen)
            out.PovPrintf("// {} fixed\n", part.name);
        for (int axis = 0; axis < 3; ++axis) {
            const ObjectConstraints::Limit& limit = part.limits[axis];
            if (limit.limited && !NearlyEqual(limit.min, limit.max)) {
                out.PovPrintf("// {} {} limited ({} to {})\n", part.shortName, "XYZ"[axis],
                              PovNumber(part.negated ? -limit.max : limit.min),
                              PovNumber(part.negated ? -limit.min : limit.max));
            }
        }
    }
}

} // namespace

void WritePovModifiers(ExportRun& run, const Object& object)
{
    const TextureLink* link = object.Supports(Capability::Material) ? object.GetTextureLink() : nullptr;
    const bool materialFollowsObject = object.GetTextureSpace() == TextureSpace::Object;

    // A mesh has written this itself, ahead of its first material.
    if (object.UsesUVMapping() && object.GetType() != ObjectType::Mesh)
        WriteUVMapping(run.out, object);
    if (object.GetCoordinates())
        WriteForwardTransform(run.out, *object.GetCoordinates());
    if (link && materialFollowsObject)
        WriteMaterial(run, object, *link);
    // POV-Ray refuses a light that has any of these.
    if (!object.AsLight()) {
        if (object.GetBound())
            WriteBound(run, *object.GetBound());
        WriteFlags(run.out, object);
    }
    WritePhotons(run.out, object);
    if (object.GetConstraints())
        WriteConstraints(run.out, *object.GetConstraints());
    WriteForwardTransform(run.out, object);
    if (link && !materialFollowsObject)
        WriteMaterial(run, object, *link);
}

} // namespace zelto
