/*
 * Puts a warning above a table with a row for each of four fields, the new plugin on the left and
 * the loaded one on the right.
 */
#include "shell/notices/CDlgDuplicateInterfaces.h"

#include <QLabel>

namespace zelto {

CDlgDuplicateInterfaces::CDlgDuplicateInterfaces(const PluginCredits& newPlugin, const PluginCredits& loadedPlugin,
                                                 QWidget* parent)
    : NoticeDialog(tr("Duplicate Interfaces in Plugins"), QStyle::SP_MessageBoxWarning, parent)
{
    AddText(tr("While attempting to load a plugin, a duplicate interface has been found. Please contact both the "
               "authors of the plugins listed below and inform them of this situation."));
    Form& form = GetForm();
    // Makes room for two columns of values: 300 pixels become 400.
    form.setMinimumWidth(form.minimumWidth() * 4 / 3);
    form.Gap();
    // The member pointer picks the same field from both plugins, and the key "Name" names the
    // labels "newName" and "loadedName".
    const auto addRow = [&](const QString& key, const QString& caption, QString PluginCredits::*field) {
        form.Line(caption, [&] {
            // Whatever their texts, the two columns are equally wide.
            const QSizePolicy column(QSizePolicy::Ignored, QSizePolicy::Preferred);
            // The label keeps a copy of the text, so it does not depend on the caller's plugin
            // later on.
            form.Label("new" + key, {}, [text = newPlugin.*field] { return text; })->setSizePolicy(column);
            form.Label("loaded" + key, {}, [text = loadedPlugin.*field] { return text; })->setSizePolicy(column);
        });
    };
    addRow("FileName", tr("Filename:"), &PluginCredits::fileName);
    addRow("Name", tr("Name:"), &PluginCredits::name);
    addRow("Contact", tr("Contact:"), &PluginCredits::contact);
    addRow("Site", tr("Site:"), &PluginCredits::site);
}

} // namespace zelto
