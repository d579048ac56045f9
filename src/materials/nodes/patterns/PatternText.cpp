/*
 * Writes a pattern's name and parameters as POV-Ray text. WritePatternText switches on the pattern
 * type, collects the lines, with helpers for the patterns that have options of their own, and
 * writes them in one go at the end. The bump depth is made once as a piece of text and handed to
 * the patterns that can carry it. Values that POV-Ray could not take are left out instead of being
 * corrected.
 */
#include "materials/nodes/patterns/PatternText.h"

#include "materials/nodes/Keywords.h"
#include "materials/nodes/MappingOutlines.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

std::string CrackleText(const PatternValues& values)
{
    // Only the parameter of the chosen option is written; the values of the others stay in the
    // node without showing in the text.
    switch (values.crackleOption) {
    case CrackleOption::Form: return "crackle form " + VectorText(values.crackleForm);
    case CrackleOption::Metric: return "crackle metric " + NumberText(values.crackleMetric);
    case CrackleOption::Offset: return "crackle offset " + NumberText(values.crackleOffset);
    case CrackleOption::Solid: return "crackle solid";
    default: return "crackle";
    }
}

std::string GradientText(const Vector3& gradient)
{
    // The axis is an index from 0 to 2 into the letters, so 1 gives "gradient y". A direction
    // without such an axis is written as a vector with one decimal, as in "gradient <1.0, 0.5,
    // 0.0>".
    if (const std::optional<int> axis = GetGradientAxis(gradient))
        return fmt::format("gradient {}", "xyz"[*axis]);
    return fmt::format("gradient <{:.1f}, {:.1f}, {:.1f}>", gradient.x, gradient.y, gradient.z);
}

/// Where POV-Ray divides by the factor as a whole number of 32 bits, it dies of those that become 0.
bool TakesExterior(int type, double factor)
{
    switch (type) {
    // A factor of 0.5 or -0.5 would be cut to 0 and is refused, while 1.5 becomes 1 and passes.
    // The upper limit keeps the factor within 32 bits.
    case 7: return std::abs(factor) >= 1 && std::abs(factor) < INT32_MAX;
    case 8: return factor >= 0 && factor < INT32_MAX;
    // Types 0 to 6 take any factor. Negative types and those above 8 get no exterior line.
    default: return type >= 0 && type < 7;
    }
}

void AddFractal(TextLines& lines, const PatternValues& values, const std::string& depth)
{
    // The magnet stands before the kind, as in "magnet 1 mandel 50". A number other than 1 or 2
    // adds nothing here.
    const std::string magnet = values.magnet == 1 || values.magnet == 2 ? fmt::format("magnet {} ", values.magnet) : "";
    if (values.fractalKind == FractalKind::Mandel)
        lines.Add(fmt::format("{}mandel {}{} ", magnet, values.iterations, depth));
    else if (values.fractalKind == FractalKind::Julia)
        lines.Add(fmt::format("{}julia <{}, {}> , {}{} ", magnet, NumberText(values.juliaParam.x),
                              NumberText(values.juliaParam.y), values.iterations, depth));
    // The exponent belongs to the plain fractals only, so magnets 1 and 2 are written without it.
    if (values.magnet == 0)
        lines.Add("exponent", values.exponent);
    if (TakesExterior(values.exteriorType, values.exteriorFactor))
        lines.Add(fmt::format("exterior {} , {} ", values.exteriorType, NumberText(values.exteriorFactor)));
    if (values.interiorType >= 0 && values.interiorType <= 6)
        lines.Add(fmt::format("interior {} , {} ", values.interiorType, NumberText(values.interiorFactor)));
}

void AddSlope(TextLines& lines, const PatternValues& values)
{
    const auto isZero = [](const Vector3& v) {
        return IsWrittenAsZero(v.x) && IsWrittenAsZero(v.y) && IsWrittenAsZero(v.z);
    };
    // Both limits are written as soon as one differs from zero, so 0 and 0.5 still give a pair;
    // two zeros give an empty text. The gap is what parts the pair from the text before it.
    const auto limits = [](std::string_view gap, double low, double high) {
        return low != 0 || high != 0 ? fmt::format("{}, {} , {}", gap, NumberText(low), NumberText(high)) : "";
    };
    // POV-Ray needs one of the two.
    const bool aimless = isZero(values.slopeDirection) && isZero(values.altitude);
    // With neither a direction nor an altitude, the direction of a default PatternValues steps in.
    const Vector3 direction = aimless ? PatternValues().slopeDirection : values.slopeDirection;
    const std::string altitudeLimits = limits("", values.altitudeLow, values.altitudeHigh);

    lines.Add("slope");
    // The braces are plain lines of the same list, so what stands between them brings its own
    // Indent(1) on top of the depth that Write adds to all lines.
    lines.Add("{");
    lines.Add(Indent(1) + VectorText(direction) + limits(" ", values.slopeLow, values.slopeHigh));
    // Limits alone are enough for this line, because they can only be written behind an altitude
    // vector.
    if (values.altitude != Vector3() || !altitudeLimits.empty())
        lines.Add(fmt::format("{}altitude {} {}", Indent(1), VectorText(values.altitude), altitudeLimits));
    lines.Add("}");
}

} // namespace

bool TakesBumpDepth(PatternType type)
{
    using enum PatternType;
    // These four are the cases in WritePatternText that do not append the depth. The two places
    // must change together, or a depth would be promised that never gets written.
    return type != Crackle && type != Facets && type != Slope && type != DensityFile;
}

void WritePatternText(CTextStream& out, int indent, const PatternValues& values, bool withBumpDepth,
                      std::string_view quotedDensityFile)
{
    const std::string keyword(KeywordOf(kPatternNames, values.type));
    // Without a bump depth this is empty, so the cases below can append it without asking.
    const std::string depth = withBumpDepth ? " , " + NumberText(values.bumpAmount) : "";
    TextLines lines;
    switch (values.type) {
        using enum PatternType;
    case Agate:
        lines.Add(keyword + depth);
        lines.Add("agate_turb", values.agateTurb);
        break;
    case Crackle: lines.Add(CrackleText(values)); break;
    case Gradient: lines.Add(GradientText(values.gradient) + depth); break;
    case Fractal: AddFractal(lines, values, depth); break;
    case Spiral1:
    case Spiral2: lines.Add(fmt::format("{} {}{}", keyword, values.arms, depth)); break;
    case Quilted:
        lines.Add(keyword + depth);
        lines.Add("control0", values.control0);
        lines.Add("control1", values.control1);
        break;
    case DensityFile:
        lines.Add(fmt::format("{} df3 {}{}", keyword, quotedDensityFile,
                              values.df3Interpolate != 0 ? fmt::format(" interpolate {}", values.df3Interpolate) : ""));
        break;
    case Facets:
        lines.Add(fmt::format("{} coords {}  size {} metric {}", keyword, NumberText(values.facetsCoords),
                              NumberText(values.facetsSize), NumberText(values.facetsMetric)));
        break;
    case Slope: AddSlope(lines, values); break;
    default:
        // An unknown type has no keyword. Without this test its depth could be left standing alone
        // in the text.
        if (!keyword.empty())
            lines.Add(keyword + depth);
    }
    lines.Write(out, indent);
}

} // namespace zelto
