/*
 * Checks the meshes that objects show in the panes: their shape and winding, how they are shared,
 * and how blobs and height fields build theirs from files. MeshOf rebuilds an object's wire and
 * hands out its mesh, which VolumeOf, IsClosed and NormalsPointOutwards then judge together, since
 * none of the three is enough alone. The later tests deal with limits: pictures and faces are
 * counted for as long as something holds them, so the order in which holders come and go matters
 * there.
 */
#include "model/file/BlobFile.h"
#include "model/walks/WireCollectVisitor.h"
#include "support/DamagedCopies.h"
#include "support/TestImages.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

#include <filesystem>
#include <random>

namespace zelto::test {
namespace {

const MeshData& MeshOf(Object& object)
{
    // The reference points into the object's current wire, so fetch it again after the wire is
    // rebuilt.
    object.InitWire();
    return object.GetCurrentWire().GetMesh();
}

double VolumeOf(const MeshData& mesh)
{
    // Adds up signed tetrahedra between the origin and the triangles fanned out from corner 0 of
    // each face. The result is a volume only for a closed mesh, and it is negative if the faces
    // wind inwards. A cube from -1 to 1 gets 4 / 3 from each side, 8 in all.
    double volume = 0;
    for (const WireFace& face : mesh.faces) {
        const auto corner = [&](int index) { return mesh.vertices.at(face.vertices[index]); };
        for (int last = 2; last < face.CornerCount(); ++last)
            volume += DotProduct(corner(0), CrossProduct(corner(last - 1), corner(last))) / 6;
    }
    return volume;
}

/// Every side is used once in each direction.
bool IsClosed(const MeshData& mesh)
{
    // Holds directed sides. A repeat in the same direction means that two faces disagree in
    // winding or that too many meet; a side without its reverse is an open border. An empty mesh
    // counts as closed.
    std::set<std::pair<int, int>> sides;
    for (const WireFace& face : mesh.faces) {
        for (int corner = 0; corner < face.CornerCount(); ++corner) {
            if (!sides.emplace(face.vertices[corner], face.vertices[(corner + 1) % face.CornerCount()]).second)
                return false;
        }
    }
    return std::ranges::all_of(sides, [&](const auto& side) { return sides.contains({side.second, side.first}); });
}

bool NormalsPointOutwards(const MeshData& mesh)
{
    // Compares normals with the winding of their own face, so a mesh turned inside out as a whole
    // would pass; the sign of VolumeOf catches that. Without faces the answer is true.
    return std::ranges::all_of(mesh.faces, [&](const WireFace& face) {
        return std::all_of(face.normals.begin(), face.normals.begin() + face.CornerCount(), [&](int index) {
            const Vector3& normal = mesh.normals.at(index);
            return std::abs(normal.Length() - 1) < 1e-5 && DotProduct(normal, mesh.GetFaceNormal(face)) > 0;
        });
    });
}

TEST(Wires, OfSolidsAreClosedWoundOutwardsAndOfTheRightSize)
{
    TestScene scene;
    scene.state.WireframeDivs.fill(32);
    const auto cone = [&](double lower, double upper) {
        Cone& made = scene.Add<Cone>();
        made.SetLowerRadius(lower);
        made.SetUpperRadius(upper);
        return &made;
    };
    const auto superQuad = [&](double northSouth, double eastWest) {
        SuperQuad& made = scene.Add<SuperQuad>();
        made.SetNorthSouth(northSouth);
        made.SetEastWest(eastWest);
        return &made;
    };
    Blob& capsule = scene.Add<Blob>();
    // It is not evaluated, so its wire shows the component itself: a tube of length 3, as (1, 2,
    // 2) is that long, with a half ball at either end.
    capsule.AddCylinder(1, {0, 0, 0}, {1, 2, 2}, 1);

    const std::pair<Object*, double> solids[] = {
        {&scene.Add<Cube>(), 8},
        {&scene.Add<Sphere>(), 4 * kPi / 3},
        {&scene.Add<Cylinder>(), kPi},
        {cone(1, 0), kPi / 3},
        {cone(0, 2), 4 * kPi / 3},
        {cone(2, 1), 7 * kPi / 3},
        {&scene.Add<Torus>(), 2 * kPi * kPi * 0.75 * 0.25 * 0.25},
        {superQuad(2, 2), 4.0 / 3},    // an octahedron
        {superQuad(0.05, 1), 2 * kPi}, // nearly a cylinder
        {&capsule, 3 * kPi + 4 * kPi / 3},
    };
    for (const auto& [solid, volume] : solids) {
        SCOPED_TRACE(solid->GetName());
        const MeshData& mesh = MeshOf(*solid);
        EXPECT_TRUE(IsClosed(mesh));
        EXPECT_TRUE(NormalsPointOutwards(mesh));
        // Flat faces cut off a little of a round solid: a 32-sided polygon inscribed in a circle
        // covers about 99.4 percent of it. The 2 percent leave room for that.
        EXPECT_NEAR(VolumeOf(mesh), volume, volume * 0.02);
    }
}

TEST(Wires, HaveTheirVerticesEdgesAndFaces)
{
    using enum ObjectType;
    // Vertices, edges and faces, in this order. Not every side of a face is drawn as an edge: a
    // closed cylinder with 26 vertices and 36 faces has 26 + 36 - 2 = 60 sides, but 36 edges.
    const std::tuple<ObjectType, size_t, size_t, size_t> cases[] = {
        {Cube, 8, 12, 6},        {Sphere, 182, 380, 200}, {Cylinder, 26, 36, 36}, {Cone, 14, 24, 24},
        {Torus, 288, 576, 288},  {Plane, 4, 6, 1},        {Disc, 13, 24, 24},     {SuperQuad, 114, 240, 128},
        {HeightField, 8, 12, 0}, {Light, 14, 7, 0},       {SpotLight, 26, 29, 0}, {AreaLight, 20, 10, 0},
        {Group, 0, 0, 0},        {ObjectRef, 0, 0, 0}};
    TestScene scene;
    for (const auto& [type, vertices, edges, faces] : cases) {
        const auto object = scene.doc.MakeObject(type);
        const MeshData& mesh = object->GetCurrentWire().GetMesh();
        EXPECT_EQ(std::tuple(mesh.vertices.size(), mesh.edges.size(), mesh.faces.size()),
                  std::tuple(vertices, edges, faces))
            << object->GetTypeName();
        EXPECT_TRUE(NormalsPointOutwards(mesh)) << object->GetTypeName();
    }
}

TEST(Wires, OfASphereMapLongitudeAndLatitude)
{
    TestScene scene;
    const MeshData& mesh = MeshOf(scene.Add<Sphere>());
    for (const WireFace& face : mesh.faces) {
        for (int corner = 0; corner < face.CornerCount(); ++corner) {
            const Vector3 uv = mesh.texCoords.at(face.texCoords[corner]);
            // v runs from the pole at z = -1 to the one at z = 1, and u turns from +x towards +y.
            // So u 0.25 and v 0.5 belong to (0, 1, 0).
            const double across = std::sin(uv.y * kPi);
            ASSERT_THAT(
                mesh.vertices[face.vertices[corner]],
                IsAt(across * std::cos(uv.x * 2 * kPi), across * std::sin(uv.x * 2 * kPi), -std::cos(uv.y * kPi)));
        }
    }
}

TEST(Wires, ShareAMeshExactlyWhileTheirShapeIsTheSame)
{
    TestScene scene;
    Torus& torus = scene.Add<Torus>();
    Wire& other = scene.Add<Torus>().GetCurrentWire();
    const Camera& camera = scene.Add<Camera>();
    const uint64_t shared = other.GetRevision();
    const uint64_t ofCamera = camera.GetCurrentWire().GetRevision();
    scene.Update();
    EXPECT_EQ(torus.GetCurrentWire().GetRevision(), shared);
    EXPECT_EQ(camera.GetCurrentWire().GetRevision(), ofCamera);

    // Editing must first part the torus from the shared mesh, or the other torus would lose its
    // vertices too.
    torus.GetCurrentWire().EditMesh().vertices.clear();
    EXPECT_NE(torus.GetCurrentWire().GetRevision(), shared);
    EXPECT_FALSE(other.IsEmpty());

    // A slider that is dragged must not fill the memory.
    torus.SetOuterRadius(2);
    torus.InitWire();
    // A weak pointer does not keep the mesh alive, so it tells whether anything else still does
    // after 99 more radii.
    const std::weak_ptr passing = torus.GetCurrentWire().GetSharedMesh();
    for (int step = 1; step < 100; ++step) {
        torus.SetOuterRadius(2 + step);
        torus.InitWire();
    }
    EXPECT_TRUE(passing.expired());

    scene.state.WireframeDivs[WireDivs::Torus] = 8;
    scene.Update();
    EXPECT_EQ(other.GetMesh().faces.size(), 128u);
}

TEST(Wires, AreCollectedInWorldSpaceAlsoWhenMirrored)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    group.SetScale(-2, 1, 1);
    scene.Add<Cube>("Cube", &group).SetRotate(10, 20, 30);
    scene.Add<Light>("Light", &group);
    scene.Update();
    WireCollectVisitor collector;
    group.Accept(collector);
    // The cube's 8 doubles to 16. If mirroring did not also reverse the winding, the sum would be
    // -16. The light has no faces and adds nothing.
    EXPECT_NEAR(VolumeOf(collector.GetMesh()), 16, 1e-6);
    EXPECT_TRUE(NormalsPointOutwards(collector.GetMesh()));
}

TEST(Blob, OneSphereBecomesTheSphereWhereItsFieldMeetsTheThreshold)
{
    TestScene scene;
    Blob& blob = scene.Add<Blob>();
    blob.SetThreshold(0.5);
    blob.AddSphere(2, {1, 2, 3}, 2);
    ASSERT_TRUE(EvaluateBlob(blob, 30));
    const MeshData& mesh = MeshOf(blob);
    EXPECT_TRUE(NormalsPointOutwards(mesh));
    // With strength 2 and radius 2 the field 2 * (1 - r² / 4)² falls to the threshold 0.5 at r² =
    // 2.
    for (const Vector3& vertex : mesh.vertices)
        ASSERT_NEAR((vertex - Vector3(1, 2, 3)).Length(), std::sqrt(2.0), 0.01);

    // The strong negative component outweighs the first everywhere, so no surface is left and
    // evaluation fails. The wire still has faces to show.
    blob.AddSphere(-9, {1, 2, 3}, 3);
    EXPECT_FALSE(blob.IsEvaluated());
    EXPECT_FALSE(EvaluateBlob(blob, 30));
    EXPECT_EQ(MeshOf(blob).faces.back().material, -1);
}

TEST(Blob, AnyFieldGivesAClosedSurface)
{
    TestScene scene;
    // The seed fixes the generator, but the distribution's formula and the order in which
    // arguments are evaluated are up to the compiler and library. The checks must therefore hold
    // for whatever field comes out.
    std::mt19937 random(5);
    std::uniform_real_distribution<double> any(-1, 1);
    for (int round = 0; round < 20; ++round) {
        // Many components as small as a cell, so that cells meet every pattern of corners.
        Blob& blob = scene.Add<Blob>();
        blob.SetThreshold(0.1);
        for (int component = 0; component < 400; ++component)
            blob.AddSphere(any(random), {any(random), any(random), any(random)}, 0.3);
        blob.AddCylinder(1, {-1, 0, 0}, {1, 1, 0}, 0.2);
        ASSERT_TRUE(EvaluateBlob(blob, 10));
        EXPECT_TRUE(IsClosed(MeshOf(blob)));
        EXPECT_GT(VolumeOf(MeshOf(blob)), 0);
    }
}

// The spheres before and after the section must not count, which leaves two components. A sphere
// gives its centre, radius and strength, a cylinder both ends, then radius and strength.
const std::string kBlobFile = "SPHERE junk\n[blob] ; two parts\nthreshold 0.25\n\nSturm 1\nSPHERE 1 2 3 4 5\n"
                              "cylinder 0 0 0  0 0 1  0.5 -1e0\n[Other]\nSPHERE 0 0 0 1 1\n";

TEST(BlobFile, GivesItsSectionOrLeavesTheBlobAlone)
{
    TestScene scene;
    Blob& blob = scene.Add<Blob>();
    const std::string path = scene.home.File("a.blb");
    EXPECT_FALSE(ReadBlobSection(blob, path));
    WriteFile(path, kBlobFile);
    ASSERT_TRUE(ReadBlobSection(blob, path));

    // One reason to refuse for each text: no section, no component, a number too few, a zero
    // radius, a value that is not a number, and an unknown word after a good line.
    for (const char* text :
         {"SPHERE 0 0 0 1 1", "[Blob]\nTHRESHOLD 1", "[Blob]\nSPHERE 0 0 0 1", "[Blob]\nSPHERE 0 0 0 0 1",
          "[Blob]\nSPHERE 0 0 nan 1 1", "[Blob]\nSPHERE 0 0 0 1 1\nBOX"}) {
        WriteFile(path, text);
        EXPECT_FALSE(ReadBlobSection(blob, path)) << text;
    }
    std::string problem;
    ReadBlobSection(blob, path, &problem);
    EXPECT_EQ(problem, "Line 3 of the file cannot be read.");
    ASSERT_EQ(blob.GetComponentCount(), 2);
    EXPECT_EQ(blob.GetThreshold(), 0.25);
    EXPECT_TRUE(blob.GetSturm());
    EXPECT_EQ(blob.GetComponentAt(0).radius, 4);
    EXPECT_EQ(blob.GetComponentAt(0).strength, 5);
    EXPECT_EQ(blob.GetComponentAt(1).end, Vector3(0, 0, 1));

    ForEachDamagedCopy(kBlobFile, [&](const std::string& bytes) {
        WriteFile(path, bytes);
        ReadBlobSection(blob, path);
        ASSERT_GT(blob.GetComponentCount(), 0);
    });
}

TEST(HeightField, ShowsItsImageAboveTheWater)
{
    TestScene scene;
    const std::string image = MakeTarga(6, 3, [](int x, int y) { return x == 5 && y == 0 ? 0xffff00 : 0x400000; });
    WriteFile(scene.home.File("Maps/Hill.tga"), image);
    HeightField& field = scene.Add<HeightField>();
    field.SetImageFile("hill.TGA");
    ASSERT_TRUE(field.LoadImage());

    // The columns 0, 4 and 5 of the rows 0 and 2.
    const MeshData& mesh = MeshOf(field);
    ASSERT_EQ(mesh.vertices.size(), 6u + 4);
    // Column 4 of 0 to 5 lies at -1 + 2 * 4 / 5 = 0.6. Red is the high byte of the height and
    // green the low one, so 0x400000 reads as 0x4000 and 0xffff00 as the top.
    EXPECT_THAT(mesh.vertices[1], IsAt(0.6, -1, 2.0 * 0x4000 / 0xffff - 1));
    EXPECT_THAT(mesh.vertices[2], IsAt(1, -1, 1));
    EXPECT_TRUE(NormalsPointOutwards(mesh));
    int lines = 0;
    field.DrawLines([&](const Vector3&, const Vector3&) { ++lines; });
    // Two rows of two lines each and three columns of one.
    EXPECT_EQ(lines, 7);

    field.SetWaterLevel(0.5);
    field.SetSmooth(true);
    // The water at 0.5 covers the first face wholly and it is dropped. The second stays for its
    // one high corner, with the others raised to 2 * 0.5 - 1 = 0.
    EXPECT_EQ(MeshOf(field).faces.size(), 1u);
    EXPECT_THAT(MeshOf(field).vertices[1], IsAt(0.6, -1, 0));

    ForEachDamagedCopy(image, [&](const std::string& bytes) {
        WriteFile(scene.home.File("Maps/Hill.tga"), bytes);
        field.SetStep(HeightField::kMaxStep);
        const bool loaded = field.LoadImage();
        field.InitWire();
        // A failed load must not leave the previous picture behind, or the width would still be 6.
        ASSERT_EQ(field.GetImageWidth() >= 2, loaded);
    });
}

TEST(HeightField, AFineOneShowsASmallerPartOfItsPixels)
{
    TestScene scene;
    WriteFile(scene.home.File("Maps/Fine.tga"), MakeTarga(1002, 1002, [](int x, int) { return x % 2 ? 0 : 0x800000; }));
    HeightField& field = scene.Add<HeightField>();
    field.SetImageFile("Fine.tga");
    ASSERT_TRUE(field.LoadImage());
    field.SetStep(1);
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(MeshOf(field).faces.size(), 501u * 501);
    EXPECT_EQ(scene.doc.GetFaceBudget().Grant(kMaxWireFaces, kMaxWireFaces), kMaxWireFaces - 501 * 501);
    EXPECT_EQ(field.GetShownStep(), 2);
    EXPECT_EQ(field.GetStep(), 1);
    EXPECT_EQ(field.MakeBlock(-2).vertices[1], field.GetCurrentWire().GetMesh().vertices[1]);
}

TEST(HeightField, ThoseOfOnePictureShareWhatIsMadeOfIt)
{
    TestScene scene;
    const auto load = [&](HeightField& field) {
        field.SetImageFile("Hill.tga");
        EXPECT_TRUE(field.LoadImage());
        field.InitWire();
        return field.GetCurrentWire().GetRevision();
    };
    WriteFile(scene.home.File("Maps/Hill.tga"), MakeTarga(9, 9, [](int x, int) { return x * 0x100000; }));
    HeightField &one = scene.Add<HeightField>(), &other = scene.Add<HeightField>();
    const uint64_t first = load(one);
    EXPECT_EQ(load(other), first);
    other.SetWaterLevel(0.25);
    EXPECT_NE(load(other), first);

    WriteFile(scene.home.File("Maps/Hill.tga"), MakeTarga(8, 9, [](int, int) { return 0; }));
    other.SetWaterLevel(0);
    EXPECT_NE(load(other), first);
    EXPECT_EQ(other.GetImageWidth(), 8);
    // The first field keeps the picture it loaded, although the file has since been replaced.
    EXPECT_EQ(one.GetImageWidth(), 9);
}

TEST(HeightField, ThePicturesOfASceneShareALimit)
{
    const TempFolder folder;
    for (const char* name : {"one.tga", "other.tga"})
        WriteFile(folder.File(name), MakeTarga(8, 9, [](int, int) { return 0; }));
    std::filesystem::create_symlink(folder.File("one.tga"), folder.File("link.tga"));

    // Room for 108 pixels: one picture of 72 fits, two do not. The copy shares both the pictures
    // and the limit, so it finds what is loaded later through the original, even by way of a link.
    TerrainPictures pictures(8 * 9 * 3 / 2), merged = pictures;
    std::shared_ptr<TerrainPicture> one = pictures.Get(folder.File("one.tga"));
    ASSERT_TRUE(one);
    EXPECT_EQ(merged.Get(folder.File("link.tga")), one);
    EXPECT_FALSE(merged.Get(folder.File("other.tga")));
    const auto ofOtherScene = TerrainPictures().Get(folder.File("other.tga"));
    EXPECT_TRUE(ofOtherScene);
    EXPECT_FALSE(pictures.Get(folder.File("other.tga")));
    // Dropping the last holder frees the room. With false an earlier refusal still stands; the
    // plain call tries again, and after that both succeed.
    one.reset();
    EXPECT_FALSE(pictures.Get(folder.File("other.tga"), false)) << "it would cost time for each terrain of a scene";
    EXPECT_EQ(pictures.Get(folder.File("other.tga")), ofOtherScene);
    EXPECT_EQ(pictures.Get(folder.File("other.tga"), false), ofOtherScene);
}

TEST(HeightField, TheNextFineOneFindsRoomToo)
{
    FaceBudget budget;
    // Keeps what Add returned, so that earlier surfaces still count in later rounds. The first
    // four get all they ask for, the others at least 50,000.
    std::vector<std::shared_ptr<const void>> shown; // or kept by Undo
    for (int i = 0; i < 8; ++i) {
        const int64_t faces = budget.Grant(1'000'000, 0);
        EXPECT_GE(faces, i < 4 ? 1'000'000 : 50'000);
        shown.push_back(budget.Add(faces));
    }
    EXPECT_GE(budget.Grant(50'000, 50'000), 50'000) << "what the user can choose for a sweep";
}

} // namespace
} // namespace zelto::test
