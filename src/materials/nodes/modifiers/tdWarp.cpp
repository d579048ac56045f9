/*
 * Turns the values of a warp into the text of POV-Ray warp blocks. BlocksOf picks a builder by the
 * warp type, and the builders only collect lines; ExportPOVFull then puts the head, the depth and
 * the end around each set. Black hole and turbulence give one block, a repeat up to three, and an
 * unknown type gives none, so nothing is written for it.
 */
#include "materials/nodes/modifiers/tdWarp.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

using V = WarpValues;

TextLines BlackHoleLines(const WarpValues& values)
{
    TextLines lines;
    lines.Add(fmt::format("black_hole {} ,  {}", VectorText(values.center), NumberText(values.radius)));
    lines.AddChanged("falloff", values, &V::falloff);
    lines.AddChanged("strength", values, &V::strength);
    lines.AddChanged("repeat", values, &V::repeatVector);
    lines.AddChanged("turbulence", values, &V::turbulenceVector);
    if (values.inverse)
        lines.Add("inverse ");
    return lines;
}

/// POV-Ray repeats along exactly one axis, so each axis gets a block of its own.
std::vector<TextLines> RepeatBlocks(const WarpValues& values)
{
    // A direction of <2, 0, 3> gives two blocks, one with <2, 0, 0> and one with <0, 0, 3>, both
    // with the same offset and flip. A direction of zero gives no block at all.
    std::vector<TextLines> blocks;
    for (double Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        if (IsWrittenAsZero(values.repeatDirection.*axis))
            continue;
        Vector3 direction;
        direction.*axis = values.repeatDirection.*axis;
        // The reference holds only until the next emplace_back, so it must not outlive this turn
        // of the loop.
        TextLines& lines = blocks.emplace_back();
        lines.Add("repeat", direction);
        lines.AddChanged("offset", values, &V::offset);
        lines.AddChanged("flip", values, &V::flip);
    }
    return blocks;
}

TextLines TurbulenceLines(const WarpValues& values)
{
    TextLines lines;
    // Where the octaves are left out, their line stays empty.
    lines.Add("turbulence " + VectorText(values.warpTurbulence) + (values.octaves == V().octaves ? "\n" : ""));
    lines.AddChanged("octaves", values, &V::octaves);
    lines.AddChanged("omega", values, &V::omega);
    lines.AddChanged("lambda", values, &V::lambda);
    return lines;
}

std::vector<TextLines> BlocksOf(const WarpValues& values)
{
    switch (values.warpType) {
    case WarpType::BlackHole: return {BlackHoleLines(values)};
    case WarpType::Repeat: return RepeatBlocks(values);
    case WarpType::Turbulence: return {TurbulenceLines(values)};
    default: return {};
    }
}

} // namespace

void tdWarp::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    bool lineStarted = false;
    for (const TextLines& lines : BlocksOf(values)) {
        // The exchange yields the old value: the first block goes on where the caller stands, and
        // each later one begins a new line.
        if (std::exchange(lineStarted, true))
            out.WriteLine();
        WriteBlockHead(out, indent, "warp");
        lines.Write(out, indent + 1, true);
        WriteBlockEnd(out, indent);
    }
}

} // namespace zelto
