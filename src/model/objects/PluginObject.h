#pragma once

#include "foundation/PluginId.h"
#include "model/Object.h"

#include <optional>

namespace zelto {

/// An object whose shape and data belong to a plugin; `SceneContext::makePluginObject` makes them. Its `Copy` is null
/// when the plugin gives none.
class PluginObject : public Object {
public:
    /// Of the plugin's object interface.
    const PluginId& GetKindId() const { return m_kindId; }
    /// The name of the kind.
    std::string_view GetTypeName() const override { return m_kindName; }
    /// A free name by the kind's format.
    std::string MakeDefaultName() const;

    /// An export begins.
    virtual void ResetExportState() const = 0;
    virtual bool CanWritePov() const = 0;
    /// Prints the statement, as a declaration when it has a parent. `close` adds the modifiers and the closing brace.
    virtual void WritePov(const std::string& identifier, const std::function<void(std::string_view)>& print,
                          const std::function<void()>& close) const = 0;

    void Accept(Visitor& visitor) override;
    void CollectResources(ResourceTable& resources) const override;
    void Save(RecordWriter& out) const override;
    /// The kind's id is read already.
    void Load(RecordReader& in) override;

protected:
    /// The format is one for printf, with the number of the object.
    PluginObject(CZeltoDoc& document, const PluginId& kindId, std::string kindName, std::string nameFormat);

    /// The plugin's part of the record; nothing when it failed.
    virtual std::optional<std::string> SaveData() const = 0;
    /// False when the plugin took more or less than that.
    virtual bool LoadData(std::string_view data, int fileVersion) = 0;

private:
    PluginId m_kindId;
    std::string m_kindName;
    std::string m_nameFormat;
};

/// Whether it is a plugin object of that kind.
bool IsOfPluginKind(const BaseObject& object, const PluginId& kindId);

} // namespace zelto
