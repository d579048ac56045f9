#pragma once

#include "views/PaneHooks.h"

#include <QObject>

#include <vector>

namespace zelto {

class PluginHost;
class SceneInterface;
class ViewController;

/// For as long as it lives, the loaded plugins are asked about the mouse in the panes, draw in them, and hear when
/// they are laid out anew.
class PluginPaneHooks : public QObject, private PaneHooks {
public:
    PluginPaneHooks(PluginHost& host, ViewController& panes);
    ~PluginPaneHooks() override;

private:
    MouseAnswer QueryPluginMouse(BaseView& pane) override;
    bool WantsToDraw(Moment moment) const override;
    void OnPluginDraw(BaseView& pane, Moment moment) override;

    PluginHost& m_host;
    ViewController& m_panes;
    const std::vector<SceneInterface*> m_scenes;
};

} // namespace zelto
