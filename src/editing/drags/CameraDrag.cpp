/*
 * Turns mouse steps into edits of one camera within a single live change of the session: Start
 * opens it, Step edits, and End or Cancel closes it. Outside that change m_camera is null, which
 * makes the other calls do nothing. Successive wheel turns on one camera share a record as long as
 * the undo stack has not changed in between.
 */
#include "editing/drags/CameraDrag.h"

#include "editing/EditSession.h"
#include "model/objects/Camera.h"
#include "views/projection/CameraNavigation.h"

namespace zelto {

CameraDrag::CameraDrag(EditSession& session) : m_session(session)
{
    connect(&session, &EditSession::liveChangeEnded, this, [this] { m_camera = nullptr; });
}

bool CameraDrag::Start(Camera& camera, Navigation navigation)
{
    if ((navigation == Navigation::Pan && camera.GetLookAtObject()) ||
        (navigation == Navigation::Orbit && camera.GetPositionObject()) || m_session.IsLiveChange())
        return false;
    m_session.BeginLiveChange();
    m_camera = &camera;
    m_navigation = navigation;
    m_steps = 0;
    return true;
}

void CameraDrag::Step(QPoint delta, QSize paneSize)
{
    if (!m_camera || delta.isNull())
        return;
    ++m_steps;
    m_session.Edit(m_camera, Change::Transform | Change::CameraView,
                   [&] { NavigateCamera(*m_camera, m_navigation, delta, paneSize); });
}

void CameraDrag::Cancel()
{
    if (m_camera)
        m_session.CancelLiveChange();
}

void CameraDrag::End()
{
    if (!m_camera)
        return;
    const UndoStack& stack = m_session.GetUndoStack();
    // Read before the live change ends, because its signal sets m_camera to null.
    const WheelRecord before{m_camera->GetId(), stack.GetRevision()};
    const bool isWheelTurn = m_navigation == Navigation::Zoom && m_steps == 1;
    if (isWheelTurn && m_wheel == before)
        return m_session.EndLiveChangeWithoutRecord();

    m_session.EndLiveChange();
    // An unchanged revision means that this turn left no record for the next one to join.
    if (isWheelTurn && stack.GetRevision() != before.stackRevision)
        m_wheel = WheelRecord{before.cameraId, stack.GetRevision()};
}

} // namespace zelto
