/*
 * Decodes JPEG data in memory into 24-bit bitmaps through libjpeg. Two entry points differ in
 * whether they accept grey pictures. A reader object serves for one file: it reads the header,
 * checks the size, allocates the bitmap and then fills it line by line. An error in the library
 * jumps back into Read, which then returns null.
 */
#include "imaging/ImageFile.h"

#include "foundation/files/PlainFile.h"
#include "imaging/files/FileBytes.h"

#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>

namespace zelto {

namespace {

/// Each block of 8 x 8 takes a bit at least. What is missing in a file that ends early becomes grey.
constexpr int kMostPixelsInByte = 8 * 64;

/// libjpeg reports errors by a long jump, so whatever owns memory lives here, outside the frames that it leaves.
class JpegReader {
public:
    enum class Grey { Refused, AsColor };

    explicit JpegReader(Grey grey) : m_grey(grey)
    {
        m_jpeg.err = jpeg_std_error(&m_errors);
        m_jpeg.client_data = this;
        // The library requires that this function does not return. The client data lead from its
        // structure back to the reader that holds the jump target.
        m_errors.error_exit = [](j_common_ptr jpeg) {
            std::longjmp(static_cast<JpegReader*>(jpeg->client_data)->m_onError, 1);
        };
        m_errors.output_message = [](j_common_ptr) {};
    }
    ~JpegReader() { jpeg_destroy_decompress(&m_jpeg); }

    std::unique_ptr<CPixelBitmap> Read(std::span<const uint8_t> file)
    {
        // An error comes back here with 1. The frame of Read is still alive then, as the jumps
        // start inside Decode.
        if (setjmp(m_onError))
            return nullptr;
        if (!Decode(file))
            return nullptr;
        return std::move(m_bitmap);
    }

private:
    bool Decode(std::span<const uint8_t> file)
    {
        jpeg_create_decompress(&m_jpeg);
        jpeg_mem_src(&m_jpeg, file.data(), file.size());
        jpeg_read_header(&m_jpeg, TRUE);
        // The output color space has to be set between reading the header and starting to
        // decompress.
        if (m_jpeg.jpeg_color_space == JCS_GRAYSCALE && m_grey == Grey::AsColor)
            m_jpeg.out_color_space = JCS_RGB;
        else if (m_jpeg.num_components < 3)
            return false;
        // The stated size is checked before memory is taken: 10,000 bytes may hold up to 5,120,000
        // pixels.
        if (!CanHold(file.size(), m_jpeg.image_width, m_jpeg.image_height, kMostPixelsInByte))
            return false;
        m_bitmap = std::make_unique<CPixelBitmap>(int(m_jpeg.image_width), int(m_jpeg.image_height), 24);
        if (!m_bitmap->IsValid())
            return false;

        jpeg_start_decompress(&m_jpeg);
        m_samples.resize(size_t(m_jpeg.output_width) * m_jpeg.output_components);
        for (int y = 0; y < m_bitmap->Height(); ++y) {
            JSAMPROW row = m_samples.data();
            jpeg_read_scanlines(&m_jpeg, &row, 1);
            StoreRow(m_bitmap->PixelAddress(0, y));
        }
        jpeg_finish_decompress(&m_jpeg);
        return true;
    }

    void StoreRow(uint8_t* pixel) const
    {
        const int components = m_jpeg.output_components;
        for (size_t i = 0; i < m_samples.size(); i += components, pixel += 3) {
            // Four components are inverted CMYK.
            const int key = components == 4 ? m_samples[i + 3] : 255;
            // Channels are stored blue first. With three components the key of 255 changes
            // nothing; with four, a sample of 200 and a key of 128 give 200 * 128 / 255 = 100.
            for (int channel = 0; channel < 3; ++channel)
                pixel[2 - channel] = uint8_t(m_samples[i + channel] * key / 255);
        }
    }

    Grey m_grey;
    jpeg_decompress_struct m_jpeg{};
    jpeg_error_mgr m_errors{};
    std::jmp_buf m_onError;
    std::vector<JSAMPLE> m_samples;
    std::unique_ptr<CPixelBitmap> m_bitmap;
};

} // namespace

std::unique_ptr<CPixelBitmap> LoadJPEG(const std::string& path)
{
    // The bytes of the file live until the end of this statement, which is long enough for Read to
    // finish with them.
    return JpegReader(JpegReader::Grey::Refused).Read(AsBytes(ReadWholeFile(path)));
}

std::unique_ptr<CPixelBitmap> LoadAnyJPEG(const std::string& path)
{
    return JpegReader(JpegReader::Grey::AsColor).Read(AsBytes(ReadWholeFile(path)));
}

} // namespace zelto
