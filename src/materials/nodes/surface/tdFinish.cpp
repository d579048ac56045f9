/*
 * Writes a finish block and carries its values to and from files and plugin records. Highlights
 * are written only where they differ from the defaults, while reflection and iridescence each hang
 * on a switch. Older streams and plugins don't know the extended reflection, so reading and both
 * plugin methods treat those fields separately.
 */
#include "materials/nodes/surface/tdFinish.h"

#include "foundation/files/Stream.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

constexpr int kExtendedReflectionVersion = 66;

/// What plugins of the first versions do not know.
void CopyExtendedReflection(const FinishValues& from, FinishValues& to)
{
    // Called after the whole struct was copied, to put back the fields that an old plugin has no
    // part in. A reflection field that such plugins don't know has to be listed here.
    to.reflectionMinimum = from.reflectionMinimum;
    to.conserveEnergy = from.conserveEnergy;
    to.fresnel = from.fresnel;
    to.reflectionFalloff = from.reflectionFalloff;
    to.reflectionExponent = from.reflectionExponent;
    to.reflectionMetallic = from.reflectionMetallic;
}

void WriteHighlights(CTextStream& out, int indent, const FinishValues& values)
{
    const FinishValues prototype;
    const auto writeChanged = [&](std::string_view keyword, double FinishValues::*value) {
        // Leaving a value out hands the choice to POV-Ray, so the defaults of FinishValues have to
        // agree with its own.
        if (values.*value != prototype.*value)
            WriteValueLine(out, indent, keyword, values.*value);
    };
    writeChanged("diffuse", &FinishValues::diffuse);
    writeChanged("brilliance", &FinishValues::brilliance);
    writeChanged("phong", &FinishValues::phong);
    writeChanged("phong_size", &FinishValues::phongSize);
    writeChanged("specular", &FinishValues::specular);
    writeChanged("roughness", &FinishValues::roughness);
    // The switch decides here, so the amount is written even when it equals the default.
    if (values.metallicOn)
        WriteValueLine(out, indent, "metallic", values.metallicAmount);
    writeChanged("crand", &FinishValues::crand);
}

void WriteReflection(CTextStream& out, int indent, const FinishValues& values)
{
    // Belongs to the finish and not to the reflection, so it stands outside the braces.
    if (values.conserveEnergy)
        out.Printf("{}conserve_energy\n", Indent(indent));
    out.Printf("{0}reflection\n{0}{{\n", Indent(indent));
    out.Printf("{}{} , {}\n", Indent(indent + 1), NumberText(values.reflectionMinimum),
               NumberText(values.reflectionMaximum));
    out.Printf("{}fresnel  {}\n", Indent(indent + 1), values.fresnel ? "on" : "off");
    WriteValueLine(out, indent + 1, "falloff ", values.reflectionFalloff);
    WriteValueLine(out, indent + 1, "exponent", values.reflectionExponent);
    WriteValueLine(out, indent + 1, "metallic", values.reflectionMetallic);
    out.Printf("{}}}\n", Indent(indent));
}

void WriteIridescence(CTextStream& out, int indent, const FinishValues& values)
{
    out.Printf("{0}irid\n{0}{{\n", Indent(indent));
    out.WriteLine(Indent(indent + 1) + NumberText(values.iridescenceAmount));
    WriteValueLine(out, indent + 1, "thickness", values.iridescenceThickness);
    out.Printf("{}turbulence ", Indent(indent + 1));
    WriteVectorText(out, values.iridescenceTurbulence);
    out.Printf("\n{}}}\n", Indent(indent));
}

} // namespace

void tdFinish::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    // True only if a child was written, and only then does a line break follow. Thus an ambient
    // color replaces the plain ambient value below.
    const auto writeColor = [&](NodeKind kind) { return ExportChildOfKind(out, indent + 1, kind) && out.WriteLine(); };

    WriteBlockHead(out, indent, "finish");
    out.WriteLine();
    if (!writeColor(NodeKind::AmbientColor))
        WriteValueLine(out, indent + 1, "ambient", values.ambient);
    WriteHighlights(out, indent + 1, values);
    if (values.reflectionOn)
        WriteReflection(out, indent + 1, values);
    writeColor(NodeKind::ReflectionColor);
    if (values.iridescenceOn)
        WriteIridescence(out, indent + 1, values);
    out.Printf("{}}}", Indent(indent));
}

void tdFinish::Read(Stream& stream)
{
    ValueNode::Read(stream);
    // Gives older files the same reflection at every angle: a maximum of 0.4 is written as `0.4 ,
    // 0.4`.
    if (stream.GetVersion() < kExtendedReflectionVersion)
        values.reflectionMinimum = values.reflectionMaximum;
    // Applies to streams of every version, so an exponent of 0 doesn't survive loading.
    if (values.reflectionExponent == 0)
        values.reflectionExponent = 1;
}

void tdFinish::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    // The record first takes all values. For an old plugin its former extended fields are then put
    // back, so that part of the record looks untouched.
    const FinishValues before = std::exchange(record.finish, values);
    if (record.version < PluginParamRecord::kExtendedVersion)
        CopyExtendedReflection(before, record.finish);
}

void tdFinish::SetParams(PluginParamRecord& record)
{
    const FinishValues before = std::exchange(values, record.finish);
    if (record.version < PluginParamRecord::kExtendedVersion) {
        // The node keeps its own extended fields, as the record of an old plugin brings no valid
        // ones.
        CopyExtendedReflection(before, values);
        // Has to follow the copy, which restores the former minimum. If the node had 0.2 to 0.5
        // and the plugin returns a maximum of 0.3, both become 0.3.
        values.reflectionMinimum = values.reflectionMaximum;
    }
}

} // namespace zelto
