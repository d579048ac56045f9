#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

class FileSelectorType;

/// The folders in which bare file names are looked up, for one kind of file at a time. They go to the file selector
/// when another kind or page is chosen, and at OK and Apply.
class COptSearchPaths : public PreferencePage {
    Q_OBJECT

public:
    COptSearchPaths(PreferenceValues& values, EditSession& session);

    void Apply() override { StoreFolders(); }
    void Leave() override { StoreFolders(); }

private:
    void AddButtons();
    void LoadFolders(int category);
    void StoreFolders();
    /// Empty when the user cancelled, or was told why the folder won't do.
    QString Browse(const QString& start);
    void AddFolder();
    void ModifyFolder();
    void DeleteFolder();
    void MoveFolder(int places);

    std::vector<FileSelectorType*> m_kinds; ///< By name.
    int m_category = 0;
    QStringList m_folders;
    int m_selected = -1;
};

} // namespace zelto
