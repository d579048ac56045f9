// The whole chain with the installed povray: controller, ZeltoCtrl, pvengine and back.

#include "Processes.h"
#include "enginehost/render/RenderJob.h"
#include "enginehost/render/WriteLimits.h"
#include "extension/link/LinkName.h"
#include "foundation/files/Paths.h"
#include "foundation/files/SystemFonts.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "imaging/ImageFile.h"
#include "povray/render/SceneRender.h"
#include "support/TestFiles.h"
#include "support/Waiting.h"

#include <QDir>
#include <QImage>
#include <QProcess>
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <csignal>
#include <filesystem>
#include <sys/mount.h>

namespace zelto::test {
namespace {

using testing::HasSubstr;
using Status = RenderOutcome::Status;

const std::string kBall = "camera { location -4*z } light_source { <3,3,-3> rgb 1.2 }\n"
                          "sphere { 0, 1.5 pigment { rgb <1,0.8,0.1> } } background { rgb <0.1,0.2,0.4> }\n";

/// The blue upper half renders at once; the lower one would take hours. Once there is a file "fast.txt", all of the
/// same scene is red.
const std::string kEndless =
    "#if (file_exists(concat(\"fast\", \".txt\"))) background { rgb x }\n"
    "#else camera { location y look_at y+z } background { rgb z }\n"
    "light_source { 9*y rgb 1 area_light x, z, 1500, 1500 } plane { y, 0 pigment { rgb 1 } } #end\n";
const std::string kBlueUnlessFast = "background { rgb #if (file_exists(concat(\"fast\", \".txt\"))) x #else z #end }";

bool IsAlive(pid_t process)
{
    const std::string status = ReadFile(fmt::format("/proc/{}/stat", process));
    return !status.empty() && status.find(") Z ") == std::string::npos;
}

/// Of any type that the render options offer.
QImage ReadPicture(const std::string& path)
{
    const std::unique_ptr<CPixelBitmap> bitmap = path.ends_with(".png") ? nullptr : LoadImageFile(path);
    if (!bitmap)
        return QImage(ToQString(path));
    const int bytes = bitmap->GetBytesPerPixel();
    QImage picture(bitmap->Width(), bitmap->Height(), bytes == 4 ? QImage::Format_ARGB32 : QImage::Format_BGR888);
    for (int y = 0; y < picture.height(); ++y)
        std::copy_n(bitmap->PixelAddress(0, y), picture.width() * bytes, picture.scanLine(y));
    return picture;
}

class RealRender : public testing::Test {
protected:
    RealRender()
    {
        setenv("QT_QPA_PLATFORM", "offscreen", true);
        setenv("TMPDIR", temporary.Path().c_str(), true);
        WriteFile(folder + "present", "");
        Connect();
    }
    ~RealRender() override { unsetenv("TMPDIR"); }

    void Connect()
    {
        render.emplace(options);
        QObject::connect(&*render, &SceneRender::started, [this] { ++starts; });
        QObject::connect(&*render, &SceneRender::ended, [this](const RenderOutcome& ended) { outcome = ended; });
        QObject::connect(&*render, &SceneRender::lineRendered, [this](int line, std::span<const std::uint8_t> pixels) {
            EXPECT_EQ(line, std::ssize(lines));
            lines.emplace_back(pixels.begin(), pixels.end());
        });
    }

    std::string Write(const std::string& scene, const std::string& settings, const std::string& name = "demo")
    {
        WriteFile(folder + name + ".pov", scene);
        WriteFile(
            folder + name + ".INI",
            fmt::format("Radiosity=Off\nWidth = 64\nHeight = 48\nPause_When_Done = On\nDisplay = On\nWork_Threads=2\n"
                        "Input_File_Name = {}.pov\nOutput_File_Type = N\n{}\n",
                        name, settings));
        starts = 0;
        lines.clear();
        outcome.reset();
        return folder + name + ".INI";
    }

    void Start(const std::string& scene, const std::string& settings = {}, const std::string& name = "demo")
    {
        if (!render->GetController().ReadState()) {
            ASSERT_EQ(render->GetController().LaunchPOVRay(), PovResult::Success);
        }
        ASSERT_EQ(render->Start(Write(scene, settings, name), true), PovResult::Success);
    }

    RenderOutcome Finish()
    {
        EXPECT_TRUE(WaitUntil([this] { return outcome.has_value(); }));
        return outcome.value_or(RenderOutcome());
    }

    RenderOutcome Render(const std::string& scene, const std::string& settings = {}, const std::string& name = "demo")
    {
        Start(scene, settings, name);
        return Finish();
    }

    /// Returns once lines arrive, with the ids of pvengine and povray.
    std::pair<pid_t, pid_t> StartEndless()
    {
        Start(kEndless);
        EXPECT_TRUE(WaitUntil([this] { return lines.size() >= 8; }));
        const pid_t engine = ChildrenOf(getpid()).at(0);
        return {engine, ChildrenOf(engine).at(0)};
    }

    RenderOutcome StopAfterSomeLines(const std::string& scene, const std::string& settings = {})
    {
        Start(scene, settings);
        EXPECT_TRUE(WaitUntil([this] { return lines.size() >= 8; }));
        render->Stop();
        return Finish();
    }

    /// After `StartEndless`: what that has finished stays, and the rest is red now.
    void ExpectContinuation(const std::string& settings = {})
    {
        WriteFile(folder + "fast.txt", "");
        const RenderOutcome result = Render(kEndless, "Continue_Trace=On\n" + settings);
        std::filesystem::remove(folder + "fast.txt");
        ExpectLinesEqual(result.picture, QRect(0, 0, 64, 48));
        const QImage picture(ToQString(result.picture));
        EXPECT_EQ(picture.pixel(0, 0), qRgb(0, 0, 255));
        EXPECT_EQ(picture.pixel(63, 47), qRgb(255, 0, 0));
    }

    QStringList ListStates() const { return QDir(ToQString(folder)).entryList({"*.pov-state"}); }

    void ExpectLinesEqual(const std::string& path, const QRect& region)
    {
        const QImage picture = QImage(ToQString(path)).convertToFormat(QImage::Format_RGB888);
        ASSERT_TRUE(picture.rect().contains(region)) << path;
        ASSERT_EQ(std::ssize(lines), region.height());
        for (int y = 0; y < region.height(); ++y) {
            const std::uint8_t* row = picture.scanLine(region.top() + y);
            std::vector<std::uint8_t> expected(3 * region.left());
            expected.insert(expected.end(), row + 3 * region.left(), row + 3 * (region.right() + 1));
            ASSERT_EQ(lines[y], expected) << "line " << y;
        }
    }

    bool HasWorkFolders() const { return !QDir(ToQString(temporary.Path())).isEmpty(); }

    const TempFolder root;
    const TempFolder temporary;
    const std::string folder = root.File("Jürgen's scenes/");
    GlobalState options{root.Path(), BuildFile("ZeltoWin")};
    std::optional<SceneRender> render;

    int starts = 0;
    std::vector<std::vector<std::uint8_t>> lines;
    std::optional<RenderOutcome> outcome;
};

TEST_F(RealRender, TheLinesAreThePictureByteForByte)
{
    const QRect whole(0, 0, 64, 48);
    for (const auto& [head, settings, region] : {
             std::tuple{"", "Width=160\nHeight=160", QRect(0, 0, 160, 160)},
             {"global_settings { assumed_gamma 1.8 }", "Width=160\nHeight=160", QRect(0, 0, 160, 160)},
             {"global_settings { assumed_gamma 1 }", "Antialias=On\nVerbose=Off", whole},
             {"", "Preview_Start_Size=8\nPreview_End_Size=2", whole},
             {"", "Start_Column=0.25\nEnd_Column=0.75\nStart_Row=0.25\nEnd_Row=0.5", QRect(16, 12, 32, 12)},
         }) {
        SCOPED_TRACE(std::string(head) + settings);
        const RenderOutcome result = Render(head + kBall, settings);
        EXPECT_EQ(result.status, Status::Done) << result.message;
        EXPECT_EQ(result.picture, folder + "demo.png");
        EXPECT_EQ(starts, 1);
        ExpectLinesEqual(result.picture, region);
    }
}

TEST_F(RealRender, NamesAndTypesOfWindowsWork)
{
    QImage red(2, 2, QImage::Format_RGB32);
    red.fill(Qt::red);
    ASSERT_TRUE(red.save(ToQString(folder + "röt.bmp")));
    WriteFile(folder + "größe 1.inc", "#declare Red = pigment { image_map { sys \"röt.bmp\" } }");

    const RenderOutcome result = Render("#include \"größe 1.inc\"\nplane { z, 1 pigment { Red } finish { ambient 1 } }",
                                        "Output_File_Type=s", "größe 1");
    ASSERT_EQ(result.picture, folder + "größe 1.bmp") << result.message;
    EXPECT_EQ(QImage(ToQString(result.picture)).pixel(5, 5), qRgb(255, 0, 0));
    ExpectLinesEqual(result.picture, QRect(0, 0, 64, 48));

    EXPECT_THAT(Render("\n\nsphere { nonsense }\n", {}, "größe 1").message, HasSubstr("File 'größe 1.pov' line 3"));
}

TEST_F(RealRender, AnAccentStandsOverItsLetter)
{
    const std::string font = FindSystemFont("LiberationSans-Bold.ttf");
    ASSERT_TRUE(FileExists(font));
    const std::string letter = fmt::format(
        "camera {{ orthographic location <0.3,0.4,-2> right 1.6*x up 1.2*y }} global_settings {{ charset utf8 }}\n"
        "text {{ ttf \"{}\" \"ä\" 0.1, 0 pigment {{ rgb 1 }} finish {{ ambient 1 }} }}",
        font);
    const QImage picture(ToQString(Render(letter, "Width=160\nHeight=120").picture));
    const auto extent = [&](int top, int bottom) {
        std::pair columns(picture.width(), -1);
        for (int y = top; y < bottom; ++y) {
            for (int x = 0; x < picture.width(); ++x) {
                if (qGray(picture.pixel(x, y)) > 0)
                    columns = {std::min(columns.first, x), std::max(columns.second, x)};
            }
        }
        return columns;
    };
    const auto dots = extent(0, 42), body = extent(48, 120);
    ASSERT_LT(dots.first, dots.second);
    EXPECT_GE(dots.first, body.first);
    EXPECT_LE(dots.second, body.second);
}

TEST_F(RealRender, LinesArriveWithoutAnOutputFile)
{
    const RenderOutcome result = Render(kBall, "Output_to_File=Off");
    EXPECT_EQ(result.status, Status::Done);
    EXPECT_EQ(result.picture, "");
    EXPECT_EQ(lines.size(), 48u);
    EXPECT_FALSE(FileExists(folder + "demo.png"));
}

TEST_F(RealRender, AFailureEndsWithItsReasonAndKeepsTheLastPicture)
{
    WriteFile(folder + "demo.png", "last");
    for (const auto& [scene, settings, status, reason] : {
             std::tuple{kBall + "sphere {", "", Status::SceneError, "File 'demo.pov' line 3: Parse Error: Expected"},
             {kBall, "Nonsense=1", Status::SceneError, "Problem with option setting"},
             {"global_settings { hf_gray_16 on }" + kBall, "Output_File_Type=T", Status::SceneError, "PNG or PPM"},
             {kBall, "Output_File_Name=nowhere/x.png", Status::Failed, "nowhere"},
         }) {
        const RenderOutcome result = Render(scene, settings);
        EXPECT_EQ(result.status, status);
        EXPECT_THAT(result.message, HasSubstr(reason));
        EXPECT_EQ(starts, 1);
        EXPECT_EQ(lines.size(), 0u);
    }
    EXPECT_EQ(ReadFile(folder + "demo.png"), "last");
    EXPECT_EQ(Render(kBall).message, "");
}

TEST_F(RealRender, ASceneWritesOnlyIntoAFolderOfItsOwn)
{
    if (!WriteLimits({}).AreEnforced())
        GTEST_SKIP() << "This system has no Landlock.";
    const auto write = [](const std::string& file, const char* how) {
        return fmt::format("#fopen F \"{}\" {}\n#write (F, \"1,\")\n#fclose F\n", file, how);
    };
    const std::string own = folder + "demo.pov-files";
    EXPECT_EQ(Render(kBall).status, Status::Done);
    EXPECT_FALSE(FileExists(own));

    // The names of exported files are also those of files that come with povray.
    WriteFile(folder + "shapes.inc", "#declare Mine = 1;");
    const std::string include = "#include \"shapes.inc\"\n#declare N = Mine;\n";
    EXPECT_EQ(Render(include + write("notes.txt", "append") + kBall).status, Status::Done) << outcome->message;
    ExpectLinesEqual(outcome->picture, QRect(0, 0, 64, 48));
    EXPECT_EQ(Render(include + write("notes.txt", "append") + write("povray.ini", "write") + kBall).status,
              Status::Done);
    EXPECT_EQ(ReadFile(own + "/notes.txt"), "1,1,");
    EXPECT_FALSE(FileExists(folder + "notes.txt"));
    EXPECT_EQ(Render("#fopen F \"notes.txt\" read\n#read (F, A)\n#if (A != 1) nonsense #end\n" + kBall).status,
              Status::Done)
        << outcome->message;
    EXPECT_FALSE(FileExists(own + "/povray.ini"));
    EXPECT_EQ(Render(write("demo.pov", "write") + kBall).status, Status::Done);
    EXPECT_THAT(Render("\nsphere { nonsense }").message, HasSubstr("File 'demo.pov' line 2"));

    std::filesystem::create_directory(folder + "data");
    WriteFile(folder + "data/far.inc", "#declare Far = 1;");
    const std::string far =
        "#include \"far.inc\"\n" + write("once.txt", "append") + write("data/notes.txt", "write") + kBall;
    EXPECT_EQ(Render(far, "Library_Path=data").status, Status::Done) << outcome->message;
    EXPECT_EQ(ReadFile(own + "/data/notes.txt"), "1,");
    EXPECT_EQ(ReadFile(own + "/once.txt"), "1,");
    for (const char* library : {"Library_Path = data", "Library_Path='data'", "+A0.3 +Ldata -J", "-L\"data\""}) {
        WriteFile(folder + "povray.ini", library);
        EXPECT_EQ(Render(far).status, Status::Done) << library << outcome->message;
    }

    const std::string outside = root.File("autostart.desktop");
    EXPECT_EQ(Render(write(outside, "write") + kBall).status, Status::SceneError);
    EXPECT_THAT(outcome->message, HasSubstr("only into its own folder, " + own));
    EXPECT_FALSE(FileExists(outside));

    // A name that is not ASCII becomes a path of the folder that the picture comes from.
    WriteFile(folder + "ä.txt", "");
    const auto sneak = [](const std::string& name, const std::string& text) {
        return "#declare Link = \"ä.txt\";\n#fopen F concat(substr(Link, 1, strlen(Link) - 9), \"" + name +
               "\") write\n#write (F, \"" + text + "\")\n#fclose F\n";
    };
    for (const std::string rest : {"-notes.txt", "1.png", ".jpg", ".tga"}) {
        WriteFile(folder + "demo" + rest, "the user's own");
        EXPECT_EQ(Render(sneak("picture" + rest, "1,") + kBall).status, Status::Done) << outcome->message;
        EXPECT_EQ(ReadFile(folder + "demo" + rest), "the user's own") << rest;
    }
    std::filesystem::remove_all(own);
    EXPECT_EQ(Render(sneak("render.ini", "Width=8") + write("notes.txt", "write") + kBall).status, Status::Done);
    ExpectLinesEqual(outcome->picture, QRect(0, 0, 64, 48));

    // What came in the folder's place with the scene leads nothing elsewhere.
    std::filesystem::remove_all(own);
    std::filesystem::create_directory(root.File("elsewhere"));
    std::filesystem::create_symlink(root.File("elsewhere"), own);
    EXPECT_EQ(Render(write("notes.txt", "write") + kBall).status, Status::Done) << outcome->message;
    EXPECT_EQ(ReadFile(own + "/notes.txt"), "1,");
    EXPECT_TRUE(std::filesystem::is_empty(root.File("elsewhere")));
    std::filesystem::remove_all(own);
    WriteFile(own, "the user's own");
    EXPECT_EQ(Render(write("notes.txt", "write") + kBall).status, Status::SceneError);
    EXPECT_THAT(outcome->message, HasSubstr(own + " can't be made"));
    EXPECT_EQ(ReadFile(own), "the user's own");

    EXPECT_EQ(Render(kBall, "Max_Image_Buffer_Memory=1\nWidth=400\nHeight=300").status, Status::Done)
        << outcome->message;
}

TEST_F(RealRender, OnlyAnErrorThatStaysIsPrinted)
{
    if (!WriteLimits({}).AreEnforced())
        GTEST_SKIP() << "This system has no Landlock.";
    QStringList withLastRow;
    const auto print = [&](const std::string& scene) {
        QStringList printed;
        RenderJob().Run(*RenderRequest::Read(ToQString(Write(scene, {}))),
                        {.printed = [&](const QStringList& lines) { printed += lines; },
                         .rowFinished = [&](auto&) { withLastRow = printed; }});
        return printed.join('\n').toStdString();
    };
    const std::string write = "#fopen F \"notes.txt\" write\n#debug \"opened\\n\"\n";
    EXPECT_THAT(print(write + kBall),
                testing::AllOf(HasSubstr("opened"), testing::Not(testing::ContainsRegex("Error|cannot"))));
    EXPECT_THAT(print("nonsense"), testing::AllOf(HasSubstr("Parse Error"), HasSubstr("Render failed")));

    print("#debug \"No Parse Error\\n\"\n" + kBall);
    EXPECT_TRUE(withLastRow.contains("No Parse Error"));
}

TEST_F(RealRender, PhotonsAndRadiosityAreSavedForTheNextRender)
{
    std::filesystem::create_directories(folder + "data/maps");
    for (const std::string name : {"light", "data/light", "data/maps/light"}) {
        const std::string photons =
            "#declare Photons = \"" + name +
            ".ph\";\nglobal_settings { photons { count 500 save_file Photons } }\n"
            "sphere { <1.8,1.8,-1.8>, 0.4 pigment { rgbt 1 } interior { ior 1.5 } photons { target refraction on } }\n";
        EXPECT_EQ(Render(photons + kBall, {}, "glass").status, Status::Done) << outcome->message;
        EXPECT_TRUE(FileExists(folder + "glass.pov-files/" + name + ".ph"));
        EXPECT_EQ(Render("global_settings { radiosity { count 9 } }\n" + kBall,
                         "Radiosity_File_Name=\"" + name + ".rca\"\nRadiosity_To_File=On")
                      .status,
                  Status::Done);
        EXPECT_TRUE(FileExists(folder + "demo.pov-files/" + name + ".rca"));
    }
    EXPECT_EQ(Render("#if (0) save_file \"data/light.ph\" #end\n" + kBall, {}, "plain").status, Status::Done);
    EXPECT_FALSE(FileExists(folder + "plain.pov-files"));

    std::filesystem::rename(folder + "glass.pov-files/light.ph", folder + "copied.ph");
    const std::string once =
        "global_settings { photons { #if (0) save_file \"copied.ph\" #end load_file \"copied.ph\" } }\n";
    EXPECT_EQ(Render(once + kBall, {}, "glass").status, Status::Done) << outcome->message;
    const std::string named = "#declare Photons = \"copied.ph\"; #fopen F \"notes.txt\" write\n"
                              "global_settings { photons { load_file Photons } }\n";
    EXPECT_EQ(Render(named + kBall).status, Status::Done) << outcome->message;
    const std::string wall = "#fopen F \"notes.txt\" write\nglobal_settings { radiosity { count 50 } }\n"
                             "plane { z, 1 pigment { rgb 1 } finish { ambient 0 diffuse 1 } } background { rgb ";
    EXPECT_EQ(Render(wall + "x }", "Radiosity_File_Name=red.rca\nRadiosity_To_File=On", "glass").status, Status::Done);
    std::filesystem::rename(folder + "glass.pov-files/red.rca", folder + "red.rca");
    EXPECT_EQ(Render(wall + "z }", "Radiosity_File_Name=\"red.rca\"\nRadiosity_From_File=On").status, Status::Done);
    EXPECT_GT(qRed(ReadPicture(outcome->picture).pixel(32, 24)), 200);

    EXPECT_EQ(Render("global_settings { photons { load_file \"none.ph\" } }" + kBall).status, Status::SceneError);
    EXPECT_THAT(outcome->message, HasSubstr("Could not load photon map (none.ph)"));

    const std::string saved = "demo.pov-files/object.rca";
    EXPECT_EQ(Render(wall + "x }", "+RFO").status, Status::Done);
    EXPECT_THAT(ReadFile(folder + saved), testing::EndsWith("\n")) << "the end is missing";
    StopAfterSomeLines(wall + "x }", "+RFO +A0.0 +R5\nWidth=640\nHeight=480");
    EXPECT_EQ(Render(wall + "x }", "+RFO +A0.0 +R5\nWidth=640\nHeight=480\nContinue_Trace=On").status, Status::Done);
    EXPECT_THAT(ReadFile(folder + saved), testing::EndsWith("\n")) << "povray's last start has emptied it";
}

TEST_F(RealRender, ASceneReadsWhatItHasWrittenAndNotTheExportedFileOfThatName)
{
    if (!WriteLimits({}).AreEnforced())
        GTEST_SKIP() << "This system has no Landlock.";
    WriteFile(folder + "größe.txt", "9,");
    WriteFile(folder + "radius.inc", "#declare R = 9;");
    const std::string scene = "#fopen F \"größe.txt\" read\n#read (F, Old)\n#fclose F\n"
                              "#fopen F \"größe.txt\" write\n#write (F, \"1,\")\n#fclose F\n"
                              "#fopen F \"größe.txt\" read\n#read (F, New)\n#fclose F\n"
                              "#fopen F \"radius.inc\" write\n#write (F, \"#declare R = 1;\")\n#fclose F\n"
                              "#include \"radius.inc\"\n#if (Old != 9 | New != 1 | R != 1) nonsense #end\n";
    EXPECT_EQ(Render(scene + kBall).status, Status::Done) << outcome->message;
    EXPECT_EQ(ReadFile(folder + "größe.txt"), "9,");
    EXPECT_EQ(ReadFile(folder + "demo.pov-files/größe.txt"), "1,");
}

TEST_F(RealRender, AMissingPovrayIsToldWithTheCommandThatInstallsIt)
{
    const std::string path = getenv("PATH");
    setenv("PATH", root.Path().c_str(), true);
    const RenderOutcome result = Render(kBall);
    setenv("PATH", path.c_str(), true);

    EXPECT_EQ(result.status, Status::Failed);
    EXPECT_THAT(result.message, HasSubstr("apt install povray"));
}

TEST_F(RealRender, AFalseStartOfPovrayIsRepeated)
{
    // Fails once, and then gives way to the real one.
    WriteFile(root.File("povray"),
              "#!/bin/sh\ncd $POV_TEMP_DIR; [ -e tried ] && cd - && PATH=${PATH#*:} exec povray \"$@\"\n"
              ": > tried; echo 'Timed out waiting for worker thread startup' >&2; exit 1\n");
    QFile::setPermissions(ToQString(root.File("povray")), QFile::ReadOwner | QFile::ExeOwner);
    const std::string path = getenv("PATH");
    setenv("PATH", (root.Path() + ':' + path).c_str(), true);
    const RenderOutcome result = Render(kBall);
    setenv("PATH", path.c_str(), true);

    EXPECT_EQ(result.status, Status::Done) << result.message;
    EXPECT_EQ(lines.size(), 48u);
}

TEST_F(RealRender, TheLastLineAndTheEndDoNotWaitForPovrayToExit)
{
    // Stays for good after the real one.
    WriteFile(root.File("povray"), "#!/bin/sh\nPATH=${PATH#*:}\npovray \"$@\" && exec sleep 1000\n");
    QFile::setPermissions(ToQString(root.File("povray")), QFile::ReadOwner | QFile::ExeOwner);
    const std::string path = getenv("PATH");
    setenv("PATH", (root.Path() + ':' + path).c_str(), true);
    ExpectLinesEqual(Render(kBall).picture, QRect(0, 0, 64, 48));
    const pid_t engine = ChildrenOf(getpid()).at(0);
    EXPECT_TRUE(WaitUntil([engine] { return ChildrenOf(engine).empty(); }));

    // A bitmap does not tell that it is whole, so this render never ends.
    Start(kBall, "Output_File_Type=s");
    setenv("PATH", path.c_str(), true);
    EXPECT_TRUE(WaitUntil([this] { return lines.size() == 48; }));
    EXPECT_FALSE(outcome);
}

TEST_F(RealRender, AStoppedRenderCanBeContinued)
{
    StartEndless();
    EXPECT_EQ(POVController::FindPOVRayWindow("Demo.pov"), PovResult::RenderingThis);
    EXPECT_EQ(POVController::FindPOVRayWindow("mo.pov"), PovResult::RenderingOther);
    render->Stop();
    EXPECT_EQ(Finish().status, Status::Stopped);
    EXPECT_EQ(POVController::FindPOVRayWindow("demo.pov"), PovResult::NotRendering);

    ExpectContinuation();
}

TEST_F(RealRender, ARenderThatDiedCanBeContinued)
{
    kill(StartEndless().second, SIGKILL);
    EXPECT_EQ(Finish().status, Status::Failed);
    EXPECT_THAT(outcome->message, testing::AllOf(HasSubstr("Killed"), HasSubstr("Continue previous render")));
    ExpectContinuation();

    kill(StartEndless().first, SIGKILL); // as at the end of the desktop
    EXPECT_EQ(Finish().status, Status::Failed);
    ExpectContinuation();
}

TEST_F(RealRender, AStoppedRenderWaitsWhateverIsTriedInBetween)
{
    EXPECT_EQ(StopAfterSomeLines(kEndless).message, "");
    const QStringList state = ListStates();
    const std::string changed = "#declare Changed = 1;\n#debug str(Changed, 0, 0)\n" + kEndless;

    // Both finished and stopped.
    for (const char* settings : {"Width=16\nHeight=8", "Antialias=On", "Start_Row=0.5\nEnd_Row=0.9"})
        EXPECT_EQ(Render(kBall, settings).status, Status::Done);
    EXPECT_EQ(Render(kBall, "Continue_Trace=On").status, Status::Done);
    ExpectLinesEqual(outcome->picture, QRect(0, 0, 64, 48));
    EXPECT_EQ(ListStates(), state);
    EXPECT_EQ(StopAfterSomeLines(kEndless, "Antialias=On").message, "");
    EXPECT_THAT(StopAfterSomeLines(changed, "Continue_Trace=On").message, HasSubstr("begun anew"));
    EXPECT_EQ(StopAfterSomeLines(changed, "Continue_Trace=On").message, "");
    EXPECT_EQ(ListStates().size(), 3);

    ExpectContinuation("Output_File_Type=S\nVerbose=On\nTest_Abort=On\nWork_Threads=1");
    EXPECT_EQ(ListStates().size(), 2);
    EXPECT_FALSE(ListStates().contains(state[0]));
}

TEST_F(RealRender, CoarseSquaresCoverNothingThatWasFinished)
{
    // One pixel would take hours, and is none of those that povray begins with.
    const std::string scene = "camera { orthographic location -9*z direction z right 64*x up 48*y }\n"
                              "#default { finish { ambient 0 diffuse 0 emission 1 } } plane { z, 0 pigment { checker "
                              "rgb x, rgb z scale 2.3 } }\n"
                              "#declare Pixel = box { <-27,3,-1>, <-26,4,0> }\n"
                              "#if (file_exists(concat(\"fast\", \".txt\"))) object { Pixel pigment { rgb y } }\n"
                              "#else object { Pixel pigment { rgb 1 } finish { diffuse 1 } }\n"
                              "#for (I, 1, 99) light_source { -9*z rgb 1 area_light x, y, 1500, 1500 } #end #end\n";
    const std::string plain = "#version 3.7; global_settings { assumed_gamma 1 }\n" + scene;
    const std::string radiosity = "#version 3.7; global_settings { assumed_gamma 1 radiosity { count 1 } }\n" + scene;
    const std::string fast = folder + "fast.txt";
    WriteFile(fast, "");
    const QImage whole(ToQString(Render(plain).picture));

    for (const auto& [text, settings] : {std::pair{radiosity, ""},
                                         {plain, "Preview_Start_Size=16\nPreview_End_Size=1"},
                                         {radiosity, "Preview_Start_Size=16\nPreview_End_Size=2"}}) {
        SCOPED_TRACE(settings);
        std::filesystem::remove(fast);
        EXPECT_EQ(StopAfterSomeLines(text, settings).status, Status::Stopped);
        WriteFile(fast, "");
        EXPECT_EQ(QImage(ToQString(Render(text, std::string("Continue_Trace=On\n") + settings).picture)), whole);
        ExpectLinesEqual(outcome->picture, QRect(0, 0, 64, 48));
        EXPECT_EQ(ListStates().size(), 0);
    }
}

TEST_F(RealRender, AFullDiskIsToldAndCostsNoRender)
{
    // A file system of its own, which only root can have.
    const std::string disk = temporary.File("disk");
    std::filesystem::create_directory(disk);
    if (mount("tmpfs", disk.c_str(), "tmpfs", 0, "size=1m") != 0)
        GTEST_SKIP() << "This user can mount no disk.";
    setenv("TMPDIR", disk.c_str(), true);
    const RenderOutcome result = Render(kBlueUnlessFast, "Width=320\nHeight=240");
    EXPECT_EQ(result.status, Status::Failed);
    EXPECT_THAT(result.message, HasSubstr("no room left on the disk for " + disk));
    render.reset();
    setenv("TMPDIR", temporary.Path().c_str(), true);
    umount(disk.c_str());
    std::filesystem::remove(disk);

    Connect();
    WriteFile(folder + "fast.txt", "");
    EXPECT_EQ(Render(kBlueUnlessFast, "Width=320\nHeight=240\nContinue_Trace=On").status, Status::Done);
    EXPECT_EQ(QImage(ToQString(outcome->picture)).pixel(0, 0), qRgb(0, 0, 255));
}

TEST_F(RealRender, ADiskWithoutRoomForTheStoppedRenderIsTold)
{
    const std::string large = "Width=640\nHeight=480\n"; // of which half a state takes 3 MB
    ASSERT_EQ(StopAfterSomeLines(kEndless, large).status, Status::Stopped);
    const TempFolder disk;
    if (mount("tmpfs", disk.Path().c_str(), "tmpfs", 0, "size=2m") != 0)
        GTEST_SKIP() << "This user can mount no disk.";
    setenv("TMPDIR", disk.Path().c_str(), true);
    render.reset();
    Connect();
    const RenderOutcome result = Render(kEndless, large + "Continue_Trace=On");
    render.reset();
    umount(disk.Path().c_str());
    EXPECT_EQ(result.status, Status::Failed);
    EXPECT_THAT(result.message, testing::AllOf(HasSubstr("Cannot write into"), HasSubstr("no room left")));
    EXPECT_EQ(ListStates().size(), 1);
}

TEST_F(RealRender, AStoppedRenderTellsThatItsStateHasNoRoomBesideTheScene)
{
    if (mount("tmpfs", folder.c_str(), "tmpfs", 0, "size=2m") != 0)
        GTEST_SKIP() << "This user can mount no disk.";
    const RenderOutcome stopped = StopAfterSomeLines(kEndless, "Width=640\nHeight=480");
    render.reset();
    umount(folder.c_str());
    EXPECT_THAT(stopped.message, testing::AllOf(HasSubstr("could be continued from"), HasSubstr("no room left")));
}

TEST_F(RealRender, AFinishedRenderStaysWhereItsDiskHasNoRoomForThePicture)
{
    if (mount("tmpfs", root.Path().c_str(), "tmpfs", 0, "size=700k") != 0) // the state takes some 440
        GTEST_SKIP() << "This user can mount no disk.";
    std::filesystem::create_directory(root.File("tmp"));
    setenv("TMPDIR", root.File("tmp").c_str(), true);
    const std::string size = "Width=160\nHeight=120\nOutput_File_Type=P\n";
    const RenderOutcome full = Render(kBlueUnlessFast, size);
    mount(nullptr, root.Path().c_str(), nullptr, MS_REMOUNT, "size=9m");
    WriteFile(folder + "fast.txt", "");
    const RenderOutcome continued = Render(kBlueUnlessFast, size + "Continue_Trace=On");
    const QImage picture(ToQString(continued.picture));
    render.reset();
    umount(root.Path().c_str());

    EXPECT_EQ(full.status, Status::Failed);
    EXPECT_THAT(full.message, testing::AllOf(HasSubstr("no room left"), HasSubstr("Continue previous render")));
    EXPECT_EQ(picture.pixel(159, 119), qRgb(0, 0, 255));
}

TEST_F(RealRender, APictureThatCannotBeDeliveredStaysWhereItWasMade)
{
    std::filesystem::create_directories(folder + "demo.png/taken");
    const std::string reason = Render(kBall).message;
    EXPECT_EQ(outcome->status, Status::Failed);
    EXPECT_EQ(Render(kBall, "Output_File_Name=other.png").status, Status::Done); // and cleans up

    const std::string kept = reason.substr(std::min(reason.find(temporary.Path()), reason.size()));
    ExpectLinesEqual(kept, QRect(0, 0, 64, 48));
}

TEST_F(RealRender, AnAnimationLeavesEveryFrameThatItHasFinished)
{
    const std::string scene = "camera { orthographic location -z } plane { z, 0 pigment { rgb x*clock }"
                              "finish { ambient 1 diffuse 0 } }\n";
    const std::string frames = "Final_Frame=10\nFinal_Clock=1";
    EXPECT_EQ(Render(scene, frames).status, Status::Done) << outcome->message;
    EXPECT_EQ(outcome->picture, folder + "demo10.png");
    EXPECT_EQ(ReadPicture(folder + "demo01.png").pixel(0, 0), qRgb(0, 0, 0));
    EXPECT_EQ(ReadPicture(folder + "demo10.png").pixel(0, 0), qRgb(255, 0, 0));

    Start("#if (clock < 0.3)\n" + scene + "#else\n" + kEndless + "#end\n", frames + "\nOutput_File_Type=S");
    EXPECT_TRUE(WaitUntil([this] { return FileExists(folder + "demo03.bmp"); }));
    render->Stop();
    EXPECT_EQ(Finish().status, Status::Stopped);
    EXPECT_FALSE(FileExists(folder + "demo04.bmp"));

    std::filesystem::create_directories(folder + "demo1.png/taken");
    Start("#if (clock < 0.6)\n" + scene + "#else\n" + kEndless + "#end\n", "Final_Frame=3\nFinal_Clock=1");
    EXPECT_TRUE(WaitUntil([this] { return FileExists(folder + "demo2.png"); }));
    render->Stop();
    const std::string reason = Finish().message;
    EXPECT_FALSE(ReadPicture(reason.substr(std::min(reason.find(temporary.Path()), reason.size()))).isNull()) << reason;
}

TEST_F(RealRender, AnAnimationThatOutrunsItsMessagesIsWhole)
{
    WriteFile(root.File("povray"), "#!/bin/sh\nPATH=${PATH#*:}\npovray \"$@\" > $POV_TEMP_DIR/all 2>&1\n"
                                   "cat $POV_TEMP_DIR/all\n");
    QFile::setPermissions(ToQString(root.File("povray")), QFile::ReadOwner | QFile::ExeOwner);
    const std::string path = getenv("PATH");
    setenv("PATH", (root.Path() + ':' + path).c_str(), true);
    const RenderOutcome result = Render(kBall, "Final_Frame=2");
    setenv("PATH", path.c_str(), true);

    EXPECT_EQ(result.status, Status::Done) << result.message;
    EXPECT_EQ(result.picture, folder + "demo2.png");
    EXPECT_TRUE(FileExists(folder + "demo1.png"));
}

TEST_F(RealRender, ALinkThatCameWithTheSceneLeadsThePictureNowhereElse)
{
    const std::string elsewhere = root.File("elsewhere.png");
    std::filesystem::create_symlink(elsewhere, folder + "demo.png");
    EXPECT_EQ(Render(kBall).status, Status::Done);
    EXPECT_FALSE(std::filesystem::exists(elsewhere));
    ExpectLinesEqual(folder + "demo.png", QRect(0, 0, 64, 48));
}

TEST_F(RealRender, APartOfThePictureIsPutIntoIt)
{
    const std::string ball = "camera { location -4*z } light_source { <3,3,-3> rgb 1.2 } sphere { 0, 1.5 pigment { ";
    const std::string yellow = ball + "rgb <1,0.8,0.1> } }";
    const std::string glass = ball + "rgbt <0.2,0.5,1,0.5> } }";
    const std::string part = "Start_Column=0.25\nEnd_Column=0.5\nStart_Row=0.5\nEnd_Row=0.75\n";
    const QRect region(16, 24, 16, 12);

    for (const std::string options :
         {"Output_File_Type=N", "Output_File_Type=N\nOutput_Alpha=On\nBits_Per_Color=16",
          "Output_File_Type=T\nOutput_Alpha=On", "Output_File_Type=C", "Output_File_Type=S\nOutput_Alpha=On",
          "Output_File_Type=P\nBits_Per_Color=16", "Output_File_Type=N\nGrayscale_Output=On"}) {
        SCOPED_TRACE(options);
        const QImage after = ReadPicture(Render(glass, options).picture);
        const QImage before = ReadPicture(Render(yellow, options).picture);
        const std::string file = ReadFile(outcome->picture);
        const QImage mixed = ReadPicture(Render(glass, options + '\n' + part).picture);

        ASSERT_EQ(mixed.format(), before.format());
        ASSERT_EQ(mixed.size(), before.size());
        EXPECT_GT(std::filesystem::file_size(outcome->picture), file.size() / 2); // none of the 16 bits is lost
        EXPECT_EQ(ReadFile(outcome->picture).substr(0, 3), file.substr(0, 3));    // a packed one stays packed
        for (int y = 0; y < mixed.height(); ++y) {
            for (int x = 0; x < mixed.width(); ++x)
                ASSERT_EQ(mixed.pixelColor(x, y), (region.contains(x, y) ? after : before).pixelColor(x, y))
                    << x << ' ' << y;
        }
    }
}

TEST_F(RealRender, AHeightFieldOf16BitsIsWhatItsHeaderSays)
{
    const std::string ramp = "global_settings { hf_gray_16 on assumed_gamma 1 } camera { orthographic location -z }\n"
                             "plane { z, 0 pigment { gradient y } finish { ambient 1 } }";
    for (const char* part : {"", "\nStart_Row=0.5"}) {
        const std::string file = ReadFile(Render(ramp, std::string("Output_File_Type=P") + part).picture);
        const size_t pixels = file.find("\n65535\n");
        ASSERT_NE(pixels, std::string::npos);
        EXPECT_EQ(file.size() - pixels - 7, 64 * 48 * 2);
    }
}

TEST_F(RealRender, AStopRightAfterTheRequestCountsForThatRenderOnly)
{
    Start(kEndless);
    render->Stop();
    EXPECT_EQ(Finish().status, Status::Stopped);

    render->Stop();
    EXPECT_EQ(Render(kBall).status, Status::Done);
    EXPECT_EQ(lines.size(), 48u);
}

TEST_F(RealRender, TheEndIsHeardAfterTheControllerWasReset)
{
    StartEndless();
    render->ResetController();
    render->Stop();
    EXPECT_EQ(Finish().status, Status::Stopped);
}

TEST_F(RealRender, KillingEitherProgramOfPOVRayEndsTheRenderAndNoMore)
{
    for (const bool killsEngine : {true, false}) {
        const auto [engine, povray] = StartEndless();
        kill(killsEngine ? engine : povray, SIGKILL);
        const RenderOutcome result = Finish();
        EXPECT_EQ(result.status, Status::Failed);
        EXPECT_NE(result.message, "");
        EXPECT_TRUE(WaitUntil([povray = povray] { return !IsAlive(povray); }));

        EXPECT_EQ(Render(kBall).status, Status::Done);
        EXPECT_FALSE(HasWorkFolders());
    }
}

TEST_F(RealRender, AFolderThatWasKeptTellsHowToRepeatTheFailure)
{
    setenv("ZELTO_KEEP_RENDERS", "1", true);
    WriteFile(folder + "beside.inc", "nonsense");
    Render("#include \"beside.inc\"\n#fopen Out \"written.txt\" write");
    const QStringList kept = QDir(ToQString(temporary.Path())).entryList({"pvengine-render-*"});
    EXPECT_EQ(Render(kBall, {}, "other").status, Status::Done); // which cleans up behind others
    unsetenv("ZELTO_KEEP_RENDERS");

    ASSERT_EQ(kept.size(), 1);
    QProcess again;
    again.setProcessChannelMode(QProcess::MergedChannels);
    again.start("sh", {ToQString(temporary.Path()) + kept[0] + "/command.sh"});
    EXPECT_TRUE(again.waitForFinished());
    EXPECT_THAT(again.readAll().toStdString(), HasSubstr("undeclared identifier 'nonsense'"));
}

TEST_F(RealRender, NothingOutlivesTheModeller)
{
    const auto [engine, povray] = StartEndless();
    render.reset();

    EXPECT_TRUE(WaitUntil([engine = engine, povray = povray] { return !IsAlive(engine) && !IsAlive(povray); }));
    EXPECT_FALSE(FileExists(SharedMemoryFolder() + LinkName("ctrl")));
    EXPECT_FALSE(HasWorkFolders());
}

TEST_F(RealRender, ASecondEngineLeavesAtOnce)
{
    ASSERT_EQ(render->GetController().LaunchPOVRay(), PovResult::Success);
    EXPECT_EQ(QProcess::execute(ToQString(options.POVRayEXE), {}), 0);
    EXPECT_EQ(Render(kBall).status, Status::Done);
}

TEST_F(RealRender, WithoutZeltoCtrlAnEngineOfItsOwnRenders)
{
    render.reset();
    options.ExecutablePath = root.File("ZeltoWin");
    Connect();
    ASSERT_FALSE(render->GetController().IsReady());

    ASSERT_TRUE(render->StartAlone(Write(kBall, {})));
    EXPECT_EQ(Finish().picture, folder + "demo.png");
    ASSERT_TRUE(render->StartAlone(Write("nonsense", {})));
    EXPECT_EQ(Finish().status, Status::SceneError);
    EXPECT_THAT(outcome->message, HasSubstr("'nonsense'"));
}

} // namespace
} // namespace zelto::test
