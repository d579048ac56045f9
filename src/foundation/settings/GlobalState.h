#pragma once

#include "foundation/Maths.h"
#include "foundation/settings/ColorScheme.h"

#include <array>
#include <utility>

namespace zelto {

struct RenderSize {
    static constexpr int kLargestSide = 65535;

    int width = 320;
    int height = 240;

    bool operator==(const RenderSize&) const = default;
};

/// The places in `GlobalState::WireframeDivs`.
struct WireDivs {
    enum : int { Sphere, Cylinder, Cone, Torus, Spotlight, Disc, Superquadric, Count };
};

/// The values of `GlobalState::ShowLocalAxis`.
struct LocalAxes {
    enum : int { None, Selected, SelectedAndDescendants, All };
};

/// The configuration of the program. Stored members bear the names of their settings.
struct GlobalState {
    /// The defaults, with the paths that follow from the two arguments. It reads no file.
    explicit GlobalState(std::string_view homeFolder = {}, std::string_view executablePath = {});

    // Modelling
    bool UseIK = false;
    int IKMaxIterations = 10;
    double IKMaxDeviation = 0.02;
    bool SnapEnabled = false;
    Vector3 SnapScale{0.1};
    Vector3 SnapRotate{5.0};
    Vector3 SnapTranslate{0.1};
    int UndoBufferSize = 50;
    bool AutoNameOnCreate = true;
    bool SwitchToModifyAfterCreate = true;
    bool SwitchToModifyAfterSelect = true;
    bool SwitchMoveModeOnLock = true;
    bool SelectOnClick = false;
    bool LeaveEditOnOK = false;

    // Scene files
    bool LoadLastScene = false;
    bool LoadStartupOnNew = false;
    int MDLThumbnailSize = 120;
    bool MDLSaveThumbnails = true;

    // Materials
    bool ReducePreview = true;
    bool UseAddMenus = false;
    bool DontAskTexOnPaste = true;
    bool UseTexRefIfSame = true;
    bool TexturePreviewNextParent = false;

    // Panes
    bool TextureProxies = true;
    int ShowLocalAxis = LocalAxes::Selected;
    double PivotProxySize = 1.0;
    std::array<int32_t, 10> WireframeDivs{10, 12, 12, 12, 12, 12, 8};
    bool ForceOpenGLSoftware = false;
    int OpenGLMaxTextureSize = 1024;
    bool OpenGLAntialiasTexture = false;
    int OpenGLBackdropSize = 512;
    bool RaytraceToOpenGLBackdrop = false;
    int RefreshRateOpenGLBackdrop = 20;
    bool RenderToBackdrop = true;
    std::optional<int> AlignBitmaps;
    std::optional<bool> BitmapSwapGreenAndBlue;

    // Export and rendering
    bool CheckTexturesBeforeExport = true;
    bool AskBeforeExport = false;
    bool ExportMeshAsMesh2 = true;
    RenderSize Resolution;
    bool Antialiasing = false;
    double AntialiasThreshold = 0;
    double JitterRays = 0;
    int JitterNumRays = 1;
    int SamplingMethodDepth = 1;
    int SamplingMethod = 1;
    bool PauseAfterRender = false;
    bool MosaicInUse = false;
    int MosaicBegin = 32;
    int MosaicEnd = 2;
    bool Display = true;
    bool Interruptable = true;
    bool Verbose = false;
    bool Continue = false;
    int MaxTraceLevel = 5;
    bool UseCamAspect = true;
    bool OutputAlpha = false;
    std::string OutputFormat = "N";

    // Paths; folders end with a separator
    std::string ModelPath;
    std::string StartupScene;
    std::string PluginsPath;
    std::string TextureLibraryPath;
    std::string IncludeFilePOV;
    std::string PrintPathPOV;
    std::string POVRayEXE;
    std::string HelpFile = "ZeltoWin.chm";

    // printf formats, to be used through `TranslatePrintf` only
    std::string FormatInt = "%d";
    std::string FormatLong = "%ld";
    std::string FormatFloat = "%0.5f";
    std::string FormatDouble = "%0.5f";

    // Colors; set them through the functions below
    std::string ColorScheme = "Default";
    std::string ColorPalette = "Default";
    zelto::ColorScheme SchemeColors;
    ColorTable PickerColourTable;

    // Not stored
    std::string HomeFolder;
    std::string ExecutablePath;
    std::string ProgramIniFile;
    std::string ColorFile;
    double SpecularLevel = 0.3;
    double Shininess = 64;
    double NormalLength = 0.2;
    int TargetPOVVersion = 35; ///< In tenths.
    /// Character code and replacement code.
    std::vector<std::pair<uint16_t, uint16_t>> TrueTypeCharMapping;

    Color GetColor(std::string_view section, std::string_view entry) const { return SchemeColors.Get(section, entry); }
    /// A scheme that the color file lacks leaves the colors as they were.
    void SetColorScheme(std::string_view name);
    void SetColorPalette(std::string_view name);
    std::optional<std::vector<std::string>> ListColorSchemes() const { return ListSchemesOf(ColorFile); }
    std::optional<std::vector<std::string>> ListColorPalettes() const { return ListPalettesOf(ColorFile); }

    bool operator==(const GlobalState&) const = default;
};

} // namespace zelto
