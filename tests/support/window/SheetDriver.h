#pragma once

// Works the tabs, choices and lists of sheets as a user does.

#include "support/window/FormDriver.h"

#include <QComboBox>
#include <QListWidget>
#include <QTabWidget>

namespace zelto::test {

inline void OpenPage(const QWidget& sheet, const QString& title)
{
    auto& tabs = FindEditor<QTabWidget>(sheet, "pages");
    for (int index = 0; index < tabs.count(); ++index) {
        if (tabs.tabText(index) == title)
            return tabs.setCurrentIndex(index);
    }
    throw std::runtime_error("no page " + title.toStdString());
}

inline std::string PageInFront(const QWidget& sheet)
{
    const auto& tabs = FindEditor<QTabWidget>(sheet, "pages");
    return tabs.tabText(tabs.currentIndex()).toStdString();
}

inline void Choose(const QWidget& root, const QString& key, const QString& line)
{
    auto& box = FindEditor<QComboBox>(root, key);
    if (box.findText(line) < 0)
        throw std::runtime_error("no line " + line.toStdString());
    box.setCurrentText(line);
    emit box.activated(box.currentIndex());
    emit box.textActivated(line);
}

inline void SelectRow(const QWidget& root, const QString& key, int row)
{
    auto& list = FindEditor<QListWidget>(root, key);
    QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, list.visualItemRect(list.item(row)).center());
}

/// The rows of a list, with "*" in front of the selected one.
inline std::vector<std::string> RowsOf(const QWidget& root, const QString& key)
{
    const auto& list = FindEditor<QListWidget>(root, key);
    std::vector<std::string> rows;
    for (int row = 0; row < list.count(); ++row)
        rows.push_back((list.item(row)->isSelected() ? "*" : "") + list.item(row)->text().toStdString());
    return rows;
}

/// Clicks a button, chooses a line or fills a field, whichever the editor is.
inline void Work(const QWidget& root, const QString& key, const QString& text)
{
    if (QWidget& editor = FindEditor(root, key); qobject_cast<QAbstractButton*>(&editor))
        Click(root, key);
    else if (qobject_cast<QComboBox*>(&editor))
        Choose(root, key, text);
    else
        Fill(root, key, text);
}

/// What the editor shows: its text, or "on" or "off".
inline std::string ShownBy(const QWidget& root, const QString& key)
{
    const QWidget& editor = FindEditor(root, key);
    if (const auto* button = qobject_cast<const QAbstractButton*>(&editor))
        return button->isChecked() ? "on" : "off";
    for (const char* property : {"currentText", "plainText"}) {
        if (const QVariant text = editor.property(property); text.isValid())
            return text.toString().toStdString();
    }
    return TextOf(root, key);
}

} // namespace zelto::test
