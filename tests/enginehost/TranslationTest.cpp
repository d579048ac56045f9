/*
 * Checks what happens to a request and its scene before POV-Ray sees them, and to its messages
 * afterwards. RenderRequest reads the options, WorkFolder gives a render a place of its own, and
 * SceneFolder and SceneTranslator use both to write changed copies of the scene and its includes.
 * Where nothing needs a change, Translate answers with the name it was given, so several tests
 * compare with a.pov to tell whether a copy was made.
 */
#include "enginehost/render/FontRepair.h"
#include "enginehost/render/PovrayMessages.h"
#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/SceneFolder.h"
#include "enginehost/render/SceneTranslator.h"
#include "enginehost/render/WorkFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "support/TestFiles.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <filesystem>
#include <unistd.h>

namespace zelto::test {
namespace {

std::string Joined(const QStringList& lines)
{
    return lines.join('|').toStdString();
}

TEST(RenderRequest, KeepsFromPovrayWhatItWouldRefuse)
{
    const TempFolder folder;
    WriteFile(folder.File("my a.INI"), "Radiosity=On\r\nWidth = 64\nOutput_File_Type = s ; bitmap\n; note\n"
                                       "input_file_name = my scene.pov\nContinue_Trace = On\nOutput_to_File=off\n"
                                       "Display = Off\n");

    const auto request = RenderRequest::Read('"' + ToQString(folder.File("my a.INI")) + "\" Height=48 +Q3");
    ASSERT_TRUE(request);
    // Radiosity is dropped, the type s becomes B without its note, and the entries for input,
    // continuing, output and display turn into fields of the request. The rest keeps its order,
    // with the command line after the file.
    EXPECT_EQ(Joined(request->options), "Width = 64|Output_File_Type=B|; note|Height=48|+Q3");
    EXPECT_EQ(request->scene, "my scene.pov");
    EXPECT_TRUE(request->continues);
    EXPECT_FALSE(request->writesPicture);
    EXPECT_FALSE(request->displays);

    EXPECT_FALSE(RenderRequest::Read(ToQString(folder.File("none.ini"))));
    EXPECT_FALSE(RenderRequest::Read({}));
}

TEST(RenderRequest, NamesThePictureAsPovrayWould)
{
    // An empty output takes the name of the scene, and one that ends in a slash is a folder for
    // it. The ending of a picture is replaced for the state, so shot.PNG gives shot.1.pov-state,
    // but v2 stays part of the name.
    for (const auto& [output, picture, state] : {
             std::tuple{"", "/usr/q.b.png", "/usr/q.b.1.pov-state"},
             {"shot", "/usr/shot.png", "/usr/shot.1.pov-state"},
             {"shot.PNG", "/usr/shot.PNG", "/usr/shot.1.pov-state"},
             {"shot.v2", "/usr/shot.v2.png", "/usr/shot.v2.1.pov-state"},
             {"/tmp/", "/tmp/q.b.png", "/tmp/q.b.1.pov-state"},
         }) {
        RenderRequest request;
        request.folder = QDir("/usr");
        request.scene = "q.b.pov";
        request.output = output;
        EXPECT_EQ(request.PicturePath("png").toStdString(), picture);
        EXPECT_EQ(request.PicturePath("1.pov-state").toStdString(), state);
    }
}

TEST(WorkFolder, RemovesOnlyWhatItsOwnerAbandoned)
{
    const TempFolder temporary;
    const TempFolder precious;
    setenv("TMPDIR", temporary.Path().c_str(), true);
    WriteFile(temporary.File("pvengine-render-killed/locked"), "");
    WriteFile(precious.File("locked"), "");
    std::filesystem::create_directory_symlink(precious.Path(), temporary.File("pvengine-render-link"));

    // The first folder clears away what the killed program left, and the second has to spare the
    // first, which is still held. A link is not followed, or the file in the other folder would be
    // gone.
    const WorkFolder inUse;
    const WorkFolder next;
    unsetenv("TMPDIR");
    EXPECT_FALSE(std::filesystem::exists(temporary.File("pvengine-render-killed")));
    EXPECT_TRUE(std::filesystem::exists(precious.File("locked")));
    EXPECT_TRUE(QFile::exists(inUse.PathOf({})));
}

TEST(WorkFolder, LiesWhereARestartOfTheMachineLeavesItAndCleansTheFormerPlace)
{
    const std::string abandoned = fmt::format("/tmp/pvengine-render-{}", getpid());
    WriteFile(abandoned + "/locked", "");
    // The value is copied, because the pointer from getenv may not outlive unsetenv.
    const std::string temporary = getenv("TMPDIR") ? getenv("TMPDIR") : "";
    unsetenv("TMPDIR");
    const WorkFolder work;
    if (!temporary.empty())
        setenv("TMPDIR", temporary.c_str(), true);
    EXPECT_THAT(work.PathOf("x").toStdString(), testing::StartsWith("/var/tmp/"));
    EXPECT_FALSE(std::filesystem::exists(abandoned));
}

class Translation : public testing::Test {
protected:
    Translation() { request.folder = QDir(ToQString(folder.Path())), request.scene = "a.pov"; }

    std::string Translate(const std::string& text)
    {
        WriteFile(folder.File("a.pov"), text);
        // The translator was built on the old place, so it has to go before emplace destroys that
        // place.
        translator.reset();
        place.emplace(request, work);
        translator.emplace(*place, work);
        return translator->Translate("a.pov").toStdString();
    }

    const TempFolder folder;
    const WorkFolder work;
    RenderRequest request;
    std::optional<SceneFolder> place;
    std::optional<SceneTranslator> translator;
};

TEST_F(Translation, LeavesAloneWhatOnlyLooksLikeWork)
{
    WriteFile(folder.File("ü"), "");
    // The word sys hides in comments, in a longer word and in a string with escaped quotes. The
    // text "ü" is also the name of a file, but not used as one. Then a.pov includes itself,
    // colors.inc is not in the folder, and the last three end within a string or a comment.
    for (const char* text : {"// sys \"x\"", "/* /* */ sys \"x\" */", "my_sys \"x\"", "#debug \"\\\" sys \\\"\"",
                             "text { ttf \"f.ttf\" \"ü\" }", "#include \"a.pov\"", "#include \"colors.inc\"",
                             "\"open\\", "/* open", "// open"})
        EXPECT_EQ(Translate(text), "a.pov") << text;
}

TEST_F(Translation, AChangeInAnIncludeReachesTheScene)
{
    WriteFile(folder.File("m.inc"), "image_map {\n sys /* c */ \"x.bmp\" }");
    const std::string scene = ReadFile(Translate("\n#include \"m.inc\" // end"));

    EXPECT_EQ(translator->RestoreNames(ToQString(scene)), "\n#include \"m.inc\" // end");
    // The text between the first two quotes is the path of the changed include. Its type goes from
    // sys to bmp, and the comment after it stays.
    EXPECT_EQ(ReadFile(ToQString(scene).section('"', 1, 1).toStdString()), "image_map {\n bmp /* c */ \"x.bmp\" }");
    EXPECT_THAT(ReadFile(folder.File("m.inc")), testing::HasSubstr("sys"));
}

TEST_F(Translation, ANameTooLongForPovrayGivesWayToALink)
{
    // The folder name keeps within the 255 bytes that common file systems allow, but the whole
    // name has 250 + 6 = 256.
    const std::string name = std::string(250, 'd') + "/m.png", text = "png \"" + name + '"';
    WriteFile(folder.File(name), "");
    const std::string scene = ReadFile(Translate(text));
    EXPECT_LT(scene.size(), text.size());
    EXPECT_EQ(translator->RestoreNames(ToQString(scene)).toStdString(), text);
}

TEST_F(Translation, ASceneInItsOwnFolderFindsItsFilesAndNotThoseOfPovray)
{
    for (const char* name : {"test.png", "shapes.inc", "mine.inc"})
        WriteFile(folder.File(name), "");
    WriteFile(folder.File("a.pov-files/mine.inc"), "png \"test.png\""); // of an earlier render
    const std::string scene = ReadFile(Translate("#include \"shapes.inc\" #include \"mine.inc\" #include \"math.inc\"\n"
                                                 "png \"test.png\" #write (F, \"test.png\")"));
    const std::string link = place->GetLink().toStdString();
    // shapes.inc lies beside the scene and also comes with POV-Ray, so it goes through the link.
    // mine.inc stays as it is, math.inc is not beside the scene, and the string in #write is
    // output, not a file to read.
    EXPECT_EQ(scene, "#include \"" + link + "/shapes.inc\" #include \"mine.inc\" #include \"math.inc\"\n" + "png \"" +
                         link + "/test.png\" #write (F, \"test.png\")");
    EXPECT_TRUE(FileExists(link + "/shapes.inc"));
}

TEST_F(Translation, AFileIsCopiedAndLinkedOnceWhateverItIsCalled)
{
    WriteFile(folder.File("m.inc"), "sys \"x\"\n#include \".//m.inc\"");
    WriteFile(folder.File("ü.png"), "");
    const std::string scene =
        ReadFile(Translate("#include \"m.inc\" #include \"./m.inc\" png \"ü.png\" png \"./ü.png\""));
    const QStringList names = ToQString(scene).split('"');
    ASSERT_EQ(names.size(), 9);
    EXPECT_EQ(names[1], names[3]);
    EXPECT_EQ(names[5], names[7]);
    // These are the copy of the scene, one copy of the include, though it also includes itself as
    // .//m.inc, and one link to the picture.
    EXPECT_EQ(QDir(work.PathOf({})).entryList({"file*"}, QDir::Files).size(), 3);
}

TEST_F(Translation, ReadsNoMoreThanPovrayWould)
{
    // Builds a chain in which file 1 includes 2 and so on, and the last one has the sys that needs
    // a change. The longer chain writes over file 31 of the shorter, whose sys would otherwise be
    // found on the way.
    const auto isTranslated = [&](int depth) {
        for (int i = 1; i < depth; ++i)
            WriteFile(folder.File(std::to_string(i)), "#include \"" + std::to_string(i + 1) + '"');
        WriteFile(folder.File(std::to_string(depth)), "sys \"x\"");
        return Translate("#include \"1\"") != "a.pov";
    };
    EXPECT_TRUE(isTranslated(31));
    EXPECT_FALSE(isTranslated(40));

    WriteFile(folder.File("huge.inc"), "sys \"x\"");
    EXPECT_NE(Translate("#include \"huge.inc\""), "a.pov");
    std::filesystem::resize_file(folder.File("huge.inc"), (1 << 30) + 1); // which takes no room on the disk
    EXPECT_EQ(Translate("#include \"huge.inc\""), "a.pov");
    // The next Translate replaces the translator, so its digest is fetched first. It has to change
    // with the file even though the file is too big to be read.
    const QByteArray digest = translator->FinishDigest();
    std::filesystem::resize_file(folder.File("huge.inc"), (1 << 30) + 2);
    Translate("#include \"huge.inc\"");
    EXPECT_NE(translator->FinishDigest(), digest);
}

TEST_F(Translation, AsksForNoMoreNamesThanPovrayCanCompare)
{
    std::string names;
    const auto load = [&](int count, const std::string& variable) {
        for (int i = 0; i < count; ++i) {
            const std::string name = fmt::format("{}.ph", i);
            WriteFile(folder.File(name), "");
            names += " N = \"" + name + '"';
        }
        WriteFile(folder.File("a.pov-files/notes.txt"), "");
        // The leading sys makes sure that a changed copy is written, whose text can be compared
        // even where load_file is left alone. The names pile up over the calls, but the third
        // still has just 101 different ones.
        return ReadFile(Translate("sys \"x\"" + names + " load_file " + variable));
    };
    // Two names make two nested conditions, with the variable itself as the last resort.
    EXPECT_THAT(load(2, "N"), testing::EndsWith("#else N #end #end"));
    EXPECT_THAT(load(2, "sys \"x\""), testing::EndsWith("load_file bmp \"x\""));
    EXPECT_THAT(load(101, "N"), testing::EndsWith("load_file N"));
}

TEST(SceneFolder, ServesTwoRendersOfOneSceneAtOnce)
{
    const TempFolder folder;
    const WorkFolder work, otherWork;
    RenderRequest request;
    request.folder = QDir(ToQString(folder.Path())), request.scene = "a.pov";
    // Each can be ended by itself this way, and the folder they share has to stay until the second
    // is gone.
    std::optional<SceneFolder> one(std::in_place, request, work), other(std::in_place, request, otherWork);
    EXPECT_TRUE(one->MakeOwn());
    EXPECT_TRUE(other->MakeOwn());
    one.reset();
    EXPECT_TRUE(FileExists(folder.File("a.pov-files")));
    other.reset();
    EXPECT_FALSE(FileExists(folder.File("a.pov-files")));
}

TEST(SceneFolder, MakesFoldersOnlyBelowItselfAndBehindNoLink)
{
    const TempFolder folder, elsewhere;
    const WorkFolder work;
    for (const char* name : {"scenes/data/deep", "scenes/real/deep", "beside/deep", "scenes/a.pov-files"})
        std::filesystem::create_directories(folder.File(name));
    std::filesystem::create_directory_symlink(elsewhere.Path(), folder.File("scenes/a.pov-files/data"));
    RenderRequest request;
    request.folder = QDir(ToQString(folder.File("scenes"))), request.scene = "a.pov";
    SceneFolder place(request, work);
    place.MakeOwn();
    // In turn, a link lies in the way, the path leaves the folder, the scene has no such folder to
    // mirror, and the last two name no folder at all.
    for (const char* name : {"data/deep/x", "../beside/deep/x", "none/x", "x", ""})
        EXPECT_FALSE(place.MakeRoomFor(name)) << name;
    EXPECT_TRUE(place.MakeRoomFor("./real/deep/x"));
    EXPECT_TRUE(FileExists(folder.File("scenes/a.pov-files/real/deep")));
    EXPECT_TRUE(std::filesystem::is_empty(elsewhere.Path()));
}

TEST_F(Translation, FindsTheGammaOfTheScene)
{
    // Without a linear gamma 0.25 is merely scaled, 0.25 x 255 = 63.75, which gives 64. A linear
    // scene goes through the sRGB curve, 1.055 x 0.25^(1/2.4) - 0.055 = 0.537, which gives 137.
    // With a gamma of 1.8, 0.25 first becomes 0.0825 and then 81.
    for (const auto& [text, byte] : {
             std::pair{"", 64},
             {"global_settings { assumed_gamma 1 }", 137},
             {"assumed_gamma 1.8 /* assumed_gamma 1 */", 81},
             {"#version 3.7;", 137},
             {"#version 3.7; assumed_gamma srgb", 64},
         }) {
        Translate(text);
        const DisplayCurve curve = translator->GetDisplayCurve();
        EXPECT_EQ(curve.ToByte(0.25f), byte) << text;
        EXPECT_EQ(curve.ToByte(1.1f), 255);
        EXPECT_EQ(curve.ToByte(-1), 0);
        // Turning a NaN into an integer is undefined in C++, so it needs an answer of its own.
        EXPECT_EQ(curve.ToByte(NAN), 0);
    }
}

/// With a composed glyph that has a negative offset, which each of `glyphs` is.
QByteArray Font(int glyphs)
{
    QByteArray font;
    const auto append = [&](const std::vector<quint16>& words) {
        for (const quint16 word : words)
            font.append(char(word >> 8)).append(char(word));
    };
    // Places in bytes: the header of 12 and four entries of 16 end at 76, head takes 54 up to 130,
    // maxp 6 and two to fill up to 138, and the glyph of 20 ends at 158.
    constexpr quint16 kHead = 76, kMaxp = 130, kGlyf = 138, kLoca = 158, kGlyphSize = 20;
    append({0, 1, 4, 0, 0, 0});
    for (const auto& [name, place] : {std::pair("head", kHead), {"maxp", kMaxp}, {"glyf", kGlyf}, {"loca", kLoca}}) {
        font.append(name);
        append({0, 0, 0, place, 0, 0});
    }
    font.append(50, '\0');
    append({0, 0, 0, 1, quint16(2 * glyphs)});
    font.append(2, '\0');
    // 0xFFFF is -1 and marks a composed glyph. The flag 2 says that its arguments are offsets,
    // here of one byte each, so 0xFBFB means -5 and -5.
    append({0xFFFF, 0, 0, 0, 0, 2, 1, 0xFBFB, 0, 0});
    // Short loca entries hold half the place, so 10 means byte 20. The pairs of 0 and 10 make each
    // glyph of even number cover the same 20 bytes.
    for (int glyph = 0; glyph < glyphs; ++glyph)
        append({0, kGlyphSize / 2});
    append({0});
    return font;
}

TEST(FontRepair, LeavesAFontAloneWhoseGlyphsLieInEachOther)
{
    EXPECT_FALSE(WidenGlyphOffsets(Font(1)).isEmpty());
    EXPECT_TRUE(WidenGlyphOffsets(Font(1000)).isEmpty());
}

TEST_F(Translation, ReadsNoHugeFont)
{
    const std::string font = folder.File("f.ttf"), text = "text { ttf \"f.ttf\" \"A\" 1, 0 }";
    WriteFile(font, Font(1).toStdString());
    EXPECT_NE(Translate(text), "a.pov");
    std::filesystem::resize_file(font, 1 << 27); // which takes no room on the disk
    EXPECT_EQ(Translate(text), "a.pov");
}

TEST(FontRepair, WritesNothingBeyondTheEndOfAFont)
{
    const QByteArray font = Font(1);
    constexpr int kHeadEntry = 12, kOffset = 8;
    // The place of head stands at byte 12 + 8 = 20. Adding 16 to the first value passes the
    // largest signed 32-bit number, and adding it to the second wraps an unsigned one to 0. A
    // wrong write would show as a crash, not as a failed comparison.
    for (const QByteArray& place : {QByteArray("\x7F\xFF\xFF\xF0"), QByteArray("\xFF\xFF\xFF\xF0")})
        WidenGlyphOffsets(QByteArray(font).replace(kHeadEntry + kOffset, 4, place));
}

TEST(PovrayMessages, JoinsWrappedLinesWhereverTheBytesAreCut)
{
    const std::string longName(80 - 6, 'n');
    // Both long names are cut at column 80, the file name after 24 + 50 + 6 characters. Such a
    // break is closed without a blank, while a continuation that begins with a blank keeps it.
    const std::string output =
        "  Image resolution.....40000 by 30000 (rows 10001 to 30000, columns 10001 to\n 20000).\n"
        "  Output file........../" +
        std::string(80 - 30, 'f') +
        "/pictu\nre07.png, 24\n bpp PNG\n"
        "Rendered 1 of 9\rRendered 2 of 9\r==== [Parsing...]\r\n"
        "File 'a.pov' line 2: Parse Warning: Harmless.\n"
        "File '" +
        longName +
        "\n.pov' line 3: Parse Error: Expected\n more\n"
        "Fatal error in parser: Cannot parse input.\nRender failed\n\n";
    // A piece may end within a word or between \r and \n, so an unfinished line has to wait for
    // the next Feed.
    for (const std::size_t step : {std::size_t(1), std::size_t(7), output.size()}) {
        PovrayMessages messages;
        QStringList lines;
        for (std::size_t at = 0; at < output.size(); at += step)
            lines += messages.Feed(QByteArray::fromStdString(output.substr(at, step)));

        EXPECT_TRUE(lines.contains("==== [Parsing...]"));
        // POV-Ray counts from 1 and QRect from 0: columns 10001 to 20000 give x 10000 and width
        // 10000, rows 10001 to 30000 give y 10000 and height 20000.
        EXPECT_EQ(messages.GetRegion(), QRect(10000, 10000, 10000, 20000));
        EXPECT_EQ(messages.GetPicture(), "picture07.png");
        EXPECT_EQ(Joined(messages.GetFailure()), "File '" + longName +
                                                     ".pov' line 3: Parse Error: Expected more|"
                                                     "Fatal error in parser: Cannot parse input.");
    }
}

TEST(PovrayMessages, TellAllThatPovraySaysOfTheLineThatStoppedIt)
{
    PovrayMessages messages;
    messages.Feed("File 'a.pov' line 8: Possible Parse Error: An old keyword is ignored.\n"
                  "File 'a.pov' line 83: Possible Parse Error: PNG input image default gamma\n handling has changed.\n"
                  "File 'a.pov' line 83: Possible Parse Error: Cannot find file 'b.png'.\n"
                  "File 'a.pov' line 83: Possible Parse Error: Cannot find image file.\n"
                  "Fatal error in parser: Cannot open file.\n");
    EXPECT_EQ(Joined(messages.GetFailure()), "File 'a.pov' line 83: Possible Parse Error: Cannot find file 'b.png'.|"
                                             "File 'a.pov' line 83: Possible Parse Error: Cannot find image file.|"
                                             "Fatal error in parser: Cannot open file.");
}

TEST(PovrayMessages, TakeNoRemarkForWhatStoppedPovray)
{
    PovrayMessages messages;
    messages.Feed("File 'a.pov' line 8: Possible\n Parse Error: An old keyword is ignored.\n"
                  "  Parse Time: 0 seconds\nCannot write the picture.\nRender failed\n");
    // The remark is wrapped after Possible, so the lookbehind finds that word only if the lines
    // were joined.
    EXPECT_FALSE(messages.HasLatest(QRegularExpression("(?<!Possible )Parse Error")));
    EXPECT_EQ(Joined(messages.GetFailure()), "Cannot write the picture.");
}

} // namespace
} // namespace zelto::test
