/*
 * Loads pictures into bitmaps, choosing the decoder by the ending of the path. Targa files are
 * decoded here by ReadPicture, and the other formats are handed to their own loaders.
 * LoadAnyImageFile tries its wider loaders first and leaves the remaining endings to
 * LoadImageFile.
 */
#include "imaging/ImageFile.h"

#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "imaging/files/TargaFile.h"

#include <QString>

namespace zelto {

static std::unique_ptr<CPixelBitmap> ReadPicture(TargaFile& file, Progress* progress = nullptr)
{
    if (!file.IsValid())
        return nullptr;
    // Pixels of fewer than 3 bytes are widened to 24 bits, and those of 4 bytes keep 32.
    const int pixelBytes = std::max(file.GetBytesPerPixel(), 3);
    auto bitmap = std::make_unique<CPixelBitmap>(file.Width(), file.Height(), pixelBytes * 8);
    // The row index has to be built before the loop asks ReadRowAt for rows by number.
    if (!bitmap->IsValid() || (file.IsTopDown() && !file.BuildRowIndex(progress)))
        return nullptr;

    for (int row = 0; row < file.Height(); ++row) {
        // A bottom-up file is read in sequence, its first row going to y = height - 1.
        const bool complete = file.IsTopDown()
                                  ? file.ReadRowAt(pixelBytes, bitmap->PixelAddress(0, row), row)
                                  : file.ReadRow(pixelBytes, bitmap->PixelAddress(0, file.Height() - 1 - row));
        if (!complete)
            break;
    }
    return bitmap;
}

std::unique_ptr<CPixelBitmap> LoadImageFile(const std::string& path)
{
    const QString ending = ToQString(path).right(4).toUpper();
    if (ending == ".TGA") {
        TargaFile file(path);
        // This refuses a file that cannot hold its picture, where LoadTGA goes on and returns the
        // rows it gets.
        return file.CanHoldPicture() ? ReadPicture(file) : nullptr;
    }
    if (ending == ".BMP")
        return LoadBMP(path);
    if (ending == ".PNG")
        return LoadPNG(path);
    if (ending == ".JPG")
        return LoadJPEG(path);
    return nullptr;
}

std::unique_ptr<CPixelBitmap> LoadAnyImageFile(const std::string& path)
{
    const std::string name = ToLower(path);
    if (name.ends_with(".png"))
        return LoadAnyPNG(path);
    if (name.ends_with(".bmp"))
        return LoadAnyBMP(path);
    // ".jpeg" has five characters and LoadImageFile compares the last four, so it must be caught
    // here.
    return name.ends_with(".jpg") || name.ends_with(".jpeg") ? LoadAnyJPEG(path) : LoadImageFile(path);
}

std::unique_ptr<CPixelBitmap> LoadTGA(const std::string& path, Progress* progress)
{
    TargaFile file(path);
    return ReadPicture(file, progress);
}

} // namespace zelto
