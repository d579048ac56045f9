#pragma once

#include "extension/GuiExtension.h"

#include <cstdint>

namespace zelto {

/// The `QMenu` for the host's menu bar; null in a program without windows.
void* CreateExtensionMenu(std::uint32_t firstId, bool enabled);
void DestroyExtensionMenu(void* menu);

int MenuSelect(GuiExtRecord* record, int item);
const char* POVMenuTip(GuiExtRecord* record, int item);

} // namespace zelto
