#include "dialogs/panel/CPropertyPageMainCreate.h"

#include "controls/HelpTopic.h"
#include "dialogs/panel/CDlgCreate.h"
#include "editing/ObjectKinds.h"

namespace zelto {

CPropertyPageMainCreate::CPropertyPageMainCreate(const ObjectKinds& kinds, CommandTarget& commands, QWidget* parent)
    : CDlgCommonObject(parent)
{
    SetHelpTopic(*this, HelpTopic::Create);
    const auto fill = [this, &kinds, &commands] {
        const QWidgetList before = GetDialogs();
        SetDialogs({new CDlgCreate(kinds, commands)});
        qDeleteAll(before);
    };
    connect(&kinds, &ObjectKinds::changed, this, fill);
    fill();
}

} // namespace zelto
