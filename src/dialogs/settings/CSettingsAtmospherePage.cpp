#include "dialogs/settings/CSettingsAtmospherePage.h"

#include "foundation/text/QtText.h"

#include <QLabel>
#include <QListWidget>

namespace zelto {

CSettingsAtmospherePage::CSettingsAtmospherePage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context)
{
    const GlobalMedia& media = settings.GetGlobalMedia();
    QStringList names;
    for (const std::string& name : media.available)
        names << ToQString(name);

    const auto isOn = [&media] { return media.on; };
    Check("mediaOn", tr("&Enabled"),
          {isOn, [this](bool on) { ChangeMedia([&](GlobalMedia& changed) { changed.on = on; }); }});
    QLabel* caption = Note(tr("&Named Media:")).EnabledWhen(isOn).Get();

    const auto rows = [names] { return names.empty() ? QStringList{tr("No named media found.")} : names; };
    const auto getRow = [&media, names] { return static_cast<int>(names.indexOf(ToQString(media.name))); };
    const auto setRow = [this](int row) {
        ChangeMedia([&](GlobalMedia& changed) { changed.name = changed.available.at(row); });
    };
    QListWidget* list =
        List("media", {}, rows, {getRow, setRow}, Change::Value).Tip(tr("The media that fills the whole scene")).Get();
    list->setEnabled(!names.empty());
    caption->setBuddy(list);
    list->setAccessibleName(tr("Named Media"));
    GiveSpareHeight(*list);
    Note(tr("Named media must be created in the Texture Editor and given a name. \n\nThey will then appear here."));
}

void CSettingsAtmospherePage::ChangeMedia(const std::function<void(GlobalMedia&)>& change)
{
    GlobalMedia media = m_settings.GetGlobalMedia();
    change(media);
    m_settings.SetGlobalMedia(std::move(media));
}

} // namespace zelto
