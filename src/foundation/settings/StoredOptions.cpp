/*
 * Moves the settings between `GlobalState` and the store, and brings them into their ranges.
 * Tables pair each stored name with a pointer to its member, and `kKeys` says which key of which
 * root holds each table. `ReadRegistry` and `WriteRegistry` walk the same tables, and the type of
 * the member picks the `Read` or `Write` overload that knows its stored form. Reading does not
 * check ranges, so `LimitOptions` has to run afterwards, as it does in `Preferences`.
 */
#include "foundation/settings/StoredOptions.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/Text.h"

#include <algorithm>
#include <bit>
#include <fmt/format.h>
#include <span>
#include <variant>

namespace zelto {

namespace {

constexpr int kStepDecimals = 6;
constexpr double kStepInPlaceOfNone = 0.1;

using Divisions = decltype(GlobalState::WireframeDivs);

// One pointer-to-member type for each of the given types, so that members of different types fit
// in one table.
template <typename... Types>
using MemberOfType = std::variant<Types GlobalState::*...>;

// A setting of a type listed here needs only a row in a table. Another type needs a place in this
// variant and a `Read` and `Write` that accept it. The name is what the store holds, so changing
// it cuts off the values already stored.
struct Option {
    const char* name;
    MemberOfType<bool, int, double, std::string, RenderSize, Vector3, Divisions, std::optional<int>,
                 std::optional<bool>>
        member;
};

constexpr Option kOptions[] = {
    {"TextureProxies", &GlobalState::TextureProxies},
    {"ShowLocalAxis", &GlobalState::ShowLocalAxis},
    {"CheckTexturesBeforeExport", &GlobalState::CheckTexturesBeforeExport},
    {"AskBeforeExport", &GlobalState::AskBeforeExport},
    {"SelectOnClick", &GlobalState::SelectOnClick},
    {"LeaveEditOnOK", &GlobalState::LeaveEditOnOK},
    {"ReducePreview", &GlobalState::ReducePreview},
    {"UseAddMenus", &GlobalState::UseAddMenus},
    {"DontAskTexOnPaste", &GlobalState::DontAskTexOnPaste},
    {"UseTexRefIfSame", &GlobalState::UseTexRefIfSame},
    {"TexturePreviewNextParent", &GlobalState::TexturePreviewNextParent},
    {"ForceOpenGLSoftware", &GlobalState::ForceOpenGLSoftware},
    {"OpenGLMaxTextureSize", &GlobalState::OpenGLMaxTextureSize},
    {"OpenGLAntialiasTexture", &GlobalState::OpenGLAntialiasTexture},
    {"OpenGLBackdropSize", &GlobalState::OpenGLBackdropSize},
    {"RaytraceToOpenGLBackdrop", &GlobalState::RaytraceToOpenGLBackdrop},
    {"RefreshRateOpenGLBackdrop", &GlobalState::RefreshRateOpenGLBackdrop},
    {"ExportMeshAsMesh2", &GlobalState::ExportMeshAsMesh2},
    {"Resolution", &GlobalState::Resolution},
    {"Antialiasing", &GlobalState::Antialiasing},
    {"AntialiasThreshold", &GlobalState::AntialiasThreshold},
    {"JitterRays", &GlobalState::JitterRays},
    {"JitterNumRays", &GlobalState::JitterNumRays},
    {"SamplingMethodDepth", &GlobalState::SamplingMethodDepth},
    {"SamplingMethod", &GlobalState::SamplingMethod},
    {"PauseAfterRender", &GlobalState::PauseAfterRender},
    {"MosaicInUse", &GlobalState::MosaicInUse},
    {"MosaicBegin", &GlobalState::MosaicBegin},
    {"MosaicEnd", &GlobalState::MosaicEnd},
    {"MDLThumbnailSize", &GlobalState::MDLThumbnailSize},
    {"MDLSaveThumbnails", &GlobalState::MDLSaveThumbnails},
    {"Display", &GlobalState::Display},
    {"Interruptable", &GlobalState::Interruptable},
    {"Verbose", &GlobalState::Verbose},
    {"Continue", &GlobalState::Continue},
    {"MaxTraceLevel", &GlobalState::MaxTraceLevel},
    {"UseCamAspect", &GlobalState::UseCamAspect},
    {"OutputAlpha", &GlobalState::OutputAlpha},
    {"OutputFormat", &GlobalState::OutputFormat},
    {"AutoNameOnCreate", &GlobalState::AutoNameOnCreate},
    {"LoadLastScene", &GlobalState::LoadLastScene},
    {"LoadStartupOnNew", &GlobalState::LoadStartupOnNew},
    {"SwitchToModifyAfterCreate", &GlobalState::SwitchToModifyAfterCreate},
    {"SwitchToModifyAfterSelect", &GlobalState::SwitchToModifyAfterSelect},
    {"SwitchMoveModeOnLock", &GlobalState::SwitchMoveModeOnLock},
    {"RenderToBackdrop", &GlobalState::RenderToBackdrop},
    {"UndoBufferSize", &GlobalState::UndoBufferSize},
    {"SnapEnabled", &GlobalState::SnapEnabled},
    {"SnapScale", &GlobalState::SnapScale},
    {"SnapRotate", &GlobalState::SnapRotate},
    {"SnapTranslate", &GlobalState::SnapTranslate},
};

constexpr Option kConfig[] = {
    {"ModelPath", &GlobalState::ModelPath},           {"StartupScene", &GlobalState::StartupScene},
    {"PluginsPath", &GlobalState::PluginsPath},       {"TextureLibraryPath", &GlobalState::TextureLibraryPath},
    {"IncludeFilePOV", &GlobalState::IncludeFilePOV}, {"ColorScheme", &GlobalState::ColorScheme},
    {"ColorPalette", &GlobalState::ColorPalette},     {"IKMaxIterations", &GlobalState::IKMaxIterations},
    {"IKMaxDeviation", &GlobalState::IKMaxDeviation}, {"PivotProxySize", &GlobalState::PivotProxySize},
    {"WireframeDivs", &GlobalState::WireframeDivs},   {"FormatInt", &GlobalState::FormatInt},
    {"FormatLong", &GlobalState::FormatLong},         {"FormatFloat", &GlobalState::FormatFloat},
    {"FormatDouble", &GlobalState::FormatDouble},     {"HelpFile", &GlobalState::HelpFile},
};

// These go to the machine root, whose values can also come from the system-wide settings.
constexpr Option kMachineConfig[] = {
    {"PrintPathPOV", &GlobalState::PrintPathPOV},
    {"POVRayEXE", &GlobalState::POVRayEXE},
    {"AlignBitmaps", &GlobalState::AlignBitmaps},
    {"BitmapSwapGreenAndBlue", &GlobalState::BitmapSwapGreenAndBlue},
};

// The empty sub-key puts the machine settings directly under the program's base key.
constexpr struct {
    RegistryKey::Root root;
    const char* subKey;
    std::span<const Option> options;
} kKeys[] = {
    {RegistryKey::Root::User, "Options", kOptions},
    {RegistryKey::Root::User, "Config", kConfig},
    {RegistryKey::Root::Machine, "", kMachineConfig},
};

// Both ends belong to the range. A row with `powerOfTwo` is also rounded down after clamping, so
// its `least` must be at least 1, as rounding 0 down gives 0.
constexpr struct {
    int GlobalState::*member;
    int least, most;
    bool powerOfTwo = false;
} kRanges[] = {
    {&GlobalState::ShowLocalAxis, LocalAxes::None, LocalAxes::All},
    {&GlobalState::RefreshRateOpenGLBackdrop, 1, INT32_MAX},
    {&GlobalState::JitterNumRays, 1, 9},
    {&GlobalState::SamplingMethod, 1, 3},
    {&GlobalState::MosaicBegin, 1, 64, true},
    {&GlobalState::MosaicEnd, 1, 64, true},
    {&GlobalState::MDLThumbnailSize, 32, 120},
    {&GlobalState::UndoBufferSize, 1, 999},
    {&GlobalState::IKMaxIterations, 4, 100},
};

// The kind of number that each format has to suit, checked in `LimitOptions`.
constexpr std::pair<std::string GlobalState::*, NumberKind> kNumberFormats[] = {
    {&GlobalState::FormatInt, NumberKind::Integer},
    {&GlobalState::FormatLong, NumberKind::Integer},
    {&GlobalState::FormatFloat, NumberKind::Real},
    {&GlobalState::FormatDouble, NumberKind::Real},
};

// Handles the plain types; the overloads below take the ones with a form of their own. What
// remains for the last branch is the array of divisions, read as raw bytes. Its stored size must
// match exactly, so a change to the length of the array makes older stored values unreadable, and
// the defaults then stay.
template <typename Value>
bool Read(const RegistryKey& key, const char* name, Value& value)
{
    if constexpr (std::is_same_v<Value, bool>)
        return key.ReadBool(name, value);
    else if constexpr (std::is_same_v<Value, int>)
        return key.ReadDword(name, value);
    else if constexpr (std::is_same_v<Value, double>)
        return key.ReadDouble(name, value);
    else if constexpr (std::is_same_v<Value, std::string>)
        return key.ReadString(name, value);
    else
        return key.ReadBinary(name, value.data(), sizeof value);
}

// Must mirror `Read` branch for branch: the readers refuse a value of another kind, so a boolean
// written as a number would not be read back.
template <typename Value>
void Write(RegistryKey& key, const char* name, const Value& value)
{
    if constexpr (std::is_same_v<Value, bool>)
        key.WriteBool(name, value);
    else if constexpr (std::is_same_v<Value, int>)
        key.WriteDword(name, value);
    else if constexpr (std::is_same_v<Value, double>)
        key.WriteDouble(name, value);
    else if constexpr (std::is_same_v<Value, std::string>)
        key.WriteString(name, value);
    else
        key.WriteBinary(name, value.data(), sizeof value);
}

// Reads into a temporary, so a missing setting leaves the option as it was instead of filling it
// with 0 or false.
template <typename Value>
void Read(const RegistryKey& key, const char* name, std::optional<Value>& value)
{
    if (Value stored{}; Read(key, name, stored))
        value = stored;
}

// An empty option writes nothing, and it doesn't remove a value stored earlier.
template <typename Value>
void Write(RegistryKey& key, const char* name, const std::optional<Value>& value)
{
    if (value)
        Write(key, name, *value);
}

std::vector<std::string> ReadParts(const RegistryKey& key, const char* name, std::string_view separators)
{
    std::string text;
    key.ReadString(name, text);
    return Split(text, separators);
}

void Read(const RegistryKey& key, const char* name, RenderSize& size)
{
    const auto parts = ReadParts(key, name, "xX");
    // Takes the size only when both numbers parse, so a broken text never changes just one side.
    // `800x600` and `800X600` both give 800 by 600.
    if (RenderSize stored; parts.size() == 2 && ParseInt(parts[0], stored.width) && ParseInt(parts[1], stored.height))
        size = stored;
}

void Write(RegistryKey& key, const char* name, const RenderSize& size)
{
    key.WriteString(name, fmt::format("{}x{}", size.width, size.height));
}

/// One number for all axes, or one for each.
void Read(const RegistryKey& key, const char* name, Vector3& steps)
{
    const auto parts = ReadParts(key, name, " \t");
    // With one or two parts, the first serves all axes: `5` gives 5, 5, 5, and `5 10` does too.
    // From three parts on, each axis takes its own, and further parts are ignored. No parts leave
    // the steps alone.
    for (int axis = 0; axis < 3 && !parts.empty(); ++axis)
        ParseDouble(parts[parts.size() < 3 ? 0 : axis], steps[axis]);
}

void Write(RegistryKey& key, const char* name, const Vector3& steps)
{
    std::string text = FormatNumber(steps.x, kStepDecimals);
    // Equal steps are written as a single number, which `Read` spreads over the axes again: 5, 5,
    // 5 is stored as `5`, and 5, 10, 5 as `5 10 5`.
    if (steps != Vector3(steps.x))
        text += fmt::format(" {} {}", FormatNumber(steps.y, kStepDecimals), FormatNumber(steps.z, kStepDecimals));
    key.WriteString(name, text);
}

} // namespace

// Whatever the store lacks keeps the value that `state` came with, so the caller passes in the
// defaults.
void ReadRegistry(GlobalState& state)
{
    for (const auto& [root, subKey, options] : kKeys) {
        RegistryKey key("Modeller", root);
        // The result needs no check: with no key open, every read fails and the members stay as
        // they are.
        key.Open(RegistryKeyPath(subKey));
        for (const Option& option : options)
            std::visit([&](auto member) { Read(key, option.name, state.*member); }, option.member);
    }

    RegistryKey key;
    key.Open(RegistryKeyPath("Options"));
    key.ReadBool("UseIK", state.UseIK);
    // The table reads this setting as a number. It can also be stored as a boolean, which the
    // number reader refuses, and here true becomes `All` and false `Selected`. Only one of the two
    // reads can succeed.
    if (bool all = false; key.ReadBool("ShowLocalAxis", all))
        state.ShowLocalAxis = all ? LocalAxes::All : LocalAxes::Selected;

    key.Open(RegistryKeyPath("Config"));
    // Without a stored startup scene, the default follows the model folder just read, not the one
    // under the home folder. The separator is added here because `LimitOptions` has not run yet.
    if (!key.ReadString("StartupScene", state.StartupScene))
        state.StartupScene = AddBackslash(state.ModelPath) + home::kStartScene;
}

// Without `before`, all settings are written; with it, only those that differ from it.
void WriteRegistry(const GlobalState& state, const GlobalState* before)
{
    for (const auto& [root, subKey, options] : kKeys) {
        RegistryKey key("Modeller", root);
        // A root that can't be written is passed over, and the others are still stored.
        if (!key.Create(RegistryKeyPath(subKey)))
            continue;
        for (const Option& option : options) {
            // Generic, because the type of `member` changes from row to row; `std::visit` calls it
            // with the pointer that the row holds.
            const auto writeIfChanged = [&](auto member) {
                if (!before || before->*member != state.*member)
                    Write(key, option.name, state.*member);
            };
            std::visit(writeIfChanged, option.member);
        }
        // The address of the table tells which key is open. The version is in tenths, so 35 is
        // written as `POV-Ray 3.5`. This happens even when no option differs.
        if (options.data() == kOptions)
            key.WriteString("Raytracer", fmt::format("POV-Ray {:.1f}", state.TargetPOVVersion / 10.0));
    }
}

// Repairs values in place rather than rejecting them, since they may come from a file edited by
// hand or from a caller of `Preferences::Change`.
void LimitOptions(GlobalState& state)
{
    for (const auto& [member, least, most, powerOfTwo] : kRanges) {
        const int value = std::clamp(state.*member, least, most);
        // A mosaic size of 50 becomes 32, and 100 is first clamped to 64 and stays there. Clamping
        // comes first, so the conversion to unsigned never sees a negative number here.
        state.*member = powerOfTwo ? static_cast<int>(std::bit_floor(static_cast<unsigned>(value))) : value;
    }
    // The highest bit up to 8192 counts.
    const unsigned backdropSize = std::bit_floor(static_cast<unsigned>(state.OpenGLBackdropSize) % 16384);
    // The remainder drops the bits from 16384 up: 1500 gives 1024, and 20000 leaves 3616 and gives
    // 2048. A size of 0 or 16384 leaves no bit, and 256 takes its place.
    state.OpenGLBackdropSize = backdropSize ? static_cast<int>(backdropSize) : 256;
    for (double* fraction : {&state.AntialiasThreshold, &state.JitterRays})
        *fraction = std::clamp(*fraction, 0.0, 1.0);
    for (int* side : {&state.Resolution.width, &state.Resolution.height})
        *side = std::max(*side, 1);
    // Only the places that `WireDivs` names are limited; the rest of the array passes through
    // unchanged. Clearing the lowest bit makes the number even, so 13 becomes 12.
    for (int32_t& divisions : std::span(state.WireframeDivs).first(WireDivs::Count))
        divisions = std::clamp(divisions, kFewestWireDivs, kMostWireDivs) & ~1;
    // For moving and rotating, a step of 0 leaves that axis free.
    for (Vector3* steps : {&state.SnapTranslate, &state.SnapRotate, &state.SnapScale}) {
        for (int axis = 0; axis < 3; ++axis) {
            // A negative step is replaced for all three kinds, but 0 only for scaling, which the
            // comparison of addresses picks out.
            if (double& step = (*steps)[axis]; step < 0 || (step == 0 && steps == &state.SnapScale))
                step = kStepInPlaceOfNone;
        }
    }
    // An empty option differs from all three numbers and is simply reset again. Any other number
    // than these becomes empty, which keeps it from being written.
    if (state.AlignBitmaps != 2 && state.AlignBitmaps != 4 && state.AlignBitmaps != 8)
        state.AlignBitmaps.reset();

    for (const auto& [member, kind] : kNumberFormats) {
        // A format that can't be translated for its kind of number gives way to the default, taken
        // from a fresh `GlobalState`.
        if (!TranslatePrintf(state.*member, kind))
            state.*member = GlobalState().*member;
    }
    for (std::string* folder : {&state.ModelPath, &state.PluginsPath, &state.TextureLibraryPath, &state.PrintPathPOV}) {
        // Other code appends file names directly to these folders, so a path typed without its
        // final separator gets one.
        if (!folder->ends_with(';'))
            *folder = AddBackslash(*folder);
    }
}

} // namespace zelto
