// From a cube to a rounded shape with an arm, and back.

#include "foundation/text/QtText.h"
#include "support/window/AppDriver.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using enum CommandId;

// Works in the mesh's own coordinates, before any object matrix. The wire must have at least one
// vertex, because std::ranges::min has no result for an empty range.
double LeastY(const Mesh& mesh)
{
    return std::ranges::min(mesh.GetCurrentWire().GetMesh().vertices, {}, &Vector3::y).y;
}

TEST(Meshes, AnArmIsPulledOutSmoothedRenderedAndTakenBack)
{
    AppDriver app;
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {160, 120}; });
    app.Create(CreateCamera);
    for (const auto& [editor, value] : {std::pair{"positionX", "7"}, {"positionY", "-4"}, {"positionZ", "4"}})
        app.Type(editor, value);
    app.Create(CreateCube);
    app.PressKey(Qt::Key_M, Qt::ControlModifier | Qt::ShiftModifier);
    const auto& mesh = dynamic_cast<Mesh&>(*app.Editor().GetSelectedObject());
    app.PressKey(Qt::Key_E, Qt::AltModifier);
    app.Click(ViewType::Front, {}, Qt::ShiftModifier);
    app.PressKey(Qt::Key_E);
    app.Drag(ViewType::Top, {0, -1, 0}, {0, -3, 0});
    app.Type("editLevel", "2");
    app.Type("renderLevel", "2");
    EXPECT_LT(LeastY(mesh), -2.5);
    app.Run(ModifyTab);

    // Without lights the mesh is black.
    auto settings = app.Document().GetSettings();
    // White behind a black mesh lets one grey threshold of 128 tell mesh from background in the
    // samples below.
    settings.backgroundColor = {1, 1, 1};
    app.Document().SetSettings(settings);
    app.AnswerFile(app.Home().File("Arm.mdl"));
    ASSERT_TRUE(app.Run(FileSaveAs));
    BaseView& pane = app.Pane(ViewType::Perspective);
    const QRectF frame = pane.GetProjection().GetPictureRect();
    const QImage picture(ToQString(app.Render().picture));
    int shown = 0, differing = 0;
    for (int y = 0; y < picture.height(); y += 2) {
        for (int x = 0; x < picture.width(); x += 2) {
            // The offset of 0.5 aims at the middle of the picture's pixel. The ratio of the widths
            // scales both axes, which holds while frame and picture have the same proportions.
            const QPoint at = (frame.topLeft() + QPointF(x + 0.5, y + 0.5) * frame.width() / picture.width()).toPoint();
            const bool isShown = pane.FindObjectByArea({at.x(), at.y(), at.x() + 1, at.y() + 1}) == &mesh;
            shown += isShown;
            // Counts a disagreement in either direction: the pane has the mesh where the picture
            // is light, or lacks it where the picture is dark.
            differing += isShown != (qGray(picture.pixel(x, y)) < 128);
        }
    }
    // The strict comparison also fails when the pane shows no mesh at all, since 0 < 0 is false.
    EXPECT_LT(differing, shown / 10);

    app.PressKey(Qt::Key_Z, Qt::ControlModifier);
    // The undo takes back the pull but not the level of 2: six cube faces, split in four twice,
    // make 6 * 16 = 96.
    EXPECT_EQ(mesh.GetCurrentWire().GetMesh().faces.size(), 6u * 16);
    EXPECT_GT(LeastY(mesh), -1);
}

} // namespace
} // namespace zelto::test
