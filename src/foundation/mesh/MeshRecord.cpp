// How a MeshData is stored, in scene files and on the clipboard.

#include "foundation/files/Stream.h"
#include "foundation/mesh/MeshData.h"

namespace zelto {

namespace {

constexpr std::array kStoredFaceValues = {&WireFace::vertices,   &WireFace::normals,  &WireFace::texCoords,
                                          &WireFace::cornerTags, &WireFace::sideTags, &WireFace::cornerExtras};
constexpr int kVectorBytes = 24;
constexpr int kEdgeBytes = 10;
constexpr int kFaceBytes = 2 + kStoredFaceValues.size() * 16 + 2;

bool InRange(int32_t index, const std::vector<Vector3>& points)
{
    return index >= 0 && index < std::ssize(points);
}

void SaveVectors(Stream& stream, const std::vector<Vector3>& vectors)
{
    for (const Vector3& vector : vectors)
        stream.WriteVector(vector);
}

template <typename Entry, typename Reader>
void LoadArray(Stream& stream, std::vector<Entry>& entries, int32_t count, int bytesEach, Reader read)
{
    entries.resize(stream.CheckCount(count, bytesEach) ? count : 0);
    for (Entry& entry : entries)
        read(entry);
}

uint16_t LoadFlags(Stream& stream)
{
    int flags = 0;
    stream.ReadWord(flags);
    return static_cast<uint16_t>(flags);
}

void LoadEdge(Stream& stream, const MeshData& mesh, WireEdge& edge)
{
    stream.ReadLong(edge.from);
    stream.ReadLong(edge.to);
    edge.flags = LoadFlags(stream);
    if (!InRange(edge.from, mesh.vertices) || !InRange(edge.to, mesh.vertices))
        stream.SetError(StreamError::IncorrectLength);
}

void LoadFace(Stream& stream, const MeshData& mesh, WireFace& face)
{
    int material = 0;
    stream.ReadInt16(material);
    face.material = static_cast<int16_t>(material);
    for (const auto values : kStoredFaceValues) {
        for (int32_t& value : face.*values)
            stream.ReadLong(value);
    }
    face.flags = LoadFlags(stream);

    for (int corner = 0; corner < 4; ++corner) {
        if (!InRange(face.vertices[corner], mesh.vertices) && !(corner == 3 && face.vertices[corner] == -1))
            stream.SetError(StreamError::IncorrectLength);
        if (!InRange(face.normals[corner], mesh.normals))
            face.normals[corner] = -1;
        if (!InRange(face.texCoords[corner], mesh.texCoords))
            face.texCoords[corner] = -1;
    }
}

} // namespace

bool MeshData::Save(Stream& stream) const
{
    for (const std::size_t count : {vertices.size(), edges.size(), normals.size(), texCoords.size(), faces.size()})
        stream.WriteLong(static_cast<int64_t>(count));
    SaveVectors(stream, vertices);
    for (const WireEdge& edge : edges) {
        stream.WriteLong(edge.from);
        stream.WriteLong(edge.to);
        stream.WriteWord(edge.flags);
    }
    SaveVectors(stream, normals);
    SaveVectors(stream, texCoords);
    for (const WireFace& face : faces) {
        stream.WriteInt16(face.material);
        for (const auto values : kStoredFaceValues) {
            for (const int32_t value : face.*values)
                stream.WriteLong(value);
        }
        stream.WriteWord(face.flags);
    }
    return stream.IsOK();
}

bool MeshData::Load(Stream& stream)
{
    *this = {};
    int32_t counts[5] = {};
    for (int32_t& count : counts)
        stream.ReadLong(count);

    const auto loadVector = [&stream](Vector3& vector) { stream.ReadVector(vector); };
    LoadArray(stream, vertices, counts[0], kVectorBytes, loadVector);
    LoadArray(stream, edges, counts[1], kEdgeBytes, [&](WireEdge& edge) { LoadEdge(stream, *this, edge); });
    LoadArray(stream, normals, counts[2], kVectorBytes, loadVector);
    LoadArray(stream, texCoords, counts[3], kVectorBytes, loadVector);
    LoadArray(stream, faces, counts[4], kFaceBytes, [&](WireFace& face) { LoadFace(stream, *this, face); });

    if (stream.HasError())
        *this = {};
    return stream.IsOK();
}

} // namespace zelto
