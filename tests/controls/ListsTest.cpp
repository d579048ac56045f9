#include "controls/CTBitmap.h"
#include "controls/form/CFrameControlGroup.h"
#include "controls/lists/CNewListCtrl.h"
#include "controls/lists/CObjectTree.h"
#include "controls/lists/FittingColumn.h"
#include "controls/lists/NameSearch.h"
#include "controls/spare/BrowseRowDelegate.h"
#include "foundation/settings/RegistryKey.h"
#include "support/window/FormDriver.h"

#include <QHeaderView>
#include <QMessageBox>
#include <QPainter>
#include <QScrollBar>
#include <QTreeWidget>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

TEST(NameSearch, AWholeNameFitsBestAndOneLetterWalksThroughThoseThatBeginWithIt)
{
    QListWidget list;
    list.addItems({"Stone1", "Sand", "stone", "Gold"});
    NameSearch search;
    for (const auto& [typed, row] : {std::pair{"Stone", 2}, {"sa", 1}, {"s", 2}, {"ss", 1}, {"gone", 3}}) {
        search.End();
        for (const char letter : std::string(typed))
            search.Type(QString(letter), list);
        EXPECT_EQ(list.currentRow(), row) << typed;
    }

    list.addItems({"a", "a1", "a2"});
    for (const int row : {4, 5, 6, 4}) {
        search.End();
        search.Type("a", list);
        EXPECT_EQ(list.currentRow(), row);
    }
}

TEST(NewListCtrl, SortsByTheClickedColumnAndKeepsEachRowsData)
{
    CNewListCtrl list({"Name", "Kind"});
    list.AddItem({"b", "1"}, {}, 7);
    list.AddItem({"C", "3"}, {}, -1);
    list.AddItem({"a", "2"}, {}, 9);
    ShowActive(list);
    const auto names = [&] { return (list.GetItemText(0) + list.GetItemText(1) + list.GetItemText(2)).toStdString(); };
    EXPECT_EQ(names(), "bCa");

    for (const auto& [column, order] : {std::pair{0, "abC"}, {0, "Cba"}, {1, "baC"}}) {
        const QHeaderView& header = *list.header();
        QTest::mouseClick(header.viewport(), Qt::LeftButton, {}, {header.sectionPosition(column) + 20, 5});
        EXPECT_EQ(names(), order);
    }
    EXPECT_EQ(list.GetItemData(1), 9);
    EXPECT_EQ(list.GetItemData(2), -1);
    EXPECT_TRUE(list.model()->index(2, 1).data(Qt::ForegroundRole).isValid());
    EXPECT_FALSE(list.model()->index(1, 1).data(Qt::ForegroundRole).isValid());
}

TEST(NewListCtrl, TellsAndWalksItsSelection)
{
    CNewListCtrl list({"Name"});
    for (const char* name : {"a", "b", "c"})
        list.AddItem({name});
    std::vector<int> changed;
    QObject::connect(&list, &CNewListCtrl::itemChanged, [&](int index) { changed.push_back(index); });
    list.SelectItem(0);
    list.SelectItem(2);
    EXPECT_FALSE(list.SelectItem(3));
    EXPECT_EQ(changed, (std::vector{0, 0, 2}));
    EXPECT_EQ(list.GetNextSelected(), 2);
    EXPECT_EQ(list.GetNextSelected(2), -1);

    EXPECT_FALSE(list.SelectAll());
    list.setSelectionMode(QAbstractItemView::ExtendedSelection);
    EXPECT_TRUE(list.SelectAll());
    EXPECT_EQ(list.GetNextSelected(0), 1);
}

TEST(FittingColumn, ItsScrollBarStaysWhenItCoversTheOnlyLongRow)
{
    QTreeWidget tree;
    tree.setHeaderHidden(true);
    new FittingColumn(tree);
    for (int row = 0; row < 9; ++row)
        new QTreeWidgetItem(&tree, {"short"});
    new QTreeWidgetItem(&tree, {QString(200, u'x')});
    tree.resize(200, 9 * tree.sizeHintForRow(0) + 4 + 2 * tree.frameWidth()); // shows the top of the last row
    ShowActive(tree);
    const QScrollBar& bar = *tree.horizontalScrollBar();
    ASSERT_TRUE(WaitUntil([&] { return bar.isVisible(); }));
    for (int round = 0; round < 50; ++round) {
        QTest::qWait(1);
        ASSERT_TRUE(bar.isVisible()) << round;
    }
}

TEST(NewListCtrl, ColumnWidthsOutliveTheList)
{
    const auto swapWidth = [](int width) {
        CNewListCtrl list({"Name", "Kind"});
        list.LoadColumnWidths(RegistryKeyPath("Some List"));
        const int before = list.columnWidth(0);
        list.setColumnWidth(0, width);
        return before;
    };
    swapWidth(173);
    EXPECT_EQ(swapWidth(50), 173);
}

/// The columns of the picture between `left` and `right` in which something differs from its corner.
bool HasInk(const QImage& picture, int left, int right)
{
    for (int x = left; x < right; ++x)
        for (int y = 0; y < picture.height(); ++y)
            if (picture.pixel(x, y) != picture.pixel(picture.rect().bottomRight()))
                return true;
    return false;
}

TEST(ObjectTree, SetsPiecesAtTabStopsAndFlushRight)
{
    CObjectTree list;
    list.setFrameShape(QFrame::NoFrame);
    list.resize(400, 100);
    list.SetPictureSize({});
    list.ShowSeparators(false);
    list.SetTabStops({2, 150});
    list.SetItemCallback([](int) { return QStringList{QString("one\ttwo") + CObjectTree::kFlushRight + "end"}; });
    list.AddItem(0);
    const QImage picture = list.grab().toImage();
    EXPECT_FALSE(HasInk(picture, 70, 160));
    EXPECT_TRUE(HasInk(picture, 162, 170));
    EXPECT_FALSE(HasInk(picture, 220, 340));
    EXPECT_TRUE(HasInk(picture, 380, 388));
}

TEST(ObjectTree, ItemsAreAsHighAsTheirWrappedLinesOrTheirPicture)
{
    CObjectTree list;
    list.resize(250, 400);
    list.SetItemCallback([](int words) { return QStringList{"Title", QString("word ").repeated(words)}; });
    list.SetPictureSize({20, 60});
    list.SetBitmapCallback([](int, CTBitmap& bitmap) { bitmap.GetMemoryDC()->fillRect(0, 0, 20, 60, Qt::red); });
    list.AddItem(1);
    list.AddItem(40);
    ShowActive(list);
    EXPECT_EQ(list.visualItemRect(list.item(0)).height(), 69);
    EXPECT_GT(list.visualItemRect(list.item(1)).height(), 6 * list.fontMetrics().height());
    EXPECT_EQ(list.viewport()->grab().toImage().pixel(10, 10), qRgb(255, 0, 0));
}

TEST(BrowseRowDelegate, OnlyTheSelectedRowHasABox)
{
    QListWidget list;
    list.setItemDelegate(new BrowseRowDelegate(&list));
    list.addItems({"first", "second"});
    list.setCurrentRow(1);
    ShowActive(list);
    const QImage picture = list.viewport()->grab().toImage();
    const QImage plain = picture.copy(list.visualItemRect(list.item(0)));
    EXPECT_FALSE(HasInk(plain, 0, plain.width()));
    const QRect row = list.visualItemRect(list.item(1));
    EXPECT_EQ(picture.pixelColor(row.center()), list.palette().color(QPalette::Highlight));
    EXPECT_EQ(picture.pixelColor(row.topRight() + QPoint(-4, 3)), list.palette().color(QPalette::Button));
}

TEST(FrameControlGroup, SwitchesWhatTheFrameHeldWhenItWasCollected)
{
    QWidget dialog;
    auto* frame = new QWidget(&dialog);
    frame->setObjectName("frame");
    const auto *inside = new QLabel(frame), *beside = new QLabel(&dialog);
    CFrameControlGroup group;
    group.Collect(dialog, "frame");
    group.Collect(dialog, "frame");
    InNextDialog([](QDialog& box) { EXPECT_EQ(box.property("text"), "Unable to find frame control"); });
    group.Collect(dialog, "missing");
    EXPECT_EQ(group.EnableAll(false), 1);
    EXPECT_FALSE(inside->isEnabled());
    EXPECT_TRUE(beside->isEnabled());
}

} // namespace
} // namespace zelto::test
