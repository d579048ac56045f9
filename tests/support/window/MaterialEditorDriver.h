#pragma once

// Works the tree and the Add menu of the materials editor as a user does.

#include "support/window/FormDriver.h"

#include <QListWidget>
#include <QMenu>
#include <QTreeWidget>

namespace zelto::test {

/// Answers "Create Material" with the template of one color.
inline void CreatePlain(QDialog& dialog, const QString& name)
{
    FindEditor<QListWidget>(dialog, "templates").setCurrentRow(0);
    Enter(dialog, "name", name);
}

/// Clicks that row of the browser.
inline void ShowLibrary(QWidget& editor, const QString& start)
{
    auto& tree = FindEditor<QTreeWidget>(editor, "libraries");
    const QTreeWidgetItem* row = tree.findItems(start, Qt::MatchStartsWith | Qt::MatchRecursive).at(0);
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, tree.visualItemRect(row).center());
    QCoreApplication::sendPostedEvents();
}

/// Clicks the last row of that text.
inline void ClickPart(QWidget& editor, const QString& text)
{
    auto& tree = FindEditor<QTreeWidget>(editor, "materials");
    const QList<QTreeWidgetItem*> rows = tree.findItems(text, Qt::MatchExactly | Qt::MatchRecursive);
    if (rows.isEmpty())
        throw std::runtime_error("no part " + text.toStdString());
    tree.scrollToItem(rows.back());
    tree.setFocus();
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, tree.visualItemRect(rows.back()).center());
}

/// Its entries, as when it has just been opened.
inline QList<QAction*> ListAddMenu(QWidget& editor)
{
    QMenu* menu = editor.findChild<QMenu*>("addMenu");
    emit menu->aboutToShow();
    return menu->actions();
}

inline void AddPart(QWidget& editor, const QString& text, Qt::KeyboardModifiers modifiers = {})
{
    QMenu* menu = editor.findChild<QMenu*>("addMenu");
    menu->popup(editor.geometry().center());
    for (QAction* entry : menu->actions())
        if (entry->text() == text && entry->isEnabled())
            return QTest::mouseClick(menu, Qt::LeftButton, modifiers, menu->actionGeometry(entry).center());
    menu->close();
    throw std::runtime_error("Add does not offer " + text.toStdString());
}

} // namespace zelto::test
