#include "model/file/PluginSections.h"

#include "foundation/PluginId.h"
#include "foundation/files/Stream.h"
#include "model/file/SceneFile.h"

#include <optional>
#include <utility>

namespace zelto {

namespace {

constexpr uint8_t kRecord = 0xcc;
constexpr uint8_t kEndOfLibraries = 0xdd;
constexpr uint8_t kEndOfRequirements = 0xee;
constexpr uint8_t kDataBlock = 1;
constexpr uint8_t kEndOfData = 0;

bool RecordFollows(Stream& stream)
{
    int mark = 0;
    return stream.ReadByte(mark) && mark == kRecord;
}

} // namespace

std::vector<NeededPlugin> FindNeededPlugins(const SceneExtras& extras)
{
    const SceneExtras::Bytes& bytes = extras.pluginRequirements;
    Stream stream;
    stream.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory,
                      {reinterpret_cast<const char*>(bytes.data()), bytes.size()});

    std::vector<std::optional<NeededPlugin>> libraries;
    while (RecordFollows(stream)) {
        NeededPlugin it;
        for (std::string* text : {&it.name, &it.fileName, &it.copyright, &it.contact, &it.site, &it.description})
            stream.ReadCString(*text);
        libraries.emplace_back(std::move(it));
    }

    std::vector<NeededPlugin> needed;
    while (RecordFollows(stream)) {
        PluginId id;
        int index = -1;
        stream.Read(id.bytes.data(), std::ssize(id.bytes));
        stream.ReadInt16(index);
        if (index >= 0 && index < std::ssize(libraries) && libraries[index])
            needed.push_back(*std::exchange(libraries[index], std::nullopt));
    }
    if (needed.empty() && !extras.pluginData.empty() && extras.pluginData.front() == kDataBlock)
        needed.emplace_back();
    return needed;
}

void AddPluginSections(SceneExtras& extras)
{
    extras.pluginRequirements = {kEndOfLibraries, kEndOfRequirements};
    extras.pluginData = {kEndOfData};
}

} // namespace zelto
