/*
 * Checks that settings made in the panel arrive in the exported scene text. Each test selects an
 * object, operates its fields and then calls Exported, which writes the scene and reads the file
 * back. Values outside a field's range are entered on purpose, so the text also proves that the
 * limits were applied before the export.
 */
#include "PanelFixture.h"

#include "dialogs/pages/common/AttributePages.h"
#include "povray/export/SceneExport.h"

namespace zelto::test {
namespace {

using testing::HasSubstr;
using testing::Not;

/// What is entered in the pages reaches POV-Ray.
struct PageExport : PanelFixture {
    // Sends the export to the temporary folder. The camera is created but not selected, so the
    // panel is free for the object of each test.
    PageExport()
    {
        preferences.Change([&](GlobalState& state) { state.PrintPathPOV = home.Path(); });
        Create(ObjectType::Camera);
    }
    std::string Exported() { return ReadFile(ExportPovScene(Doc(), "scene.mdl", false).scenePath); }
};

TEST_F(PageExport, SpotLight)
{
    Select(ObjectType::SpotLight);
    Enter(panel, "falloff", "30");
    Enter(panel, "radius", "35");
    Enter(panel, "multiplier", "9.9");
    Click(panel, "brighter");
    // The radius of 35 has pushed the falloff up from 30, and the brighter button stops at 9.999.
    EXPECT_THAT(Exported(), testing::AllOf(HasSubstr("falloff    35.000"), HasSubstr("*9.9990")));
}

TEST_F(PageExport, AreaLight)
{
    Select(ObjectType::AreaLight);
    Enter(panel, "size1", "7");
    Enter(panel, "size2", "1");
    Enter(panel, "adaptive", "9");
    Click(panel, "circular");
    // The second size is raised from 1 to 2 and adaptive lowered from 9 to 5. Jitter is on without
    // a click.
    EXPECT_THAT(Exported(), HasSubstr(", 7, 2\n  adaptive 5\n  jitter\n  circular\n"));
}

TEST_F(PageExport, Limits)
{
    Select(ObjectType::Cube);
    Click(panel, "freeze");
    // Queued between the two clicks, because it is the second one that opens the dialog with the
    // limits.
    InNextDialog([](QDialog& dialog) { Enter(dialog, "translateMaxX", "5"); });
    Click(panel, "freeze");
    ShowActive(panel);
    // The entry of 8 exceeds the maximum of 5 and is cut to it.
    Enter(panel, "translateX", "8");
    EXPECT_THAT(Exported(),
                testing::AllOf(HasSubstr("// Trans X limited (0.0 to 5.0)"), HasSubstr("translate  5.0*x")));
}

TEST_F(PageExport, AFlagSetBelowAnUnexportedGroupComesOutWithTheGroup)
{
    auto& group = Select<Group>(ObjectType::Group);
    Click(panel, "export");
    CDlgObjectParamColor plain({editor, commands});
    plain.Rebind(&Select(ObjectType::Cube, &group));
    plain.show();
    Click(plain, "noShadow");
    EXPECT_THAT(Exported(), Not(HasSubstr("no_shadow")));

    // The panel has to show the group again, since its export button acts on the selected object.
    editor.SelectObject(&group);
    Click(panel, "export");
    EXPECT_THAT(Exported(), testing::AllOf(HasSubstr("no_shadow"), HasSubstr("pass_through")));
}

} // namespace
} // namespace zelto::test
