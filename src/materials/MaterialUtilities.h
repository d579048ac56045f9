#pragma once

#include "materials/ExportContext.h"
#include "materials/nodes/CTexData.h"

namespace zelto {

class ColorMapEntry;
struct ColorMap;
struct GlobalState;

/// The items of that kind in a folder and the folders within it; nothing else is looked into.
std::vector<const CTreeItem*> CollectItemsInFolders(const CTreeItem& item, NodeKind kind);
std::vector<const CTreeItem*> CollectMaterials(const CTreeItem& item);

/// "[ 0.5  rgbft <...> ]"
std::string ColorMapEntryText(const ColorMapEntry& entry, int positionWidth = 1);
/// A "color_map" block with the node's name as its comment, without a final line break.
void WriteColorMapText(CTextStream& out, int indent, const CTexData& node, const ColorMap& map);
/// What `write` writes, in a block comment that begins with `reason` and that nothing inside can close.
void WriteAsComment(CTextStream& out, int indent, std::string_view reason,
                    const std::function<void(CTextStream&)>& write);

/// The path of the picture or density file that a node of that kind names; empty for a kind without files.
std::string ResolveNodeFileName(const FileResolver& resolve, NodeKind kind, const std::string& name);
/// The number under which nodes store the type of a picture; that of "sys" for an unknown ending.
int ImageTypeFromFileName(std::string_view name);
/// The number of segments in the round outline of a mapping.
int GetWireResolution(const GlobalState& state);

/// The text is trimmed, its parts are not; an empty text has none.
std::vector<std::string> SplitText(std::string_view text, std::string_view separator);
/// Trimmed, with CR LF for every line end.
std::string NormalizeLineEnds(std::string_view text);
/// Makes the folders that are missing.
bool CreateFolderPath(const std::string& path);

// ---- Called by no program so far.

/// The number under which nodes store a pattern; -1 for an unknown name.
int PatternTypeFromName(std::string_view name);
/// The extension may come with or without its dot.
std::string ChangeFileExtension(std::string_view path, std::string_view extension);

} // namespace zelto
