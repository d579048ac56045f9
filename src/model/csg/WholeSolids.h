#pragma once

#include "foundation/mesh/MeshData.h"

#include <optional>
#include <span>

namespace zelto {

class Object;

/// A ball around some things.
struct Surroundings {
    Vector3 centre;
    double radius;
};

/// The same, or a little more, in the frame that the matrix places there.
std::optional<Surroundings> InFrame(const std::optional<Surroundings>& around, const Matrix4& placement);

/// Of what the members of one group show. A plane counts as the square that its wire is.
Surroundings FindSurroundings(std::span<const Object* const> members);

/// What POV-Ray takes for the inside of a plane, a disc, a terrain, or a lathe that ends off its axis, where
/// `placement` puts it. The faces that only close it, of which POV-Ray shows nothing, have the source `kUnseen`.
/// Nothing for all other objects: their wires are whole.
std::optional<MeshData> MakeWholeSolid(const Object& shown, const Matrix4& placement, const Surroundings& around);

/// `MakeWholeSolid` may add unseen faces to it. A plane that only cuts the first member of a CSG object does not count.
bool MayEndUnseen(const Object& shown);

} // namespace zelto
