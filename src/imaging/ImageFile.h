#pragma once

#include "imaging/CPixelBitmap.h"

namespace zelto {

class Progress;

/// Reads a picture by the ending of its name (".tga", ".bmp", ".png", ".jpg", in any case); null when it cannot.
/// The bitmap lies bottom-up in memory, with rows of a multiple of 8 bytes.
std::unique_ptr<CPixelBitmap> LoadImageFile(const std::string& path);
/// The same, but also PNG and JPEG files of greys or with a palette, every form of BMP files, and ".jpeg".
std::unique_ptr<CPixelBitmap> LoadAnyImageFile(const std::string& path);

/// Uncompressed files. 8 bits become 24; 16 (as 5-5-5), 24 and 32 stay.
std::unique_ptr<CPixelBitmap> LoadBMP(const std::string& path);
/// The same for files of any depth, packed ones too.
std::unique_ptr<CPixelBitmap> LoadAnyBMP(const std::string& path);
/// 24 bits, or 32 with the file's alpha. A file that ends early gives the part it holds, however small that is.
std::unique_ptr<CPixelBitmap> LoadTGA(const std::string& path, Progress* progress = nullptr);
/// Files of 24 bits a pixel and more. Always 32 bits, opaque: transparency is laid over the file's background or black.
std::unique_ptr<CPixelBitmap> LoadPNG(const std::string& path);
/// The same for files of any depth.
std::unique_ptr<CPixelBitmap> LoadAnyPNG(const std::string& path);
/// The same, but nothing of a file or picture that is larger: a small file can hold a huge picture.
std::unique_ptr<CPixelBitmap> LoadSmallPNG(const std::string& path, int64_t mostBytes, int longestSide);
/// Color files, as 24 bits.
std::unique_ptr<CPixelBitmap> LoadJPEG(const std::string& path);
/// The same for grey files too.
std::unique_ptr<CPixelBitmap> LoadAnyJPEG(const std::string& path);

// ---- Called by no program so far.

/// As `LoadPNG`, for files of exactly 24 bits a pixel.
std::unique_ptr<CPixelBitmap> LoadPNGToDIB(const std::string& path);

} // namespace zelto
