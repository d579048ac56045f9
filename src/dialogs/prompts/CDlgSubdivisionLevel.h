#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class UserInterface;

/// Asks how often a mesh is to be subdivided.
class CDlgSubdivisionLevel : public FormDialog {
    Q_OBJECT

public:
    CDlgSubdivisionLevel(UserInterface& user, QWidget* parent);

    int GetLevel() const { return m_level; }

private:
    bool Validate() override;

    UserInterface& m_user;
    int m_level = 2;
};

} // namespace zelto
