/*
 * Builds the notice in its constructor: a warning about what saving would lose, five one-line
 * credits, and the description in a read-only box of fixed height.
 */
#include "shell/notices/CDlgUnknownPlugin.h"

#include <QPlainTextEdit>

namespace zelto {

CDlgUnknownPlugin::CDlgUnknownPlugin(const PluginCredits& plugin, QWidget* parent)
    : NoticeDialog(tr("Unknown Plugin"), QStyle::SP_MessageBoxWarning, parent)
{
    constexpr int kDescriptionLines = 4;
    AddText(tr("This scene uses a plugin object, which you do not have. The object will be skipped, so the scene will "
               "not be complete. If you subsequently save the scene, the object will be lost."));
    GetForm().Gap();
    AddField("name", tr("Name:"), plugin.name);
    AddField("fileName", tr("Filename:"), plugin.fileName);
    AddField("copyright", tr("Copyright:"), plugin.copyright);
    AddField("contact", tr("Contact"), plugin.contact);
    AddField("site", tr("Site"), plugin.site);

    auto* description = new QPlainTextEdit(plugin.description);
    description->setReadOnly(true);
    description->setFocusPolicy(Qt::ClickFocus);
    // Frame and document margin count twice, for top and bottom. With a frame of 1, a margin of 4
    // and a line spacing of 16 the box is 4 * 16 + 10 = 74 pixels high; a longer text scrolls.
    const int margins = 2 * (description->frameWidth() + int(description->document()->documentMargin()));
    description->setFixedHeight(kDescriptionLines * fontMetrics().lineSpacing() + margins);
    GetForm().Custom("description", tr("Description"), description);
}

} // namespace zelto
