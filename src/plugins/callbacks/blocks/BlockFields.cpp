/*
 * Carries the settings peculiar to each type of object between the object and the block a plugin
 * supplies. A visit method views the block as the struct for its type and pairs each field with a
 * getter and setter, or with a local variable where no such pair fits. The same calls serve
 * reading and writing, as m_exchange knows the direction, so setters that stand outside it must be
 * harmless when reading. Visits for derived types first run the visit of their base. FitsBlock
 * compares the size the plugin states with the struct that a visit will use, and so belongs before
 * it.
 */
#include "plugins/callbacks/blocks/BlockFields.h"

#include "model/AllObjects.h"
#include "plugins/callbacks/blocks/TypeBlocks.h"

namespace zelto {

namespace {

// Bounds shared by several fields; unlike divisions, patch steps may be 0.
constexpr FieldExchange::Bounds kDivisions{1, 1000};
constexpr FieldExchange::Bounds kPatchSteps{0, INT16_MAX};
constexpr FieldExchange::Bounds kAreaLights{1, AreaLight::kMaxSize};
constexpr FieldExchange::Bounds kBlobResolution{1, Blob::kMaxResolution};

// The three kinds of sweep share one struct. Sizes come from sizeof, so a struct that grows also
// raises the size FitsBlock asks for. A type without a row is not checked at all.
constexpr std::pair<ObjectType, size_t> kBlockSizes[] = {
    {ObjectType::Group, sizeof(ZeltoGroupBlock)},
    {ObjectType::Cylinder, sizeof(ZeltoCylinderBlock)},
    {ObjectType::Camera, sizeof(ZeltoCameraBlock)},
    {ObjectType::TranslationalSweep, sizeof(ZeltoSweepBlock)},
    {ObjectType::RotationalSweep, sizeof(ZeltoSweepBlock)},
    {ObjectType::TaperingSweep, sizeof(ZeltoSweepBlock)},
    {ObjectType::Light, sizeof(ZeltoLightBlock)},
    {ObjectType::CSG, sizeof(ZeltoCsgBlock)},
    {ObjectType::Patch, sizeof(ZeltoPatchBlock)},
    {ObjectType::HeightField, sizeof(ZeltoHeightFieldBlock)},
    {ObjectType::Cone, sizeof(ZeltoConeBlock)},
    {ObjectType::Torus, sizeof(ZeltoTorusBlock)},
    {ObjectType::SpotLight, sizeof(ZeltoSpotLightBlock)},
    {ObjectType::AreaLight, sizeof(ZeltoAreaLightBlock)},
    {ObjectType::Disc, sizeof(ZeltoDiscBlock)},
    {ObjectType::TriangleMesh, sizeof(ZeltoTriangleMeshBlock)},
    {ObjectType::UserObject, sizeof(ZeltoUserObjectBlock)},
    {ObjectType::ObjectRef, sizeof(ZeltoReferenceBlock)},
    {ObjectType::Blob, sizeof(ZeltoBlobBlock)},
    {ObjectType::SuperQuad, sizeof(ZeltoSuperquadricBlock)},
    {ObjectType::TrueType, sizeof(ZeltoTextBlock)},
    {ObjectType::PluginObject, sizeof(ZeltoPluginObjectBlock)},
    {ObjectType::Mesh, sizeof(ZeltoMeshBlock)},
};

} // namespace

// The block must not be null and must hold at least its header. A stated size of 0 passes as not
// told, and a larger one than needed passes too; one byte too few does not.
bool FitsBlock(const Object& object, const void* block)
{
    const auto needed = std::ranges::find(kBlockSizes, object.GetType(), [](const auto& row) { return row.first; });
    const int32_t told = static_cast<const ZeltoBlockHeader*>(block)->size;
    // The needed size is cast to a signed type so that a negative size is refused; compared as
    // unsigned, -1 would look enormous and pass.
    return told == 0 || needed == std::end(kBlockSizes) || told >= static_cast<int32_t>(needed->second);
}

void BlockFields::VisitCylinder(Cylinder& cylinder)
{
    m_exchange(As<ZeltoCylinderBlock>().open, cylinder, &Cylinder::GetOpen, &Cylinder::SetOpen);
}

void BlockFields::VisitCone(Cone& cone)
{
    auto& block = As<ZeltoConeBlock>();
    m_exchange(block.endRadius, cone, &Cone::GetUpperRadius, &Cone::SetUpperRadius);
    m_exchange(block.baseRadius, cone, &Cone::GetLowerRadius, &Cone::SetLowerRadius);
    m_exchange(block.open, cone, &Cone::GetOpen, &Cone::SetOpen);
}

void BlockFields::VisitTorus(Torus& torus)
{
    auto& block = As<ZeltoTorusBlock>();
    // A radius of 0 is allowed here, while the exponents of a superquadric have to be greater than
    // 0.
    constexpr auto kRadius = FieldExchange::kNotNegative;
    m_exchange(block.majorRadius, torus, &Torus::GetMajorRadius, &Torus::ChangeMajorRadius, kRadius);
    m_exchange(block.minorRadius, torus, &Torus::GetMinorRadius, &Torus::ChangeMinorRadius, kRadius);
    m_exchange(block.sturm, torus, &Torus::GetSturm, &Torus::SetSturm);
}

void BlockFields::VisitDisc(Disc& disc)
{
    m_exchange(As<ZeltoDiscBlock>().holeRadius, disc, &Disc::GetInnerRadius, &Disc::SetInnerRadius);
}

void BlockFields::VisitSuperQuad(SuperQuad& superQuad)
{
    auto& block = As<ZeltoSuperquadricBlock>();
    constexpr auto kExponent = FieldExchange::kPositive;
    m_exchange(block.eastWest, superQuad, &SuperQuad::GetEastWest, &SuperQuad::SetEastWest, kExponent);
    m_exchange(block.northSouth, superQuad, &SuperQuad::GetNorthSouth, &SuperQuad::SetNorthSouth, kExponent);
}

// Holds what all sweeps have in common. The range for the spline type relies on linear being the
// lowest number and glyph the highest.
void BlockFields::VisitSweep(Sweep& sweep)
{
    auto& block = As<ZeltoSweepBlock>();
    m_exchange(block.splineType, sweep, &Sweep::GetSplineType, &Sweep::SetSplineType,
               {ZELTO_SPLINE_LINEAR, ZELTO_SPLINE_GLYPH});
    m_exchange(block.divisions, sweep, &Sweep::GetDivisions, &Sweep::SetDivisions, kDivisions);
    m_exchange(block.rotationalDivisions, sweep, &Sweep::GetRotationalDivisions, &Sweep::SetRotationalDivisions,
               kDivisions);
    m_exchange(block.smoothing, sweep, &Sweep::GetSmoothing, &Sweep::SetSmoothing);
}

// Runs the common sweep fields first, then adds its own from the same ZeltoSweepBlock.
void BlockFields::VisitTranslationalSweep(TranslationalSweep& sweep)
{
    using Kind = TranslationalSweep;
    VisitSweep(sweep);
    auto& block = As<ZeltoSweepBlock>();
    m_exchange(block.topZ, sweep, &Kind::GetTopZ, &Kind::SetTopZ);
    m_exchange(block.bottomZ, sweep, &Kind::GetBottomZ, &Kind::SetBottomZ);
    // Asks for the exact type, because objects of a derived type can arrive here as well. For
    // those, bevel width and smoothing angle stay untouched in both the block and the object.
    if (sweep.GetType() == ObjectType::TranslationalSweep) {
        m_exchange(block.bevelWidth, sweep, &Kind::GetBevelWidth, &Kind::SetBevelWidth);
        m_exchange(block.smoothingAngle, sweep, &Kind::GetSmoothingAngle, &Kind::SetSmoothingAngle);
    }
}

void BlockFields::VisitPatch(Patch& patch)
{
    auto& block = As<ZeltoPatchBlock>();
    m_exchange(block.uSteps, patch, &Patch::GetUSteps, &Patch::SetUSteps, kPatchSteps);
    m_exchange(block.vSteps, patch, &Patch::GetVSteps, &Patch::SetVSteps, kPatchSteps);
    m_exchange(block.flatness, patch, &Patch::GetFlatness, &Patch::SetFlatness);
}

void BlockFields::VisitTrueType(TrueType& text)
{
    auto& block = As<ZeltoTextBlock>();
    m_exchange(block.font, text, &TrueType::GetFontFile, &TrueType::SetFontFile);
    m_exchange(block.text, text, &TrueType::GetText, &TrueType::SetText);
    m_exchange(block.depth, text, &TrueType::GetDepth, &TrueType::SetDepth);
    // The block carries only x and y, so they pass through a copy of the whole offset and z keeps
    // its value. SetOffset also runs when the block is being filled, and then puts back the offset
    // it was given.
    Vector3 offset = text.GetOffset();
    m_exchange(block.offset[0], offset.x);
    m_exchange(block.offset[1], offset.y);
    text.SetOffset(offset);
}

void BlockFields::VisitHeightField(HeightField& field)
{
    auto& block = As<ZeltoHeightFieldBlock>();
    m_exchange(block.waterLevel, field, &HeightField::GetWaterLevel, &HeightField::SetWaterLevel);
    // A step of 0 is refused; the smallest is 1.
    m_exchange(block.step, field, &HeightField::GetStep, &HeightField::SetStep, {1, HeightField::kMaxStep});
    m_exchange(block.smooth, field, &HeightField::GetSmooth, &HeightField::SetSmooth);
}

void BlockFields::VisitBlob(Blob& blob)
{
    auto& block = As<ZeltoBlobBlock>();
    m_exchange(block.threshold, blob, &Blob::GetThreshold, &Blob::SetThreshold);
    m_exchange(block.resolution, blob, &Blob::GetResolution, &Blob::SetResolution, kBlobResolution);
    m_exchange(block.sturm, blob, &Blob::GetSturm, &Blob::SetSturm);
}

void BlockFields::VisitMesh(Mesh& mesh)
{
    auto& block = As<ZeltoMeshBlock>();
    // Blocks of an earlier version do not have the fields below, so they must be neither read nor
    // written. Only the version has been looked at by this point.
    if (block.version < kWithMeshFields)
        return;
    m_exchange(block.exportAsMesh2, mesh, &Mesh::GetExportAsMesh2, &Mesh::SetExportAsMesh2);
    m_exchange(block.usesUVMapping, mesh, &Mesh::GetUseUVMapping, &Mesh::SetUseUVMapping);
    // Both levels are set by a single call, so they are gathered in local variables first. When
    // the block is being filled, the variables are unchanged and the call repeats the present
    // levels.
    int editLevel = mesh.GetEditSubdivisionLevel();
    int renderLevel = mesh.GetRenderSubdivisionLevel();
    m_exchange(block.editLevel, editLevel, {0, Mesh::kMaxLevel});
    m_exchange(block.renderLevel, renderLevel, {0, Mesh::kMaxLevel});
    mesh.SetSubdivisionLevels(editLevel, renderLevel);
}

void BlockFields::VisitTriangleMesh(TriangleMesh& mesh)
{
    m_exchange(As<ZeltoTriangleMeshBlock>().smoothingAngle, mesh, &TriangleMesh::GetFeatureAngle,
               &TriangleMesh::SetFeatureAngle);
}

// Eye and target are not among these fields; a plugin moves them through SetObjectTransform, which
// treats cameras separately.
void BlockFields::VisitCamera(Camera& camera)
{
    auto& block = As<ZeltoCameraBlock>();
    // The field of view is the angle of the camera, held between the camera's own least and
    // greatest angle.
    m_exchange(block.fieldOfView, camera, &Camera::GetAngle, &Camera::SetAngle, {Camera::kMinAngle, Camera::kMaxAngle});
    m_exchange(block.roll, camera, &Camera::GetRoll, &Camera::SetRoll);
    m_exchange(block.aspectRatio, camera, &Camera::GetAspectRatio, &Camera::SetAspectRatio, FieldExchange::kPositive);
    m_exchange(block.wireSize, camera, &Camera::GetWireframeSize, &Camera::SetWireframeSize);
    m_exchange(block.hideFrustum, camera, &Camera::GetHideFrustum, &Camera::SetHideFrustum);
    m_exchange(block.focalBlur, camera, &Camera::GetFocalBlur, &Camera::SetFocalBlur);
    m_exchange(block.blurSamples, camera, &Camera::GetSamples, &Camera::SetSamples, {0, Camera::kMaxSamples});
    m_exchange(block.aperture, camera, &Camera::GetAperture, &Camera::SetAperture);
    m_exchange(block.confidence, camera, &Camera::GetConfidence, &Camera::SetConfidence);
    m_exchange(block.variance, camera, &Camera::GetVariance, &Camera::SetVariance);
}

// Also run for spot lights and area lights, whose blocks must therefore hold these fields in the
// same places as ZeltoLightBlock.
void BlockFields::VisitLight(Light& light)
{
    auto& block = As<ZeltoLightBlock>();
    m_exchange(block.fadeDistance, light, &Light::GetFadeDistance, &Light::SetFadeDistance);
    m_exchange(block.fadePower, light, &Light::GetFadePower, &Light::SetFadePower);
    m_exchange(block.mediaAttenuation, light, &Light::GetMediaAttenuation, &Light::SetMediaAttenuation);
    m_exchange(block.mediaInteraction, light, &Light::GetMediaInteraction, &Light::SetMediaInteraction);
    m_exchange(block.shadowless, light, &Light::GetShadowless, &Light::SetShadowless);

    // The block has no field for the multiplier, so it is folded into the color: red 0.5 with
    // multiplier 2 is handed out as 1.
    const auto getColor = [](const Light& lit) {
        const LightColor& color = lit.GetColor();
        return Vector3(color.red, color.green, color.blue) * color.multiplier;
    };
    // Splits the color again so that its largest part becomes 1: (2, 1, 0.5) is stored as (1, 0.5,
    // 0.25) with multiplier 2. A color darker than black takes its least part, so (-2, -1, 0) is
    // stored as (1, 0.5, 0) with multiplier -2. The stored split may differ from the earlier one
    // while the product stays the same.
    const auto setColor = [](Light& lit, const Vector3& color) {
        // The braced list makes minmax return copies; with two plain arguments it would return
        // references.
        const auto [least, most] = std::minmax({color.x, color.y, color.z});
        // Black has neither a negative nor a positive part and takes 1, which avoids a division by
        // zero.
        const double multiplier = least < 0 ? least : most > 0 ? most : 1;
        // Dividing 0 by a negative multiplier gives -0, which abs turns into a plain 0.
        lit.SetColor({std::abs(color.x / multiplier), std::abs(color.y / multiplier), std::abs(color.z / multiplier),
                      multiplier});
    };
    m_exchange(block.color, light, getColor, setColor);
}

void BlockFields::VisitSpotLight(SpotLight& light)
{
    // The light's fields are exchanged through the same block before it is viewed as the spot
    // light's own struct.
    VisitLight(light);
    auto& block = As<ZeltoSpotLightBlock>();
    m_exchange(block.falloff, light, &SpotLight::GetFalloff, &SpotLight::SetFalloff);
    m_exchange(block.radius, light, &SpotLight::GetRadius, &SpotLight::SetRadius);
    m_exchange(block.pointAtDistance, light, &SpotLight::GetAimDistance, &SpotLight::SetAimDistance,
               FieldExchange::kPositive);
    m_exchange(block.tightness, light, &SpotLight::GetTightness, &SpotLight::SetTightness);
}

void BlockFields::VisitAreaLight(AreaLight& light)
{
    VisitLight(light);
    auto& block = As<ZeltoAreaLightBlock>();
    // Each side of the grid has at least one light, so 1 by 1 is the smallest area light.
    m_exchange(block.lights1, light, &AreaLight::GetSize1, &AreaLight::SetSize1, kAreaLights);
    m_exchange(block.lights2, light, &AreaLight::GetSize2, &AreaLight::SetSize2, kAreaLights);
    m_exchange(block.adaptive, light, &AreaLight::GetAdaptive, &AreaLight::SetAdaptive, {0, AreaLight::kMaxAdaptive});
    m_exchange(block.jitter, light, &AreaLight::GetJitter, &AreaLight::SetJitter);
    m_exchange(block.orient, light, &AreaLight::GetOrient, &AreaLight::SetOrient);
    m_exchange(block.circular, light, &AreaLight::GetCircular, &AreaLight::SetCircular);
}

void BlockFields::VisitCSG(CSG& csg)
{
    // The range takes in every operation only as long as union has the lowest number and merge the
    // highest.
    m_exchange(As<ZeltoCsgBlock>().operation, csg, &CSG::GetOperation, &CSG::SetOperation,
               {ZELTO_CSG_UNION, ZELTO_CSG_MERGE});
}

void BlockFields::VisitObjectRef(ObjectRef& reference)
{
    auto& block = As<ZeltoReferenceBlock>();
    // The block states whether the transformation is inherited and the object whether it is not,
    // so the value is turned round on the way out and again on the way back.
    bool inherits = !reference.GetNoInherit();
    // For a block that is too old to have the switch, the variable keeps the object's own setting,
    // and the call below writes that same setting back.
    if (block.version >= kWithInheritSwitch)
        m_exchange(block.inheritsTransform, inherits);
    reference.SetNoInherit(!inherits);
}

} // namespace zelto
