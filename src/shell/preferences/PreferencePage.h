#pragma once

#include "controls/form/Sheet.h"
#include "foundation/settings/GlobalState.h"

namespace zelto {

class EditSession;

/// What the pages of the configuration edit, until OK or Apply puts it into force.
struct PreferenceValues {
    GlobalState options;
    int visibilityLevel;
    int recentFileCount;
};

/// A page of the configuration.
class PreferencePage : public SheetPage {
    Q_OBJECT

protected:
    PreferencePage(PreferenceValues& values, EditSession& session);

    Row<PathEdit> Folder(const QString& key, const QString& caption, std::string& path);
    /// A check box with a remark below its text.
    Row<QCheckBox> CheckWithNote(const QString& key, const QString& text, bool& value, const QString& note);

    GlobalState& m_options;
    EditSession& m_session;
};

} // namespace zelto
