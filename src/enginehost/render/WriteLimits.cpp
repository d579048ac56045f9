/*
 * Builds a Landlock rule set that forbids file system changes everywhere but in the given places,
 * and binds a thread to it. The constructor opens the folders and adds the rules beforehand, which
 * leaves Apply two system calls at most. One mask of rights serves both for what is forbidden and
 * for what the folders get back.
 */
#include "enginehost/render/WriteLimits.h"

#include <fcntl.h>
#include <linux/landlock.h>
#include <sys/prctl.h>
#include <sys/syscall.h>

namespace zelto {
namespace {

// Headers may be older than the system.
constexpr std::uint64_t kRefer = 1 << 13;
constexpr std::uint64_t kTruncate = 1 << 14;

constexpr std::uint64_t kChangeFile = LANDLOCK_ACCESS_FS_WRITE_FILE | kTruncate;
constexpr std::uint64_t kChangeFolder = kChangeFile | kRefer | LANDLOCK_ACCESS_FS_REMOVE_DIR |
                                        LANDLOCK_ACCESS_FS_REMOVE_FILE | LANDLOCK_ACCESS_FS_MAKE_CHAR |
                                        LANDLOCK_ACCESS_FS_MAKE_DIR | LANDLOCK_ACCESS_FS_MAKE_REG |
                                        LANDLOCK_ACCESS_FS_MAKE_SOCK | LANDLOCK_ACCESS_FS_MAKE_FIFO |
                                        LANDLOCK_ACCESS_FS_MAKE_BLOCK | LANDLOCK_ACCESS_FS_MAKE_SYM;

/// All that this system's Landlock can forbid; 0 without one.
std::uint64_t FindKnownRights()
{
    const long version = syscall(SYS_landlock_create_ruleset, nullptr, 0, LANDLOCK_CREATE_RULESET_VERSION);
    // The kernel refuses a rule set with bits it does not know. Version 2, for example, keeps
    // kRefer and loses kTruncate.
    return version < 1 ? 0 : kChangeFolder & ~(version < 2 ? kRefer : 0) & ~(version < 3 ? kTruncate : 0);
}

void Allow(int rules, const char* path, std::uint64_t rights)
{
    const FileDescriptor place(open(path, O_PATH | O_CLOEXEC));
    const landlock_path_beneath_attr rule{rights, place.Get()};
    if (place)
        syscall(SYS_landlock_add_rule, rules, LANDLOCK_RULE_PATH_BENEATH, &rule, 0);
}

} // namespace

WriteLimits::WriteLimits(const std::vector<std::string>& folders)
{
    const std::uint64_t rights = FindKnownRights();
    if (!rights)
        return;
    landlock_ruleset_attr forbidden = {};
    forbidden.handled_access_fs = rights;
    m_rules = FileDescriptor(int(syscall(SYS_landlock_create_ruleset, &forbidden, sizeof forbidden, 0)));
    for (const std::string& folder : folders)
        Allow(m_rules.Get(), folder.c_str(), rights);
    // This is no folder, and the kernel rejects a rule that grants folder rights on anything else,
    // hence the narrower mask.
    Allow(m_rules.Get(), "/dev/null", rights & kChangeFile);
}

bool WriteLimits::Apply() const
{
    // An unprivileged thread may restrict itself only after it has given up new privileges, so
    // prctl comes first.
    return !m_rules ||
           (prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 && syscall(SYS_landlock_restrict_self, m_rules.Get(), 0) == 0);
}

} // namespace zelto
