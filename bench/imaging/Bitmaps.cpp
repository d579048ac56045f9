// What resampling and loading a picture cost, beside a plain copy of its pixels.

#include "Timing.h"
#include "imaging/CResampledBitmap.h"
#include "imaging/ImageFile.h"

#include <QTemporaryDir>

#include <fmt/format.h>

using namespace zelto;

namespace {

// Each line of the output is the best of this many rounds. Copying and loading use the same
// picture, so the copy is a yardstick for the loading; resampling starts from a larger one.
constexpr int kRounds = 5;

void Measure(std::string_view what, const std::function<void()>& round)
{
    fmt::print("{:45} {:6.1f} ms\n", what, timing::BestMilliseconds(kRounds, round));
}

} // namespace

int main()
{
    const CPixelBitmap picture(2048, 2048, 24), large(4096, 4096, 24);
    const QTemporaryDir folder;
    const std::string path = folder.filePath("picture.bmp").toStdString();
    // The file must be there before loading is timed; without it the program ends with 1.
    if (!picture.WriteBMP(path))
        return 1;

    // The new bitmap is made within the round, so its allocation counts as part of the copy.
    Measure("copy 2048 x 2048", [&] { picture.CreateCompatible(24)->ConvertFrom(picture, false); });
    Measure("load a BMP file of 2048 x 2048", [&] { LoadImageFile(path); });
    CResampledBitmap small(512, 512, 24, &large);
    Measure("resample 4096 x 4096 to 512 x 512", [&] { small.Resample(false, false); });
    Measure("the same, antialiased", [&] { small.Resample(true, false); });
}
