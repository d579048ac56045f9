#include "controls/widgets/CListItemEdit.h"
#include "support/Waiting.h"
#include "support/window/FormDriver.h"

#include <QListWidget>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

TEST(ListItemEdit, TakesTheTextUnlessEscapeEndsIt)
{
    const struct {
        QString typed;
        Qt::Key key;
        Qt::KeyboardModifiers modifiers;
        QString result;
    } cases[] = {
        {"new", Qt::Key_Escape, {}, "old"},
        {"new", Qt::Key_Left, Qt::ControlModifier, "new"},
        {QString(130, u'\u00e4'), Qt::Key_Return, {}, QString(127, u'\u00e4')}, // two bytes each
    };
    QListWidget list;
    list.setItemDelegate(new CListItemEdit(&list));
    auto* item = new QListWidgetItem(&list);
    item->setFlags(item->flags() | Qt::ItemIsEditable);
    ShowActive(list);
    for (const auto& each : cases) {
        item->setText("old");
        list.editItem(item);
        qobject_cast<QLineEdit*>(QApplication::focusWidget())->insert(each.typed);
        QTest::keyClick(QApplication::focusWidget(), each.key, each.modifiers);
        ASSERT_TRUE(WaitUntil([&] { return QApplication::focusWidget() == &list; }));
        EXPECT_EQ(item->text().toStdString(), each.result.toStdString());
    }
}

} // namespace
} // namespace zelto::test
