/*
 * Checks the document's bookkeeping: unique names, layers, references, group membership, copies,
 * deletion, visitors and materials. The tests build small scenes, change them through the document
 * or an object, and read the state back. Several concern objects that RemoveObject has handed out:
 * the returned pointer owns the object, as an undo record would, and discarding it destroys the
 * object at once.
 */
#include "materials/CTextureDoc.h"
#include "model/spare/CountingVisitors.h"
#include "model/walks/Changes.h"
#include "model/walks/Searches.h"
#include "model/walks/WalkTree.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

#include <random>

namespace zelto::test {
namespace {

using testing::ElementsAre;

TEST(Names, CountUpUntilFree)
{
    TestScene scene;
    scene.Add<Cube>("Taken1");
    scene.Add<Cube>("Top99999");
    // With true a number is counted up even if the base is free. Leading zeros keep their width
    // (009 to 010), and 999 grows a digit. Eight digits are not counted but get a 1 appended, and
    // so does 99999. From Top99998 the next number, 99999, is taken, so counting starts again
    // after an underscore.
    const std::pair<std::string, std::string> cases[] = {
        {"Cube", "Cube1"},
        {"Cube009", "Cube010"},
        {"Cube999", "Cube1000"},
        {"Taken", "Taken2"},
        {"7", "8"},
        {"Part20240101", "Part202401011"},
        {"Top99998", "Top_00001"},
        {"X99999", "X999991"},
        {"", "DEFLT0002"},
    };
    for (const auto& [base, name] : cases)
        EXPECT_EQ(scene.doc.MakeUniqueName(base, true), name);
    // Without true a free base is returned as it is.
    EXPECT_EQ(scene.doc.MakeUniqueName("Cube"), "Cube");
    EXPECT_EQ(scene.doc.MakeUniqueName(""), "DEFLT0001");
}

TEST(Names, AreCutBetweenCharactersAndStayUnique)
{
    TestScene scene;
    std::string base = "x";
    // One byte and then two-byte characters, which therefore start at odd offsets, so a cut after
    // exactly 250 bytes would split one.
    while (base.size() < 600)
        base += "ä";
    std::set<std::string> names;
    for (int copy = 0; copy < 12; ++copy) {
        const std::string name = scene.Add<Cube>(base).GetName();
        EXPECT_LE(name.size(), 250u);
        EXPECT_EQ(FromStoredText(name), name);
        EXPECT_TRUE(names.insert(name).second);
    }
}

TEST(Names, TheFirstFreeNumberIsFoundAfterAnyHistory)
{
    TestScene scene;
    // The fixed seed gives the same sequence everywhere, so a failure can be repeated.
    std::mt19937 random(1);
    for (int step = 0; step < 600; ++step) {
        if (random() % 5 == 0 && scene.doc.CountTopLevelObjects() > 0)
            scene.doc.RemoveObject(*scene.doc.GetObjectList()[random() % scene.doc.CountTopLevelObjects()]);
        const int from = static_cast<int>(random() % 300);
        // The plain search that the document's answer must match: from 7 it tries Cube008, Cube009
        // and so on until one is free.
        int expected = from + 1;
        while (!scene.doc.IsNameFree(fmt::format("Cube{:03}", expected)))
            ++expected;
        const std::string name = scene.doc.MakeUniqueName(fmt::format("Cube{:03}", from), true);
        ASSERT_EQ(name, fmt::format("Cube{:03}", expected));
        scene.Add<Cube>(name);
    }
}

TEST(Names, LeaveAndReturnWithTheirObjects)
{
    TestScene scene;
    Group& group = scene.Add<Group>("Group");
    Cube& cube = scene.Add<Cube>("Cube", &group);
    cube.SetBound(std::make_unique<BoundingBox>(scene.doc));
    scene.doc.GiveUniqueName(*cube.GetBound(), scene.doc.MakeDefaultName(ObjectType::BoundingBox));
    EXPECT_FALSE(scene.doc.IsNameFree("Bound00001"));

    auto kept = scene.doc.RemoveObject(group);
    // Frees the names of the group, the cube and its bound while they are out of the scene, so
    // that the sphere can take Cube. On return the cube finds its name taken and becomes Cube1,
    // the one entry in the list.
    scene.doc.UnregisterAllNames(*kept);
    scene.Add<Sphere>("Cube");
    const auto renamed = scene.doc.RegisterAllNames(*scene.doc.AddHead(std::move(kept)));
    ASSERT_EQ(renamed.size(), 1u);
    EXPECT_EQ(renamed[0].oldName, "Cube");
    EXPECT_EQ(scene.doc.FindObjectByName("Cube1"), &cube);

    scene.doc.DeleteAllObjects();
    for (const char* name : {"Group", "Cube", "Cube1", "Bound00001"})
        EXPECT_TRUE(scene.doc.IsNameFree(name)) << name;
}

TEST(Display, VisibilityAddsUpOrIsInherited)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    Cube& cube = scene.Add<Cube>("Cube", &group);
    group.SetVisibility(10);
    cube.SetVisibility(5);
    EXPECT_EQ(cube.GetEffectiveVisibility(), 15);
    cube.SetVisibilityMode(VisibilityMode::Absolute);
    EXPECT_EQ(cube.GetEffectiveVisibility(), 5);
    // An absolute 0 counts as no value of its own, so the group's 10 applies.
    cube.SetVisibility(0);
    EXPECT_EQ(cube.GetEffectiveVisibility(), 10);
}

TEST(Display, ColorComesFromObjectLayerOrGroup)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    Cube& cube = scene.Add<Cube>("Cube", &group);
    const auto shown = [&] {
        // Resolved first, since the cached colour may be older than the change just made.
        scene.doc.ResolveAllColors();
        return cube.GetCachedColor();
    };
    EXPECT_EQ(shown(), scene.state.GetColor("Wireframe", "Default"));
    group.SetOwnColor(0x111111);
    EXPECT_EQ(shown(), 0x111111u);

    const int layer = scene.doc.AddLayer({Layer::kNoId, "Walls", 0x222222})->GetId();
    cube.AddLayer(layer);
    EXPECT_EQ(shown(), 0x222222u);
    // A hidden layer lends no colour, so the group's shows again. The cube is hidden along with
    // the one layer it is on.
    scene.doc.GetLayer(layer)->SetVisible(false);
    EXPECT_EQ(shown(), 0x111111u);
    EXPECT_FALSE(cube.IsShown());
    cube.SetOwnColor(0x333333);
    EXPECT_EQ(shown(), 0x333333u);
}

TEST(Layers, AreForgottenAlsoByObjectsKeptForUndo)
{
    TestScene scene;
    for (int id = 0; id < CZeltoDoc::kMaxLayers; ++id)
        ASSERT_EQ(scene.doc.AddLayer({Layer::kNoId, "Layer", 0, Layer::kLocked})->GetId(), id);
    EXPECT_EQ(scene.doc.AddLayer({Layer::kNoId, "One too many", 0}), nullptr);

    Group& group = scene.Add<Group>();
    const Cube& cube = scene.Add<Cube>("Cube", &group);
    group.AddLayer(3);
    EXPECT_TRUE(cube.IsLocked());
    const auto kept = scene.doc.RemoveObject(group);
    // The id is given out again at once. If the kept group still held 3, putting it back would
    // place it on the new layer.
    scene.doc.RemoveLayer(3);
    EXPECT_EQ(scene.doc.AddLayer({Layer::kNoId, "New", 0})->GetId(), 3);
    EXPECT_EQ(kept->GetLayerCount(), 0);
}

TEST(References, KeepTheirTargetWhileAttached)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    Cube& cube = scene.Add<Cube>("Cube", &group);
    scene.AddReference(cube, "Inside", &group);
    // The inner reference would go together with the group, so it does not stand in the way;
    // deleting the cube alone would leave it without a target.
    EXPECT_TRUE(group.CanDelete());
    EXPECT_FALSE(cube.CanDelete());

    ObjectRef& outside = scene.AddReference(cube);
    EXPECT_FALSE(group.CanDelete());
    auto kept = scene.doc.RemoveObject(outside);
    // Repeated calls count once: after two Attach calls the count is 2, one for each reference.
    // Destroying a reference that is already detached takes nothing off again.
    outside.Detach();
    outside.Detach();
    EXPECT_TRUE(group.CanDelete());
    outside.Attach();
    outside.Attach();
    EXPECT_EQ(cube.GetRefCount(), 2);
    outside.Detach();
    kept.reset();
    EXPECT_EQ(cube.GetRefCount(), 1);
}

TEST(References, NeverCloseACircle)
{
    TestScene scene;
    Group& outer = scene.Add<Group>();
    Group& inner = scene.Add<Group>("Inner", &outer);
    Group& holder = scene.Add<Group>();
    ObjectRef& direct = scene.AddReference(outer, "Direct", &holder);
    ObjectRef& indirect = scene.AddReference(holder);

    // inner lies in outer, so nothing that contains or shows outer may join it. holder shows outer
    // through direct, and indirect does through holder; inner would contain itself.
    for (Object* object : std::initializer_list<Object*>{&outer, &inner, &holder, &direct, &indirect})
        EXPECT_NE(scene.doc.CanJoin(*object, inner), JoinAnswer::Yes) << object->GetName();
    EXPECT_EQ(scene.doc.CanJoin(scene.AddReference(inner), outer), JoinAnswer::Yes);
    // Found through direct, which shows outer, which contains inner.
    EXPECT_EQ(holder.CountReferencesTo(inner), 1);
    EXPECT_FALSE(direct.SetTarget(&indirect));
    EXPECT_FALSE(direct.SetTarget(&direct));
    EXPECT_EQ(direct.GetTarget(), &outer);
}

TEST(Objects, HaveShortNamesForTheirKinds)
{
    TestScene scene;
    EXPECT_EQ(scene.doc.MakeObject(ObjectType::Cylinder)->GetShortTypeName(), "Cylndr");
    EXPECT_EQ(scene.doc.MakeObject(ObjectType::Mesh)->GetShortTypeName(), "TMesh");
    CSG& csg = scene.Add<CSG>();
    csg.SetOperation(CsgOperation::Difference);
    EXPECT_EQ(csg.GetShortTypeName(), "Diffrnc");
}

TEST(Objects, TellEveryKindUnderWhichTheyUseAFile)
{
    TestScene scene;
    scene.Add<TrueType>().SetFontFile("one");
    scene.Add<HeightField>().SetImageFile("one");
    ResourceTable files;
    scene.doc.CollectResources(files);
    // One file under two kinds makes two entries, so the kind is part of what the table compares.
    EXPECT_EQ(files, (ResourceTable{{"one", FileKind::TrueTypeFont}, {"one", FileKind::HeightField}}));
}

TEST(Groups, TakeOnlyWhatFits)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    CSG& csg = scene.Add<CSG>();
    const std::tuple<ObjectType, bool, bool> cases[] = {
        {ObjectType::Cube, true, true},     {ObjectType::Light, true, true},       {ObjectType::CSG, true, true},
        {ObjectType::Group, true, false},   {ObjectType::SpotLight, true, false},  {ObjectType::Disc, true, false},
        {ObjectType::Camera, false, false}, {ObjectType::TriangleMesh, true, true}};
    for (const auto& [type, intoGroup, intoCsg] : cases) {
        const auto object = scene.doc.MakeObject(type);
        EXPECT_EQ(scene.doc.CanJoin(*object, group) == JoinAnswer::Yes, intoGroup) << object->GetTypeName();
        EXPECT_EQ(scene.doc.CanJoin(*object, csg) == JoinAnswer::Yes, intoCsg) << object->GetTypeName();
    }
    EXPECT_EQ(scene.doc.CanJoin(BoundingBox(scene.doc), group), JoinAnswer::NoMember);

    auto self = scene.doc.RemoveObject(group);
    // AddObject refuses a group as its own member and leaves self filled. std::move is a mere
    // cast, so the caller still owns the group.
    EXPECT_EQ(group.AddObject(std::move(self)), nullptr);
    EXPECT_NE(self, nullptr);
}

TEST(Groups, AChangeOfMembersDropsTheMeshesThatHideIt)
{
    TestScene scene;
    CSG& outer = scene.Add<CSG>();
    Group& plain = scene.Add<Group>("Plain", &outer);
    CSG& nested = scene.Add<CSG>("Nested", &outer);
    // A single vertex is enough to make a group count as evaluated.
    for (Group* group : std::initializer_list<Group*>{&outer, &plain, &nested})
        group->GetCurrentWire().EditMesh().vertices.emplace_back();

    // The new cube changes what plain and outer show, but nothing in their sibling and child
    // nested.
    scene.Add<Cube>("Cube", &plain);
    EXPECT_FALSE(outer.IsEvaluated());
    EXPECT_FALSE(plain.IsEvaluated());
    EXPECT_TRUE(nested.IsEvaluated());
    CsgEvaluateVisitor unevaluate;
    scene.doc.AcceptObjects(unevaluate);
    EXPECT_TRUE(unevaluate.HasChanged());
    EXPECT_FALSE(nested.IsEvaluated());
}

TEST(Groups, AChangeOfMembersDropsTheMeshesThatShowItThroughReferences)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    CSG& csg = scene.Add<CSG>();
    scene.Add<Cube>("Cube", &group);
    // The chain is Inner, a reference, a second reference at the top level, then the group. A
    // change in the group has to be followed back through both references, also to the copy, which
    // stands outside the scene.
    scene.AddReference(scene.AddReference(group), "Reference", &scene.Add<CSG>("Inner", &csg));
    csg.Evaluate();
    const auto copy = csg.Copy();
    EXPECT_TRUE(csg.IsEvaluated() && copy->AsGroup()->IsEvaluated());
    scene.Add<Cube>("Second", &group);
    EXPECT_FALSE(csg.IsEvaluated() || copy->AsGroup()->IsEvaluated());
}

TEST(Groups, ACopyOwnsAllItsParts)
{
    TestScene scene;
    Sphere& target = scene.Add<Sphere>();
    Group& group = scene.Add<Group>("Group");
    scene.AddReference(target, "Reference", &group);
    Cone& cone = scene.Add<Cone>("Cone", &group);
    cone.SetUpperRadius(0.5);
    cone.SetTexture("Gold");
    cone.SetCoordinates(std::make_unique<Coordinates>(cone));
    cone.SetBound(std::make_unique<BoundingBox>(scene.doc));

    const auto copy = group.Copy();
    // One count for the original reference and one for the copied one.
    EXPECT_EQ(target.GetRefCount(), 2);
    // The returned pointer is dropped, so the original dies here; a part of the copy that still
    // pointed into it would now dangle.
    scene.doc.RemoveObject(group);
    EXPECT_TRUE(scene.doc.IsNameFree("Group"));
    // Children are counted from 1: the reference is 1 and the cone 2.
    auto& copied = dynamic_cast<Cone&>(*copy->AsGroup()->GetChildAt(2));
    EXPECT_EQ(copied.GetUpperRadius(), 0.5);
    EXPECT_EQ(scene.doc.FindObject(copied.GetId()), &copied);
    EXPECT_EQ(copied.GetParent(), copy.get());
    EXPECT_EQ(&copied.GetCurrentWire().GetOwner(), &copied);
    EXPECT_EQ(copied.GetTextureLink()->GetParent(), &copied);
    EXPECT_EQ(copied.GetCoordinates()->GetParent(), &copied);
    EXPECT_EQ(copied.GetBound()->GetParent(), &copied);
}

TEST(Links, SurviveDeletionInAnyOrder)
{
    for (unsigned seed = 0; seed < 30; ++seed) {
        TestScene scene;
        std::mt19937 random(seed);
        Group& group = scene.Add<Group>();
        SpotLight& spot = scene.Add<SpotLight>("Spot", &group);
        Cube& cube = scene.Add<Cube>("Cube", &group);
        scene.doc.CreateSpotCamera(spot);
        scene.AddReference(scene.AddReference(group));
        scene.AddReference(cube, "Inside", &group);
        scene.Add<Camera>().SetLookAtObject(&cube);

        ObjectList kept; // as by undo records
        // Covers the ids handed out so far, so objects inside groups come up as well; ids without
        // an object are skipped.
        std::vector<int> ids(scene.doc.GetNextId());
        std::iota(ids.begin(), ids.end(), 0);
        std::ranges::shuffle(ids, random);
        for (int id : ids) {
            if (Object* object = scene.doc.FindObject(id))
                kept.push_back(scene.doc.RemoveObject(*object));
            if (!kept.empty() && random() % 2)
                kept.erase(kept.begin() + random() % kept.size());
            scene.Update();
            for (const auto& object : kept) {
                const ObjectRef* reference = object->AsReference();
                // A kept reference has either lost its target, or the target is still alive and
                // can be found.
                if (reference && reference->GetTarget()) {
                    ASSERT_EQ(scene.doc.FindObject(reference->GetTarget()->GetId()), reference->GetTarget());
                }
            }
        }
        EXPECT_EQ(scene.doc.CountTopLevelObjects() + scene.doc.GetCameraList().GetCount(), 0);
    }
}

TEST(Visitors, MayDeleteWhatTheyAreGiven)
{
    struct Eraser : Visitor {
        void VisitObject(Object& object) override
        {
            // The name is read first, since the object is gone once RemoveObject returns.
            erased.push_back(object.GetName());
            object.GetDocument().RemoveObject(object);
        }
        void VisitGroup(Group& group) override
        {
            // Children come before the group, or deleting it would take them along unvisited. The
            // walk has to go on after its current object has been deleted.
            group.AcceptChildren(*this);
            VisitObject(group);
        }
        std::vector<std::string> erased;
    } eraser;

    TestScene scene;
    CSG& csg = scene.Add<CSG>("CSG", &scene.Add<Group>("Group"));
    scene.Add<Cube>("A", &csg);
    scene.Add<SpotLight>("B", &csg);
    scene.Add<Cube>("C");
    scene.doc.AcceptObjects(eraser);
    EXPECT_THAT(eraser.erased, ElementsAre("A", "B", "CSG", "Group", "C"));
    EXPECT_EQ(scene.doc.CountTopLevelObjects(), 0);
}

TEST(Visitors, FindNeighboursReferencesAndCounts)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    Light& light = scene.Add<Light>("Light", &group);
    scene.AddReference(light, "Inside", &group);
    ObjectRef& last = scene.AddReference(light);

    using enum NeighbourObjectVisitor::Direction;
    // The walk goes group, light, inner reference, last reference. It does not wrap at the ends,
    // and null stands outside them: Previous from it gives the last object, Next the first.
    const std::tuple<Object*, NeighbourObjectVisitor::Direction, Object*> steps[] = {
        {&group, Next, &light},      {&last, Next, nullptr},     {&light, Previous, &group},
        {&group, Previous, nullptr}, {nullptr, Previous, &last}, {nullptr, Next, &group}};
    for (const auto& [from, direction, expected] : steps) {
        NeighbourObjectVisitor visitor(from, direction);
        scene.doc.AcceptObjects(visitor);
        EXPECT_EQ(visitor.GetResult(), expected);
    }

    ReferenceFinderVisitor finder(group, true);
    scene.doc.AcceptObjects(finder);
    // The inner reference is left out because it lies in the group itself.
    EXPECT_THAT(finder.GetReferences(), ElementsAre(&last));
    SceneStatisticsVisitor statistics;
    group.Accept(statistics);
    EXPECT_EQ(std::tuple(statistics.GetGroupCount(), statistics.GetLightCount(), statistics.GetPrimitiveCount()),
              std::tuple(1, 1, 1));
    // The light itself, and once more through each of the two references.
    EXPECT_EQ(scene.doc.CountSceneLights(), 3);
    EXPECT_EQ(scene.doc.CountScenePrimitives(), 3);

    LightScaleVisitor dim(0.5);
    scene.doc.AcceptObjects(dim);
    // Scaled once: going through the two references as well would have given 0.125.
    EXPECT_EQ(light.GetColor().multiplier, 0.5);
}

TEST(Materials, AreInheritedMissedAndCleanedUp)
{
    TestScene scene(MakeSceneMaterials);
    for (const char* name : {"Used", "Unused"})
        scene.doc.GetMaterials()->AddSimpleMaterial(name);
    Group& group = scene.Add<Group>();
    Cube& cube = scene.Add<Cube>("Cube", &group);
    // Neither a light nor a reference to one needs a material, so the cube is the first object
    // found without.
    scene.AddReference(scene.Add<Light>());
    scene.AddReference(group);
    EXPECT_EQ(scene.doc.FindMissingMaterial(), &cube);
    group.SetTexture("Old");
    // A name set on the group is enough, even though no material called Old was added.
    EXPECT_EQ(scene.doc.FindMissingMaterial(), nullptr);

    TextureRenameVisitor rename("Old", "Used");
    scene.doc.AcceptObjects(rename);
    EXPECT_EQ(cube.GetTextureName(), "Used");
    scene.doc.DeleteUnusedMaterials();
    EXPECT_THAT(AsTextureDoc(scene.doc.GetMaterials())->GetMaterialNames(), ElementsAre("Used"));
}

} // namespace
} // namespace zelto::test
