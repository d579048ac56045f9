#include "renderer/api/Handles.h"
#include "renderer/csg/CSGPrim.h"

using namespace vextral;

VxHandle CreateCSG(VxHandle scene, int operation, VxHandle first, VxHandle second)
{
    if (operation < CSG_UNION || operation > CSG_MERGE)
        return nullptr;
    return With<Scene>(scene,
                       [&](Scene& s) { return ToHandle(s.AddNode(operation, As<Prim>(first), As<Prim>(second))); });
}

VxHandle CreateCSGPrim(VxHandle scene, VxHandle operand)
{
    return With<Scene>(scene,
                       [&](Scene& s) { return ToHandle(s.AddNode(CSGPrim::CSG_SINGLE, As<Prim>(operand), nullptr)); });
}
