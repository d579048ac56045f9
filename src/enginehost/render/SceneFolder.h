#pragma once

#include <QDir>

namespace zelto {

/// Whether a scene may write into the folder that it was exported to. It may not where the user's settings or
/// programs lie, or lie below: a scene may come from a stranger.
bool MaySceneWriteInto(const QDir& folder);

} // namespace zelto
