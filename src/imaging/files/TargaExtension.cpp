/*
 * Keeps the extension area as the very bytes that stand in the file, so reading and writing it are
 * plain copies and each accessor converts one field in place. The first word holds the area's size
 * and doubles as the mark of validity: SetDefaults sets it, and a failed Read clears it. Texts,
 * ratios and the version go through fixed-size fields, so values that don't fit are cut or clamped
 * rather than refused.
 */
#include "imaging/files/TargaExtension.h"

#include "imaging/PixelPacking.h"

#include <QDateTime>

#include <algorithm>

namespace zelto {

namespace {

enum Offset : size_t {
    kAuthor = 2,
    kComments = 43,
    kTimeStamp = 367,
    kJobName = 379,
    kSoftwareId = 426,
    kSoftwareVersion = 467,
    kSoftwareLetter = 469,
    kAspectRatio = 474,
    kGamma = 478,
    kStampOffset = 486,
};

// One byte more than the longest text, for the closing 0.
constexpr size_t kNameSize = 41;
constexpr size_t kCommentSize = 81;
constexpr unsigned kMaxWord = 0xFFFF;

} // namespace

void TargaExtension::SetDefaults()
{
    m_bytes.fill(0);
    StoreWord(&m_bytes[0], kSize);

    // Taken once, so that all six parts belong to the same moment.
    const QDateTime now = QDateTime::currentDateTime();
    uint8_t* field = &m_bytes[kTimeStamp];
    for (const int part : {now.date().month(), now.date().day(), now.date().year(), now.time().hour(),
                           now.time().minute(), now.time().second()}) {
        StoreWord(field, part);
        field += 2;
    }

    m_bytes[kSoftwareLetter] = ' ';
    for (const size_t ratio : {kAspectRatio, kGamma}) {
        StoreWord(&m_bytes[ratio], 10);
        StoreWord(&m_bytes[ratio + 2], 10);
    }
}

bool TargaExtension::Read(std::span<const uint8_t> file, size_t offset)
{
    // The defaults go in first, so a failed read leaves nothing of an earlier area behind.
    SetDefaults();
    if (offset + kSize <= file.size() && LoadWord(&file[offset]) == kSize)
        std::copy_n(&file[offset], kSize, m_bytes.begin());
    else
        StoreWord(&m_bytes[0], 0);
    return IsValid();
}

bool TargaExtension::IsValid() const
{
    return LoadWord(&m_bytes[0]) == kSize;
}

void TargaExtension::SetText(size_t offset, size_t fieldSize, std::string_view text)
{
    // Clearing the whole field removes the rest of a longer old text, and the last byte stays 0
    // because at most fieldSize - 1 characters are copied.
    std::fill_n(&m_bytes[offset], fieldSize, 0);
    std::ranges::copy(text.substr(0, fieldSize - 1), &m_bytes[offset]);
}

std::string TargaExtension::GetText(size_t offset, size_t fieldSize) const
{
    const uint8_t* field = &m_bytes[offset];
    // The search stops before the last byte, so a field without a closing 0 still ends: a name
    // gives 40 characters at most.
    return {field, std::find(field, field + fieldSize - 1, 0)};
}

void TargaExtension::SetRatio(size_t offset, double ratio)
{
    // A coarser denominator where the numerator would not fit its 16 bits.
    unsigned denominator = 10000;
    // 2.2 is stored as 22000/10000. For 10 the numerator would be 100000, so it becomes
    // 10000/1000. Beyond 65535 even a denominator of 1 is too small, and the value is clamped.
    while (denominator > 1 && ratio * denominator > kMaxWord)
        denominator /= 10;
    StoreWord(&m_bytes[offset], unsigned(std::clamp<double>(ratio * denominator, 0, kMaxWord)));
    StoreWord(&m_bytes[offset + 2], denominator);
}

double TargaExtension::GetRatio(size_t offset) const
{
    const double denominator = LoadWord(&m_bytes[offset + 2]);
    return denominator == 0 ? 0 : LoadWord(&m_bytes[offset]) / denominator;
}

void TargaExtension::SetAuthorName(std::string_view name)
{
    SetText(kAuthor, kNameSize, name);
}

std::string TargaExtension::GetAuthorName() const
{
    return GetText(kAuthor, kNameSize);
}

void TargaExtension::SetComment(int line, std::string_view text)
{
    if (line >= 0 && line < kCommentLines)
        SetText(kComments + line * kCommentSize, kCommentSize, text);
}

std::string TargaExtension::GetComment(int line) const
{
    return line >= 0 && line < kCommentLines ? GetText(kComments + line * kCommentSize, kCommentSize) : std::string();
}

void TargaExtension::SetJobName(std::string_view name)
{
    SetText(kJobName, kNameSize, name);
}

std::string TargaExtension::GetJobName() const
{
    return GetText(kJobName, kNameSize);
}

void TargaExtension::SetSoftware(std::string_view id, double version, char letter)
{
    SetText(kSoftwareId, kNameSize, id);
    // Kept in hundredths: 1.5 is stored as 150, and 655.35 is the most that fits.
    StoreWord(&m_bytes[kSoftwareVersion], unsigned(std::clamp<double>(version * 100, 0, kMaxWord)));
    m_bytes[kSoftwareLetter] = uint8_t(letter);
}

void TargaExtension::GetSoftware(std::string& id, double& version, char& letter) const
{
    id = GetText(kSoftwareId, kNameSize);
    version = LoadWord(&m_bytes[kSoftwareVersion]) / 100.0;
    letter = char(m_bytes[kSoftwareLetter]);
}

void TargaExtension::SetAspectRatio(double ratio)
{
    SetRatio(kAspectRatio, ratio);
}

double TargaExtension::GetAspectRatio() const
{
    return GetRatio(kAspectRatio);
}

void TargaExtension::SetGamma(double gamma)
{
    SetRatio(kGamma, gamma);
}

double TargaExtension::GetGamma() const
{
    return GetRatio(kGamma);
}

void TargaExtension::SetStampOffset(uint32_t offset)
{
    StoreLong(&m_bytes[kStampOffset], offset);
}

uint32_t TargaExtension::GetStampOffset() const
{
    return LoadLong(&m_bytes[kStampOffset]);
}

} // namespace zelto
