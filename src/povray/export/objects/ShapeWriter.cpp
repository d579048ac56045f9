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

/// What nearly every statement ends with.
void Close(ExportRun& run, const Object& object)
{
    WritePovModifiers(run, object);
    run.out.Outdent();
    run.out.PovPrintf("}}\n");
    run.ProgressStep();
}

/// `option`, when there is one, is a line of its own below the geometry.
void WritePrimitive(ExportRun& run, const Object& object, std::string_view keyword, std::string_view geometry,
                    std::string_view option = {})
{
    run.out.PovPrintf("{} {{ // {}\n", keyword, ExportRun::LabelOf(object));
    run.out.Indent();
    run.out.PovPrintf("{}\n", geometry);
    if (!option.empty())
        run.out.PovPrintf("{}\n", option);
    Close(run, object);
}

void WriteTorus(ExportRun& run, const Torus& torus)
{
    // Of a torus that is next to a sphere POV-Ray renders mere specks.
    if (torus.GetMajorRadius() < 0.001 * torus.GetMinorRadius())
        return WritePrimitive(run, torus, "sphere", fmt::format("<0,0,0>, {}", PovNumber(torus.GetOuterRadius())));
    WritePrimitive(
        run, torus, "torus",
        fmt::format("{}, {}  rotate -x*90", PovNumber(torus.GetMajorRadius()), PovNumber(torus.GetMinorRadius())),
        torus.GetSturm() ? "sturm" : "");
}

void WriteHeightField(ExportRun& run, const HeightField& field)
{
    PovText& out = run.out;
    if (field.GetParent())
        out.Plain("#declare {} = object {{ \n", run.IdentifierOf(field));
    else
        out.Plain("object {{   // {}\n", ExportRun::LabelOf(field));
    out.Indent();
    out.PovPrintf("height_field {{\n");
    out.Indent();
    out.PovPrintf("{} {}\n", ImageTypeOf(field.GetImageFile()),
                  PovFileName(run.files.Resolve(FileKind::HeightField, field.GetImageFile())));
    out.PovPrintf("water_level {}\n", PovNumber(field.GetWaterLevel()));
    if (field.GetSmooth())
        out.PovPrintf("smooth\n");
    out.Outdent();
    out.PovPrintf("}}\n");
    out.PovPrintf("rotate    <-90, 0, 0> // Turn onto XY plane. Now points along -Z\n");
    out.PovPrintf("scale     <  2, 2,-2> // Scale to Cube size. Now points along +Z\n");
    out.PovPrintf("translate < -1,-1,-1> // Center around origin\n");
    Close(run, field);
}

void WriteBlob(ExportRun& run, const Blob& blob)
{
    // POV-Ray refuses a blob without components, but takes an empty union.
    PovText& out = run.out;
    const bool isEmpty = blob.GetComponents().empty();
    const char* keyword = isEmpty ? "union" : "blob";
    if (blob.GetParent())
        out.Plain("#declare {} = {} {{\n", run.IdentifierOf(blob), keyword);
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
    Close(run, blob);
    out.Plain("\n");
}

void WritePluginObject(ExportRun& run, const PluginObject& object)
{
    PovText& out = run.out;
    const auto close = [&] {
        out.Indent();
        WritePovModifiers(run, object);
        out.Outdent();
        out.Plain("}}\n");
    };
    object.WritePov(
        run.IdentifierOf(object), [&](std::string_view text) { out.Append(text); }, close);
    run.ProgressStep();
}

/// All that the export knows of each kind of object.
class ShapeVisitor : public Visitor {
public:
    explicit ShapeVisitor(ObjectForm form) : m_form(form) {}

    Shape shape;

    void VisitCube(Cube& cube) override
    {
        shape.write = [&cube](ExportRun& run) { WritePrimitive(run, cube, "box", "<-1, -1, -1>, <1, 1, 1>"); };
    }

    void VisitSphere(Sphere& sphere) override
    {
        shape.write = [&sphere](ExportRun& run) { WritePrimitive(run, sphere, "sphere", "<0,0,0>,1"); };
    }

    void VisitCylinder(Cylinder& cylinder) override
    {
        shape.write = [&cylinder](ExportRun& run) {
            WritePrimitive(run, cylinder, "cylinder",
                           cylinder.GetOpen() ? "<0,0,1>, <0,0,0>, 1 open" : "<0,0,1>, <0,0,0>, 1 ");
        };
    }

    void VisitCone(Cone& cone) override
    {
        shape.write = [&cone](ExportRun& run) {
            const std::string lower = PovNumber(cone.GetLowerRadius()), upper = PovNumber(cone.GetUpperRadius());
            WritePrimitive(run, cone, "cone", fmt::format("<0,0,0>, {}, <0,0,1>, {}", lower, upper),
                           cone.GetOpen() ? "open" : "");
        };
    }

    void VisitTorus(Torus& torus) override
    {
        shape.write = [&torus](ExportRun& run) { WriteTorus(run, torus); };
    }

    void VisitPlane(Plane& plane) override
    {
        shape.write = [&plane](ExportRun& run) { WritePrimitive(run, plane, "plane", "z,0"); };
    }

    void VisitDisc(Disc& disc) override
    {
        shape.write = [&disc](ExportRun& run) {
            const std::string hole = disc.GetInnerRadius() > 0.0 ? ", " + PovNumber(disc.GetInnerRadius()) : "";
            WritePrimitive(run, disc, "disc", "<0,0,0>, <0,0,1>, 1.0" + hole);
        };
    }

    void VisitSuperQuad(SuperQuad& superQuad) override
    {
        shape.write = [&superQuad](ExportRun& run) {
            const std::string eastWest = PovNumber(superQuad.GetEastWest()),
                              northSouth = PovNumber(superQuad.GetNorthSouth());
            WritePrimitive(run, superQuad, "superellipsoid", fmt::format("<{}, {}>", eastWest, northSouth));
        };
    }

    void VisitSweep(Sweep& sweep) override
    {
        shape.opens = Shape::Opens::AfterFiles;
        shape.countSteps = [&sweep] { return CountSweepSteps(sweep); };
        shape.isVoid = [&sweep](ExportRun&) { return sweep.GetCurrentWire().IsEmpty(); };
        shape.write = [&sweep](ExportRun& run) {
            OpenSweep(run, sweep);
            Close(run, sweep);
        };
    }

    void VisitPatch(Patch& patch) override
    {
        shape.opens = Shape::Opens::Itself;
        shape.countSteps = [&patch] { return static_cast<int>(patch.GetSubPatches().size()); };
        shape.isVoid = [&patch, form = m_form](ExportRun&) {
            return form == ObjectForm::WithoutPatches || patch.GetCurrentWire().IsEmpty();
        };
        shape.write = [&patch](ExportRun& run) {
            OpenPatch(run, patch);
            Close(run, patch);
        };
    }

    void VisitTrueType(TrueType& text) override
    {
        shape.isVoid = [&text](ExportRun&) { return HasUnusableFont(text); };
        shape.write = [&text](ExportRun& run) {
            OpenText(run, text);
            Close(run, text);
            run.out.Plain("\n");
        };
    }

    void VisitHeightField(HeightField& field) override
    {
        shape.opens = Shape::Opens::Itself;
        shape.isVoid = [&field](ExportRun&) { return field.GetImageFile().empty(); };
        shape.write = [&field](ExportRun& run) { WriteHeightField(run, field); };
    }

    void VisitBlob(Blob& blob) override
    {
        shape.opens = Shape::Opens::Itself;
        shape.write = [&blob](ExportRun& run) { WriteBlob(run, blob); };
    }

    void VisitMesh(Mesh& mesh) override
    {
        shape.opens = Shape::Opens::Itself;
        shape.countSteps = [&mesh] { return CountMeshSteps(mesh); };
        shape.isVoid = [&mesh](ExportRun& run) { return !HasTriangleToWrite(run, mesh); };
        shape.write = [&mesh](ExportRun& run) {
            OpenMesh(run, mesh);
            Close(run, mesh);
            run.out.Plain("\n");
        };
    }

    void VisitTriangleMesh(TriangleMesh& mesh) override
    {
        shape.opens = Shape::Opens::AfterFiles;
        shape.countSteps = [&mesh] { return CountMeshSteps(mesh); };
        shape.isVoid = [&mesh](ExportRun&) { return !HasTriangleToWrite(mesh); };
        shape.explainVoid = [&mesh] {
            return fmt::format("// Trianglemesh {}: triangles not loaded.\n", CommentText(mesh.GetName()));
        };
        shape.write = [&mesh](ExportRun& run) {
            OpenMesh(run, mesh);
            Close(run, mesh);
        };
    }

    void VisitPluginObject(PluginObject& object) override
    {
        shape.opens = Shape::Opens::Itself;
        shape.isVoid = [&object](ExportRun&) { return !object.CanWritePov(); };
        shape.explainVoid = [&object] {
            return fmt::format("// Error: The plugin of '{}' writes no POV-Ray text!\n", ExportRun::LabelOf(object));
        };
        shape.write = [&object](ExportRun& run) { WritePluginObject(run, object); };
    }

    void VisitUserObject(UserObject& object) override
    {
        shape.opens = Shape::Opens::AfterFiles;
        shape.isVoid = [&object](ExportRun&) { return !FindObstacle(object).empty(); };
        shape.explainVoid = [&object] { return fmt::format("// Error: {}\n", FindObstacle(object)); };
        shape.write = [&object](ExportRun& run) {
            OpenUserObject(run, object);
            Close(run, object);
        };
    }

    void VisitObjectRef(ObjectRef& reference) override
    {
        shape.write = [&reference, form = m_form](ExportRun& run) {
            WriteReference(run, reference, run.IdentifierOf(*reference.GetTarget(), form));
        };
    }

private:
    const ObjectForm m_form;
};

} // namespace

Shape ShapeOf(Object& object, ObjectForm form)
{
    ShapeVisitor visitor(form);
    visitor.shape.countSteps = [&object] { return object.Supports(Capability::Primitives); };
    visitor.shape.isVoid = [](ExportRun&) { return false; };
    visitor.shape.explainVoid = [] { return std::string(); };
    visitor.shape.write = [](ExportRun&) {};
    object.Accept(visitor);
    return std::move(visitor.shape);
}

void WriteReference(ExportRun& run, const ObjectRef& reference, const std::string& targetName)
{
    PovText& out = run.out;
    const Object& target = *reference.GetTarget();
    const std::string label = ExportRun::LabelOf(reference);
    out.PovPrintf("object {{ // {} -> {}\n", label, CommentText(target.GetName()));
    out.Indent();
    out.PovPrintf("{}\n", targetName);
    if (reference.GetNoInherit()) {
        out.PovPrintf("// {} does not inherit transformations, so do \n", label);
        out.PovPrintf("// inverse transformations of {}\n", ExportRun::LabelOf(target));
        out.Indent();
        WritePovTransform(out, target);
        out.Outdent();
        out.PovPrintf("// Now write the regular transformations of {}\n", label);
    }
    Close(run, reference);
}

} // namespace zelto
