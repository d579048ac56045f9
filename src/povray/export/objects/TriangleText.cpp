#include "povray/export/objects/TriangleText.h"

#include "povray/export/PovText.h"

#include <algorithm>
#include <charconv>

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

/// As "%*.5f" writes it, in a fraction of the time.
void WriteCoordinate(PovText& out, double value, int width)
{
    constexpr int kDecimals = 5;
    const double scaled = std::abs(value) * 1e5;
    // Beside a tie the rounding of the product could decide the last digit.
    if (!(scaled < 1e11) || std::abs(scaled - std::floor(scaled) - 0.5) < 1e-3)
        return out.Plain("{:{}.5f}", value, std::max(width, 1));

    char text[16];
    char* first = std::end(text);
    auto digits = static_cast<uint64_t>(scaled + 0.5);
    for (int place = 0; place <= kDecimals || digits > 0; ++place, digits /= 10) {
        if (place == kDecimals)
            *--first = '.';
        *--first = static_cast<char>('0' + digits % 10);
    }
    if (std::signbit(value))
        *--first = '-';
    while (std::end(text) - first < width)
        *--first = ' ';
    out.Append({first, std::end(text)});
}

void WriteVector(PovText& out, std::string_view before, const Vector3& vector, int width = 0)
{
    out.Append(before);
    for (int axis = 0; axis < 3; ++axis) {
        out.Append(axis == 0 ? "<" : ", ");
        WriteCoordinate(out, vector[axis], width);
    }
    out.Append(">");
}

void OpenTriangle(PovText& out, const TriangleCorners& points)
{
    for (const Vector3& point : points)
        WriteVector(out, &point == points.data() ? "    triangle { " : ", ", point, 10);
}

void WriteUvVectors(PovText& out, const TriangleCorners& uv)
{
    for (const Vector3& pair : uv)
        out.Plain("{}<{:10.5f}, {:10.5f}>", &pair == uv.data() ? " uv_vectors " : ", ", pair.x, pair.y);
}

void OpenSmoothTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& normals)
{
    for (int corner = 0; corner < 3; ++corner) {
        WriteVector(out, corner == 0 ? "    smooth_triangle {\n      " : ",\n      ", points[corner]);
        WriteVector(out, ", ", normals[corner]);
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

FixedNumber::FixedNumber(double value, int decimals)
    : m_length(std::to_chars(m_digits, std::end(m_digits), value, std::chars_format::fixed, decimals).ptr - m_digits)
{
}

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
    OpenSmoothTriangle(out, points, normals);
    CloseTriangle(out, texture, " ", "    ");
}

void WriteUvTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& uv, std::string_view texture)
{
    OpenTriangle(out, points);
    WriteUvVectors(out, uv);
    CloseTriangle(out, texture, " ");
}

void WriteSmoothUvTriangle(PovText& out, const TriangleCorners& points, const TriangleCorners& normals,
                           const TriangleCorners& uv)
{
    OpenSmoothTriangle(out, points, normals);
    WriteUvVectors(out, uv);
    CloseTriangle(out, {}, {});
}

} // namespace zelto
