#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace zelto {

class CTextureDoc;
class CTextureModel;
class UserInterface;

/// A folder at or below the root of the libraries. Both lists are sorted by name.
struct LibraryFolder {
    std::string name;
    std::vector<CTextureDoc*> libraries{};
    std::vector<LibraryFolder> folders{};
};

/// The library files below one folder, as they were found at first. Each is read when it is first opened, and then
/// outlives scenes. Its model stays the same object throughout, so viewers may hold on to it.
class MaterialLibraries {
public:
    MaterialLibraries(const std::string& rootFolder, UserInterface& user);
    ~MaterialLibraries();

    const LibraryFolder& GetRoot() const { return m_root; }
    /// Null for a file that is not among them.
    CTextureDoc* Find(const std::string& path) const;

    /// Reads the file unless that is done. A failure is told, and the next call tries again.
    bool Open(CTextureDoc& library);
    /// For a file that somebody else has written. If it is open here, it gets what the file holds and an empty history.
    void ReadAgain(const std::string& path);
    /// Asks for each changed library; No drops its changes. False when the user wants to stay.
    bool AskToSaveChanges();

private:
    void Search(const std::string& path, LibraryFolder& folder, std::set<std::string>& visited);

    UserInterface& m_user;
    std::vector<std::unique_ptr<CTextureDoc>> m_libraries;
    LibraryFolder m_root;
};

/// Gives the library what its file holds, and an empty history. A failure is told, and changes nothing.
bool ReadLibrary(CTextureDoc& library, UserInterface& user);
/// Writes the file; after a failure the user may retry, abort (false) or ignore it, which counts as saved.
bool SaveLibrary(const CTextureModel& model, const std::string& path, UserInterface& user);

enum class SaveAnswer { Saved, Dropped, Cancelled };
/// For a library that has changed.
SaveAnswer AskSaveLibrary(const CTextureModel& model, const std::string& path, UserInterface& user);

/// The path for a new library of that name; none, and the reason told, when the name will not do.
std::optional<std::string> CheckNewLibraryName(const std::string& folder, const std::string& name, UserInterface& user);

} // namespace zelto
