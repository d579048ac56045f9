/*
 * Exercises the dialogs and panel pages that arrange a scene: duplicating, layers, choosing
 * objects, group trees, CSG, references and camera targets. Some dialogs are built directly,
 * others open from a click on the panel. For a modal dialog InNextDialog is called first, because
 * the click or exec() does not return until the dialog has closed. The outcome is then read from
 * the document, the editor or the options the dialog hands out.
 */
#include "PanelFixture.h"
#include "controls/color/ColourPickerPopup.h"
#include "dialogs/layers/CDlgEditLayers.h"
#include "dialogs/layers/CDlgLayerMembership.h"
#include "dialogs/layers/CLayerListCtrl.h"
#include "dialogs/prompts/CDlgCopyObject.h"
#include "dialogs/prompts/CSelectBrowserDlg.h"
#include "editing/browser/CTreeWindow.h"
#include "foundation/settings/RegistryKey.h"
#include "model/file/SceneFormat.h"
#include "support/window/FormDriver.h"

#include <QScreen>

namespace zelto::test {
namespace {

using testing::ElementsAre;

// Clicks the middle of a cell, sending the events to the viewport, where item views take them. The
// view has to be shown first so that the cell has a place. With twice, the double click follows a
// plain click, so the cell gets both.
void ClickCell(QAbstractItemView& view, int row, int column, bool twice = false)
{
    const QPoint point = view.visualRect(view.model()->index(row, column)).center();
    QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, point);
    if (twice)
        QTest::mouseDClick(view.viewport(), Qt::LeftButton, {}, point);
}

using DuplicateDialog = EditorFixture;

TEST_F(DuplicateDialog, AnOrbitFillsTheRingUntilCopiesAreTyped)
{
    CDlgCopyObject dialog(Create(ObjectType::Cube), preferences.Get());
    // Kept as a reference so that the later checks see what each click and entry has changed.
    const DuplicateOptions& options = dialog.GetOptions();
    ShowActive(dialog);
    // The cube is in no group, so there is nothing to attach copies to, and the orbit angles wait
    // for their own box.
    EXPECT_FALSE(IsEnabled(dialog, "attach") || IsEnabled(dialog, "orbitX"));
    Click(dialog, "orbit");
    EXPECT_TRUE(options.rotation.on);
    // The copies fill a full turn together with the original: 360 / 30 = 12 places, less one,
    // gives 11. The sign is ignored, so -90 gives 3. A whole turn would leave none and is raised
    // to 1, and the tiny angle stops at 10000.
    for (const auto& [angle, copies] : {std::pair{"30", 11}, {"45", 7}, {"360", 1}, {"0.00001", 10000}, {"-90", 3}}) {
        Fill(dialog, "orbitX", angle);
        EXPECT_EQ(options.copies, copies) << angle;
    }
    // The last orbit angle typed was -90, so the rotation's own value does not follow the orbit
    // field.
    EXPECT_EQ(options.rotation.value, Vector3(30, 0, 0));
    // A count typed by hand stops the calculation. From the angle 10 it would have become 35.
    Fill(dialog, "copies", "5");
    Fill(dialog, "orbitX", "10");
    EXPECT_EQ(options.copies, 5);

    Click(dialog, "scale");
    Fill(dialog, "scaleY", "2");
    // In this mode the axes nobody typed into count as 0, while the 2 typed for Y is kept.
    Click(dialog, "scaleMode0");
    EXPECT_EQ(options.scale.value, Vector3(0, 2, 0));
    Click(dialog, "reset");
    EXPECT_EQ(options.copies, 1);
    Enter(dialog, "copies", "4");
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
    EXPECT_EQ(options.copies, 4);
}

TEST_F(DuplicateDialog, RemembersItsValuesAfterCancelAndTrustsNoStoredCount)
{
    // The cube sits in a group, so attach is available, and it turns out to be on below without a
    // click.
    const Object& member = Create(ObjectType::Cube, &Create<Group>(ObjectType::Group));
    CDlgCopyObject first(member, preferences.Get());
    ShowActive(first);
    Click(first, "translation");
    TypeOnly(first, "translationZ", "2.5");
    // Cancelling stores the values too, and the next dialog starts from them.
    first.reject();
    RegistryKey key;
    key.Open(RegistryKeyPath("Duplication"));
    // Written after reject(), which would otherwise store its own count over it. A stored 70000 is
    // brought down to 10000, the same ceiling a tiny orbit angle runs into.
    key.WriteDword("NumCopies", 70000);
    key.Close();

    const DuplicateOptions options = CDlgCopyObject(member, preferences.Get()).GetOptions();
    EXPECT_TRUE(options.translation.on && options.attach);
    EXPECT_EQ(options.translation.value, Vector3(0, 0, 2.5));
    EXPECT_EQ(options.copies, 10000);
    // Attach stays off for an object without a group, whatever was stored.
    EXPECT_FALSE(CDlgCopyObject(Create(ObjectType::Cube), preferences.Get()).GetOptions().attach);
}

TEST(LayerNames, CountTheLastNumberUp)
{
    // The last run of digits is counted up and the text behind it stays. Leading zeros keep their
    // width, so 099 becomes 100, and a name without digits gets a 1. The twenty nines do not fit a
    // 64-bit integer, so the digits have to be counted up as text.
    const std::pair<const char*, const char*> cases[] = {{"Layer 9", "Layer 10"},
                                                         {"Wall 2 top", "Wall 3 top"},
                                                         {"Front", "Front1"},
                                                         {"Part19", "Part20"},
                                                         {"1 of 099", "1 of 100"},
                                                         {"", "1"},
                                                         {"99999999999999999999", "100000000000000000000"}};
    for (const auto& [name, next] : cases)
        EXPECT_EQ(MakeNextLayerName(name), next);
    // Both names already have the greatest length. "yz" gives up its last letter for the 1. "99"
    // grows to "100", and the extra digit costs the first character of the name.
    const std::string longest(mdl::kMaxStringBytes - 2, 'x');
    EXPECT_EQ(MakeNextLayerName(longest + "yz"), longest + "y1");
    EXPECT_EQ(MakeNextLayerName(longest + "99"), longest.substr(1) + "100");
}

using LayerDialogs = EditorFixture;

TEST_F(LayerDialogs, CopyWithoutACurrentRowDoesNothing)
{
    CDlgEditLayers dialog({}, preferences.Get());
    EXPECT_NO_THROW(QTest::keyClick(&FindEditor(dialog, "layers"), Qt::Key_C, Qt::ControlModifier));
}

TEST_F(LayerDialogs, EditEachColumnOnItsOwn)
{
    CDlgEditLayers dialog({{7, "Walls", kNoColor}}, preferences.Get());
    ShowActive(dialog);
    auto& list = FindEditor<CLayerListCtrl>(dialog, "layers");
    EXPECT_FALSE(IsEnabled(dialog, "deleteLayer"));
    // The click and the double click together leave the visibility as it was: the flags expected
    // at the end hold only the lock.
    ClickCell(list, 0, LayerTableModel::kVisibility, true);
    Click(dialog, "addLayer");
    // Comes after the new layer is added, so that both rows are locked.
    Click(dialog, "all-locked");
    ClickCell(list, 1, LayerTableModel::kColor);
    auto* popup = list.findChild<ColourPickerPopup*>();
    // The signal stands in for picking a colour, so the test does not depend on how the popup is
    // laid out.
    emit popup->accepted(0x123456);
    popup->close();
    ClickCell(list, 0, LayerTableModel::kName, true);
    // The typed text replaces the old name, and its markup characters have to stay plain text.
    QTest::keyClicks(list.findChild<QLineEdit*>(), "A & <b>");
    QTest::keyClick(list.findChild<QLineEdit*>(), Qt::Key_Return);
    // Return commits an item editor through a queued call, so the events must run before the
    // layers are read.
    QApplication::processEvents();
    EXPECT_THAT(dialog.GetLayers(), ElementsAre(Layer(7, "A & <b>", kNoColor, Layer::kLocked),
                                                Layer(Layer::kNoId, "Walls1", 0x123456, Layer::kLocked)));
}

TEST_F(LayerDialogs, StopAtSixtyThree)
{
    CDlgEditLayers dialog({}, preferences.Get());
    ShowActive(dialog);
    // The names count up from the layer before. Seventy clicks get no further than "Layer 62", the
    // sixty-third when counting starts at 0.
    for (int i = 0; i < 70; ++i)
        Click(dialog, "addLayer");
    EXPECT_EQ(dialog.GetLayers().back().GetName(), "Layer 62");
    // One layer less makes room again, and the button has to come back.
    Click(dialog, "deleteLayer");
    EXPECT_TRUE(IsEnabled(dialog, "addLayer"));
}

using StructurePages = PanelFixture;

TEST_F(StructurePages, LayersAreTickedInAPopupThatStaysOnTheScreen)
{
    // The layers come without ids and get them from the document. "Two" receives 1, which is what
    // the cube is checked for below.
    SceneStructure(editor).SetLayers({{Layer::kNoId, "One", 0xff}, {Layer::kNoId, "Two", 0xff00}});
    const Object& cube = Select(ObjectType::Cube);
    InNextDialog([](QDialog& dialog) {
        // Far outside any usual screen, so the popup has to move itself back.
        static_cast<CDlgLayerMembership&>(dialog).SetPosition({9000, 9000});
        EXPECT_TRUE(dialog.screen()->availableGeometry().contains(dialog.geometry()));
        auto& list = FindEditor<CLayerListCtrl>(dialog, "layers");
        // A click on a name puts the cube in no layer. On the state cell, the double click after
        // the click must not take the tick away again.
        ClickCell(list, 0, LayerTableModel::kName);
        ClickCell(list, 1, LayerTableModel::kState, true);
        dialog.accept();
    });
    Click(panel, "layers");
    EXPECT_THAT(cube.GetLayers(), ElementsAre(1));
    EXPECT_EQ(cube.GetCachedColor(), 0xff00u);
    EXPECT_TRUE(Doc().IsModified());
}

TEST_F(StructurePages, TheChooserAddsOneObjectAfterTheOther)
{
    for (const ObjectType type : {ObjectType::Cone, ObjectType::Sphere, ObjectType::Cube})
        Create(type);
    Group& group = Select<Group>(ObjectType::Group);
    // The name goes into the window title. Its own %1 must not be filled in again, and its & must
    // not vanish as a shortcut mark.
    editor.RenameObject(group, "A & %1");
    InNextDialog([&](QDialog& dialog) {
        EXPECT_EQ(dialog.windowTitle(), "Add subobjects to A & %1");
        EXPECT_EQ(editor.GetHighlightedObject(), nullptr);
        // The letters find a name regardless of case, and the match is highlighted in the scene
        // without being selected.
        QTest::keyClicks(dialog.focusWidget(), "cu");
        EXPECT_EQ(editor.GetHighlightedObject()->GetName(), "Cube001");
        // Return adds the current row and moves on to the next, so three presses add all three
        // objects without further typing.
        for (int i = 0; i < 3; ++i)
            QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
        // What was added is already in the group and stays there after Escape, so the button no
        // longer offers to cancel.
        EXPECT_EQ(TextOf(dialog, "cancel"), "Close");
        Click(dialog, "inPlace");
        QTest::keyClick(&dialog, Qt::Key_Escape);
    });
    Click(panel, "add");
    EXPECT_EQ(group.GetChildCount(), 3);
    EXPECT_EQ(editor.GetHighlightedObject(), nullptr);
    EXPECT_EQ(editor.GetSelectedObject(), &group);

    CSelectBrowserDlg again(editor, CSelectBrowserDlg::Mode::Add, "%1", "Add");
    EXPECT_FALSE(IsChecked(again, "inPlace"));
}

TEST_F(StructurePages, TheChooserFindsNamesTypedOneAfterTheOtherAndPassesOverMembers)
{
    const char* const names[] = {"Whorl", "Whorl1", "Inside", "Walls"};
    for (const char* name : names)
        editor.RenameObject(Create(ObjectType::Cube), name);
    Group& hull = Create<Group>(ObjectType::CSG);
    Object& member = Create(ObjectType::Cone, &hull);
    Group& group = Select<Group>(ObjectType::Group);
    InNextDialog([&](QDialog& dialog) {
        // Return ends each search. If the letters were kept, the second would look for
        // "insidewalls" and find nothing. "whorl" must also take Whorl and not Whorl1.
        for (const char* name : {"inside", "walls", "whorl"})
            QTest::keyClicks(dialog.focusWidget(), QString(name) + '\r');
        std::string added;
        for (const auto& child : group.GetChildList())
            added += child->GetName() + ' ';
        EXPECT_EQ(added, "Inside Walls Whorl ");
        // Two objects remain, Whorl1 and the hull. The cone is not offered because it belongs to
        // the hull. The presses after the second have to do nothing, which makes 3 + 2 = 5
        // children.
        for (int more = 0; more < 4; ++more) // than are left
            QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
        EXPECT_EQ(editor.GetHighlightedObject(), nullptr);
    });
    Click(panel, "add");
    EXPECT_EQ(group.GetChildCount(), 5);
    EXPECT_EQ(member.GetParentGroup(), &hull);
}

TEST_F(StructurePages, AChooserLeftOffTheScreenComesBackOnIt)
{
    CSelectBrowserDlg first(editor, CSelectBrowserDlg::Mode::Pick, "%1", "Set");
    first.setGeometry(9000, 9000, 500, 300);
    // Closing stores the geometry. The next chooser keeps its size but not its place, which is off
    // the screen.
    first.reject();
    CSelectBrowserDlg second(editor, CSelectBrowserDlg::Mode::Pick, "%1", "Set");
    ShowActive(second);
    EXPECT_EQ(second.size(), QSize(500, 300));
    EXPECT_TRUE(second.screen()->availableGeometry().contains(second.geometry()));
}

TEST_F(StructurePages, PickingWithoutARowIsCancelling)
{
    CSelectBrowserDlg chooser(editor, CSelectBrowserDlg::Mode::Pick, "%1", "Set");
    // No row is current, so confirming has no object to return and ends like Cancel. Set up before
    // exec(), which blocks.
    InNextDialog([](QDialog& dialog) { Click(dialog, "confirm"); });
    EXPECT_EQ(chooser.exec(), QDialog::Rejected);
}

TEST_F(StructurePages, TheTreeOfAGroupHighlightsAndUngroups)
{
    Group& group = Create<Group>(ObjectType::Group);
    Object& cube = Create(ObjectType::Cube, &group);
    Create(ObjectType::Sphere, &group);
    editor.SelectObject(&group);
    auto& tree = FindEditor<CTreeWindow>(panel, "members");
    const QModelIndex top = tree.model()->index(0, 0);
    // The group's own row cannot be closed, as its members would disappear from the page.
    tree.collapse(top);
    EXPECT_TRUE(tree.isExpanded(top));
    tree.setCurrentIndex(top);
    EXPECT_FALSE(IsEnabled(panel, "ungroup"));

    // Moving to a member only highlights it. The group stays selected, so its page stays open.
    QTest::keyClick(&tree, Qt::Key_Down);
    EXPECT_EQ(editor.GetHighlightedObject(), &cube);
    // The cube leaves for the top of the scene. Its highlight goes with its row, and the sphere
    // alone remains.
    Click(panel, "ungroup");
    EXPECT_EQ(cube.GetParent(), nullptr);
    EXPECT_EQ(editor.GetHighlightedObject(), nullptr);
    EXPECT_EQ(tree.model()->rowCount(top), 1);

    QTest::mouseClick(tree.viewport(), Qt::LeftButton, Qt::ShiftModifier,
                      tree.visualRect(tree.model()->index(0, 0, top)).center());
    EXPECT_THAT(commands.executed, ElementsAre(CommandId::SelectHighlighted));
}

TEST_F(StructurePages, AnEvaluatedMeshGoesWithTheOperationAndTheOrder)
{
    CSG& csg = Create<CSG>(ObjectType::CSG);
    Create(ObjectType::Cube, &csg);
    editor.SelectObject(&csg);
    // With a single child there is nothing to combine and no order to change.
    EXPECT_FALSE(IsEnabled(panel, "evaluate") || IsEnabled(panel, "cycleOrder"));
    Object& cone = Create(ObjectType::Cone, &csg);
    ChangeScene([&] { cone.SetTranslate(0.3, 0.2, 0.5); });

    Click(panel, "evaluate");
    EXPECT_FALSE(csg.IsEvaluated()) << "a union only with Shift";
    Click(panel, "evaluate", Qt::ShiftModifier);
    EXPECT_EQ(TextOf(panel, "evaluate"), "Unevaluate");
    // The evaluated mesh is not a change to the scene, so nothing needs saving.
    EXPECT_FALSE(Doc().IsModified());

    // The first change moves the operation away from union and has to stay first: the plain click
    // at the end of each round would not evaluate a union.
    const std::function<void()> changes[] = {[&] { QTest::keyClicks(&FindEditor(panel, "operation"), "D"); },
                                             [&] { Click(panel, "cycleOrder"); }, [&] { Click(panel, "evaluate"); },
                                             [&] { SceneStructure(editor).UnevaluateAllCsgs(); }};
    for (const auto& change : changes) {
        ASSERT_TRUE(csg.IsEvaluated());
        change();
        EXPECT_FALSE(csg.IsEvaluated());
        // Evaluates again so that the next change finds a mesh to drop, as the assertion above
        // requires.
        Click(panel, "evaluate");
    }
}

TEST_F(StructurePages, AReferenceNamesItsTargetOrNone)
{
    Object& cube = Create(ObjectType::Cube);
    ObjectRef& reference = *editor.CreateNewObject(ObjectType::ObjectRef, {.target = &cube})->AsReference();
    editor.SelectObject(&reference);
    EXPECT_EQ(TextOf(panel, "target"), "Cube001");
    Click(panel, "inherit");
    EXPECT_TRUE(reference.GetNoInherit());
    Click(panel, "selectTarget");
    EXPECT_EQ(editor.GetSelectedObject(), &cube);

    // The cube is selected at this point, so selecting the reference again makes the page read the
    // missing target.
    reference.SetTarget(nullptr);
    editor.SelectObject(&reference);
    EXPECT_EQ(TextOf(panel, "target"), "None");
    EXPECT_FALSE(IsEnabled(panel, "selectTarget"));
}

TEST_F(StructurePages, ACameraThatFollowsASpotLightWithBothPointsTakesItOver)
{
    SpotLight& light = Create<SpotLight>(ObjectType::SpotLight);
    // The light comes with a target camera of its own, which is the one to be replaced.
    const Camera& driven = *light.GetTarget();
    Camera& camera = Select<Camera>(ObjectType::Camera);
    // Opens the chooser with the given button, picks the object and accepts, as a user would from
    // the camera page.
    const auto follow = [&](const char* button, Object& object) {
        InNextDialog([&](QDialog& dialog) {
            static_cast<CSelectBrowserDlg&>(dialog).Choose(&object);
            dialog.accept();
        });
        Click(panel, button);
    };
    // Following with the position alone leaves the light's own camera in charge. Once the look-at
    // point follows too, the light takes this camera as its target, and the former one stops
    // following the light.
    follow("positionObjectSet", light);
    EXPECT_EQ(light.GetTarget(), &driven);
    follow("lookAtObjectSet", light);
    EXPECT_EQ(light.GetTarget(), &camera);
    EXPECT_EQ(driven.GetPositionObject(), nullptr);
    // A camera cannot follow itself, so choosing it leaves no position object.
    follow("positionObjectSet", camera);
    EXPECT_EQ(camera.GetPositionObject(), nullptr);
}

} // namespace
} // namespace zelto::test
