#pragma once

#include "editing/mesh/MeshSelection.h"

#include <QByteArray>

#include <string>

namespace zelto {

constexpr char kMeshClipboardFormat[] = "application/x-zelto-ZeltoMesh";

/// Faces on their way through the clipboard, with only the points that they use.
struct CopiedFaces {
    std::vector<std::string> materials; ///< All of the mesh that they came from.
    MeshData mesh;
};

CopiedFaces CopyFaces(const MeshData& mesh, const MeshSelection& selection, std::vector<std::string> materials);

/// In face mode: appends and picks them. Names that `materials` lacks are appended to it.
void PasteFaces(MeshData& mesh, MeshSelection& selection, std::vector<std::string>& materials, CopiedFaces faces);

QByteArray WriteMeshBlock(const CopiedFaces& faces);
/// Nothing for a block that is cut, damaged or of a later version.
std::optional<CopiedFaces> ReadMeshBlock(const QByteArray& block);

} // namespace zelto
