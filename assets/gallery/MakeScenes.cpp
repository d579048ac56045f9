// make_scenes <folder of pictures>
// Writes the scenes that come with the program into the current folder, where make_maps has left its images.

#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Stream.h"
#include "foundation/settings/GlobalState.h"
#include "gallery/Scenes.h"
#include "gallery/Stage.h"
#include "imaging/CPixelBitmap.h"
#include "materials/CTextureDoc.h"
#include "model/file/SceneFile.h"
#include "views/overlay/Pictures.h"
#include "views/projection/PaneProjection.h"
#include "views/settings/ViewRecord.h"

#include <QImage>
#include <QTemporaryDir>

#include <fmt/format.h>

using namespace zelto;
using namespace zelto::gallery;

namespace {

/// As large as the Open dialog shows it.
constexpr QSize kThumbnailSize(200, 150);

// The scene is written under file in the current folder, while picture is sought in the folder
// given on the command line.
struct ShippedScene {
    const char* file;
    const char* picture; ///< Its render, which becomes the thumbnail.
    void (*build)(Stage&);
};

// A new scene needs a row here and its builder declared in Scenes.h. Its picture may follow later.
constexpr ShippedScene kScenes[] = {
    {"ZeltoStart.mdl", "gallery-start.jpg", BuildStartScene},
    {"StillLife.mdl", "gallery-still-life.jpg", BuildStillLife},
    {"Chess.mdl", "gallery-chess.jpg", BuildChess},
    {"Landscape.mdl", "gallery-landscape.jpg", BuildLandscape},
    {"Lamp.mdl", "gallery-lamp.jpg", BuildLamp},
    {"Title.mdl", "gallery-title.jpg", BuildTitle},
};

// Collects in memory what the callback writes and returns a copy of the bytes, since the stream
// ends with the function. The version is set before the callback runs, so that the section is
// written in the same format as the scene file.
SceneExtras::Bytes WriteSection(const std::function<void(Stream&)>& write)
{
    Stream stream;
    stream.OpenDefault(StreamMode::WriteBinary);
    stream.SetVersion(kSceneFileVersion);
    write(stream);
    return {stream.GetBuffer().begin(), stream.GetBuffer().end()};
}

// The order of the panes and the closing byte are part of what is stored, so neither can be
// changed here alone.
void WritePanes(Stream& stream, const Stage& stage, const Camera& camera)
{
    for (const ViewType type : {ViewType::Front, ViewType::Top, ViewType::Side, ViewType::Perspective}) {
        PaneProjection projection{.type = type, .width = 400, .height = 240}; // as flat as in a wide window
        projection.FitWindow(stage.shownLow, stage.shownHigh);

        ViewRecord pane;
        pane.type = type;
        pane.window = projection.window;
        pane.settings.LoadDefaultSettings(type);
        // Only the perspective pane is lit by the scene's own lights; the three flat ones show
        // wires.
        pane.settings.useSceneLights = type == ViewType::Perspective;
        if (type != ViewType::Perspective)
            pane.settings.renderMode = RenderMode::SmoothWireframe;
        pane.cameraName = camera.GetName();
        pane.Save(stream);
    }
    stream.WriteByte(0); // the object browser covers no pane
}

/// Writes nothing while a new scene has no picture yet.
void WriteThumbnail(Stream& stream, const std::string& path)
{
    const QImage picture(QString::fromStdString(path));
    if (!picture.isNull())
        CreateThumbnail(picture, kThumbnailSize, 0)->SaveStored(stream);
}

void WriteScene(const ShippedScene& scene, const SceneContext& context, const std::string& pictures)
{
    CZeltoDoc document(context);
    Stage stage(document);
    scene.build(stage);
    // The builder fills stage.settings as it goes, so they can be handed over only after it has
    // returned.
    document.SetSettings(stage.settings);
    document.UpdateAllMatrices();

    SceneExtras extras;
    extras.activeObject = stage.selected;
    // Reads the active camera, which therefore has to exist once the builder is done.
    extras.view = WriteSection([&](Stream& out) { WritePanes(out, stage, *document.GetCameraList().GetActive()); });
    extras.preview = WriteSection([&](Stream& out) { WriteThumbnail(out, pictures + "/" + scene.picture); });

    Stream stream;
    stream.SetFileName(scene.file);
    stream.SetKeepBackup(false);
    // The exception names the scene and ends the run: main prints it and returns 1. Scenes saved
    // before it stay on disk.
    if (const FileStatus status = SaveScene(stream, document, extras); status != FileStatus::Ok)
        throw std::runtime_error(fmt::format("{}: {}", scene.file, FileStatusText(status, &stream)));
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 2) {
        fmt::print(stderr, "Usage: make_scenes <folder of pictures>\n");
        return 2;
    }
    // The settings of whoever builds the program stay out of it, and untouched.
    const QTemporaryDir settings;
    // Has to happen before GlobalState and the others are made, so that they look for settings in
    // the empty temporary folder. That folder is deleted when main returns.
    qputenv("XDG_CONFIG_HOME", settings.path().toUtf8());

    const GlobalState state;
    UserInterface user;
    FileSelector files(state, user);
    try {
        for (const ShippedScene& scene : kScenes)
            WriteScene(scene, {state, files, user, MakeSceneMaterials}, argv[1]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
    return 0;
}
