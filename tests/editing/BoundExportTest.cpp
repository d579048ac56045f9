// POV-Ray cuts an object off at its bound.

#include "model/wires/Shapes.h"
#include "povray/export/SceneExport.h"
#include "support/RunPovray.h"
#include "support/TestImages.h"
#include "support/window/EditorFixture.h"

namespace zelto::test {
namespace {

/// Objects whose wires are coarse, each in a place of its own.
struct BoundExport : EditorFixture {
    BoundExport()
    {
        preferences.Change([&](GlobalState& state) {
            state.PrintPathPOV = folder.Path();
            state.WireframeDivs.fill(8);
        });
        auto& camera = Create<Camera>(ObjectType::Camera);
        camera.SetPosition({60, -100, 80});
        camera.SetAngle(11);
        SceneSettings settings;
        settings.backgroundColor = {0, 0, 1};
        Doc().SetSettings(settings);
    }

    template <class Kind>
    Kind& Add(ObjectType type, Group* parent = nullptr)
    {
        Kind& object = Create<Kind>(type, parent);
        if (!parent) {
            object.SetRotate(20, 30, 10);
            object.SetTranslate(-7.5 + objects.size() % 4 * 5.0, -5.0 + objects.size() / 4 * 5.0, 0);
            objects.push_back(&object);
        }
        return object;
    }

    std::string Render()
    {
        Doc().UpdateAllMatrices();
        EXPECT_TRUE(ExportPovScene(Doc(), "scene.mdl", false));
        RunPovray(folder.Path(), {"+Iscene.pov", "+Oout.ppm", "+FP", "+W400", "+H300"});
        return ReadFile(folder.File("out.ppm"));
    }

    std::vector<Object*> objects;
};

TEST_F(BoundExport, ANewBoundCutsNothingOff)
{
    WriteFile(folder.File("peak.tga"), MakeTarga(33, 33, [](int x, int y) {
                  return x == 17 && y == 18 ? 0xffffff : x == 6 && y == 7 ? 0 : 0x808080;
              }));
    auto& field = Add<HeightField>(ObjectType::HeightField);
    field.SetImageFile(folder.File("peak.tga"));
    field.SetStep(16);
    ASSERT_TRUE(field.LoadImage());

    auto& blob = Add<Blob>(ObjectType::Blob);
    blob.AddSphere(1, {}, 1.5);
    blob.SetThreshold(0.1);

    // A mesh has no bound of its own.
    auto& mesh = Add<Mesh>(ObjectType::Mesh, &Add<Group>(ObjectType::Group));
    mesh.SetSubdivisionLevels(3, 0);
    mesh.SetControlMesh(MakeCube());

    auto& text = Add<TrueType>(ObjectType::TrueType);
    text.SetText("O");
    text.SetScale(Vector3(2));

    Group& group = Add<Group>(ObjectType::Group);
    Add<SuperQuad>(ObjectType::SuperQuad, &group).SetRotate(10, 20, 30);

    auto& csg = Add<CSG>(ObjectType::CSG);
    csg.SetOperation(CsgOperation::Difference);
    Add<Sphere>(ObjectType::Sphere, &csg).SetRotate(22, 22, 22);
    Add<Cube>(ObjectType::Cube, &csg).SetTranslate(0.8, -0.8, 0.8);

    for (const ObjectType type :
         {ObjectType::RotationalSweep, ObjectType::TaperingSweep, ObjectType::TranslationalSweep}) {
        auto& sweep = Add<Sweep>(type);
        sweep.SetSplineType(SplineType::Cubic);
        sweep.SetDivisions(1);
        sweep.SetRotationalDivisions(3);
    }
    for (Object* object : objects)
        object->InitWire();
    Doc().UpdateAllMatrices();
    csg.Evaluate();

    const std::string unbounded = Render();
    ASSERT_GT(std::ranges::count(unbounded, '\0'), 2 * 400 * 300 + 3000) << "all but the background is black";
    for (Object* object : objects) {
        ASSERT_TRUE(session.CreateBoundingBox(*object));
        const std::string bounded = Render();
        int different = 0;
        for (size_t at = 0; at < unbounded.size(); ++at)
            different += std::abs(static_cast<uint8_t>(unbounded[at]) - static_cast<uint8_t>(bounded.at(at))) > 20;
        EXPECT_LT(different, 10) << object->GetTypeName();
        session.Undo();
    }
}

} // namespace
} // namespace zelto::test
