// Whatever can be built of nodes gives text that povray takes, and survives a file.

#include "Trees.h"
#include "imaging/color/ColorMap.h"
#include "materials/KindTable.h"
#include "materials/nodes/Keywords.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/interior/tdMedia.h"
#include "materials/nodes/modifiers/tdNoiseModifiers.h"
#include "materials/nodes/modifiers/tdWarp.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "materials/nodes/structure/TextNodes.h"
#include "materials/nodes/surface/tdSlopemap.h"
#include "support/MaterialBalls.h"

#include <deque>

namespace zelto::test {

namespace {

/// Kinds from a material downwards.
using Path = std::vector<NodeKind>;

/// Without children, in the state in which it offers most.
TreeItemPtr OpenNode(NodeKind kind)
{
    // Kinds without a branch below keep the values of a new node. The others get a value that
    // opens further choices, since the children a node offers depend on its state.
    const auto item = std::make_shared<CTreeItem>(CTexFabrik::CreateNode(kind));
    if (kind == NormalNoisePattern)
        As<tdNoisePattern>(*item).values.type = PatternType::Agate;
    else if (kind == Media)
        As<tdMedia>(*item).values.scatteringOn = true;
    else if (kind == Interior)
        As<tdInterior>(*item).values.fadeOn = true;
    else if (kind == Slopemap)
        As<tdSlopemap>(*item).values.entries = {{0, {0, 1, 0}}, {1, {1, -1, 0}}};
    else if (kind == DirectCode || kind == Comment)
        As<TextNode>(*item).text = "texture {\rpigment { bozo }\n}";
    return item;
}

/// Adds one child of each kind that is offered, and fills those too.
TreeItemPtr Filled(const TreeItemPtr& item, NodeKind parentKind, int depth = 4)
{
    // Notes which kinds this one item has been given. The set is local, so children filled further
    // down start with an empty one and may take the same kinds again.
    std::set<NodeKind> added;
    // The offers are collected anew in each round, because a child that has gone in can change
    // them. An item gets at most eight children here. Depth ends the recursion: starting from 4,
    // the item and three levels below it are given children, and at 0 nothing is added.
    for (int round = 0; depth > 0 && round < 8; ++round) {
        const std::vector<NodeKind> offered = GetItemNode(*item).CollectChildKinds(parentKind);
        // In rounds 0 and 1 a block pattern takes the first kind on offer, whether or not it has
        // that kind already. This is how it comes to hold two blocks alike.
        const bool takesAlike = dynamic_cast<tdBlockPattern*>(&item->GetData()) && round < 2;
        // The search does the noting as well: kinds already in the set are passed over, and the
        // first new one is entered and taken. While takesAlike holds, the insert is skipped, so
        // those kinds are not noted and can be taken once more from round 2 on.
        const auto kind =
            std::ranges::find_if(offered, [&](NodeKind k) { return takesAlike || added.insert(k).second; });
        if (kind != offered.end())
            Insert(*item, OpenNode(*kind), parentKind);
    }
    // Here the parent kind is the item's own, while for the item itself it came from the caller.
    // Only the lists of the children grow, so the list being walked stays as it is.
    for (const TreeItemPtr& child : item->GetChildren())
        Filled(child, item->GetKind(), depth - 1);
    return item;
}

// Puts the item under a new node for each kind of the path and returns the outermost one. With the
// path Material, Interior and a media item, the media goes into an interior and that into a
// material. The item itself is not copied, so two calls with the same item make it shared.
TreeItemPtr Below(const Path& path, TreeItemPtr item)
{
    for (auto kind = path.rbegin(); kind != path.rend(); ++kind) {
        const TreeItemPtr parent = OpenNode(*kind);
        // The exchange hands the finished part to its parent and leaves the parent in item, ready
        // to be wrapped by the next kind up.
        parent->AddChild(std::exchange(item, parent));
    }
    GetItemNode(*item).SetName("M");
    return item;
}

/// Each kind under each parent that offers it; under a map entry once for each kind of map.
std::vector<std::pair<Path, NodeKind>> EveryPlace()
{
    std::vector<std::pair<Path, NodeKind>> places;
    // The second half of the pair is None except for map entries. So a pigment is followed
    // downwards once, however many parents offer it, but a map entry once beneath each kind of
    // map, because its children depend on the map.
    std::set<std::pair<NodeKind, NodeKind>> seen;
    // Works through a queue: paths are taken from the front and longer ones go to the back, so
    // short paths come first.
    for (std::deque<Path> open{{Material}}; !open.empty(); open.pop_front()) {
        const Path path = open.front();
        // What a node offers depends on the kind above it as well. A path that is only the
        // material has nothing above, so Root stands in.
        const NodeKind above = path.size() > 1 ? path.end()[-2] : Root;
        for (const NodeKind kind : GetItemNode(*OpenNode(path.back())).CollectChildKinds(above)) {
            places.emplace_back(path, kind);
            // Every offer is listed as a place, but only a pair not yet seen is followed further.
            // Without this, kinds that can hold each other would make paths without end.
            if (seen.emplace(kind, kind == MapEntry ? path.back() : None).second)
                open.emplace_back(path).push_back(kind);
        }
    }
    return places;
}

// Gives the kinds from the material down, joined by " > ", then a comma and the state. With it a
// failure names the exact place in the tree.
std::string Label(const Path& path, NodeKind kind, std::string_view state)
{
    std::string label;
    for (const NodeKind step : path)
        label += fmt::format("{} > ", GetKindName(step));
    return fmt::format("{}{}, {}", label, GetKindName(kind), state);
}

// Adds four balls for each place: the item as the factory creates it, a node without children, a
// filled one, and the filled one again with awkward names.
TEST(EveryKind, RendersInEveryPlaceNewFilledAndEmptied)
{
    MaterialBalls balls(4);
    std::set<NodeKind> reached;
    for (const auto& [path, kind] : EveryPlace()) {
        reached.insert(kind);
        balls.Add(*Below(path, CTexFabrik::CreateItem(kind)), Label(path, kind, "new"));
        balls.Add(*Below(path, OpenNode(kind)), Label(path, kind, "emptied"));
        const TreeItemPtr filled = Below(path, Filled(OpenNode(kind), path.back()));
        balls.Add(*filled, Label(path, kind, "filled"));
        // The name would end one povray comment, open another and break the line if it went into
        // the text as it stands. It is given to every item of the material, not just to the one
        // under test.
        filled->Accept([](const CTreeItem& item) { GetItemNode(item).SetName("a */ b /* \r c"); });
        balls.Add(*filled, Label(path, kind, "named"));
    }
    // Only the number of kinds is compared. The kinds subtracted are those that no place offers,
    // so a new kind has to be offered by some parent or be added to this list.
    EXPECT_EQ(reached.size(),
              kNodeKindCount - std::size({Root, Material, Halo, BitmapModifiers, Thumbnail, VextralDef}));
    balls.Render();
}

// Tries each pattern at each place whose node has a pattern and offers that one, first with the
// item as created and then filled.
TEST(EveryKind, RendersWithEveryPatternThatItOffers)
{
    MaterialBalls balls(4);
    for (const auto& [path, kind] : EveryPlace()) {
        // The type doubles as the index into the names, so the length of that table limits the
        // numbers that are cast to a pattern.
        for (int type = 0; type < std::ssize(kPatternNames); ++type) {
            // Made anew for each type, because the end of the round fills the item and the next
            // type must not find those children.
            const TreeItemPtr item = CTexFabrik::CreateItem(kind);
            auto* pattern = dynamic_cast<tdNoisePattern*>(&item->GetData());
            if (!pattern || !pattern->OffersPattern(PatternType(type)))
                continue;
            pattern->values.type = PatternType(type);
            const TreeItemPtr material = Below(path, item);
            // A density is only asked for its value when there is something to make denser.
            material->Accept([](const CTreeItem& part) {
                // The visitor is given a constant item, so the one that can take a child is
                // reached through its data.
                if (part.GetKind() == Media)
                    Insert(*part.GetData().GetItem(), ColorNode({1, 1, 1}, EmissionColor));
            });
            // The second step of a path is the direct child of the material. Each step made by
            // Below has a single child, so a material that leads to an interior has no texture
            // until this one is inserted.
            if (path.size() > 1 && path[1] == Interior)
                Insert(*material, Texture({1, 1, 1, 0, 1}));
            balls.Add(*material, Label(path, kind, kPatternNames[type]));
            // The material holds this very item, so filling it changes the material too and
            // nothing has to be wrapped again.
            Filled(item, path.back());
            balls.Add(*material, Label(path, kind, std::string(kPatternNames[type]) + " filled"));
        }
    }
    balls.Render();
}

// Numbers that match no entry, as a damaged file might hold them, must still give text that
// renders.
TEST(EveryKind, RendersWithNumbersOutsideItsTables)
{
    // Tells whether the node was of a type it can spoil. The comma after each assignment gives
    // that answer in the same statement, and the first type that fits ends the search.
    const auto spoil = [](CTreeData& node) {
        if (auto* pattern = dynamic_cast<tdNoisePattern*>(&node))
            return pattern->values.type = PatternType(99), true;
        if (auto* block = dynamic_cast<tdBlockPattern*>(&node))
            return block->values.blockType = BlockType(-1), true;
        if (auto* noise = dynamic_cast<tdNoiseModifiers*>(&node))
            return noise->values.waveType = WaveType(6), true;
        if (auto* warp = dynamic_cast<tdWarp*>(&node))
            return warp->values.warpType = WarpType(3), true;
        // The minimum lies above the maximum, and the maximum is negative. As the whole record is
        // assigned, values not named here go back to their defaults, including the scattering that
        // OpenNode switched on.
        if (auto* media = dynamic_cast<tdMedia*>(&node))
            return media->values = {.samplesMinimum = 9, .samplesMaximum = -5, .scatteringType = ScatteringType(9)},
                   true;
        return false;
    };
    MaterialBalls balls(4);
    // Filled comes before spoil, so the children are chosen while the values are still valid. A
    // place whose node cannot be spoilt adds no ball.
    for (const auto& [path, kind] : EveryPlace())
        if (const TreeItemPtr item = Filled(OpenNode(kind), path.back()); spoil(item->GetData()))
            balls.Add(*Below(path, item), Label(path, kind, "spoilt"));
    balls.Render();
}

// Draws each material twice, once while the item has one parent and once while a second material
// holds it too. Sharing may change how the text is written but not the picture.
TEST(EveryKind, SharedRendersAsACopy)
{
    MaterialBalls balls(12);
    std::vector<std::string> labels;
    for (const auto& [path, kind] : EveryPlace()) {
        if (!FindKindRow(kind)->declarable)
            continue;
        // Both forms are tried: one with all the children it can get, and one made by the plain
        // Node helper.
        for (const TreeItemPtr& item : {Filled(OpenNode(kind), path.back()), Node(kind)}) {
            const TreeItemPtr material = Below(path, item);
            labels.push_back(Label(path, kind, "shared"));
            balls.Add(*material, "");
            // Wrapping the same item again gives it a second parent, which is what makes it
            // shared. The variable keeps that parent in being while the material is added for the
            // second time.
            const TreeItemPtr otherUser = Below(path, item);
            balls.Add(*material, labels.back());
        }
    }
    const std::vector<MaterialBalls::Picture> pictures = balls.Render();
    // Each label stands for two balls added one after the other, so label 3 belongs to pictures 6
    // and 7. A ball added in between would shift all later pairs.
    for (size_t i = 0; i < labels.size(); ++i)
        EXPECT_FALSE(Differ(pictures[2 * i], pictures[2 * i + 1])) << labels[i];
}

// Inserts the same children in every different order and expects the same row of kinds each time.
TEST(EveryKind, ChildrenStandInOneOrderWhicheverComesFirst)
{
    const auto kindsBelow = [](const CTreeItem& item) {
        std::vector<NodeKind> kinds;
        for (const TreeItemPtr& child : item.GetChildren())
            kinds.push_back(child->GetKind());
        return kinds;
    };
    // Each case gives a container, the kind above it, and a row that serves twice: as the children
    // to insert and as the order in which they must end up.
    const std::tuple<NodeKind, NodeKind, Path> cases[] = {
        {Material, Root, {Materialmap, Interior, Trafo}},
        {StandardTexture, Material, {Pigment, Normal, Finish, Trafo, Comment}},
        {LayeredTexture, Material, {StandardTexture, StandardTexture, Comment}},
        {Materialmap, Material, {DirectCode, DirectCode, Trafo, Comment}},
        {BlockPatternTexture, Material, {StandardTexture, StandardTexture, NoiseModifiers, Warp, Comment}},
        {TexturemapNoisePattern, Material, {MapEntry, NoiseModifiers, Trafo, Comment}},
        {TexturemapPigmentPattern, Material, {Pigment, MapEntry, NoiseModifiers, Warp, Comment}},
        {NormalmapNoisePattern, Normal, {MapEntry, MapEntry, Slopemap}},
        {Pigment, StandardTexture, {Imagemap, QuickColor, NoiseModifiers, Warp}},
        {Normal, StandardTexture, {Bumpmap, NormalBumpSize, NoiseModifiers, Trafo}},
        {MapEntry, NormalmapImagePattern, {Bumpmap, NormalBumpSize, NoiseModifiers, Trafo}},
        {MapEntry, DensitymapNoisePattern, {DensityNoisePattern, NoiseModifiers, Warp}},
        {Interior, Material, {FadeColor, Media, Media}},
        {Media, Interior, {AbsorptionColor, EmissionColor, ScatteringColor, Density}},
    };
    for (const auto& [container, above, expected] : cases) {
        Path order = expected;
        // next_permutation climbs from the lowest order to the highest and then reports that none
        // was found, so it must start from a sorted row. Equal kinds are not told apart:
        // FadeColor, Media, Media has three orders rather than six.
        std::ranges::sort(order);
        do {
            const TreeItemPtr item = OpenNode(container);
            for (const NodeKind kind : order) {
                // Asked before each insert, since the answer may depend on what the container
                // holds by now. No child may be refused because of those that came before it.
                ASSERT_TRUE(GetItemNode(*item).AcceptsChild(GetItemNode(*Node(kind)), above))
                    << Label({container}, kind, "");
                Insert(*item, Node(kind), above);
            }
            ASSERT_EQ(kindsBelow(*item), expected) << GetKindName(container);
        } while (std::ranges::next_permutation(order).found);
    }
}

/// A node of that kind, each of whose numbers is another than in a new one.
std::unique_ptr<CTexData> Unusual(NodeKind kind)
{
    std::unique_ptr<CTexData> node = CTexFabrik::CreateNode(kind);
    if (auto* text = dynamic_cast<TextNode*>(node.get())) {
        // Holds letters outside ASCII and a line end of two characters, which show whether the
        // text is converted or trimmed on its way.
        text->text = "Grüße\r\n€";
    } else if (auto* picture = dynamic_cast<tdBitmapModifiers*>(node.get())) {
        // Set by position, so the values follow the order in which the members are declared. A
        // member added in the middle needs its value here at the same place.
        picture->values = {"a.png", ImageType::Png, MapType::Toroidal,  true, true, 2, true, 0.5, {{3, 0.25}},
                           true,    0.75,           {{4, 1}, {9, 0.5}}, true};
    } else if (auto* slopes = dynamic_cast<tdSlopemap*>(node.get())) {
        slopes->values.entries = {{0.25, {1, 2, 0}}};
    } else if (kind != ColormapPigmentPattern) {
        // Read from this, a real is about 0.7, a whole number 16358, a switch on, and a text 230 or 63 bytes long.
        // A halo's record begins with a color map, here one of no entries.
        std::string record(kind == Halo ? 3 : 1, '\0');
        // Grows by two bytes at a time. From a start of one byte or of three, it ends at 601
        // bytes, which leaves room for texts of 230 bytes among the numbers.
        while (record.size() < 600)
            record += "\xE6\x3F";
        Reading in(record);
        node->Read(in);
        // Set after the read, so that the record cannot overwrite it.
        if (auto* pattern = dynamic_cast<tdNoisePattern*>(node.get()))
            pattern->values.df3File = "Größe.df3";
    }
    // Null for a node without a color map. The positions 0, 0.3 and 1 start at zero, rise and end
    // at one, as they must for ParamsToColorMap to take them when the node goes through a plugin.
    if (ColorMap* map = node->GetColorMap())
        *map = {.entries = {{{1, 0, 0, 0.5}, 0}, {{0, 1, 0}, 0.3}, {{0, 0, 1, 0, 0.5}, 1}}};
    return node;
}

// Sends one unusual node of each kind through a clone, a plugin record and a saved model, and then
// cuts each item's record short at every length.
TEST(EveryKind, SurvivesAFileACopyAndAPlugin)
{
    CTextureModel model, loaded;
    for (int number = 1; number < kNodeKindCount; ++number) {
        const NodeKind kind{number};
        const TreeItemPtr item = std::make_shared<CTreeItem>(Unusual(kind));
        model.AddTopItem(item);
        EXPECT_EQ(item->GetKind(), kind);
        EXPECT_TRUE(item->Clone()->Equals(*item)) << GetKindName(kind);

        PluginParamRecord record;
        GetItemNode(*item).GetParams(record);
        // The numbers that plugins see skip one: 42 stays 42, but 43 is passed as 44.
        EXPECT_EQ(record.kind, number < 43 ? number : number + 1);
        const std::unique_ptr<CTexData> taker = CTexFabrik::CreateNode(kind);
        // Applied twice, so that a value which is added to instead of replaced shows up as a
        // difference.
        for (int round = 0; round < 2; ++round)
            taker->SetParams(record);
        // A halo and a thumbnail are expected to come back different. Any other kind must return
        // whole, so a value added to a node needs its place in the plugin record too.
        EXPECT_EQ(taker->Equals(item->GetData()), kind != Halo && kind != Thumbnail) << GetKindName(kind);
    }

    const auto saved = [](const CTextureModel& tree) { return Written([&](Stream& out) { tree.Save(out); }); };
    Reading in(saved(model));
    ASSERT_TRUE(loaded.Load(in, CTexFabrik()));
    EXPECT_TRUE(loaded.GetRoot().Equals(model.GetRoot()));
    // Saving the loaded tree must give the same bytes again. This also catches a value that Equals
    // does not compare.
    EXPECT_EQ(saved(loaded), in.bytes);

    for (const TreeItemPtr& item : model.GetRoot().GetChildren()) {
        const std::string record = Written([&](Stream& out) { CTexFabrik::WriteItem(out, *item); });
        // Runs from no bytes at all to one byte short of the whole. Each cut must be refused, so
        // no item may be returned half read.
        for (size_t length = 0; length < record.size(); ++length) {
            Reading cut(record.substr(0, length));
            ASSERT_FALSE(CTexFabrik().ReadItem(cut)) << GetKindName(item->GetKind()) << " cut at " << length;
        }
    }
}

} // namespace

} // namespace zelto::test
