/*
 * Writes the fields and nested blocks of scene records to a stream, in the layout that
 * `RecordReader` takes apart. A value that does not fit only sets the stream's error and writing
 * goes on, so the stream's state has to be looked at in the end. Objects save their own fields
 * through this writer.
 */
#include "model/file/RecordWriter.h"

#include "foundation/files/Paths.h"
#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "model/Object.h"
#include "model/file/SceneFormat.h"

#include <limits>

namespace zelto {

namespace {

bool FitsIntoString(const std::string& text)
{
    // What counts is the size as stored: a text of 300 bytes in memory fits when its stored form
    // has 200.
    return text.size() <= mdl::kMaxStringBytes || ToStoredText(text).size() <= mdl::kMaxStringBytes;
}

} // namespace

std::string ToStoredPath(const std::string& path)
{
    // A bare file name can still be too long; `WriteField` then sets the error.
    return FitsIntoString(path) ? path : FileNameOf(path);
}

RecordWriter::RecordWriter(Stream& stream, std::unordered_set<const BaseObject*> roots)
    : m_stream(stream), m_roots(std::move(roots))
{
}

void RecordWriter::WriteField(bool flag)
{
    m_stream.WriteByte(flag);
}

void RecordWriter::WriteField(int32_t number)
{
    m_stream.WriteLong(number);
}

void RecordWriter::WriteField(uint32_t number)
{
    m_stream.WriteLong(number);
}

void RecordWriter::WriteField(double number)
{
    m_stream.WriteDouble(number);
}

void RecordWriter::WriteField(const Vector3& vector)
{
    m_stream.WriteVector(vector);
}

void RecordWriter::WriteField(const std::string& text)
{
    if (!FitsIntoString(text))
        Fail();
    m_stream.WriteCString(text);
}

void RecordWriter::WriteByte(int value)
{
    m_stream.WriteByte(value);
}

void RecordWriter::WriteWord(int value)
{
    m_stream.WriteWord(value);
}

void RecordWriter::WriteInt16(int value)
{
    if (!std::in_range<int16_t>(value))
        Fail();
    m_stream.WriteInt16(value);
}

void RecordWriter::WriteCount(size_t count)
{
    if (count > mdl::kMaxWord)
        Fail();
    m_stream.WriteWord(static_cast<int>(count));
}

void RecordWriter::WriteLongText(const std::string& text)
{
    const std::string stored = ToStoredText(text);
    WriteBlock([&] { m_stream.Write(stored.data(), std::ssize(stored)); });
}

void RecordWriter::WriteFileName(const std::string& path)
{
    WriteField(ToStoredPath(path));
}

void RecordWriter::WriteMesh(const MeshData& mesh)
{
    mesh.Save(m_stream);
}

void RecordWriter::WriteBytes(std::string_view bytes)
{
    m_stream.Write(bytes.data(), std::ssize(bytes));
}

void RecordWriter::Fail()
{
    m_stream.SetError(StreamError::InvalidData);
}

void RecordWriter::WriteBlock(const std::function<void()>& body)
{
    // The length is known only after the body, so a 0 holds its place. With that 0 at 100 and a
    // body from 104 to 154, 50 is written at 100, leaving out the length's own 4 bytes. The return
    // to 154 keeps the next field from overwriting the body.
    const int64_t lengthAt = m_stream.GetPos();
    m_stream.WriteLong(0);
    const int64_t start = m_stream.GetPos();
    body();
    const int64_t end = m_stream.GetPos();
    if (!std::in_range<int32_t>(end - start))
        Fail();
    if (m_stream.HasError())
        return;
    m_stream.SetPos(lengthAt);
    m_stream.WriteLong(end - start);
    m_stream.SetPos(end);
}

void RecordWriter::WriteEntry(const Object& object)
{
    // Only groups count, against the same limit as in the reader, so that nesting which can be
    // written can also be read.
    const int nesting = object.AsGroup() ? 1 : 0;
    m_nesting += nesting;
    if (m_nesting > mdl::kMaxNesting) {
        Fail();
    } else {
        WriteBlock([&] {
            WriteByte(static_cast<int>(object.GetType()));
            object.Save(*this);
        });
    }
    m_nesting -= nesting;
}

int32_t RecordWriter::IdOf(const Object* object) const
{
    // The walk starts at the object itself, so a root keeps its id just as what lies inside it
    // does.
    for (const BaseObject* above = object; above; above = above->GetParent()) {
        if (m_roots.contains(above))
            return object->GetId();
    }
    return 0;
}

} // namespace zelto
