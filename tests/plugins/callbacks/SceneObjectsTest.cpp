/*
 * Drives the object functions of the scene table as a plugin would: handles, lookup, iteration,
 * grouping, transforms, constraints, info records and names. The fixture's helpers fill a record,
 * make the call and hand back its answer, and each test begins with one cube already in the scene.
 * Most tests then compare the return code with what the session, the document or a second call
 * reports. Where a call is refused, they often also check what it left untouched.
 */
#include "model/AllObjects.h"
#include "model/ObjectConstraints.h"
#include "plugins/HostCall.h"
#include "plugins/callbacks/CallbackFixture.h"

namespace zelto::test {
namespace {

struct ObjectCallbacks : CallbackFixture {
    // Collects a scope and checks the life of the iterator on the way: the end is reported again
    // when asked again, and a freed iterator is refused as a handle.
    std::vector<ZeltoObject> List(ZeltoObject scope)
    {
        std::vector<ZeltoObject> all;
        ZeltoIterator iterator = nullptr;
        EXPECT_EQ(scene.CreateIterator(scope, &iterator), ZELTO_OK);
        ZeltoObject next = nullptr;
        // The number of objects found so far serves as the index, so the calls ask for 0, 1, 2 and
        // so on without a gap.
        while (scene.IteratorNext(iterator, static_cast<int>(all.size()), &next) == ZELTO_OK)
            all.push_back(next);
        EXPECT_EQ(scene.IteratorNext(iterator, static_cast<int>(all.size()), &next), ZELTO_ERROR_END);
        EXPECT_EQ(scene.FreeIterator(iterator), ZELTO_OK);
        EXPECT_EQ(scene.IteratorNext(iterator, 0, &next), ZELTO_ERROR_HANDLE);
        return all;
    }
    // Returns just the code, which is enough to tell whether a handle still stands for an object.
    int Ask(ZeltoObject object)
    {
        auto info = Sized<ZeltoObjectInfo>(ZELTO_OBJECT_INFO_VERSION);
        return scene.GetObjectInfo(object, &info);
    }
    ZeltoObjectTransform TransformOf(ZeltoObject object)
    {
        ZeltoObjectTransform transform{};
        transform.version = ZELTO_TRANSFORM_VERSION;
        EXPECT_EQ(scene.GetObjectTransform(object, &transform), ZELTO_OK);
        return transform;
    }
    // Only the translation is filled in, the scale and the rest stay zero. Pass only flags that
    // take their value from the translation, or zeroes are sent.
    int MoveTo(ZeltoObject object, const Vector3& place, int flags = ZELTO_SET_TRANSLATION)
    {
        ZeltoObjectTransform transform{};
        CopyVector(transform.translation, place);
        return scene.SetObjectTransform(object, &transform, flags);
    }

    // Made before each test body, as the first object, which is why tests can count on the name
    // Cube001 and on one undo record.
    ZeltoObject cube = Make(ZELTO_TYPE_CUBE);
};

TEST_F(ObjectCallbacks, TheInfoRecordIsCheckedForSizeAndVersion)
{
    auto info = Sized<ZeltoObjectInfo>(ZELTO_OBJECT_INFO_VERSION);
    info.size = 259;
    EXPECT_EQ(scene.GetObjectInfo(cube, &info), ZELTO_ERROR_SIZE);
    // The type is still 0, so the refused call wrote nothing there.
    EXPECT_EQ(info.type, 0);
    info = Sized<ZeltoObjectInfo>(250);
    EXPECT_EQ(scene.GetObjectInfo(cube, &info), ZELTO_ERROR_VERSION);
    // A somewhat newer version is accepted and comes back as 104, the version the host has filled
    // in, while 250 above is refused.
    info.version = 110;
    EXPECT_EQ(scene.GetObjectInfo(cube, &info), ZELTO_OK);
    EXPECT_EQ(info.version, 104);
    EXPECT_STREQ(info.name, "Cube001");
    EXPECT_EQ(scene.GetObjectInfo(nullptr, &info), ZELTO_ERROR_NULL);
    EXPECT_EQ(scene.GetObjectInfo(cube, nullptr), ZELTO_ERROR_NULL);
}

TEST_F(ObjectCallbacks, ARecordThatTellsTooSmallASizeIsNeitherReadNorFilled)
{
    const ZeltoObject torus = Make(ZELTO_TYPE_TORUS);
    auto disc = Sized<ZeltoDiscBlock>(ZELTO_BLOCK_VERSION);
    ZeltoLayerList layers{};
    // The list claims four bytes, just enough for one int32_t.
    layers.size = sizeof(int32_t);
    auto info = Sized<ZeltoObjectInfo>(ZELTO_OBJECT_INFO_VERSION);
    // The block has the right size for a disc, but the object is a torus. The size must be
    // measured against the type of the object, or the host would go past the end of the disc
    // block.
    info.block = &disc;
    EXPECT_EQ(scene.GetObjectInfo(torus, &info), ZELTO_ERROR_SIZE);
    EXPECT_EQ(scene.SetObjectInfo(torus, &info, ZELTO_SET_BLOCK), ZELTO_ERROR_SIZE);
    // The block is taken out again so that the layer list is the only faulty part.
    info.block = nullptr, info.layers = &layers;
    EXPECT_EQ(scene.GetObjectInfo(torus, &info), ZELTO_ERROR_SIZE);
    // Both refused reads left the type at 0, so the sizes of nested records have to be checked
    // before the outer record is filled.
    EXPECT_EQ(info.type, 0);

    auto settings = Sized<ZeltoSceneSettingsRecord>(ZELTO_SCENE_SETTINGS_VERSION);
    ZeltoPhotonsBlock photons{};
    photons.size = 8, settings.photons = &photons;
    EXPECT_EQ(scene.GetSceneSettings(&settings), ZELTO_ERROR_SIZE);
    settings.photons = nullptr, settings.size = 8;
    EXPECT_EQ(scene.SetSceneSettings(&settings), ZELTO_ERROR_SIZE);
}

TEST_F(ObjectCallbacks, AHandleStandsForOneObjectWhileThatIsInTheScene)
{
    int local = 0;
    EXPECT_EQ(Ask(&local), ZELTO_ERROR_NOT_AN_OBJECT);
    // The address of the object itself is no handle either: the two are kept apart, and only
    // HandleOf or the host's answers give a handle.
    EXPECT_EQ(Ask(&Behind(cube)), ZELTO_ERROR_NOT_AN_OBJECT);

    EXPECT_EQ(scene.DeleteSceneObject(cube), ZELTO_OK);
    EXPECT_EQ(Ask(cube), ZELTO_ERROR_NOT_AN_OBJECT);
    session.Undo();
    // Undoing the deletion brings back the same handle, so a plugin may keep it across delete and
    // undo.
    EXPECT_EQ(Find("Cube001"), cube);

    std::set<ZeltoObject> seen{cube};
    for (int round = 0; round < 20; ++round) {
        session.GetFiles().NewScene();
        // Each new cube must get a handle unlike all earlier ones, even if its memory is used
        // again. Otherwise an old handle would silently mean a new object.
        EXPECT_TRUE(seen.insert(Make(ZELTO_TYPE_CUBE)).second);
    }
    // The set holds 21 handles, the first cube's and those of 20 rounds, and only the cube of the
    // last scene still answers.
    EXPECT_EQ(std::ranges::count_if(seen, [&](ZeltoObject object) { return Ask(object) == ZELTO_OK; }), 1);
}

TEST_F(ObjectCallbacks, CreatingAndFindingTellWhatIsWrong)
{
    // Starts out non-null so that the null afterwards shows that the failing call cleared it. Its
    // address also serves as the reference's target, which is no handle.
    ZeltoObject answer = cube;
    EXPECT_EQ(scene.CreateSceneObject(ZELTO_TYPE_REFERENCE, &answer, &answer), ZELTO_ERROR_NOT_AN_OBJECT);
    EXPECT_EQ(answer, nullptr);
    // These types need the second argument, so null is the error here. The types of the next loop
    // fail as a whole.
    for (const int type : {11, 24, 25, 29})
        EXPECT_EQ(scene.CreateSceneObject(type, nullptr, &answer), ZELTO_ERROR_NULL);
    for (const int type : {-1, 0, 9, 14, 30, 32})
        EXPECT_EQ(scene.CreateSceneObject(type, nullptr, &answer), ZELTO_ERROR_FAILED);
    EXPECT_EQ(scene.CreateSceneObject(ZELTO_TYPE_PLUGIN_OBJECT, "stranger", &answer), ZELTO_ERROR_FAILED);
    EXPECT_EQ(scene.FindSceneObject("", &answer), ZELTO_ERROR_EMPTY_NAME);
    EXPECT_EQ(scene.FindSceneObject("Nobody", &answer), ZELTO_ERROR_NOT_FOUND);
    // None of the refused calls left a half-made object behind.
    EXPECT_EQ(Doc().CountTopLevelObjects(), 1);
}

TEST_F(ObjectCallbacks, IteratorsListEachScope)
{
    const ZeltoObject group = Make(ZELTO_TYPE_GROUP), member = Make(ZELTO_TYPE_SPHERE);
    const ZeltoObject first = Make(ZELTO_TYPE_CAMERA), second = Make(ZELTO_TYPE_CAMERA);
    // The sphere moves into the group and so leaves the list of top-level objects checked below.
    scene.AddToGroup(group, member, 0);
    AddMaterial("Red");

    using testing::ElementsAre;
    // The group comes before the older cube, whereas the cameras have a scope of their own and
    // come in the order they were made.
    EXPECT_THAT(List(ZELTO_SCOPE_OBJECTS), ElementsAre(group, cube));
    EXPECT_THAT(List(ZELTO_SCOPE_CAMERAS), ElementsAre(first, second));
    EXPECT_THAT(List(ZELTO_SCOPE_MATERIALS), ElementsAre(Find("Red")));
    EXPECT_THAT(List(Find("Red")), testing::SizeIs(1));
    EXPECT_THAT(List(group), ElementsAre(member));
    // An object without members lists itself.
    EXPECT_THAT(List(cube), ElementsAre(cube));

    ZeltoIterator iterator = nullptr;
    ZeltoObject next = nullptr;
    EXPECT_EQ(scene.CreateIterator(&iterator, &iterator), ZELTO_ERROR_NOT_AN_OBJECT);
    scene.CreateIterator(group, &iterator);
    // The iterator outlives its group. Its handle is still good, so the error is about the missing
    // object and not about the iterator.
    scene.DeleteSceneObject(group);
    EXPECT_EQ(scene.IteratorNext(iterator, 0, &next), ZELTO_ERROR_NOT_AN_OBJECT);
}

TEST_F(ObjectCallbacks, StructureChangesAreTheUsersCommandsAndCanBeUndone)
{
    const ZeltoObject group = Make(ZELTO_TYPE_GROUP);
    // The group stands at x = 5 so that the last argument of AddToGroup makes a visible
    // difference.
    MoveTo(group, {5, 0, 0});
    ZeltoObject copy = nullptr, selected = nullptr;
    EXPECT_EQ(scene.DuplicateSceneObject(cube, &copy), ZELTO_OK);
    // With 1 the cube keeps its place in the scene, so its matrix still says x = 0. With 0 the
    // copy keeps its own transform and is carried along by the group to x = 5.
    EXPECT_EQ(scene.AddToGroup(group, cube, 1), ZELTO_OK);
    EXPECT_EQ(scene.AddToGroup(group, copy, 0), ZELTO_OK);
    EXPECT_EQ(TransformOf(cube).matrix[3][0], 0);
    EXPECT_EQ(TransformOf(copy).matrix[3][0], 5);
    EXPECT_EQ(scene.AddToGroup(cube, copy, 0), ZELTO_ERROR_NOT_AN_OBJECT);
    EXPECT_EQ(scene.AddToGroup(group, group, 0), ZELTO_ERROR_FAILED);

    EXPECT_EQ(scene.RemoveFromGroup(group, copy, 1), ZELTO_OK);
    // Taken out with 1, the copy stays where it was seen, so the group's 5 moves into its own
    // translation.
    EXPECT_EQ(TransformOf(copy).translation[0], 5);
    EXPECT_EQ(scene.RemoveFromGroup(group, copy, 1), ZELTO_ERROR_NOT_A_MEMBER);
    // The refused second removal must not have left an undo record, or this would take back that
    // one and the copy would still be outside the group.
    session.Undo();
    EXPECT_EQ(InfoOf(copy).parent, group);

    EXPECT_EQ(scene.SelectSceneObject(copy), ZELTO_OK);
    EXPECT_EQ(scene.SelectSceneObject(&selected), ZELTO_ERROR_NOT_AN_OBJECT);
    scene.GetSelectedSceneObject(&selected);
    // The refused selection has left the copy selected.
    EXPECT_EQ(selected, copy);
}

TEST_F(ObjectCallbacks, NothingComesOrGoesWhileTheHostWalksTheScene)
{
    const ZeltoObject group = Make(ZELTO_TYPE_GROUP);
    AddMaterial("Red");
    const auto mesh = Make(ZELTO_TYPE_MESH);
    const auto block = BlockOf<ZeltoMeshBlock>(mesh);
    ZeltoObjectInfo info = InfoOf(cube);
    CopyText(info.material, "Red");
    ZeltoObject answer = nullptr;
    // Comes after all the setup, because creating objects and materials is refused from here to
    // the end of the scope.
    const SceneWalk walk;
    // The cube is not in the group and any.mdl was never written. The walk must therefore be
    // noticed before membership and files are looked at, or other errors would come back.
    for (const int result : {scene.CreateSceneObject(ZELTO_TYPE_CUBE, nullptr, &answer), scene.DeleteSceneObject(cube),
                             scene.DuplicateSceneObject(cube, &answer), scene.AddToGroup(group, cube, 0),
                             scene.RemoveFromGroup(group, cube, 0), scene.SetObjectInfo(cube, &info, ZELTO_SET_BOUND),
                             scene.SetObjectInfo(cube, &info, ZELTO_SET_MATERIAL), block.AddMaterial(mesh, "Red"),
                             block.RemoveMaterial(mesh, nullptr), scene.LoadFile(ZELTO_FILE_SCENE, "any.mdl"),
                             scene.CommitMaterialNodes()})
        EXPECT_EQ(result, ZELTO_ERROR_NOT_NOW);
}

TEST_F(ObjectCallbacks, TransformsSetWhatTheFlagsNameAndLeaveNoUndoRecord)
{
    // Cleared first so that the transform alone accounts for the flag checked below.
    Doc().SetModified(false);
    ZeltoObjectTransform transform = TransformOf(cube);
    CopyVector(transform.scale, {2, 3, 4});
    CopyVector(transform.translation, {5, 6, 7});
    CopyVector(transform.localTranslation, {1, 0, 0});
    // The record also holds a translation, but the flags name only the scale, so the cube stays at
    // the origin.
    scene.SetObjectTransform(cube, &transform, ZELTO_SET_SCALE);
    EXPECT_EQ(Behind(cube).GetScale(), Vector3(2, 3, 4));
    EXPECT_EQ(Behind(cube).GetTranslate(), Vector3());
    EXPECT_TRUE(Doc().IsModified());

    scene.SetObjectTransform(cube, &transform, ZELTO_SET_LOCAL_COORDINATES);
    EXPECT_EQ(MoveTo(cube, {kNotANumber, 0, 0}), ZELTO_ERROR_RANGE);
    transform = TransformOf(cube);
    EXPECT_TRUE(transform.hasLocalCoordinates);
    // The local step is scaled before it is added: x is 5 + 2 * 1 = 7, while y and z stay 6 and 7.
    // The refused move with a NaN has changed nothing.
    EXPECT_EQ(ToVector(transform.matrix[3]), Vector3(7, 6, 7));
    // The one record is the making of the cube; the transforms added none.
    EXPECT_EQ(session.GetUndoStack().GetCount(), 1);

    EXPECT_EQ(scene.SetObjectTransform(Make(ZELTO_TYPE_REFERENCE, cube), &transform, ZELTO_SET_LOCAL_COORDINATES),
              ZELTO_ERROR_FAILED);
    // The code tells that there is no parent to limit the move, yet the move is carried out.
    EXPECT_EQ(MoveTo(cube, {1, 1, 1}, ZELTO_SET_CONSTRAINED_MOVE), ZELTO_MOVE_NO_PARENT);
    EXPECT_EQ(Behind(cube).GetTranslate(), Vector3(1, 1, 1));
}

TEST_F(ObjectCallbacks, ACameraHasALocationAndALookAtUnlessASpotLightDrivesIt)
{
    const ZeltoObject camera = Make(ZELTO_TYPE_CAMERA);
    MoveTo(camera, {1, 2, 3}, ZELTO_SET_LOCATION | ZELTO_SET_LOOK_AT);
    // Both points are sent in the translation field, and the flags say which is meant. When read,
    // the location is in the translation and the look-at in the rotation, so the location keeps
    // the 1, 2, 3 of the first call.
    MoveTo(camera, {4, 5, 6}, ZELTO_SET_LOOK_AT);
    ZeltoObjectTransform transform = TransformOf(camera);
    EXPECT_EQ(ToVector(transform.translation), Vector3(1, 2, 3));
    EXPECT_EQ(ToVector(transform.rotation), Vector3(4, 5, 6));

    // Making the spot light also adds a camera, found as the last of the list. The declarators run
    // from left to right, so the light exists before the cameras are listed.
    const ZeltoObject light = Make(ZELTO_TYPE_SPOT_LIGHT), driven = List(ZELTO_SCOPE_CAMERAS).back();
    MoveTo(light, {1, 0, 9});
    // The call reports success, but the camera stays with its light at (1, 0, 9) and looks at a
    // point 5 lower in z.
    EXPECT_EQ(MoveTo(driven, {7, 7, 7}, ZELTO_SET_LOCATION), ZELTO_OK);
    transform = TransformOf(driven);
    EXPECT_NEAR((ToVector(transform.translation) - Vector3(1, 0, 9)).Length(), 0, 0.01);
    EXPECT_NEAR((ToVector(transform.rotation) - Vector3(1, 0, 4)).Length(), 0, 0.01);
}

TEST_F(ObjectCallbacks, ConstraintsLimitLaterMoves)
{
    ZeltoObjectConstraints limits{};
    EXPECT_EQ(scene.GetObjectConstraints(cube, &limits), ZELTO_ERROR_NO_CONSTRAINTS);
    // Each axis has its own bit, and shifting by one selects y, the same axis as index 1 of the
    // limits.
    limits.flags = ZELTO_LIMIT_TRANSLATION << 1;
    limits.translation[1] = {-1, 2};
    EXPECT_EQ(scene.SetObjectConstraints(Make(ZELTO_TYPE_CAMERA), &limits), ZELTO_ERROR_CAMERA_CONSTRAINTS);
    EXPECT_EQ(scene.SetObjectConstraints(cube, &limits), ZELTO_OK);
    MoveTo(cube, {9, 9, 9});
    // Only y is limited, to the range from -1 to 2, so its 9 becomes 2 while x and z pass.
    EXPECT_EQ(Behind(cube).GetTranslate(), Vector3(9, 2, 9));

    limits = {};
    EXPECT_EQ(scene.GetObjectConstraints(cube, &limits), ZELTO_OK);
    // The limited y axis is the one whose locked bit is missing. The dampening values on other
    // axes come back as 360 and 1000, not as the zeroes that were handed in.
    EXPECT_EQ(limits.flags, 0x1ff0080 & ~(ZELTO_LOCKED_TRANSLATION << 1));
    EXPECT_EQ(std::tuple(limits.translation[1].minimum, limits.rotationDampening[0], limits.translationDampening[2]),
              std::tuple(-1, 360, 1000));
}

TEST_F(ObjectCallbacks, APluginThatAnswersEveryChangeWithTheSameChangeComesToRest)
{
    int heard = 0;
    scene.OnEvent = Entry([&](ZeltoObject object, int event) {
        // Answering stops at 100, so an endless echo would end in a failed check below instead of
        // a hang.
        if ((event == ZELTO_EVENT_TRANSFORMED || event == ZELTO_EVENT_MODIFIED) && ++heard < 100) {
            MoveTo(object, {0, 0, 1}, ZELTO_SET_TRANSLATION | ZELTO_SET_UPDATE);
            scene.UpdateSceneObject(object, ZELTO_UPDATE_WIRE | ZELTO_UPDATE_PANES);
            scene.NotifyHost(ZELTO_NOTIFY_PAGES, 0);
        }
        return 0;
    });
    MoveTo(cube, {5, 5, 5});
    Settle();
    EXPECT_EQ(Behind(cube).GetTranslate(), Vector3(0, 0, 1));
    // The first answer moves the cube from (5, 5, 5) to (0, 0, 1). Setting the same place again
    // must soon stop raising events.
    EXPECT_LT(heard, 10);
}

TEST_F(ObjectCallbacks, AttributesSurviveTheSceneFile)
{
    AddMaterial("Red");
    const ZeltoObject sphere = Make(ZELTO_TYPE_SPHERE);
    ZeltoObjectInfo info = InfoOf(sphere);
    EXPECT_EQ(info.switches, ZELTO_SWITCH_EXPORTED | ZELTO_SWITCH_PHOTONS_COLLECT | ZELTO_TEXTURE_SPACE_OBJECT);
    EXPECT_EQ(info.color, ZELTO_NO_COLOR);
    constexpr int kAllOthers = 0x1D0331 | ZELTO_TEXTURE_SPACE_WORLD;
    // The cube already has this name, so the sphere ends up as Cube002.
    CopyText(info.name, "Cube001");
    CopyText(info.material, "Red");
    CopyVector(info.textureScale, {2, 3, 4});
    info.switches = kAllOthers, info.color = 0x102030, info.visibility = 7, info.visibilityMode = 0;
    ASSERT_EQ(scene.SetObjectInfo(sphere, &info,
                                  ZELTO_SET_NAME | ZELTO_SET_MATERIAL | ZELTO_SET_BOUND | ZELTO_SET_TEXTURE_TRANSFORM |
                                      ZELTO_SET_VISIBILITY | ZELTO_SET_SWITCHES | ZELTO_SET_COLOR |
                                      ZELTO_SET_TEXTURE_SPACE),
              ZELTO_OK);
    // The call above has already given the sphere a bound, and a second one is refused.
    EXPECT_EQ(scene.SetObjectInfo(sphere, &info, ZELTO_SET_BOUND), ZELTO_ERROR_HAS_BOUND);
    EXPECT_EQ(scene.SetObjectInfo(Make(ZELTO_TYPE_PLANE), &info, ZELTO_SET_BOUND), ZELTO_ERROR_TAKES_NO_BOUND);

    // Opening replaces the scene, so everything below works with the handle from the opened one.
    const ZeltoObject opened = SaveAndOpen(sphere);
    info = InfoOf(opened);
    EXPECT_STREQ(info.name, "Cube002");
    EXPECT_STREQ(info.material, "Red");
    EXPECT_EQ(ToVector(info.textureScale), Vector3(2, 3, 4));
    EXPECT_EQ(std::tuple(info.switches, info.color, info.visibility, info.visibilityMode),
              std::tuple(kAllOthers, 0x102030u, 7, 0));
    EXPECT_EQ(InfoOf(info.bound).type, ZELTO_TYPE_BOUNDING_BOX);
    // The material hangs on a link object of its own, which has a handle and names the sphere as
    // its parent.
    info = InfoOf(HandleOf(*Behind(opened).GetTextureLink()));
    EXPECT_EQ(std::pair(info.type, info.parent), std::pair(0x100B, opened));
}

TEST_F(ObjectCallbacks, AnOlderRecordSetsThreeSwitchesEachByItsFlag)
{
    auto info = Sized<ZeltoObjectInfo>(103);
    info.switches = ZELTO_SWITCH_NO_SHADOW | ZELTO_SWITCH_HOLLOW | ZELTO_SWITCH_NO_IMAGE;
    const Object& object = Behind(cube);
    const auto state = [&] {
        return std::tuple(object.GetHollow(), object.GetNoShadow(), object.IsExported(), object.GetNoImage());
    };
    // All three bits are set in the record, but for version 103 this flag carries over only the
    // hollow switch.
    scene.SetObjectInfo(cube, &info, ZELTO_SET_SWITCHES);
    EXPECT_EQ(state(), std::tuple(true, false, true, false));
    // The other two follow their own flags: no shadow is set in the record and goes on, exported
    // is not set and goes off. The no-image bit never has an effect.
    scene.SetObjectInfo(cube, &info, ZELTO_SET_NO_SHADOW | ZELTO_SET_EXPORTED);
    EXPECT_EQ(state(), std::tuple(true, true, false, false));
}

TEST_F(ObjectCallbacks, SettingStopsAtTheFirstErrorAndKeepsWhatCameBefore)
{
    Doc().AddLayer({0, "Only", kNoColor});
    // Two ids, of which only 0 exists in the document, so the 5 causes the error.
    ZeltoLayerList layers{0, 0, 2, {0, 5}};
    ZeltoObjectInfo info = InfoOf(cube);
    CopyText(info.name, "Box");
    CopyText(info.material, "Unknown");
    info.color = 0xFF;
    EXPECT_EQ(scene.SetObjectInfo(cube, &info, ZELTO_SET_LAYERS), ZELTO_ERROR_NULL);
    EXPECT_EQ(scene.SetObjectInfo(cube, &info, ZELTO_SET_MATERIAL), ZELTO_ERROR_NO_MATERIAL);
    info.layers = &layers;
    // The name is set before the layers fail, and the colour would come after them. So the cube is
    // called Box but has no colour.
    EXPECT_EQ(scene.SetObjectInfo(cube, &info, ZELTO_SET_NAME | ZELTO_SET_LAYERS | ZELTO_SET_COLOR),
              ZELTO_ERROR_LAYER_ID);

    scene.GetObjectInfo(cube, &info);
    EXPECT_STREQ(info.name, "Box");
    EXPECT_EQ(layers.count, 1);
    EXPECT_EQ(info.color, ZELTO_NO_COLOR);
    // The renaming really took place, so the old name can be used again.
    EXPECT_TRUE(Doc().IsNameFree("Cube001"));
}

TEST_F(ObjectCallbacks, LongNamesAreCutBetweenCharactersAndComingBackRenameNothing)
{
    // 62 letters and three characters of two bytes each make 68 bytes. The record has room for 63
    // and a closing null, and a cut at 63 would split the first two-byte character, so 62 remain.
    const std::string name = std::string(62, 'a') + "äöü";
    session.RenameObject(Behind(cube), name);
    ZeltoObjectInfo info = InfoOf(cube);
    EXPECT_EQ(info.name, std::string(62, 'a'));
    // The shortened name comes back unchanged, which must not replace the longer one in the
    // document.
    scene.SetObjectInfo(cube, &info, ZELTO_SET_NAME);
    EXPECT_EQ(Behind(cube).GetName(), name);

    // Fills the whole array and leaves no closing null; the host must stop at 63 characters by
    // itself.
    std::ranges::fill(info.name, 'b');
    scene.SetObjectInfo(cube, &info, ZELTO_SET_NAME);
    EXPECT_EQ(Behind(cube).GetName(), std::string(63, 'b'));

    // The last byte opens a two-byte UTF-8 character whose second byte is missing, so it is
    // dropped.
    std::strcpy(info.name, "Caf\xC3"); // as snprintf leaves it
    scene.SetObjectInfo(cube, &info, ZELTO_SET_NAME);
    EXPECT_EQ(Behind(cube).GetName(), "Caf");
}

} // namespace
} // namespace zelto::test
