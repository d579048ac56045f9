/*
 * Offers the available media by name, beside a check box that switches them on. The bindings write
 * straight into the settings, which must therefore outlive the page, while the list of names is
 * copied once, when the page is built.
 */
#include "dialogs/settings/CSettingsAtmospherePage.h"

#include "foundation/text/QtText.h"

#include <QLabel>
#include <QListWidget>

namespace zelto {

CSettingsAtmospherePage::CSettingsAtmospherePage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context)
{
    GlobalMedia& media = settings.globalMedia;
    QStringList names;
    for (const std::string& name : media.available)
        names << ToQString(name);

    const auto isOn = [&media] { return media.on; };
    Check("mediaOn", tr("&Enabled"), {isOn, [&media](bool on) { media.on = on; }});
    QLabel* caption = Note(tr("&Named Media:")).EnabledWhen(isOn).Get();

    const auto rows = [names] { return names.empty() ? QStringList{tr("No named media found.")} : names; };
    // Gives -1, which is no row, when the stored name is not among the available ones.
    const auto getRow = [&media, names] { return static_cast<int>(names.indexOf(ToQString(media.name))); };
    const auto setRow = [&media](int row) { media.name = media.available.at(row); };
    QListWidget* list =
        List("media", {}, rows, {getRow, setRow}, Change::Value).Tip(tr("The media that fills the whole scene")).Get();
    // The row "No named media found." has no entry behind it in media.available, so it must not be
    // chosen.
    list->setEnabled(!names.empty());
    caption->setBuddy(list);
    list->setAccessibleName(tr("Named Media"));
    GiveSpareHeight(*list);
    Note(tr("Named media must be created in the Texture Editor and given a name. \n\nThey will then appear here."));
}

} // namespace zelto
