#pragma once

#include "controls/form/Form.h"

namespace zelto {

class CommandTarget;

/// The palette of object kinds. Each button runs the command that creates its kind.
class CDlgCreate : public Form {
    Q_OBJECT

public:
    explicit CDlgCreate(CommandTarget& commands, QWidget* parent = nullptr);

private:
    struct Kind;

    void AddGroup(const QString& title, const std::vector<Kind>& kinds);

    CommandTarget& m_commands;
};

} // namespace zelto
