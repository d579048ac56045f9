#include "editing/Transformation.h"
#include "editing/structure/SceneStructure.h"
#include "model/AllObjects.h"
#include "plugins/PluginFixture.h"
#include "support/Solids.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr char kThreePoints[] = "v 0 0 0\nv 1.5 0 0\nv 0 2 3\n";

struct ObjExample : PluginFixture {
    ObjExample()
    {
        CopyPlugin("examples/plugins/obj.so");
        host.LoadPlugins();
        FilesInterface& kind = *manager.GetInterfaces<FilesInterface>().at(0);
        files.AddType({kind.GetTable().fileKind = 1000, kind.GetId(), "OBJ", "obj", preferences.Get()});
    }

    template <class Kind>
    int Run()
    {
        user.chosenFile = path;
        return manager.GetInterfaces<Kind>().at(0)->GetTable().Command();
    }
    int Import(const std::string& text)
    {
        WriteFile(path, text);
        return Run<ImportInterface>();
    }
    const MeshData& MeshNamed(const std::string& name)
    {
        return dynamic_cast<Mesh&>(*Doc().FindObjectByName(name)).GetControlMesh();
    }

    const std::string path = folder.File("model.obj");
};

TEST_F(ObjExample, EveryFormOfIndexIsReadAndZIsUp)
{
    ASSERT_EQ(Import(std::string("\xEF\xBB\xBF") + kThreePoints +
                     "vt 0.5\r\nvn 0 1 0 # up\nusemtl x\nf 1 2 3\n"
                     "o Empty\nf 1 2\nf\no Second\nv 9 9 9\nf 3\nf 1/1/1 2//1 -1/-1/-1\nf 4//1 2//1 1//1"),
              ZELTO_OK);
    EXPECT_EQ(Doc().CountTopLevelObjects(), 2);
    EXPECT_THAT(MeshNamed("model").vertices, ElementsAre(Vector3(0, 0, 0), Vector3(1.5, 0, 0), Vector3(0, -3, 2)));
    const MeshData& second = MeshNamed("Second");
    EXPECT_THAT(second.vertices, ElementsAre(Vector3(0, 0, 0), Vector3(1.5, 0, 0), Vector3(9, -9, 9)));
    EXPECT_THAT(second.normals, ElementsAre(Vector3(0, 0, 1)));
    EXPECT_EQ(second.faces.size(), 2U);
    EXPECT_EQ(second.edges.size(), 3U);
    EXPECT_FALSE(session.IsBatching());
    EXPECT_TRUE(user.GetProgress().GetEntries().empty());
}

TEST_F(ObjExample, ALargerFaceIsSplitWithinItsOutline)
{
    // An L, from a corner that does not see all others, over several lines.
    ASSERT_EQ(Import("v 3 0 0\nv 3 1 0\nv 1 1 0\nv 1 3 0\nv 0 3 0\nv 0 0 0\nf 1 2\\\n 3 4 \\\r\n5 6\n"), ZELTO_OK);
    const MeshData& mesh = MeshNamed("model");
    double area = 0;
    for (const auto& face : mesh.faces) {
        const auto corner = [&](int index) { return mesh.vertices[face.vertices[index]]; };
        area += CrossProduct(corner(1) - corner(0), corner(2) - corner(0)).Length() / 2;
    }
    EXPECT_EQ(mesh.faces.size(), 4U);
    EXPECT_DOUBLE_EQ(area, 5);
}

TEST_F(ObjExample, AQuadThatIsNoConvexOneCoversWhatItShould)
{
    for (const char* third : {"0.5 0.5 0", "1 1 0"}) { // a corner that points inwards, or is straight
        for (const char* face : {"1 2 3 4", "2 3 4 1", "3 4 1 2", "4 1 2 3"}) {
            SCOPED_TRACE(testing::Message() << third << ", " << face);
            ASSERT_EQ(Import(fmt::format("o {0}/{1}\nv 0 0 0\nv 2 0 0\nv {0}\nv 0 2 0\nf {1}\n", third, face)),
                      ZELTO_OK);
            const MeshData& mesh = MeshNamed(fmt::format("{}/{}", third, face));
            ASSERT_EQ(mesh.faces.at(0).CornerCount(), 4);
            EXPECT_NEAR(Measure(mesh).area, Measure(mesh).areaVector.Length(), 1e-9);
            EXPECT_EQ(mesh.normals, std::vector{Vector3(0, -1, 0)});
        }
    }
}

TEST_F(ObjExample, ADamagedFileIsNamedWithItsLineAndAddsNothing)
{
    for (const char* line : {"v 1 2", "v 1 2 x", "v 1 2 3x", "vn 1 nan 0", "v 1e999 0 0", "f 1 2 4", "f 0 1 2",
                             "f -4 1 2", "f 1/1 2/1 3/1", "f 1 2 3.5", "f 1///1 2 3", "f 99999999999999999999 1 2"}) {
        SCOPED_TRACE(line);
        EXPECT_NE(Import(std::string(kThreePoints) + "f 1 2 3\no More\n" + line + "\nf 1 2 3\n"), ZELTO_OK);
        ASSERT_EQ(user.GetProgress().GetEntries().size(), 1U);
        EXPECT_THAT(user.GetProgress().GetEntries()[0].text, HasSubstr("model.obj, line 6: "));
    }
    EXPECT_NE(Import(kThreePoints), ZELTO_OK);
    EXPECT_EQ(Doc().CountTopLevelObjects(), 0);

    session.SelectObject(&Create(ObjectType::Cube));
    EXPECT_TRUE(user.GetProgress().GetEntries().empty());
}

TEST_F(ObjExample, ObjectsAreWrittenWhereTheyStandInTheWorld)
{
    const auto place = [&](Object& object, const Transformation& to) {
        session.Edit(&object, Change::Transform, [&] { to.ApplyTo(object); });
    };
    Object &cube = Create(ObjectType::Cube), &hidden = Create(ObjectType::Sphere);
    auto& group = static_cast<Group&>(Create(ObjectType::Group));
    Create(ObjectType::Light);
    SceneStructure(session).AddObjectToGroup(cube, group);
    hidden.SetExported(false);
    cube.SetCoordinates(std::make_unique<Coordinates>(cube));
    cube.GetCoordinates()->SetTranslate(0, 1, 2);
    cube.GetCoordinates()->SetRotate({15, 0, 0});
    place(cube, {{-1, 2, 3}, {10, 20, 30}, {4, 5, 6}});
    place(group, {{1, 1, 2}, {0, 40, 0}, {-7, 0, 1}});
    Object& reference = *session.CreateNewObject(ObjectType::ObjectRef, {.target = &cube});
    place(reference, {{1, 1, 1}, {0, 0, 90}, {0, 20, 0}});
    const std::pair<std::string, Matrix4> expected[] = {
        {cube.GetName(), cube.GetEffectiveMatrix()},
        {reference.GetName(), cube.GetLocalMatrix() * reference.GetMatrix()}};

    ASSERT_EQ(Run<ExportInterface>(), ZELTO_OK);
    session.GetFiles().NewScene();
    ASSERT_EQ(Run<ImportInterface>(), ZELTO_OK);
    EXPECT_EQ(Doc().CountTopLevelObjects(), 2);
    for (const auto& [name, matrix] : expected) {
        const MeshData& mesh = MeshNamed(name);
        EXPECT_EQ(mesh.faces.size(), 6U);
        for (const Vector3& vertex : mesh.vertices) {
            const Vector3 own = vertex * InverseOf(matrix);
            EXPECT_LT((Vector3(std::abs(own.x), std::abs(own.y), std::abs(own.z)) - Vector3(1.0)).Length(), 1e-4);
        }
        for (const auto& face : mesh.faces) { // also of a mirrored object, all face outwards
            const auto corner = [&](int index) { return mesh.vertices[face.vertices[index]]; };
            const Vector3 outwards = corner(0) - matrix.Row(3);
            EXPECT_GT(DotProduct(CrossProduct(corner(1) - corner(0), corner(2) - corner(0)), outwards), 0);
            EXPECT_GT(DotProduct(mesh.normals.at(face.normals[0]), outwards), 0);
        }
    }
}

} // namespace
} // namespace zelto::test
