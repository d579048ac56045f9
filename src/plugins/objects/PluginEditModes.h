#pragma once

#include "foundation/PluginId.h"

#include <memory>
#include <vector>

namespace zelto {

class ControllerInterface;
class CPluginSubController;
class PluginHost;

/// The edit modes of the plugins' controller interfaces, each made when it is first asked for.
class PluginEditModes {
public:
    explicit PluginEditModes(PluginHost& host);
    ~PluginEditModes();

    CPluginSubController& GetPluginSubController(ControllerInterface& controller);
    /// The one that the panes are in; null while that is none of a plugin's.
    CPluginSubController* GetCurrent() const;
    /// Enters the interface's mode with the selected object, when that is of its kind; null leaves whatever mode is
    /// current. Answers a result code.
    int ActivatePluginController(const PluginId* id);
    /// Brings the default mode back, if one of these is current.
    void Leave();

private:
    PluginHost& m_host;
    std::vector<std::unique_ptr<CPluginSubController>> m_modes;
};

} // namespace zelto
