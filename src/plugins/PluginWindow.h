#pragma once

#include "plugins/zelto_plugin.h"

#include <string>

class QWidget;

namespace zelto {

class CMainViewController;
class MaterialCommands;

/// The main window as plugins reach it. This class gives the answers for when there is none.
class PluginWindow {
public:
    virtual ~PluginWindow() = default;

    virtual QWidget* GetMainWindow() { return nullptr; }
    /// The widget that holds the panes and the plugins' strips.
    virtual QWidget* GetViewWindow() { return nullptr; }
    virtual CMainViewController* GetPanes() { return nullptr; }
    virtual MaterialCommands* GetMaterialCommands() { return nullptr; }

    // These answer a result code. An empty name stands for the scene's own.

    virtual int RenderScene(const std::string& /*name*/) { return ZELTO_ERROR_NOT_NOW; }
    virtual int ExportScene(const std::string& /*name*/) { return ZELTO_ERROR_NOT_NOW; }
    /// The record is checked, and has its pointer to a handle.
    virtual int ScreenSpaceRequest(ZeltoScreenArea&) { return ZELTO_ERROR_NOT_NOW; }
};

} // namespace zelto
