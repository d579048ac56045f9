#pragma once

#include "controls/prompts/NoticeDialog.h"
#include "shell/notices/PluginCredits.h"

namespace zelto {

/// Tells why a plugin is not loaded.
class CDlgIncompatiblePlugin : public NoticeDialog {
    Q_OBJECT

public:
    CDlgIncompatiblePlugin(const QString& message, const PluginCredits& plugin, QWidget* parent);
};

} // namespace zelto
