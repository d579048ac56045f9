#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class QSettings;
class QString;
class QVariant;

namespace zelto {

/// The path of a sub-key of the program, such as "Options" or "Tools\\Editor"; empty gives its base key.
std::string RegistryKeyPath(std::string_view subKey = {});

/// Typed values under named keys that form a tree, kept in an INI file. Names compare without regard to case.
class RegistryKey {
public:
    enum class Root { User, Machine };
    enum class Access { All, ReadOnly };

    explicit RegistryKey(std::string keyClass = "Modeller", Root root = Root::User);
    ~RegistryKey();

    /// Closes the open key.
    void SetRoot(Root root, Access access = Access::All);

    bool Open(std::string_view path);
    /// Opens or makes the key; false when the store can't be written.
    bool Create(std::string_view path, bool* wasNew = nullptr);
    void Close();
    /// The next sub-key of the open key, in alphabetical order.
    bool EnumKey(std::string& name);

    // A value that is missing or of another kind is not read, and the target stays as it was.
    bool ReadDword(std::string_view name, int& value) const;
    bool ReadBool(std::string_view name, bool& value) const;
    bool ReadString(std::string_view name, std::string& value) const;
    bool ReadDouble(std::string_view name, double& value) const;
    bool ReadFloat(std::string_view name, float& value) const;
    /// Only a value of exactly that size.
    bool ReadBinary(std::string_view name, void* buffer, std::size_t size) const;

    bool WriteDword(std::string_view name, int value);
    bool WriteBool(std::string_view name, bool value);
    bool WriteString(std::string_view name, std::string_view value);
    bool WriteDouble(std::string_view name, double value);
    bool WriteFloat(std::string_view name, float value);
    bool WriteBinary(std::string_view name, const void* buffer, std::size_t size);

    /// Takes over the values that the store lacks from an INI file of the same format.
    void Import(std::string_view file);

    // ---- Called by no program so far.

    bool Exists(std::string_view path) const;

private:
    QVariant Value(std::string_view name) const;
    bool SetValue(std::string_view name, const QVariant& value);
    bool IsWritable() const;

    std::string m_keyClass;
    Access m_access = Access::All;
    std::unique_ptr<QSettings> m_settings;
    std::optional<std::string> m_group; ///< Of the open key, spelled as in the file.
    int m_nextSubKey = 0;
};

} // namespace zelto
