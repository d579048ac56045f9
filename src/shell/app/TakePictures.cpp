/*
 * Makes two pictures of a scene without the user: one of the whole window, one rendered. The
 * window is shown and the scene opened first, then Render exports it to a temporary folder and
 * waits for the result, and Write saves both pictures. The first step that fails ends the run
 * through Fail, with its reason on stderr, while the paths of written pictures go to stdout.
 */
#include "shell/app/TakePictures.h"

#include "editing/SceneFiles.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "plugins/PluginHost.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/window/CZeltoStatusBar.h"

#include <QDir>
#include <QEventLoop>
#include <QTemporaryDir>

#include <fmt/format.h>

namespace zelto {
namespace {

constexpr QSize kWindowSize(1280, 800);

bool Fail(const QString& reason)
{
    fmt::print(stderr, "{}\n", reason.toStdString());
    // The result is fixed so that a caller can report and leave in one statement.
    return false;
}

RenderOutcome Render(RenderCommands& render, const QString& sceneFile)
{
    // Empty until renderEnded has come, which tells an early end from one still to wait for.
    std::optional<RenderOutcome> outcome;
    QEventLoop loop;
    QObject::connect(&render, &RenderCommands::renderEnded, &loop, [&](const RenderOutcome& ended) {
        outcome = ended;
        loop.quit();
    });
    // The signal may come while OnRaytrace is still running. The quit() is then lost on a loop
    // that has not started, and exec() would wait for a second signal. A render that was not
    // submitted is not waited for either, and the empty outcome is returned.
    if (render.OnRaytrace(sceneFile.toStdString()) == RaytraceResult::Submitted && !outcome)
        loop.exec();
    return outcome.value_or(RenderOutcome{});
}

bool Write(const QImage& picture, const QString& path)
{
    if (!picture.save(path))
        return Fail(QObject::tr("Cannot write %1.").arg(path));
    fmt::print("{}\n", path.toStdString());
    return true;
}

} // namespace

bool TakePictures(CMainFrame& frame, const QString& scene, const QString& folder)
{
    const QDir target(QDir(folder).absolutePath());
    // Removed with its contents when this function returns, so whatever is needed from it has to
    // be read before.
    const QTemporaryDir exportFolder;
    if (!target.mkpath(".") || !exportFolder.isValid())
        return Fail(
            QObject::tr("Cannot create the folder %1.").arg(exportFolder.isValid() ? folder : exportFolder.path()));

    frame.resize(kWindowSize);
    frame.show();
    // Lets the window handle its showing and resizing before the scene is opened.
    QCoreApplication::processEvents();

    CZeltoView& view = frame.GetView();
    EditSession& editor = view.GetEditor();
    const std::string path = scene.isEmpty() ? editor.GetState().StartupScene : scene.toStdString();
    const OpenResult opened = editor.GetFiles().OpenScene(path, !scene.isEmpty());
    // Comes before the check, so that start-up is finished even when the scene cannot be read.
    frame.GetPluginHost().FinishStartup();
    if (opened != OpenResult::Opened)
        return Fail(QObject::tr("Cannot read the scene %1.").arg(ToQString(path)));

    const RenderOutcome outcome = Render(view.GetRenderCommands(), exportFolder.filePath("render.pov"));
    if (!outcome.Succeeded())
        return Fail(QObject::tr("Cannot render the scene %1. %2").arg(ToQString(path), ToQString(outcome.message)));

    frame.GetStatusBar().ShowNews({}); // it names the export folder, which goes away
    QCoreApplication::processEvents();
    // The second picture is not tried when the first cannot be written.
    return Write(frame.grab().toImage(), target.filePath("window.png")) &&
           Write(QImage(ToQString(outcome.picture)), target.filePath("render.png"));
}

} // namespace zelto
