/*
 * Files shapes, lights, CSG nodes and volumes in the lists that own them, and readies the shapes
 * for rendering. PrepareTracing prepares them and builds a bounding tree, which it keeps until
 * ReleaseBoundingTree. That tree is built from plain pointers to the shapes, so it is dropped
 * before shapes are deleted and when one is added.
 */
#include "renderer/scene/Scene.h"

#include "renderer/csg/CSGPrim.h"
#include "renderer/support/DebugOutput.h"
#include "renderer/support/Threads.h"
#include "renderer/trace/BoundingTree.h"

#include <algorithm>

namespace vextral {
namespace {

void PrepareAll(std::vector<Prim*> shapes, Purpose purpose)
{
    // What is already prepared for this purpose drops out here, and its bounds and tesselation
    // stay as they are.
    std::erase_if(shapes, [&](const Prim* shape) { return shape->IsPrepared(purpose); });
    // Diagnostics belong to the calling thread.
    const bool allInTurn = DebugOutputIsActive();
    std::vector<Prim*> sideBySide;
    for (Prim* shape : shapes) {
        if (allInTurn || shape->PreparesInTurn())
            shape->Prepare(purpose);
        else
            sideBySide.push_back(shape);
    }
    ParallelFor(sideBySide.size(), [&](size_t i) { sideBySide[i]->Prepare(purpose); });
    for (Prim* shape : shapes) {
        shape->UpdateBounds();
        shape->DropTesselation();
    }
}

} // namespace

// Members are destroyed in reverse order of declaration, so without these calls the shapes, lights
// and views would be gone before the textures.
Scene::~Scene()
{
    // The caller's release functions run while the rest of the scene still stands.
    textures.Clear();
    m_volumes.Clear();
}

Prim* Scene::AddPrim(std::unique_ptr<Prim> prim)
{
    const bool isLight = prim->Has(RT_LIGHT), isNode = prim->Has(RT_CSG_PRIM);
    if (!isLight && !prim->GetTexture())
        prim->SetTexture(default_texture.Get());
    if (const TransformItem* global = transform_stack.Top(); global && !isNode)
        prim->ApplyTransform(global->transform);
    // Lights are not in the bounding tree, so adding one leaves it standing.
    if (isLight)
        return AddLight(std::move(prim));
    ReleaseBoundingTree();
    return File(isNode ? m_csgTrees : m_prims, std::move(prim));
}

Prim* Scene::File(ItemList<Prim>& list, std::unique_ptr<Prim> prim)
{
    prim->SetOwner(*this, m_primsAdded++);
    return list.Add(std::move(prim));
}

Prim* Scene::AddLight(std::unique_ptr<Prim> light)
{
    light->SetOwner(*this, m_primsAdded++);
    // The cast relies on AddPrim having seen RT_LIGHT. Ownership passes straight to the new
    // pointer.
    return m_lights.Add(std::unique_ptr<LightPrim>(static_cast<LightPrim*>(light.release())));
}

void Scene::DeletePrim(const void* handle)
{
    ReleaseBoundingTree();
    if (m_prims.Delete(handle))
        return;
    if (Prim* light = m_lights.Find(handle))
        DeleteTree(*light);
    else if (Prim* root = m_csgTrees.Find(handle))
        DeleteTree(*root);
    else if (Prim* member = m_members.Find(handle))
        DeleteTree(*member);
}

void Scene::DeleteContents()
{
    ReleaseBoundingTree();
    m_prims.Clear();
    m_csgTrees.Clear();
    m_members.Clear();
    m_lights.Clear();
}

Volume* Scene::AddVolume(std::unique_ptr<Volume> volume)
{
    if (const TransformItem* global = transform_stack.Top())
        volume->ApplyTransform(global->transform);
    return m_volumes.Add(std::move(volume));
}

std::vector<Prim*> Scene::Shapes(bool withHiddenOperands) const
{
    std::vector<Prim*> shapes;
    shapes.reserve(m_prims.Size() + m_members.Size());
    // A hidden root leaves out its whole tree, even when hidden operands are wanted.
    for (const auto& root : m_csgTrees)
        if (root->IsShown())
            CSGPrim::From(root.get())->CollectCSGLeaves(shapes, !withHiddenOperands);
    for (const auto& prim : m_prims)
        if (prim->IsShown())
            shapes.push_back(prim.get());
    return shapes;
}

std::vector<Prim*> Scene::ShownShapes() const
{
    return Shapes(false);
}

void Scene::PrepareShapes(Purpose purpose, Prim* evenIfHidden)
{
    // The order matters: the transforms must reach the leaves before these are prepared and their
    // bounds taken, and the roots' boxes come last because they build on those of the leaves.
    for (const auto& root : m_csgTrees)
        CSGPrim::From(root.get())->PushTransforms();
    for (const auto& texture : textures)
        texture->UpdatePlace();
    // Hidden operands are prepared too, as they still shape the solid they belong to.
    PrepareAll(Shapes(true), purpose);
    if (evenIfHidden) {
        std::vector<Prim*> shapes;
        // For a node this takes in hidden leaves as well. Those that the first round prepared are
        // skipped.
        if (const CSGPrim* node = CSGPrim::From(evenIfHidden))
            node->CollectCSGLeaves(shapes, false);
        else
            shapes = {evenIfHidden};
        PrepareAll(shapes, purpose);
    }
    for (const auto& root : m_csgTrees) {
        root->UpdateBounds();
        CSGPrim::From(root.get())->ClipBounds();
    }
}

std::shared_ptr<const BoundingTree> Scene::PrepareTracing()
{
    if (!m_tree) {
        PrepareShapes(Purpose::Rays);
        const std::vector<Prim*> shown = ShownShapes();
        m_tree = std::make_shared<const BoundingTree>(std::vector<const Prim*>(shown.begin(), shown.end()));
    }
    // The caller shares ownership, so the tree outlasts a release by the scene, but it does not
    // keep the shapes alive.
    return m_tree;
}

bool Scene::CallsBack(int flags) const
{
    // Volumes count only when the flags ask for them, while a texture that calls back counts even
    // if no shape uses it.
    return ((flags & RENDER_VOLUMES) && m_volumes.Size() > 0) ||
           std::any_of(textures.begin(), textures.end(), [](const auto& texture) { return texture->CallsBack(); });
}

} // namespace vextral
