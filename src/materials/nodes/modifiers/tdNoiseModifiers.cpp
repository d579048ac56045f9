/*
 * Compares pattern modifiers and writes them as plain lines without a block of their own. Values
 * equal to the prototype are left out. The node keeps a turbulence number and a turbulence vector
 * side by side, and a switch picks the one that is written.
 */
#include "materials/nodes/modifiers/tdNoiseModifiers.h"

#include "materials/nodes/Keywords.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

bool tdNoiseModifiers::IsEqual(const CTexData& other) const
{
    // The base comparison lets reals differ by 1e-6, but the exponent has to match exactly: 2 and
    // 2.0000001 make two nodes unequal.
    return ValueNode::IsEqual(other) &&
           values.polyExponent == static_cast<const tdNoiseModifiers&>(other).values.polyExponent;
}

void tdNoiseModifiers::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    using V = NoiseModifierValues;
    TextLines lines;
    if (values.turbulenceIsVector)
        lines.AddChanged("turbulence", values, &V::turbulenceVector);
    else
        lines.AddChanged("turbulence", values, &V::turbulence);
    lines.AddChanged("octaves", values, &V::octaves);
    lines.AddChanged("omega", values, &V::omega);
    lines.AddChanged("lambda", values, &V::lambda);
    lines.AddChanged("frequency", values, &V::frequency);
    lines.AddChanged("phase", values, &V::phase);

    // A poly wave with the exponent 1 goes on to the next branch and gets its keyword without a
    // number. A wave without a keyword writes nothing.
    if (values.waveType == WaveType::Poly && values.polyExponent != V().polyExponent)
        lines.Add("poly_wave", values.polyExponent);
    else if (const std::string_view wave = KeywordOf(kWaveNames, values.waveType); !wave.empty())
        lines.Add(fmt::format("{}_wave", wave));
    lines.Write(out, indent, WriteWithComment(out, Indent(indent)));
}

} // namespace zelto
