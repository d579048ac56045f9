// How a MeshData is stored, in scene files and on the clipboard.

#include "foundation/files/Stream.h"
#include "foundation/mesh/MeshData.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace zelto {

namespace {

static_assert(std::endian::native == std::endian::little, "Numbers are stored as they lie in memory.");

/// Entries go through the stream in batches that fit into the cache.
constexpr size_t kBatch = 512;

/// Hands the stored fields of an entry to `take`, in their order.
template <class Entry, class Take>
constexpr void ForEachField(Entry& entry, Take take)
{
    const auto all = [&](auto&... fields) { (take(fields), ...); };
    if constexpr (std::is_same_v<const Entry, const Vector3>)
        all(entry.x, entry.y, entry.z);
    else if constexpr (std::is_same_v<const Entry, const WireEdge>)
        all(entry.from, entry.to, entry.flags);
    else
        all(entry.material, entry.vertices, entry.normals, entry.texCoords, entry.cornerTags, entry.sideTags,
            entry.cornerExtras, entry.flags);
}

template <class Entry>
constexpr size_t StoredSize()
{
    size_t size = 0;
    const Entry entry{};
    ForEachField(entry, [&](const auto& field) { size += sizeof field; });
    return size;
}
static_assert(StoredSize<Vector3>() == 24 && StoredSize<WireEdge>() == 10 && StoredSize<WireFace>() == 100);

double FiniteOrZero(double number)
{
    return std::isfinite(number) ? number : 0.0;
}

template <class Entry>
void SaveArray(Stream& stream, const std::vector<Entry>& entries)
{
    std::vector<char> bytes(kBatch * StoredSize<Entry>());
    for (size_t first = 0; first < entries.size(); first += kBatch) {
        char* at = bytes.data();
        for (const Entry& entry : std::span(entries).subspan(first, std::min(kBatch, entries.size() - first))) {
            ForEachField(entry, [&](auto field) {
                if constexpr (std::is_same_v<decltype(field), double>)
                    field = FiniteOrZero(field);
                std::memcpy(at, &field, sizeof field);
                at += sizeof field;
            });
        }
        stream.Write(bytes.data(), at - bytes.data());
    }
}

/// `check` may mend an entry; it answers false for one that cannot be.
template <class Entry, class Check>
void LoadArray(Stream& stream, std::vector<Entry>& entries, int32_t count, Check check)
{
    if (stream.HasError() || !stream.CheckCount(count, StoredSize<Entry>()))
        return;
    entries.reserve(count);
    std::vector<char> bytes(kBatch * StoredSize<Entry>());
    while (std::ssize(entries) < count) {
        const size_t size = std::min(kBatch, count - entries.size()) * StoredSize<Entry>();
        if (!stream.Read(bytes.data(), size))
            return;
        for (const char* at = bytes.data(); at < bytes.data() + size;) {
            ForEachField(entries.emplace_back(), [&](auto& field) {
                std::memcpy(&field, at, sizeof field);
                at += sizeof field;
            });
            if (!check(entries.back()))
                stream.SetError(StreamError::IncorrectLength);
        }
    }
}

bool InRange(int32_t index, const std::vector<Vector3>& points)
{
    return index >= 0 && index < std::ssize(points);
}

bool CheckVector(Vector3& vector)
{
    ForEachField(vector, [](double& number) { number = FiniteOrZero(number); });
    return true;
}

bool CheckFace(const MeshData& mesh, WireFace& face)
{
    for (int corner = 0; corner < 4; ++corner) {
        if (!InRange(face.vertices[corner], mesh.vertices) && !(corner == 3 && face.vertices[corner] == -1))
            return false;
        if (!InRange(face.normals[corner], mesh.normals))
            face.normals[corner] = -1;
        if (!InRange(face.texCoords[corner], mesh.texCoords))
            face.texCoords[corner] = -1;
    }
    return true;
}

} // namespace

bool MeshData::Save(Stream& stream) const
{
    for (const std::size_t count : {vertices.size(), edges.size(), normals.size(), texCoords.size(), faces.size()})
        stream.WriteLong(static_cast<int64_t>(count));
    stream.Reserve((vertices.size() + normals.size() + texCoords.size()) * StoredSize<Vector3>() +
                   edges.size() * StoredSize<WireEdge>() + faces.size() * StoredSize<WireFace>());
    SaveArray(stream, vertices);
    SaveArray(stream, edges);
    SaveArray(stream, normals);
    SaveArray(stream, texCoords);
    SaveArray(stream, faces);
    return stream.IsOK();
}

bool MeshData::Load(Stream& stream)
{
    *this = {};
    int32_t counts[5] = {};
    for (int32_t& count : counts)
        stream.ReadLong(count);

    LoadArray(stream, vertices, counts[0], CheckVector);
    LoadArray(stream, edges, counts[1],
              [this](const WireEdge& edge) { return InRange(edge.from, vertices) && InRange(edge.to, vertices); });
    LoadArray(stream, normals, counts[2], CheckVector);
    LoadArray(stream, texCoords, counts[3], CheckVector);
    LoadArray(stream, faces, counts[4], [this](WireFace& face) { return CheckFace(*this, face); });

    if (stream.HasError())
        *this = {};
    return stream.IsOK();
}

} // namespace zelto
