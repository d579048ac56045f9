/*
 * Keeps a `GlobalState` in step with the settings store. `Load` fills it in a fixed order:
 * starting settings, stored values, limits, then the colors that the stored names select, and the
 * character mapping. `Change` edits the state, limits it, stores the differences and then tells
 * the listeners.
 */
#include "foundation/settings/Preferences.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/Stream.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/settings/StoredOptions.h"

namespace zelto {

namespace {

std::vector<std::pair<uint16_t, uint16_t>> ReadCharMapping(const std::string& iniFile)
{
    std::vector<std::pair<uint16_t, uint16_t>> mapping;
    Stream stream;
    if (stream.Open(iniFile, StreamMode::Read) && stream.FindSection("TrueType CharMapping")) {
        for (int code = 0, replacement = 0; stream.ReadLine(true) && !stream.AtSection();) {
            if (stream.ReadWord(code) && stream.ReadWord(replacement))
                mapping.emplace_back(code, replacement);
        }
    }
    return mapping;
}

} // namespace

Preferences::Preferences(std::string_view homeFolder, std::string_view executablePath)
    : m_state(homeFolder, executablePath)
{
}

void Preferences::Change(const std::function<void(GlobalState&)>& change)
{
    const GlobalState before = m_state;
    change(m_state);
    LimitOptions(m_state);
    WriteRegistry(m_state, &before);
    emit changed(before);
}

void Preferences::Load()
{
    // Comes first, so that the values it adds are read with the rest; those already stored win.
    RegistryKey().Import(m_state.HomeFolder + home::kStartingSettings);
    ReadRegistry(m_state);
    const int storedBackdropSize = m_state.OpenGLBackdropSize;
    LimitOptions(m_state);
    // `Change` compares with values that are already limited, so it would not store this
    // correction.
    if (RegistryKey key; m_state.OpenGLBackdropSize != storedBackdropSize && key.Create(RegistryKeyPath("Options")))
        key.WriteDword("OpenGLBackdropSize", m_state.OpenGLBackdropSize);
    m_state.SetColorScheme(m_state.ColorScheme);
    m_state.SetColorPalette(m_state.ColorPalette);
    m_state.TrueTypeCharMapping = ReadCharMapping(m_state.ProgramIniFile);
}

void Preferences::Save() const
{
    WriteRegistry(m_state);
}

} // namespace zelto
