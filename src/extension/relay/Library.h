#pragma once

#include "extension/relay/SharedSection.h"

/// What the library holds in this process, from loading to unloading.
namespace zelto {

inline constexpr char kExtensionName[] = "Zelto Communications DLL";
inline constexpr char kAuthor[] = "Harnwick";
inline constexpr char kAuthorEmail[] = "zelto@harnwick.example";
inline constexpr char kWebPage[] = "www.harnwick.example/zelto";

/// Null when the memory could not be had.
SharedSection* FindSection();

/// For everything that is reached through a table.
inline SharedSection& Section()
{
    return *FindSection();
}

inline ZeltoCtrlShared& Shared()
{
    return Section().Shared();
}

/// Ends this process's turn as the one that has yet to ask for its table, and returns its module.
/// 0 when it has asked before, or was refused at loading.
std::uint32_t TakeInitialInstance();

} // namespace zelto
