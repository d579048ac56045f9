#pragma once

#include "controls/form/FormDialog.h"
#include "shell/notices/PluginCredits.h"

#include <QIcon>

#include <vector>

namespace zelto {

/// What the list tells of one loaded plugin.
struct PluginListEntry {
    PluginCredits plugin;
    /// A line for each; tabs in it go to 30, 80, 130 and 390 pixels, or further with a wide font.
    QStringList interfaces{};
    QIcon icon{}; ///< Null for the usual one.
};

/// Lists the loaded plugins.
class CDlgPluginList : public FormDialog {
    Q_OBJECT

public:
    CDlgPluginList(const std::vector<PluginListEntry>& entries, QWidget* parent);
};

} // namespace zelto
