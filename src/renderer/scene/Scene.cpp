#include "renderer/scene/Scene.h"

#include "renderer/trace/BoundingTree.h"

#include <algorithm>

namespace vextral {

Scene::~Scene()
{
    // The caller's release functions run while the rest of the scene still stands.
    textures.Clear();
    m_volumes.Clear();
}

Prim* Scene::AddPrim(std::unique_ptr<Prim> prim)
{
    const bool isLight = prim->Has(RT_LIGHT);
    prim->SetOwner(*this, m_primsAdded++);
    if (!isLight && !prim->GetTexture())
        prim->SetTexture(default_texture.Get());
    if (const TransformItem* global = transform_stack.Top())
        prim->ApplyTransform(global->transform);
    if (isLight)
        return m_lights.Add(std::unique_ptr<LightPrim>(static_cast<LightPrim*>(prim.release())));
    ReleaseBoundingTree();
    return m_prims.Add(std::move(prim));
}

void Scene::DeletePrim(const void* handle)
{
    ReleaseBoundingTree();
    if (!m_prims.Delete(handle))
        m_lights.Delete(handle);
}

void Scene::DeleteContents()
{
    ReleaseBoundingTree();
    m_prims.Clear();
    m_lights.Clear();
}

Volume* Scene::AddVolume(std::unique_ptr<Volume> volume)
{
    if (const TransformItem* global = transform_stack.Top())
        volume->ApplyTransform(global->transform);
    return m_volumes.Add(std::move(volume));
}

std::shared_ptr<const BoundingTree> Scene::PrepareTracing()
{
    if (!m_tree) {
        std::vector<const Prim*> shown;
        shown.reserve(m_prims.Size());
        for (const auto& prim : m_prims)
            if (prim->Has(RT_ACTIVE | RT_VISIBLE))
                shown.push_back(prim.get());
        m_tree = std::make_shared<const BoundingTree>(shown);
    }
    return m_tree;
}

bool Scene::CallsBack(int flags) const
{
    return ((flags & RENDER_VOLUMES) && m_volumes.Size() > 0) ||
           std::any_of(textures.begin(), textures.end(), [](const auto& texture) { return texture->CallsBack(); });
}

} // namespace vextral
