// What Evaluate shows of machined parts, against povray's picture of the CSG object itself.

#include "PictureScene.h"
#include "materials/CTexFabrik.h"
#include "materials/nodes/structure/TextNodes.h"

namespace zelto::test {
namespace {

constexpr double kSameColor = 40;
const Vector3 kSky(0, 0, 255);

struct CsgPicture : PictureScene {
    CsgPicture()
    {
        state.WireframeDivs.fill(96);
        AddMaterial("Steel", {.color = {0.8, 0.8, 0.8}});
        Add<Light>().SetTranslate(-3, -12, 10);
        part.SetTexture("Steel");
    }

    CSG& AddCsg(CsgOperation operation, Group* parent)
    {
        CSG& csg = Add<CSG>({}, parent);
        csg.SetOperation(operation);
        return csg;
    }

    void AddBox(CSG& csg, const Vector3& low, const Vector3& high)
    {
        Cube& box = Add<Cube>({}, &csg);
        box.SetScale((high - low) / 2);
        box.SetTranslate((low + high) / 2);
    }

    /// Along z, or turned about the x axis.
    void AddRod(CSG& csg, double radius, double length, const Vector3& from, double turn = 0)
    {
        Cylinder& rod = Add<Cylinder>({}, &csg);
        rod.SetScale(radius, radius, length);
        rod.SetRotate(turn, 0, 0);
        rod.SetTranslate(from);
    }

    void AddCone(CSG& csg, double radiusBelow, double radiusAbove, double length, const Vector3& from)
    {
        Cone& cone = Add<Cone>({}, &csg);
        cone.SetLowerRadius(radiusBelow);
        cone.SetUpperRadius(radiusAbove);
        cone.SetScale(1, 1, length);
        cone.SetTranslate(from);
    }

    void AddRing(CSG& csg, double inside, double outside, double depth)
    {
        CSG& ring = AddCsg(CsgOperation::Difference, &csg);
        AddRod(ring, outside, 1, {0, 0, -depth});
        AddRod(ring, inside, 3, {0, 0, -1});
    }

    /// A thin wall, and a window in it that is just as deep.
    void AddWall()
    {
        AddBox(body, {-2, -0.05, -1}, {2, 0.05, 1});
        AddBox(part, {-1, -0.05, -0.5}, {0.5, 0.05, 0.6});
    }

    void AddReference(Group& group, Object& target, const Vector3& place = {})
    {
        ObjectRef& reference = PictureScene::AddReference(target, {}, &group);
        reference.SetTranslate(place.x, place.y, place.z);
    }

    /// Hidden: an opening as deep as the wall, and a sill that ends within it.
    Group& AddStencil()
    {
        CSG& stencil = AddCsg(CsgOperation::Union, nullptr);
        stencil.SetExported(false);
        AddBox(stencil, {-0.4, -0.2, -0.4}, {0.4, 0.2, 0.6});
        AddBox(stencil, {-0.6, -0.6, -0.6}, {0.6, 0, -0.4});
        return stencil;
    }

    RotationalSweep& AddLathe(CSG& csg, std::vector<SweepNode> nodes)
    {
        RotationalSweep& lathe = Add<RotationalSweep>({}, &csg);
        lathe.SetRotationalDivisions(96);
        lathe.GetNodeList() = std::move(nodes);
        return lathe;
    }

    CSG& part = AddCsg(CsgOperation::Difference, nullptr);
    CSG& body = AddCsg(CsgOperation::Union, &part);
};

using Build = void (*)(CsgPicture&);

// clang-format off
const std::pair<const char*, Build> kParts[] = {
    {"Bracket", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -1, 0}, {2, 1, 0.5});
        scene.AddBox(scene.body, {-2, -1, 0}, {-1.5, 1, 2});
        scene.AddRod(scene.part, 0.5, 2, {0.5, 0, -1});
    }},
    {"Gear", [](CsgPicture& scene) {
        scene.AddRod(scene.body, 1.5, 0.5, {});
        for (int tooth = 0; tooth < 6; ++tooth) {
            scene.AddBox(scene.body, {-1.8, -0.2, 0}, {1.8, 0.2, 0.5});
            scene.body.GetChildList().back()->SetRotate(0, 0, 30 * tooth);
        }
        scene.AddRod(scene.part, 0.6, 2, {0, 0, -1});
    }},
    {"Flange", [](CsgPicture& scene) {
        scene.AddRod(scene.body, 1.8, 0.4, {});
        scene.AddRod(scene.body, 0.9, 1.2, {0, 0, 0.4});
        scene.AddRod(scene.part, 0.6, 4, {0, 0, -1});
        for (const Vector3& hole : {Vector3(1.3, 0, -1), Vector3(-1.3, 0, -1), Vector3(0, -1.3, -1)})
            scene.AddRod(scene.part, 0.2, 2, hole);
    }},
    {"TPiece", [](CsgPicture& scene) {
        scene.AddRod(scene.body, 0.8, 2, {0, 0, -1});
        scene.AddRod(scene.body, 0.8, 2, {}, 90);
        scene.AddRod(scene.part, 0.6, 4, {0, 0, -2});
        scene.AddRod(scene.part, 0.6, 4, {}, 90);
    }},
    {"BoxWithLid", [](CsgPicture& scene) {
        CSG& box = scene.AddCsg(CsgOperation::Difference, &scene.body);
        scene.AddBox(box, {-1.5, -1, 0}, {1.5, 1, 1});
        scene.AddBox(box, {-1.3, -0.8, 0.2}, {1.3, 0.8, 2});
        scene.AddBox(scene.body, {-1.5, -1, 1}, {0.5, 1, 1.2});
        scene.AddRod(scene.part, 0.2, 1, {-0.5, 0, 0.5});
    }},
    // The faces of these end flush with one another.
    {"Wall", [](CsgPicture& scene) { scene.AddWall(); }},
    {"WallWhosePartsAreTurned", [](CsgPicture& scene) {
        scene.AddWall();
        for (const auto& member : scene.part.GetChildList())
            member->SetOwnMatrix(member->GetOwnMatrix() * MatCompose(Vector3(1), {30, -20, 35}, {}));
    }},
    {"MergedWallsWithAWindow", [](CsgPicture& scene) {
        scene.body.SetOperation(CsgOperation::Merge);
        scene.AddWall();
        scene.AddBox(scene.body, {-2, -0.05, -1}, {-0.5, 0.05, 1});
    }},
    {"GroupOfHolesOfDifferentDepth", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -1, 0}, {2, 1, 0.4});
        CSG& holes = scene.AddCsg(CsgOperation::Union, &scene.part);
        scene.AddBox(holes, {-1.5, -0.8, 0}, {-0.2, 0.8, 0.4});
        scene.AddBox(holes, {0.2, -0.8, 0.2}, {1.5, 0.8, 0.4});
    }},
    {"EngravedLetter", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-1.5, -1.5, 0}, {1.5, 1.5, 0.1});
        TrueType& letter = scene.Add<TrueType>({}, &scene.part);
        letter.SetFontFile("LiberationSans-Bold.ttf");
        letter.SetText("H");
        letter.SetScale(3, 3, 0.1);
        letter.SetTranslate(-1.1, -1.1, 0);
    }},
    {"WallWithWindowsByReference", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -0.2, -1}, {2, 0.2, 1});
        Group& stencil = scene.AddStencil();
        scene.AddReference(scene.part, stencil, {-1, 0, 0});
        scene.AddReference(scene.part, stencil, {1, 0, 0});
    }},
    // The body is cut by what it cuts elsewhere.
    {"TwoPartsThatCutEachOther", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -1, 0}, {-0.5, 1, 0.6});
        scene.AddBox(scene.body, {-0.5, -1, 0}, {1, 1, 0.6});
        CSG& below = scene.AddCsg(CsgOperation::Difference, nullptr);
        below.SetTranslate(0, 0, -50);
        CSG& other = scene.AddCsg(CsgOperation::Union, &below);
        scene.AddBox(other, {0, -1, 0}, {2, 0.2, 0.6});
        scene.AddBox(other, {-1, 0.2, 0}, {2, 1, 0.3});
        scene.AddReference(below, scene.body);
        scene.AddReference(scene.part, other);
    }},
    {"DiscOfABallAndTwoBoxes", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -0.5}, {2, 2, 0.5});
        CSG& disc = scene.AddCsg(CsgOperation::Intersection, &scene.part);
        scene.Add<Sphere>({}, &disc).SetScale(1.5, 1.5, 1.5);
        CSG& slab = scene.AddCsg(CsgOperation::Union, &disc);
        scene.AddBox(slab, {-2, -2, -0.5}, {0, 2, 0.5});
        scene.AddBox(slab, {0, -2, -0.5}, {2, 2, 0.5});
    }},
    {"BowlSunkToItsMiddle", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1}, {2, 2, 0});
        scene.AddLathe(scene.part, {{0, -0.8}, {1, -0.6}, {1.5, 0}, {1, 0.6}, {0, 0.8}});
    }},
    {"VaseHalvedByAPlane", [](CsgPicture& scene) {
        scene.AddLathe(scene.body, {{0, -1.5}, {1, -1.5}, {1.5, 0}, {0.5, 1.5}, {0, 1.5}});
        scene.Add<Plane>({}, &scene.part).SetRotate(180, 0, 0);
    }},
    {"BoredThroughAlongXAndY", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-1.6, -1.6, -1}, {1.6, 1.6, 1});
        CSG& bore = scene.AddCsg(CsgOperation::Union, &scene.part);
        scene.AddLathe(bore, {{0.8, -2}, {0.6, 0}, {0.8, 2}}).SetSmoothing(false); // triangles, open at both ends
        bore.SetRotate(0, 90, 0);
        scene.AddReference(scene.part, bore);
        scene.part.GetChildList().back()->SetRotate(0, 0, 90);
    }},
    {"BoredThroughAlongYAndZByReferencesToOneBore", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -1, -1}, {2, 1, 1});
        CSG& bore = scene.AddCsg(CsgOperation::Union, nullptr);
        bore.SetExported(false);
        bore.SetRotate(90, 0, 0);
        scene.AddLathe(bore, {{0.8, -2}, {0.6, 0}, {0.8, 2}}).SetSmoothing(false);
        scene.AddReference(scene.part, bore, {-1, 0, 0});
        scene.AddReference(scene.part, bore, {1, 0, 0});
        scene.part.GetChildList().back()->SetRotate(90, 0, 0);
    }},
    {"BoredThroughAlongAllAxesByReferencesToOneLongBore", [](CsgPicture& scene) {
        scene.Add<Light>().SetTranslate(12, -11, 9);
        scene.AddBox(scene.body, {-1.3, -1.3, -1.3}, {1.3, 1.3, 1.3});
        CSG& bore = scene.AddCsg(CsgOperation::Union, nullptr);
        bore.SetExported(false);
        scene.AddLathe(bore, {{0.9, -6}, {0.8, 0}, {0.9, 6}}).SetSmoothing(false);
        for (const Vector3& turn : {Vector3(), Vector3(90, 0, 0), Vector3(0, 90, 0)}) {
            scene.AddReference(scene.part, bore);
            scene.part.GetChildList().back()->SetRotate(turn.x, turn.y, turn.z);
        }
    }},
    {"CoreThatIsCutFlushInARingGroove", [](CsgPicture& scene) {
        scene.AddRod(scene.body, 1.8, 1, {});
        CSG& groove = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddRod(groove, 1.4, 1, {0, 0, 0.5});
        scene.AddRod(groove, 0.9, 2, {});
        scene.AddRod(scene.part, 0.9, 1, {0, 0, 0.7});
    }},
    {"HalfABallInAPlate", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1.5}, {2, 2, 0});
        CSG& half = scene.AddCsg(CsgOperation::Intersection, &scene.part);
        scene.Add<Sphere>({}, &half);
        scene.Add<Plane>({}, &half);
    }},
    {"HalfABallThatABoxLeaves", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1.5}, {2, 2, 0});
        CSG& half = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.Add<Sphere>({}, &half);
        scene.AddBox(half, {-1, -1, 0}, {1, 1, 1});
    }},
    {"DentsByAHalfBallThatReferencesShow", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1.5}, {2, 2, 0});
        CSG& half = scene.AddCsg(CsgOperation::Difference, nullptr);
        half.SetExported(false);
        scene.Add<Sphere>({}, &half).SetScale(0.8, 0.8, 0.8);
        scene.AddBox(half, {-1, -1, 0}, {1, 1, 1});
        for (const double x : {-1, 1})
            scene.AddReference(scene.part, half, {x, 0, 0});
    }},
    {"DentsByBallsThatAreHalvedInOtherWays", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1}, {2, 2, 0});
        const auto addDent = [&](const Vector3& place) -> CSG& {
            CSG& half = scene.AddCsg(CsgOperation::Difference, nullptr);
            half.SetExported(false);
            scene.Add<Sphere>({}, &half).SetScale(0.8, 0.8, 0.8);
            scene.AddReference(scene.part, half, place);
            return half;
        };
        scene.AddRod(addDent({-1, -1, 0}), 0.8, 1, {});
        CSG& besideEachOther = addDent({1, -1, 0});
        scene.AddBox(besideEachOther, {-1, -1, 0}, {0, 1, 1});
        scene.AddBox(besideEachOther, {0, -1, 0}, {1, 1, 1});
        scene.AddBox(scene.AddCsg(CsgOperation::Union, &addDent({-1, 1, 0})), {-1, -1, 0}, {1, 1, 1});
        CSG& ofATurnedBall = addDent({1, 1, 0});
        ofATurnedBall.GetChildList().front()->SetRotate(30, 20, 0);
        scene.AddBox(ofATurnedBall, {-1, -1, 0}, {1, 1, 1});
    }},
    {"HoleByABoxThatIsTrimmedALittle", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1.5}, {2, 2, 0.97});
        CSG& cutter = scene.AddCsg(CsgOperation::Difference, nullptr);
        cutter.SetExported(false);
        scene.AddBox(cutter, {-1, -1, -1}, {1, 1, 1});
        scene.AddBox(cutter, {-1, -1, 0.97}, {1, 1, 1});
        scene.AddReference(scene.part, cutter);
    }},
    {"PegInAPitThatTwoBoxesShorten", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1}, {2, 2, 0});
        CSG& pit = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddBox(pit, {-1.6, -1.6, -0.8}, {1.6, 1.6, 0});
        CSG& peg = scene.AddCsg(CsgOperation::Difference, &pit);
        scene.AddBox(peg, {-0.8, -0.8, -0.8}, {0.8, 0.8, 0});
        scene.AddBox(peg, {-0.8, -0.8, -0.5}, {0, 0.8, 0});
        scene.AddBox(peg, {0, -0.8, -0.5}, {0.8, 0.8, 0});
    }},
    {"BasinInACounterWithABacksplash", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -1, -1}, {2, 1, 0});
        scene.AddBox(scene.body, {-2, 1, -1}, {2, 1.2, 0.5});
        CSG& half = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.Add<Sphere>({}, &half).SetScale(0.9, 0.9, 0.9);
        scene.AddBox(half, {-0.9, -0.9, 0}, {0.9, 0.9, 0.9});
    }},
    {"GutterThatLosesAnEndOnlyOnceItIsHalved", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1.2}, {2, 2, 0});
        CSG& gutter = scene.AddCsg(CsgOperation::Difference, nullptr);
        gutter.SetExported(false);
        scene.AddRod(gutter, 0.9, 5, {0, -3, 0}, 90);
        scene.AddBox(gutter, {-0.9, -3, -0.9}, {0.9, -2, 0});
        scene.AddBox(gutter, {-0.9, -3, 0}, {0.9, 2, 0.9});
        scene.AddReference(scene.part, gutter);
    }},
    {"RingCutAroundAPit", [](CsgPicture& scene) {
        CSG& plate = scene.AddCsg(CsgOperation::Difference, &scene.body);
        scene.AddBox(plate, {-2, -2, -1}, {2, 2, 0});
        scene.AddRod(plate, 0.8, 1, {0, 0, -0.6});
        scene.AddRing(scene.part, 0.8, 1.4, 0.3);
    }},
    {"RingByReferenceCutAroundAPit", [](CsgPicture& scene) {
        CSG& plate = scene.AddCsg(CsgOperation::Difference, &scene.body);
        scene.AddBox(plate, {-2, -2, -1}, {2, 2, 0});
        scene.AddRod(plate, 0.8, 1, {0, 0, -0.6});
        CSG& hidden = scene.AddCsg(CsgOperation::Union, nullptr);
        hidden.SetExported(false);
        scene.AddRing(hidden, 0.8, 1.4, 0.3);
        scene.AddReference(scene.part, hidden);
    }},
    {"SquareStepAroundARoundPit", [](CsgPicture& scene) {
        CSG& plate = scene.AddCsg(CsgOperation::Difference, &scene.body);
        scene.AddBox(plate, {-2, -2, -1}, {2, 2, 0});
        CSG& step = scene.AddCsg(CsgOperation::Difference, &plate);
        scene.AddBox(step, {-1.4, -1.4, -0.3}, {1.4, 1.4, 0});
        scene.AddRod(step, 1.4, 0.3, {0, 0, -0.3});
        scene.AddRod(scene.part, 1.4, 1, {0, 0, -0.6});
    }},
    {"SquareStepAroundABallShapedPit", [](CsgPicture& scene) {
        CSG& plate = scene.AddCsg(CsgOperation::Difference, &scene.body);
        scene.AddBox(plate, {-2, -2, -1.8}, {2, 2, 0});
        CSG& step = scene.AddCsg(CsgOperation::Difference, &plate);
        scene.AddBox(step, {-1.4, -1.4, -0.6}, {1.4, 1.4, 0});
        scene.Add<Sphere>({}, &step).SetScale(1.4, 1.4, 1.4);
        scene.Add<Sphere>({}, &scene.part).SetScale(1.4, 1.4, 1.4);
    }},
    {"StepAroundAPitThatWidensBelow", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1}, {2, 2, 0});
        CSG& step = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddRod(step, 1, 0.3, {0, 0, -0.3});
        for (CSG* csg : {&step, &scene.part})
            scene.AddCone(*csg, 0.9, 0.4, 0.5, {0, 0, -0.5});
    }},
    {"StepAroundACountersink", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1}, {2, 2, 0});
        CSG& step = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddBox(step, {-1.4, -1.4, -0.2}, {1.4, 1.4, 0});
        for (CSG* csg : {&step, &scene.part})
            scene.AddCone(*csg, 0, 1.2, 0.5, {0, 0, -0.5});
    }},
    {"StepAroundAPitWithSlantingWalls", [](CsgPicture& scene) {
        scene.AddBox(scene.body, {-2, -2, -1}, {2, 2, 0});
        CSG& step = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddBox(step, {-1.5, -1.5, -0.4}, {1.5, 1.5, 0});
        for (CSG* csg : {&step, &scene.part})
            scene.AddLathe(*csg, {{0, -0.4}, {0.5, -0.4}, {1.2, -0.2}, {0.5, 0}, {0, 0}});
    }},
    {"HalfABallInASmallPlate", [](CsgPicture& scene) { // whose faces are off by what rounding takes
        CSG& plate = scene.AddCsg(CsgOperation::Difference, &scene.body);
        plate.SetScale(100, 100, 100);
        scene.AddBox(plate, {-0.02, -0.02, -0.013778}, {0.02, 0.02, 0.0001112});
        CSG& half = scene.AddCsg(CsgOperation::Intersection, &plate);
        scene.Add<Sphere>({}, &half).SetScale(0.01, 0.01, 0.01);
        scene.Add<Plane>({}, &half).SetTranslate(0, 0, 0.0001112);
    }},
    {"MergedWallWithADoorAndAWindow", [](CsgPicture& scene) {
        scene.part.SetOperation(CsgOperation::Merge);
        scene.AddBox(scene.body, {-2, 0.2, -1}, {-1.8, 1, 1});
        CSG& wall = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddBox(wall, {-2, -0.05, -1}, {2, 0.05, 1});
        scene.AddBox(wall, {-1, -0.05, -1}, {-0.2, 0.05, 0.6});
        scene.AddBox(wall, {0.4, -0.05, -0.4}, {1, 0.05, 0.6});
    }},
    {"RodAndBoxOfOneHeight", [](CsgPicture& scene) {
        scene.part.SetOperation(CsgOperation::Intersection);
        scene.AddBox(scene.body, {-1.5, -1, 0}, {1.5, 1, 0.6});
        scene.AddRod(scene.part, 1.4, 0.6, {});
    }},
};
// clang-format on

TEST(CsgPictures, AnEvaluatedPartLooksAsPovRayRendersIt)
{
    for (const auto& [name, build] : kParts) {
        CsgPicture scene;
        build(scene);
        const Pixels asCsg = scene.Render();

        scene.part.Evaluate();
        Mesh& mesh = scene.Add<Mesh>();
        mesh.SetControlMesh(scene.part.GetCurrentWire().GetMesh());
        mesh.SetSubTextureNames({"Steel"});
        scene.part.SetExported(false);
        const Pixels asMesh = scene.Render();

        int covered = 0, others = 0;
        std::string picture;
        for (int index = 0; index < kWidth * kHeight; ++index) {
            const bool isOther = (asCsg[index] - asMesh[index]).Length() > kSameColor;
            covered += asCsg[index] != kSky;
            others += isOther;
            picture += std::string(index % kWidth ? "" : "\n") + (isOther ? '#' : asCsg[index] != kSky ? '+' : '.');
        }
        EXPECT_GT(covered, kWidth * kHeight / 8) << name;
        EXPECT_LT(others, covered / 50) << name << picture;
    }
}

TEST(CsgPictures, OfFlushFacesInMergesTheLastOneIsSeen)
{
    CsgPicture scene;
    scene.AddMaterial("Red", {.color = {1, 0, 0}});
    scene.AddMaterial("Green", {.color = {0, 1, 0}});
    scene.part.SetOperation(CsgOperation::Merge);
    scene.body.SetOperation(CsgOperation::Merge);
    scene.AddBox(scene.body, {-2, -1.5, 0}, {2, 1.5, 0.5});
    scene.AddBox(scene.body, {-1, -1.5, 0}, {1, 1.5, 0.5});
    scene.body.GetChildList().back()->SetTexture("Red");
    scene.AddBox(scene.part, {-1, -1.5, -50}, {1, 1.5, -49.5});
    scene.AddBox(scene.part, {-1, -1.5, 0}, {1, 1.5, 0.5});
    scene.part.GetChildList().back()->SetTexture("Green");

    const Pixels pixels = scene.Render();
    EXPECT_GT(std::ranges::count_if(pixels, [](const Vector3& color) { return color.y > color.x + 50; }), 200);
    EXPECT_EQ(std::ranges::count_if(pixels, [](const Vector3& color) { return color.x > color.y + 50; }), 0);
}

struct GlassPicture : CsgPicture {
    GlassPicture()
    {
        AddMaterial("Glass", {.color = {0.5, 0.5, 0.5, 0, 0.5}});
        part.SetTexture("Glass");
    }

    void AddCup(CSG& csg, double outside, double inside)
    {
        CSG& cup = AddCsg(CsgOperation::Difference, &csg);
        AddBox(cup, Vector3(-outside), Vector3(outside, outside, 1.5));
        AddBox(cup, Vector3(-inside), Vector3(inside, inside, 1.5));
    }
};

int CountOthers(const Pixels& pixels, const Pixels& expected)
{
    int others = 0;
    for (size_t index = 0; index < pixels.size(); ++index)
        others += (pixels[index] - expected[index]).Length() > 10;
    return others;
}

TEST(CsgPictures, AFlatDomeMakesNoLedgeOnTheRodThatItIsMergedWith)
{
    const auto render = [](CsgOperation operation) {
        CsgPicture scene;
        scene.camera.SetPosition({1, -4, 0.8});
        scene.part.SetOperation(operation);
        scene.AddRod(scene.body, 1.5, 0.3, {0, 0, -0.3});
        CSG& dome = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.Add<Sphere>({}, &dome).SetScale(1.5, 1.5, 0.1);
        scene.AddBox(dome, {-2, -2, -1}, {2, 2, 0});
        return scene.Render();
    };
    EXPECT_LT(CountOthers(render(CsgOperation::Merge), render(CsgOperation::Union)), 10);
}

TEST(CsgPictures, APoleFillsItsHoleInAWideFloor)
{
    const auto render = [](double reach, bool hasGrooveBefore) {
        CsgPicture scene;
        scene.camera.SetPosition({0.3, -1, 1.2});
        CSG& floor = scene.AddCsg(CsgOperation::Difference, &scene.body);
        scene.AddBox(floor, {-reach, -reach, -1}, {reach, reach, 0});
        CSG& groove = scene.AddCsg(CsgOperation::Difference, hasGrooveBefore ? &floor : &scene.part);
        scene.AddRod(groove, 3, 1, {0, 0, -0.2});
        scene.AddRod(groove, 2.8, 3, {0, 0, -1});
        scene.AddRod(scene.part, 0.2, 1, {0, 0, -0.5});
        Cylinder& pole = scene.Add<Cylinder>();
        pole.SetTexture("Steel");
        pole.SetScale(0.2, 0.2, 0.52);
        pole.SetTranslate(0, 0, -0.5);
        return scene.Render();
    };
    for (const bool hasGrooveBefore : {false, true})
        EXPECT_LT(CountOthers(render(50, hasGrooveBefore), render(4, hasGrooveBefore)), 10) << hasGrooveBefore;
}

/// Gives the body a groove, and in it a core that is cut away later. Without a core the groove is a plain hole.
struct GroovedBody {
    const char* name;
    double length; ///< Of the core.
    void (*build)(CsgPicture& scene, bool hasCore);
};

CSG& AddWideFloor(CsgPicture& scene)
{
    CSG& floor = scene.AddCsg(CsgOperation::Difference, &scene.body);
    scene.AddBox(floor, {-50, -50, -1}, {50, 50, 0});
    return floor;
}

CSG& AddSmallFloor(CsgPicture& scene, Group* parent, bool hasCore)
{
    CSG& floor = scene.AddCsg(CsgOperation::Difference, parent);
    scene.AddBox(floor, {-2, -2, -0.1}, {2, 2, 0});
    CSG& groove = scene.AddCsg(CsgOperation::Difference, &floor);
    scene.AddBox(groove, {-0.15, -0.15, -0.05}, {1.9, 0.15, 0});
    if (hasCore)
        scene.AddBox(groove, {-0.1, -0.1, -1}, {0.1, 0.1, 1});
    return floor;
}

// clang-format off
const GroovedBody kGroovedBodies[] = {
    {"IntersectionOfFloors", 2, [](CsgPicture& scene, bool hasCore) {
        scene.body.SetOperation(CsgOperation::Intersection);
        scene.AddBox(scene.body, {-90, -50, -1}, {10, 50, 0});
        CSG& floor = scene.AddCsg(CsgOperation::Difference, &scene.body);
        scene.AddBox(floor, {-90, -50, -1}, {10, 50, 0});
        CSG& groove = scene.AddCsg(CsgOperation::Difference, &floor);
        scene.AddBox(groove, {-1.5, -1.5, -0.5}, {1.5, 1.5, 0});
        if (hasCore)
            scene.AddBox(groove, {-1, -1, -2}, {1, 1, 1});
    }},
    {"ReferenceToASmallFloor", 2, [](CsgPicture& scene, bool hasCore) {
        CSG& floor = AddSmallFloor(scene, nullptr, hasCore);
        floor.SetExported(false);
        scene.AddReference(scene.body, floor);
        scene.body.GetChildList().back()->SetScale(10, 10, 10);
    }},
    {"SmallFloorThatAReferenceShows", 2, [](CsgPicture& scene, bool hasCore) {
        CSG& floor = AddSmallFloor(scene, &scene.body, hasCore);
        scene.body.SetScale(10, 10, 10);
        scene.AddReference(scene.Add<Group>({}), floor, {0, 0, -1000});
    }},
    {"GrooveWithoutEnd", 16, [](CsgPicture& scene, bool hasCore) {
        CSG& floor = AddWideFloor(scene);
        CSG& grooves = scene.AddCsg(CsgOperation::Union, &floor);
        scene.AddRod(grooves, 0.1, 0.3, {0, 3, -0.7});
        CSG& groove = scene.AddCsg(CsgOperation::Difference, &grooves);
        scene.Add<Plane>({}, &groove).SetRotate(180, 0, 0);
        groove.GetChildList().back()->SetTranslate(0, 0, -0.5);
        if (hasCore)
            scene.AddBox(groove, {-15, -1, -30}, {1, 1, 30});
    }},
    {"GrooveWithAnEndlessPart", 2, [](CsgPicture& scene, bool hasCore) {
        CSG& floor = AddWideFloor(scene);
        CSG& groove = scene.AddCsg(CsgOperation::Difference, &floor);
        CSG& all = scene.AddCsg(CsgOperation::Union, &groove);
        scene.AddRod(all, 0.1, 0.3, {0, 9, -0.7});
        scene.Add<Plane>({}, &all).SetRotate(180, 0, 0);
        all.GetChildList().back()->SetTranslate(0, 0, -0.5);
        if (hasCore)
            scene.AddBox(groove, {-1, -1, -2}, {1, 1, 1});
    }},
    {"GrooveBesideAWideUnion", 2, [](CsgPicture& scene, bool hasCore) {
        CSG& floor = AddWideFloor(scene);
        CSG& grooves = scene.AddCsg(CsgOperation::Union, &floor);
        scene.AddRod(grooves, 0.3, 0.5, {40, 40, -0.5});
        CSG& shallow = scene.AddCsg(CsgOperation::Difference, &grooves);
        scene.AddBox(shallow, {-2, -2, -0.2}, {2, 2, 0});
        scene.AddBox(shallow, {-1.5, -1.5, -2}, {1.5, 1.5, 1});
        CSG& deep = scene.AddCsg(CsgOperation::Difference, &floor);
        scene.AddBox(deep, {-1.7, -1.7, -0.5}, {1.7, 1.7, 0});
        if (hasCore)
            scene.AddBox(deep, {-1, -1, -2}, {1, 1, 1});
    }},
};
// clang-format on

TEST(CsgPictures, WhatAGrooveLeavesCanBeCutAway)
{
    for (const GroovedBody& body : kGroovedBodies) {
        const auto render = [&](bool hasCore) {
            CsgPicture scene;
            body.build(scene, hasCore);
            scene.AddBox(scene.part, {1 - body.length, -1, -0.5}, {1, 1, 0});
            return scene.Render();
        };
        EXPECT_LT(CountOthers(render(true), render(false)), 30) << body.name;
    }
}

/// What is flush reaches further out of the cut, where nobody sees it.
using BuildCut = void (*)(CsgPicture& scene, CSG& cut, double reach);

// clang-format off
const std::pair<const char*, BuildCut> kColoredCuts[] = {
    {"IslandAsHighAsTheGround", [](CsgPicture& scene, CSG& moat, double reach) {
        scene.AddRod(moat, 1.8, 1, {0, 0, -0.5});
        scene.AddRod(moat, 1, 0.5 + reach, {0, 0, -0.5});
    }},
    {"IslandWhoseHeightIsRounded", [](CsgPicture& scene, CSG& moat, double reach) {
        scene.AddBox(scene.body, {-3, -3, -1}, {3, 3, 1.0 / 3});
        scene.AddRod(moat, 1.8, 1, {0, 0, -0.2});
        scene.AddRod(moat, 1, 0.2 + 1.0 / 3 + reach, {0, 0, -0.2});
    }},
    {"IslandThatAPlaneTrims", [](CsgPicture& scene, CSG& moat, double reach) {
        scene.AddRod(moat, 1.8, 0.3, {0, 0, -0.3});
        CSG& island = scene.AddCsg(CsgOperation::Intersection, &moat);
        scene.Add<Sphere>({}, &island);
        scene.Add<Plane>({}, &island).SetTranslate(0, 0, reach);
    }},
    {"IslandThatABoxTrims", [](CsgPicture& scene, CSG& moat, double reach) {
        scene.AddRod(moat, 1.8, 0.3, {0, 0, -0.3});
        CSG& island = scene.AddCsg(CsgOperation::Difference, &moat);
        scene.Add<Sphere>({}, &island);
        scene.AddBox(island, {-1, -1, reach}, {1, 1, 1});
    }},
    {"QuarterOfABall", [](CsgPicture& scene, CSG& cut, double reach) {
        CSG& quarter = scene.AddCsg(CsgOperation::Difference, nullptr);
        quarter.SetExported(false);
        scene.Add<Sphere>({}, &quarter);
        scene.AddBox(quarter, {-1, -1, 0}, {1, 1, 1});
        scene.AddBox(quarter, {0, -1, -1}, {1, 1, reach});
        scene.AddReference(cut, quarter);
    }},
    {"RaisedLetterInASunkField", [](CsgPicture& scene, CSG& field, double reach) {
        scene.AddBox(field, {-1.8, -1.8, -0.2}, {1.8, 1.8, 0});
        TrueType& letter = scene.Add<TrueType>({}, &field);
        letter.SetFontFile("LiberationSans-Bold.ttf");
        letter.SetText("H");
        letter.SetScale(3, 3, 0.2 + 2 * reach);
        letter.SetTranslate(-1.1, -1.1, -0.2 - reach);
    }},
    {"PondOnAnIslandInALake", [](CsgPicture& scene, CSG& lake, double reach) {
        scene.AddRod(lake, 18, 0.4 + reach, {0, 0, -0.4});
        CSG& island = scene.AddCsg(CsgOperation::Difference, &lake);
        island.SetTexture("Steel");
        scene.AddRod(island, 1, 0.4 + 3 * reach, {0, 0, -0.4 - reach});
        scene.AddRod(island, 0.8, 0.4 + 5 * reach, {0, 0, -0.4 - 2 * reach});
    }},
};
// clang-format on

TEST(CsgPictures, ACutColorsOnlyWhatItLaysOpen)
{
    for (const auto& [name, build] : kColoredCuts) {
        const auto render = [build = build](double reach) {
            CsgPicture scene;
            scene.AddMaterial("Blue", {.color = {0, 0, 1}});
            scene.AddBox(scene.body, {-20, -20, -1}, {20, 20, 0});
            CSG& cut = scene.AddCsg(CsgOperation::Difference, &scene.part);
            cut.SetTexture("Blue");
            build(scene, cut, reach);
            return scene.Render();
        };
        EXPECT_LT(CountOthers(render(0), render(0.01)), 10) << name;
    }
}

TEST(CsgPictures, MergedBoxesLeaveNoWallInAGlassBall)
{
    const auto render = [](double joint) {
        GlassPicture scene;
        scene.part.SetOperation(CsgOperation::Intersection);
        scene.part.RemoveObject(scene.body);
        scene.Add<Sphere>({}, &scene.part).SetScale(1.5, 1.5, 1.5);
        CSG& boxes = scene.AddCsg(CsgOperation::Merge, &scene.part);
        scene.AddBox(boxes, {-2, -2, -2}, {joint, 2, 2});
        scene.AddBox(boxes, {0, -2, -2}, {2, 2, 2});
        return scene.Render();
    };
    EXPECT_LT(CountOthers(render(0), render(1)), 10);
}

TEST(CsgPictures, WaterIsSeenInTheGlassThatItFills)
{
    const auto render = [](double size, double gap) {
        GlassPicture scene;
        scene.camera.SetPosition(Vector3(6, -12, 8) * size);
        scene.part.SetScale(size, size, size);
        scene.AddBox(scene.body, {-2, -0.4, -0.4}, {2, 0.4, 0.4});
        scene.AddBox(scene.part, {-1.9, -0.3, -0.3}, {1.9, 0.3, 0.4});
        CSG& water = scene.AddCsg(CsgOperation::Union, nullptr);
        water.SetTexture("Glass");
        water.SetScale(size, size, size);
        scene.AddBox(water, {gap - 1.9, gap - 0.3, gap - 0.3}, {1.9 - gap, 0.3 - gap, 0.2});
        return scene.Render();
    };
    EXPECT_LT(CountOthers(render(1, 0), render(1, 0.001)), 10);
    EXPECT_LT(CountOthers(render(0.1, 0), render(0.1, 0.003)), 10);
    EXPECT_LT(CountOthers(render(0.01, 0), render(0.01, 0.015)), 50); // edges, since the gap is seen
}

TEST(CsgPictures, ADrinkIsSeenInASmallConeOnAStem)
{
    const auto render = [](double gap) {
        GlassPicture scene;
        scene.camera.SetPosition({0.6, -1.2, 0.8});
        scene.part.SetScale(0.1, 0.1, 0.1);
        scene.part.SetOperation(CsgOperation::Merge);
        scene.AddRod(scene.body, 0.2, 1, {0, 0, -2});
        CSG& cone = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddLathe(cone, {{0, -1.2}, {1.1, 1}, {0, 1}});
        scene.AddLathe(cone, {{0, -1}, {1, 1}, {0, 1}});
        CSG& drink = scene.AddCsg(CsgOperation::Union, nullptr);
        drink.SetTexture("Glass");
        drink.SetScale(0.1, 0.1, 0.1);
        scene.AddLathe(drink, {{0, gap - 1}, {0.8, gap + 0.6}, {0, gap + 0.6}});
        return scene.Render();
    };
    EXPECT_LT(CountOthers(render(0), render(0.01)), 20);
}

TEST(CsgPictures, ADrinkIsSeenInASmallConeThatABoxTrims)
{
    const auto render = [](double gap) {
        GlassPicture scene;
        scene.camera.SetPosition({0.6, -1.2, 0.8});
        const auto addCone = [&](CSG& csg, double tip) {
            scene.AddCone(csg, 0, 1, 2, {0, 0, tip});
            scene.AddBox(csg, {-1, -1, 0}, {1, 1, 1});
        };
        scene.part.SetScale(0.1, 0.1, 0.1);
        scene.AddBox(scene.body, {-1.2, -1.2, -1.7}, {1.2, 1.2, 0});
        addCone(scene.AddCsg(CsgOperation::Difference, &scene.part), -1.5);
        CSG& drink = scene.AddCsg(CsgOperation::Difference, nullptr);
        drink.SetTexture("Glass");
        drink.SetScale(0.1, 0.1, 0.1);
        addCone(drink, gap - 1.5);
        return scene.Render();
    };
    EXPECT_LT(CountOthers(render(0), render(0.01)), 20);
}

/// Make a glass on the table, and give what is to be shown small.
using BuildGlass = Object& (*)(GlassPicture& scene, Group& table, CSG& glass);

// clang-format off
const std::pair<const char*, BuildGlass> kGlasses[] = {
    {"OfDirectCode", [](GlassPicture& scene, Group& table, CSG& glass) -> Object& {
        const TreeItemPtr material = CTexFabrik::CreateItem(NodeKind::Material, "Own");
        const TreeItemPtr code = CTexFabrik::CreateItem(NodeKind::DirectCode);
        static_cast<tdDirectCode&>(code->GetData()).text = "texture { pigment { rgbt <0.5, 0.5, 0.5, 0.5> } }";
        material->AddChild(code);
        AsTextureDoc(scene.doc.GetMaterials())->GetModel().AddTopItem(material);
        glass.SetTexture("Own");
        return table;
    }},
    {"OfPartsThatHaveTheMaterial", [](GlassPicture&, Group& table, CSG& glass) -> Object& {
        glass.SetTexture("");
        glass.GetChildAt(1)->SetTexture("Glass");
        glass.GetChildAt(2)->AsGroup()->GetChildAt(1)->SetTexture("Glass");
        return table;
    }},
    {"ThroughReferences", [](GlassPicture& scene, Group& table, CSG&) -> Object& {
        Group& room = scene.Add<Group>();
        scene.AddReference(room, table);
        table.SetExported(false);
        room.SetExported(false);
        return scene.PictureScene::AddReference(room);
    }},
    {"BesideALargeOne", [](GlassPicture& scene, Group& table, CSG& glass) -> Object& {
        scene.PictureScene::AddReference(glass).SetTranslate(0, 0, 500);
        return table;
    }},
    {"MergedWithItsCopy", [](GlassPicture& scene, Group& table, CSG& glass) -> Object& {
        glass.SetExported(false);
        CSG& both = scene.AddCsg(CsgOperation::Merge, &table);
        for (const double height : {500, 0})
            scene.AddReference(both, glass, {0, 0, height});
        return table;
    }},
};

/// What is flush reaches further into the other parts, where nobody sees it.
const std::pair<const char*, void (*)(GlassPicture& scene, double reach)> kFlushInGlass[] = {
    {"HoleInWhatAHoleLeaves", [](GlassPicture& scene, double reach) {
        scene.part.SetOperation(CsgOperation::Difference);
        scene.AddBox(scene.body, {-1.5, -1.5, -1.5}, {1.5, 1.5, 1.5});
        scene.AddCup(scene.part, 1.5, 1);
        scene.AddBox(scene.part, {-1.2, -1 - reach, -1.2}, {0.2, 1.2, 1.2});
    }},
    {"ThickBottomAndPartition", [](GlassPicture& scene, double reach) {
        scene.AddBox(scene.body, {-0.5, -0.5, -1.8}, {0.5, 0.5, -1.4});
        scene.AddCup(scene.part, 1.5, 1);
        scene.AddBox(scene.part, {-1 - reach, -1 - reach, -1 - reach}, {1 + reach, 1 + reach, 0});
        CSG& partition = scene.AddCsg(CsgOperation::Intersection, &scene.part);
        scene.AddBox(partition, {-1 - reach, -0.1, -1}, {1 + reach, 0.1, 1});
        scene.AddRod(partition, 2, 4, {0, 0, -2});
    }},
    {"ThickBottomBeforeItsCup", [](GlassPicture& scene, double reach) {
        scene.AddBox(scene.body, {-1 - reach, -1 - reach, -1 - reach}, {1 + reach, 1 + reach, 0});
        scene.AddCup(scene.part, 1.5, 1);
    }},
    {"CupsInEachOther", [](GlassPicture& scene, double reach) {
        scene.AddCup(scene.part, 1 + reach, 0.7);
        scene.AddCup(scene.part, 1.5, 1);
        scene.AddBox(scene.part, {-0.7 - reach, -0.7 - reach, -0.7 - reach}, {0.7 + reach, 0.7 + reach, 0});
    }},
    {"HalfABallThatABoxLeaves", [](GlassPicture& scene, double reach) {
        scene.part.SetOperation(CsgOperation::Difference);
        scene.AddBox(scene.body, {-1.5, -1.5, -1.5}, {1.5, 1.5, 0});
        CSG& half = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.Add<Sphere>({}, &half);
        scene.AddBox(half, {-1, -1, reach}, {1, 1, 1});
    }},
    {"HalfABallThatARodLeaves", [](GlassPicture& scene, double reach) {
        scene.part.SetOperation(CsgOperation::Difference);
        scene.AddBox(scene.body, {-1.5, -1.5, -1.5}, {1.5, 1.5, 0});
        CSG& half = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.Add<Sphere>({}, &half);
        scene.AddRod(half, 1.5, 1, {0, 0, reach});
    }},
    {"LensOfTwoHalves", [](GlassPicture& scene, double reach) { // or in one piece
        CSG* half = nullptr;
        for (const double low : {-3, 0}) {
            if (!half || reach == 0)
                half = &scene.AddCsg(CsgOperation::Intersection, &scene.part);
            scene.Add<Sphere>({}, half).SetScale(2, 2, 2);
            half->GetChildList().back()->SetTranslate(0, 0, low < 0 ? 1 : -1);
            if (reach == 0)
                scene.AddBox(*half, {-3, -3, low}, {3, 3, low + 3});
        }
    }},
    {"DomeOnACup", [](GlassPicture& scene, double reach) { // as well if it is turned
        CSG& cup = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddRod(cup, 1, 1, {0, 0, -1});
        scene.AddRod(cup, 0.7, 0.5, {0, 0, -0.5});
        CSG& dome = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.Add<Sphere>({}, &dome).SetRotate(0, 0, reach > 0 ? 0 : 30);
        scene.AddBox(dome, {-1, -1, -1}, {1, 1, 0});
    }},
    {"ThickBottomInASmallRoundHollow", [](GlassPicture& scene, double reach) {
        scene.camera.SetPosition({0.06, -0.12, 0.08});
        scene.part.SetScale(0.01, 0.01, 0.01);
        CSG& cup = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddBox(cup, {-1.5, -1.5, -1.5}, {1.5, 1.5, 0});
        scene.Add<Sphere>({}, &cup);
        CSG& bottom = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.Add<Sphere>({}, &bottom).SetScale(1 + reach, 1 + reach, 1 + reach);
        scene.AddBox(bottom, {-1.2, -1.2, -0.5}, {1.2, 1.2, 1.2});
    }},
    {"RodThatACutLeavesAsWideAsItself", [](GlassPicture& scene, double reach) {
        scene.part.SetOperation(CsgOperation::Difference);
        scene.AddBox(scene.body, {-1.5, -1.5, -1}, {1.5, 1.5, 0});
        CSG& cut = scene.AddCsg(CsgOperation::Difference, &scene.part);
        scene.AddRod(cut, 1, 0.8, {0, 0, -0.8});
        scene.AddRod(cut, 1 + reach, 0.4 + reach, {0, 0, -0.8 - reach});
    }},
    {"StairInAPaintedCut", [](GlassPicture& scene, double reach) {
        scene.part.SetOperation(CsgOperation::Difference);
        scene.AddBox(scene.body, {-1.5, -1.5, -1.2}, {1.5, 1.5, 0});
        CSG& cut = scene.AddCsg(CsgOperation::Difference, &scene.part);
        cut.SetTexture("Steel");
        scene.AddBox(cut, {-1, -1, -0.9}, {1, 1, 0});
        scene.AddBox(cut, {-1, -1, -0.9}, {1, 1, -0.6});
        scene.AddBox(cut, {-1, -1, -0.6 - reach}, {1, 0, -0.3});
    }},
    {"PostOnOneOfTwoStepsAtACorner", [](GlassPicture& scene, double reach) {
        scene.part.SetOperation(CsgOperation::Difference);
        scene.AddBox(scene.body, {-1.5, -1.2, -0.8}, {1.5, 1.2, 0.5});
        CSG& cut = scene.AddCsg(CsgOperation::Difference, &scene.part);
        CSG& steps = scene.AddCsg(CsgOperation::Merge, &cut);
        scene.AddBox(steps, {0.9, -1.2, -0.3}, {1.5, 0, 0.5});
        scene.AddBox(steps, {0, -1.2, 0.1}, {0.9, 0, 0.5});
        scene.AddRod(cut, 0.3, 0.3 + reach, {0.45, -0.6, 0.1 - reach});
    }},
    {"HoleFlushWithAThickBottom", [](GlassPicture& scene, double reach) {
        scene.part.SetOperation(CsgOperation::Difference);
        scene.body.SetOperation(CsgOperation::Merge);
        scene.AddCup(scene.body, 1.5, 1);
        scene.AddBox(scene.body, {-1 - reach, -1 - reach, -1 - reach}, {1 + reach, 1 + reach, 0.5});
        scene.AddBox(scene.part, {-0.5, -0.5, 0}, {0.5, 0.5, 0.5 + reach});
    }},
};
// clang-format on

TEST(CsgPictures, ADrinkIsSeenInASmallGlassHoweverItIsMade)
{
    for (const auto& [name, build] : kGlasses) {
        const auto render = [build = build](double gap) {
            GlassPicture scene;
            scene.camera.SetPosition({0.6, -1.2, 0.8});
            Group& table = scene.Add<Group>();
            CSG& glass = scene.AddCsg(CsgOperation::Difference, &table);
            glass.SetTexture("Glass");
            scene.AddBox(glass, {-2, -0.4, -0.4}, {2, 0.4, 0.4});
            scene.AddBox(scene.AddCsg(CsgOperation::Union, &glass), {-1.9, -0.3, -0.3}, {1.9, 0.3, 0.4});
            CSG& drink = scene.AddCsg(CsgOperation::Union, &table);
            drink.SetTexture("Glass");
            scene.AddBox(drink, {gap - 1.9, gap - 0.3, gap - 0.3}, {1.9 - gap, 0.3 - gap, 0.2});
            build(scene, table, glass).SetScale(0.1, 0.1, 0.1);
            return scene.Render();
        };
        EXPECT_LT(CountOthers(render(0), render(0.003)), 10) << name;
    }
}

TEST(CsgPictures, WhatIsFlushInGlassLeavesNeitherFilmsNorSeams)
{
    for (const auto& [name, build] : kFlushInGlass) {
        const auto render = [build = build](double reach) {
            GlassPicture scene;
            scene.part.SetOperation(CsgOperation::Merge);
            build(scene, reach);
            return scene.Render();
        };
        EXPECT_LT(CountOthers(render(0), render(0.1)), 10) << name;
    }
}

TEST(CsgPictures, GlassCellsThatShareWallsStayInPlace)
{
    const auto render = [](int cells) {
        GlassPicture scene;
        scene.camera.SetPosition({0, -12, 0});
        scene.camera.SetAngle(0.5);
        scene.part.SetOperation(CsgOperation::Merge);
        scene.part.RemoveObject(scene.body);
        for (int left = cells; left > 0; --left) {
            CSG& cell = scene.AddCsg(CsgOperation::Difference, &scene.part);
            scene.AddBox(cell, {-0.5 * left - 0.125, -0.25, -0.25}, {-0.5 * left + 0.5, 0.25, 0.25});
            scene.AddBox(cell, {-0.5 * left, -0.125, -0.125}, {-0.5 * left + 0.375, 0.125, 0.25});
        }
        return Covered(scene.Render());
    };
    EXPECT_TRUE(Agree(render(20), render(1), 0.98));
}

TEST(CsgPictures, GroovesStayDeepHoweverManyThereAre)
{
    const auto render = [](int grooves) {
        CsgPicture scene;
        scene.camera.SetPosition({0, -12, 0});
        scene.camera.SetAngle(0.1);
        scene.AddRod(scene.body, 0.1, 3, {-0.1, 0, -1.5});
        for (int below = grooves - 1; below >= 0; --below) {
            CSG& groove = scene.AddCsg(CsgOperation::Difference, &scene.part);
            scene.AddRod(groove, 0.13, 0.006, {-0.1, 0, -0.003 - 0.02 * below});
            scene.AddRod(groove, 0.094, 4, {-0.1, 0, -2});
        }
        return Covered(scene.Render());
    };
    EXPECT_TRUE(Agree(render(20), render(1), 0.95));
}

TEST(CsgPictures, AThinLeafKeepsItsThickness)
{
    const auto render = [](bool isCut) {
        CsgPicture scene;
        scene.camera.SetPosition({0, -12, 0});
        scene.camera.SetAngle(0.06);
        scene.AddBox(scene.part, {-2, -1, -0.004}, {2, 1, 0.004});
        scene.part.SetOperation(isCut ? CsgOperation::Intersection : CsgOperation::Union);
        if (isCut)
            scene.AddBox(scene.body, {-1, -1, -1}, {1, 1, 1});
        return Covered(scene.Render());
    };
    EXPECT_EQ(render(true), render(false));
}

TEST(CsgPictures, AHoleMayLieInItsCopyThatWasMadeLater)
{
    const auto render = [](int madeBetween) {
        CsgPicture scene;
        scene.AddRod(scene.body, 1.8, 3, {0, 0, -1.5});
        for (int copy = 0; copy < 2; ++copy) {
            scene.AddLathe(scene.part, {{0, -1.3}, {1.4, -0.8}, {0.8, 0}, {1.4, 1.5}, {0, 1.5}}).SetSmoothing(false);
            for (int index = 0; index < madeBetween; ++index)
                Cube(scene.doc);
        }
        return scene.Render();
    };
    EXPECT_EQ(CountOthers(render(986), render(0)), 0);
}

TEST(CsgPictures, ThinGlassCoversAsMuchInASmallScene)
{
    const Build builds[] = {
        [](CsgPicture& scene) { // a hollow ball
            for (const double radius : {1.5, 1.49})
                scene.Add<Sphere>({}, &scene.part).SetScale(radius, radius, radius);
        },
        [](CsgPicture& scene) { // a lens
            scene.Add<Sphere>({}, &scene.part).SetScale(50, 50, 50);
            scene.part.GetChildList().back()->SetTranslate(0, 0, -49.96);
            scene.AddBox(scene.part, {-60, -60, -110}, {60, 60, 0});
        },
    };
    for (const Build build : builds) {
        const auto render = [&](double size) {
            GlassPicture scene;
            scene.camera.SetPosition(Vector3(6, -12, 8) * size);
            scene.part.SetScale(size, size, size);
            scene.part.RemoveObject(scene.body);
            build(scene);
            return Covered(scene.Render());
        };
        EXPECT_TRUE(Agree(render(0.02), render(1), 0.97));
    }
}

} // namespace
} // namespace zelto::test
