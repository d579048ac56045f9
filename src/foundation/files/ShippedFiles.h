#pragma once

#include <string>

// How the files that come with the program get into the home folder, without costing the user a change of his own.

namespace zelto {

/// Brings the home folder up to date with the shipped files, and keeps a record there of what it has copied.
/// A file that the user has changed stays, and the new one is put beside it as "NAME.new". One that the record
/// doesn't know is replaced, and kept as "NAME.old" if it differs.
void RefreshShippedFiles(const std::string& shippedFolder, const std::string& homeFolder);

/// Copies the user's files out of a build folder that served as the home folder. Where the home folder has another
/// file of that name, the copy is called "NAME.old".
void CopyUsersFiles(const std::string& buildFolder, const std::string& homeFolder);

} // namespace zelto
