/*
 * Translates a Direct3D result code into words and shows them to the user under a caption. The
 * code is looked up first among single descriptions, then among ranges of known codes without one.
 */
#include "renderer/devices/Direct3DErrors.h"

#include "renderer/support/DebugOutput.h"

#include <string>
#include <utility>

namespace vextral {
namespace {

// The high word that these codes share; the low word is the number that users see. 430 makes
// 0x887601AE.
constexpr uint32_t kDrawing = 0x88760000;

constexpr std::pair<uint32_t, const char*> kDescriptions[] = {
    {0x80004005, "Generic"},
    {0x8007000E, "Out of memory"},
    {0x80070057, "Invalid Params"},
    {kDrawing + 55, "Exception"},
    {kDrawing + 95, "Incompatible Primary"},
    {kDrawing + 100, "Invalid Capability"},
    {kDrawing + 130, "Invalid Object"},
    {kDrawing + 145, "Invalid Pixel Format"},
    {kDrawing + 180, "No Alpha HW"},
    {kDrawing + 212, "No Cooperative Level Set"},
    {kDrawing + 225, "No Exclusive Mode"},
    {kDrawing + 230, "No Flip HW"},
    {kDrawing + 255, "Not Found"},
    {kDrawing + 340, "No ZBuffer HW"},
    {kDrawing + 380, "Out of video memory"},
    {kDrawing + 430, "Surface Busy"},
    {kDrawing + 450, "Surface Lost"},
    {kDrawing + 563, "No DirectDraw HW"},
    {kDrawing + 564, "Primary Surface Already Exists"},
    {kDrawing + 565, "No Emulation"},
    {kDrawing + 587, "Unsupported Mode"},
    {kDrawing + 590, "Wrong Mode"},
    {kDrawing + 591, "No MIP Map HW"},
    {kDrawing + 739, "Invalid Ramp Texture"},
    {kDrawing + 760, "Scene: In scene"},
    {kDrawing + 761, "Scene: Not in scene"},
    {kDrawing + 762, "Scene: Begin failed"},
    {kDrawing + 763, "Scene: End failed"},
    {kDrawing + 770, "In Begin"},
    {kDrawing + 771, "Not in Begin"},
    {kDrawing + 772, "No Viewports"},
    {kDrawing + 773, "Viewport data not set"},
    {kDrawing + 774, "Viewport has no device"},
    {kDrawing + 775, "No current Viewport"},
};

/// Ranges of low words that are known, but have no description.
constexpr std::pair<uint32_t, uint32_t> kUndescribed[] = {{700, 701}, {705, 707}, {710, 717},
                                                          {720, 738}, {740, 747}, {750, 752}};

// The order of the searches decides the text: kDrawing + 739 has its own description, 738 falls
// into a range and gives an empty one, and 748 is in neither table and becomes an internal error.
const char* Describe(uint32_t result)
{
    for (const auto& [code, description] : kDescriptions)
        if (code == result)
            return description;
    for (const auto& [first, last] : kUndescribed)
        if (result >= kDrawing + first && result <= kDrawing + last)
            return "";
    return "Internal Error";
}

} // namespace

// The codes have their top bit set, so the signed result is made unsigned for the search. Only the
// low word is printed: 0x887601AE reads "Surface Busy (Error #430)", and 0x80070057 ends in #87.
void ReportDirect3DError(int32_t result, std::string_view caption)
{
    ReportError(std::string(caption) + "\n" + Describe(uint32_t(result)) + " (Error #" +
                std::to_string(result & 0xFFFF) + ")");
}

} // namespace vextral
