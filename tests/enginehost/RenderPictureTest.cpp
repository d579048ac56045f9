// What POV-Ray's window shows of a render.

#include "enginehost/render/RenderPicture.h"
#include "enginehost/Engine.h"
#include "enginehost/render/PartialPicture.h"
#include "foundation/text/QtText.h"
#include "support/TestFiles.h"
#include "support/Waiting.h"

#include <QColorSpace>
#include <QImageReader>
#include <gtest/gtest.h>

namespace zelto::test {
namespace {

struct ShownRender {
    QImage shown;
    QImage written;
};

ShownRender Render(const std::string& options)
{
    const TempFolder folder;
    WriteFile(folder.File("a.pov"), "#version 3.5; camera { location -4*z } light_source { <3,3,-3> rgb 1 }\n"
                                    "sphere { 0, 1.5 pigment { rgb <1,0.8,0.1> } } background { rgb 0.2 }\n");
    WriteFile(folder.File("a.ini"), "Width=40\nHeight=30\nInput_File_Name=a.pov\nOutput_File_Type=N\n" + options);

    Engine engine;
    QObject window;
    RenderPicture picture;
    std::optional<RenderResult> result;
    QObject::connect(&engine, &Engine::renderStarted, &window,
                     [&](const QSize& display) { picture = RenderPicture(display); });
    QObject::connect(&engine, &Engine::rowFinished, &window, [&](const PixelRow& row) { picture.PutRow(row); });
    QObject::connect(&engine, &Engine::renderEnded, &window, [&](const RenderResult& ended) { result = ended; });
    engine.RenderInBackground(ToQString(folder.File("a.ini")));
    EXPECT_TRUE(WaitUntil([&] { return result.has_value(); }));
    QImage written = QImage(result->picture).convertToFormat(QImage::Format_RGB888);
    written.setColorSpace({});
    return {picture.GetImage(), written};
}

TEST(RenderPicture, ItGrowsIntoTheWrittenOneUnlessDisplayIsOff)
{
    const ShownRender whole = Render("Display=On\n");
    EXPECT_EQ(whole.shown.size(), QSize(40, 30));
    EXPECT_TRUE(whole.shown == whole.written);

    const ShownRender region = Render("Start_Column=0.5\nStart_Row=0.5\n");
    const QRect rendered(20, 15, 20, 15);
    EXPECT_TRUE(region.shown.copy(rendered) == whole.written.copy(rendered));
    EXPECT_EQ(region.shown.pixelColor(19, 20), Qt::black);

    const ShownRender hidden = Render("Display = Off\n");
    EXPECT_TRUE(hidden.shown.isNull());
    EXPECT_FALSE(hidden.written.isNull());
}

TEST(PartialPicture, OnlyOneOfTheSameSizeIsUnpackedWithoutALimit)
{
    const TempFolder folder;
    const QString part = ToQString(folder.File("part.png")), older = ToQString(folder.File("older.png"));
    const int limit = QImageReader::allocationLimit();
    for (const int size : {8, 9}) {
        ASSERT_TRUE(QImage(8, 8, QImage::Format_RGB32).save(part));
        ASSERT_TRUE(QImage(size, 8, QImage::Format_RGB32).save(older));
        EXPECT_EQ(CompletePicture(part, QRect(0, 0, 4, 4), older), size == 8);
        EXPECT_EQ(QImageReader::allocationLimit(), limit);
    }
}

TEST(RenderPicture, AVeryLargeOneIsKeptSmaller)
{
    RenderPicture picture(QSize(100'000, 10));
    PixelRow row{.y = 9, .left = 50'000, .pixels = std::vector<Rgb>(50'000, Rgb{255, 0, 0})};
    picture.PutRow(row);
    row.y = 10;
    picture.PutRow(row);
    ASSERT_EQ(picture.GetImage().size(), QSize(2048, 1));
    EXPECT_EQ(picture.GetImage().pixelColor(1023, 0), Qt::black);
    EXPECT_EQ(picture.GetImage().pixelColor(1024, 0), Qt::red);
}

} // namespace
} // namespace zelto::test
