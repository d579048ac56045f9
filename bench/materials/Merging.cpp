// How merging and importing n materials into n of the same names grows with n.

#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "materials/library/LibraryFile.h"
#include "materials/library/LibraryImport.h"

#include <QTemporaryDir>
#include <fmt/format.h>

#include <ctime>

using namespace zelto;

namespace {

// `Compare` gives the same work 1000 and then 4000 materials: a ratio near 4 means a cost in
// proportion to their number, one near 16 a quadratic cost. `Measure` prepares both documents and
// the library file anew in each round, because the work changes its target.
constexpr int kRounds = 9;

using Work = std::function<void(CTextureDoc& target, CTextureDoc& source, const std::string& file)>;

// Both documents get the same names, so each incoming material meets one of its own name; only the
// red of the colour tells them apart.
void Fill(CTextureDoc& doc, int count, double red)
{
    for (int i = 0; i < count; ++i)
        doc.GetModel().AddTopItem(MakePlainMaterial(fmt::format("Material{}", i), {.color = {red, 0, 0}}));
}

double Measure(int count, const Work& work)
{
    const QTemporaryDir folder;
    const std::string file = folder.filePath("source.ztx").toStdString();
    double best = std::numeric_limits<double>::infinity();
    for (int round = 0; round < kRounds; ++round) {
        CTextureDoc target, source;
        Fill(target, count, 0);
        Fill(source, count, 1);
        // Written before the clock starts, also for the merge of a scene, which does not read it.
        WriteTextureLibrary(file, source.GetModel());
        // Processor time: on a busy machine only the longer run would be interrupted.
        const std::clock_t start = std::clock();
        work(target, source, file);
        // Clock ticks become milliseconds here.
        best = std::min(best, 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC);
    }
    return best;
}

void Compare(std::string_view what, const Work& work)
{
    const double few = Measure(1000, work), many = Measure(4000, work);
    fmt::print("{:26} 1000: {:6.1f} ms, 4000: {:6.1f} ms, {:.1f} times as long\n", what, few, many, many / few);
}

} // namespace

int main()
{
    // Works on the source in memory, whereas the imports below read the file.
    Compare("merge a scene", [](auto& target, auto& source, auto&) { target.MergeMaterials(source, {}); });
    for (const auto& [what, mode] : {std::pair{"import: append", ImportMode::Append},
                                     {"import: merge", ImportMode::Merge},
                                     {"import: replace only", ImportMode::ReplaceOnly},
                                     {"import: replace and append", ImportMode::ReplaceAndAppend}})
        Compare(what, [mode = mode](auto& target, auto&, auto& file) { ImportMaterials(target, file, mode, nullptr); });
}
