#include "povray/export/objects/SweepTriangles.h"

#include "model/curves/SweepSampling.h"
#include "model/curves/SweepWorkList.h"
#include "model/objects/sweeps/TranslationalSweep.h"
#include "model/wires/SweepWires.h"
#include "povray/export/PovText.h"
#include "povray/export/objects/TriangleText.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int64_t kMaxQuads = 1'000'000;
constexpr Vector3 kUp(0.0, 0.0, 1.0);

struct Corner {
    Vector3 point;
    Vector3 normal;
};

/// A part of a piece of the section, with the normals in the section's plane.
struct Stretch {
    Corner from, to;
};

class TriangleWriter {
public:
    TriangleWriter(PovText& out, const Sweep& sweep, const std::function<void()>& step)
        : m_out(out), m_sampling(SampleSweep(sweep, kMaxQuads)), m_step(step)
    {
    }

    void WriteExtrusion(const TranslationalSweep& sweep)
    {
        const SweepWorkList outline(m_sampling.curve, m_sampling.type, m_sampling.steps);
        for (int edge = 0; edge < outline.GetCount(); ++edge) {
            WriteWall(sweep, outline, edge);
            if (edge % m_sampling.steps == 0)
                m_step();
        }
        const OutlineFill cap = outline.MakeCap();
        for (const auto& [a, b, c] : cap.triangles) {
            for (const Vector3& up : {kUp * sweep.GetTopZ(), kUp * sweep.GetBottomZ()})
                WriteTriangle(m_out, {cap.points[a] + up, cap.points[b] + up, cap.points[c] + up});
        }
    }

    void WriteTaper(double bottom, double top)
    {
        SweepWorkList outline;
        ForEachStretch(false, [&](const Stretch& stretch) {
            outline.AddPoint(stretch.from.point);
            for (const auto& [low, high] : SplitAtApex(bottom, top))
                WriteCone(stretch, low, high);
        });
        outline.RemoveDuplicates();
        const OutlineFill cap = outline.MakeCap();
        for (const auto& [a, b, c] : cap.triangles) {
            for (const double z : {top, bottom})
                WriteTriangle(m_out, {OnCone(cap.points[a], z), OnCone(cap.points[b], z), OnCone(cap.points[c], z)});
        }
    }

    void WriteLathe()
    {
        ForEachStretch(true, [this](const Stretch& stretch) { WritePovBand(stretch); });
    }

private:
    template <class Function>
    void ForEachStretch(bool dividesLines, Function function)
    {
        for (const CurvePiece& piece : m_sampling.curve) {
            const int steps = piece.straight && !dividesLines ? 1 : m_sampling.steps;
            for (int step = 0; step < steps; ++step) {
                const double start = static_cast<double>(step) / steps, end = (step + 1.0) / steps;
                // Where the curve stands still it has no tangent, and a triangle without a normal would be lost.
                const auto corner = [&](double t) {
                    const Vector3 tangent = piece.TangentAt(t), chord = piece.PointAt(end) - piece.PointAt(start);
                    return Corner{piece.PointAt(t), RightNormal(tangent.NearlyEquals({}) ? chord : tangent)};
                };
                function(Stretch{corner(start), corner(end)});
            }
            m_step();
        }
    }

    void Write(const Corner& a, const Corner& b, const Corner& c, bool smooth)
    {
        if (smooth)
            WriteSmoothTriangle(m_out, {a.point, b.point, c.point}, {a.normal, b.normal, c.normal});
        else
            WriteTriangle(m_out, {a.point, b.point, c.point});
    }

    void WriteWall(const TranslationalSweep& sweep, const SweepWorkList& outline, int edge)
    {
        const auto normalOf = [&](int side) { return RightNormal(outline[side + 1].point - outline[side].point); };
        const auto normalTowards = [&](int side) {
            const Vector3 own = normalOf(edge), other = normalOf(side);
            const bool isRound =
                m_sampling.smoothing && AngleBetween(own, other) < sweep.GetSmoothingAngle() * DegToRad;
            return isRound ? (own + other).Normalized() : own;
        };
        const Vector3 normals[] = {normalTowards(edge - 1), normalTowards(edge + 1)};
        const double width = std::max(sweep.GetBevelWidth(), 0.0), top = sweep.GetTopZ(), bottom = sweep.GetBottomZ();

        // The two ends of the edge at one height: on the outline, or where the bevel meets the wall.
        const auto level = [&](bool onWall, double z, double tilt) {
            const auto end = [&](int i) {
                const Vector3 point = onWall ? outline.GetBevelPoint(edge + i, width) : outline[edge + i].point;
                return Corner{point + kUp * z, normals[i] + kUp * tilt};
            };
            return Stretch{end(0), end(1)};
        };
        if (width > 0.0) {
            WriteQuad(level(false, top, 1.0), level(true, top - width, 1.0));
            const Stretch cap = level(false, bottom, -1.0), wall = level(true, bottom + width, -1.0);
            Write(cap.from, cap.to, wall.to, true);
            Write(cap.from, wall.to, wall.from, true);
        }
        WriteQuad(level(true, top - width, 0.0), level(true, bottom + width, 0.0));
    }

    void WriteQuad(const Stretch& upper, const Stretch& lower)
    {
        Write(upper.from, lower.to, upper.to, true);
        Write(upper.from, lower.from, lower.to, true);
    }

    void WriteCone(const Stretch& stretch, double bottom, double top)
    {
        const bool smooth = m_sampling.smoothing && m_sampling.type != SplineType::Linear;
        const auto at = [](const Corner& corner, double z) {
            const Vector3 slope = kUp * DotProduct(corner.normal, corner.point);
            return Corner{OnCone(corner.point, z), (corner.normal - slope).Normalized()};
        };
        const Corner from = at(stretch.from, top), to = at(stretch.to, top);
        if (bottom == 0.0)
            return Write({{}, (from.normal + to.normal).Normalized()}, from, to, smooth);
        Write(from, to, at(stretch.from, bottom), smooth);
        Write(to, at(stretch.to, bottom), at(stretch.from, bottom), smooth);
    }

    /// The ring that one stretch of the profile sweeps.
    void WritePovBand(const Stretch& stretch)
    {
        const auto turned = [&](int ring) {
            const double angle = 2.0 * kPi * ring / m_sampling.rings, cosine = std::cos(angle), sine = std::sin(angle);
            const auto turn = [&](const Corner& corner) {
                return Corner{OnLathe(corner.point, cosine, sine), OnLathe(corner.normal, cosine, sine)};
            };
            return Stretch{turn(stretch.from), turn(stretch.to)};
        };
        Stretch here = turned(0);
        for (int ring = 1; ring <= m_sampling.rings; ++ring) {
            const Stretch next = turned(ring);
            Write(here.from, here.to, next.to, m_sampling.smoothing);
            if (!NearlyEqual(stretch.from.point.x, 0.0))
                Write(here.from, next.to, next.from, m_sampling.smoothing);
            here = next;
        }
    }

    PovText& m_out;
    const SweepSampling m_sampling;
    const std::function<void()>& m_step;
};

/// So many for each piece that the polygon hardly leaves the curve: by 0.0002 of its size.
int CountRoundSteps(const SectionCurve& curve)
{
    constexpr double kTolerance = 0.0002, kMostPoints = 20'000;
    Vector3 min, max;
    ResetBounds(min, max);
    double bend = 0.0;
    for (const CurvePiece& piece : curve) {
        min = ComponentMin(min, piece.d);
        max = ComponentMax(max, piece.d);
        bend = std::max({bend, piece.b.Length() * 2.0, (piece.a * 6.0 + piece.b * 2.0).Length()});
    }
    const double steps = std::ceil(std::sqrt(bend / (8.0 * kTolerance * (max - min).Length())));
    return static_cast<int>(std::min({steps, 64.0, kMostPoints / std::ssize(curve)}));
}

/// Those of the wire, which has the coordinates; where POV-Ray would else get a `prism`, as round as that is.
void WriteMappedTriangles(PovText& out, const Sweep& sweep, const std::function<void()>& step)
{
    SweepSampling sampling = SampleSweep(sweep, kMaxQuads);
    const auto* taper = dynamic_cast<const TranslationalSweep*>(&sweep);
    if (sampling.type == SplineType::Linear && sampling.steps > 1)
        sampling.steps *= 4;
    else if (taper && sampling.smoothing &&
             (sampling.type == SplineType::Quadratic || sampling.type == SplineType::Cubic))
        sampling.steps = std::max(sampling.steps, CountRoundSteps(sampling.curve));
    const MeshData surface = taper ? MakeTaper(sampling, taper->GetBottomZ(), taper->GetTopZ()) : MakeLathe(sampling);

    const size_t facesPerStep = surface.faces.size() / std::max<size_t>(sampling.curve.size(), 1) + 1;
    for (size_t index = 0; index < surface.faces.size(); ++index) {
        const WireFace& face = surface.faces[index];
        for (int last = 2; last < face.CornerCount(); ++last) {
            const auto corners = [&](const std::vector<Vector3>& values, const std::array<int32_t, 4>& indices) {
                return TriangleCorners{values[indices[0]], values[indices[last - 1]], values[indices[last]]};
            };
            const TriangleCorners points = corners(surface.vertices, face.vertices),
                                  normals = corners(surface.normals, face.normals),
                                  uv = corners(surface.texCoords, face.texCoords);
            if (IsDegenerate(points))
                continue;
            if (std::ranges::count(normals, normals[0]) == 3 || std::ranges::count(normals, Vector3()) > 0)
                WriteUvTriangle(out, points, uv);
            else
                WriteSmoothUvTriangle(out, points, normals, uv);
        }
        if ((index + 1) % facesPerStep == 0)
            step();
    }
}

} // namespace

bool HasMappedTriangles(const Sweep& sweep)
{
    return sweep.UsesUVMapping() && sweep.GetType() != ObjectType::TranslationalSweep;
}

void WritePovTriangles(PovText& out, const Sweep& sweep, const std::function<void()>& step)
{
    if (HasMappedTriangles(sweep))
        return WriteMappedTriangles(out, sweep, step);
    TriangleWriter writer(out, sweep, step);
    const auto* closed = dynamic_cast<const TranslationalSweep*>(&sweep);
    if (!closed)
        writer.WriteLathe();
    else if (sweep.GetType() == ObjectType::TaperingSweep)
        writer.WriteTaper(closed->GetBottomZ(), closed->GetTopZ());
    else
        writer.WriteExtrusion(*closed);
}

} // namespace zelto
