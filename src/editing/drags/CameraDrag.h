#pragma once

#include "views/PaneEditor.h"

#include <QObject>
#include <QSize>

#include <optional>

namespace zelto {

class Camera;
class EditSession;

/// Navigation in a perspective pane, which edits the pane's camera as a scene object, undoably.
class CameraDrag : public QObject {
public:
    explicit CameraDrag(EditSession& session);

    /// False when the point that the navigation moves follows an object.
    bool Start(Camera& camera, Navigation navigation);
    void Step(QPoint delta, QSize paneSize);
    void End();
    void Cancel();

private:
    /// The record that a run of wheel turns shares, so that they do not push all others off the stack.
    struct WheelRecord {
        int cameraId;
        unsigned stackRevision;
        bool operator==(const WheelRecord&) const = default;
    };

    EditSession& m_session;
    Camera* m_camera = nullptr; // no longer than the live change
    Navigation m_navigation = Navigation::Pan;
    int m_steps = 0;
    std::optional<WheelRecord> m_wheel;
};

} // namespace zelto
