/*
 * Checks how the host turns a plugin's answers into the vertices, edges, faces and normals of a
 * wire. PluginObjectWireSize, set here through AnswerCounts, comes first: it gives either real
 * counts or a constant that chooses a protocol, and this decides which build entry is called. That
 * entry then passes its geometry to functions of the host, which check each piece. The tests
 * compare both the answers to these calls and the finished mesh.
 */
#include "plugins/objects/KindFixture.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

using WireProtocols = KindFixture;

// A unit square whose corners run counter-clockwise when seen from positive z. Its normals and
// texture coordinates are zero until a test fills them in.
constexpr ZeltoQuadRecord kUnitQuad{ZELTO_FACE_VERSION, 0, {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}}, {}, {}};

TEST_F(WireProtocols, LinesShareTheirEndsAndOneWithoutLengthGivesNoEdge)
{
    AnswerCounts(ZELTO_WIRE_LINES, ZELTO_WIRE_LINES);
    kind.table->PluginObjectBuildLines = Entry([&](ZeltoHandle, ZeltoObject object, ZeltoAddLineFunction add) {
        // The third line begins and ends at the same point. It is accepted with ZELTO_OK and yet
        // gives no edge.
        for (const ZeltoLine& line : {ZeltoLine{{0, 0, 0}, {1, 0, 0}}, {{1, 0, 0}, {1, 1, 0}}, {{1, 1, 0}, {1, 1, 0}}})
            EXPECT_EQ(add(object, &line), ZELTO_OK);
        const ZeltoLine endless{{7, 0, 0}, {INFINITY, 0, 0}};
        EXPECT_EQ(add(object, &endless), ZELTO_ERROR_RANGE);
        // The line is out of range here as well, so this answer shows that the object is checked
        // before the line.
        EXPECT_EQ(add(&object, &endless), ZELTO_ERROR_NOT_AN_OBJECT);
        EXPECT_EQ(add(object, nullptr), ZELTO_ERROR_NULL);
        ZeltoObjectTransform transform{};
        transform.version = ZELTO_TRANSFORM_VERSION;
        EXPECT_EQ(scene->GetObjectTransform(object, &transform), ZELTO_OK) << "though it is not in the scene yet";
        ZeltoObject made = nullptr;
        // Objects can be read during a build but none can be created.
        EXPECT_EQ(scene->CreateSceneObject(ZELTO_TYPE_CUBE, nullptr, &made), ZELTO_ERROR_NOT_NOW);
        return 0;
    });
    const MeshData& mesh = CreateThing().GetCurrentWire().GetMesh();
    // Six ends were passed, and equal ones are merged into three vertices in the order of their
    // first use.
    EXPECT_THAT(mesh.vertices, ElementsAre(IsAt(0, 0, 0), IsAt(1, 0, 0), IsAt(1, 1, 0)));
    EXPECT_THAT(mesh.edges, ElementsAre(WireEdge{0, 1}, WireEdge{1, 2}));
}

TEST_F(WireProtocols, ALooseFacesCornersRunTheWayOfItsNormal)
{
    // Without flags the corners of the square count as facing negative z. ZELTO_FACE_NORMALS lets
    // the given normal of +1 decide instead, and ZELTO_FACE_REVERSED turns either result round.
    const std::pair<int, double> kCases[] = {
        {0, -1}, {ZELTO_FACE_REVERSED, 1}, {ZELTO_FACE_NORMALS, 1}, {ZELTO_FACE_NORMALS | ZELTO_FACE_REVERSED, -1}};
    for (const auto& [flags, z] : kCases) {
        ZeltoQuadRecord quad = kUnitQuad;
        quad.flags = flags | ZELTO_FACE_TEX_COORDS;
        for (int corner = 0; corner < 4; ++corner) {
            // The normals are filled in for all cases, so the first two rows also prove that they
            // are ignored without their flag.
            quad.normals[corner][2] = 1;
            // Texture coordinates equal to the positions make the check below possible: if the
            // host reverses the corners, each coordinate has to move along with its vertex.
            std::copy_n(quad.corners[corner], 3, quad.texCoords[corner]);
        }
        const MeshData& mesh = Build(ZELTO_WIRE_QUADS, [&](auto object, auto& table) { table.AddQuad(object, &quad); });
        ASSERT_THAT(mesh.faces, SizeIs(1));
        const WireFace& face = mesh.faces[0];
        EXPECT_THAT(mesh.normals, ElementsAre(IsAt(0, 0, z))) << flags;
        EXPECT_THAT(mesh.GetFaceNormal(face), IsAt(0, 0, z)) << flags;
        for (int corner = 0; corner < 4; ++corner)
            EXPECT_THAT(mesh.texCoords[face.texCoords[corner]], IsAt(mesh.vertices[face.vertices[corner]]));
    }
}

TEST_F(WireProtocols, LooseFacesShareTheirSidesAndBadOnesAreLeftOut)
{
    const MeshData& mesh = Build(ZELTO_WIRE_QUADS, [](ZeltoObject object, ZeltoMeshBuilderTable& table) {
        table.AddQuad(object, &kUnitQuad);
        ZeltoTriangleRecord triangle{199, 0, {{0, 0, 0}, {1, 0, 0}, {0, 0, 1}}, {}, {}};
        EXPECT_EQ(table.AddTriangle(object, &triangle), ZELTO_OK);
        // Moves the third corner onto the first. The triangle is accepted but adds no face, just
        // like a line without length.
        triangle.corners[2][2] = 0;
        EXPECT_EQ(table.AddTriangle(object, &triangle), ZELTO_OK) << "with two equal corners";
        triangle.corners[2][2] = NAN;
        EXPECT_EQ(table.AddTriangle(object, &triangle), ZELTO_ERROR_RANGE);
        for (const int version : {0, 200}) {
            triangle.version = version;
            EXPECT_EQ(table.AddTriangle(object, &triangle), ZELTO_ERROR_VERSION);
        }
    });
    // The square gives 4 vertices and 4 edges. The good triangle shares one side with it and adds
    // 1 vertex and 2 edges, which makes 5 and 6.
    EXPECT_THAT(mesh.faces, SizeIs(2));
    EXPECT_THAT(mesh.vertices, SizeIs(5));
    EXPECT_THAT(mesh.edges, SizeIs(6));
}

TEST_F(WireProtocols, CountsBoundWhatIsAddedAndBadEdgesAreDropped)
{
    std::vector<int> answers;
    kind.table->PluginObjectBuildWire = Entry([&](ZeltoHandle, ZeltoObject object, auto addVertex, auto addEdge) {
        for (const double x : {1.0, double(NAN), 2.0, 3.0})
            answers.push_back(addVertex(object, x, 0, 0));
        for (const auto& [from, to] : {std::pair{0, 1}, {0, 2}, {-1, 1}, {1, 0}})
            answers.push_back(addEdge(object, from, to));
        return 0;
    });
    AnswerCounts(2, 3);
    const MeshData& mesh = CreateThing().GetCurrentWire().GetMesh();
    // The refused NAN uses up no index, so 2.0 becomes 1 and 3.0 becomes 2. That last index lies
    // beyond the two vertices announced, so it is answered but the vertex is not kept.
    EXPECT_THAT(std::exchange(answers, {}), ElementsAre(0, ZELTO_ERROR_RANGE, 1, 2, 0, 0, 0, 1));
    EXPECT_THAT(mesh.vertices, ElementsAre(IsAt(1, 0, 0), IsAt(2, 0, 0)));
    // Of the four edges, one names the vertex that was not kept, one a negative index, and the
    // last is the first edge backwards.
    EXPECT_THAT(mesh.edges, ElementsAre(WireEdge{0, 1}));

    // Protocol constants that do not match, a count far too large and edges without vertices all
    // give an empty mesh, and the build entry is not even called, as the empty answers show.
    for (const auto& [vertices, edges] : {std::pair{ZELTO_WIRE_LINES, ZELTO_WIRE_MESH}, {INT32_MAX, 1}, {0, 4}}) {
        AnswerCounts(vertices, edges);
        EXPECT_EQ(CreateThing().GetCurrentWire().GetMesh(), MeshData());
    }
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(WireProtocols, WithoutTheProtocolsEntryTheWireIsEmpty)
{
    for (const int protocol : {ZELTO_WIRE_LINES, ZELTO_WIRE_MESH, ZELTO_WIRE_QUADS}) {
        // The plugin chooses a protocol but no build entry has been set, so the host must test the
        // entry before calling it.
        AnswerCounts(protocol, protocol);
        EXPECT_TRUE(CreateThing().GetCurrentWire().IsEmpty());
    }
}

} // namespace
} // namespace zelto::test
