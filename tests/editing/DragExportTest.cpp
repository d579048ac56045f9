#include "DragFixture.h"

#include "povray/export/SceneExport.h"

namespace zelto::test {
namespace {

using ::testing::HasSubstr;

struct DragExport : DragFixture {
    DragExport()
    {
        preferences.Change([&](GlobalState& state) { state.PrintPathPOV = folder.Path(); });
        Create(ObjectType::Camera);
    }
    /// The scene as POV-Ray text; then the drag is taken back.
    std::string Exported()
    {
        const std::string text = ReadFile(ExportPovScene(Doc(), "scene.mdl", false).scenePath);
        session.Undo();
        return text;
    }
    Object& cube = Selected(CreateCube());
};

TEST_F(DragExport, PovRayIsToldWhatTheMouseDid)
{
    DragBy(ViewType::Top, {30, 10});
    EXPECT_THAT(Exported(), HasSubstr("translate  <3.0, -1.0, 0.0>"));
    DragBy(ViewType::Top, {30, 10}, Qt::ControlModifier);
    EXPECT_THAT(Exported(), HasSubstr("translate  3.0*x"));
    DragBy(ViewType::Side, {20, 0});
    EXPECT_THAT(Exported(), HasSubstr("translate  -2.0*y"));
    QuarterTurn(ViewType::Top);
    EXPECT_THAT(Exported(), HasSubstr("rotate 90.0*z"));
    QuarterTurn(ViewType::Front);
    EXPECT_THAT(Exported(), HasSubstr("rotate -90.0*y"));
}

} // namespace
} // namespace zelto::test
