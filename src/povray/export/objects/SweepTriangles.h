#pragma once

#include <functional>

namespace zelto {

class PovText;
class Sweep;

/// The whole surface of a sweep, without its degenerate triangles. `step` is called about once for each piece of the
/// section.
void WritePovTriangles(PovText& out, const Sweep& sweep, const std::function<void()>& step);

} // namespace zelto
