/*
 * Checks that a plugin cannot delete a material while the library manager is open over the
 * material editor: the call is refused with ZELTO_ERROR_NOT_NOW, and the same call succeeds once
 * the dialog has been closed.
 */
#include "PluginsInWindow.h"
#include "TextureEd/CDlgTextureEditor.h"
#include "materials/CTextureDoc.h"

namespace zelto::test {

namespace {

TEST_F(PluginsInWindow, AMaterialIsNotDeletedUnderTheLibraryManager)
{
    ZeltoSceneTable& scene = StartWithScenePlugin();
    AsTextureDoc(app.Document().GetMaterials())->AddSimpleMaterial("Red");
    ZeltoObject red = nullptr;
    ASSERT_EQ(scene.FindSceneObject("Red", &red), ZELTO_OK);

    app.Run(CommandId::MaterialEditor);
    // The answer is set before the command that opens the manager and must close it, or the
    // command would not return.
    app.AnswerDialog([&](QDialog& manager) {
        EXPECT_EQ(scene.DeleteSceneObject(red), ZELTO_ERROR_NOT_NOW);
        manager.reject();
    });
    app.Frame().GetView().GetMaterialCommands().GetEditor().GetCommands().Execute(CommandId::MaterialLibraries);
    EXPECT_EQ(scene.DeleteSceneObject(red), ZELTO_OK);
}

} // namespace

} // namespace zelto::test
