#pragma once

namespace zelto {

class Sweep;

/// Whether POV-Ray gets the sweep as a `prism` or `lathe`. Else it gets triangles: for what those cannot show, and for
/// what POV-Ray would refuse or show otherwise than the panes.
bool IsExportedAsPrimitive(const Sweep& sweep);

} // namespace zelto
