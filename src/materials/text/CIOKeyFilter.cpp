/*
 * Masks each byte with a key byte and the scrambled byte before it. Read and Write advance the
 * same counter and feedback, so reading back needs a fresh filter with the same key and the bytes
 * from their start.
 */
#include "materials/text/CIOKeyFilter.h"

#include <utility>

namespace zelto {

CIOKeyFilter::CIOKeyFilter(std::unique_ptr<CIOImpl> inner, std::string key)
    : m_inner(std::move(inner)), m_key(std::move(key)), m_feedback(char(m_key.size()))
{
}

char CIOKeyFilter::NextMask()
{
    // With the key "A" the feedback starts at 1, so the first mask is 0x41 ^ 0x01 = 0x40 and 'B'
    // (0x42) becomes 0x02. The test for an empty key avoids a modulo by zero.
    return m_key.empty() ? m_feedback : char(m_key[m_counter++ % m_key.size()] ^ m_feedback);
}

bool CIOKeyFilter::Read(std::span<char> bytes)
{
    if (!m_inner->Read(bytes))
        return false;
    for (char& byte : bytes)
        m_feedback = std::exchange(byte, char(byte ^ NextMask()));
    return true;
}

bool CIOKeyFilter::Write(std::string_view bytes)
{
    std::string scrambled(bytes);
    for (char& byte : scrambled)
        m_feedback = byte ^= NextMask();
    return m_inner->Write(scrambled);
}

} // namespace zelto
