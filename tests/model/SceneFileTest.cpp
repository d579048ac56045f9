/*
 * Writes scenes to memory or disk, reads them back, and compares bytes, objects and the load
 * report. Bytes, Block, Entry and the helpers on top of them put files together field by field, so
 * the reader is tested without the writer, and the writer against a layout spelt out here. Loaded
 * reads such bytes into a fresh document and keeps the status and the report beside it.
 * AddEveryKind fills a scene for the tests of whole files, damage and merging, which look its
 * objects up by name.
 */
#include "SceneBytes.h"
#include "foundation/files/Paths.h"
#include "foundation/files/PlainFile.h"
#include "materials/CTextureDoc.h"
#include "model/ObjectConstraints.h"
#include "model/walks/WalkTree.h"
#include "support/DamagedCopies.h"
#include "support/FullDisk.h"
#include "support/TestImages.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

#include <filesystem>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

/// Little-endian bytes, put together without the writer.
struct Bytes {
    // Adds the values from left to right. Their types set the width of the fields: '\1' takes one
    // byte, int16_t{1} two, 1 four and 1.0 eight, so changing the type of a literal changes the
    // layout.
    template <class... Values>
    explicit Bytes(const Values&... values)
    {
        (Add(values), ...);
    }
    template <class Number>
    void Add(const Number& number)
    {
        // Copies the number as it lies in memory, so this is for plain numbers only, not for
        // strings or pointers.
        text.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    template <size_t N>
    void Add(const char (&letters)[N])
    {
        // Leaves out the closing zero but keeps zeros within, so "\0\0\0" adds three bytes.
        text.append(letters, N - 1);
    }
    void Add(const Bytes& other) { text += other.text; }

    std::string text;
};

Bytes Block(const Bytes& body)
{
    // The length doesn't count its own four bytes: a body of two bytes gives a block of six.
    return Bytes(static_cast<int32_t>(body.text.size()), body);
}

/// An entry with a name of one letter, moved to x = id.
Bytes Entry(ObjectType type, int32_t id, char name, const Bytes& classPart = Bytes())
{
    // The '\1' before the name is its length. The id also serves as the x position, so a test can
    // tell by its place which entry an object came from.
    const Bytes base(id, '\1', name, 1.0, 1.0, 1.0, 0.0, 0.0, 0.0, double(id), 0.0, 0.0, kNoColor, int16_t{0}, '\1',
                     int16_t{0}, '\0');
    // The type lies within the counted block, so a reader can pass over an entry whose type it
    // doesn't know.
    return Block(Bytes(static_cast<char>(type), base, 0x20002, 1.0, "\0\0\0", classPart));
}

template <class... Entries>
Bytes GroupEntry(int32_t id, char name, const Entries&... children)
{
    return Entry(ObjectType::Group, id, name, Bytes('\0', int32_t{sizeof...(children)}, children...));
}

Bytes Reference(int32_t id, char name, int32_t target)
{
    // The last byte is the flag that GetNoInherit returns.
    return Entry(ObjectType::ObjectRef, id, name, Bytes(target, '\1'));
}

// Takes the count apart from the entries, for files whose entries are put together in a loop; the
// caller has to keep the two in step.
std::string FileWith(int32_t count, const Bytes& entries)
{
    const Bytes info(int16_t{1}, 1, 0, 2, 1, int16_t{100}, 0, 1000, 0, 1000);
    return "MDLY" + std::to_string(kSceneFileVersion) +
           Bytes("INFO", Block(info), "CAMS", Block(Bytes(int16_t{0})), "OBJS", Block(Bytes(count, entries)), "LAYR",
                 Block(Bytes(int16_t{0})), "END ", 0)
               .text;
}

template <class... Entries>
std::string FileOf(const Entries&... entries)
{
    return FileWith(sizeof...(entries), Bytes(entries...));
}

struct Loaded {
    // The report holds pointers to objects of this document, so they are good only as long as the
    // Loaded is.
    Loaded(const TestScene& scene, const std::string& bytes) : doc(scene.context)
    {
        Stream stream;
        stream.OpenMemory(StreamMode::ReadBinary, bytes);
        status = LoadScene(stream, doc, report);
    }

    template <class Kind = Object>
    Kind& Get(std::string_view name)
    {
        // Cameras are kept in a list of their own. A missing name or a wrong kind throws, which
        // fails the test at once instead of leaving a null pointer to work with.
        Object* object = doc.FindObjectByName(name);
        if (!object && !(object = doc.GetCameraList().Find(name)))
            throw std::runtime_error("no object " + std::string(name));
        return dynamic_cast<Kind&>(*object);
    }

    CZeltoDoc doc;
    LoadReport report;
    FileStatus status;
};

void AddEveryKind(TestScene& scene)
{
    // Stands before its target in the file, so the reader can't resolve it until the rest is read.
    // "Backwards" is the opposite case.
    ObjectRef& forwards = scene.Add<ObjectRef>("Forwards");
    Group& group = scene.Add<Group>("Grüppchen Ω");
    group.SetCollapsed(true);
    group.SetCoordinates(std::make_unique<Coordinates>(group));
    group.GetCoordinates()->SetRotate(1, 2, 3);
    // Looks like an "ä" whose two UTF-8 bytes were taken for two letters. It is a valid name all
    // the same and has to come back unchanged.
    CSG& csg = scene.Add<CSG>("Ã¤", &group);
    csg.SetOperation(CsgOperation::Difference);
    forwards.SetTarget(&csg);
    scene.AddReference(group, "Backwards").SetNoInherit(true);

    Cube& cube = scene.Add<Cube>("Cube", &csg);
    cube.SetTranslate(1, 2, 3);
    cube.SetTexture("Gold");
    cube.GetTextureLink()->SetScale(2, 2, 2);
    cube.SetBound(std::make_unique<BoundingBox>(scene.doc));
    scene.doc.GiveUniqueName(*cube.GetBound(), "Bound");
    cube.AddLayer(scene.doc.AddLayer({Layer::kNoId, "Wände", 0x123456, Layer::kLocked})->GetId());
    ObjectConstraints constraints;
    constraints.rotation[2] = {true, -5, 5};
    constraints.translationJoints[1] = {true, 7};
    cube.SetConstraints(&constraints);

    scene.Add<Sphere>("Sphere", &csg).SetUVMapping(true);
    scene.Add<Cylinder>().SetOpen(true);
    scene.Add<Cone>("Cone").SetUpperRadius(0.25);
    scene.Add<Torus>().SetSturm(true);
    scene.Add<Plane>().SetVisibility(7);
    scene.Add<Disc>().SetInnerRadius(0.5);
    scene.Add<SuperQuad>().SetEastWest(0.3);
    scene.Add<HeightField>().SetWaterLevel(0.25);
    Blob& blob = scene.Add<Blob>();
    blob.AddSphere(1, {1, 2, 3}, 4);
    blob.AddCylinder(-1, {}, {0, 0, 1}, 2);
    scene.Add<Light>().SetColor({0.1, 0.2, 0.3, 4});
    scene.Add<AreaLight>().SetCircular(true);
    scene.doc.CreateSpotCamera(scene.Add<SpotLight>("Spot"));
    scene.Update();

    Camera& camera = scene.AddCamera({4, 5, 6}, {}, "Camera");
    camera.SetLookAtObject(&cube);
    camera.StorePreset(3).name = "Tür";
    scene.doc.GetCameraList().SetActive(&camera);
    // Scenes made without materials can be filled too; the cube then names a texture that isn't
    // there.
    if (scene.doc.GetMaterials())
        scene.doc.GetMaterials()->AddSimpleMaterial("Gold");
}

TEST(SceneFile, HasTheDocumentedLayout)
{
    TestScene scene;
    scene.Add<Cone>("C").SetTranslate(1, 0, 0);
    // The cone stands at x = 1 because Entry puts an object with id 1 there.
    EXPECT_EQ(Saved(*scene.doc.GetObjectList()[0]), FileOf(Entry(ObjectType::Cone, 1, 'C', Bytes(1.0, 0.0, '\0'))));

    ObjectConstraints constraints;
    constraints.translation[2] = {true, 11, 12};
    constraints.rotation[0] = {true, 13, 14};
    constraints.translationJoints[0] = {true, 15};
    scene.doc.GetObjectList()[0]->SetConstraints(&constraints);
    const std::string file = Saved(*scene.doc.GetObjectList()[0]);
    const size_t start = file.find(Bytes(11.0, 12.0).text);
    // From the 11.0 on, 16 doubles lead to the rotation limits. The 68 bytes compared are eight
    // doubles and a four-byte number, which has three bits set, as many as there are constraints
    // switched on.
    EXPECT_EQ(file.substr(start + 16 * 8, 68),
              Bytes(13.0, 14.0, 360.0, 360.0, 360.0, 1000.0, 1000.0, 15.0, 0x1101).text);
}

TEST(SceneFile, EverythingComesBackAndIsWrittenTheSameAgain)
{
    TestScene scene(MakeSceneMaterials);
    AddEveryKind(scene);
    SceneSettings settings;
    settings.comment = std::string(10000, 'c') + "ä";
    settings.photonExpandMin = 3;
    settings.fogs = {Fog(), Fog()};
    scene.doc.SetSettings(settings);
    scene.doc.SetRenderRegion({1, 2, 3, 4});
    // Too large for a signed 16-bit number, which ends at 32767.
    scene.doc.SetVisibilityLevel(40000);
    const SceneExtras extras{.preview = {1},
                             .pluginRequirements = {2},
                             .pluginData = {3},
                             .view = {4, 0},
                             .activeObject = scene.doc.FindObjectByName("Cone")};
    const std::string bytes = Saved(scene.doc, extras);

    Loaded loaded(scene, bytes);
    ASSERT_EQ(loaded.status, FileStatus::Ok);
    EXPECT_FALSE(loaded.doc.IsModified());
    EXPECT_TRUE(loaded.report.renamed.empty());
    // The extras from the file don't carry the active object, which the report names separately.
    // Without this step the second save would lack it.
    loaded.report.extras.activeObject = loaded.report.activeObject;
    EXPECT_TRUE(Saved(loaded.doc, loaded.report.extras) == bytes);

    // Equal bytes don't show what the writer leaves out both times, so the values are compared as
    // well.
    EXPECT_EQ(loaded.doc.GetSettings().comment, settings.comment);
    EXPECT_EQ(loaded.report.activeObject, &loaded.Get("Cone"));
    EXPECT_EQ(loaded.Get<ObjectRef>("Forwards").GetTarget(), &loaded.Get("Ã¤"));
    EXPECT_EQ(loaded.Get("Grüppchen Ω").GetRefCount(), 1);
    EXPECT_EQ(loaded.Get<Camera>("Camera").GetLookAtObject(), &loaded.Get("Cube"));
    EXPECT_EQ(loaded.doc.GetCameraList().GetActive()->GetPresetName(3), "Tür");
    EXPECT_EQ(loaded.Get<SpotLight>("Spot").GetTarget(), &loaded.Get("SpotCam001"));
    EXPECT_FALSE(loaded.doc.IsNameFree("Bound"));
    // Looks each object up by name, which works because names are unique. The loaded document
    // isn't updated first, so loading itself has to leave matrices, meshes and colours ready.
    WalkTree(scene.doc, [&](const Object& object) {
        const Object& again = loaded.Get(object.GetName());
        EXPECT_EQ(again.GetEffectiveMatrix(), object.GetEffectiveMatrix()) << object.GetName();
        EXPECT_TRUE(again.GetCurrentWire().GetMesh() == object.GetCurrentWire().GetMesh()) << object.GetName();
        EXPECT_EQ(again.GetCachedColor(), object.GetCachedColor()) << object.GetName();
    });
}

TEST(SceneFile, TheHeaderTellsWhyAFileIsRefused)
{
    using enum FileStatus;
    // The cases fail one after the other along the header: the letters, the digits of the version,
    // and the first section, which has to be INFO. "MDLX77" is sound so far but ends there.
    const std::pair<std::string, FileStatus> cases[] = {
        {"MDLX44INFO", DosVersion},    {"MDLX" + std::to_string(kSceneFileVersion + 1) + "INFO", NewerVersion},
        {"MDLQ77INFO", NotASceneFile}, {"MD", NotASceneFile},
        {"MDLX7xINFO", NotASceneFile}, {"MDLX60OBJS", ForeignLayout},
        {"MDLX77", StreamError}};
    TestScene scene;
    for (const auto& [bytes, status] : cases)
        EXPECT_EQ(Loaded(scene, bytes).status, status) << bytes;

    Stream stream;
    LoadReport report;
    stream.SetFileName(scene.home.File("none.mdl"));
    EXPECT_EQ(LoadScene(stream, scene.doc, report), NotFound);

    WriteFile(stream.GetFileName(), "MDLX77INFO");
    // A file above the limit has to be refused, not read into memory.
    std::filesystem::resize_file(stream.GetFileName(), kLargestWholeFile + 100); // takes no room on the disk
    EXPECT_EQ(LoadScene(stream, scene.doc, report), OutOfMemory);
}

TEST(SceneFile, WhatIsUnknownOrTooNewForItsVersionIsPassedOver)
{
    TestScene scene;
    // The voxel is skipped as a whole and counted. The cube is kept, and the bytes after its known
    // fields are passed over.
    std::string bytes = FileOf(Entry(ObjectType::Voxel, 1, 'V', Bytes("data")),
                               Entry(ObjectType::Cube, 2, 'C', Bytes("more fields")), Reference(3, 'R', 2));
    bytes.insert(bytes.find("OBJS"), Bytes("NEW!", Block(Bytes("anything"))).text);
    Loaded loaded(scene, bytes);
    ASSERT_EQ(loaded.status, FileStatus::Ok);
    EXPECT_EQ(loaded.report.skippedObjects, 1);
    EXPECT_TRUE(loaded.Get<ObjectRef>("R").GetNoInherit());
    // Overwrites the two digits after "MDLY". In version 61 the reader doesn't take the last byte
    // of a reference for the flag, so it stays false. A version of three digits would need another
    // length here.
    EXPECT_FALSE(Loaded(scene, bytes.replace(4, 2, "61")).Get<ObjectRef>("R").GetNoInherit());
}

TEST(SceneFile, DoubleIdsAndNamesAreMended)
{
    TestScene scene;
    const double notANumber = std::nan("");
    // The first object with an id keeps it, so R finds the cube. The cone gets 10, one above the
    // highest id in the file. L asks for 10 too, but that meant no object of this file, so it must
    // not end up at the cone.
    Loaded loaded(scene,
                  FileOf(Entry(ObjectType::Cube, 7, 'A'), Entry(ObjectType::Cone, 7, 'A', Bytes(notANumber, 3.0, '\0')),
                         Reference(8, 'R', 7), Reference(9, 'L', 10)));
    EXPECT_EQ(loaded.Get<ObjectRef>("R").GetTarget(), &loaded.Get<Cube>("A"));
    EXPECT_EQ(loaded.Get<Cone>("A1").GetId(), 10);
    // A radius that isn't a number gives way to 1.
    EXPECT_EQ(loaded.Get<Cone>("A1").GetLowerRadius(), 1);
    EXPECT_THAT(loaded.report.lostReferences, ElementsAre(&loaded.Get("L")));
    EXPECT_EQ(loaded.report.renamed.size(), 1u);
}

TEST(SceneFile, ReferencesThatShowThemselvesLoseTheirTarget)
{
    TestScene scene;
    // A within G shows H, and B within H shows G, so each group would contain itself. T shows A,
    // which is left without a target. K keeps G, which no longer contains itself once those links
    // are cut.
    Loaded loaded(scene, FileOf(Reference(1, 'S', 1), GroupEntry(2, 'G', GroupEntry(3, 'I', Reference(4, 'A', 5))),
                                GroupEntry(5, 'H', Reference(6, 'B', 2)), Reference(7, 'T', 4), Reference(8, 'K', 2)));
    ASSERT_EQ(loaded.status, FileStatus::Ok);
    EXPECT_THAT(loaded.report.lostReferences,
                UnorderedElementsAre(&loaded.Get("S"), &loaded.Get("A"), &loaded.Get("B"), &loaded.Get("T")));
    EXPECT_EQ(loaded.Get<ObjectRef>("K").GetTarget(), &loaded.Get("G"));
}

TEST(SceneFile, NestingHasALimitForReaderAndWriter)
{
    TestScene scene;
    Bytes nest = Entry(ObjectType::Cube, 5000, 'C');
    // 1000 groups around a cube are the most that can be read; one more is refused.
    for (int id = 1; id <= 1000; ++id)
        nest = GroupEntry(id, 'G', nest);
    EXPECT_EQ(Loaded(scene, FileOf(GroupEntry(1001, 'G', nest))).status, FileStatus::StreamError);

    Loaded deepest(scene, FileOf(nest));
    ASSERT_EQ(deepest.status, FileStatus::Ok);
    Saved(deepest.doc);
    // Put beside the cube in the innermost group, this group is number 1001 of the nest, which the
    // writer has to refuse as well.
    AddTo<Group>(deepest.doc, "Deeper", deepest.Get("C").GetParentGroup());
    Stream stream;
    EXPECT_EQ(SaveScene(stream, deepest.doc), FileStatus::StreamError);
}

TEST(SceneFile, ReferencesMultiplyOnlySoFarForReaderAndWriter)
{
    // Each group refers twice to the one before.
    const auto doublings = [](int count) {
        Bytes entries = Entry(ObjectType::Light, 3, 'L', Bytes(1.0, 1.0, 1.0, 1.0, 0.0, 0.0, '\1'));
        // The light has id 3 and group k has id 3 + 3k, so id - 3 is the group before, or the
        // light. Group k shows 2^k lights.
        for (int id = 6; id <= 3 + 3 * count; id += 3)
            entries.Add(GroupEntry(id, 'G', Reference(id + 1, 'A', id - 3), Reference(id + 2, 'B', id - 3)));
        return FileWith(count + 1, entries);
    };
    TestScene scene;
    // Comes to 2^80 lights, which can't be walked through one by one. All 160 references lose
    // their target, and only the light itself is left to count.
    const Loaded endless(scene, doublings(80));
    EXPECT_EQ(endless.status, FileStatus::StreamError);
    EXPECT_EQ(endless.report.lostReferences.size(), 160u);
    EXPECT_EQ(endless.doc.CountSceneLights(), 1);

    Loaded many(scene, doublings(20));
    ASSERT_EQ(many.status, FileStatus::Ok);
    EXPECT_THAT(many.report.lostReferences, testing::IsEmpty());
    // Entry 20 is the last group, as the light is entry 0. It shows 2^20 lights, and one more
    // reference to it shows as many again, which takes the scene over the limit.
    AddTo<ObjectRef>(many.doc).SetTarget(many.doc.GetObjectList()[20].get());
    Stream stream;
    EXPECT_EQ(SaveScene(stream, many.doc), FileStatus::StreamError);
}

TEST(SceneFile, AChainOfReferencesThatIsCutCountsAsDamage)
{
    constexpr int kLength = 2100;
    Bytes entries = Entry(ObjectType::Cube, 1, 'C');
    for (int id = 2; id <= kLength; ++id)
        entries.Add(Reference(id, 'R', id - 1));
    TestScene scene;
    const Loaded loaded(scene, FileWith(kLength, entries));
    EXPECT_EQ(loaded.status, FileStatus::StreamError);
    // Of the 2099 references 1999 keep their target. The cut counts as a damaged file, not just as
    // a note in the report.
    EXPECT_EQ(loaded.report.lostReferences.size(), 100u);
}

TEST(SceneFile, ValuesBeyondWhatThePagesOfferComeBack)
{
    TestScene scene;
    Camera& camera = scene.Add<Camera>("Camera");
    camera.SetAngle(179.99);
    camera.SetSamples(500);
    AreaLight& light = scene.Add<AreaLight>("Light");
    light.SetSize1(300);
    light.SetSize2(1);
    light.SetAdaptive(9);
    Blob& blob = scene.Add<Blob>("Blob");
    blob.SetResolution(150);
    blob.SetTexture(std::string(254, 'm'));
    const std::string bytes = Saved(scene.doc);
    EXPECT_TRUE(Saved(Loaded(scene, bytes).doc) == bytes);
    // Makes sure that the setter took the whole name; had it been shortened there, equal bytes
    // would prove nothing.
    EXPECT_EQ(blob.GetOwnTextureName().size(), 254u);
}

TEST(SceneFile, TheCameraOfASpotLightKeepsItsViewWithoutTheLight)
{
    TestScene scene;
    SpotLight& spot = scene.Add<SpotLight>();
    spot.SetTranslate(1, 2, 3);
    spot.SetRotate(90, 0, 0);
    const Camera& camera = scene.doc.CreateSpotCamera(spot);
    scene.Update();
    // The file holds the camera but not the light that it follows, so the view has to be stored
    // with the camera: at the light's place, looking 5 units along -y, from y = 2 to -3.
    Loaded loaded(scene, Saved(camera));
    EXPECT_THAT(loaded.Get<Camera>(camera.GetName()).GetPosition(), IsAt(1, 2, 3));
    EXPECT_THAT(loaded.Get<Camera>(camera.GetName()).GetLookAt(), IsAt(1, -3, 3));
}

TEST(SceneFile, OnlyASpotLightThatNamesAMissingCameraGetsAnother)
{
    TestScene scene;
    constexpr double kTightness = 12.375;
    // The value serves as a mark: its eight bytes can be found in the file, and the id of the
    // light's camera comes right after them.
    scene.Add<SpotLight>("Spot").SetTightness(kTightness);
    std::string bytes = Saved(scene.doc);
    EXPECT_EQ(Loaded(scene, bytes).doc.GetCameraList().GetCount(), 0);

    const std::string field = Bytes(kTightness).text;
    // No object has id 99. The light had a camera once, then, unlike the one before, which names
    // none and gets none.
    bytes.replace(bytes.find(field) + field.size(), 4, Bytes(int32_t{99}).text);
    Loaded loaded(scene, bytes);
    EXPECT_EQ(loaded.Get<SpotLight>("Spot").GetTarget(), &loaded.Get("SpotCam001"));
}

TEST(SceneFile, ACutFileKeepsWhatIsWhole)
{
    TestScene scene;
    const std::string bytes = FileOf(Entry(ObjectType::Cube, 1, 'A'),
                                     GroupEntry(2, 'G', Reference(3, 'B', 4), Entry(ObjectType::Sphere, 4, 'C')));
    // Ends one byte before the end of the objects. That byte belongs to C, the last entry in G, so
    // C is lost and B with it loses its target, while G stays.
    Loaded loaded(scene, bytes.substr(0, bytes.find("LAYR") - 1));
    EXPECT_EQ(loaded.status, FileStatus::StreamError);
    EXPECT_THAT(loaded.Get("A").GetMatrix().Row(3), IsAt(1, 0, 0));
    EXPECT_THAT(loaded.report.lostReferences, ElementsAre(&loaded.Get("B")));
    EXPECT_EQ(loaded.doc.FindObjectByName("C"), nullptr);
}

TEST(SceneFile, DamageCostsOnlyTheObjectThatItLiesIn)
{
    TestScene scene;
    // The cone needs two doubles and a byte but has five bytes, and the torus has none of its
    // fields. Their lengths still lead the reader on to the next entry.
    std::string bytes = FileOf(Entry(ObjectType::Cone, 1, 'A', Bytes("short")),
                               GroupEntry(2, 'G', Entry(ObjectType::Torus, 3, 'T'), Entry(ObjectType::Cube, 4, 'C')),
                               Reference(5, 'R', 3));
    const Bytes noLayers("LAYR", Block(Bytes(int16_t{0})));
    // The layers come after the damaged objects, and finding one shows that the reader went on.
    bytes.replace(bytes.find("LAYR"), noLayers.text.size(),
                  Bytes("LAYR", Block(Bytes(int16_t{1}, 0, '\1', 'L', 0, 2))).text);
    Loaded loaded(scene, bytes);
    EXPECT_EQ(loaded.status, FileStatus::StreamError);
    EXPECT_EQ(loaded.doc.CountTopLevelObjects(), 2);
    // The group stands at x = 2 and the cube at 4 within it.
    EXPECT_THAT(loaded.Get("C").GetMatrix().Row(3), IsAt(6, 0, 0));
    EXPECT_THAT(loaded.report.lostReferences, ElementsAre(&loaded.Get("R")));
    EXPECT_EQ(loaded.doc.GetLayers().size(), 1u);
}

TEST(SceneFile, NoDamageHurtsAndNoCutGoesUnnoticed)
{
    TestScene scene(MakeSceneMaterials);
    AddEveryKind(scene);
    scene.state.WireframeDivs.fill(4);
    const std::string whole = Saved(scene.doc);
    ForEachDamagedCopy(whole, [&](const std::string& bytes) {
        Loaded loaded(scene, bytes);
        // A changed byte can give another valid file, so a copy of full length may load. Any other
        // length has to be noticed.
        ASSERT_TRUE(bytes.size() == whole.size() || loaded.status != FileStatus::Ok) << bytes.size();
        Vector3 min, max;
        // Goes through what was loaded, so that a broken object or link left behind shows up here.
        loaded.doc.GetSceneExtents(min, max, true);
    });
}

TEST(SceneFile, AFailedSaveLeavesTheFileAndItsBackup)
{
    TestScene scene;
    const std::string path = scene.home.File("room.mdl");
    const auto save = [&](const std::string& target) {
        Stream stream;
        stream.SetFileName(target);
        return SaveScene(stream, scene.doc);
    };
    WriteFile(path, "older");
    // This save turns "older" into the backup. The failed ones that follow must leave both files
    // as they are now.
    ASSERT_EQ(save(path), FileStatus::Ok);
    const std::string good = ReadFile(path);

    AddEveryKind(scene);
    EXPECT_EQ(save(scene.home.File("no/folder.mdl")), FileStatus::CannotCreate);
    {
        // There is room for no more than the first file took, and the scene has grown since, so
        // writing stops midway. The limit ends with the block.
        FullDisk disk(good.size());
        EXPECT_EQ(save(path), FileStatus::StreamError);
    }
    // A layer name of 255 letters can't be written. The save fails over its contents this time,
    // with room enough on the disk.
    scene.doc.AddLayer({Layer::kNoId, std::string(255, 'x'), 0});
    EXPECT_EQ(save(path), FileStatus::StreamError);
    EXPECT_EQ(ReadFile(path), good);
    EXPECT_EQ(ReadFile(scene.home.File("room.bak")), "older");
}

TEST(SceneFile, LinksToWhatWaitsForUndoAreLeftOut)
{
    TestScene scene;
    AddEveryKind(scene);
    // The returned pointers keep the removed objects alive, as an undo step would, and the links
    // to them in the document stay set. The writer has to notice that their targets are no longer
    // in the scene.
    const auto cube = scene.doc.RemoveObject(*scene.doc.FindObjectByName("Cube"));
    const auto spotCamera = scene.doc.RemoveObject(*scene.doc.GetCameraList().Find("SpotCam001"));
    Loaded loaded(scene, Saved(scene.doc));
    EXPECT_EQ(loaded.Get<Camera>("Camera").GetLookAtObject(), nullptr);
    EXPECT_THAT(loaded.Get<Camera>("Camera").GetLookAt(), IsAt(0, 0, 0));
    EXPECT_EQ(loaded.Get<SpotLight>("Spot").GetTarget(), nullptr);

    // An object file names the followed object, and tells where it stood.
    Camera& camera = *scene.doc.GetCameraList().Find("Camera");
    scene.doc.FindObjectByName("Cone")->SetTranslate(7, 7, 7);
    scene.Update();
    camera.SetPositionObject(scene.doc.FindObjectByName("Cone"));
    // The cone isn't in the camera's file, so the position is the camera's own and not the (7, 7,
    // 7) of the cone.
    EXPECT_THAT(Loaded(scene, Saved(camera)).Get<Camera>("Camera").GetPosition(), IsAt(4, 5, 6));
}

TEST(SceneFile, AHeightFieldFindsItsImageAgain)
{
    TestScene scene;
    const std::string image = MakeTarga(2, 2, [](int, int) { return 0; });
    // The folder's 250 letters and "/hill.tga" make 259, and after loading only the file name is
    // left.
    const std::string path = scene.home.File(std::string(250, 'f') + "/hill.tga");
    WriteFile(path, image);
    HeightField& field = scene.Add<HeightField>("Field");
    field.SetImageFile(path);
    ASSERT_TRUE(field.LoadImage());

    Loaded without(scene, Saved(scene.doc));
    EXPECT_EQ(without.Get<HeightField>("Field").GetImageFile(), "hill.tga");
    EXPECT_FALSE(without.Get<HeightField>("Field").IsLoaded());
    WriteFile(scene.home.File("Maps/hill.tga"), image);
    // Saves the document that failed to find its image. The name has to survive that, so that the
    // image is found once it lies in the Maps folder.
    EXPECT_FALSE(Loaded(scene, Saved(without.doc)).Get("Field").GetCurrentWire().GetMesh().faces.empty());
}

TEST(SceneFile, AnObjectFileHoldsWhatTheObjectUses)
{
    TestScene scene(MakeSceneMaterials);
    AddEveryKind(scene);
    scene.doc.GetMaterials()->AddSimpleMaterial("Unused");
    scene.doc.AddLayer({Layer::kNoId, "Unused", 0});
    Group& group = *scene.doc.FindObjectByName("Grüppchen Ω")->AsGroup();
    // The light takes its camera along into the file, while "Camera", which nothing in the group
    // uses, stays out. That leaves one camera.
    group.AddObject(scene.doc.RemoveObject(*scene.doc.FindObjectByName("Spot")));
    // The target lies outside the group and isn't saved with it, so this reference comes back
    // without one.
    scene.AddReference(*scene.doc.FindObjectByName("Cone"), "Outwards", &group);

    Loaded loaded(scene, Saved(group));
    EXPECT_TRUE(loaded.report.isObjectFile);
    EXPECT_EQ(loaded.report.activeObject, &loaded.Get("Grüppchen Ω"));
    EXPECT_THAT(AsTextureDoc(loaded.doc.GetMaterials())->GetMaterialNames(), ElementsAre("Gold"));
    EXPECT_EQ(loaded.doc.GetLayers().size(), 1u);
    EXPECT_EQ(loaded.doc.GetCameraList().GetCount(), 1);
    EXPECT_THAT(loaded.report.lostReferences, ElementsAre(&loaded.Get("Outwards")));
}

TEST(Merge, WhatJoinsGetsNewNamesAndKeepsItsLinks)
{
    TestScene scene(MakeSceneMaterials);
    AddEveryKind(scene);
    // Ids count up from 1, and nothing has been removed, so this is the number of objects, cameras
    // and the bound included. All of them clash with their own copies and get new names.
    const int32_t objects = scene.doc.GetNextId() - 1;
    auto loaded = std::make_unique<Loaded>(scene, Saved(scene.doc));
    // With the layer renamed, the copy's "Wände" matches nothing here and has to join as a layer
    // of its own.
    scene.doc.GetLayer(0)->SetName("Other");
    std::vector<RenamedObject> renamed;
    const auto joined = scene.doc.Merge(loaded->doc, {.askUseExisting = {}, .useExisting = false}, &renamed);
    // Gone before the checks, so that anything joined that still leans on the loaded document
    // shows up.
    loaded.reset();

    EXPECT_EQ(std::ssize(renamed), objects);
    ASSERT_EQ(joined.front()->GetName(), "Forwards1");
    // The link leads to the copy that came along, not to the object of the old name.
    EXPECT_EQ(joined.front()->AsReference()->GetTarget(), scene.doc.FindObjectByName("Ã¤1"));
    EXPECT_EQ(scene.doc.GetCameraList().GetActive()->GetName(), "Camera");

    const Object& cube = *scene.doc.FindObjectByName("Cube1");
    EXPECT_EQ(scene.doc.FindObject(cube.GetId()), &cube);
    EXPECT_EQ(scene.doc.GetLayer(cube.GetLayerAt(0))->GetName(), "Wände");
    // With useExisting false the copy's material comes in under a free name instead of sharing
    // "Gold".
    EXPECT_NE(cube.GetOwnTextureName(), "Gold");
    EXPECT_TRUE(scene.doc.GetMaterials()->IsNameUsed(cube.GetOwnTextureName()));
    EXPECT_EQ(scene.doc.GetCameraList().Find("Camera1")->GetLookAtObject(), &cube);
    scene.Update();
    EXPECT_TRUE(Loaded(scene, Saved(scene.doc)).report.renamed.empty());
}

TEST(Merge, LayersOfOneNameStayApart)
{
    TestScene scene;
    scene.doc.AddLayer({Layer::kNoId, "A", 0});
    const int second = scene.doc.AddLayer({Layer::kNoId, "A", 0})->GetId();
    Cube& cube = scene.Add<Cube>();
    cube.AddLayer(second);
    Loaded copied(scene, Saved(cube));
    // The name alone would lead to the first "A", so the layer has to be recognised by more than
    // that.
    EXPECT_EQ(scene.doc.Merge(copied.doc, {}).at(0)->GetLayerAt(0), second);
}

} // namespace
} // namespace zelto::test
