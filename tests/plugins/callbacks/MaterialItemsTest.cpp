/*
 * Tests materials as a plugin handles them: nodes are staged one under another, read and written
 * through a parameter record, and join the scene at a commit. Most tests change a record from
 * NodeOf, return it with SetNode and look at the answer or at the node behind the handle. The
 * record and the host's own parameters are compared in both directions, including where the record
 * is too small, too old or holds values that must be refused.
 */
#include "materials/nodes/CTexData.h"
#include "materials/nodes/PluginParamRecord.h"
#include "plugins/callbacks/CallbackFixture.h"

namespace zelto::test {
namespace {

struct MaterialCallbacks : CallbackFixture {
    // A null parent begins a new tree. The node can be read and written through its handle at
    // once, before any commit.
    ZeltoObject Stage(int kind, ZeltoObject parent, const char* name = "")
    {
        ZeltoNodeRequest request{kind, parent, {}};
        CopyText(request.name, name);
        return Make(ZELTO_TYPE_MATERIAL, &request);
    }
    ZeltoPluginParamRecord NodeOf(ZeltoObject item, int version = ZELTO_PARAM_VERSION)
    {
        auto node = Sized<ZeltoPluginParamRecord>(version);
        auto info = Sized<ZeltoObjectInfo>(ZELTO_OBJECT_INFO_VERSION);
        info.node = &node;
        EXPECT_EQ(scene.GetObjectInfo(item, &info), ZELTO_OK);
        return node;
    }
    // Takes the record by reference because the host reports through its `error` field, even when
    // the call itself answers ZELTO_OK.
    int SetNode(ZeltoObject item, ZeltoPluginParamRecord& node, int flags = ZELTO_SET_NODE)
    {
        // Starts from the item's current info, so the type in it agrees with the handle.
        ZeltoObjectInfo info = InfoOf(item);
        info.node = &node;
        return scene.SetObjectInfo(item, &info, flags);
    }
    CTextureDoc& Materials() { return *host.GetHandles().GetSceneMaterials(); }
};

TEST_F(MaterialCallbacks, AMaterialIsBuiltNodeByNodeAndJoinsAtTheCommit)
{
    const ZeltoObject material = Stage(ZELTO_NODE_MATERIAL, nullptr, "Lime");
    const ZeltoObject texture = Stage(ZELTO_NODE_STANDARD_TEXTURE, material);
    // The inner call makes the pigment under the texture, and its handle becomes the color's
    // parent.
    const ZeltoObject color = Stage(ZELTO_NODE_SOLID_COLOR, Stage(ZELTO_NODE_PIGMENT, texture));
    ZeltoPluginParamRecord node = NodeOf(color);
    node.color = {0.25, 0.75, 0, 0, 0};
    EXPECT_EQ(SetNode(color, node), ZELTO_OK);
    // Until the commit the material cannot be found by name, and the document counts as unchanged.
    EXPECT_EQ(Find("Lime"), nullptr);
    EXPECT_FALSE(Doc().IsModified());

    ASSERT_EQ(scene.CommitMaterialNodes(), ZELTO_OK);
    EXPECT_TRUE(Doc().IsModified());
    EXPECT_EQ(Find("Lime"), material);
    EXPECT_EQ(Materials().GetMaterialColor("Lime")->green, 0.75);
    // Counts direct children: the texture, but not the pigment and color below it.
    EXPECT_EQ(NodeOf(material).childCount, 1);

    std::vector<ZeltoObject> changed;
    scene.OnEvent = Entry([&](ZeltoObject item, int event) {
        if (event == ZELTO_EVENT_MATERIAL)
            changed.push_back(item);
        return 0;
    });
    node.color.red = 1;
    SetNode(color, node, ZELTO_SET_NODE | ZELTO_SET_SELECT);
    // The event names the material at the root, not the color node that was changed, and comes
    // once although two flags were set.
    EXPECT_THAT(changed, testing::ElementsAre(material));
    EXPECT_EQ(Materials().GetModel().GetCurrentItem(), host.GetHandles().FindItem(color));
}

TEST_F(MaterialCallbacks, WrongRequestsAreRefused)
{
    const ZeltoObject cube = Make(ZELTO_TYPE_CUBE), material = Stage(ZELTO_NODE_MATERIAL, nullptr, "Red");
    ZeltoObject made = nullptr;
    ZeltoNodeRequest request{ZELTO_NODE_PIGMENT, cube, {}};
    EXPECT_EQ(scene.CreateSceneObject(ZELTO_TYPE_MATERIAL, &request, &made), ZELTO_ERROR_MATERIAL_PARENT);
    request = {53, nullptr, {}};
    EXPECT_EQ(scene.CreateSceneObject(ZELTO_TYPE_MATERIAL, &request, &made), ZELTO_ERROR_NOT_NOW);

    // This info carries no node record, which is what the next call is refused for.
    ZeltoObjectInfo info = InfoOf(material);
    EXPECT_EQ(scene.SetObjectInfo(material, &info, ZELTO_SET_NODE), ZELTO_ERROR_NULL);
    info.type = ZELTO_TYPE_CUBE;
    // The node is still null, yet the answer is about the type, so the type is checked first.
    EXPECT_EQ(scene.SetObjectInfo(material, &info, ZELTO_SET_NODE), ZELTO_ERROR_MATERIAL_TYPE);
    EXPECT_EQ(scene.SelectSceneObject(material), ZELTO_ERROR_NOT_AN_OBJECT);
}

TEST_F(MaterialCallbacks, OnlyAMaterialThatNothingUsesIsDeleted)
{
    AddMaterial("Red");
    const ZeltoObject red = Find("Red"), cube = Make(ZELTO_TYPE_CUBE);
    session.AssignMaterial(Behind(cube), "Red");
    EXPECT_EQ(scene.DeleteSceneObject(red), ZELTO_ERROR_MATERIAL_IN_USE);

    ZeltoObjectInfo info = InfoOf(cube);
    CopyText(info.material, "");
    // After this the cube no longer counts as a user of the material, and the deletion goes
    // through.
    scene.SetObjectInfo(cube, &info, ZELTO_SET_MATERIAL);
    EXPECT_EQ(scene.DeleteSceneObject(red), ZELTO_OK);
    EXPECT_FALSE(Materials().HasMaterial("Red"));
    AddMaterial("Red");
    // The same name gets a new handle, and the old one stays dead instead of reaching the new
    // material.
    EXPECT_NE(Find("Red"), red);
    EXPECT_EQ(scene.DeleteSceneObject(red), ZELTO_ERROR_NOT_AN_OBJECT);
}

TEST_F(MaterialCallbacks, EveryKindTakesBackItsOwnRecordWithItsColorMap)
{
    for (int kind = 1; kind < kNodeKindCount; ++kind) {
        if (kind == ZELTO_NODE_THUMBNAIL || kind == ZELTO_NODE_VEXTRAL_DEFINITION) // only files bring these
            continue;
        SCOPED_TRACE(kind);
        const ZeltoObject handle = Stage(kind, nullptr, "Node");
        CTreeItem& item = *host.GetHandles().FindItem(handle);
        // The handle's item is changed in place, so a copy is needed to compare with.
        const TreeItemPtr before = item.Clone();
        ZeltoPluginParamRecord node = NodeOf(handle);
        // The record has its own numbering of kinds, derived from the node's.
        EXPECT_EQ(node.kind, ZELTO_RECORD_KIND(kind));
        EXPECT_EQ(SetNode(handle, node), ZELTO_OK);
        EXPECT_EQ(node.error, ZELTO_OK);
        // Writing back an untouched record must lose nothing, whatever the kind.
        EXPECT_TRUE(item.Equals(*before));

        if (kind == ZELTO_NODE_HALO || !GetItemNode(item).GetColorMap())
            continue;
        // A color map image keeps its map in the bitmap part of the record, the other kinds in the
        // pattern part.
        ZeltoColorMap& map = kind == ZELTO_NODE_COLOR_MAP_IMAGE ? node.bitmap.colorMap : node.pattern.colorMap;
        // Asserted, because the second entry is written next.
        ASSERT_EQ(map.count, 2);
        map.entries[1].color.green = 0.25;
        SetNode(handle, node);
        EXPECT_FALSE(item.Equals(*before));
        // One count is too small and one too large. Both calls answer ZELTO_OK and leave the
        // complaint in the record: 1 gives -80 and INT32_MAX gives -81.
        for (const auto& [count, error] : {std::pair(1, -80), {INT32_MAX, -81}}) {
            map.count = count;
            EXPECT_EQ(SetNode(handle, node), ZELTO_OK);
            EXPECT_EQ(node.error, error);
        }
    }
}

TEST_F(MaterialCallbacks, ValuesReachTheNodes)
{
    using Record = ZeltoPluginParamRecord;
    using Params = PluginParamRecord;
    // One field per kind, written in the plugin's record and looked up in the host's parameters.
    // Reading it back through the same record could hide a field that is mixed up both ways.
    struct Case {
        int kind;
        void (*set)(Record&);
        // Some values change their form on the way: `filters[3] = 0.5` must arrive as a single
        // entry with index 3, and a text filled to its end, without a terminating zero, as 4096
        // characters.
        bool (*holds)(const Params&);
    };
    // clang-format off
    const Case cases[] = {
        {ZELTO_NODE_MATERIAL, [](Record& r) { r.mesh2 = 1; }, [](const Params& p) { return p.mesh2; }},
        {ZELTO_NODE_MAP_ENTRY, [](Record& r) { r.value = 0.5; }, [](const Params& p) { return p.mapEntry.value == 0.5; }},
        {ZELTO_NODE_BUMP_SIZE, [](Record& r) { r.value = 3; }, [](const Params& p) { return p.bumpSize.bumpSize == 3; }},
        {ZELTO_NODE_FINISH, [](Record& r) { r.finish.fresnel = 1; }, [](const Params& p) { return p.finish.fresnel; }},
        {ZELTO_NODE_INTERIOR, [](Record& r) { r.interior.ior = 2; }, [](const Params& p) { return p.interior.ior == 2; }},
        {ZELTO_NODE_MEDIA, [](Record& r) { r.media.ratio = 1; }, [](const Params& p) { return p.media.ratio == 1; }},
        {ZELTO_NODE_WARP, [](Record& r) { r.warp.inverse = 1; }, [](const Params& p) { return p.warp.inverse; }},
        {ZELTO_NODE_NOISE_MODIFIERS, [](Record& r) { r.noise.waveType = ZELTO_WAVE_POLY; },
         [](const Params& p) { return p.noiseModifiers.waveType == WaveType::Poly; }},
        {ZELTO_NODE_TRANSFORMATION, [](Record& r) { r.transformation.rotate[1] = 9; },
         [](const Params& p) { return p.trafo.rotate.y == 9; }},
        {ZELTO_NODE_NORMAL_PATTERN, [](Record& r) { r.pattern.type = ZELTO_PATTERN_SLOPE; },
         [](const Params& p) { return p.pattern.type == PatternType::Slope; }},
        {ZELTO_NODE_DENSITY_PATTERN, [](Record& r) { r.pattern.arms = 7; },
         [](const Params& p) { return p.pattern.arms == 7; }},
        {ZELTO_NODE_COLOR_BLOCKS, [](Record& r) { r.blocks.mortar = 2; },
         [](const Params& p) { return p.block.mortar == 2; }},
        {ZELTO_NODE_IMAGE_MAP, [](Record& r) { r.bitmap.filters[3] = 0.5; },
         [](const Params& p) { return p.picture.filters.size() == 1 && p.picture.filters[0].index == 3; }},
        {ZELTO_NODE_SLOPE_MAP, [](Record& r) { r.slopeMap.count = 1, r.slopeMap.entries[0] = {0.5, 2, 3}; },
         [](const Params& p) { return p.slopemap.entries.size() == 1 && p.slopemap.entries[0].point.y == 3; }},
        {ZELTO_NODE_DIRECT_CODE, [](Record& r) { std::ranges::fill(r.text, 'x'); },
         [](const Params& p) { return p.text.size() == 4096; }},
    };
    // clang-format on
    for (const auto& [kind, set, holds] : cases) {
        // A new node for each case, so none sees what an earlier one has set.
        const ZeltoObject item = Stage(kind, nullptr, "Node");
        Record node = NodeOf(item);
        set(node);
        EXPECT_EQ(SetNode(item, node), ZELTO_OK);
        Params params;
        PluginMaterials::GetNodeInfo(*host.GetHandles().FindItem(item), params);
        EXPECT_TRUE(holds(params)) << kind;
    }
}

TEST_F(MaterialCallbacks, WhatTheEditorDoesNotOfferIsRefused)
{
    struct Case {
        int kind;
        void (*set)(ZeltoPluginParamRecord&);
        int result;
    };
    // Whether a value is allowed depends on the kind: the average pattern suits a pigment map but
    // not a color map, and facets suit a normal but not a color map. The refused numbers lie
    // outside what the field accepts.
    const Case cases[] = {
        {ZELTO_NODE_COLOR_MAP_PATTERN, [](auto& r) { r.pattern.type = ZELTO_PATTERN_AVERAGE; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_PIGMENT_MAP_PATTERN, [](auto& r) { r.pattern.type = ZELTO_PATTERN_AVERAGE; }, ZELTO_OK},
        {ZELTO_NODE_COLOR_MAP_PATTERN, [](auto& r) { r.pattern.type = ZELTO_PATTERN_FACETS; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_NORMAL_PATTERN, [](auto& r) { r.pattern.type = ZELTO_PATTERN_FACETS; }, ZELTO_OK},
        {ZELTO_NODE_NORMAL_PATTERN, [](auto& r) { r.pattern.type = 29; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_WARP, [](auto& r) { r.warp.warpType = -1; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_IMAGE_MAP, [](auto& r) { r.bitmap.mapType = 3; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_IMAGE_MAP, [](auto& r) { r.bitmap.mapType = ZELTO_MAP_TOROIDAL; }, ZELTO_OK},
        {ZELTO_NODE_IMAGE_MAP, [](auto& r) { r.bitmap.fileType = 8; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_IMAGE_MAP, [](auto& r) { r.bitmap.interpolation = 1; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_MEDIA, [](auto& r) { r.media.scatteringType = 6; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_COLOR_BLOCKS, [](auto& r) { r.blocks.blockType = 3; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_NOISE_MODIFIERS, [](auto& r) { r.noise.waveType = 6; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_DENSITY_PATTERN, [](auto& r) { r.pattern.fractalKind = 2; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_DENSITY_PATTERN, [](auto& r) { r.pattern.crackleOption = -1; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_DENSITY_PATTERN, [](auto& r) { r.pattern.df3Interpolate = 2; }, ZELTO_ERROR_RANGE},
        {ZELTO_NODE_NORMAL_PATTERN, [](auto& r) { r.pattern.iterations = 5000; }, ZELTO_OK}, // a field's range
    };
    for (const auto& [kind, set, result] : cases) {
        const ZeltoObject item = Stage(kind, nullptr, "Node");
        ZeltoPluginParamRecord node = NodeOf(item);
        set(node);
        EXPECT_EQ(SetNode(item, node), result) << kind;
    }
}

TEST_F(MaterialCallbacks, AColorMapIsNoNewsForAPatternWithoutOne)
{
    ZeltoObject item = Stage(ZELTO_NODE_MATERIAL, nullptr, "Smoke");
    // Each node becomes the parent of the next, so `item` ends as the density pattern at the
    // bottom.
    for (const int kind : {ZELTO_NODE_INTERIOR, ZELTO_NODE_MEDIA, ZELTO_NODE_DENSITY, ZELTO_NODE_DENSITY_PATTERN})
        item = Stage(kind, item);
    scene.CommitMaterialNodes();
    int changes = 0;
    // The comma makes the entry answer 0 whatever was counted.
    scene.OnEvent = Entry([&](ZeltoObject, int event) { return changes += event == ZELTO_EVENT_MATERIAL, 0; });
    ZeltoPluginParamRecord node = NodeOf(item);
    node.pattern.colorMap.count = 2;
    EXPECT_EQ(SetNode(item, node), ZELTO_OK);
    // The pattern's present type uses no color map, so the new count is accepted but changes
    // nothing worth an event.
    EXPECT_EQ(changes, 0);
    node.pattern.type = ZELTO_PATTERN_WOOD;
    EXPECT_EQ(SetNode(item, node), ZELTO_OK);
    // A new pattern type is a real change and is reported once.
    EXPECT_EQ(changes, 1);
}

TEST_F(MaterialCallbacks, WhatARecordHasNoRoomForStaysWithItsNode)
{
    // Both are longer than the record's fields, which hold 255 characters of a path and at most
    // 4096 of a text.
    const std::string longPath(300, 'p'), longText(5000, 't');
    // Reads the host's own parameters, where texts keep their full length.
    const auto paramsOf = [&](ZeltoObject item) {
        PluginParamRecord params;
        PluginMaterials::GetNodeInfo(*host.GetHandles().FindItem(item), params);
        return params;
    };
    const auto give = [&](ZeltoObject item, void (*set)(PluginParamRecord&, const std::string&),
                          const std::string& text) {
        PluginParamRecord params = paramsOf(item);
        set(params, text);
        // Writes the parameters into the item, despite the name. As they were read from it just
        // before, nothing but the chosen text changes.
        PluginMaterials::GetNodeParam(Materials(), *host.GetHandles().FindItem(item), params);
    };
    const ZeltoObject image = Stage(ZELTO_NODE_IMAGE_MAP, nullptr, "Image");
    const ZeltoObject pattern = Stage(ZELTO_NODE_NORMAL_PATTERN, nullptr, "Pattern");
    give(
        image, [](PluginParamRecord& params, const std::string& text) { params.picture.fileName = text; }, longPath);
    give(
        pattern, [](PluginParamRecord& params, const std::string& text) { params.pattern.df3File = text; }, longPath);
    ZeltoPluginParamRecord node = NodeOf(image);
    EXPECT_EQ(node.bitmap.fileName, longPath.substr(0, 255));
    // Another field is changed while the path goes back cut to 255 characters. The host must take
    // the change without mistaking the cut path for a new one.
    node.bitmap.once = 1;
    SetNode(image, node);
    EXPECT_TRUE(paramsOf(image).picture.once && paramsOf(image).picture.fileName == longPath);
    node = NodeOf(pattern);
    node.pattern.arms = 7;
    SetNode(pattern, node);
    EXPECT_TRUE(paramsOf(pattern).pattern.arms == 7 && paramsOf(pattern).pattern.df3File == longPath);

    // The room differs by kind although both use the same text field: 1024 characters for a
    // comment, 4096 for direct code.
    for (const auto& [kind, room] : {std::pair(int(ZELTO_NODE_COMMENT), 1024u), {ZELTO_NODE_DIRECT_CODE, 4096u}}) {
        const ZeltoObject item = Stage(kind, nullptr, "Text");
        give(
            item, [](PluginParamRecord& params, const std::string& text) { params.text = text; }, longText);
        node = NodeOf(item);
        EXPECT_EQ(std::strlen(node.text), room);
        SetNode(item, node);
        // Returning the cut text unchanged must leave all 5000 characters in the node.
        EXPECT_EQ(paramsOf(item).text, longText);
    }
}

TEST_F(MaterialCallbacks, AnOlderRecordKnowsNoExtendedReflectionAndBadNumbersChangeNothing)
{
    const ZeltoObject finish = Stage(ZELTO_NODE_FINISH, nullptr);
    // Asks for the record in version 103, in which the falloff is not filled in and stays 0.
    ZeltoPluginParamRecord node = NodeOf(finish, 103);
    EXPECT_EQ(node.finish.reflectionFalloff, 0);
    node.finish.reflectionMaximum = 0.5;
    SetNode(finish, node);
    // The maximum is valid but travels with a bad number, and the whole record must be refused.
    node.finish.reflectionMaximum = 1, node.finish.crand = kNotANumber;
    EXPECT_EQ(SetNode(finish, node), ZELTO_ERROR_RANGE);
    const ZeltoObject media = Stage(ZELTO_NODE_MEDIA, nullptr);
    ZeltoPluginParamRecord tooMany = NodeOf(media);
    tooMany.media.intervals = 40000;
    EXPECT_EQ(SetNode(media, tooMany), ZELTO_ERROR_RANGE);

    // Read in the current version, this shows what the old record did: its maximum of 0.5 became
    // the minimum too, and the falloff is 1. A minimum of 1 would mean that the refused record had
    // left a trace.
    node = NodeOf(finish);
    EXPECT_EQ(std::pair(node.finish.reflectionMinimum, node.finish.reflectionFalloff), std::pair(0.5, 1.0));
}

} // namespace
} // namespace zelto::test
