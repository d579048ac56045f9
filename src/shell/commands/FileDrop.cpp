/*
 * Watches the events of a window as an event filter and answers those that drag or drop files of a
 * known extension. The same test runs for each of the three event types, so the cursor promises
 * just what a drop will take. The drop itself is only queued, and `OnDrop` later passes the paths
 * on to the file or object commands.
 */
#include "shell/commands/FileDrop.h"

#include "foundation/files/Paths.h"
#include "foundation/text/Text.h"
#include "model/ObjectType.h"
#include "shell/commands/CreateCommands.h"
#include "shell/commands/FileCommands.h"

#include <QDropEvent>
#include <QMimeData>
#include <QUrl>
#include <QWidget>

#include <algorithm>

namespace zelto {
namespace {

bool IsScene(const std::string& path)
{
    return EqualNoCase(GetExtension(path), "mdl");
}

/// The kind of object that the file describes, if any.
std::optional<ObjectType> DescribedType(const std::string& path)
{
    if (EqualNoCase(GetExtension(path), "blb"))
        return ObjectType::Blob;
    if (EqualNoCase(GetExtension(path), "udo"))
        return ObjectType::UserObject;
    return std::nullopt;
}

std::vector<std::string> UsableFiles(const QMimeData& data)
{
    std::vector<std::string> paths;
    for (const QUrl& url : data.urls()) {
        // A URL that is not a local file gives an empty path, which has no extension and so is
        // left out.
        if (const std::string path = url.toLocalFile().toStdString(); IsScene(path) || DescribedType(path))
            paths.push_back(path);
    }
    return paths;
}

} // namespace

FileDrop::FileDrop(QWidget& window, FileCommands& files, CreateCommands& objects) : m_files(files), m_objects(objects)
{
    window.setAcceptDrops(true);
    window.installEventFilter(this);
}

bool FileDrop::eventFilter(QObject*, QEvent* event)
{
    if (event->type() != QEvent::DragEnter && event->type() != QEvent::DragMove && event->type() != QEvent::Drop)
        return false;
    // Qt derives the drag enter and drag move events from `QDropEvent`, so the cast holds for the
    // three types let through above.
    auto& drop = static_cast<QDropEvent&>(*event);
    const std::vector<std::string> paths = UsableFiles(*drop.mimeData());
    if (paths.empty())
        return false;

    // Asks for a copy, so that the source does not take the drop for a move and delete its files.
    drop.setDropAction(Qt::CopyAction);
    drop.accept();
    // Later, so that the program which dropped them does not wait for our questions.
    if (event->type() == QEvent::Drop)
        QMetaObject::invokeMethod(
            this, [this, paths] { OnDrop(paths); }, Qt::QueuedConnection);
    return true;
}

void FileDrop::OnDrop(const std::vector<std::string>& paths)
{
    // The first scene wins and the rest is ignored: of a.udo, b.mdl and c.mdl, only b.mdl is
    // opened.
    if (const auto scene = std::ranges::find_if(paths, IsScene); scene != paths.end()) {
        m_files.OpenScene(*scene);
        return;
    }
    // Without a scene in the list, each path has passed `UsableFiles` by its described type, so
    // the optional holds a value.
    for (const std::string& path : paths)
        m_objects.Import(*DescribedType(path), path);
}

} // namespace zelto
