#pragma once

#include <QScopeGuard>
#include <qopengl.h>

namespace zelto {

/// Switches a capability of OpenGL until the answer dies, and then puts it back as it was.
[[nodiscard]] inline auto SwitchCapability(GLenum capability, bool on)
{
    const auto set = [capability](bool enabled) { enabled ? glEnable(capability) : glDisable(capability); };
    const bool before = glIsEnabled(capability);
    set(on);
    return qScopeGuard([set, before] { set(before); });
}

[[nodiscard]] inline auto GLEnableScope(GLenum capability)
{
    return SwitchCapability(capability, true);
}

[[nodiscard]] inline auto GLCapabilityGuard(GLenum capability)
{
    return SwitchCapability(capability, false);
}

} // namespace zelto
