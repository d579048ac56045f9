/*
 * Turns keyword lists into entries for choice rows. Each entry carries its number in the list, so
 * sorting by text does not change what a choice means.
 */
#include "TextureEd/pages/ValuePage.h"

#include "foundation/text/QtText.h"

#include <algorithm>

namespace zelto {

std::vector<ChoiceEntry> ChoiceEntries(KeywordList names, int first)
{
    std::vector<ChoiceEntry> entries;
    for (int value = first; value < std::ssize(names); ++value)
        entries.push_back({ToQString(names[value]), value});
    return entries;
}

std::vector<ChoiceEntry> SortedByText(std::vector<ChoiceEntry> entries)
{
    std::ranges::sort(entries, {}, &ChoiceEntry::text);
    return entries;
}

} // namespace zelto
