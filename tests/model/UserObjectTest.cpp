/*
 * Checks how user objects read their definitions from text files, what they report about bad ones,
 * and how their wires are thinned, shared and saved. The fixture is itself a scene: Describe
 * writes the definition file, Resolve binds an object to it as loading does, and Reopen sends the
 * whole scene through a save and a load in memory. Import is the other way in and is stricter
 * about surplus lines. Both leave an error text and whatever wire could be built.
 */
#include "foundation/files/Stream.h"
#include "materials/CTextureDoc.h"
#include "model/file/SceneFile.h"
#include "model/file/udo/UdoImport.h"
#include "model/wires/EdgeSample.h"
#include "support/DamagedCopies.h"
#include "support/TestScene.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

const std::string kVertices = "[A:Vertices]\n3\n0 0 0\n1e1, 0, +0\n0 1 0\n";
const std::string kWire = kVertices + "[a:EDGES]\n3\n0 1\n1 2\n2 0\n";
// Mixes section names in either case, an unknown section that must be passed over, one stretch
// with carriage returns, and a last line without an end.
const std::string kWhole = "; a comment\nIncludeFile \"Shapes.INC\"\nVERSION 1\n\n" + kWire +
                           "[A:Colors]\nRGB 1 2 3\n[A:Other]\nx\n[A:Faces]\n1\n  0 1 2\r\n"
                           "[A:Textures]\nUSESTEXTURE Wood\nusestexture Own defined\n"
                           "[A:Transforms]\nSCALE 2 2 2\nROT 0 0 90\nTRANS 1 2 3";

struct UserObjectTest : testing::Test, TestScene {
    UserObjectTest() : TestScene(MakeSceneMaterials) {}

    void Describe(const std::string& text) { WriteFile(home.File("UDO/a.udo"), text); }

    /// As an object of a saved scene finds its definition.
    UserObject& Resolve(const std::string& definition = "A", std::string_view file = "a.udo")
    {
        UserObject& object = Add<UserObject>();
        object.SetSource(file, definition);
        object.ResolveLinks();
        return object;
    }

    UserObject& Reopen(CZeltoDoc& into)
    {
        // The user object must be the first in the scene, or at(0) or the cast throws. The result
        // belongs to the document passed in and lasts no longer than it.
        Stream out, in;
        EXPECT_EQ(SaveScene(out, doc), FileStatus::Ok);
        in.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, out.GetBuffer());
        LoadReport report;
        EXPECT_EQ(LoadScene(in, into, report), FileStatus::Ok);
        return dynamic_cast<UserObject&>(*into.GetObjectList().at(0));
    }
};

TEST(EdgeSample, TakesEveryEdgeAtMostOnce)
{
    EXPECT_THAT(SampleEdges(10, 50), ElementsAre(0, 5, 2, 9, 4));
    EXPECT_THAT(SampleEdges(50, 1), ElementsAre());
    EXPECT_THAT(SampleEdges(0, 100), ElementsAre());

    std::vector<std::pair<int, int>> cases{{1000, 50}, {5'000'000, 1}};
    for (int width = 1; width <= 20; ++width)
        cases.emplace_back((1 << width) - 1, 100);
    for (const auto& [count, percent] : cases) {
        // Marks each index taken. One out of range makes at() throw, and one taken twice leaves
        // too few marks: 1000 edges at 50 percent must give 500 different ones. At 100 percent no
        // edge may be missed.
        std::vector<char> drawn(count);
        for (const int index : SampleEdges(count, percent))
            drawn.at(index) = 1;
        EXPECT_EQ(std::ranges::count(drawn, 1), int64_t{count} * percent / 100) << count;
    }
}

TEST_F(UserObjectTest, ReadsEverySection)
{
    Describe(kWhole);
    UserObject& object = Resolve();
    EXPECT_EQ(object.GetErrorText(), "None");
    const MeshData& mesh = object.GetCurrentWire().GetMesh();
    EXPECT_EQ(mesh.vertices.at(1), Vector3(10, 0, 0));
    EXPECT_EQ(mesh.normals.at(mesh.faces.at(0).normals[0]), Vector3(0, 0, 1));
    // The sum checks three vectors at once: (2, 2, 2) + (0, 0, 90) + (1, 2, 3) = (3, 4, 95).
    EXPECT_EQ(object.GetScale() + object.GetRotate() + object.GetTranslate(), Vector3(3, 4, 95));
    EXPECT_EQ(object.GetOwnColor(), 0x010203u);

    EXPECT_TRUE(doc.GetMaterials()->IsNameUsed("Wood"));
    EXPECT_FALSE(doc.GetMaterials()->IsNameUsed("Own"));
    EXPECT_EQ(doc.FindMissingMaterial(), nullptr);
    ResourceTable files;
    object.CollectResources(files);
    EXPECT_EQ(files, (ResourceTable{{"a.udo", FileKind::UserDefinedObject}, {"shapes.inc", FileKind::Include}}));
}

TEST_F(UserObjectTest, TellsWhatIsWrong)
{
    // Indices are checked against the vertices really read, not the number declared: with
    // 2000000000 declared and two given, vertex 2 is out of range. Edges read before an error
    // stay, so the huge edge count still shows 1. Resolve stops at the declared count, whereas
    // Import reports the line beyond it.
    const struct {
        std::string text;
        const char* error;
        int edges;
        const char* importError = nullptr; // where it differs
    } cases[] = {
        {"[A:Edges]\n1\n0 1\n", "No [xx:Vertices] section", 0},
        {"[A:Vertices]\n1\n0 0 0\n", "Not enough vertices (Line 2)", 0},
        {"[A:Vertices]\n2\n0 0 0\n0 nan 0\n", "Not enough vertices (Line 4)", 0},
        {kVertices + "[B:Edges]\n1\n0 1\n", "No [xx:Edges] section", 0},
        {kVertices + "[A:Edges]\n0\n", "Not enough edges (Line 7)", 0},
        {kVertices + "[A:Edges]\n99999999999\n0 1\n", "Not enough edges (Line 8)", 1},
        {kVertices + "[A:Edges]\n1\n0 -1\n", "Vertex out of range (Line 8)", 0},
        {kVertices + "[A:Edges]\n1\n0 3\n", "Vertex out of range (Line 8)", 0},
        {"[A:Vertices]\n2000000000\n0 0 0\n1 1 1\n[A:Edges]\n1\n0 2\n", "Vertex out of range (Line 7)", 0},
        {kWire + "[A:Faces]\n1\n0 1 2 3\n", "Vertex out of range (Line 13)", 0},
        {kWire + "[A:Faces]\n2\n0 1 2\n", "Unknown error!!", 3, "None"},
        {kWire + "0 1\n", "None", 3, "Too many edges (Line 11)"},
        {kVertices + "1 1 1\n[A:Edges]\n1\n0 1\n", "None", 1, "Too many vertices (Line 6)"},
        {"[B:Vertices]\n", "Section not found", 0},
    };
    for (int number = 0; const auto& each : cases) {
        const std::string path = home.File("UDO/" + std::to_string(++number));
        WriteFile(path, each.text);
        UserObject& object = Resolve("A", path);
        EXPECT_EQ(object.GetErrorText(), each.error) << each.text;
        EXPECT_EQ(object.GetShownEdgeCount(), each.edges) << each.text;
        object.Import(path, "A");
        EXPECT_EQ(object.GetErrorText(), each.importError ? each.importError : each.error) << each.text;
    }
    // No a.udo was written in this test, as the cases use numbered files.
    EXPECT_EQ(Resolve().GetErrorText(), "File not found");
}

TEST_F(UserObjectTest, AnImportTellsOfBadDefinitionsAndKeepsThem)
{
    Describe(kWire + "[B:Edges]\n");
    // B has no vertices, yet it becomes a child beside A and leaves a message. A file without a
    // section, or a folder, gives no object at all.
    const auto group = ImportUserObjects(doc, "a.udo");
    EXPECT_EQ(group->AsGroup()->GetChildCount(), 2);
    Describe("no section");
    EXPECT_EQ(ImportUserObjects(doc, "a.udo"), nullptr);
    EXPECT_EQ(ImportUserObjects(doc, home.Path()), nullptr);
    EXPECT_THAT(user.messages,
                ElementsAre(HasSubstr("B: No [xx:Vertices] section"), HasSubstr("a.udo"), HasSubstr("File not found")));
}

TEST_F(UserObjectTest, PassesOverADefinitionWhoseNameNoSceneCouldStore)
{
    // The zero character is added as a char, because inside the literal it would end the text
    // there. With both odd names dropped, A is alone and comes back without a group around it.
    Describe(kWire + "[" + std::string(255, 'B') + ":Vertices]\n[C" + '\0' + ":Vertices]\n");
    const auto imported = ImportUserObjects(doc, "a.udo");
    EXPECT_EQ(imported->GetType(), ObjectType::UserObject);
    EXPECT_EQ(imported->GetName(), "A");
}

TEST_F(UserObjectTest, IsSavedWithItsDetailAndNotTransformedAgain)
{
    Describe(kWhole);
    UserObject& object = Resolve();
    object.SetTranslate(7, 0, 0);
    // The edges shown are rounded down: 3 * 70 / 100 is 2, and 3 * 1 / 100 is 0. The translation
    // must stay 7, 0, 0 instead of taking the file's TRANS again.
    for (const auto& [detail, edges] : {std::pair(UserObject::kSceneDetail, 3), {70, 2}, {1, 0}}) {
        object.SetDetailOverride(detail);
        CZeltoDoc again(context);
        const UserObject& read = Reopen(again);
        EXPECT_EQ(read.GetDetailOverride(), detail);
        EXPECT_EQ(read.GetShownEdgeCount(), edges);
        EXPECT_EQ(read.GetTranslate(), Vector3(7, 0, 0));
    }

    // The scene still loads without the definition; only the object carries the error.
    std::filesystem::remove(home.File("UDO/a.udo"));
    CZeltoDoc without(context);
    EXPECT_EQ(Reopen(without).GetError(), UdoError::FileNotFound);
}

TEST_F(UserObjectTest, EqualObjectsShareAWireUntilTheFileChanges)
{
    Describe(kWire);
    WriteFile(home.File("UDO/b.udo"), kWire);
    const auto revision = [](const Object& object) { return object.GetCurrentWire().GetRevision(); };
    const UserObject& first = Resolve();
    EXPECT_NE(revision(Resolve("A", "b.udo")), revision(first));
    EXPECT_EQ(revision(Resolve()), revision(first));

    Describe("; moved down\n" + kVertices + "[A:Edges]\n1\n2 1\n");
    int from = 0, to = 0;
    EXPECT_TRUE(Resolve().GetShownEdge(0, from, to));
    EXPECT_EQ(std::pair(from, to), std::pair(2, 1));

    SceneSettings settings;
    settings.wireDensity = 50;
    doc.SetSettings(settings);
    Update();
    // One edge means that the first object still has the three it read earlier, as 3 * 50 / 100 is
    // 1. The single edge of the rewritten file would give 0.
    EXPECT_EQ(first.GetCurrentWire().GetMesh().edges.size(), 1u);

    CZeltoDoc pasted(context);
    AddTo<UserObject>(pasted).Import(home.File("UDO/b.udo"), "A");
    // The pasted object is thinned by the density of the document it enters.
    EXPECT_EQ(doc.Merge(pasted, {}).at(0)->GetCurrentWire().GetMesh().edges.size(), 1u);
}

TEST_F(UserObjectTest, ADamagedFileGivesASoundWireOrNone)
{
    int number = 0;
    ForEachDamagedCopy(kWhole, [&](const std::string& bytes) {
        const std::string path = home.File(std::to_string(++number));
        WriteFile(path, bytes);
        UserObject object(doc);
        object.Import(path, "A");
        const MeshData& mesh = object.GetCurrentWire().GetMesh();
        // The comparison as size_t also catches a negative index, which would turn into a huge
        // number. A mesh without edges passes.
        for (const WireEdge& edge : mesh.edges)
            EXPECT_LT(std::max<size_t>(edge.from, edge.to), mesh.vertices.size());
    });
}

} // namespace
} // namespace zelto::test
