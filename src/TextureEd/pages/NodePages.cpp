/*
 * Chooses the pages for a node from a table that pairs each page class with the kinds it serves.
 * SetData walks the table, makes a matching page on first use, loads it, and clears the pages made
 * earlier that don't match. The pages are kept under their row numbers, so they are reused from
 * node to node and come out in table order.
 */
#include "TextureEd/pages/NodePages.h"

#include "TextureEd/pages/InteriorPages.h"
#include "TextureEd/pages/ModifierPages.h"
#include "TextureEd/pages/PicturePages.h"
#include "TextureEd/pages/SurfacePages.h"
#include "TextureEd/pages/TextPages.h"
#include "TextureEd/pages/color/CDlgTColor.h"
#include "TextureEd/pages/color/CDlgTColormap.h"
#include "TextureEd/pages/patterns/CDlgTBlockPattern.h"
#include "TextureEd/pages/patterns/CDlgTNoisePattern.h"
#include "materials/tree/CTreeModel.h"

namespace zelto {

namespace {

using enum NodeKind;

// Pairs the function that makes a page with the kinds of node that show it. A kind may stand in
// several rows.
struct PageRow {
    CDlgTexData* (*make)(const PageHost& host);
    std::vector<NodeKind> kinds;
};

// Gives all page constructors one function type, so that they fit in the table. The page is not
// deleted here: it belongs to the host's widget.
template <class Page>
CDlgTexData* Make(const PageHost& host)
{
    return new Page(host);
}

/// Where a kind has two pages, they stand in the order of their rows.
const PageRow kPages[] = {
    {Make<CDlgTColor>,
     {SolidColor, AmbientColor, ReflectionColor, QuickColor, AbsorptionColor, EmissionColor, ScatteringColor,
      FadeColor}},
    {Make<CDlgTHalo>, {Halo}},
    {Make<CDlgTBitmapModifiers>,
     {Materialmap, Imagemap, Bumpmap, ColormapImagePattern, PigmentmapImagePattern, NormalmapImagePattern,
      TexturemapImagePattern}},
    {Make<CDlgTFilterTransmit>, {Imagemap}},
    {Make<CDlgTColormap>, {ColormapNoisePattern, ColormapImagePattern, ColormapPigmentPattern, Halo}},
    {Make<CDlgTNoisePattern>,
     {TexturemapNoisePattern, ColormapNoisePattern, PigmentmapNoisePattern, NormalmapNoisePattern, NormalNoisePattern,
      DensityNoisePattern, DensitymapNoisePattern}},
    {Make<CDlgTBlockPattern>,
     {BlockPatternTexture, BlockPatternSolidColor, BlockPatternPigment, BlockPatternNormal, BlockPatternDensity}},
    {Make<CDlgTFinish>, {Finish}},
    {Make<CDlgTBumpSize>, {NormalBumpSize}},
    {Make<CDlgTSlopemap>, {Slopemap}},
    {Make<CDlgTInterior>, {Interior}},
    {Make<CDlgTMedia>, {Media}},
    {Make<CDlgTNoiseModifiers>, {NoiseModifiers}},
    {Make<CDlgTWarp>, {Warp}},
    {Make<CDlgTTransformation>, {Trafo}},
    {Make<CDlgTComment>, {Comment}},
    {Make<CDlgTDirectCode>, {DirectCode}},
};

} // namespace

NodePages::~NodePages()
{
    // The pages live until their parent goes, and must not reach for the host then.
    ClearData();
}

QWidgetList NodePages::SetData(const CTreeModel& model, const CTreePosition& position)
{
    const NodeKind kind = model.GetItemAt(position).GetKind();
    QWidgetList shown;
    for (int row = 0; row < std::ssize(kPages); ++row) {
        // An Imagemap matches the rows of CDlgTBitmapModifiers and CDlgTFilterTransmit, so it gets
        // both pages, in that order.
        if (IsAmong(kind, kPages[row].kinds)) {
            CDlgTexData*& page = m_pages[row];
            // The lookup by [] has just put a null pointer there for a new row. It must be filled,
            // since ClearData and Flush call through each entry unchecked.
            if (!page)
                page = kPages[row].make(m_host);
            page->SetData(model, position);
            shown.append(page);
        } else if (m_pages.contains(row)) {
            // Asked with contains, because [] would add a null entry for a page that was never
            // made.
            m_pages[row]->ClearData();
        }
    }
    return shown;
}

int NodePages::GetLeastWidth() const
{
    constexpr int kDigits = 42;
    // Measured in digits of the host's font, so the width follows the font: at 8 pixels a digit it
    // is 42 * 8 = 336.
    return kDigits * m_host.widget.fontMetrics().horizontalAdvance(u'0');
}

void NodePages::ClearData()
{
    for (const auto& [row, page] : m_pages)
        page->ClearData();
}

void NodePages::Flush()
{
    for (const auto& [row, page] : m_pages)
        page->Flush();
}

} // namespace zelto
