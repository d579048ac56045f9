#pragma once

#include "renderer/vextral2.h"

#include <functional>
#include <string>
#include <vector>

namespace vextral::test {

/// One shape, as Vextral2 and as POV-Ray make it. It lies within 1.7 of the origin.
struct ShapeCase {
    enum Form {
        Sheet,    ///< may be seen from behind
        Solid,    ///< Inside changes at its crossings, and its normals point outwards
        Polygons, ///< a solid whose polygons are watertight too
    };

    std::string name;
    Form form;
    /// Makes it `k` times as large; by its own coordinates, where it has any.
    std::function<VxHandle(VxHandle scene, double k)> create;
    std::string pov;
    bool drawn_reversed =
        false; ///< has a mesh without normals, whose polygons come with the reverse of the traced ones

    /// Made `k` times as large and scaled back, then stretched and tilted.
    VxHandle Place(VxHandle scene, double k = 1) const;
    /// The same steps in POV-Ray's language.
    static constexpr const char* kPovPlacement = "scale <1, 0.8, 1.1> rotate <25, 35, 10>";
};

/// Every kind of shape.
const std::vector<ShapeCase>& ShapeCases();
/// Those of them that are made of triangles.
std::vector<ShapeCase> SurfaceCases();

/// The numbers times `k`.
std::vector<double> Times(double k, std::vector<double> numbers);

} // namespace vextral::test
