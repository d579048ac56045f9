/*
 * Assembles the pages of the configuration and puts their edits into force. The constructor copies
 * the options, the visibility level and the recent file count into m_values, and the pages it
 * registers edit that copy. Commit then hands each part to its owner: the preferences, the
 * document or the recent file list.
 */
#include "shell/preferences/CPreferenceSheet.h"

#include "editing/EditSession.h"
#include "foundation/settings/Preferences.h"
#include "foundation/settings/RecentFileList.h"
#include "model/CZeltoDoc.h"
#include "shell/preferences/COptAdvancedPage.h"
#include "shell/preferences/COptCompatibilityPage.h"
#include "shell/preferences/COptInterfacePage.h"
#include "shell/preferences/COptSearchPaths.h"
#include "shell/preferences/COptSnapPage.h"
#include "shell/preferences/COptTextureEditorPage.h"
#include "shell/preferences/COptZeltoPage.h"

namespace zelto {
namespace {

constexpr QSize kPageSize(80, 0); // the first page is the highest

} // namespace

template <class Page>
void CPreferenceSheet::Add(const QString& title, HelpTopic topic)
{
    // The page is made by a function that captures the sheet, so all pages share one m_values.
    AddPage(title, topic, [this] { return new Page(m_values, m_session); });
}

CPreferenceSheet::CPreferenceSheet(EditSession& session, RecentFileList& recentFiles, QWidget* parent)
    : Sheet(tr("Configuration"), kPageSize, parent), m_session(session),
      m_recentFiles(recentFiles), m_values{session.GetState(), session.GetDocument().GetVisibilityLevel(),
                                           recentFiles.GetSize()}
{
    Add<COptZeltoPage>(tr("Zelto"), HelpTopic::GeneralOptions);
    Add<COptCompatibilityPage>(tr("Compatibility"), HelpTopic::CompatibilityOptions);
    Add<COptTextureEditorPage>(tr("Material Editor"), HelpTopic::MaterialEditorOptions);
    Add<COptSnapPage>(tr("Snap"), HelpTopic::Snap);
    Add<COptAdvancedPage>(tr("Advanced"), HelpTopic::AdvancedOptions);
    Add<COptSearchPaths>(tr("Search Paths"), HelpTopic::SearchPaths);
    Add<COptInterfacePage>(tr("Interface"), HelpTopic::InterfaceOptions);
}

void CPreferenceSheet::Commit()
{
    m_session.GetPreferences().Change([this](GlobalState& options) { options = m_values.options; });
    // Reads the options back, so that editing after Apply goes on from what is really in force.
    m_values.options = m_session.GetState();

    // The level belongs to the scene, so it changes through Edit like other edits of the document.
    // The comparison avoids an edit when the level is the same.
    if (CZeltoDoc& document = m_session.GetDocument(); m_values.visibilityLevel != document.GetVisibilityLevel())
        m_session.Edit(nullptr, Change::Tree, [&] { document.SetVisibilityLevel(m_values.visibilityLevel); });
    // The list is resized only when the number was changed.
    if (m_values.recentFileCount != m_recentFiles.GetSize())
        m_recentFiles.SetSize(m_values.recentFileCount);
}

} // namespace zelto
