/*
 * Packs a triangle table into a string of bytes and unpacks it again. The tag is followed by the
 * vertex count and the vertices, then by the triangle count and three vertex numbers for each
 * triangle. Restoring gives up at the first vertex that is not finite or corner that names no
 * vertex.
 */
#include "model/file/StoredTriangles.h"

#include "foundation/files/Stream.h"

namespace zelto {

namespace {

constexpr std::string_view kTrianglesTag = "TRIS";

int ReadElementCount(Stream& stream, int bytesEach)
{
    // A count that cannot be read or fails the check becomes 0, so nothing is allocated for it.
    // RestoreTriangles asks for the stream's state at its end.
    int32_t count = 0;
    return stream.ReadLong(count) && stream.CheckCount(count, bytesEach) ? count : 0;
}

} // namespace

std::string StoreTriangles(const TriangleTable& triangles)
{
    if (triangles.GetCount() == 0)
        return {};
    Stream stream;
    stream.OpenMemory(StreamMode::WriteBinary | StreamMode::Memory);
    stream.Write(kTrianglesTag.data(), std::ssize(kTrianglesTag));
    stream.WriteLong(triangles.GetVertices().GetCount());
    for (const Vector3& vertex : triangles.GetVertices().GetAll())
        stream.WriteVector(vertex);
    stream.WriteLong(triangles.GetCount());
    for (const IndexTriangle& triangle : triangles.GetAll()) {
        for (const int corner : triangle)
            stream.WriteLong(corner);
    }
    return std::string(stream.GetBuffer());
}

std::optional<TriangleTable> RestoreTriangles(std::string_view bytes)
{
    TriangleTable triangles;
    if (!bytes.starts_with(kTrianglesTag))
        return triangles;
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, bytes.substr(kTrianglesTag.size()));

    // Equal vertices become one, so the file's indices need not be the table's.
    std::vector<int> indices(ReadElementCount(stream, 3 * sizeof(double)));
    triangles.GetVertices().Allocate(static_cast<int>(indices.size()));
    for (int& index : indices) {
        Vector3 vertex;
        if (!stream.ReadVector(vertex) || !vertex.IsFinite())
            return std::nullopt;
        index = triangles.GetVertices().AddVertex(vertex);
    }

    const int count = ReadElementCount(stream, 3 * sizeof(int32_t));
    triangles.Allocate(count);
    for (int read = 0; read < count; ++read) {
        int32_t corners[3] = {};
        for (int32_t& corner : corners) {
            // Corners are the file's numbers, so the limit is the number of vertices read, not the
            // table's possibly smaller count.
            if (!stream.ReadLong(corner) || corner < 0 || corner >= std::ssize(indices))
                return std::nullopt;
        }
        // Translates the file's numbers into the table's. Vertices A, B, A, C get the indices 0,
        // 1, 0, 2, so corner 3 becomes 2.
        triangles.Add(indices[corners[0]], indices[corners[1]], indices[corners[2]]);
    }
    // Catches a count that failed to read, which the loops above would have passed over as 0.
    if (!stream.IsOK())
        return std::nullopt;
    return triangles;
}

} // namespace zelto
