// A host for ZeltoCtrl that does what it is told on standard input, a command a line, and answers each with a line.
// Its argument is the GUI version to claim, or "unbound" to load the library and ask for no table.

#include "extension/GuiExtension.h"
#include "extension/ZeltoCtrl.h"
#include "extension/link/FixedText.h"

#include <QApplication>
#include <QDialog>
#include <QLabel>
#include <QMenu>
#include <QTimer>

#include <dlfcn.h>

#include <condition_variable>
#include <csignal>
#include <iostream>
#include <mutex>
#include <sstream>

namespace {

constexpr unsigned kFirstMenuId = 700;

// Guards the variables below, because HostService may be waiting on one thread while the main
// thread reads the next command.
std::mutex g_mutex;
GuiExtVariables g_variables{};
std::string g_services; // the commands other than "get", as digits
// After "stubborn" a stop request is still recorded in g_services, but Busy stays 1.
bool g_obeysStop = true;
bool g_held = false; // keeps those commands from returning
std::condition_variable g_released;

int HostService(int command, void* data)
{
    std::unique_lock lock(g_mutex);
    auto* variables = static_cast<GuiExtVariables*>(data);
    if (command == GUIEXT_GET_VARIABLES) {
        *variables = g_variables;
        // Returns ahead of the wait below, so the variables can be read even while other commands
        // are held.
        return 0;
    }
    g_services += std::to_string(command);
    // Of the variables handed in, just the request text is taken over; the rest of the host's
    // state stays as it was.
    if (command == GUIEXT_SET_VARIABLES)
        zelto::WriteField(g_variables.Request, variables->Request);
    if (command == GUIEXT_STOP && g_obeysStop)
        g_variables.Busy = 0;
    // Waiting gives up the mutex, without which "release" could not lock it to clear g_held.
    g_released.wait(lock, [] { return !g_held; });
    return 0;
}

std::string ChangeVariables(const std::string& command, std::istream& words)
{
    const std::lock_guard lock(g_mutex);
    std::string text;
    if (command == "busy" || command == "stubborn") { // with a file name
        words >> text;
        zelto::WriteField(g_variables.Request, text);
        g_variables.Busy = 1;
        g_obeysStop = command == "busy";
    } else if (command == "message") {
        words >> text;
        zelto::WriteField(g_variables.Messages[g_variables.MessageCount++], text);
    } else if (command == "hold" || command == "release") {
        g_held = command == "hold";
        g_released.notify_all();
    } else if (command == "services") {
        // The digits pile up over the whole run and are not cleared by asking.
        return g_services;
    }
    return {};
}

std::string Obey(const std::string& line, const GuiExtPointerBlock& table, GuiExtRecord& record)
{
    std::istringstream words(line);
    std::string command;
    words >> command;
    int a = 0, b = 0;
    float color[3] = {};

    // When an argument is missing or unreadable the condition fails, and the command falls through
    // to ChangeVariables, which answers an unknown word with an empty line.
    if (command == "assign" && words >> a >> b >> color[0] >> color[1] >> color[2]) {
        table.AssignPixel(&record, a, b, color);
    } else if (command == "plot" && words >> a >> b >> color[0] >> color[1] >> color[2]) {
        // The conversion to int cuts off any fraction, and values above 255 are passed on as they
        // are.
        table.POVDisplayPlot(&record, a, b, int(color[0]), int(color[1]), int(color[2]), 0);
    } else if (command == "event" && words >> a >> b) {
        table.EventFromPOV(&record, a, b);
    } else if (command == "tip" && words >> a) {
        return table.POVMenuTip(&record, a);
    } else if (command == "select" && words >> a) { // answers with the status in the dialog that opens
        std::string status;
        // MenuSelect does not return while its dialog is open, so the timer must be running
        // beforehand. It fires inside the dialog's event loop, reads the status label and closes
        // the dialog. If no dialog opens, the answer is empty.
        QTimer closer;
        QObject::connect(&closer, &QTimer::timeout, [&] {
            if (auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget())) {
                status = dialog->findChild<QLabel*>("status")->text().toStdString();
                dialog->accept();
            }
        });
        closer.start(1);
        table.MenuSelect(&record, a);
        return status;
    } else if (command == "block") { // as pvengine does
        sigset_t signal;
        sigemptyset(&signal);
        sigaddset(&signal, SIGTERM);
        // Changes the mask of the calling thread; threads and processes it starts later inherit
        // it.
        pthread_sigmask(SIG_BLOCK, &signal, nullptr);
    } else if (command == "menu") {
        QString items;
        // An item reads as text, "*" if checked, its data and a closing "|".
        for (const QAction* action : static_cast<QMenu*>(record.Menu)->actions())
            items += action->text() + (action->isChecked() ? "*" : "") + action->data().toString() + '|';
        return items.toStdString();
    } else {
        return ChangeVariables(command, words);
    }
    return {};
}

} // namespace

int main(int argc, char** argv)
{
    // Must be set before QApplication is constructed, which picks the platform plugin; no display
    // is needed then.
    setenv("QT_QPA_PLATFORM", "offscreen", true);
    const QApplication application(argc, argv);
    const std::string mode = argv[1];

    void* library = dlopen(qPrintable(QApplication::applicationDirPath() + "/../" ZELTO_CTRL_FILE_NAME), RTLD_NOW);
    const auto getPointers =
        reinterpret_cast<decltype(&PovGuiExtensionGetPointers)>(dlsym(library, "PovGuiExtensionGetPointers"));
    GuiExtPointerBlock table{};
    GuiExtInitBlock block{};
    block.GuiVersion = unsigned(std::atoi(mode.c_str()));
    block.FirstMenuId = kFirstMenuId;
    block.HostService = HostService;
    // The order matters: "unbound" skips every call, and POVInit is reached through the table only
    // after the signature has matched.
    const bool ready = mode != "unbound" && getPointers(sizeof table, &table) && table.Signature == 0x434A4321 &&
                       table.POVInit(table.InstanceData, sizeof block, &block);
    // Built after POVInit, since block.Menu is copied here and nothing in this host fills it.
    GuiExtRecord record{table.InstanceData, block.Menu, kFirstMenuId};
    // endl flushes, so a reader at the other end of a pipe gets each answer at once.
    std::cout << (ready ? "ready" : "not ready") << std::endl;

    for (std::string line; std::getline(std::cin, line);)
        std::cout << Obey(line, table, record) << std::endl;

    // Null when no table was asked for, and then there is no instance to destroy.
    if (record.InstanceData)
        table.POVDestroyInstance(&record);
    dlclose(library);
    // Ends the process without running static destructors or that of the QApplication.
    std::_Exit(0);
}
