#pragma once

#include "foundation/mesh/EdgeList.h"
#include "model/Object.h"
#include "model/polygons/TriangleTable.h"

namespace zelto {

/// Loose triangles from a RAW file, which the scene only names; its wireframe shows creases and borders.
///
/// To fill one from memory: `Allocate`, move a table into `GetTriangleArray`, `FindFeatureEdges`, `InitWire`. Seen from
/// outside, the corners of a stored triangle run clockwise.
class TriangleMesh final : public Object {
public:
    explicit TriangleMesh(CZeltoDoc& document);

    const std::string& GetFileName() const { return m_fileName; }
    void SetFileName(std::string name) { m_fileName = std::move(name); }
    /// The wireframe shows the edges at which the surface bends by more than this.
    double GetFeatureAngle() const { return m_featureAngle; }
    void SetFeatureAngle(double degrees) { m_featureAngle = degrees; }

    /// Takes the triangles of the file, finds the feature edges and rebuilds the wire. The user is told of triangles
    /// that were left out. False, and no change, when the file cannot be read or has no line with a triangle.
    bool ReadRaw(const std::string& path);
    /// The same for the own file, found along the search path.
    bool ReadOwnFile();

    /// Empties the tables. False when a capacity is not above 0.
    bool Allocate(int triangleCapacity, int vertexCapacity);

    int GetVertexCount() const { return GetVertexArray().GetCount(); }
    int GetTriangleCount() const { return m_triangles.GetCount(); }
    TriVertexTable& GetVertexArray() { return m_triangles.GetVertices(); }
    const TriVertexTable& GetVertexArray() const { return m_triangles.GetVertices(); }
    TriangleTable& GetTriangleArray() { return m_triangles; }
    const TriangleTable& GetTriangleArray() const { return m_triangles; }
    /// The vertices, and the triangles as faces: counter-clockwise seen from outside.
    MeshData MakeFaces() const;

    /// No vertex can be added afterwards.
    void FindFeatureEdges(bool showProgress);
    const EdgeList& GetFeatureEdges() const { return m_featureEdges; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    void InitWire() override;
    void ResolveLinks() override;
    void CollectResources(ResourceTable& resources) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    /// Answers as `TriangleTable::Add` does.
    int AddTriangle(const Vector3& a, const Vector3& b, const Vector3& c) { return m_triangles.Add(a, b, c); }

private:
    double m_featureAngle = 15.0;
    bool m_linkedToFile = false; ///< The triangles are read from the file whenever the scene is loaded.
    int m_reserved = 0;          // a byte of the record that is only carried along
    TriangleTable m_triangles;
    EdgeList m_featureEdges;
    std::string m_fileName;
};

} // namespace zelto
