#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// Refuses to run on the named system.
class CDlgPlatform : public NoticeDialog {
    Q_OBJECT

public:
    CDlgPlatform(const QString& systemName, QWidget* parent);
};

} // namespace zelto
