#pragma once

#include "controls/prompts/NoticeDialog.h"
#include "shell/notices/PluginCredits.h"

namespace zelto {

/// Tells that a scene needs a plugin which is not loaded, with what the scene file knows of it.
class CDlgUnknownPlugin : public NoticeDialog {
    Q_OBJECT

public:
    CDlgUnknownPlugin(const PluginCredits& plugin, QWidget* parent);
};

} // namespace zelto
