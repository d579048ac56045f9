#include "povray/export/SettingsWriter.h"

#include "model/CZeltoDoc.h"
#include "povray/export/ExportRun.h"
#include "povray/export/NumberRange.h"

namespace zelto {

namespace {

const char* OnOff(bool on)
{
    return on ? "on" : "off";
}

void WritePovIncludes(ExportRun& run, const std::string& list)
{
    if (list.empty())
        return;
    run.out.Plain("\n// Scene Includes\n\n");
    for (const std::string& name : Split(list, "|"))
        run.out.Plain("#include {}\n", PovFileName(run.files.Resolve(FileKind::Include, name)));
    run.out.Plain("\n// End Scene Includes\n\n");
}

void WriteRadiosity(PovText& out, const SceneSettings& settings)
{
    out.Plain("  radiosity {{\n");
    out.Plain("    brightness       {}\n", PovNumber(settings.GetRadBrightness()));
    out.Plain("    count            {}\n", settings.GetRadCount());
    out.Plain("    error_bound      {}\n", PovNumber(settings.GetRadErrorBound()));
    out.Plain("    gray_threshold   {}\n", PovNumber(settings.GetRadGrayThreshold()));
    out.Plain("    low_error_factor {}\n", PovNumber(settings.GetRadLowErrorFactor()));
    out.Plain("    minimum_reuse    {}\n", PovNumber(settings.GetRadMinimumReuse()));
    out.Plain("    nearest_count    {}\n", settings.GetRadNearestCount());
    out.Plain("    recursion_limit  {}\n", settings.GetRadRecursionLimit());
    out.Plain("    #if (version>3.1)\n");
    out.Plain("      adc_bailout      {}\n", PovNumber(settings.GetRadAdcBailout()));
    out.Plain("      max_sample       {}\n", PovNumber(settings.GetRadMaxSample()));
    out.Plain("      media            {}\n", OnOff(settings.GetRadMedia()));
    out.Plain("      normal           {}\n", OnOff(settings.GetRadNormal()));
    out.Plain("      always_sample    {:d}\n\n", settings.GetRadAlwaysSample());
    out.Plain("      pretrace_start   {}\n", PovNumber(settings.GetRadPretraceStart()));
    out.Plain("      pretrace_end     {}\n", PovNumber(settings.GetRadPretraceEnd()));
    out.Plain("    #end\n");
    out.Plain("  }}\n");
}

void WritePhotons(PovText& out, const SceneSettings& settings)
{
    out.Plain("  photons {{\n");
    out.Plain("    adc_bailout       {}\n", PovNumber(settings.GetPhotonAdcBailout()));
    if (settings.GetPhotonSpacing() != 0.0)
        out.Plain("    spacing           {}\n", PovNumber(settings.GetPhotonSpacing()));
    else
        out.Plain("    count             {}\n", settings.GetPhotonCount());
    out.Plain("    gather            {}, {}\n", settings.GetPhotonGatherMin(), settings.GetPhotonGatherMax());
    out.Plain("    media             {}, {}\n", settings.GetPhotonMedia(), PovNumber(settings.GetPhotonMediaFactor()));
    out.Plain("    jitter            {}\n", PovNumber(settings.GetPhotonJitter()));
    out.Plain("    max_trace_level   {}\n", settings.GetPhotonMaxTraceLevel());
    out.Plain("    autostop          {}\n", PovNumber(settings.GetPhotonAutostop()));
    out.Plain("    radius            {}\n", PovNumber(settings.GetPhotonRadius()));
    out.Plain("    expand_thresholds {}, {}\n", PovNumber(settings.GetPhotonExpandIncrease()),
              PovNumber(settings.GetPhotonExpandMin()));
    out.Plain("  }}\n");
}

void WriteGlobalSettings(PovText& out, const SceneSettings& settings)
{
    out.Plain("global_settings {{\n");
    out.Plain("  adc_bailout {}\n", PovNumber(settings.GetAdcBailout()));
    out.Plain("  ambient_light {}\n", PovVector(settings.GetAmbientLight(), ","));
    out.Plain("  assumed_gamma {}\n", PovNumber(settings.GetAssumedGamma()));
    out.Plain("  hf_gray_16 {}\n", OnOff(settings.GetHfGray16()));
    out.Plain("  irid_wavelength {}\n", PovVector(settings.GetIridWavelength(), ","));
    out.Plain("  max_intersections {}\n", settings.GetMaxIntersections());
    out.Plain("  max_trace_level {}\n", settings.GetMaxTraceLevel());
    out.Plain("  number_of_waves {}\n", settings.GetNumberOfWaves());
    out.Plain("  noise_generator {}\n", settings.GetNoiseGenerator());
    out.Plain("  charset {}\n", settings.GetCharset());
    if (settings.GetRadiosityOn())
        WriteRadiosity(out, settings);
    if (settings.GetPhotonsOn())
        WritePhotons(out, settings);
    out.Plain("}}\n\n");
}

void WriteGlobalMedia(ExportRun& run, const GlobalMedia& media)
{
    const std::string name = Trim(media.name);
    if (!media.on || name.empty())
        return;
    const std::string declaration = run.materials.MediaText(name);
    if (declaration.empty())
        run.out.Plain("\n// Global media '{}' not present in Material Editor!\n\n", CommentText(name));
    else
        run.out.Plain("{}\nmedia {{ {} }}\n\n", declaration, run.materials.IdentifierOfNode(name));
}

void WriteFog(PovText& out, const Fog& fog)
{
    const bool isGroundFog = fog.GetType() == FogType::Ground;
    const FogColor& color = fog.GetColor();
    out.Plain("fog {{\n");
    out.Plain("  fog_type {}    // {}\n", static_cast<int>(fog.GetType()), isGroundFog ? "Ground Fog" : "Constant");
    out.Plain("  distance     {}\n", PovNumber(fog.GetDistance()));
    out.Plain("  color <{},{},{},{},{}>\n", PovNumber(color.red), PovNumber(color.green), PovNumber(color.blue),
              PovNumber(color.filter), PovNumber(color.transmit));
    if (!NearlyEqual(fog.GetTurbulence().Length(), 0.0)) {
        out.Plain("  turbulence   {}\n", PovVector(fog.GetTurbulence(), ","));
        out.Plain("    omega      {}\n", PovNumber(fog.GetOmega()));
        out.Plain("    lambda     {}\n", PovNumber(fog.GetLambda()));
        out.Plain("    octaves    {}\n", fog.GetOctaves());
        out.Plain("    turb_depth {}\n", PovNumber(fog.GetTurbDepth()));
    }
    if (isGroundFog) {
        out.Plain("  up           <{:g},{:g},{:g}>\n", fog.GetUp().x, fog.GetUp().y, fog.GetUp().z);
        out.Plain("  fog_offset   {}\n", PovNumber(fog.GetFogOffset()));
        out.Plain("  fog_alt      {}\n", PovNumber(fog.GetFogAlt()));
    }
    out.Plain("}}\n\n");
}

} // namespace

void WritePovGlobals(ExportRun& run)
{
    const SceneSettings& settings = run.document.GetSettings();
    run.out.Plain("\n\n/* // Scene Comment\n\n{}\n\n*/ // End Scene Comment\n\n",
                  BlockCommentText(settings.GetComment()));
    if (settings.GetIncludeFirst())
        WritePovIncludes(run, settings.GetIncludes());

    PovText globals, fogs;
    WriteGlobalSettings(globals, settings);
    const Vector3& background = settings.GetBackgroundColor();
    globals.Plain("background {{ color <{:.3f},{:.3f},{:.3f}> }}\n\n", background.x, background.y, background.z);
    if (settings.GetFogOn()) {
        for (const Fog& fog : settings.GetFogs())
            WriteFog(fogs, fog);
    }
    if (HoldsNumberOutOfRange(globals.GetText() + fogs.GetText()))
        run.numbers.NoteOutOfRange("A page of the scene's settings");

    run.out.Append(globals.GetText());
    WriteGlobalMedia(run, settings.GetGlobalMedia());
    run.out.Append(fogs.GetText());
    if (!settings.GetIncludeFirst())
        WritePovIncludes(run, settings.GetIncludes());
}

} // namespace zelto
