/*
 * Checks the binary form of a material tree: what goes in comes out again with its values and
 * shared items, damaged input is refused, and records of earlier versions are brought up to the
 * present form. The tests either save a sample model or write a record number by number, then load
 * it and compare trees, bytes or the bytes left over. The last two tests do the same for the
 * record exchanged with plugins. A record lists all items first and then the shape that links them
 * by index, and the handmade records rely on that order.
 */
#include "Trees.h"
#include "imaging/color/ColorMap.h"
#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "support/DamagedCopies.h"

namespace zelto::test {
namespace {

/// Two materials, one in a folder, that share their finish.
void Fill(CTextureModel& model)
{
    // This one object goes into both textures below, so it has two parents and the record must
    // keep it as a single item.
    const TreeItemPtr finish = Node(Finish, "Shine", {ColorNode({0.1, 0.2, 0.3}, AmbientColor)});
    As<tdFinish>(*finish).values = {.phong = 0.9,
                                    .reflectionOn = true,
                                    .reflectionMinimum = 0.1,
                                    .fresnel = true,
                                    .iridescenceTurbulence = {1, 2, 3}};
    const TreeItemPtr interior = Node(Interior, "", {ColorNode({1, 0, 0}, FadeColor)});
    As<tdInterior>(*interior).values = {.ior = 1.5, .dispersionOn = true, .dispersionSamples = 9};
    const TreeItemPtr forMeshes = Node(Material, "Grün", {Node(StandardTexture, "", {finish})});
    As<tdMaterial>(*forMeshes).mesh2 = true;
    model.AddTopItem(Node(Material, "Glass", {Node(StandardTexture, "", {finish}), interior}));
    model.AddTopItem(Node(Root, "Folder", {forMeshes}));
}

std::string Saved(const CTextureModel& model)
{
    return Written([&](Stream& out) { model.Save(out); });
}

/// A record of unnamed pigments with the given shape.
std::string Record(int itemCount, const std::vector<int>& shape, int kind = int(Pigment))
{
    // The layout is version, number of items, then kind and name of each, and last the shape. The
    // count is written as given, even when it is wrong, which lets tests build records that
    // contradict themselves.
    return Written([&](Stream& out) {
        out.WriteInt16(CTextureModel::kLibraryVersion);
        out.WriteInt16(itemCount);
        for (int i = 0; i < itemCount; ++i)
            out.WriteInt16(kind), out.WriteCString("");
        for (const int number : shape)
            out.WriteInt16(number);
    });
}

TEST(MaterialRecord, KeepsValuesAndSharing)
{
    CTextureModel model, loaded;
    Fill(model);
    Reading in(Saved(model));
    ASSERT_TRUE(loaded.Load(in, CTexFabrik()));
    EXPECT_TRUE(loaded.GetRoot().Equals(model.GetRoot()));
    // Two parents show that the finish came back as one item and not as two equal ones.
    EXPECT_EQ(loaded.FindItemByName("Shine")->GetParentCount(), 2);
    EXPECT_EQ(Saved(loaded), in.bytes);
    EXPECT_EQ(in.GetVersion(), kLateVersion);

    Reading subtree(Written([&](Stream& out) { CTexFabrik::WriteSubtree(out, model.GetRoot()); }));
    const TreeItemPtr copy = CTexFabrik().ReadSubtree(subtree);
    ASSERT_TRUE(copy && copy->Equals(model.GetRoot()));
    // A subtree, unlike a whole model, is read back without sharing: the finish is there twice,
    // equal but separate.
    copy->Accept([](const CTreeItem& item) { EXPECT_FALSE(item.IsShared()); });
}

TEST(MaterialRecord, AnObjectFileOfVersion77HoldsWhatALibraryOf67Does)
{
    for (int kind = 0; kind < kNodeKindCount; ++kind) {
        const auto node = CTexFabrik::CreateNode(NodeKind(kind));
        const std::string bytes = Written([&](Stream& out) { CTexFabrik().WriteData(out, *node); });
        // The same bytes are read under both versions. A value read for only one of them would
        // leave a different number of bytes over.
        Reading library(bytes, 67), object(bytes, 77);
        ASSERT_TRUE(CTexFabrik().ReadData(library) && CTexFabrik().ReadData(object)) << GetKindName(node->GetKind());
        EXPECT_EQ(object.BytesLeft(), library.BytesLeft())
            << GetKindName(node->GetKind()) << ": a new value needs a newer version of both";
    }
}

TEST(MaterialRecord, WritesTheShapeOfASharedItemOnce)
{
    CTextureModel model;
    const TreeItemPtr shared = Node(Pigment, "", {Node(Pigment)});
    model.AddTopItem(Node(Pigment, "", {shared}));
    model.AddTopItem(Node(Pigment, "", {shared}));
    // The root has 2 children. Item 0 has 1 child, item 1, which has 1 child, item 2, which has 0.
    // Then comes item 3 with 1 child, again item 1, and its shape is not repeated because it is
    // known by now.
    EXPECT_EQ(Saved(model), Record(4, {2, 0, 1, 1, 1, 2, 0, 3, 1, 1}));
}

TEST(MaterialRecord, HoldsOnlyTheNamedMaterials)
{
    CTextureModel model, loaded;
    Fill(model);
    // An unknown name is passed over and a repeated one saved once. The material lies in a folder
    // of the model but comes out at the top.
    Reading in(Written([&](Stream& out) { model.SaveNamedMaterials(out, {"Grün", "Unknown", "Grün"}); }));
    ASSERT_TRUE(loaded.Load(in, CTexFabrik()));
    EXPECT_EQ(Outline(loaded.GetRoot()), "Grün((Shine()))");
}

TEST(MaterialRecord, DamageIsRefusedAsAWhole)
{
    std::vector<int> chain, ladder{1, 0};
    // Each item holds just the next one, which makes a tree 5000 levels deep out of a small
    // record.
    for (int i = 0; i < 5000; ++i)
        chain.insert(chain.end(), {1, i});
    chain.push_back(0);
    // Each item holds the next one twice: 2^60 paths.
    for (int i = 1; i <= 60; ++i)
        ladder.insert(ladder.end(), {2, i});
    ladder.push_back(0);
    // On the way back up, each item names the same child a second time. The child's shape is known
    // by then, so its index is enough.
    for (int i = 60; i >= 1; --i)
        ladder.push_back(i);

    // Each record breaks one rule. In "below itself", item 0 holds item 1, which holds item 0
    // again. In "never linked", two items are listed but the shape mentions only the first. The
    // cut one ends within the list of items.
    const std::pair<const char*, std::string> cases[] = {
        {"index", Record(3, {1, 99, 0})},       {"negative index", Record(1, {1, -1, 0})},
        {"negative count", Record(-1, {0})},    {"below itself", Record(2, {1, 0, 1, 1, 1, 0})},
        {"kind", Record(1, {1, 0, 0}, 60)},     {"never linked", Record(2, {1, 0, 0})},
        {"cut", Record(4, {}).substr(0, 10)},   {"too deep", Record(5000, chain)},
        {"too many paths", Record(61, ladder)},
    };
    for (const auto& [what, record] : cases) {
        CTextureModel model;
        Reading in(record);
        EXPECT_FALSE(model.Load(in, CTexFabrik())) << what;
        // A refusal has to mark the stream as failed and leave no items behind, not even those
        // read before the fault.
        EXPECT_TRUE(in.HasError() && model.IsEmpty()) << what;
    }

    CTextureModel whole;
    Fill(whole);
    ForEachDamagedCopy(Saved(whole), [](const std::string& damaged) {
        CTextureModel model;
        Reading in(damaged);
        const bool loaded = model.Load(in, CTexFabrik());
        // Some damage still gives a valid record, so both outcomes are allowed, but nothing in
        // between. What was loaded must also be fit for export.
        EXPECT_TRUE(loaded ? in.IsOK() : model.IsEmpty());
        for (const TreeItemPtr& item : model.GetRoot().GetChildren())
            ExportItemPOVToString(*item);
    });
}

TEST(MaterialRecord, MoreItemsThanACountHoldsAreNotSaved)
{
    CTextureModel model;
    // The count is a signed number of 16 bits and ends at 32767, so this is one item too many.
    for (int i = 0; i < 32768; ++i)
        model.AddTopItem(Node(Material));
    Stream out;
    out.OpenDefault(StreamMode::WriteBinary);
    EXPECT_FALSE(model.Save(out));
}

/// Reflects 0.3; with an index of refraction in the form of the earliest versions.
void WriteOldFinish(Stream& out, std::optional<double> ior)
{
    const auto reals = [&](std::initializer_list<double> values) {
        for (const double value : values)
            out.WriteDouble(value);
    };
    // A switch is followed by its values even when it is off, so that the reader finds what comes
    // next at a fixed place.
    const auto switched = [&](int on, std::initializer_list<double> values) { out.WriteInt16(on), reals(values); };
    out.WriteInt16(int(Finish));
    out.WriteCString("");
    reals({0.1, 0.6, 1, 0, 40, 0, 0.05});
    switched(0, {0});
    switched(1, {0.3});
    // These three groups stand in the record only when an index is given. Their place is between
    // the reflection and the last group.
    if (ior)
        switched(1, {*ior}), switched(0, {1}), switched(0, {10, 2});
    switched(0, {1, 0.5, 1, 1, 1, 0});
}

TEST(MaterialRecord, AnOldFinishReflectsEvenly)
{
    Reading in(Written([](Stream& out) { WriteOldFinish(out, {}); }), 65);
    const TreeItemPtr finish = CTexFabrik().ReadItem(in);
    ASSERT_TRUE(finish);
    // The single old value becomes both the minimum and the maximum, which makes the reflection
    // the same at all angles.
    EXPECT_TRUE(AreEqual(As<tdFinish>(*finish).values,
                         {.reflectionOn = true, .reflectionMinimum = 0.3, .reflectionMaximum = 0.3}));
    EXPECT_EQ(in.BytesLeft(), 0);
}

TEST(MaterialRecord, TheEarliestTexturesBecomeMaterials)
{
    for (const double ior : {1.0, 1.5}) {
        Reading in(Written([&](Stream& out) {
                       // The record starts with the number of items, without a version, which is
                       // handed to Reading instead. The shape at the end says that the root holds
                       // item 0, the texture, which holds item 1, the finish.
                       out.WriteInt16(2);
                       out.WriteInt16(int(StandardTexture));
                       out.WriteCString("Chrome");
                       WriteOldFinish(out, ior);
                       for (const int number : {1, 0, 1, 1, 0})
                           out.WriteInt16(number);
                   }),
                   45);
        CTextureModel model;
        model.AddTopItem(Node(Material, "Present"));
        ASSERT_TRUE(model.Load(in, CTexFabrik()));
        // Names are written with their children in brackets, so the unnamed texture and finish
        // show only as brackets. An index of 1 bends no light and gives no interior. With 1.5 an
        // unnamed interior follows the texture, after the space. The material already present
        // stays in front.
        EXPECT_EQ(Outline(model.GetRoot()), ior == 1 ? "Present Chrome(())" : "Present Chrome(() )");
        if (ior != 1) {
            EXPECT_EQ(As<tdInterior>(model.FindMaterial("Chrome")->GetChild(1)).values.ior, ior);
        }
    }
}

TEST(PluginParams, OldPluginsKnowOneReflectionValue)
{
    tdFinish finish;
    finish.values.fresnel = true;
    PluginParamRecord record;
    record.version = 103;
    finish.GetParams(record);
    // A plugin of this version is not told of the fresnel switch. Afterwards the finish must still
    // have it on, and the one value returned counts as minimum and maximum.
    EXPECT_FALSE(record.finish.fresnel);
    record.finish.reflectionMaximum = 0.4;
    finish.SetParams(record);
    EXPECT_TRUE(AreEqual(finish.values, {.reflectionMinimum = 0.4, .reflectionMaximum = 0.4, .fresnel = true}));

    tdSolidColor(FadeColor).GetParams(record);
    EXPECT_EQ(record.kind, 53);
}

TEST(PluginParams, ColorMapsAreChecked)
{
    // The map starts with one entry. A wrong number of entries or a wrong end leaves it at that,
    // while a fault between the ends gives a map of two.
    constexpr int kUntouched = 1, kReset = 2;
    const std::tuple<std::vector<double>, ParamError, int> cases[] = {
        {{0, 0.5, 1}, ParamError::None, 3},
        {{}, ParamError::TooFewEntries, kUntouched},
        {std::vector<double>(26), ParamError::TooManyEntries, kUntouched},
        {{0.1, 1}, ParamError::FirstNotAtZero, kUntouched},
        {{0, 0.9}, ParamError::LastNotAtOne, kUntouched},
        {{0, 1.5, 1}, ParamError::PositionOutOfRange, kReset},
        {{0, 0.7, 0.5, 1}, ParamError::PositionsNotAscending, kReset},
    };
    for (const auto& [positions, error, count] : cases) {
        // Emptied on purpose, so that only the positions of the case are offered.
        ColorMap offered{.entries = {}}, map{.entries = {{{}, 0}}};
        for (const double position : positions)
            offered.entries.push_back({{1, 0, 0}, position});
        PluginParamRecord record;
        ColorMapToParams(offered, record);
        ParamsToColorMap(map, record);
        EXPECT_EQ(record.error, error);
        EXPECT_EQ(map.GetCount(), count);
    }
}

} // namespace
} // namespace zelto::test
