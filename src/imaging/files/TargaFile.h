#pragma once

#include "imaging/files/TargaExtension.h"

#include <QByteArray>

#include <memory>
#include <optional>
#include <vector>

namespace zelto {

class Progress;
class ReplacingFile;

/// A picture file in the Truevision TGA format, open for reading or for writing.
///
/// Pixels are delivered with `outBytes` bytes each: 1 the index (or green), 2 a 5-5-5 word, 3 blue, green, red,
/// 4 those and alpha. The operations named "...RGB" put red first.
class TargaFile {
public:
    static constexpr int kTopDown = 0x20;
    static constexpr int kStampSize = 64;
    static constexpr size_t kColormapBytes = 768;

    /// For reading.
    explicit TargaFile(const std::string& path);
    /// For writing; 8 bits give a color-mapped picture.
    TargaFile(int width, int height, int depth);
    /// A file that was created and not closed is dropped.
    ~TargaFile();

    bool IsValid() const { return m_valid; }
    int Width() const { return m_width; }
    int Height() const { return m_height; }
    int GetBytesPerPixel() const { return m_pixelBytes; }
    bool IsTopDown() const { return m_descriptor & kTopDown; }
    bool IsColormapped() const;
    /// Of a file that is read: its equal pixels are stored once.
    bool IsPacked() const;
    /// False when it ends so early that it can't be meant as a picture of its size, but for one that is being written.
    bool CanHoldPicture() const;

    /// The next row in file order. False when the file ends early: what is missing reads as 0.
    bool ReadRow(int outBytes, uint8_t* buffer) { return ReadNextRow(outBytes, buffer, false); }
    /// Notes where each row starts; false when a run-length packet crosses the end of a row.
    bool BuildRowIndex(Progress* progress = nullptr);
    /// Any row, after `BuildRowIndex`.
    bool ReadRowAt(int outBytes, uint8_t* buffer, int row) { return SeekRow(row) && ReadRow(outBytes, buffer); }

    // These come before `Create`, and so do `SetImageID` and `SetColormap`.

    /// Has `WriteRow` and `WriteRowRGB` store runs of equal pixels once.
    void PackRows() { m_packsRows = true; }
    void SetOrigin(int x, int y, int descriptor);
    void SetColormapEntry(int index, int red, int green, int blue);

    /// The extension area is written only together with a stamp, and small pictures get no stamp.
    bool Create(const std::string& path, bool withExtension, bool withStamp);
    bool WriteRow(const uint8_t* row);
    bool WriteBytes(std::span<const uint8_t> bytes);
    /// Puts the file in its place; false, and the old file stays, when anything could not be written.
    bool Close();

    // ---- Called by no program so far.

    const std::string& GetImageID() const { return m_imageId; }
    /// Null when the file has none.
    TargaExtension* GetExtension() { return m_extension ? &*m_extension : nullptr; }
    bool ReadRowRGB(int outBytes, uint8_t* buffer) { return ReadNextRow(outBytes, buffer, true); }
    bool ReadRowAtRGB(int outBytes, uint8_t* buffer, int row) { return SeekRow(row) && ReadRowRGB(outBytes, buffer); }
    /// `count` comes back as the number of rows delivered.
    bool ReadRows(int& count, int outBytes, uint8_t* buffer);
    /// The size of the postage stamp at that many bytes a pixel (0: the file's); 0 without a stamp.
    int StampBytes(int bytesPerPixel) const;
    /// The stamp, top row first.
    bool GetStamp(int outBytes, uint8_t* buffer) const { return DeliverStamp(outBytes, buffer, false); }
    bool GetStampRGB(int outBytes, uint8_t* buffer) const { return DeliverStamp(outBytes, buffer, true); }
    void SetImageID(std::string_view text);
    void SetColormap(std::span<const uint8_t, kColormapBytes> colormap);
    bool WriteRowRGB(const uint8_t* row);
    bool WriteBytesRGB(std::span<const uint8_t> bytes) { return WriteBytes(WithBlueFirst(bytes)); }

private:
    /// Where the reading of pixels stands; a run-length packet may last from one row into the next.
    struct Cursor {
        size_t offset = 0;
        int row = 0;
        int packetPixels = 0;
        bool packetIsRun = false;
        std::array<uint8_t, 4> runPixel{};
    };

    void SetGeometry(int width, int height, int depth);
    bool ReadHeader();
    bool ReadColormap(int first, int length, int entryBits);
    void ReadFooter();
    void LoadStamp(size_t offset);
    bool TakeBytes(uint8_t* to, size_t count);
    bool DecodeRow();
    bool ReadNextRow(int outBytes, uint8_t* buffer, bool redFirst);
    bool SeekRow(int row);
    bool DeliverStamp(int outBytes, uint8_t* buffer, bool redFirst) const;
    void Deliver(std::span<const uint8_t> stored, int outBytes, uint8_t* buffer, bool redFirst) const;

    std::vector<uint8_t> WithBlueFirst(std::span<const uint8_t> bytes) const;
    void AddRowToStamp(const uint8_t* row);
    std::vector<uint8_t> Packed(const uint8_t* row) const;
    void WriteTail();
    size_t RowBytes() const { return size_t(m_width) * m_pixelBytes; }

    bool m_valid = false;
    int m_imageType = 0;
    int m_originX = 0;
    int m_originY = 0;
    int m_width = 0;
    int m_height = 0;
    int m_depth = 0;
    int m_pixelBytes = 0;
    int m_descriptor = kTopDown;
    std::string m_imageId;
    std::array<uint8_t, kColormapBytes> m_colormap{};
    std::optional<TargaExtension> m_extension;
    std::vector<uint8_t> m_stamp;

    QByteArray m_input;
    size_t m_pixelStart = 0;
    Cursor m_cursor;
    std::vector<uint8_t> m_row;
    std::vector<size_t> m_rowOffsets;

    std::unique_ptr<ReplacingFile> m_output;
    bool m_packsRows = false;
    int m_rowsWritten = 0;
    int m_stampRowsFilled = 0;
};

} // namespace zelto
