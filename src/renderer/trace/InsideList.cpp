#include "renderer/trace/InsideList.h"

#include "renderer/scene/Scene.h"

#include <algorithm>

namespace vextral {
namespace {

constexpr int kEntered = -1;

} // namespace

InsideList FindContainingPrims(const Scene& scene, const RtVector& point)
{
    InsideList list;
    for (const auto& prim : scene.Prims()) {
        if (!prim->Has(RT_ACTIVE | RT_VISIBLE) || !prim->GetTexture() || !prim->Bounds().Contains(point))
            continue;
        const Texture* texture = prim->GetTexture()->Resolve();
        if (texture && !texture->Volumes().IsEmpty() && prim->Inside(point))
            list.push_back(prim.get());
    }
    // Of nested objects the inner one has the smaller box.
    std::ranges::stable_sort(list, {}, [](const Prim* prim) { return prim->Bounds().size.Length(); });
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

void UndoCrossing(InsideList& list, const Prim& prim, int crossing)
{
    if (crossing == kEntered)
        list.erase(list.begin());
    else
        list.insert(list.begin() + crossing, &prim);
}

} // namespace vextral
