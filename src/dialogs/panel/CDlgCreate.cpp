#include "dialogs/panel/CDlgCreate.h"

#include "controls/Icons.h"
#include "controls/commands/CommandTable.h"
#include "controls/commands/CommandTarget.h"
#include "controls/widgets/CCtrlBitmapButton.h"

#include <QLayout>

namespace zelto {

namespace {

constexpr int kColumns = 3;
constexpr int kMargin = 8;
constexpr QSize kIconSize(32, 32);

} // namespace

struct CDlgCreate::Kind {
    CommandId command;
    QString caption;
};

CDlgCreate::CDlgCreate(CommandTarget& commands, QWidget* parent) : Form(parent), m_commands(commands)
{
    using enum CommandId;
    layout()->setContentsMargins(kMargin, kMargin, kMargin, kMargin);
    AddGroup(tr("Primitives"), {{CreateCube, tr("Cube")},
                                {CreateSphere, tr("Sphere")},
                                {CreateCylinder, tr("Cylinder")},
                                {CreateCone, tr("Cone")},
                                {CreateTorus, tr("Torus")},
                                {CreatePlane, tr("Plane")},
                                {CreateDisc, tr("Disc")},
                                {CreateSuperQuad, tr("SuperQ")},
                                {CreateHeightField, tr("Heightfield")}});
    AddGroup(tr("Lights"),
             {{CreatePointLight, tr("Point")}, {CreateSpotLight, tr("Spot")}, {CreateAreaLight, tr("Area")}});
    AddGroup(tr("Composites"), {{CreateCsg, tr("CSG")}, {CreateGroup, tr("Group")}});
    AddGroup(tr("Others"), {{CreateBlob, tr("Blobs")}, {CreateCamera, tr("Camera")}});
}

void CDlgCreate::AddGroup(const QString& title, const std::vector<Kind>& kinds)
{
    const auto addButtons = [&] {
        for (const Kind& kind : kinds) {
            const CommandInfo& info = *FindCommandInfo(kind.command);
            auto* button = new CCtrlBitmapButton(Icon(info.icon), info.StatusTip());
            button->SetCaption(kind.caption, Qt::ToolButtonTextUnderIcon);
            button->setIconSize(kIconSize);
            button->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
            connect(button, &QToolButton::clicked, this, [this, id = kind.command] { m_commands.Execute(id); });
            Custom(info.icon, {}, button);
        }
        // Empty cells keep the columns of a short group in line with the others.
        for (auto count = kinds.size(); count < kColumns; ++count)
            Custom({}, {}, new QWidget);
    };
    Section(title, [&] { Grid({}, kColumns, addButtons); });
}

} // namespace zelto
