#pragma once

#include "extension/link/FileDescriptor.h"

#include <string>
#include <vector>

namespace zelto {

/// Has a program change files below certain folders only, while it reads whatever it may.
/// There are no limits on a system without Landlock.
class WriteLimits {
public:
    explicit WriteLimits(const std::vector<std::string>& folders);

    bool AreEnforced() const { return bool(m_rules); }
    /// Binds the calling thread for good. Only system calls, since it runs between `fork` and `execve`.
    bool Apply() const;

private:
    FileDescriptor m_rules;
};

} // namespace zelto
