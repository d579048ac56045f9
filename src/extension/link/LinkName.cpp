/*
 * Derives names from the effective user id and a hash of the environment's scope, so that
 * processes with equal settings agree without talking.
 */
#include "extension/link/LinkName.h"

#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>

namespace zelto {

std::string LinkName(std::string_view what)
{
    std::string name = UserLinkName(what);
    for (const char* variable : {kLinkVariable, "XDG_RUNTIME_DIR"}) {
        // An empty variable counts as unset; the first usable one decides alone.
        if (const char* scope = std::getenv(variable); scope && *scope)
            return fmt::format("{}-{:x}", name, std::hash<std::string_view>()(scope));
    }
    return name;
}

std::string SharedMemoryFolder()
{
    const char* own = std::getenv("XDG_RUNTIME_DIR");
    struct stat status {};
    // Anything but an absolute path to this user's own folder is passed over.
    const bool isOwn =
        own && *own == '/' && stat(own, &status) == 0 && S_ISDIR(status.st_mode) && status.st_uid == geteuid();
    return isOwn ? fmt::format("{}/", own) : "/dev/shm/";
}

std::string UserLinkName(std::string_view what)
{
    return fmt::format("zelto-{}-{}", what, geteuid());
}

} // namespace zelto
