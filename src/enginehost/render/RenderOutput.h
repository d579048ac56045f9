#pragma once

#include "enginehost/render/RenderResult.h"

#include <QRect>

#include <optional>

class QDir;
class QFile;

namespace zelto {

struct RenderRequest;
class WorkFolder;

// What a render has made in its work folder, and the way from there to where the request wants it. What cannot go
// there stays in the work folder for good, since it may have taken hours.

inline constexpr char kPictureStem[] = "picture";
inline constexpr char kStateFile[] = "picture.pov-state";
/// Its header, with no block behind it.
inline constexpr qint64 kEmptyStateSize = 512;

/// Of the types of pictures only this one tells by its own end that it is whole.
bool IsWholePng(const QString& path);

/// Why the work folder takes no more, as a paragraph; empty while it does.
QString ExplainFullDisk();
/// On a full disk povray writes a part of the picture, and reports success.
bool HasWholePicture(const WorkFolder& work, bool diskIsFull);
/// When only `region` was rendered, the picture that stands there already keeps the rest, if it has the same size.
RenderResult DeliverPicture(const RenderRequest& request, const std::optional<QRect>& region, WorkFolder& work);

/// At the start, so that the state outlasts povray, which removes the file before it writes the picture, and this
/// program.
void HoldState(const QFile& state, const RenderRequest& request, const WorkFolder& work);
/// For a render whose host was killed, with all that it had finished still in that folder.
void KeepAbandonedState(const QDir& folder);

struct KeptState {
    bool isInPlace = true; ///< Or there is none.
    QString text{};        ///< What the user should know, as a paragraph.
};
/// Has a later render continue this one, of which `state` holds the finished blocks.
KeptState KeepState(QFile& state, const RenderRequest& request, WorkFolder& work);

} // namespace zelto
