/*
 * Keeps the switches that decide what a drag does, and adjusts them when the selection changes or
 * a tool is chosen. After construction every write goes through Change, which compares the
 * switches before and after and signals only a real difference. Inverse kinematics and local
 * coordinates exclude each other in the methods that turn either on. The session supplies the
 * selection and settings, and carries out the one edit made here, adding a coordinate system.
 */
#include "editing/MouseTools.h"

#include "editing/EditSession.h"
#include "foundation/settings/GlobalState.h"
#include "model/Object.h"
#include "model/ObjectConstraints.h"
#include "model/objects/Coordinates.h"

#include <utility>

namespace zelto {

namespace {

/// The mode for the one kind of transformation that the object's limits leave free.
std::optional<MouseMode> GetOnlyFreeMode(const BaseObject& object)
{
    constexpr std::pair<uint32_t, MouseMode> kKinds[] = {{ObjectConstraints::kScaleFrozen, MouseMode::Scale},
                                                         {ObjectConstraints::kRotationFrozen, MouseMode::Rotate},
                                                         {ObjectConstraints::kTranslationFrozen, MouseMode::Move}};
    constexpr uint32_t kEndsEqual = 0x1ff0000;

    if (!object.GetConstraints())
        return std::nullopt;
    const uint32_t flags = object.GetConstraints()->GetFlags();
    // First by the ranges alone, then also by whether they are switched on.
    for (const uint32_t considered : {kEndsEqual, ObjectConstraints::kFrozen}) {
        std::vector<MouseMode> free;
        for (const auto& [frozen, mode] : kKinds) {
            // A kind is free if at least one of its considered bits is clear. Flags of 0 leave all
            // three free and so decide nothing; if only translation has a clear bit, the result is
            // Move.
            if (~flags & frozen & considered)
                free.push_back(mode);
        }
        if (free.size() == 1)
            return free.front();
    }
    return std::nullopt;
}

} // namespace

MouseTools::MouseTools(EditSession& session) : m_session(session)
{
    m_switches.inverseKinematics = session.GetState().UseIK;
    // Connected after the first value is set, so later selections build on it.
    connect(&session, &EditSession::selectionChanged, this, &MouseTools::OnSelectionChanged);
}

void MouseTools::OnSelectionChanged(const BaseObject* selected)
{
    // Local coordinates end with each new selection. A camera always gets Move; for other objects
    // the mode follows the limits only if the setting asks for it and inverse kinematics is off,
    // and stays as it was if no single kind is free.
    Change([&](ToolSwitches& switches) {
        switches.localCoordinates = false;
        if (selected && selected->GetType() == ObjectType::Camera)
            switches.mouseMode = MouseMode::Move;
        else if (selected && m_session.GetState().SwitchMoveModeOnLock && !switches.inverseKinematics)
            switches.mouseMode = GetOnlyFreeMode(*selected).value_or(switches.mouseMode);
    });
}

void MouseTools::Change(const std::function<void(ToolSwitches&)>& change)
{
    const ToolSwitches before = m_switches;
    change(m_switches);
    if (m_switches != before)
        emit changed();
}

void MouseTools::SetMode(MouseMode mode)
{
    Change([&](ToolSwitches& switches) {
        switches.mouseMode = mode;
        switches.inverseKinematics = false;
    });
}

void MouseTools::UseInverseKinematics()
{
    Change([](ToolSwitches& switches) {
        switches.mouseMode = MouseMode::Move;
        switches.inverseKinematics = true;
        switches.localCoordinates = false;
    });
}

// Must hold before ToggleLocalCoordinates dereferences the selection as an object.
bool MouseTools::CanUseLocalCoordinates() const
{
    const BaseObject* selected = m_session.GetSelectedObject();
    if (!selected || !selected->AsObject())
        return false;
    const ObjectType type = selected->GetType();
    return type != ObjectType::Camera && type != ObjectType::BoundingBox && type != ObjectType::ObjectRef;
}

void MouseTools::ToggleLocalCoordinates()
{
    if (!CanUseLocalCoordinates())
        return;
    const bool on = !m_switches.localCoordinates;
    Object& object = *m_session.GetSelectedObject()->AsObject();
    // Only switching on can add coordinates. Switching off leaves them on the object, so the next
    // time they are found and kept.
    if (on && !object.GetCoordinates()) {
        m_session.Edit(&object, Change::Value, [&] {
            object.SetCoordinates(std::make_unique<Coordinates>(object));
            object.UpdateMatrix();
        });
    }
    Change([&](ToolSwitches& switches) {
        switches.localCoordinates = on;
        // Switching on ends inverse kinematics; switching off leaves it as it is.
        switches.inverseKinematics = switches.inverseKinematics && !on;
    });
}

} // namespace zelto
