/*
 * Gives the configuration pages their common base: a reference to the shared options, so that
 * pages see each other's edits, the session, and two helpers for rows.
 */
#include "shell/preferences/PreferencePage.h"

#include "controls/form/PathEdit.h"
#include "editing/EditSession.h"

#include <QLabel>
#include <QStyle>

namespace zelto {

PreferencePage::PreferencePage(PreferenceValues& values, EditSession& session)
    : m_options(values.options), m_session(session)
{
    // Passes the options in force, not the edited copy.
    UseOptions(session.GetState());
}

Form::Row<PathEdit> PreferencePage::Folder(const QString& key, const QString& caption, std::string& path)
{
    return Path(key, caption, new CFolderNameCtrl(tr("Please select a folder")), path);
}

Form::Row<QCheckBox> PreferencePage::CheckWithNote(const QString& key, const QString& text, bool& value,
                                                   const QString& note)
{
    Row<QCheckBox> row = Check(key, text, value);
    // Box width plus label spacing puts the remark right below the text.
    Note(note)->setIndent(style()->pixelMetric(QStyle::PM_IndicatorWidth) +
                          style()->pixelMetric(QStyle::PM_CheckBoxLabelSpacing));
    Gap();
    return row;
}

} // namespace zelto
