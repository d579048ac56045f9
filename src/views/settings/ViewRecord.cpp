/*
 * Writes one pane's state to a scene file and reads it back, including records of older file
 * versions. Fields carry no names, so Save, Load and their helpers must handle them in the same
 * order, and a field added later needs its own version check. Load fills a copy and replaces the
 * record only if the stream is still good at the end.
 */
#include "views/settings/ViewRecord.h"

#include "foundation/files/Stream.h"
#include "model/file/RecordWriter.h"

#include <algorithm>
#include <iterator>

namespace zelto {
namespace {

/// The file versions that brought each part of the record.
constexpr int kSinceFlags = 17;
constexpr int kSinceDisabled = 18;
constexpr int kSinceViewType = 31;
constexpr int kSinceBackdrop = 38;
constexpr int kSinceRenderMode = 63;
constexpr int kSinceSettings = 64;

// These two share one word with kModeBits and must not overlap them. kHasSettings says that alpha,
// kNumbers and kSwitches follow.
constexpr uint32_t kHasRenderMode = 0x1;
constexpr uint32_t kHasSettings = 0x100;

/// Without any of these bits the mode is `Textured`; a later one wins over an earlier one.
constexpr std::pair<uint32_t, RenderMode> kModeBits[] = {
    {0x2, RenderMode::HiddenLine}, {0x4, RenderMode::Wireframe}, {0x8, RenderMode::SmoothWireframe},
    {0x10, RenderMode::Solid},     {0x20, RenderMode::Points},
};
/// From bit 0 on.
constexpr bool ViewSettings::*kSwitches[] = {
    &ViewSettings::doBackFaceCull, &ViewSettings::doBackFaceSolid, &ViewSettings::doDepthTest,
    &ViewSettings::useSceneLights, &ViewSettings::doGrid,          &ViewSettings::autoClipping,
};
// The file holds these as bare doubles in this order; moving or inserting one would make existing
// scenes read wrong values.
constexpr double ViewSettings::*kNumbers[] = {
    &ViewSettings::nearClipping, &ViewSettings::farClipping, &ViewSettings::lightFactor,
    &ViewSettings::gridSize,     &ViewSettings::lightScale,
};

/// Sizes that show the same, and that the 4:3 rule leaves alone in whatever pane reads them.
Vector3 SettledSize(const WorldWindow& window, ViewType type)
{
    if (type == ViewType::Perspective)
        return window.size;
    // Only the width counts, and the other components are derived from it. A width of 40 gives
    // (40, 30, 30), or in the side view, where y is the width, (53.3, 40, 30).
    const double width = window.size.*GetWindowAxes(type).horizontal;
    const double height = width * 3.0 / 4.0;
    return type == ViewType::Side ? Vector3(width * 4.0 / 3.0, width, height) : Vector3(width, height, height);
}

bool ReadFlag(Stream& stream)
{
    int byte = 0;
    stream.ReadByte(byte);
    return byte != 0;
}

/// False, and no change, for one that cannot be right.
bool ReadWindow(Stream& stream, WorldWindow& window)
{
    constexpr double kLargest = 1e15;

    Vector3 origin, size;
    bool sound = true;
    for (int axis = 0; axis < 3; ++axis) {
        stream.ReadDouble(origin[axis]);
        stream.ReadDouble(size[axis]);
        // The loop goes on after a bad number, so that the stream ends up at the next field. NaN
        // fails these comparisons, and so does a size of 0 or below.
        sound = sound && std::abs(origin[axis]) < kLargest && size[axis] > 1.0 / kLargest && size[axis] < kLargest;
    }
    if (sound)
        window = {origin, size};
    return sound;
}

void ReadBackdrop(Stream& stream, BackdropSettings& backdrop)
{
    stream.ReadStr(backdrop.fileName);
    backdrop.fixedInView = ReadFlag(stream);
    backdrop.keepAspect = ReadFlag(stream);
    for (double* half : {&backdrop.halfWidth, &backdrop.halfHeight}) {
        // An infinite or NaN extent is read past, and the earlier one is kept.
        if (double value = 0.0; stream.ReadDouble(value) && std::isfinite(value))
            *half = value;
    }
}

void ReadSettings(Stream& stream, ViewSettings& settings)
{
    uint32_t flags = 0;
    stream.ReadLong(flags);
    // Flags of 0x101 give Textured and 0x103 HiddenLine; without bit 0x1 the mode stays as it was.
    if (flags & kHasRenderMode) {
        settings.renderMode = RenderMode::Textured;
        for (const auto& [bit, mode] : kModeBits) {
            if (flags & bit)
                settings.renderMode = mode;
        }
    }

    // Stands in for what the record does not hold: with a version before kSinceSettings, or
    // without kHasSettings, the fields below end with these values and not with the pane's earlier
    // ones. The record never holds alphaSelected, so that is reset in either case.
    const ViewSettings unrecorded{.doBackFaceSolid = false, .useSceneLights = false};
    settings.alpha = unrecorded.alpha;
    settings.alphaSelected = unrecorded.alphaSelected;
    for (const auto number : kNumbers)
        settings.*number = unrecorded.*number;
    for (const auto flag : kSwitches)
        settings.*flag = unrecorded.*flag;
    if (stream.GetVersion() < kSinceSettings || !(flags & kHasSettings))
        return;

    stream.ReadInt16(settings.alpha);
    for (const auto number : kNumbers)
        stream.ReadDouble(settings.*number);
    uint32_t switches = 0;
    stream.ReadLong(switches);
    // A word of 5 has bits 0 and 2 set, and so turns on doBackFaceCull and doDepthTest alone.
    for (size_t bit = 0; bit < std::size(kSwitches); ++bit)
        settings.*kSwitches[bit] = switches >> bit & 1;
    settings.Repair(unrecorded);
}

/// Panes that a camera's settings were given to by mistake were saved with them.
bool HasCameraClipping(const ViewSettings& settings)
{
    constexpr double kAutomaticRange = 2500.0; // of a camera's far clipping to its near one

    // Two marks give such settings away: the built-in perspective planes 1 and 2000, or a ratio of
    // 2500, as with 0.4 and 1000. The near plane is tested first because in a flat pane it may be
    // 0 or less, which would spoil the division.
    const double nearest = settings.nearClipping;
    const double farthest = settings.farClipping;
    return nearest > 0.0 && ((nearest == 1.0 && farthest == 2000.0) ||
                             std::abs(farthest / nearest - kAutomaticRange) < kAutomaticRange * 1e-9);
}

void WriteSettings(Stream& stream, const ViewSettings& settings)
{
    // Textured has no bit of its own and is written as 0x101.
    uint32_t flags = kHasRenderMode | kHasSettings;
    for (const auto& [bit, mode] : kModeBits)
        flags |= mode == settings.renderMode ? bit : 0;
    stream.WriteLong(flags);
    stream.WriteInt16(settings.alpha);
    for (const auto number : kNumbers)
        stream.WriteDouble(settings.*number);
    uint32_t switches = 0;
    for (size_t bit = 0; bit < std::size(kSwitches); ++bit)
        switches |= uint32_t(settings.*kSwitches[bit]) << bit;
    stream.WriteLong(switches);
}

} // namespace

bool ViewRecord::Save(Stream& stream) const
{
    const Vector3 size = SettledSize(window, type);
    for (int axis = 0; axis < 3; ++axis) {
        stream.WriteDouble(window.origin[axis]);
        stream.WriteDouble(size[axis]);
    }
    // This byte tells Load whether the backdrop fields follow.
    stream.WriteByte(!backdrop.fileName.empty());
    if (!backdrop.fileName.empty()) {
        stream.WriteStr(ToStoredPath(backdrop.fileName)); // Older readers take only the name.
        stream.WriteByte(backdrop.fixedInView);
        stream.WriteByte(backdrop.keepAspect);
        stream.WriteDouble(backdrop.halfWidth);
        stream.WriteDouble(backdrop.halfHeight);
    }
    WriteSettings(stream, settings);
    for (const bool flag : {overlay, visible, maximized, disabled})
        stream.WriteByte(flag);
    stream.WriteByte(int(type));
    stream.WriteStr(cameraName);
    return stream.IsOK();
}

bool ViewRecord::Load(Stream& stream)
{
    const int version = stream.GetVersion();
    ViewRecord read = *this;
    const bool hasWindow = ReadWindow(stream, read.window);
    read.backdrop.fileName.clear();
    if (version >= kSinceBackdrop && ReadFlag(stream))
        ReadBackdrop(stream, read.backdrop);
    if (version >= kSinceRenderMode)
        ReadSettings(stream, read.settings);

    read.overlay = read.maximized = read.disabled = false;
    if (version >= kSinceFlags) {
        read.overlay = ReadFlag(stream);
        // The byte for visible is read only to step over it.
        ReadFlag(stream);
        read.maximized = ReadFlag(stream);
    }
    if (version >= kSinceDisabled)
        read.disabled = ReadFlag(stream);
    read.cameraName.clear();
    if (version >= kSinceViewType) {
        // A type number beyond UV is ignored, and the pane keeps its own type.
        if (int number = 0; stream.ReadByte(number) && number <= int(ViewType::UV))
            read.type = ViewType(number);
        stream.ReadStr(read.cameraName);
        // Such a record brings no settings, so the copy still has those of the pane's former type;
        // the defaults of the new type replace them. LoadDefaultSettings leaves the render mode
        // alone.
        const bool lacksSettings = version < kSinceRenderMode && read.type != type;
        if (lacksSettings || (read.type != ViewType::Perspective && HasCameraClipping(read.settings)))
            read.settings.LoadDefaultSettings(read.type);
    }
    // A camera's pane keeps the window of whichever flat view it had before.
    if (hasWindow && read.type != ViewType::Perspective)
        read.window.SetWindowSize(read.window.size, type);
    if (stream.IsOK())
        *this = std::move(read);
    return stream.IsOK();
}

} // namespace zelto
