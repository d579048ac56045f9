#pragma once

#include "model/Object.h"

namespace zelto {

/// One source of a blob's field.
struct BlobComponent {
    enum class Kind { Sphere = 1, Cylinder = 2 };

    Kind kind = Kind::Sphere;
    double strength = 1.0;
    Vector3 start; ///< The centre of a sphere, the first end of a cylinder.
    Vector3 end;   ///< The second end of a cylinder; of a sphere the centre again.
    double radius = 1.0;
};

/// The places where the summed field of its components reaches the threshold.
///
/// Until it is evaluated its wire shows the components, those of negative strength with the material index -1.
class Blob final : public Object {
public:
    static constexpr int kMaxResolution = 200;

    explicit Blob(CZeltoDoc& document);

    /// 0 to 100.
    double GetThreshold() const { return m_threshold; }
    /// Drops an evaluated mesh.
    void SetThreshold(double value);
    /// Cells along the longest side for `EvaluateBlob`, which takes 10 to 70 of them.
    int GetResolution() const { return m_resolution; }
    void SetResolution(int cells) { m_resolution = cells; }
    bool GetSturm() const { return m_sturm; }
    void SetSturm(bool on) { m_sturm = on; }

    const std::vector<BlobComponent>& GetComponents() const { return m_components; }
    int GetComponentCount() const { return static_cast<int>(m_components.size()); }
    /// The index counts from 0.
    const BlobComponent& GetComponentAt(int index) const { return m_components.at(index); }
    // These drop an evaluated mesh.
    void AddSphere(double strength, const Vector3& centre, double radius);
    void AddCylinder(double strength, const Vector3& start, const Vector3& end, double radius);
    void RemoveAllComponents();

    bool IsEvaluated() const { return m_evaluated; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    /// By the components, which hold the surface at any threshold.
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    friend bool EvaluateBlob(Blob& blob, int resolution);
    void DropMesh();

    double m_threshold = 0.6;
    int m_resolution = 20;
    bool m_sturm = false;
    bool m_evaluated = false;
    std::vector<BlobComponent> m_components;
};

/// Switches the wire between the components and the blob's surface. False, with the blob unchanged, when it has none.
bool EvaluateBlob(Blob& blob, int resolution);

} // namespace zelto
