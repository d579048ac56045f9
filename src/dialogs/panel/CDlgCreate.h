#pragma once

#include "controls/form/Form.h"

namespace zelto {

class CommandTarget;
class ObjectKinds;
struct ObjectKind;

/// The palette of object kinds. Each button runs the command that creates its kind.
class CDlgCreate : public Form {
    Q_OBJECT

public:
    CDlgCreate(const ObjectKinds& kinds, CommandTarget& commands, QWidget* parent = nullptr);

private:
    void AddGroup(const QString& title, const std::vector<ObjectKind>& kinds);

    CommandTarget& m_commands;
};

} // namespace zelto
