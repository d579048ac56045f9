#pragma once

#include "plugins/zelto_plugin.h"

namespace zelto {

class BaseView;
class PluginHost;

/// All of the record but its version.
void FillPluginViewInfo(PluginHost& host, BaseView& pane, ZeltoViewInfo& info);
/// A new record of the newest version.
ZeltoViewInfo MakePluginViewInfo(PluginHost& host, BaseView& pane);

/// Null for a pointer that is no pane's handle.
BaseView* FindPane(PluginHost& host, ZeltoPane handle);

} // namespace zelto
