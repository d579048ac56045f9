// Previews and a run of thumbnails through the whole link, against povray alone on the same files.

#include "PovrayTiming.h"
#include "extension/link/LinkName.h"
#include "foundation/UserInterface.h"
#include "foundation/log/ProfileTimer.h"
#include "foundation/settings/GlobalState.h"
#include "materials/PlainMaterial.h"
#include "povray/preview/MaterialPreview.h"
#include "povray/preview/ThumbnailRun.h"
#include "povray/render/SceneRender.h"

#include <QCoreApplication>
#include <QDir>
#include <QEventLoop>
#include <QTemporaryDir>
#include <fmt/format.h>

using namespace zelto;

namespace {

// Odd, so that Median has a true middle: of 9 values it takes the one at index 4.
constexpr int kPairs = 9;
constexpr int kThumbnails = 40;

// Milliseconds since just before the preview was started. The last line stays 0 if no line was
// reported.
struct Times {
    double lastLine = 0;
    double end = 0;
};

// Starts a preview and waits in a local event loop until it ends. The loop is also the context of
// both connections, so they go away with it, and a later preview cannot write to the times of this
// call.
Times ThroughLink(MaterialPreview& preview, const CTreeItem& material, const PictureKeeper& keep)
{
    const ProfileTimer timer;
    Times times;
    QEventLoop loop;
    QObject::connect(&preview, &MaterialPreview::ended, &loop, &QEventLoop::quit);
    // Each line overwrites the time of the one before, which leaves that of the last.
    QObject::connect(&preview, &MaterialPreview::lineRendered, &loop,
                     [&] { times.lastLine = timer.ElapsedMilliseconds(); });
    // A refusal is thrown here, before the loop is entered to wait for an end.
    if (const auto refusal = preview.Start(material, {}, keep))
        throw std::runtime_error(*refusal);
    loop.exec();
    times.end = timer.ElapsedMilliseconds();
    return times;
}

/// On the files of the last preview.
double Alone(const QTemporaryDir& folder)
{
    return 1000 * timing::PovrayAloneSeconds(folder.path(), {"POVTXTR2.INI", "Version=3.5"});
}

// Takes a copy, so the caller's values keep their order. The list must not be empty, and for an
// even count this is the upper of the two middle values.
double Median(std::vector<double> values)
{
    std::ranges::sort(values);
    return values[values.size() / 2];
}

} // namespace

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    const QTemporaryDir folder;
    // Set before the link is created below.
    qputenv(kLinkVariable, folder.path().toUtf8());
    // This program has a QCoreApplication and needs no platform itself, but programs it starts
    // inherit the setting.
    qputenv("QT_QPA_PLATFORM", "offscreen");

    // Two folders up from the program: from /b/bench/TextureEd to /b.
    const std::string build = QDir::cleanPath(application.applicationDirPath() + "/../..").toStdString();
    GlobalState options(build + "/share/zelto/", build + "/ZeltoWin");
    // The same folder that Alone renders from, which is what lets both sides work on the same
    // files.
    options.PrintPathPOV = folder.path().toStdString() + '/';
    SceneRender link(options);
    MaterialPreview preview(link, options, {});
    const ThumbnailFolder thumbnails{options.PrintPathPOV};
    const TreeItemPtr material = MakePlainMaterial("Gold", {.color = {1, 0.8, 0.2}, .finish = kSimpleFinish});
    const auto keep = [&](const std::string& picture) { return thumbnails.Store("Gold", picture); };

    ThroughLink(preview, *material, keep); // starts pvengine
    std::vector<double> lastLines, ends;
    // Each pair runs back to back, so that a slow spell of the machine tends to affect both sides
    // of the ratio. Alone needs the files of a preview before it; for the first pair these come
    // from the uncounted run above.
    for (int pair = 0; pair < kPairs; ++pair) {
        const double alone = Alone(folder);
        const Times linked = ThroughLink(preview, *material, keep);
        fmt::print("povray alone {:.0f} ms, last line {:.0f} ms, end {:.0f} ms\n", alone, linked.lastLine, linked.end);
        // A ratio of 1.20 means that the link took a fifth longer than povray alone.
        lastLines.push_back(linked.lastLine / alone);
        ends.push_back(linked.end / alone);
    }
    fmt::print("of povray alone: last line {:.2f}, thumbnail {:.2f}\n", Median(lastLines), Median(ends));

    UserInterface nobody;
    // The same material 40 times over, passed as plain pointers, so the material has to outlive
    // the run.
    ThumbnailRun run(preview, nobody, std::vector<const CTreeItem*>(kThumbnails, material.get()), thumbnails);
    const double inOneRun = timing::Milliseconds([&] {
        QEventLoop loop;
        QObject::connect(&run, &ThumbnailRun::finished, &loop, &QEventLoop::quit);
        run.Start({}, true);
        loop.exec();
    });
    // The yardstick is povray alone on the same files, 40 times in a row. A ratio below 1 means
    // that the single run was quicker than that.
    double inARow = 0;
    for (int i = 0; i < kThumbnails; ++i)
        inARow += Alone(folder);
    fmt::print("{} thumbnails: {:.2f} of povray alone\n", kThumbnails, inOneRun / inARow);
}
