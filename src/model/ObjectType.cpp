#include "model/ObjectType.h"

#include <iterator>

namespace zelto {

namespace {

constexpr ObjectTypeInfo kIllegal{"ILLEGAL!", "ILLEGAL!", ""};

// In the order of ObjectType.
constexpr ObjectTypeInfo kTypes[] = {
    {"Group", "Group", "Group"},
    {"Cube", "Cube", "Cube"},
    {"Sphere", "Sphere", "Sphere"},
    {"Cylinder", "Cylndr", "Cylinder"},
    {"Camera", "Camera", "Camera"},
    {"Translational Sweep", "TraSwp", "TransSweep"},
    {"Rotational Sweep", "RotSwp", "RotSweep"},
    {"Tapering Sweep", "TapSwp", "TaperSweep"},
    {"Voxel", "Voxel", ""},
    {"Point Light", "PntLgt", "Light"},
    {"Texture Instance", "Textr", ""},
    {"CSG Object", "CSG", "CSG"},
    {"Bezier Patch", "Bezier", "Patch"},
    {"Bounding Box", "Bound", "Bound", 5},
    {"Bumpmap", "BmpMap", ""},
    {"Height Field", "HgtFld", "HeightField"},
    {"Cone", "Cone", "Cone"},
    {"Torus", "Torus", "Torus"},
    {"Spotlight", "SpotLgt", "SpotLight"},
    {"Arealight", "AreaLgt", "AreaLight"},
    {"Plane", "Plane", "Plane"},
    {"Disc", "Disc", "Disc"},
    {"Triangle Mesh", "TriMsh", "TriMesh"},
    {"User-Defined Object", "UsrDef", ""},
    {"Reference Object", "RefObj", "Reference"},
    {"Blob", "Blob", "Blob"},
    {"Superquadric", "SuperQ", "SuperQ"},
    {"Text", "Text", "Text"},
    {"Plugin Object", "Plugin", ""},
    {"Coordinates", "Coords", ""},
    {"Mesh Object", "TMesh", "Mesh"},
};

} // namespace

const ObjectTypeInfo& GetTypeInfo(ObjectType type)
{
    const size_t row = static_cast<size_t>(type) - 1;
    return row < std::size(kTypes) ? kTypes[row] : kIllegal;
}

} // namespace zelto
