// A plugin's wire of 250,000 and of 1,000,000 lines or faces, by each of the four protocols, on memory
// that is in use already.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/Preferences.h"
#include "plugins/PluginHost.h"
#include "plugins/objects/CPluginObj.h"

#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>

#include <fmt/format.h>

using namespace zelto;

namespace {

/// As in grid.c.
struct Grid {
    // 0 stands for the protocol by counts, another value is one of the ZELTO_WIRE constants.
    int protocol;
    int side;
};

// Sets the grid directly in the plugin's own memory and then has the object build its wire anew.
// The cast lays this struct over the one that the plugin allocated, so both need the same two ints
// in the same order.
double TimeWire(CPluginObj& object, Grid grid)
{
    *static_cast<Grid*>(object.GetPluginHandle()) = grid;
    const double time = timing::BestMilliseconds(3, [&] { object.InitWire(); });
    const MeshData& mesh = object.GetCurrentWire().GetMesh();
    // The line protocols leave no faces, so their edges are counted instead. Either way side 500
    // must give 250,000; a wire with another count aborts, so no time is printed for it.
    if ((mesh.faces.empty() ? std::ssize(mesh.edges) : std::ssize(mesh.faces)) != grid.side * grid.side)
        std::abort();
    return time;
}

} // namespace

int main(int argc, char** argv)
{
    timing::KeepFreedMemory();
    const QCoreApplication application(argc, argv);
    const QTemporaryDir home;
    qputenv("XDG_CONFIG_HOME", home.path().toUtf8());
    // The plugin is copied to the folder that PluginsPath names below, and this must happen before
    // LoadPlugins.
    QFile::copy(QCoreApplication::applicationDirPath() + "/grid.so", home.filePath("grid.so"));
    const std::string folder = home.path().toStdString() + "/";

    PluginManager manager;
    Preferences preferences(folder);
    preferences.Change([&](GlobalState& state) { state.PluginsPath = folder; });
    UserInterface user;
    FileSelector files(preferences.Get(), user);
    EditPrompts prompts;
    EditSession session({preferences.Get(), files, user}, preferences, prompts);
    PluginWindow window;
    PluginPrompts notices;
    PluginHost host(manager, session, window, notices);
    host.LoadPlugins();
    // The id is the one that grid.so writes into its table, so the plugin has to be loaded by now.
    // Without an object there is nothing to time and the program ends.
    Object* made = session.CreateNewObject(ObjectType::PluginObject, {.plugin = ToPluginId("TheGrid1")});
    if (!made)
        return EXIT_FAILURE;

    constexpr std::pair<const char*, int> kProtocols[] = {
        {"counted", 0}, {"lines", ZELTO_WIRE_LINES}, {"mesh", ZELTO_WIRE_MESH}, {"quads", ZELTO_WIRE_QUADS}};
    // One object serves all protocols, as TimeWire sets both fields each time. Halving the side
    // gives a quarter of the lines: 500 * 500 against 1000 * 1000.
    for (const auto& [name, protocol] : kProtocols) {
        const double quarter = TimeWire(static_cast<CPluginObj&>(*made), {protocol, 500});
        const double whole = TimeWire(static_cast<CPluginObj&>(*made), {protocol, 1000});
        fmt::print("{:<8}{:7.0f} ms,{:7.0f} ms: {:.2f} times (goal: at most 4.5)\n", name, quarter, whole,
                   whole / quarter);
    }
}
