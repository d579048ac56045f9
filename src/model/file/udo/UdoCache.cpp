/*
 * Finds and reads single definitions of a description file without searching the whole file each
 * time. TurnTo scans a file once and notes its include files and where each definition starts;
 * Read then jumps straight to the place. The index covers one file at a time, whereas definitions
 * are remembered by file stamp and name, but only for as long as a caller holds them.
 */
#include "model/file/udo/UdoCache.h"

#include "foundation/Progress.h"
#include "foundation/log/TraceScope.h"
#include "foundation/text/Text.h"
#include "model/file/SceneFormat.h"
#include "model/file/udo/UdoReader.h"

namespace zelto {

namespace {

constexpr int kBytesPerStep = 4096;

UdoDefinition Failure(UdoError error)
{
    UdoDefinition nothing;
    nothing.status = nothing.importStatus = {error};
    return nothing;
}

} // namespace

UdoCache& UdoCache::OfProgram()
{
    static UdoCache cache;
    return cache;
}

bool UdoCache::TurnTo(const FileStamp& file, Progress& progress)
{
    if (file == m_index.file)
        return true;
    UdoLines lines(file.path);
    if (!lines.IsOpen())
        return false;

    const TraceScope trace(1, "Building UDO Cache");
    // One step stands for 4096 bytes: 10000 bytes give 10000 / 4096 + 1 = 3 steps, and offset 9000
    // sets step 2.
    ProgressScope building(progress, static_cast<int>(file.size / kBytesPerStep + 1), "Building UDO Cache");
    // Built apart from m_index, which stays whole if the scan is broken off by an exception.
    Index index;
    index.file = file;
    while (lines.NextInSection()) {
        if (std::string name = lines.TakeKeyword("INCLUDEFILE") ? lines.TakeWord() : ""; !name.empty())
            index.includeFiles.push_back(std::move(name));
    }
    for (std::string previous; const auto section = lines.FindSection(); lines.Next()) {
        // A section named like the one before continues it, whatever the case of its letters,
        // unless its kind starts with VERTICES. After "Box", a "BOX" of another kind gets no
        // entry; with VERTICES it gets its own, as the map tells the two apart.
        const bool goesOn = EqualNoCase(section->name, previous) && !section->kind.starts_with("VERTICES");
        const bool canBeStored = !section->name.empty() && section->name.size() <= mdl::kMaxStringBytes &&
                                 section->name.find('\0') == std::string::npos;
        // Of equal names the first place stays, and the name is listed just once.
        if (!goesOn && canBeStored && index.places.emplace(section->name, lines.GetPlace()).second)
            index.names.push_back(section->name);
        previous = section->name;
        building.Set(static_cast<int>(lines.GetPlace().offset / kBytesPerStep));
    }
    m_index = std::move(index);
    std::erase_if(m_definitions, [](const auto& entry) { return entry.second.expired(); });
    return true;
}

std::optional<std::vector<std::string>> UdoCache::ListDefinitions(const std::string& path, Progress& progress)
{
    const std::optional<FileStamp> file = FileStamp::Of(path);
    return file && TurnTo(*file, progress) ? std::optional(m_index.names) : std::nullopt;
}

std::shared_ptr<const UdoDefinition> UdoCache::Read(const std::string& path, const std::string& name,
                                                    Progress& progress)
{
    const std::optional<FileStamp> file = FileStamp::Of(path);
    if (!file)
        return std::make_shared<UdoDefinition>(Failure(UdoError::FileNotFound));
    std::shared_ptr<const UdoDefinition> definition = m_definitions[{*file, name}].lock();
    // A definition whose file was not found is tried again even while somebody holds it; other
    // failures are kept like results.
    if (!definition || definition->status.error == UdoError::FileNotFound) {
        definition = std::make_shared<UdoDefinition>(ReadFromFile(*file, name, progress));
        // The entry is looked up anew, since ReadFromFile may get to TurnTo, which erases expired
        // entries, including the empty one made above.
        m_definitions[{*file, name}] = definition;
    }
    return definition;
}

UdoDefinition UdoCache::ReadFromFile(const FileStamp& file, const std::string& name, Progress& progress)
{
    UdoLines lines(file.path);
    if (!lines.IsOpen() || !TurnTo(file, progress))
        return Failure(UdoError::FileNotFound);

    const TraceScope trace(1, "Reading [{}]", name);
    UdoDefinition definition = Failure(UdoError::SectionNotFound);
    if (const auto place = m_index.places.find(name); place != m_index.places.end()) {
        lines.MoveTo(place->second);
        definition = ReadUdoDefinition(lines, progress);
    }
    // Set even if the section was not found, so the caller can go on to search the included files.
    definition.includeFiles = m_index.includeFiles;
    return definition;
}

} // namespace zelto
