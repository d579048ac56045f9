/*
 * Shows what the plugin code has to tell the user. Status texts go to a function given at
 * construction; warnings and questions each open a modal dialog over the main window, and the
 * caller waits until it is closed. Only AskToCorrectPosition brings an answer back.
 */
#include "shell/plugins/PluginDialogs.h"

#include "foundation/text/QtText.h"
#include "shell/notices/CDlgDuplicateInterfaces.h"
#include "shell/notices/CDlgIncompatiblePlugin.h"
#include "shell/notices/CDlgPluginReadError.h"
#include "shell/notices/CDlgUnknownInterface.h"
#include "shell/notices/CDlgUnknownPlugin.h"

#include <QApplication>

namespace zelto {
namespace {

// Goes by the Qt class name, so the frame's header is not needed here. Before there is a main
// window the result is null, and the dialogs open without a parent.
QWidget* FindMainWindow()
{
    for (QWidget* window : QApplication::topLevelWidgets()) {
        if (window->inherits("zelto::CMainFrame"))
            return window;
    }
    return nullptr;
}

} // namespace

// Sets every field, so the "-" defaults of PluginCredits do not survive: an empty text stays
// empty.
PluginCredits ToCredits(const PluginTexts& plugin)
{
    return {.fileName = ToQString(plugin.fileName),
            .name = ToQString(plugin.name),
            .description = ToQString(plugin.description),
            .copyright = ToQString(plugin.copyright),
            .contact = ToQString(plugin.contact),
            .site = ToQString(plugin.site)};
}

void PluginDialogs::ShowStatus(const std::string& text)
{
    // The function is empty by default, and calling an empty one would throw.
    if (m_showStatus)
        m_showStatus(ToQString(text));
}

void PluginDialogs::ShowWarning(const PluginWarning& warning)
{
    const PluginCredits plugin = ToCredits(warning.plugin);
    switch (warning.kind) {
    case PluginWarning::Kind::Incompatible:
        CDlgIncompatiblePlugin(ToQString(warning.reason), plugin, FindMainWindow()).exec();
        break;
    case PluginWarning::Kind::UnknownInterface: CDlgUnknownInterface(plugin, FindMainWindow()).exec(); break;
    case PluginWarning::Kind::DuplicateInterface:
        // Two sets of credits are needed here: those of the plugin that the warning is about, and
        // those of the holder.
        CDlgDuplicateInterfaces(plugin, ToCredits(warning.holder), FindMainWindow()).exec();
        break;
    }
}

void PluginDialogs::TellMissing(const PluginTexts& plugin)
{
    CDlgUnknownPlugin(ToCredits(plugin), FindMainWindow()).exec();
}

void PluginDialogs::TellWrongAmountWritten(const PluginTexts& plugin)
{
    CDlgPluginReadError(CDlgPluginReadError::While::Writing, ToCredits(plugin), FindMainWindow()).exec();
}

bool PluginDialogs::AskToCorrectPosition(const PluginTexts& plugin)
{
    // Closing the dialog in any way other than accepting it counts as no.
    return CDlgPluginReadError(CDlgPluginReadError::While::Reading, ToCredits(plugin), FindMainWindow()).exec() ==
           QDialog::Accepted;
}

} // namespace zelto
