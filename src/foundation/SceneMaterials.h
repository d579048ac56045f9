#pragma once

#include "foundation/Maths.h"
#include "foundation/files/FileKind.h"
#include "foundation/mesh/WireShape.h"
#include "foundation/text/Text.h"

#include <functional>
#include <set>

namespace zelto {

class Stream;
struct GlobalState;

/// What a merge does with a material that equals the one which already bears its name.
struct MaterialMergeRules {
    /// When set it decides, given the name: true uses the existing material, false renames the new one.
    std::function<bool(const std::string& name)> askUseExisting;
    bool useExisting = true;
};

/// A picture that colors a material.
struct MaterialPicture {
    std::string fileName; ///< as its image map names it
    Matrix4 placement;    ///< from the picture's own space, where it fills the unit square, into the material's
    bool once = false;    ///< not repeated
};

/// The materials of one scene, as far as the scene's objects need to know them.
class SceneMaterials {
public:
    virtual ~SceneMaterials() = default;

    virtual bool ReadMaterials(Stream& stream) = 0;
    virtual bool SaveMaterials(Stream& stream) const = 0;
    /// Like `SaveMaterials`, with only the named materials and what they depend on.
    virtual bool WriteUsedMaterials(Stream& stream, const std::set<std::string>& names) const = 0;

    /// Takes over the other's materials; answers those that had to be renamed.
    virtual RenameList MergeMaterials(SceneMaterials& other, const MaterialMergeRules& rules) = 0;

    virtual void CollectMaterialFiles(std::string_view name, ResourceTable& files) const = 0;
    /// The outlines of the material's mappings.
    virtual std::vector<WireShape> CollectMaterialPoints(std::string_view name, const GlobalState& state) const = 0;
    /// That of the material's first image map.
    virtual std::optional<MaterialPicture> GetPicture(std::string_view name) const = 0;
    /// The material that owns a named node.
    virtual std::optional<std::string> GetMaterialOfItem(std::string_view itemName) const = 0;

    virtual bool IsNameUsed(std::string_view name) const = 0;
    virtual void AddSimpleMaterial(std::string_view name) = 0;
    virtual bool DeleteUnusedMaterials(const std::set<std::string>& namesInUse) = 0;

    virtual bool IsModified() const = 0;
    virtual void SetSaved() = 0;
};

} // namespace zelto
