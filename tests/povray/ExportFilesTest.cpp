/*
 * Exports small scenes through ExportPovScene and compares the files left in the export folder,
 * the returned result and the messages to the user with what is expected. Many tests first put
 * something in the way, such as a folder, a link or an older file, and then check both the new
 * output and what had to stay untouched. The tests of the material include export several times in
 * a row, because each export reads the include of the previous one and carries protected entries
 * over. Text edited between two exports stands for the user's work by hand.
 */
#include "ExportFixture.h"
#include "foundation/files/Paths.h"
#include "support/FullDisk.h"

#include <filesystem>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Changes the first occurrence only. If there is none, std::string::replace throws out_of_range,
// so an edit that no longer fits the exported text fails the test instead of passing unnoticed.
void Replace(std::string& text, std::string_view from, std::string_view to)
{
    text.replace(text.find(from), from.size(), to);
}

TEST(ExportFiles, TheIniHoldsTheRenderOptions)
{
    ExportScene scene;
    scene.Export();
    EXPECT_EQ(scene.Exported("Demo.INI"),
              "Radiosity=Off\nWidth = 320\nHeight = 240\nAntialias=Off\nPause_When_Done = Off\nDisplay = On\n"
              "Verbose = Off\nContinue_Trace = Off\nTest_Abort = On\nInput_File_Name = demo.pov\n"
              "Output_File_Type = N\nPreview_Start_Size=1\nPreview_End_Size=1\nOutput_Alpha=Off\n");

    // Only the lines between the section's header and the next header are expected in the export,
    // with their comments kept and the line ends turned into plain ones.
    WriteFile(scene.state.ProgramIniFile, "[pov winini]\r\n Quality=5 ; draft\r\n\r\n[END]\r\nNot=this\r\n");
    // The region is in thousandths. Its left edge of 250 gives Start_Column 0.25; its top edge of
    // 750 counts from below while rows count from above, so Start_Row is 1 - 0.75 = 0.25. The
    // other two edges are at their limits and need no line.
    scene.doc.SetRenderRegion({250, 1000, 0, 750});
    Camera& camera = scene.Add<Camera>();
    camera.SetAspectRatio(3);
    scene.state.Antialiasing = true;
    scene.state.AntialiasThreshold = 0.3;
    scene.Export();
    // The height follows from the camera: 320 / 3 = 106.67, cut down to 106.
    EXPECT_THAT(scene.Exported("Demo.INI"),
                testing::StartsWith(" Quality=5 ; draft\n\nRadiosity=Off\nWidth = 320\nHeight = 106\n"
                                    "Start_Column = 0.25\nStart_Row = 0.25\nAntialias = On\n"
                                    "Antialias_Threshold = 0.3\nJitter=On\n"));

    // Here 2 / 3 would be cut down to 0, but a side has at least one pixel. With the ratio of 1e-6
    // below, 2 / 1e-6 = 2000000 is held at the largest side.
    scene.state.Resolution = {2, 2};
    EXPECT_EQ(ExportPovScene(scene.doc, "Demo.mdl", false).size, RenderSize(2, 1));
    camera.SetAspectRatio(1e-6);
    EXPECT_EQ(ExportPovScene(scene.doc, "Demo.mdl", false).size, RenderSize(2, RenderSize::kLargestSide));
}

// The export must replace a link by a file of its own, since writing through it would change the
// file that it points to.
TEST(ExportFiles, ALinkThatCameWithTheSceneLeadsNothingElsewhere)
{
    ExportScene scene;
    scene.Export();
    const std::string elsewhere = scene.state.PrintPathPOV + "elsewhere";
    for (const char* name : {"Demo.INI", "demo.pov", "demo.inc"}) {
        // Written anew in each round, so that a change is blamed on the right name.
        WriteFile(elsewhere, "the user's own");
        const std::string path = scene.state.PrintPathPOV + name;
        ASSERT_TRUE(std::filesystem::remove(path));
        std::filesystem::create_symlink(elsewhere, path);
        scene.Export();
        EXPECT_EQ(ReadFile(elsewhere), "the user's own") << name;
        EXPECT_FALSE(std::filesystem::is_symlink(path)) << name;
    }
}

TEST(ExportFiles, TheOwnerOfNumbersOutOfRangeIsNamed)
{
    // The explicit return type matters: without it the lambdas would return copies of the objects.
    // The last case moves the group rather than its member, so the message has to name the group.
    const std::pair<std::function<Object&(ExportScene&)>, double> cases[] = {
        {[](ExportScene& scene) -> Object& { return scene.Add<Cube>(); }, 1e308},
        {[](ExportScene& scene) -> Object& { return scene.Add<Sphere>(); }, -1e308},
        {[](ExportScene& scene) -> Object& { return scene.Add<Light>(); }, 1e260},
        {[](ExportScene& scene) -> Object& { return scene.Add<Camera>(); }, 1e308},
        {[](ExportScene& scene) -> Object& { return scene.Add<Cone>({}, &scene.Add<Group>()); }, 1e308},
        {[](ExportScene& scene) -> Object& { return *scene.Add<Cone>({}, &scene.Add<Group>()).GetParentGroup(); },
         1e308},
    };
    for (const auto& [add, huge] : cases) {
        ExportScene scene;
        Object& object = add(scene);
        object.SetName("Far Out");
        const auto moveTo = [&](double x) {
            auto* camera = dynamic_cast<Camera*>(&object);
            // A camera is placed by its position, the other objects by their translation.
            camera ? camera->SetPosition({x, 0, 0}) : object.SetTranslate(x, 0, 0);
        };
        // 1e30 is large but can still be written. This export supplies the scene file that the
        // failing one after it must leave as it was.
        moveTo(1e30);
        const std::string before = scene.Export();
        moveTo(huge);
        EXPECT_FALSE(ExportPovScene(scene.doc, "Demo.mdl", false));
        EXPECT_THAT(scene.user.messages, ElementsAre(HasSubstr("'Far Out' has numbers that are out of range")));
        EXPECT_EQ(scene.Exported("demo.pov"), before);
    }
}

// The scales are finite, but a product of two, 1e400, is beyond a double and becomes infinite, and
// a difference of infinities is nan. Such results must neither be written nor make the export
// fail.
TEST(ExportFiles, MembersBeyondMeasureHaveNoNumbersOutOfRange)
{
    ExportScene scene;
    CSG& csg = scene.Add<CSG>();
    csg.SetOperation(CsgOperation::Merge);
    for (int member = 0; member < 2; ++member)
        scene.Add<Cube>({}, &csg).SetScale(1e200, 1e200, 1e200);
    scene.Update();
    EXPECT_THAT(scene.Export(), Not(HasSubstr("nan")));
}

// A search for bad numbers in the finished text must not trip over words like nan and inf, or a
// run of 250 digits, in names and strings. In the last text an escaped quote comes before the
// word, so the string does not end there.
TEST(ExportFiles, NamesAndTextsAreNoNumbersOutOfRange)
{
    ExportScene scene;
    scene.AddMaterial("nan");
    for (const std::string& name : {std::string("inf"), std::string(250, '9')}) {
        Object& member = scene.Add<Light>({}, &scene.Add<Group>());
        member.SetName(name);
        member.GetParentGroup()->SetTexture("nan");
    }
    scene.Add<TrueType>().SetText("\" inf");
    // Needs no check of its own, as Export itself expects success.
    scene.Export();
}

TEST(ExportFiles, AreNamedAndPlacedAfterTheScene)
{
    ExportScene scene;
    const std::string exports = scene.state.PrintPathPOV;
    const std::string other = scene.home.File("Üben Ä/");
    std::filesystem::create_directories(exports + "Sub");
    std::filesystem::create_directories(other);
    scene.doc.SetScenePath("/anywhere/Own.mdl");

    // The scene file is in lower case, also beyond ASCII. The folder of a path counts only if the
    // flag is set, and a relative one lies below the export folder. An empty path takes the name
    // of the document, Own.mdl, but not its folder.
    const std::tuple<std::string, bool, std::string> cases[] = {{other + "GRÖßE 1.MDL", true, other + "größe 1.pov"},
                                                                {other + "A.mdl", false, exports + "a.pov"},
                                                                {"Sub/A.mdl", true, exports + "Sub/a.pov"},
                                                                {"", true, exports + "own.pov"}};
    for (const auto& [path, useItsFolder, written] : cases) {
        EXPECT_EQ(ExportPovScene(scene.doc, path, useItsFolder).scenePath, written);
        EXPECT_TRUE(FileExists(SetExtension(written, "inc"))) << written;
    }
    // The INI keeps the case of the scene's name, unlike the scene file and the include.
    EXPECT_TRUE(FileExists(other + "GRÖßE 1.INI"));

    // A batch file that is already there belongs to the user and is kept. In Go.bat the percent
    // sign is doubled, because a single one would start a variable.
    WriteFile(exports + "povtrace.bat", "mine");
    ExportPovScene(scene.doc, "100% One.mdl", false);
    EXPECT_THAT(scene.Exported("Go.bat"), testing::EndsWith("call povtrace /render \"100%% One.ini\" %1 %2 %3 %4\n"));
    EXPECT_EQ(scene.Exported("povtrace.bat"), "mine");
    EXPECT_THAT(scene.user.messages, testing::IsEmpty());
}

TEST(ExportFiles, EveryFailureIsTold)
{
    // The second field is a folder created under the name of a file, which makes writing that file
    // fail; when empty, only the export folder itself is meant. A line break in the name would
    // begin a line of its own in the INI, so such a name is refused, as is one with a quote.
    const std::tuple<std::string, std::string, std::string> cases[] = {
        {"Demo.mdl", "Demo.INI", "writing the file Demo.INI. The error was 'Cannot create'."},
        {"Demo.mdl", "demo.pov", "writing the file demo.pov."},
        {"Demo.mdl", "demo.inc", "Cannot open the Include file for Materials."},
        {"a\nPost_Scene_Command=x.mdl", "", "Cannot create"},
        {"a\".mdl", "", "Cannot create"},
        {"Missing/a.mdl", "", "Cannot create"}};
    for (const auto& [name, folderInTheWay, message] : cases) {
        ExportScene scene;
        std::filesystem::create_directories(scene.state.PrintPathPOV + folderInTheWay);
        EXPECT_EQ(ExportPovScene(scene.doc, name, true).status, ExportStatus::Failed);
        EXPECT_THAT(scene.user.messages, ElementsAre(HasSubstr(message)));
    }

    ExportScene huge;
    WriteFile(huge.state.PrintPathPOV + "demo.inc", "");
    // 300 << 20 is 300 MiB. Growing the file this way writes no data, so the test stays quick, but
    // the export would have to read it all.
    std::filesystem::resize_file(huge.state.PrintPathPOV + "demo.inc", 300 << 20);
    EXPECT_EQ(ExportPovScene(huge.doc, "Demo.mdl", false).status, ExportStatus::Failed);
    EXPECT_THAT(huge.user.messages, ElementsAre("Cannot open the Include file for Materials."));

    ExportScene scene;
    // Go.bat is only a convenience: the export succeeds without it and says nothing, as the single
    // message at the end shows.
    std::filesystem::create_directories(scene.state.PrintPathPOV + "Go.bat");
    EXPECT_TRUE(ExportPovScene(scene.doc, "Demo.mdl", false));
    scene.state.PrintPathPOV += "gone/";
    EXPECT_EQ(ExportPovScene(scene.doc, "Demo.mdl", false).status, ExportStatus::NoExportFolder);
    EXPECT_THAT(scene.user.messages, ElementsAre(kNoExportFolderText));
}

// No object uses the material, yet it is written. The marker above the declaration is what the
// next export looks for to tell entries apart.
TEST(MaterialInclude, ANewOneHoldsEveryMaterialUnderItsMarker)
{
    ExportScene scene;
    scene.AddMaterial("Gold");
    EXPECT_THAT(scene.Export(), HasSubstr("0 lights, 1 materials and 0 primitives"));
    EXPECT_THAT(scene.Exported("demo.inc"),
                testing::StartsWith("//  Material Include file.\n//\n//  This file was generated for POV-Ray V3.5 by\n"
                                    "//  Zelto V3.5 For Windows\n//\n\n"
                                    "//  NOTE: Do *NOT* remove the comment lines containing '$ZLT$'.\n"
                                    "//        To make Zelto not re-export the material, change\n"
                                    "//        the '$ZLT$' to '$ZLX$'.\n//\n\n\n"
                                    "//\n// ********  MATERIALS  *******\n//\n\n"
                                    "\n\n//  $ZLT$: 'Gold'\n\n\n#declare Gold = \n"));
}

TEST(MaterialInclude, AProtectedMaterialSurvivesEveryExport)
{
    ExportScene scene;
    for (const char* name : {"First", "Bob's [ZLT] Größe", "Last"})
        scene.AddMaterial(name);
    scene.Export();

    const std::string path = scene.state.PrintPathPOV + "demo.inc";
    const std::string byHand = "// " + std::string(300, 'x') + " by hand\n";
    std::string text = ReadFile(path);
    // Changing the marker to $ZLX$ protects the entry. The edit also brings in a Windows line end,
    // a line of more than 300 characters, extra blank lines, and a name with a quote and a
    // bracketed word close to the marker itself.
    Replace(text, "$ZLT$: 'Bob's [ZLT] Größe'\n", "$ZLX$: 'Bob's [ZLT] Größe'\r\n" + byHand + "\n\n\n\n\n");
    Replace(text, "'First'\n", "'First'\n// unprotected\n");
    // An entry for a material that the scene does not have, ending without a line break. It must
    // survive, and gets the line break it lacks.
    WriteFile(path, text + "//  $ZLX$: 'Deleted'\n// without a line end");

    // Each round reads the output of the one before, so blank lines or headings that pile up would
    // show.
    for (int round = 0; round < 3; ++round)
        scene.Export();
    text = ReadFile(path);
    EXPECT_THAT(text, HasSubstr("// Materials from previous exports [ZLT]\n\n//  $ZLX$: 'Bob's [ZLT] Größe'\n" +
                                byHand + "\n\n\n#declare"));
    EXPECT_THAT(text, HasSubstr("material  // Bob's [ZLT] Größe\n"));
    EXPECT_THAT(text, HasSubstr("// without a line end\n"));
    EXPECT_THAT(text, HasSubstr("$ZLT$: 'Last'"));
    EXPECT_THAT(text, Not(HasSubstr("$ZLT$: 'Bob")));
    EXPECT_THAT(text, Not(HasSubstr("unprotected")));
    // By now the include has settled: a further export has to give the same bytes.
    scene.Export();
    EXPECT_EQ(ReadFile(path), text);

    // The disk has room for all but the include.
    const FullDisk disk(text.size() - 1);
    EXPECT_FALSE(ExportPovScene(scene.doc, "Demo.mdl", false));
    EXPECT_THAT(scene.user.messages, ElementsAre(HasSubstr("writing the file demo.inc")));
    // A failed export leaves the previous include whole, with the work by hand in it. The count of
    // five entries shows that no half-written file stays beside it.
    EXPECT_EQ(ReadFile(path), text);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(scene.state.PrintPathPOV), {}), 5);
}

TEST(MaterialInclude, HidesNoneOfPovray)
{
    const TempFolder installed;
    for (const char* name : {"colors.inc", "glass.inc", "golds.inc"})
        WriteFile(installed.File(std::string("povray-3.8/include/") + name), "");
    setenv("XDG_DATA_DIRS", installed.Path().c_str(), true);
    ExportScene scene;
    scene.AddMaterial("Gold");
    scene.Export();
    std::string text = scene.Exported("demo.inc");
    Replace(text, "$ZLT$: 'Gold'\n", "$ZLX$: 'Gold'\n// by hand\n");
    const auto path = [&](std::string_view name) { return scene.state.PrintPathPOV + std::string(name); };
    // Has the name of a POV-Ray include but no marker in it, so it is not taken for an exported
    // one and must never be moved or overwritten.
    WriteFile(path("golds.inc"), "the user's own");

    for (int round = 0; round < 2; ++round) {
        // The line put in front means that such a file has to be known by its markers, not by how
        // it begins.
        for (const char* name : {"colors.inc", "glass.inc"}) // as an earlier program leaves them, also later on
            WriteFile(path(name), "#include \"metals.inc\"\n" + text);
        ASSERT_TRUE(ExportPovScene(scene.doc, "Colors.mdl", false));
        EXPECT_THAT(scene.Exported("colors.pov"), HasSubstr("#include \"colors_Materials.inc\""));
        EXPECT_THAT(scene.Exported("colors_Materials.inc"), HasSubstr("// by hand"));
        EXPECT_FALSE(FileExists(path("colors.inc")));
        EXPECT_FALSE(FileExists(path("glass.inc")));
    }
    // Two rounds left two copies of glass.inc to clear away. The first can take the new name; with
    // that in use, the second is kept as a backup.
    for (const char* name : {"glass_Materials.inc", "glass.inc.bak"})
        EXPECT_THAT(scene.Exported(name), HasSubstr("// by hand"));
    EXPECT_EQ(scene.Exported("golds.inc"), "the user's own");
    EXPECT_TRUE(ExportPovScene(scene.doc, "Golds.mdl", false));
    EXPECT_EQ(scene.Exported("golds.inc"), "the user's own");
    // The environment belongs to the whole process, and the folder it names is deleted at the end
    // of this test.
    unsetenv("XDG_DATA_DIRS");
}

TEST(MaterialInclude, AnIndentedMarkerCountsOutsideDeclarations)
{
    ExportScene scene;
    scene.AddMaterial("Gold");
    scene.AddMaterial("Oak");
    const std::string gold = "\t//  $ZLX$: 'Gold'\n#declare Gold = material { // {\n  /* { */ #warning \"{ /*\"\n"
                             "  // $ZLX$: 'Oak'\n}\n";
    // This marker is indented as well but stands after Gold's closing brace, so it does start an
    // entry. Being unprotected, the entry is written anew and loses its line by hand.
    WriteFile(scene.state.PrintPathPOV + "demo.inc", gold + "  //  $ZLT$: 'Oak'\n// by hand\n");
    for (int round = 0; round < 2; ++round)
        scene.Export();
    const std::string text = scene.Exported("demo.inc");
    EXPECT_THAT(text, HasSubstr(gold));
    EXPECT_THAT(text, HasSubstr("\n//  $ZLT$: 'Oak'\n\n\n#declare Oak = \n"));
    EXPECT_THAT(text, Not(HasSubstr("$ZLT$: 'Gold'")));
    EXPECT_THAT(text, Not(HasSubstr("by hand")));
}

} // namespace
} // namespace zelto::test
