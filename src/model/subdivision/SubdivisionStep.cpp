/*
 * Makes the mesh of the next level in two phases. First the face, vertex and edge points are
 * computed from the old positions into the workspace, with the sector sizes measured beforehand
 * because the edge points near creases and corners need them. Then the faces are split in order
 * into one quad per corner, and points are copied to the output as they are first met. Both phases
 * visit the edges in the same order, so the edge points need no index of their own. Texture
 * coordinates follow the new positions but stay apart where neighbouring faces disagree.
 */
#include "model/subdivision/SubdivisionStep.h"

#include "foundation/log/TraceScope.h"
#include "model/subdivision/SubdivisionProgress.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr double kFullTurn = 6.2831852;
constexpr double kHalfTurn = 3.1415926;

/// Of the two half-edges of an edge, the earlier one stands for both.
bool LeadsItsEdge(const SubdTopology& topology, int index)
{
    return topology[index].corners && (topology[index].twin == kNoIndex || topology[index].twin > index);
}

/// Works out where the new vertices lie.
class PointRules {
public:
    PointRules(const MeshData& mesh, SubdivisionWorkspace& workspace)
        : m_mesh(mesh), m_work(workspace), m_topology(workspace.topology)
    {
    }

    void MeasureSectors()
    {
        SubdRing sector;
        for (int index = 0; index < m_topology.GetHalfEdgeCount(); ++index) {
            // A size above zero was already written by an earlier half-edge of the same sector, so
            // the sizes must start at zero.
            if (!m_topology[index].corners || m_work.sectorSizes[index] > 0)
                continue;
            const SubdVertexInfo& vertex = m_topology.GetVertex(m_topology[index].from);
            // Smooth and dart vertices keep the size 0, which OneSided never divides by: it isn't
            // called for the first and takes the valence for the second.
            if (!vertex.SplitsIntoSectors())
                continue;
            m_topology.CollectRing(index, true, sector);
            // Around a corner without a sharp edge, the count goes all the way round in both directions.
            const int rounds = sector.closed && index == vertex.firstOutgoing ? 2 : 1;
            for (const int entry : sector.entries)
                m_work.sectorSizes[entry] = rounds * static_cast<int>(sector.entries.size());
        }
    }

    void PlaceFacePoints()
    {
        m_work.facePoints.clear();
        m_work.facePoints.reserve(m_mesh.faces.size());
        for (const WireFace& face : m_mesh.faces)
            m_work.facePoints.push_back(m_mesh.GetFaceCentre(face));
    }

    // Every vertex starts with its own share, and the half-edges then add those of its neighbours,
    // so no ring has to be collected. The shares of a vertex add up to 1.
    void PlaceVertexPoints()
    {
        std::vector<Vector3>& points = m_work.vertexPoints;
        points.resize(m_mesh.vertices.size());
        for (int vertex = 0; vertex < std::ssize(points); ++vertex)
            points[vertex] = m_mesh.vertices[vertex] * OwnWeight(m_topology.GetVertex(vertex));

        for (int index = 0; index < m_topology.GetHalfEdgeCount(); ++index) {
            const SubdHalfEdge& half = m_topology[index];
            if (!half.corners)
                continue;
            const SubdVertexInfo& start = m_topology.GetVertex(half.from);
            // With n faces each gives (1.5 + 0.25) / n², together the 1.75 / n that OwnWeight left
            // out. For n = 4 that is 9/16 for the vertex, 3/32 for each edge end and 1/64 for each
            // opposite corner. In a triangle the opposite corner is simply the third one. Darts
            // follow this rule too.
            if (!start.SplitsIntoSectors())
                points[half.from] += (End(index) * 1.5 + End(m_topology.Next(index)) * 0.25) / Square(start.valence);
            else if (start.kind == VertexClass::Crease && half.sharp)
                points[half.from] += End(index) * 0.125;
            // A border has no half-edge back, so the vertex at its end would miss one neighbour.
            // With this a crease gets 0.75 + 0.125 + 0.125 = 1.
            if (half.twin == kNoIndex && m_topology.GetVertex(half.to).kind == VertexClass::Crease)
                points[half.to] += Start(index) * 0.125;
        }
    }

    void PlaceEdgePoints()
    {
        m_work.edgePoints.clear();
        m_work.edgePoints.reserve(m_mesh.vertices.size() + m_mesh.faces.size());
        // The emitter takes these points one by one without looking them up, so the order and the
        // LeadsItsEdge test must stay the same in both places.
        for (int index = 0; index < m_topology.GetHalfEdgeCount(); ++index) {
            if (LeadsItsEdge(m_topology, index))
                m_work.edgePoints.push_back(EdgePoint(index));
        }
    }

private:
    const Vector3& Start(int index) const { return m_mesh.vertices[m_topology[index].from]; }
    const Vector3& End(int index) const { return m_mesh.vertices[m_topology[index].to]; }
    bool StartsSmooth(int index) const
    {
        return m_topology.GetVertex(m_topology[index].from).kind == VertexClass::Smooth;
    }

    static double OwnWeight(const SubdVertexInfo& vertex)
    {
        // A vertex without faces stays where it is, and the division by its valence is avoided.
        if (vertex.kind == VertexClass::Corner || vertex.valence == 0)
            return 1;
        return vertex.kind == VertexClass::Crease ? 0.75 : 1 - 1.75 / vertex.valence;
    }

    Vector3 EdgePoint(int index) const
    {
        // Borders are sharp as well, so past this line there is a twin.
        if (m_topology[index].sharp)
            return (Start(index) + End(index)) * 0.5;

        const int twin = m_topology[index].twin;
        const auto farCorners = [&](int half) { return Start(m_topology.Prev(half)) + End(m_topology.Next(half)); };
        // Four far corners at 1/16 make a quarter, and the edge's ends share the other three
        // quarters in each case below. In a triangle both far corners are the same vertex, which
        // then counts twice.
        const Vector3 across = (farCorners(index) + farCorners(twin)) / 16;
        if (StartsSmooth(index) && StartsSmooth(twin))
            return (Start(index) + End(index)) * 0.375 + across;
        if (StartsSmooth(index) || StartsSmooth(twin))
            return across + OneSided(StartsSmooth(twin) ? index : twin);
        // Neither end is smooth, so each states its wish and the two are averaged.
        return across + (OneSided(index) + OneSided(twin)) * 0.5;
    }

    /// The share of an edge's two ends, as its start wants it, which is not smooth.
    Vector3 OneSided(int index) const
    {
        const SubdVertexInfo& start = m_topology.GetVertex(m_topology[index].from);
        const double theta =
            start.kind == VertexClass::Dart ? kFullTurn / start.valence : kHalfTurn / m_work.sectorSizes[index];
        // A crease with two faces on this side has theta = pi / 2 and gives both ends 0.375, as on
        // a smooth edge. With three faces the cosine is 0.5, which moves the weights to 0.5 for
        // the start and 0.25 for the end.
        const double endWeight = 0.375 - 0.25 * std::cos(theta);
        return Start(index) * (0.75 - endWeight) + End(index) * endWeight;
    }

    const MeshData& m_mesh;
    SubdivisionWorkspace& m_work;
    const SubdTopology& m_topology;
};

/// The new indices that belong to one old face, of vertices or of texture coordinates.
struct SubdFaceInfo {
    std::array<int32_t, 4> corners{};
    std::array<int32_t, 4> sides{};
    int32_t centre = 0;

    std::array<int32_t, 4> QuadAt(int corner, int sideBefore) const
    {
        // This keeps the winding of the old face. The centre is corner 0 and the old corner is
        // corner 2, on which the tags set in Emit depend.
        return {centre, sides[sideBefore], corners[corner], sides[corner]};
    }
};

/// Makes the quads of the next level, and numbers each point when it is first needed.
class QuadEmitter {
public:
    QuadEmitter(const MeshData& mesh, const SubdivisionWorkspace& workspace, MeshData& out)
        : m_mesh(mesh), m_work(workspace), m_topology(workspace.topology), m_out(out),
          m_newVertices(mesh.vertices.size(), kNoIndex), m_newEdgePoints(m_topology.GetHalfEdgeCount()),
          m_newTexEdgePoints(mesh.texCoords.empty() ? 0 : m_topology.GetHalfEdgeCount(), kNoIndex)
    {
    }

    // Must be called for every face in ascending order, since edge points are used up in sequence
    // and shared ones are looked up in earlier faces.
    void Emit(int faceIndex)
    {
        const WireFace& face = m_mesh.faces[faceIndex];
        const int count = face.CornerCount();
        const SubdFaceInfo points = EmitPoints(faceIndex);
        // One missing or invalid index leaves the whole face without texture coordinates, so the
        // functions below can index without checks.
        const bool isMapped = std::all_of(face.texCoords.begin(), face.texCoords.begin() + count, [&](int index) {
            return index >= 0 && index < std::ssize(m_mesh.texCoords);
        });
        const SubdFaceInfo texCoords = isMapped ? EmitTexCoords(faceIndex, points) : SubdFaceInfo();

        for (int corner = 0, before = count - 1; corner < count; before = corner++) {
            WireFace& quad = m_out.faces.emplace_back();
            quad.material = face.material;
            quad.vertices = points.QuadAt(corner, before);
            if (isMapped)
                quad.texCoords = texCoords.QuadAt(corner, before);
            quad.cornerTags[2] = face.cornerTags[corner];
            // Side 1 of the quad is the second half of the old side that ends at this corner, side
            // 2 the first half of the one that starts there. Sides 0 and 3 run inside the old face
            // and stay untagged.
            quad.sideTags[1] = face.sideTags[before];
            quad.sideTags[2] = face.sideTags[corner];
        }
    }

private:
    static int32_t Append(std::vector<Vector3>& points, const Vector3& point)
    {
        points.push_back(point);
        return static_cast<int32_t>(points.size() - 1);
    }

    SubdFaceInfo EmitPoints(int faceIndex)
    {
        const WireFace& face = m_mesh.faces[faceIndex];
        SubdFaceInfo info;
        for (int corner = 0; corner < face.CornerCount(); ++corner) {
            int& index = m_newVertices[face.vertices[corner]];
            // Numbering on first use means that vertices without a face are dropped.
            if (index == kNoIndex)
                index = Append(m_out.vertices, m_work.vertexPoints[face.vertices[corner]]);
            info.corners[corner] = index;
        }
        for (int side = 0; side < face.CornerCount(); ++side) {
            const int half = 4 * faceIndex + side;
            // A half-edge that doesn't lead has a twin with a lower index in an earlier face, so
            // the entry read here is already filled.
            info.sides[side] = m_newEdgePoints[half] = LeadsItsEdge(m_topology, half)
                                                           ? Append(m_out.vertices, m_work.edgePoints[m_edgesDone++])
                                                           : m_newEdgePoints[m_topology[half].twin];
        }
        info.centre = Append(m_out.vertices, m_work.facePoints[faceIndex]);
        return info;
    }

    SubdFaceInfo EmitTexCoords(int faceIndex, const SubdFaceInfo& points)
    {
        const int count = m_mesh.faces[faceIndex].CornerCount(), first = 4 * faceIndex;
        Vector3 sum;
        for (int corner = 0; corner < count; ++corner)
            sum += m_mesh.texCoords[TexIndexAt(first + corner)];

        SubdFaceInfo info;
        info.centre = Append(m_out.texCoords, sum / count);
        // Corners get fresh entries for each face, even where neighbours use the same old
        // coordinate. Only edge points can be shared.
        for (int corner = 0; corner < count; ++corner)
            info.corners[corner] = Append(m_out.texCoords, m_mesh.texCoords[TexIndexAt(first + corner)]);
        for (int side = 0; side < count; ++side) {
            info.sides[side] = m_newTexEdgePoints[first + side] =
                EmitTexEdgePoint(first + side, m_out.vertices[points.sides[side]]);
        }
        return info;
    }

    /// It divides the side as the edge point does. Across a seam of the texture each face has its own.
    int32_t EmitTexEdgePoint(int index, const Vector3& edgePoint)
    {
        const SubdHalfEdge& half = m_topology[index];
        const int from = TexIndexAt(index), to = TexIndexAt(m_topology.Next(index));
        // The twin runs the other way, so its start must match this side's end and its end this
        // side's start. An entry is missing while the neighbour is still to come or if it has no
        // valid coordinates.
        if (half.twin != kNoIndex && m_newTexEdgePoints[half.twin] != kNoIndex && TexIndexAt(half.twin) == to &&
            TexIndexAt(m_topology.Next(half.twin)) == from)
            return m_newTexEdgePoints[half.twin];

        const double before = (edgePoint - m_work.vertexPoints[half.from]).Length();
        const double whole = before + (edgePoint - m_work.vertexPoints[half.to]).Length();
        // If the distances give no ratio, both faces fall back to the same end of the edge: the
        // start for the leading half-edge, which is the end for its twin.
        const double atOnePoint = LeadsItsEdge(m_topology, index) ? 0 : 1;
        // Distances of 1 before and 3 behind the edge point give t = 0.25, so the texture is
        // divided in the same ratio as the new side.
        const double t = NearlyEqual(whole, 0) || !std::isfinite(whole) ? atOnePoint : before / whole;
        return Append(m_out.texCoords, m_mesh.texCoords[from] + (m_mesh.texCoords[to] - m_mesh.texCoords[from]) * t);
    }

    int TexIndexAt(int half) const { return m_mesh.faces[half / 4].texCoords[half % 4]; }

    const MeshData& m_mesh;
    const SubdivisionWorkspace& m_work;
    const SubdTopology& m_topology;
    MeshData& m_out;
    std::vector<int> m_newVertices;      // by old vertex
    std::vector<int> m_newEdgePoints;    // by half-edge
    std::vector<int> m_newTexEdgePoints; // by half-edge
    size_t m_edgesDone = 0;
};

void PlacePoints(const MeshData& mesh, SubdivisionWorkspace& workspace)
{
    PointRules rules(mesh, workspace);
    TraceScope trace(1, "AllocMemory Rings");
    workspace.sectorSizes.assign(workspace.topology.GetHalfEdgeCount(), 0);
    trace.Start("MakeRings");
    rules.MeasureSectors();

    trace.Start("Calculation ");
    TraceScope part(1, "Calculating Faces ");
    rules.PlaceFacePoints();
    part.Start("Calculating Vertices ");
    rules.PlaceVertexPoints();
    part.Start("Calculating Edges ");
    rules.PlaceEdgePoints();
}

} // namespace

MeshData SubdivideOnce(const MeshData& mesh, SubdivisionWorkspace& workspace, Progress& progress)
{
    PlacePoints(mesh, workspace);

    TraceScope trace(1, "Create new wireframe ");
    MeshData out;
    // The edge points must have been placed by now, because their number gives that of the edges.
    out.vertices.reserve(mesh.vertices.size() + workspace.edgePoints.size() + mesh.faces.size());
    out.faces.reserve(4 * mesh.faces.size());
    trace.Start("Copy UV");
    if (!mesh.texCoords.empty()) {
        const FaceKinds kinds = mesh.CountFaceKinds();
        // A triangle adds at most one centre, three corners and three sides, a quad 1 + 4 + 4.
        // Shared sides make it fewer, hence the shrinking at the end.
        out.texCoords.reserve(mesh.texCoords.size() + 7 * kinds.triangles + 9 * kinds.quads);
        out.texCoords = mesh.texCoords;
    }

    trace.Start("Fill'in new data");
    QuadEmitter emitter(mesh, workspace, out);
    for (int face = 0; face < std::ssize(mesh.faces); ++face) {
        StepAt(4 * face, progress);
        emitter.Emit(face);
    }
    trace.Start("Free memory");
    out.texCoords.shrink_to_fit();
    return out;
}

} // namespace zelto
