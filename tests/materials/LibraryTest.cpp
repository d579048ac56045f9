/*
 * Tests material libraries as files, as sources of an import, as a folder that is listed, opened
 * and saved, and as owners of thumbnail pictures. The tests write real files into a temporary
 * folder, run one operation and compare the resulting model, the bytes on disk and the messages
 * shown to the user. One fixture serves under four names, so that the tests are grouped by
 * subject. Where a disk must run full, a FullDisk object lives in a block of its own, and the
 * results are checked after it has gone.
 */
#include "LibraryFixture.h"
#include "foundation/files/Paths.h"
#include "materials/library/LibraryImport.h"
#include "materials/library/MaterialLibraries.h"
#include "materials/library/Thumbnails.h"
#include "support/FullDisk.h"

#include <deque>
#include <filesystem>

namespace zelto::test {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

using LibraryFile = LibraryFixture;
using LibraryImport = LibraryFixture;
using Libraries = LibraryFixture;
using Thumbnails = LibraryFixture;

// Answers questions in the order in which they were prepared. One question too many makes at(0)
// throw, and answers left over show that fewer were asked.
struct ScriptedUser : UserInterface {
    MessageAnswer ShowMessage(MessageIcon, MessageButtons, std::string_view) override
    {
        const MessageAnswer answer = answers.at(0);
        answers.pop_front();
        return answer;
    }
    std::deque<MessageAnswer> answers;
};

TEST_F(LibraryFile, OnlyAWholeFileOfAKnownVersionIsRead)
{
    const int version = GetLibraryVersion();
    // A file without materials is a head of six characters and a body of six bytes. The s suffix
    // keeps the zeros, as a plain literal would end at the first of them.
    EXPECT_EQ(ReadFile(Store("empty.ztx", {})), fmt::format("ZTEX{}{}", version, char(version)) + "\0\0\0\0\0"s);

    const std::string path = Store("a.ztx", {{"Wood", 1}});
    const std::string good = ReadFile(path);
    CTextureModel model;
    Fill(model, {{"Own", 2}});
    const auto read = [&](const std::string& bytes) {
        WriteFile(path, bytes);
        return ReadTextureLibrary(path, model);
    };
    // One head has a version that is one too new, one a version that is not a number, and one a
    // wrong letter. The body after the first six characters stays good, so only the head can be
    // the cause of the refusal.
    for (const std::string& header : {fmt::format("ZTEX{}", version + 1), "ZTEX9A"s, "ZTEY67"s})
        EXPECT_FALSE(read(header + good.substr(6))) << header;
    for (size_t length = 0; length < good.size(); ++length)
        EXPECT_FALSE(read(good.substr(0, length))) << length;
    // After all those refusals the model still holds just its own material, so nothing of a
    // half-read file has slipped in.
    EXPECT_EQ(Listed(model), "Own:2");

    // This other head is accepted before the same body. The materials read are added behind those
    // already in the model.
    EXPECT_TRUE(read("ztxa67" + good.substr(6)));
    EXPECT_EQ(Listed(model), "Own:2 Wood:1");
}

TEST_F(LibraryFile, AnEarlyFileHasNoVersionInItsBodyAndHoldsBareTextures)
{
    CTextureModel early;
    early.AddTopItem(Node(StandardTexture, "Chrome"));
    // Save begins with the version as a number of two bytes, and substr(2) takes it off. The
    // version is then known from the head alone.
    WriteFile(folder.File("a.ztx"), "ztex45" + Written([&](Stream& out) { early.Save(out); }).substr(2));

    const auto model = LoadTextureLibrary(folder.File("a.ztx"));
    ASSERT_TRUE(model && model->FindMaterial("Chrome"));
    // The bare texture has been wrapped in a material, which took over its name.
    EXPECT_TRUE(model->FindMaterial("Chrome")->HasChildOfKind(StandardTexture));
}

TEST_F(LibraryFile, AFailedSaveKeepsTheOldFileAndLetsTheUserDecide)
{
    using enum MessageAnswer;
    const std::string path = Store("a.ztx", {});
    CTextureModel model;
    Fill(model, {{"Wood", 1}});
    ScriptedUser asked;
    // The first save uses up two answers: it fails, tries again, fails again and is aborted. The
    // second fails once and is ignored, which counts as success.
    asked.answers = {Retry, Abort, Ignore};
    // Both start with the opposite of what is expected, so a result that is never assigned cannot
    // pass.
    bool aborted = true, ignored = false;
    {
        const FullDisk full(20);
        aborted = SaveLibrary(model, path, asked);
        ignored = SaveLibrary(model, path, asked);
    }
    EXPECT_FALSE(aborted);
    EXPECT_TRUE(ignored);
    EXPECT_THAT(asked.answers, IsEmpty());
    // Twelve bytes are the empty library stored at the start: six of head and six of body. None of
    // the three attempts has touched it.
    EXPECT_EQ(ReadFile(path).size(), 12u);
}

TEST_F(LibraryImport, EachModeTreatsNamesakesItsOwnWay)
{
    using enum ImportMode;
    // The document has a Wood of 1. The first list brings a different Wood, the second an equal
    // one, and both bring a Stone that the document lacks.
    const Shades other{{"Wood", 2}, {"Stone", 4}}, same{{"Wood", 1}, {"Stone", 4}};
    const std::string unchanged = "Wood:1 Iron:3";
    // Append renames a namesake even when it is equal, while Merge leaves an equal one out.
    // ReplaceOnly adds no new names. In the last case Wood becomes Wood_2, because Wood_1 is
    // already taken by another material of the same file.
    for (const auto& [file, mode, expected] : std::vector<std::tuple<Shades, ImportMode, std::string>>{
             {other, Append, "Wood:1 Iron:3 Wood_1:2 Stone:4"},
             {other, Merge, "Wood:1 Iron:3 Wood_1:2 Stone:4"},
             {other, ReplaceOnly, "Wood:2 Iron:3"},
             {other, ReplaceAndAppend, "Wood:2 Iron:3 Stone:4"},
             {same, Append, "Wood:1 Iron:3 Wood_1:1 Stone:4"},
             {same, Merge, "Wood:1 Iron:3 Stone:4"},
             {same, ReplaceOnly, unchanged},
             {same, ReplaceAndAppend, "Wood:1 Iron:3 Stone:4"},
             {{{"Wood", 1}}, Merge, unchanged},
             {{{"Wood", 1}}, ReplaceAndAppend, unchanged},
             {{}, Append, unchanged},
             {{{"Wood", 2}, {"Wood_1", 5}}, Append, "Wood:1 Iron:3 Wood_2:2 Wood_1:5"},
         }) {
        for (const bool saved : {true, false}) {
            SCOPED_TRACE(expected);
            CTextureDoc doc;
            // Adding and removing Gone leaves a step that can be undone. The check of CanUndo
            // below thus shows that an import clears the history, even one that changes nothing.
            Fill(doc.GetModel(), {{"Wood", 1}, {"Iron", 3}, {"Gone", 0}});
            doc.RemoveMaterial("Gone");
            if (saved)
                doc.SetSaved();
            user.messages.clear();

            EXPECT_TRUE(ImportMaterials(doc, Store("a.ztx", file), mode, &user));
            EXPECT_EQ(Listed(doc.GetModel()), expected);
            EXPECT_FALSE(doc.GetForeman().CanUndo());
            // An import without effect leaves a saved document saved, and a document with unsaved
            // changes stays modified in either case.
            EXPECT_EQ(doc.IsModified(), !saved || expected != unchanged);
            // The user is told only when nothing was brought in.
            EXPECT_EQ(user.messages.size(), expected == unchanged ? 1u : 0u);
        }
    }
}

TEST_F(LibraryImport, AFileThatCannotBeReadCostsNothing)
{
    CTextureDoc doc;
    Fill(doc.GetModel(), {{"Wood", 1}});
    // Leaves a step to undo and a document without materials. The first shows that a failed import
    // keeps the history, the second is why ReplaceOnly is refused.
    doc.RemoveMaterial("Wood");
    // Without a user the failure is reported by the result alone. The two messages expected below
    // come from the two calls after this one.
    EXPECT_FALSE(ImportMaterials(doc, folder.File("no.ztx"), ImportMode::Merge, nullptr));
    EXPECT_FALSE(ImportMaterials(doc, folder.File("no.ztx"), ImportMode::Append, &user));
    EXPECT_FALSE(CanImport(doc, ImportMode::ReplaceOnly, user));
    EXPECT_THAT(user.messages, ElementsAre("Error loading " + folder.File("no.ztx"), StartsWith("There are no")));
    EXPECT_TRUE(doc.GetForeman().CanUndo());
}

// Writes the libraries first, each followed by a space, then each folder with its own listing in
// brackets. A folder thn with the library d gives "thn(d )".
std::string Listing(const LibraryFolder& folder)
{
    std::string text;
    for (const CTextureDoc* library : folder.libraries)
        text += library->GetName() + " ";
    for (const LibraryFolder& below : folder.folders)
        text += below.name + "(" + Listing(below) + ")";
    return text;
}

TEST_F(Libraries, AreListedByNameWithoutThumbnailFoldersOrCircles)
{
    // The contents are no library at all, as only the names count for the list. Extensions are
    // matched and names sorted without regard to case. The folder a.THN is left out as one of
    // thumbnails, but a folder called just thn and one ending in .thnx are kept.
    for (const char* name : {"b.ZTX", "C.ztx", "a.ztx", "a.txt", "a.THN/x.ztx", "thn/d.ztx", "B.thnx/e.ztx"})
        WriteFile(folder.File(name), "damaged");
    // Leads from a folder back to the top, so following it would go round without end.
    std::filesystem::create_directory_symlink(folder.Path(), folder.File("thn/circle"));
    EXPECT_EQ(Listing(MaterialLibraries(folder.Path(), user).GetRoot()), "a b C B.thnx(e )thn(d )");
}

TEST_F(Libraries, AreReadOnceAndAgainWhenAnotherHasWrittenThem)
{
    WriteFile(folder.File("a.ztx"), "damaged");
    MaterialLibraries libraries(folder.Path(), user);
    CTextureDoc& library = *libraries.GetRoot().libraries.at(0);
    EXPECT_FALSE(libraries.Open(library));
    EXPECT_THAT(user.messages, ElementsAre("Error loading " + folder.File("a.ztx")));

    Store("a.ztx", {{"Wood", 1}});
    // The failed attempt is not remembered as a reading, so the repaired file is read now.
    EXPECT_TRUE(libraries.Open(library));
    Store("a.ztx", {{"Iron", 2}});
    // This one has been read, so Open leaves the model alone although the file has changed. Only
    // ReadAgain brings in the new contents.
    EXPECT_TRUE(libraries.Open(library));
    EXPECT_EQ(Listed(library.GetModel()), "Wood:1");
    // The path is spelled differently from the listed one and must still find the library. The
    // reference taken above stays valid, since the same document is filled again.
    libraries.ReadAgain(folder.File("./a.ztx"));
    EXPECT_EQ(Listed(library.GetModel()), "Iron:2");
}

TEST_F(Libraries, ChangesAreSavedDroppedOrKeptAsTheUserAnswers)
{
    using enum MessageAnswer;
    // Each row gives the answer, then what is left in memory and in the file. Yes writes the
    // removal, No brings Wood back into memory, and Cancel leaves both as they were.
    for (const auto& [answer, inMemory, inFile] :
         {std::tuple{Yes, "", ""}, {No, "Wood:1", "Wood:1"}, {Cancel, "", "Wood:1"}}) {
        const std::string path = Store("a.ztx", {{"Wood", 1}});
        // Stands beside the changed library to show that no question is asked about it.
        Store("unchanged.ztx", {});
        MaterialLibraries libraries(folder.Path(), user);
        CTextureDoc& library = *libraries.Find(path);
        libraries.Open(library);
        library.RemoveMaterial("Wood");
        user.answer = answer;
        user.messages.clear();

        // False tells the caller not to go on, and only Cancel gives it.
        EXPECT_EQ(libraries.AskToSaveChanges(), answer != Cancel);
        EXPECT_THAT(user.messages, ElementsAre("Texture Library [a] has changed.\nSave changes?"));
        EXPECT_EQ(library.IsModified(), answer == Cancel);
        EXPECT_EQ(Listed(library.GetModel()), inMemory);
        EXPECT_EQ(Listed(*LoadTextureLibrary(path)), inFile);
    }
}

TEST_F(Libraries, ANewOneNeedsAFreeNameInsideTheFolder)
{
    Store("Gold.ztx", {});
    // A blank name, one that is taken apart from case and spaces, one that leads out of the folder
    // and one that leads into another. Each refusal shows one message.
    for (const char* name : {"  ", " gold ", "../x", "a/b"})
        EXPECT_FALSE(CheckNewLibraryName(folder.Path(), name, user)) << name;
    EXPECT_EQ(user.messages.size(), 4u);
    EXPECT_EQ(CheckNewLibraryName(folder.Path(), " Iron ", user), folder.File("Iron.ztx"));
}

TEST_F(Thumbnails, AreNamedAfterTheirMaterialsAndStayInTheirFolder)
{
    // A library has its thumbnail folder beside it, while those of scenes lie together in a
    // Thumbnails folder. Only the last extension is replaced, so the dots in Room.2 and Chrome.old
    // stay.
    EXPECT_EQ(ThumbnailFolder::Of(CTextureDoc("/l/Metals.ztx")).PathOf("Chrome.old"), "/l/Metals.thn/Chrome.old.png");
    EXPECT_EQ(ThumbnailFolder::OfScene("/s/Room.2.mdl").PathOf("Oak; waxed"),
              "/s/Thumbnails/Room.2.thn/Oak; waxed.png");
    // Characters that a file name cannot be trusted to hold are written as a percent sign and
    // their hexadecimal code: the slash as %2F, the quote as %22, the line break as %0A. The space
    // at the end of the folder is dropped.
    EXPECT_EQ(MakeThumbnailPath("/t/ ", "../\"ä\n", false, ThumbnailKind::Bmp), "/t/..%2F%22ä%0A.bmp");

    CTextureModel model;
    EXPECT_EQ(GetCurrentMaterialThumbnailPath(model, {"/t/"}), "");
    model.AddTopItem(Node(Material, "Outer", {Node(Material, "Inner")}));
    // The nested item is a material as well, but the picture is named after the outer one.
    model.SetCurrentPosition(CTreePosition(0).Child(0));
    EXPECT_EQ(GetCurrentMaterialThumbnailPath(model, {"/t/"}), "/t/Outer.png");
}

TEST_F(Thumbnails, TakeThePlaceOfThoseOfASceneThatIsReplaced)
{
    const auto untitled = ThumbnailFolder::OfScene(folder.Path());
    const auto room = ThumbnailFolder::OfScene(folder.File("Room.mdl"));
    // The name starts with a dot, which hides a file on Unix. Such a picture must be copied and
    // deleted like any other.
    WriteFile(untitled.PathOf(".Gold"), "gold");
    WriteFile(room.PathOf(".Gold"), "old");
    WriteFile(room.PathOf("Oak"), "old");
    bool copied = true;
    {
        // The first copy fails for lack of space and says so once. The second, after this block,
        // must still find all the originals.
        const FullDisk full(2);
        copied = untitled.CopyAllTo(room, user);
    }
    EXPECT_FALSE(copied);
    EXPECT_EQ(user.messages.size(), 1u);

    EXPECT_TRUE(untitled.CopyAllTo(room, user));
    EXPECT_FALSE(room.IsSameAs(untitled));
    EXPECT_TRUE(room.IsSameAs(ThumbnailFolder::OfScene(folder.File("./Room.mdl"))));
    EXPECT_EQ(ReadFile(room.PathOf(".Gold")), "gold");
    // The folder is replaced as a whole: a picture of the old scene without a counterpart goes
    // away.
    EXPECT_FALSE(room.Has("Oak"));

    // A file that is no thumbnail must outlive DeleteAll, and with it the folder.
    WriteFile(room.GetPath() + "notes.txt", "mine");
    room.DeleteAll(user);
    EXPECT_FALSE(room.Has(".Gold"));
    EXPECT_TRUE(FileExists(room.GetPath() + "notes.txt"));
}

TEST_F(Thumbnails, BehindALinkAreShownButNeverChanged)
{
    // The link stands either for the folder of all scenes or for that of one scene. In both cases
    // the photo is reached as Thumbnails/Room.thn/Oak.png.
    for (const std::string link : {"Thumbnails", "Thumbnails/Room.thn"}) {
        SCOPED_TRACE(link);
        const TempFolder scenes, mine;
        const std::string photo = mine.File(link == "Thumbnails" ? "Room.thn/Oak.png" : "Oak.png");
        WriteFile(photo, "photo");
        std::filesystem::create_directory(scenes.File("Thumbnails"));
        // Clears the place for the link in the first case. In the second nothing is there yet, and
        // remove does nothing.
        std::filesystem::remove(scenes.File(link));
        std::filesystem::create_directory_symlink(mine.Path(), scenes.File(link));

        const auto room = ThumbnailFolder::OfScene(scenes.File("Room.mdl"));
        const auto hall = ThumbnailFolder::OfScene(scenes.File("Hall.mdl"));
        WriteFile(room.PathOf("Pine"), "pine");
        WriteFile(hall.PathOf("Ash"), "ash");
        EXPECT_EQ(room.Read("Oak"), "photo");
        ThumbnailPicture picture;
        // Up to the next check, each call would take away or move the photo if the folder were a
        // real one. They must leave it alone without a message.
        room.Exchange("Oak", picture, user);
        room.Rename("Oak", "Elm", user);
        EXPECT_FALSE(room.SetAside("Oak", user));
        room.DeleteAll(user);
        EXPECT_EQ(room.Read("Oak"), "photo");

        // A new picture has to be stored somewhere, so a real folder takes the place of the link.
        // The photo keeps its contents behind it, and Pine and Ash can still be read, although
        // they too were reached through the link.
        picture = "oak";
        room.Exchange("Oak", picture, user);
        EXPECT_EQ(room.Read("Oak"), "oak");
        EXPECT_EQ(ReadFile(photo), "photo");
        EXPECT_EQ(room.Read("Pine"), "pine");
        EXPECT_EQ(hall.Read("Ash"), "ash");
        EXPECT_FALSE(std::filesystem::is_symlink(scenes.File(link)));
        EXPECT_THAT(user.messages, IsEmpty());
    }
}

TEST_F(Thumbnails, OfMaterialsThatWereChangedGoWithTheChange)
{
    CTextureDoc woods(folder.File("Woods.ztx"));
    Fill(woods.GetModel(), {{"Oak", 1}, {"Elm", 1}});
    woods.GetModel().RemoveItem(CTreePosition(0).Child(0));
    // The pictures arrive after the change. Restoring the saved state then takes away the one for
    // Oak, whose branch was touched, and leaves the one for Elm.
    for (const TreeItemPtr& wood : woods.GetModel().GetRoot().GetChildren())
        EXPECT_TRUE(woods.GetPictures().Expect(*wood)("picture"));
    woods.GetPictures().RestoreSaved(user);
    EXPECT_FALSE(ThumbnailFolder::Of(woods).Has("Oak"));
    EXPECT_TRUE(ThumbnailFolder::Of(woods).Has("Elm"));
}

TEST_F(Thumbnails, BehindALinkAreNotRestored)
{
    CTextureDoc woods(folder.File("Woods.ztx"));
    Fill(woods.GetModel(), {{"Oak", 1}});
    WriteFile(folder.File("photos/Oak.png"), "photo");
    // The target is relative, so it is taken from the folder in which the link itself lies.
    std::filesystem::create_directory_symlink("photos", folder.File("Woods.thn"));
    woods.GetModel().RemoveItem(CTreePosition(0).Child(0));
    // Written after the change, so a restored picture would show by bringing the earlier bytes
    // back.
    WriteFile(folder.File("photos/Oak.png"), "new photo");
    woods.GetPictures().RestoreSaved(user);
    EXPECT_EQ(ReadFile(folder.File("photos/Oak.png")), "new photo");
}

} // namespace
} // namespace zelto::test
