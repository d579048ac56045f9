// Importing and exporting ever larger OBJ files with the example plugin. The figures are processor time.
// Usage: plugin_obj <folder that holds obj.so> [triangles]

#include "editing/EditSession.h"
#include "editing/SceneFiles.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/Preferences.h"
#include "plugins/PluginHost.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <ctime>
#include <fmt/format.h>
#include <fstream>

using namespace zelto;

namespace {

// Times the import and the export command of a loaded plugin on generated OBJ sheets, at a quarter
// of the size and at the whole. ChoosingUser answers each question for a file with its stored
// path, so the commands need no dialog. For each size main writes a sheet to that path, empties
// the scene, imports, and then exports the scene as the import left it. The sheet must therefore
// be written anew before each import, since an export can use the same path.
struct ChoosingUser : UserInterface, EditPrompts {
    std::optional<std::string> AskFile(std::string_view, const FileSelectorType&, std::string_view, FileFlags) override
    {
        return path;
    }
    std::string path;
};

/// A wavy sheet of about so many triangles.
void WriteSheet(const std::string& path, int triangles)
{
    // A sheet of side * side vertices has 2 * (side - 1)^2 triangles, hence the root of half the
    // number, plus 1. For 1,000,000 the root rounds to 707, so side is 708 and the sheet has
    // 999,698 triangles.
    const int side = static_cast<int>(std::lround(std::sqrt(triangles / 2.0))) + 1;
    std::ofstream file(path);
    for (int index = 0; index < side * side; ++index)
        file << fmt::format("v {} {:.4f} {}\n", index % side, std::sin(index), index / side);
    // OBJ counts vertices from 1. The loop ends before the last row, which has no row beyond it to
    // form squares with.
    for (int corner = 1; corner < side * (side - 1); ++corner) {
        // A number divisible by side is the last vertex of its row and starts no square. With side
        // 3, the corners 1, 2, 4 and 5 remain, and corner 1 gives the faces 1 4 2 and 2 4 5.
        if (corner % side != 0)
            file << fmt::format("f {0} {1} {2}\nf {2} {1} {3}\n", corner, corner + side, corner + 1, corner + side + 1);
    }
}

template <class Kind>
double TimeCommand(const PluginManager& manager)
{
    const std::clock_t start = std::clock();
    // Only the first interface of the kind is run. A command that fails ends the program, as its
    // time would mean nothing.
    if (manager.GetInterfaces<Kind>().at(0)->GetTable().Command() != ZELTO_OK)
        std::abort();
    return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc < 2) {
        fmt::print(stderr, "Usage: plugin_obj <folder that holds obj.so> [triangles]\n");
        return EXIT_FAILURE;
    }
    const QCoreApplication application(argc, argv);
    const QTemporaryDir temporary;
    qputenv("XDG_CONFIG_HOME", temporary.path().toUtf8());
    Preferences preferences(temporary.path().toStdString() + "/");
    // The path has to be in the preferences before LoadPlugins runs.
    preferences.Change([&](GlobalState& state) { state.PluginsPath = argv[1]; });
    ChoosingUser user;
    user.path = temporary.filePath("sheet.obj").toStdString();
    FileSelector files(preferences.Get(), user);
    PluginManager manager;
    EditSession session({preferences.Get(), files, user}, preferences, user);
    PluginWindow window;
    PluginPrompts prompts;
    PluginHost host(manager, session, window, prompts);
    host.LoadPlugins();
    // This has to follow LoadPlugins, which brings in the table that is changed here.
    manager.GetInterfaces<FilesInterface>().at(0)->GetTable().fileKind = FileKind::TriangleMesh;

    const int most = argc > 2 ? std::atoi(argv[2]) : 1'000'000;
    std::pair<double, double> before;
    // The quarter comes first, so that `before` holds its times when the whole size is divided by
    // them.
    for (const int triangles : {most / 4, most}) {
        WriteSheet(user.path, triangles);
        session.GetFiles().NewScene();
        const double reading = TimeCommand<ImportInterface>(manager);
        const double writing = TimeCommand<ExportInterface>(manager);
        fmt::print("{:>8} triangles: import {:.0f} ms, export {:.0f} ms\n", triangles, reading, writing);
        if (triangles == most)
            fmt::print("four times the triangles: import {:.2f}, export {:.2f} (goal: at most 4.5)\n",
                       reading / before.first, writing / before.second);
        before = {reading, writing};
    }
}
