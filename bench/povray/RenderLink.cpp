// A 1600 x 1200 render through the whole link against povray alone, in pairs; and how fast lines can flow.

#include "PovrayTiming.h"
#include "extension/link/LinkName.h"
#include "foundation/log/ProfileTimer.h"
#include "foundation/settings/GlobalState.h"
#include "povray/render/SceneRender.h"

#include <QCoreApplication>
#include <QDir>
#include <QEventLoop>
#include <QFile>
#include <QTemporaryDir>
#include <fmt/format.h>

#include <unistd.h>

#include <algorithm>
#include <stdexcept>

using namespace zelto;

namespace {

// Measures what the link adds to a POV-Ray render and how many lines a second it can carry.
// ThroughLink starts a render and runs an event loop until it ends, while a slot notes when the
// first and the latest line came in. main uses it for a cold start, for an empty scene whose first
// line is held back, and for renders that alternate with povray alone. The cold start must come
// first, since later calls find POV-Ray running.
constexpr int kPairs = 7;

constexpr char kScene[] = R"(#version 3.5;
global_settings { assumed_gamma 1.8 }
camera { location <0,1,-4> look_at 0 }
light_source { <3,5,-3> rgb 1 area_light x, z, 6, 6 }
sphere { 0, 1 pigment { rgb <1,0.8,0> } finish { reflection 0.3 } }
plane { y, -1 pigment { checker rgb 1, rgb 0.3 } })";

// Seconds since ThroughLink was entered. A line time stays 0 if no such line arrives.
struct Times {
    double total = 0;
    double firstLine = 0;
    double lastLine = 0;
};

// Gives back the full path. It throws when the file cannot be opened, as the renders depend on
// these files.
std::string Write(const QTemporaryDir& folder, const QString& name, const QByteArray& text)
{
    QFile file(folder.filePath(name));
    if (!file.open(QIODevice::WriteOnly))
        throw std::runtime_error("cannot write " + file.fileName().toStdString());
    file.write(text);
    return file.fileName().toStdString();
}

Times ThroughLink(SceneRender& render, const std::string& ini, int holdFirstLineMs = 0)
{
    Times times;
    // Started before POV-Ray is launched, so a cold start includes the launch.
    const ProfileTimer timer;
    const auto seconds = [&] { return timer.ElapsedMilliseconds() / 1000; };
    QEventLoop loop;
    QObject::connect(&render, &SceneRender::ended, &loop, &QEventLoop::quit);
    // With `loop` as the context, the connection ends when the loop is destroyed. Without it the
    // lambda would stay connected to `render`, which outlives this call, and would write to
    // `times` after its end.
    QObject::connect(&render, &SceneRender::lineRendered, &loop, [&](int line) {
        if (line == 0)
            usleep(1000 * holdFirstLineMs);
        (line == 0 ? times.firstLine : times.lastLine) = seconds();
    });
    if (!render.GetController().ReadState())
        render.GetController().LaunchPOVRay();
    // The loop is entered only after a successful start, since it is the end of a render that
    // quits it.
    if (render.Start(ini, true) == PovResult::Success)
        loop.exec();
    times.total = seconds();
    return times;
}

} // namespace

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    const QTemporaryDir folder;
    // Set before SceneRender is built, so that the link is made under the temporary folder.
    qputenv(kLinkVariable, folder.path().toUtf8());
    qputenv("QT_QPA_PLATFORM", "offscreen");

    Write(folder, "scene.pov", kScene);
    Write(folder, "empty.pov", "background { rgb 0.5 }");
    const QByteArray size = "Width=1600\nHeight=1200\nDisplay=Off\nVerbose=Off\n";
    const std::string scene = Write(folder, "scene.ini", size + "Input_File_Name=scene.pov\n");
    const std::string empty = Write(folder, "empty.ini", size + "Input_File_Name=empty.pov\n");

    const GlobalState options(folder.path().toStdString() + '/',
                              QDir::cleanPath(application.applicationDirPath() + "/../../ZeltoWin").toStdString());
    SceneRender render(options);
    fmt::print("first line, POV-Ray not yet running: {:.2f} s\n", ThroughLink(render, scene).firstLine);

    // While the first line is held povray finishes, so the rest shows the link alone.
    const Times flow = ThroughLink(render, empty, 3000);
    // 1200 lines have 1199 steps between them. The first time is taken after the pause, so the
    // three seconds are not counted: 1199 lines in 0.5 s print as 2398.
    fmt::print("lines of 1600 pixels: {:.0f} a second\n", 1199 / (flow.lastLine - flow.firstLine));

    std::vector<double> ratios;
    for (int pair = 0; pair < kPairs; ++pair) {
        // The two renders of a pair follow each other directly, so a machine that slows down over
        // time affects both sides of a ratio alike.
        const double alone = timing::PovrayAloneSeconds(folder.path(), {"scene.ini"});
        const double linked = ThroughLink(render, scene).total;
        fmt::print("povray alone {:.2f} s, through the link {:.2f} s\n", alone, linked);
        ratios.push_back(linked / alone);
    }
    // Sorted, the ratio at index 3 of 7 has three on either side. The median keeps a single
    // disturbed pair from shifting the result; an even kPairs would have no middle element.
    std::ranges::sort(ratios);
    fmt::print("median ratio: {:.3f}\n", ratios[kPairs / 2]);
}
