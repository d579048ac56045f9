// What Evaluate shows of machined parts, against povray's picture of the CSG object itself.

#include "PictureScene.h"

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

    /// A thin wall, and a window in it that is just as deep.
    void AddWall()
    {
        AddBox(body, {-2, -0.05, -1}, {2, 0.05, 1});
        AddBox(part, {-1, -0.05, -0.5}, {0.5, 0.05, 0.6});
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
        letter.SetFontFile("/usr/share/fonts/truetype/liberation2/LiberationSans-Bold.ttf");
        letter.SetText("H");
        letter.SetScale(3, 3, 0.1);
        letter.SetTranslate(-1.1, -1.1, 0);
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

} // namespace
} // namespace zelto::test
