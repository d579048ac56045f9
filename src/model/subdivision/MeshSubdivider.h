#pragma once

#include <cstdint>
#include <string>

namespace zelto {

class Progress;
struct MeshData;

/// True when all went well.
struct SubdivisionResult {
    int irregularNeighbours = 0; ///< How often an edge had a third face, or one face twice.
    bool outOfMemory = false;
    bool cancelled = false; ///< By the user, who need not be told.

    explicit operator bool() const { return irregularNeighbours == 0 && !outOfMemory && !cancelled; }
    /// What the user is told of any other failure.
    std::string GetMessage() const;
};

/// Catmull-Clark subdivision of triangles and quads. Borders and sides tagged sharp stay creases, vertices tagged as
/// corners stay where they are. After a failure every mesh is as it was.
class MeshSubdivider {
public:
    static constexpr int64_t kMaxFaces = 10'000'000;

    /// The output has quads with materials, tags, texture coordinates and normals, and their edges. It may be the
    /// input. With `progress`, a long subdivision shows a window in which the user may cancel it. More faces than
    /// `mostFaces` count as out of memory.
    static SubdivisionResult Subdivide(const MeshData& input, MeshData& output, int levels,
                                       Progress* progress = nullptr, int64_t mostFaces = kMaxFaces);
    /// Replaces the normals by those of the limit surface, split along sharp edges.
    static SubdivisionResult AnalyzeMesh(MeshData& mesh);
    /// Winds all faces that hang together like the start face, and each other part like its first face. Normals stay.
    /// Answers the number of faces.
    static int UnifyOrientation(MeshData& mesh, int startFace);
};

} // namespace zelto
