// Writes the font, the marker picture and the two backgrounds that the program ships.

#include "foundation/UserInterface.h"
#include "imaging/dib/CDIB.h"
#include "imaging/dib/Dither.h"
#include "imaging/files/TargaFile.h"
#include "imaging/generator/BuiltInFont.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iostream>

namespace {

bool WriteFont(const std::string& path)
{
    const std::vector<uint8_t> font = zelto::MakeBuiltInFontFile();
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(font.data()), std::streamsize(font.size()));
    // A failed open leaves the stream in an error state that turns the write into nothing, so this
    // one check covers opening, writing and flushing.
    return file.flush().good();
}

/// A white ring with soft edges that touches the picture's sides; all else is transparent.
bool WriteMarker(const std::string& path)
{
    constexpr int kSize = 64;
    constexpr double kHalfStroke = 2;
    // This is 29.5 for 64 pixels; the soft edge ends 2.5 further out, at 32, which is exactly the
    // picture's side.
    constexpr double kRadius = kSize / 2 - kHalfStroke - 0.5;
    constexpr int kAlphaBits = 8;

    zelto::TargaFile file(kSize, kSize, 32);
    file.SetOrigin(0, 0, zelto::TargaFile::kTopDown | kAlphaBits);
    if (!file.Create(path, false, false))
        return false;
    // The color bytes stay at 255 even where a pixel is transparent; the loop rewrites only the
    // fourth byte, the alpha.
    std::vector<uint8_t> row(kSize * 4, 0xFF);
    for (int y = 0; y < kSize; ++y) {
        for (int x = 0; x < kSize; ++x) {
            const double offRing = std::abs(std::hypot(x + 0.5 - kSize / 2, y + 0.5 - kSize / 2) - kRadius);
            row[x * 4 + 3] = uint8_t(std::lround(255 * std::clamp(kHalfStroke + 0.5 - offRing, 0.0, 1.0)));
        }
        file.WriteRow(row.data());
    }
    return file.Close();
}

/// From 0 to 1: a night sky with a glow behind the icon, above the grid of a floor that fades towards its horizon.
double BackgroundBrightness(double x, double y, int width, int height)
{
    constexpr double kHorizon = 128;
    constexpr double kEyeHeight = 1.4;
    constexpr double kFocalLength = 300;
    const double sky = 0.34 - 0.26 * y / height + 0.3 * std::exp(-(std::pow(x - 88, 2) + std::pow(y - 103, 2)) / 12000);
    const double below = y - kHorizon;
    // Keeps `below` at 1 or more for the divisions that follow.
    if (below < 1)
        return sky;

    // Gives 1 on a whole number and 0 from one pixel away on. `perPixel` is how far the coordinate
    // moves over one pixel: 42 rows below the horizon, depth is 10 and moves by about 0.24.
    const auto line = [](double place, double perPixel) {
        return std::max(1 - std::abs(place - std::round(place)) / perPixel, 0.0);
    };
    const double across = (x - width / 2) * kEyeHeight / below;
    const double depth = kFocalLength * kEyeHeight / below;
    const double grid = std::max(line(across, std::hypot(kEyeHeight, across) / below), line(depth, depth / below));
    // At 20 rows below the horizon, depth moves by more than 1 a pixel and the lines would run
    // together, so the grid starts after 22 rows and reaches full strength at 82.
    return sky + 0.2 * grid * std::clamp((below - 22) / 60, 0.0, 1.0);
}

bool WriteBackground(const std::string& path, int width, int height)
{
    constexpr int kLevels = 128;
    zelto::DitherTables tables;
    zelto::CDIB picture;
    picture.Create(width, height);
    // Must run before the pixels are set, which need `tables`; a level's place in the color table
    // is the pixel value that shows it. Grey 255 gives 209, 142 and 101, so the sums fit a byte.
    for (int level = 0; const int grey : zelto::BuildGreyDitherMap(kLevels, 1, tables))
        picture.GetColorTable()[level++] = {uint8_t(26 + grey * 0.72), uint8_t(15 + grey * 0.5),
                                            uint8_t(10 + grey * 0.36)};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const int value = int(255 * std::clamp(BackgroundBrightness(x, y, width, height), 0.0, 1.0));
            *picture.PixelPointer(x, y) = uint8_t(zelto::DitherGreyLevel(x, y, value, tables));
        }
    }
    zelto::UserInterface nobody;
    return picture.SaveFile(path, nobody);
}

} // namespace

int main(int argc, char* argv[])
{
    if (argc != 2) {
        std::cerr << "Usage: make_pictures ASSETS_FOLDER\n";
        return 2;
    }
    const std::string folder = argv[1];
    // Stops at the first file that fails; those written before it stay. The folders must exist, as
    // `std::ofstream` makes none.
    if (WriteFont(folder + "/home/SYSFONT4.FNT") && WriteMarker(folder + "/home/Marker.tga") &&
        WriteBackground(folder + "/bitmaps/splash.bmp", 472, 206) &&
        WriteBackground(folder + "/bitmaps/about.bmp", 468, 281))
        return 0;
    std::cerr << "Cannot write to " << folder << "\n";
    return 1;
}
