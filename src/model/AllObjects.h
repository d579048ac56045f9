#pragma once

// Every kind of object, for code that deals with all of them.

#include "model/objects/AreaLight.h"
#include "model/objects/Blob.h"
#include "model/objects/BoundingBox.h"
#include "model/objects/CSG.h"
#include "model/objects/Camera.h"
#include "model/objects/Cone.h"
#include "model/objects/Coordinates.h"
#include "model/objects/Cube.h"
#include "model/objects/Cylinder.h"
#include "model/objects/Disc.h"
#include "model/objects/Group.h"
#include "model/objects/HeightField.h"
#include "model/objects/Light.h"
#include "model/objects/ObjectRef.h"
#include "model/objects/Plane.h"
#include "model/objects/Sphere.h"
#include "model/objects/SpotLight.h"
#include "model/objects/SuperQuad.h"
#include "model/objects/TextureLink.h"
#include "model/objects/Torus.h"
