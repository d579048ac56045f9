/*
 * Turns each face on the seam into pieces, by way of a flat triangulation that is started afresh
 * for each face. Nodes go in first, those of the sides before those inside, then the lines between
 * them, and at last the triangles are read back as pieces. m_nodeOfPoint and m_pointOfNode
 * translate between the triangulation's points and the surface's nodes while a face is at hand.
 * Whatever doesn't fit is counted as a fault and left out, and the work goes on.
 */
#include "geometry/seam/FaceDivider.h"

namespace zelto {

FaceDivider::View::View(const SeamFace& face) : m_origin(face.points[0])
{
    const auto steepness = [&](int axis) { return std::abs(face.normal[axis]); };
    const int axis = steepness(0) > steepness(1) && steepness(0) > steepness(2) ? 0
                     : steepness(1) > steepness(2)                              ? 1
                                                                                : 2;
    m_right = (axis + 1) % 3;
    m_up = (axis + 2) % 3;
    // Seen against the axis, the face would run clockwise. Swapping the axes keeps it
    // counter-clockwise: for a normal of (0, 0, -1), right is y and up is x.
    if (face.normal[axis] < 0)
        std::swap(m_right, m_up);
}

FaceDivider::Point FaceDivider::View::operator()(const DoublePoint& point) const
{
    return {point[m_right] - m_origin[m_right], point[m_up] - m_origin[m_up]};
}

FaceDivider::FaceDivider(const SeamSurface& surface, std::span<const SeamNode> nodes)
    : m_surface(surface), m_nodes(nodes),
      m_sideNodes(surface.sideNodes, surface.sides.Count(), &SeamSurface::SideNode::side),
      m_faceNodes(surface.faceNodes, surface.faces.size(), &SeamSurface::FaceNode::face),
      m_lines(surface.lines, surface.faces.size(), &SeamSurface::Line::face), m_steps(surface.GetOperand().GetWatch()),
      m_pointOfNode(nodes.size(), -1)
{
    // AddNodesOfSides relies on this order along the side.
    for (int side = 0; side < surface.sides.Count(); ++side)
        std::ranges::sort(m_sideNodes[side], {}, &SeamSurface::SideNode::place);
}

std::vector<SeamPiece> FaceDivider::Run()
{
    const std::span<const Standing> standings = std::as_const(m_surface.GetOperand()).GetStandings();
    for (int index = 0; index < std::ssize(m_surface.faces); ++index) {
        const SeamFace& face = m_surface.faces[index];
        if (standings[face.triangle] != Standing::Seam)
            continue;
        m_nodeOfPoint.clear();
        for (const int vertex : face.vertices)
            m_nodeOfPoint.push_back(m_surface.vertexNodes[vertex]);
        const auto isBare = [this](int side) { return m_sideNodes[side].empty(); };
        // Nothing to divide: the face becomes one piece with its own corners.
        if (m_faceNodes[index].empty() && std::ranges::all_of(face.sides, isBare))
            m_pieces.push_back({index, {m_nodeOfPoint[0], m_nodeOfPoint[1], m_nodeOfPoint[2]}});
        else
            Divide(index);
    }
    // Gives the pieces away, so Run is good for one call.
    return std::move(m_pieces);
}

void FaceDivider::Divide(int index)
{
    const SeamFace& face = m_surface.faces[index];
    const View view(face);
    // The corners become points 0, 1 and 2, in step with the three nodes already in m_nodeOfPoint.
    m_triangulation.Start({view(face.points[0]), view(face.points[1]), view(face.points[2])});
    for (int corner = 0; corner < 3; ++corner)
        m_pointOfNode[m_nodeOfPoint[corner]] = corner;

    AddNodesOfSides(face, view);
    for (const auto& [own, node] : m_faceNodes[index])
        AddNode(node, [&] { return m_triangulation.AddInside(view(m_nodes[node].position)); });
    for (const auto& [own, from, to] : m_lines[index]) {
        m_steps.Step();
        const int start = m_pointOfNode[from], end = m_pointOfNode[to];
        // A line can only be drawn when both its nodes got a point in this face.
        if (start >= 0 && end >= 0)
            m_triangulation.AddLine(start, end);
        else
            ++m_faults;
    }
    m_faults += m_triangulation.CountFaults();

    for (const auto& [corners, beyond, isLine] : m_triangulation.GetTriangles()) {
        const auto nodeAt = [&](int corner) { return m_nodeOfPoint[corners[corner]]; };
        // The triangulation's isLine[i] belongs to the side opposite corner i, a piece's to the
        // side from node i to the next. The side from node 0 to node 1 is opposite corner 2, so
        // that one comes first.
        m_pieces.push_back({index, {nodeAt(0), nodeAt(1), nodeAt(2)}, {isLine[2], isLine[0], isLine[1]}});
    }
    // Resetting just the nodes used here spares a pass over all nodes for each face.
    for (const int node : m_nodeOfPoint)
        m_pointOfNode[node] = -1;
}

void FaceDivider::AddNodesOfSides(const SeamFace& face, const View& view)
{
    for (int corner = 0; corner < 3; ++corner) {
        const auto nodes = m_sideNodes[face.sides[corner]];
        // The neighbour may run along the shared side the other way, so the nodes are taken
        // backwards when the side doesn't begin at this corner.
        const bool isForward = m_surface.sides[face.sides[corner]].from == face.vertices[corner];
        // Each node splits what is left of the side. Two nodes between corners 0 and 1 become
        // point 3, between 0 and 1, and point 4, between 3 and 1.
        int before = corner;
        for (size_t at = 0; at < nodes.size(); ++at) {
            const int node = nodes[isForward ? at : nodes.size() - 1 - at].node;
            AddNode(node, [&] {
                return before = m_triangulation.AddOnBorder(view(m_nodes[node].position), before, (corner + 1) % 3);
            });
        }
    }
}

template <class Add>
void FaceDivider::AddNode(int node, Add add)
{
    m_steps.Step();
    if (m_pointOfNode[node] >= 0) {
        ++m_faults; // near two sides at once
        return;
    }
    m_pointOfNode[node] = add();
    // Has to follow each added point, so that the index here equals the point's number.
    m_nodeOfPoint.push_back(node);
}

} // namespace zelto
