#pragma once

#include "foundation/Maths.h"
#include "foundation/files/LineReader.h"

#include <QByteArray>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class QIODevice;

namespace zelto {

enum class StreamError {
    None = 0,
    FileNotFound = 1,
    CannotCreate = 2,
    CannotRename = 3,
    NoFileName = 4,
    AlreadyOpen = 5,
    NotOpen = 6,
    NotWriting = 7,
    NotReading = 8,
    CannotSeek = 9,
    InvalidMode = 10,
    NotBinary = 11,
    NotText = 12,
    OutOfMemory = 13,
    EndOfData = 14, ///< Also a write that failed.
    InvalidData = 15,
    IncorrectLength = 16,
};

/// Without `Binary` a stream is text.
struct StreamMode {
    enum : unsigned {
        Read = 1,
        Write = 2,
        Binary = 0x80,
        Memory = 0x100,
        ReadBinary = Read | Binary,
        WriteBinary = Write | Binary,
    };
};

/// Reads and writes every file format of the program: binary (little-endian) or text, on a file or in memory.
///
/// The first error sticks, and every later read and write fails. A file is written beside its target and takes its
/// place at a `Close` without error; the old one is kept as ".bak".
class Stream {
public:
    Stream();
    /// Closes.
    ~Stream();
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    bool Open(std::string_view path, unsigned mode);
    /// Opens the file named before; for writing without a name, a growing block of memory.
    bool OpenDefault(unsigned mode);
    /// Reads from the caller's block, which must outlive the stream. For writing `bytes` is not used.
    bool OpenMemory(unsigned mode, std::string_view bytes = {});
    /// False when something could not be written.
    bool Close();
    /// How much of a file could be written before that failed.
    int64_t GetSizeAtFailure() const { return m_sizeAtFailure; }
    bool IsOpen() const { return m_mode != 0; }
    bool IsBinary() const { return m_mode & StreamMode::Binary; }
    bool IsInMemory() const { return m_mode & StreamMode::Memory; }

    void SetFileName(std::string_view path) { m_fileName = path; }
    const std::string& GetFileName() const { return m_fileName; }
    /// For files that are made anew each time, such as exports: `Close` leaves no ".bak", nor waits for the disk. A
    /// link in their place is replaced, not followed.
    void SetKeepBackup(bool keep) { m_keepBackup = keep; }

    /// The bytes of a memory stream, also after `Close`.
    std::string_view GetBuffer() const { return {m_memory.constData(), static_cast<std::size_t>(m_memory.size())}; }
    /// Closes a memory stream and hands its bytes over.
    QByteArray TakeBuffer();
    int64_t GetLength() const { return m_memory.size(); }

    int64_t GetPos() const;
    bool SetPos(int64_t position);
    int64_t BytesLeft() const;
    /// Whether `count` entries of at least that size can follow; sets `IncorrectLength` when they can't.
    bool CheckCount(int64_t count, int64_t bytesEach);

    /// The version of the format being read or written: one byte.
    int GetVersion() const { return m_version; }
    void SetVersion(int version) { m_version = version & 0xff; }
    void PushVersion(int version);
    /// Answers the version that was current.
    int PopVersion();

    /// Keeps an earlier error; `None` clears. Answers false, so that a reader can return it.
    bool SetError(StreamError error);
    StreamError GetError() const { return m_error; }
    bool HasError() const { return m_error != StreamError::None; }
    bool IsOK() const { return !HasError(); }
    std::string GetErrorText() const;

    // On failure the integer readers leave their target as it was; the others set it to 0 or empty.
    bool ReadByte(int& value);
    bool ReadWord(int& value);
    bool ReadInt16(int& value);
    bool ReadLong(int32_t& value);
    bool ReadLong(uint32_t& value);
    bool ReadFloat(float& value);
    bool ReadDouble(double& value);
    bool ReadVector(Vector3& value);
    bool ReadStr(std::string& text);
    bool ReadCString(std::string& text);
    bool Read(void* bytes, int64_t count);

    // The integer writers write the low bits.
    bool WriteByte(int value);
    bool WriteWord(int value);
    bool WriteInt16(int value);
    bool WriteLong(int64_t value);
    bool WriteFloat(float value);
    bool WriteDouble(double value);
    bool WriteVector(const Vector3& value);
    /// That many bytes follow: a stream in memory makes room for them at once.
    void Reserve(int64_t count);
    /// At most 255 bytes.
    bool WriteStr(std::string_view text);
    /// At most 254 bytes.
    bool WriteCString(std::string_view text);
    bool Write(const void* bytes, int64_t count);

    // Text streams. `LineReader` tells what lines, tokens and sections are.
    /// Past the last line: false, the end mark and `EndOfData`.
    bool ReadLine(bool skipEmpty = false);
    bool AtEnd() const { return m_lines.AtEnd(); }
    bool ReadUpperStr(std::string& text);
    bool SkipToken();
    const std::string& GetQuotedString() const { return m_lines.GetQuotedString(); }
    const std::string& GetLine() const { return m_lines.GetLine(); }
    int GetLineNumber() const { return m_lines.GetLineNumber(); }
    bool AtSection() const { return AtEnd() || m_lines.GetSectionName(); }
    /// Stays on a section line, else moves to the next one.
    bool NextSection(std::string& name, bool keepCase = false);
    /// Moves forward to that section's line.
    bool FindSection(std::string_view name);
    /// The text as it is, in the encoding of files.
    bool WriteText(std::string_view text);

    // ---- Called by no program so far.

    /// 0 for a stream on a file.
    int64_t GetMemorySize() const { return m_memory.size(); }

private:
    bool BeginOpen(unsigned mode);
    bool FinishOpen(std::unique_ptr<QIODevice> device, unsigned mode);
    bool CommitFile();
    /// Whether the stream is free of errors and open with these flags; sets the error that tells why not.
    bool Require(unsigned direction);
    bool RequireText(unsigned direction);
    bool WriteBytes(const void* bytes, int64_t count);
    bool WriteString(std::string_view text, std::size_t maxBytes);
    template <typename Stored, typename Value>
    bool ReadNumber(Value& value);
    template <typename Stored>
    bool WriteNumber(Stored value);

    std::string m_fileName;
    QByteArray m_memory;
    std::unique_ptr<QIODevice> m_device;
    unsigned m_mode = 0;
    int64_t m_readSize = 0;
    int64_t m_sizeAtFailure = 0;
    int m_exceptionsAtOpen = 0;
    bool m_keepBackup = true;
    StreamError m_error = StreamError::None;
    int m_version = 0;
    std::vector<int> m_outerVersions;
    LineReader m_lines;
};

} // namespace zelto
