/*
 * Feeds random bad numbers through the plugin table, into the blocks of scene objects and into the
 * records of material nodes. Each trial reads a valid record from the host, spoils one number in
 * it and hands it back without caring whether it is taken. What was taken is then put to use by
 * exporting, drawing wires, saving and opening, where a bad value would do its harm.
 */
#include "materials/MaterialExport.h"
#include "materials/nodes/CTexData.h"
#include "plugins/callbacks/CallbackFixture.h"
#include "povray/export/SceneExport.h"

#include <random>

namespace zelto::test {
namespace {

/// Writes numbers that make no sense into sound records. The scene must take them or refuse them, and stay usable.
struct HostileValues : CallbackFixture {
    /// Overwrites one number before `end`.
    void Spoil(void* record, size_t begin, size_t end)
    {
        static constexpr int32_t kWhole[] = {0, -1, 1, 257, INT16_MAX, 70000, INT32_MAX, INT32_MIN};
        static constexpr double kReal[] = {0, -1, 1e-300, 1e300, -1e300, HUGE_VAL, kNotANumber};
        // Picks a multiple of four bytes from `begin`: with 8 and 24 the choices are 8, 12, 16 and
        // 20.
        const size_t offset = begin + 4 * (random() % ((end - begin) / 4));
        char* place = static_cast<char*>(record) + offset;
        // A double needs an aligned place and eight bytes before `end`. With an end of 24, offset
        // 16 may get one but 20 gets an integer. An integer may also land on half of a double,
        // which gives further odd values.
        if (offset % 8 == 0 && offset + 8 <= end && random() % 2)
            std::memcpy(place, &kReal[random() % std::size(kReal)], sizeof(double));
        else
            std::memcpy(place, &kWhole[random() % std::size(kWhole)], sizeof(int32_t));
    }

    // The fixed seed repeats the same sequence in every run, so a failure can be reproduced.
    std::mt19937 random{1};
};

TEST_F(HostileValues, OfABlock)
{
    // Where spoiling stops for each type. An offsetof entry ends before the named member, which
    // goes back to the scene as the host filled it in.
    const std::pair<int, size_t> kNumbersEnd[] = {
        {ZELTO_TYPE_CYLINDER, sizeof(ZeltoCylinderBlock)},
        {ZELTO_TYPE_CONE, sizeof(ZeltoConeBlock)},
        {ZELTO_TYPE_TORUS, sizeof(ZeltoTorusBlock)},
        {ZELTO_TYPE_DISC, sizeof(ZeltoDiscBlock)},
        {ZELTO_TYPE_SUPERQUADRIC, sizeof(ZeltoSuperquadricBlock)},
        {ZELTO_TYPE_CSG, sizeof(ZeltoCsgBlock)},
        {ZELTO_TYPE_CAMERA, sizeof(ZeltoCameraBlock)},
        {ZELTO_TYPE_POINT_LIGHT, sizeof(ZeltoLightBlock)},
        {ZELTO_TYPE_SPOT_LIGHT, sizeof(ZeltoSpotLightBlock)},
        {ZELTO_TYPE_AREA_LIGHT, sizeof(ZeltoAreaLightBlock)},
        {ZELTO_TYPE_TRANSLATIONAL_SWEEP, offsetof(ZeltoSweepBlock, GetNode)},
        {ZELTO_TYPE_ROTATIONAL_SWEEP, offsetof(ZeltoSweepBlock, GetNode)},
        {ZELTO_TYPE_TAPERING_SWEEP, offsetof(ZeltoSweepBlock, GetNode)},
        {ZELTO_TYPE_PATCH, offsetof(ZeltoPatchBlock, GetPoint)},
        {ZELTO_TYPE_HEIGHT_FIELD, sizeof(ZeltoHeightFieldBlock)},
        {ZELTO_TYPE_TRIANGLE_MESH, offsetof(ZeltoTriangleMeshBlock, GetTriangle)},
        {ZELTO_TYPE_BLOB, offsetof(ZeltoBlobBlock, GetComponent)},
        {ZELTO_TYPE_TEXT, offsetof(ZeltoTextBlock, font)},
    };
    for (const auto& [type, end] : kNumbersEnd) {
        SCOPED_TRACE(type);
        const ZeltoObject object = Make(type);
        alignas(8) char block[8192] = {};
        for (int trial = 0; trial < 40; ++trial) {
            reinterpret_cast<ZeltoBlockHeader*>(block)->version = ZELTO_BLOCK_VERSION;
            // Reading afresh drops a refused value but keeps an accepted one, so bad numbers can
            // pile up over the trials.
            ZeltoObjectInfo info = InfoOf(object, block);
            Spoil(block, sizeof(ZeltoBlockHeader), end);
            scene.SetObjectInfo(object, &info, ZELTO_SET_BLOCK);
        }
    }
    SaveAndOpen();
    // Leaves just the export's own messages to be counted.
    user.messages.clear();
    // POV-Ray's numbers have their limits, of which the user is told.
    EXPECT_TRUE(ExportPovScene(Doc(), "a.mdl", false) || user.messages.size() == 1);
}

TEST_F(HostileValues, OfAMaterialNode)
{
    for (int kind = 1; kind <= ZELTO_NODE_FADE_COLOR; ++kind) {
        if (kind == ZELTO_NODE_THUMBNAIL || kind == ZELTO_NODE_VEXTRAL_DEFINITION)
            continue;
        SCOPED_TRACE(kind);
        const ZeltoNodeRequest request{kind, nullptr, "Node"};
        const ZeltoObject handle = Make(ZELTO_TYPE_MATERIAL, &request);
        const CTreeItem& item = *host.GetHandles().FindItem(handle);
        for (int trial = 0; trial < 100; ++trial) {
            auto node = Sized<ZeltoPluginParamRecord>(ZELTO_PARAM_VERSION);
            auto info = Sized<ZeltoObjectInfo>(ZELTO_OBJECT_INFO_VERSION);
            info.node = &node;
            ASSERT_EQ(scene.GetObjectInfo(handle, &info), ZELTO_OK);
            // Three of four trials aim at the first 256 bytes, counted from the record's start;
            // trials 0, 4, 8 and so on may hit any place up to its end.
            Spoil(&node, offsetof(ZeltoPluginParamRecord, mesh2), trial % 4 ? 256 : sizeof node);
            scene.SetObjectInfo(handle, &info, ZELTO_SET_NODE);
            ExportItemPOVToString(item);
            std::vector<WireShape> shapes;
            GetItemNode(item).AddMappingWire(shapes, 8);
        }
    }
    EXPECT_EQ(scene.CommitMaterialNodes(), ZELTO_OK);
    SaveAndOpen();
}

} // namespace
} // namespace zelto::test
