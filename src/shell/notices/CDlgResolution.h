#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// Refuses to run on a display with too few colors.
class CDlgResolution : public NoticeDialog {
    Q_OBJECT

public:
    CDlgResolution(const QString& text, QWidget* parent);
};

} // namespace zelto
