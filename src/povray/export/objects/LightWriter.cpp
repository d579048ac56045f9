#include "povray/export/objects/LightWriter.h"

#include "model/objects/groups/Group.h"
#include "model/objects/lights/AreaLight.h"
#include "model/objects/lights/SpotLight.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/ModifierWriter.h"

#include <algorithm>

namespace zelto {

namespace {

/// It is only declared for the sake of references, and no group will place it.
bool NeedsPlacing(const ExportRun& run, const Light& light)
{
    return !light.GetParent() && run.IsReferredTo(light) && light.IsExported();
}

} // namespace

void LightWriter::WritePovLight(Object& object)
{
    m_run.WriteChecked(object, [&] { object.Accept(*this); });
}

void LightWriter::VisitGroup(Group& group)
{
    for (const auto& member : group.GetChildList()) {
        if (member->IsExported())
            WritePovLight(*member);
    }
}

void LightWriter::VisitLight(Light& light)
{
    if (m_run.MustDeclare(light))
        m_run.out.Plain("#declare {} = light_source {{\n", m_run.IdentifierOf(light));
    else
        m_run.out.Plain("light_source {{   // {}\n", ExportRun::LabelOf(light));
    WriteBody(light);
    WriteTail(light);
    Close(light);
}

void LightWriter::VisitSpotLight(SpotLight& light)
{
    PovText& out = m_run.out;
    Open(light, "Spotlight");
    WriteBody(light);
    out.Plain("  spotlight\n");
    // Only the direction counts, and one that is rounded to nothing leaves all dark.
    out.Plain("    point_at  <0.0, 0.0, {:.3f}>\n", -std::max(light.GetAimDistance(), 0.001));
    out.Plain("    falloff    {:.3f}  // outer radius (in deg)\n", light.GetFalloff());
    out.Plain("    radius     {:.3f}  // inner radius\n", light.GetRadius());
    out.Plain("    tightness  {:.3f}\n", light.GetTightness());
    WriteTail(light);
    Close(light);
}

void LightWriter::VisitAreaLight(AreaLight& light)
{
    PovText& out = m_run.out;
    Open(light, "Arealight");
    WriteBody(light);
    out.Plain("  area_light <{:.3f}, 0.000, 0.000>, <0.000, 2.000, 0.000>, {}, {}\n",
              light.GetSize1() == 1 ? AreaLight::kSingleColumnWidth : 2.0, light.GetSize1(), light.GetSize2());
    out.Plain("  adaptive {}\n", light.GetAdaptive());
    if (light.GetJitter())
        out.Plain("  jitter\n");
    // POV-Ray refuses a single row that is circular, and takes an oriented light for circular.
    const bool canBeRound = light.GetSize1() > 1 && light.GetSize2() > 1;
    if (light.GetOrient() && canBeRound)
        out.Plain("  orient\n");
    if (light.GetCircular() && canBeRound)
        out.Plain("  circular\n");
    WriteTail(light);
    if (NeedsPlacing(m_run, light))
        out.Plain("\n\nobject {{ {} }}\n", m_run.IdentifierOf(light));
    out.Plain("\n\n");
}

void LightWriter::Open(const Light& light, const char* kind)
{
    if (m_run.MustDeclare(light))
        m_run.out.Plain("#declare {} = ", m_run.IdentifierOf(light));
    m_run.out.Plain("light_source {{   // {} {}\n", kind, CommentText(light.GetName()));
}

/// Place and color.
void LightWriter::WriteBody(const Light& light)
{
    const LightColor& color = light.GetColor();
    m_run.out.Plain("  <0.0, 0.0, 0.0>\n  color rgb <{:.3f}, {:.3f}, {:.3f}>", color.red, color.green, color.blue);
    if (!NearlyEqual(color.multiplier, 1.0))
        m_run.out.Plain("*{:.4f}", color.multiplier);
    m_run.out.Plain("\n");
}

/// What all kinds end with, up to the closing brace.
void LightWriter::WriteTail(const Light& light)
{
    PovText& out = m_run.out;
    if (light.GetShadowless())
        out.Plain("  shadowless\n");
    if (light.GetFadeDistance() > 0.0) {
        out.Plain("  fade_distance  {}\n", PovNumber(light.GetFadeDistance()));
        out.Plain("  fade_power {}\n", PovNumber(light.GetFadePower()));
    }
    if (!light.GetMediaInteraction())
        out.Plain("  media_interaction off\n");
    if (light.GetMediaAttenuation())
        out.Plain("  media_attenuation on\n");
    out.Indent();
    WritePovModifiers(m_run, light);
    out.Outdent();
    out.Plain("}}\n");
    m_run.SetDeclared(light);
    m_run.ProgressStep();
}

void LightWriter::Close(const Light& light)
{
    m_run.out.Plain("\n");
    if (NeedsPlacing(m_run, light))
        m_run.out.Plain("object {{ {} }}\n\n", m_run.IdentifierOf(light));
}

} // namespace zelto
