#include "controls/lists/NameSearch.h"

#include <QApplication>
#include <QTreeView>

#include <algorithm>

namespace zelto {
namespace {

/// From top to bottom, without those in closed branches.
std::vector<QModelIndex> ListRows(const QAbstractItemView& view)
{
    const auto* tree = qobject_cast<const QTreeView*>(&view);
    std::vector<QModelIndex> rows;
    for (QModelIndex row = view.model()->index(0, 0, view.rootIndex()); row.isValid();
         row = tree ? tree->indexBelow(row) : row.siblingAtRow(row.row() + 1))
        rows.push_back(row);
    return rows;
}

} // namespace

void NameSearch::Type(const QString& letters, QAbstractItemView& view)
{
    const bool goesOn = !m_sought.isEmpty() && m_sinceLetter.elapsed() <= QApplication::keyboardInputInterval();
    m_sought = goesOn ? m_sought + letters : letters;
    m_sinceLetter.start();
    if (m_sought.isEmpty())
        return;

    std::vector<QModelIndex> rows = ListRows(view);
    // One letter, again and again, goes through all names that begin with it.
    const bool isOneLetter = m_sought.count(m_sought[0], Qt::CaseInsensitive) == m_sought.size();
    if (const auto current = std::ranges::find(rows, view.currentIndex()); current != rows.end())
        std::rotate(rows.begin(), current + isOneLetter, rows.end());

    const auto isWhole = [&](const QModelIndex& row) {
        return row.data().toString().compare(m_sought, Qt::CaseInsensitive) == 0;
    };
    const auto begins = [&, start = isOneLetter ? m_sought.left(1) : m_sought](const QModelIndex& row) {
        return row.data().toString().startsWith(start, Qt::CaseInsensitive);
    };
    // It does so also when there is time between the letters.
    const bool walksOn = m_sought.size() == 1 && begins(view.currentIndex());
    auto found = walksOn ? rows.end() : std::ranges::find_if(rows, isWhole);
    if (found == rows.end())
        found = std::ranges::find_if(rows, begins);
    if (found != rows.end())
        view.setCurrentIndex(*found);
}

} // namespace zelto
