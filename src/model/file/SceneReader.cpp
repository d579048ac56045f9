/*
 * Loads a scene or object file into a document. LoadScene checks the header, takes the rest of the
 * file into memory and lets SceneReader go through the tagged sections in the order of the file.
 * Objects enter the document as they are read, while their ids and links wait in the linker until
 * the last section is done. Errors gather in the memory stream and are handed to the caller's
 * stream at the end.
 */
#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/Stream.h"
#include "model/file/RecordReader.h"
#include "model/file/SceneFile.h"
#include "model/file/SceneFormat.h"
#include "model/file/SceneLinker.h"
#include "model/objects/Camera.h"

#include <algorithm>
#include <fmt/format.h>
#include <optional>

namespace zelto {

/// Reads the sections that follow the header.
class SceneReader {
public:
    SceneReader(Stream& sections, std::string fileName, CZeltoDoc& document, LoadReport& report)
        : m_stream(sections), m_fileName(std::move(fileName)), m_document(document), m_report(report),
          m_in(sections, document, m_linker)
    {
    }

    void Read()
    {
        try {
            // The tag is tested only after its block was read, so the end section is consumed too
            // before the loop stops.
            for (std::string_view tag; tag != mdl::kEnd && !m_in.HasError();) {
                tag = m_in.ReadBytes(mdl::kTagBytes);
                m_in.ReadBlock([&] { ReadSection(tag); });
            }
        } catch (const std::bad_alloc&) {
            // Ends the reading of sections but not the load: the steps below still run for what
            // was read so far.
            m_stream.SetError(StreamError::OutOfMemory);
        }
        m_stream.SetError(m_in.GetFirstError());
        m_report.skippedObjects = m_in.GetSkippedCount();
        // Needed after an error as well, so that objects already in the document get their ids,
        // links and names.
        if (!m_linker.Finish(m_document, m_nextId, m_activeId, m_report))
            m_stream.SetError(StreamError::InvalidData);
        // Comes last, since the steps above change the document.
        m_document.SetModified(false);
    }

private:
    void ReadSection(std::string_view tag)
    {
        SceneExtras& extras = m_report.extras;
        // The counts differ in width: a word for cameras, 32 bits for objects, as SceneWriter
        // writes them. A tag that matches no branch, or plugin bytes in a file older than their
        // version, leave the report and document as they are.
        if (tag == mdl::kInfo)
            ReadInfo();
        else if (tag == mdl::kSettings)
            ReadSettings();
        else if (tag == mdl::kCameras)
            ReadObjects(m_in.ReadWord());
        else if (tag == mdl::kObjects)
            ReadObjects(m_in.ReadLong());
        else if (tag == mdl::kMaterials)
            ReadMaterials();
        else if (tag == mdl::kLayers)
            ReadLayers();
        else if (tag == mdl::kPreview)
            ReadExtra(extras.preview);
        else if (tag == mdl::kPluginRequirements && extras.version >= mdl::kPluginRequirementsVersion)
            ReadExtra(extras.pluginRequirements);
        else if (tag == mdl::kPluginData && extras.version >= mdl::kPluginDataVersion)
            ReadExtra(extras.pluginData);
        else if (tag == mdl::kView)
            ReadExtra(extras.view);
    }

    void ReadInfo()
    {
        // Used for the progress display only. SceneWriter caps this number at mdl::kMaxWord, so
        // ReadObjects goes by the count in its own section. `primitives` and `lights` are read
        // just to get past them.
        const int objects = m_in.ReadWord();
        int32_t primitives = 0, lights = 0;
        m_in.Read(primitives, lights, m_nextId, m_activeId);
        const int level = m_in.ReadWord();
        RenderRegion region;
        m_in.Read(region.left, region.right, region.bottom, region.top);
        // After a failed read the document keeps its region and level.
        if (m_in.HasError())
            return;

        // Edges are clamped before they are compared. A left edge of -5 becomes 0; if the right
        // one is -2, both become 0, the region is empty, and the default region is used instead.
        for (int* edge : {&region.left, &region.right, &region.bottom, &region.top})
            *edge = std::clamp(*edge, 0, RenderRegion::kFull);
        m_document.SetRenderRegion(region.left < region.right && region.bottom < region.top ? region : RenderRegion());
        m_document.SetVisibilityLevel(level);
        // Shown for named files only and set up once, even if a second info section follows. Ten
        // objects make a range of 11, so their steps alone do not fill it.
        if (!m_fileName.empty() && !m_progress) {
            m_progress.emplace(m_document.GetContext().user.GetProgress(), objects + 1,
                               fmt::format("Reading {} ...", FileNameOf(m_fileName)), "Loading Scene");
        }
    }

    void ReadSettings()
    {
        SceneSettings settings;
        settings.Load(m_in);
        m_document.SetSettings(std::move(settings));
    }

    void ReadObjects(int count)
    {
        m_in.ReadEntries(count, [this](std::unique_ptr<Object> object) {
            // The pointer and the flag are taken before AddTail, because `object` is empty after
            // the move.
            auto* camera = dynamic_cast<Camera*>(object.get());
            const bool isActive = camera && camera->IsActive();
            m_document.AddTail(std::move(object));
            // SetActive needs the camera to be in the list already. If several cameras are marked
            // active, the first one read wins, since std::exchange gives false only once.
            if (isActive && !std::exchange(m_hasActiveCamera, true))
                m_document.GetCameraList().SetActive(camera);
            // Cameras do not step, as the count in the info section leaves them out.
            if (!camera && m_progress)
                m_progress->Step();
        });
    }

    void ReadMaterials()
    {
        if (!m_document.GetMaterials())
            return;
        // The materials get a stream of their own over the rest of this section, so their reader
        // cannot run into the next one. The version must be passed on by hand.
        Stream section;
        section.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, m_in.ReadRest());
        section.SetVersion(m_in.GetVersion());
        // A failure that left no error in the section's stream is reported as a wrong length.
        if (!m_document.GetMaterials()->ReadMaterials(section))
            m_stream.SetError(section.HasError() ? section.GetError() : StreamError::IncorrectLength);
    }

    void ReadLayers()
    {
        for (int left = m_in.ReadWord(); left > 0 && !m_in.HasError(); --left) {
            int32_t id = Layer::kNoId;
            std::string name;
            uint32_t color = 0, flags = 0;
            m_in.Read(id, name, color, flags);
            std::vector<Layer>& layers = m_document.m_layers;
            // An entry is read in full before it is judged, so a rejected one does not shift those
            // after it. Negative ids, ids already present and layers beyond the limit are dropped;
            // of two equal ids the first stays.
            if (!m_in.HasError() && id >= 0 && !m_document.GetLayer(id) && std::ssize(layers) < CZeltoDoc::kMaxLayers)
                layers.emplace_back(id, std::move(name), color, flags);
        }
    }

    void ReadExtra(SceneExtras::Bytes& extra)
    {
        // Kept as raw bytes, which SceneWriter writes back unchanged.
        const std::string_view bytes = m_in.ReadRest();
        extra.assign(bytes.begin(), bytes.end());
    }

    Stream& m_stream;
    std::string m_fileName;
    CZeltoDoc& m_document;
    LoadReport& m_report;
    // Must be declared before m_in, whose constructor receives it: members are built in the order
    // of their declaration.
    SceneLinker m_linker;
    RecordReader m_in;
    std::optional<ProgressScope> m_progress;
    int32_t m_nextId = 1;
    int32_t m_activeId = 0;
    bool m_hasActiveCamera = false;
};

namespace {

FileStatus ReadHeader(Stream& stream, LoadReport& report)
{
    char header[mdl::kHeaderBytes] = {};
    if (stream.BytesLeft() < mdl::kHeaderBytes)
        return FileStatus::NotASceneFile;
    if (!stream.Read(header, sizeof header))
        return FileStatusOf(stream);

    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    // Six names are bound, so mdl::kHeaderBytes must be 6: three for the magic, one for the kind
    // and two for the version.
    const auto [m, d, l, kind, tens, ones] = header;
    if (std::string{m, d, l} != mdl::kMagic || (kind != mdl::kSceneKind && kind != mdl::kObjectKind) ||
        !isDigit(tens) || !isDigit(ones))
        return FileStatus::NotASceneFile;

    // The digits '4' and '2' give 4 * 10 + 2 = 42. The stream and the report get the version only
    // when it lies within the supported range.
    const int version = (tens - '0') * 10 + (ones - '0');
    if (version < kOldestSceneFileVersion)
        return FileStatus::DosVersion;
    if (version > kSceneFileVersion)
        return FileStatus::NewerVersion;
    stream.SetVersion(version);
    report.extras.version = version;
    report.isObjectFile = kind == mdl::kObjectKind;
    return FileStatus::Ok;
}

/// The header, and all that follows it into `sections`.
FileStatus ReadFile(Stream& stream, LoadReport& report, std::string& sections)
{
    if (const FileStatus status = ReadHeader(stream, report); status != FileStatus::Ok)
        return status;
    if (stream.BytesLeft() > kLargestWholeFile)
        return FileStatus::OutOfMemory;
    try {
        sections.resize(stream.BytesLeft());
    } catch (const std::bad_alloc&) {
        // `sections` stays empty then, so the read below asks for nothing, and the last line
        // returns the stored error.
        stream.SetError(StreamError::OutOfMemory);
    }
    stream.Read(sections.data(), std::ssize(sections));
    // The info section has to come first. Contents shorter than a tag skip this test and are left
    // to SceneReader.
    if (stream.IsOK() && sections.size() >= mdl::kTagBytes && !sections.starts_with(mdl::kInfo))
        return FileStatus::ForeignLayout;
    return FileStatusOf(stream);
}

} // namespace

FileStatus LoadScene(Stream& stream, CZeltoDoc& document, LoadReport& report)
{
    report = {};
    if (!stream.IsOpen() && !stream.OpenDefault(StreamMode::ReadBinary))
        return FileStatusOf(stream);
    std::string bytes;
    if (const FileStatus status = ReadFile(stream, report, bytes); status != FileStatus::Ok)
        return status;

    Stream sections;
    sections.OpenMemory(StreamMode::ReadBinary | StreamMode::Memory, bytes);
    // The header was read from the other stream, so its version has to be carried over to this
    // one.
    sections.SetVersion(stream.GetVersion());
    SceneReader(sections, stream.GetFileName(), document, report).Read();
    stream.SetError(sections.GetError());
    return FileStatusOf(stream);
}

} // namespace zelto
