#include "povray/export/StartFiles.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Numbers.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "povray/export/ExportListener.h"
#include "povray/export/PovText.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kRegionDecimals = 4;
constexpr int kAntialiasDecimals = 5;

const char* IniSwitch(bool on)
{
    return on ? "On" : "Off";
}

void CopyUserLines(PovText& out, const std::string& programIniFile)
{
    Stream ini;
    if (!ini.Open(programIniFile, StreamMode::Read) || !ini.FindSection("POV WININI"))
        return;
    while (ini.ReadLine() && !ini.AtSection())
        out.Plain("{}\n", ini.GetLine().substr(0, ini.GetLine().find_first_of("\r\n")));
}

/// POV-Ray counts rows from the top.
void WriteRegion(PovText& out, const RenderRegion& region)
{
    const auto write = [&](std::string_view key, int thousandths) {
        out.Plain("{} = {}\n", key, FormatNumber(thousandths / double{RenderRegion::kFull}, kRegionDecimals));
    };
    if (region.left > 0)
        write("Start_Column", region.left);
    if (region.bottom > 0)
        write("End_Row", RenderRegion::kFull - region.bottom);
    if (region.right < RenderRegion::kFull)
        write("End_Column", region.right);
    if (region.top < RenderRegion::kFull)
        write("Start_Row", RenderRegion::kFull - region.top);
}

void WriteAntialiasing(PovText& out, const GlobalState& state)
{
    if (!state.Antialiasing) {
        out.Plain("Antialias=Off\n");
        return;
    }
    out.Plain("Antialias = On\nAntialias_Threshold = {}\n", FormatNumber(state.AntialiasThreshold, kAntialiasDecimals));
    out.Plain("Jitter=On\nJitter_Amount = {}\n", FormatNumber(state.JitterRays, kAntialiasDecimals));
    out.Plain("Antialias_Depth = {}\n", state.JitterNumRays);
    out.Plain("Sampling_Method = {}\n", state.SamplingMethod);
}

/// In a batch file a single "%" would name a variable.
std::string BatchText(std::string_view text)
{
    std::string doubled;
    for (char c : text)
        doubled.append(c == '%' ? 2 : 1, c);
    return doubled;
}

} // namespace

RenderSize ApplyCameraAspect(const CZeltoDoc& document)
{
    const GlobalState& state = document.GetContext().state;
    RenderSize size = state.Resolution;
    if (const Camera* camera = document.GetCameraList().GetActive(); camera && state.UseCamAspect) {
        size.height =
            static_cast<int>(std::clamp<double>(size.width / camera->GetAspectRatio(), 1, RenderSize::kLargestSide));
    }
    return size;
}

std::string MakeRenderIni(const CZeltoDoc& document, const RenderSize& size, std::string_view sceneFileName,
                          ExportListener* listener)
{
    const GlobalState& state = document.GetContext().state;
    PovText out;
    Announce(listener, ExportPhase::IniStart, out);
    CopyUserLines(out, state.ProgramIniFile);
    out.Plain("Radiosity={}\n", IniSwitch(document.GetSettings().radiosityOn));
    out.Plain("Width = {}\nHeight = {}\n", size.width, size.height);
    WriteRegion(out, document.GetRenderRegion());
    WriteAntialiasing(out, state);
    out.Plain("Pause_When_Done = {}\n", IniSwitch(state.PauseAfterRender));
    out.Plain("Display = {}\n", IniSwitch(state.Display));
    out.Plain("Verbose = {}\n", IniSwitch(state.Verbose));
    out.Plain("Continue_Trace = {}\n", IniSwitch(state.Continue));
    out.Plain("Test_Abort = {}\n", IniSwitch(state.Interruptable));
    // Without quotes POV-Ray drops the blanks in front.
    out.Plain("Input_File_Name = {0}{1}{0}\n", sceneFileName.starts_with(' ') ? "\"" : "", sceneFileName);
    out.Plain("Output_File_Type = {}\n", state.OutputFormat);
    out.Plain("Preview_Start_Size={}\n", state.MosaicInUse ? state.MosaicBegin : 1);
    out.Plain("Preview_End_Size={}\n", state.MosaicInUse ? state.MosaicEnd : 1);
    out.Plain("Output_Alpha={}\n", IniSwitch(state.OutputAlpha));
    Announce(listener, ExportPhase::IniEnd, out);
    return out.GetText();
}

std::string MakeGoBatch(const GlobalState& state, std::string_view sceneName)
{
    return fmt::format("@echo off\n"
                       "REM\n"
                       "REM Batch file for rendering {}\n"
                       "REM\n"
                       "REM The batch file povtrace.bat should be setup to call POV-Ray on your machine.\n"
                       "REM\n"
                       "REM Typically it will contain only one line, like this\n"
                       "REM call \"{}\" %1 %2 %3 %4\n"
                       "REM\n"
                       "call povtrace /render \"{}.ini\" %1 %2 %3 %4\n",
                       BatchText(sceneName), BatchText(state.POVRayEXE),
                       BatchText(sceneName.substr(0, sceneName.rfind('.'))));
}

std::string MakeTraceBatch(const GlobalState& state)
{
    return fmt::format("@call \"{}\" %1 %2 %3 %4\n", BatchText(state.POVRayEXE));
}

} // namespace zelto
