#pragma once

#include "controls/prompts/NoticeDialog.h"
#include "shell/notices/PluginCredits.h"

namespace zelto {

/// A plugin has read or written another number of bytes than it announced. After reading,
/// accepted means: correct the file position. After writing there is nothing to choose.
class CDlgPluginReadError : public NoticeDialog {
    Q_OBJECT

public:
    enum class While { Reading, Writing };

    CDlgPluginReadError(While when, const PluginCredits& plugin, QWidget* parent);
};

} // namespace zelto
