#include "dialogs/panel/CPropertyPageMainCreate.h"

#include "dialogs/panel/CDlgCreate.h"

namespace zelto {

CPropertyPageMainCreate::CPropertyPageMainCreate(CommandTarget& commands, QWidget* parent) : CDlgCommonObject(parent)
{
    SetDialogs({new CDlgCreate(commands)});
}

} // namespace zelto
