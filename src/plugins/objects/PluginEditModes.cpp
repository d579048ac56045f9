/*
 * Keeps one edit mode for each controller interface that has been asked for, and switches the
 * panes between these and their default mode. Which mode is current is not stored here but found
 * by asking which one has a controller. The interface's table points to its mode from activation
 * on, so that pointer has to be cleared when the modes are destroyed.
 */
#include "plugins/objects/PluginEditModes.h"

#include "editing/CMainViewController.h"
#include "foundation/log/LifeLog.h"
#include "plugins/PluginHost.h"
#include "plugins/objects/CPluginSubController.h"

namespace zelto {

PluginEditModes::PluginEditModes(PluginHost& host) : m_host(host) {}

PluginEditModes::~PluginEditModes()
{
    ShutdownLog("deleting plugin controllers..");
    // The panes have to let go of the current mode before the members destroy it.
    Leave();
    for (const auto& mode : m_modes)
        mode->GetInterface().GetTable().editMode = nullptr;
}

CPluginSubController& PluginEditModes::GetPluginSubController(ControllerInterface& controller)
{
    for (const auto& mode : m_modes) {
        if (&mode->GetInterface() == &controller)
            return *mode;
    }
    // Each mode has its own allocation, so references and table pointers to it stay valid when the
    // vector grows.
    return *m_modes.emplace_back(std::make_unique<CPluginSubController>(m_host, controller));
}

CPluginSubController* PluginEditModes::GetCurrent() const
{
    const auto current = std::ranges::find_if(m_modes, [](const auto& mode) { return mode->GetController(); });
    return current == m_modes.end() ? nullptr : current->get();
}

int PluginEditModes::ActivatePluginController(const PluginId* id)
{
    ControllerInterface* controller = id ? m_host.GetManager().Find<ControllerInterface>(*id) : nullptr;
    if (id && !controller)
        return ZELTO_ERROR_NO_INTERFACE;
    CMainViewController* panes = m_host.GetWindow().GetPanes();
    if (!panes || (GetCurrent() && GetCurrent()->IsBusy()))
        return ZELTO_ERROR_NOT_NOW;
    if (controller)
        controller->GetTable().editMode = &GetPluginSubController(*controller);
    panes->SetSubController(controller ? GetPluginSubController(*controller) : panes->GetDefaultSubController());
    return ZELTO_OK;
}

void PluginEditModes::Leave()
{
    if (const CPluginSubController* mode = GetCurrent())
        mode->GetController()->SetSubController(mode->GetController()->GetDefaultSubController());
}

} // namespace zelto
