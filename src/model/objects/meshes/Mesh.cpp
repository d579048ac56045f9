/*
 * Holds a control mesh in the first wire and, when subdivision is on, the surface made from it in
 * a second wire. A change of the control mesh leads through ShowSurface, which subdivides, to
 * Show, which switches the wires. If subdividing fails, the control mesh is shown instead; if it
 * is cancelled, the wires stay as they were. The mesh for rendering is made separately, at its own
 * level, and is not kept here.
 */
#include "model/objects/meshes/Mesh.h"

#include "foundation/UserInterface.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/objects/meshes/TriangleMesh.h"
#include "model/subdivision/MeshSubdivider.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kFlagsVersion = 66;
// Both options and both levels share one number: mesh2 with edit level 2 and render level 3 is
// 0x32000001.
constexpr uint32_t kMesh2Bit = 1;
constexpr uint32_t kUVMappingBit = 2;
constexpr int kEditLevelShift = 24;
constexpr int kRenderLevelShift = 28;

constexpr uint32_t kShownAlways = Wire::kShown | Wire::kShownInMeshEdit;

} // namespace

Mesh::Mesh(CZeltoDoc& document)
    : Object(document, ObjectType::Mesh), m_exportAsMesh2(document.GetContext().state.ExportMeshAsMesh2)
{
}

Mesh::Mesh(const Mesh& other)
    : Object(other), m_editLevel(other.m_editLevel), m_renderLevel(other.m_renderLevel),
      m_useUVMapping(other.m_useUVMapping), m_exportAsMesh2(other.m_exportAsMesh2)
{
    if (HasHiddenFaces())
        ShowWholeMesh();
}

void Mesh::SetControlMesh(MeshData mesh)
{
    GetFirstWire().SetMesh(std::move(mesh));
    Subdivide();
}

void Mesh::SetFromTriangleMesh(const TriangleMesh& triangles)
{
    MeshData mesh = triangles.MakeFaces();
    // The edges are built here, before the mesh becomes the control mesh.
    mesh.BuildEdges();
    SetControlMesh(std::move(mesh));
}

void Mesh::SetSubdivisionLevels(int edit, int render)
{
    m_editLevel = std::clamp(edit, 0, kMaxLevel);
    m_renderLevel = std::clamp(render, 0, kMaxLevel);
}

void Mesh::OnSubTextureRemoved(int place)
{
    // With place 2 removed, material 1 stays, 2 becomes 0 and 3 becomes 2. The lower bound of 1
    // keeps faces of material 0 out, which would otherwise fall to -1.
    const auto moves = [first = std::max(place, 1)](const WireFace& face) { return face.material >= first; };
    // Leaves early so that a mesh without such faces is neither edited nor subdivided again.
    if (std::ranges::none_of(GetControlMesh().faces, moves))
        return;
    for (WireFace& face : GetFirstWire().EditMesh().faces) {
        if (moves(face))
            face.material = face.material == place ? 0 : face.material - 1;
    }
    SubdivideQuietly();
}

int64_t Mesh::CountFreeFaces()
{
    // The surface shown now is about to be replaced, so its faces count as free again, provided
    // that nobody else holds it.
    int64_t free = MeshSubdivider::kMaxFaces - GetDocument().GetSurfaceFaces().Get();
    if (GetWireCount() > 1) {
        const std::shared_ptr<const WireMesh> shown = GetWire(1).GetSharedMesh();
        // The two holders are the wire and the local pointer above; a third means that the faces
        // stay in use.
        const bool goesAway = shown.use_count() == 2; // no copy of the object shows it too
        free += goesAway ? std::ssize(shown->GetData().faces) : 0;
    }
    return std::min(free, MeshSubdivider::kMaxFaces);
}

void Mesh::TellFailure(const SubdivisionResult& result) const
{
    if (!result)
        GetDocument().GetContext().user.Tell(result.GetMessage(), MessageIcon::Warning);
}

bool Mesh::Subdivide(bool forRender)
{
    const SubdivisionResult result = ShowSurface(forRender ? m_renderLevel : m_editLevel);
    TellFailure(result);
    return bool(result);
}

bool Mesh::SubdivideQuietly()
{
    return bool(ShowSurface(m_editLevel));
}

bool Mesh::ChangeEditSubdivisionLevel(int level)
{
    // Only a cancel keeps the old level. After another failure the new level is still stored, the
    // control mesh is shown and the answer is true, without a message.
    if (ShowSurface(level, &GetDocument().GetContext().user.GetProgress()).cancelled)
        return false;
    SetSubdivisionLevels(level, m_renderLevel);
    return true;
}

SubdivisionResult Mesh::ShowSurface(int level, Progress* progress)
{
    const std::shared_ptr<const WireMesh> control = GetFirstWire().GetSharedMesh(); // events may pass meanwhile
    MeshData surface;
    SubdivisionResult result;
    if (level > 0)
        result = MeshSubdivider::Subdivide(control->GetData(), surface, level, progress, CountFreeFaces());
    // Level 0 and a failure both pass no surface, which brings the control mesh back.
    if (!result.cancelled)
        Show(level > 0 && result ? std::optional(std::move(surface)) : std::nullopt);
    return result;
}

void Mesh::Show(std::optional<MeshData> surface)
{
    if (surface) {
        // The second wire is added once and then reused; going back to the control mesh empties it
        // but does not remove it.
        Wire& wire = GetWireCount() == 1 ? AddWire() : GetWire(1);
        wire.ShareMesh(GetDocument().GetSurfaceFaces().Share(std::move(*surface)));
        wire.SetFlags(kShownAlways);
        // Beside a surface the control mesh appears only in mesh editing, and there as edges.
        GetFirstWire().ClearFlags(Wire::kShown);
        GetFirstWire().SetFlags(Wire::kShownInMeshEdit | Wire::kEdgesOnly);
    } else if (GetWireCount() > 1) {
        GetWire(1).Clear();
        GetWire(1).ClearFlags(kShownAlways);
        GetFirstWire().ClearFlags(Wire::kEdgesOnly);
        GetFirstWire().SetFlags(kShownAlways);
    }
}

bool Mesh::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    // The wire on display has the rendered shape only when both levels agree. With edit level 1
    // and render level 3 the control mesh sets the bounds.
    const Wire& wire = m_renderLevel == m_editLevel ? GetCurrentWire() : GetFirstWire();
    return wire.WidenBounds(min, max, placement);
}

bool Mesh::HasHiddenFaces() const
{
    return std::ranges::any_of(GetControlMesh().faces,
                               [](const WireFace& face) { return face.flags & WireFace::kHidden; });
}

void Mesh::ShowWholeMesh()
{
    // Edges are completed first, as the surface is then made from the control mesh.
    if (HasHiddenFaces())
        GetFirstWire().EditMesh().AddMissingEdges();
    SubdivideQuietly();
}

std::shared_ptr<const WireMesh> Mesh::MakeRenderMesh() const
{
    MeshData surface;
    // Without subdivision the caller shares the control mesh itself, not a copy.
    if (m_renderLevel < 1)
        return GetFirstWire().GetSharedMesh();
    const SubdivisionResult result = MeshSubdivider::Subdivide(GetControlMesh(), surface, m_renderLevel);
    TellFailure(result);
    // The edges are dropped to save memory, since the result is used for its faces.
    surface.edges = {};
    return result ? std::make_shared<const WireMesh>(std::move(surface)) : GetFirstWire().GetSharedMesh();
}

int Mesh::Supports(Capability capability) const
{
    // Materials come from the list of sub-textures, one per face, so the single material is
    // refused.
    switch (capability) {
    case Capability::Material:
    case Capability::Attributes: return 0;
    case Capability::MaterialList:
    case Capability::PlainAttributes:
    case Capability::UVMapping: return 1;
    default: return Object::Supports(capability);
    }
}

void Mesh::ResolveLinks()
{
    Object::ResolveLinks();
    // Load stores only the control mesh and the levels; the surface is first made here.
    const SubdivisionResult result = ShowSurface(m_editLevel);
    // Lack of memory is told for the first refusal only, so that a document with many large meshes
    // does not repeat the message for each.
    if (!result.outOfMemory || GetDocument().GetSurfaceFaces().IsFirstRefusal())
        TellFailure(result);
}

void Mesh::Save(RecordWriter& out) const
{
    Object::Save(out);
    if (HasHiddenFaces()) {
        // Completes a copy, so that saving leaves the mesh being edited as it is.
        MeshData whole = GetControlMesh();
        whole.AddMissingEdges();
        out.WriteMesh(whole);
    } else {
        out.WriteMesh(GetControlMesh());
    }
    out.WriteInt16(static_cast<int>(GetSubTextureNames().size()));
    for (const std::string& name : GetSubTextureNames())
        out.Write(name);
    out.Write((m_exportAsMesh2 ? kMesh2Bit : 0) | (m_useUVMapping ? kUVMappingBit : 0) |
              static_cast<uint32_t>(m_editLevel << kEditLevelShift | m_renderLevel << kRenderLevelShift));
}

void Mesh::Load(RecordReader& in)
{
    Object::Load(in);
    GetFirstWire().SetMesh(in.ReadMesh());
    for (int left = in.CheckCount(in.ReadInt16(), 1); left > 0; --left) {
        std::string name;
        in.Read(name);
        AddSubTextureName(name);
    }

    // For files before version 66 this stays 0, which turns both options off, even a mesh2 default
    // from the settings, and sets both levels to 0.
    uint32_t flags = 0;
    if (in.GetVersion() >= kFlagsVersion)
        in.Read(flags);
    m_exportAsMesh2 = flags & kMesh2Bit;
    m_useUVMapping = flags & kUVMappingBit;
    // kMaxLevel serves as a bit mask here, so it must be one less than a power of two and fit the
    // four bits between the shifts.
    SetSubdivisionLevels(flags >> kEditLevelShift & kMaxLevel, flags >> kRenderLevelShift & kMaxLevel);
}

} // namespace zelto
