#pragma once

#include "editing/modes/CSubController.h"
#include "support/window/EditorFixture.h"
#include "views/projection/PaneProjection.h"

namespace zelto::test {

struct DragFixture : EditorFixture {
    /// The origin is in its middle, and a pixel is a tenth of a unit.
    static PaneProjection Pane(ViewType type)
    {
        PaneProjection pane;
        pane.type = type;
        pane.width = pane.height = 510;
        pane.window.SetWindowCentre({});
        return pane;
    }
    static constexpr QPoint kMiddle{255, 255};

    /// In two steps, by way of a point that must leave no trace.
    void Drag(const PaneProjection& pane, QPoint from, QPoint to, Qt::KeyboardModifiers modifiers = {})
    {
        ASSERT_EQ(mode.StartDrag(pane, from), DragAnswer::Started);
        if (!session.GetTools().GetSwitches().inverseKinematics)
            mode.Drag(to + QPoint(37, -61), {});
        mode.Drag(to, modifiers);
        mode.EndDrag();
    }
    void DragBy(ViewType type, QPoint pixels, Qt::KeyboardModifiers modifiers = {})
    {
        Drag(Pane(type), kMiddle, kMiddle + pixels, modifiers);
    }
    /// Counter-clockwise about the middle.
    void QuarterTurn(ViewType type)
    {
        session.GetTools().SetMode(MouseMode::Rotate);
        Drag(Pane(type), kMiddle + QPoint(100, 0), kMiddle + QPoint(0, -100));
    }

    Object& Selected(Object& object)
    {
        session.SelectObject(&object);
        return object;
    }
    void SwitchOff(bool ToolSwitches::*axis)
    {
        session.GetTools().Change([&](ToolSwitches& tools) { tools.*axis = false; });
    }
    void SnapTo(Vector3 GlobalState::*grid, double step)
    {
        preferences.Change([&](GlobalState& state) {
            state.SnapEnabled = true;
            state.*grid = Vector3(step);
        });
    }

    CSubController mode{session};
};

} // namespace zelto::test
