#pragma once

#include "views/PaneEditor.h"

#include <QPoint>
#include <QSize>

namespace zelto {

class Camera;

/// Changes a camera by one mouse movement in a pane of that size. Pan turns the view about the eye, track slides
/// it sideways, dolly moves it along the line of sight, zoom changes the angle, and orbit takes the eye around the
/// look-at point, but never over the pole. The caller rebuilds the camera's wire.
void NavigateCamera(Camera& camera, Navigation navigation, QPoint delta, QSize paneSize);

} // namespace zelto
