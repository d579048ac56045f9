#include "povray/export/objects/PatchWriter.h"

#include "model/objects/patches/Patch.h"
#include "povray/export/ExportRun.h"

#include <algorithm>

namespace zelto {

namespace {

/// Each step doubles what POV-Ray keeps in memory; only a file or a plugin can ask for more.
constexpr int kMaxPovSteps = 8;

void WriteSubPatch(PovText& out, const Patch& patch, const SubPatch& subPatch)
{
    out.PovPrintf("bicubic_patch {{ type 1 flatness {:.4f} u_steps {} v_steps {},", patch.GetFlatness(),
                  std::clamp(patch.GetUSteps(), 0, kMaxPovSteps), std::clamp(patch.GetVSteps(), 0, kMaxPovSteps));
    out.Indent();
    constexpr int kLast = SubPatch::kSide - 1;
    for (int j = 0; j <= kLast; ++j) {
        out.Plain("\n");
        out.PovPrintf("");
        for (int i = 0; i <= kLast; ++i) {
            const auto& [x, y, z] = patch.GetPointArray()[subPatch.GetIndex(i, j)].position;
            out.Plain("<{:.6f}, {:.6f}, {:.6f}>{}", x, y, z, i == kLast && j == kLast ? "\n" : ", ");
        }
    }
    out.Outdent();
    out.PovPrintf("}}\n");
}

} // namespace

void OpenPatch(ExportRun& run, const Patch& patch)
{
    PovText& out = run.out;
    const std::span<const SubPatch> subPatches = patch.GetSubPatches();
    const bool isUnion = subPatches.size() > 1;
    if (patch.GetParent())
        out.Plain("#declare {} = {}", run.IdentifierOf(patch), isUnion ? "union { \n" : "object { ");
    else
        out.Plain("{} {{ // {}\n", isUnion ? "union" : "object", ExportRun::LabelOf(patch));
    out.Indent();
    for (const SubPatch& subPatch : subPatches) {
        out.PovPrintf("object {{\n");
        out.Indent();
        WriteSubPatch(out, patch, subPatch);
        out.Outdent();
        out.PovPrintf("}}\n");
        if (&subPatch != &subPatches.back())
            run.ProgressStep();
    }
}

} // namespace zelto
