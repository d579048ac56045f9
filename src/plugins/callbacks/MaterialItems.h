#pragma once

// What the callbacks for objects do when their handle is that of a material item. All answer a result code.

#include "plugins/zelto_plugin.h"

namespace zelto {

class CTreeItem;
class PluginHost;

/// The item waits among the staged ones until `CommitMaterialNodes`.
int StageMaterialItem(PluginHost& host, const ZeltoNodeRequest& request, ZeltoObject& made);
int DeleteMaterialItem(PluginHost& host, const CTreeItem& item);
int GetMaterialItemInfo(const CTreeItem& item, ZeltoObjectInfo& info);
int SetMaterialItemInfo(PluginHost& host, const CTreeItem& item, ZeltoObjectInfo& info, int flags);

/// The materials editor and the panes show the scene's materials anew.
int RefreshMaterials(PluginHost& host);

} // namespace zelto
