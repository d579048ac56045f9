/*
 * Stores how a surface reflects light and moves those values between the node, streams, plugin
 * records and POV-Ray code. Read and Write have to keep the same field order, and the stream
 * version decides which groups of fields are present. Older streams and plugins know one
 * reflection amount instead of a range, which Read, GetParams and SetParams each make up for.
 * Ambient and reflection colors are child nodes that export places among the finish's own values.
 */
#include "materials/nodes/tdFinish.h"

#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/RecordFields.h"
#include "materials/text/CTextStream.h"
#include "materials/text/PovText.h"

namespace zelto {

namespace {

// Streams up to and including this version carry refraction values inside the finish.
constexpr int kLastRefractionVersion = 50;
constexpr int kExtendedReflectionVersion = 66;

/// What plugins of the first versions do not know.
void CopyExtendedReflection(const FinishValues& from, FinishValues& to)
{
    // The upper limit and the reflection switch are not copied, since the first plugins do know
    // them.
    to.reflectionMinimum = from.reflectionMinimum;
    to.conserveEnergy = from.conserveEnergy;
    to.fresnel = from.fresnel;
    to.reflectionFalloff = from.reflectionFalloff;
    to.reflectionExponent = from.reflectionExponent;
    to.reflectionMetallic = from.reflectionMetallic;
}

void WriteHighlights(CTextStream& out, int indent, const FinishValues& values)
{
    // A value equal to that of a default-built FinishValues is left out, so changing a default
    // there also changes which lines appear here.
    const FinishValues prototype;
    const auto writeChanged = [&](std::string_view keyword, double FinishValues::*value) {
        if (values.*value != prototype.*value)
            WriteValueLine(out, indent, keyword, values.*value);
    };
    writeChanged("diffuse", &FinishValues::diffuse);
    writeChanged("brilliance", &FinishValues::brilliance);
    writeChanged("phong", &FinishValues::phong);
    writeChanged("phong_size", &FinishValues::phongSize);
    writeChanged("specular", &FinishValues::specular);
    writeChanged("roughness", &FinishValues::roughness);
    // Metallic goes by its switch and not by its amount, so it is written even at the default
    // amount.
    if (values.metallicOn)
        WriteValueLine(out, indent, "metallic", values.metallicAmount);
    writeChanged("crand", &FinishValues::crand);
}

void WriteReflection(CTextStream& out, int indent, const FinishValues& values)
{
    // In POV-Ray conserve_energy belongs to the finish itself, so it stands before the reflection
    // block and not inside it.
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

std::vector<NodeKind> tdFinish::CollectChildKinds(NodeKind) const
{
    std::vector<NodeKind> kinds;
    AddChildKindIfAbsent(NodeKind::AmbientColor, kinds);
    AddChildKindIfAbsent(NodeKind::ReflectionColor, kinds);
    return kinds;
}

int tdFinish::ChildInsertIndex(const CTreeData& child, NodeKind) const
{
    // A reflection color goes behind an ambient one at index 1, or to 0 if there is none.
    return child.GetKind() == NodeKind::ReflectionColor && HasChild(NodeKind::AmbientColor) ? 1 : 0;
}

void tdFinish::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    // The result tells whether such a child exists, so that a plain value can be written in its
    // place.
    const auto writeColor = [&](NodeKind kind) {
        if (!HasChild(kind))
            return false;
        ExportChild(out, indent + 1, GetItem()->GetChild(GetItem()->IndexOfChildKind(kind)));
        out.WriteLine();
        return true;
    };

    WriteBlockHead(out, indent, "finish");
    out.WriteLine();
    if (!writeColor(NodeKind::AmbientColor))
        WriteValueLine(out, indent + 1, "ambient", values.ambient);
    WriteHighlights(out, indent + 1, values);
    if (values.reflectionOn)
        WriteReflection(out, indent + 1, values);
    // No plain value replaces a missing reflection color, so the result is ignored. The child is
    // written even when reflectionOn is unset.
    writeColor(NodeKind::ReflectionColor);
    if (values.iridescenceOn)
        WriteIridescence(out, indent + 1, values);
    out.Printf("{}}}", Indent(indent));
}

bool tdFinish::IsEqual(const CTexData& other) const
{
    return CTexData::IsEqual(other) && values.IsEqual(static_cast<const tdFinish&>(other).values);
}

void tdFinish::Read(Stream& stream)
{
    CTexData::Read(stream);
    FinishValues& v = values;
    ReadFields(stream, v.ambient, v.diffuse, v.brilliance, v.phong, v.phongSize, v.specular, v.roughness, v.metallicOn,
               v.metallicAmount, v.reflectionOn, v.reflectionMaximum);
    if (stream.GetVersion() <= kLastRefractionVersion) {
        // These fields lie in the middle of the old layout and must be consumed, or the
        // iridescence values after them would be read from the wrong place. The leading flag is
        // dropped, the rest goes to legacyInterior.
        InteriorValues& old = legacyInterior;
        bool unused = false;
        ReadFields(stream, unused, old.ior, old.causticsOn, old.caustics, old.fadeOn, old.fadeDistance, old.fadePower);
    }
    ReadFields(stream, v.iridescenceOn, v.iridescenceAmount, v.iridescenceThickness, v.iridescenceTurbulence, v.crand);

    // Both limits start equal for streams that have one amount: a stored 0.4 gives a range from
    // 0.4 to 0.4. From version 66 on, the next read replaces the lower limit.
    v.reflectionMinimum = v.reflectionMaximum;
    if (stream.GetVersion() >= kExtendedReflectionVersion)
        ReadFields(stream, v.reflectionMinimum, v.conserveEnergy, v.fresnel, v.reflectionFalloff, v.reflectionExponent,
                   v.reflectionMetallic);
    if (v.reflectionExponent == 0)
        v.reflectionExponent = 1;
}

void tdFinish::Write(Stream& stream) const
{
    CTexData::Write(stream);
    const FinishValues& v = values;
    // Writes the newest layout without asking for a version: no refraction group, and the extended
    // reflection fields in every case.
    WriteFields(stream, v.ambient, v.diffuse, v.brilliance, v.phong, v.phongSize, v.specular, v.roughness, v.metallicOn,
                v.metallicAmount, v.reflectionOn, v.reflectionMaximum);
    WriteFields(stream, v.iridescenceOn, v.iridescenceAmount, v.iridescenceThickness, v.iridescenceTurbulence, v.crand);
    WriteFields(stream, v.reflectionMinimum, v.conserveEnergy, v.fresnel, v.reflectionFalloff, v.reflectionExponent,
                v.reflectionMetallic);
}

void tdFinish::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    // The record's former finish is kept so that, for an older plugin, its extended fields can be
    // put back as they were.
    const FinishValues before = std::exchange(record.finish, values);
    if (record.version < PluginParamRecord::kExtendedVersion)
        CopyExtendedReflection(before, record.finish);
}

void tdFinish::SetParams(const PluginParamRecord& record)
{
    const FinishValues before = std::exchange(values, record.finish);
    if (record.version < PluginParamRecord::kExtendedVersion) {
        CopyExtendedReflection(before, values);
        // The lower limit follows the one amount the plugin knows. If the node had 0.1 to 0.5 and
        // the plugin returns 0.8, the result is 0.8 to 0.8, not 0.1 to 0.8.
        values.reflectionMinimum = values.reflectionMaximum;
    }
}

} // namespace zelto
