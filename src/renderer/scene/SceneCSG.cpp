// How a scene builds, copies and deletes its CSG trees.

#include "renderer/csg/CSGPrim.h"
#include "renderer/scene/Scene.h"

#include <ranges>
#include <unordered_map>

namespace vextral {

// Both operands must belong to this scene and have no parent yet. The check comes before the first
// change, so a refused call returns null and leaves the scene as it was. One prim cannot be both
// operands, as it would get two places in the tree.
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
        // A node with two operands gets CSG nodes on both sides: a plain prim is put into a single
        // node of its own first.
        CSGPrim* wrapper = CSGPrim::From(File(m_members, std::make_unique<CSGPrim>(CSGPrim::CSG_SINGLE)));
        wrapper->SetMembers(operand, nullptr);
        return wrapper;
    };
    auto made = std::make_unique<CSGPrim>(op);
    // A single node around a light is filed with the members. Other new nodes enter through
    // AddPrim.
    const bool isRoot = !isSingle || !first->Has(RT_LIGHT);
    CSGPrim* node = CSGPrim::From(isRoot ? AddPrim(std::move(made)) : File(m_members, std::move(made)));
    first = asMember(first);
    node->SetMembers(first, isSingle ? nullptr : asMember(second));
    return node;
}

Prim* Scene::AddClone(const Prim& original)
{
    Prim* clone = AddPrim(original.Clone());
    CloneMembers(original, *clone);
    // What nodes above handed down to the original is not the clone's: neither their transforms nor their inversion.
    if (original.Parent() && !clone->Has(RT_CSG_PRIM))
        clone->SetFlag(RT_INVERTED, false);
    clone->UpdateBounds();
    return clone;
}

void Scene::CloneMembers(const Prim& original, Prim& clone)
{
    const std::vector<Prim*> tree = ListTree(original);
    // The null entry lets a node without a second operand go through the same look-up as the
    // others.
    std::unordered_map<const Prim*, Prim*> copies{{nullptr, nullptr}, {&original, &clone}};
    for (const Prim* member : std::span(tree).subspan(1))
        copies[member] = member->Has(RT_LIGHT) ? AddLight(member->Clone()) : File(m_members, member->Clone());
    // Backwards, because each light goes to the front: with lights A and B in tree order, B is
    // moved first and A then lands before it.
    for (const Prim* prim : std::views::reverse(tree)) {
        if (const CSGPrim* node = CSGPrim::From(prim))
            CSGPrim::From(copies[node])->SetMembers(copies[node->Members()[0]], copies[node->Members()[1]]);
        else if (prim->Has(RT_LIGHT)) // those of the first operand come to stand first
            m_lights.MoveToFront(ToHandle(copies[prim]));
    }
}

void Scene::DeleteTree(Prim& top)
{
    top.DropTesselation();
    for (const Prim* prim : ListTree(top)) {
        // The handle is taken before the prim can be deleted. The light list is tried for the top
        // alone, so a prim further down that is in neither of the other lists is left in place.
        const void* handle = ToHandle(prim);
        if (!m_members.Delete(handle) && !m_csgTrees.Delete(handle) && prim == &top)
            m_lights.Delete(handle);
    }
}

} // namespace vextral
