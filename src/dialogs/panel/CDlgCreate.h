#pragma once

#include "controls/form/Form.h"

#include <span>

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
    void AddColumns(std::span<const ObjectKind> kinds);
    QWidget& AddButton(const ObjectKind& kind);

    CommandTarget& m_commands;
};

} // namespace zelto
