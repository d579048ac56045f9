// Previews and thumbnails through the whole link, with the installed povray.

#include "Processes.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "materials/Trees.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/structure/TextNodes.h"
#include "povray/preview/MaterialPreview.h"
#include "povray/preview/ThumbnailRun.h"
#include "povray/render/SceneRender.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"
#include "support/Waiting.h"

#include <QDir>
#include <QImage>
#include <QTimer>

#include <csignal>
#include <filesystem>
#include <unistd.h>

namespace zelto::test {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using Status = RenderOutcome::Status;

/// The upper half renders at once; the lower one would take hours.
const std::string kEndless =
    "camera { location y look_at y+z } light_source { 9*y rgb 1 area_light x, z, 1500, 1500 }\n"
    "plane { y, 0 pigment { rgb 1 } } #declare Floor = sphere { -9*y, 1 }\n"
    "#declare Backdrop = object { Floor } #declare PreviewSphere = object { Floor }\n";

struct Heard {
    explicit Heard(RenderAudience& audience)
    {
        QObject::connect(&audience, &RenderAudience::started, [this] { rows = 0, pixels.clear(); });
        QObject::connect(&audience, &RenderAudience::ended, [this](const RenderOutcome& end) { ends.push_back(end); });
        QObject::connect(&audience, &RenderAudience::lineRendered, [this](int line, std::span<const std::uint8_t> row) {
            EXPECT_EQ(line, rows++);
            pixels.append(row.begin(), row.end());
        });
    }

    int rows = 0;
    std::string pixels;
    std::vector<RenderOutcome> ends;
};

class Preview : public testing::Test {
protected:
    Preview()
    {
        setenv("QT_QPA_PLATFORM", "offscreen", true);
        options.PrintPathPOV = scenes.Path();
        WriteFile(home.File("POVTXTR.INI"), ReadFile(home.File("POVTXTR.INI")) + "Work_Threads=2\nAntialias=Off\n");
    }

    PictureKeeper KeepAs(const std::string& name) const
    {
        return [this, name](const std::string& picture) { return thumbnails.Store(name, picture); };
    }

    RenderOutcome Show(const CTreeItem& item, const PreviewSettings& settings = {}, const PictureKeeper& keep = {})
    {
        const size_t before = heard.ends.size();
        EXPECT_EQ(preview.Start(item, settings, keep), std::nullopt);
        EXPECT_TRUE(WaitUntil([this] { return !preview.IsRunning(); }));
        return heard.ends.at(before);
    }

    /// Answers the indexes of the materials that were rendered.
    std::vector<int> Run(const std::vector<const CTreeItem*>& materials, bool force, bool stopsAtFirst = false)
    {
        ThumbnailRun run(preview, user, materials, thumbnails);
        std::vector<int> rendered;
        QObject::connect(&run, &ThumbnailRun::materialEnded, [&](int index) { rendered.push_back(index); });
        if (stopsAtFirst)
            QObject::connect(&run, &ThumbnailRun::materialStarted, &run, &ThumbnailRun::RequestStop);
        run.Start({}, force);
        EXPECT_TRUE(WaitUntil([&] { return !run.IsRunning(); }));
        return rendered;
    }

    /// Beside the thumbnails.
    QString ListFiles() const { return QDir(ToQString(scenes.Path())).entryList(QDir::Files | QDir::Hidden).join(' '); }
    QStringList ListThumbnails() const
    {
        return QDir(ToQString(thumbnails.GetPath())).entryList(QDir::Files | QDir::Hidden);
    }

    const TempHome home;
    const TempFolder scenes;
    const ThumbnailFolder thumbnails = ThumbnailFolder::OfScene(scenes.File("Room.mdl"));
    const TreeItemPtr gold = MakePlainMaterial("Gold", {.color = {1, 0.8, 0}});
    const TreeItemPtr iron = MakePlainMaterial("Iron", {});
    GlobalState options{home.Path(), BuildFile("ZeltoWin")};
    RecordingUser user;
    SceneRender link{options};
    MaterialPreview preview{link, options, {}};
    Heard heard{preview};
    Heard scene{link};
};

TEST_F(Preview, TheThumbnailIsThePictureShownWhateverTheNameAndTheObject)
{
    const std::vector<std::string> objects = ReadPreviewObjects(home.File("Zelto.INI"));
    ASSERT_THAT(objects, ElementsAre("Sphere", "Cube", "Cylinder", "Torus", "Plane"));
    auto object = objects.begin();
    for (const char* name : {"Gold", "Oak; waxed", "Chrome.old", "../../x", "\"ä\"\nWidth=8"}) {
        const RenderOutcome outcome = Show(*gold, {.object = *object++}, KeepAs(name));
        ASSERT_NE(outcome.picture, "") << outcome.message;
        const QImage stored = QImage(ToQString(thumbnails.PathOf(name))).convertToFormat(QImage::Format_RGB888);
        EXPECT_EQ(heard.rows, 160);
        EXPECT_TRUE(heard.pixels == std::string(stored.bits(), stored.bits() + stored.sizeInBytes())) << name;
        EXPECT_GT(stored.pixelColor(80, 60).red(), stored.pixelColor(80, 60).blue() + 20);
    }
    EXPECT_EQ(ListThumbnails().size(), 5);
    EXPECT_EQ(scene.rows + scene.ends.size(), 0u);
}

TEST_F(Preview, APictureKeepsItsColors)
{
    const std::string path = scenes.File("grey.png");
    QImage grey(4, 4, QImage::Format_RGB32);
    grey.fill(QColor(128, 128, 128));
    ASSERT_TRUE(grey.save(ToQString(path)));
    const std::string_view gamma("\0\0\0\4gAMA\0\0\xB1\x8F\x0B\xFC\x61\x05", 16);
    WriteFile(path, ReadFile(path).insert(33, gamma)); // behind the header
    const TreeItemPtr pigment =
        Node(Pigment, "", {With<tdBitmapModifiers>(Imagemap, {.fileName = path, .fileType = ImageType::Png})});
    const TreeItemPtr glow = With<tdFinish>(Finish, {.ambient = 1, .diffuse = 0});
    Show(*Node(Material, "Label", {Node(StandardTexture, "", {pigment, glow})}));
    EXPECT_NEAR(std::uint8_t(heard.pixels.at((80 * 160 + 80) * 3)), 128, 1);
}

TEST_F(Preview, ItShowsWhereNoThumbnailCanBeWritten)
{
    const RenderOutcome outcome = Show(*gold, {}, KeepAs(std::string(300, 'x')));
    EXPECT_EQ(outcome.status, Status::Done);
    EXPECT_EQ(outcome.picture, "");
    EXPECT_EQ(heard.rows, 160);
}

TEST_F(Preview, WhatAMaterialWritesGoesWithIt)
{
    const TreeItemPtr writing = CTexFabrik::CreateItem(NodeKind::Material, "Writing");
    writing->AddChild(CTexFabrik::CreateItem(NodeKind::DirectCode));
    static_cast<tdDirectCode&>(writing->GetChild(0).GetData()).text =
        "#fopen F \"x.txt\" write\n#write (F, 1)\n#fclose F\ntexture { pigment { rgb x } }";
    EXPECT_EQ(Show(*writing).status, Status::Done);
    EXPECT_EQ(heard.rows, 160);
    EXPECT_EQ(ListFiles(), "POVTXTR.POV POVTXTR2.INI");
}

TEST_F(Preview, AStoppedOneLeavesTheOldThumbnailAndNothingElse)
{
    WriteFile(home.File("PreviewScene.POV"), kEndless);
    WriteFile(thumbnails.PathOf("Gold.old"), "old");
    ASSERT_EQ(preview.Start(*gold, {}, KeepAs("Gold.old")), std::nullopt);
    ASSERT_TRUE(WaitUntil([this] { return heard.rows > 8; }));
    preview.Stop();
    ASSERT_TRUE(WaitUntil([this] { return !heard.ends.empty(); }));
    EXPECT_EQ(heard.ends[0].status, Status::Stopped);
    EXPECT_EQ(ListThumbnails(), QStringList{"Gold.old.png"});
    EXPECT_EQ(ListFiles(), "POVTXTR.POV POVTXTR2.INI");

    heard.rows = 0;
    ASSERT_EQ(preview.Start(*gold, {}, KeepAs("Gold.old")), std::nullopt);
    ASSERT_TRUE(WaitUntil([this] { return heard.rows > 8; }));
    kill(ChildrenOf(getpid()).at(0), SIGKILL);
    ASSERT_TRUE(WaitUntil([this] { return heard.ends.size() == 2; }));
    WriteFile(home.File("PreviewScene.POV"), "#declare Floor = sphere { 0, 1 }");
    Show(*iron); // cleans up
    EXPECT_EQ(ListThumbnails(), QStringList{"Gold.old.png"});
    EXPECT_EQ(ReadFile(thumbnails.PathOf("Gold.old")), "old");
}

TEST_F(Preview, OneThatIsDestroyedWaitsForNothingAndHoldsNothingUp)
{
    const std::string scene = ReadFile(home.File("PreviewScene.POV"));
    WriteFile(home.File("PreviewScene.POV"), kEndless);
    auto another = std::make_unique<MaterialPreview>(link, options, FileResolver());
    const Heard shown(*another);
    ASSERT_EQ(another->Start(*gold, {}, KeepAs("Gold")), std::nullopt);
    ASSERT_TRUE(WaitUntil([&] { return shown.rows > 8; }));
    bool loopHasRun = false;
    QTimer::singleShot(0, [&] { loopHasRun = true; });
    another.reset();
    EXPECT_FALSE(loopHasRun);

    WriteFile(home.File("PreviewScene.POV"), scene);
    EXPECT_EQ(Show(*iron).status, Status::Done);
    EXPECT_TRUE(ListThumbnails().isEmpty());
}

TEST_F(Preview, ASceneGivesWayAndHearsNothingOfIt)
{
    WriteFile(scenes.File("room.pov"), kEndless);
    WriteFile(scenes.File("room.ini"), "Width=64\nHeight=48\nWork_Threads=2\n");
    ASSERT_EQ(link.GetController().LaunchPOVRay(), PovResult::Success);
    ASSERT_EQ(link.Start(scenes.File("room.ini"), true), PovResult::Success);
    ASSERT_TRUE(WaitUntil([this] { return scene.rows > 8; }));
    preview.Stop();
    EXPECT_TRUE(link.IsRunningFor(link));

    EXPECT_EQ(Show(*gold).status, Status::Done);
    EXPECT_EQ(heard.rows, 160);
    EXPECT_LT(scene.rows, 48);
    ASSERT_EQ(scene.ends.size(), 1u);
    EXPECT_EQ(scene.ends[0].status, Status::Stopped);
}

TEST_F(Preview, ARunGoesOnPastABadMaterialAndNamesItOnce)
{
    const TreeItemPtr bad = CTexFabrik::CreateItem(NodeKind::Material, "Bad");
    bad->AddChild(CTexFabrik::CreateItem(NodeKind::DirectCode));
    static_cast<tdDirectCode&>(bad->GetChild(0).GetData()).text = "texture { nonsense }";

    EXPECT_THAT(Run({gold.get(), bad.get(), iron.get()}, false), ElementsAre(0, 1, 2));
    EXPECT_EQ(ListThumbnails(), QStringList({"Gold.png", "Iron.png"}));
    EXPECT_THAT(user.messages, ElementsAre(AllOf(HasSubstr("Bad"), HasSubstr("'nonsense'"))));

    EXPECT_THAT(Run({gold.get(), iron.get()}, false), ElementsAre());
    EXPECT_THAT(Run({gold.get(), iron.get()}, true, true), ElementsAre(0));
    EXPECT_EQ(user.messages.size(), 1u);
}

TEST_F(Preview, ARunThatCannotStartEndsWithOneMessage)
{
    const std::string path = getenv("PATH");
    setenv("PATH", scenes.Path().c_str(), true);
    Run({gold.get(), iron.get()}, false);
    setenv("PATH", path.c_str(), true);
    options.PrintPathPOV = scenes.File("nowhere/");
    Run({gold.get(), iron.get()}, false);
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("apt install povray"), HasSubstr("nowhere/")));
}

TEST_F(Preview, AFolderTakesThePlaceOfALinkOnlyOnceARunStarts)
{
    const std::string folder = scenes.File("Thumbnails");
    WriteFile(scenes.File("disk/Room.thn/Iron.png"), "iron");
    std::filesystem::create_directory_symlink("disk", folder);
    options.PrintPathPOV = scenes.File("nowhere/");
    Run({gold.get(), iron.get()}, false);
    EXPECT_TRUE(std::filesystem::is_symlink(folder));

    options.PrintPathPOV = scenes.Path();
    EXPECT_THAT(Run({gold.get(), iron.get()}, false), ElementsAre(0));
    EXPECT_EQ(ListThumbnails(), QStringList({"Gold.png", "Iron.png"}));
    EXPECT_FALSE(std::filesystem::exists(scenes.File("disk/Room.thn/Gold.png")));
}

} // namespace
} // namespace zelto::test
