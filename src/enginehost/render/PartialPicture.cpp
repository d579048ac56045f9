/*
 * Puts the rendered part of a picture into an older picture of the same size and saves the whole
 * under the name of the new one. CompletePicture chooses loader and saver by the file's ending,
 * brings both images to one pixel format and copies the rows of the part. Loaders report failure
 * by a null image. The savers for PNG and TGA still consult the file at their path before
 * replacing it, to keep its chunks or its packing.
 */
#include "enginehost/render/PartialPicture.h"

#include "foundation/files/PlainFile.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "imaging/ImageFile.h"
#include "imaging/files/TargaFile.h"

#include <QBuffer>
#include <QColorSpace>
#include <QFileInfo>
#include <QImageReader>
#include <QRegularExpression>
#include <QtEndian>

#include <cstring>

namespace zelto {
namespace {

bool WriteAll(const QString& path, const QByteArray& bytes)
{
    return ReplaceFile(path.toStdString(), {bytes.constData(), std::size_t(bytes.size())});
}

bool IsDeep(const QImage& image)
{
    // Grey of 16 bits has a depth of just 16, so the depth alone would miss it.
    return image.format() == QImage::Format_Grayscale16 || image.depth() > 32;
}

// TGA and BMP, with blue first

QImage::Format BlueFirst(bool hasAlpha)
{
    // On a little-endian machine the bytes of ARGB32 lie as blue, green, red, alpha, which matches
    // the files with 4 bytes per pixel.
    return hasAlpha ? QImage::Format_ARGB32 : QImage::Format_BGR888;
}

QImage TakePixels(const std::unique_ptr<CPixelBitmap>& bitmap)
{
    // Pictures with fewer than 3 bytes per pixel, such as those with a palette, are refused.
    if (!bitmap || bitmap->GetBytesPerPixel() < 3)
        return {};
    QImage image(bitmap->Width(), bitmap->Height(), BlueFirst(bitmap->GetBytesPerPixel() == 4));
    // Copies row by row without the padding, which may differ: 5 pixels of 24 bits are 15 bytes,
    // but a line of a QImage takes 16.
    for (int y = 0; y < image.height(); ++y)
        std::memcpy(image.scanLine(y), bitmap->PixelAddress(0, y), std::size_t(image.width() * image.depth() / 8));
    return image;
}

bool SaveBmp(const QString& path, const QImage& image)
{
    CPixelBitmap bitmap(image.width(), image.height(), image.depth());
    for (int y = 0; y < image.height() && bitmap.IsValid(); ++y)
        std::memcpy(bitmap.PixelAddress(0, y), image.constScanLine(y), std::size_t(image.width() * image.depth() / 8));
    return bitmap.WriteBMP(path.toStdString());
}

bool SaveTarga(const QString& path, const QImage& image)
{
    TargaFile file(image.width(), image.height(), image.depth());
    // Asked before Create, while the file at this path is still the rendered one, so that a packed
    // picture stays packed.
    if (TargaFile(path.toStdString()).IsPacked())
        file.PackRows();
    // The low bits of this byte of a TGA head tell how many bits of alpha a pixel has.
    file.SetOrigin(0, 0, TargaFile::kTopDown | (image.hasAlphaChannel() ? 8 : 0));
    bool isGood = file.Create(path.toStdString(), false, false);
    for (int y = 0; y < image.height(); ++y)
        isGood = isGood && file.WriteRow(image.constScanLine(y));
    return isGood && file.Close();
}

// PPM, with red first and no alpha

QImage LoadPpm(const QString& path, const QSize& wanted)
{
    // Comments may stand between the numbers. Exactly one white character ends the head, since a
    // pixel byte behind it may look like white space too.
    static const QRegularExpression kHead(
        R"(^P([56])(?:\s|#[^\n]*\n)+(\d+)(?:\s|#[^\n]*\n)+(\d+)(?:\s|#[^\n]*\n)+(\d+)\s)");
    constexpr qsizetype kLongestHead = 1000;

    PlainFile file(path);
    const QRegularExpressionMatch head =
        kHead.match(file.OpenToRead() ? QString::fromLatin1(file.read(kLongestHead)) : QString());
    const int white = head.captured(4).toInt();
    const bool isDeep = white > 255;
    const int channels = head.captured(1) == "5" ? 1 : 3;
    const QSize size(head.captured(2).toInt(), head.captured(3).toInt());
    const qsizetype rowBytes = qsizetype(size.width()) * channels * (isDeep ? 2 : 1);
    // The order matters: an empty size makes rowBytes 0 and has to be refused before the division.
    // Dividing the bytes that are left also avoids a product of huge sizes from the head, which
    // could overflow.
    if (!head.hasMatch() || white < 1 || size.isEmpty() || (!wanted.isEmpty() && size != wanted) ||
        (file.size() - head.capturedEnd()) / rowBytes < size.height() || !file.seek(head.capturedEnd()))
        return {};

    const QByteArray bytes = file.read(rowBytes * size.height());
    const auto* pixels = reinterpret_cast<const uchar*>(bytes.constData());
    if (bytes.size() < rowBytes * size.height())
        return {};
    if (!isDeep) {
        // The QImage only borrows the bytes, which end with this function, hence the copy.
        return QImage(pixels, size.width(), size.height(), rowBytes,
                      channels == 1 ? QImage::Format_Grayscale8 : QImage::Format_RGB888)
            .copy();
    }
    // Qt's deep color format has four samples per pixel, so the fourth is filled with 65535 below.
    QImage image(size, channels == 1 ? QImage::Format_Grayscale16 : QImage::Format_RGBX64);
    for (int y = 0; y < size.height(); ++y) {
        auto* to = reinterpret_cast<quint16*>(image.scanLine(y));
        for (int x = 0; x < size.width(); ++x) {
            // Stretches the samples to 65535, rounded by half of white: with white 1023, 512
            // becomes 32800. The product can exceed 32 bits, hence the LL.
            for (int i = 0; i < channels; ++i, pixels += 2)
                *to++ = quint16((qFromBigEndian<quint16>(pixels) * 65535LL + white / 2) / white);
            if (channels == 3)
                *to++ = 65535;
        }
    }
    return image;
}

bool SavePpm(const QString& path, const QImage& image)
{
    const bool isGrey = image.pixelFormat().colorModel() == QPixelFormat::Grayscale;
    const bool isDeep = IsDeep(image);
    // Shallow color becomes RGB888, whose bytes already lie as PPM wants them. Grey and deep
    // images keep their format and are written from it directly.
    const QImage plain = isGrey || isDeep ? image : image.convertToFormat(QImage::Format_RGB888);
    QByteArray file = QString("P%1\n%2 %3\n%4\n")
                          .arg(isGrey ? 5 : 6)
                          .arg(image.width())
                          .arg(image.height())
                          .arg(isDeep ? 65535 : 255)
                          .toLatin1();
    for (int y = 0; y < plain.height(); ++y) {
        if (!isDeep) {
            // Appends the pixels alone; the padding of a scan line would shift the rows behind it.
            file.append(reinterpret_cast<const char*>(plain.constScanLine(y)), plain.width() * plain.depth() / 8);
            continue;
        }
        const auto* samples = reinterpret_cast<const quint16*>(plain.constScanLine(y));
        for (int i = 0; i < plain.width() * (isGrey ? 1 : 4); ++i) {
            // PPM wants the high byte first: 0x1234 is written as 0x12, 0x34. Of four color
            // samples the last is left out.
            if (isGrey || i % 4 != 3)
                file.append(char(samples[i] >> 8)).append(char(samples[i]));
        }
    }
    return WriteAll(path, file);
}

// PNG

/// Takes nothing else, whatever the file holds.
class PngReader : public QImageReader {
public:
    explicit PngReader(const QString& path) : QImageReader(path, "png") { setAutoDetectImageFormat(false); }
};

QImage LoadPng(const QString& path, const QSize& wanted)
{
    // The size comes from the head of the file, so a picture of another size is refused before it
    // is decoded.
    if (!wanted.isEmpty() && PngReader(path).size() != wanted)
        return {};
    // The limit holds for the whole program, so it is put back after reading.
    const int limit = QImageReader::allocationLimit();
    QImageReader::setAllocationLimit(0); // the user has asked for a picture of this size
    QImage image = PngReader(path).read();
    QImageReader::setAllocationLimit(limit);
    image.setColorSpace({}); // the file tells it itself, and Qt would warn of one for greys
    return image;
}

/// The name and bytes of each chunk, with its length in front and its check behind.
std::vector<std::pair<QByteArray, QByteArray>> SplitPng(const QByteArray& file)
{
    constexpr qsizetype kSignatureSize = 8;
    constexpr qsizetype kFrameSize = 12;

    std::vector<std::pair<QByteArray, QByteArray>> chunks;
    for (qsizetype at = kSignatureSize; at + kFrameSize <= file.size();) {
        // Length, name and check take 4 bytes each: a chunk with 100 bytes of data is 112 long. A
        // length beyond the end of the file gives a shortened chunk and ends the loop.
        const qsizetype size = kFrameSize + qFromBigEndian<quint32>(file.constData() + at);
        chunks.emplace_back(file.mid(at + 4, 4), file.mid(at, size));
        at += size;
    }
    return chunks;
}

/// Leaves what povray tells besides the pixels, such as their gamma.
bool SavePng(const QString& path, const QImage& image)
{
    // Coded in memory, because the other chunks are still to be read from the file at this path.
    QBuffer coded;
    if (!image.save(&coded, "png"))
        return false;
    // Of Qt's own file just the signature, IHDR and IDAT are used; the rest comes from the
    // rendered file.
    const auto pixels = SplitPng(coded.data());
    QByteArray file = coded.data().first(8);
    const auto appendPixels = [&](const char* name) {
        for (const auto& [ownName, chunk] : pixels)
            file += ownName == name ? chunk : QByteArray();
    };
    appendPixels("IHDR");
    bool hasPixels = false;
    for (const auto& [name, chunk] : SplitPng(ReadWholeFile(path.toStdString(), std::numeric_limits<qint64>::max()))) {
        // The new IDAT chunks take the place of the first old one, and further old ones are
        // dropped. The exchange runs only for an IDAT, so other chunks leave the flag alone.
        if (name == "IDAT" && !std::exchange(hasPixels, true))
            appendPixels("IDAT");
        else if (name != "IHDR" && name != "IDAT" && name != "sBIT") // which tells of the former depth
            file += chunk;
    }
    return WriteAll(path, file);
}

struct FileType {
    const char* ending;
    /// With a size, only a picture of that size need be loaded: another may be huge.
    QImage (*load)(const QString& path, const QSize& wanted);
    bool (*save)(const QString& path, const QImage& image);
};

constexpr FileType kTypes[] = {
    {"png", LoadPng, SavePng},
    {"tga", [](const QString& path, const QSize&) { return TakePixels(LoadTGA(path.toStdString())); }, SaveTarga},
    {"bmp", [](const QString& path, const QSize&) { return TakePixels(LoadBMP(path.toStdString())); }, SaveBmp},
    {"ppm", LoadPpm, SavePpm},
};

/// What loses nothing of either.
QImage::Format CommonFormat(const QImage& one, const QImage& other)
{
    if (one.format() == other.format())
        return one.format();
    const bool hasAlpha = one.hasAlphaChannel() || other.hasAlphaChannel();
    // If one image has 16 bits per sample, the other is widened rather than the first cut down.
    if (IsDeep(one) || IsDeep(other))
        return hasAlpha ? QImage::Format_RGBA64 : QImage::Format_RGBX64;
    return BlueFirst(hasAlpha);
}

} // namespace

bool CompletePicture(const QString& picture, const QRect& part, const QString& older)
{
    const QString ending = QFileInfo(picture).suffix();
    // Endings are compared exactly, so "PNG" is not found.
    const auto type = std::ranges::find(kTypes, ending, &FileType::ending);
    if (type == std::end(kTypes) || !QFileInfo(older).isFile())
        return false;
    QImage rendered = type->load(picture, {});
    // The older picture is loaded second, as its loader needs the size of the new one.
    QImage whole = rendered.isNull() ? QImage() : type->load(older, rendered.size());
    // The copy below does no checks of its own, so the part has to lie inside both images.
    if (whole.isNull() || rendered.size() != whole.size() || !whole.rect().contains(part))
        return false;

    const QImage::Format format = CommonFormat(whole, rendered);
    whole.convertTo(format);
    rendered.convertTo(format);
    const std::size_t pixelBytes = std::size_t(whole.depth()) / 8;
    // bottom() is the last row itself: a part of 10 rows from row 5 ends at 14.
    for (int y = part.top(); y <= part.bottom(); ++y) {
        // With 3 bytes per pixel, a part that begins at column 10 starts at byte 30 of each row.
        std::memcpy(whole.scanLine(y) + part.left() * pixelBytes, rendered.constScanLine(y) + part.left() * pixelBytes,
                    part.width() * pixelBytes);
    }
    return type->save(picture, whole);
}

} // namespace zelto
