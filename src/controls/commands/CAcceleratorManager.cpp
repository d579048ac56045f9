/*
 * Keeps keys in the order of adding, which decides between commands that claim the same key.
 */
#include "controls/commands/CAcceleratorManager.h"

#include <algorithm>

namespace zelto {

bool CAcceleratorManager::SetAccel(Shortcut shortcut, CommandId id, std::string_view name)
{
    const bool refused = std::ranges::any_of(m_accelerators, [&](const Accelerator& known) {
        // A further key under the same name passes, and so does a key that another command has.
        return known.id == id ? known.name != name || known.shortcut == shortcut : known.name == name;
    });
    if (!refused)
        m_accelerators.push_back({shortcut, id, std::string(name)});
    return !refused;
}

CommandId CAcceleratorManager::Find(Shortcut shortcut) const
{
    const auto found = std::ranges::find(m_accelerators, shortcut, &Accelerator::shortcut);
    return shortcut.key == 0 || found == m_accelerators.end() ? CommandId::None : found->id;
}

} // namespace zelto
