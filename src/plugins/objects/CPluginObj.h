#pragma once

#include "model/objects/PluginObject.h"
#include "plugins/PluginInterface.h"

namespace zelto {

class PluginManager;

/// A scene object whose data lie behind a handle of its plugin's.
class CPluginObj final : public PluginObject {
public:
    /// As a `PluginObjectMaker`. The manager outlives the object.
    static std::unique_ptr<Object> Make(PluginManager& manager, CZeltoDoc& document, const PluginId& kind,
                                        bool toBeLoaded);
    ~CPluginObj() override;

    ZeltoHandle GetPluginHandle() const { return m_handle; }
    ObjectInterface& GetInterface() const { return m_interface; }
    bool IsBuildingWire() const { return m_isBuilding; }

    /// Calls an entry of the kind's table with the handle first. Without that entry the answer is 0.
    template <class Entry, class... Arguments>
    auto Call(Entry ZeltoObjectTable::*entry, Arguments... arguments) const
    {
        const Entry function = m_interface.GetTable().*entry;
        return function ? function(m_handle, arguments...) : decltype(function(m_handle, arguments...))();
    }

    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    /// Also asks for the list of materials, of a kind that has one.
    void InitWire() override;
    void ResolveLinks() override;

    void ResetExportState() const override;
    bool CanWritePov() const override;
    void WritePov(const std::string& identifier, const std::function<void(std::string_view)>& print,
                  const std::function<void()>& close) const override;

private:
    CPluginObj(PluginManager& manager, ObjectInterface& kind, CZeltoDoc& document);
    CPluginObj(const CPluginObj& other);

    /// False when the plugin gives none.
    bool AcquireHandle();
    void AskSubMaterials();
    std::optional<std::string> SaveData() const override;
    bool LoadData(std::string_view data, int fileVersion) override;

    PluginManager& m_manager;
    ObjectInterface& m_interface;
    ZeltoHandle m_handle = nullptr;
    bool m_isBuilding = false;
};

} // namespace zelto
