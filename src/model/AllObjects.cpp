#include "model/AllObjects.h"

namespace zelto {
namespace {

template <class Kind>
std::unique_ptr<Object> Make(CZeltoDoc& document)
{
    return std::make_unique<Kind>(document);
}

constexpr std::pair<ObjectType, std::unique_ptr<Object> (*)(CZeltoDoc&)> kMakers[] = {
    {ObjectType::Cube, Make<Cube>},
    {ObjectType::Sphere, Make<Sphere>},
    {ObjectType::Cylinder, Make<Cylinder>},
    {ObjectType::Cone, Make<Cone>},
    {ObjectType::Torus, Make<Torus>},
    {ObjectType::Plane, Make<Plane>},
    {ObjectType::Disc, Make<Disc>},
    {ObjectType::SuperQuad, Make<SuperQuad>},
    {ObjectType::TranslationalSweep, Make<TranslationalSweep>},
    {ObjectType::TaperingSweep, Make<TaperingSweep>},
    {ObjectType::RotationalSweep, Make<RotationalSweep>},
    {ObjectType::Patch, Make<Patch>},
    {ObjectType::TrueType, Make<TrueType>},
    {ObjectType::HeightField, Make<HeightField>},
    {ObjectType::Blob, Make<Blob>},
    {ObjectType::Mesh, Make<Mesh>},
    {ObjectType::TriangleMesh, Make<TriangleMesh>},
    {ObjectType::UserObject, Make<UserObject>},
    {ObjectType::Camera, Make<Camera>},
    {ObjectType::Light, Make<Light>},
    {ObjectType::SpotLight, Make<SpotLight>},
    {ObjectType::AreaLight, Make<AreaLight>},
    {ObjectType::Group, Make<Group>},
    {ObjectType::CSG, Make<CSG>},
    {ObjectType::ObjectRef, Make<ObjectRef>},
};

} // namespace

std::unique_ptr<Object> MakeObjectOfType(CZeltoDoc& document, ObjectType type)
{
    for (const auto& [madeType, make] : kMakers) {
        if (madeType == type)
            return make(document);
    }
    return nullptr;
}

} // namespace zelto
