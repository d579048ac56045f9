/*
 * Checks how layout files are read and how a layout divides a window of 800 by 600 into panes and
 * dividers. The texts go through a real file in a temporary folder, so the reader is tested as the
 * program calls it. The layouts shipped with the program and damaged copies of a small one are
 * held to general rules instead of fixed rectangles.
 */
#include "support/DamagedCopies.h"
#include "support/TestFiles.h"
#include "views/layout/ViewLayout.h"

#include <QRegion>

#include <gmock/gmock.h>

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
    // A divider takes one pixel between panes: across, 400 + 1 + 399 makes 800, and down, 300 + 1
    // + 299 makes 600.
    EXPECT_EQ(quad.GetPaneRect(0, kWindow), QRect(0, 0, 400, 300));
    EXPECT_EQ(quad.GetPaneRect(1, kWindow), QRect(0, 301, 400, 299));
    EXPECT_EQ(quad.GetPaneRect(2, kWindow), QRect(401, 0, 399, 300));
    EXPECT_EQ(quad.GetPaneRect(3, kWindow), QRect(401, 301, 399, 299));

    // A refused value is reported by false. After 10 is accepted, the divider stands at 10% of
    // 800, which is pixel 80, so the pane to its right begins at 81.
    EXPECT_FALSE(quad.SetValue(0, 95));
    EXPECT_TRUE(quad.SetValue(0, 90));
    EXPECT_TRUE(quad.SetValue(0, 10));
    EXPECT_EQ(quad.GetPaneRect(3, kWindow).left(), 81);
}

TEST(Layout, ReadsAnyCaseAndSkipsWhatItDoesNotKnow)
{
    // View numbers count from 1 and panes from 0. The View1 line stands before any layout and
    // leaves pane 0 empty, and View3 names a divider that does not exist. The semicolon within
    // quotes belongs to the name, the one after them starts a note.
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
    // The default line follows the second layout and so marks index 1, although twelve more come
    // after it.
    EXPECT_EQ(FindStartLayout(Read(plain(2) + "default\n" + plain(12))), 1);
    EXPECT_EQ(FindStartLayout(Read(plain(12))), 8);
    EXPECT_EQ(FindStartLayout(Read(plain(3) + "[END]\n")), 2);
    EXPECT_EQ(Read("[END]\n").at(0).GetName(), "Quad View");
}

TEST(Layout, ShippedLayoutsTileTheWindow)
{
    const std::vector<ViewLayout> layouts = ReadViewLayouts(BuildFile("share/zelto/ViewDef.ini"));
    EXPECT_GE(layouts.size(), 9U);
    EXPECT_EQ(layouts.at(FindStartLayout(layouts)).GetName(), "Quad View");
    for (const ViewLayout& layout : layouts) {
        QRegion covered;
        for (int pane = 0; pane < 4; ++pane) {
            // Panes may not overlap one another. Dividers are merely added to the region, so they
            // may cross.
            EXPECT_FALSE(covered.intersects(layout.GetPaneRect(pane, kWindow))) << layout.GetName();
            covered += layout.GetPaneRect(pane, kWindow);
        }
        for (int divider = 0; divider < int(layout.GetDividers().size()); ++divider)
            covered += layout.GetDividerRect(divider, kWindow);
        EXPECT_EQ(covered, QRegion(QRect({}, kWindow))) << layout.GetName();
    }
}

TEST(Layout, DamagedFileStillGivesPanesInsideTheWindow)
{
    // Each divider names the other, so damage also reaches positions that depend on one another.
    // An empty pane is accepted, but at(0) demands that some layout comes back.
    ForEachDamagedCopy("[A]\nDivider V1 50 10 H1 0 100\nDivider H1 50 10 90 V1 100\nView1 L T V1 H1\n",
                       [](const std::string& text) {
                           const QRect pane = Read(text).at(0).GetPaneRect(0, kWindow);
                           EXPECT_TRUE(pane.isEmpty() || QRect({}, kWindow).contains(pane)) << text;
                       });
}

} // namespace
} // namespace zelto::test
