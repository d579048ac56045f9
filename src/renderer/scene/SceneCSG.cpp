// How a scene builds, copies and deletes its CSG trees.

#include "renderer/csg/CSGPrim.h"
#include "renderer/scene/Scene.h"

namespace vextral {

CSGPrim* Scene::AddNode(int op, Prim* first, Prim* second)
{
    const bool isSingle = op == CSGPrim::CSG_SINGLE;
    const auto isFree = [&](const Prim* operand) { return operand && operand->Owner() == this && !operand->Parent(); };
    if (!isFree(first) || (!isSingle && (!isFree(second) || first == second)))
        return nullptr;

    ReleaseBoundingTree();
    const auto asMember = [&](Prim* operand) -> Prim* {
        m_prims.HandOver(ToHandle(operand), m_members);
        m_csgTrees.HandOver(ToHandle(operand), m_members);
        if (isSingle || CSGPrim::From(operand))
            return operand;
        CSGPrim* wrapper = CSGPrim::From(File(m_members, std::make_unique<CSGPrim>(CSGPrim::CSG_SINGLE)));
        wrapper->SetMembers(operand, nullptr);
        return wrapper;
    };
    auto made = std::make_unique<CSGPrim>(op);
    const bool isRoot = !isSingle || !first->Has(RT_LIGHT);
    CSGPrim* node = CSGPrim::From(isRoot ? AddPrim(std::move(made)) : File(m_members, std::move(made)));
    first = asMember(first);
    node->SetMembers(first, isSingle ? nullptr : asMember(second));
    return node;
}

Prim* Scene::AddClone(const Prim& original)
{
    Prim* clone = AddPrim(original.Clone());
    if (CSGPrim* node = CSGPrim::From(clone)) {
        std::vector<Prim*> lights;
        CloneMembers(*CSGPrim::From(&original), *node, lights);
        // The first operand's lights come to stand first.
        for (; !lights.empty(); lights.pop_back())
            m_lights.MoveToFront(ToHandle(lights.back()));
    }
    clone->UpdateBounds(); // what was handed down to the original is not copied
    return clone;
}

void Scene::CloneMembers(const CSGPrim& original, CSGPrim& clone, std::vector<Prim*>& lights)
{
    Prim* copies[2] = {};
    for (int i = 0; i < 2; ++i) {
        const Prim* member = original.Members()[i];
        if (!member)
            continue;
        if (member->Has(RT_LIGHT))
            lights.push_back(copies[i] = FileLight(member->Clone()));
        else
            copies[i] = File(m_members, member->Clone());
        if (const CSGPrim* node = CSGPrim::From(member))
            CloneMembers(*node, *CSGPrim::From(copies[i]), lights);
    }
    clone.SetMembers(copies[0], copies[1]);
}

void Scene::DeleteTree(Prim& top)
{
    top.DropTesselation();
    for (std::vector<Prim*> doomed{&top}; !doomed.empty();) {
        Prim* prim = doomed.back();
        doomed.pop_back();
        if (const CSGPrim* node = CSGPrim::From(prim))
            for (Prim* member : node->Members())
                if (member && !member->Has(RT_LIGHT))
                    doomed.push_back(member);
        const void* handle = ToHandle(prim);
        if (!m_members.Delete(handle) && !m_csgTrees.Delete(handle))
            m_lights.Delete(handle);
    }
}

} // namespace vextral
