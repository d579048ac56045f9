/*
 * Declares the sheet that owns the one set of values its pages edit, and that distributes them on
 * Commit.
 */
#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

class RecentFileList;

/// The dialog "Configuration".
class CPreferenceSheet : public Sheet {
    Q_OBJECT

public:
    CPreferenceSheet(EditSession& session, RecentFileList& recentFiles, QWidget* parent);

protected:
    void Commit() override;

private:
    template <class Page>
    void Add(const QString& title, HelpTopic topic);

    EditSession& m_session;
    RecentFileList& m_recentFiles;
    // Filled from what is in force when the sheet is made.
    PreferenceValues m_values;
};

} // namespace zelto
