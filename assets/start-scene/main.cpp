// Writes the scene that a new user sees first: make_start_scene <file>

#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Stream.h"
#include "foundation/settings/GlobalState.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "model/file/SceneFile.h"
#include "views/projection/PaneProjection.h"
#include "views/settings/ViewRecord.h"

#include <QTemporaryDir>
#include <iostream>

using namespace zelto;

namespace {

// Both the camera object and the pane records use this name, which is how a pane refers to its
// camera.
constexpr char kCameraName[] = "Camera";

// Position, scale and rotation of an object. Only the position has to be given; the defaults leave
// the size and direction unchanged.
struct Placement {
    Vector3 at;
    Vector3 scale{1.0};
    Vector3 rotate{};
};

// Fills an empty document with a camera, two lights and five solids. Each helper adds its object
// to the document, which owns it, and hands back a reference for further settings. Build is meant
// to run once per document, as a second run would add everything again.
class StartScene {
public:
    explicit StartScene(CZeltoDoc& document) : m_document(document) {}

    /// Gives the object to be selected.
    Object& Build()
    {
        AddCamera();
        AddLights();

        // The color set here replaces the one that AddSolid has just derived from the material, so
        // the floor's own color differs from its plaster.
        AddSolid<Plane>("Floor", {.at = {}, .scale = Vector3(9)}, "Plaster",
                        {.color = {0.74, 0.76, 0.80}, .finish = Glossy(0, 0.08)}).SetOwnColor(0x7c8494);
        AddSolid<Cube>("Block", {.at = {-2.4, 0.1, 0.9}, .scale = Vector3(0.9), .rotate = {0, 0, 12}}, "Blue Lacquer",
                       {.color = {0.20, 0.50, 0.98}, .finish = Glossy(0.4, 0.08)});
        AddSolid<Cone>("Spire", {.at = {1.5, 2.3, 0}, .scale = {1, 1, 2.9}}, "Red Lacquer",
                       {.color = {0.90, 0.20, 0.18}, .finish = Glossy(0.6, 0.06)});
        AddSolid<Torus>("Ring", {.at = {2.7, -0.5, 0.3}, .scale = Vector3(1.2)}, "Jade",
                        {.color = {0.16, 0.68, 0.50}, .finish = Glossy(0.8, 0.1)});

        // Starts from the common gloss and changes what makes it a metal. Diffuse drops from 0.75
        // to 0.5 because the strong reflection of 0.65 already adds much light.
        FinishValues metal = Glossy(1.2, 0.65);
        metal.diffuse = 0.5;
        metal.brilliance = 1.6;
        metal.metallicOn = true;
        metal.metallicAmount = 0.7;
        metal.reflectionMetallic = 1;
        // The height equals the scale, 1.15, so a sphere of radius 1 just touches the floor at 0.
        // The reference stays valid as long as the document keeps the object.
        return AddSolid<Sphere>("Ball", {.at = {0, -0.9, 1.15}, .scale = Vector3(1.15)}, "Gold",
                                {.color = {1, 0.76, 0.28}, .finish = metal});
    }

private:
    static FinishValues Glossy(double highlight, double reflection)
    {
        return {.ambient = 0.1, .diffuse = 0.75, .specular = highlight, .roughness = 0.006, .reflectionOn = true,
                .reflectionMinimum = reflection, .reflectionMaximum = reflection};
    }

    template <typename Kind>
    Kind& Add(std::string_view name)
    {
        // The document takes ownership; the cast only restores the type that was made here. The
        // name is settled afterwards, and may come out changed if another object already has it.
        auto& object = static_cast<Kind&>(*m_document.AddTail(std::make_unique<Kind>(m_document)));
        m_document.GiveUniqueName(object, name);
        return object;
    }

    template <typename Kind>
    Kind& Add(std::string_view name, const Placement& placement)
    {
        Kind& object = Add<Kind>(name);
        object.SetScale(placement.scale);
        object.SetRotate(placement.rotate);
        object.SetTranslate(placement.at);
        return object;
    }

    template <typename Kind>
    Kind& AddSolid(std::string_view name, const Placement& placement, std::string_view material, const PlainLook& look)
    {
        // The object finds its material by name, so the material joins the document first and the
        // same string is used for both.
        AsTextureDoc(m_document.GetMaterials())->GetModel().AddTopItem(MakePlainMaterial(material, look));
        Kind& object = Add<Kind>(name, placement);
        object.SetTexture(material);
        // Brings the components from the range 0 to 1 to that of 0 to 255, so 0.20 becomes 51.
        object.SetOwnColor(MakeRGB(look.color.red * 255, look.color.green * 255, look.color.blue * 255));
        return object;
    }

    void AddCamera()
    {
        Camera& camera = Add<Camera>(kCameraName);
        camera.SetPosition({3, -10.5, 5.5});
        camera.SetLookAt({0.25, 0, 0.8});
        camera.SetAngle(44);
        camera.SetHideFrustum(true);
    }

    void AddLights()
    {
        auto& key = Add<AreaLight>("Key Light", {.at = {-5, -6, 10}, .scale = Vector3(1.3), .rotate = {-35, 30, 0}});
        key.SetColor({1, 0.93, 0.82, 1.2});
        key.SetSize1(9);
        key.SetSize2(9);

        auto& fill = Add<Light>("Fill Light", {.at = {8, -4, 5}});
        fill.SetColor({0.75, 0.85, 1, 0.4});
        // Leaves the shadows to the key light; a second set would cross them.
        fill.SetShadowless(true);

        // This is a copy, so the new background takes effect only when the settings are handed
        // back.
        SceneSettings settings = m_document.GetSettings();
        settings.SetBackgroundColor({0.78, 0.84, 0.95});
        m_document.SetSettings(settings);
    }

    CZeltoDoc& m_document;
};

/// The four panes, the flat ones close to the objects.
SceneExtras::Bytes DescribePanes()
{
    // Serves as a buffer in memory: the records are written one after another, and their bytes are
    // copied out at the end, before the stream goes.
    Stream stream;
    stream.OpenDefault(StreamMode::WriteBinary);
    stream.SetVersion(kSceneFileVersion);
    for (const ViewType type : {ViewType::Front, ViewType::Top, ViewType::Side, ViewType::Perspective}) {
        PaneProjection projection;
        projection.type = type;
        // A side view shows y across its width where the others show x, so y gets the same reach
        // of 7 there.
        const double depth = type == ViewType::Side ? 7 : 5;
        projection.FitWindow({-7, -depth, -2}, {7, depth, 6});

        ViewRecord pane;
        pane.type = type;
        pane.window = projection.window;
        // The defaults come first, as loading them later would overwrite the two choices that
        // follow.
        pane.settings.LoadDefaultSettings(type);
        pane.settings.useSceneLights = type == ViewType::Perspective;
        if (type != ViewType::Perspective)
            pane.settings.renderMode = RenderMode::SmoothWireframe;
        pane.cameraName = kCameraName;
        pane.Save(stream);
    }
    stream.WriteByte(0); // the object browser covers no pane
    return {stream.GetBuffer().begin(), stream.GetBuffer().end()};
}

} // namespace

// Returns 0 on success, 1 if the scene could not be saved and 2 for a wrong number of arguments.
int main(int argc, char** argv)
{
    if (argc != 2) {
        std::cerr << "Usage: make_start_scene <file>\n";
        return 2;
    }
    // The settings of whoever builds the program stay out of it, and untouched.
    const QTemporaryDir settings;
    // Has to precede GlobalState, so that settings are looked up in the empty folder. The folder
    // is declared first and therefore removed last, after everything that might use it.
    qputenv("XDG_CONFIG_HOME", settings.path().toUtf8());

    const GlobalState state;
    UserInterface user;
    FileSelector files(state, user);
    CZeltoDoc document({state, files, user, MakeSceneMaterials});

    SceneExtras extras;
    // Points into the document, which must outlive the extras until the scene is saved.
    extras.activeObject = &StartScene(document).Build();
    extras.view = DescribePanes();
    // Runs after the last object is placed and before saving, so the matrices match the final
    // positions.
    document.UpdateAllMatrices();

    Stream stream;
    stream.SetFileName(argv[1]);
    stream.SetKeepBackup(false);
    const FileStatus status = SaveScene(stream, document, extras);
    if (status != FileStatus::Ok)
        std::cerr << argv[1] << ": " << FileStatusText(status, &stream) << '\n';
    return status == FileStatus::Ok ? 0 : 1;
}
