#pragma once

namespace zelto {

class Progress;
class SubdTopology;
struct MeshData;

/// Gives every corner the normal of the limit surface: one for all corners of a smooth vertex, one each on creases.
void ComputeLimitNormals(MeshData& mesh, const SubdTopology& topology, Progress& progress);

} // namespace zelto
