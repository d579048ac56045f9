/*
 * Indexes objects by name and names by object, and makes up names that no entry holds. The second
 * map points at the key strings inside the first, which stay in place when it grows, so both must
 * change together. A made-up name is not reserved: until Add enters it, the same request gives it
 * again.
 */
#include "model/NameTable.h"

#include "foundation/text/Text.h"
#include "model/Object.h"

#include <charconv>
#include <fmt/format.h>

namespace zelto {

namespace {

constexpr int kNumberLimit = 100000;
constexpr std::string_view kNameForEmptyBase = "DEFLT0001";

} // namespace

Object* NameTable::Find(std::string_view name) const
{
    const auto found = m_objects.find(std::string(name));
    return found == m_objects.end() ? nullptr : found->second;
}

bool NameTable::Add(Object& object)
{
    const auto [entry, isNew] = m_objects.try_emplace(object.GetName(), &object);
    if (isNew) {
        // The old entry goes after the new name is secured, so a refused object keeps its old
        // name.
        Remove(object);
        m_names.emplace(&object, &entry->first);
    }
    return entry->second == &object;
}

bool NameTable::Remove(const Object& object)
{
    const auto found = m_names.find(&object);
    if (found == m_names.end())
        return false;
    m_objects.erase(m_objects.find(*found->second));
    m_names.erase(found);
    // A freed name may lie inside a remembered run, which would then hide it.
    m_taken.clear();
    return true;
}

std::string NameTable::MakeUnique(std::string_view base, bool always) const
{
    std::string name = CutToBytes(base.empty() ? kNameForEmptyBase : base, kMaxNameBytes);
    if (!always && !Find(name))
        return name;

    // "Box007" has a stem of 3 bytes and gives "Box008" if that is free. A name of digits alone
    // has an empty stem.
    const size_t stemLength = name.find_last_not_of("0123456789") + 1;
    int number = 0;
    const auto parsed = std::from_chars(name.data() + stemLength, name.data() + name.size(), number);
    // Without trailing digits, or with a number too large to count on, the whole name becomes the
    // stem: "Box" gives "Box1".
    if (parsed.ec != std::errc() || number >= kNumberLimit - 1)
        return MakeNumbered(name, 1, 1);
    return MakeNumbered(name.substr(0, stemLength), number + 1, static_cast<int>(name.size() - stemLength));
}

std::string NameTable::MakeNumbered(std::string stem, int first, int digits) const
{
    // The mark is apart from the stem, so that cutting a long stem leaves it.
    for (std::string mark;; mark += '_', first = 1) {
        Run& taken = m_taken[{stem + mark, digits}];
        for (int number = first; number < kNumberLimit; ++number) {
            // With 1 to 5 known as taken, a search from 3 goes on at 6 and remembers the run from
            // 1.
            if (number >= taken.first && number < taken.end) {
                first = std::min(first, taken.first);
                number = taken.end - 1;
                continue;
            }
            const std::string ending = fmt::format("{}{:0{}}", mark, number, digits);
            std::string name = CutToBytes(stem, kMaxNameBytes - std::min(ending.size(), kMaxNameBytes)) + ending;
            if (!m_objects.contains(name)) {
                if (first != taken.end)
                    taken.first = first;
                // The number given out stays outside the run, because the caller may not use it.
                taken.end = number;
                return name;
            }
        }
        taken = {first, kNumberLimit};
        // Padding as wide as the whole name would leave no room for the growing mark.
        digits = std::min(digits, static_cast<int>(kMaxNameBytes / 2));
    }
}

} // namespace zelto
