#pragma once

class QFile;

namespace zelto {

struct RenderRequest;

// povray continues from any state file, and crashes or leaves holes when its blocks belong to
// another size or region. So a state that is kept says, in the unused part of its header, what it fits.

/// False when the state ends before its header does, or cannot be written.
bool MarkStoppedState(QFile& state, const RenderRequest& request);
/// Whether the state that lies at the request's `StatePath` can be continued by it.
bool StoppedStateFits(const RenderRequest& request);

} // namespace zelto
