#pragma once

#include "controls/form/Form.h"

#include <algorithm>

namespace zelto {

/// What a list of entries shows, and how it is changed.
struct EntryList {
    /// The key of the list; those of its buttons add "Edit", "Add", "Del" and "DelAll".
    QString key;
    QStringList columns;
    QString tip;
    std::function<std::vector<QStringList>()> rows;
    Form::Condition hasRoom;
    /// These two ask the user, and commit through the form.
    std::function<void()> add;
    std::function<void(int row)> edit;
    /// Runs inside a commit.
    std::function<void(int first, int count)> remove;
};

/// Adds the list with its four buttons.
Form::Row<QWidget> AddEntryList(Form& form, EntryList list);

/// Puts `entry` behind all whose key is not greater, after taking out the one in the row `replaced`, if any.
template <class Entry, class Key>
void InsertSorted(std::vector<Entry>& entries, const Entry& entry, Key Entry::*key, std::optional<int> replaced)
{
    if (replaced)
        entries.erase(entries.begin() + *replaced);
    entries.insert(std::ranges::find_if(entries, [&](const Entry& other) { return other.*key > entry.*key; }), entry);
}

} // namespace zelto
