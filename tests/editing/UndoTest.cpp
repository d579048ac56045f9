/*
 * Makes edits through the session, takes them back and compares the scene with what it was before.
 * A deleted object lives on in its undo record, so the tests go on using references to it and
 * expect the very same object back; that holds only until the record is dropped by clearing the
 * stack or by its capacity. Most tests fix one rule with a few objects, often emptying the history
 * after the setup so that only the edit in question can leave a record. The last one plays a long
 * random run and checks the whole scene after each undo.
 */
#include "support/window/EditorFixture.h"

#include "editing/undo/StructureRecords.h"
#include "editing/undo/TransformRecords.h"
#include "materials/CTextureDoc.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/walks/WalkTree.h"

#include <fmt/format.h>

#include <map>
#include <random>

namespace zelto::test {
namespace {

using ::testing::ElementsAre;
using Undo = EditorFixture;

std::vector<std::string> NamesOf(const ObjectList& objects)
{
    std::vector<std::string> names;
    for (const auto& object : objects)
        names.push_back(object->GetName());
    return names;
}

// The creation and 51 moves make 52 records, of which the two oldest are dropped. Fifty undos
// therefore end at x = 1, and the cube itself stays.
TEST_F(Undo, KeepsTheNewestFiftyEdits)
{
    Object& cube = CreateCube();
    for (int x = 1; x <= 51; ++x)
        Place(cube, Vector3(x, 0, 0));
    EXPECT_EQ(Stack().GetMenuText(), "Undo Transform Cube001\tCtrl-Z");

    for (int i = 0; i < 50; ++i)
        ASSERT_TRUE(session.Undo());
    EXPECT_THAT(WorldPosition(cube), IsAt(1, 0, 0));
    EXPECT_EQ(Stack().GetMenuText(), "Nothing to Undo");
    EXPECT_FALSE(session.Undo());
}

TEST_F(Undo, ASmallerCapacityDropsTheOldestAndIsAtLeastOne)
{
    Object& cube = CreateCube();
    for (int x = 1; x <= 20; ++x)
        Place(cube, Vector3(x, 0, 0));
    // The new size takes effect at once on the records already there: the last five of twenty
    // moves remain, so undoing them all ends at 20 - 5 = 15.
    preferences.Change([](GlobalState& state) { state.UndoBufferSize = 5; });
    while (session.Undo()) {
    }
    EXPECT_THAT(cube.GetTranslate(), IsAt(15, 0, 0));

    Stack().SetCapacity(0);
    Place(cube, {});
    EXPECT_TRUE(Stack().CanUndo());
}

TEST_F(Undo, OnlyTransformationsThatChangeSomethingLeaveARecord)
{
    Object& cube = CreateCube();
    ForgetHistory();
    // A change of a plain value marks the document as modified but leaves no record, and neither
    // does placing the cube where it already is.
    session.Edit(&cube, Change::Value, [&] { cube.SetHollow(true); });
    EXPECT_TRUE(Doc().IsModified());
    Place(cube, {});
    EXPECT_FALSE(Stack().CanUndo());
}

TEST_F(Undo, PutsAnObjectBackThatWasFrozenOrLimitedSince)
{
    Group& group = CreateGroup();
    Object& cube = CreateCube(&group);
    // The record is made before the cube moves, because it has to hold the old position.
    const auto bend = [&](UndoContext&) {
        auto record = std::make_unique<UndoIKTransforms>(cube);
        cube.SetTranslate(5, 0, 0);
        return record;
    };
    // Both ways of recording a move, by Place and by joints, must pass the same checks.
    for (const bool byJoints : {false, true}) {
        byJoints ? session.Restructure(bend) : Place(cube, {5, 0, 0});
        // Frozen at x = 5, the cube must still go back to 0 on undo. The constraint has to survive
        // that, so the later move to 3 does nothing.
        ObjectConstraints frozen;
        frozen.FreezeFrom(cube);
        cube.SetConstraints(&frozen);
        session.Undo();
        EXPECT_EQ(WorldPosition(cube), Vector3());
        cube.SetTranslate(3, 0, 0);
        EXPECT_EQ(cube.GetTranslate(), Vector3()) << "it is still frozen";
        cube.SetConstraints(nullptr);

        byJoints ? session.Restructure(bend) : Place(cube, {5, 0, 0});
        ObjectConstraints range;
        // The old position 0 lies outside the range 4 to 6, yet undo restores it unclamped. An
        // ordinary move to 3 is then raised to 4.
        range.translation[0] = {true, 4, 6};
        cube.SetConstraints(&range);
        session.Undo();
        EXPECT_EQ(WorldPosition(cube), Vector3());
        cube.SetTranslate(3, 0, 0);
        EXPECT_EQ(cube.GetTranslate(), Vector3(4, 0, 0)) << "it is still limited";
        // The limit has to go first, or the reset to 0 would be clamped to 4 and the second pass
        // would not start at the origin.
        cube.SetConstraints(nullptr);
        cube.SetTranslate(0, 0, 0);
    }
}

TEST_F(Undo, ALiveChangeIsOneRecord)
{
    Object& cube = CreateCube();
    ForgetHistory();
    session.BeginLiveChange();
    for (int x = 1; x <= 3; ++x)
        Place(cube, Vector3(x, 0, 0));
    session.EndLiveChange();

    EXPECT_EQ(Stack().GetCount(), 1);
    session.Undo();
    EXPECT_THAT(WorldPosition(cube), IsAt(0, 0, 0));
}

TEST_F(Undo, ADeletedMemberComesBackAtItsPlaceAndIsSelected)
{
    Group& group = CreateGroup();
    // Deleting each of the three in turn covers the first, the middle and the last place in the
    // group.
    Object* members[] = {&CreateCube(&group), &CreateCube(&group), &CreateCube(&group)};
    for (Object* member : members) {
        session.SelectObject(member);
        ASSERT_TRUE(session.DeleteObject(*member));
        EXPECT_EQ(session.GetSelectedObject(), nullptr);
        // The name is free while the object waits in its record, and is taken again once it is
        // back.
        EXPECT_TRUE(Doc().IsNameFree(member->GetName()));

        session.Undo();
        EXPECT_THAT(NamesOf(group.GetChildList()), ElementsAre("Cube001", "Cube002", "Cube003"));
        EXPECT_EQ(session.GetSelectedObject(), member);
        EXPECT_FALSE(Doc().IsNameFree(member->GetName()));
    }
}

TEST_F(Undo, ADeletedTopLevelObjectComesBackAtTheHead)
{
    Object& first = CreateCube();
    CreateCube();
    session.DeleteObject(first);
    // New top-level objects go in at the head, so the first cube stood behind the second. Undo
    // doesn't look for that old place but puts it in front.
    session.Undo();
    EXPECT_THAT(NamesOf(Doc().GetObjectList()), ElementsAre("Cube001", "Cube002"));
}

TEST_F(Undo, CopesWithChangesThatLeftNoRecord)
{
    Group& group = CreateGroup();
    Object& vanishing = CreateCube(&group);
    Object& renamed = CreateCube(&group);
    Object& last = CreateCube(&group);
    ForgetHistory();
    session.DeleteObject(last);
    Place(vanishing, {1, 2, 3});
    // Going to the document directly leaves no record. The earlier move of this cube can no longer
    // be undone, so its record must vanish and leave the deletion as the only one.
    Doc().RemoveObject(vanishing);
    Doc().RenameObject(renamed, "Cube003");

    EXPECT_EQ(Stack().GetMenuText(), "Undo Delete Cube003\tCtrl-Z");
    session.Undo();
    // The deleted cube was third, but only one member is left before it. Its name Cube003 has been
    // given away meanwhile, so it comes back as Cube004.
    EXPECT_THAT(NamesOf(group.GetChildList()), ElementsAre("Cube003", "Cube004"));
    EXPECT_FALSE(Stack().CanUndo());

    Object& longest = CreateCube();
    Doc().RenameObject(longest, std::string(60, 'a') + " & 2");
    session.DeleteObject(longest);
    // The name has 64 characters and is cut to 40: the first 20, an ellipsis and the last 19. The
    // ampersand is doubled afterwards, since a menu would take a single one as the mark of a
    // shortcut key.
    EXPECT_EQ(Stack().GetMenuText(),
              "Undo Delete " + std::string(20, 'a') + "\u2026" + std::string(15, 'a') + " && 2\tCtrl-Z");
}

TEST_F(Undo, DroppingADeletedGroupLeavesTheNamesOfOthersAlone)
{
    Group& group = CreateGroup();
    session.SelectObject(&CreateCube(&group));
    session.DeleteObject(group);
    EXPECT_EQ(session.GetSelectedObject(), nullptr);
    // The new cube takes the name of the one inside the deleted group. When the record is cleared
    // and that group destroyed, the name must stay taken.
    ASSERT_EQ(CreateCube().GetName(), "Cube001");
    Stack().Clear();
    EXPECT_FALSE(Doc().IsNameFree("Cube001"));
}

TEST_F(Undo, ASpotLightTakesItsCameraAlong)
{
    const CameraList& cameras = Doc().GetCameraList();
    auto& light = Create<SpotLight>(ObjectType::SpotLight);
    ASSERT_EQ(cameras.GetCount(), 1);
    session.DeleteObject(light);
    EXPECT_EQ(cameras.GetCount(), 0);

    session.Undo();
    EXPECT_EQ(light.GetTarget(), cameras.GetAt(0));
    EXPECT_EQ(cameras.GetCount(), 1);

    EXPECT_EQ(Stack().GetMenuText(), "Undo Create SpotLight001\tCtrl-Z");
    // The creation of the light is one record that covers its camera too, so a single undo removes
    // both and frees the camera's name.
    session.Undo();
    EXPECT_EQ(cameras.GetCount() + Doc().CountTopLevelObjects(), 0);
    EXPECT_TRUE(Doc().IsNameFree("SpotCam001"));
}

TEST_F(Undo, TheRenderCameraIsThatAgainAfterItsDeletionIsUndone)
{
    Object& first = Create(ObjectType::Camera);
    Object& second = Create(ObjectType::Camera);
    session.DeleteObject(first);
    EXPECT_EQ(Doc().GetCameraList().GetActive(), &second);
    session.Undo();
    EXPECT_EQ(Doc().GetCameraList().GetActive(), &first);
}

TEST_F(Undo, ATargetCanGoOnlyAfterItsReference)
{
    Object& cube = CreateCube();
    Object& reference = CreateReference(cube);
    // Refused as long as a reference shows the cube, and the user is told which one it is.
    EXPECT_FALSE(session.DeleteObject(cube));
    EXPECT_THAT(user.listed, ElementsAre("Reference001"));

    session.DeleteObject(reference);
    EXPECT_TRUE(session.DeleteObject(cube));
    // The cube was deleted last and so returns first. The reference then finds its target in place
    // and counts as its user again.
    session.Undo();
    session.Undo();
    EXPECT_EQ(cube.GetRefCount(), 1);

    session.DeleteObject(reference);
    session.DeleteObject(cube);
    Stack().Clear();
    EXPECT_EQ(Doc().CountTopLevelObjects(), 0);
}

TEST_F(Undo, ANewBoundReplacesTheOldOneStepByStep)
{
    Object& cylinder = Create(ObjectType::Cylinder);
    Place(cylinder, {5, 0, 0}, {}, Vector3(3.0));
    ASSERT_TRUE(session.CreateBoundingBox(cylinder));
    BoundingBox* first = cylinder.GetBound();
    // The bound is measured in the cylinder's own space, so its scale is 1, 1 and 0.5 with a
    // margin of 0.02, whatever the cylinder's scale. In the world its centre lies at 3 * 0.5 =
    // 1.5.
    EXPECT_THAT(first->GetScale(), IsAt(1.02, 1.02, 0.52));
    EXPECT_THAT(WorldPosition(*first), IsAt(5, 0, 1.5));

    session.CreateBoundingBox(cylinder);
    // Replacing a bound leaves two records, the removal of the old one and the creation of the
    // new. After the first undo there is no bound at all.
    session.Undo();
    EXPECT_EQ(cylinder.GetBound(), nullptr);
    session.Undo();
    EXPECT_EQ(cylinder.GetBound(), first);
    EXPECT_FALSE(Doc().IsNameFree("Bound00001"));

    EXPECT_FALSE(session.CreateBoundingBox(Create(ObjectType::Plane)));
}

TEST_F(Undo, JoiningAGroupKeepsThePlaceInTheWorld)
{
    Group& group = CreateGroup();
    Place(group, {1, 1, 0}, {0, 0, 90}, Vector3(2.0));
    Object& cube = CreateCube();
    Place(cube, {3, 0, 0});
    session.SelectObject(&cube);

    ASSERT_TRUE(SceneStructure(session).AddObjectToGroup(cube, group));
    EXPECT_THAT(WorldPosition(cube), IsAt(3, 0, 0));
    EXPECT_EQ(session.GetSelectedObject(), &cube);
    session.Undo();
    EXPECT_EQ(cube.GetParent(), nullptr);
    // Compared exactly, unlike the world position above: undo has to put back the stored value,
    // not one computed through the group's turn and scale.
    EXPECT_EQ(cube.GetTranslate(), Vector3(3, 0, 0));

    // A group can't join its own member, as that would close a circle.
    EXPECT_FALSE(SceneStructure(session).AddObjectToGroup(group, CreateGroup(&group)));
}

TEST_F(Undo, RenamingRefusesBadNamesAndIsUndone)
{
    Object& cube = CreateCube();
    CreateCube();
    // A refused name leaves no record, so the single undo below takes back the accepted one.
    EXPECT_FALSE(session.RenameObject(cube, ""));
    EXPECT_FALSE(session.RenameObject(cube, "Cube002"));
    ASSERT_TRUE(session.RenameObject(cube, "Table"));
    EXPECT_EQ(Stack().GetMenuText(), "Unde Rename\tCtrl-Z");

    session.Undo();
    EXPECT_EQ(Doc().FindObjectByName("Cube001"), &cube);
    EXPECT_TRUE(Doc().IsNameFree("Table"));
}

TEST_F(Undo, ACameraGetsItsWholeViewBackUnlessExcluded)
{
    auto& camera = Create<Camera>(ObjectType::Camera);
    const auto changeView = [&] {
        session.Edit(&camera, Change::Transform | Change::CameraView, [&] {
            camera.SetPosition({7, 7, 7});
            camera.SetLookAt({1, 1, 1});
            camera.SetAngle(20);
            camera.SetRoll(5);
            camera.SetAspectRatio(2);
        });
    };
    const Matrix4 view = camera.GetViewMatrix();
    changeView();
    session.Undo();
    EXPECT_EQ(camera.GetViewMatrix(), view);

    ForgetHistory();
    // An excluded camera still changes, but nothing is recorded for it.
    camera.SetExcludeUndo(true);
    changeView();
    EXPECT_FALSE(Stack().CanUndo());
}

TEST_F(Undo, ACameraThatHasComeToFollowAnObjectReturnsToItsOldPoint)
{
    Object& cube = CreateCube();
    Place(cube, {4, 0, 0});
    auto& camera = Create<Camera>(ObjectType::Camera);
    session.Edit(&camera, Change::Transform, [&] { camera.SetLookAt({1, 1, 1}); });
    session.Edit(&camera, Change::CameraView, [&] { camera.SetLookAtObject(&cube); });
    // The edit that names only the camera view leaves no record, so this takes back the first one.
    // The camera must stop following the cube and look at the origin again, not at the cube's
    // place.
    session.Undo();

    Vector3 eye, target;
    camera.GetEyeAndTarget(eye, target);
    EXPECT_THAT(target, IsAt(0, 0, 0));
}

TEST_F(Undo, TheRecordOfAMaterialLinkGoesWithTheLink)
{
    Object& cube = CreateCube();
    session.AssignMaterial(cube, "Gold");
    ForgetHistory();
    Place(*cube.GetTextureLink(), {1, 0, 0});
    EXPECT_TRUE(Stack().CanUndo());
    session.AssignMaterial(cube, "");
    // The new link is a different object from the one that was moved. The old record went with the
    // old link, and assigning a material leaves none, so there is nothing to undo.
    session.AssignMaterial(cube, "Silver");
    EXPECT_FALSE(session.Undo());
}

TEST_F(Undo, ADeletedObjectKeepsTheNameOfAMaterialThatIsGone)
{
    EditSession editor({preferences.Get(), files, user, MakeSceneMaterials}, preferences, user);
    SceneMaterials& materials = *editor.GetDocument().GetMaterials();
    Group& group = *editor.CreateNewObject(ObjectType::Group)->AsGroup();
    Object& cube = *editor.CreateNewObject(ObjectType::Cube);
    SceneStructure(editor).AddObjectToGroup(cube, group);
    materials.AddSimpleMaterial("Gold");
    materials.AddSimpleMaterial("Silver");
    editor.AssignMaterial(group, "Gold");
    editor.AssignMaterial(cube, "Silver");

    editor.DeleteObject(group);
    materials.DeleteUnusedMaterials({"Gold"});
    // A deleted object doesn't keep its material in use, so this one is gone by now. Undo must
    // bring back the name all the same, for the group and for the member inside it.
    ASSERT_FALSE(materials.IsNameUsed("Silver"));
    editor.Undo();
    EXPECT_EQ(group.GetOwnTextureName(), "Gold");
    EXPECT_EQ(cube.GetOwnTextureName(), "Silver");
}

TEST_F(Undo, ADeletedObjectComesBackAsFineAsTheOthersAreNow)
{
    Object& deleted = Create(ObjectType::Sphere);
    Object& kept = Create(ObjectType::Sphere);
    session.DeleteObject(deleted);
    // The deleted sphere is outside the document when the setting changes, so undo has to bring
    // its wire up to date.
    preferences.Change([](GlobalState& state) { std::ranges::fill(state.WireframeDivs, 5); });
    session.Undo();
    EXPECT_EQ(deleted.GetCurrentWire().GetMesh().vertices.size(), kept.GetCurrentWire().GetMesh().vertices.size());
}

TEST_F(Undo, AllCopiesOfOneRunGoTogetherAndNothingElse)
{
    Group& group = CreateGroup();
    Object& cube = CreateCube(&group);
    auto record = std::make_unique<UndoCopy>(cube);
    record->AddCopy(CreateCube(&group));
    record->AddCopy(CreateCube());
    record->AddCopy(CreateReference(cube));
    // Drops the records of the creations. The copy record is still held by the test and becomes
    // the only one when pushed.
    ForgetHistory();
    Stack().Push(std::move(record));
    EXPECT_EQ(Stack().GetMenuText(), "Undo Copy Cube001\tCtrl-Z");

    session.Undo();
    EXPECT_THAT(NamesOf(Doc().GetObjectList()), ElementsAre("Group001"));
    EXPECT_THAT(NamesOf(group.GetChildList()), ElementsAre("Cube001"));
    // One undo removes the copy in the group, the one at the top level and the reference, which
    // thereby gives up its hold on the cube.
    EXPECT_EQ(cube.GetRefCount(), 0);
    EXPECT_EQ(session.GetSelectedObject(), &cube);
}

TEST_F(Undo, AnObjectTakenOutOfItsGroupReturnsToItsPlace)
{
    Group& group = CreateGroup();
    Object& first = CreateCube(&group);
    CreateCube(&group);
    Place(group, {4, 0, 0});
    session.RenameObject(first, "Nuts&Bolts");
    // Made while the cube is still a member, since its place in the group is lost once it is
    // removed.
    Stack().Push(std::make_unique<UndoRemoveFromGroup>(first));
    // The group stands at x = 4, so the cube needs that as its own position to stay where it is in
    // the world.
    Doc().AddHead(Doc().RemoveObject(first))->SetTranslate(4, 0, 0);
    EXPECT_EQ(Stack().GetMenuText(), "Undo Remove Nuts&&Bolts From Group\tCtrl-Z");

    session.Undo();
    EXPECT_THAT(NamesOf(group.GetChildList()), ElementsAre("Nuts&Bolts", "Cube002"));
    EXPECT_THAT(WorldPosition(first), IsAt(4, 0, 0));
}

/// By id, since undo may change the order of the top level.
std::map<int, Object*> AllObjectsOf(CZeltoDoc& document)
{
    std::map<int, Object*> all;
    // Bounds hang on their objects and cameras have a list of their own, so a plain walk over the
    // top level would miss both.
    for (const auto& root : document.GetObjectList())
        WalkTreeWithBounds(*root, [&](Object& object) { all[object.GetId()] = &object; });
    for (const auto& camera : document.GetCameraList())
        all[camera->GetId()] = camera.get();
    return all;
}

// Gives one line per object in the order of ids. The place in the list is written only for members
// of a group, because undo may reorder the top level. Numbers are printed so that they read back
// unchanged, which makes the comparison of texts an exact one.
std::string Describe(CZeltoDoc& document)
{
    std::string text;
    for (const auto& [id, object] : AllObjectsOf(document)) {
        Vector3 min, max;
        object->GetExtents(min, max, true);
        text += fmt::format("{} ({}), member {} of {}, shown {} times, {} {} {} to {} {} {}{}\n", object->GetName(), id,
                            object->GetParentGroup() ? document.IndexOf(*object) : 0,
                            object->GetParent() ? object->GetParent()->GetId() : 0, object->GetRefCount(), min.x, min.y,
                            min.z, max.x, max.y, max.z, document.IsNameFree(object->GetName()) ? ", name free" : "");
    }
    return text;
}

TEST_F(Undo, EveryStepOfAnyRunOfEditsIsTakenBackExactly)
{
    constexpr ObjectType kTypes[] = {ObjectType::Cube, ObjectType::Group, ObjectType::CSG, ObjectType::Camera,
                                     ObjectType::SpotLight};
    // Scenes are looked up by the number of records, which would no longer fit once old records
    // were dropped.
    Stack().SetCapacity(UndoStack::kMaxCapacity);
    std::mt19937 random(11);
    const auto pick = [&]() -> Object& {
        const auto all = AllObjectsOf(Doc());
        return *std::next(all.begin(), random() % all.size())->second;
    };
    // Parts run from 1 to 5. Halved for the scale they give 0.5 to 2.5, so no object is ever
    // flattened to zero.
    const auto anyVector = [&] { return Vector3{1.0 + random() % 5, 1.0 + random() % 5, 1.0 + random() % 5}; };

    std::map<int, std::string> scenes; // by the number of records
    for (int step = 0; step < 600; ++step) {
        // Stored before each step, replacing what an abandoned branch left under the same number.
        // An edit that makes the fourth record can thus be checked on undo against the scene kept
        // for three.
        scenes[Stack().GetCount()] = Describe(Doc());
        switch (AllObjectsOf(Doc()).empty() ? 0 : random() % 14) {
        case 0: Create(kTypes[random() % std::size(kTypes)]); break;
        case 1: session.DeleteObject(pick()); break;
        case 2:
        case 3:
            if (Group* group = pick().AsGroup())
                SceneStructure(session).AddObjectToGroup(pick(), *group);
            break;
        case 4:
            if (Object& object = pick(); object.GetType() != ObjectType::BoundingBox)
                session.GetFiles().PasteObject(session.GetFiles().CopyObject(object), pick().AsGroup());
            break;
        case 5: session.CreateNewObject(ObjectType::ObjectRef, {.target = &pick()}); break;
        case 6:
            // An object that has a bound is passed over: replacing it would leave two records in
            // one step, and no scene would be stored for the state between them.
            if (Object& object = pick(); !object.GetBound())
                session.CreateBoundingBox(object);
            break;
        // Eight possible names make clashes frequent, so refused renames are part of the run.
        case 7: session.RenameObject(pick(), fmt::format("Cube{:03}", random() % 8)); break;
        case 8:
        case 9: Place(pick(), anyVector(), anyVector() * 20, anyVector() / 2); break;
        // With no record left the undo fails, and the scene must then equal the one just stored.
        default: session.Undo(); ASSERT_EQ(Describe(Doc()), scenes[Stack().GetCount()]) << step;
        }
    }
    // Takes back what the random run left, down to the empty scene.
    while (session.Undo())
        ASSERT_EQ(Describe(Doc()), scenes[Stack().GetCount()]);
    EXPECT_EQ(Describe(Doc()), "");
}

} // namespace
} // namespace zelto::test
