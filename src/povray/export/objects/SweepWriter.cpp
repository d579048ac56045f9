#include "povray/export/objects/SweepWriter.h"

#include "model/curves/SweepForm.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/sweeps/TranslationalSweep.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/SetOperation.h"
#include "povray/export/objects/SweepTriangles.h"
#include "povray/export/objects/TriangleText.h"

#include <algorithm>
#include <array>
#include <set>
#include <tuple>
#include <utility>
#include <vector>

namespace zelto {

namespace {

constexpr const char* kSplineKeywords[] = {"linear_spline", "quadratic_spline", "cubic_spline"};

/// The lines around the triangles of one kind of sweep.
struct TriangleForm {
    ObjectType type;
    const char* logTag;
    const char* comment; ///< "{}" is the sweep's name.
    const char* afterInclude;
    const char* opening;
    const char* afterHeader;
    const char* closing;
};

constexpr TriangleForm kTriangleForms[] = {
    {ObjectType::TranslationalSweep, "TSWEEP", "// Include contains '{}'\n", "\n", "object {{\n", "//\n\n", "}\n\n"},
    {ObjectType::RotationalSweep, "RSWEEP", "//\n// Include file contains '{}'\n//\n", "", "object {{   // {}\n",
     "//\n", "}\n"},
    {ObjectType::TaperingSweep, "CSWEEP", "// The following include file contains the definition for {}\n", "",
     "object {{   // {}\n", "\n", "}\n"},
};

/// In millionths, so that those of equal direction are equal. Its two ends count as one.
using RoundedAxis = std::array<double, 3>;

/// The axis of a lathe that the matrix places.
RoundedAxis AxisOf(const Matrix4& placement)
{
    const Vector3 axis = CrossProduct(placement.Row(0), placement.Row(1)).Normalized() * 1e6;
    const RoundedAxis rounded{std::round(axis.x), std::round(axis.y), std::round(axis.z)};
    return std::max(rounded, {-rounded[0], -rounded[1], -rounded[2]});
}

/// Those that the scene gives the lathe in set operations, in an order that Undo keeps.
std::set<RoundedAxis> FindAxesInOperations(const ExportRun& run, const Sweep& lathe)
{
    struct Place {
        const Object* object; ///< The lathe, or what shows it.
        Matrix4 placement;    ///< Of the lathe, before the object's own.
        bool isOperand;
    };
    // Those of one axis count once, since references to groups of references may make millions.
    constexpr size_t kMostPlaces = 10'000;
    std::set<std::tuple<const Object*, RoundedAxis, bool>> known;
    std::set<RoundedAxis> axes;
    std::vector<Place> places{{&lathe, {}, false}};
    while (!places.empty() && known.size() < kMostPlaces) {
        const auto [object, before, isOperand] = places.back();
        places.pop_back();
        if (!known.emplace(object, AxisOf(before), isOperand).second)
            continue;
        const Matrix4 placed = before * object->GetLocalMatrix();
        if (const Group* group = object->GetParentGroup(); !group) {
            if (isOperand && object->IsExported())
                axes.insert(AxisOf(placed));
        } else if (TakesPart(*group, *object)) {
            places.push_back({group, placed, isOperand || OperationOf(*group) != CsgOperation::Union});
        }
        for (const ObjectRef* reference : run.GetReferencesTo(*object))
            places.push_back({reference, reference->GetNoInherit() ? before : placed, isOperand});
    }
    return axes;
}

/// A lathe may be open above and below, so POV-Ray has to look for its inside across the axis. It takes the vector as a
/// direction of the scene, whatever turns the lathe. Where that has more than two directions, perhaps none is across
/// all: then a slanting one serves at least lathes that reach far beyond what they cut.
std::string InsideVectorAcross(const ExportRun& run, const Sweep& lathe)
{
    std::vector<Vector3> axes;
    for (const auto& [x, y, z] : FindAxesInOperations(run, lathe))
        axes.push_back(Vector3(x, y, z).Normalized());
    if (axes.empty())
        axes.emplace_back(0, 0, 1);

    const Vector3 first = axes.front();
    const auto likeness = [&](const Vector3& axis) { return std::abs(DotProduct(first, axis)); };
    const Vector3 other = *std::ranges::min_element(axes, {}, likeness);
    const Vector3 across = other == first ? Vector3(0, 0, 1) : CrossProduct(first, other).Normalized();
    const Vector3 odd = across + Vector3(0.0104, 0.017, 0); // as `kInsideVector`
    const Vector3 vector = (odd - first * DotProduct(odd, first)).Normalized();
    const auto isAcross = [&](const Vector3& axis) { return std::abs(DotProduct(vector, axis)) < 0.1; };
    return "inside_vector " + PovVector(std::ranges::all_of(axes, isAcross) ? vector : Vector3(0.52, 0.85, 0));
}

void WriteInclude(ExportRun& run, const Sweep& sweep, const TriangleForm& form, const TextSink& write)
{
    bool isOpen = false;
    const auto open = [&](const char* keyword) {
        if (!std::exchange(isOpen, true))
            write(
                fmt::format("//\n// Include file for POV-Ray V3.5 Scene {}\n// Contains '{}'\n{}#declare {} = {} {{\n",
                            CommentText(run.files.sceneName), ExportRun::LabelOf(sweep), form.afterHeader,
                            run.RawIdentifierOf(sweep), keyword));
    };
    const bool isMesh = sweep.GetType() == ObjectType::TaperingSweep || run.NeedsInside(sweep) ||
                        HasMappedTriangles(sweep) || (!sweep.IsClosed() && !sweep.GetSmoothing());
    PovText triangles;
    const auto handOn = [&] {
        if (triangles.GetText().empty())
            return;
        open(isMesh ? "mesh" : "union");
        if (run.numbers.Check(sweep.GetName(), triangles.GetText()))
            write(triangles.GetText());
        triangles.Clear();
    };
    WritePovTriangles(triangles, sweep, [&] {
        handOn();
        run.ProgressStep();
    });
    handOn();
    if (isOpen && run.NeedsInside(sweep))
        write(fmt::format("    {}\n", sweep.IsClosed() ? std::string(kInsideVector) : InsideVectorAcross(run, sweep)));
    open("union"); // POV-Ray refuses a mesh without triangles, but takes an empty union
    write(form.closing);
}

void OpenTriangleForm(ExportRun& run, const Sweep& sweep)
{
    const TriangleForm& form = *std::ranges::find(kTriangleForms, sweep.GetType(), &TriangleForm::type);
    MeshInclude& include = run.files.AddMeshInclude(form.logTag);
    include.writeRest = [&run, &sweep, &form](const TextSink& write) { WriteInclude(run, sweep, form, write); };

    const std::string label = ExportRun::LabelOf(sweep);
    run.out.Plain(fmt::runtime(form.comment), label);
    run.out.Plain("#include {}\n{}", PovFileName(include.name), form.afterInclude);
    if (run.MustDeclare(sweep))
        run.out.Plain("#declare {} = object {{\n", run.IdentifierOf(sweep));
    else
        run.out.Plain(fmt::runtime(form.opening), label);
    run.out.Indent();
    run.out.PovPrintf("{}\n", run.RawIdentifierOf(sweep));
}

/// The nodes as POV-Ray wants them: a prism repeats some, to shape its ends and to close.
std::vector<Vector3> ListControlPoints(const Sweep& sweep)
{
    const int count = sweep.GetNodeCount();
    const bool isConic = sweep.GetType() == ObjectType::TaperingSweep;
    const int direction = isConic && sweep.GetSplineType() != SplineType::Quadratic ? -1 : 1;
    const int first = sweep.IsClosed() ? 1 - static_cast<int>(sweep.GetSplineType()) : 0;

    std::vector<Vector3> points;
    for (int place = first; place < count + sweep.IsClosed(); ++place) {
        const SweepNode& node = sweep.GetNodeList()[(place * direction + count) % count];
        points.push_back(isConic ? Vector3(node.y, node.x, 0.0) : node.GetPosition());
    }
    return points;
}

void OpenPrimitive(ExportRun& run, const Sweep& sweep)
{
    PovText& out = run.out;
    const char* keyword = sweep.IsClosed() ? "prism" : "lathe";
    if (run.MustDeclare(sweep))
        out.Plain("#declare {} = {} {{\n", run.IdentifierOf(sweep), keyword);
    else
        out.Plain("{} {{ // {}\n", keyword, ExportRun::LabelOf(sweep));
    out.Indent();

    const bool isLinear = sweep.GetType() == ObjectType::TranslationalSweep;
    if (sweep.IsClosed())
        out.PovPrintf("{}\n", isLinear ? "linear_sweep" : "conic_sweep");
    out.PovPrintf("{}\n", kSplineKeywords[static_cast<int>(sweep.GetSplineType()) - 1]);
    if (const auto* prism = dynamic_cast<const TranslationalSweep*>(&sweep)) {
        out.PovPrintf("{},{}\n", PovNumber(isLinear ? 0.0 - prism->GetTopZ() : prism->GetBottomZ()),
                      PovNumber(isLinear ? 0.0 - prism->GetBottomZ() : prism->GetTopZ()));
    }

    const std::vector<Vector3> points = ListControlPoints(sweep);
    out.PovPrintf("{}  // control points\n", points.size());
    for (const Vector3& point : points)
        out.PovPrintf("<{}, {}>{}\n", PovNumber(point.x), PovNumber(point.y), &point == &points.back() ? "" : ",");
    // Without it such a lathe has holes where it is seen level.
    if (!sweep.IsClosed() && sweep.GetSplineType() == SplineType::Quadratic)
        out.PovPrintf("sturm\n");
    out.PovPrintf("rotate {}\n", isLinear ? "-x*90" : "<90,0,90>");
}

} // namespace

void OpenSweep(ExportRun& run, const Sweep& sweep)
{
    if (IsExportedAsPrimitive(sweep))
        OpenPrimitive(run, sweep);
    else
        OpenTriangleForm(run, sweep);
}

int CountSweepSteps(const Sweep& sweep)
{
    return 1 + (IsExportedAsPrimitive(sweep) ? 0 : static_cast<int>(sweep.MakeCurve().size()));
}

} // namespace zelto
