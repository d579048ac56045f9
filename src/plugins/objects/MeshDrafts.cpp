/*
 * Finds the mesh that a plugin's handle means, and keeps what is written to it until Commit hands
 * it to the object. WithMesh looks for a wire being built, then for a written draft, and else
 * lends the one read draft, which becomes a written one when the work changes it. m_drafts owns
 * them all by number; the other members point into its entries, which stay in place while others
 * come and go.
 */
#include "plugins/objects/MeshDrafts.h"

#include "editing/EditSession.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/meshes/Mesh.h"
#include "plugins/PluginHandles.h"

namespace zelto {

namespace {

/// The handle of a face holds the number of its draft above its index.
constexpr int kFaceIndexBits = 32;
static_assert(sizeof(ZeltoFace) * 8 >= 2 * kFaceIndexBits);

const Wire& WireForPlugins(const Object& object)
{
    const Wire& current = object.GetCurrentWire();
    return current.GetMesh().faces.empty() && object.GetWireCount() > 1 ? object.GetFirstWire() : current;
}

// Whether the draft is derived has to be asked before Finish, which resets that. With a render
// level of 3 and an edit level of 1, 2 levels are left to render.
void ReplaceControlMesh(Mesh& mesh, MeshDraft& draft)
{
    // A subdivided surface that becomes the control mesh has those levels in it already.
    if (draft.IsDerived() && &WireForPlugins(mesh) != &mesh.GetFirstWire())
        mesh.SetSubdivisionLevels(0, std::max(0, mesh.GetRenderSubdivisionLevel() - mesh.GetEditSubdivisionLevel()));
    MeshData data = draft.Finish();
    if (data.edges.empty())
        data.BuildEdges();
    if (data.normals.empty())
        data.ComputeNormals();
    mesh.SetControlMesh(std::move(data));
}

} // namespace

ZeltoFace MeshDrafts::Numbered::HandleOfFace(int index) const
{
    // Draft 3 and face 5 make 0x300000005. Numbers start at 1, so face 0 of the first draft does
    // not make a null handle.
    return reinterpret_cast<ZeltoFace>(uintptr_t{number} << kFaceIndexBits | static_cast<uint32_t>(index));
}

MeshDrafts::Building::Building(MeshDrafts& drafts, ZeltoObject object)
    : object(object), draft(drafts.Add({})), m_drafts(drafts), m_outer(std::exchange(drafts.m_building, this))
{
}

MeshDrafts::Building::~Building()
{
    // Buildings form a stack through m_outer, so they must end in the reverse order of their
    // start.
    m_drafts.m_building = m_outer;
    // The number is copied because it lives in the entry that is erased.
    m_drafts.m_drafts.erase(uint32_t{draft.number});
}

MeshDrafts::MeshDrafts(EditSession& session, PluginHandles& handles) : m_session(session), m_handles(handles)
{
    connect(&session, &EditSession::sceneClosing, this, &MeshDrafts::Clear);
}

MeshDrafts::Numbered& MeshDrafts::Add(MeshDraft mesh)
{
    const uint32_t number = ++m_lastNumber;
    return m_drafts.emplace(number, Numbered{std::move(mesh), number}).first->second;
}

MeshDrafts::Building* MeshDrafts::FindBuilding(ZeltoObject object) const
{
    Building* building = m_building;
    while (building && building->object != object)
        building = building->m_outer;
    return building;
}

Object* MeshDrafts::FindObjectInBuilding(ZeltoObject object) const
{
    return FindBuilding(object) ? m_handles.FindLiving(object)->AsObject() : nullptr;
}

MeshDrafts::Numbered& MeshDrafts::GetReadDraft(const Object& object)
{
    const Wire& wire = WireForPlugins(object);
    if (!m_read)
        m_read = &Add(MeshDraft(wire.GetSharedMesh()));
    else if (const WireMesh* last = m_read->mesh.GetUntouchedWire(); !last || last->GetRevision() != wire.GetRevision())
        m_read->mesh = MeshDraft(wire.GetSharedMesh());
    return *m_read;
}

int MeshDrafts::WithMesh(ZeltoMesh mesh, const std::function<int(Numbered&)>& work)
{
    if (Building* building = FindBuilding(mesh))
        return work(building->draft);
    const Object* object = m_handles.FindObject(mesh);
    if (!object)
        return ZELTO_ERROR_HANDLE;
    if (const auto written = m_written.find(mesh); written != m_written.end())
        return work(*written->second);

    const int result = work(GetReadDraft(*object));
    // The draft moves over with its number, so face handles taken while it was only read now work
    // in ChangeFace.
    if (!m_read->mesh.GetUntouchedWire())
        m_written.emplace(mesh, std::exchange(m_read, nullptr));
    return result;
}

int MeshDrafts::ChangeFace(ZeltoFace handle, const std::function<void(WireFace&)>& change)
{
    const auto bits = reinterpret_cast<uintptr_t>(handle);
    const auto found = m_drafts.find(static_cast<uint32_t>(bits >> kFaceIndexBits));
    const auto index = static_cast<uint32_t>(bits);
    // Faces of the read draft are refused: its number stays while GetReadDraft puts another mesh
    // there, and a change made here would not enter it in m_written.
    if (found == m_drafts.end() || &found->second == m_read || index >= found->second.mesh.GetData().faces.size())
        return ZELTO_ERROR_HANDLE;
    MeshDraft& mesh = found->second.mesh;
    WireFace face = mesh.GetData().faces[index];
    change(face);
    return mesh.PutFace(static_cast<int>(index), face);
}

void MeshDrafts::Commit(Object& object)
{
    // Both map entries are taken out before the edit, so during it WithMesh no longer finds the
    // written draft, and its face handles answer an error from here on.
    const auto written = m_written.extract(m_handles.HandleOf(&object));
    if (!written)
        return;
    MeshDraft draft = std::move(m_drafts.extract(written.mapped()->number).mapped().mesh);
    if (auto* mesh = dynamic_cast<Mesh*>(&object))
        return m_session.Edit(mesh, Change::Shape, [&] { ReplaceControlMesh(*mesh, draft); });

    // Not as a change of shape, after which the object would build its own wire again.
    m_session.Edit(&object, Change::Value, [&] {
        UnevaluateUsersOf(object);
        object.GetCurrentWire().SetMesh(draft.Finish());
    });
}

void MeshDrafts::Clear()
{
    for (const auto& [mesh, draft] : std::exchange(m_written, {}))
        m_drafts.erase(uint32_t{draft->number});
    // The entry itself stays, since m_read points to it. Emptied, it lets go of the wire and is
    // filled again at the next read.
    if (m_read)
        m_read->mesh = {};
}

} // namespace zelto
