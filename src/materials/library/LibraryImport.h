#pragma once

#include <string_view>

namespace zelto {

class CTextureDoc;
class UserInterface;

/// What an import does with the materials of a file, above all with those whose names are taken.
enum class ImportMode {
    Append,           ///< Adds all, under new names where needed.
    Merge,            ///< The same, without those that are there already, value for value.
    ReplaceOnly,      ///< Puts them in the place of their namesakes, and adds none.
    ReplaceAndAppend, ///< The same, and adds the rest.
};

/// Before a file is chosen: false, and the reason told, when the import could do nothing.
bool CanImport(const CTextureDoc& target, ImportMode mode, UserInterface& user);
bool ConfirmImport(ImportMode mode, std::string_view path, UserInterface& user);

/// Can't be undone, and empties the target's history. False, with nothing changed, when the file can't be read.
/// Without a user it is silent.
bool ImportMaterials(CTextureDoc& target, std::string_view path, ImportMode mode, UserInterface* user);

} // namespace zelto
