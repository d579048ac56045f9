// Writes the font and the marker picture that the program ships.

#include "imaging/BuiltInFont.h"
#include "imaging/files/TargaFile.h"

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
    return file.flush().good();
}

/// A white ring with soft edges that touches the picture's sides; all else is transparent.
bool WriteMarker(const std::string& path)
{
    constexpr int kSize = 64;
    constexpr double kHalfStroke = 2;
    constexpr double kRadius = kSize / 2 - kHalfStroke - 0.5;
    constexpr int kAlphaBits = 8;

    zelto::TargaFile file(kSize, kSize, 32);
    file.SetOrigin(0, 0, zelto::TargaFile::kTopDown | kAlphaBits);
    if (!file.Create(path, false, false))
        return false;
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

} // namespace

int main(int argc, char* argv[])
{
    if (argc != 2) {
        std::cerr << "Usage: make_pictures FOLDER\n";
        return 2;
    }
    const std::string folder = argv[1];
    if (WriteFont(folder + "/SYSFONT4.FNT") && WriteMarker(folder + "/Marker.tga"))
        return 0;
    std::cerr << "Cannot write to " << folder << "\n";
    return 1;
}
