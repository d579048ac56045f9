#pragma once

#include "model/Object.h"
#include "model/file/udo/UdoDefinition.h"

namespace zelto {

/// Stands for an object that a POV-Ray include file declares. Its wire comes from a description file (".udo"), which
/// the scene only names.
class UserObject final : public Object {
public:
    /// The detail of an object that follows the scene's wire density.
    static constexpr int kSceneDetail = -1;

    explicit UserObject(CZeltoDoc& document);

    /// Of the description file, without its folder.
    const std::string& GetFileName() const { return m_fileName; }
    /// Also the identifier that the include file declares.
    const std::string& GetDefinitionName() const { return m_definitionName; }
    /// The next `ResolveLinks` reads that definition.
    void SetSource(std::string_view file, std::string definition);
    /// Reads a definition from a file that need not lie along the search path. False when that left an error.
    bool Import(const std::string& path, std::string definition);

    /// In lower case, unless it has a folder; empty when it is not known.
    std::string GetIncludeFile() const;
    /// Those that it needs, then itself, as the description file spells them: POV-Ray's own search minds the case.
    const std::vector<std::string>& GetAllIncludes() const { return m_definition->includeFiles; }

    UdoError GetError() const { return m_status.error; }
    std::string GetErrorText() const { return m_status.GetText(); }

    /// The percentage of the edges that are drawn, 1 to 100, or `kSceneDetail`.
    int GetDetailOverride() const { return m_detail; }
    void SetDetailOverride(int percent);
    /// The percentage in force.
    int GetDetail() const;
    /// Leaves just the drawn edges in the wire.
    void CalcWire();

    /// The materials that the include file uses. Those it does not define are the sub-materials. False past the end.
    bool GetMaterialName(int index, std::string& name, bool* defined = nullptr) const;

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    void InitWire() override { CalcWire(); }
    void ResolveLinks() override;
    Object* FindMissingMaterial() override;
    void CollectResources(ResourceTable& resources) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    int GetShownEdgeCount() const { return m_shownEdges; }
    bool GetShownEdge(int index, int& from, int& to) const;

private:
    void ReadDefinition(const std::string& path);
    void TakeMaterials();
    void TakePlacement();

    std::string m_fileName;
    std::string m_definitionName;
    std::shared_ptr<const UdoDefinition> m_definition; // never null
    UdoStatus m_status;
    int m_detail = kSceneDetail;
    int m_shownEdges = 0;
    bool m_loaded = false;
    bool m_hasMaterials = false;
    bool m_transformOnLoad = true;
};

} // namespace zelto
