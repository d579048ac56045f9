#include "dialogs/panel/CDlgCreate.h"

#include "controls/commands/CommandTable.h"
#include "controls/commands/CommandTarget.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "editing/ObjectKinds.h"

#include <QLayout>
#include <algorithm>
#include <map>

namespace zelto {

namespace {

constexpr int kColumns = 3;
constexpr int kColumnWidthInLetters = 13;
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
    const auto isWide = [letters = fontMetrics()](const ObjectKind& kind) {
        return letters.horizontalAdvance(kind.caption) > kColumnWidthInLetters * letters.averageCharWidth();
    };
    Section(title, [&] {
        for (auto next = kinds.begin(); next != kinds.end();) {
            const auto wide = std::find_if(next, kinds.end(), isWide);
            if (wide != next) {
                AddColumns({std::exchange(next, wide), wide});
                continue;
            }
            // A long name has a row to itself, and does not widen the panel.
            AddButton(*next++).setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
        }
    });
}

void CDlgCreate::AddColumns(std::span<const ObjectKind> kinds)
{
    Grid({}, kColumns, [&] {
        for (const ObjectKind& kind : kinds)
            AddButton(kind);
        // Empty cells keep the columns of a short group in line with the others.
        for (auto count = kinds.size(); count < kColumns; ++count)
            Custom({}, {}, new QWidget);
    });
}

QWidget& CDlgCreate::AddButton(const ObjectKind& kind)
{
    const CommandInfo* info = FindCommandInfo(kind.command);
    auto* button = new CCtrlBitmapButton(kind.icon, info ? info->StatusTip() : kind.caption);
    button->SetCaption(QString(kind.caption).replace('&', "&&"), CFlatButton::Alignment::Above);
    button->setIconSize(kIconSize);
    button->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    connect(button, &QToolButton::clicked, this, [this, id = kind.command] { m_commands.Execute(id); });
    Custom(info && *info->icon ? info->icon : kind.caption, {}, button);
    return *button;
}

} // namespace zelto
