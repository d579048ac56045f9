#include "povray/export/objects/MeshWriter.h"

#include "foundation/mesh/TriangleArea.h"
#include "model/objects/meshes/Mesh.h"
#include "model/objects/meshes/TriangleMesh.h"
#include "model/walks/WalkTree.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/TriangleText.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kMeshSections = 7;
constexpr int kTrianglesPerStep = 4;

using FaceIndices = std::array<int32_t, 4>;

/// The triangle of a face that ends in corner 2 or, for a quad, 3.
TriangleCorners CornersOf(const std::vector<Vector3>& vectors, const FaceIndices& indices, int last)
{
    return {vectors[indices[0]], vectors[indices[last - 1]], vectors[indices[last]]};
}

TriangleCorners CornersOf(const TriangleMesh& mesh, const IndexTriangle& triangle)
{
    return CornersOf(mesh.GetVertexArray().GetAll(), {triangle[0], triangle[1], triangle[2], -1}, 2);
}

/// Also with no more decimals than the text has.
bool KeepsAnArea(TriangleCorners points, int decimals)
{
    const double scale = std::pow(10.0, decimals);
    for (Vector3& point : points)
        point = {std::round(point.x * scale), std::round(point.y * scale), std::round(point.z * scale)};
    return !IsDegenerate(points);
}

bool CanStandAlone(const TriangleCorners& points)
{
    return !IsDegenerate(points) && KeepsAnArea(points, 5);
}

using TestTriangle = std::function<bool(const TriangleCorners&)>;

/// Asks no further than the first for which `test` holds.
bool HasTriangle(const MeshData& data, const TestTriangle& test)
{
    return std::ranges::any_of(data.faces, [&](const WireFace& face) {
        return test(CornersOf(data.vertices, face.vertices, 2)) ||
               (face.CornerCount() == 4 && test(CornersOf(data.vertices, face.vertices, 3)));
    });
}

bool HasTriangle(const TriangleMesh& mesh, const TestTriangle& test)
{
    return std::ranges::any_of(mesh.GetTriangleArray().GetAll(),
                               [&](const IndexTriangle& triangle) { return test(CornersOf(mesh, triangle)); });
}

/// The five decimals of the text would spoil small triangles, or lose them. So a mesh that has any is written larger by
/// a power of ten, with a `scale` behind it that takes this back.
class Enlargement {
public:
    template <class AnyMesh>
    explicit Enlargement(const AnyMesh& mesh)
    {
        double smallest = kSmallSide, farthest = 0.0;
        HasTriangle(mesh, [&](const TriangleCorners& points) {
            const auto& [a, b, c] = points;
            if (!HasNoArea(a, b, c))
                smallest = std::min(smallest, std::max({(b - a).Length(), (c - b).Length(), (a - c).Length()}));
            farthest = std::max({farthest, a.Length(), b.Length(), c.Length()});
            return false; // go on to the last
        });
        if (smallest < kSmallSide)
            m_factor = std::clamp(std::pow(10.0, 3.0 - std::floor(std::log10(farthest))), 1.0, 1e9);
    }

    bool IsNeeded() const { return m_factor > 1.0; }
    TriangleCorners Apply(const TriangleCorners& points) const
    {
        return {points[0] * m_factor, points[1] * m_factor, points[2] * m_factor};
    }
    std::string ScaleText() const { return fmt::format("scale {:.0f}", m_factor); }
    std::string InverseText() const { return fmt::format("scale 1/{:.0f}", m_factor); }

private:
    static constexpr double kSmallSide = 0.01;

    double m_factor = 1.0;
};

template <class AnyMesh>
bool HasTriangleThatStandsAlone(const AnyMesh& mesh)
{
    if (HasTriangle(mesh, CanStandAlone))
        return true;
    const Enlargement enlargement(mesh);
    return HasTriangle(mesh, [&](const TriangleCorners& points) { return CanStandAlone(enlargement.Apply(points)); });
}

bool HasNormal(const MeshData& data, int index)
{
    return index >= 0 && index < std::ssize(data.normals) && !data.normals[index].NearlyEquals({});
}

int MaterialOf(const WireFace& face)
{
    return std::max<int>(face.material, 0);
}

/// Arrays that the faces share, and lists of indices into them.
class Mesh2Form {
public:
    Mesh2Form(ExportRun& run, const Mesh& mesh)
        : m_run(run), m_out(run.out), m_data(run.RenderMeshOf(mesh)), m_materials(mesh.GetSubTextureNames())
    {
    }

    void Write()
    {
        const bool hasNormals = !m_data.normals.empty(), hasUV = !m_data.texCoords.empty();
        std::vector<Vector3> normals = m_data.normals;
        const std::vector<FaceIndices> normalIndices =
            hasNormals ? CompleteNormals(normals) : std::vector<FaceIndices>();

        Section("vertex_vectors", true, [&] { WriteVectors(m_data.vertices, true); });
        Section("normal_vectors", hasNormals, [&] { WriteVectors(normals, true); });
        Section("uv_vectors", hasUV, [&] { WriteVectors(m_data.texCoords, false); });
        Section("texture_list", !m_materials.empty(), [&] { WriteTextures(); });
        Section("face_indices", true, [&] {
            WriteIndices("", !m_materials.empty(), [&](size_t face) { return m_data.faces[face].vertices; });
        });
        Section("normal_indices", hasNormals,
                [&] { WriteIndices("from ", false, [&](size_t face) { return normalIndices[face]; }); });
        Section("uv_indices", hasUV,
                [&] { WriteIndices("from ", false, [&](size_t face) { return m_data.faces[face].texCoords; }); });
    }

private:
    template <class Body>
    void Section(std::string_view keyword, bool isWanted, Body body)
    {
        if (isWanted) {
            m_out.PovPrintf("{} {{\n", keyword);
            m_out.Indent();
            body();
            m_out.Outdent();
            m_out.PovPrintf("}}\n");
        }
        m_run.ProgressStep();
    }

    /// Corners without a normal get that of their face, which joins the others.
    std::vector<FaceIndices> CompleteNormals(std::vector<Vector3>& normals) const
    {
        std::vector<FaceIndices> indices;
        indices.reserve(m_data.faces.size());
        for (const WireFace& face : m_data.faces) {
            const int own = static_cast<int>(normals.size());
            FaceIndices& corners = indices.emplace_back(face.normals);
            const auto lacksNormal = [&](int index) { return !HasNormal(m_data, index); };
            if (std::none_of(corners.begin(), corners.begin() + face.CornerCount(), lacksNormal))
                continue;
            std::ranges::replace_if(corners, lacksNormal, own);
            normals.push_back(m_data.GetFaceNormal(face));
        }
        return indices;
    }

    void WriteVectors(const std::vector<Vector3>& vectors, bool withZ)
    {
        m_out.PovPrintf("{},\n", vectors.size());
        for (const Vector3& vector : vectors) {
            const char* comma = &vector == &vectors.back() ? "" : ",";
            const FixedNumber x(vector.x, 7), y(vector.y, 7);
            if (withZ)
                m_out.PovPrintf("<{}, {}, {}>{}\n", x.Text(), y.Text(), FixedNumber(vector.z, 7).Text(), comma);
            else
                m_out.PovPrintf("<{}, {}>{}\n", x.Text(), y.Text(), comma);
        }
    }

    void WriteTextures()
    {
        m_out.PovPrintf("{},\n", m_materials.size());
        for (const std::string& name : m_materials)
            m_out.PovPrintf("texture {{ {} }}\n", m_run.materials.IdentifierOfTexture(name));
    }

    template <class IndicesOf>
    void WriteIndices(std::string_view from, bool withMaterials, IndicesOf indicesOf)
    {
        const FaceKinds kinds = m_data.CountFaceKinds();
        int left = kinds.triangles + 2 * kinds.quads;
        m_out.PovPrintf("{},   // {}{} triangles and {} quads\n", left, from, kinds.triangles, kinds.quads);
        for (size_t index = 0; index < m_data.faces.size(); ++index) {
            const WireFace& face = m_data.faces[index];
            FaceIndices corners = indicesOf(index);
            std::ranges::replace_if(
                corners, [](int corner) { return corner < 0; }, 0);
            for (int last = 2; last < face.CornerCount(); ++last) {
                const char* comma = --left > 0 ? "," : "";
                if (withMaterials)
                    m_out.PovPrintf("<{}, {}, {}>, {}{}\n", corners[0], corners[last - 1], corners[last],
                                    MaterialOf(face), comma);
                else
                    m_out.PovPrintf("<{}, {}, {}>{}\n", corners[0], corners[last - 1], corners[last], comma);
            }
        }
    }

    ExportRun& m_run;
    PovText& m_out;
    const MeshData& m_data;
    const std::vector<std::string>& m_materials;
};

void WriteFace(PovText& out, const MeshData& data, const WireFace& face, const Enlargement& enlargement,
               std::string_view texture)
{
    for (int last = 2; last < face.CornerCount(); ++last) {
        const TriangleCorners points = enlargement.Apply(CornersOf(data.vertices, face.vertices, last));
        if (data.normals.empty() || face.normals[0] < 0) {
            WriteTriangle(out, points, texture);
            continue;
        }
        const auto normalAt = [&](int corner) {
            if (HasNormal(data, face.normals[corner]))
                return data.normals[face.normals[corner]];
            return CrossProduct(points[1] - points[0], points[2] - points[0]).Normalized();
        };
        WriteSmoothTriangle(out, points, {normalAt(0), normalAt(last - 1), normalAt(last)}, texture);
    }
}

void WriteInsideVector(ExportRun& run, const Mesh& mesh)
{
    if (run.NeedsInside(mesh))
        run.out.PovPrintf("{}\n", kInsideVector);
}

/// A statement for each triangle. Those of the first material name none, and take the mesh's.
void WriteMeshForm(ExportRun& run, const Mesh& mesh)
{
    const MeshData& data = run.RenderMeshOf(mesh);
    const Enlargement enlargement(data);
    std::vector<std::string> textures(1);
    for (size_t index = 1; index < mesh.GetSubTextureNames().size(); ++index) {
        textures.push_back(run.materials.IdentifierOfTexture(mesh.GetSubTextureNames()[index]));
        if (enlargement.IsNeeded()) {
            // The mesh's scale takes the texture along, and a triangle takes no more than an identifier.
            const std::string& enlarged = run.identifiers.OfPart(textures.back(), "_Enlarged");
            run.out.PovPrintf("#declare {} = texture {{ {} {} }}\n", enlarged, textures.back(),
                              enlargement.ScaleText());
            textures.back() = enlarged;
        }
    }

    const size_t facesPerStep = std::max<size_t>(data.faces.size() / kMeshSections, 1);
    for (size_t index = 0; index < data.faces.size(); ++index) {
        if (index % facesPerStep == 0)
            run.ProgressStep();
        const WireFace& face = data.faces[index];
        if (MaterialOf(face) < std::ssize(textures))
            WriteFace(run.out, data, face, enlargement, textures[MaterialOf(face)]);
        else
            WriteFace(run.out, data, face, enlargement,
                      fmt::format("Error: not enough textures (index:{})", face.material));
    }
    run.out.Plain("\n");
    WriteInsideVector(run, mesh);
    if (enlargement.IsNeeded())
        run.out.PovPrintf("{}\n", enlargement.InverseText());
}

} // namespace

bool HasTriangleToWrite(ExportRun& run, const Mesh& mesh)
{
    const MeshData& data = run.RenderMeshOf(mesh);
    if (!mesh.GetExportAsMesh2())
        return HasTriangleThatStandsAlone(data);
    return HasTriangle(data, [](const TriangleCorners& points) { return KeepsAnArea(points, 7); });
}

bool HasTriangleToWrite(const TriangleMesh& mesh)
{
    return HasTriangleThatStandsAlone(mesh);
}

void OpenMesh(ExportRun& run, const Mesh& mesh)
{
    PovText& out = run.out;
    const char* keyword = mesh.GetExportAsMesh2() ? "mesh2" : "mesh";
    if (mesh.GetParent())
        out.Plain("#declare {} = {} {{\n", run.IdentifierOf(mesh), keyword);
    else
        out.Plain("{} {{   // {}\n", keyword, ExportRun::LabelOf(mesh));
    out.Indent();
    if (mesh.GetExportAsMesh2()) {
        Mesh2Form(run, mesh).Write();
        WriteInsideVector(run, mesh);
    } else {
        WriteMeshForm(run, mesh);
    }

    // POV-Ray refuses it behind a material.
    if (mesh.UsesUVMapping())
        out.PovPrintf("uv_mapping\n");

    std::string first;
    if (!mesh.GetSubTextureName(0, first))
        return;
    if (!run.materials.IsMesh2(first))
        out.PovPrintf("material {{ {} }}\n", run.materials.IdentifierOf(first));
    else if (!mesh.GetExportAsMesh2())
        out.PovPrintf("texture {{ {} }}\n", run.materials.IdentifierOf(first));
}

void OpenMesh(ExportRun& run, const TriangleMesh& mesh)
{
    MeshInclude& include = run.files.AddMeshInclude("TRIMESH");
    PovText& text = include.text;
    const std::string& raw = run.RawIdentifierOf(mesh);
    text.Plain("//\n// Include file for POV-Ray V3.5 Scene {}\n// Contains '{}'  ({} triangles)\n\n",
               CommentText(run.files.sceneName), ExportRun::LabelOf(mesh), mesh.GetTriangleCount());
    text.Plain("#declare {} = mesh {{\n", raw);
    const Enlargement enlargement(mesh);
    for (int index = 0; index < mesh.GetTriangleCount(); ++index) {
        WriteTriangle(text, enlargement.Apply(CornersOf(mesh, mesh.GetTriangleArray().GetTriangle(index))));
        if ((index + 1) % kTrianglesPerStep == 0)
            run.ProgressStep();
    }
    if (run.NeedsInside(mesh))
        text.Plain("    {}\n", kInsideVector);
    if (enlargement.IsNeeded())
        text.Plain("    {}\n", enlargement.InverseText());
    text.Plain("}}\n\n");
    run.numbers.Check(mesh.GetName(), text.GetText());

    run.out.Plain("#include {}\n", PovFileName(include.name));
    if (run.MustDeclare(mesh))
        run.out.Plain("#declare {} = object {{\n", run.IdentifierOf(mesh));
    else
        run.out.Plain("object {{   // {}\n", ExportRun::LabelOf(mesh));
    run.out.Plain("  {}\n", raw);
    run.out.Indent();
}

int CountMeshSteps(const Mesh& mesh)
{
    return mesh.GetControlMesh().faces.empty() ? 0 : kMeshSections + 1;
}

int CountMeshSteps(const TriangleMesh& mesh)
{
    return mesh.GetTriangleCount() / kTrianglesPerStep + 1;
}

void DeclareMeshTextures(ExportRun& run)
{
    std::set<std::string> declared;
    WalkTree(run.document, [&](const Object& object) {
        const auto* mesh = dynamic_cast<const Mesh*>(&object);
        if (!mesh)
            return;
        const std::vector<std::string>& names = mesh->GetSubTextureNames();
        for (size_t index = mesh->GetExportAsMesh2() ? 0 : 1; index < names.size(); ++index) {
            if (!run.materials.IsMesh2(names[index]) && declared.insert(names[index]).second)
                run.out.Plain("{}\n", run.materials.TextureText(names[index]));
        }
    });
}

} // namespace zelto
