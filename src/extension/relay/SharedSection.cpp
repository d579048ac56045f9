/*
 * Lets several processes share a record and its events through one mapped file, and uses byte
 * locks on that same file to tell which process holds which role. `Recount` writes the counts in
 * the record anew from the locks, so a killed process drops out along with its locks. Role changes
 * and recounts run behind the door. `Open` sweeps out abandoned files, locks the door, maps the
 * memory and resets it if nobody else is attached; the destructor gives up the roles and removes
 * the name after the last process.
 */
#include "extension/relay/SharedSection.h"

#include "extension/link/LinkName.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>

#include <cerrno>
#include <filesystem>

namespace zelto {
namespace {

// Byte 0 of the file is the door. Behind it each role has a range with one byte per process id.
constexpr off_t kDoorByte = 0;
// A process id must stay below 16777216, or its byte would fall into the next role's range.
constexpr off_t kBytesPerRole = off_t(1) << 24;

// `Attached` (0) starts at 16777216 and `Zelto` (3) at 67108864. Locks may lie past the end of the
// file, so it need not be that long.
off_t FirstByteOf(SharedSection::Role role)
{
    return (1 + off_t(role)) * kBytesPerRole;
}

struct flock LockRange(short type, off_t start, off_t length)
{
    struct flock range {};
    range.l_type = type;
    range.l_whence = SEEK_SET;
    range.l_start = start;
    range.l_len = length;
    return range;
}

void LockByte(int file, short type, off_t byte)
{
    struct flock range = LockRange(type, byte, 1);
    // A signal ends the wait without the lock, so the wait starts again.
    while (fcntl(file, F_OFD_SETLKW, &range) != 0 && errno == EINTR) {
    }
}

// The system reports one conflicting lock per query, so the search goes on to the left and right
// of each find. With locks at 120 and 150 in 100 to 200, finding 120 gives 1 + 0 + 1 = 2. Asking
// for a write lock also finds read locks.
std::uint32_t CountForeignLocks(int file, off_t start, off_t end)
{
    struct flock found = LockRange(F_WRLCK, start, end - start);
    // An empty range must not reach the query: length 0 would mean everything from `start` on.
    if (start >= end || fcntl(file, F_OFD_GETLK, &found) != 0 || found.l_type == F_UNLCK)
        return 0;
    return 1 + CountForeignLocks(file, start, found.l_start) + CountForeignLocks(file, found.l_start + 1, end);
}

bool StillHasName(const FileDescriptor& file)
{
    struct stat status {};
    return fstat(file.Get(), &status) != 0 || status.st_nlink > 0;
}

/// The memory's file, with its door locked.
FileDescriptor OpenLocked(const std::string& path)
{
    for (;;) {
        FileDescriptor file(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, S_IRUSR | S_IWUSR));
        struct stat status {};
        if (!file || fstat(file.Get(), &status) != 0 || status.st_uid != geteuid())
            return {};
        LockByte(file.Get(), F_WRLCK, kDoorByte);
        // The last process may have removed the name while this one stood at the door.
        if (StillHasName(file))
            return file;
    }
}

/// Removes the memory of this user's links whose last process was killed.
void RemoveAbandonedSections()
{
    std::error_code error;
    for (std::filesystem::directory_iterator entry(SharedMemoryFolder(), error), end; entry != end;
         entry.increment(error)) {
        const std::string& path = entry->path().native();
        if (!entry->path().filename().native().starts_with(UserLinkName("ctrl") + "-"))
            continue;
        const FileDescriptor file(open(path.c_str(), O_RDWR | O_CLOEXEC | O_NONBLOCK | O_NOFOLLOW));
        // Length 0 covers the door and all roles. The attempt does not wait, and a lock held by
        // any other process makes it fail.
        struct flock whole = LockRange(F_WRLCK, 0, 0);
        if (file && fcntl(file.Get(), F_OFD_SETLK, &whole) == 0 && StillHasName(file))
            unlink(path.c_str());
    }
}

void ClearPovSide(ZeltoCtrlShared& shared)
{
    shared.PovReady = shared.Rendering = shared.UseAssignPixel = 0;
    shared.SecondaryThreadHandle = shared.RenderThreadHandle = 0;
    shared.StopVar = shared.StartVar = shared.GetExternal = shared.SetExternal = shared.GetDone = 0;
    shared.SetDone = 1;
    shared.PixelCount = 0;
}

void ClearZeltoSide(ZeltoCtrlShared& shared)
{
    shared.ZeltoBlock.Clear();
    shared.PixelCount = 0;
}

} // namespace

/// Keeps other threads and processes from changing roles.
class SharedSection::Door {
public:
    // File locks belong to the open file, which all threads here share, so only the mutex keeps
    // those apart. It is taken first and released last.
    explicit Door(SharedSection& section) : m_threads(section.m_mutex), m_file(section.m_file.Get())
    {
        LockByte(m_file, F_WRLCK, kDoorByte);
    }
    ~Door() { LockByte(m_file, F_UNLCK, kDoorByte); }

private:
    std::lock_guard<std::mutex> m_threads;
    int m_file;
};

std::unique_ptr<SharedSection> SharedSection::Open(const std::function<void(SharedSection&, bool)>& onOpened)
{
    RemoveAbandonedSections();
    std::string path = SharedMemoryFolder() + LinkName("ctrl");
    FileDescriptor file = OpenLocked(path);
    // Reserves the storage now, since writing to mapped memory without any behind it would kill
    // the process.
    if (!file || posix_fallocate(file.Get(), 0, sizeof(Memory)) != 0)
        return nullptr;
    void* memory = mmap(nullptr, sizeof(Memory), PROT_READ | PROT_WRITE, MAP_SHARED, file.Get(), 0);
    if (memory == MAP_FAILED)
        return nullptr;

    std::unique_ptr<SharedSection> section(
        new SharedSection(std::move(path), std::move(file), static_cast<Memory*>(memory)));
    // `OpenLocked` already locked this byte through the same open file, so this does not wait.
    const Door door(*section);
    // Counted before this process takes a role, so 0 means that whatever the file holds is left
    // over.
    const bool first = section->CountHolders(Role::Attached) == 0;
    if (first)
        new (memory) Memory();
    section->Recount();
    // The door is held here, so the callback must not call `Enter`, `Leave` or `ClearDeadOwners`.
    onOpened(*section, first);

    // Otherwise the section is returned without any role.
    if (section->Shared().InitialInstance == 0) {
        section->SetRole(Role::Attached, true);
        section->SetRole(Role::Unbound, true);
        section->Shared().InitialInstance = std::uint32_t(getpid());
        section->Recount();
    }
    return section;
}

SharedSection::SharedSection(std::string path, FileDescriptor file, Memory* memory)
    : m_path(std::move(path)), m_file(std::move(file)), m_memory(memory)
{
}

SharedSection::~SharedSection()
{
    {
        const Door door(*this);
        for (Role role : {Role::Zelto, Role::Pov, Role::Unbound, Role::Attached})
            SetRole(role, false);
        Recount();
        // A process that was refused may outlive the name, which then is that of newer memory.
        if (Shared().AttachCount == 0 && StillHasName(m_file))
            unlink(m_path.c_str());
    }
    munmap(m_memory, sizeof(Memory));
}

void SharedSection::Enter(Role role)
{
    const Door door(*this);
    // Must come before the new lock: if a killed process left `PovCount` at 1, taking `Pov` first
    // would keep it at 1 and its leftovers would never be cleared.
    Recount();
    SetRole(role, true);
    Recount();
}

void SharedSection::Leave(Role role)
{
    const Door door(*this);
    SetRole(role, false);
    Recount();
}

void SharedSection::ClearDeadOwners()
{
    const Door door(*this);
    Recount();
}

// Needs the door held. Role bytes get read locks, and `m_roles` remembers them because a query
// does not report locks of the same open file.
void SharedSection::SetRole(Role role, bool held)
{
    LockByte(m_file.Get(), held ? F_RDLCK : F_UNLCK, FirstByteOf(role) + getpid());
    m_roles[std::size_t(role)] = held;
}

std::uint32_t SharedSection::CountHolders(Role role) const
{
    return Has(role) + CountForeignLocks(m_file.Get(), FirstByteOf(role), FirstByteOf(role) + kBytesPerRole);
}

void SharedSection::Recount()
{
    ZeltoCtrlShared& shared = Shared();
    // Stores the true count and tells whether it fell to 0: a stored 1 with no lock left gives
    // true, 0 to 0 gives false.
    const auto lastHasGone = [this](SharedWord& count, Role role) {
        const std::uint32_t holders = CountHolders(role);
        return count.exchange(holders) > 0 && holders == 0;
    };

    shared.AttachCount = CountHolders(Role::Attached);
    if (CountHolders(Role::Unbound) == 0)
        shared.InitialInstance = 0;
    if (lastHasGone(shared.PovCount, Role::Pov))
        ClearPovSide(shared);
    if (lastHasGone(shared.ZeltoCount, Role::Zelto))
        ClearZeltoSide(shared);
}

} // namespace zelto
