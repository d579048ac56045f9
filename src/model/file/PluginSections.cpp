/*
 * Converts two sections of a scene file between raw bytes and lists: the interfaces the file needs
 * with the plugin behind each, and data blocks kept under an interface's id. Reading and writing
 * mirror each other field by field, so the layout of one can change only together with the other.
 * Each section has a memory stream of its own, so damage in one does not keep the other from being
 * read. The lists then show which plugins are not loaded.
 */
#include "model/file/PluginSections.h"

#include "foundation/files/Stream.h"
#include "model/file/SceneFile.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kPluginRecord = 0xcc;
constexpr int kEndOfLibraries = 0xdd;
constexpr int kEndOfRequirements = 0xee;
constexpr int kDataBlock = 1;
constexpr int kEndOfData = 0;
constexpr uint32_t kEndOfDataBlock = 0xffefdfcf;

// The order is that of the strings in the file, for reading and writing alike. Moving an entry
// would put the texts of existing files into the wrong fields.
constexpr std::string PluginTexts::*kStoredTexts[] = {&PluginTexts::name,      &PluginTexts::fileName,
                                                      &PluginTexts::copyright, &PluginTexts::contact,
                                                      &PluginTexts::site,      &PluginTexts::description};

/// A section that the file lacks is whole.
bool ReadExtraSection(const SceneExtras::Bytes& bytes, const std::function<void(Stream&)>& read)
{
    if (bytes.empty())
        return true;
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory,
                      {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    read(stream);
    return stream.IsOK();
}

SceneExtras::Bytes MakeExtraSection(const std::function<void(Stream&)>& write)
{
    Stream stream;
    stream.OpenDefault(StreamMode::WriteBinary);
    write(stream);
    return {stream.GetBuffer().begin(), stream.GetBuffer().end()};
}

// Two lists follow each other: libraries with their texts, then interface ids with a 16-bit index
// into the first. Any mark but the end mark starts a record.
void ReadPluginRequirements(Stream& stream, std::vector<PluginUse>& uses)
{
    std::vector<PluginTexts> libraries;
    int mark = 0;
    while (stream.ReadByte(mark) && mark != kEndOfLibraries) {
        PluginTexts& library = libraries.emplace_back();
        for (const auto text : kStoredTexts)
            stream.ReadCString(library.*text);
    }
    while (stream.ReadByte(mark) && mark != kEndOfRequirements) {
        PluginId id;
        int index = -1;
        stream.Read(id.bytes.data(), std::ssize(id.bytes));
        // An index without a library drops only this entry: with two libraries, 0 and 1 are valid,
        // and 2 is passed over without an error.
        if (stream.ReadInt16(index) && index >= 0 && index < std::ssize(libraries))
            uses.push_back({id, libraries[index]});
    }
}

// Equal texts are stored once. Uses of plugins A, B and A give two library records and the indexes
// 0, 1 and 0.
void WritePluginRequirements(Stream& stream, const std::vector<PluginUse>& uses)
{
    std::vector<PluginTexts> libraries;
    for (const PluginUse& use : uses) {
        if (std::ranges::count(libraries, use.plugin))
            continue;
        libraries.push_back(use.plugin);
        stream.WriteByte(kPluginRecord);
        for (const auto text : kStoredTexts)
            stream.WriteCString(use.plugin.*text);
    }
    stream.WriteByte(kEndOfLibraries);
    for (const auto& [id, plugin] : uses) {
        stream.WriteByte(kPluginRecord);
        stream.Write(id.bytes.data(), std::ssize(id.bytes));
        stream.WriteInt16(static_cast<int>(std::ranges::find(libraries, plugin) - libraries.begin()));
    }
    stream.WriteByte(kEndOfRequirements);
}

void ReadPluginData(Stream& stream, std::vector<PluginDataBlock>& blocks)
{
    for (int mark = 0; stream.ReadByte(mark) && mark == kDataBlock;) {
        PluginDataBlock block;
        int32_t length = 0;
        stream.Read(block.id.bytes.data(), std::ssize(block.id.bytes));
        // The length comes from the file, so it is tested before it sizes the buffer.
        if (!stream.ReadLong(length) || !stream.CheckCount(length, 1))
            return;
        block.bytes.resize(length);
        stream.Read(block.bytes.data(), length);
        // A block enters the list only with its end mark behind it; otherwise the section counts
        // as damaged.
        if (uint32_t end = 0; stream.ReadLong(end) && end == kEndOfDataBlock)
            blocks.push_back(std::move(block));
        else
            stream.SetError(StreamError::IncorrectLength);
    }
}

void WritePluginData(Stream& stream, const std::vector<PluginDataBlock>& blocks)
{
    for (const auto& [id, bytes] : blocks) {
        stream.WriteByte(kDataBlock);
        stream.Write(id.bytes.data(), std::ssize(id.bytes));
        stream.WriteLong(std::ssize(bytes));
        stream.Write(bytes.data(), std::ssize(bytes));
        stream.WriteLong(kEndOfDataBlock);
    }
    stream.WriteByte(kEndOfData);
}

} // namespace

bool PluginSections::Read(const SceneExtras& extras)
{
    const bool usesWhole =
        ReadExtraSection(extras.pluginRequirements, [&](Stream& stream) { ReadPluginRequirements(stream, uses); });
    // `usesWhole` stands last on purpose: in front, damage in the first section would leave
    // `blocks` unread.
    return ReadExtraSection(extras.pluginData, [&](Stream& stream) { ReadPluginData(stream, blocks); }) && usesWhole;
}

void PluginSections::Write(SceneExtras& extras) const
{
    extras.pluginRequirements = MakeExtraSection([&](Stream& stream) { WritePluginRequirements(stream, uses); });
    extras.pluginData = MakeExtraSection([&](Stream& stream) { WritePluginData(stream, blocks); });
}

std::vector<PluginTexts> PluginSections::FindMissing(const std::function<bool(const PluginId&)>& isLoaded) const
{
    std::vector<PluginTexts> missing;
    for (const auto& [id, plugin] : uses) {
        if (!isLoaded(id) && !std::ranges::count(missing, plugin))
            missing.push_back(plugin);
    }
    // Blocks matter only when no named plugin is missing. They carry no texts, so however many
    // lack a loaded interface, the result is one entry with "-" in each text.
    if (missing.empty() && !std::ranges::all_of(blocks, isLoaded, &PluginDataBlock::id))
        missing.emplace_back();
    return missing;
}

} // namespace zelto
