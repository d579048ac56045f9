/*
 * Connects device-independent bitmaps and their palettes with Qt: it turns a bitmap into an image,
 * paints a bitmap or the swatches of a palette, and asks for file names before loading or saving.
 * Drawing a bitmap converts it anew each time, so a caller that repaints often does better to keep
 * the image.
 */
#include "controls/DeviceDIB.h"

#include "imaging/dib/CDIB.h"
#include "imaging/dib/CDIBPalette.h"

#include <QFileDialog>
#include <QPainter>

namespace zelto {

namespace {

QString ImageFilter()
{
    return QFileDialog::tr("Image files (*.DIB *.BMP *.dib *.bmp);;All files (*)");
}

} // namespace

QImage ToDeviceBitmap(const CDIB& bitmap)
{
    QImage image(bitmap.GetWidth(), bitmap.GetHeight(), QImage::Format_RGB32);
    for (int y = 0; y < image.height(); ++y) {
        auto* row = reinterpret_cast<QRgb*>(image.scanLine(y));
        // The or sets the alpha byte, which qRgb() fills with 255: 0x00102030 becomes 0xFF102030.
        for (int x = 0; x < image.width(); ++x)
            row[x] = qRgb(0, 0, 0) | bitmap.GetPixelColor(x, y);
    }
    return image;
}

int Draw(const CDIB& bitmap, QPainter& painter, QPoint place)
{
    const QImage image = ToDeviceBitmap(bitmap);
    painter.drawImage(place, image);
    return image.height();
}

void Draw(const CDIBPalette& palette, QPainter& painter, QSize size)
{
    constexpr int kCells = 16;
    // Multiplying before dividing spreads the remainder: at a width of 100 the last edge is 100,
    // not 16 * 6 = 96. The first edges lie at -1, so that the outer lines fall outside the area.
    const auto corner = [&](int column, int row) {
        return QPoint(column ? column * size.width() / kCells : -1, row ? row * size.height() / kCells : -1);
    };
    painter.save();
    // Colors past the 256th are not shown, and a shorter palette leaves the remaining cells
    // unpainted.
    for (int index = 0; index < std::min(palette.GetColorCount(), kCells * kCells); ++index) {
        const PaletteEntry& entry = palette.GetEntries()[index];
        const int column = index % kCells, row = index / kCells;
        painter.setBrush(QColor(entry.red, entry.green, entry.blue));
        // With a pen one pixel wide, neighbours share their line: at a width of 160, column 1 goes
        // from 10 to an outline at 20, where column 2 begins.
        painter.drawRect(QRect(corner(column, row), corner(column + 1, row + 1) - QPoint(1, 1)));
    }
    painter.restore();
}

bool AskAndLoadFile(CDIB& bitmap, QWidget* parent)
{
    const QString path = QFileDialog::getOpenFileName(parent, {}, {}, ImageFilter());
    // The path is empty after a cancel, and the bitmap is then left as it was.
    return !path.isEmpty() && bitmap.LoadFile(path.toStdString());
}

bool AskAndSaveFile(const CDIB& bitmap, UserInterface& user, QWidget* parent)
{
    const QString path = QFileDialog::getSaveFileName(parent, {}, {}, ImageFilter());
    return !path.isEmpty() && bitmap.SaveFile(path.toStdString(), user);
}

bool AskAndLoadFile(CDIBPalette& palette, UserInterface& user, QWidget* parent)
{
    const QString path =
        QFileDialog::getOpenFileName(parent, {}, {}, QFileDialog::tr("Palette files (*.PAL *.pal);;All files (*)"));
    return !path.isEmpty() && palette.LoadFile(path.toStdString(), user);
}

} // namespace zelto
