/*
 * Reads nested records with a length in front from a memory stream and builds objects from them.
 * `m_end` bounds the reads: entering a block moves it inward, leaving restores it. An entry's type
 * makes an empty object, which then loads its own fields through this same reader. An error
 * silences the rest of its block; at the block's end it is noted and cleared, unless the data were
 * cut short, so that the next block can be read. Ids and links are passed on to the linker.
 */
#include "model/file/RecordReader.h"

#include "foundation/PluginId.h"
#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "model/CZeltoDoc.h"
#include "model/file/SceneFormat.h"
#include "model/file/SceneLinker.h"
#include "model/objects/groups/Group.h"

#include <utility>

namespace zelto {

namespace {

std::string TextOf(std::string_view bytes)
{
    return FromStoredText(bytes.substr(0, bytes.find('\0')));
}

} // namespace

RecordReader::RecordReader(Stream& stream, CZeltoDoc& document, SceneLinker& linker)
    : m_stream(stream), m_document(document), m_linker(linker), m_end(stream.GetLength())
{
}

int RecordReader::GetVersion() const
{
    return m_stream.GetVersion();
}

bool RecordReader::HasError() const
{
    return m_stream.HasError();
}

StreamError RecordReader::GetFirstError() const
{
    // Closed blocks leave their error in `m_firstError`, so it is older than what the stream holds
    // now.
    return m_firstError == StreamError::None ? m_stream.GetError() : m_firstError;
}

void RecordReader::Fail()
{
    m_stream.SetError(StreamError::IncorrectLength);
}

int64_t RecordReader::BytesLeft() const
{
    return m_end - m_stream.GetPos();
}

// Going beyond the data is `EndOfData`, beyond a block `IncorrectLength`. Even 0 bytes fail when
// the position already lies behind `m_end`.
bool RecordReader::Require(int64_t bytes)
{
    if (bytes < 0)
        Fail();
    else if (bytes > BytesLeft())
        m_stream.SetError(m_endsEarly ? StreamError::EndOfData : StreamError::IncorrectLength);
    return !HasError();
}

int RecordReader::ReadByte()
{
    int value = 0;
    return Require(1) && m_stream.ReadByte(value) ? value : 0;
}

int RecordReader::ReadWord()
{
    int value = 0;
    return Require(2) && m_stream.ReadWord(value) ? value : 0;
}

int RecordReader::ReadInt16()
{
    return static_cast<int16_t>(ReadWord());
}

int32_t RecordReader::ReadLong()
{
    int32_t value = 0;
    ReadField(value);
    return value;
}

int RecordReader::CheckCount(int count, int bytesEach)
{
    // Multiplied in 64 bits: 100000 records of 50000 bytes make 5000000000, which would overflow
    // an `int`.
    return Require(int64_t{count} * bytesEach) ? count : 0;
}

void RecordReader::ReadField(bool& flag)
{
    if (Require(1))
        flag = ReadByte() != 0;
}

void RecordReader::ReadField(int32_t& number)
{
    if (Require(sizeof number))
        m_stream.ReadLong(number);
}

void RecordReader::ReadField(uint32_t& number)
{
    if (Require(sizeof number))
        m_stream.ReadLong(number);
}

void RecordReader::ReadField(double& number)
{
    double stored = 0.0;
    // A stored infinity or NaN is no error: its bytes are consumed, and the next field is read as
    // usual.
    if (Require(sizeof stored) && m_stream.ReadDouble(stored) && std::isfinite(stored))
        number = stored;
}

void RecordReader::ReadField(Vector3& vector)
{
    Read(vector.x, vector.y, vector.z);
}

void RecordReader::ReadField(std::string& text)
{
    // The length byte can say 255. All 255 bytes are then consumed, so the next field starts in
    // the right place, but only 254 are used.
    const std::string_view bytes = ReadBytes(ReadByte());
    if (!HasError())
        text = TextOf(bytes.substr(0, mdl::kMaxStringBytes));
}

void RecordReader::ReadLongText(std::string& text)
{
    const std::string_view bytes = ReadBytes(ReadLong());
    if (!HasError())
        text = TextOf(bytes);
}

MeshData RecordReader::ReadMesh()
{
    MeshData mesh;
    // The mesh reads from the stream itself, without regard to `m_end`, so the bound is tested
    // afterwards. With the block's end at 100 and the position at 108, -8 bytes are left, and
    // `Require(0)` fails.
    if (mesh.Load(m_stream) && Require(0))
        return mesh;
    return {};
}

std::string_view RecordReader::ReadBytes(int64_t count)
{
    if (!Require(count))
        return {};
    const int64_t start = m_stream.GetPos();
    m_stream.SetPos(start + count);
    return m_stream.GetBuffer().substr(start, count);
}

bool RecordReader::ReadBlock(const std::function<void()>& body)
{
    // The last block of a file that was cut is read as far as it goes, to save what is whole in it.
    const int64_t length = ReadLong();
    // With 1000 bytes of data, a length of 300 whose body starts at 900 is cut, and the body may
    // read up to 1000. Inside a whole block `m_endsEarly` is false, and such a length is an error.
    const bool isCut = m_endsEarly && length > BytesLeft();
    if (!Require(isCut ? 0 : length))
        return false;

    const int64_t end = m_stream.GetPos() + length;
    const int64_t outerEnd = std::exchange(m_end, isCut ? m_end : end);
    const bool outerEndsEarly = std::exchange(m_endsEarly, isCut);
    body();
    if (isCut)
        ReadBytes(end - m_stream.GetPos()); // fails
    const bool isWhole = !HasError();
    // A whole block has a known end, so its error is put aside and reading goes on from there. A
    // cut one keeps its error, since nothing follows it.
    if (!isCut) {
        m_firstError = GetFirstError();
        m_stream.SetError(StreamError::None);
        m_stream.SetPos(end);
    }
    m_end = outerEnd;
    m_endsEarly = outerEndsEarly;
    return isWhole;
}

void RecordReader::ReadNested(const std::function<void()>& body)
{
    if (++m_partNesting > mdl::kMaxNesting)
        Fail();
    if (!HasError())
        body();
    --m_partNesting;
}

void RecordReader::ReadEntries(int count, const std::function<void(std::unique_ptr<Object>)>& take)
{
    if (count < 0)
        Fail();
    for (; count > 0 && !HasError(); --count) {
        std::unique_ptr<Object> object;
        const bool isWhole = ReadBlock([&] { object = LoadObjectType(); });
        if (object && (isWhole || (object->AsGroup() && object->AsGroup()->GetChildCount() > 0)))
            take(std::move(object));
    }
}

std::unique_ptr<Object> RecordReader::MakeStoredKind()
{
    const auto type = static_cast<ObjectType>(ReadByte());
    if (type != ObjectType::PluginObject)
        return m_document.MakeObject(type);
    PluginId kind;
    for (uint8_t& byte : kind.bytes)
        byte = ReadByte();
    return HasError() ? nullptr : m_document.MakePluginObject(kind, true);
}

std::unique_ptr<Object> RecordReader::LoadObjectType()
{
    std::unique_ptr<Object> object = MakeStoredKind();
    if (!object) {
        // Null after a read error means damage, not an unknown kind, so it is not counted.
        m_skipped += !HasError();
        return nullptr;
    }
    const int nesting = object->AsGroup() ? 1 : 0;
    m_groupNesting += nesting;
    // A group that lies too deep stays unloaded. The failure marks its block, and `ReadEntries`
    // drops it unless it has children.
    if (m_groupNesting > mdl::kMaxNesting)
        Fail();
    else
        object->Load(*this);
    m_groupNesting -= nesting;
    return object;
}

void RecordReader::NoteStoredId(Object& object, int32_t id)
{
    m_linker.AddObject(object, id);
}

void RecordReader::NoteLink(Object& holder, int32_t id, std::function<void(Object*)> link)
{
    m_linker.AddLink(holder, id, std::move(link));
}

} // namespace zelto
