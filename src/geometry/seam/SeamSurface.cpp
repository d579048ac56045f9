/*
 * Collects one operand's faces, numbered sides and vertex nodes as they are asked for, and answers
 * later requests with the same index. A face is built from welded corners, so neighbours get the
 * same number for the side between them. Its unit normal serves both point tests, and `FaceOf`
 * must have made a face before `NumberSides` can read its vertices.
 */
#include "geometry/seam/SeamSurface.h"

namespace zelto {

bool SeamFace::Holds(const DoublePoint& point) const
{
    for (int corner = 0; corner < 3; ++corner) {
        const DoublePoint side = points[(corner + 1) % 3] - points[corner];
        if (!(Dot(normal, Cross(side, point - points[corner])) > 0))
            return false;
    }
    return true;
}

bool SeamFace::HoldsNearly(const DoublePoint& point, double tolerance) const
{
    constexpr double kGap = 1e-3; // of a tolerance: what rounding may leave between neighbours
    for (int corner = 0; corner < 3; ++corner) {
        const DoublePoint side = points[(corner + 1) % 3] - points[corner];
        const double inwards = Dot(normal, Cross(side, point - points[corner]));
        // With a unit normal, `inwards` is the distance from the side times its length, so the
        // limit is scaled by the length too. At a tolerance of 0.01 and a side of 2 it is -2e-5,
        // which admits points less than 1e-5 outside.
        if (!(inwards > 0 || inwards > -kGap * tolerance * LengthOf(side)))
            return false;
    }
    return true;
}

SeamSurface::SeamSurface(CsgOperand& operand)
    : vertexNodes(operand.GetPositions().size(), -1), m_operand(operand), m_faceOf(operand.GetCorners().size(), -1)
{
}

int SeamSurface::FaceOf(int triangle)
{
    int& index = m_faceOf[triangle];
    if (index >= 0)
        return index;
    // Growing `faces` may move those made before, so hold on to indices across calls, not to
    // references.
    SeamFace& face = faces.emplace_back();
    face.triangle = triangle;
    for (int corner = 0; corner < 3; ++corner) {
        face.vertices[corner] = m_operand.Weld(m_operand.GetCorners()[triangle][corner]);
        face.points[corner] = PositionOf(face.vertices[corner]);
    }
    face.normal = Cross(face.points[1] - face.points[0], face.points[2] - face.points[0]);
    const double length = LengthOf(face.normal);
    if (length > 0)
        face.normal = face.normal * (1 / length);
    const auto squareOf = [&](int corner) {
        const DoublePoint side = face.points[(corner + 1) % 3] - face.points[corner];
        return Dot(side, side);
    };
    // `length` is twice the area, which is the longest side times the height above it: sides of 3,
    // 4 and 5 give 12 / 5 = 2.4.
    face.height = length / std::sqrt(std::max({squareOf(0), squareOf(1), squareOf(2)}));
    return index = static_cast<int>(faces.size()) - 1;
}

void SeamSurface::NumberSides(int index)
{
    SeamFace& face = faces[index];
    // The three are numbered together, so a known first side ends the loop at once.
    for (int corner = 0; corner < 3 && face.sides[corner] < 0; ++corner)
        face.sides[corner] = sides.IndexOf(face.vertices[corner], face.vertices[(corner + 1) % 3]);
}

int SeamSurface::NodeAt(int vertex, std::vector<SeamNode>& nodes)
{
    int& node = vertexNodes[vertex];
    if (node < 0) {
        node = static_cast<int>(nodes.size());
        nodes.push_back({PositionOf(vertex)});
    }
    return node;
}

} // namespace zelto
