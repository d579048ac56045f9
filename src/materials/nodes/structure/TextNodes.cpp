/*
 * Stores and exports the nodes whose content is a single text. The base class keeps it in files as
 * a length word followed by the bytes, while tdThumbnail uses a C string instead. Remarks and
 * direct code share WriteLines and differ only in the prefix.
 */
#include "materials/nodes/structure/TextNodes.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "materials/MaterialUtilities.h"
#include "materials/nodes/PluginParamRecord.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

bool TextNode::IsEqual(const CTexData& other) const
{
    return CTexData::IsEqual(other) && text == static_cast<const TextNode&>(other).text;
}

void TextNode::Read(Stream& stream)
{
    CTexData::Read(stream);
    int count = 0;
    stream.ReadWord(count);
    std::string bytes(count, '\0');
    // A length of 0 skips the read and still replaces the text; a failed read leaves the former
    // text in place.
    if (count == 0 || stream.Read(bytes.data(), count))
        text = FromStoredText(bytes);
}

void TextNode::Write(Stream& stream) const
{
    CTexData::Write(stream);
    // The limit matches the length word below: 65535 is the most that 16 bits can state.
    const std::string bytes = ToStoredText(text, kMaxStoredBytes);
    stream.WriteWord(int(bytes.size()));
    if (!bytes.empty())
        stream.Write(bytes.data(), std::ssize(bytes));
}

void TextNode::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    record.text = text;
}

void TextNode::SetParams(PluginParamRecord& record)
{
    text = record.text;
}

void TextNode::WriteLines(CTextStream& out, const std::string& prefix) const
{
    const std::vector<std::string> lines = SplitText(NormalizeLineEnds(text), "\r\n");
    if (!lines.empty())
        out.WriteLine();
    // Every line needs the prefix, or the second line of a remark would be read as code.
    for (const std::string& line : lines)
        out.WriteLine(prefix + line);
}

void tdComment::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    WriteLines(out, Indent(indent) + "//  ");
}

void tdDirectCode::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    WriteLines(out, Indent(indent));
}

bool tdDirectCode::WritesCode() const
{
    // Text of nothing but blanks doesn't count as code.
    return !Trim(text).empty();
}

void tdThumbnail::Read(Stream& stream)
{
    CTexData::Read(stream);
    stream.ReadCString(text);
}

void tdThumbnail::Write(Stream& stream) const
{
    CTexData::Write(stream);
    stream.WriteCString(text);
}

} // namespace zelto
