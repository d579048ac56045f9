#include "controls/DeviceDIB.h"
#include "controls/prompts/CDlgDir.h"
#include "controls/widgets/CCreditStatic.h"
#include "controls/widgets/CHyperLink.h"
#include "imaging/dib/CDIB.h"
#include "imaging/dib/CDIBPalette.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"
#include "support/window/FormDriver.h"
#include "support/window/LinkCatcher.h"

#include <QPainter>

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

TEST(HyperLink, OpensItsTargetAndIsVisitedOnlyWhenThatWorked)
{
    LinkCatcher web("https");
    CHyperLink link("https://example.org");
    QTest::mouseClick(&link, Qt::LeftButton);
    EXPECT_THAT(web.links, testing::ElementsAre("https://example.org"));
    EXPECT_TRUE(link.IsVisited());

    link.SetLink({});
    InNextDialog(
        [](QDialog& box) { EXPECT_TRUE(box.property("text").toString().startsWith("Unable to open hyperlink:\n\n")); });
    QTest::keyClick(&link, Qt::Key_Space);
    EXPECT_FALSE(link.IsVisited());
}

TEST(HyperLink, TellsWhyATargetCannotBeOpened)
{
    LinkCatcher other("ssh");
    const TempFolder folder;
    const std::pair<std::string, const char*> cases[] = {
        {folder.File("a.html"), "The specified file was not found."},
        {folder.File("no/a.html"), "The specified path was not found."},
        {"ssh://example.org", "There is no application"}};
    for (const auto& [target, reason] : cases) {
        QString told;
        InNextDialog([&](QDialog& box) { told = box.property("text").toString(); });
        EXPECT_FALSE(OpenLink(QString::fromStdString(target), nullptr));
        EXPECT_TRUE(told.contains(reason)) << target;
    }
    EXPECT_TRUE(other.links.empty());
}

TEST(HyperLink, ShrinksToItsTextAroundItsAlignment)
{
    QWidget dialog;
    CHyperLink link("text", &dialog);
    link.setAlignment(Qt::AlignCenter);
    link.setGeometry(0, 0, 200, 100);
    link.SetFitToText(true);
    EXPECT_LT(link.width(), 100);
    EXPECT_NEAR(link.geometry().center().x(), 100, 1);
}

TEST(CreditStatic, EachLineTakesAsManyTicksAsItIsHighButTheLastNone)
{
    CCreditStatic credits;
    EXPECT_FALSE(credits.StartScrolling());
    credits.SetTextHeight(CCreditStatic::FirstTitle, 28);
    const std::pair<const char*, int> cases[] = {{"last", 0},
                                                 {"Title\t|last", 28},
                                                 {"a\n||b\r|last", 19 + 15 + 17},
                                                 {"splash\b|last", 206 + 15},
                                                 {"none\b|last", 15}};
    for (const auto& [text, height] : cases) {
        credits.SetCredits(text, u'|');
        ASSERT_TRUE(credits.StartScrolling());
        int ticks = 0;
        for (; credits.IsScrolling(); ++ticks)
            credits.Step();
        EXPECT_EQ(ticks, 15 + height) << text;
    }
}

TEST(CreditStatic, StandsStillInTheMiddleInTheColorOfItsStyle)
{
    CCreditStatic credits;
    credits.resize(100, 100);
    credits.SetBackgroundColor(Qt::blue);
    credits.SetTextHeight(CCreditStatic::FirstTitle, 40);
    credits.SetCredits("I\t", u'|');
    const QImage picture = credits.grab().toImage();
    EXPECT_EQ(picture.pixelColor(50, 50), Qt::red);
    EXPECT_EQ(picture.pixelColor(50, 20), Qt::blue);
    EXPECT_FALSE(credits.SetBackgroundBitmap("none"));
    EXPECT_TRUE(credits.SetBackgroundBitmap("about"));
    EXPECT_NE(credits.grab().toImage().pixelColor(50, 20), Qt::blue);
}

TEST(DlgDir, GivesTheFolderWithItsSeparatorOrNothing)
{
    const TempFolder folder;
    const QString path = QString::fromStdString(folder.Path());
    InNextDialog([](QDialog& dialog) { dialog.accept(); });
    EXPECT_EQ(CDlgDir("Folder", path, nullptr).Ask(), QDir::cleanPath(path) + '/');
    InNextDialog([](QDialog&) {});
    EXPECT_EQ(CDlgDir("Folder", path, nullptr).Ask(), "");
}

TEST(DeviceDib, DrawsBitmapsUprightAndPalettesAsSwatches)
{
    CDIB bitmap;
    bitmap.CreateFromMemory(
        {{.width = 1, .height = 2, .clrUsed = 20}, std::vector<RgbQuad>(19, {255, 0, 0}), {0, 0, 0, 0, 19, 0, 0, 0}});
    bitmap.GetColorTable()[19] = {0, 255, 0};
    CDIBPalette palette;
    palette.Create(bitmap);
    QImage picture(160, 160, QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    Draw(palette, painter, picture.size());
    EXPECT_EQ(Draw(bitmap, painter, {100, 100}), 2);

    const std::pair<QPoint, QColor> cases[] = {{{155, 5}, Qt::blue},  {{35, 15}, Qt::green},   {{45, 15}, Qt::white},
                                               {{30, 15}, Qt::black}, {{100, 100}, Qt::green}, {{100, 101}, Qt::blue}};
    for (const auto& [point, color] : cases)
        EXPECT_EQ(picture.pixelColor(point), color) << point.x();
}

TEST(DeviceDib, AsksForTheFileToSaveAndToLoad)
{
    const TempFolder folder;
    const auto chooseFile = [&] {
        InNextDialog([&](QDialog& dialog) {
            dialog.findChild<QLineEdit*>("fileNameEdit")->setText(QString::fromStdString(folder.File("a.bmp")));
            dialog.accept();
        });
    };
    RecordingUser user;
    CDIB saved, loaded;
    saved.Create(3, 5);
    chooseFile();
    EXPECT_TRUE(AskAndSaveFile(saved, user, nullptr));
    chooseFile();
    EXPECT_TRUE(AskAndLoadFile(loaded, nullptr));
    EXPECT_EQ(loaded, saved);
    CDIBPalette palette;
    chooseFile();
    EXPECT_FALSE(AskAndLoadFile(palette, user, nullptr));
    EXPECT_THAT(user.messages, testing::ElementsAre("Failed to load file"));
}

} // namespace
} // namespace zelto::test
