/*
 * Checks that settings of one type of object travel through its block in the C interface. A test
 * makes an object, reads its block, changes fields or hands in supplier callbacks, and gives the
 * block to SetBlock. It then looks at the result code, at the model object behind the handle and
 * at the block as read again. Where the scene file matters too, SaveAndOpen comes in between, and
 * later steps must use the handle it returns instead of the old one.
 */
#include "model/AllObjects.h"
#include "model/wires/Shapes.h"
#include "plugins/callbacks/CallbackFixture.h"
#include "povray/export/SceneExport.h"
#include "support/DamagedCopies.h"
#include "support/RunPovray.h"
#include "support/TestImages.h"

namespace zelto::test {
namespace {

struct TypeBlocks : CallbackFixture {
    /// Changes the block of a new object, which must then give the same bytes, also from a scene file.
    template <class Block>
    void ExpectKept(int type, const std::function<void(Block&)>& change)
    {
        // The calls share this helper, so a failure would show the same line for each; the trace
        // adds the type that was being checked.
        SCOPED_TRACE(type);
        ZeltoObject object = Make(type);
        Block wanted, got;
        const auto read = [&](Block& block) {
            // The blocks are compared as raw bytes, so padding has to be zero too, which memset
            // ensures and member-wise initialization does not promise. The version must be in
            // place before InfoOf, because the host reads it to know which fields the caller's
            // block has.
            std::memset(&block, 0, sizeof block);
            block.version = ZELTO_BLOCK_VERSION;
            InfoOf(object, &block);
            return std::string_view(reinterpret_cast<const char*>(&block), sizeof block);
        };
        // This is a view of the block itself, not a copy, so the change on the next line is seen
        // through it. From there on the view holds the expected bytes.
        const std::string_view bytes = read(wanted);
        change(wanted);
        // The unchanged object must differ from the wanted block. Otherwise a change that merely
        // repeats the defaults would pass without SetBlock doing anything.
        ASSERT_NE(read(got), bytes);
        // Making the object may have marked the document, so the mark is cleared to tie the later
        // check to SetBlock.
        Doc().SetModified(false);
        ASSERT_EQ(SetBlock(object, wanted), ZELTO_OK);
        EXPECT_TRUE(Doc().IsModified());
        EXPECT_EQ(read(got), bytes);
        // The lambda holds the variable by reference, so the next read asks the object that came
        // from the file.
        object = SaveAndOpen(object);
        EXPECT_EQ(read(got), bytes);
    }

    // Works on any light block that has these members. The color {2, 1, 0.5} is held in the light
    // as {1, 0.5, 0.25} with a factor of 2, as the color test below shows for similar values;
    // dividing and multiplying by 2 is exact, so the same bytes come back.
    template <class Block>
    static void ChangeLight(Block& b)
    {
        CopyVector(b.color, {2, 1, 0.5});
        b.fadeDistance = 7, b.fadePower = 2, b.mediaAttenuation = 1, b.mediaInteraction = 0, b.shadowless = 1;
    }
};

TEST_F(TypeBlocks, PlainValuesSurviveTheSceneFile)
{
    // The fractions in these cases are powers of two such as 0.5, 0.25 and 0.125. Binary floating
    // point holds them exactly, so the comparison of bytes does not hinge on rounding.
    ExpectKept<ZeltoCylinderBlock>(ZELTO_TYPE_CYLINDER, [](auto& b) { b.open = 1; });
    ExpectKept<ZeltoConeBlock>(ZELTO_TYPE_CONE, [](auto& b) { b.endRadius = 2, b.baseRadius = 3, b.open = 1; });
    ExpectKept<ZeltoTorusBlock>(ZELTO_TYPE_TORUS, [](auto& b) { b.majorRadius = 3, b.minorRadius = 2, b.sturm = 1; });
    ExpectKept<ZeltoDiscBlock>(ZELTO_TYPE_DISC, [](auto& b) { b.holeRadius = 0.25; });
    ExpectKept<ZeltoSuperquadricBlock>(ZELTO_TYPE_SUPERQUADRIC, [](auto& b) { b.eastWest = 0.5, b.northSouth = 2; });
    ExpectKept<ZeltoCsgBlock>(ZELTO_TYPE_CSG, [](auto& b) { b.operation = ZELTO_CSG_DIFFERENCE; });
    ExpectKept<ZeltoLightBlock>(ZELTO_TYPE_POINT_LIGHT, ChangeLight<ZeltoLightBlock>);
    ExpectKept<ZeltoSpotLightBlock>(ZELTO_TYPE_SPOT_LIGHT, [](auto& b) {
        ChangeLight(b);
        b.falloff = 20, b.radius = 10, b.pointAtDistance = 3, b.tightness = 4;
    });
    ExpectKept<ZeltoAreaLightBlock>(ZELTO_TYPE_AREA_LIGHT, [](auto& b) {
        ChangeLight(b);
        b.lights1 = 3, b.lights2 = 4, b.adaptive = 2, b.jitter = 0, b.orient = 1, b.circular = 1;
    });
    ExpectKept<ZeltoCameraBlock>(ZELTO_TYPE_CAMERA, [](auto& b) {
        b.fieldOfView = 30, b.aspectRatio = 2, b.wireSize = 3, b.hideFrustum = 1, b.focalBlur = 1, b.blurSamples = 7;
        b.aperture = 0.25, b.confidence = 0.5, b.variance = 0.125, b.isRenderCamera = 1;
    });
    // One function serves three types and tells them apart by the type that reading has put into
    // the block. A value set for a field that the type does not keep would be missing from the
    // block read back and fail the comparison, so heights are left alone for the rotational sweep,
    // and bevel and smoothing angle are set for the translational one alone.
    const auto changeSweep = [](ZeltoSweepBlock& b) {
        b.splineType = ZELTO_SPLINE_CUBIC, b.divisions = 6, b.rotationalDivisions = 9, b.smoothing = 0;
        if (b.type != ZELTO_TYPE_ROTATIONAL_SWEEP)
            b.topZ = 3, b.bottomZ = 0.5;
        if (b.type == ZELTO_TYPE_TRANSLATIONAL_SWEEP)
            b.bevelWidth = 0.125, b.smoothingAngle = 40;
    };
    for (const int type : {ZELTO_TYPE_TRANSLATIONAL_SWEEP, ZELTO_TYPE_ROTATIONAL_SWEEP, ZELTO_TYPE_TAPERING_SWEEP})
        ExpectKept<ZeltoSweepBlock>(type, changeSweep);
    ExpectKept<ZeltoPatchBlock>(ZELTO_TYPE_PATCH, [](auto& b) { b.uSteps = 4, b.vSteps = 5, b.flatness = 0.5; });
    ExpectKept<ZeltoHeightFieldBlock>(ZELTO_TYPE_HEIGHT_FIELD,
                                      [](auto& b) { b.waterLevel = 0.5, b.step = 7, b.smooth = 1; });
    ExpectKept<ZeltoTriangleMeshBlock>(ZELTO_TYPE_TRIANGLE_MESH, [](auto& b) { b.smoothingAngle = 33; });
    ExpectKept<ZeltoBlobBlock>(ZELTO_TYPE_BLOB, [](auto& b) { b.threshold = 0.25, b.resolution = 30, b.sturm = 1; });
    ExpectKept<ZeltoMeshBlock>(
        ZELTO_TYPE_MESH, [](auto& b) { b.exportAsMesh2 = 0, b.usesUVMapping = 1, b.editLevel = 1, b.renderLevel = 2; });
    // A text or font that differs only in case is a change too.
    ExpectKept<ZeltoTextBlock>(ZELTO_TYPE_TEXT, [](auto& b) { CopyText(b.text, "TEXT"), b.font[0] = 'a'; });
    ExpectKept<ZeltoTextBlock>(ZELTO_TYPE_TEXT, [](auto& b) { b.depth = 2, b.offset[0] = 0.5, b.offset[1] = 0.25; });
}

TEST_F(TypeBlocks, ValuesReachTheirOwnPlacesAndTheWireFollows)
{
    // A round trip would also succeed if two fields were swapped on the way in and again on the
    // way out. Therefore these values are looked up in the model objects themselves.
    const ZeltoObject cone = Make(ZELTO_TYPE_CONE), torus = Make(ZELTO_TYPE_TORUS);
    // Counted after both objects exist, so that their creation does not enter into the comparison
    // at the end: setting a block adds no undo step.
    const int steps = session.GetUndoStack().GetCount();
    SetBlock(cone, ZeltoConeBlock{0, ZELTO_BLOCK_VERSION, 2, 3, 0});
    SetBlock(torus, ZeltoTorusBlock{0, ZELTO_BLOCK_VERSION, 3, 1, 0});

    EXPECT_EQ(Behind<Cone>(cone).GetUpperRadius(), 2);
    // With radii 3 and 1 the hole has radius 3 - 1 = 2, and the outermost point lies at 3 + 1 = 4.
    // The extents are taken from the object after the change, so they also show that its shape has
    // followed.
    EXPECT_EQ(Behind<Torus>(torus).GetInnerRadius(), 2);
    Vector3 min, max;
    Behind(torus).GetExtents(min, max, true);
    EXPECT_NEAR(max.x, 4, 1e-6);
    EXPECT_EQ(session.GetUndoStack().GetCount(), steps);
}

TEST_F(TypeBlocks, ALightsColorIsSplitAndKeepsItsSign)
{
    const ZeltoObject light = Make(ZELTO_TYPE_POINT_LIGHT);
    // The rows run in order on one light, and the last column is what the light holds after the
    // row, so a refused row repeats the color before it. The largest magnitude becomes the factor
    // and carries the sign: {-2, -1, 0} is stored as {1, 0.5, 0} times -2. Mixed signs are
    // refused, since a single factor cannot give both. Black has no largest part to divide by and
    // gets the factor 1.
    const std::tuple<Vector3, int, LightColor> cases[] = {
        {{1, 0.5, 0}, ZELTO_OK, {1, 0.5, 0, 1}},
        {{2, 1, 0}, ZELTO_OK, {1, 0.5, 0, 2}},
        {{1, -1, 0}, ZELTO_ERROR_RANGE, {1, 0.5, 0, 2}},
        {{-2, -1, 0}, ZELTO_OK, {1, 0.5, 0, -2}},
        {{kNotANumber, 0, 0}, ZELTO_ERROR_RANGE, {1, 0.5, 0, -2}},
        {{0, 0, 0}, ZELTO_OK, {0, 0, 0, 1}},
    };
    for (const auto& [color, result, stored] : cases) {
        auto block = BlockOf<ZeltoLightBlock>(light);
        CopyVector(block.color, color);
        EXPECT_EQ(SetBlock(light, block), result);
        EXPECT_EQ(Behind<Light>(light).GetColor(), stored);
        const ZeltoLightBlock got = BlockOf<ZeltoLightBlock>(light);
        // The color reads back as given exactly when it was accepted. For the row that is not a
        // number this holds as well, because such a value equals nothing, not even itself.
        EXPECT_EQ(ToVector(got.color) == color, result == ZELTO_OK);
    }
}

TEST_F(TypeBlocks, ARefusedBlockChangesNothing)
{
    const ZeltoObject cone = Make(ZELTO_TYPE_CONE);
    Doc().SetModified(false);
    // The first radius and the open flag are valid here, and only the second radius is not. If
    // fields were stored one by one until the first bad one, the upper radius would be 2 in the
    // check below instead of 0.
    EXPECT_EQ(SetBlock(cone, ZeltoConeBlock{0, ZELTO_BLOCK_VERSION, 2, kNotANumber, 1}), ZELTO_ERROR_RANGE);
    EXPECT_EQ(SetBlock(cone, ZeltoConeBlock{0, 200, 2, 3, 1}), ZELTO_ERROR_VERSION);
    // Setting what the object already has succeeds, but must not mark the document as modified;
    // the last check of this test covers this too.
    EXPECT_EQ(SetBlock(cone, BlockOf<ZeltoConeBlock>(cone)), ZELTO_OK);
    // The info carries no block here, while the flag in the next call asks for the block to be
    // set.
    ZeltoObjectInfo withoutBlock = InfoOf(cone);
    EXPECT_EQ(scene.SetObjectInfo(cone, &withoutBlock, ZELTO_SET_BLOCK), ZELTO_ERROR_NULL);

    EXPECT_EQ(Behind<Cone>(cone).GetUpperRadius(), 0);
    EXPECT_FALSE(Doc().IsModified());
}

TEST_F(TypeBlocks, ASectionIsSuppliedNodeByNode)
{
    ZeltoObject sweep = Make(ZELTO_TYPE_TRANSLATIONAL_SWEEP);
    auto block = BlockOf<ZeltoSweepBlock>(sweep);
    block.nodeCount = 4;
    // Entry makes a callback that the C block can hold from a lambda with captures. SetBlock calls
    // it once for each index below nodeCount, here 0 to 3.
    block.SupplyNode = Entry([&](ZeltoObject object, int index, ZeltoSectionNode* node) {
        // The callback runs in the middle of SetBlock, which still needs the object, so deleting
        // it is refused for the time being.
        EXPECT_EQ(scene.DeleteSceneObject(object), ZELTO_ERROR_NOT_NOW);
        *node = {double(index), double(index * index), ZELTO_SECTION_ON_CURVE};
        // A node whose supplier fails is left out and the others are kept, without failing
        // SetBlock. Of the indices 0 to 3, the nodes 0, 2 and 3 remain and close up.
        return index == 1 ? ZELTO_ERROR_FAILED : ZELTO_OK;
    });
    ASSERT_EQ(SetBlock(sweep, block), ZELTO_OK);

    sweep = SaveAndOpen(sweep);
    block = BlockOf<ZeltoSweepBlock>(sweep);
    ZeltoSectionNode node;
    EXPECT_EQ(block.nodeCount, 3);
    // Index 2 is now the node that was supplied as number 3, hence x = 3 and y = 3 * 3 = 9.
    ASSERT_EQ(block.GetNode(sweep, 2, &node), ZELTO_OK);
    EXPECT_EQ(std::tuple(node.x, node.y, node.flags), std::tuple(3, 9, ZELTO_SECTION_ON_CURVE));
    EXPECT_EQ(block.GetNode(sweep, 3, &node), ZELTO_ERROR_RANGE);
    // The node still held x = 3 from the successful call, so 0 shows that a refused index clears
    // the caller's record instead of leaving old values in it.
    EXPECT_EQ(node.x, 0);
    EXPECT_EQ(block.GetNode(Make(ZELTO_TYPE_CUBE), 0, &node), ZELTO_ERROR_NOT_AN_OBJECT);
    EXPECT_EQ(block.GetNode(sweep, 0, nullptr), ZELTO_ERROR_NULL);
}

TEST_F(TypeBlocks, ASectionTooShortForItsSplineIsSavedAndExported)
{
    for (const int type : {ZELTO_TYPE_TRANSLATIONAL_SWEEP, ZELTO_TYPE_ROTATIONAL_SWEEP, ZELTO_TYPE_TAPERING_SWEEP}) {
        for (int shape = 0; shape < 16; ++shape) {
            const ZeltoObject sweep = Make(type);
            auto block = BlockOf<ZeltoSweepBlock>(sweep);
            // The 16 shapes pair 0 to 3 nodes with four consecutive spline types. Shape 13, for
            // instance, has 13 / 4 = 3 nodes and the type 13 % 4 = 1 after linear.
            block.nodeCount = shape / 4, block.splineType = ZELTO_SPLINE_LINEAR + shape % 4;
            // Without captures the lambda converts to a plain function pointer by itself. The x
            // values alternate between 1 and 2, so three nodes do not lie on one line.
            block.SupplyNode = [](ZeltoObject, int index, ZeltoSectionNode* node) {
                *node = {1.0 + index % 2, double(index), 0};
                return 0;
            };
            EXPECT_EQ(SetBlock(sweep, block), ZELTO_OK);
        }
    }
    SaveAndOpen();
    // Three types with 16 shapes each make 48 objects; one that could not be written or read back
    // would be missing here.
    EXPECT_EQ(Doc().CountTopLevelObjects(), 48);
    EXPECT_TRUE(ExportPovScene(Doc(), "short.mdl", false));
}

TEST_F(TypeBlocks, APatchIsCopiedThroughItsBlockAndBadIndicesAreRefused)
{
    const ZeltoObject original = Make(ZELTO_TYPE_PATCH);
    Behind<Patch>(original).CreateFlatSheet(2, 1);
    // Copied by value, because the scene that owns the original is replaced when the file is
    // opened.
    const MeshData surface = Behind(original).GetCurrentWire().GetMesh();
    ZeltoObject copy = Make(ZELTO_TYPE_PATCH);
    auto block = BlockOf<ZeltoPatchBlock>(original);
    // The block came from the original, so its counts already fit. The suppliers pass each request
    // on to the getters of that same block, which read the original while the copy is being
    // filled.
    block.SupplyPoint =
        Entry([&](ZeltoObject, int index, ZeltoPatchPoint* point) { return block.GetPoint(original, index, point); });
    block.SupplySubPatch =
        Entry([&](ZeltoObject, int index, ZeltoSubPatch* part) { return block.GetSubPatch(original, index, part); });
    ASSERT_EQ(SetBlock(copy, block), ZELTO_OK);

    // The steps are changed together with a bad count. Both refusals must leave them alone, and
    // the value of 3 checked after reopening shows that 7 was not taken.
    block.uSteps = 7;
    // With one point fewer, the sub-patches still name the point that was dropped, so an index is
    // out of range.
    --block.pointCount;
    EXPECT_EQ(SetBlock(copy, block), ZELTO_ERROR_RANGE);
    block.pointCount = 100000;
    EXPECT_EQ(SetBlock(copy, block), ZELTO_ERROR_FAILED);

    const auto countDependent = [](const Patch& patch) {
        return std::ranges::count(patch.GetPointArray(), PatchPoint::Kind::Dependent, &PatchPoint::kind);
    };
    // Counted before the scene is saved and opened, since only the handle of the copy is carried
    // over.
    const auto dependent = countDependent(Behind<Patch>(original));
    const Patch& patch = Behind<Patch>(SaveAndOpen(copy));
    EXPECT_EQ(patch.GetUSteps(), 3);
    EXPECT_EQ(countDependent(patch), dependent);
    EXPECT_EQ(patch.GetCurrentWire().GetMesh().vertices, surface.vertices);
}

TEST_F(TypeBlocks, TrianglesComeByPointsByCornersOrFromAFile)
{
    ZeltoObject mesh = Make(ZELTO_TYPE_TRIANGLE_MESH);
    auto block = BlockOf<ZeltoTriangleMeshBlock>(mesh);
    // The supplier holds this by reference, so changing it later makes the same callback give a
    // bad index. With four points 3 is the last valid one and 4 is just past the end.
    int lastPoint = 3;
    block.triangleCount = 2, block.pointCount = 4;
    // The indices 0 to 3 give (0, 0), (1, 0), (0, 1) and (1, 1). The third coordinate is not
    // written and must come out as 0. The failure code is returned on purpose: unlike for section
    // nodes, it does not leave the point out here.
    block.SupplyPoint = Entry([](ZeltoObject, int index, double* point) {
        point[0] = index % 2, point[1] = index / 2;
        return ZELTO_ERROR_FAILED;
    });
    block.SupplyTriangle = Entry([&](ZeltoObject, int index, int32_t* points) {
        // The triangles are {1, 2, 0} and {1, 2, lastPoint}, which share the edge between the
        // points 1 and 2.
        points[0] = 1, points[1] = 2, points[2] = index ? lastPoint : 0;
        return 0;
    });
    ASSERT_EQ(SetBlock(mesh, block), ZELTO_OK);
    lastPoint = 4;
    EXPECT_EQ(SetBlock(mesh, block), ZELTO_ERROR_RANGE);
    EXPECT_EQ(Behind(mesh).GetCurrentWire().GetMesh().faces.size(), 2u);

    const ZeltoObject copy = Make(ZELTO_TYPE_TRIANGLE_MESH);
    // The block still carries the other two suppliers, and lastPoint is still the bad 4. That the
    // call succeeds shows that corners, when supplied, are used instead of points and indices.
    block.SupplyCorners =
        Entry([&](ZeltoObject, int index, double* corners) { return block.GetCorners(mesh, index, corners); });
    ASSERT_EQ(SetBlock(copy, block), ZELTO_OK);
    int32_t points[3];
    double point[3];
    ASSERT_EQ(block.GetTriangle(copy, 1, points), ZELTO_OK);
    // The point is looked up through the triangle's own index, because building from corners may
    // number the points differently than in the first mesh.
    ASSERT_EQ(block.GetPoint(copy, points[2], point), ZELTO_OK);
    EXPECT_EQ(ToVector(point), Vector3(1, 1, 0));
    // Two triangles bring six corners. The two on the common edge coincide in pairs and are
    // merged, which leaves 4 points.
    EXPECT_EQ(BlockOf<ZeltoTriangleMeshBlock>(copy).pointCount, 4);

    files.GetType(FileKind::TriangleMesh)->searchPath = folder.Path();
    WriteFile(folder.File("one.raw"), "0 0 0 1 0 0 0 1 0\n");
    // The suppliers stay in the block, but with load set the file decides: the mesh ends with the
    // one triangle of the file and not with two.
    block.load = 1;
    CopyText(block.file, "one.raw");
    ASSERT_EQ(SetBlock(mesh, block), ZELTO_OK);
    block = BlockOf<ZeltoTriangleMeshBlock>(SaveAndOpen(mesh));
    EXPECT_EQ(block.triangleCount, 1);
    EXPECT_STREQ(block.file, "one.raw");
}

TEST_F(TypeBlocks, SuppliedTrianglesTakeThePlaceOfTheFilesAndAreSavedCopiedAndRendered)
{
    WriteFile(folder.File("one.raw"), "0 0 0 1 0 0 0 1 0\n");
    files.GetType(FileKind::TriangleMesh)->searchPath = folder.Path();
    ZeltoObject mesh = Make(ZELTO_TYPE_TRIANGLE_MESH);
    auto block = BlockOf<ZeltoTriangleMeshBlock>(mesh);
    block.load = 1;
    CopyText(block.file, "one.raw");
    ASSERT_EQ(SetBlock(mesh, block), ZELTO_OK);
    // The mesh holds the triangle of the file at this point. Two supplied ones must replace it,
    // also in what is saved, although the block still has the file's name.
    block.load = 0, block.triangleCount = 2;
    block.SupplyCorners = [](ZeltoObject, int index, double* corners) {
        // Corners are nine numbers in a row, so 0, 4 and 8 are x of the first, y of the second and
        // z of the third corner. One third has no finite binary or decimal form, so a file that
        // drops digits is caught by the exact comparison below.
        corners[0] = corners[4] = 1.0 / 3, corners[8] = index;
        return 0;
    };
    ASSERT_EQ(SetBlock(mesh, block), ZELTO_OK);
    const MeshData wire = Behind(mesh).GetCurrentWire().GetMesh();
    ASSERT_EQ(wire.faces.size(), 2u);

    mesh = SaveAndOpen(mesh);
    EXPECT_EQ(Behind(mesh).GetCurrentWire().GetMesh(), wire);
    const QByteArray copied = session.GetFiles().CopyObject(Behind(mesh));
    EXPECT_EQ(session.GetFiles().PasteObject(copied)->GetCurrentWire().GetMesh(), wire);
    ASSERT_TRUE(ExportPovScene(Doc(), "a.mdl", false));
    // Four by four pixels without an output file are enough to make POV-Ray parse the exported
    // scene and build its objects.
    EXPECT_NO_THROW(RunPovray(folder.Path(), {"a.pov", "+W4", "+H4", "-F"}));
    ForEachDamagedCopy(copied.toStdString(), [&](const std::string& damaged) {
        // The result is not looked at. Pasting damaged bytes may fail or give some object, but it
        // has to return.
        session.GetFiles().PasteObject(QByteArray::fromStdString(damaged));
    });
}

TEST_F(TypeBlocks, ABlobTakesItsComponentsFromAFile)
{
    const ZeltoObject blob = Make(ZELTO_TYPE_BLOB);
    WriteFile(folder.File("bell.blb"), ReadFile(DataFile("../../assets/home/Blobs/Dumbbell.blb")));
    files.GetType(FileKind::Blob)->searchPath = folder.Path();
    auto block = BlockOf<ZeltoBlobBlock>(blob);
    block.load = 1;
    CopyText(block.file, "bell.blb");
    ASSERT_EQ(SetBlock(blob, block), ZELTO_OK);
    EXPECT_EQ(BlockOf<ZeltoBlobBlock>(SaveAndOpen(blob)).componentCount, 3);
    // Naming the file when the object is made must lead to the same components as loading it
    // through the block.
    EXPECT_EQ(BlockOf<ZeltoBlobBlock>(Make(ZELTO_TYPE_BLOB, "bell.blb")).componentCount, 3);
}

TEST_F(TypeBlocks, AMissingFileIsToldAndTheRestIsApplied)
{
    // The pointer to a member picks one plain value of each block type. It is set in the same
    // block as the missing file and must arrive even though the call reports an error, in contrast
    // to a value out of range, where nothing is applied.
    const auto load = [&]<class Block>(ZeltoObject object, double Block::*value) {
        auto block = BlockOf<Block>(object);
        block.load = 1, block.*value = 0.25;
        CopyText(block.file, "missing");
        const int result = SetBlock(object, block);
        EXPECT_EQ(BlockOf<Block>(object).*value, 0.25);
        return result;
    };
    EXPECT_EQ(load(Make(ZELTO_TYPE_BLOB), &ZeltoBlobBlock::threshold), ZELTO_ERROR_BLOB_FILE);
    EXPECT_EQ(load(Make(ZELTO_TYPE_TRIANGLE_MESH), &ZeltoTriangleMeshBlock::smoothingAngle), ZELTO_ERROR_MESH_FILE);
    EXPECT_EQ(load(Make(ZELTO_TYPE_HEIGHT_FIELD), &ZeltoHeightFieldBlock::waterLevel), ZELTO_ERROR_IMAGE_FILE);
}

TEST_F(TypeBlocks, AHeightFieldKeepsItsImageWhenTheNextIsMissing)
{
    files.GetType(FileKind::HeightField)->searchPath = folder.Path();
    WriteFile(folder.File("hill.tga"), MakeTarga(8, 8, [](int x, int) { return x << 20; }));
    const ZeltoObject field = Make(ZELTO_TYPE_HEIGHT_FIELD);
    EXPECT_EQ(SetBlock(field, ZeltoHeightFieldBlock{0, 107, 0, 1, 0, 1, "hill.tga"}), ZELTO_OK);
    // The second image cannot be loaded, so the object keeps the 8 by 8 one, and this is also what
    // the scene file gives back.
    EXPECT_EQ(SetBlock(field, ZeltoHeightFieldBlock{0, 107, 0, 1, 0, 1, "gone.tga"}), ZELTO_ERROR_IMAGE_FILE);
    EXPECT_EQ(Behind<HeightField>(SaveAndOpen(field)).GetImageWidth(), 8);
}

TEST_F(TypeBlocks, AHeightFieldTakesAnImageThatOnlyPovRayReads)
{
    files.GetType(FileKind::HeightField)->searchPath = folder.Path();
    // The file is empty, so no picture can be read from it. It is accepted all the same because it
    // exists, while a name without a file is refused just before.
    WriteFile(folder.File("dale.tif"), "");
    const ZeltoObject field = Make(ZELTO_TYPE_HEIGHT_FIELD);
    EXPECT_EQ(SetBlock(field, ZeltoHeightFieldBlock{0, 107, 0, 1, 0, 1, "gone.tif"}), ZELTO_ERROR_IMAGE_FILE);
    EXPECT_EQ(SetBlock(field, ZeltoHeightFieldBlock{0, 107, 0, 1, 0, 1, "dale.tif"}), ZELTO_OK);
    EXPECT_EQ(Behind<HeightField>(field).GetImageFile(), "dale.tif");
}

TEST_F(TypeBlocks, AMeshBlockFillsTheCallersBuilder)
{
    const ZeltoObject mesh = Make(ZELTO_TYPE_MESH);
    ZeltoMeshBuilderTable builder{};
    // A block of version 105 ends before the builder counts as part of it. The table was zeroed,
    // so the null mesh shows that the host left the pointer alone; with version 106 it fills the
    // table.
    auto block = Sized<ZeltoMeshBlock>(105);
    block.builder = &builder;
    InfoOf(mesh, &block);
    EXPECT_EQ(builder.mesh, nullptr);

    block.version = 106;
    InfoOf(mesh, &block);
    ASSERT_NE(builder.MeshBuildEdges, nullptr);
    builder.MeshAllocate(builder.mesh, 1, 0, 0, 0);
    builder.MeshAddVertex(builder.mesh, 1, 2, 3);
    // What is written through the builder becomes the object's mesh with this update, not earlier.
    EXPECT_EQ(scene.UpdateSceneObject(mesh, ZELTO_UPDATE_WIRE), ZELTO_OK);
    EXPECT_THAT(Behind<Mesh>(mesh).GetControlMesh().vertices, testing::ElementsAre(Vector3(1, 2, 3)));
}

TEST_F(TypeBlocks, BlobComponentsSurviveTheSceneFile)
{
    ZeltoObject blob = Make(ZELTO_TYPE_BLOB);
    auto block = BlockOf<ZeltoBlobBlock>(blob);
    block.componentCount = 3;
    block.SupplyComponent = [](ZeltoObject, int kind, ZeltoBlobComponent* part) {
        // The index doubles as the kind. Number 0 is no valid kind and is dropped, so three calls
        // leave two components: a sphere with strength -1 and a cylinder with strength -2.
        part->kind = kind, part->strength = -kind, part->cylinderRadius = 0.5;
        CopyVector(part->start, {1, 2, 3});
        CopyVector(part->end, {4, 5, 6});
        return 0;
    };
    ASSERT_EQ(SetBlock(blob, block), ZELTO_OK);

    blob = SaveAndOpen(blob);
    ZeltoBlobComponent sphere, cylinder;
    EXPECT_EQ(BlockOf<ZeltoBlobBlock>(blob).componentCount, 2);
    ASSERT_EQ(block.GetComponent(blob, 0, &sphere), ZELTO_OK);
    ASSERT_EQ(block.GetComponent(blob, 1, &cylinder), ZELTO_OK);
    // The supplier never sets a sphere radius. The 4 comes from the first number of the end point,
    // whose place in the record the radius shares.
    EXPECT_EQ(std::tuple(sphere.kind, sphere.strength, sphere.start[2], sphere.sphereRadius), std::tuple(1, -1, 3, 4));
    EXPECT_EQ(std::tuple(cylinder.kind, cylinder.end[2], cylinder.cylinderRadius), std::tuple(2, 6, 0.5));
}

TEST_F(TypeBlocks, AReferenceNeverComesToShowItself)
{
    const ZeltoObject cube = Make(ZELTO_TYPE_CUBE), group = Make(ZELTO_TYPE_GROUP), sphere = Make(ZELTO_TYPE_SPHERE);
    const ZeltoObject reference = Make(ZELTO_TYPE_REFERENCE, cube);
    scene.AddToGroup(group, reference, 0);
    int stranger = 0;
    // The reference itself and the group that contains it would both make it show itself without
    // end. The address of a local variable stands for a pointer that was never a handle and must
    // be turned down as well.
    for (const ZeltoObject target : {reference, group, ZeltoObject(&stranger)})
        EXPECT_EQ(SetBlock(reference, ZeltoReferenceBlock{0, 107, target, 0}), ZELTO_ERROR_NOT_AN_OBJECT);
    // Version 104 does not yet carry the target or the transform flag, so the null and the 0 given
    // here are ignored and the reference stays as it was.
    EXPECT_EQ(SetBlock(reference, ZeltoReferenceBlock{0, 104, nullptr, 0}), ZELTO_OK);
    EXPECT_EQ(BlockOf<ZeltoReferenceBlock>(reference).target, cube);
    EXPECT_TRUE(BlockOf<ZeltoReferenceBlock>(reference).inheritsTransform);

    EXPECT_EQ(SetBlock(reference, ZeltoReferenceBlock{0, 105, sphere, 0}), ZELTO_OK);
    // Moving the reference to the sphere must also take it off the cube's count.
    EXPECT_EQ(InfoOf(cube).referenceCount, 0);
    const auto block = BlockOf<ZeltoReferenceBlock>(SaveAndOpen(reference));
    // Opening the file makes new objects, so the target is recognized by its type and not by the
    // old handle.
    EXPECT_EQ(InfoOf(block.target).type, ZELTO_TYPE_SPHERE);
    EXPECT_FALSE(block.inheritsTransform);
}

TEST_F(TypeBlocks, ACameraFollowsObjectsAndBecomesTheRenderCamera)
{
    const ZeltoObject first = Make(ZELTO_TYPE_CAMERA), second = Make(ZELTO_TYPE_CAMERA), cube = Make(ZELTO_TYPE_CUBE);
    auto block = BlockOf<ZeltoCameraBlock>(second);
    block.lookAtReference = cube, block.isRenderCamera = 1, block.roll = 90;
    ASSERT_EQ(SetBlock(second, block), ZELTO_OK);
    // There is one render camera at a time, so choosing the second takes the role from the first.
    EXPECT_FALSE(BlockOf<ZeltoCameraBlock>(first).isRenderCamera);

    block = BlockOf<ZeltoCameraBlock>(SaveAndOpen(second));
    EXPECT_EQ(InfoOf(block.lookAtReference).type, ZELTO_TYPE_CUBE);
    EXPECT_TRUE(block.isRenderCamera);
    // A roll of 90 degrees turns the sky vector onto the x axis. Which way it points is left open,
    // hence the absolute value.
    EXPECT_GT(std::abs(block.sky[0]), 0.9);
}

TEST_F(TypeBlocks, ALightInACutIsWarnedOfWithoutAMessage)
{
    const ZeltoObject csg = Make(ZELTO_TYPE_CSG);
    scene.AddToGroup(csg, Make(ZELTO_TYPE_POINT_LIGHT), 0);
    // The warning comes back as the result, and the block is applied nevertheless. The user must
    // not see a message as well, since the caller has the code to act on.
    EXPECT_EQ(SetBlock(csg, ZeltoCsgBlock{0, 107, ZELTO_CSG_MERGE, 0}), ZELTO_WARNING_LIGHT_IN_CSG);
    const auto block = BlockOf<ZeltoCsgBlock>(csg);
    EXPECT_EQ(std::pair(block.operation, block.childCount), std::pair(3, 1));
    EXPECT_THAT(user.messages, testing::IsEmpty());
}

TEST_F(TypeBlocks, AMeshListsMaterialsOfTheScene)
{
    AddMaterial("Red"), AddMaterial("Blue");
    const ZeltoObject mesh = Make(ZELTO_TYPE_MESH);
    const auto block = BlockOf<ZeltoMeshBlock>(mesh);
    char name[ZELTO_NAME_SIZE], *buffer = name;
    EXPECT_EQ(block.AddMaterial(mesh, "Red"), ZELTO_OK);
    EXPECT_EQ(block.AddMaterial(mesh, "Blue"), ZELTO_OK);
    EXPECT_EQ(block.AddMaterial(mesh, "Red"), ZELTO_ERROR_MATERIAL_LISTED);
    EXPECT_EQ(block.AddMaterial(mesh, "Green"), ZELTO_ERROR_NO_MATERIAL);
    EXPECT_EQ(block.AddMaterial(Make(ZELTO_TYPE_CUBE), "Red"), ZELTO_ERROR_HANDLE);
    EXPECT_EQ(block.RemoveMaterial(mesh, "Red"), ZELTO_OK);
    EXPECT_EQ(block.RemoveMaterial(mesh, "Red"), ZELTO_ERROR_MATERIAL_NOT_LISTED);
    // With Red gone, Blue has moved up to index 0. The name is written into the caller's array,
    // which is passed by the address of a pointer.
    EXPECT_EQ(block.GetMaterial(mesh, 0, &buffer), ZELTO_OK);
    EXPECT_STREQ(name, "Blue");

    EXPECT_EQ(block.AddMaterial(mesh, "Red"), ZELTO_OK);
    MeshData faces = MakeCube();
    faces.faces[0].material = 1;
    Behind<Mesh>(mesh).SetControlMesh(faces);
    // A null name empties the whole list. The face was set to 1 above and has to fall back to 0,
    // or it would go on naming an entry that no longer exists.
    EXPECT_EQ(block.RemoveMaterial(mesh, nullptr), ZELTO_OK);
    EXPECT_EQ(block.GetMaterial(mesh, 0, &buffer), ZELTO_ERROR_END);
    EXPECT_EQ(Behind<Mesh>(mesh).GetControlMesh().faces[0].material, 0);
}

TEST_F(TypeBlocks, AUserDefinedObjectTellsItsSource)
{
    const ZeltoObject group = Make(ZELTO_TYPE_USER_OBJECT, BuildFile("share/zelto/UDO/Solids.udo").c_str());
    ASSERT_EQ(BlockOf<ZeltoGroupBlock>(group).childCount, 2);
    const auto block = BlockOf<ZeltoUserObjectBlock>(HandleOf(*Behind<Group>(group).GetChildAt(1)));
    EXPECT_STREQ(block.includeFile, "shapes2.inc");
    EXPECT_THAT(block.definition, testing::EndsWith("hedron"));
}

} // namespace
} // namespace zelto::test
