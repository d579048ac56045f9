/*
 * Walks through the widgets of a window, asks Qt's accessibility layer for their names, and
 * expects none that takes the focus to lack one.
 */
#include "TextureEd/CDlgTextureEditor.h"
#include "support/window/AppDriver.h"

#include <QAccessible>
#include <QComboBox>
#include <QDialog>
#include <QTabBar>

#include <gmock/gmock.h>

namespace zelto {
namespace {

/// The fields, lists and buttons that a screen reader could not call by a name.
std::vector<std::string> FindNameless(const QWidget& window)
{
    std::vector<std::string> nameless;
    for (QWidget* widget : window.findChildren<QWidget*>()) {
        // The popup list of a combo box is a window whose parent is that box, and a widget with a
        // focus proxy passes the focus on, so neither needs a name of its own.
        const bool isPart = qobject_cast<QComboBox*>(widget->window()->parentWidget()) || widget->focusProxy();
        const QAccessibleInterface* reader = QAccessible::queryAccessibleInterface(widget);
        if (widget->focusPolicy() != Qt::NoFocus && !isPart && reader && reader->text(QAccessible::Name).isEmpty())
            nameless.push_back(widget->metaObject()->className() + (' ' + widget->objectName().toStdString()));
    }
    return nameless;
}

TEST(ScreenReader, FindsANameForEveryField)
{
    test::AppDriver app;
    EXPECT_THAT(FindNameless(app.Frame()), testing::IsEmpty());

    app.AnswerDialog([](QDialog& settings) {
        auto& pages = *settings.findChild<QTabBar*>();
        // The pages are brought up in turn, so that a failure can be told by its tab.
        for (int page = 0; page < pages.count(); ++page) {
            pages.setCurrentIndex(page);
            EXPECT_THAT(FindNameless(settings), testing::IsEmpty()) << pages.tabText(page).toStdString();
        }
    });
    app.Run(CommandId::EditSettings);

    app.Run(CommandId::MaterialEditor);
    EXPECT_THAT(FindNameless(*app.Frame().findChild<CDlgTextureEditor*>()), testing::IsEmpty());
}

} // namespace
} // namespace zelto
