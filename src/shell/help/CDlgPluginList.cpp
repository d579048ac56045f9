/*
 * Fills a list with one item for each plugin, where an item is only an index into the entries. The
 * text and the icon are fetched through two callbacks, and the tab stops are fitted to the font
 * beforehand.
 */
#include "shell/help/CDlgPluginList.h"

#include "controls/Icons.h"
#include "controls/lists/CObjectTree.h"

#include <QFileInfo>
#include <QLayout>

namespace zelto {
namespace {

constexpr QSize kSize(800, 500);

// Gives four fixed lines and then one for each interface, so a plugin with two interfaces takes
// six.
QStringList LinesOf(const PluginListEntry& entry)
{
    const PluginCredits& plugin = entry.plugin;
    return QStringList{CDlgPluginList::tr("%1  (in %2)").arg(plugin.name, QFileInfo(plugin.fileName).fileName()),
                       CDlgPluginList::tr("Contact %1  %2").arg(plugin.contact, plugin.site), plugin.description,
                       CDlgPluginList::tr("Interfaces : ")} +
           entry.interfaces;
}

} // namespace

CDlgPluginList::CDlgPluginList(const std::vector<PluginListEntry>& entries, QWidget* parent)
    : FormDialog(tr("Currently Loaded Plugins"), parent, QDialogButtonBox::Ok)
{
    auto* list = new CObjectTree;
    // The longest kind of interface has to fit between the first two.
    QList<int> stops{30, 80, 130, 390};
    // Stops only ever move outward. If the text is 75 pixels wide, the gap of 50 gives a scale of
    // 1.5, and the stops become 45, 120, 195 and 585.
    const double scale =
        std::max(1.0, double(list->fontMetrics().horizontalAdvance("Controller  ")) / (stops[1] - stops[0]));
    for (int& stop : stops)
        stop = qRound(stop * scale);
    list->SetTabStops(stops);
    // Both callbacks hold their own copy of the entries, as the list can call them after the
    // caller's vector is gone.
    list->SetItemCallback([entries](int item) { return LinesOf(entries[item]); });
    list->SetIconCallback(
        [entries](int item) { return entries[item].icon.isNull() ? Icon("plugin") : entries[item].icon; });
    for (int item = 0; item < std::ssize(entries); ++item)
        list->AddItem(item);

    GetForm().layout()->setAlignment({});
    GetForm().Custom("plugins", {}, list);
    if (entries.empty())
        GetForm().Note(tr("No plugins are loaded."));
    resize(kSize);
}

} // namespace zelto
