#pragma once

#include <QWidget>

namespace zelto {

class CommandTarget;
class EditSession;

/// The Select tab of the tool panel: the tree of the scene, which shows and changes the selection.
class CPropertyPageMainSelect : public QWidget {
    Q_OBJECT

public:
    CPropertyPageMainSelect(EditSession& session, CommandTarget& commands, QWidget* parent = nullptr);
};

} // namespace zelto
