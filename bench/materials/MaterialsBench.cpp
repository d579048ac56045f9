// What storing and exporting materials costs, and how that grows with their number.

#include "foundation/files/Stream.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"

#include <QElapsedTimer>

#include <fmt/format.h>

using namespace zelto;

// For 500 and then 4000 plain materials, fills a document, saves it to memory, reads that into a
// temporary document and exports each material by name. Each part runs once, by elapsed time; a
// failure to store ends the program with 1.
int main()
{
    for (const int count : {500, 4000}) {
        CTextureDoc doc;
        for (int i = 0; i < count; ++i)
            doc.GetModel().AddTopItem(MakePlainMaterial(fmt::format("Material{}", i), {.finish = kSimpleFinish}));

        QElapsedTimer timer;
        timer.start();
        Stream out, in;
        out.OpenDefault(StreamMode::WriteBinary);
        in.SetVersion(CTextureModel::kLibraryVersion);
        if (!doc.SaveMaterials(out) || !in.OpenMemory(StreamMode::ReadBinary, out.GetBuffer()) ||
            !CTextureDoc().ReadMaterials(in))
            return 1;
        // Returns the time so far and starts again from zero, so the export is timed alone.
        const qint64 storing = timer.restart();

        for (const std::string& name : doc.GetMaterialNames())
            doc.WriteMaterialPOV(name);
        fmt::print("{:5} materials of 5 nodes: save and load {:4} ms, export {:4} ms\n", count, storing, timer.elapsed());
    }
}
