#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// A warning that the user can switch off for good.
class CDlgWarning : public NoticeDialog {
    Q_OBJECT

public:
    /// The name is in the title, and is what the user's choice is stored under.
    CDlgWarning(const QString& name, const QString& message, QWidget* parent);

    /// Accepted at once when the warning is switched off.
    int exec() override;

protected:
    bool Validate() override;

private:
    std::string m_valueName;
    bool m_doNotShow = false;
};

} // namespace zelto
