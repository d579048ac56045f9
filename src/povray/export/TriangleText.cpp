#include "povray/export/TriangleText.h"

#include "povray/export/PovText.h"

#include <algorithm>

namespace zelto {

namespace {

bool IsNextToZero(const Vector3& vector)
{
    return std::abs(vector.x) + std::abs(vector.y) + std::abs(vector.z) < 1e-7;
}

void WriteRaw(PovText& out, const TriangleCorners& corners)
{
    for (const Vector3& corner : corners)
        out.Plain("{}{:.4f} {:.4f} {:.4f}", &corner == corners.data() ? "" : "   ", corner.x, corner.y, corner.z);
}

void OpenTriangle(PovText& out, const TriangleCorners& points)
{
    for (const Vector3& point : points) {
        out.Plain("{}<{:10.5f}, {:10.5f}, {:10.5f}>", &point == points.data() ? "    triangle { " : ", ", point.x,
                  point.y, point.z);
    }
}

/// `gap` stands in front of the texture, `bareGap` in front of the brace when there is none.
void CloseTriangle(PovText& out, std::string_view texture, std::string_view gap, std::string_view bareGap = " ")
{
    if (texture.empty())
        out.Plain("{}}}\n", bareGap);
    else
        out.Plain("{}texture {{ {} }} }}\n", gap, texture);
}

} // namespace

bool IsDegenerate(const TriangleCorners& points)
{
    const Vector3 normal = CrossProduct(points[0] - points[1], points[2] - points[1]);
    return IsNextToZero(normal) || !normal.IsFinite();
}

bool WriteTriangle(PovText& out, const TriangleCorners& points, std::string_view texture, TriangleFormat format)
{
    if (IsDegenerate(points))
        return false;
    if (format == TriangleFormat::Raw) {
        WriteRaw(out, points);
        out.Plain("\n");
    } else {
        OpenTriangle(out, points);
        CloseTriangle(out, texture, "  ");
    }
    return true;
}

bool WriteSmoothTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& normals,
                         std::string_view texture, TriangleFormat format)
{
    if (IsDegenerate(points) || std::ranges::any_of(normals, IsNextToZero))
        return false;
    if (format == TriangleFormat::Raw) {
        WriteRaw(out, points);
        out.Plain("  ");
        WriteRaw(out, normals);
        out.Plain("\n");
    } else {
        WriteSmoothTriangleRecord(out, points, normals, texture);
    }
    return true;
}

void WriteSmoothTriangleRecord(PovText& out, const TriangleCorners& points, const TriangleCorners& normals,
                               std::string_view texture)
{
    for (int corner = 0; corner < 3; ++corner) {
        const Vector3 &point = points[corner], &normal = normals[corner];
        out.Plain("{}\n      <{:.5f}, {:.5f}, {:.5f}>, <{:.5f}, {:.5f}, {:.5f}>",
                  corner == 0 ? "    smooth_triangle {" : ",", point.x, point.y, point.z, normal.x, normal.y, normal.z);
    }
    CloseTriangle(out, texture, " ", "    ");
}

void WriteUvTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& uv, std::string_view texture)
{
    OpenTriangle(out, points);
    for (const Vector3& pair : uv)
        out.Plain("{}<{:10.5f}, {:10.5f}>", &pair == uv.data() ? " uv_vectors " : ", ", pair.x, pair.y);
    CloseTriangle(out, texture, " ");
}

} // namespace zelto
