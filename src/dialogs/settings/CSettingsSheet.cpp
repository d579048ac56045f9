/*
 * Gathers the settings pages into one dialog around a single working copy, m_settings. Each page
 * gets a reference to that copy, so edits on different pages add up, and the document sees none of
 * them until Commit hands the whole copy over in one edit. The number of the front page is kept in
 * the registry between uses.
 */
#include "dialogs/settings/CSettingsSheet.h"

#include "dialogs/settings/CSettingsAtmospherePage.h"
#include "dialogs/settings/CSettingsBackgroundPage.h"
#include "dialogs/settings/CSettingsFogPage.h"
#include "dialogs/settings/CSettingsGlobalPage.h"
#include "dialogs/settings/CSettingsIncludesPage.h"
#include "dialogs/settings/CSettingsPhotonsPage.h"
#include "dialogs/settings/CSettingsRadiosityPage.h"
#include "editing/EditSession.h"
#include "foundation/settings/RegistryKey.h"
#include "model/CZeltoDoc.h"

namespace zelto {
namespace {

constexpr QSize kPageSize(76, 32);
constexpr char kSubKey[] = "Settings";
constexpr char kActivePage[] = "ActiveSettingSheet"; // from 1

} // namespace

template <class Page>
void CSettingsSheet::Add(const QString& title, HelpTopic topic)
{
    // The new page holds on to m_settings by reference and may read it while it is built, as the
    // fog page does for its first layer. Hence the settings have to be in place before.
    AddPage(title, topic, [this] { return new Page(m_settings, m_session.GetContext()); });
}

CSettingsSheet::CSettingsSheet(EditSession& session, QWidget* parent)
    : Sheet(tr("Scene Settings"), kPageSize, parent), m_session(session)
{
    Add<CSettingsGlobalPage>(tr("Global Settings"), HelpTopic::GlobalSettings);
    Add<CSettingsFogPage>(tr("Fog"), HelpTopic::Fog);
    Add<CSettingsAtmospherePage>(tr("Media"), HelpTopic::Media);
    Add<CSettingsBackgroundPage>(tr("Background"), HelpTopic::Background);
    Add<CSettingsRadiosityPage>(tr("Radiosity"), HelpTopic::Radiosity);
    Add<CSettingsPhotonsPage>(tr("Photons"), HelpTopic::Photons);
    Add<CSettingsIncludesPage>(tr("Includes"), HelpTopic::Includes);

    int number = 1;
    // When the key or the value is missing, the number stays 1 and the first page opens.
    if (RegistryKey key; key.Open(RegistryKeyPath(kSubKey)))
        key.ReadDword(kActivePage, number);
    // Pages count from 0 here but from 1 in the registry: a stored 3 opens index 2. A stored 0 or
    // less is raised to 1 first.
    SetCurrentPage(std::max(number, 1) - 1);
}

void CSettingsSheet::Commit()
{
    CZeltoDoc& document = m_session.GetDocument();
    // Has to be compared before the edit, which makes both sides equal.
    const bool detailChanged = m_settings.wireDensity != document.GetSettings().wireDensity;
    m_session.Edit(nullptr, detailChanged ? Change::Shape : Change::Value, [&] { document.SetSettings(m_settings); });
    CancelToClose();
    if (RegistryKey key; key.Create(RegistryKeyPath(kSubKey)))
        key.WriteDword(kActivePage, GetCurrentPage() + 1);
}

} // namespace zelto
