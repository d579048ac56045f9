// What storing and exporting materials costs, and how that grows with their number.

#include "Timing.h"
#include "foundation/files/Stream.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"

#include <fmt/format.h>

using namespace zelto;

namespace {

bool SaveAndLoad(CTextureDoc& doc)
{
    Stream out, in;
    out.OpenDefault(StreamMode::WriteBinary);
    in.SetVersion(CTextureModel::kLibraryVersion);
    return doc.SaveMaterials(out) && in.OpenMemory(StreamMode::ReadBinary, out.GetBuffer()) &&
           CTextureDoc().ReadMaterials(in);
}

} // namespace

int main()
{
    for (const int count : {500, 4000}) {
        CTextureDoc doc;
        for (int i = 0; i < count; ++i)
            doc.GetModel().AddTopItem(MakePlainMaterial(fmt::format("Material{}", i), {.finish = kSimpleFinish}));

        bool stored = false;
        const double storing = timing::Milliseconds([&] { stored = SaveAndLoad(doc); });
        if (!stored)
            return 1;
        const double exporting = timing::Milliseconds([&] {
            const auto index = doc.IndexMaterials();
            for (const std::string& name : doc.GetMaterialNames())
                CTextureDoc::WriteMaterialPOV(*index.at(name));
        });
        fmt::print("{:5} materials of 5 nodes: save and load {:4.0f} ms, export {:4.0f} ms\n", count, storing,
                   exporting);
    }
}
