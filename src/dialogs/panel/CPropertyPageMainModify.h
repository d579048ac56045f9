#pragma once

#include <QWidget>

namespace zelto {

class CommandTarget;
class EditSession;

/// The Modify tab of the tool panel: the pages of the selected object. It follows the selection and every change by
/// itself.
class CPropertyPageMainModify : public QWidget {
    Q_OBJECT

public:
    CPropertyPageMainModify(EditSession& session, CommandTarget& commands, QWidget* parent = nullptr);
};

} // namespace zelto
