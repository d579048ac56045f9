#pragma once

class QByteArray;
class QFile;
class QString;

namespace zelto {

struct RenderRequest;

// povray continues from any state file, and crashes or leaves holes when its blocks belong to another size or region.
// So a state that is kept says, in the unused part of its header, which layout it fits. Behind that it says by a digest
// which scene and options it is of.

/// False when the state ends before its header does, or cannot be written. `digest` may be empty.
bool MarkStoppedState(QFile& state, const QString& layout, const QByteArray& digest);
/// Whether the state that lies at the request's `StatePath` can be continued by it.
bool StoppedStateFits(const RenderRequest& request);
/// Whether the state at `path` holds more than this marked one, of the same scene, options and layout.
bool IsSurpassed(QFile& state, const QString& path);

} // namespace zelto
