/*
 * Collects the lamps for a pane in one pass over the document's objects and adds up their
 * brightness on the way. Lamps can be scaled just after that pass, when the sum is known.
 * FindLights goes down into groups and, for references that support lights, through the objects
 * they show, with the placement of each.
 */
#include "views/paint/SceneLights.h"

#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/Group.h"
#include "model/objects/lights/Light.h"
#include "model/walks/WalkTree.h"
#include "views/paint/SceneView.h"

namespace zelto {
namespace {

constexpr Vector3 kBrightnessWeights{0.59, 0.30, 0.11};
constexpr double kHeadLightSpecular = 0.6;

/// Calls the function with each light in or behind the object, and where it shines from.
template <class Function>
void FindLights(const Object& object, const Function& found)
{
    if (object.AsLight()) {
        found(*object.AsLight(), object.GetEffectiveMatrix());
    } else if (const Group* group = object.AsGroup()) {
        for (const auto& child : group->GetChildList())
            FindLights(*child, found);
    } else if (object.GetType() == ObjectType::ObjectRef && object.Supports(Capability::Lights)) {
        WalkPlaced(object, object.GetEffectiveMatrix(), [&](const Object& shown, const Matrix4& placement) {
            if (shown.AsLight())
                found(*shown.AsLight(), placement);
            return true;
        });
    }
}

} // namespace

SceneLights::SceneLights(const SceneView& view)
{
    const double factor = view.settings.lightFactor;
    const double specular = view.document.GetContext().state.SpecularLevel;
    double brightness = 0.0;
    const auto add = [&](const Light& light, const Matrix4& placement) {
        const LightColor& color = light.GetColor();
        const Vector3 power = Vector3(color.red, color.green, color.blue) * color.multiplier;
        // Counted before the limit is checked: lights past the eighth shine on nothing but still
        // dim the others.
        brightness += DotProduct(power, kBrightnessWeights);
        if (lamps.size() < kMaxLights)
            lamps.push_back({placement.Row(3), power * factor, specular});
    };
    if (view.settings.useSceneLights) {
        for (const auto& object : view.document.GetObjectList())
            FindLights(*object, add);
    }

    // Two lamps of brightness 1 are halved. A sum of zero would divide by zero, so the scale stays
    // 1.
    if (!NearlyEqual(brightness, 0.0))
        lightScale = 1.0 / brightness;
    for (Lamp& lamp : lamps) {
        lamp.diffuse *= lightScale;
        lamp.specular *= lightScale;
    }
    // Comes after the scaling, so the camera's lamp keeps its full strength. Without a camera the
    // list stays empty.
    if (lamps.empty() && view.projection.camera)
        lamps.push_back({view.projection.camera->eye, Vector3(factor), kHeadLightSpecular});
}

} // namespace zelto
