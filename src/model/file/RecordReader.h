#pragma once

#include "foundation/Maths.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace zelto {

class CZeltoDoc;
class Object;
class SceneLinker;
class Stream;
enum class StreamError;
struct MeshData;

/// Reads the fields of a scene file from a memory stream, and trusts nothing.
///
/// No read goes beyond the block it is in. After an error every read in that block does nothing, so a record is read
/// from start to end without tests in between. What follows the block is read again.
class RecordReader {
public:
    RecordReader(Stream& stream, CZeltoDoc& document, SceneLinker& linker);

    int GetVersion() const;
    bool HasError() const;
    /// The first error of all, also when reading went on behind it.
    StreamError GetFirstError() const;
    /// The record holds what cannot be.
    void Fail();

    /// The counterpart of `RecordWriter::Write`. A field that is missing, or not a finite number, keeps its value.
    template <class... Fields>
    void Read(Fields&... fields)
    {
        (ReadField(fields), ...);
    }

    /// One byte, the first flag in its lowest bit.
    template <class... Flags>
    void ReadBits(Flags&... flags)
    {
        int byte = ReadByte();
        ((flags = byte & 1, byte >>= 1), ...);
    }

    // 0 after an error.
    int ReadByte();
    int ReadWord();
    int ReadInt16();
    int32_t ReadLong();
    /// The count, when so many records of at least that size can follow; else it fails and gives 0.
    int CheckCount(int count, int bytesEach);

    void ReadLongText(std::string& text);
    /// Empty after an error.
    MeshData ReadMesh();
    /// The next bytes, as part of the stream's buffer.
    std::string_view ReadBytes(int64_t count);
    /// All that is left of the block.
    std::string_view ReadRest() { return ReadBytes(BytesLeft()); }

    /// Reads a length, lets `body` read from that many bytes, and passes over what it leaves. False after an error
    /// there.
    bool ReadBlock(const std::function<void()>& body);
    /// Runs `body` unless records already lie too deep within one another.
    void ReadNested(const std::function<void()>& body);
    /// Hands over the objects of so many entries. After an error a group comes with the children that are whole.
    void ReadEntries(int count, const std::function<void(std::unique_ptr<Object>)>& take);
    /// Entries of kinds that the document cannot make.
    int GetSkippedCount() const { return m_skipped; }

    /// The id that the object has in the file.
    void NoteStoredId(Object& object, int32_t id);
    /// Once all is read, and if `holder` still exists, `link` gets the object with that id, or null.
    void NoteLink(Object& holder, int32_t id, std::function<void(Object*)> link);

private:
    int64_t BytesLeft() const;
    bool Require(int64_t bytes);
    std::unique_ptr<Object> MakeStoredKind();
    std::unique_ptr<Object> LoadObjectType();

    void ReadField(bool& flag);
    void ReadField(int32_t& number);
    void ReadField(uint32_t& number);
    void ReadField(double& number);
    void ReadField(Vector3& vector);
    void ReadField(std::string& text);

    Stream& m_stream;
    CZeltoDoc& m_document;
    SceneLinker& m_linker;
    int64_t m_end;           // of the innermost block, or of the data when that comes first
    bool m_endsEarly = true; // the data end at m_end, not a block
    StreamError m_firstError{};
    int m_groupNesting = 0;
    int m_partNesting = 0;
    int m_skipped = 0;
};

} // namespace zelto
