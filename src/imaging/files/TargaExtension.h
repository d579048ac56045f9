#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace zelto {

/// The extension area of a Targa file. Texts are cut to 40 characters, comment lines to 80.
class TargaExtension {
public:
    static constexpr size_t kSize = 495;
    static constexpr int kCommentLines = 4;

    TargaExtension() { SetDefaults(); }

    /// Empty texts, ratios of 1 and the present time.
    void SetDefaults();
    /// Takes the area at `offset` of a file's bytes; when none is there, this one is no longer valid.
    bool Read(std::span<const uint8_t> file, size_t offset);
    bool IsValid() const;
    /// The area as it stands in a file.
    std::span<const uint8_t> GetBytes() const { return m_bytes; }

    void SetStampOffset(uint32_t offset);
    uint32_t GetStampOffset() const;

    // ---- Called by no program so far.

    void SetAuthorName(std::string_view name);
    std::string GetAuthorName() const;
    void SetComment(int line, std::string_view text);
    std::string GetComment(int line) const;
    void SetJobName(std::string_view name);
    std::string GetJobName() const;
    void SetSoftware(std::string_view id, double version, char letter);
    void GetSoftware(std::string& id, double& version, char& letter) const;
    /// A ratio that the file leaves open reads as 0.
    void SetAspectRatio(double ratio);
    double GetAspectRatio() const;
    void SetGamma(double gamma);
    double GetGamma() const;

private:
    void SetText(size_t offset, size_t fieldSize, std::string_view text);
    std::string GetText(size_t offset, size_t fieldSize) const;
    void SetRatio(size_t offset, double ratio);
    double GetRatio(size_t offset) const;

    std::array<uint8_t, kSize> m_bytes;
};

} // namespace zelto
