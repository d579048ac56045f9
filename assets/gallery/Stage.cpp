/*
 * Turns the short calls of the scene builders into objects of a document. The header's Add makes
 * an object and passes it to Insert, which checks that it fits its parent, hands over ownership,
 * then names, places and paints it. Paint gets the material through Fetch, which searches the
 * document first and brings one in from the shipped libraries only when that fails. Layers for
 * hidden things are likewise made when first needed.
 */
#include "gallery/Stage.h"

#include "imaging/color/ColorMap.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "materials/nodes/CTexData.h"

#include <fmt/format.h>

#include <ranges>
#include <stdexcept>

namespace zelto::gallery {
namespace {

/// The middle of the first color map, or else the plain color.
std::optional<RgbftColor> TypicalColor(const CTreeItem& item)
{
    // Of two entries this is the second. Without a map here, the children are searched depth
    // first, and the first color found wins.
    if (const ColorMap* map = GetItemNode(item).GetColorMap(); map && !map->entries.empty())
        return map->entries[map->entries.size() / 2].GetColor();
    for (const TreeItemPtr& child : item.GetChildren()) {
        if (const auto color = TypicalColor(*child))
            return color;
    }
    return GetDisplayColor(item);
}

/// Lightened where a wire of that color would be lost on the panes' dark ground.
Color PaneColor(const RgbftColor& color)
{
    // Raises the weighted brightness to about 0.38 and never darkens. For {0.03, 0.13, 0.17} it is
    // 0.104, so the gain is 0.38 / 0.105 = 3.6. The 0.001 prevents a division by zero for black,
    // which stays black.
    const double gain = std::max(0.38 / (0.3 * color.red + 0.6 * color.green + 0.1 * color.blue + 0.001), 1.0);
    const auto channel = [&](double value) { return static_cast<int>(255 * std::min(value * gain, 1.0)); };
    return MakeRGB(channel(color.red), channel(color.green), channel(color.blue));
}

} // namespace

Placement Between(const Vector3& low, const Vector3& high)
{
    return {.at = (low + high) * 0.5, .scale = (high - low) * 0.5};
}

Placement Upright(double radius, double bottom, double top)
{
    return {.at = {0, 0, bottom}, .scale = {radius, radius, top - bottom}};
}

Placement Aimed(const Vector3& from, const Vector3& target, double size)
{
    // The direction in which the object's positive z axis must point. It has none if both points
    // coincide, so they must differ.
    const Vector3 back = (from - target).Normalized();
    // First a tilt away from z, then a turn about z; both are negative because positive angles
    // turn clockwise. From {5, 0, 0} to the origin this gives a tilt of -90 degrees and no turn.
    const Vector3 radians{0, -std::acos(back.z), -std::atan2(back.y, back.x)};
    return {.at = from, .scale = Vector3(size), .rotate = radians * (1 / DegToRad)};
}

Vector3 OnCircle(double radius, double degrees, double z)
{
    // The minus follows the same clockwise sense: 90 degrees gives {0, -radius, z}.
    return {radius * std::cos(degrees * DegToRad), -radius * std::sin(degrees * DegToRad), z};
}

void SetSection(Sweep& sweep, SplineType type, const std::vector<SectionNode>& nodes)
{
    sweep.GetNodeList().assign(nodes.begin(), nodes.end());
    sweep.SetSplineType(type);
}

void SetRing(Torus& torus, double major, double minor)
{
    // A major radius of 1 and a minor of 0.25 give 0.75 and 1.25.
    torus.SetInnerRadius(major - minor);
    torus.SetOuterRadius(major + minor);
}

void Stage::Define(const recipes::Parts& materials)
{
    for (const recipes::Part& material : materials)
        AsTextureDoc(m_document.GetMaterials())->GetModel().AddTopItem(material);
}

int Stage::AddLayer(std::string name, Color color, uint32_t flags)
{
    return m_document.AddLayer({Layer::kNoId, std::move(name), color, flags})->GetId();
}

ObjectRef& Stage::AddReference(Group& parent, Object& original, const Placement& placement)
{
    auto& reference = Add<ObjectRef>(parent, original.GetName(), placement);
    reference.SetTarget(&original);
    // The reference stands by its placement alone. CompleteRing switches this back, so that its
    // rotation is added to where the original already stands.
    reference.SetNoInherit(true);
    return reference;
}

void Stage::CompleteRing(Object& original, int count)
{
    // The original itself fills place 0: a count of 6 adds five references, at 60 to 300 degrees.
    // It must belong to a group, whose z axis is the center.
    for (int place = 1; place < count; ++place) {
        const Placement orbit{.rotate = {0, 0, 360.0 * place / count}};
        AddReference(*original.GetParentGroup(), original, orbit).SetNoInherit(false);
    }
}

CSG& Stage::AddDifference(Group& parent, std::string_view name)
{
    CSG& difference = Add<CSG>(parent, name);
    difference.SetOperation(CsgOperation::Difference);
    return difference;
}

void Stage::HideCutters(CSG& difference)
{
    // Call this after the last cutter is added, as later ones would stay visible. The first member
    // is what remains and is not hidden.
    for (const auto& cutter : difference.GetChildList() | std::views::drop(1))
        Hide(*cutter, "Cutters");
}

void Stage::HideSurroundings(Object& object)
{
    Hide(object, "Surroundings");
}

Camera& Stage::AddCamera(const Vector3& position, const Vector3& lookAt, double angle)
{
    Camera& camera = Add<Camera>("Camera");
    camera.SetPosition(position);
    camera.SetLookAt(lookAt);
    camera.SetAngle(angle);
    camera.SetHideFrustum(true);
    return camera;
}

AreaLight& Stage::AddAreaLight(std::string_view name, const Placement& placement, const LightColor& color, int lights)
{
    auto& light = Add<AreaLight>(name, placement);
    light.SetColor(color);
    light.SetSize1(lights);
    light.SetSize2(lights);
    return light;
}

Light& Stage::AddFillLight(std::string_view name, const Vector3& at, const LightColor& color)
{
    auto& light = Add<Light>(name, {.at = at});
    light.SetColor(color);
    light.SetShadowless(true);
    return light;
}

Sphere& Stage::AddDome(std::string_view name, double radius, std::string_view material)
{
    auto& dome = Add<Sphere>(name, {.scale = Vector3(radius)}, material);
    dome.SetHollow(true);
    HideSurroundings(dome);
    return dome;
}

Cube& Stage::AddSoftbox(std::string_view name, const Vector3& at, double width, double height,
                        std::string_view material)
{
    Placement placement = Aimed(at, {});
    // Aimed at the origin, the panel faces along its own z axis, hence the thin third number. Its
    // x axis then runs up and down and its y axis sideways, so height comes before width.
    placement.scale = {height / 2, width / 2, 0.05};
    auto& panel = Add<Cube>(name, placement, material);
    // Neither blocks light nor appears to the camera itself, which leaves only its reflections.
    panel.SetNoShadow(true);
    panel.SetNoImage(true);
    HideSurroundings(panel);
    return panel;
}

void Stage::Paint(Object& object, std::string_view material)
{
    // Comes first, so that an unknown name throws before the object is changed.
    const std::optional<RgbftColor> color = TypicalColor(Fetch(material));
    if (object.Supports(Capability::Material))
        object.SetTexture(material);
    else
        object.AddSubTextureName(material);
    // A color set earlier is kept; SetOwnColor after painting still replaces this one.
    if (color && object.GetOwnColor() == kNoColor)
        object.SetOwnColor(PaneColor(*color));
}

Object& Stage::Insert(std::unique_ptr<Object> made, Group* parent, std::string_view name, const Placement& placement,
                      std::string_view material)
{
    // Asked while the object is still owned here. From the next statement on made is empty, and
    // only the reference may be used.
    if (parent && m_document.CanJoin(*made, *parent) != JoinAnswer::Yes)
        throw std::logic_error(fmt::format("{} cannot be a member of {}", name, parent->GetName()));
    Object& object = parent ? *parent->AddObject(std::move(made)) : *m_document.AddTail(std::move(made));
    m_document.GiveUniqueName(object, name);
    object.SetScale(placement.scale);
    object.SetRotate(placement.rotate);
    object.SetTranslate(placement.at);
    // Members of a CSG are often added without a material, leaving it to the whole.
    if (!material.empty())
        Paint(object, material);
    return object;
}

const CTreeItem& Stage::Fetch(std::string_view material)
{
    using namespace recipes;
    // A material that the scene defined hides a library one of the same name.
    if (const CTreeItem* known = AsTextureDoc(m_document.GetMaterials())->GetModel().FindMaterial(material))
        return *known;
    for (const auto library : {Woods, Stones, Metals, Glass, Skies, Everyday}) {
        for (const Part& item : library()) {
            if (GetItemNode(*item).GetName() == material) {
                // Adds just this one material, so the rest of the library stays out of the scene
                // file.
                Define({item});
                return *item;
            }
        }
    }
    throw std::logic_error(fmt::format("There is no material {}", material));
}

void Stage::Hide(Object& object, std::string_view layerName)
{
    const std::vector<Layer>& layers = m_document.GetLayers();
    const auto layer = std::ranges::find(layers, layerName, &Layer::GetName);
    // Without flags the layer lacks kVisible, which is what hides its objects. A later call finds
    // it by name and uses it again.
    object.AddLayer(layer != layers.end() ? layer->GetId() : AddLayer(std::string(layerName), kNoColor, 0));
}

} // namespace zelto::gallery
