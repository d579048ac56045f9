/*
 * Keeps the list of volume-bearing objects that a ray is inside of. FindContainingPrims builds it
 * from scratch for a point; after that, CrossSurface toggles one object at a time, and
 * UndoCrossing restores the list, order included.
 */
#include "renderer/trace/InsideList.h"

#include "renderer/csg/CSGPrim.h"
#include "renderer/scene/Scene.h"

#include <algorithm>

namespace vextral {
namespace {

// Negative, so it cannot be mistaken for a place in the list.
constexpr int kEntered = -1;

} // namespace

InsideList FindContainingPrims(const Scene& scene, const RtVector& point)
{
    InsideList list;
    for (const Prim* shape : scene.ShownShapes()) {
        const Prim* owner = shape->TextureOwner();
        // Several shapes may share one texture owner, which must be listed once only, or a single
        // crossing would not remove it.
        if (!owner || !ShownBounds(*shape).Contains(point) || std::ranges::count(list, owner) > 0)
            continue;
        const Texture* texture = owner->GetTexture()->Resolve();
        if (texture && !texture->Volumes().IsEmpty() && owner->Inside(point))
            list.push_back(owner);
    }
    // Of nested objects the inner one has the smaller box; of equal ones the newer counts as inner.
    std::ranges::sort(list, {},
                      [](const Prim* prim) { return std::pair(prim->Bounds().size.Length(), ~prim->Serial()); });
    return list;
}

int CrossSurface(InsideList& list, const Prim& prim)
{
    const auto place = std::ranges::find(list, &prim);
    if (place == list.end()) {
        list.insert(list.begin(), &prim);
        return kEntered;
    }
    const int index = int(place - list.begin());
    list.erase(place);
    return index;
}

// Crossings must be undone in reverse order, since the index refers to the list as it was just
// after the removal.
void UndoCrossing(InsideList& list, const Prim& prim, int crossing)
{
    if (crossing == kEntered)
        list.erase(list.begin());
    else
        list.insert(list.begin() + crossing, &prim);
}

} // namespace vextral
