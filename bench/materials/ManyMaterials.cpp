// What storing and exporting materials costs, and how that grows with their number and their variety.

#include "Timing.h"
#include "foundation/files/Stream.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"

#include <fmt/format.h>

using namespace zelto;

namespace {

using enum NodeKind;

// Materials are built as trees of nodes, and `Measure` fills a document with many of one kind. It
// times a round trip through a stream in memory and an export of each material as POV text, and
// divides both by the number of nodes, so that runs of different size and variety can be compared.
constexpr int kRounds = 15;

TreeItemPtr Node(NodeKind kind, const std::vector<TreeItemPtr>& children = {})
{
    TreeItemPtr item = std::make_shared<CTreeItem>(CTexFabrik::CreateNode(kind));
    for (const TreeItemPtr& child : children)
        item->AddChild(child);
    return item;
}

// Builds the tree from its leaves upwards, 29 nodes by the calls below. Each call makes new nodes,
// so no two materials share any.
TreeItemPtr MakeMixedMaterial()
{
    const auto entry = [](const TreeItemPtr& content) { return Node(MapEntry, {content}); };
    const TreeItemPtr bricks = Node(BlockPatternSolidColor, {Node(SolidColor), Node(SolidColor)});
    const TreeItemPtr pigment =
        Node(Pigment,
             {Node(PigmentmapNoisePattern, {entry(Node(ColormapNoisePattern)), entry(bricks), entry(Node(Imagemap))}),
              Node(NoiseModifiers), Node(Warp), Node(Trafo)});
    const TreeItemPtr normal =
        Node(Normal, {Node(NormalmapNoisePattern, {entry(Node(NormalNoisePattern)), entry(Node(Bumpmap))}),
                      Node(NormalBumpSize)});
    const TreeItemPtr media = Node(Media, {Node(EmissionColor), Node(Density, {Node(DensityNoisePattern)})});
    return Node(Material,
                {Node(StandardTexture, {pigment, normal, Node(Finish), Node(Comment)}), Node(Interior, {media})});
}

bool SaveAndLoad(CTextureDoc& doc)
{
    Stream out, in;
    out.OpenDefault(StreamMode::WriteBinary);
    // The version is set by hand before reading.
    in.SetVersion(CTextureModel::kLibraryVersion);
    // Read into a temporary document, so that `doc` does not grow from round to round. The order
    // matters: the buffer is taken only after saving has succeeded.
    return doc.SaveMaterials(out) && in.OpenMemory(StreamMode::ReadBinary, out.GetBuffer()) &&
           CTextureDoc().ReadMaterials(in);
}

/// False when the materials could not be stored.
bool Measure(std::string_view what, int count, const std::function<TreeItemPtr()>& make)
{
    CTextureDoc doc;
    int nodes = 0;
    for (int i = 0; i < count; ++i) {
        const TreeItemPtr material = make();
        // Names must differ, because the export finds each material by its name.
        GetItemNode(*material).SetName(fmt::format("Material{}", i));
        material->Accept([&](const CTreeItem&) { ++nodes; });
        doc.GetModel().AddTopItem(material);
    }

    bool stored = false;
    const double storing = timing::BestMilliseconds(kRounds, [&] { stored = SaveAndLoad(doc); });
    const double exporting = timing::BestMilliseconds(kRounds, [&] {
        // Built anew in each round, so the index is part of the cost of exporting.
        const auto index = doc.IndexMaterials();
        for (const std::string& name : doc.GetMaterialNames())
            CTextureDoc::WriteMaterialPOV(*index.at(name));
    });
    // All materials of a run have the same shape, so the division gives the nodes of one.
    // Milliseconds times 1000 are microseconds: 12 ms for 6,000 nodes are 2 us a node.
    fmt::print("{:5} {} materials of {:2} nodes: save and load {:5.1f} ms ({:.2f} us a node), export {:5.1f} ms "
               "({:.2f} us a node)\n",
               count, what, nodes / count, storing, 1000 * storing / nodes, exporting, 1000 * exporting / nodes);
    return stored;
}

} // namespace

int main()
{
    const auto plain = [] { return MakePlainMaterial({}, {.finish = kSimpleFinish}); };
    // The first run that fails ends the chain, and the exit code is then 1.
    const bool stored = Measure("plain", 500, plain) && Measure("plain", 4000, plain) &&
                        Measure("mixed", 250, MakeMixedMaterial) && Measure("mixed", 1000, MakeMixedMaterial);
    return stored ? 0 : 1;
}
