#pragma once

#include "materials/text/CIOImpl.h"

#include <memory>
#include <string>

namespace zelto {

/// Scrambles the bytes on their way to another back end, with a running exclusive-or. It keeps no secret.
class CIOKeyFilter final : public CIOImpl {
public:
    CIOKeyFilter(std::unique_ptr<CIOImpl> inner, std::string key);

    bool IsOk() const override { return m_inner->IsOk(); }
    bool OpenRead() override { return m_inner->OpenRead(); }
    bool OpenWrite() override { return m_inner->OpenWrite(); }
    bool Read(std::span<char> bytes) override;
    bool Write(std::string_view bytes) override;
    bool Flush() override { return m_inner->Flush(); }
    std::string_view GetBuffer() const override { return m_inner->GetBuffer(); }
    size_t GetSize() const override { return m_inner->GetSize(); }

private:
    char NextMask();

    std::unique_ptr<CIOImpl> m_inner;
    std::string m_key;
    size_t m_counter = 0;
    /// The last scrambled byte.
    char m_feedback;
};

} // namespace zelto
