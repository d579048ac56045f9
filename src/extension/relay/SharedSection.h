#pragma once

#include "extension/link/FileDescriptor.h"
#include "extension/relay/SharedEvents.h"

#include <bitset>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

namespace zelto {

/// This process's view of the shared memory, which lives as long as any process has it open.
///
/// A process holds each of its roles as a file lock. The system takes those back however the
/// process ends, so the counts in the record can always be put right from them.
class SharedSection {
public:
    enum class Role { Attached, Unbound, Pov, Zelto };

    /// Joins as `Attached` and `Unbound`, unless another process is still `Unbound`. `onOpened`
    /// runs before anybody else can join, and is told whether this is the first process. Null
    /// when the memory cannot be had.
    static std::unique_ptr<SharedSection> Open(const std::function<void(SharedSection&, bool first)>& onOpened);
    ~SharedSection();

    ZeltoCtrlShared& Shared() const { return m_memory->record; }
    SharedEvents& Events() const { return m_memory->events; }

    bool Has(Role role) const { return m_roles[std::size_t(role)]; }
    void Enter(Role role);
    void Leave(Role role);
    /// Takes back what processes that died have left in the record.
    void ClearDeadOwners();

private:
    struct Memory {
        ZeltoCtrlShared record;
        SharedEvents events;
    };
    class Door;

    SharedSection(std::string path, FileDescriptor file, Memory* memory);

    void SetRole(Role role, bool held);
    std::uint32_t CountHolders(Role role) const;
    void Recount();

    std::string m_path;
    FileDescriptor m_file;
    Memory* m_memory;
    std::mutex m_mutex;
    std::bitset<4> m_roles;
};

} // namespace zelto
