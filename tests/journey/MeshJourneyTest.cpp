// From a CSG object to a rendered mesh, and the other mesh commands, in the real window.

#include "editing/structure/SceneStructure.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "model/AllObjects.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QListWidget>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;

struct MeshJourney : testing::Test {
    // Asks the editor anew at each call, so a reference kept from an earlier call stays with the
    // old mesh once a command has selected another. Something must be selected, and the cast
    // throws std::bad_cast if it is not a Mesh.
    Mesh& SelectedMesh() { return dynamic_cast<Mesh&>(*app.Editor().GetSelectedObject()); }

    /// Which pixels of a new render are red.
    std::vector<bool> RenderRed()
    {
        const QImage picture(ToQString(app.Render().picture));
        std::vector<bool> red;
        for (int index = 0; index < picture.width() * picture.height(); ++index) {
            // One index runs through the picture row by row: at a width of 120, index 130 is
            // column 10 of row 1. Two renders of equal size can therefore be compared element by
            // element.
            const QColor pixel = picture.pixelColor(index % picture.width(), index / picture.width());
            red.push_back(pixel.red() > 100 && pixel.green() < 50);
        }
        return red;
    }

    AppDriver app;
};

TEST_F(MeshJourney, ADifferenceBecomesAMeshThatRendersAlike)
{
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {120, 90}; });
    // With full ambient the red does not hang on how the light falls, so RenderRed can find the
    // object by colour alone.
    AsTextureDoc(app.Document().GetMaterials())
        ->GetModel()
        .AddTopItem(MakePlainMaterial("Red", {.color = {1, 0, 0}, .finish = {.ambient = 1}}));
    app.Create(CommandId::CreatePointLight);
    app.Create(CommandId::CreateCamera);
    for (const auto& [editor, value] : {std::pair("positionX", "0"), {"positionY", "-6"}, {"positionZ", "0"}})
        app.Type(editor, value);
    Object &cube = app.Create(CommandId::CreateCube), &sphere = app.Create(CommandId::CreateSphere);
    for (const char* editor : {"scaleX", "scaleY", "scaleZ"})
        app.Type(editor, "1.25");
    auto& csg = static_cast<CSG&>(app.Create(CommandId::CreateCsg));
    csg.SetOperation(CsgOperation::Difference);
    // A difference depends on the order of its members, so the cube joins before the sphere that
    // is cut from it.
    for (Object* member : {&cube, &sphere})
        SceneStructure(app.Editor()).AddObjectToGroup(*member, csg);
    app.Editor().AssignMaterial(csg, "Red");
    app.AnswerFile(app.Home().File("die.mdl"));
    app.Run(CommandId::FileSaveAs);
    const std::vector<bool> exact = RenderRed();

    // The answer is handed over before the key press, because the dialog opens while that key is
    // being handled.
    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_TRUE(IsChecked(dialog, "onlyCuts") && IsChecked(dialog, "onlySelected"));
        QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
    });
    app.PressKey(Qt::Key_E, Qt::ControlModifier | Qt::ShiftModifier);
    ASSERT_TRUE(csg.IsEvaluated());
    // The scene was saved before the evaluation, so a set flag here would mean that evaluating
    // counts as a change to the document.
    EXPECT_FALSE(app.Document().IsModified());

    app.PressKey(Qt::Key_M, Qt::ControlModifier | Qt::ShiftModifier);
    app.AnswerDialog([](QDialog& dialog) {
        FindEditor<QListWidget>(dialog, "materials").setCurrentRow(0);
        Click(dialog, "add");
    });
    Click(app.Frame(), "addTexture");
    const std::vector<bool> meshed = RenderRed();
    // The comparison below walks both lists by the length of the first, so unequal sizes must stop
    // the test here.
    ASSERT_EQ(meshed.size(), exact.size());
    const auto covered = std::ranges::count(exact, true);
    // Ensures that the tolerance of a tenth stands for at least 30 pixels and is not used up by a
    // few pixels along the edges.
    EXPECT_GT(covered, 300);
    // With plus and not_equal_to the inner product counts the positions at which the two pictures
    // disagree.
    EXPECT_LT(std::inner_product(exact.begin(), exact.end(), meshed.begin(), 0, std::plus(), std::not_equal_to()),
              covered / 10);

    // Two steps go back, the added texture and then the conversion, which puts the CSG object into
    // the scene again. Its cube and sphere are members of the group and do not add to the
    // top-level count.
    app.Run(CommandId::Undo);
    app.Run(CommandId::Undo);
    EXPECT_TRUE(app.Document().IsInScene(csg));
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 2);
}

TEST_F(MeshJourney, TheShippedGemIsImportedSmoothedAndSubdivided)
{
    // A file without triangles must give a message and leave the scene empty. The message is not
    // taken until after the failed subdivision, so both are checked together and in order.
    WriteFile(app.Home().File("empty.raw"), "");
    app.AnswerFile(app.Home().File("empty.raw"));
    app.Run(CommandId::CreateTriangleMesh);
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 0);
    app.AnswerFile(app.Home().File("RAW/Gem.raw"));
    app.Create(CommandId::CreateTriangleMesh);
    app.Type("translateX", "3");
    // A freshly imported triangle mesh is not yet a Mesh: smoothing is disabled for it, and
    // subdividing answers with a message.
    EXPECT_FALSE(app.State(CommandId::SmoothMesh).enabled);
    app.Run(CommandId::SubdivideMesh);
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Cannot import RAW file.", "Oooopppss. Please select a mesh object."));

    ASSERT_TRUE(app.Run(CommandId::ConvertToMesh));
    Mesh& gem = SelectedMesh();
    app.Editor().AssignMaterial(gem, "Ruby");
    // Clears what the import and the material have set, so that the flag checked below can come
    // from the smoothing alone.
    app.Document().SetModified(false);
    ASSERT_TRUE(app.Run(CommandId::SmoothMesh));
    EXPECT_EQ(gem.GetControlMesh().normals.size(), gem.GetControlMesh().vertices.size());
    EXPECT_TRUE(app.Document().IsModified());

    app.AnswerDialog([](QDialog& dialog) {
        // 6 lies outside the range of 1 to 5, so the dialog must stay open and take a second
        // entry.
        Enter(dialog, "level", "6");
        EXPECT_TRUE(dialog.isVisible());
        Enter(dialog, "level", "2");
    });
    app.Run(CommandId::SubdivideMesh);
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Please enter an integer between 1 and 5."));
    // A triangle gives 3 faces at the first level and each of those gives 4 at the second, so
    // level 2 multiplies the count by 3 * 4 = 12. The result is a new, selected mesh, while gem
    // still refers to its source.
    EXPECT_EQ(SelectedMesh().GetControlMesh().faces.size(), 12 * gem.GetControlMesh().faces.size());
    EXPECT_EQ(SelectedMesh().GetMatrix().Row(3), Vector3(3, 0, 0));
    EXPECT_THAT(SelectedMesh().GetSubTextureNames(), ElementsAre("Ruby"));
    EXPECT_TRUE(app.Document().IsInScene(gem));
}

} // namespace
} // namespace zelto::test
