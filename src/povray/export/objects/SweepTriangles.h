#pragma once

#include <functional>

namespace zelto {

class PovText;
class Sweep;

/// It shows a picture that follows its surface, which POV-Ray's `prism` cannot. Its triangles have texture coordinates,
/// and so must stand in a `mesh`.
bool HasMappedTriangles(const Sweep& sweep);

/// The whole surface of a sweep, without its degenerate triangles. `step` is called about once for each piece of the
/// section.
void WritePovTriangles(PovText& out, const Sweep& sweep, const std::function<void()>& step);

} // namespace zelto
