/*
 * Drives the name prompts and the save prompt through typed text and key presses, and checks which
 * entries close a dialog, with what result and after which message. The rename and new-name tests
 * share the fixture's document and its recorded user, so whatever blocks a name has to exist
 * before the dialog is given that name. The save prompt tests build their dialog from two strings
 * alone and need no scene.
 */
#include "PanelFixture.h"

#include "dialogs/prompts/CDlgObjectChangeName.h"
#include "dialogs/prompts/CNewNameDlg.h"
#include "dialogs/prompts/CNewSceneDlg.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using Prompt = EditorFixture;

TEST_F(Prompt, RenameTakesOnlyANewAndFreeName)
{
    enum Outcome { Accepted, Cancelled, StaysOpen };
    // "old" differs from the current name only in case and passes as a new name, while "  Old  "
    // is the current name once trimmed, so the prompt closes as if cancelled.
    const struct {
        QString typed;
        Outcome outcome;
        const char* message;
    } cases[] = {
        {" New ", Accepted, nullptr},
        {"old", Accepted, nullptr},
        {QString(260, 'a'), Accepted, nullptr},
        {"  Old  ", Cancelled, nullptr},
        {"   ", StaysOpen, "Please enter a name."},
        {"Taken", StaysOpen, "Name already exists."},
        {QString(252, 'b'), StaysOpen, "Name already exists."}, // once it is cut to what a name holds
        {"Gold", StaysOpen, "used by a material"},
    };
    // "Old" is the object to rename, the other two block their names. The last is exactly 250
    // characters long, so 252 typed ones collide with it only after the cut.
    for (const std::string& name : {std::string("Old"), std::string("Taken"), std::string(250, 'b')})
        editor.RenameObject(Create(ObjectType::Cube), name);
    Doc().GetMaterials()->AddSimpleMaterial("Gold");

    for (const auto& each : cases) {
        SCOPED_TRACE(each.typed.toStdString());
        // The recorder is shared by the cases, and ElementsAre wants exactly one message from each
        // failing case.
        user.messages.clear();
        CDlgObjectChangeName dialog(Doc(), "Old");
        ShowActive(dialog);
        EXPECT_EQ(FindEditor<QLineEdit>(dialog, "name").selectedText(), "Old");
        Enter(dialog, "name", each.typed);
        // Visibility is asked first because result() says nothing about a dialog that is still
        // open.
        EXPECT_EQ(dialog.isVisible() ? StaysOpen : dialog.result() ? Accepted : Cancelled, each.outcome);
        if (each.message)
            EXPECT_THAT(user.messages, ElementsAre(HasSubstr(each.message)));
        else
            EXPECT_EQ(dialog.GetName(), each.typed.trimmed().left(250).toStdString());
    }
}

TEST_F(Prompt, ANameEndsWhereItWouldBeCut)
{
    CDlgObjectChangeName dialog(Doc(), "Old");
    ShowActive(dialog);
    auto& field = FindEditor<QLineEdit>(dialog, "name");
    // The limit counts bytes, and each ä takes two in UTF-8: 1 + 124 * 2 = 249, and one more ä
    // would make 251, over the 250 allowed.
    field.insert("b" + QString(130, u'ä')); // as a paste does
    EXPECT_EQ(field.text(), "b" + QString(124, u'ä'));

    field.setCursorPosition(1);
    // 'c' fills the last free byte. 'd' is then refused, rather than pushing an ä off the end, and
    // the cursor stays behind 'c'.
    QTest::keyClick(&field, 'c');
    QTest::keyClick(&field, 'd');
    EXPECT_EQ(field.text(), "bc" + QString(124, u'ä')) << "what stands there stays";
    EXPECT_EQ(field.cursorPosition(), 2);
}

TEST_F(Prompt, ATakenNameForANewObjectIsAskedAgainOrAbandoned)
{
    Create(ObjectType::Cube);
    CNewNameDlg dialog(Doc(), "Cube002");
    ShowActive(dialog);
    Enter(dialog, "name", "Cube001");
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("(Cube001) already exists")));
    EXPECT_TRUE(dialog.isVisible());
    // The same clash, now answered with Cancel, gives up the whole prompt instead of asking for
    // another name.
    user.answer = MessageAnswer::Cancel;
    Enter(dialog, "name", "Cube001");
    EXPECT_FALSE(dialog.isVisible());
    EXPECT_EQ(dialog.result(), QDialog::Rejected);

    ShowActive(dialog);
    Enter(dialog, "name", "Cube002");
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
}

TEST(SavePrompt, EnterSavesWhereverTheDesktopPutsThatButton)
{
    for (const QDialogButtonBox::ButtonLayout layout : {QDialogButtonBox::KdeLayout, QDialogButtonBox::GnomeLayout}) {
        CNewSceneDlg dialog("Scene has changed", "");
        // The style property takes the number of the layout. It is set before the dialog is shown,
        // so the buttons are already in that order when the focus is given out.
        dialog.setStyleSheet(QString("QDialogButtonBox { button-layout: %1 }").arg(layout));
        ShowActive(dialog);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        EXPECT_TRUE(dialog.WantsSave()) << layout;
    }
}

TEST(SavePrompt, SavesDiscardsOrStops)
{
    for (const auto& [key, goesOn, saves] :
         {std::tuple{Qt::Key_Return, true, true}, {Qt::Key_N, true, false}, {Qt::Key_Escape, false, false}}) {
        CNewSceneDlg dialog("Scene has changed", "");
        ShowActive(dialog);
        EXPECT_EQ(TextOf(dialog, "question"), "Save the current scene?");
        // Qt::Key_N only labels this case: the discard button is clicked and no key is sent.
        if (key == Qt::Key_N)
            Click(dialog, "discard");
        else
            QTest::keyClick(QApplication::focusWidget(), key);
        EXPECT_FALSE(dialog.isVisible());
        EXPECT_EQ(std::pair(dialog.result() == QDialog::Accepted, dialog.WantsSave()), std::pair(goesOn, saves));
    }
}

TEST(SavePrompt, ShortensALongPath)
{
    // The dialog is never shown, so the question has to be complete after construction. Only the
    // last folder and the file name are left of the path.
    const CNewSceneDlg dialog("Scene has changed", "/home/" + std::string(200, 'x') + "/scenes/room.mdl");
    EXPECT_EQ(TextOf(dialog, "question"), "Save /.../scenes/room.mdl?");
}

} // namespace
} // namespace zelto::test
