/*
 * Puts the view behind the interface that plugin callbacks use: each override asks the view at the
 * time of the call, and nothing is kept here.
 */
#pragma once

#include "plugins/PluginWindow.h"

namespace zelto {

class CZeltoView;

/// The main window, for the callbacks of plugins.
class MainPluginWindow : public PluginWindow {
public:
    explicit MainPluginWindow(CZeltoView& view) : m_view(view) {}

    QWidget* GetMainWindow() override;
    QWidget* GetViewWindow() override;
    CMainViewController* GetPanes() override;
    MaterialCommands* GetMaterialCommands() override;

    int RenderScene(const std::string& name) override;
    int ExportScene(const std::string& name) override;
    int ScreenSpaceRequest(ZeltoScreenArea& area) override;

private:
    // Not owned: the view has to outlive this object.
    CZeltoView& m_view;
};

} // namespace zelto
