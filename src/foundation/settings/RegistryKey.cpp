/*
 * Presents a tree of keys with typed values on top of INI files, through `QSettings`. `Open` or
 * `Create` turns a path with backslashes into a settings group and remembers it; the typed readers
 * and writers then go through `Value` and `SetValue`, which work in that group and fail when no
 * key is open. Numbers are stored as text, and booleans as a byte array of one byte, so a reader
 * can tell the two kinds apart.
 */
#include "foundation/settings/RegistryKey.h"

#include "foundation/text/Numbers.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

#include <QSettings>
#include <algorithm>
#include <cstring>

namespace zelto {

namespace {

constexpr std::string_view kBasePath = "Software\\Harnwick\\Zelto For Windows\\";
constexpr char kClassValue[] = "@class";

enum class Child { Key, Value };

// Keeps a slash or backslash in a name from acting as a group separator. The percent sign goes
// first, or it would escape the signs that the other two put in: `a/b%` becomes `a%2Fb%25`.
QString Escape(std::string_view name)
{
    return ToQString(name).replace('%', "%25").replace('/', "%2F").replace('\\', "%5C");
}

// Undoes `Escape` in the opposite order. With the percent sign first, a name that held the text
// `%2F`, stored as `%252F`, would come back as a slash.
std::string Unescape(QString name)
{
    return name.replace("%2F", "/").replace("%5C", "\\").replace("%25", "%").toStdString();
}

QStringList ChildrenOf(QSettings& settings, const QString& group, Child kind)
{
    settings.beginGroup(group);
    QStringList children = kind == Child::Key ? settings.childGroups() : settings.childKeys();
    settings.endGroup();
    return children;
}

/// The path of a child, spelled as the file spells it; as given when the file lacks it.
QString PathOfChild(QSettings& settings, const QString& group, std::string_view name, Child kind)
{
    const QString prefix = group.isEmpty() ? group : group + '/';
    const QString given = Escape(name);
    // An exact match saves the search through the children. It works for values only, as
    // `contains` knows no groups.
    if (kind == Child::Value && settings.contains(prefix + given))
        return prefix + given;
    for (const QString& child : ChildrenOf(settings, group, kind)) {
        if (child.compare(given, Qt::CaseInsensitive) == 0)
            return prefix + child;
    }
    return prefix + given;
}

QString GroupOf(QSettings& settings, std::string_view path)
{
    auto parts = Split(path, "\\");
    const auto base = Split(kBasePath, "\\");
    // The program's base path is dropped without regard to case, so `RegistryKeyPath("Options")`
    // and plain `Options` lead to the same group, and the base path alone leads to the top of the
    // file.
    if (std::ranges::mismatch(base, parts, EqualNoCase).in1 == base.end())
        parts.erase(parts.begin(), parts.begin() + std::ssize(base));

    QString group;
    // Each level is looked up within the spelling found for the level above; a missing level keeps
    // the spelling given.
    for (const std::string& part : parts)
        group = PathOfChild(settings, group, part, Child::Key);
    return group;
}

// An INI file has no record of an empty group, so a key exists only through the values or sub-keys
// in it.
bool GroupExists(QSettings& settings, const QString& group)
{
    return !ChildrenOf(settings, group, Child::Value).isEmpty() || !ChildrenOf(settings, group, Child::Key).isEmpty();
}

} // namespace

std::string RegistryKeyPath(std::string_view subKey)
{
    return std::string(kBasePath).append(subKey);
}

RegistryKey::RegistryKey(std::string keyClass, Root root) : m_keyClass(std::move(keyClass))
{
    SetRoot(root);
}

RegistryKey::~RegistryKey() = default;

void RegistryKey::SetRoot(Root root, Access access)
{
    Close();
    m_access = access;
    const char* name = root == Root::User ? "Zelto For Windows" : "Zelto For Windows Machine";
    m_settings = std::make_unique<QSettings>(QSettings::IniFormat, QSettings::UserScope, "Harnwick", name);
    // Both roots are files in the user scope. Only the machine root also looks in the system-wide
    // settings for what the user's file lacks.
    m_settings->setFallbacksEnabled(root == Root::Machine);
}

bool RegistryKey::Exists(std::string_view path) const
{
    return GroupExists(*m_settings, GroupOf(*m_settings, path));
}

bool RegistryKey::Open(std::string_view path)
{
    Close();
    if (const QString group = GroupOf(*m_settings, path); GroupExists(*m_settings, group))
        m_group = group.toStdString();
    return m_group.has_value();
}

// `wasNew` is set even when the call fails. A store that can't be written gives false for an
// existing key too, and leaves no key open.
bool RegistryKey::Create(std::string_view path, bool* wasNew)
{
    const bool existed = Open(path);
    if (wasNew)
        *wasNew = !existed;
    if (!IsWritable()) {
        Close();
        return false;
    }
    if (!existed) {
        m_group = GroupOf(*m_settings, path).toStdString();
        // Gives the new group its first value; without one, a later `Open` would not find it. The
        // group must be set by now, as the write goes into it.
        WriteString(kClassValue, m_keyClass);
    }
    return true;
}

void RegistryKey::Close()
{
    m_group.reset();
    m_nextSubKey = 0;
}

bool RegistryKey::EnumKey(std::string& name)
{
    if (!m_group)
        return false;
    // The names are listed and sorted afresh at each call, and only the position is kept. Adding
    // or removing sub-keys during a walk can therefore skip or repeat a name; opening or closing a
    // key starts again.
    std::vector<std::string> names;
    for (const QString& child : ChildrenOf(*m_settings, ToQString(*m_group), Child::Key))
        names.push_back(Unescape(child));
    if (m_nextSubKey >= std::ssize(names))
        return false;
    std::ranges::sort(names, LessNoCase());
    name = names[m_nextSubKey++];
    return true;
}

bool RegistryKey::IsWritable() const
{
    return m_access == Access::All && m_settings->isWritable();
}

QVariant RegistryKey::Value(std::string_view name) const
{
    return m_group ? m_settings->value(PathOfChild(*m_settings, ToQString(*m_group), name, Child::Value)) : QVariant();
}

bool RegistryKey::SetValue(std::string_view name, const QVariant& value)
{
    if (!m_group || m_access != Access::All)
        return false;
    // An unchanged value leaves the file alone.
    const QString path = PathOfChild(*m_settings, ToQString(*m_group), name, Child::Value);
    if (m_settings->value(path) != value)
        m_settings->setValue(path, value);
    return true;
}

bool RegistryKey::ReadString(std::string_view name, std::string& value) const
{
    // A text with commas that was typed into the file comes as a list.
    const QVariant stored = Value(name);
    if (stored.typeId() != QMetaType::QString && stored.typeId() != QMetaType::QStringList)
        return false;
    // A single text becomes a list of one, so the join returns it unchanged.
    value = stored.toStringList().join(',').toStdString();
    return true;
}

bool RegistryKey::ReadDword(std::string_view name, int& value) const
{
    std::string text;
    return ReadString(name, text) && ParseInt(text, value);
}

bool RegistryKey::ReadDouble(std::string_view name, double& value) const
{
    std::string text;
    return ReadString(name, text) && ParseDouble(text, value);
}

bool RegistryKey::ReadFloat(std::string_view name, float& value) const
{
    double number = 0;
    // Checked before the cast, since converting a number beyond the range of `float` is undefined.
    if (!ReadDouble(name, number) || std::abs(number) > std::numeric_limits<float>::max())
        return false;
    value = static_cast<float>(number);
    return true;
}

bool RegistryKey::ReadBool(std::string_view name, bool& value) const
{
    char byte = 0;
    if (!ReadBinary(name, &byte, 1))
        return false;
    // Any byte but 0 counts as true.
    value = byte != 0;
    return true;
}

bool RegistryKey::ReadBinary(std::string_view name, void* buffer, std::size_t size) const
{
    const QVariant stored = Value(name);
    const QByteArray bytes = stored.toByteArray();
    // The type is checked as well as the size, because the text `1` would also convert to one byte
    // and pass for a boolean.
    if (stored.typeId() != QMetaType::QByteArray || static_cast<std::size_t>(bytes.size()) != size)
        return false;
    std::memcpy(buffer, bytes.constData(), size);
    return true;
}

bool RegistryKey::WriteString(std::string_view name, std::string_view value)
{
    // An empty text is stored as a value; it doesn't remove the entry.
    return SetValue(name, value.empty() ? QString("") : ToQString(value));
}

bool RegistryKey::WriteDword(std::string_view name, int value)
{
    return WriteString(name, std::to_string(value));
}

bool RegistryKey::WriteDouble(std::string_view name, double value)
{
    return WriteString(name, FormatNumber(value, 9));
}

bool RegistryKey::WriteFloat(std::string_view name, float value)
{
    return WriteDouble(name, value);
}

bool RegistryKey::WriteBool(std::string_view name, bool value)
{
    const char byte = value;
    return WriteBinary(name, &byte, 1);
}

bool RegistryKey::WriteBinary(std::string_view name, const void* buffer, std::size_t size)
{
    return SetValue(name, QByteArray(static_cast<const char*>(buffer), static_cast<qsizetype>(size)));
}

void RegistryKey::Import(std::string_view file)
{
    if (!IsWritable())
        return;
    const QSettings source(ToQString(file), QSettings::IniFormat);
    for (const QString& path : source.allKeys()) {
        // Values already stored win, so importing the same file again changes nothing. A file that
        // doesn't exist has no keys and adds nothing.
        if (!m_settings->contains(path))
            m_settings->setValue(path, source.value(path));
    }
}

} // namespace zelto
