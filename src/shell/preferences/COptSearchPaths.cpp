/*
 * Edits the search folders of one kind of file at a time as a list, though each kind keeps them as
 * a single string joined by semicolons. LoadFolders splits the string of the chosen kind into
 * m_folders, the buttons change that list and m_selected, and StoreFolders joins it again. Both go
 * by m_category, so the old list has to be stored before another category is loaded.
 */
#include "shell/preferences/COptSearchPaths.h"

#include "controls/Icons.h"
#include "controls/prompts/CDlgDir.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "editing/EditSession.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/text/QtText.h"

#include <QLabel>
#include <QListWidget>

namespace zelto {
namespace {

constexpr char kSeparator = ';';

} // namespace

COptSearchPaths::COptSearchPaths(PreferenceValues& values, EditSession& session) : PreferencePage(values, session)
{
    FileSelector& files = session.GetContext().files;
    for (const FileSelectorType& kind : files.GetTypes()) {
        // Kinds from FirstPluginKind on get no line here. The pointers lead to the selector's
        // entries, so StoreFolders writes to them directly.
        if (kind.id < FileKind::FirstPluginKind)
            m_kinds.push_back(files.GetType(kind.id));
    }
    std::ranges::sort(m_kinds, {}, &FileSelectorType::name);
    QStringList names;
    for (const FileSelectorType* kind : m_kinds)
        names << ToQString(kind->name);
    // Category 0 is the first kind by name, so this has to follow the sort, and it needs at least
    // one kind in m_kinds.
    LoadFolders(0);

    const auto choose = [this](int category) {
        // Saves under the old m_category; after LoadFolders the edited list would be gone.
        StoreFolders();
        LoadFolders(category);
    };
    Choice("category", tr("&Category:"), names, {[this] { return m_category; }, choose});
    Gap();
    QLabel* caption =
        Note(tr("Search &Paths:")).Tip(tr("A file that is named without a folder is looked for in these")).Get();
    caption->setBuddy(List(
                          "folders", {}, [this] { return m_folders; }, m_selected)
                          .Get());
    GiveSpareHeight(*caption->buddy());
    Line({}, [this] { AddButtons(); });
    Gap();
    Note(tr("Changes become effective as soon as you change categories or leave this Tab. "));
}

void COptSearchPaths::AddButtons()
{
    const auto add = [this](const char* key, const QString& text, const char* icon, std::function<void()> action) {
        auto* button = new CCtrlBitmapButton(Icon(icon), {});
        button->SetCaption(text);
        button->setFocusPolicy(Qt::TabFocus);
        connect(button, &QAbstractButton::clicked, this, [this, action] { Commit(Change::Value, action); });
        return Custom(key, {}, button);
    };
    const auto hasSelection = [this] { return m_selected >= 0; };
    add("addFolder", tr("&Add"), "list-add", [this] { AddFolder(); });
    add("deleteFolder", tr("D&elete"), "list-remove", [this] { DeleteFolder(); }).EnabledWhen(hasSelection);
    add("modifyFolder", tr("&Modify"), "list-modify", [this] { ModifyFolder(); }).EnabledWhen(hasSelection);
    add("moveUp", tr("Move &Up"), "list-up", [this] { MoveFolder(-1); }).EnabledWhen([this] {
        return m_selected >= 1;
    });
    // With three folders this is on for indexes 0 and 1. The bounds here and at Move Up are what
    // MoveFolder relies on.
    add("moveDown", tr("Move &Down"), "list-down", [this] { MoveFolder(1); }).EnabledWhen([this] {
        return m_selected >= 0 && m_selected < m_folders.size() - 1;
    });
}

void COptSearchPaths::LoadFolders(int category)
{
    m_category = category;
    m_folders = ToQString(m_kinds[category]->searchPath).split(kSeparator);
    // A stored "a;b;" splits into "a", "b" and an empty last part, which is dropped. An empty
    // string splits into one empty part and so gives an empty list.
    if (m_folders.last().isEmpty())
        m_folders.removeLast();
    m_selected = -1;
}

void COptSearchPaths::StoreFolders()
{
    std::string& path = m_kinds[m_category]->searchPath;
    path.clear();
    // The last folder gets a separator too, which LoadFolders expects: two folders become "a;b;".
    for (const QString& folder : m_folders)
        path += folder.toStdString() + kSeparator;
}

QString COptSearchPaths::Browse(const QString& start)
{
    const QString folder =
        CDlgDir(tr("Browse for %1 Path").arg(ToQString(m_kinds[m_category]->name)), start, this).Ask();
    // A cancelled dialog gives an empty path, which passes through here; callers take it to mean
    // no change.
    if (!folder.contains(kSeparator))
        return folder;
    const QString refusal = tr("A folder with \";\" in its path cannot be searched:\n%1").arg(folder);
    m_session.GetContext().user.Tell(refusal.toStdString(), MessageIcon::Warning);
    return {};
}

void COptSearchPaths::AddFolder()
{
    if (const QString folder = Browse(ToQString(m_kinds[m_category]->lastFolder)); !folder.isEmpty()) {
        // Taken before the append, the size is the index of the new folder: 2 when there were two.
        m_selected = static_cast<int>(m_folders.size());
        m_folders << folder;
    }
}

void COptSearchPaths::ModifyFolder()
{
    // Indexes without a check, so a folder must be selected; the button is off otherwise.
    if (const QString folder = Browse(m_folders[m_selected]); !folder.isEmpty())
        m_folders[m_selected] = folder;
}

void COptSearchPaths::DeleteFolder()
{
    m_folders.removeAt(m_selected);
    // The selection goes to the first folder that is left, wherever the deleted one stood.
    m_selected = m_folders.empty() ? -1 : 0;
}

void COptSearchPaths::MoveFolder(int places)
{
    // Both positions must lie within the list.
    m_folders.move(m_selected, m_selected + places);
    m_selected += places;
}

} // namespace zelto
