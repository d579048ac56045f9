/*
 * Checks the page of attributes that objects can inherit, with a cube inside a group as the usual
 * subject. Tests write to the scene or operate the panel, then compare the text and state of the
 * fields with the values in the object. The two may differ on purpose: the panel shows what takes
 * effect, while the object keeps its own setting. Some tests open a second page on the same cube,
 * beside the one in the panel.
 */
#include "PanelFixture.h"

#include "dialogs/pages/common/AttributePages.h"

namespace zelto::test {
namespace {

struct Attributes : PanelFixture {
    Group& group = Create<Group>(ObjectType::Group);
    // Has to be declared after the group, because its initializer puts the cube into it.
    Object& cube = Create(ObjectType::Cube, &group);
};

TEST_F(Attributes, AnInheritedMaterialStandsInBrackets)
{
    editor.SelectObject(&cube);
    EXPECT_EQ(TextOf(panel, "material"), "none");
    EXPECT_FALSE(IsEnabled(panel, "space"));
    // The cube has no material of its own, so the group's name appears in brackets; the cube's own
    // name below replaces it without them.
    ChangeScene([&] { group.SetTexture("Chrome"); });
    EXPECT_EQ(TextOf(panel, "material"), "[ Chrome ]");
    ChangeScene([&] { cube.SetTexture("Gold"); });
    EXPECT_EQ(TextOf(panel, "material"), "Gold");
    QTest::keyClick(&FindEditor(panel, "space"), Qt::Key_End);
    EXPECT_EQ(cube.GetTextureSpace(), TextureSpace::World);
}

TEST_F(Attributes, VisibilityAddsReplacesOrIsInherited)
{
    // Traces the three cases: inherited alone gives [10], an own value of 5 is added to make 15,
    // and the absolute flag drops the group's part and leaves 5.
    group.SetVisibility(10);
    editor.SelectObject(&cube);
    EXPECT_EQ(TextOf(panel, "effectiveVisibility"), "[10]");
    Enter(panel, "visibility", "5");
    EXPECT_EQ(TextOf(panel, "effectiveVisibility"), "15");
    Click(panel, "absolute");
    EXPECT_EQ(TextOf(panel, "effectiveVisibility"), "5");
}

TEST_F(Attributes, AHoveredColorShowsAtOnceAndGoesWithEscape)
{
    editor.SelectObject(&group);
    const Color before = cube.GetCachedColor();
    // Escape comes first, because it must leave the document unmodified; after Return has kept the
    // color, that could no longer be checked.
    for (const Qt::Key ending : {Qt::Key_Escape, Qt::Key_Return}) {
        Click(panel, "color");
        QWidget* popup = QApplication::activePopupWidget();
        for (int row = 0; row < 3; ++row)
            QTest::keyClick(popup, Qt::Key_Down);
        // The color is still only hovered, yet the cube, which takes its color from the group,
        // already has it.
        EXPECT_EQ(cube.GetCachedColor(), 0xFF0000u);
        QTest::keyClick(popup, ending);
        editor.Flush();
        const bool kept = ending == Qt::Key_Return;
        EXPECT_EQ(cube.GetCachedColor(), kept ? 0xFF0000 : before);
        EXPECT_EQ(TextOf(panel, "color"), kept ? "Color" : "[Parent]");
        EXPECT_EQ(Doc().IsModified(), kept);
    }
}

TEST_F(Attributes, BelowAnUnexportedGroupTheOwnFlagIsShownClearedButKept)
{
    group.SetExported(false);
    editor.SelectObject(&cube);
    EXPECT_FALSE(IsEnabled(panel, "export"));

    CDlgObjectParamColor plain({editor, commands});
    plain.Rebind(&cube);
    ShowActive(plain);
    EXPECT_TRUE(IsEnabled(plain, "export"));
    EXPECT_FALSE(IsChecked(plain, "export"));
    // Changing another flag must not write the displayed, cleared export box back to the cube. Its
    // own flag is still set afterwards.
    Click(plain, "noShadow");
    EXPECT_TRUE(cube.IsExported());
    EXPECT_TRUE(cube.GetPhotonPassThrough());
}

TEST_F(Attributes, OnlyACsgObjectForcesTheExportOfItsMembers)
{
    group.SetExported(false);
    cube.SetExported(false);
    editor.SelectObject(&cube);
    EXPECT_FALSE(cube.IsExported());

    // The CSG is created first, as the argument, and then receives the cube. Selecting this member
    // sets its export flag again and locks the field, unlike the cube in a plain group above.
    Object& member = Create(ObjectType::Cube, &Create<CSG>(ObjectType::CSG));
    member.SetExported(false);
    editor.SelectObject(&member);
    EXPECT_TRUE(member.IsExported());
    EXPECT_FALSE(IsEnabled(panel, "export"));
}

TEST_F(Attributes, ABoundIsMadeAndClearedUndoablyButNotForAPlane)
{
    editor.SelectObject(&cube);
    EXPECT_FALSE(IsEnabled(panel, "clearBound"));
    Click(panel, "newBound");
    EXPECT_EQ(TextOf(panel, "newBound"), "Recalc Bounding Box");
    Click(panel, "clearBound");
    EXPECT_FALSE(cube.GetBound());
    // Clearing the bound must leave the cube selected, so that the panel keeps showing it.
    EXPECT_EQ(editor.GetSelectedObject(), &cube);
    editor.Undo();
    EXPECT_TRUE(cube.GetBound());

    Select(ObjectType::Plane);
    EXPECT_FALSE(IsEnabled(panel, "newBound"));
}

TEST_F(Attributes, PhotonsOfALightOnlyRefractAndReflect)
{
    editor.SelectObject(&cube);
    EXPECT_FALSE(IsEnabled(panel, "photonSpacing"));
    Click(panel, "photonTarget");
    EXPECT_TRUE(IsEnabled(panel, "photonSpacing"));
    // A light can't be a photon target, but its refraction setting stays available.
    Select(ObjectType::Light);
    EXPECT_FALSE(IsEnabled(panel, "photonTarget"));
    EXPECT_TRUE(IsEnabled(panel, "photonRefraction"));
}

} // namespace
} // namespace zelto::test
