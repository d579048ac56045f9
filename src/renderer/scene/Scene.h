#pragma once

#include "renderer/lights/LightPrim.h"
#include "renderer/scene/NameValueTable.h"
#include "renderer/scene/TransformStack.h"
#include "renderer/scene/Viewpoint.h"
#include "renderer/support/ItemList.h"

namespace vextral {

class BoundingTree;

/// Owns everything that a caller creates, and the settings of its renders.
class Scene final : public Item {
public:
    Scene() = default;
    Scene(const Scene&) = delete;
    ~Scene() override;

    /// Files a shape or a light. It gets the global transform; a shape without texture gets the default one.
    Prim* AddPrim(std::unique_ptr<Prim> prim);
    /// A handle that is none of this scene's shapes and lights changes nothing.
    void DeletePrim(const void* handle);
    /// Deletes all shapes and lights.
    void DeleteContents();
    const ItemList<Prim>& Prims() const { return m_prims; }
    const ItemList<LightPrim>& Lights() const { return m_lights; }

    /// It gets the global transform.
    Volume* AddVolume(std::unique_ptr<Volume> volume);
    void DeleteVolumes() { m_volumes.Clear(); }

    /// The tree over the shapes as they are now; built when there is none.
    std::shared_ptr<const BoundingTree> PrepareTracing();
    /// Forgets the tree. Every change of a shape's form, place or visibility comes with it.
    void ReleaseBoundingTree() { m_tree.reset(); }

    /// Whether tracing with these render flags may run the caller's texture or volume functions.
    bool CallsBack(int flags) const;

    RenderSettings settings;
    NameValueTable names;
    Link<Texture> default_texture;
    VolumeList global_volumes;
    TransformStack transform_stack;
    ItemList<TransformItem> transforms;
    ItemList<Texture> textures;
    ItemList<ImageMap> image_maps;
    ItemList<Viewpoint> views;

private:
    ItemList<Prim> m_prims;
    ItemList<LightPrim> m_lights;
    ItemList<Volume> m_volumes;
    uint64_t m_primsAdded = 0;
    std::shared_ptr<const BoundingTree> m_tree;
};

} // namespace vextral
