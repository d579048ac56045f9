#pragma once

// Every kind of object, for code that deals with all of them.

#include "model/objects/Camera.h"
#include "model/objects/Coordinates.h"
#include "model/objects/PluginObject.h"
#include "model/objects/TextureLink.h"
#include "model/objects/TrueType.h"
#include "model/objects/UserObject.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/lights/AreaLight.h"
#include "model/objects/lights/Light.h"
#include "model/objects/lights/SpotLight.h"
#include "model/objects/meshes/Mesh.h"
#include "model/objects/meshes/TriangleMesh.h"
#include "model/objects/patches/Patch.h"
#include "model/objects/primitives/Blob.h"
#include "model/objects/primitives/Cone.h"
#include "model/objects/primitives/Cube.h"
#include "model/objects/primitives/Cylinder.h"
#include "model/objects/primitives/Disc.h"
#include "model/objects/primitives/HeightField.h"
#include "model/objects/primitives/Plane.h"
#include "model/objects/primitives/Sphere.h"
#include "model/objects/primitives/SuperQuad.h"
#include "model/objects/primitives/Torus.h"
#include "model/objects/sweeps/RotationalSweep.h"
#include "model/objects/sweeps/TaperingSweep.h"

namespace zelto {

/// Null for a type that needs more than a document, as a bound or a plugin's object does.
std::unique_ptr<Object> MakeObjectOfType(CZeltoDoc& document, ObjectType type);

} // namespace zelto
