/*
 * Writes a transformation as lines of text and builds its matrix. Scale, rotation and translation
 * keep this order in both, since another order would move the object elsewhere. Steps that change
 * nothing are left out of the text.
 */
#include "materials/nodes/modifiers/tdTrafo.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

/// "keyword 5.0 * z" for a vector along one axis, and nothing for a zero.
void AddMovement(TextLines& lines, std::string_view keyword, const Vector3& vector)
{
    // With one axis in use the other two are zero, so the sum below is that axis's value: 0, -3, 0
    // gives -3 and y. A zero negated by the caller still equals 0 and doesn't count.
    const int axesUsed = (vector.x != 0) + (vector.y != 0) + (vector.z != 0);
    if (axesUsed == 1) {
        const char axis = vector.x != 0 ? 'x' : vector.y != 0 ? 'y' : 'z';
        lines.Add(fmt::format("{} {} * {}", keyword, NumberText(vector.x + vector.y + vector.z), axis));
    } else if (axesUsed > 1) {
        lines.Add(fmt::format("{}    {}", keyword, VectorText(vector)));
    }
}

} // namespace

void tdTrafo::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    const Vector3& scale = values.scale;
    TextLines lines;
    // 2, 2, 2 is written as a single number, 1, 1, 2 as a vector, and 1, 1, 1 not at all.
    if (scale.x != scale.y || scale.y != scale.z)
        lines.Add("scale ", scale);
    else if (scale.x != 1)
        lines.Add("scale ", scale.x);
    // POV-Ray turns the other way.
    AddMovement(lines, "rotate", -values.rotate);
    AddMovement(lines, "translate", values.translate);
    lines.Write(out, indent, WriteWithComment(out, Indent(indent)));
}

Matrix4 MatrixFromTrafo(const tdTrafo& trafo)
{
    // The angles go in with their stored sign; only the text has them negated.
    return MatCompose(trafo.values.scale, trafo.values.rotate, trafo.values.translate);
}

} // namespace zelto
