/*
 * Turns a help topic into the address of a page and opens it. A request comes either through Show
 * or from the event filter, which watches the key presses of the whole application and calls Show
 * itself. Show tries the desktop's browser first and falls back on a window with a text browser.
 * The main window and the list of keys are held by reference and have to outlive this object.
 */
#include "shell/help/HelpPages.h"

#include "controls/ToolTip.h"
#include "controls/commands/CommandList.h"
#include "controls/form/ScreenRoom.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "shell/help/HelpTopics.h"

#include <QApplication>
#include <QDesktopServices>
#include <QDialog>
#include <QKeyEvent>
#include <QMessageBox>
#include <QTextBrowser>
#include <QToolTip>
#include <QVBoxLayout>
#include <fmt/core.h>

namespace zelto {
namespace {

constexpr char kFolder[] = "help";
constexpr char kLeadingPage[] = "section.html";
constexpr QSize kViewerSize(1030, 700); // for the widest pictures
constexpr int kPageMargin = 20;

/// An address for the browser. Desktops drop the section from that of a file, so a page in `folder` leads there.
QUrl AddressFor(const QUrl& page, const QDir& folder)
{
    const std::string path = folder.absoluteFilePath(kLeadingPage).toStdString();
    // Encoded twice on purpose: first as an address, then for HTML, so that an ampersand in it
    // does not upset the attribute it is put into.
    const std::string target = page.toString(QUrl::FullyEncoded).toHtmlEscaped().toStdString();
    // For the topic Cone the written page forwards at once to "objects.html#cone". A page without
    // a section, or a failed replacement, gives the page's own address.
    const bool leads = page.hasFragment() &&
                       ReplaceFile(path, fmt::format("<meta http-equiv=\"refresh\" content=\"0; url={}\">\n", target));
    return leads ? QUrl::fromLocalFile(ToQString(path)) : page;
}

} // namespace

HelpPages::HelpPages(QWidget& window, const std::string& homeFolder, const std::string& helpFile,
                     const CommandList& keys)
    : m_window(window), m_folder(ToQString(homeFolder + kFolder)), m_helpFile(ToQString(homeFolder + helpFile)),
      m_keys(keys)
{
    // On the application object the filter also sees dialogs that are created later, so none has
    // to register.
    qApp->installEventFilter(this);
}

void HelpPages::Show(HelpTopic topic)
{
    const HelpPlace& place = HelpPlaceOf(topic);
    // Looked up at each call, so a single help file that appears or goes away while the program
    // runs is noticed.
    const QString path = QFileInfo(m_helpFile).isFile() ? m_helpFile : m_folder.absoluteFilePath(place.page);
    QUrl page = QUrl::fromLocalFile(path);
    // Reads the first character, so an anchor may be empty but never null.
    if (*place.anchor)
        page.setFragment(place.anchor);
    // The owner of both the warning and the fallback window. Under a modal dialog, children of the
    // main window would be blocked.
    QWidget& owner = QApplication::activeModalWidget() ? *QApplication::activeModalWidget() : m_window;
    if (!QFile::exists(path)) {
        QMessageBox box(QMessageBox::Warning, tr("Help"), tr("The help file %1 is missing.").arg(path), QMessageBox::Ok,
                        &owner);
        box.setTextFormat(Qt::PlainText);
        box.exec();
    } else if (!QDesktopServices::openUrl(AddressFor(page, m_folder))) {
        // Gets the page itself and not the forwarding one, as the text browser goes to a section
        // by itself.
        ShowInOwnWindow(page, owner);
    }
}

void HelpPages::ShowInOwnWindow(const QUrl& page, QWidget& owner)
{
    // Always anew: beside a modal dialog only that dialog's own windows can be used.
    if (m_viewer)
        m_viewer->close();
    // The dialog deletes itself on closing, and the QPointer then turns null, so the test above
    // never meets a dangling pointer.
    m_viewer = new QDialog(&owner);
    m_viewer->setAttribute(Qt::WA_DeleteOnClose);
    m_viewer->setWindowTitle(tr("Help"));
    m_viewer->resize(kViewerSize.boundedTo(GetScreenRoom(*owner.screen()).size()));

    auto* text = new QTextBrowser;
    text->document()->setDocumentMargin(kPageMargin);
    text->setSource(page);
    text->setOpenLinks(false);
    connect(text, &QTextBrowser::anchorClicked, text, [text](const QUrl& link) {
        if (link.hasFragment() || link.path().endsWith(".html"))
            text->setSource(link);
        else // a folder or a file to edit, and nothing here could open it
            QToolTip::showText(QCursor::pos(), ToolTipOf(text->source().resolved(link).toLocalFile()), text);
    });
    auto* layout = new QVBoxLayout(m_viewer);
    layout->setContentsMargins({});
    layout->addWidget(text);
    m_viewer->show();
}

// True swallows the key, false lets it go on. The main window, the viewer and message boxes are
// passed over.
bool HelpPages::eventFilter(QObject* watched, QEvent* event)
{
    // A key reaches the window itself only when nothing in it had a use for it.
    if (event->type() != QEvent::KeyPress || !watched->isWidgetType() || watched == &m_window || watched == m_viewer)
        return false;
    const auto& key = static_cast<const QKeyEvent&>(*event);
    if (!static_cast<QWidget*>(watched)->isWindow() || qobject_cast<QMessageBox*>(watched) ||
        !std::ranges::count(m_keys.CommandsOfKey(ShortcutOf(key)), CommandId::Help))
        return false;
    const auto* window = static_cast<QWidget*>(watched);
    // A key held down opens the help once; its repeats are swallowed without effect. Where no
    // widget has the focus, the window itself is asked for its topic, and without one the contents
    // appear.
    if (!key.isAutoRepeat())
        Show(HelpTopicOf(window->focusWidget() ? window->focusWidget() : window).value_or(HelpTopic::Contents));
    return true;
}

} // namespace zelto
