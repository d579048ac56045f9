#include "geometry/CrackFiller.h"

#include "model/wires/Shapes.h"
#include "support/Solids.h"

#include <gtest/gtest.h>

namespace zelto {
namespace {

TEST(CrackFiller, ClosesWhatIsMissingIfItIsSmall)
{
    const struct {
        const char* name;
        int divisions; ///< Of the sphere.
        std::vector<int> missing;
        size_t filled;
    } cases[] = {
        {"whole", 64, {}, 0},
        {"one", 64, {2000}, 1},
        {"three in a row", 64, {2000, 2001, 2002}, 3},
        {"two that touch in a corner", 64, {2000, 2003}, 2},
        {"two far apart", 64, {500, 2000}, 2},
        {"too large", 8, {60}, 0},
    };
    for (const auto& [name, divisions, missing, filled] : cases) {
        SCOPED_TRACE(name);
        const SolidTriangles sphere = TrianglesOf(MakeSphere(divisions));
        SolidTriangles torn;
        for (int index = 0; index < sphere.Count(); ++index) {
            if (std::ranges::find(missing, index) == missing.end())
                torn.AddTriangle(sphere.GetTriangle(index));
        }
        std::vector<CsgPoint> positions; // with one at a gap in (0, 0, 0), where a bare hash is 0
        const auto [x, y, z] = sphere.GetTriangle(missing.empty() ? 0 : missing[0]).GetPoints()[0];
        for (const CsgVertex& vertex : torn.GetVertices())
            positions.push_back({vertex.position[0] - x, vertex.position[1] - y, vertex.position[2] - z});
        const std::vector<CrackFace> faces = FillCracks(positions, torn.GetCorners());
        EXPECT_EQ(faces.size(), filled);
        for (const CrackFace& face : faces)
            torn.AddTriangle(face.corners, 0);
        if (filled == missing.size()) {
            EXPECT_EQ(CountOpenSides(torn), 0);
            EXPECT_NEAR(Measure(torn).volume, Measure(sphere).volume, 1e-4);
        }
    }
}

TEST(CrackFiller, StopsWhenItIsAskedTo)
{
    const SolidTriangles sphere = TrianglesOf(MakeSphere(64));
    const std::vector<CsgPoint> positions(sphere.GetVertices().size());
    CsgWatch watch([] { return false; }, std::chrono::milliseconds(0));
    EXPECT_THROW(FillCracks(positions, sphere.GetCorners(), &watch), CsgStopped);
}

} // namespace
} // namespace zelto
