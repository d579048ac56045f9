#pragma once

#include "controls/prompts/NoticeDialog.h"
#include "shell/notices/PluginCredits.h"

namespace zelto {

/// Tells that a plugin offers an interface which a loaded one has already.
class CDlgDuplicateInterfaces : public NoticeDialog {
    Q_OBJECT

public:
    CDlgDuplicateInterfaces(const PluginCredits& newPlugin, const PluginCredits& loadedPlugin, QWidget* parent);
};

} // namespace zelto
