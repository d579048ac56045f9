/*
 * Keeps a scene's materials as one tree and answers for them by name: colors, exported text,
 * files, wire shapes and pictures. Removing a material and deleting the unused ones go through
 * `m_foreman` as tasks, while loading, clearing and merging change the model directly.
 * `CollectShapes` walks a branch and applies its transformations; both the wires and the placement
 * of a picture are built on it. Materials that are added or merged are also announced to
 * `m_pictures` by name.
 */
#include "materials/CTextureDoc.h"

#include "foundation/files/Paths.h"
#include "materials/CTexFabrik.h"
#include "materials/MaterialUtilities.h"
#include "materials/PlainMaterial.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/patterns/PictureNodes.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "materials/undo/ModelTasks.h"

#include <QRandomGenerator>

namespace zelto {

namespace {

/// A node inside another material may bear a material's name.
const CTreeItem* FindMaterialOrItem(const CTextureModel& model, std::string_view name)
{
    // A material wins over an inner node of the same name.
    const CTreeItem* material = model.FindMaterial(name);
    return material ? material : model.FindItemByName(name);
}

void TransformShapes(std::vector<WireShape>& shapes, const Matrix4& matrix)
{
    for (WireShape& shape : shapes)
        for (Vector3& point : shape.points)
            TransformPoint(point, matrix);
}

using AddShapes = std::function<void(const CTexData&, std::vector<WireShape>&)>;

/// As in POV-Ray's text, a transformation moves the shapes of its parent and of the children before it, and a pattern
/// that is set upright turns with all that it chooses from.
std::vector<WireShape> CollectShapes(const CTreeItem& item, const AddShapes& add)
{
    const CTexData& node = GetItemNode(item);
    std::vector<WireShape> shapes;
    // The node's own shapes come first, so that every transformation among its children moves them
    // too.
    add(node, shapes);

    const Matrix4 upright = UprightMatrix(node.GetUpright());
    const UprightPlace place = node.GetUprightPlace();
    bool waits = node.GetUpright() != Upright::AsBuilt;
    // The inverse turn cancels the later upright turn for the node's own shapes, so in effect only
    // the shapes that children added before that turn are turned by it. With `Nowhere` the second
    // turn never comes and the inverse one stays.
    if (waits)
        TransformShapes(shapes, InverseOf(upright));
    const auto setUpright = [&] {
        // The exchange clears `waits`, so the turn happens at most once although this is called
        // before each transformation and again at the end.
        if (std::exchange(waits, false) && place != UprightPlace::Nowhere)
            TransformShapes(shapes, upright);
    };

    for (const TreeItemPtr& child : item.GetChildren()) {
        const bool isTrafo = child->GetKind() == NodeKind::Trafo;
        // At this place the turn comes before the first transformation; otherwise it waits until
        // all children are done.
        if (isTrafo && place == UprightPlace::BeforeTransformations)
            setUpright();
        // The child's shapes arrive with all transformations of its own branch applied. For the
        // children A, Trafo, B the matrix moves the node's shapes and those of A, but not those of
        // B.
        std::ranges::move(CollectShapes(*child, add), std::back_inserter(shapes));
        if (isTrafo)
            TransformShapes(shapes, MatrixFromTrafo(static_cast<const tdTrafo&>(child->GetData())));
    }
    setUpright();
    return shapes;
}

RgbftColor RandomLightColor()
{
    QRandomGenerator& random = *QRandomGenerator::global();
    RgbaColor color;
    // Lightness and saturation both lie from 0.4 up to 1, so the color is neither dark nor grey.
    HLSToRGB(
        {.hue = random.bounded(1.0), .lightness = 0.4 + random.bounded(0.6), .saturation = 0.4 + random.bounded(0.6)},
        color);
    return {color.red, color.green, color.blue};
}

} // namespace

// Notes only the path and the name; no material is read here.
CTextureDoc::CTextureDoc(std::string_view libraryPath)
    : m_isLibrary(true), m_loaded(false), m_path(libraryPath), m_name(FileNameOf(libraryPath, false))
{
}

void CTextureDoc::SetPath(std::string_view path)
{
    m_path = path;
    m_name = FileNameOf(m_path);
}

std::string CTextureDoc::GetExtension() const
{
    // The qualifier is needed because the member function hides the free function of the same
    // name.
    return zelto::GetExtension(m_path);
}

std::vector<std::string> CTextureDoc::GetNodeNamesOfKind(NodeKind kind) const
{
    std::vector<std::string> names;
    for (const CTreeItem* item : m_model.CollectItemsOfKind(kind))
        if (const std::string& name = GetItemNode(*item).GetName(); !name.empty())
            names.push_back(name);
    return names;
}

bool CTextureDoc::IsMesh2Material(std::string_view name) const
{
    // Looks among materials only; the name of an inner node gives false.
    const CTreeItem* material = m_model.FindMaterial(name);
    return material && IsMesh2Material(*material);
}

bool CTextureDoc::IsMesh2Material(const CTreeItem& material)
{
    // The kind must be tested first, as the cast itself checks nothing.
    return material.GetKind() == NodeKind::Material && static_cast<const tdMaterial&>(material.GetData()).mesh2;
}

std::optional<RgbftColor> CTextureDoc::GetMaterialColor(std::string_view name) const
{
    const CTreeItem* material = m_model.FindMaterial(name);
    return material ? GetDisplayColor(*material) : std::nullopt;
}

std::string CTextureDoc::WriteMaterialPOV(std::string_view name, const ExportContext& context) const
{
    const CTreeItem* item = FindMaterialOrItem(m_model, name);
    return item ? WriteMaterialPOV(*item, context) : std::string();
}

std::string CTextureDoc::WriteMaterialPOV(const CTreeItem& item, const ExportContext& context)
{
    std::string text = ExportItemPOVToString(item, context);
    std::erase(text, '\r');
    return text;
}

void CTextureDoc::SelectItem(const CTreeItem& item, bool expand)
{
    // An item that is not in this model leaves the selection as it was.
    const std::optional<CTreePosition> position = m_model.FindPositionOf(item);
    if (!position)
        return;
    m_model.SetCurrentPosition(*position);
    if (expand)
        m_model.Expand(*position);
}

void CTextureDoc::RemoveMaterial(std::string_view name)
{
    // The position can be used without a test because the item was just found in this same model.
    // An unknown name adds no task.
    if (const CTreeItem* item = FindMaterialOrItem(m_model, name))
        m_foreman.AddTask(std::make_unique<CTaskRemoveItem>(m_model, *m_model.FindPositionOf(*item), "Remove a item"));
}

void CTextureDoc::ClearMaterials()
{
    // The tasks hold positions in the tree, which mean nothing once it is cleared, so they go
    // first.
    m_foreman.Reset();
    m_model.Clear();
}

bool CTextureDoc::ReadMaterials(Stream& stream)
{
    // The views of the model are refreshed after a failed load as well.
    const bool loaded = m_model.Load(stream, CTexFabrik());
    m_model.Refresh();
    return loaded;
}

bool CTextureDoc::SaveMaterials(Stream& stream) const
{
    return m_model.Save(stream);
}

bool CTextureDoc::WriteUsedMaterials(Stream& stream, const std::set<std::string>& names) const
{
    return m_model.SaveNamedMaterials(stream, {names.begin(), names.end()});
}

RenameList CTextureDoc::MergeMaterials(SceneMaterials& other, const MaterialMergeRules& rules)
{
    // Merging a document with itself would end in clearing it, so that case returns without a
    // change, as does any other kind of materials.
    CTextureDoc* source = AsTextureDoc(&other);
    if (!source || source == this)
        return {};

    const auto present = IndexMaterials();
    const auto usesExisting = [&](const CTreeItem& item) {
        const auto existing = present.find(GetItemNode(item).GetName());
        // Only a material with the same name and equal content can be replaced by the existing
        // one, and only then is the question asked. An equal one that is refused joins like the
        // rest and has its name clash settled below.
        if (existing == present.end() || !existing->second->Equals(item))
            return false;
        return rules.askUseExisting ? rules.askUseExisting(existing->first) : rules.useExisting;
    };
    // A temporary root holds the joining items; its shared pointers keep them alive when the
    // source is cleared.
    CTreeItem joining(CTexFabrik::CreateNode(NodeKind::Root));
    for (const TreeItemPtr& item : source->m_model.GetRoot().GetChildren())
        if (!usesExisting(*item))
            joining.AddChild(item);
    source->ClearMaterials();

    // Clashes are settled while the two trees are still apart, so the joining names are compared
    // with those that were here before.
    RenameList renames = m_model.RenameClashingNames(joining);
    // The list is copied because the move takes the children away from `joining`; the loop below
    // then sees the final names.
    const std::vector<TreeItemPtr> joined = joining.GetChildren();
    joining.MoveChildrenTo(m_model.GetRoot());
    for (const TreeItemPtr& item : joined)
        m_pictures->MakeWayAt(GetItemNode(*item).GetName());
    m_model.Refresh();
    return renames;
}

void CTextureDoc::CollectMaterialFiles(std::string_view name, ResourceTable& files) const
{
    if (const CTreeItem* item = FindMaterialOrItem(m_model, name))
        item->Accept([&](const CTreeItem& part) { GetItemNode(part).CollectFiles(files); });
}

std::vector<WireShape> CTextureDoc::CollectMaterialPoints(std::string_view name, const GlobalState& state) const
{
    const CTreeItem* item = FindMaterialOrItem(m_model, name);
    if (!item)
        return {};
    // The resolution is worked out once, before the walk, and used for all nodes.
    return CollectShapes(*item, [resolution = GetWireResolution(state)](const CTexData& node, auto& shapes) {
        node.AddMappingWire(shapes, resolution);
    });
}

std::vector<std::string> CTextureDoc::GetImageMaps(const CTreeItem* item, const FileResolver& resolve) const
{
    std::vector<std::string> paths;
    for (const CTreeItem* map : m_model.CollectItemsOfKind(NodeKind::Imagemap, item))
        paths.push_back(ResolveNodeFileName(resolve, NodeKind::Imagemap,
                                            static_cast<const tdImagemap&>(map->GetData()).values.fileName));
    return paths;
}

std::optional<MaterialPicture> CTextureDoc::GetPicture(std::string_view name) const
{
    const CTreeItem* item = FindMaterialOrItem(m_model, name);
    const std::vector<const CTreeItem*> maps =
        item ? m_model.CollectItemsOfKind(NodeKind::Imagemap, item) : std::vector<const CTreeItem*>();
    if (maps.empty())
        return std::nullopt;

    // The ends of its axes and its origin tell where the picture comes to lie.
    const CTexData& first = GetItemNode(*maps.front());
    // Sends four points through the same walk as the wires: the ends of three unit axes and the
    // origin. Nodes are compared by address, so only the first image map adds them, even if
    // another has equal values.
    const std::vector<WireShape> frames = CollectShapes(*item, [&](const CTexData& node, auto& shapes) {
        if (&node == &first)
            shapes.push_back({{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, 0}}, {}});
    });
    const std::vector<Vector3>& ends = frames.front().points;
    const BitmapValues& values = static_cast<const tdImagemap&>(first).values;
    MaterialPicture picture{values.fileName, {}, values.once};
    for (int row = 0; row < 4; ++row) {
        // Taking away the moved origin leaves the pure direction of an axis. A picture scaled by 2
        // and then moved by 5 along x has its first end at 7, which gives the rows (2, 0, 0), (0,
        // 2, 0), (0, 0, 2) and (5, 0, 0).
        const Vector3 end = row < 3 ? ends[row] - ends[3] : ends[3];
        for (int column = 0; column < 3; ++column)
            picture.placement[row][column] = end[column];
    }
    return picture;
}

std::optional<std::string> CTextureDoc::GetMaterialOfItem(std::string_view itemName) const
{
    const CTreeItem* item = m_model.FindItemByName(itemName);
    const CTreeItem* material = item ? CTextureModel::GetOwningMaterial(*item) : nullptr;
    // Empty when no item has that name or when the item belongs to no material.
    return material ? std::optional(GetItemNode(*material).GetName()) : std::nullopt;
}

void CTextureDoc::AddSimpleMaterial(std::string_view name)
{
    const PlainLook look{.color = RandomLightColor(), .finish = kSimpleFinish};
    const TreeItemPtr material = MakePlainMaterial(name, look);
    // The task is run on the spot and never handed to `m_foreman`, so it leaves no step to undo
    // there, and the document has to be marked as modified by hand below.
    CTaskInsertItem(m_model, CTreePosition(), material, "Add simple Texture").Do();
    m_pictures->MakeWayAt(GetItemNode(*material).GetName());
    m_foreman.SetModified();
}

bool CTextureDoc::DeleteUnusedMaterials(const std::set<std::string>& namesInUse)
{
    const auto isUsed = [&](const std::string& name) { return namesInUse.contains(name); };
    // Also true for a document without materials, so no empty task is added. False tells the
    // caller that nothing was deleted.
    if (std::ranges::all_of(GetMaterialNames(), isUsed))
        return false;
    // The task gets its own copy of the names and does not depend on the caller's set.
    m_foreman.AddTask(std::make_unique<CTaskDeleteUnused>(m_model, std::vector(namesInUse.begin(), namesInUse.end())));
    return true;
}

std::unique_ptr<SceneMaterials> MakeSceneMaterials()
{
    return std::make_unique<CTextureDoc>();
}

CTextureDoc* AsTextureDoc(SceneMaterials* materials)
{
    // Gives null for a null pointer and for materials of another class; `MergeMaterials` relies on
    // that.
    return dynamic_cast<CTextureDoc*>(materials);
}

const CTextureDoc* AsTextureDoc(const SceneMaterials* materials)
{
    return dynamic_cast<const CTextureDoc*>(materials);
}

} // namespace zelto
