/*
 * Keeps a table of triangles and turns it into a wire with faces and feature edges. The triangles
 * come from a raw file through `ReadRaw`, from the scene record through `Load`, or from a caller
 * that fills the table after `Allocate`. In each case the feature edges have to be found before
 * `InitWire`, which copies them into the wire. `m_linkedToFile` decides what a scene holds: when
 * it is set, `Save` leaves the triangles out and `ResolveLinks` reads them from the file again;
 * when it is clear, they are part of the record and `ResolveLinks` only builds the wire.
 */
#include "model/objects/meshes/TriangleMesh.h"

#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "model/CZeltoDoc.h"
#include "model/file/RawFile.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/file/StoredTriangles.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace zelto {

namespace {

constexpr int kFeatureAngleVersion = 33;

void TellRefusals(UserInterface& user, const TriangleTable::Refusals& refused)
{
    // Both kinds go into one message: 3 degenerate and 2 duplicate ones give "3 degenerate and",
    // then "2 duplicate" on the next line. With neither, the user sees nothing.
    std::vector<std::string> parts;
    if (refused.degenerate > 0)
        parts.push_back(fmt::format("{} degenerate", refused.degenerate));
    if (refused.duplicate > 0)
        parts.push_back(fmt::format("{} duplicate", refused.duplicate));
    if (!parts.empty()) {
        user.TellWithCaption(
            "RAW Import",
            fmt::format("File contains\n{}\ntriangles. These were removed.\n", fmt::join(parts, " and\n")),
            MessageIcon::Warning);
    }
}

} // namespace

TriangleMesh::TriangleMesh(CZeltoDoc& document) : Object(document, ObjectType::TriangleMesh) {}

bool TriangleMesh::ReadRaw(const std::string& path)
{
    UserInterface& user = GetDocument().GetContext().user;
    // Read into a local table first, so a failed read leaves the old triangles, edges and wire in
    // place.
    std::optional<TriangleTable> triangles = ReadRawFile(path, user.GetProgress());
    if (!triangles)
        return false;
    m_triangles = std::move(*triangles);
    m_linkedToFile = true;
    FindFeatureEdges(true);
    {
        // The block ends this progress before `TellRefusals` opens its message.
        const ProgressScope progress(user.GetProgress(), 1, "Building Edge List ...");
        InitWire();
    }
    TellRefusals(user, m_triangles.GetRefusals());
    return true;
}

bool TriangleMesh::ReadOwnFile()
{
    return !m_fileName.empty() &&
           ReadRaw(GetDocument().GetContext().files.ResolveFile(FileKind::TriangleMesh, m_fileName));
}

bool TriangleMesh::Allocate(int triangleCapacity, int vertexCapacity)
{
    // Triangles from memory have no file to come back from: with the link cut, `Save` stores them
    // and `ResolveLinks` does not read the file.
    m_linkedToFile = false;
    m_featureEdges.Clear();
    // Kept in a variable so that the vertex table is emptied too when the triangle capacity is
    // refused.
    const bool takesTriangles = m_triangles.Allocate(triangleCapacity);
    return GetVertexArray().Allocate(vertexCapacity) && takesTriangles;
}

MeshData TriangleMesh::MakeFaces() const
{
    MeshData mesh;
    mesh.vertices = GetVertexArray().GetAll();
    mesh.faces.reserve(GetTriangleCount());
    // Swapping the last two corners reverses the direction: a stored 0, 1, 2 becomes the face 0,
    // 2, 1.
    for (const IndexTriangle& triangle : m_triangles.GetAll())
        mesh.AddFace(triangle[0], triangle[2], triangle[1]);
    return mesh;
}

void TriangleMesh::FindFeatureEdges(bool showProgress)
{
    Progress unseen;
    const ProgressScope progress(showProgress ? GetDocument().GetContext().user.GetProgress() : unseen, 1,
                                 "Examining Trianglemesh for Feature Edges ...");
    GetVertexArray().DropLookup();
    m_featureEdges = zelto::FindFeatureEdges(GetVertexArray().GetAll(), m_triangles.GetAll(), m_featureAngle);
}

int TriangleMesh::Supports(Capability capability) const
{
    return capability == Capability::CsgMember ? 0 : Object::Supports(capability);
}

void TriangleMesh::InitWire()
{
    MeshData mesh = MakeFaces();
    mesh.edges = m_featureEdges.GetAll();
    // An unchanged wire keeps its revision, and the panes what they made of it.
    if (mesh != GetCurrentWire().GetMesh())
        GetCurrentWire().SetMesh(std::move(mesh));
}

void TriangleMesh::ResolveLinks()
{
    Object::ResolveLinks();
    // A linked mesh is read only while its table is empty, so resolving again does not repeat the
    // import. The result is ignored: without a readable file the mesh just stays empty.
    if (!m_linkedToFile)
        InitWire();
    else if (GetTriangleCount() == 0)
        ReadOwnFile();
}

void TriangleMesh::CollectResources(ResourceTable& resources) const
{
    Object::CollectResources(resources);
    if (!m_fileName.empty())
        resources.emplace(m_fileName, FileKind::TriangleMesh);
}

void TriangleMesh::Save(RecordWriter& out) const
{
    // `Load` reads in this same order. The triangles must stay last, because it takes them with
    // `ReadRest`.
    Object::Save(out);
    out.Write(m_linkedToFile);
    out.WriteByte(m_reserved);
    out.Write(m_featureAngle);
    out.WriteFileName(m_fileName);
    if (!m_linkedToFile)
        out.WriteBytes(StoreTriangles(m_triangles));
}

void TriangleMesh::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_linkedToFile);
    m_reserved = in.ReadByte();
    // Older records go straight on to the file name; the angle then keeps its default of 15
    // degrees.
    if (in.GetVersion() >= kFeatureAngleVersion)
        in.Read(m_featureAngle);
    in.Read(m_fileName);
    if (m_linkedToFile)
        return;
    std::optional<TriangleTable> stored = RestoreTriangles(in.ReadRest());
    if (!stored)
        return in.Fail();
    // The feature angle has been read by now, as the search for edges needs it. The wire follows
    // in `ResolveLinks`.
    m_triangles = std::move(*stored);
    FindFeatureEdges(false);
}

} // namespace zelto
