/*
 * Makes the extension's menu and carries out what is chosen from it. An Item added to the first id
 * gives an action's command id; the host subtracts the first id again before it calls MenuSelect
 * or POVMenuTip. The enabled state lives in the instance, the shared section and the settings, and
 * ToggleEnabled changes all three along with the check mark.
 */
#include "extension/menu/ExtensionMenu.h"

#include "extension/menu/AboutDialog.h"
#include "extension/menu/ShowError.h"
#include "extension/relay/ExtInstanceData.h"
#include "extension/relay/ExtensionSettings.h"
#include "extension/relay/Library.h"
#include "extension/relay/TraceFile.h"

#include <QFileInfo>
#include <QMenu>
#include <QProcess>

#include <dlfcn.h>

#include <csignal>

namespace zelto {
namespace {

// These values index kTips, so the two must keep the same order. The menu itself shows them in a
// different one.
enum Item { EnabledItem, AboutItem, LaunchItem };

constexpr const char* kTips[] = {
    "Enables/Disables the Zelto Communications DLL",
    "Displays Information about the Zelto Communications DLL",
    "Starts an instance of Zelto For Windows",
};

constexpr char kModellerProgram[] = "ZeltoWin";
constexpr int kAboutDialogId = 2000;

void ToggleEnabled(const GuiExtRecord& record)
{
    ExtInstanceData& instance = ExtInstanceData::Of(&record);
    const bool enabled = !instance.Enabled;
    instance.Enabled = enabled;
    for (QAction* action : static_cast<QMenu*>(record.Menu)->actions()) {
        // Searching by id keeps this independent of separators and of the order in the menu.
        if (action->data() == record.FirstMenuId + EnabledItem)
            action->setChecked(enabled);
    }
    Shared().ExtEnabled = enabled;
    WriteExtensionEnabled(enabled);
}

void ShowAbout(const ExtInstanceData& instance)
{
    ExtTraceLog("POVDLL: Running About Box. Params [pInst:0x{:08X}  pInst->hInst:0x{:08X}  ID:{}]\n",
                reinterpret_cast<std::uintptr_t>(&instance), instance.hInst, kAboutDialogId);
    // Must precede the dialog, whose constructor reads the shared counters only once.
    Section().ClearDeadOwners();
    AboutDialog(Shared(), QWidget::find(instance.hWnd)).exec();
    ExtTraceLog("POVDLL: Back from About Box, leaving MenuSelect.\n");
}

void LaunchModeller()
{
    // The program's name is appended directly, so this path has to end with a separator. When it
    // is empty, nothing is launched.
    const std::string home = ReadModellerHome();
    if (home.empty())
        return;
    ExtTraceLog("POVDLL: Zelto found in Registry. Installed at {}.\n", home);

    // An installed modeller has its home among the user's data, and its program beside this library.
    QString program = QString::fromStdString(home) + kModellerProgram;
    // kTips serves merely as an address inside this library, from which dladdr finds the library's
    // file.
    if (Dl_info library{}; !QFileInfo::exists(program) && dladdr(kTips, &library))
        program = QFileInfo(QString::fromUtf8(library.dli_fname)).absolutePath() + '/' + kModellerProgram;

    // A child inherits the signals that the host blocks, and could then not be asked to end.
    sigset_t none, blocked;
    sigemptyset(&none);
    pthread_sigmask(SIG_SETMASK, &none, &blocked);
    QProcess::startDetached(program, {});
    pthread_sigmask(SIG_SETMASK, &blocked, nullptr);
}

} // namespace

void* CreateExtensionMenu(std::uint32_t firstId, bool enabled)
{
    // Qt aborts a program that creates a widget without a QApplication.
    if (!HasWindows())
        return nullptr;

    // It has no parent to delete it, so DestroyExtensionMenu must.
    auto* menu = new QMenu;
    const auto add = [&](const char* text, Item item) {
        QAction* action = menu->addAction(QMenu::tr(text));
        // With a first id of 100, Launch carries 102 and comes back to MenuSelect as 2.
        action->setData(firstId + item);
        return action;
    };
    QAction* enabledAction = add(QT_TR_NOOP("&Enabled"), EnabledItem);
    enabledAction->setCheckable(true);
    enabledAction->setChecked(enabled);
    menu->addSeparator();
    add(QT_TR_NOOP("&Launch Zelto"), LaunchItem);
    menu->addSeparator();
    add(QT_TR_NOOP("&About"), AboutItem);
    return menu;
}

void DestroyExtensionMenu(void* menu)
{
    delete static_cast<QMenu*>(menu);
}

int MenuSelect(GuiExtRecord* record, int item)
{
    ExtTraceLog("POVDLL: POV-Ray called MenuSelect.\n");
    {
        // The inner block ends the nesting before the closing line is traced.
        const TraceNesting nesting;
        if (item == EnabledItem)
            ToggleEnabled(*record);
        else if (item == AboutItem)
            ShowAbout(ExtInstanceData::Of(record));
        else if (item == LaunchItem)
            LaunchModeller();
    }
    ExtTraceLog("POVDLL: Leaving MenuSelect.\n");
    // Launching answers 1, as does an unknown item.
    return item == EnabledItem || item == AboutItem ? 0 : 1;
}

const char* POVMenuTip(GuiExtRecord*, int item)
{
    ExtTraceLog("POVDLL: POVMenuTip\n");
    // An item out of range gets an empty text, not null.
    return item >= 0 && item < std::ssize(kTips) ? kTips[item] : "";
}

} // namespace zelto
