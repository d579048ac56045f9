#include "dialogs/panel/CDlgCreate.h"

#include "controls/commands/CommandTable.h"
#include "controls/commands/CommandTarget.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "editing/ObjectKinds.h"

#include <QLayout>
#include <map>

namespace zelto {

namespace {

constexpr int kColumns = 3;
constexpr int kMargin = 8;
constexpr QSize kIconSize(32, 32);

} // namespace

CDlgCreate::CDlgCreate(const ObjectKinds& kinds, CommandTarget& commands, QWidget* parent)
    : Form(parent), m_commands(commands)
{
    layout()->setContentsMargins(kMargin, kMargin, kMargin, kMargin);
    std::map<KindGroup, std::vector<ObjectKind>> groups;
    for (const ObjectKind& kind : kinds.GetRows()) {
        if (kind.command != CommandId::None && commands.Query(kind.command))
            groups[kind.group].push_back(kind);
    }
    for (const auto& [group, members] : groups)
        AddGroup(ObjectKinds::GetTitle(group), members);
}

void CDlgCreate::AddGroup(const QString& title, const std::vector<ObjectKind>& kinds)
{
    const auto addButtons = [&] {
        for (const ObjectKind& kind : kinds) {
            const CommandInfo* info = FindCommandInfo(kind.command);
            auto* button = new CFlatButton(kind.icon, info ? info->StatusTip() : kind.caption);
            button->setText(QString(kind.caption).replace('&', "&&"));
            button->setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
            button->setIconSize(kIconSize);
            button->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
            connect(button, &QToolButton::clicked, this, [this, id = kind.command] { m_commands.Execute(id); });
            Custom(info && *info->icon ? info->icon : kind.caption, {}, button);
        }
        // Empty cells keep the columns of a short group in line with the others.
        for (auto count = kinds.size(); count < kColumns; ++count)
            Custom({}, {}, new QWidget);
    };
    Section(title, [&] { Grid({}, kColumns, addButtons); });
}

} // namespace zelto
