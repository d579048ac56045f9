#pragma once

#include "foundation/files/FilePrompt.h"
#include "foundation/files/FileSelectorType.h"

#include <chrono>
#include <deque>
#include <map>

namespace zelto {

class UserInterface;

/// Knows the kinds of file, asks the user for files, and finds bare file names along the search paths.
class FileSelector {
public:
    /// With the program's own kinds and their stored settings.
    FileSelector(const GlobalState& state, UserInterface& user);
    /// Stores the settings of every kind.
    ~FileSelector();
    FileSelector(const FileSelector&) = delete;
    FileSelector& operator=(const FileSelector&) = delete;

    /// Adds the kind, and loads its stored settings.
    void AddType(FileSelectorType kind);
    /// Null for an unknown id.
    FileSelectorType* GetType(int id);
    const FileSelectorType* GetType(int id) const;
    std::string GetTypeName(int id) const;
    const std::deque<FileSelectorType>& GetTypes() const { return m_kinds; }

    /// The path of a bare name. A name with a folder, and one that is found nowhere, comes back unchanged.
    /// Which of several files is meant the user is asked once.
    /// Where a font lies is remembered until the search path changes or the file is gone.
    std::string ResolveFile(int kind, std::string_view name) const;

    /// Starts from `name`; true when the user chose a file, whose path it holds then.
    bool PromptForFilename(std::string& name, const FilePrompt& prompt, FileFlags flags = 0);
    bool PromptForFilename(std::string& name, int kind, FileDialog dialog, FileFlags flags = 0);

private:
    struct KnownFont {
        std::string path; ///< Empty when the system has none.
        std::chrono::steady_clock::time_point searched;
    };

    /// Empty when it lies in none of the kind's folders.
    std::string FindInFolders(const FileSelectorType& kind, std::string_view name) const;
    std::string FindFont(const FileSelectorType& kind, const std::string& name) const;

    UserInterface& m_user;
    std::deque<FileSelectorType> m_kinds;
    mutable std::map<std::vector<std::string>, int> m_choices; ///< Which of several files the user meant.
    mutable std::vector<std::string> m_fontFolders;            // for which these were found
    mutable std::map<std::string, KnownFont> m_fonts;
};

} // namespace zelto
