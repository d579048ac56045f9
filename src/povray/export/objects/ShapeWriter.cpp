#include "povray/export/objects/ShapeWriter.h"

#include "foundation/files/Paths.h"
#include "foundation/text/Text.h"
#include "model/AllObjects.h"
#include "model/Visitor.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/MeshWriter.h"
#include "povray/export/objects/ModifierWriter.h"
#include "povray/export/objects/PatchWriter.h"
#include "povray/export/objects/SweepWriter.h"
#include "povray/export/objects/TextWriter.h"
#include "povray/export/objects/TransformWriter.h"
#include "povray/export/objects/UserObjectWriter.h"

namespace zelto {

namespace {

constexpr std::pair<std::string_view, std::string_view> kImageTypes[] = {
    {"GIF", "gif"}, {"PGM", "pgm"}, {"TGA", "tga"}, {"JPG", "jpeg"}, {"BMP", "sys"}, {"POT", "pot"}, {"PNG", "png"}};

/// By the extension; failing that, by a hint anywhere in the name.
std::string ImageTypeOf(const std::string& file)
{
    if (const std::string_view keyword = ImageKeywordOf(file); !keyword.empty())
        return std::string(keyword);
    const std::string name = ToUpper(file);
    for (const auto& [hint, keyword] : kImageTypes) {
        if (name.find(hint) != std::string::npos)
            return std::string(keyword);
    }
    return fmt::format("sys /*unknown extension [{}]*/", CommentText(GetExtension(name)));
}

void WriteComponent(PovText& out, const BlobComponent& component)
{
    // POV-Ray refuses a cylinder without length; its field is that of a sphere.
    if (component.start.NearlyEquals(component.end))
        out.PovPrintf("sphere {{ {}", PovVector(component.start));
    else
        out.PovPrintf("cylinder {{ {}, {}", PovVector(component.start), PovVector(component.end));
    out.Plain(", {}, {} }}\n\n", PovNumber(component.radius), PovNumber(component.strength));
}

class ShapeWriter : public Visitor {
public:
    explicit ShapeWriter(ExportRun& run) : m_run(run) {}

    void VisitCube(Cube& cube) override { WritePrimitive(cube, "box", "<-1, -1, -1>, <1, 1, 1>"); }

    void VisitSphere(Sphere& sphere) override { WritePrimitive(sphere, "sphere", "<0,0,0>,1"); }

    void VisitCylinder(Cylinder& cylinder) override
    {
        WritePrimitive(cylinder, "cylinder", cylinder.GetOpen() ? "<0,0,1>, <0,0,0>, 1 open" : "<0,0,1>, <0,0,0>, 1 ");
    }

    void VisitCone(Cone& cone) override
    {
        WritePrimitive(
            cone, "cone",
            fmt::format("<0,0,0>, {}, <0,0,1>, {}", PovNumber(cone.GetLowerRadius()), PovNumber(cone.GetUpperRadius())),
            cone.GetOpen() ? "open" : "");
    }

    void VisitTorus(Torus& torus) override
    {
        // Of a torus that is next to a sphere POV-Ray renders mere specks.
        if (torus.GetMajorRadius() < 0.001 * torus.GetMinorRadius())
            return WritePrimitive(torus, "sphere", fmt::format("<0,0,0>, {}", PovNumber(torus.GetOuterRadius())));
        WritePrimitive(
            torus, "torus",
            fmt::format("{}, {}  rotate -x*90", PovNumber(torus.GetMajorRadius()), PovNumber(torus.GetMinorRadius())),
            torus.GetSturm() ? "sturm" : "");
    }

    void VisitPlane(Plane& plane) override { WritePrimitive(plane, "plane", "z,0"); }

    void VisitDisc(Disc& disc) override
    {
        const std::string hole = disc.GetInnerRadius() > 0.0 ? ", " + PovNumber(disc.GetInnerRadius()) : "";
        WritePrimitive(disc, "disc", "<0,0,0>, <0,0,1>, 1.0" + hole);
    }

    void VisitSuperQuad(SuperQuad& superQuad) override
    {
        WritePrimitive(
            superQuad, "superellipsoid",
            fmt::format("<{}, {}>", PovNumber(superQuad.GetEastWest()), PovNumber(superQuad.GetNorthSouth())));
    }

    void VisitSweep(Sweep& sweep) override
    {
        OpenSweep(m_run, sweep);
        Close(sweep);
    }

    void VisitPatch(Patch& patch) override
    {
        OpenPatch(m_run, patch);
        Close(patch);
    }

    void VisitTrueType(TrueType& text) override
    {
        OpenText(m_run, text);
        Close(text);
        m_run.out.Plain("\n");
    }

    void VisitHeightField(HeightField& field) override
    {
        PovText& out = m_run.out;
        if (field.GetParent())
            out.Plain("#declare {} = object {{ \n", m_run.IdentifierOf(field));
        else
            out.Plain("object {{   // {}\n", ExportRun::LabelOf(field));
        out.Indent();
        out.PovPrintf("height_field {{\n");
        out.Indent();
        out.PovPrintf("{} {}\n", ImageTypeOf(field.GetImageFile()),
                      PovFileName(m_run.ResolveFile(FileKind::HeightField, field.GetImageFile())));
        out.PovPrintf("water_level {}\n", PovNumber(field.GetWaterLevel()));
        if (field.GetSmooth())
            out.PovPrintf("smooth\n");
        out.Outdent();
        out.PovPrintf("}}\n");
        out.PovPrintf("rotate    <-90, 0, 0> // Turn onto XY plane. Now points along -Z\n");
        out.PovPrintf("scale     <  2, 2,-2> // Scale to Cube size. Now points along +Z\n");
        out.PovPrintf("translate < -1,-1,-1> // Center around origin\n");
        Close(field);
    }

    void VisitBlob(Blob& blob) override
    {
        // POV-Ray refuses a blob without components, but takes an empty union.
        PovText& out = m_run.out;
        const bool isEmpty = blob.GetComponents().empty();
        const char* keyword = isEmpty ? "union" : "blob";
        if (blob.GetParent())
            out.Plain("#declare {} = {} {{\n", m_run.IdentifierOf(blob), keyword);
        else
            out.Plain("{} {{   // {}\n", keyword, ExportRun::LabelOf(blob));
        out.Indent();
        if (!isEmpty) {
            out.PovPrintf("threshold {}\n", PovNumber(blob.GetThreshold()));
            for (const BlobComponent& component : blob.GetComponents())
                WriteComponent(out, component);
            if (blob.GetSturm())
                out.PovPrintf("\nsturm\n");
        }
        Close(blob);
        out.Plain("\n");
    }

    void VisitMesh(Mesh& mesh) override
    {
        OpenMesh(m_run, mesh);
        Close(mesh);
        m_run.out.Plain("\n");
    }

    void VisitTriangleMesh(TriangleMesh& mesh) override
    {
        OpenMesh(m_run, mesh);
        Close(mesh);
    }

    void VisitPluginObject(PluginObject& object) override
    {
        PovText& out = m_run.out;
        const auto close = [&] {
            out.Indent();
            WritePovModifiers(m_run, object);
            out.Outdent();
            out.Plain("}}\n");
        };
        object.WritePov(
            m_run.IdentifierOf(object), [&](std::string_view text) { out.Append(text); }, close);
        m_run.ProgressStep();
    }

    void VisitUserObject(UserObject& object) override
    {
        OpenUserObject(m_run, object);
        Close(object);
    }

    void VisitObjectRef(ObjectRef& reference) override
    {
        PovText& out = m_run.out;
        const Object& target = *reference.GetTarget();
        const std::string label = ExportRun::LabelOf(reference);
        out.PovPrintf("object {{ // {} -> {}\n", label, CommentText(target.GetName()));
        out.Indent();
        out.PovPrintf("{}\n", m_run.IdentifierOf(target));
        if (reference.GetNoInherit()) {
            out.PovPrintf("// {} does not inherit transformations, so do \n", label);
            out.PovPrintf("// inverse transformations of {}\n", ExportRun::LabelOf(target));
            out.Indent();
            WritePovTransform(out, target);
            out.Outdent();
            out.PovPrintf("// Now write the regular transformations of {}\n", label);
        }
        Close(reference);
    }

private:
    /// `option`, when there is one, is a line of its own below the geometry.
    void WritePrimitive(const Object& object, std::string_view keyword, std::string_view geometry,
                        std::string_view option = {})
    {
        m_run.out.PovPrintf("{} {{ // {}\n", keyword, ExportRun::LabelOf(object));
        m_run.out.Indent();
        m_run.out.PovPrintf("{}\n", geometry);
        if (!option.empty())
            m_run.out.PovPrintf("{}\n", option);
        Close(object);
    }

    void Close(const Object& object)
    {
        WritePovModifiers(m_run, object);
        m_run.out.Outdent();
        m_run.out.PovPrintf("}}\n");
        m_run.ProgressStep();
    }

    ExportRun& m_run;
};

} // namespace

void WriteShape(ExportRun& run, Object& object)
{
    ShapeWriter writer(run);
    object.Accept(writer);
}

} // namespace zelto
