/*
 * Opens the warnings and notices that can interrupt an edit, answers them through the driver, and
 * checks both their text and what the edit then did to the scene. Answers are lined up before the
 * call that opens the dialogs and are used one by one.
 */
#include "controls/prompts/CDlgPresetName.h"
#include "controls/prompts/CDlgWarning.h"
#include "editing/structure/SceneStructure.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "shell/notices/CDlgDuplicateInterfaces.h"
#include "shell/notices/CDlgUnknownInterface.h"
#include "shell/notices/CDlgUnknownPlugin.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QListWidget>

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using enum CommandId;

struct Warnings : testing::Test {
    CTextureModel& Materials() { return AsTextureDoc(app.Document().GetMaterials())->GetModel(); }
    int CountMaterials() { return int(Materials().GetRoot().GetChildren().size()); }

    /// Selects a group of three cubes, each with a material of its own.
    void CreateColoredCubes()
    {
        auto& group = static_cast<Group&>(app.Create(CreateGroup));
        // The first name looks like rich text, so that a message which interprets it can be told
        // from one that shows it as written.
        for (const char* name : {"<b>Red", "Green", "Blue"}) {
            Materials().AddTopItem(MakePlainMaterial(name, {}));
            Object& cube = app.Create(CreateCube);
            app.Editor().AssignMaterial(cube, name);
            SceneStructure(app.Editor()).AddObjectToGroup(cube, group);
        }
        app.Editor().SelectObject(&group);
    }

    void Press(const char* button)
    {
        app.AnswerDialog([button](QDialog& dialog) { Click(dialog, button); });
    }

    AppDriver app;
};

TEST_F(Warnings, ASuppressedWarningStaysAwayAndNoOtherDoes)
{
    const auto warn = [&](const char* name) { return CDlgWarning(name, "text", nullptr).exec(); };
    const auto answer = [&](bool tick, bool ok) {
        app.AnswerDialog([=](QDialog& dialog) {
            if (tick)
                Click(dialog, "doNotShow");
            ok ? dialog.accept() : dialog.reject();
        });
    };
    // A tick counts only together with OK: the first pair lacks the tick and the second is
    // cancelled, so the warning still comes a third time and stays away after that.
    for (const auto& [tick, ok] : {std::pair{false, true}, {true, false}, {true, true}}) {
        answer(tick, ok);
        warn("Copy/Paste");
    }
    app.Restart();
    // No answer is prepared, since a suppressed warning returns Accepted without opening.
    EXPECT_EQ(warn("Copy/Paste"), QDialog::Accepted);
    app.AnswerDialog([](QDialog& dialog) { EXPECT_EQ(dialog.windowTitle(), "Warning: Other"); });
    EXPECT_EQ(warn("Other"), QDialog::Rejected);
}

TEST_F(Warnings, ThePresetNameKeepsItsBlanks)
{
    CDlgPresetName prompt(nullptr);
    app.AnswerDialog([](QDialog& dialog) { Enter(dialog, "name", " a b "); });
    EXPECT_EQ(prompt.exec(), QDialog::Accepted);
    EXPECT_EQ(prompt.GetName(), " a b ");
}

TEST_F(Warnings, EqualMaterialsAreAskedAboutUntilAnAnswerIsForAll)
{
    CreateColoredCubes();
    app.Run(Copy);
    app.Run(Paste);
    // Without a question the pasted cubes use the materials already there, so the count stays at
    // 3.
    EXPECT_EQ(CountMaterials(), 3);

    app.ChangeOptions([](GlobalState& state) { state.DontAskTexOnPaste = false; });
    // Three materials are in question at each paste. Yes adds a copy, no uses the one there, and
    // an answer for all settles the rest: no, then yesToAll, gives 0 + 2 = 2 copies.
    const std::pair<std::vector<const char*>, int> cases[] = {
        {{"noToAll"}, 0}, {{"yesToAll"}, 3}, {{"yes", "no", "yes"}, 2}, {{"no", "yesToAll"}, 2}};
    for (const auto& [answers, copies] : cases) {
        const int before = CountMaterials();
        for (const char* answer : answers)
            Press(answer);
        app.Run(Paste);
        EXPECT_EQ(CountMaterials() - before, copies) << answers.front();
    }
}

TEST_F(Warnings, MergingAFileAlwaysAsksAboutEqualMaterials)
{
    CreateColoredCubes();
    const std::string path = app.Home().File("a.mdl");
    app.Editor().GetFiles().SaveScene(path);
    // The option that keeps Paste quiet is not changed here, and merging must ask all the same.
    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_THAT(TextOf(dialog, "message"), testing::HasSubstr("(<b>Red)"));
        Click(dialog, "yesToAll");
    });
    app.Editor().GetFiles().MergeScene(path);
    EXPECT_EQ(CountMaterials(), 6);
}

TEST_F(Warnings, TheReferenceThatHoldsAnObjectCanBeSelected)
{
    Object& cube = app.Create(CreateCube);
    // Created first, yet found in row 1 below, because the list shows the newer reference in row
    // 0.
    Object* listedLast = app.Editor().CreateNewObject(ObjectType::ObjectRef, {.target = &cube});
    app.Editor().CreateNewObject(ObjectType::ObjectRef, {.target = &cube});
    app.Editor().SelectObject(&cube);
    // Accepting without choosing a row leaves the selection on the cube.
    app.AnswerDialog([](QDialog& dialog) { dialog.accept(); });
    app.Run(Delete);
    EXPECT_EQ(app.Editor().GetSelectedObject(), &cube);

    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_EQ(TextOf(dialog, "object"), "Cube001");
        FindEditor<QListWidget>(dialog, "references").setCurrentRow(1);
        dialog.accept();
    });
    app.Run(Delete);
    EXPECT_EQ(app.Editor().GetSelectedObject(), listedLast);
    // Nothing was deleted: the cube and its two references remain.
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 3);
}

TEST_F(Warnings, AReferenceOutsideTheSceneIsExplainedWithAnEmptyList)
{
    Object& cube = app.Create(CreateCube);
    // Made directly and not through the editor, so it holds the cube without being in the scene.
    // It lives until the test ends, and the deletion is refused.
    const ObjectRef outside(app.Document(), &cube);
    app.AnswerDialog([](QDialog& dialog) { EXPECT_EQ(FindEditor<QListWidget>(dialog, "references").count(), 0); });
    EXPECT_FALSE(app.Editor().DeleteObject(cube));
}

TEST_F(Warnings, AReferenceWithoutItsTargetIsLeftOutOrStopsThePaste)
{
    Object& cube = app.Create(CreateCube);
    auto& group = static_cast<Group&>(app.Create(CreateGroup));
    // The reference goes into the group while its target stays outside, so the copied group lacks
    // the cube it refers to.
    SceneStructure(app.Editor())
        .AddObjectToGroup(*app.Editor().CreateNewObject(ObjectType::ObjectRef, {.target = &cube}), group);
    const QByteArray copied = app.Editor().GetFiles().CopyObject(group);
    app.Editor().GetFiles().NewScene();
    for (const bool agrees : {false, true}) {
        app.AnswerDialog([agrees](QDialog& dialog) {
            EXPECT_EQ(FindEditor<QListWidget>(dialog, "references").count(), 1);
            // A result of 0 means rejected and 1 accepted, so false stops the paste with no
            // object, and true adds the group without the reference.
            dialog.done(agrees);
        });
        app.Editor().GetFiles().PasteObject(copied);
        EXPECT_EQ(app.Document().CountTopLevelObjects(), int(agrees));
    }
}

TEST_F(Warnings, PluginNoticesKeepTheirPluginsApart)
{
    // The two plugins differ in the fields they fill in, so a notice that mixed them up would show
    // another text.
    const PluginCredits first{.fileName = "a.so", .name = "A"}, second{.fileName = "b.so", .site = "b.example"};
    const auto shown = [](QDialog&& dialog, const char* key) {
        dialog.show();
        return TextOf(dialog, key);
    };
    EXPECT_EQ(shown(CDlgDuplicateInterfaces(first, second, nullptr), "newName"), "A");
    EXPECT_EQ(shown(CDlgDuplicateInterfaces(first, second, nullptr), "loadedFileName"), "b.so");
    EXPECT_EQ(shown(CDlgUnknownInterface(second, nullptr), "site"), "b.example");
    EXPECT_EQ(shown(CDlgUnknownPlugin(first, nullptr), "fileName"), "a.so");
}

} // namespace
} // namespace zelto::test
