/*
 * Checks the mesh from single triangles up to its saved record. House gives most mesh tests a
 * small known shape: they flip it, append it, pick from it, or save and reload it through a memory
 * stream. Point joining, the builder and the half-edge table have tests of their own. In a face,
 * index -1 stands for "none", as in the fourth corner of a triangle.
 */
#include "foundation/files/Stream.h"
#include "foundation/mesh/HalfEdgeTable.h"
#include "foundation/mesh/MeshBuilder.h"
#include "foundation/mesh/TriangleArea.h"
#include "support/DamagedCopies.h"
#include "support/MemoryStreams.h"

#include <gtest/gtest.h>

namespace zelto {
namespace {

/// A unit square at z = 0 and a triangle beside it, both facing up.
MeshData House()
{
    MeshData mesh;
    mesh.vertices = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}, {0.5, 2, 0}};
    mesh.texCoords = {{0.25, 0.5, 0}};
    mesh.AddFace(0, 1, 2, 3).sideTags = {1, 0, 0, 0};
    // Runs along 3 to 2, against the square's 2 to 3, so both face the same way and share that
    // edge.
    mesh.AddFace(3, 2, 4).texCoords = {0, -1, 0, -1};
    mesh.BuildEdges();
    mesh.ComputeNormals();
    return mesh;
}

std::string RecordOf(const MeshData& mesh)
{
    return test::BytesWritten([&](Stream& stream) { mesh.Save(stream); });
}

bool LoadRecord(MeshData& mesh, const std::string& record)
{
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary, record);
    return mesh.Load(stream);
}

TEST(TriangleArea, OnlyWhatRoundingMakesOfALineHasNoArea)
{
    const Vector3 along(0.1, 0.2, 0.7), across(0, 1, 0);
    // The limit has to grow with the triangle: at each size the collinear points count as flat,
    // and a shift of 1e-12 of that size does not.
    for (const double size : {1e-6, 1.0, 1e6}) {
        for (const Vector3& from : {Vector3(), Vector3(0.3, 5, 1 / 3.0) * size}) {
            const Vector3 b = from + along * size, c = from + along * (3 * size);
            EXPECT_TRUE(HasNoArea(from, b, c));
            EXPECT_TRUE(HasNoArea(c, from, from));
            EXPECT_FALSE(HasNoArea(from, b + across * (1e-12 * size), c));
        }
    }
    // The products overflow a double here, and such a triangle is treated as having no area.
    EXPECT_TRUE(HasNoArea({1e300, 0, 0}, {0, 1e300, 0}, {}));
}

TEST(Mesh, FlippingKeepsCreasesOnTheirEdges)
{
    for (const int last : {3, -1}) {
        WireFace face{.vertices = {0, 1, 2, last}, .cornerTags = {0, 2, 0, 0}, .sideTags = {1, 0, 0, 0}};
        const WireFace before = face;
        // Vertex 0 stays first and the others reverse: 0, 1, 2, 3 becomes 0, 3, 2, 1. The side
        // between 0 and 1 is then the last one, and its tag must move from index 0 to the end.
        FlipFace(face);
        const int end = face.CornerCount() - 1;
        EXPECT_EQ(face.vertices[end], 1);
        EXPECT_EQ(face.cornerTags[end], 2);
        EXPECT_EQ(face.sideTags[end], 1) << "the side from vertex 1 back to vertex 0";
        FlipFace(face);
        EXPECT_EQ(face, before);
    }
}

TEST(Mesh, EveryTwistedQuadIsUntwisted)
{
    MeshData mesh = House();
    WireFace face = mesh.faces[0];
    // The vertices start in ascending order, so the loop passes through all 24 orders. A quad left
    // crossed would have halves that cancel out, and no unit normal.
    do {
        WireFace quad = face;
        mesh.UntwistQuad(quad);
        EXPECT_NEAR(mesh.GetFaceNormal(quad).Length(), 1, 1e-9);
    } while (std::ranges::next_permutation(face.vertices).found);
}

TEST(Mesh, AppendedFacesKeepTheirPointsAndThePickFindsTheNearest)
{
    MeshData mesh = House(), upper = House();
    // Four sides and three, less the shared one.
    EXPECT_EQ(mesh.edges.size(), 6u);
    for (Vector3& vertex : upper.vertices)
        vertex.z = 2;
    upper.Flip();
    mesh.Append(upper);
    // Flipping turned 0, -1, 0 into 0, 0, -1. Appending then added 1, the number of texture points
    // already there, to the real indices and left -1 alone.
    EXPECT_EQ(mesh.faces[3].texCoords, (std::array{1, 1, -1, -1}));
    EXPECT_EQ(mesh.normals[mesh.faces[2].normals[3]], Vector3(0, 0, -1));
    EXPECT_EQ(mesh.GetFaceCentre(mesh.faces[2]), Vector3(0.5, 0.5, 2));

    const auto pick = [&](double x) { return mesh.PickFace({x, 0.8, 5}, {0, 0, -2}); };
    EXPECT_EQ(pick(0.2).value().face, 2);
    // The distance is in units of length, not multiples of the direction, whose length is 2: from
    // z = 5 to z = 2 is 3. The flipped face is hit from behind and still counts.
    EXPECT_EQ(pick(0.2).value().distance, 3);
    mesh.faces[2].flags = WireFace::kHidden;
    EXPECT_EQ(pick(0.9).value().point, Vector3(0.9, 0.8, 0));
    EXPECT_FALSE(pick(1.1));
}

TEST(Mesh, TheRecordComesBack)
{
    const std::string record = RecordOf(House());
    // Past the first 20 bytes come 24 for each vertex, normal and texture point, 10 for each edge
    // and 100 for each face.
    EXPECT_EQ(record.size(), 20u + (5 + 2 + 1) * 24 + 6 * 10 + 2 * 100);
    MeshData mesh;
    EXPECT_TRUE(LoadRecord(mesh, record));
    EXPECT_EQ(mesh, House());
}

TEST(Mesh, ABoundlessPointIsSavedAsItWillBeRead)
{
    MeshData mesh, read;
    mesh.vertices = {{1, 2, -std::numeric_limits<double>::infinity()}};
    const std::string record = RecordOf(mesh);
    ASSERT_TRUE(LoadRecord(read, record));
    // The infinite coordinate need not come back as such; what matters is that saving the loaded
    // mesh gives the same bytes again.
    EXPECT_EQ(RecordOf(read), record);
}

TEST(Mesh, ADamagedRecordGivesAnEmptyOrAUsableMesh)
{
    const std::string record = RecordOf(House());
    test::ForEachDamagedCopy(record, [&](const std::string& damaged) {
        // Starts filled, so a failed load must also clear what was there before.
        MeshData mesh = House();
        if (!LoadRecord(mesh, damaged)) {
            EXPECT_EQ(mesh, MeshData());
            return;
        }
        // A copy that is shorter or longer than the original may not load.
        EXPECT_EQ(damaged.size(), record.size());
        for (const WireFace& face : mesh.faces) {
            // Signed comparison, because -1 is a valid entry for an absent corner.
            EXPECT_LT(std::ranges::max(face.vertices), std::ssize(mesh.vertices));
            EXPECT_LT(std::ranges::max(face.normals), std::ssize(mesh.normals));
        }
    });
    MeshData mesh;
    // Puts the largest signed 32-bit number, low byte first, at the head of the record.
    EXPECT_FALSE(LoadRecord(mesh, "\xff\xff\xff\x7f" + record.substr(4)));
}

TEST(PointList, FindsNearPointsAcrossCellBorders)
{
    // The two points lie just to either side of x, so they may fall into different cells and must
    // still be joined. At 1e300 the offsets vanish, and the same point has to be found again.
    for (const double x : {0.0, 1.0, 0.5e-5, -1.5e-5, 12345.000005, 1e300}) {
        PointList points;
        EXPECT_EQ(points.Add(Vector3(x - 4e-8)), 0);
        EXPECT_EQ(points.Add(Vector3(x + 4e-8)), 0) << x;
    }
    PointList points;
    points.Add({});
    EXPECT_EQ(points.Add({0, 2e-7, 0}), 1);
}

TEST(MeshBuilder, JoinsPointsAndSkipsFlatTriangles)
{
    MeshBuilder builder;
    // The last two corners are 1e-9 apart and become one point, so the quad yields a single
    // triangle.
    builder.AddQuad({0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {1, 1, 1e-9});
    builder.AddTriangle({0, 0, 0}, {1, 1, 0}, {0, 1, 0}, true);
    builder.AddWireEdge({0, 0, 0}, {6e-17, 0, 0});
    const MeshData mesh = builder.Finish();
    EXPECT_EQ(std::tuple(mesh.vertices.size(), mesh.faces.size(), mesh.edges.size()), std::tuple(4u, 2u, 3u));
    EXPECT_EQ(mesh.normals[mesh.faces[1].normals[2]], Vector3(0, 0, 1));
}

TEST(HalfEdgeTable, LinksOnlyTheEdgeThatRunsBack)
{
    HalfEdgeTable table;
    table.Init(3);
    table.AddHalfEdge(1, 0, 0, 2);
    table.AddHalfEdge(1, 2, 0, 1);
    table.LinkOpposite(1, 0, 5, 3);
    // Face 0 owns this half-edge itself, so it is not linked as its own opposite and -1 stays. The
    // list runs from newest to oldest, which is why the linked one comes second.
    table.LinkOpposite(1, 2, 0, 3);
    const HalfEdge* newest = table.GetList(1);
    EXPECT_EQ(newest->oppositeFace, -1);
    EXPECT_EQ(std::pair(newest->next->oppositeFace, newest->next->oppositeCorner), std::pair(5, 3));
}

} // namespace
} // namespace zelto
