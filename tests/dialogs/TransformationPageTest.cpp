/*
 * Tests the transformation page and the dialog for limits by typing into fields and pressing
 * buttons, then comparing the object, the shown text, the number of undo records and the modified
 * flag. Direct changes to an object go through ChangeScene and leave no record, so the counts
 * cover only what the page did. The freeze button has two roles: on an object without constraints
 * it freezes, and on one that has them it opens the dialog, which InNextDialog must be waiting
 * for.
 */
#include "PanelFixture.h"

#include "dialogs/pages/common/CDlgTransformationLimits.h"
#include "editing/MouseTools.h"
#include "model/ObjectConstraints.h"

#include <QMenu>
#include <QPushButton>

namespace zelto::test {
namespace {

struct TransformationPage : PanelFixture {
    /// Chooses from the menu of the Limits button; false when the item is disabled.
    bool ChooseLimits(const QString& text)
    {
        QMenu* menu = FindEditor<QPushButton>(panel, "limits").menu();
        // The menu is never opened, so the signal that precedes opening is sent by hand to bring
        // its entries up to date.
        emit menu->aboutToShow();
        for (QAction* action : menu->actions()) {
            if (action->text() == text && action->isEnabled()) {
                action->trigger();
                return true;
            }
        }
        return false;
    }
    // Fill starts from a fresh record, so limits the object had before are replaced, not extended.
    // An empty fill still gives the object a record.
    void Limit(BaseObject& object, const std::function<void(ObjectConstraints&)>& fill)
    {
        ObjectConstraints constraints;
        fill(constraints);
        ChangeScene([&] { object.SetConstraints(&constraints); });
    }
};

TEST_F(TransformationPage, EveryEntryIsOneStepOfUndo)
{
    Object& cube = Select(ObjectType::Cube);
    // Unequal scales show the ratio being kept: typing 4 over 2 doubles the other axes, from (2,
    // 1, 3) to (4, 2, 6).
    ChangeScene([&] { cube.SetScale(2, 1, 3); });
    Click(panel, "uniformScaleMode");
    EXPECT_EQ(editor.GetTools().GetSwitches().mouseMode, MouseMode::UniformScale);
    EXPECT_FALSE(Doc().IsModified());

    Enter(panel, "scaleX", "4");
    EXPECT_THAT(cube.GetScale(), IsAt(4, 2, 6));
    EXPECT_EQ(TextOf(panel, "scaleZ"), "6.0");
    editor.Undo();
    // Undo changes the object. The field is read only after the flush has brought the panel up to
    // date.
    editor.Flush();
    EXPECT_EQ(TextOf(panel, "scaleZ"), "3.0");
    EXPECT_EQ(CountRecords(), 0);

    // Set through the tools and not the button, which must follow. The same 4 now changes X alone.
    editor.GetTools().SetMode(MouseMode::Scale);
    EXPECT_FALSE(IsChecked(panel, "uniformScaleMode"));
    Enter(panel, "scaleX", "4");
    EXPECT_THAT(cube.GetScale(), IsAt(4, 1, 3));
}

TEST_F(TransformationPage, RejectedTextLeavesNoTrace)
{
    Object& cube = Select(ObjectType::Cube);
    auto& field = FindEditor<QLineEdit>(panel, "scaleX");
    field.setFocus();
    field.selectAll();
    // Neither letters nor "1-2" make a number, so both entries are dropped without a record.
    QTest::keyClicks(&field, "abc\r");
    Fill(panel, "scaleY", "1-2");
    EXPECT_THAT(cube.GetScale(), IsAt(1, 1, 1));
    EXPECT_EQ(CountRecords(), 0);
    EXPECT_FALSE(Doc().IsModified());
}

TEST_F(TransformationPage, ClearTakesTheSameRoadAsTyping)
{
    Object& cube = Select(ObjectType::Cube);
    ChangeScene([&] { cube.SetTranslate(1, 2, 3); });
    Click(panel, "translateClear");
    // Checks where the origin of the cube ends up, not the stored numbers. Clearing three axes
    // still makes a single record.
    EXPECT_THAT(Vector3() * cube.GetMatrix(), IsAt(0, 0, 0));
    EXPECT_EQ(CountRecords(), 1);
    EXPECT_TRUE(Doc().IsModified());
}

TEST_F(TransformationPage, EnterMayLeaveTheField)
{
    // With this setting on, Enter commits the value and then moves the focus from the field to the
    // scale mode button.
    preferences.Change([](GlobalState& state) { state.LeaveEditOnOK = true; });
    Object& cube = Select(ObjectType::Cube);
    Enter(panel, "rotateZ", "30");
    EXPECT_EQ(cube.GetRotate().z, 30);
    EXPECT_EQ(CountRecords(), 1);
    EXPECT_TRUE(FindEditor(panel, "scaleMode").hasFocus());
}

TEST_F(TransformationPage, LocalModeEditsTheCoordinateSystem)
{
    Object& cube = Select(ObjectType::Cube);
    Enter(panel, "translateX", "5");
    // Freezing shuts the object's own fields and turns the button into the way to modify the
    // limits.
    Click(panel, "freeze");
    EXPECT_FALSE(IsEnabled(panel, "translateX"));
    EXPECT_EQ(TextOf(panel, "freeze"), "Modify");

    // The fields now show the coordinate system, which can still be edited though the object is
    // frozen. It starts at 0 and takes the 2, while the object keeps its 5.
    Click(panel, "localCoordinates");
    EXPECT_EQ(TextOf(panel, "translateX"), "0.0");
    Enter(panel, "translateX", "2");
    EXPECT_EQ(cube.GetCoordinates()->GetTranslate().x, 2);
    EXPECT_EQ(cube.GetTranslate().x, 5);
    editor.Undo();
    EXPECT_EQ(cube.GetCoordinates()->GetTranslate().x, 0);
}

TEST_F(TransformationPage, FixedAndLockedFieldsAreDisabled)
{
    auto& group = Create<Group>(ObjectType::Group);
    Object& cube = Select(ObjectType::Cube, &group);
    Limit(cube, [](ObjectConstraints& limits) {
        // X spans 0.0000005, little enough to count as fixed. Y spans 0.00001 and can still be
        // edited, so 8 is cut to 5.00001. Z is free, which leaves something to clear.
        limits.translation = {{{true, 5, 5.0000005}, {true, 5, 5.00001}, {}}};
    });
    EXPECT_FALSE(IsEnabled(panel, "translateX"));
    Enter(panel, "translateY", "8");
    EXPECT_EQ(TextOf(panel, "translateY"), "5.00001");
    EXPECT_TRUE(IsEnabled(panel, "translateClear"));

    ChangeScene([&] {
        Layer layer(0, "Locked", 0);
        layer.SetLocked(true);
        // The layer is put on the group, not the cube: the lock reaches the cube through its
        // parent.
        group.AddLayer(Doc().AddLayer(layer)->GetId());
    });
    EXPECT_FALSE(IsEnabled(panel, "scaleZ") || IsEnabled(panel, "translateClear"));
}

TEST_F(TransformationPage, LimitsOfAllChildren)
{
    auto& group = Create<Group>(ObjectType::Group);
    Object& free = Create(ObjectType::Cube, &group);
    Object& limited = Select(ObjectType::Cube, &group);
    // A cube has no children, so the entry is disabled.
    EXPECT_FALSE(ChooseLimits("Limit All Children"));
    Limit(limited, [](ObjectConstraints& limits) { limits.scale[0] = {true, 1, 2}; });
    editor.SelectObject(&group);

    // Declining the question must leave the children untouched.
    user.answer = MessageAnswer::No;
    ChooseLimits("Limit All Children");
    EXPECT_FALSE(free.GetConstraints());
    user.answer = MessageAnswer::Yes;
    ChooseLimits("Limit All Children");
    EXPECT_EQ(free.GetConstraints()->GetFlags(), ObjectConstraints::kFrozen);
    EXPECT_FALSE(ChooseLimits("Freeze")) << "the group is frozen too";

    // Removes the record of the fully frozen child only. The other child has a range from 1 to 2
    // and keeps it until all children are freed.
    ChooseLimits("Unlimit Fixed Children");
    EXPECT_FALSE(free.GetConstraints());
    EXPECT_EQ(limited.GetConstraints()->scale[0].max, 2);
    ChooseLimits("Unlimit All Children");
    EXPECT_FALSE(limited.GetConstraints());
}

using LimitsDialog = TransformationPage;

TEST_F(LimitsDialog, OkOrdersTheEndsAndBringsTheObjectInside)
{
    Object& cube = Select(ObjectType::Cube);
    Enter(panel, "translateX", "8");
    // Gives the cube a record without limits, so the button below opens the dialog instead of
    // freezing.
    Limit(cube, [](ObjectConstraints&) {});
    InNextDialog([&](QDialog& dialog) {
        // A missing field makes FindEditor throw, which shows that the joint boxes do not exist
        // for this object.
        EXPECT_THROW(FindEditor(dialog, "rotateJointX"), std::runtime_error);
        EXPECT_EQ(TextOf(dialog, "translateMaxX"), "8.0");
        Click(dialog, "translateLimitX");
        // The ends are entered the wrong way round and nothing moves yet. Accepting orders them to
        // 0 and 5 and brings the cube from 8 to 5.
        Fill(dialog, "translateMinX", "5");
        Fill(dialog, "translateMaxX", "0");
        EXPECT_EQ(cube.GetTranslate().x, 8);
        dialog.accept();
    });
    Click(panel, "freeze");
    EXPECT_EQ(cube.GetConstraints()->translation[0], (ObjectConstraints::Limit{true, 0, 5}));
    EXPECT_THAT(Vector3() * cube.GetMatrix(), IsAt(5, 0, 0));
}

TEST_F(LimitsDialog, TheObjectShowsALimitOnlyWhileItsArrowIsHeld)
{
    Object& cube = Select(ObjectType::Cube);
    Limit(cube, [](ObjectConstraints& limits) { limits.rotation[2] = {true, 0, 40}; });
    CDlgTransformationLimits dialog(editor, cube);
    ShowActive(dialog);
    auto& edit = FindEditor<CNumericEdit>(dialog, "rotateMaxZ");
    QTest::mousePress(&edit, Qt::LeftButton, {}, UpperArrowOf(edit));
    // Dragging upwards raises the limit past 40, and the cube turns along to show it. The release
    // puts the rotation back to 0.
    DragTo(edit, UpperArrowOf(edit) - QPoint(0, 100));
    EXPECT_GT(cube.GetRotate().z, 41);
    QTest::mouseRelease(&edit, Qt::LeftButton);
    EXPECT_EQ(cube.GetRotate().z, 0);

    // Cancelling brings back the limit of 40. The preview must leave neither a record nor a
    // modified scene.
    dialog.reject();
    EXPECT_EQ(cube.GetConstraints()->rotation[2].max, 40);
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_EQ(CountRecords(), 0);
}

TEST_F(LimitsDialog, TheRecordStaysWhileAnyBoxIsOn)
{
    Object& group = Select(ObjectType::Group);
    // The group has no constraints yet, so this click freezes it. The later ones open the dialog.
    Click(panel, "freeze");
    InNextDialog([](QDialog& dialog) {
        EXPECT_FALSE(IsEnabled(dialog, "rotateJointY"));
        // A frozen group has its limit boxes on, and a joint cannot be used beside them. Switching
        // them off first makes the joint boxes available.
        Click(dialog, "toggleAll");
        Click(dialog, "rotateJointY");
        Click(dialog, "rotateJointZ");
        // Limiting Z fixes it and takes its joint away. Switching the limit off again does not
        // bring the joint back, so the joint on Y is the only box left on.
        Click(dialog, "rotateLimitZ");
        EXPECT_FALSE(IsChecked(dialog, "rotateJointZ")) << "fixed now";
        Click(dialog, "rotateLimitZ");
        dialog.accept();
    });
    Click(panel, "freeze");
    ASSERT_TRUE(group.GetConstraints());
    EXPECT_TRUE(group.GetConstraints()->rotationJoints[1].used);

    InNextDialog([](QDialog& dialog) {
        // With the last box off nothing remains to be kept, and the whole record goes.
        Click(dialog, "rotateJointY");
        dialog.accept();
    });
    Click(panel, "freeze");
    EXPECT_FALSE(group.GetConstraints());
}

} // namespace
} // namespace zelto::test
