// What it costs to build and to export sweeps, patches and texts.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Stream.h"
#include "foundation/settings/GlobalState.h"
#include "model/AllObjects.h"
#include "model/file/SceneFile.h"
#include "povray/export/SceneExport.h"

#include <QCoreApplication>
#include <QDir>
#include <QTemporaryDir>
#include <fmt/format.h>

using namespace zelto;

namespace {

// Each measurement makes a document of its own from the context that `main` sets up, adds its
// objects through `Add` and times one operation in its best round. `main` prints a small and a
// large case side by side with their ratio.
template <class Kind>
Kind& Add(CZeltoDoc& document)
{
    auto& object = static_cast<Kind&>(*document.AddTail(std::make_unique<Kind>(document)));
    document.GiveUniqueName(object, fmt::format("Part{}", object.GetId()));
    return object;
}

double RebuildTube(const SceneContext& context, int segments)
{
    CZeltoDoc document(context);
    Patch& patch = Add<Patch>(document);
    patch.CreateCylinder4(segments);
    return timing::BestMilliseconds(20, [&] { patch.InitWire(); });
}

double SetText(const SceneContext& context, size_t length)
{
    std::string words;
    // Adds 62 characters at a time until there are enough: for 250 it takes five rounds, 310
    // characters, which are then cut.
    while (words.size() < length)
        words += "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    CZeltoDoc document(context);
    TrueType& text = Add<TrueType>(document);
    text.SetText(words.substr(0, length));
    return timing::BestMilliseconds(20, [&] {
        text.SetDepth(text.GetDepth() + 1); // else the wire would be the one before
        text.InitWire();
    });
}

double OpenTexts(const SceneContext& context, bool equal)
{
    CZeltoDoc document(context);
    // Equal or not, the texts have the same length, from "Sample0000" to "Sample0999", so only
    // their variety differs between the two runs.
    for (int i = 0; i < 1000; ++i)
        Add<TrueType>(document).SetText(fmt::format("Sample{:04}", equal ? 0 : i));
    Stream saved;
    // Saved once, outside the timed part; each round then opens it into a new document, so that
    // nothing piles up.
    SaveScene(saved, document);
    return timing::BestMilliseconds(3, [&] {
        CZeltoDoc opened(context);
        Stream stream;
        LoadReport report;
        stream.OpenMemory(StreamMode::ReadBinary, saved.GetBuffer());
        LoadScene(stream, opened, report);
    });
}

double ExportLathe(const SceneContext& context)
{
    CZeltoDoc document(context);
    Add<Camera>(document);
    Sweep& lathe = Add<RotationalSweep>(document);
    lathe.GetNodeList().clear();
    // A zigzag between the radii 2 and 3. About 50 nodes * 32 divisions * 65 steps around * 2
    // triangles make 208,000, the 200,000 of the label.
    for (int i = 0; i < 50; ++i)
        lathe.GetNodeList().push_back({2.0 + i % 2, 0.1 * i});
    lathe.SetSplineType(SplineType::Glyph);
    lathe.SetDivisions(32);
    lathe.SetRotationalDivisions(65);
    lathe.InitWire();
    return timing::BestMilliseconds(3, [&] { ExportPovScene(document, "lathe.mdl", false); });
}

} // namespace

int main(int argc, char** argv)
{
    const QTemporaryDir home;
    // Set before the settings are made, so that they find the temporary home.
    qputenv("XDG_CONFIG_HOME", home.path().toUtf8());
    const QCoreApplication application(argc, argv);
    const GlobalState state(home.path().toStdString() + '/');
    // The temporary home starts empty, so the folder is made before the export.
    QDir().mkpath(QString::fromStdString(state.PrintPathPOV));
    UserInterface user;
    FileSelector files(state, user);
    const SceneContext context{state, files, user};

    const auto compare = [](const char* what, double small, double large) {
        fmt::print("{:<44} {:8.2f} {:8.2f} ms  ratio {:.1f}\n", what, small, large, large / small);
    };
    // The two measurements may run in either order, as arguments of one call; that does no harm,
    // since they share no document.
    compare("4-sheet cylinder of 64 and 256 segments", RebuildTube(context, 64), RebuildTube(context, 256));
    compare("text of 62 and 250 characters", SetText(context, 62), SetText(context, 250));
    compare("opening 1,000 equal and different texts", OpenTexts(context, true), OpenTexts(context, false));
    fmt::print("{:<44} {:8.2f} ms\n", "exporting a lathe of 200,000 triangles", ExportLathe(context));
}
