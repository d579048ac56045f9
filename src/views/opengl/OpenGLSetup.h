#pragma once

#include <QStringList>
#include <QSurfaceFormat>

class QOpenGLWidget;

namespace zelto {

/// What an OpenGL driver says about itself.
struct DriverInformation {
    QString vendor;
    QString renderer; ///< With the version.
    QStringList extensions;

    static DriverInformation OfCurrentContext();
};

/// What the panes ask of the driver: a compatibility context, with the bit depths of the settings store.
QSurfaceFormat GetPaneFormat();
/// Gives a new pane its format; false when the settings store forces one that the display does not have.
bool SetWindowPixelFormat(QOpenGLWidget& pane, bool softwareOnly);
/// The current context draws without a graphics card.
bool IsSoftwareRenderer();
/// Writes the maker of the current context to the error log, once a run.
void LogDriverInformation();

} // namespace zelto
