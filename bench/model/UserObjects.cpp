// Reading description files: many objects of one file, and ever larger files.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/UserObject.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <fmt/format.h>
#include <fstream>
#include <set>

using namespace zelto;

namespace {

// Writes ring-shaped object files and times how long it takes to import them: once, a thousand
// times from one file, and once at four times the size. Measure writes the file before the clock
// starts; the timed part imports each object, appends it to the document and notes the revision of
// its wire. main divides the times, so a thousand imports that cost little more than one give a
// ratio near 1.
void WriteRing(const std::string& path, int edges)
{
    std::ofstream file(path);
    file << "INCLUDEFILE 'ring.inc'\n[Ring:Vertices]\n" << edges << '\n';
    for (int index = 0; index < edges; ++index)
        file << fmt::format("{:.6f} {:.6f} 0\n", std::cos(index), std::sin(index));
    file << "[Ring:Edges]\n" << edges << '\n';
    // The modulo closes the ring: with 250,000 edges the last line written is "249999 0".
    for (int index = 0; index < edges; ++index)
        file << index << ' ' << (index + 1) % edges << '\n';
}

/// Each time from a file that is new to the cache.
double Measure(const SceneContext& context, const std::string& folder, int edges, int count)
{
    // Both numbers are part of the name. Without the count, the run with 1000 objects would get
    // the same path as the run with one.
    const std::string path = fmt::format("{}ring-{}-{}.udo", folder, edges, count);
    WriteRing(path, edges);
    CZeltoDoc document(context);
    // A set holds equal revisions once, so its size is the number of different meshes among the
    // objects.
    std::set<uint64_t> meshes;
    const double time = timing::Milliseconds([&] {
        for (int index = 0; index < count; ++index) {
            auto object = std::make_unique<UserObject>(document);
            object->Import(path, "Ring");
            // The move leaves `object` empty, so the wire has to be reached through what AddTail
            // returns.
            meshes.insert(document.AddTail(std::move(object))->GetCurrentWire().GetRevision());
        }
    });
    fmt::print("{:>5} objects of {:>8} edges {:9.1f} ms, {} mesh\n", count, edges, time, meshes.size());
    return time;
}

} // namespace

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    const QTemporaryDir temporary;
    const std::string folder = temporary.path().toStdString() + "/";
    qputenv("XDG_CONFIG_HOME", temporary.path().toUtf8());
    const GlobalState state(folder);
    UserInterface user;
    FileSelector files(state, user);
    const SceneContext context{state, files, user};

    const double one = Measure(context, folder, 250'000, 1);
    const double many = Measure(context, folder, 250'000, 1000);
    const double larger = Measure(context, folder, 1'000'000, 1);
    fmt::print("1,000 objects against one: {:.2f} (read once: near 1)\n", many / one);
    fmt::print("four times the edges: {:.2f} (goal: at most 4.5)\n", larger / one);
}
