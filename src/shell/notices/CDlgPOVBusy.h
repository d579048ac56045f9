#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// Accepted: stop the running render and submit the new one.
class CDlgPOVBusy : public NoticeDialog {
    Q_OBJECT

public:
    CDlgPOVBusy(const QString& sceneName, QWidget* parent);
};

} // namespace zelto
