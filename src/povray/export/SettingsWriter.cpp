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
    out.Plain("    brightness       {}\n", PovNumber(settings.radBrightness));
    out.Plain("    count            {}\n", settings.radCount);
    out.Plain("    error_bound      {}\n", PovNumber(settings.radErrorBound));
    out.Plain("    gray_threshold   {}\n", PovNumber(settings.radGrayThreshold));
    out.Plain("    low_error_factor {}\n", PovNumber(settings.radLowErrorFactor));
    out.Plain("    minimum_reuse    {}\n", PovNumber(settings.radMinimumReuse));
    out.Plain("    nearest_count    {}\n", settings.radNearestCount);
    out.Plain("    recursion_limit  {}\n", settings.radRecursionLimit);
    out.Plain("    #if (version>3.1)\n");
    out.Plain("      adc_bailout      {}\n", PovNumber(settings.radAdcBailout));
    out.Plain("      max_sample       {}\n", PovNumber(settings.radMaxSample));
    out.Plain("      media            {}\n", OnOff(settings.radMedia));
    out.Plain("      normal           {}\n", OnOff(settings.radNormal));
    out.Plain("      always_sample    {:d}\n\n", settings.radAlwaysSample);
    out.Plain("      pretrace_start   {}\n", PovNumber(settings.radPretraceStart));
    out.Plain("      pretrace_end     {}\n", PovNumber(settings.radPretraceEnd));
    out.Plain("    #end\n");
    out.Plain("  }}\n");
}

void WritePhotons(PovText& out, const SceneSettings& settings)
{
    out.Plain("  photons {{\n");
    out.Plain("    adc_bailout       {}\n", PovNumber(settings.photonAdcBailout));
    if (settings.photonSpacing != 0.0)
        out.Plain("    spacing           {}\n", PovNumber(settings.photonSpacing));
    else
        out.Plain("    count             {}\n", settings.photonCount);
    out.Plain("    gather            {}, {}\n", settings.photonGatherMin, settings.photonGatherMax);
    out.Plain("    media             {}, {}\n", settings.photonMedia, PovNumber(settings.photonMediaFactor));
    out.Plain("    jitter            {}\n", PovNumber(settings.photonJitter));
    out.Plain("    max_trace_level   {}\n", settings.photonMaxTraceLevel);
    out.Plain("    autostop          {}\n", PovNumber(settings.photonAutostop));
    out.Plain("    radius            {}\n", PovNumber(settings.photonRadius));
    out.Plain("    expand_thresholds {}, {}\n", PovNumber(settings.photonExpandIncrease),
              PovNumber(settings.photonExpandMin));
    out.Plain("  }}\n");
}

void WriteGlobalSettings(PovText& out, const SceneSettings& settings)
{
    out.Plain("global_settings {{\n");
    out.Plain("  adc_bailout {}\n", PovNumber(settings.adcBailout));
    out.Plain("  ambient_light {}\n", PovVector(settings.ambientLight, ","));
    out.Plain("  assumed_gamma {}\n", PovNumber(settings.assumedGamma));
    out.Plain("  hf_gray_16 {}\n", OnOff(settings.hfGray16));
    out.Plain("  irid_wavelength {}\n", PovVector(settings.iridWavelength, ","));
    out.Plain("  max_intersections {}\n", settings.maxIntersections);
    out.Plain("  max_trace_level {}\n", settings.maxTraceLevel);
    out.Plain("  number_of_waves {}\n", settings.numberOfWaves);
    out.Plain("  noise_generator {}\n", settings.noiseGenerator);
    out.Plain("  charset {}\n", settings.charset);
    if (settings.radiosityOn)
        WriteRadiosity(out, settings);
    if (settings.photonsOn)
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
    const bool isGroundFog = fog.type == FogType::Ground;
    const FogColor& color = fog.color;
    out.Plain("fog {{\n");
    out.Plain("  fog_type {}    // {}\n", static_cast<int>(fog.type), isGroundFog ? "Ground Fog" : "Constant");
    out.Plain("  distance     {}\n", PovNumber(fog.distance));
    out.Plain("  color <{},{},{},{},{}>\n", PovNumber(color.red), PovNumber(color.green), PovNumber(color.blue),
              PovNumber(color.filter), PovNumber(color.transmit));
    if (!NearlyEqual(fog.turbulence.Length(), 0.0)) {
        out.Plain("  turbulence   {}\n", PovVector(fog.turbulence, ","));
        out.Plain("    omega      {}\n", PovNumber(fog.omega));
        out.Plain("    lambda     {}\n", PovNumber(fog.lambda));
        out.Plain("    octaves    {}\n", fog.octaves);
        out.Plain("    turb_depth {}\n", PovNumber(fog.turbDepth));
    }
    if (isGroundFog) {
        out.Plain("  up           <{:g},{:g},{:g}>\n", fog.up.x, fog.up.y, fog.up.z);
        out.Plain("  fog_offset   {}\n", PovNumber(fog.fogOffset));
        out.Plain("  fog_alt      {}\n", PovNumber(fog.fogAlt));
    }
    out.Plain("}}\n\n");
}

} // namespace

void WritePovGlobals(ExportRun& run)
{
    const SceneSettings& settings = run.document.GetSettings();
    run.out.Plain("\n\n/* // Scene Comment\n\n{}\n\n*/ // End Scene Comment\n\n", BlockCommentText(settings.comment));
    if (settings.includeFirst)
        WritePovIncludes(run, settings.includes);

    PovText globals, fogs;
    WriteGlobalSettings(globals, settings);
    const Vector3& background = settings.backgroundColor;
    globals.Plain("background {{ color <{:.3f},{:.3f},{:.3f}> }}\n\n", background.x, background.y, background.z);
    if (settings.fogOn) {
        for (const Fog& fog : settings.fogs)
            WriteFog(fogs, fog);
    }
    if (HoldsNumberOutOfRange(globals.GetText() + fogs.GetText()))
        run.numbers.NoteOutOfRange("A page of the scene's settings");

    run.out.Append(globals.GetText());
    WriteGlobalMedia(run, settings.globalMedia);
    run.out.Append(fogs.GetText());
    if (!settings.includeFirst)
        WritePovIncludes(run, settings.includes);
}

} // namespace zelto
