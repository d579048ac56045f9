// How the scene model and the export cope with large scenes. Each job is also run at a tenth of its size: a ratio
// near 10 is linear, one near 100 quadratic.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Stream.h"
#include "model/AllObjects.h"
#include "model/file/SceneFile.h"
#include "povray/export/SceneExport.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <fmt/format.h>
#include <random>
#include <sys/resource.h>

using namespace zelto;

namespace {

// Times building, naming, saving, loading and exporting scenes, as well as updating matrices and
// evaluating blobs. Jobs share one signature, so main can keep them in a table and run each on a
// fresh document, first at a tenth of the size and then in full. Fill makes the grouped scene that
// several of them start from. A job prepares its scene outside the timed call and returns only the
// time of the step it is about.
constexpr int kGroupSize = 100;

/// Gives the milliseconds that the measured part took on a fresh document.
using Job = std::function<double(CZeltoDoc&, int size)>;

void Fill(CZeltoDoc& document, ObjectType type, int count)
{
    Group* group = nullptr;
    for (int index = 0; index < count; ++index) {
        // Index 0 passes the test too, so `group` is set before its first use. 250 objects would
        // make three groups, the last with 50.
        if (index % kGroupSize == 0) {
            group = document.AddTail(document.MakeObject(ObjectType::Group))->AsGroup();
            document.GiveUniqueName(*group, "Group001");
        }
        Object* object = group->AddObject(document.MakeObject(type));
        document.GiveUniqueName(*object, document.MakeDefaultName(type));
        object->SetRotate(index, 20, 30);
        // Each object gets a place of its own: index 250 goes to x = 50, y = 2.
        object->SetTranslate(index % kGroupSize, index / kGroupSize, 0);
    }
}

double SaveCubes(CZeltoDoc& document, int count)
{
    Fill(document, ObjectType::Cube, count);
    Stream stream;
    stream.SetFileName(document.GetContext().state.HomeFolder + "cubes.mdl");
    return timing::Milliseconds([&] { SaveScene(stream, document); });
}

double OpenCubes(CZeltoDoc& document, int count)
{
    // Called for the file it leaves behind; its time is dropped. The file is then read into a
    // second document, so the cubes already in the first do not matter.
    SaveCubes(document, count);
    CZeltoDoc loaded(document.GetContext());
    LoadReport report;
    Stream stream;
    stream.SetFileName(document.GetContext().state.HomeFolder + "cubes.mdl");
    return timing::Milliseconds([&] { LoadScene(stream, loaded, report); });
}

double NameCopies(CZeltoDoc& document, int count)
{
    // The cubes are added without groups and before the clock starts, so only the naming is timed.
    for (int index = 0; index < count; ++index)
        document.AddTail(document.MakeObject(ObjectType::Cube));
    return timing::Milliseconds([&] {
        // All objects ask for the same base name, so the job shows what finding a free one costs
        // as the taken names pile up.
        for (const auto& object : document.GetObjectList())
            document.GiveUniqueName(*object, "Cube", true);
    });
}

double UpdateMatrices(CZeltoDoc& document, int count)
{
    Fill(document, ObjectType::Cube, count);
    return timing::Milliseconds([&] { document.UpdateAllMatrices(); });
}

double MakeSpheres(CZeltoDoc& document, int count)
{
    // Here Fill is itself the measured work: the time includes the groups, the names and the
    // placing.
    return timing::Milliseconds([&] { Fill(document, ObjectType::Sphere, count); });
}

double PolygonizeBlob(CZeltoDoc& document, int components)
{
    // The engine starts from its default seed, so each run gets the same numbers, and the two
    // components of the small blob are also the first two of the large one.
    std::mt19937 random;
    std::uniform_real_distribution<double> any(-1, 1);
    Blob blob(document);
    for (int index = 0; index < components; ++index)
        blob.AddSphere(1, {any(random), any(random), any(random)}, 1);
    return timing::Milliseconds([&] { EvaluateBlob(blob, 60); });
}

double ExportCubes(CZeltoDoc& document, int count)
{
    Fill(document, ObjectType::Cube, count);
    return timing::Milliseconds([&] { ExportPovScene(document, "cubes.mdl", false); });
}

} // namespace

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    const QTemporaryDir folder;
    qputenv("XDG_CONFIG_HOME", folder.path().toUtf8());
    GlobalState state(folder.path().toStdString() + "/");
    // The print path is moved into the temporary folder before any document gets the state.
    state.PrintPathPOV = state.HomeFolder;
    UserInterface user;
    FileSelector files(state, user);

    // Sizes must be at least 10, or the tenth would be an empty job. The blob's 20 components
    // become 2.
    const std::tuple<const char*, int, Job> jobs[] = {
        {"make spheres", 10000, MakeSpheres}, {"update matrices", 10000, UpdateMatrices},
        {"save cubes", 10000, SaveCubes},     {"open cubes", 10000, OpenCubes},
        {"export cubes", 2000, ExportCubes},  {"blob components", 20, PolygonizeBlob},
        {"name copies", 100000, NameCopies}};
    for (const auto& [name, size, job] : jobs) {
        // Separate documents keep the objects of the small run out of the large one.
        CZeltoDoc small({state, files, user}), large({state, files, user});
        const double tenth = job(small, size / 10);
        const double whole = job(large, size);
        // Linux gives ru_maxrss in kilobytes, hence the division by 1024. It is the peak of the
        // process so far and never falls, so a row can show what an earlier job needed.
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        fmt::print("{:<16}{:>7}{:>9.1f} ms{:>7.1f} x a tenth{:>6} MB at most\n", name, size, whole, whole / tenth,
                   usage.ru_maxrss / 1024);
    }
}
