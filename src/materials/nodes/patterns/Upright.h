#pragma once

#include "materials/text/ValueText.h"

namespace zelto {

class CTexData;
class CTreeItem;

/// POV-Ray builds some patterns around y, and wraps pictures around y in a left-handed world. In the panes they stand
/// around z.
enum class Upright { AsBuilt, Turned, TurnedPicture };

/// The lines behind such a pattern that set it upright.
TextLines UprightLines(Upright how);
/// With the pattern POV-Ray turns all that it chooses from. These lines at the end of `element` turn that back; none
/// when it looks the same from everywhere.
TextLines TurnBackLines(Upright how, const CTreeItem& element);
/// Writes a child that is a block of its own, with these lines in it.
void ExportTurnedBack(CTextStream& out, int indent, const CTexData& parent, const CTreeItem& element, Upright how);

} // namespace zelto
