#pragma once

#include "materials/tree/CTreeItem.h"

#include <string>

namespace zelto {

class CTextStream;

/// Gives the POV-Ray identifier of a node's name, and the same one whenever it is asked for that name.
/// Without one, `MakePOVIdentifier` does it, with "_" behind a keyword.
using IdentifierMaker = std::function<std::string(const std::string& name)>;

/// Writes a #declare for each shared node and layered texture below the item, then one for the item itself.
void ExportItemPOV(CTextStream& out, const CTreeItem& item, const IdentifierMaker& makeIdentifier = {});
/// The same as a text, with lines that end in CR LF.
std::string ExportItemPOVToString(const CTreeItem& item, const IdentifierMaker& makeIdentifier = {});
/// The same for a material's texture alone, with the material's transformation, declared under `identifier`.
std::string ExportTextureOfMaterial(const CTreeItem& material, const std::string& identifier,
                                    const IdentifierMaker& makeIdentifier);

} // namespace zelto
