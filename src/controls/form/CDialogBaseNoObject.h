#pragma once

#include "controls/form/Form.h"

#include <QFrame>

class QToolButton;

namespace zelto {

/// One page of a panel: a `Form` below a title strip that folds it away. `CDlgCommonObject` stacks such pages.
class CDialogBaseNoObject : public QFrame {
    Q_OBJECT

public:
    /// A page without a title has no strip and can't be collapsed. The target need not be complete yet.
    CDialogBaseNoObject(const QString& title, EditTarget& target, QWidget* parent = nullptr);

    Form& GetForm() { return *m_form; }
    bool IsCollapsed() const;
    void Collapse();
    void Expand();

signals:
    /// Collapsed or expanded, by the user or by a call.
    void folded();

private:
    QToolButton* m_strip = nullptr;
    Form* m_form;
};

} // namespace zelto
