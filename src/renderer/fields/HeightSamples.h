#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace vextral {

inline double HeightOf(uint8_t sample)
{
    return sample / 256.0;
}

inline double HeightOf(uint16_t sample)
{
    return (sample - 32768) / 256.0;
}

inline double HeightOf(float sample)
{
    return sample;
}

/// The grid of a height field, in one of three encodings. It is empty when a side is below 2 or a row is missing.
class HeightSamples {
public:
    /// Floats of its own, all 0.
    static HeightSamples Zeros(int width, int length);
    static HeightSamples CopyOf(int width, int length, float** rows);
    /// The caller's rows, used in place.
    static HeightSamples Kept(int width, int length, uint8_t** rows);
    static HeightSamples Kept(int width, int length, uint16_t** rows);

    int GetWidth() const { return m_width; }
    int GetLength() const { return m_length; }
    int GetBitDepth() const { return m_bitDepth; }
    bool IsEmpty() const { return m_width == 0; }

    /// Calls `read` with the row pointers in their true type, so that a loop is compiled for each encoding.
    template <class Read>
    auto WithRows(Read read) const
    {
        return m_bitDepth == 8    ? read(static_cast<uint8_t* const*>(m_rows))
               : m_bitDepth == 16 ? read(static_cast<uint16_t* const*>(m_rows))
                                  : read(static_cast<float* const*>(m_rows));
    }

    /// The indices must be in range.
    double Sample(int row, int column) const
    {
        return WithRows([&](auto rows) { return HeightOf(rows[row][column]); });
    }

    /// These ignore indices out of range, or answer 0 or null.
    float GetPoint(int column, int row) const { return Has(column, row) ? float(Sample(row, column)) : 0; }
    void* GetLine(int row) const;
    void* GetData() const { return m_rows; }
    /// A height beyond the range of an integer encoding wraps round.
    void SetPoint(int column, int row, float height);
    /// These two change only floats.
    void SetLine(int row, const float* heights);
    void SetData(const float* const* rows);

private:
    struct Free {
        void operator()(float* block) const;
    };

    HeightSamples(int width, int length, int bitDepth, void* rows);

    bool Has(int column, int row) const { return column >= 0 && column < m_width && row >= 0 && row < m_length; }

    int m_width;
    int m_length;
    int m_bitDepth;
    void* m_rows;
    std::unique_ptr<float, Free> m_ownSamples;
    std::vector<float*> m_ownRows;
};

} // namespace vextral
