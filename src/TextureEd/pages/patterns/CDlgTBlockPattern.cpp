/*
 * Edits a block pattern: its type, and for a brick also its size and mortar. The type goes through
 * ChooseType, which can refuse it, while the brick rows write straight to the working copy. Those
 * rows are enabled only for the brick type, and brickSizeIsVector then decides whether the single
 * size or the three axis sizes can be edited.
 */
#include "TextureEd/pages/patterns/CDlgTBlockPattern.h"

namespace zelto {

namespace {

constexpr Range kLength{0, 0, 3, 5};

// Names the kind of part below the pattern, for the refusal message. Other kinds give an empty
// word.
QString ElementWord(NodeKind block)
{
    switch (block) {
    case NodeKind::BlockPatternTexture: return CDlgTexData::tr("Texture");
    case NodeKind::BlockPatternSolidColor: return CDlgTexData::tr("Color");
    case NodeKind::BlockPatternPigment: return CDlgTexData::tr("Pigment");
    case NodeKind::BlockPatternNormal: return CDlgTexData::tr("Normal");
    default: return {};
    }
}

} // namespace

CDlgTBlockPattern::CDlgTBlockPattern(const PageHost& host) : ValuePage(tr("Block Pattern"), host)
{
    GetForm()
        .ValueChoice("blockType", tr("&Type:"), [] { return ChoiceEntries(kBlockNames); },
                     {Bind(&V::blockType).get, [this](int type) { ChooseType(BlockType(type)); }})
        .Tip(tr("A checker takes two parts below it, a hexagon three. Of a brick's two, the first is the mortar."));
    GetForm().Group([this] { AddBrick(); }).EnabledWhen(Is(&V::blockType, BlockType::Brick));
}

void CDlgTBlockPattern::AddBrick()
{
    GetForm().Line(tr("&Bricksize"), [this] {
        Number("brickSize", {}, kLength, &V::brickSize,
               tr("The size of cubic bricks. Try 2.\nExactly 1 renders as POV-Ray's own brick of 8 by 3 by 4.5."))
            .EnabledWhen(Is(&V::brickSizeIsVector, false));
        Check("brickSizeIsVector", tr("Each axis"), &V::brickSizeIsVector,
              tr("Gives the bricks a size of its own along each axis."));
    });
    // An axis is a member inside the size vector, which Bind cannot reach with one member pointer,
    // so its getter and setter are written out.
    const auto addAxis = [this](const char* key, const QString& caption, double Vector3::*axis) {
        const auto get = [this, axis] { return Values().brickSizeVector.*axis; };
        const auto set = [this, axis](double size) { Values().brickSizeVector.*axis = size; };
        GetForm()
            .Number(key, caption, kLength, {get, set})
            .EnabledWhen(Is(&V::brickSizeIsVector))
            .Tip(tr("The size of a brick with its mortar; the rows are stacked along Y. Try 8, 3 and 4.5."));
    };
    addAxis("brickSizeX", tr("&X (Length)"), &Vector3::x);
    addAxis("brickSizeY", tr("&Y (Height)"), &Vector3::y);
    addAxis("brickSizeZ", tr("&Z (Large)"), &Vector3::z);
    Number("mortar", tr("&Mortar"), kLength, &V::mortar, tr("The width of the joints. Try a sixth of the height."));
}

void CDlgTBlockPattern::ChooseType(BlockType type)
{
    // The parts are counted on the item in the tree, not on the working copy that holds the edited
    // values.
    const auto& inTree = static_cast<const tdBlockPattern&>(GetItem().GetData());
    // A change must not leave more parts than the new type takes: three parts under a hexagon are
    // too many for a checker, which takes two. A hexagon is accepted without a count. After a
    // refusal the old type stays.
    if (type != BlockType::Hexagon && inTree.CountElements() > tdBlockPattern::GetElementsNeeded(type))
        return Refuse(
            tr("Please delete a %1 before changing the type to Checker or Brick.").arg(ElementWord(inTree.GetKind())));
    Values().blockType = type;
}

} // namespace zelto
