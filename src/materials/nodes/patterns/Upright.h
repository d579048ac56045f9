#pragma once

#include "foundation/Maths.h"

namespace zelto {

class TextLines;

/// POV-Ray builds some patterns around y, and wraps pictures around y in a left-handed world. In the panes they stand
/// around z.
enum class Upright { AsBuilt, Turned, TurnedPicture };

/// Where a node's text sets its pattern upright, with all that the pattern chooses from.
enum class UprightPlace { BeforeTransformations, Last, Nowhere };

/// The lines that set such a pattern upright.
TextLines UprightLines(Upright how);
/// What these lines do to a point.
Matrix4 UprightMatrix(Upright how);

} // namespace zelto
