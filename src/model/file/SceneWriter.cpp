/*
 * Writes a whole scene, or one object with the cameras, layers and materials it uses. SaveScene
 * and SaveObject gather the Contents, SceneWriter turns them into tagged sections, and Save puts
 * the finished bytes into the caller's stream. The order of sections matters to the readers:
 * LoadScene insists on the info section first, and ReadScenePreview looks for the preview right
 * behind it.
 */
#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/Stream.h"
#include "model/file/RecordWriter.h"
#include "model/file/SceneFile.h"
#include "model/file/SceneFormat.h"
#include "model/objects/Camera.h"
#include "model/objects/lights/SpotLight.h"
#include "model/walks/ReferenceCopies.h"
#include "model/walks/WalkTree.h"

#include <fmt/format.h>
#include <optional>
#include <set>

namespace zelto {

namespace {

/// What goes into one file.
struct Contents {
    char kind;
    // The pointers here and below are borrowed, so the objects must outlive the save.
    std::vector<const Object*> objects{};
    std::vector<const Object*> cameras{};
    std::vector<Layer> layers{};
    std::set<std::string> materials{}; ///< Of an object file; a scene has them all.
    const Object* active = nullptr;
};

class SceneWriter {
public:
    SceneWriter(Stream& memory, const CZeltoDoc& document, const Contents& contents)
        : m_stream(memory), m_document(document), m_contents(contents), m_out(memory, LinkableRoots(document, contents))
    {
    }

    void Write(const SceneExtras& extras)
    {
        const bool isScene = m_contents.kind == mdl::kSceneKind;
        m_stream.SetVersion(kSceneFileVersion);
        // The version is written without padding while ReadHeader expects exactly two digits, so
        // kSceneFileVersion has to lie between 10 and 99.
        WriteBytes(fmt::format("{}{}{}", mdl::kMagic, m_contents.kind, kSceneFileVersion));
        WriteSection(mdl::kInfo, [&] { WriteInfo(); });
        // Preview, settings and view belong to a scene as a whole; an object file goes without
        // them.
        if (isScene)
            WriteExtra(mdl::kPreview, extras.preview);
        WriteExtra(mdl::kPluginRequirements, extras.pluginRequirements);
        if (isScene)
            WriteSection(mdl::kSettings, [&] { m_document.GetSettings().Save(m_out); });
        WriteSection(mdl::kCameras, [&] {
            // The cameras' count and the objects' count below are written differently on purpose
            // of the format: SceneReader reads a word here and 32 bits there.
            m_out.WriteCount(m_contents.cameras.size());
            WriteEntries(m_contents.cameras);
        });
        WriteSection(mdl::kObjects, [&] {
            m_out.Write(static_cast<int32_t>(m_contents.objects.size()));
            WriteEntries(m_contents.objects);
        });
        if (const SceneMaterials* materials = m_document.GetMaterials()) {
            WriteSection(mdl::kMaterials, [&] {
                // A failure here puts an error into the memory stream, which makes Save give up
                // before it opens a named file.
                if (!(isScene ? materials->SaveMaterials(m_stream)
                              : materials->WriteUsedMaterials(m_stream, m_contents.materials)))
                    m_stream.SetError(StreamError::InvalidData);
            });
        }
        WriteSection(mdl::kLayers, [&] { WriteLayers(); });
        WriteExtra(mdl::kPluginData, extras.pluginData);
        if (isScene)
            WriteExtra(mdl::kView, extras.view);
        // An empty section that ends the loop in SceneReader::Read.
        WriteSection(mdl::kEnd, [] {});
    }

private:
    /// The scene and what is written: not the objects that somebody keeps for undo.
    static std::unordered_set<const BaseObject*> LinkableRoots(const CZeltoDoc& document, const Contents& contents)
    {
        // The scene's objects are included even when a single object is saved. Cameras count only
        // when they are written themselves.
        std::unordered_set<const BaseObject*> roots(contents.objects.begin(), contents.objects.end());
        roots.insert(contents.cameras.begin(), contents.cameras.end());
        for (const auto& object : document.GetObjectList())
            roots.insert(object.get());
        return roots;
    }

    void WriteBytes(std::string_view bytes) { m_stream.Write(bytes.data(), std::ssize(bytes)); }

    void WriteSection(std::string_view tag, const std::function<void()>& body)
    {
        // The tag stays outside the block, because the reader needs it before it enters the block.
        WriteBytes(tag);
        m_out.WriteBlock(body);
    }

    void WriteExtra(std::string_view tag, const SceneExtras::Bytes& bytes)
    {
        // Empty bytes get no section at all; reading such a file leaves the field empty again.
        if (!bytes.empty())
            WriteSection(tag, [&] { m_stream.Write(bytes.data(), std::ssize(bytes)); });
    }

    void WriteInfo()
    {
        int32_t primitives = 0, lights = 0;
        // Counts only the listed objects, not their children. One object can add to both sums or
        // to neither.
        for (const Object* object : m_contents.objects) {
            primitives += object->Supports(Capability::Primitives);
            lights += object->Supports(Capability::Lights);
        }
        const RenderRegion& region = m_document.GetRenderRegion();
        // The cap keeps the number within a word. The objects section holds the full count, so
        // nothing is lost by it.
        m_out.WriteCount(std::min<size_t>(m_contents.objects.size(), mdl::kMaxWord));
        m_out.Write(primitives, lights, m_document.GetNextId(), m_out.IdOf(m_contents.active));
        m_out.WriteWord(m_document.GetVisibilityLevel());
        m_out.Write(region.left, region.right, region.bottom, region.top);
    }

    void WriteEntries(const std::vector<const Object*>& objects)
    {
        for (const Object* object : objects)
            m_out.WriteEntry(*object);
    }

    void WriteLayers()
    {
        m_out.WriteCount(m_contents.layers.size());
        // The order of the fields must match SceneReader::ReadLayers.
        for (const Layer& layer : m_contents.layers)
            m_out.Write(layer.GetId(), layer.GetName(), layer.GetColor(), layer.GetFlags());
    }

    Stream& m_stream;
    const CZeltoDoc& m_document;
    const Contents& m_contents;
    RecordWriter m_out;
};

/// A file is put together in memory and only then opened: what cannot be stored never touches the disk.
FileStatus Save(Stream& stream, const CZeltoDoc& document, const Contents& contents, const SceneExtras& extras)
{
    std::optional<ProgressScope> progress;
    if (!stream.GetFileName().empty()) {
        progress.emplace(document.GetContext().user.GetProgress(), 1,
                         fmt::format("Writing {} ...", FileNameOf(stream.GetFileName())));
    }

    // A stream with neither file name nor open state is opened now, before it is asked whether it
    // lies in memory. A named file stays closed until its contents are complete.
    if (!stream.IsOpen() && stream.GetFileName().empty())
        stream.OpenDefault(StreamMode::WriteBinary);
    Stream block;
    // A stream in memory is written directly; for others `block` collects the bytes, which are
    // copied over at the end.
    Stream& memory = stream.IsInMemory() ? stream : block;
    try {
        if (!memory.IsOpen())
            memory.OpenDefault(StreamMode::WriteBinary);
        // This is the limit at which SceneLinker takes the targets from all references, so a scene
        // beyond it would not come back from its file as it was.
        if (CountReferenceCopies(document) > mdl::kMaxReferenceCopies)
            memory.SetError(StreamError::InvalidData);
        else
            SceneWriter(memory, document, contents).Write(extras);
    } catch (const std::bad_alloc&) {
        memory.SetError(StreamError::OutOfMemory);
    }
    if (memory.HasError()) {
        // The error has to move to the caller's stream, as `block` ends with this function.
        stream.SetError(memory.GetError());
        return FileStatusOf(stream);
    }

    if (!stream.IsOpen() && !stream.OpenDefault(StreamMode::WriteBinary))
        return FileStatusOf(stream);
    if (&memory != &stream)
        stream.Write(memory.GetBuffer().data(), memory.GetLength());
    // A failed close counts as a failed save, even if all writes went well.
    if (!stream.Close())
        stream.SetError(StreamError::EndOfData);
    return FileStatusOf(stream);
}

} // namespace

FileStatus SaveScene(Stream& stream, const CZeltoDoc& document, const SceneExtras& extras)
{
    Contents contents{.kind = mdl::kSceneKind, .layers = document.GetLayers(), .active = extras.activeObject};
    for (const auto& object : document.GetObjectList())
        contents.objects.push_back(object.get());
    for (const auto& camera : document.GetCameraList())
        contents.cameras.push_back(camera.get());
    return Save(stream, document, contents, extras);
}

FileStatus SaveObject(Stream& stream, const Object& object, const SceneExtras& extras)
{
    const CZeltoDoc& document = object.GetDocument();
    // A camera saved on its own goes into the cameras' section, where SceneReader also finds it
    // when loading.
    Contents contents{.kind = mdl::kObjectKind, .active = &object};
    (object.GetType() == ObjectType::Camera ? contents.cameras : contents.objects).push_back(&object);

    std::set<int> layerIds;
    WalkTree(object, [&](const Object& member) {
        layerIds.insert(member.GetLayers().begin(), member.GetLayers().end());
        for (std::string& material : member.GetMaterialNames())
            contents.materials.insert(std::move(material));
        // The camera a spot light points at is saved along with it, so that the light has its
        // target in the file. It must still be in the scene, and is added once even if several
        // lights share it or it is the saved object itself.
        const auto* spot = dynamic_cast<const SpotLight*>(&member);
        const Camera* camera = spot ? spot->GetTarget() : nullptr;
        if (camera && document.IsInScene(*camera) && std::ranges::count(contents.cameras, camera) == 0)
            contents.cameras.push_back(camera);
    });
    // Going through the document's layers keeps their order and leaves out ids that the document
    // does not know.
    std::ranges::copy_if(document.GetLayers(), std::back_inserter(contents.layers),
                         [&](const Layer& layer) { return layerIds.contains(layer.GetId()); });
    return Save(stream, document, contents, extras);
}

} // namespace zelto
