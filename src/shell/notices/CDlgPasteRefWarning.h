#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// Lists the pasted references that lack their targets. Accepted: paste the rest.
class CDlgPasteRefWarning : public NoticeDialog {
    Q_OBJECT

public:
    CDlgPasteRefWarning(const std::vector<std::string>& references, QWidget* parent);
};

} // namespace zelto
