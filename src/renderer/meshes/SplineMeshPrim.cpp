/*
 * Turns bicubic patches into a mesh by evaluating each on a grid of parameters. The type picks a
 * basis matrix once, in the constructor; Evaluate then blends the sixteen control points of a
 * patch with it. New points drop the mesh, and the next Prepare builds another through BuildMesh.
 */
#include "renderer/meshes/SplineMeshPrim.h"

namespace vextral {
namespace {

struct CubicBasis {
    RtMatrix rows;
    double factor;
};

// Rows belong to the cube, square, first power and constant of the parameter, columns to the four
// control points.
constexpr CubicBasis kBases[] = {
    {{{{-1, 3, -3, 1}, {3, -6, 3, 0}, {-3, 3, 0, 0}, {1, 0, 0, 0}}}, 1},        // Bezier
    {{{{-1, 3, -3, 1}, {3, -6, 3, 0}, {-3, 0, 3, 0}, {1, 4, 1, 0}}}, 1.0 / 6},  // B-spline
    {{{{-1, 3, -3, 1}, {2, -5, 4, -1}, {-1, 0, 1, 0}, {0, 2, 0, 0}}}, 1.0 / 2}, // Catmull-Rom
    {{{{2, -2, 1, 1}, {-3, 3, -2, -1}, {0, 0, 1, 0}, {1, 0, 0, 0}}}, 1},        // Hermite
};

RtMatrix BasisOfType(int type)
{
    const CubicBasis& basis = kBases[type > 0 && type < std::ssize(kBases) ? type : 0];
    return basis.rows * basis.factor;
}

/// The shares of four control points at one parameter, and how fast they change.
struct Shares {
    Shares(const RtMatrix& m, double t)
    {
        for (int i = 0; i < 4; ++i) {
            // For Bezier at t = 0.5 the values are 1/8, 3/8, 3/8 and 1/8, and the first slope is
            // -0.75.
            value[i] = ((m[0][i] * t + m[1][i]) * t + m[2][i]) * t + m[3][i];
            slope[i] = (3 * m[0][i] * t + 2 * m[1][i]) * t + m[2][i];
        }
    }

    double value[4];
    double slope[4];
};

} // namespace

SplineMeshPrim::SplineMeshPrim(int type, std::vector<RtVector> points, std::vector<Patch> patches)
    : MeshPrim(4, 4), m_basis(BasisOfType(type)), m_patches(std::move(patches))
{
    SetPoints(std::move(points));
}

void SplineMeshPrim::SetPoints(std::vector<RtVector> points)
{
    m_points = std::move(points);
    DropMesh();
}

void SplineMeshPrim::UpdateBounds()
{
    MeshPrim::UpdateBounds();
    // The base class must go first, since Bounds() reads what it has set.
    SetBounds(UniteBoxes(Bounds(), TransformBoundingBox(ControlBox(), CurrentTransform())));
}

std::unique_ptr<Prim> SplineMeshPrim::Clone() const
{
    auto clone = std::make_unique<SplineMeshPrim>(*this);
    // This lets go of the clone's share only; the original keeps its mesh.
    clone->DropMesh();
    return clone;
}

MeshArrays SplineMeshPrim::BuildMesh()
{
    return GridMesh({m_patches.size(), u_steps, v_steps, false},
                    [this](size_t patch, double s, double t) { return Evaluate(m_patches[patch], s, t); });
}

SurfaceSample SplineMeshPrim::Evaluate(const Patch& patch, double s, double t) const
{
    const Shares columns(m_basis, s), rows(m_basis, t);
    RtVector point, alongS, alongT;
    for (int r = 0; r < 4; ++r) {
        for (int c = 0; c < 4; ++c) {
            // Row 2, column 1 is place 9 of the patch. Columns follow s and rows follow t, so each
            // tangent takes the slope in its own direction and the value in the other.
            const RtVector& control = m_points[patch[4 * r + c]];
            point += control * (rows.value[r] * columns.value[c]);
            alongS += control * (rows.value[r] * columns.slope[c]);
            alongT += control * (rows.slope[r] * columns.value[c]);
        }
    }
    // The normal is not of unit length, and it vanishes where the tangents are parallel or one is
    // zero, as at an edge drawn together into a point.
    return {point, alongS.Cross(alongT), {s, t, 0}};
}

} // namespace vextral
