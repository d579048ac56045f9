/*
 * Exercises the settings and service functions of the scene table: scene settings with fogs and
 * layers, system values, render settings, files, plugin tables, matrices and undo. Tests write
 * through the table and look at the document or the preferences, or go the other way, and some
 * send the data through a file in between. The fog and layer functions are members of the settings
 * record that the host fills, so a record has to be fetched with Settings before they can be
 * called.
 */
#include "materials/library/LibraryFile.h"
#include "model/objects/Camera.h"
#include "plugins/callbacks/CallbackFixture.h"

#include <pthread.h>

namespace zelto::test {
namespace {

struct SettingsCallbacks : CallbackFixture {
    // The record keeps the photons pointer, so the block must live as long as the record is used.
    ZeltoSceneSettingsRecord Settings(ZeltoPhotonsBlock* photons = nullptr, int version = ZELTO_SCENE_SETTINGS_VERSION)
    {
        auto settings = Sized<ZeltoSceneSettingsRecord>(version);
        settings.photons = photons;
        EXPECT_EQ(scene.GetSceneSettings(&settings), ZELTO_OK);
        return settings;
    }
    // The value starts at -1, so a getter that wrote nothing would show. The table of cases below
    // expects 0 or 1 even beside some error codes.
    std::pair<int, intptr_t> Value(int id)
    {
        intptr_t value = -1;
        const int result = scene.GetSystemValue(id, &value);
        return {result, value};
    }
};

TEST_F(SettingsCallbacks, SettingsAndFogsSurviveTheSceneFile)
{
    ZeltoPhotonsBlock photons{};
    ZeltoSceneSettingsRecord settings = Settings(&photons);
    EXPECT_EQ(settings.radiosityFlags, ZELTO_RADIOSITY_ALWAYS_SAMPLE);
    CopyVector(settings.background, {0.25, 0.5, 1});
    settings.maxTraceLevel = 17, settings.radiosityFlags = ZELTO_RADIOSITY_NORMAL, settings.wireDensity = 40;
    settings.includes = "stones.inc", settings.comment = nullptr;
    photons.on = 1, photons.expandThresholds[1] = 50;
    settings.fogCount = 3;
    // Called for each index below fogCount. The lambda becomes a plain function pointer and cannot
    // capture, so the distance is worked out from the index. Answering -1 for index 1 drops that
    // fog, and those with distance 10 and 12 remain.
    settings.SupplyFog = [](ZeltoSceneSettingsRecord*, int index, ZeltoFogRecord* fog) {
        fog->type = ZELTO_FOG_GROUND, fog->distance = 10 + index, fog->color.transmit = 0.5;
        return index == 1 ? -1 : 0;
    };
    ASSERT_EQ(scene.SetSceneSettings(&settings), ZELTO_OK);
    EXPECT_TRUE(Doc().IsModified());
    // Without the callback the fogs already stored must stay.
    settings.SupplyFog = nullptr;
    ASSERT_EQ(scene.SetSceneSettings(&settings), ZELTO_OK);
    // The trace level is acceptable but the gamma is not. The 17 found later shows that a record
    // with one bad value is refused as a whole.
    settings.maxTraceLevel = 3, settings.assumedGamma = kNotANumber;
    EXPECT_EQ(scene.SetSceneSettings(&settings), ZELTO_ERROR_RANGE);

    SaveAndOpen();
    const SceneSettings& stored = Doc().GetSettings();
    EXPECT_EQ(stored.backgroundColor, Vector3(0.25, 0.5, 1));
    EXPECT_EQ(std::tuple(stored.maxTraceLevel, stored.wireDensity, stored.photonExpandMin), std::tuple(17u, 40, 50));
    EXPECT_TRUE(stored.radNormal && !stored.radAlwaysSample && stored.photonsOn);
    settings = Settings();
    EXPECT_STREQ(settings.includes, "stones.inc");
    // A null comment leaves the stored one alone, so the text of a new scene is still there.
    EXPECT_STREQ(settings.comment, SceneSettings::kNewComment);
    auto fog = Sized<ZeltoFogRecord>(ZELTO_FOG_VERSION);
    ASSERT_EQ(settings.GetSceneFog(1, &fog), ZELTO_OK);
    // The kept fogs move together, so index 1 is now the third one supplied, with the distance 10
    // + 2 = 12.
    EXPECT_EQ(std::tuple(settings.fogCount, fog.type, fog.distance, fog.color.transmit), std::tuple(2, 2, 12, 0.5));
    EXPECT_EQ(settings.GetSceneFog(2, &fog), ZELTO_ERROR_RANGE);
}

TEST_F(SettingsCallbacks, OlderRecordsKnowNeitherPhotonsNorDensity)
{
    ZeltoPhotonsBlock photons{};
    // A record of version 103 carries no photons, so the block stays zeroed although its pointer
    // was passed.
    Settings(&photons, 103);
    EXPECT_EQ(photons.gatherMaximum, 0);
    ZeltoSceneSettingsRecord settings = Settings(nullptr, 100);
    // Version 100 does not know this field, so the 5 is ignored and the document keeps its density
    // of 100.
    settings.wireDensity = 5;
    scene.SetSceneSettings(&settings);
    EXPECT_EQ(Doc().GetSettings().wireDensity, 100);
}

TEST_F(SettingsCallbacks, ALayerGetsTheLowestFreeIdUntilThereIsNoRoom)
{
    for (int id = 0; id < 4; ++id)
        Doc().AddLayer({id, "Old", kNoColor});
    // Leaves the ids 0, 1 and 3. The new layer takes the free id 2 but is appended, so its index
    // is 3: id and index are different things.
    Doc().RemoveLayer(2);
    const ZeltoSceneSettingsRecord settings = Settings();
    ZeltoLayerRecord layer{0, ZELTO_LAYER_VERSION, "New", 0, 1, 2, 3, ZELTO_LAYER_LOCKED, 9};
    int index = -1;
    ASSERT_EQ(settings.AddSceneLayer(&layer, &index), ZELTO_OK);
    EXPECT_EQ(index, 3);
    // The bytes 1, 2 and 3 of the record make up the colour 0x010203.
    EXPECT_EQ(Doc().GetLayers().back(), Layer(2, "New", 0x010203, Layer::kLocked));

    // The record does not carry the id of the layer at index 3, so it is refused. Index 4 lies
    // past the four layers. Reading the layer first, as below, gives the record the matching id.
    EXPECT_EQ(settings.SetSceneLayer(3, &layer), ZELTO_ERROR_LAYER_ID);
    EXPECT_EQ(settings.SetSceneLayer(4, &layer), ZELTO_ERROR_LAYER_INDEX);
    Object& cube = Create(ObjectType::Cube);
    cube.AddLayer(2);
    ASSERT_EQ(settings.GetSceneLayer(3, &layer), ZELTO_OK);
    layer.color = 0xFF8000, layer.flags = ZELTO_LAYER_VISIBLE;
    EXPECT_EQ(settings.SetSceneLayer(3, &layer), ZELTO_OK);
    // The cube is on layer 2, so a new layer colour must also reach the colour the cube has
    // cached.
    EXPECT_EQ(cube.GetCachedColor(), 0xFF8000u);

    for (int count = 4; count < ZELTO_MAX_LAYERS; ++count)
        ASSERT_EQ(settings.AddSceneLayer(&layer, &index), ZELTO_OK);
    EXPECT_EQ(settings.AddSceneLayer(&layer, &index), ZELTO_ERROR_LAYERS_FULL);
}

TEST_F(SettingsCallbacks, ALayerNameInAnotherEncodingDoesNotKeepTheSceneFromBeingSaved)
{
    auto layer = Sized<ZeltoLayerRecord>(ZELTO_LAYER_VERSION);
    // Every byte is filled, so there is no closing null and the text is not valid UTF-8. Saving
    // must still succeed.
    std::ranges::fill(layer.name, '\xC4');
    int index = -1;
    ASSERT_EQ(Settings().AddSceneLayer(&layer, &index), ZELTO_OK);
    EXPECT_TRUE(session.GetFiles().SaveScene(folder.File("a.mdl")));
}

TEST_F(SettingsCallbacks, SystemValuesAreBroughtIntoTheirRanges)
{
    struct Case {
        int id, given, setResult, getResult, stored;
    };
    // The shift binds tighter than the or, so the gesture sits in the low 16 bits and the mouse
    // mode above them.
    constexpr int kRotating = ZELTO_GESTURE_EDIT | ZELTO_MOUSE_ROTATE << 16;
    // The rows run in order on one host. Odd counts go up to the next even number, 9 to 10 and 21
    // to 22, and a 3 is raised to 8. The last row is refused with -12 and still reads the value
    // that the row before it stored.
    const Case cases[] = {
        {4, 9, 0, 0, 10},
        {4, 3, 0, 0, 8},
        {10, 21, 0, 0, 22},
        {111, 5, 0, 0, 1},
        {0x500001, 7, 0, 0, 1},
        {0x500002, 3, 0, 0, 3},
        {0x500002, 2, 0, 0, 1},
        {0x500003, 0, 0, 0, 0},
        {0x510001, 1, 0, 0, 1},
        {1, 1, -19, -19, 0},
        {3, 1, -19, 0, 9330},
        {0x510002, 1, -300, -300, 0},
        {0x510004, 0, -300, -300, 1},
        {11, 1, -200, -200, 0},
        {105, kRotating, 0, 0, kRotating},
        {105, 3, -12, 0, kRotating},
    };
    for (const auto& [id, given, setResult, getResult, stored] : cases) {
        EXPECT_EQ(scene.SetSystemValue(id, given), setResult) << id;
        EXPECT_EQ(Value(id), (std::pair<int, intptr_t>(getResult, stored))) << id;
    }
    // The value 22 was stored by the row with id 10.
    EXPECT_EQ(preferences.Get().WireframeDivs[WireDivs::Superquadric], 22);
    EXPECT_TRUE(session.GetTools().GetSwitches().showGroupingAdvice && session.GetTools().GetSwitches().showNormals);
    // The value is an address passed as a number and is turned back into a string before
    // comparing.
    EXPECT_EQ(reinterpret_cast<const char*>(Value(ZELTO_VALUE_PLUGIN_FOLDER).second), pluginFolder);
    EXPECT_EQ(static_cast<pthread_t>(Value(ZELTO_VALUE_THREAD).second), pthread_self());
    EXPECT_EQ(scene.SetSystemValue(ZELTO_VALUE_MAIN_WINDOW, 0), ZELTO_ERROR_SYSTEM_VALUE);
}

TEST_F(SettingsCallbacks, TheRenderHeightFollowsTheCamera)
{
    Behind<Camera>(Make(ZELTO_TYPE_CAMERA)).SetAspectRatio(2);
    ZeltoRenderSettings render{};
    EXPECT_EQ(scene.GetRenderSettings(2, &render), ZELTO_ERROR_RANGE);
    ASSERT_EQ(scene.GetRenderSettings(1, &render), ZELTO_OK);
    // The width of 320 divided by the camera's aspect ratio of 2 gives a height of 160.
    EXPECT_EQ(std::tuple(render.version, render.width, render.height), std::tuple(102, 320, 160));
    EXPECT_EQ(render.outputFolder, preferences.Get().PrintPathPOV);
}

using ServiceCallbacks = CallbackFixture;

TEST_F(ServiceCallbacks, FilesAreFoundAlongTheSearchPathAndMerged)
{
    // Without this path the bare file names below would not be found in the test folder.
    files.GetType(FileKind::Scene)->searchPath = folder.Path();
    Make(ZELTO_TYPE_CUBE);
    session.GetFiles().SaveScene(folder.File("cube.mdl"));
    WriteFile(folder.File("bad.mdl"), "no scene");

    // The array is input and output: success replaces the name by the full path, and a failed
    // search leaves it as it was.
    char path[ZELTO_PATH_SIZE] = "cube.mdl";
    EXPECT_EQ(scene.ResolveFile(ZELTO_FILE_SCENE, path), ZELTO_OK);
    EXPECT_EQ(path, folder.File("cube.mdl"));
    CopyText(path, "gone.mdl");
    EXPECT_EQ(scene.ResolveFile(ZELTO_FILE_SCENE, path), ZELTO_ERROR_NO_FILE);
    EXPECT_STREQ(path, "gone.mdl");
    EXPECT_EQ(scene.PromptForFile(ZELTO_FILE_SCENE, path, 0), ZELTO_ERROR_CANCELLED);

    EXPECT_EQ(scene.LoadFile(ZELTO_FILE_SCENE, "gone.mdl"), ZELTO_ERROR_NO_FILE);
    // This file exists but holds no scene, so the error differs from that of a missing file.
    EXPECT_EQ(scene.LoadFile(ZELTO_FILE_SCENE, "bad.mdl"), ZELTO_ERROR_FAILED);
    EXPECT_EQ(scene.LoadFile(ZELTO_FILE_MATERIALS, folder.File("bad.mdl").c_str()), ZELTO_ERROR_MATERIAL_FILE);
    EXPECT_EQ(scene.LoadFile(ZELTO_FILE_SCENE, "cube.mdl"), ZELTO_OK);
    // Loading adds to the open scene: the cube already there and the one from the file make two,
    // and the failed loads added nothing.
    EXPECT_EQ(Doc().CountTopLevelObjects(), 2);
}

TEST_F(ServiceCallbacks, ALibrarysMaterialsJoinTheSceneOnce)
{
    AddMaterial("Gold");
    const std::string library = folder.File("metals.ztx");
    ASSERT_TRUE(WriteTextureLibrary(library, AsTextureDoc(Doc().GetMaterials())->GetModel()));
    // Empties the scene, so the Gold found later can only have come from the library.
    session.GetFiles().NewScene();
    EXPECT_EQ(scene.LoadFile(ZELTO_FILE_MATERIALS, library.c_str()), ZELTO_OK);
    EXPECT_TRUE(Doc().IsModified());
    EXPECT_EQ(scene.LoadFile(ZELTO_FILE_MATERIALS, library.c_str()), ZELTO_OK);
    EXPECT_TRUE(Find("Gold"));
    // The second load succeeds too but adds no second Gold.
    EXPECT_EQ(AsTextureDoc(Doc().GetMaterials())->GetModel().GetRoot().GetChildren().size(), 1u);
}

TEST_F(ServiceCallbacks, PluginsFindEachOthersTables)
{
    ZeltoPluginInfo* info = nullptr;
    void* table = nullptr;
    EXPECT_EQ(scene.GetPluginInfo(0, &info), ZELTO_OK);
    // The host hands out the plugin's own record, not a copy.
    EXPECT_EQ(info, &scripted.front().info);
    EXPECT_EQ(scene.GetPluginInfo(-1, &info), ZELTO_ERROR_RANGE);
    // Only one plugin is loaded, so 1 is past the end, which has another code than a negative
    // index.
    EXPECT_EQ(scene.GetPluginInfo(1, &info), ZELTO_ERROR_PLUGIN_INDEX);
    EXPECT_EQ(scene.GetPluginTable(0, 0, &table), ZELTO_OK);
    EXPECT_EQ(table, &scene);
    EXPECT_EQ(scene.GetPluginTable(0, 1, &table), ZELTO_ERROR_INTERFACE_INDEX);
    EXPECT_EQ(scene.FindPluginTable(scene.id, &table), ZELTO_OK);
    EXPECT_EQ(table, &scene);
    EXPECT_EQ(scene.FindPluginTable("stranger", &table), ZELTO_ERROR_NO_INTERFACE);
    // The pointer still held the scene table from the call before, so the failed search must have
    // cleared it.
    EXPECT_EQ(table, nullptr);
}

TEST_F(ServiceCallbacks, AMatrixFallsIntoWhatATransformTakes)
{
    ZeltoDecomposedMatrix parts{};
    Matrix4 matrix = MatCompose({2, 3, 4}, {0, 0, 30}, {5, 6, 7});
    ASSERT_EQ(scene.DecomposeMatrix(matrix[0], &parts), ZELTO_OK);
    EXPECT_NEAR(parts.scale[1], 3, 1e-9);
    EXPECT_NEAR(parts.rotation[2], 30, 1e-9);
    EXPECT_EQ(parts.translation[2], 7);
    // The rotation is about z, so this is the only entry of the third row that is not zero.
    // Without it the matrix has no inverse.
    matrix[2][2] = 0;
    EXPECT_EQ(scene.DecomposeMatrix(matrix[0], &parts), ZELTO_ERROR_SINGULAR);
    matrix[2][2] = kNotANumber;
    EXPECT_EQ(scene.DecomposeMatrix(matrix[0], &parts), ZELTO_ERROR_RANGE);
}

TEST_F(ServiceCallbacks, SmallServices)
{
    char name[ZELTO_NAME_SIZE] = "1st Box";
    scene.MakeIdentifier(name);
    // A name may not begin with a digit, so a letter goes in front, and the space becomes an
    // underscore. The array is changed in place and must have room for the longer name.
    EXPECT_STREQ(name, "B1st_Box");

    EXPECT_EQ(scene.NotifyHost(5, 0), ZELTO_ERROR_NOTIFICATION);
    EXPECT_EQ(scene.NotifyHost(ZELTO_NOTIFY_REDRAW, 0), ZELTO_OK);
    // Checked before the next notification, since a redraw alone must not mark the scene as
    // changed.
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_EQ(scene.NotifyHost(ZELTO_NOTIFY_MODIFIED, 0), ZELTO_OK);
    EXPECT_TRUE(Doc().IsModified());

    ZeltoPluginUndoRecord record{200, {}, "Step"};
    EXPECT_EQ(scene.PushUndoRecord(&record), ZELTO_ERROR_VERSION);
    // The version is checked before the id, so the missing interface is only reported once the
    // version is right.
    record.version = ZELTO_UNDO_VERSION;
    EXPECT_EQ(scene.PushUndoRecord(&record), ZELTO_ERROR_NO_INTERFACE);
    // With the id of a loaded table the record is accepted, and Undo then finds a step to take
    // back.
    std::ranges::copy(scene.id, record.id);
    EXPECT_EQ(scene.PushUndoRecord(&record), ZELTO_OK);
    EXPECT_TRUE(session.Undo());
}

} // namespace
} // namespace zelto::test
