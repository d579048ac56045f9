// What the preview of the Open dialog and the rolling credits cost. Needs a display.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Stream.h"
#include "foundation/settings/GlobalState.h"
#include "imaging/CPixelBitmap.h"
#include "model/file/SceneFile.h"
#include "model/file/ScenePreview.h"
#include "shell/help/CDlgCredits.h"

#include <QApplication>
#include <QTemporaryDir>
#include <QTimer>

#include <ctime>
#include <fmt/format.h>

using namespace zelto;

namespace {

// Measures reading the preview from a scene file, with few and with many objects in it, and then
// the processor time that the credits window takes while it rolls and afterwards. For the preview,
// a scene of cubes is saved together with a small blank picture, and one checked read precedes the
// timed ones. For the credits, an event loop runs for a fixed time while the processor clock is
// compared with it.
double PreviewMilliseconds(const std::string& path, int objects)
{
    const GlobalState state;
    UserInterface user;
    FileSelector files(state, user);
    CZeltoDoc scene({state, files, user});
    for (int i = 0; i < objects; ++i)
        scene.AddTail(scene.MakeObject(ObjectType::Cube));

    Stream section, file;
    section.OpenDefault(StreamMode::WriteBinary);
    CPixelBitmap(120, 90, 24).SaveStored(section);
    section.Close();
    SceneExtras extras;
    extras.preview.assign(section.GetBuffer().begin(), section.GetBuffer().end());
    file.SetFileName(path);
    if (SaveScene(file, scene, extras) != FileStatus::Ok || !ReadScenePreview(path))
        std::exit(EXIT_FAILURE);
    return timing::BestMilliseconds(500, [&] { ReadScenePreview(path); });
}

double PercentOfACore(int seconds)
{
    QEventLoop loop;
    QTimer::singleShot(seconds * 1000, &loop, &QEventLoop::quit);
    const std::clock_t start = std::clock();
    loop.exec();
    // clock counts the processor time of the whole process, not the time that passes: 1.5 s used
    // during a wait of 10 s gives 15. Several busy threads can bring it above 100.
    return 100.0 * double(std::clock() - start) / CLOCKS_PER_SEC / seconds;
}

} // namespace

int main(int argc, char** argv)
{
    const QTemporaryDir folder;
    qputenv("XDG_CONFIG_HOME", folder.path().toUtf8());
    QApplication application(argc, argv);
    for (const int objects : {10, 100000})
        fmt::print("preview, {:6} objects {:8.3f} ms\n", objects,
                   PreviewMilliseconds(folder.filePath("a.mdl").toStdString(), objects));

    CDlgCredits credits(nullptr);
    credits.show();
    fmt::print("credits, rolling        {:8.2f} % of a core\n", PercentOfACore(10));
    // The result is dropped: these seconds only keep the rolling phase apart from the one reported
    // as ended.
    PercentOfACore(5);
    fmt::print("credits, ended          {:8.2f} % of a core\n", PercentOfACore(3));
}
