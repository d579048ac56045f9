#include "dialogs/panel/CPropertyPageMainSelect.h"

#include "controls/HelpTopic.h"
#include "dialogs/panel/CDlgSelect.h"

#include <QVBoxLayout>

namespace zelto {

CPropertyPageMainSelect::CPropertyPageMainSelect(EditSession& session, CommandTarget& commands, QWidget* parent)
    : QWidget(parent)
{
    auto* tree = new CDlgSelect(session, commands);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(tree);
    setFocusProxy(tree);
    SetHelpTopic(*this, HelpTopic::Select);
}

} // namespace zelto
