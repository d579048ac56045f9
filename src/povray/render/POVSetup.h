#pragma once

#include <array>
#include <string>

namespace zelto {

class ProfileFile;

/// The settings of POV-Ray's window that the modeller depends on: checks them and puts them right.
class POVSetup {
public:
    enum Row { SingleInstance, Extensions, Library, NoErrorFile, ParseMessages, Paths, RowCount };

    struct RowState {
        bool known = false; ///< False when the file or key that holds the setting is missing.
        bool right = false;
        bool change = false; ///< What `Apply` goes by; at first, whether it is known and not right.
    };

    POVSetup(std::string iniPath, std::string libraryPath, std::string homeFolder);

    /// Fills the rows. Also removes entries that name the ZeltoCtrl of another folder.
    bool NeedsChanges();
    RowState& GetRow(Row row) { return m_rows[row]; }
    /// False when the settings file could not be written.
    bool Apply();

    const std::string& GetIniPath() const { return m_iniPath; }

private:
    void Note(Row row, bool right);
    void CheckRegistry();
    void ApplyToRegistry() const;
    bool CheckLibrary(ProfileFile& ini) const;
    bool PermitsHome(const ProfileFile& ini, const char* section) const;

    std::string m_iniPath;
    std::string m_libraryPath;
    std::string m_homeFolder;
    std::string m_editorKey;
    std::array<RowState, RowCount> m_rows;
};

} // namespace zelto
