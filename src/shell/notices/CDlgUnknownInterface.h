#pragma once

#include "controls/prompts/NoticeDialog.h"
#include "shell/notices/PluginCredits.h"

namespace zelto {

/// Tells that a plugin offers an interface which this version does not know.
class CDlgUnknownInterface : public NoticeDialog {
    Q_OBJECT

public:
    CDlgUnknownInterface(const PluginCredits& plugin, QWidget* parent);
};

} // namespace zelto
