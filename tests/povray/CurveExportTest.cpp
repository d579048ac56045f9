// Sweeps, patches and texts as POV-Ray gets and renders them.

#include "PictureScene.h"
#include "foundation/log/Log.h"
#include "model/curves/SweepForm.h"
#include "povray/export/PovText.h"
#include "povray/export/objects/TextWriter.h"
#include "povray/export/objects/TriangleText.h"

#include <random>

namespace zelto::test {
namespace {

using enum SplineType;
using testing::HasSubstr;
using testing::Not;

constexpr int kOn = SweepNode::kOnCurve;

// The search resumes one character after each hit, so overlapping hits count too: "aa" is found
// twice in "aaa".
size_t Count(const std::string& text, const std::string& word)
{
    size_t count = 0;
    for (size_t at = text.find(word); at != std::string::npos; at = text.find(word, at + 1))
        ++count;
    return count;
}

// A closed linear outline in POV-Ray ends on its first point, so the square's 4 nodes become 5. A
// closed cubic one also needs a control point before and after it, hence 4 + 1 + 2 = 7. The curve
// of a lathe is open and needs no closing point.
TEST(CurveText, PrimitivesRepeatTheirNodesAsPovRayWantsThem)
{
    ExportScene scene;
    scene.Add<TranslationalSweep>("Bar");
    scene.Add<TaperingSweep>("Horn").SetSplineType(Cubic);
    scene.Add<RotationalSweep>("Vase", &scene.Add<Group>());
    scene.Update();
    const std::string text = scene.Export();
    EXPECT_THAT(text, HasSubstr("prism { // Bar\n  linear_sweep\n  linear_spline\n  -1.0,0.0\n  5  // control points\n"
                                "  <-1.0, -1.0>,\n  <1.0, -1.0>,\n  <1.0, 1.0>,\n  <-1.0, 1.0>,\n  <-1.0, -1.0>\n"
                                "  rotate -x*90\n"));
    EXPECT_THAT(text, HasSubstr("  conic_sweep\n  cubic_spline\n  0.0,1.0\n  7  // control points\n"
                                "  <1.0, 1.0>,\n  <-1.0, 1.0>,\n  <-1.0, -1.0>,\n  <1.0, -1.0>,\n"));
    EXPECT_THAT(text, HasSubstr("#declare Vase = lathe {\n  linear_spline\n  4  // control points\n"));
}

TEST(CurveText, TrianglesLieInAnIncludeFileWhereverTheSweepStands)
{
    PictureScene scene;
    // Gives the sweep as an Object so that it can go straight into AddReference and into the
    // pointer list further down.
    const auto bevelled = [&](const char* name, Group* parent = nullptr) -> Object& {
        auto& sweep = scene.Add<TranslationalSweep>(name, parent);
        sweep.SetBevelWidth(0.1);
        return sweep;
    };
    bevelled("Sq");
    Group& group = scene.Add<Group>();
    scene.AddReference(bevelled("Member", &group));
    scene.Add<Patch>({}, &group).CreateFlatSheet(1, 1);
    scene.AddReference(scene.Add<TrueType>({}, &group));
    Patch& tube = scene.Add<Patch>();
    tube.CreateCylinder2(1);
    // The braced list is evaluated from left to right before the loop body runs, so all three
    // targets are in the scene before the first of these references is added.
    for (Object* target : std::initializer_list<Object*>{&bevelled("Target"), &tube, &scene.Add<RotationalSweep>()})
        scene.AddReference(*target);
    // Takes the very name that the export would derive for the sweep "Target", in the way "Sq"
    // becomes "Sq_Raw", so the two must be kept apart for the scene to parse.
    scene.AddReference(scene.Add<Cube>("Target_Raw"));
    scene.Render();

    EXPECT_THAT(scene.Exported("demo.pov"),
                HasSubstr("// Include contains 'Sq'\n#include \"demo.in3\"\n\nobject {\n  Sq_Raw\n"));
    const std::string triangles = scene.Exported("demo.in3");
    EXPECT_THAT(triangles, HasSubstr("#declare Sq_Raw = union {\n"));
    // The counts fit a square with a bevel at both ends: 4 sides in 3 bands of 2 triangles make
    // 24, and 2 triangles for each of the 2 caps make 4. The leading space keeps " triangle" from
    // matching inside " smooth_triangle".
    EXPECT_EQ(Count(triangles, " smooth_triangle"), 24u);
    EXPECT_EQ(Count(triangles, " triangle"), 4u);
}

// With the apex at the origin, the line from there to a surface point lies in the surface itself.
// A correct normal is therefore perpendicular to the point's own position vector, and their dot
// product is 0 up to the rounding of the written digits.
TEST(CurveText, NormalsOfATaperStandOnTheLinesThroughItsApex)
{
    ExportScene scene;
    auto& horn = scene.Add<TaperingSweep>();
    horn.GetNodeList() = {{1, 0, kOn}, {1, -1}, {2, -1, kOn}, {3, 1}};
    horn.SetSplineType(Glyph);
    horn.SetBottomZ(0.5);
    scene.Update();
    scene.Export();

    int corners = 0;
    std::istringstream lines(scene.Exported("demo.in1"));
    for (std::string line; std::getline(lines, line);) {
        Vector3 at, normal;
        char mark;
        std::istringstream text(line);
        // Eats one punctuation character around each number, as in "<x, y, z>". It does not check
        // which character it was; a line of another form fails at the first number instead and is
        // passed over by the test of the stream below.
        const auto read = [&](Vector3& v) { text >> mark >> v.x >> mark >> v.y >> mark >> v.z >> mark; };
        read(at);
        text >> mark;
        read(normal);
        if (text) {
            EXPECT_NEAR(DotProduct(at, normal), 0, 1e-4) << line;
            ++corners;
        }
    }
    // Without this the test would also pass if no line had been recognised as a corner with its
    // normal.
    EXPECT_GT(corners, 30);
}

TEST(CurveText, AnIncludeFileThatCannotBeWrittenFailsTheExport)
{
    ExportScene scene;
    // A smooth lathe can go out as a primitive, like the Vase above. With smoothing off it needs
    // an include file, the one that is blocked here.
    scene.Add<RotationalSweep>().SetSmoothing(false);
    scene.Update();
    // A folder of the same name makes opening the file for writing fail, whatever rights the test
    // runs with.
    std::filesystem::create_directory(scene.state.PrintPathPOV + "demo.in1");
    SetLogFolder(scene.state.PrintPathPOV);
    ErrorLogEnabled = true;
    EXPECT_FALSE(ExportPovScene(scene.doc, "Demo.mdl", false));
    // The switch is global, so it is turned off again before the checks, or later tests would log
    // as well.
    ErrorLogEnabled = false;
    EXPECT_THAT(scene.user.messages, testing::ElementsAre(HasSubstr("writing the file demo.in1")));
    EXPECT_THAT(scene.Exported("Zelto.ERR"), HasSubstr("RSWEEP: Cannot open INC file " + scene.state.PrintPathPOV));
}

TEST(CurveText, CoordinatesOfTrianglesAreRoundedAsPrintfDoes)
{
    // Edge cases of rounding to five places: -1e-9 keeps its sign as -0.00000, 0.015625 is an
    // exact tie in binary and goes to the even digit, 0.01562, and 0.999996 carries over into
    // 1.00000.
    std::vector<double> values{0.0, -0.0, -1e-9, 0.000005, 0.015625, 0.999996, 999999.999996, 1e6, -1e30};
    // The exponent i % 9 - 2 runs from -2 to 6, so the values spread over nine magnitudes with
    // both signs.
    for (int i = 0; i < 2000; ++i)
        values.push_back(std::sin(i) * std::pow(10.0, i % 9 - 2));
    for (const double value : values) {
        PovText flat, smooth;
        const TriangleCorners corners{Vector3(value), Vector3(value), Vector3(value)};
        WriteUvTriangle(flat, corners, {});
        WriteSmoothTriangleRecord(smooth, corners, corners);
        // Flat triangles pad a coordinate to ten characters, smooth ones do not. The doubled brace
        // is fmt's way to write a single one.
        ASSERT_THAT(flat.GetText(), HasSubstr(fmt::format("{{ <{0:10.5f}, {0:10.5f}, {0:10.5f}>, <", value)));
        ASSERT_THAT(smooth.GetText(), HasSubstr(fmt::format("\n      <{0:.5f}, {0:.5f}, {0:.5f}>, <", value)));
    }
}

TEST(CurveText, StringsAreQuotedRunsAndCodes)
{
    // Printable ASCII goes into quoted runs, other characters become chr codes, and one beyond 16
    // bits becomes 65533, the replacement character. Escapes count towards the length of a run:
    // 127 doubled backslashes fill 254 characters, and the 128th starts a new run rather than
    // being split in half.
    const std::pair<std::string, std::string> cases[] = {
        {"", R"("")"},
        {"Grün", R"(concat("Gr", chr(252), "n" ))"},
        {"üü", "concat(chr(252),chr(252))"},
        {R"(C:\ "hi")", R"("C:\\ \"hi\"")"},
        {"a\u00a0€\U0001F600", R"(concat("a ", chr(8364),chr(65533)))"},
        {std::string(128, '\\'), "concat(\"" + std::string(254, '\\') + R"(", "\\" ))"},
    };
    for (const auto& [text, expression] : cases)
        EXPECT_EQ(MakePovTextString(text, false), expression);

    // Of the two pairs for 252 the second is used, and only its low byte is written: 0x19f becomes
    // 0x9f, which is 159. A mapped character is always written as a code, even the printable 35,
    // while the unmapped ö stays in quotes.
    const std::pair<uint16_t, uint16_t> mapping[] = {{252, 1}, {'"', 35}, {252, 0x19f}};
    EXPECT_EQ(MakePovTextString("ü\"ö", true, mapping), R"(concat(chr(159),chr(35), "ö" ))");
}

// Adds a sweep whose section and rotation have no symmetry, so that a mirrored or swapped axis
// shows up as a difference between the pictures. The type must be one of the sweeps, because the
// cast below is unchecked.
Sweep& AddLopsided(PictureScene& scene, ObjectType type, SplineType spline)
{
    auto& sweep = static_cast<Sweep&>(*scene.doc.AddTail(scene.doc.MakeObject(type)));
    scene.doc.GiveUniqueName(sweep, "Sweep");
    // The closed section is a loop around the origin. The open one is a profile that runs upwards
    // with x above 0, as x is the distance from the axis of a lathe.
    if (sweep.IsClosed())
        sweep.GetNodeList() = {{-1.4, -1, kOn}, {1.8, -1.2}, {0.5, 0.1, kOn}, {1, 1.5}, {-0.9, 0.9}};
    else
        sweep.GetNodeList() = {{0.2, -1.8, kOn}, {0.8, -1.2}, {1.6, -0.6, kOn}, {0.5, 0.4}, {1, 1.1}, {0.9, 1.6, kOn}};
    // A taper is a TranslationalSweep too and gets these heights, while for a lathe the cast gives
    // null.
    if (auto* closed = dynamic_cast<TranslationalSweep*>(&sweep)) {
        closed->SetBottomZ(0.3);
        closed->SetTopZ(1.3);
    }
    sweep.SetSplineType(spline);
    sweep.SetDivisions(8);
    sweep.SetRotationalDivisions(32);
    sweep.SetRotate(20, -15, 30);
    return sweep;
}

// The render covers the whole scene but the pane's mask just the one object, so nothing else may
// be in view. If POV-Ray gives no picture, the masks cannot agree either.
void ExpectPaneAndRenderAgree(PictureScene& scene, const Object& object, double overlap = 0.95)
{
    const Mask rendered = Covered(scene.Render());
    EXPECT_TRUE(Agree(rendered, scene.Cover(object), overlap));
}

struct SweepCase {
    std::string name;
    ObjectType type;
    SplineType spline;
    // Applied after AddLopsided, so it can override anything set there. The default changes
    // nothing, which lets a case be made from the first three fields alone.
    std::function<void(Sweep&)> change = [](Sweep&) {};
};

std::vector<SweepCase> MakeSweepCases()
{
    using enum ObjectType;
    const auto flat = [](Sweep& sweep) { sweep.SetSmoothing(false); };
    // Inside this function the bare name TranslationalSweep means the enumerator, hence the
    // qualified class name. The setters belong to that class, so the result must not be used on a
    // lathe.
    const auto set = [](void (zelto::TranslationalSweep::*setter)(double), double value) {
        // Captures by value, since the function is kept in a SweepCase and called long after this
        // one has returned.
        return [=](Sweep& sweep) { (static_cast<zelto::TranslationalSweep&>(sweep).*setter)(value); };
    };
    // So thin that little but its caps is seen. A star's middle is open.
    const auto star = [set, flat](Sweep& sweep) {
        // The top stays at the 1.3 from AddLopsided, so with the bottom at 1.25 the star is only
        // 0.05 thick.
        sweep.GetNodeList() = {{0, 1.6}, {-1, -1.3}, {1.6, 0.5}, {-1.6, 0.5}, {1, -1.3}};
        set(&zelto::TranslationalSweep::SetBottomZ, 1.25)(sweep);
        flat(sweep);
    };
    // The heights are to be read against the 0.3 to 1.3 from AddLopsided: a top of -1 or a bottom
    // of 1.8 turns the order round, and a taper from -1 to 1.3 passes through its apex at 0.
    std::vector<SweepCase> cases = {
        {"CrossingItself", TranslationalSweep, Linear, star},
        {"TaperCrossingItself", TaperingSweep, Linear, star},
        {"Bevel", TranslationalSweep, Cubic, set(&zelto::TranslationalSweep::SetBevelWidth, 0.3)},
        {"NegativeBevel", TranslationalSweep, Glyph, set(&zelto::TranslationalSweep::SetBevelWidth, -0.5)},
        {"TopBelowBottom", TranslationalSweep, Linear, set(&zelto::TranslationalSweep::SetTopZ, -1)},
        {"FlatTaper", TaperingSweep, Quadratic, flat},
        {"TaperUpsideDown", TaperingSweep, Cubic, set(&zelto::TranslationalSweep::SetBottomZ, 1.8)},
        {"DoubleCone", TaperingSweep, Cubic, set(&zelto::TranslationalSweep::SetBottomZ, -1)},
        {"ApexOnTop", TaperingSweep, Glyph,
         [set](Sweep& sweep) {
             set(&zelto::TranslationalSweep::SetBottomZ, 1.3)(sweep);
             set(&zelto::TranslationalSweep::SetTopZ, 0)(sweep);
         }},
        {"LinearThroughItsStart", TranslationalSweep, Linear,
         [](Sweep& sweep) { sweep.GetNodeList()[1] = sweep.GetNodeList()[0]; }},
        {"LinearWithTwoDoubleNodes", TranslationalSweep, Linear,
         [](Sweep& sweep) {
             // Two pairs of neighbours coincide. A linear prism takes a point equal to its first
             // as the end of an outline, so the pair at the start would close it at once if
             // written as it stands.
             sweep.GetNodeList() = {{-1, -1}, {-1, -1}, {2, -1}, {2, -1}, {1, 1}, {-1, 1}};
         }},
        {"ThreeCubicNodes", TranslationalSweep, Cubic,
         [](Sweep& sweep) {
             // A cubic segment is shaped by four nodes in a row. Going round a loop of three, the
             // fourth is the first again.
             sweep.GetNodeList() = {{-1, -1}, {2, -1}, {0, 1}};
         }},
        {"FlatLathe", RotationalSweep, Cubic, flat},
        {"LatheAcrossItsAxis", RotationalSweep, Cubic,
         [](Sweep& sweep) {
             // No node has a negative x, but the curve does: halfway between the two nodes on the
             // axis it is at (-2 + 9 * 0 + 9 * 0 - 2) / 16 = -0.25.
             sweep.GetNodeList() = {{1, -2}, {2, -1.5}, {0, -0.5}, {0, 0.5}, {2, 1.5}, {1, 2}};
         }},
        // No node lies there, but all of the curve does.
        {"LatheLeftOfItsAxis", RotationalSweep, Cubic,
         [](Sweep& sweep) {
             // The only segment runs between the two middle nodes, both on the axis. Halfway its x
             // is (-12 - 12) / 16 = -1.5.
             sweep.GetNodeList() = {{12, -1.5}, {0, -1.5}, {0, 1.5}, {12, 1.5}};
         }},
        {"BowlFromAbove", RotationalSweep, Linear,
         [](Sweep& sweep) {
             sweep.GetNodeList() = {{0, -1}, {1, -1}, {1.8, 0}, {2, 1}};
             sweep.SetRotate(-57, 0, -27);
             sweep.SetScale(Vector3(0.7));
         }},
    };
    for (const ObjectType type : {TranslationalSweep, TaperingSweep, RotationalSweep}) {
        // The number of the spline type keeps the names of the 3 * 4 generated cases apart; gtest
        // demands unique names.
        for (const SplineType spline : {Linear, Quadratic, Cubic, Glyph})
            cases.push_back({fmt::format("{}{}", GetTypeInfo(type).shortName, int(spline)), type, spline});
    }
    return cases;
}

class SweepPicture : public testing::TestWithParam<SweepCase> {};

TEST_P(SweepPicture, CoversWhatThePanesShow)
{
    PictureScene scene;
    Sweep& sweep = AddLopsided(scene, GetParam().type, GetParam().spline);
    GetParam().change(sweep);
    ExpectPaneAndRenderAgree(scene, sweep);
}

INSTANTIATE_TEST_SUITE_P(Curves, SweepPicture, testing::ValuesIn(MakeSweepCases()),
                         [](const auto& info) { return info.param.name; });

TEST(CurvePicture, AQuadraticLatheHasNoHolesWhereItIsSeenLevel)
{
    PictureScene scene;
    // From here the view is level with the middle of the lathe, so rays cross its axis almost at
    // right angles. The two middle nodes share x = 1.5 and put an upright stretch of wall in their
    // way.
    scene.camera.SetPosition({0, -12, 0});
    auto& lathe = scene.Add<RotationalSweep>();
    lathe.GetNodeList() = {{1.4, -1.5}, {1.5, -0.5}, {1.5, 0.5}, {0.7, 1.5}};
    lathe.SetSplineType(Quadratic);
    ExpectPaneAndRenderAgree(scene, lathe);
}

TEST(CurvePicture, ABentPatchCoversWhatThePanesShow)
{
    PictureScene scene;
    Patch& patch = scene.Add<Patch>();
    patch.CreateFlatSheet(2, 1);
    patch.GetPoint(2).position.z = 3;
    patch.GetPoint(27).position.z = 1.5;
    // The points were moved through references, which tells the patch nothing, so it must be
    // brought up to date before it is drawn or exported.
    patch.UpdateDependentPoints();
    patch.SetScale(Vector3(0.6));
    ExpectPaneAndRenderAgree(scene, patch);
}

TEST(CurvePicture, KernedTextCoversWhatThePanesShow)
{
    for (const double depth : {0.1, -0.8}) {
        PictureScene scene;
        TrueType& text = scene.Add<TrueType>();
        text.SetText("AVATÉ\u00a0LY");
        text.SetDepth(depth);
        text.SetScale(1, 3, 1);
        text.SetRotate(-57, 0, -27);
        text.SetTranslate(-2.1, -1.3, -0.8);
        // Thin strokes consist mostly of edge, where two ways of drawing differ, so less overlap
        // is asked for than with solid shapes.
        ExpectPaneAndRenderAgree(scene, text, 0.8);
    }
}

// Puts awkward shapes into a group far out of view and leaves only a sphere to be seen. A single
// shape that POV-Ray rejects stops the whole render, and the sphere would then be missing from the
// picture.
TEST(CurvePicture, NoShapeCostsTheRender)
{
    PictureScene scene;
    const Sphere& sphere = scene.Add<Sphere>();
    Group& away = scene.Add<Group>();
    away.SetTranslate(0, 0, 100);

    for (const SplineType type : {Linear, Quadratic, Cubic}) {
        for (int pair = 0; pair < 4; ++pair) {
            auto& sweep = scene.Add<TranslationalSweep>({}, &away);
            sweep.SetSplineType(type);
            // The extra node is 1e-7 beside an existing one. It follows the last node and precedes
            // the first, so for pair 3 and pair 0 it nearly meets a neighbour, and for the others
            // the outline returns to an earlier node.
            sweep.GetNodeList().push_back(sweep.GetNodeList()[pair]);
            sweep.GetNodeList().back().x += 1e-7;
            EXPECT_EQ(IsExportedAsPrimitive(sweep), type == Linear);
        }
    }
    scene.Add<RotationalSweep>({}, &away).GetNodeList()[1].x = -1;
    // The default height runs from 0 to 1, so a bottom of 1 leaves this taper and the next sweep
    // without any.
    scene.Add<TaperingSweep>({}, &away).SetBottomZ(1);
    scene.Add<TranslationalSweep>({}, &away).SetBottomZ(1);
    // A cubic curve needs four nodes and this one has lost a node. The reference checks that what
    // points to such a shape does not break the scene either.
    auto& tooShort = scene.Add<RotationalSweep>({}, &away);
    tooShort.GetNodeList().pop_back();
    tooShort.SetSplineType(Cubic);
    scene.AddReference(tooShort);
    for (const bool smoothing : {false, true}) {
        auto& onTheAxis = scene.Add<RotationalSweep>({}, &away);
        onTheAxis.GetNodeList() = {{0, 0}, {0, 1}, {0, 1}};
        onTheAxis.SetSmoothing(smoothing);
    }
    scene.Add<Patch>({}, &away);
    Patch& crumpled = scene.Add<Patch>({}, &away);
    crumpled.CreateFlatSheet(1, 1);
    crumpled.MarkAll();
    crumpled.SetMarkedCoordinates(0, 0, 0);

    // Starts with the signature of an OpenType font, but the zeros after it describe no tables.
    // Besides it, an empty name and a folder are tried as font files.
    WriteFile(scene.home.File("no.otf"), "OTTO" + std::string(100, '\0'));
    for (const std::string& font : {std::string(), scene.home.File("no.otf"), scene.home.Path()})
        scene.Add<TrueType>({}, &away).SetFontFile(font);
    for (const std::string& words : std::vector<std::string>{"", " ", "C:\\", "say \"hi\"", std::string(200, '\\'),
                                                             "\U0001F600", "a\nb", "Привет €"})
        scene.Add<TrueType>({}, &away).SetText(words);
    auto& flat = scene.Add<TrueType>({}, &away);
    flat.SetDepth(0);
    flat.SetText("Grün");
    flat.SetRemap(true);

    ExpectPaneAndRenderAgree(scene, sphere, 0.9);
    EXPECT_THAT(scene.Exported("demo.pov"), Not(HasSubstr("no.otf")));

    // Added after the render, because POV-Ray stops at a font it cannot find. A font that is
    // merely unknown here keeps its name in the export, unlike the unreadable no.otf.
    scene.Add<TrueType>().SetFontFile("unheard.ttf");
    scene.Update();
    EXPECT_THAT(scene.Export(),
                HasSubstr("  ttf    \"unheard.ttf\",\n  \"Text\",\n  1.0,  // Depth\n  <0.0,   0.0, 0.0> // Offset\n"));
}

// Snapped to a coarse grid, nodes fall on each other, on one line and on the axis in every way.
TEST(CurvePicture, NoSnappedSectionCostsTheRender)
{
    PictureScene scene;
    const Sphere& sphere = scene.Add<Sphere>();
    Group& away = scene.Add<Group>();
    away.SetTranslate(0, 0, 100);

    // The default seed gives the same sequence in every run, so a failure can be repeated. Adding
    // or reordering calls of below changes all sections after that point.
    std::minstd_rand random;
    const auto below = [&](int end) { return static_cast<int>(random() % end); };
    for (int i = 0; i < 300; ++i) {
        // The cast gives both branches the common type Sweep; the inner branches meet at
        // TranslationalSweep, the base of the taper.
        Sweep& sweep = i % 3 == 0   ? static_cast<Sweep&>(scene.Add<RotationalSweep>({}, &away))
                       : i % 3 == 1 ? scene.Add<TranslationalSweep>({}, &away)
                                    : scene.Add<TaperingSweep>({}, &away);
        // Two to six nodes on a grid of 3 by 2 places, so coinciding nodes and nodes in line are
        // frequent, and x = 0 puts them on the axis of a lathe.
        sweep.GetNodeList().resize(2 + below(5));
        for (SweepNode& node : sweep.GetNodeList())
            node = {1.0 * below(3), 1.0 * below(2), kOn * below(2)};
        sweep.SetSplineType(static_cast<SplineType>(1 + below(4)));
        sweep.SetSmoothing(below(4) > 0);
        sweep.SetDivisions(1 + below(2));
        sweep.SetRotationalDivisions(3);
        if (auto* closed = dynamic_cast<TranslationalSweep*>(&sweep)) {
            // Bottom 0 or 1 against top 0 to 3 includes sweeps of no height and, with 1 and 0, one
            // upside down.
            closed->SetBottomZ(below(2));
            closed->SetTopZ(below(4));
            closed->SetBevelWidth(below(4) == 0 ? 0.5 : 0.0);
        }
    }
    ExpectPaneAndRenderAgree(scene, sphere, 0.9);
}

} // namespace
} // namespace zelto::test
