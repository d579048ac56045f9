/*
 * Flattens a mesh into the arrays that drawing and picking use: points, corners, triangles, edges
 * and outline. The constructor sends edges and then faces through a Builder, which merges equal
 * corners and lines with PointKeys. Triangles of equal source, material and hidden flag become one
 * part. When points move but faces stay, Follow rewrites the existing arrays in place and records
 * the changed ranges. GetFaceChecksum tells whether that is possible.
 */
#include "views/paint/WireGeometry.h"

#include "foundation/mesh/MeshData.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace zelto {
namespace {

Float3 ToFloats(const Vector3& v)
{
    return {float(v.x), float(v.y), float(v.z)};
}

template <class T>
bool Holds(const std::vector<T>& values, int index)
{
    return index >= 0 && size_t(index) < values.size();
}

// A missing texture coordinate becomes zero, and a missing normal the face's own, which shades it
// flat. Vertex numbers are not checked here; the constructor sorts out such faces first.
WireGeometry::Corner MakeCorner(const MeshData& mesh, const WireFace& face, int k)
{
    const Vector3 uv = Holds(mesh.texCoords, face.texCoords[k]) ? mesh.texCoords[face.texCoords[k]] : Vector3();
    const Vector3 normal =
        Holds(mesh.normals, face.normals[k]) ? mesh.normals[face.normals[k]] : mesh.GetFaceNormal(face);
    return {ToFloats(mesh.vertices[face.vertices[k]]), ToFloats(normal), {float(uv.x), float(uv.y)}};
}

/// Writes the element that `make` gives for each place, and lists where that was a change.
template <class Element, class Make>
void Renew(std::vector<Element>& elements, std::vector<WireGeometry::Range>& changed, Make make)
{
    // Changes that lie this close together are sent to OpenGL in one piece.
    constexpr size_t kShortGap = 256;

    changed.clear();
    for (size_t place = 0; place < elements.size(); ++place) {
        const Element element = make(place);
        if (elements[place] == element)
            continue;
        elements[place] = element;
        // After a change at 10 the range ends at 11, so one at 267 still joins it and one at 268
        // starts another. Elements in the gap are unchanged, so sending them along does no harm.
        if (changed.empty() || place > changed.back().end + kShortGap)
            changed.push_back({place, place});
        changed.back().end = place + 1;
    }
}

/// With a normal for each face no corner is shared.
size_t ExpectedCorners(const MeshData& mesh)
{
    // An estimate for reserving memory. A cube with a normal for each face gets 24 corners rather
    // than 8.
    const bool isSmooth = mesh.normals.size() == mesh.vertices.size() && mesh.normals.size() != mesh.faces.size();
    return isSmooth ? std::max(mesh.vertices.size(), mesh.texCoords.size()) : 4 * mesh.faces.size();
}

size_t ExpectedLines(const MeshData& mesh)
{
    // In a closed mesh of quads two faces share each line, which makes two lines a face: 12 for a
    // cube.
    return std::max(mesh.edges.size(), 2 * mesh.faces.size());
}

/// Numbers pairs of a point and a key in the order in which they are first met. A point has few keys, so a chain
/// for each beats a hash table.
class PointKeys {
public:
    PointKeys(size_t pointCount, size_t expectedPairs) : m_heads(pointCount, kEnd) { m_entries.reserve(expectedPairs); }

    /// The pair's number, and whether it is new.
    std::pair<uint32_t, bool> Add(uint32_t point, uint64_t key)
    {
        // The hub of a large fan would make this quadratic; there a pair may get a second number.
        constexpr int kLongestSearch = 32;

        uint32_t entry = m_heads[point];
        for (int steps = 0; entry != kEnd && steps < kLongestSearch; ++steps, entry = m_entries[entry].next) {
            if (m_entries[entry].key == key)
                return {entry, false};
        }
        // The new entry goes to the front of its point's chain, so a search sees the latest keys
        // first. Its place in `m_entries` is the pair's number, so entries must not be removed or
        // reordered.
        m_entries.push_back({key, m_heads[point]});
        m_heads[point] = uint32_t(m_entries.size() - 1);
        return {m_heads[point], true};
    }

private:
    static constexpr uint32_t kEnd = UINT32_MAX;
    struct Entry {
        uint64_t key;
        uint32_t next;
    };
    std::vector<uint32_t> m_heads;
    std::vector<Entry> m_entries;
};

class Builder {
public:
    Builder(const MeshData& mesh, WireGeometry& geometry)
        : m_mesh(mesh), m_geometry(geometry), m_corners(mesh.vertices.size(), ExpectedCorners(mesh)),
          m_lines(mesh.vertices.size(), ExpectedLines(mesh))
    {
    }

    void AddEdge(const WireEdge& edge)
    {
        if (!Holds(m_mesh.vertices, edge.from) || !Holds(m_mesh.vertices, edge.to))
            return;
        // `edges` keeps the mesh's edges as they come, duplicates too; AddOutline is what drops
        // repeats.
        m_geometry.edges.insert(m_geometry.edges.end(), {uint32_t(edge.from), uint32_t(edge.to)});
        AddOutline(edge.from, edge.to);
    }

    void AddFace(const WireFace& face, WireGeometry::Part& part)
    {
        const int count = face.CornerCount();
        std::array<uint32_t, 4> corner{};
        for (int k = 0; k < count; ++k) {
            corner[k] = AddCorner(face, k);
            AddOutline(face.vertices[k], face.vertices[(k + 1) % count]);
        }
        // A fan around the first corner: a quad gives 0, 1, 2 and 0, 2, 3.
        for (int k = 2; k < count; ++k)
            m_geometry.triangles.insert(m_geometry.triangles.end(), {corner[0], corner[k - 1], corner[k]});
        ++(count == 3 ? part.triangles : part.quads);
    }

private:
    void AddOutline(uint32_t a, uint32_t b)
    {
        // Ordering the two points makes a line the same from either side, so neighboring faces add
        // it once.
        if (m_lines.Add(std::min(a, b), std::max(a, b)).second)
            m_geometry.outline.insert(m_geometry.outline.end(), {a, b});
    }

    uint32_t AddCorner(const WireFace& face, int k)
    {
        // Works just for a reference into the mesh's own array; a copied face would give a
        // meaningless place.
        const size_t place = &face - m_mesh.faces.data();
        // Numbers past the last normal stand for the face's own normal, so faces without normals
        // share no corners with one another.
        const uint64_t normalKey =
            Holds(m_mesh.normals, face.normals[k]) ? face.normals[k] : m_mesh.normals.size() + place;
        // Normal in the upper half, texture coordinate in the lower. The cast keeps a coordinate
        // of -1 from filling the upper half with ones.
        const auto [index, isNew] = m_corners.Add(face.vertices[k], normalKey << 32 | uint32_t(face.texCoords[k]));
        // PointKeys hands out numbers in order, and the three arrays grow exactly when a number is
        // new; so the number is also the index into them.
        if (isNew) {
            m_geometry.corners.push_back(MakeCorner(m_mesh, face, k));
            m_geometry.cornerPoints.push_back(face.vertices[k]);
            // Corner 2 of face 7 is stored as 30. Follow gets both back by dividing by 4.
            m_geometry.cornerFaces.push_back(uint32_t(4 * place + k));
        }
        return index;
    }

    const MeshData& m_mesh;
    WireGeometry& m_geometry;
    PointKeys m_corners;
    PointKeys m_lines;
};

} // namespace

WireGeometry::WireGeometry(const MeshData& mesh, WireGeometry* spare)
    : hasTexCoords(!mesh.texCoords.empty()), faceChecksum(GetFaceChecksum(mesh))
{
    const auto makeRoom = [&](auto list, size_t count) {
        // Takes over the spare's memory if it is large enough, but not above four times the need,
        // so a small mesh does not hold on to a huge buffer. For 1000 elements a capacity from
        // 1000 to 4000 will do. The spare is left with other contents and must not be drawn
        // afterwards.
        if (spare && (spare->*list).capacity() >= count && (spare->*list).capacity() <= 4 * count)
            (this->*list).swap(spare->*list);
        (this->*list).clear();
        (this->*list).reserve(count);
    };
    makeRoom(&WireGeometry::points, mesh.vertices.size());
    makeRoom(&WireGeometry::edges, 2 * mesh.edges.size());
    makeRoom(&WireGeometry::outline, 2 * ExpectedLines(mesh));
    makeRoom(&WireGeometry::corners, ExpectedCorners(mesh));
    makeRoom(&WireGeometry::cornerPoints, ExpectedCorners(mesh));
    makeRoom(&WireGeometry::cornerFaces, ExpectedCorners(mesh));
    makeRoom(&WireGeometry::triangles, 6 * mesh.faces.size());

    for (const Vector3& vertex : mesh.vertices)
        points.push_back(ToFloats(vertex));
    FindBox();

    Builder builder(mesh, *this);
    for (const WireEdge& edge : mesh.edges)
        builder.AddEdge(edge);

    // Groups the faces so that each part's triangles lie in one unbroken run. Pointers, not
    // copies, because AddCorner derives a face's number from its address.
    std::map<std::tuple<int, int, bool>, std::vector<const WireFace*>> alike;
    for (const WireFace& face : mesh.faces) {
        // A face with a vertex number out of range is left out whole; PointKeys and MakeCorner
        // index by it unchecked.
        if (std::all_of(face.vertices.begin(), face.vertices.begin() + face.CornerCount(),
                        [&](int vertex) { return Holds(mesh.vertices, vertex); }))
            alike[{face.source, face.material, (face.flags & WireFace::kHidden) != 0}].push_back(&face);
    }
    for (const auto& [key, faces] : alike) {
        Part part;
        std::tie(part.source, part.material, part.hidden) = key;
        part.firstIndex = int(triangles.size());
        for (const WireFace* face : faces)
            builder.AddFace(*face, part);
        part.indexCount = int(triangles.size()) - part.firstIndex;
        parts.push_back(part);
    }
    // Without usable edges of its own, the mesh shows the borders of its faces.
    if (edges.empty())
        edges = outline;
}

// The mesh must have the same number of vertices and the same faces as the one this was built
// from, since `place` indexes it unchecked. GeometryCache looks for both before calling.
// Triangles, parts and lines stay as they are.
void WireGeometry::Follow(const MeshData& mesh)
{
    Renew(points, changedPoints, [&](size_t place) { return ToFloats(mesh.vertices[place]); });
    Renew(corners, changedCorners, [&](size_t place) {
        return MakeCorner(mesh, mesh.faces[cornerFaces[place] / 4], int(cornerFaces[place] % 4));
    });
    FindBox();
    // `revision` still names the state before this step, the one that the changed ranges start
    // from; the cache sets the new one afterwards.
    followedRevision = revision;
}

void WireGeometry::FindBox()
{
    // Starts afresh from a point, since a box that merely grew would stay too large after points
    // moved inwards. With no points the box is left alone.
    if (!points.empty())
        min = max = points.front();
    for (const Float3& point : points) {
        for (int axis = 0; axis < 3; ++axis) {
            min[axis] = std::min(min[axis], point[axis]);
            max[axis] = std::max(max[axis], point[axis]);
        }
    }
}

// Covers counts, edges and what faces refer to, but no positions, normals or texture coordinates
// by value. Dragging a vertex therefore keeps the checksum, while rewiring a face changes it.
uint64_t GetFaceChecksum(const MeshData& mesh)
{
    constexpr uint64_t kFactor = 0x9e3779b97f4a7c15;
    // Several sums side by side, since each step of one has to wait for the last.
    std::array<uint64_t, 4> sums{mesh.vertices.size(), mesh.normals.size(), mesh.texCoords.size(), mesh.edges.size()};
    const auto add = [&](int sum, int32_t a, int32_t b) {
        // Multiplying carries bits upwards only; the shift brings high ones back down. Each result
        // enters the next step, so the order of the faces counts too.
        const uint64_t mixed = (sums[sum] ^ (uint64_t(uint32_t(a)) << 32 | uint32_t(b))) * kFactor;
        sums[sum] = mixed ^ mixed >> 29;
    };
    for (const WireEdge& edge : mesh.edges)
        add(3, edge.from, edge.to);
    for (const WireFace& face : mesh.faces) {
        for (const int k : {0, 2}) {
            add(0, face.vertices[k], face.vertices[k + 1]);
            add(1, face.normals[k], face.normals[k + 1]);
            add(2, face.texCoords[k], face.texCoords[k + 1]);
        }
        add(3, face.source, face.material << 1 | (face.flags & WireFace::kHidden));
    }
    // Folds the other three sums into the first, in halves because `add` takes 32 bits at a time.
    for (const int sum : {1, 2, 3})
        add(0, int32_t(sums[sum] >> 32), int32_t(sums[sum]));
    return sums[0];
}

} // namespace zelto
