#include "renderer/fields/HeightSamples.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <new>

namespace vextral {
namespace {

template <class Sample>
bool IsGrid(int width, int length, Sample* const* rows)
{
    return width >= 2 && length >= 2 && rows && std::count(rows, rows + length, nullptr) == 0;
}

/// The low 16 bits of the integer part.
int Wrapped(double value)
{
    return std::isfinite(value) ? int(std::fmod(value, 65536)) : 0;
}

void Store(uint8_t& sample, float height)
{
    sample = uint8_t(Wrapped(height * 256.0));
}

void Store(uint16_t& sample, float height)
{
    sample = uint16_t(Wrapped(height * 256.0 + 32768));
}

void Store(float& sample, float height)
{
    sample = height;
}

} // namespace

void HeightSamples::Free::operator()(float* block) const
{
    std::free(block);
}

HeightSamples::HeightSamples(int width, int length, int bitDepth, void* rows)
    : m_width(rows ? width : 0), m_length(rows ? length : 0), m_bitDepth(bitDepth), m_rows(rows)
{
}

HeightSamples HeightSamples::Zeros(int width, int length)
{
    if (width < 2 || length < 2)
        return {0, 0, 32, nullptr};
    std::unique_ptr<float, Free> block(static_cast<float*>(std::calloc(size_t(width) * length, sizeof(float))));
    if (!block)
        throw std::bad_alloc();
    std::vector<float*> rows(length);
    for (size_t row = 0; row < rows.size(); ++row)
        rows[row] = block.get() + row * width;
    HeightSamples samples(width, length, 32, rows.data());
    samples.m_ownSamples = std::move(block);
    samples.m_ownRows = std::move(rows);
    return samples;
}

HeightSamples HeightSamples::CopyOf(int width, int length, float** rows)
{
    HeightSamples samples = Zeros(IsGrid(width, length, rows) ? width : 0, length);
    samples.SetData(rows);
    return samples;
}

HeightSamples HeightSamples::Kept(int width, int length, uint8_t** rows)
{
    return {width, length, 8, IsGrid(width, length, rows) ? rows : nullptr};
}

HeightSamples HeightSamples::Kept(int width, int length, uint16_t** rows)
{
    return {width, length, 16, IsGrid(width, length, rows) ? rows : nullptr};
}

void* HeightSamples::GetLine(int row) const
{
    return Has(0, row) ? WithRows([&](auto rows) -> void* { return rows[row]; }) : nullptr;
}

void HeightSamples::SetPoint(int column, int row, float height)
{
    if (Has(column, row))
        WithRows([&](auto rows) { Store(rows[row][column], height); });
}

void HeightSamples::SetLine(int row, const float* heights)
{
    if (m_bitDepth == 32 && Has(0, row) && heights)
        std::memmove(GetLine(row), heights, m_width * sizeof(float)); // the caller may pass the row itself
}

void HeightSamples::SetData(const float* const* rows)
{
    if (m_bitDepth == 32 && IsGrid(m_width, m_length, rows))
        for (int row = 0; row < m_length; ++row)
            SetLine(row, rows[row]);
}

} // namespace vextral
