/*
 * Calls the functions that a plugin gets in its scene table while the main window is running,
 * where they have to reach property pages, dialogs and tools. The table is filled directly,
 * without a plugin, and its answers are compared with what the window shows. Calls that open a
 * dialog wait for it, so the reply is arranged beforehand.
 */
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "model/CZeltoDoc.h"
#include "plugins/callbacks/Callbacks.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QListWidget>
#include <gtest/gtest.h>

namespace zelto::test {
namespace {

struct CallbacksInWindow : testing::Test {
    CallbacksInWindow() { FillCallbacks(scene); }

    AppDriver app;
    ZeltoSceneTable scene{};
};

TEST_F(CallbacksInWindow, ThePageFollowsABlockAtOnceWhenAskedTo)
{
    app.Create(CommandId::CreateDisc);
    ZeltoObject disc = nullptr;
    scene.GetSelectedSceneObject(&disc);
    ZeltoDiscBlock block{sizeof block, ZELTO_BLOCK_VERSION, 0.25};
    ZeltoObjectInfo info{};
    info.size = sizeof info, info.block = &block;
    // The page has to show the new radius as soon as the call returns; no events are processed in
    // between.
    EXPECT_EQ(scene.SetObjectInfo(disc, &info, ZELTO_SET_BLOCK | ZELTO_SET_UPDATE), ZELTO_OK);
    EXPECT_EQ(TextOf(app.Frame(), "inner"), "0.25");
}

TEST_F(CallbacksInWindow, TheUserPicksAMaterialOrAFile)
{
    AsTextureDoc(app.Document().GetMaterials())->GetModel().AddTopItem(MakePlainMaterial("Gold", {}));
    char name[ZELTO_NAME_SIZE];
    app.AnswerDialog([](QDialog& dialog) {
        FindEditor<QListWidget>(dialog, "materials").setCurrentRow(0);
        Click(dialog, "assign");
    });
    EXPECT_EQ(scene.PickMaterial(name), ZELTO_OK);
    EXPECT_STREQ(name, "Gold");
    // Leaves the dialog without assigning anything, which the caller learns as ZELTO_ERROR_END.
    app.AnswerDialog([](QDialog&) {});
    EXPECT_EQ(scene.PickMaterial(name), ZELTO_ERROR_END);

    char path[ZELTO_PATH_SIZE] = "";
    app.AnswerFile(app.Home().File("a.mdl"));
    EXPECT_EQ(scene.PromptForFile(ZELTO_FILE_SCENE, path, ZELTO_PROMPT_SAVE), ZELTO_OK);
    EXPECT_EQ(path, app.Home().File("a.mdl"));
}

TEST_F(CallbacksInWindow, SystemValuesReachTheWindowAndItsPanes)
{
    intptr_t value = 0;
    scene.GetSystemValue(ZELTO_VALUE_MAIN_WINDOW, &value);
    EXPECT_EQ(reinterpret_cast<QWidget*>(value), &app.Frame());
    // A mode holds the gesture in its low 16 bits and the mouse tool above them. The cast gives
    // both entries the type int, which the braced list needs.
    for (const int mode : {int(ZELTO_GESTURE_ZOOM), ZELTO_GESTURE_EDIT | ZELTO_MOUSE_SCALE << 16}) {
        EXPECT_EQ(scene.SetSystemValue(ZELTO_VALUE_MODE, mode), ZELTO_OK);
        scene.GetSystemValue(ZELTO_VALUE_MODE, &value);
        EXPECT_EQ(value, mode);
    }
}

} // namespace
} // namespace zelto::test
