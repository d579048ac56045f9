#pragma once

// The words in which the shipped scenes are described. Z points up, and a positive angle turns clockwise.

#include "libraries/Recipes.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"

namespace zelto::gallery {

struct Placement {
    Vector3 at{};
    Vector3 scale{1.0};
    Vector3 rotate{};
};

/// Puts a cube between two corners.
Placement Between(const Vector3& low, const Vector3& high);
/// Stands a cylinder or a cone on the z axis.
Placement Upright(double radius, double bottom, double top);
/// Turns the negative z axis, along which lights shine, to the target.
Placement Aimed(const Vector3& from, const Vector3& target, double size = 1);
/// The point of that circle about the z axis to which a rotation by the angle takes the x axis.
Vector3 OnCircle(double radius, double degrees, double z = 0);

/// Fills an empty document. A material is named: one that was defined here, else one of the shipped libraries.
class Stage {
public:
    explicit Stage(CZeltoDoc& document) : m_document(document) {}

    SceneSettings settings;
    /// What the flat panes show when the scene is opened, and what is selected.
    Vector3 shownLow, shownHigh;
    const Object* selected = nullptr;

    void Define(const recipes::Parts& materials);
    /// The id of a new layer.
    int AddLayer(std::string name, Color color = kNoColor, uint32_t flags = Layer::kVisible);

    /// A name that is taken has its number counted up.
    template <class Kind>
    Kind& Add(std::string_view name, const Placement& placement = {}, std::string_view material = {})
    {
        return Make<Kind>(nullptr, name, placement, material);
    }

    template <class Kind>
    Kind& Add(Group& parent, std::string_view name, const Placement& placement = {}, std::string_view material = {})
    {
        return Make<Kind>(&parent, name, placement, material);
    }

    /// Shows the original at another place, wherever it stands itself.
    ObjectRef& AddReference(Group& parent, Object& original, const Placement& placement);
    /// As Duplicate does with Orbit and Create References: completes a ring of so many about the parent's z axis.
    void CompleteRing(Object& original, int count);
    CSG& AddDifference(Group& parent, std::string_view name);
    /// Puts what is cut away on a hidden layer: the panes would show it as solid.
    void HideCutters(CSG& difference);

    Camera& AddCamera(const Vector3& position, const Vector3& lookAt, double angle);
    AreaLight& AddAreaLight(std::string_view name, const Placement& placement, const LightColor& color, int lights);
    /// One that throws no shadows.
    Light& AddFillLight(std::string_view name, const Vector3& at, const LightColor& color);
    /// Puts what surrounds the scene on a hidden layer, so that it is not in the way in the panes.
    void HideSurroundings(Object& object);
    /// A hollow sphere around everything, hidden like that.
    Sphere& AddDome(std::string_view name, double radius, std::string_view material);
    /// A shining panel for polished things to mirror, on the same layer.
    Cube& AddSoftbox(std::string_view name, const Vector3& at, double width, double height, std::string_view material);

    /// Also gives the object a color like the material's for the panes.
    void Paint(Object& object, std::string_view material);

private:
    template <class Kind>
    Kind& Make(Group* parent, std::string_view name, const Placement& placement, std::string_view material)
    {
        return static_cast<Kind&>(Insert(std::make_unique<Kind>(m_document), parent, name, placement, material));
    }

    Object& Insert(std::unique_ptr<Object> made, Group* parent, std::string_view name, const Placement& placement,
                   std::string_view material);
    const CTreeItem& Fetch(std::string_view material);
    void Hide(Object& object, std::string_view layerName);

    CZeltoDoc& m_document;
};

/// A node that only pulls a Glyph section, between those that it runs through.
struct Pull {
    double x, y;
};

struct SectionNode : SweepNode {
    SectionNode(double atX, double atY) : SweepNode{atX, atY, kOnCurve} {}
    SectionNode(Pull pull) : SweepNode{pull.x, pull.y} {}
};

void SetSection(Sweep& sweep, SplineType type, const std::vector<SectionNode>& nodes);
void SetRing(Torus& torus, double major, double minor);

} // namespace zelto::gallery
