/*
 * Gives the same change of axes twice, as POV-Ray text and as a matrix, so both must be changed
 * together.
 */
#include "materials/nodes/patterns/Upright.h"

#include "materials/text/ValueText.h"

namespace zelto {

TextLines UprightLines(Upright how)
{
    TextLines lines;
    if (how == Upright::TurnedPicture)
        lines.Add("scale  <-1,1,1>");
    if (how != Upright::AsBuilt)
        lines.Add(how == Upright::Turned ? "rotate -90*x" : "rotate 90*x");
    return lines;
}

Matrix4 UprightMatrix(Upright how)
{
    // POV-Ray turns the other way.
    switch (how) {
    // The text's "rotate -90*x" is a turn by +90 here.
    case Upright::Turned: return MatCompose({1, 1, 1}, {90, 0, 0}, {});
    case Upright::TurnedPicture: return MatCompose({-1, 1, 1}, {-90, 0, 0}, {});
    default: return {};
    }
}

} // namespace zelto
