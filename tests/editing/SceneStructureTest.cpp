#include "editing/structure/SceneStructure.h"

#include "editing/structure/DuplicateOptions.h"
#include "model/file/SceneFormat.h"
#include "support/window/EditorFixture.h"

namespace zelto::test {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

/// An object of a kind that comes from outside, and may join nothing unless its kind decides.
class Stranger : public Object {
public:
    Stranger(CZeltoDoc& document, ObjectType type) : Object(document, type) {}
    void Accept(Visitor&) override {}
    std::unique_ptr<Object> Copy() const override { return nullptr; }
    int Supports(Capability) const override { return 0; }
};

struct Structure : EditorFixture {
    /// The edit is refused with that message, and leaves no trace.
    void ExpectRefusal(const std::string& message, const std::function<bool()>& edit)
    {
        ForgetHistory();
        user.messages.clear();
        const int count = Doc().CountTopLevelObjects();
        EXPECT_FALSE(edit()) << message;
        EXPECT_THAT(user.messages, ElementsAre(HasSubstr(message)));
        EXPECT_EQ(Doc().CountTopLevelObjects(), count);
        EXPECT_FALSE(Doc().IsModified() || Stack().CanUndo());
    }
    void Freeze(Object& object)
    {
        ObjectConstraints limits;
        limits.FreezeFrom(object);
        object.SetConstraints(&limits);
    }
    Group& CreateGroupOf(int cubes)
    {
        Group& group = CreateGroup();
        structure.Duplicate(CreateCube(&group), {.copies = cubes - 1, .attach = true});
        return group;
    }
    Object& Named(const char* name) { return *Doc().FindObjectByName(name); }

    SceneStructure structure{session};
};

TEST_F(Structure, AMemberKeepsItsPlaceInTheWorldOrItsValues)
{
    Group& group = CreateGroup();
    Place(group, {4, 0, 0}, {}, Vector3(2.0));
    Object& cube = CreateCube();
    Place(cube, {6, 0, 0});

    structure.AddObjectToGroup(cube, group, false);
    EXPECT_THAT(WorldPosition(cube), IsAt(16, 0, 0));
    session.Undo();
    structure.AddObjectToGroup(cube, group);
    EXPECT_THAT(cube.GetTranslate(), IsAt(1, 0, 0));
    EXPECT_THAT(cube.GetScale(), IsAt(0.5, 0.5, 0.5));

    CreateCube(&group);
    structure.RemoveObjectFromGroup(cube);
    EXPECT_EQ(Doc().GetObjectList().front().get(), &cube);
    EXPECT_THAT(cube.GetTranslate(), IsAt(6, 0, 0));
    session.Undo();
    EXPECT_EQ(group.GetChildAt(1), &cube);
    EXPECT_THAT(cube.GetTranslate(), IsAt(1, 0, 0));
}

TEST_F(Structure, TheReferencesOfAMemberKeepTheirPlacesToo)
{
    Group& group = CreateGroup();
    Place(group, {0, 0, 3}, {0, 0, 20}, {0.5, 1, 1});
    Object& cube = CreateCube();
    Place(cube, {2, 0, 0});
    structure.Duplicate(cube, {.references = true, .translation = {true, false, {0, 4, 0}}});
    ObjectRef& copy = *Named("Cube002").AsReference();
    Camera& camera = Create<Camera>(ObjectType::Camera);
    camera.SetLookAtObject(&copy);
    camera.SetWorldTarget({2, 4, 0});
    camera.SetExcludeUndo(true);
    camera.StorePreset(1);
    const auto expectInPlace = [&] {
        EXPECT_THAT(copy.PlaceTarget(copy.GetMatrix()).Row(3), IsAt(2, 4, 0));
        for (const bool recalled : {false, true}) {
            if (recalled)
                camera.RecallPreset(1);
            Vector3 eye, target;
            camera.GetEyeAndTarget(eye, target);
            EXPECT_THAT(target, IsAt(2, 4, 0)) << (recalled ? "stored view" : "view");
        }
    };

    structure.AddObjectToGroup(cube, group);
    expectInPlace();
    structure.RemoveObjectFromGroup(cube);
    expectInPlace();
    session.Undo();
    session.Undo();
    EXPECT_FALSE(cube.GetParentGroup());
    expectInPlace();
}

TEST_F(Structure, AReferenceDoesNotGrowWhenItsOriginalLeavesAFlatGroup)
{
    Group& group = CreateGroup();
    Place(group, {}, {45, 0, 0}, {1, 1, 0.1});
    Object& cube = CreateCube();
    structure.AddObjectToGroup(cube, group, false);
    const Object& reference = CreateReference(cube);

    structure.RemoveObjectFromGroup(cube);
    Vector3 min, max;
    reference.GetExtents(min, max, true);
    EXPECT_LT((max - min).Length(), 4);
}

TEST_F(Structure, AReferenceKeepsItsAnglesWhenItsOriginalJoinsAGroupThatWasOnlyMoved)
{
    Group& group = CreateGroup();
    Place(group, {4, 0, 0});
    Object& cube = CreateCube();
    Place(cube, {}, {0, 0, 30});
    Object& reference = CreateReference(cube);
    Place(reference, {}, {0, 0, 270});

    structure.AddObjectToGroup(cube, group);
    EXPECT_THAT(reference.GetRotate(), IsAt(0, 0, 270));
}

TEST_F(Structure, AFrozenObjectStaysInPlaceAndFrozen)
{
    Group& group = CreateGroup();
    Place(group, {4, 0, 0}, {}, {2, 1, 1});
    Object& cube = CreateCube();
    Place(cube, {1, 1, 1});
    Freeze(cube);
    const ObjectConstraints before = *cube.GetConstraints();

    structure.AddObjectToGroup(cube, group);
    EXPECT_THAT(WorldPosition(cube), IsAt(1, 1, 1));
    EXPECT_EQ(cube.GetConstraints()->GetFlags(), ObjectConstraints::kFrozen);
    structure.RemoveObjectFromGroup(cube);
    EXPECT_THAT(WorldPosition(cube), IsAt(1, 1, 1));
    session.Undo();
    session.Undo();
    EXPECT_EQ(*cube.GetConstraints(), before);
    EXPECT_THAT(WorldPosition(cube), IsAt(1, 1, 1));
}

TEST_F(Structure, UndoingAnAddKeepsTheLimitsThatCameLater)
{
    Group& group = CreateGroup();
    Place(group, {4, 0, 0});
    Object& cube = CreateCube(&group);
    Freeze(cube);
    session.Undo();
    EXPECT_THAT(WorldPosition(cube), IsAt(0, 0, 0));
    ASSERT_TRUE(cube.GetConstraints());
    EXPECT_EQ(cube.GetConstraints()->GetFlags(), ObjectConstraints::kFrozen);
}

TEST_F(Structure, MovingIsNotLeaving)
{
    Group& group = CreateGroup();
    Object& cube = CreateCube();
    session.SelectObject(&cube);
    std::string heard;
    QObject listener;
    QObject::connect(&session, &EditSession::objectMoved, &listener, [&] { heard += 'm'; });
    QObject::connect(&session, &EditSession::objectLeaving, &listener, [&] { heard += 'l'; });
    QObject::connect(&session, &EditSession::objectJoined, &listener, [&] { heard += 'j'; });
    QObject::connect(&session, &EditSession::selectionChanged, &listener, [&] { heard += 's'; });
    structure.AddObjectToGroup(cube, group);
    session.Undo();
    EXPECT_EQ(heard, "mm");
}

TEST_F(Structure, WhatMayNotJoinIsRefusedInItsOwnWords)
{
    Group& outer = CreateGroup();
    Group& inner = CreateGroup(&outer);
    CSG& csg = Create<CSG>(ObjectType::CSG, &outer);
    Object& reference = CreateReference(outer);
    Object& camera = Create(ObjectType::Camera);
    Object* plugin = Doc().AddTail(std::make_unique<Stranger>(Doc(), ObjectType::PluginObject));
    const std::tuple<Object*, Group*, const char*> cases[] = {
        {plugin, &csg, "add to a CSG object"}, {plugin, &inner, "add to a Group object"},
        {&inner, &csg, "may only use finite"}, {&inner, &inner, "to itself"},
        {&outer, &inner, "own ancestors"},     {&outer, &csg, "own ancestors"},
        {&reference, &outer, "circular"},      {&reference, &inner, "circular"},
        {&camera, &outer, "cameras to Groups"}};
    for (const auto& each : cases)
        ExpectRefusal(get<2>(each), [&] { return structure.AddObjectToGroup(*get<0>(each), *get<1>(each)); });
}

TEST_F(Structure, LightsInCsgObjectsAreWarnedOfButTaken)
{
    CSG& outer = Create<CSG>(ObjectType::CSG);
    CSG& inner = Create<CSG>(ObjectType::CSG, &outer);
    Create(ObjectType::Light, &inner);
    Create(ObjectType::SpotLight, &CreateGroup());
    structure.SetOperation(outer, CsgOperation::Difference);
    EXPECT_THAT(user.messages, IsEmpty());

    Create(ObjectType::Light, &inner);
    structure.SetOperation(inner, CsgOperation::Merge);
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("parents is a CSG Difference"), HasSubstr("in a CSG Merge")));
    EXPECT_EQ(inner.GetChildCount(), 2);
    EXPECT_EQ(inner.GetOperation(), CsgOperation::Merge);
}

TEST_F(Structure, AdviceOnJoiningComesOnlyWhenItIsSwitchedOn)
{
    CSG& csg = Create<CSG>(ObjectType::CSG);
    Group& group = CreateGroup();
    const auto fill = [&] {
        Create(ObjectType::RotationalSweep, &csg);
        Create(ObjectType::Mesh, &csg);
        Create(ObjectType::Mesh, &group);
        Create(ObjectType::AreaLight, &group);
    };
    fill();
    EXPECT_THAT(user.messages, IsEmpty());
    session.GetTools().Change([](ToolSwitches& switches) { switches.showGroupingAdvice = true; });
    fill();
    EXPECT_THAT(user.messages,
                ElementsAre(HasSubstr("Sweeps in CSG"), HasSubstr("Meshes in CSG"), HasSubstr("Non-Uniform scaling")));
    EXPECT_EQ(csg.GetChildCount() + group.GetChildCount(), 8);
}

TEST_F(Structure, AnEvaluationThatCannotBeDoneSaysSo)
{
    CSG& csg = Create<CSG>(ObjectType::CSG);
    structure.SetOperation(csg, CsgOperation::Difference);
    Create(ObjectType::CSG, &csg);
    CreateCube(&csg);
    const auto evaluate = [&] {
        structure.ToggleEvaluation(csg, false);
        return csg.IsEvaluated();
    };
    ExpectRefusal("Evaluation failed", evaluate);
    structure.CycleOrder(csg);
    EXPECT_TRUE(evaluate());

    Create(ObjectType::UserObject, &csg);
    ExpectRefusal("containing User-Defined", evaluate);
}

TEST_F(Structure, AnEvaluationThatRunsOutOfMemorySaysSo)
{
    struct Exhausted : Progress {
        void Poll() override { throw std::bad_alloc(); }
    };
    struct : ScriptedUser {
        Progress& GetProgress() override { return progress; }
        Exhausted progress;
    } starved;
    EditSession editor({preferences.Get(), files, starved}, preferences, starved);
    Group& csg = *editor.CreateNewObject(ObjectType::CSG)->AsGroup();
    for (const ObjectType type : {ObjectType::Cube, ObjectType::Cone})
        SceneStructure(editor).AddObjectToGroup(*editor.CreateNewObject(type), csg);

    SceneStructure(editor).EvaluateCsgs(nullptr, false);
    EXPECT_THAT(starved.messages, ElementsAre(HasSubstr("out of memory")));
    EXPECT_THAT(starved.progress.GetEntries(), IsEmpty());
    EXPECT_FALSE(editor.IsBatching());
}

TEST_F(Structure, NothingIsMadeThatCouldNotBeSaved)
{
    Group& big = CreateGroupOf(1100);
    ExpectRefusal("References would show",
                  [&] { return structure.Duplicate(big, {.copies = 10000, .references = true}); });
    ExpectRefusal("a million", [&] { return structure.Duplicate(big, {.copies = 1000}); });
    Object& cube = CreateCube();
    ExpectRefusal("too large", [&] {
        return structure.Duplicate(cube, {.copies = 1100, .scale = {true, true, Vector3(2.0)}});
    });

    Group& shown = CreateGroup();
    structure.Duplicate(shown, {.copies = 10000, .references = true});
    ExpectRefusal("References would show", [&] { return structure.AddObjectToGroup(big, shown); });
    Object& member = CreateCube(&shown);
    ExpectRefusal("References would show",
                  [&] { return structure.Duplicate(member, {.copies = 1000, .attach = true}); });
}

TEST_F(Structure, GroupsNestAsDeepAsAFileHoldsThem)
{
    Group* deepest = nullptr;
    for (int level = 0; level < mdl::kMaxNesting; ++level)
        deepest = Doc().InsertObject(Doc().MakeObject(ObjectType::Group), deepest, 0)->AsGroup();
    Group& group = CreateGroup();
    ExpectRefusal("levels deep", [&] { return structure.AddObjectToGroup(group, *deepest); });
    EXPECT_TRUE(structure.AddObjectToGroup(CreateCube(), *deepest));
}

TEST_F(Structure, CopiesAndReferencesGoOnInStepsAndAreOneStepOfUndo)
{
    Object& cube = CreateCube();
    Place(cube, {1, 0, 0});
    DuplicateOptions options{.copies = 3, .translation = {true, false, {2, 0, 0}}};
    const auto* const first = structure.Duplicate(cube, options);
    EXPECT_EQ(first, Doc().FindObjectByName("Cube002"));
    EXPECT_THAT(WorldPosition(Named("Cube002")), IsAt(3, 0, 0));
    EXPECT_THAT(WorldPosition(Named("Cube004")), IsAt(7, 0, 0));
    session.Undo();
    EXPECT_EQ(Doc().CountTopLevelObjects(), 1);

    options.references = true;
    structure.Duplicate(cube, options);
    const ObjectRef& last = *Named("Cube004").AsReference();
    EXPECT_THAT(last.GetTranslate(), IsAt(6, 0, 0));
    EXPECT_THAT(last.PlaceTarget(last.GetMatrix()).Row(3), IsAt(7, 0, 0));
    EXPECT_FALSE(session.DeleteObject(cube));
    EXPECT_THAT(user.listed, ElementsAre("Cube002", "Cube003", "Cube004"));
    session.Undo();
    EXPECT_TRUE(session.DeleteObject(cube));
}

TEST_F(Structure, AReferenceInADeletedGroupStillHoldsItsTarget)
{
    Object& cube = CreateCube();
    Group& group = CreateGroup();
    structure.AddObjectToGroup(CreateReference(cube), group);
    session.DeleteObject(group);
    user.listed = {"not asked"};
    EXPECT_FALSE(session.DeleteObject(cube));
    EXPECT_THAT(user.listed, IsEmpty());
}

TEST(TransformationRun, OrbitsAndMultiplies)
{
    const Transformation start{Vector3(1.0), {}, {1, 0, 0}};
    const auto run = MakeTransformationRun(
        start, {.copies = 3, .scale = {true, true, {2, 1, 1}}, .orbitOn = true, .orbit = {0, 0, 90}});
    EXPECT_THAT(run.at(0).translate, IsAt(0, -1, 0));
    EXPECT_THAT(run.at(1).translate, IsAt(-1, 0, 0));
    EXPECT_THAT(run.at(2).translate, IsAt(0, 1, 0));
    EXPECT_THAT(run.at(2).scale, IsAt(8, 1, 1));
    EXPECT_THAT(MakeTransformationRun(start, {.orbitOn = true, .orbit = {90, 90, 0}}).at(0).translate, IsAt(0, 0, 1));
}

TEST_F(Structure, EveryCopiedSpotLightGetsItsCameraInTheSameRecord)
{
    Group& group = CreateGroup();
    Create(ObjectType::SpotLight, &group);
    const Group& copy = *structure.Duplicate(group, {.copies = 2})->AsGroup();
    EXPECT_EQ(Doc().GetCameraList().GetCount(), 3);
    EXPECT_EQ(static_cast<SpotLight*>(copy.GetChildAt(1))->GetTarget(), Doc().GetCameraList().GetAt(1));
    session.Undo();
    EXPECT_EQ(Doc().GetCameraList().GetCount(), 1);

    structure.Duplicate(*Doc().GetCameraList().GetAt(0), {.copies = 5});
    EXPECT_EQ(Doc().GetCameraList().GetCount(), 2);
    EXPECT_EQ(Stack().GetTop()->GetType(), UndoType::Create);
}

TEST_F(Structure, LayersColorObjectsAndTakeTheSmallestFreeIds)
{
    constexpr Color kRed = 0xff0000, kGreen = 0x00ff00;
    structure.SetLayers({{Layer::kNoId, "Gone", 0}, {Layer::kNoId, "Red", kRed}, {Layer::kNoId, "Green", kGreen}});
    Object& cube = CreateCube(&CreateGroup());
    ForgetHistory();
    structure.ToggleLayer(4);
    EXPECT_FALSE(Doc().IsModified());
    structure.SetLayersOf(cube, {0, 1, 2});
    EXPECT_TRUE(Doc().IsModified());

    structure.SetLayers({*Doc().GetLayer(1), *Doc().GetLayer(2), {Layer::kNoId, "New", 0}});
    EXPECT_EQ(Doc().GetLayers().back().GetId(), 0);
    EXPECT_THAT(cube.GetLayers(), ElementsAre(1, 2));
    EXPECT_EQ(cube.GetCachedColor(), kRed);
    structure.ToggleLayer(0);
    EXPECT_EQ(cube.GetCachedColor(), kGreen);
    structure.ToggleLayer(std::nullopt);
    EXPECT_EQ(cube.GetCachedColor(), kRed);
    EXPECT_FALSE(Stack().CanUndo());
}

TEST_F(Structure, AllLightsAreAdjustedAlike)
{
    const Light& light = Create<Light>(ObjectType::AreaLight, &CreateGroup());
    ForgetHistory();
    structure.AdjustAllLights(0);
    EXPECT_FALSE(Doc().IsModified());
    structure.AdjustAllLights(50);
    EXPECT_DOUBLE_EQ(light.GetColor().multiplier, 1.5);
    EXPECT_TRUE(Doc().IsModified());
}

TEST_F(Structure, AnObjectThatGetsItsOwnMaterialLeavesTheSceneAsItWas)
{
    Object& cube = CreateCube();
    Object& mesh = Create(ObjectType::Mesh);
    for (const std::string material : {"Gold", ""}) {
        structure.AssignMaterial(cube, material);
        structure.AssignMaterial(mesh, material);
        Doc().SetModified(false);
        structure.AssignMaterial(cube, material);
        structure.AssignMaterial(mesh, material);
        EXPECT_FALSE(Doc().IsModified()) << material;
    }
}

TEST_F(Structure, ARenamedMaterialReachesWhatWaitsInTheUndoStack)
{
    Object& cube = CreateCube();
    Object& deleted = CreateCube();
    Object& mesh = Create(ObjectType::Mesh);
    for (Object* object : {&cube, &deleted, &mesh, &mesh})
        structure.AssignMaterial(*object, "Gold");
    session.DeleteObject(deleted);
    EXPECT_EQ(structure.CountMaterialUsers("Gold").objects, 2);

    SceneSettings settings = Doc().GetSettings();
    settings.globalMedia = {.on = true, .name = "Gold", .available = {}};
    Doc().SetSettings(settings);

    structure.RenameMaterial("Gold", "Brass");
    session.Undo();
    EXPECT_EQ(Doc().GetSettings().globalMedia.name, "Brass");
    EXPECT_EQ(structure.CountMaterialUsers("Brass").objects, 3);
    EXPECT_THAT(mesh.GetMaterialNames(), ElementsAre("Brass"));
}

} // namespace
} // namespace zelto::test
