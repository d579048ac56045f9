// Evaluating CSG objects, subdividing, importing, exporting and storing large meshes, on memory that is in use already.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Stream.h"
#include "foundation/mesh/MeshBuilder.h"
#include "foundation/settings/GlobalState.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "model/subdivision/MeshSubdivider.h"
#include "model/wires/Shapes.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/ObjectWriter.h"
#include "povray/export/objects/TriangleText.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <fstream>
#include <sys/resource.h>

using namespace zelto;

namespace {

// `Report` prints and returns the best of this many rounds, and the other functions feed it. Most
// of the meshes come from `MakeQuads`, whose closed surface can be made in any size;
// `ForEachTriangle` breaks it into loose triangles for the import and the mesh builder. `main`
// passes one document to the import, the evaluation and the storing, and the import has to stay in
// front.
constexpr int kRounds = 7;

template <class Work>
double Report(std::string_view label, Work work)
{
    const double best = timing::BestMilliseconds(kRounds, work);
    fmt::print("{:<52} {:8.1f} ms\n", label, best);
    return best;
}

/// A torus of that many quads.
MeshData MakeQuads(int around, int across)
{
    MeshData mesh;
    // The remainders close the surface both ways: with 400 x 250, `at(400, 0)` is vertex 0 and
    // `at(399, 250)` is 99,750, the first of the last ring.
    const auto at = [&](int i, int j) { return i % around * across + j % across; };
    for (int i = 0; i < around; ++i) {
        for (int j = 0; j < across; ++j) {
            const Vector3 tube = CirclePoint(j, across) * 10;
            // Pushed in the order that `at` counts in. A face may name vertices that are added
            // only later, so the mesh is complete only after both loops.
            mesh.vertices.push_back(CirclePoint(i, around) * (30 + tube.x) + Vector3(0, 0, tube.y));
            mesh.AddFace(at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1));
        }
    }
    return mesh;
}

template <class Take>
void ForEachTriangle(const MeshData& quads, Take take)
{
    for (const WireFace& face : quads.faces) {
        // Splits a quad along the diagonal from corner 0: first into 0, 1, 2, then into 0, 2, 3.
        for (const int last : {2, 3})
            take(TriangleCorners{quads.vertices[face.vertices[0]], quads.vertices[face.vertices[last - 1]],
                                 quads.vertices[face.vertices[last]]});
    }
}

/// First of all, so that the peak of memory is its own.
void ImportRaw(CZeltoDoc& document, const std::string& path)
{
    std::ofstream file(path);
    ForEachTriangle(MakeQuads(400, 250), [&](const TriangleCorners& corners) {
        PovText line;
        WriteTriangle(line, corners, {}, TriangleFormat::Raw);
        file << line.GetText();
    });
    // Closed before reading, so that no text is left in the buffer of the stream.
    file.close();
    Report("RAW of 200,000 triangles", [&] { TriangleMesh(document).ReadRaw(path); });
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // Linux gives this figure in kilobytes.
    fmt::print("  peak memory of the process {} MB\n", usage.ru_maxrss / 1024);
}

void Evaluate(CZeltoDoc& document)
{
    const auto add = [&](CSG& csg, const MeshData& shape, const Vector3& scale, const Vector3& translation) {
        auto& member = static_cast<Mesh&>(*csg.AddObject(std::make_unique<Mesh>(document)));
        member.SetControlMesh(shape);
        member.SetScale(scale);
        member.SetTranslate(translation);
    };
    const auto report = [](std::string_view label, CSG& csg) {
        csg.SetOperation(CsgOperation::Difference);
        Report(label, [&] {
            // Drops the result of the round before, so that each round does the whole evaluation.
            csg.Unevaluate();
            csg.Evaluate();
        });
        fmt::print("  {} triangles\n", csg.GetCurrentWire().GetMesh().faces.size());
    };

    CSG spheres(document), plate(document);
    add(spheres, MakeSphere(128), Vector3(1), {});
    add(spheres, MakeSphere(128), Vector3(0.9), {0.613, 0.217, 0.331});
    report("evaluate two spheres of 65,024 triangles", spheres);
    add(plate, MakeCube(), {10, 10, 0.5}, {});
    // Ten rows of ten, 2 apart and centred on the plate: index 57 is column 7 of row 5, at (5, 1).
    for (int index = 0; index < 100; ++index)
        add(plate, MakeSphere(8), Vector3(0.7), Vector3(index % 10 * 2 - 9, index / 10 * 2 - 9, 0.6));
    report("evaluate a plate minus 100 spheres", plate);
}

void Subdivide()
{
    const auto toLevel3 = [](const MeshData& control) {
        return Report(fmt::format("subdivide {} quads to level 3", control.faces.size()), [&] {
            // Empty at the start of each round.
            MeshData surface;
            MeshSubdivider::Subdivide(control, surface, 3);
        });
    };
    const double small = toLevel3(MakeQuads(50, 30)), middle = toLevel3(MakeQuads(100, 60));
    // The quads go from 1,500 to 6,000 to 24,000, four times as many at each step, so a growth
    // near 4 means a cost in proportion. The largest run is an argument here, so its own line is
    // printed before this one.
    fmt::print("  growth {:.2f} and {:.2f}\n", middle / small, toLevel3(MakeQuads(200, 120)) / middle);
}

void BuildTables()
{
    MeshData quads = MakeQuads(800, 480);
    Report("edges of 384,000 quads", [&] { quads.BuildEdges(); });
    quads = MakeQuads(250, 130);
    Report("mesh of 65,000 loose triangles", [&] {
        MeshBuilder builder;
        // The builder gets positions and no indices, so it is not told which corners belong
        // together.
        ForEachTriangle(quads, [&](const TriangleCorners& c) { builder.AddTriangle(c[0], c[1], c[2], true); });
        builder.Finish();
    });
}

void WriteAndRead(CZeltoDoc& document)
{
    MeshData quads = MakeQuads(500, 400);
    // Done before the mesh takes its control mesh, and outside the timed part, which is the
    // writing alone.
    MeshSubdivider::AnalyzeMesh(quads);
    Mesh mesh(document);
    mesh.SetControlMesh(quads);
    Report("mesh2 text of 200,000 quads with normals", [&] {
        ExportRun run(document);
        ObjectWriter(run).WritePov(mesh);
    });

    quads = MakeQuads(400, 250);
    // Built beforehand, so that saving does not include it.
    quads.BuildEdges();
    std::optional<Stream> saved;
    Report("save 100,000 quads", [&] {
        // Replaces the stream of the round before with a new one. The last one stays and is what
        // the loading below reads, so saving must come first.
        saved.emplace().OpenDefault(StreamMode::WriteBinary);
        quads.Save(*saved);
    });
    Report("load 100,000 quads", [&] {
        Stream stream;
        stream.OpenMemory(StreamMode::ReadBinary, saved->GetBuffer());
        MeshData().Load(stream);
    });
}

} // namespace

int main(int argc, char** argv)
{
    // Comes before the first large allocation, so that later rounds reuse memory that the process
    // already holds.
    timing::KeepFreedMemory();
    const QCoreApplication application(argc, argv);
    const QTemporaryDir home;
    // Must precede the settings, which would otherwise look in the user's own folder.
    qputenv("XDG_CONFIG_HOME", home.path().toUtf8());
    const GlobalState state(home.path().toStdString() + '/');
    UserInterface user;
    FileSelector files(state, user);
    CZeltoDoc document({state, files, user});

    ImportRaw(document, home.filePath("torus.raw").toStdString());
    Evaluate(document);
    Subdivide();
    BuildTables();
    WriteAndRead(document);
}
