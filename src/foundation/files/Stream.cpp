/*
 * Reads and writes numbers, strings and lines, as little-endian binary or as text, in a file or in
 * memory. BeginOpen checks the mode and FinishOpen takes over the device; text for reading is
 * loaded whole into a LineReader, whose tokens become available only after ReadLine or
 * NextSection. The first error sticks and makes later reads and writes fail, so a caller may check
 * once at the end. A written file takes its target's place only in Close, and only without an
 * error.
 */
#include "foundation/files/Stream.h"

#include "foundation/files/Paths.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

#include <QBuffer>
#include <QtEndian>
#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fmt/format.h>

namespace zelto {

namespace {

// Passed to Require, this accepts a stream open in either direction.
constexpr unsigned kDirections = StreamMode::Read | StreamMode::Write;

// GetErrorText uses the value of the StreamError as the index, so the order here must match that
// of the enum.
constexpr const char* kErrorTexts[] = {
    "No error",
    "File not found",
    "Cannot create file",
    "Cannot rename the existing file",
    "No file name",
    "Stream is already open",
    "Stream is not open",
    "Stream is not open for writing",
    "Stream is not open for reading",
    "Cannot set the file position",
    "Invalid mode",
    "Not a binary stream",
    "Not a text stream",
    "Out of memory",
    "Unexpected end of data or write error",
    "Invalid data",
    "Incorrect number of bytes read",
};

/// Makes the file's present content its ".bak". File and backup are whole at every moment.
bool KeepBackup(const std::string& path)
{
    namespace fs = std::filesystem;
    std::string backup = SetExtension(path, "bak");
    // "room.mdl" is kept as "room.bak", but a file that is itself "room.bak" needs "room.bak.bak",
    // or it would be its own backup.
    if (backup == path)
        backup += ".bak";
    const std::string next = backup + "~";

    std::error_code error, ignored;
    // Links are resolved first, so that the backup holds the file's content and is not another
    // link to it.
    const fs::path file = fs::canonical(path, ignored);
    fs::remove(next, ignored);
    // A hard link keeps the old content without copying it: the later rename gives the path a new
    // file, and the link stays with the old one. File systems without hard links get a copy.
    fs::create_hard_link(file, next, error);
    if (error)
        fs::copy_file(file, next, error);
    if (!error)
        fs::rename(next, backup, error);
    // Besides clearing up after a failure, this covers a backup that is already a link to the same
    // file: rename then does nothing and leaves both names.
    fs::remove(next, ignored);
    return !error;
}

template <typename Number>
Number NumberOfToken(std::string_view token)
{
    if constexpr (std::is_floating_point_v<Number>) {
        // Other programs write exponents, which a user's entry may not have.
        Number number = 0;
        // from_chars takes no leading "+" and knows only the decimal point, so "+1,5e2" becomes
        // "1.5e2" and gives 150. What can't be parsed leaves 0, and so do "inf" and "nan".
        std::string text(token.substr(token.starts_with('+') ? 1 : 0));
        std::ranges::replace(text, ',', '.');
        std::from_chars(text.data(), text.data() + text.size(), number);
        return std::isfinite(number) ? number : 0;
    } else {
        // Parsing in 64 bits and then narrowing lets "4294967295" become -1 as int32_t, with the
        // bits of the unsigned value. Parsing stops at the first character that doesn't fit, so
        // "3.7" gives 3.
        int64_t number = 0;
        std::from_chars(token.data() + (token.starts_with('+') ? 1 : 0), token.data() + token.size(), number);
        return static_cast<Number>(number);
    }
}

} // namespace

Stream::Stream() = default;

// The count of exceptions is compared with the one at opening, so a stream that is opened and
// closed while another exception unwinds can still save its file.
Stream::~Stream()
{
    // What an exception cut short must not take the place of a good file.
    if (std::uncaught_exceptions() > m_exceptionsAtOpen)
        SetError(StreamError::EndOfData);
    Close();
}

bool Stream::Open(std::string_view path, unsigned mode)
{
    if (!BeginOpen(mode))
        return false;
    if (mode & StreamMode::Memory)
        return SetError(StreamError::InvalidMode);
    // The name outlives Close, which lets OpenDefault open the same file again.
    m_fileName = std::string(path);
    if (m_fileName.empty())
        return SetError(StreamError::NoFileName);

    const QString name = ToQString(m_fileName); // `path` may have been a view of the old name
    if (mode & StreamMode::Write) {
        auto file = std::make_unique<ReplacingFile>(name, m_keepBackup ? ReplacingFile::Links::Follow
                                                                       : ReplacingFile::Links::Replace);
        return file->Begin() ? FinishOpen(std::move(file), mode) : SetError(StreamError::CannotCreate);
    }
    auto file = std::make_unique<PlainFile>(name);
    // Text is loaded at once and is therefore limited in size; binary data is read piece by piece.
    if (!file->OpenToRead(mode & StreamMode::Binary ? std::numeric_limits<qint64>::max() : kLargestWholeFile))
        return SetError(StreamError::FileNotFound);
    return FinishOpen(std::move(file), mode);
}

// Without a name, writing goes to memory, where TakeBuffer fetches the result; reading fails with
// NoFileName.
bool Stream::OpenDefault(unsigned mode)
{
    if (m_fileName.empty() && (mode & StreamMode::Write))
        return OpenMemory(mode);
    return Open(m_fileName, mode);
}

bool Stream::OpenMemory(unsigned mode, std::string_view bytes)
{
    if (!BeginOpen(mode))
        return false;
    const bool reading = mode & StreamMode::Read;
    // This doesn't copy: the caller's bytes must stay alive and unchanged while the stream reads
    // them.
    if (reading)
        m_memory = QByteArray::fromRawData(bytes.data(), std::ssize(bytes));
    auto buffer = std::make_unique<QBuffer>(&m_memory);
    buffer->open(reading ? QIODevice::ReadOnly : QIODevice::WriteOnly);
    return FinishOpen(std::move(buffer), mode | StreamMode::Memory);
}

bool Stream::BeginOpen(unsigned mode)
{
    if (IsOpen())
        return SetError(StreamError::AlreadyOpen);
    m_error = StreamError::None;
    m_memory.clear();
    m_exceptionsAtOpen = std::uncaught_exceptions();
    // What remains must be exactly one direction. Both, none or an unknown bit give InvalidMode.
    const unsigned direction = mode & ~(StreamMode::Binary | StreamMode::Memory);
    return direction == StreamMode::Read || direction == StreamMode::Write || SetError(StreamError::InvalidMode);
}

bool Stream::FinishOpen(std::unique_ptr<QIODevice> device, unsigned mode)
{
    m_device = std::move(device);
    m_mode = mode;
    if (mode & StreamMode::Read) {
        // The size is fixed here, and SetPos and BytesLeft reckon with it while reading.
        m_readSize = m_device->size();
        // This leaves the device at its end, so for text BytesLeft is 0 and SetPos has no effect
        // on the lines.
        if (!IsBinary())
            m_lines = LineReader(m_device->readAll().toStdString());
    }
    return true;
}

// The file is committed first, since that may fail and needs the device, and the size at failure
// is taken before the device goes. Resetting the device also deletes a staged file that was not
// committed. Closing a reading or unopened stream returns true.
bool Stream::Close()
{
    const bool writing = m_mode & StreamMode::Write;
    if (writing && !(m_mode & StreamMode::Memory) && IsOK())
        CommitFile();
    m_sizeAtFailure = writing && HasError() ? m_device->size() : 0;
    if (AtEnd())
        m_error = StreamError::None;
    m_lines = {};
    m_device.reset();
    m_mode = 0;
    return !writing || IsOK();
}

QByteArray Stream::TakeBuffer()
{
    // Closing first detaches the buffer device, which works directly on m_memory.
    Close();
    return std::exchange(m_memory, {});
}

bool Stream::CommitFile()
{
    // The cast holds because Open creates a ReplacingFile for each writing stream outside memory.
    auto& file = static_cast<ReplacingFile&>(*m_device);
    // Flushing comes before the backup, so that a full disk is noticed while the previous backup
    // still exists.
    if (!file.flush())
        return SetError(StreamError::EndOfData);
    // The backup is taken from the target, so it must be made before Replace puts the new file
    // there.
    if (m_keepBackup && FileExists(m_fileName) && !KeepBackup(m_fileName))
        return SetError(StreamError::CannotRename);
    return file.Replace(m_keepBackup) || SetError(StreamError::EndOfData);
}

int64_t Stream::GetPos() const
{
    return m_device ? m_device->pos() : 0;
}

bool Stream::SetPos(int64_t position)
{
    if (!Require(kDirections))
        return false;
    const int64_t size = m_mode & StreamMode::Read ? m_readSize : m_device->size();
    // The end itself is a valid position, but nothing beyond it.
    return (position >= 0 && position <= size && m_device->seek(position)) || SetError(StreamError::CannotSeek);
}

int64_t Stream::BytesLeft() const
{
    return m_mode & StreamMode::Read ? m_readSize - GetPos() : 0;
}

// Meant for a count read from the data, before memory is set aside for it. Dividing avoids the
// overflow that count times bytesEach could have: with 100 bytes left and 12 for each, 8 pass and
// 9 don't.
bool Stream::CheckCount(int64_t count, int64_t bytesEach)
{
    if (HasError())
        return false;
    return (count >= 0 && count <= BytesLeft() / std::max<int64_t>(bytesEach, 1)) ||
           SetError(StreamError::IncorrectLength);
}

// Switches to the version of a nested part until PopVersion brings the outer one back.
void Stream::PushVersion(int version)
{
    m_outerVersions.push_back(m_version);
    SetVersion(version);
}

// Returns the version that was in force until now. Without a matching PushVersion the version
// stays.
int Stream::PopVersion()
{
    const int current = m_version;
    if (!m_outerVersions.empty()) {
        m_version = m_outerVersions.back();
        m_outerVersions.pop_back();
    }
    return current;
}

// Keeps the first error, since later ones are mostly its consequences; only None clears it. The
// result is false so that callers can return it directly.
bool Stream::SetError(StreamError error)
{
    if (IsOK() || error == StreamError::None)
        m_error = error;
    return false;
}

std::string Stream::GetErrorText() const
{
    const auto code = static_cast<std::size_t>(m_error);
    return code < std::size(kErrorTexts) ? kErrorTexts[code] : fmt::format("Error {}", code);
}

bool Stream::Require(unsigned direction)
{
    if (!IsOpen())
        return SetError(StreamError::NotOpen);
    if (!(m_mode & direction))
        return SetError(direction == StreamMode::Read ? StreamError::NotReading : StreamError::NotWriting);
    // An earlier error fails the call without being replaced.
    return IsOK();
}

bool Stream::RequireText(unsigned direction)
{
    return Require(direction) && (!IsBinary() || SetError(StreamError::NotText));
}

bool Stream::Read(void* bytes, int64_t count)
{
    if (!Require(StreamMode::Read))
        return false;
    if (!IsBinary())
        return SetError(StreamError::NotBinary);
    // A short read counts as an error, though the bytes that did arrive are already in the
    // caller's buffer.
    return count == 0 || (count > 0 && m_device->read(static_cast<char*>(bytes), count) == count) ||
           SetError(StreamError::EndOfData);
}

bool Stream::Write(const void* bytes, int64_t count)
{
    return Require(StreamMode::Write) && (IsBinary() ? WriteBytes(bytes, count) : SetError(StreamError::NotBinary));
}

void Stream::Reserve(int64_t count)
{
    // And some for what is behind them, which would move them all. Without growth by a share, many small calls would
    // move everything each time.
    const int64_t needed = m_memory.size() + count + count / 64;
    // With 900 bytes used of a capacity of 1000 and 200 to come, 1103 are needed and 1500 are
    // reserved.
    if (IsInMemory() && needed > m_memory.capacity())
        m_memory.reserve(std::max<int64_t>(needed, m_memory.capacity() * 3 / 2));
}

bool Stream::WriteBytes(const void* bytes, int64_t count)
{
    return count == 0 || (count > 0 && m_device->write(static_cast<const char*>(bytes), count) == count) ||
           SetError(StreamError::EndOfData);
}

// Stored fixes the width and sign in the data, while Value may be wider. On failure the value is
// left alone, so callers that want 0 must set it before.
template <typename Stored, typename Value>
bool Stream::ReadNumber(Value& value)
{
    if (IsBinary()) {
        char bytes[sizeof(Stored)];
        if (!Read(bytes, sizeof bytes))
            return false;
        value = qFromLittleEndian<Stored>(bytes);
        return true;
    }
    std::string token;
    if (!ReadStr(token))
        return false;
    value = NumberOfToken<Stored>(token);
    return true;
}

// In text a blank follows each number to end its token. Floating-point values get six decimals and
// no exponent: 1.5 is written as "1.500000".
template <typename Stored>
bool Stream::WriteNumber(Stored value)
{
    if (IsBinary()) {
        char bytes[sizeof(Stored)];
        qToLittleEndian(value, bytes);
        return Write(bytes, sizeof bytes);
    }
    if constexpr (std::is_floating_point_v<Stored>)
        return WriteText(fmt::format("{:f} ", value));
    else
        return WriteText(fmt::format("{} ", value));
}

bool Stream::ReadByte(int& value)
{
    return ReadNumber<uint8_t>(value);
}

bool Stream::ReadWord(int& value)
{
    return ReadNumber<uint16_t>(value);
}

// The bytes FF FF give -1 here and 65535 in ReadWord.
bool Stream::ReadInt16(int& value)
{
    return ReadNumber<int16_t>(value);
}

bool Stream::ReadLong(int32_t& value)
{
    // In text a missing number thus reads as 0, while a failed binary read keeps the caller's
    // value.
    if (IsOpen() && IsOK() && !IsBinary())
        value = 0;
    return ReadNumber<int32_t>(value);
}

bool Stream::ReadLong(uint32_t& value)
{
    // The bits pass through unchanged, so values above 2147483647 survive in binary and in text.
    return ReadLong(reinterpret_cast<int32_t&>(value));
}

bool Stream::ReadFloat(float& value)
{
    value = 0;
    return ReadNumber<float>(value);
}

bool Stream::ReadDouble(double& value)
{
    value = 0;
    return ReadNumber<double>(value);
}

bool Stream::ReadVector(Vector3& value)
{
    value = {};
    // Reading stops at the first failure, and the components not reached stay 0.
    return ReadDouble(value.x) && ReadDouble(value.y) && ReadDouble(value.z);
}

bool Stream::ReadStr(std::string& text)
{
    text.clear();
    if (!Require(StreamMode::Read))
        return false;
    if (!IsBinary()) {
        const auto token = m_lines.NextToken();
        text = token.value_or("");
        // A line without further tokens returns false but sets no error, so trailing values may be
        // optional.
        return token.has_value();
    }
    int length = 0;
    // The length is a single byte, so 255 is the most that can follow.
    char bytes[255];
    if (!ReadByte(length) || !Read(bytes, length))
        return false;
    text = FromStoredText(std::string_view(bytes, length));
    return true;
}

bool Stream::ReadCString(std::string& text)
{
    return ReadStr(text);
}

bool Stream::WriteByte(int value)
{
    return WriteNumber(static_cast<uint8_t>(value));
}

bool Stream::WriteWord(int value)
{
    return WriteNumber(static_cast<uint16_t>(value));
}

bool Stream::WriteInt16(int value)
{
    return WriteNumber(static_cast<int16_t>(value));
}

// The wide parameter takes signed and unsigned values alike; only the low 32 bits are stored.
bool Stream::WriteLong(int64_t value)
{
    return WriteNumber(static_cast<int32_t>(value));
}

bool Stream::WriteFloat(float value)
{
    return WriteNumber(value);
}

bool Stream::WriteDouble(double value)
{
    return WriteNumber(value);
}

bool Stream::WriteVector(const Vector3& value)
{
    return WriteDouble(value.x) && WriteDouble(value.y) && WriteDouble(value.z);
}

bool Stream::WriteStr(std::string_view text)
{
    return WriteString(text, 255);
}

bool Stream::WriteCString(std::string_view text)
{
    return WriteString(text, 254);
}

bool Stream::WriteString(std::string_view text, std::size_t maxBytes)
{
    // Text mode ignores maxBytes, and the blank ends the token. A text that contains blanks reads
    // back as several tokens, an empty one as none.
    if (!IsBinary())
        return WriteText(text) && WriteText(" ");
    // The length is taken after conversion, because it must count the stored bytes and fit into
    // one byte.
    const std::string bytes = ToStoredText(text, maxBytes);
    return WriteByte(static_cast<int>(bytes.size())) && Write(bytes.data(), std::ssize(bytes));
}

bool Stream::WriteText(std::string_view text)
{
    if (!RequireText(StreamMode::Write))
        return false;
    const std::string bytes = ToStoredText(text);
    return WriteBytes(bytes.data(), std::ssize(bytes));
}

// Drops what is left of the current line. Running past the end sets EndOfData, unlike a missing
// token.
bool Stream::ReadLine(bool skipEmpty)
{
    if (!RequireText(StreamMode::Read))
        return false;
    while (m_lines.NextLine()) {
        if (!skipEmpty || !m_lines.IsEmptyLine())
            return true;
    }
    return SetError(StreamError::EndOfData);
}

bool Stream::ReadUpperStr(std::string& text)
{
    const bool found = ReadStr(text);
    text = ToUpper(text);
    return found;
}

bool Stream::SkipToken()
{
    return RequireText(StreamMode::Read) && m_lines.NextToken();
}

// Starts with the current line, so a second call without a ReadLine between them gives the same
// section again.
bool Stream::NextSection(std::string& name, bool keepCase)
{
    while (!m_lines.GetSectionName()) {
        if (!ReadLine())
            return false;
    }
    name = keepCase ? *m_lines.GetSectionName() : ToUpper(*m_lines.GetSectionName());
    return true;
}

// Searches from the current line to the end and doesn't start over. When found, the header is
// still the current line; otherwise EndOfData remains as the error.
bool Stream::FindSection(std::string_view name)
{
    for (std::string found; NextSection(found, true);) {
        if (EqualNoCase(found, name))
            return true;
        // Leaves the header that didn't match, which NextSection would otherwise return for ever.
        if (!ReadLine())
            break;
    }
    return false;
}

} // namespace zelto
