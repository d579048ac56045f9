#pragma once

#include "materials/ExportContext.h"
#include "materials/tree/CTreeItem.h"

#include <string>

namespace zelto {

class CTextStream;

/// Writes a #declare for each shared node and layered texture below the item, then one for the item itself.
void ExportItemPOV(CTextStream& out, const CTreeItem& item, const ExportContext& context = {});
/// The same as a text, with lines that end in CR LF.
std::string ExportItemPOVToString(const CTreeItem& item, const ExportContext& context = {});
/// The same for a material's texture alone, with the material's transformation, declared under `identifier`.
std::string ExportTextureOfMaterial(const CTreeItem& material, const std::string& identifier,
                                    const ExportContext& context);

} // namespace zelto
