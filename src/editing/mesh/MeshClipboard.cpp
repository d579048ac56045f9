#include "editing/mesh/MeshClipboard.h"

#include "controls/ClipboardBlock.h"
#include "editing/mesh/operations/FaceIterator.h"
#include "foundation/files/Stream.h"
#include "model/file/SceneFile.h"

#include <algorithm>
#include <numeric>

namespace zelto {

CopiedFaces CopyFaces(const MeshData& mesh, const MeshSelection& selection, std::vector<std::string> materials)
{
    MeshData copy{mesh.vertices, mesh.normals, mesh.texCoords, {}, {}};
    copy.faces.reserve(selection.CountMarked());
    for (const int face : MarkedFaces(mesh, selection))
        copy.faces.push_back(mesh.faces[face]);
    for (const PointArray& array : {kMeshVertices, kMeshNormals, kMeshUVs})
        RemoveOrphans(copy, array);
    return {std::move(materials), std::move(copy)};
}

void PasteFaces(MeshData& mesh, MeshSelection& selection, std::vector<std::string>& materials, CopiedFaces faces)
{
    std::vector<int16_t> places;
    for (const std::string& name : faces.materials) {
        const auto place = std::ranges::find(materials, name) - materials.begin();
        if (place == std::ssize(materials))
            materials.push_back(name);
        places.push_back(int16_t(place));
    }
    for (WireFace& face : faces.mesh.faces)
        face.material = face.material >= 0 && face.material < std::ssize(places) ? places[face.material] : 0;

    std::vector<int> pasted(faces.mesh.faces.size());
    std::iota(pasted.begin(), pasted.end(), int(mesh.faces.size()));
    mesh.Append(faces.mesh);
    RebuildHalfEdges(mesh);
    selection.ResetMarks(mesh);
    selection.ApplyPickAction(mesh, pasted);
}

QByteArray WriteMeshBlock(const CopiedFaces& faces)
{
    Stream stream;
    stream.OpenMemory(StreamMode::WriteBinary | StreamMode::Memory);
    constexpr char kNoLength[kClipboardLengthBytes] = {};
    stream.Write(kNoLength, sizeof kNoLength);
    stream.WriteByte(kSceneFileVersion);
    stream.SetVersion(kSceneFileVersion);
    stream.WriteInt16(int(faces.materials.size()));
    for (const std::string& name : faces.materials)
        stream.WriteStr(name);
    faces.mesh.Save(stream);
    return FinishClipboardBlock(stream.TakeBuffer());
}

std::optional<CopiedFaces> ReadMeshBlock(const QByteArray& block)
{
    const std::optional<QByteArray> payload = ReadClipboardBlock(block);
    Stream stream;
    int version = 0, count = 0;
    if (!payload ||
        !stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, {payload->data(), size_t(payload->size())}) ||
        !stream.ReadByte(version) || version > kSceneFileVersion)
        return std::nullopt;
    stream.SetVersion(version);
    if (!stream.ReadInt16(count) || count < 0)
        return std::nullopt;
    CopiedFaces faces{std::vector<std::string>(count), {}};
    const bool isWhole =
        std::ranges::all_of(faces.materials, [&](std::string& name) { return stream.ReadStr(name); }) &&
        faces.mesh.Load(stream);
    return isWhole ? std::optional(std::move(faces)) : std::nullopt;
}

} // namespace zelto
