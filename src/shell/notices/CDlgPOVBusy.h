#pragma once

#include "shell/notices/NoticeDialog.h"

namespace zelto {

/// Accepted: stop the running render and submit the new one.
class CDlgPOVBusy : public NoticeDialog {
    Q_OBJECT

public:
    CDlgPOVBusy(const QString& sceneName, QWidget* parent);
};

} // namespace zelto
