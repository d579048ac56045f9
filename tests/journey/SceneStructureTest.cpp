// Putting a scene together: cutting a hole, copies, members, layers, a following camera and a jointed arm.

#include "editing/structure/SceneStructure.h"
#include "dialogs/prompts/CSelectBrowserDlg.h"
#include "editing/browser/CTreeWindow.h"
#include "foundation/SceneMaterials.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/ObjectConstraints.h"
#include "support/VectorMatchers.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QComboBox>

#include <gmock/gmock.h>

namespace zelto {
namespace {

using namespace test;

// Drives the main window as a user would, through commands, keys, typed fields and dialogs, and
// then checks the document, a rendered picture or the exported text. gtest builds the fixture anew
// for each test, so no scene carries over. Most steps act on the current selection: an object just
// created is the one that the next typed fields change, so the order of the calls is part of each
// test. AddMembers and Highlight work on the page of a group and need that group to be within
// reach there.
class PuttingTogether : public testing::Test {
protected:
    void AddMembers(Object& group, const std::vector<Object*>& members)
    {
        app.Editor().SelectObject(&group);
        // The answer is set before the click that opens the dialog. One dialog serves all members
        // and is confirmed once for each, in the order given, which becomes their order in the
        // group.
        app.AnswerDialog([&](QDialog& dialog) {
            for (Object* member : members) {
                static_cast<CSelectBrowserDlg&>(dialog).Choose(member);
                Click(dialog, "confirm");
            }
        });
        Click(app.Frame(), "add");
        ShowActive(app.Frame());
    }
    // Makes the member the current row of the tree, which is not the same as selecting it: the
    // group can stay the selected object while one of its members is highlighted.
    void Highlight(const Object& member)
    {
        auto& tree = FindEditor<CTreeWindow>(app.Frame(), "members");
        tree.setCurrentIndex(static_cast<SceneTreeModel*>(tree.model())->IndexOf(&member));
    }
    // Each name is followed by a blank, also the last: two members give "Cube001 Cone001 ", and an
    // empty group gives "".
    static std::string MembersOf(const Object& group)
    {
        std::string names;
        for (const auto& member : group.AsGroup()->GetChildList())
            names += member->GetName() + ' ';
        return names;
    }
    // The callers save the scene as scene.mdl first, and the exported file is then read as
    // scene.pov.
    std::string Export()
    {
        EXPECT_TRUE(app.Run(CommandId::Export));
        return ReadFile(app.Home().File("POVSCN/scene.pov"));
    }

    AppDriver app;
};

TEST_F(PuttingTogether, ASphereCutsAHoleIntoACube)
{
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {120, 90}; });
    app.Create(CommandId::CreateCamera);
    app.Type("positionZ", "0");
    app.Create(CommandId::CreatePointLight);
    app.Type("translateY", "-10");
    // Flattened along Y and widened along X and Z, the cube becomes a plate that the sphere can
    // pierce while a rim is left around the hole.
    Object& cube = app.Create(CommandId::CreateCube);
    app.Type("scaleX", "2");
    app.Type("scaleY", "0.5");
    app.Type("scaleZ", "2");
    Object& sphere = app.Create(CommandId::CreateSphere);
    Object& csg = app.Create(CommandId::CreateCsg);
    app.Document().GetMaterials()->AddSimpleMaterial("White");
    app.Editor().AssignMaterial(csg, "White");
    // Typing a letter into a combo box picks the entry that starts with it, here the difference.
    // The new CSG object must still be selected for its page to show this box.
    QTest::keyClicks(&FindEditor<QComboBox>(app.Frame(), "operation"), "D");
    // The order counts: in a difference the later members are cut out of the first, so the cube
    // has to come before the sphere.
    AddMembers(csg, {&cube, &sphere});
    app.Editor().GetFiles().SaveScene(app.Home().File("scene.mdl"));

    const QImage picture(ToQString(app.Render().picture));
    // Ends the test if the size is wrong, because the pixels read below are placed for 120 by 90.
    ASSERT_EQ(picture.size(), QSize(120, 90));
    const QPoint middle(60, 45);
    // The pixel near the corner shows the background, so an equal one in the middle means that the
    // view goes through the hole.
    EXPECT_EQ(picture.pixel(middle), picture.pixel(1, 1));
    // The points (78, 45), (42, 45), (60, 63) and (60, 27) lie beside the hole and must show what
    // is left of the cube.
    for (const QPoint way : {QPoint(18, 0), QPoint(-18, 0), QPoint(0, 18), QPoint(0, -18)})
        EXPECT_NE(picture.pixel(middle + way), picture.pixel(middle));

    // With two members, one click swaps them, so the sphere is now written before the box.
    Click(app.Frame(), "cycleOrder");
    const std::string text = Export();
    const size_t start = text.find("difference");
    EXPECT_LT(text.find("sphere", start), text.find("box", start));
    // The first undo takes back the new order, the second the adding of both members, which counts
    // as one step.
    app.PressKey(Qt::Key_Z, Qt::ControlModifier);
    app.PressKey(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(MembersOf(csg), "");
}

// While a member is highlighted, Delete, Copy and Cut must act on it and not on the selected group
// around it.
TEST_F(PuttingTogether, TheEditCommandsTakeTheHighlightedMember)
{
    Object& a = app.Create(CommandId::CreateCube);
    Object& b = app.Create(CommandId::CreateSphere);
    Object& c = app.Create(CommandId::CreateCone);
    Object& group = app.Create(CommandId::CreateGroup);
    AddMembers(group, {&a, &b, &c});

    Highlight(b);
    app.Run(CommandId::Delete);
    EXPECT_EQ(MembersOf(group), "Cube001 Cone001 ");
    EXPECT_EQ(app.Editor().GetHighlightedObject(), nullptr);
    app.Run(CommandId::Undo);

    // The group is selected again before its restored member is highlighted.
    app.Editor().SelectObject(&group);
    Highlight(b);
    app.Run(CommandId::Copy);
    app.Run(CommandId::Paste);
    // The copy goes to the end of the same group, not next to its source, and takes the next
    // number, Sphere002.
    EXPECT_EQ(MembersOf(group), "Cube001 Sphere001 Cone001 Sphere002 ");
    app.Run(CommandId::Undo);
    EXPECT_EQ(MembersOf(group), "Cube001 Sphere001 Cone001 ");

    Highlight(c);
    app.Run(CommandId::SelectHighlighted);
    EXPECT_EQ(app.Editor().GetSelectedObject(), &c);
    Click(app.Frame(), "selectParent");
    // The group can itself be highlighted. Cutting it takes its three members along, so nothing
    // remains at the top level.
    Highlight(group);
    app.Run(CommandId::Cut);
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 0);
}

TEST_F(PuttingTogether, KeysDuplicateWalkTheSceneAndSwitchLayers)
{
    app.Create(CommandId::CreateCube);
    app.AnswerDialog([](QDialog& dialog) { Enter(dialog, "copies", "2"); });
    app.PressKey(Qt::Key_D, Qt::ControlModifier);
    ShowActive(app.Frame());
    std::string visited = app.Editor().GetSelectedObject()->GetName();
    for (const Qt::Key key : {Qt::Key_PageDown, Qt::Key_PageDown, Qt::Key_PageUp}) {
        app.PressKey(key);
        visited += app.Editor().GetSelectedObject()->GetName();
    }
    // The copies are Cube002 and Cube003, and the walk starts at the first of them. Page down goes
    // to Cube003 and then wraps round to Cube001; page up wraps back to Cube003.
    EXPECT_EQ(visited, "Cube002Cube003Cube001Cube003");

    Object& member = *app.Document().FindObjectByName("Cube003");
    Group& group = *app.Document().AddTail(app.Document().MakeObject(ObjectType::Group))->AsGroup();
    // Gives the group a child, so that the last object of the whole tree differs from the last one
    // of the top level.
    app.Document().InsertObject(member.Copy(), &group, 0);
    app.Editor().SelectObject(nullptr);
    app.PressKey(Qt::Key_PageUp);
    EXPECT_EQ(app.Editor().GetSelectedObject(), &group) << "the last of the top level";

    app.AnswerDialog([](QDialog& dialog) {
        Click(dialog, "addLayer");
        Click(dialog, "addLayer");
        dialog.accept();
    });
    app.PressKey(Qt::Key_E, Qt::AltModifier);
    ShowActive(app.Frame());
    app.PressKey(Qt::Key_2, Qt::ControlModifier);
    app.PressKey(Qt::Key_0, Qt::ControlModifier);
    // Layer 0 is hidden by its key, while layer 1, whose key was not pressed, stays visible.
    EXPECT_FALSE(app.Document().GetLayers().at(0).IsVisible());
    EXPECT_TRUE(app.Document().GetLayers().at(1).IsVisible());
}

TEST_F(PuttingTogether, MaterialsThatNothingUsesAreDeleted)
{
    SceneMaterials& materials = *app.Document().GetMaterials();
    materials.AddSimpleMaterial("Used");
    materials.AddSimpleMaterial("Spare");
    app.Editor().AssignMaterial(app.Create(CommandId::CreateCube), "Used");
    app.Run(CommandId::DeleteUnusedMaterials);
    EXPECT_TRUE(materials.IsNameUsed("Used"));
    EXPECT_FALSE(materials.IsNameUsed("Spare"));

    // The steps above have modified the document, so the flag is cleared first. A second run finds
    // nothing to delete and must leave it clear.
    app.Document().SetModified(false);
    app.Run(CommandId::DeleteUnusedMaterials);
    EXPECT_FALSE(app.Document().IsModified());
}

TEST_F(PuttingTogether, ACameraLooksAtWhatItFollows)
{
    Object& cube = app.Create(CommandId::CreateCube);
    app.Document().GetMaterials()->AddSimpleMaterial("White");
    app.Editor().AssignMaterial(cube, "White");
    app.Type("translateZ", "1");
    app.Create(CommandId::CreateCamera);
    app.AnswerDialog([&](QDialog& dialog) {
        EXPECT_EQ(dialog.windowTitle(), "Set lookat reference for Camera001");
        // The typed letters pick the cube by the start of its name, and Return confirms the
        // choice.
        QTest::keyClicks(dialog.focusWidget(), "cu");
        QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
    });
    Click(app.Frame(), "lookAtObjectSet");
    ShowActive(app.Frame());
    // The reference has to outlast this click, as the export below still expects the camera to
    // look at the cube.
    Click(app.Frame(), "lookAtClear");
    app.Editor().SelectObject(&cube);
    // The cube moves only after the reference is set, from Z 1 to (3, 0, 0), so the export must
    // use its present place.
    app.Type("translateX", "3");
    app.Type("translateZ", "0");
    app.Editor().GetFiles().SaveScene(app.Home().File("scene.mdl"));
    // The pattern leaves the number format open: 3, 3.0 and 3.000000 all match.
    EXPECT_THAT(Export(), testing::ContainsRegex("look_at *< *3\\.?0*, *0\\.?0*, *0\\.?0*>"));
}

TEST_F(PuttingTogether, AnArmOfThreeJointsFollowsItsHand)
{
    ObjectConstraints hinge;
    // Of the rotations only the one with index 2 is used, so the arm bends within the XY plane,
    // where the drag takes place.
    hinge.rotationJoints[2].used = true;
    Object& hand = app.Create(CommandId::CreateSphere);
    app.Type("translateX", "9");
    // Runs from the hand to the root. Each pass puts the previous object into a new group, which
    // gives places 9, 6, 3 and 0 along X and three links of length 3.
    std::vector<Object*> chain{&hand};
    for (const char* place : {"6", "3", "0"}) {
        Object& joint = app.Create(CommandId::CreateGroup);
        app.Type("translateX", place);
        joint.SetConstraints(&hinge);
        AddMembers(joint, {chain.back()});
        chain.push_back(&joint);
    }

    app.Editor().SelectObject(&hand);
    app.Run(CommandId::ModeInverseKinematics);
    // The target is about 6.4 from the root, the root of 16 + 25, and so within the arm's reach of
    // 9.
    app.Drag(ViewType::Top, {9, 0, 0}, {4, 5, 0});
    // Row 3 of the matrix holds the place in the scene. The solution is approximate, hence the
    // tolerance.
    EXPECT_LT((hand.GetMatrix().Row(3) - Vector3(4, 5, 0)).Length(), 0.3);
    // Relative to its joint the hand stays at 9 - 6 = 3, because the joints only turn and no link
    // may stretch.
    EXPECT_THAT(hand.GetTranslate(), IsAt(3, 0, 0));
    EXPECT_THAT(chain.back()->GetTranslate(), IsAt(0, 0, 0));
    app.Run(CommandId::Undo);
    EXPECT_THAT(hand.GetMatrix().Row(3), IsAt(9, 0, 0));
}

} // namespace
} // namespace zelto
