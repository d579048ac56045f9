/*
 * Shows an object from an include file by means of the definition in its description file. Import
 * reads that definition at once from a given path, while Load only notes the source and leaves the
 * reading to ResolveLinks. Both end in ReadDefinition, which gets the definition from the
 * program's cache, takes over its materials and, for an object that was not loaded from a scene,
 * its placement, and then rebuilds the wire. The definition is shared and constant, so the wire is
 * thinned on a copy.
 */
#include "model/objects/UserObject.h"

#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "model/CZeltoDoc.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/file/udo/UdoCache.h"
#include "model/wires/EdgeSample.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kDefinitionNameVersion = 34;
constexpr int kDetailVersion = 41;

/// Only bare names are searched without regard to case.
std::string LowerBareName(const std::string& name)
{
    // A bare "Gear.INC" becomes "gear.inc", but with a folder in front the spelling stays.
    return GetFolder(name).empty() ? ToLower(name) : name;
}

MeshData WithDrawnEdges(const MeshData& whole, int percent)
{
    MeshData mesh = whole;
    mesh.edges.clear();
    for (const int32_t index : SampleEdges(static_cast<int32_t>(whole.edges.size()), percent))
        mesh.edges.push_back(whole.edges[index]);
    // For faces without any edge the panes would draw all their sides. An edge without length prevents that.
    if (mesh.edges.empty() && !mesh.faces.empty())
        mesh.edges.emplace_back();
    return mesh;
}

} // namespace

UserObject::UserObject(CZeltoDoc& document)
    : Object(document, ObjectType::UserObject), m_definition(std::make_shared<UdoDefinition>())
{
}

void UserObject::SetSource(std::string_view file, std::string definition)
{
    m_fileName = FileNameOf(file);
    m_definitionName = std::move(definition);
    // The old definition stays in force until the next read replaces it.
    m_loaded = false;
}

bool UserObject::Import(const std::string& path, std::string definition)
{
    SetSource(path, std::move(definition));
    ReadDefinition(path);
    // ReadDefinition has set the plain reading status, on which m_loaded and the materials depend.
    // Only afterwards does the import's own status replace it, for the result and for GetError.
    m_status = m_definition->importStatus;
    return m_status.IsOk();
}

void UserObject::ResolveLinks()
{
    Object::ResolveLinks();
    // An object without a file name has nothing to read and keeps the empty definition from its
    // constructor.
    if (!m_loaded && !m_fileName.empty())
        ReadDefinition(GetDocument().GetContext().files.ResolveFile(FileKind::UserDefinedObject, m_fileName));
}

void UserObject::ReadDefinition(const std::string& path)
{
    m_definition = UdoCache::OfProgram().Read(path, m_definitionName, GetDocument().GetContext().user.GetProgress());
    m_status = m_definition->status;
    // Only a missing file leaves this false, so that a later ResolveLinks tries again. Any other
    // error counts as loaded, and the file is not read again until SetSource or Import.
    m_loaded = m_status.error != UdoError::FileNotFound;
    TakeMaterials();
    if (m_transformOnLoad)
        TakePlacement();
    CalcWire();
}

void UserObject::TakeMaterials()
{
    // While the file cannot be read, what the scene remembers of it holds.
    if (m_status.IsOk() || m_definition->materials)
        m_hasMaterials = m_definition->materials.has_value();
    // Cleared before the early return, so names from an earlier definition do not outlive it.
    ClearSubTextureNames();
    if (!m_definition->materials)
        return;

    SceneMaterials* scene = GetDocument().GetMaterials();
    for (const auto& [name, defined] : *m_definition->materials) {
        // Materials that the include file defines need nothing from the scene. The others become
        // sub-textures, and the scene gets a simple material for each name it does not use yet.
        if (defined)
            continue;
        AddSubTextureName(name);
        if (scene && !scene->IsNameUsed(name))
            scene->AddSimpleMaterial(name);
    }
}

// Whatever the definition leaves out keeps its present value.
void UserObject::TakePlacement()
{
    SetScale(m_definition->scale.value_or(GetScale()));
    SetRotate(m_definition->rotation.value_or(GetRotate()));
    SetTranslate(m_definition->translation.value_or(GetTranslate()));
    SetOwnColor(m_definition->color.value_or(GetOwnColor()));
}

std::string UserObject::GetIncludeFile() const
{
    return GetAllIncludes().empty() ? std::string() : LowerBareName(GetAllIncludes().back());
}

void UserObject::SetDetailOverride(int percent)
{
    // An override of 0 becomes 1 and one of 250 becomes 100; only kSceneDetail passes unclamped.
    m_detail = percent == kSceneDetail ? kSceneDetail : std::clamp(percent, 1, 100);
}

int UserObject::GetDetail() const
{
    return m_detail == kSceneDetail ? GetDocument().GetSettings().wireDensity : m_detail;
}

void UserObject::CalcWire()
{
    const WireMesh* whole = m_definition->mesh.get();
    if (!whole) {
        m_shownEdges = 0;
        GetCurrentWire().Clear();
        return;
    }
    const int percent = GetDetail();
    // Rounded down from the whole mesh: 250 edges at 30 percent give 75, and 3 edges give 0. The
    // edge without length that WithDrawnEdges may add is therefore not counted.
    m_shownEdges = static_cast<int>(whole->GetData().edges.size() * percent / 100);
    // The revision and the percentage together determine the thinned mesh, so both belong to the
    // key.
    ShareWire({double(whole->GetRevision()), double(percent)},
              [&] { return WithDrawnEdges(whole->GetData(), percent); });
}

bool UserObject::GetShownEdge(int index, int& from, int& to) const
{
    if (index < 0 || index >= m_shownEdges)
        return false;
    const WireEdge& edge = GetCurrentWire().GetMesh().edges.at(index);
    from = edge.from;
    to = edge.to;
    return true;
}

bool UserObject::GetMaterialName(int index, std::string& name, bool* defined) const
{
    const auto& materials = m_definition->materials;
    // The index is checked against the definition's full list, which also holds the materials that
    // are not sub-textures.
    if (!materials || index < 0 || index >= std::ssize(*materials))
        return false;
    name = (*materials)[index].name;
    if (defined)
        *defined = (*materials)[index].defined;
    return true;
}

int UserObject::Supports(Capability capability) const
{
    return capability == Capability::MaterialList ? 1 : Object::Supports(capability);
}

// The general search applies only to an object whose definition brings no materials.
// m_hasMaterials is saved with the scene, so the answer holds even while the file cannot be read.
Object* UserObject::FindMissingMaterial()
{
    // Without its description it has no surface.
    return m_hasMaterials || m_status.error == UdoError::FileNotFound ? nullptr : Object::FindMissingMaterial();
}

void UserObject::CollectResources(ResourceTable& resources) const
{
    Object::CollectResources(resources);
    const auto add = [&](const std::string& name, int kind) {
        if (!name.empty())
            resources.emplace(name, kind);
    };
    for (const std::string& name : GetAllIncludes())
        add(LowerBareName(name), FileKind::Include);
    add(m_fileName, FileKind::UserDefinedObject);
}

void UserObject::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.WriteBits(m_hasMaterials);
    // Zero is free to mean the scene's detail, because SetDetailOverride lets no percentage below
    // 1 through. Load turns it back.
    out.WriteByte(m_detail == kSceneDetail ? 0 : m_detail);
    out.Write(m_fileName, m_definitionName);
}

void UserObject::Load(RecordReader& in)
{
    Object::Load(in);
    if (in.GetVersion() >= kDetailVersion) {
        in.ReadBits(m_hasMaterials);
        const int detail = in.ReadByte();
        SetDetailOverride(detail == 0 ? kSceneDetail : detail);
    }
    // Records before version 34 hold no definition name, and the object's name stands in. That is
    // why Object::Load has to come first.
    std::string file, definition = GetName();
    in.Read(file);
    if (in.GetVersion() >= kDefinitionNameVersion)
        in.Read(definition);
    SetSource(file, std::move(definition));
    // A loaded object keeps its own placement and color. With the flag still set, ResolveLinks
    // would replace them with those of the definition.
    m_transformOnLoad = false;
}

} // namespace zelto
