#include "Panes.h"

#include "views/layout/DividerHandle.h"
#include "views/layout/ViewLayout.h"

namespace zelto::test {
namespace {

constexpr QSize kWindow(800, 600);

std::vector<ViewLayout> Read(std::string_view text)
{
    const TempFolder folder;
    WriteFile(folder.File("layouts"), text);
    return ReadViewLayouts(folder.File("layouts"));
}

TEST(Layout, WithoutAFileThePanesAreQuarters)
{
    ViewLayout quad = ReadViewLayouts("/no/such/file").at(0);
    EXPECT_EQ(quad.GetName(), "Quad View");
    EXPECT_EQ(quad.GetPaneRect(0, kWindow), QRect(0, 0, 400, 300));
    EXPECT_EQ(quad.GetPaneRect(1, kWindow), QRect(0, 301, 400, 299));
    EXPECT_EQ(quad.GetPaneRect(2, kWindow), QRect(401, 0, 399, 300));
    EXPECT_EQ(quad.GetPaneRect(3, kWindow), QRect(401, 301, 399, 299));

    EXPECT_FALSE(quad.SetValue(0, 95));
    EXPECT_TRUE(quad.SetValue(0, 90));
    EXPECT_TRUE(quad.SetValue(0, 10));
    EXPECT_EQ(quad.GetPaneRect(3, kWindow).left(), 81);
}

TEST(Layout, ReadsAnyCaseAndSkipsWhatItDoesNotKnow)
{
    const ViewLayout layout =
        Read("View1 L T R B\n[A]\nname 'Mine; all'  ; note\nview2 l t v1 b\nView5 L T R B\nViews\nView\n"
             "Divider X1 1 2 3\nView3 L T V9 B\nView4 v1 T R B\ndivider v1 25 0 500 0 100\n[END]\n")
            .at(0);
    EXPECT_EQ(layout.GetName(), "Mine; all");
    EXPECT_EQ(layout.GetDividers().size(), 1U);
    EXPECT_TRUE(layout.GetPaneRect(0, kWindow).isEmpty());
    EXPECT_EQ(layout.GetPaneRect(1, kWindow), QRect(0, 0, 200, 600));
    EXPECT_TRUE(layout.GetPaneRect(2, kWindow).isEmpty());
    EXPECT_EQ(layout.GetPaneRect(3, kWindow), QRect(201, 0, 599, 600));
    EXPECT_EQ(layout.GetValue(layout.GetDividers()[0].maximum), 100);
}

TEST(Layout, StartsWithTheDefaultElseTheNinthElseTheLast)
{
    const auto plain = [](int count) { return QByteArray("[A]\nView1 L T R B\n").repeated(count).toStdString(); };
    EXPECT_EQ(FindStartLayout(Read(plain(2) + "default\n" + plain(12))), 1);
    EXPECT_EQ(FindStartLayout(Read(plain(12))), 8);
    EXPECT_EQ(FindStartLayout(Read(plain(3) + "[END]\n")), 2);
    EXPECT_EQ(Read("[END]\n").at(0).GetName(), "Quad View");
}

TEST(Layout, ShippedLayoutsTileTheWindow)
{
    const std::vector<ViewLayout> layouts = ReadViewLayouts(BuildFile("ViewDef.ini"));
    EXPECT_GE(layouts.size(), 9U);
    EXPECT_EQ(layouts.at(FindStartLayout(layouts)).GetName(), "Quad View");
    for (const ViewLayout& layout : layouts) {
        QRegion covered;
        for (int pane = 0; pane < ViewController::kViewCount; ++pane) {
            EXPECT_FALSE(covered.intersects(layout.GetPaneRect(pane, kWindow))) << layout.GetName();
            covered += layout.GetPaneRect(pane, kWindow);
        }
        for (int divider = 0; divider < int(layout.GetDividers().size()); ++divider)
            covered += layout.GetDividerRect(divider, kWindow);
        EXPECT_EQ(covered, QRegion(QRect({}, kWindow))) << layout.GetName();
    }
}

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
}

TEST_F(Panes, MaximizeAndRestoreUnlessDisabled)
{
    EXPECT_TRUE(views.OnZeltoCommand(CommandId::PaneMaximize, &side));
    EXPECT_EQ(side.geometry(), views.rect());
    EXPECT_FALSE(top.isVisible());
    EXPECT_EQ(views.childAt(400, 100), &side);

    views.OnZeltoCommand(CommandId::PaneMaximize, &side);
    EXPECT_EQ(side.geometry(), QRect(401, 0, 400, 300));
    EXPECT_TRUE(top.isVisible());

    views.OnZeltoCommand(CommandId::PaneDisable, &side);
    EXPECT_TRUE(views.OnZeltoCommand(CommandId::PaneMaximize, &side));
    EXPECT_FALSE(side.IsMaximized());
}

TEST(Layout, ChoosingOneHidesThePanesItLacks)
{
    TestScene scene;
    WriteFile(scene.home.File("ViewDef.ini"), "[A]\nView4 L T R B\n[B]\nView1 L T R B\n");
    StillEditor editor(scene.doc);
    ViewController views(editor, scene.context);
    views.MaximizeView(views.GetViewByIndex(0));
    views.SelectViewSet(0);
    EXPECT_TRUE(views.GetViewByIndex(0).isHidden());
    EXPECT_FALSE(views.GetViewByIndex(3).isHidden());
}

} // namespace
} // namespace zelto::test
