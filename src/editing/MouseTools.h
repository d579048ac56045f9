#pragma once

#include "views/ToolSwitches.h"

#include <QObject>

#include <functional>

namespace zelto {

class BaseObject;
class EditSession;

/// What a drag in the panes does to the selection. A new selection may change it.
class MouseTools : public QObject {
    Q_OBJECT

public:
    explicit MouseTools(EditSession& session);

    const ToolSwitches& GetSwitches() const { return m_switches; }
    /// For the switches without a rule of their own, such as the axis locks.
    void Change(const std::function<void(ToolSwitches&)>& change);

    /// Also switches inverse kinematics off.
    void SetMode(MouseMode mode);
    /// Moving with inverse kinematics; switches local coordinates off.
    void UseInverseKinematics();
    bool CanUseLocalCoordinates() const;
    /// Switching on gives the selected object a coordinate system when it has none.
    void ToggleLocalCoordinates();

signals:
    void changed();

private:
    void OnSelectionChanged(const BaseObject* selected);

    EditSession& m_session;
    ToolSwitches m_switches;
};

} // namespace zelto
