#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/SceneFolder.h"
#include "enginehost/render/SceneTranslator.h"
#include "enginehost/render/WorkFolder.h"
#include "foundation/files/PovIncludeFolder.h"
#include "foundation/text/QtText.h"
#include "model/wires/Shapes.h"
#include "povray/ExportFixture.h"

#include <fmt/format.h>

namespace zelto::test {
namespace {

/// Of the scene "demo.pov" in that folder.
std::string DigestOf(const std::string& folder)
{
    const WorkFolder work;
    RenderRequest request;
    request.folder = QDir(ToQString(folder));
    request.scene = "demo.pov";
    const SceneFolder place(request, work);
    SceneTranslator translator(place, work);
    translator.Translate(request.scene);
    return translator.FinishDigest().toStdString();
}

class SceneDigest : public testing::Test {
protected:
    std::string Digest(const std::string& text)
    {
        WriteFile(folder.File("demo.pov"), text);
        return DigestOf(folder.Path());
    }

    const TempFolder folder;
    const std::string objects = "// ********  MATERIALS  *******\n";
};

TEST_F(SceneDigest, PassesOverCommentsAndBlanks)
{
    EXPECT_EQ(Digest("// Monday\n sphere { 0, 1 }"), Digest("sphere { 0,1 /* box { 0, 1 } */ }\n\n//"));
    EXPECT_NE(Digest("sphere { 0, 1 } box { 0, 1 }"), Digest("box { 0, 1 } sphere { 0, 1 }"));
    EXPECT_NE(Digest("sphere { 1, 1 }"), Digest("sphere { -1, 1 }"));
}

TEST_F(SceneDigest, KnowsTheFilesThatWereExportedAndNotThoseThatTheSceneWrote)
{
    const std::string text = "#include \"m.inc\" png \"m.png\"";
    WriteFile(folder.File("m.inc"), "sphere { 0, 1 }");
    WriteFile(folder.File("m.png"), "old");
    const std::string first = Digest(text);
    WriteFile(folder.File("demo.pov-files/m.inc"), "");
    EXPECT_EQ(Digest(text), first);
    WriteFile(folder.File("m.png"), "newer");
    const std::string second = Digest(text);
    EXPECT_NE(second, first);
    WriteFile(folder.File("m.inc"), "sphere { 0, 2 }");
    EXPECT_NE(Digest(text), second);
}

TEST_F(SceneDigest, ToleratesWhatUndoLeavesInAnExportedScene)
{
    WriteFile(folder.File("demo.in1"), "#declare A = sphere { 0, 1 }");
    const std::string first = Digest(objects + "#declare A = sphere { 0, 1 } object { A } box { 1, 2 }");
    for (const char* same :
         {"box { 1, 2 } #include \"demo.in1\" object { A }",
          "#declare B = texture { C } texture { D } #declare A = sphere { 0, 1 } box { 1, 2 } object { A }",
          "#declare A_2 = sphere { 0, 1 } object { A_2 } box { 1, 2 }"})
        EXPECT_EQ(Digest(objects + same), first) << same;
}

TEST_F(SceneDigest, ToleratesAnotherOrderOfFilesThatIncludeTheSameOne)
{
    for (const char* shared : {"colors.inc", "library.inc"}) { // of povray's own, and found by povray alone
        WriteFile(folder.File("sub/one.inc"), fmt::format("#include \"{}\" #declare One = box {{ 1, 2 }}", shared));
        WriteFile(folder.File("sub/two.inc"), fmt::format("#include \"{}\" #declare Two = torus {{ 2, 1 }}", shared));
        const std::string one = "#include \"sub/one.inc\" object { One }",
                          two = "#include \"sub/two.inc\" object { Two }";
        EXPECT_EQ(Digest(objects + one + two), Digest(objects + two + one)) << shared;
    }
}

TEST_F(SceneDigest, ToleratesUnusedMaterialsBesideEachOfPovraysOwnFiles)
{
    const std::string place = FindPovIncludeFolder();
    QStringList names = QDir(ToQString(place)).entryList({"*.inc"});
    for (const char* name : {"meshmaker.inc", "strings.inc"}) // include what the scene tells their macros
        ASSERT_TRUE(names.removeOne(name));
    for (const QString& name : names) {
        for (const std::string& path : {name.toStdString(), place + name.toStdString()}) {
            const std::string twice = fmt::format("#include \"{0}\" #include \"{0}\" ", path);
            EXPECT_EQ(Digest(objects + "#declare Tried = texture { C }" + twice + "box { 1, 2 } torus { 2, 1 }"),
                      Digest(objects + twice + "torus { 2, 1 } box { 1, 2 }"))
                << path;
        }
    }
}

TEST_F(SceneDigest, KnowsWhatPovraysOwnFilesUseOfTheScene)
{
    const auto isSeen = [this](const std::string& text) {
        return Digest(objects + "#declare A = 1;" + text) != Digest(objects + "#declare A = 2;" + text);
    };
    const std::string colors = "#include \"colors.inc\"", stage = "#include \"stage1.inc\""; // includes the other
    EXPECT_NE(Digest(objects + "#declare Camera_Zoom = 1; #include \"screen.inc\""),
              Digest(objects + "#declare Camera_Zoom = 2; #include \"screen.inc\""));
    EXPECT_TRUE(isSeen("#include \"strings.inc\" box { Parse_String(\"A\") }"));
    EXPECT_TRUE(isSeen("#fopen F \"colors.inc\" write" + colors));
    EXPECT_FALSE(isSeen(colors));

    // One beside the scene comes first.
    WriteFile(folder.File("colors.inc"), "box { A }");
    EXPECT_TRUE(isSeen(colors));
    EXPECT_TRUE(isSeen(stage));
    const std::string first = Digest(objects + stage);
    WriteFile(folder.File("colors.inc"), "sphere { A, 1 }");
    EXPECT_NE(Digest(objects + stage), first);
}

TEST_F(SceneDigest, TakesNoExportedSceneForAnother)
{
    WriteFile(folder.File("one.png"), "1");
    WriteFile(folder.File("two.png"), "22");
    WriteFile(folder.File("sub/one.inc"), "#declare N = A; #declare N = B;");
    WriteFile(folder.File("sub/two.inc"), "#declare N = B; #declare N = A;");
    for (const auto& [one, other] : std::initializer_list<std::pair<const char*, const char*>>{
             {"#declare A = 1; object { A }", "#declare A = 2; object { A }"},
             {"#declare A = 1; sphere { A.x, 1 }", "#declare A = 2; sphere { A.x, 1 }"},
             {"sphere { 1, 1 }", "sphere { 1, 1 } sphere { 1, 1 }"},
             // Two objects have exchanged something.
             {"mesh { A\n\n B }\n\nmesh { C\n\n D }", "mesh { A\n\n D }\n\nmesh { C\n\n B }"},
             {"#declare A = 1; #declare B = 2; sphere { A, B }", "#declare A = 2; #declare B = 1; sphere { A, B }"},
             {"#declare N = A; box { N } #declare N = B; torus { N }",
              "#declare N = B; box { N } #declare N = A; torus { N }"},
             {"#declare T = texture { A } texture { B } #declare U = texture { C } texture { D } box { T U }",
              "#declare T = texture { A } texture { D } #declare U = texture { C } texture { B } box { T U }"},
             {"box { png \"one.png\" } torus { png \"two.png\" }", "box { png \"two.png\" } torus { png \"one.png\" }"},
             // What is declared is used where that doesn't show.
             {"#macro M() A #end #declare A = 1; box { M() }", "#macro M() A #end #declare A = 2; box { M() }"},
             {"#macro M() A B #end #declare A = 1; #declare B = 2; box { M() }",
              "#macro M() A B #end #declare B = 1; #declare A = 2; box { M() }"},
             {"#declare A = 1; #macro M() A #end #declare A = 2; box { M() }",
              "#declare A = 1; #macro M() A #end #declare A = 3; box { M() }"},
             {"#declare A = 1; #macro M() A #end #declare A = 2; box { M() } #declare A = 3; torus { M() }",
              "#declare A = 1; #macro M() A #end #declare A = 3; box { M() } #declare A = 2; torus { M() }"},
             {"#declare A = 1; #declare B = 2; #include \"library.inc\"",
              "#declare B = 1; #declare A = 2; #include \"library.inc\""},
             {"#declare A = 1; #include concat(\"a\", \"b\")", "#declare A = 2; #include concat(\"a\", \"b\")"},
             // A declaration and more.
             {"#declare A = 1 sphere { 0, 1 }", "#declare A = 1 sphere { 0, 2 }"},
             {"#declare A[1] = 1; box { A }", "#declare A[1] = 2; box { A }"},
             {"#declare A[1] = 1; #declare B[1] = 2; box { A }", "#declare B[1] = 1; #declare A[1] = 2; box { A }"},
             {"#if (A) box { 0, 1 } #else torus { 0, 1 } #end", "#if (A) torus { 0, 1 } #else box { 0, 1 } #end"},
             {"#include \"sub/one.inc\"", "#include \"sub/two.inc\""},
         })
        EXPECT_NE(Digest(objects + one), Digest(objects + other)) << one;
}

TEST_F(SceneDigest, TakesNoSceneWithTooManyWordsForAnother)
{
    std::string words;
    for (int index = 0; index < 1'100'000; ++index)
        words += fmt::format(" w{}", index);
    const auto digest = [&](const std::string& before, const std::string& after) {
        return Digest(objects + before + words + after);
    };
    const std::string first = digest("#declare A = 1;", "object { A } #declare B = 1; box { B }");
    EXPECT_NE(digest("#declare A = 2;", "object { A } #declare B = 1; box { B }"), first);
    EXPECT_NE(digest("#declare A = 1;", "object { A } #declare B = 2; box { B }"), first);
}

TEST(SceneDigestOfAnExport, StaysWhenUndoPutsObjectsAtTheHeadAndLeavesMaterials)
{
    ExportScene scene;
    scene.AddMaterial("Red", {.color = {1, 0, 0}});
    scene.AddMaterial("Blue", {.color = {0, 0, 1}});
    scene.Add<Light>().SetTranslate(1, 2, 3);
    scene.Add<Light>();
    CSG& holes = scene.Add<CSG>();
    for (const double x : {-1, 1})
        scene.Add<Cube>({}, &holes).SetTranslate(x, 0, 0);
    for (const char* material : {"Red", "Blue"}) {
        CSG& csg = scene.Add<CSG>();
        csg.SetOperation(CsgOperation::Difference);
        scene.Add<Cube>({}, &csg).SetTranslate(0, 0, material[0] / 100.0);
        scene.Add<Cube>({}, &csg);
        scene.AddReference(holes, {}, &csg).SetScale(material[0] / 10.0, 1, 1);
        Mesh& mesh = scene.Add<Mesh>();
        mesh.SetControlMesh(MakeCube());
        mesh.SetSubTextureNames({"Red", material});
        TriangleMesh& triangle = scene.Add<TriangleMesh>({}, &scene.Add<Group>());
        triangle.SetName("Triangle");
        triangle.Allocate(1, 3);
        triangle.AddTriangle({0, 0, 0}, {0, material[0] / 100.0, 0}, {1.5, 0, 0});
        scene.AddReference(triangle);
    }
    const auto digest = [&] {
        scene.Export();
        return DigestOf(scene.state.PrintPathPOV);
    };
    const std::string first = digest();
    EXPECT_EQ(digest(), first);
    for (int index = 0; index < scene.doc.CountTopLevelObjects(); ++index) {
        scene.doc.InsertObject(scene.doc.RemoveObject(*scene.doc.GetObjectList()[size_t(index)]), nullptr, 0);
        EXPECT_EQ(digest(), first) << index;
    }
    scene.AddMaterial("Triangle");
    EXPECT_EQ(digest(), first);
    scene.doc.GetObjectList()[0]->SetTranslate(0, 0, 1);
    EXPECT_NE(digest(), first);
}

} // namespace
} // namespace zelto::test
