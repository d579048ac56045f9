#pragma once

#include "materials/ExportContext.h"
#include "materials/tree/CTreeItem.h"

namespace zelto {

/// The item with all below it, for pasting, and its POV-Ray text for other programs.
void CopyToClipboard(const CTreeItem& item, const FileResolver& resolveFile);
bool HasTextureOnClipboard();
/// Null when the clipboard holds none, or a damaged one.
TreeItemPtr PasteFromClipboard();

} // namespace zelto
