#pragma once

#include "renderer/lights/LightPrim.h"
#include "renderer/nurbs/SplineList.h"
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

    /// Files a shape, a light or a CSG root. All but a root get the global transform, all but a light the default
    /// texture when they have none.
    Prim* AddPrim(std::unique_ptr<Prim> prim);
    /// A CSG node over operands of this scene that have no parent yet; null for any others. A single-member node has no
    /// second operand, and around a light it is no root.
    CSGPrim* AddNode(int op, Prim* first, Prim* second);
    /// Files a copy, with all that is below it.
    Prim* AddClone(const Prim& original);
    /// A node takes its members along, except lights. A handle that is not of this scene changes nothing.
    void DeletePrim(const void* handle);
    /// Deletes all shapes, nodes and lights.
    void DeleteContents();
    /// The shapes that are no members of a node.
    const ItemList<Prim>& Prims() const { return m_prims; }
    /// The root nodes.
    const ItemList<Prim>& CSGTrees() const { return m_csgTrees; }
    /// All shapes that are neither hidden nor below a hidden node.
    std::vector<Prim*> ShownShapes() const;
    const ItemList<LightPrim>& Lights() const { return m_lights; }

    /// It gets the global transform.
    Volume* AddVolume(std::unique_ptr<Volume> volume);
    void DeleteVolumes() { m_volumes.Clear(); }

    /// The set-up of the shapes: pushes the transforms of the CSG trees, prepares what is shown or is an operand, and
    /// clips the boxes of the trees. `evenIfHidden` is a shape or a node.
    void PrepareShapes(Purpose purpose, Prim* evenIfHidden = nullptr);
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
    SplineList splines;

private:
    /// Gives it its owner and its serial.
    Prim* File(ItemList<Prim>& list, std::unique_ptr<Prim> prim);
    Prim* AddLight(std::unique_ptr<Prim> light);
    void CloneMembers(const Prim& original, Prim& clone);
    void DeleteTree(Prim& top);
    std::vector<Prim*> Shapes(bool withHiddenOperands) const;

    ItemList<Prim> m_prims;
    ItemList<Prim> m_csgTrees;
    ItemList<Prim> m_members; ///< the shapes and nodes below the roots, and nodes around lights
    ItemList<LightPrim> m_lights;
    ItemList<Volume> m_volumes;
    uint64_t m_primsAdded = 0;
    std::shared_ptr<const BoundingTree> m_tree;
};

} // namespace vextral
