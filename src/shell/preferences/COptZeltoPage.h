#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

/// The general options: what the panes show, exporting, undo and scene files.
class COptZeltoPage : public PreferencePage {
    Q_OBJECT

public:
    COptZeltoPage(PreferenceValues& values, EditSession& session);

private:
    void AddPaneRows(int& visibilityLevel);
    void AddEditingRows();
    void AddFileRows(int& recentFileCount);
};

} // namespace zelto
