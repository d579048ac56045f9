/*
 * Keeps the extension's settings in registry keys, opened anew for each call, so nothing is cached
 * here. Without the key, tracing is off, the extension is enabled and the modeller's home is
 * empty.
 */
#include "extension/relay/ExtensionSettings.h"

#include "foundation/settings/RegistryKey.h"

#include <QDir>

namespace zelto {
namespace {

constexpr char kKeyClass[] = "ZeltoDLL";
constexpr char kSubKey[] = "ZeltoCommDLL";
constexpr char kEnabled[] = "Enabled";

// The value passed in is the default, returned unchanged when the key cannot be opened.
std::uint8_t ReadByte(const char* name, std::uint8_t value)
{
    if (RegistryKey key(kKeyClass); key.Open(RegistryKeyPath(kSubKey)))
        key.ReadBinary(name, &value, sizeof value);
    return value;
}

} // namespace

TracingSwitches ReadTracingSwitches()
{
    const std::uint8_t bits = ReadByte("Tracing", 0);
    // The bits are independent: 2 traces to the file alone, 3 to both.
    return {.toDebugger = (bits & 1) != 0, .toFile = (bits & 2) != 0};
}

std::string TraceFilePath()
{
    const QString state = qEnvironmentVariable("XDG_STATE_HOME");
    return (state.isEmpty() ? QDir::homePath() + "/.local/state" : state).toStdString() + "/zelto/ZeltoDLL.err";
}

bool ReadExtensionEnabled()
{
    return ReadByte(kEnabled, 1) != 0;
}

void WriteExtensionEnabled(bool enabled)
{
    // Create, not Open, since the key may not exist before the first write.
    if (RegistryKey key(kKeyClass); key.Create(RegistryKeyPath(kSubKey)))
        key.WriteBool(kEnabled, enabled);
}

std::string ReadModellerHome()
{
    std::string home;
    if (RegistryKey key(kKeyClass, RegistryKey::Root::Machine); key.Open(RegistryKeyPath()))
        key.ReadString("HomePath", home);
    return home;
}

} // namespace zelto
