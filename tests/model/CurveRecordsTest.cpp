// Sweeps, patches and texts in the scene file.

#include "MeshMeasures.h"
#include "SceneBytes.h"
#include "support/DamagedCopies.h"
#include "support/TestScene.h"

namespace zelto::test {
namespace {

struct CurveRecordsTest : testing::Test, TestScene {
    // Runs after the member initialisers below, so the four shapes are already in the scene and
    // the tapering sweep becomes the fifth.
    CurveRecordsTest()
    {
        extrusion.SetBevelWidth(0.1);
        extrusion.SetTopZ(3);
        extrusion.GetNodeList()[2].Mark();
        Add<TaperingSweep>().SetSplineType(SplineType::Glyph);
        lathe.SetRotationalDivisions(5);
        lathe.SetSmoothing(false);
        patch.CreateFlatSheet(1, 1);
        patch.GetPoint(1).SetDependent(0, PatchPoint::kNone);
        patch.SetSteps(2);
        patch.SetUSteps(5);
        // These characters take two and three bytes in UTF-8.
        text.SetText("Ж€");
        text.SetRemap(true);
        text.SetOffset({1, 2, 3});
        Update();
    }

    TranslationalSweep& extrusion = Add<TranslationalSweep>();
    RotationalSweep& lathe = Add<RotationalSweep>();
    Patch& patch = Add<Patch>();
    TrueType& text = Add<TrueType>();
};

TEST_F(CurveRecordsTest, EveryKindComesBackAsItWas)
{
    // More than a signed 16-bit number holds, so index 39999 also tests that the two-byte indices
    // are read as unsigned.
    patch.SetPointCount(40000);
    patch.SetIndex(0, 1, 1, 39999);
    patch.GetPoint(39999).Init(1, 2, 3);
    patch.GetPoint(1).SetDependent(39999, PatchPoint::kNone);
    Update();

    const std::string bytes = Saved(doc);
    CZeltoDoc again(context);
    ASSERT_TRUE(Load(bytes, again));
    // Compared inside EXPECT_TRUE so that a failure does not print two whole binary files.
    EXPECT_TRUE(Saved(again) == bytes);
    for (const auto& object : doc.GetObjectList())
        EXPECT_EQ(again.FindObject(object->GetId())->GetCurrentWire().GetMesh(), object->GetCurrentWire().GetMesh());
    EXPECT_EQ(static_cast<Patch*>(again.FindObject(patch.GetId()))->GetPoint(1), patch.GetPoint(1));
}

TEST_F(CurveRecordsTest, ShiftDropsTheBevelAndALatheGetsAProfile)
{
    // One node is no profile to turn; loading adds the second one expected below.
    lathe.GetNodeList().resize(1);
    context.isShiftDown = [] { return true; };
    CZeltoDoc again(context);
    ASSERT_TRUE(Load(Saved(doc), again));
    EXPECT_EQ(static_cast<TranslationalSweep*>(again.FindObject(extrusion.GetId()))->GetBevelWidth(), 0);
    EXPECT_EQ(static_cast<Sweep*>(again.FindObject(lathe.GetId()))->GetNodeList().back(),
              (SweepNode{1, 0.5, SweepNode::kOnCurve}));
}

TEST_F(CurveRecordsTest, APatchThatNamesMissingPointsIsDamage)
{
    const std::string bytes = Saved(doc);
    // The sheet has 16 points, so 16 is the first index that names no point, and 17 dropped points
    // are one too many. Lengths are given because the zero bytes would otherwise end the text.
    const std::pair<std::string, std::string> changes[] = {
        {{"\x10\0\0\0\x9a\x99", 6}, {"\x10\0\x11\0", 4}}, // more dropped points than points
        {{"\0\0\xff\xff\0", 5}, {"\x10\0", 2}},           // a neighbour
        {{"\x07\0\x0b\0\x0f\0", 6}, {"\x10\0", 2}},       // an index
    };
    for (const auto& [good, bad] : changes) {
        CZeltoDoc again(context);
        // Overwrites as many bytes as bad has, so the file keeps its length; the rest of good
        // serves to find the place. If good is not found, replace throws std::out_of_range.
        const size_t at = bytes.find(good, bytes.find(patch.GetName()) + 100);
        EXPECT_FALSE(Load(std::string(bytes).replace(at, bad.size(), bad), again));
    }
}

TEST_F(CurveRecordsTest, NoDamageIsFatal)
{
    // Without sub-patches: a flipped byte in their steps would build millions of faces.
    patch.SetPointCount(2);
    patch.SetSubPatchCount(0);
    int whole = 0;
    ForEachDamagedCopy(Saved(doc), [&](const std::string& bytes) {
        CZeltoDoc again(context);
        whole += Load(bytes, again);
    });
    // Some damaged copies must still load, or the test would also pass if Load refused everything
    // at the start.
    EXPECT_GT(whole, 0);
}

} // namespace
} // namespace zelto::test
