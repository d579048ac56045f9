#include "TextureEd/EditorSettings.h"

#include "controls/form/ScreenRoom.h"
#include "foundation/IntRect.h"
#include "foundation/WindowPlacement.h"
#include "foundation/settings/RegistryKey.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

namespace zelto {

void EditorSettings::RestorePlacement(const char* name, QWidget& window) const
{
    RegistryKey key;
    IntRect stored;
    if (!key.Open(RegistryKeyPath(m_key)) || !key.ReadBinary(name, &stored, sizeof stored))
        return;
    const QRect place(QPoint(stored.left, stored.top), QPoint(stored.right, stored.bottom) - QPoint(1, 1));
    const QScreen* screen = QGuiApplication::screenAt(place.center());
    if (!place.isValid() || !screen)
        return;
    // The screen may be smaller than it was.
    window.setGeometry(ClampWindowToScreen(GetScreenRoom(*screen), place));
}

void EditorSettings::SavePlacement(const char* name, const QWidget& window) const
{
    const QRect place = window.geometry();
    const IntRect stored{place.x(), place.y(), place.x() + place.width(), place.y() + place.height()};
    if (RegistryKey key; key.Create(RegistryKeyPath(m_key)))
        key.WriteBinary(name, &stored, sizeof stored);
}

bool EditorSettings::ReadSwitch(const char* name, bool otherwise) const
{
    RegistryKey key;
    bool on = false;
    return key.Open(RegistryKeyPath(m_key)) && key.ReadBool(name, on) ? on : otherwise;
}

void EditorSettings::SaveSwitch(const char* name, bool on) const
{
    if (RegistryKey key; key.Create(RegistryKeyPath(m_key)))
        key.WriteBool(name, on);
}

std::string EditorSettings::ReadText(const char* name, const std::string& otherwise) const
{
    RegistryKey key;
    std::string text;
    return key.Open(RegistryKeyPath(m_key)) && key.ReadString(name, text) ? text : otherwise;
}

void EditorSettings::SaveText(const char* name, const std::string& text) const
{
    if (RegistryKey key; key.Create(RegistryKeyPath(m_key)))
        key.WriteString(name, text);
}

} // namespace zelto
