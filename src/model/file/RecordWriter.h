#pragma once

#include "foundation/Maths.h"

#include <cstdint>
#include <functional>
#include <string>
#include <unordered_set>

namespace zelto {

class BaseObject;
class Object;
class Stream;
struct MeshData;

/// As a string of the scene file holds it: without its folder when it is too long with it.
std::string ToStoredPath(const std::string& path);

/// Writes the fields of a scene file to a memory stream. What a field cannot hold sets the stream's error.
class RecordWriter {
public:
    /// Links to objects that lie in none of the `roots` are written as no link.
    RecordWriter(Stream& stream, std::unordered_set<const BaseObject*> roots);

    /// Each field by its type: a flag as a byte, whole numbers in 32 bits, a text of at most 254 bytes.
    template <class... Fields>
    void Write(const Fields&... fields)
    {
        (WriteField(fields), ...);
    }

    /// One byte, the first flag in its lowest bit.
    template <class... Flags>
    void WriteBits(Flags... flags)
    {
        int byte = 0, shift = 0;
        ((byte |= int{flags} << shift++), ...);
        WriteByte(byte);
    }

    void WriteByte(int value);
    void WriteWord(int value);
    void WriteInt16(int value);
    /// In a word.
    void WriteCount(size_t count);
    void WriteLongText(const std::string& text);
    /// As `ToStoredPath` gives it.
    void WriteFileName(const std::string& path);
    void WriteMesh(const MeshData& mesh);
    /// As they are, without a length.
    void WriteBytes(std::string_view bytes);
    /// The record cannot be written.
    void Fail();

    /// The length of what `body` writes, then that.
    void WriteBlock(const std::function<void()>& body);
    /// A block with the object's type and record.
    void WriteEntry(const Object& object);
    /// The id by which a link to the object is stored; 0 for none.
    int32_t IdOf(const Object* object) const;

private:
    void WriteField(bool flag);
    void WriteField(int32_t number);
    void WriteField(uint32_t number);
    void WriteField(double number);
    void WriteField(const Vector3& vector);
    void WriteField(const std::string& text);

    Stream& m_stream;
    std::unordered_set<const BaseObject*> m_roots;
    int m_nesting = 0;
};

} // namespace zelto
