#include "Panes.h"

#include "views/layout/DividerHandle.h"

namespace zelto::test {
namespace {

TEST_F(Panes, FollowADraggedDividerWithinItsLimits)
{
    auto* divider = qobject_cast<DividerHandle*>(views.childAt(401, 100));
    ASSERT_TRUE(divider);
    QTest::mousePress(divider, Qt::LeftButton);
    QTest::mouseMove(divider, divider->mapFromParent(QPoint(201, 100)));
    QTest::mouseMove(divider, divider->mapFromParent(QPoint(5, 100)));
    QTest::mouseRelease(divider, Qt::LeftButton);
    EXPECT_EQ(top.geometry(), QRect(0, 301, 200, 300));
    EXPECT_EQ(side.geometry(), QRect(201, 0, 600, 300));
    EXPECT_THAT(top.GetProjection().ScreenToWorld({100, 150}), IsAt(1.5, 1.875, 0));
}

TEST_F(Panes, MaximizeAndRestoreUnlessDisabled)
{
    EXPECT_TRUE(side.ViewPopupPress(CommandId::PaneMaximize));
    EXPECT_EQ(side.geometry(), views.rect());
    EXPECT_FALSE(top.isVisible());
    EXPECT_EQ(views.childAt(400, 100), &side);

    side.ViewPopupPress(CommandId::PaneMaximize);
    EXPECT_EQ(side.geometry(), QRect(401, 0, 400, 300));
    EXPECT_TRUE(top.isVisible());

    side.ViewPopupPress(CommandId::PaneDisable);
    EXPECT_TRUE(side.ViewPopupPress(CommandId::PaneMaximize));
    EXPECT_FALSE(side.IsMaximized());
}

TEST(Layout, ChoosingOneHidesThePanesItLacks)
{
    TestScene scene;
    WriteFile(scene.home.File("ViewDef.ini"), "[A]\nView4 L T R B\n[B]\nView1 L T R B\n");
    StillEditor editor(scene.doc);
    ViewController views(editor, scene.context);
    views.GetArrangement().MaximizeView(views.GetViewByIndex(0));
    views.GetArrangement().SelectViewSet(0);
    EXPECT_TRUE(views.GetViewByIndex(0).isHidden());
    EXPECT_FALSE(views.GetViewByIndex(3).isHidden());
}

TEST(Layout, DividersThatMeetAtTheEdgeComeApartAgain)
{
    TestScene scene;
    WriteFile(scene.home.File("ViewDef.ini"), "[A]\nDivider H1 90 10 H2 0 100\nDivider H2 90 H1 90 0 100\n"
                                              "View1 L T R H1\nView2 L H1 R H2\nView3 L H2 R B\n");
    StillEditor editor(scene.doc);
    ViewController views(editor, scene.context);
    views.resize(400, 400);
    views.show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&views, 60000));
    ASSERT_TRUE(views.GetViewByIndex(1).isHidden());

    QWidget* divider = views.childAt(200, 360);
    QTest::mousePress(divider, Qt::LeftButton);
    QTest::mouseMove(divider, divider->mapFromParent(QPoint(200, 200)));
    QTest::mouseRelease(divider, Qt::LeftButton);
    EXPECT_EQ(views.GetViewByIndex(1).geometry(), QRect(0, 201, 400, 159));
}

} // namespace
} // namespace zelto::test
