/*
 * Each command pairs a lambda that acts on the session with one that reads its `CommandState` back
 * from there, so no current choice is stored here. The constructor adds all of them once. Mouse
 * modes and local coordinates live in the session's tools, snapping in the preferences, the edited
 * point in the selected camera and the level in the document. The lambdas hold `this` and
 * references into the session, which must therefore outlive the set.
 */
#include "editing/EditCommands.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "foundation/settings/Preferences.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"

namespace zelto {

EditCommands::EditCommands(EditSession& session) : m_session(session)
{
    AddMouseModes();
    AddCameraPoints();
    AddVisibilityLevels();
    Add(
        CommandId::LocalCoordinates, [this] { m_session.GetTools().ToggleLocalCoordinates(); },
        [this] {
            return CommandState{m_session.GetTools().CanUseLocalCoordinates(),
                                m_session.GetTools().GetSwitches().localCoordinates};
        });
    Add(
        CommandId::Snap,
        [this] {
            m_session.GetPreferences().Change([](GlobalState& state) { state.SnapEnabled = !state.SnapEnabled; });
        },
        [this] { return CommandState{.checked = m_session.GetState().SnapEnabled}; });
}

void EditCommands::AddMouseModes()
{
    constexpr std::pair<CommandId, MouseMode> kModes[] = {{CommandId::ModeUniformScale, MouseMode::UniformScale},
                                                          {CommandId::ModeScale, MouseMode::Scale},
                                                          {CommandId::ModeRotate, MouseMode::Rotate},
                                                          {CommandId::ModeTranslate, MouseMode::Move}};
    // The state lambdas keep this reference, so the switches must stay at the same address as long
    // as the commands exist.
    const ToolSwitches& tools = m_session.GetTools().GetSwitches();
    for (const auto& entry : kModes) {
        const MouseMode mode = entry.second;
        // With `mouseMode` at Rotate and inverse kinematics on, Rotate is not checked.
        Add(
            entry.first, [this, mode] { m_session.GetTools().SetMode(mode); },
            [&tools, mode] { return CommandState{.checked = tools.mouseMode == mode && !tools.inverseKinematics}; });
    }
    Add(
        CommandId::ModeInverseKinematics, [this] { m_session.GetTools().UseInverseKinematics(); },
        [&tools] { return CommandState{.checked = tools.inverseKinematics}; });
}

void EditCommands::AddCameraPoints()
{
    const auto selectedCamera = [this] { return dynamic_cast<Camera*>(m_session.GetSelectedObject()); };
    // Needs a selected camera, which the state lambda below makes the condition for being enabled.
    const auto choose = [=, this](CameraEditMode mode) {
        if (selectedCamera()->GetEditMode() == mode)
            return;
        m_session.EndLiveChange(); // a running drag would throw the other point onto the one it holds
        m_session.Edit(Change::Value, [&] { selectedCamera()->SetEditMode(mode); });
    };
    const auto add = [&](CommandId id, CameraEditMode mode) {
        // Copies `choose` and `selectedCamera` into the stored lambdas, since these locals are
        // gone when a command runs.
        Add(
            id, [=] { choose(mode); },
            [=] {
                const Camera* camera = selectedCamera();
                return CommandState{camera != nullptr, camera && camera->GetEditMode() == mode};
            });
    };
    add(CommandId::CameraMoveLookAt, CameraEditMode::LookAt);
    add(CommandId::CameraMovePosition, CameraEditMode::Position);
}

void EditCommands::AddVisibilityLevels()
{
    // Relies on consecutive ids: offset 0 shows all levels, offset 3 shows level 3.
    for (int offset = 0; offset <= CommandId::Visibility9 - CommandId::VisibilityAll; ++offset) {
        const int level = offset == 0 ? CZeltoDoc::kShowAllLevel : offset;
        const auto isShown = [this, level] { return m_session.GetDocument().GetVisibilityLevel() == level; };
        Add(
            CommandId::VisibilityAll + offset,
            [=, this] {
                // Choosing the level already shown does not mark the scene modified.
                if (!isShown())
                    m_session.Edit(nullptr, Change::Value, [&] { m_session.GetDocument().SetVisibilityLevel(level); });
            },
            [=] { return CommandState{.checked = isShown()}; });
    }
}

} // namespace zelto
