#pragma once

namespace zelto {

class ExportRun;
class Sweep;

/// The sweep's statement up to its modifiers, for which it leaves the text indented: a `prism`, a `lathe`, or an
/// object whose triangles lie in an include file. Its wire must not be empty.
void OpenSweep(ExportRun& run, const Sweep& sweep);

/// The progress steps of the whole statement.
int CountSweepSteps(const Sweep& sweep);

} // namespace zelto
