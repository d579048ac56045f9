// Random solids with many flush faces, evaluated. A few have fixed seeds; for others:
//     ZELTO_SOLIDS_SEED=77 ZELTO_SOLIDS=500 model_tests --gtest_filter='*RandomSolids*'

#include "support/Dice.h"
#include "support/Solids.h"
#include "support/TestScene.h"

#include <gtest/gtest.h>

#include <bitset>

namespace zelto::test {
namespace {

// Builds random solids from parts whose faces often lie flush, evaluates them, and checks that the
// mesh has no open sides and, where it can be known, the right size. PartMaker makes the parts,
// and a seed decides all that is drawn, so a failure can be repeated from its number. Plates are
// compared with the same plate left unturned, while nested boxes are compared with a set of grid
// cells that goes through the same operations. The tests run once for each value of Turned.
enum class Turned { None, All, OnlyFirst };
enum class Cutters { SlantingBars, Grille, Rods };

/// Makes the parts of a solid. Each lies in a group of its own, which turns it.
class PartMaker {
public:
    // The angles are drawn even if nothing is turned. The draws that follow are then the same for
    // every Turned, so that one seed gives comparable solids.
    PartMaker(CZeltoDoc& document, Dice& dice, Turned turned)
        : m_document(document), m_turned(turned), m_angles(dice.Below(90), dice.Below(90), dice.Below(90))
    {
    }

    /// A cylinder stands upright.
    template <class Shape>
    std::unique_ptr<Object> Make(const Vector3& low, const Vector3& high, double angle = 0)
    {
        constexpr bool kIsRound = std::is_same_v<Shape, Cylinder>;
        const Vector3 size = high - low, centre = (low + high) / 2;
        auto shape = std::make_unique<Shape>(m_document);
        // A cylinder reaches from its base up by its full z scale, other shapes by their scale to
        // both sides of the centre. Between z = 0 and 0.2 a cylinder gets scale 0.2 at z = 0, a
        // cube 0.1 at z = 0.1.
        shape->SetScale(size.x / 2, size.y / 2, kIsRound ? size.z : size.z / 2);
        shape->SetRotate(0, 0, angle);
        shape->SetTranslate(centre.x, centre.y, kIsRound ? low.z : centre.z);

        auto frame = std::make_unique<Group>(m_document);
        frame->AddObject(std::move(shape));
        if (m_turned == Turned::All || (m_turned == Turned::OnlyFirst && m_isFirst)) {
            // The group turns the part about the scene's origin, not about its own centre. If all
            // parts are turned, they keep their places relative to each other, but their
            // coordinates are no longer round.
            frame->SetRotate(m_angles);
            frame->SetTranslate(0.3, -0.2, 0.1);
        }
        m_isFirst = false;
        return frame;
    }

private:
    CZeltoDoc& m_document;
    Turned m_turned;
    Vector3 m_angles;
    bool m_isFirst = true;
};

struct RandomSolids : testing::TestWithParam<Turned> {
    static void ForEachSeed(int first, int count, const std::function<void(int)>& check)
    {
        // Numbers from the environment replace those of every test: 77 and 500 run the seeds 77 to
        // 576 in each.
        first = NumberFromEnvironment("ZELTO_SOLIDS_SEED", first);
        for (int seed = first; seed < first + NumberFromEnvironment("ZELTO_SOLIDS", count); ++seed) {
            // Adds the seed to the message of any check that fails below.
            SCOPED_TRACE(seed);
            check(seed);
        }
    }

    static SolidTriangles Evaluate(TestScene& scene, CSG& csg)
    {
        // The tree has to be complete by now; the mesh is read only after the update and the
        // evaluation.
        scene.Update();
        csg.Evaluate();
        return TrianglesOf(csg.GetCurrentWire().GetMesh());
    }

    /// A plate less a union of bars or rods that end flush with it above and below.
    static SolidTriangles CutPlate(int seed, Cutters kind, Turned turned)
    {
        TestScene scene;
        Dice dice(seed);
        const auto any = [&](double low, double high) { return low + (high - low) * dice.Below(10'001) / 10'000; };
        PartMaker parts(scene.doc, dice, turned);
        CSG &plate = scene.Add<CSG>(), &cutters = scene.Add<CSG>({}, &plate);
        plate.SetOperation(CsgOperation::Difference);
        // A difference takes the later children from the first, so the slab goes in front of the
        // cutters. It is also the first part made, hence the only one that OnlyFirst turns.
        plate.AddObjectFirst(parts.Make<Cube>({0, 0, 0}, {10, 10, 0.2}));
        for (int count = 0; count < 44; ++count) {
            const double x = any(0, 10), y = any(0, 10), bar = any(0.03, 0.1), rod = any(0.2, 1.2);
            // Rounds to quarters, 3.3 to 3.25. With 41 lines each way, bars of different widths
            // can share a centre line.
            const double line = std::round(x * 4) / 4;
            if (kind == Cutters::Rods)
                cutters.AddObject(parts.Make<Cylinder>({x - rod, y - rod, 0}, {x + rod, y + rod, 0.2}));
            else if (kind == Cutters::SlantingBars)
                cutters.AddObject(parts.Make<Cube>({x - bar, -4, 0}, {x + bar, 14, 0.2}, any(-60, 60)));
            else if (dice.OneIn(2))
                cutters.AddObject(parts.Make<Cube>({-4, line - bar, 0}, {14, line + bar, 0.2}));
            else
                cutters.AddObject(parts.Make<Cube>({line - bar, -4, 0}, {line + bar, 14, 0.2}));
        }
        return Evaluate(scene, plate);
    }

    static void CheckPlates(int firstSeed, int count, Cutters kind)
    {
        ForEachSeed(firstSeed, count, [kind](int seed) {
            const SolidTriangles plate = CutPlate(seed, kind, GetParam());
            EXPECT_EQ(CountOpenSides(plate), 0);
            // Turning everything alike can't change the volume. With only the slab turned, the
            // cutters meet it elsewhere, and there is nothing to compare with.
            if (GetParam() == Turned::All) {
                EXPECT_NEAR(Measure(plate).volume, Measure(CutPlate(seed, kind, Turned::None)).volume, 1e-3);
            }
        });
    }
};

TEST_P(RandomSolids, PlatesWithSlantingSlitsAreClosed)
{
    CheckPlates(6, 2, Cutters::SlantingBars);
}

TEST_P(RandomSolids, PlatesWithCrossingSlitsAreClosed)
{
    CheckPlates(3, 1, Cutters::Grille);
}

TEST_P(RandomSolids, PlatesWithOverlappingHolesAreClosed)
{
    CheckPlates(6, 4, Cutters::Rods);
}

/// Boxes on a grid, and the cells that they fill. The outermost cells stay empty.
constexpr int kRow = 10;
using Cells = std::bitset<kRow * kRow * kRow>;

// Both members have to describe the same solid, and whoever changes one must change the other.
struct Boxes {
    std::unique_ptr<Object> object;
    Cells cells;
};

Boxes MakeBox(Dice& dice, PartMaker& parts)
{
    Vector3 low, high;
    for (int axis = 0; axis < 3; ++axis) {
        low[axis] = dice.Between(1, kRow - 2);
        // At least one above low, so a box is never flat and fills at least one cell.
        high[axis] = dice.Between(static_cast<int>(low[axis]) + 1, kRow - 1);
    }
    Boxes box{parts.Make<Cube>(low / 10, high / 10), {}};
    for (int cell = 0; cell < std::ssize(box.cells); ++cell) {
        // The digits of the number are z, y and x: cell 123 lies at (3, 2, 1).
        const Vector3 at(cell % kRow, cell / kRow % kRow, cell / kRow / kRow);
        box.cells[cell] = ComponentMin(at, low) == low && ComponentMax(at + Vector3(1), high) == high;
    }
    return box;
}

// The result is never empty: the first child is a box or another such solid, neither of them
// empty, and a later child that would leave nothing is dropped. Depth falls by one with each
// level, and at 0 only boxes are made.
Boxes MakeNestedBoxes(CZeltoDoc& document, Dice& dice, PartMaker& parts, int depth)
{
    auto csg = std::make_unique<CSG>(document);
    const auto operation =
        dice.Pick({CsgOperation::Union, CsgOperation::Intersection, CsgOperation::Difference, CsgOperation::Merge});
    csg->SetOperation(operation);
    Cells cells;
    for (int left = dice.Between(2, 5); left > 0; --left) {
        const bool isBox = depth == 0 || dice.OneIn(3);
        Boxes next = isBox ? MakeBox(dice, parts) : MakeNestedBoxes(document, dice, parts, depth - 1);
        // The first child is taken as it is, whatever the operation. Merge fills the same cells as
        // a union.
        const Cells sum = csg->GetChildCount() == 0                 ? next.cells
                          : operation == CsgOperation::Intersection ? cells & next.cells
                          : operation == CsgOperation::Difference   ? cells & ~next.cells
                                                                    : cells | next.cells;
        if (sum.none())
            continue; // an empty solid isn't evaluated
        cells = sum;
        csg->AddObject(std::move(next.object));
    }
    return {std::move(csg), cells};
}

TEST_P(RandomSolids, NestedBoxesHaveTheirExactSize)
{
    ForEachSeed(6, 40, [](int seed) {
        TestScene scene;
        Dice dice(seed);
        PartMaker parts(scene.doc, dice, GetParam());
        auto [object, cells] = MakeNestedBoxes(scene.doc, dice, parts, 2);
        // Taken before the object moves into the document, which leaves its address as it was.
        CSG& csg = static_cast<CSG&>(*object);
        scene.doc.AddTail(std::move(object));
        const SolidTriangles solid = Evaluate(scene, csg);
        EXPECT_EQ(CountOpenSides(solid), 0);
        // The turned box no longer fills whole cells, so only the closed surface can be checked.
        if (GetParam() == Turned::OnlyFirst)
            return;
        // Each shift lays the cells over their neighbours along one axis, and a bit that differs
        // is a side. A lone cell gives 2 + 2 + 2 = 6. The empty outermost cells keep a row from
        // running into the next.
        const size_t sides =
            (cells ^ cells << 1).count() + (cells ^ cells << kRow).count() + (cells ^ cells << kRow * kRow).count();
        // A cell measures 0.1, so it has a volume of 1/1000 and sides of 1/100.
        EXPECT_NEAR(Measure(solid).volume * 1000, cells.count(), 0.01);
        EXPECT_NEAR(Measure(solid).area * 100, sides, 0.01);
    });
}

std::string NameOf(const testing::TestParamInfo<Turned>& info)
{
    // In the order of Turned, whose value is the index; a new value needs its name here.
    constexpr std::string_view kNames[] = {"Straight", "Turned", "FirstPartTurned"};
    return std::string(kNames[static_cast<int>(info.param)]);
}

INSTANTIATE_TEST_SUITE_P(, RandomSolids, testing::Values(Turned::None, Turned::All, Turned::OnlyFirst), NameOf);

} // namespace
} // namespace zelto::test
