#include "TextureEd/EditorSettings.h"

#include "foundation/IntRect.h"
#include "foundation/settings/RegistryKey.h"

#include <QGuiApplication>
#include <QWidget>

namespace zelto {

namespace {

constexpr const char* kSettingsKey = "TextureEditor";

} // namespace

void RestoreEditorPlacement(const char* name, QWidget& window)
{
    RegistryKey key;
    IntRect stored;
    if (!key.Open(RegistryKeyPath(kSettingsKey)) || !key.ReadBinary(name, &stored, sizeof stored))
        return;
    const QRect place(QPoint(stored.left, stored.top), QPoint(stored.right, stored.bottom) - QPoint(1, 1));
    if (place.isValid() && QGuiApplication::screenAt(place.center()))
        window.setGeometry(place);
}

void SaveEditorPlacement(const char* name, const QWidget& window)
{
    const QRect place = window.geometry();
    const IntRect stored{place.x(), place.y(), place.x() + place.width(), place.y() + place.height()};
    if (RegistryKey key; key.Create(RegistryKeyPath(kSettingsKey)))
        key.WriteBinary(name, &stored, sizeof stored);
}

bool ReadEditorSwitch(const char* name, bool otherwise)
{
    RegistryKey key;
    bool on = false;
    return key.Open(RegistryKeyPath(kSettingsKey)) && key.ReadBool(name, on) ? on : otherwise;
}

void SaveEditorSwitch(const char* name, bool on)
{
    if (RegistryKey key; key.Create(RegistryKeyPath(kSettingsKey)))
        key.WriteBool(name, on);
}

std::string ReadEditorText(const char* name, const std::string& otherwise)
{
    RegistryKey key;
    std::string text;
    return key.Open(RegistryKeyPath(kSettingsKey)) && key.ReadString(name, text) ? text : otherwise;
}

void SaveEditorText(const char* name, const std::string& text)
{
    if (RegistryKey key; key.Create(RegistryKeyPath(kSettingsKey)))
        key.WriteString(name, text);
}

} // namespace zelto
