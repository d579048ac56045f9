/*
 * Links plugin object kinds and controllers to the create commands, the list of kinds and the tool
 * panel. The create commands are kept in `m_commands`, which is a target of the router from the
 * constructor to the destructor. Pages are handed to the panel with a test that tells for which
 * objects they are meant.
 */
#include "shell/plugins/PluginObjectPages.h"

#include "controls/commands/CommandRouter.h"
#include "dialogs/panel/CPropertyPageMainModify.h"
#include "editing/ObjectKinds.h"
#include "foundation/text/QtText.h"
#include "model/objects/PluginObject.h"
#include "plugins/PluginHost.h"
#include "plugins/PluginLookup.h"
#include "plugins/objects/CPluginSubController.h"
#include "plugins/objects/PluginEditModes.h"
#include "shell/commands/CreateCommands.h"
#include "shell/plugins/CDlgPluginEdit.h"
#include "shell/plugins/CDlgPluginObject.h"
#include "shell/window/CPropertySheetMain.h"

#include <QAction>

namespace zelto {

namespace {

constexpr int kPluginBarPlace = 701; // in a section of their own, behind all others
constexpr int kMaxIconSide = 1024;
constexpr int kIconSides[] = {16, 20, 24, 32, 64};

QIcon IconOfKind(ZeltoObjectTable& table)
{
    const ZeltoIcon* given = table.GetIcon ? table.GetIcon(&table) : nullptr;
    // Both sides must lie within 1 to 1024, so a picture of 1025 by 16 gets the icon of plugin
    // objects in general.
    if (!given || !given->pixels || std::min(given->width, given->height) < 1 ||
        std::max(given->width, given->height) > kMaxIconSide)
        return ObjectKinds::IconOf(ObjectType::PluginObject);

    // A `QImage` made from given pixels only points at them; the copy makes the icon independent
    // of the plugin's memory.
    const QImage picture = QImage(given->pixels, given->width, given->height, QImage::Format_RGBA8888).copy();
    QIcon icon;
    // The proportions are kept: a picture of 32 by 16 becomes 16 by 8 for side 16.
    for (const int side : kIconSides)
        icon.addPixmap(QPixmap::fromImage(picture.scaled(side, side, Qt::KeepAspectRatio, Qt::SmoothTransformation)));
    return icon;
}

} // namespace

PluginObjectPages::PluginObjectPages(PluginHost& host, CommandRouter& router, CreateCommands& create,
                                     CPropertySheetMain& toolPanel)
    : m_host(host), m_router(router), m_create(create), m_toolPanel(toolPanel)
{
    m_router.AddTarget(m_commands);
}

PluginObjectPages::~PluginObjectPages()
{
    m_router.RemoveTarget(m_commands);
}

void PluginObjectPages::RegisterObjectKind(ObjectInterface& kind, CommandId createCommand)
{
    ZeltoObjectTable& table = kind.GetTable();
    const PluginId id = kind.GetId();
    // Holds the id by value, because the list of kinds and the page keep this test after the
    // method has returned.
    const auto isOfKind = [id](const BaseObject& object) { return IsOfPluginKind(object, id); };

    if (createCommand != CommandId::None) {
        const QString name = ToQString(GetCommandText(m_host.GetManager(), static_cast<int>(createCommand)));
        // Qt takes a single ampersand as the mark of an access key, so "Nuts & Bolts" must be
        // given as "Nuts && Bolts". The status tip below uses the plain name.
        const CommandState state{.text = QString(name).replace('&', "&&") + "  "};
        m_commands.Add(
            createCommand, [this, id] { m_create.Create(ObjectType::PluginObject, {.plugin = id}); },
            [state] { return state; });
        m_router.GetAction(createCommand)->setStatusTip(name);
        m_host.GetSession().GetKinds().Add({.type = ObjectType::PluginObject,
                                            .command = createCommand,
                                            .icon = IconOfKind(table),
                                            .caption = name,
                                            .barPlace = kPluginBarPlace,
                                            .matches = isOfKind});
    }
    // Independent of the command: a kind without a button can still have its page.
    if (CDlgPluginObject::IsOffered(table)) {
        auto* page = new CDlgPluginObject(m_toolPanel.GetPageContext(), kind);
        // The order counts: `CreateIn` is called only for an object of this kind, and its answer
        // decides too.
        m_toolPanel.GetModifyTab().AddKindPage(
            page, [page, isOfKind](const BaseObject& object) { return isOfKind(object) && page->CreateIn(); });
    }
}

void PluginObjectPages::RegisterController(ControllerInterface& controller)
{
    CPluginSubController& mode = m_host.GetEditModes().GetPluginSubController(controller);
    // The panel keeps both this and the test below, and both refer to `mode`, which belongs to the
    // host's edit modes. That is why the panel has to go first.
    const auto makePage = [&mode, &commands = m_router.GetList()](const PageContext& context) {
        auto* page = new EditPage(context, mode);
        SetHelpTopic(*page, HelpTopic::Plugins);
        page->AddDialog(new CDlgPluginEdit(context, mode, commands));
        return page;
    };
    m_toolPanel.AddEditPage({[&mode](const BaseObject& object) { return mode.AcceptsObject(&object); }, makePage});
}

} // namespace zelto
