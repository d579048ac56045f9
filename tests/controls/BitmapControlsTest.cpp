#include "controls/CTBitmap.h"
#include "controls/Icons.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "controls/widgets/CCtrlBitmapDisplay.h"
#include "controls/widgets/CScrollDisplay.h"
#include "imaging/CPixelBitmap.h"
#include "support/window/FormDriver.h"
#include "support/window/LinkCatcher.h"

#include <QPaintEvent>
#include <QPainter>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

TEST(CTBitmap, PixelBitmapPainterAndImageShareTheirBytes)
{
    CTBitmap bitmap({5, 5, 13, 3});
    bitmap.GetMemoryDC()->fillRect(12, 2, 1, 1, QColor(1, 2, 3));
    bitmap.GetPixelBitmap()->SetPixelRGB(12, 0, 10, 20, 30);
    EXPECT_EQ(bitmap.GetImage().pixel(12, 0), qRgb(10, 20, 30));
    int red = 0, green = 0, blue = 0;
    bitmap.GetPixelBitmap()->GetPixelRGB(12, 2, red, green, blue);
    EXPECT_EQ(qRgb(red, green, blue), qRgb(1, 2, 3));

    const QList<QRgb> palette{qRgb(0, 0, 0), qRgb(9, 8, 7)};
    CTBitmap indexed({0, 0, 13, 3}, &palette);
    indexed.GetPixelBitmap()->SetPixelIndex(12, 0, 1);
    indexed.GetMemoryDC()->fillRect(0, 2, 1, 1, QColor(200, 200, 200));
    EXPECT_EQ(indexed.GetImage().pixel(12, 0), palette[1]);
    EXPECT_EQ(indexed.GetPixelBitmap()->GetPixelIndex(0, 2), 200);
}

TEST(CTBitmap, StaysEmptyWithoutPaletteOrSize)
{
    CTBitmap noPalette({0, 0, 4, 4}, nullptr);
    CTBitmap noSize({0, 0, 0, 4});
    for (CTBitmap* bitmap : {&noPalette, &noSize}) {
        EXPECT_EQ(bitmap->GetPixelBitmap(), nullptr);
        EXPECT_EQ(bitmap->GetMemoryDC(), nullptr);
    }
}

TEST(BitmapButton, ShowsItsOtherImageWhileDisabled)
{
    CCtrlBitmapButton button({}, "tip");
    button.SetImage(Icon("cube"), QIcon());
    button.setEnabled(false);
    EXPECT_TRUE(button.icon().isNull());
    button.setEnabled(true);
    EXPECT_FALSE(button.icon().isNull());
}

QImage FilledImage(QColor color)
{
    QImage image(16, 16, QImage::Format_RGB32);
    image.fill(color);
    return image;
}

TEST(FlatButton, ShowsItsFirstPictureAndItsActiveGroundOnlyWhilePressed)
{
    CFlatButton button({}, "tip");
    button.resize(40, 40);
    button.SetBorder(false);
    button.SetColour(CFlatButton::kActiveBackground, Qt::yellow);
    button.SetColour(CFlatButton::kBackground, Qt::cyan);
    const auto shown = [&] {
        const QImage picture = button.grab().toImage();
        return std::pair(picture.pixelColor(20, 20), picture.pixelColor(4, 4));
    };
    using Colors = std::pair<QColor, QColor>;

    button.SetBitmaps(FilledImage(Qt::red), 0, FilledImage(Qt::blue), 0);
    EXPECT_EQ(shown(), Colors(Qt::blue, Qt::cyan));
    button.setDown(true);
    EXPECT_EQ(shown(), Colors(Qt::red, Qt::yellow));
    button.SetBitmaps(FilledImage(Qt::red), qRgb(255, 0, 0));
    EXPECT_EQ(shown(), Colors(Qt::yellow, Qt::yellow));
    button.SetDefaultColours();
    EXPECT_EQ(button.GetColour(CFlatButton::kBackground), button.palette().color(QPalette::Button));
}

TEST(FlatButton, OpensItsLinkUnlessItIsCheckable)
{
    LinkCatcher web("https");
    CFlatButton button({}, "tip");
    button.SetLink("https://example.org");
    button.click();
    button.setCheckable(true);
    button.click();
    EXPECT_EQ(web.links, std::vector<std::string>{"https://example.org"});
}

TEST(ScrollDisplay, KeepsThePageInsideTheContent)
{
    using Info = CScrollDisplay::ScrollInfo;
    CScrollDisplay bar;
    const std::pair<Info, Info> cases[] = {{{0, 500, 200, 50}, {0, 500, 200, 50}},
                                           {{0, 500, 200, 450}, {0, 500, 200, 300}},
                                           {{0, 100, 200, 50}, {0, 100, 100, 0}},
                                           {{}, {}}};
    for (const auto& [given, shown] : cases) {
        bar.SetData(given);
        EXPECT_EQ(bar.GetData(), shown);
    }
}

struct WatchedDisplay : CCtrlBitmapDisplay {
    WatchedDisplay(QSize picture, QSize shown, const CPixelBitmap* source = nullptr)
        : CCtrlBitmapDisplay(picture, source)
    {
        setFrameStyle(NoFrame);
        setFixedSize(shown);
    }
    void paintEvent(QPaintEvent* event) override
    {
        painted |= event->rect();
        CCtrlBitmapDisplay::paintEvent(event);
    }

    QRect painted;
};

TEST(BitmapDisplay, ScalesItsBackBufferAndStartsAnewFromTheSource)
{
    CPixelBitmap source(2, 2, 24);
    source.SetPixelRGB(0, 0, 0, 255, 0);
    WatchedDisplay display({3, 3}, {9, 9}, &source);
    display.SetPixel(3, 3, 255, 0, 0);
    for (const QPoint outside : {QPoint(-1, 0), QPoint(4, 0), QPoint(0, 4), QPoint(0, -1000000)})
        display.SetPixel(outside.x(), outside.y(), 255, 255, 255);
    const QImage shown = display.grab().toImage();
    EXPECT_EQ(shown.pixel(1, 1), qRgb(0, 255, 0));
    EXPECT_EQ(shown.pixel(2, 1), qRgb(0, 0, 0));
    EXPECT_EQ(shown.pixel(6, 6), qRgb(255, 0, 0));
    EXPECT_EQ(shown.pixel(8, 8), qRgb(255, 0, 0));

    display.CreateBackBuffer();
    EXPECT_EQ(display.grab().toImage().pixel(8, 8), qRgb(0, 0, 0));
    display.setFixedSize(1, 1);
    EXPECT_EQ(display.grab().toImage().pixel(0, 0), qRgb(0, 255, 0));
}

TEST(BitmapDisplay, RepaintsOnlyTheBandOfARow)
{
    WatchedDisplay display({3, 3}, {9, 9});
    ShowActive(display);
    QApplication::processEvents();
    ASSERT_TRUE(WaitUntil([&] {
        display.painted = {};
        display.UpdateRow(1);
        QApplication::processEvents();
        return display.painted == QRect(0, 2, 9, 2);
    }));
}

} // namespace
} // namespace zelto::test
