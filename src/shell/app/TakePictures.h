#pragma once

#include <QString>

namespace zelto {

class CMainFrame;

/// Opens the scene (the start-up scene when none is named), renders it, writes "window.png" and
/// "render.png" into the folder and prints their paths. False after printing what went wrong.
bool TakePictures(CMainFrame& frame, const QString& scene, const QString& folder);

} // namespace zelto
