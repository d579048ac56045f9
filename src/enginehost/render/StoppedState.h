#pragma once

#include <QStringList>

class QByteArray;
class QFile;

namespace zelto {

struct RenderRequest;

// povray goes on from any state file, and joins two scenes when it is of another, or crashes when its blocks have
// another size. So a digest in the name of a state that is kept tells of which scene it is, and of which options:
// "room.1f3a5b7c.pov-state". The unused part of its header tells how long it took.

/// Where the state of that render belongs, which is beside its picture.
QString FindStatePlace(const RenderRequest& request, const QStringList& options, const QByteArray& sceneDigest);
/// Whether states of other renders of that picture lie there.
bool HasOtherStates(const QString& place);

/// The seconds that went into it, all continuations together.
qint64 ReadStateTime(QFile& state);
/// Leaves the file's position alone.
void WriteStateTime(const QFile& state, qint64 seconds);

/// To be called for a state that has just been put there. Of each picture the latest ones stay, and any that took
/// longer than all later ones.
void RemoveOutlastedStates(const QString& latest);

} // namespace zelto
