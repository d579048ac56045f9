#pragma once

#include "controls/form/FormDialog.h"

class QLineEdit;

namespace zelto {

class UserInterface;

/// Asks for the name of a library that the folder does not have yet.
class CDlgNewTextureLib : public FormDialog {
    Q_OBJECT

public:
    CDlgNewTextureLib(std::string folder, UserInterface& user, QWidget* parent);

    /// After OK.
    const std::string& GetPath() const { return m_path; }

private:
    bool Validate() override;

    std::string m_folder;
    UserInterface& m_user;
    QLineEdit* m_name;
    std::string m_path;
};

} // namespace zelto
