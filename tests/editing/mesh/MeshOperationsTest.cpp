#include "editing/mesh/FaceDrags.h"
#include "editing/mesh/MeshClipboard.h"
#include "editing/mesh/operations/FaceOperations.h"
#include "editing/mesh/operations/PointOperations.h"
#include "editing/mesh/operations/UVOperations.h"
#include "editing/mesh/operations/Welding.h"
#include "model/file/SceneFile.h"
#include "model/subdivision/MeshSubdivider.h"
#include "support/Solids.h"
#include "support/VectorMatchers.h"

#include <gmock/gmock.h>

#include <random>

using namespace zelto;
using testing::ElementsAre;

namespace {

enum CubeFace { kTop, kRight, kBottom, kLeft, kBack, kFront };

/// From -1 to 1, wound outwards. The bits of a vertex's index are its x, y and z; a face's material is its index.
MeshData MakeCube()
{
    MeshData cube;
    for (int index = 0; index < 8; ++index)
        cube.vertices.emplace_back(index & 1 ? 1 : -1, index & 2 ? 1 : -1, index & 4 ? 1 : -1);
    constexpr std::array<int, 4> kQuads[] = {{4, 5, 7, 6}, {1, 3, 7, 5}, {0, 2, 3, 1},
                                             {0, 4, 6, 2}, {2, 6, 7, 3}, {0, 1, 5, 4}};
    for (const auto& [a, b, c, d] : kQuads) {
        WireFace& face = cube.AddFace(a, b, c, d);
        face.material = int16_t(cube.faces.size() - 1);
    }
    return cube;
}

struct MeshOperations : testing::Test {
    MeshData mesh;
    MeshSelection selection;

    MeshOperations() { Use(MakeCube()); }

    void Use(MeshData data)
    {
        mesh = std::move(data);
        RebuildHalfEdges(mesh);
        selection.ResetMarks(mesh);
    }

    void Mark(SelectMode mode, const std::vector<int>& elements)
    {
        selection.SetSelectMode(mesh, mode);
        selection.ResetMarks(mesh);
        selection.Apply(mesh, elements, PickAction::Add);
    }

    void MarkEdge(int a, int b)
    {
        Mark(SelectMode::Points, {a, b});
        selection.SetSelectMode(mesh, SelectMode::Edges);
    }

    std::vector<WireEdge> SharpEdges() const
    {
        std::vector<WireEdge> edges = mesh.edges;
        std::erase_if(edges, [](const WireEdge& edge) { return !edge.flags; });
        return edges;
    }

    auto Counts() const
    {
        return std::array{int(mesh.vertices.size()), mesh.CountFaceKinds().quads, mesh.CountFaceKinds().triangles};
    }
    bool HasVertex(const Vector3& point) const
    {
        return std::ranges::any_of(mesh.vertices, [&](const Vector3& vertex) { return vertex.NearlyEquals(point); });
    }
};

TEST_F(MeshOperations, MarksAreConvertedAndHiddenFacesPassedOver)
{
    Mark(SelectMode::Faces, {kTop});
    for (const SelectMode mode : {SelectMode::Edges, SelectMode::Points, SelectMode::Edges}) {
        selection.SetSelectMode(mesh, mode);
        EXPECT_EQ(selection.CountMarked(), 4);
    }
    selection.SetSelectMode(mesh, SelectMode::Faces);
    EXPECT_THAT(selection.GetMarked(), ElementsAre(kTop));

    EXPECT_TRUE(HideMarkedFaces(mesh, selection));
    EXPECT_EQ(SharpEdges().size(), 4u);
    selection.MarkAll(mesh);
    EXPECT_EQ(selection.CountMarked(), 5);
    HideMarkedFaces(mesh, selection);
    EXPECT_TRUE(mesh.edges.empty());
}

TEST_F(MeshOperations, ExtrudingBuildsWallsAroundARegionOrAroundEachFace)
{
    Mark(SelectMode::Faces, {kTop});
    ExtrudeFaces(mesh, selection, true);
    MoveFacesAlongNormal(mesh, selection, 0.5, true);
    EXPECT_THAT(Counts(), ElementsAre(12, 10, 0));
    EXPECT_EQ(std::ranges::count(mesh.vertices, 1.5, &Vector3::z), 4);
    EXPECT_THAT(selection.GetMarked(), ElementsAre(kTop));
    EXPECT_TRUE(SharpEdges().empty()) << "it is closed";

    for (const bool together : {true, false}) {
        Use(MakeCube());
        Mark(SelectMode::Faces, {kTop, kRight});
        ExtrudeFaces(mesh, selection, together);
        EXPECT_THAT(Counts(), ElementsAre(together ? 14 : 16, together ? 12 : 14, 0));
    }
    selection.MarkAll(mesh);
    EXPECT_FALSE(CanExtrude(mesh, selection, true));
}

TEST_F(MeshOperations, ExtrudingFacesThatTouchAtACornerLeavesNoSpareVertex)
{
    MeshData bow;
    bow.vertices = {{0, 0, 1}, {1, 0, 1}, {1, 1, 1}, {-1, 0, 1}, {-1, -1, 1}};
    bow.AddFace(0, 1, 2);
    bow.AddFace(0, 3, 4);
    Use(bow);
    selection.MarkAll(mesh);
    ExtrudeFaces(mesh, selection, true);
    EXPECT_THAT(Counts(), ElementsAre(10, 6, 2));
}

TEST_F(MeshOperations, InsettingMovesEachSideInwards)
{
    Mark(SelectMode::Faces, {kTop});
    ExtrudeFaces(mesh, selection, false);
    InsetFaces(mesh, selection, 0.25);
    EXPECT_TRUE(HasVertex({0.75, 0.75, 1}) && HasVertex({-0.75, 0.75, 1}) && HasVertex({-0.75, -0.75, 1}));

    Use(MakeCube());
    selection.MarkAll(mesh);
    InsetFaces(mesh, selection, 0.3);
    EXPECT_TRUE(HasVertex({0.8, 0.8, 0.8}) && HasVertex({-0.8, 0.8, -0.8})) << "neighbors shrink together";
}

TEST_F(MeshOperations, InsettingLeavesACornerOnAStraightLineInPlace)
{
    for (double angle = 0; angle < 1.5; angle += 0.05) { // most directions are rounded
        const Vector3 along(3 * std::cos(angle), 3 * std::sin(angle), 1), aside(-along.y, along.x, 0);
        MeshData quad;
        quad.vertices = {{}, along * 0.3, along, aside};
        quad.AddFace(0, 1, 2, 3);
        Use(quad);
        selection.MarkAll(mesh);
        InsetFaces(mesh, selection, 0.2);
        EXPECT_EQ(mesh.vertices[1], quad.vertices[1]) << angle;
        EXPECT_NE(mesh.vertices[2], quad.vertices[2]);
    }
}

TEST_F(MeshOperations, InsettingADartMovesItsNotchInwardsToo)
{
    MeshData dart;
    dart.vertices = {{0, 0, 0}, {4, -1, 0}, {1, 0, 0}, {4, 1, 0}};
    for (const bool flipped : {false, true}) {
        dart.faces.clear();
        flipped ? dart.AddFace(3, 2, 1, 0) : dart.AddFace(0, 1, 2, 3);
        Use(dart);
        selection.MarkAll(mesh);
        InsetFaces(mesh, selection, 0.05);
        EXPECT_LT(mesh.vertices[2].x, 1);
        EXPECT_GT(mesh.vertices[0].x, 0);
    }
}

TEST_F(MeshOperations, CollapsingKeepsMaterialsAndCreases)
{
    MarkEdge(5, 7);
    SetEdgeCrease(mesh, selection, true);
    Mark(SelectMode::Points, {3, 7});
    CollapsePoints(mesh, selection);
    EXPECT_THAT(Counts(), ElementsAre(7, 4, 2));
    EXPECT_EQ(mesh.vertices[3], Vector3(1, 1, 0));
    EXPECT_EQ(mesh.faces[kBack].material, kBack);
    MarkEdge(5, 3);
    EXPECT_EQ(GetCreaseState(mesh, selection), TagState::All);
    selection.MarkAll(mesh);
    EXPECT_EQ(GetCreaseState(mesh, selection), TagState::Some);
    EXPECT_EQ(SharpEdges().size(), 1u);
}

TEST_F(MeshOperations, SplittingLeavesTagsWithTheirVerticesAndSides)
{
    Mark(SelectMode::Points, {6});
    SetCornerFlags(mesh, selection, true);
    MarkEdge(5, 7);
    SetEdgeCrease(mesh, selection, true);
    ASSERT_TRUE(CanSplitEdge(mesh, selection));
    SplitEdge(mesh, selection);
    EXPECT_THAT(Counts(), ElementsAre(9, 4, 6));
    EXPECT_THAT(SharpEdges(),
                testing::UnorderedElementsAre(WireEdge{8, 5, WireEdge::kCrease}, WireEdge{8, 7, WireEdge::kCrease}));
    Mark(SelectMode::Points, {6});
    EXPECT_EQ(GetCornerState(mesh, selection), TagState::All);
    selection.ToggleMarks(mesh);
    EXPECT_EQ(GetCornerState(mesh, selection), TagState::None);

    mesh.AddFace(0, 1, 7);
    Use(mesh);
    MarkEdge(0, 1);
    Mark(SelectMode::Edges, {selection.GetMarked().front()});
    EXPECT_FALSE(CanSplitEdge(mesh, selection)) << "three faces";
}

TEST_F(MeshOperations, SplittingABentFlatQuadLeavesFlatPieces)
{
    MeshData quad;
    quad.vertices = {{0, 0, 0}, {1, 0, 0}, {1, 1, 1}, {0, 1, 0}};
    quad.AddFace(0, 1, 2, 3);
    quad.ComputeNormals();
    Use(quad);
    MarkEdge(0, 1);
    SplitEdge(mesh, selection);
    ASSERT_EQ(mesh.normals.size(), 3u);
    for (const WireFace& face : mesh.faces)
        for (const int corner : {0, 1, 2})
            EXPECT_EQ(mesh.normals[face.normals[corner]], mesh.GetFaceNormal(face));
}

TEST_F(MeshOperations, AHoleIsClosedWithFacesThatLookOutwards)
{
    for (const std::vector<int>& hole : {std::vector<int>{kTop}, {kTop, kRight}}) {
        Use(MakeCube());
        Mark(SelectMode::Faces, hole);
        const std::vector<int> rim = selection.GetMarkedVertices(mesh);
        EXPECT_EQ(CountOrphansAfterDelete(mesh, selection), 0);
        DeleteFaces(mesh, selection, true);
        Mark(SelectMode::Points, rim);
        CreateFaces(mesh, selection, FindFaceLoop(mesh, selection));
        EXPECT_TRUE(SharpEdges().empty());
        EXPECT_EQ(selection.GetMarked(), rim);
        EXPECT_EQ(mesh.faces.size(), hole.size() == 1 ? 6u : 8u);
    }
    Use(MakeCube());
    mesh.vertices[5] = {-0.5, 0.5, 1}; // now the top has a corner that points inwards
    Mark(SelectMode::Faces, {kTop});
    DeleteFaces(mesh, selection, true);
    Mark(SelectMode::Points, {4, 5, 6, 7});
    CreateFaces(mesh, selection, FindFaceLoop(mesh, selection));
    EXPECT_TRUE(SharpEdges().empty());

    Use(MakeCube());
    Mark(SelectMode::Points, {0, 1, 3, 7, 6});
    EXPECT_TRUE(FindFaceLoop(mesh, selection).empty()) << "an open chain";
}

TEST_F(MeshOperations, TwoTrianglesMergeIntoAQuadWithTheirTags)
{
    MeshData pair;
    pair.vertices = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    pair.AddFace(0, 1, 2).material = 3;
    pair.AddFace(0, 2, 3).sideTags = {1, 1, 0, 0};
    Use(pair);
    selection.MarkAll(mesh);
    MergeTriangles(mesh, selection, FindMergedQuad(mesh, selection).value());
    ASSERT_EQ(mesh.faces.size(), 1u);
    EXPECT_THAT(mesh.faces[0].vertices, ElementsAre(2, 3, 0, 1));
    EXPECT_THAT(mesh.faces[0].sideTags, ElementsAre(1, 0, 0, 0));
    EXPECT_EQ(mesh.faces[0].material, 3);
    EXPECT_EQ(selection.CountMarked(), 1);
}

TEST_F(MeshOperations, AMergedQuadCoversWhatItsTrianglesDid)
{
    for (const double bend : {1.0, 2.0}) { // a corner that points inwards, or is straight
        MeshData pair;
        pair.vertices = {{0, 0, 0}, {4, 0, 0}, {bend, bend, 0}, {0, 4, 0}};
        pair.AddFace(0, 1, 2);
        pair.AddFace(0, 2, 3);
        Use(pair);
        selection.MarkAll(mesh);
        MergeTriangles(mesh, selection, FindMergedQuad(mesh, selection).value());
        EXPECT_NEAR(Measure(mesh).area, Measure(pair).area, 1e-9);
    }
}

TEST_F(MeshOperations, AFlatQuadIsLitRightWhereverItBeginsAndBends)
{
    for (const double bend : {-1e-7, 0.0, 1e-7, 1.0}) { // from a straight corner to one that points inwards
        for (int first = 0; first < 4; ++first) {
            SCOPED_TRACE(testing::Message() << bend << ", " << first);
            MeshData quad;
            quad.vertices = {{0, 0, 0}, {1, bend, 0}, {2, 0, 0}, {1, 2, 0}};
            quad.AddFace(first, (first + 1) % 4, (first + 2) % 4, (first + 3) % 4);
            quad.ComputeNormals();
            EXPECT_THAT(quad.normals, ElementsAre(test::IsNear(Vector3(0, 0, 1), 1e-9)));
            Use(quad);
            Mark(SelectMode::Faces, {0});
            MoveFacesAlongNormal(mesh, selection, 2, true);
            EXPECT_THAT(mesh.vertices.at(0), test::IsNear(Vector3(0, 0, 2), 1e-9));
        }
    }
    MeshData twisted;
    twisted.vertices = {{0, 0, 0}, {1, 0, 0}, {0, 1, 1}, {1, 1, 1}};
    twisted.AddFace(0, 1, 2, 3);
    twisted.ComputeNormals();
    EXPECT_NEAR(twisted.normals.at(0).Length(), 1, 1e-9);
}

TEST_F(MeshOperations, FacesAreMirroredAndFlattened)
{
    Matrix4 toWorld;
    MatTranslate(toWorld, {3, 0, 0});
    selection.MarkAll(mesh);
    MirrorFaces(mesh, selection, 0, toWorld, true);
    EXPECT_EQ(mesh.vertices[7], Vector3(-7, 1, 1));
    EXPECT_EQ(mesh.GetFaceNormal(mesh.faces[kTop]), Vector3(0, 0, 1));

    const MeshData before = mesh;
    FlattenFaces(mesh, selection);
    EXPECT_EQ(mesh, before) << "the normals cancel out";
    Use(MakeCube());
    Mark(SelectMode::Faces, {kTop, kRight});
    FlattenFaces(mesh, selection);
    EXPECT_TRUE(HasVertex({0.5, 1, 0.5}) && HasVertex({1.5, 1, -0.5}));
}

TEST_F(MeshOperations, NormalsOfATurnedFaceStayWhenOnlyItsWindingWasWrong)
{
    const std::pair<std::vector<int>, void (*)(MeshData&, MeshSelection&)> cases[] = {
        {{kTop}, FlipFaces}, {{kLeft}, UnifyMesh}, {{kTop, kRight, kBottom, kLeft, kBack, kFront}, InvertMesh}};
    for (const auto& [wrong, mend] : cases) {
        Use(MakeCube());
        mesh.ComputeNormals();
        const MeshData right = mesh;
        for (const int face : wrong)
            FlipFace(mesh.faces[face]);
        Mark(SelectMode::Faces, wrong);
        mend(mesh, selection);
        EXPECT_TRUE(mesh.faces == right.faces && mesh.normals == right.normals) << wrong.size();
    }
}

TEST_F(MeshOperations, TheWeldGridFindsTheClustersOfAPlainSearch)
{
    std::mt19937 random(3);
    std::uniform_real_distribution<double> place(-1, 1);
    MeshData cloud;
    for (int i = 0; i < 400; ++i)
        cloud.vertices.push_back({place(random), place(random), place(random)});
    Use(cloud);
    Mark(SelectMode::Points, {});
    selection.MarkAll(mesh);
    for (const double radius : {0.0, 0.03, 0.1, 0.3, 1e300}) {
        std::vector<std::vector<int>> plain, found;
        for (int point = 0; point < 400; ++point) {
            const auto isNear = [&](int member) {
                return (cloud.vertices[member] - cloud.vertices[point]).Length() < 2 * radius;
            };
            const auto cluster =
                std::ranges::find_if(plain, [&](const auto& members) { return std::ranges::any_of(members, isNear); });
            (cluster == plain.end() ? plain.emplace_back() : *cluster).push_back(point);
        }
        for (const WeldCluster& cluster : BuildWeldClusters(mesh, selection, WeldTarget::Points, radius))
            found.push_back(cluster.members);
        EXPECT_EQ(found, plain) << radius;
    }
}

TEST_F(MeshOperations, TheSearchForWeldsTellsItsProgress)
{
    Mark(SelectMode::Points, {1, 3, 7});
    std::vector<int> steps;
    BuildWeldClusters(mesh, selection, WeldTarget::Points, 0.1, [&](int step) { steps.push_back(step); });
    EXPECT_THAT(steps, ElementsAre(-3, 1, 2, 3, 0));
}

TEST_F(MeshOperations, WeldingAnEdgeMakesItsQuadsTriangles)
{
    Mark(SelectMode::Points, {3, 7});
    WeldPoints(mesh, selection, BuildWeldClusters(mesh, selection, WeldTarget::Points, 1.01));
    EXPECT_THAT(Counts(), ElementsAre(7, 4, 2));
    EXPECT_EQ(mesh.vertices.back(), Vector3(1, 1, 0));
}

TEST_F(MeshOperations, JoiningOppositeCornersTakesTheirQuadAway)
{
    for (const bool weld : {false, true}) {
        Use(MakeCube());
        Mark(SelectMode::Points, {4, 7});
        if (weld)
            WeldPoints(mesh, selection, BuildWeldClusters(mesh, selection, WeldTarget::Points, 9));
        else
            CollapsePoints(mesh, selection);
        EXPECT_EQ(mesh.faces.size(), 5u);
        EXPECT_TRUE(MeshSubdivider::AnalyzeMesh(mesh)) << "or it could not be subdivided";
    }
}

TEST_F(MeshOperations, WeldingASeamLeavesItSmooth)
{
    MeshData halves;
    halves.vertices = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    halves.normals = {{0, 0, 1}, {1, 0, 1}, {1, 1, 1}, {0, 0, 1}, {1, 1, 1}, {0, 1, 1}};
    halves.AddFace(0, 1, 2);
    halves.AddFace(3, 4, 5);
    for (WireFace& face : halves.faces)
        face.normals = face.vertices;
    Use(halves);
    Mark(SelectMode::Points, {0, 2, 3, 4});
    WeldPoints(mesh, selection, BuildWeldClusters(mesh, selection, WeldTarget::Points, 0.1));
    EXPECT_THAT(Counts(), ElementsAre(4, 0, 2));
    EXPECT_EQ(mesh.normals, halves.normals);

    Use(halves);
    Mark(SelectMode::Points, {0, 3});
    CollapsePoints(mesh, selection);
    EXPECT_THAT(Counts(), ElementsAre(5, 0, 2));
    EXPECT_EQ(mesh.normals, halves.normals);
}

TEST_F(MeshOperations, UVsAreGeneratedAndJoinedWithoutTouchingOtherFaces)
{
    GenerateUVs(mesh, selection, UVMapping::Spherical);
    EXPECT_TRUE(mesh.texCoords[mesh.faces[kBack].texCoords[2]].NearlyEquals({0.125, 0.695913, 0}));
    GenerateUVs(mesh, selection, UVMapping::YZ);
    EXPECT_EQ(mesh.texCoords.size(), 8u);
    EXPECT_EQ(ProjectUV(UVMapping::XZ, {1, 2, 3}, {{0, 0, 3}, {4, 4, 3}}), Vector3(0.25, 0, 0));

    mesh.faces[kRight].texCoords[0] = -1; // only partly mapped
    const Vector3 neighbors = mesh.texCoords[mesh.faces[kRight].texCoords[2]];
    Mark(SelectMode::Faces, {kTop});
    GenerateUVs(mesh, selection, UVMapping::XY);
    EXPECT_EQ(mesh.texCoords.size(), 12u);
    selection.MarkAllUVs();
    MirrorUVs(mesh, selection, 0);
    EXPECT_EQ(mesh.texCoords[mesh.faces[kTop].texCoords[0]], Vector3(1, 0, 0));
    CollapseUVs(mesh, selection);
    EXPECT_EQ(mesh.texCoords.size(), 9u);
    EXPECT_EQ(mesh.texCoords.back(), Vector3(0.5, 0.5, 0));
    EXPECT_EQ(mesh.texCoords[mesh.faces[kRight].texCoords[2]], neighbors);

    Mark(SelectMode::Faces, {kRight});
    selection.MarkAllUVs();
    EXPECT_EQ(selection.CountMarkedUVs(), 3);
}

TEST_F(MeshOperations, TheBoxMappingGivesEachSideOfACubeItsOwnPlace)
{
    // The column and the row of each face in the cross.
    constexpr std::pair<int, int> kPlaces[] = {{1, 1}, {2, 1}, {3, 1}, {0, 1}, {1, 2}, {1, 0}};
    const auto expectPlaces = [&] {
        for (int face = kTop; face <= kFront; ++face) {
            const auto& corners = mesh.faces[face].texCoords;
            const PointBounds box = *BoundsOf(mesh.texCoords, corners);
            const auto [column, row] = kPlaces[face];
            EXPECT_TRUE(box.min.NearlyEquals({column / 4.0, row / 3.0, 0})) << face;
            EXPECT_TRUE(box.max.NearlyEquals({(column + 1) / 4.0, (row + 1) / 3.0, 0})) << face;
        }
    };
    GenerateUVs(mesh, selection, UVMapping::Box);
    expectPlaces();
    EXPECT_EQ(mesh.texCoords.size(), 14u) << "the cross is in one piece";
    Mark(SelectMode::Faces, {kTop, kRight, kBottom, kLeft, kBack, kFront});
    GenerateUVs(mesh, selection, UVMapping::Box);
    expectPlaces();
}

TEST_F(MeshOperations, TheMappingsAroundAnAxisTearNoFaceAtTheirSeamOrTip)
{
    Mark(SelectMode::Points, {4, 5, 6, 7});
    CollapsePoints(mesh, selection); // a pyramid
    for (const UVMapping mapping : {UVMapping::Spherical, UVMapping::Cylindrical}) {
        GenerateUVs(mesh, selection, mapping);
        for (const WireFace& face : mesh.faces) {
            if (face.CornerCount() == 4)
                continue; // the base goes all the way around
            const PointBounds box = *BoundsOf(mesh.texCoords, std::span(face.texCoords).first(3));
            EXPECT_NEAR(box.max.x - box.min.x, 0.25, 1e-9);
        }
    }
}

TEST_F(MeshOperations, FacesTravelThroughABlockWithTheirMaterials)
{
    Mark(SelectMode::Faces, {kTop, kRight});
    const QByteArray block = WriteMeshBlock(CopyFaces(mesh, selection, {"Oak", "Iron"}));
    std::vector<std::string> materials{"Iron"};
    PasteFaces(mesh, selection, materials, ReadMeshBlock(block).value());
    EXPECT_THAT(Counts(), ElementsAre(14, 8, 0));
    EXPECT_THAT(materials, ElementsAre("Iron", "Oak"));
    EXPECT_THAT(selection.GetMarked(), ElementsAre(6, 7));
    EXPECT_EQ(mesh.faces[6].material, 1);
    EXPECT_EQ(mesh.faces[7].material, 0);

    for (int length = 0; length < block.size(); ++length)
        EXPECT_FALSE(ReadMeshBlock(block.first(length))) << length;
    for (const auto& [place, byte] : {std::pair{0, 9}, {4, kSceneFileVersion + 1}, {6, 0x80}})
        EXPECT_FALSE(ReadMeshBlock(QByteArray(block).replace(place, 1, QByteArray(1, char(byte))))) << place;
}

TEST_F(MeshOperations, RandomRunsKeepEveryIndexInRangeAndEveryNumberFinite)
{
    std::mt19937 random(1);
    const auto below = [&](int count) { return int(random() % count); };
    const auto faces = [&] { return selection.CountMarked(SelectMode::Faces); };
    const auto points = [&] { return selection.CountMarked(SelectMode::Points); };
    const auto weld = [&](WeldTarget target) { return BuildWeldClusters(mesh, selection, target, 0.3 * below(5)); };
    const auto when = [](bool enabled, auto operation) {
        if (enabled)
            operation();
    };
    const std::function<void()> steps[] = {
        [&] { selection.SetSelectMode(mesh, SelectMode(1 + below(3))); },
        [&] { selection.ToggleMarks(mesh); },
        [&] { selection.ToggleUVMarks(); },
        [&] { selection.UnmarkAll(mesh); },
        [&] { when(points() > 1, [&] { CollapsePoints(mesh, selection); }); },
        [&] {
            when(points() > 2 && !FindFaceLoop(mesh, selection).empty(),
                 [&] { CreateFaces(mesh, selection, FindFaceLoop(mesh, selection)); });
        },
        [&] { when(CanSplitEdge(mesh, selection), [&] { SplitEdge(mesh, selection); }); },
        [&] { SetEdgeCrease(mesh, selection, below(2)); },
        [&] { when(points() > 1, [&] { WeldPoints(mesh, selection, weld(WeldTarget::Points)); }); },
        [&] { when(faces() > 0, [&] { DeleteFaces(mesh, selection, below(2)); }); },
        [&] { FlipFaces(mesh, selection); },
        [&] { FlattenFaces(mesh, selection); },
        [&] {
            when(FindMergedQuad(mesh, selection).has_value(),
                 [&] { MergeTriangles(mesh, selection, *FindMergedQuad(mesh, selection)); });
        },
        [&] { below(2) ? void(HideMarkedFaces(mesh, selection)) : ShowAllFaces(mesh, selection); },
        [&] { below(2) ? InvertMesh(mesh, selection) : UnifyMesh(mesh, selection); },
        [&] { when(faces() > 0, [&] { ExtrudeFaces(mesh, selection, below(2)); }); },
        [&] { when(faces() > 0, [&] { MoveFacesAlongNormal(mesh, selection, 0.5, below(2)); }); },
        [&] { InsetFaces(mesh, selection, 0.1); },
        [&] { when(faces() > 0, [&] { DetachUVs(mesh, selection); }); },
        [&] { when(selection.CountMarkedUVs() > 1, [&] { WeldUVs(mesh, selection, weld(WeldTarget::UVs)); }); },
        [&] { GenerateUVs(mesh, selection, UVMapping(below(6))); },
    };

    for (int run = 0; run < 300; ++run) {
        Use(MakeCube());
        if (run % 2 == 1)
            mesh.ComputeNormals();
        for (int step = 0; step < 25; ++step) {
            for (int picks = below(4); picks > 0 && selection.GetElementCount() > 0; --picks)
                selection.Apply(mesh, std::array{below(selection.GetElementCount())}, PickAction::Add);
            const int chosen = below(std::size(steps));
            steps[chosen]();
            SCOPED_TRACE(testing::Message() << "run " << run << ", step " << step << ": " << chosen);

            // Reading checks every index, and turns what is not finite into 0.
            const std::optional<CopiedFaces> read = ReadMeshBlock(WriteMeshBlock({{}, mesh}));
            ASSERT_TRUE(read && read->mesh == mesh);
            MeshData rebuilt = mesh;
            MeshSelection recounted = selection;
            recounted.RebuildKeepingMarks(rebuilt);
            ASSERT_EQ(rebuilt.edges, mesh.edges);
            ASSERT_EQ(recounted.GetElementCount(), selection.GetElementCount());
            ASSERT_EQ(selection.CountMarked(), std::ssize(selection.GetMarked()));
            ASSERT_TRUE(std::ranges::equal(recounted.GetUVSelection(), selection.GetUVSelection(), {}, &UVEntry::index,
                                           &UVEntry::index));
        }
    }
}

} // namespace
