#pragma once

#include <png.h>

#include <cstdint>
#include <cstring>
#include <span>

namespace zelto {

/// libpng, set up to read a file's bytes in silence, without its texts: packed small, they could fill the memory.
///
/// It reports errors by a long jump, so whatever owns memory lives in the derived reader, outside the frames it leaves.
class PngInput {
public:
    explicit PngInput(std::span<const uint8_t> file, int longestSide = PNG_USER_WIDTH_MAX)
        : m_fileSize(file.size()), m_rest(file)
    {
        m_png = png_create_read_struct(
            PNG_LIBPNG_VER_STRING, nullptr, [](png_structp png, png_const_charp) { png_longjmp(png, 1); },
            [](png_structp, png_const_charp) {});
        m_info = png_create_info_struct(m_png);
        png_set_read_fn(m_png, this, Supply);
        png_set_user_limits(m_png, longestSide, longestSide);
        png_set_chunk_cache_max(m_png, 1); // that is, for none
    }
    ~PngInput() { png_destroy_read_struct(&m_png, &m_info, nullptr); }
    PngInput(const PngInput&) = delete;
    PngInput& operator=(const PngInput&) = delete;

protected:
    /// What `decode` answers; false when libpng finds an error meanwhile.
    template <class Function>
    bool Try(Function decode)
    {
        if (!m_info)
            return false;
        if (setjmp(png_jmpbuf(m_png)))
            return false;
        return decode();
    }

    const size_t m_fileSize;
    png_structp m_png = nullptr;
    png_infop m_info = nullptr;

private:
    static void Supply(png_structp png, png_bytep to, size_t count)
    {
        std::span<const uint8_t>& rest = static_cast<PngInput*>(png_get_io_ptr(png))->m_rest;
        if (count > rest.size())
            png_error(png, "the file ends early");
        std::memcpy(to, rest.data(), count);
        rest = rest.subspan(count);
    }

    std::span<const uint8_t> m_rest;
};

} // namespace zelto
