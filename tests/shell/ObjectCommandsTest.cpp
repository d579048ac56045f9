/*
 * Drives the whole application through commands, key presses and dialogs, then checks what became
 * of the document, the selection, the undo state and the clipboard. The fixture owns the
 * application driver, so a test begins with a new driver and adds the objects it needs. Answers to
 * dialogs, file questions and save prompts are given before the command that asks for them. The
 * clipboard belongs to the process and not to the fixture, so tests that could be fooled by old
 * contents clear it first.
 */
#include "controls/ClipboardBlock.h"
#include "controls/Keyboard.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QClipboard>
#include <QMimeData>
#include <QTabWidget>
#include <QtEndian>

#include <gmock/gmock.h>

namespace zelto {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum CommandId;

struct ObjectCommandsTest : testing::Test {
    QString CurrentTab()
    {
        const auto& panel = test::FindEditor<QTabWidget>(app.Frame(), "toolPanel");
        return panel.tabText(panel.currentIndex());
    }

    int Count() { return app.Document().CountTopLevelObjects(); }

    // Raw bytes of the object format; the array is empty if the clipboard holds no data in that
    // format.
    static QByteArray Clipboard() { return QApplication::clipboard()->mimeData()->data(kObjectClipboardFormat); }

    test::AppDriver app;
};

TEST_F(ObjectCommandsTest, EveryKindIsCreatedSelectedShownAndUndone)
{
    const std::pair<CommandId, const char*> kinds[] = {
        {CreateCube, "Cube001"},           {CreateSphere, "Sphere001"},
        {CreateCylinder, "Cylinder001"},   {CreateCone, "Cone001"},
        {CreateTorus, "Torus001"},         {CreatePlane, "Plane001"},
        {CreateDisc, "Disc001"},           {CreateSuperQuad, "SuperQ001"},
        {CreatePointLight, "Light001"},    {CreateSpotLight, "SpotLight001"},
        {CreateAreaLight, "AreaLight001"}, {CreateCamera, "Camera001"},
        {CreateGroup, "Group001"},         {CreateCsg, "CSG001"},
    };
    for (const auto& [command, name] : kinds) {
        SCOPED_TRACE(name);
        // Going back to the Create tab in each round makes the check for Modify meaningful, since
        // the tab left by the previous round would otherwise satisfy it.
        app.Run(CreateTab);
        EXPECT_EQ(app.Create(command).GetName(), name);
        EXPECT_EQ(CurrentTab(), "Modify");
        EXPECT_THAT(app.State(Undo).text.toStdString(), HasSubstr(name));
        app.PressKey(Qt::Key_Z, Qt::ControlModifier);
        // The camera list is added to the top-level count so that a camera left behind after undo
        // is noticed too.
        EXPECT_EQ(Count() + app.Document().GetCameraList().GetCount(), 0);
    }
    // One undo per round has to use up the history, so a creation that recorded two steps would
    // fail here.
    EXPECT_FALSE(app.State(Undo).enabled);
}

TEST_F(ObjectCommandsTest, OptionsAskForTheNameAndKeepTheTab)
{
    app.ChangeOptions([](GlobalState& state) { state.AutoNameOnCreate = state.SwitchToModifyAfterCreate = false; });
    app.Run(CreateTab);
    // The handler enters no name, and the creation is then expected to leave no object.
    app.AnswerDialog([](QDialog&) {});
    app.Run(CreateCube);
    EXPECT_EQ(Count(), 0);

    app.AnswerDialog([](QDialog& dialog) { test::Enter(dialog, "name", "Crate"); });
    EXPECT_EQ(app.Create(CreateCube).GetName(), "Crate");
    EXPECT_EQ(CurrentTab(), "Create");
}

TEST_F(ObjectCommandsTest, KindsFromFilesNeedAGoodFile)
{
    for (const CommandId command : {CreateHeightField, CreateBlob}) {
        app.Run(command); // cancelled
        app.AnswerFile(app.Home().File("tips.txt"));
        app.Run(command);
        // Exactly one message is expected after two runs: the cancelled one stays silent and only
        // the text file is refused.
        EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("Cannot import")));
    }
    EXPECT_EQ(Count(), 0);

    // Width and height differ, so the 8 checked below cannot be the height by mistake.
    QImage hills(8, 4, QImage::Format_RGB32);
    hills.fill(Qt::gray);
    hills.save(QString::fromStdString(app.Home().File("hills.png")));
    app.AnswerFile(app.Home().File("hills.png"));
    // The cast to a reference throws if the command made another kind of object, which fails the
    // test.
    EXPECT_EQ(dynamic_cast<HeightField&>(app.Create(CreateHeightField)).GetImageWidth(), 8);
    app.AnswerFile(app.Home().File("Blobs/Dumbbell.blb"));
    EXPECT_EQ(dynamic_cast<Blob&>(app.Create(CreateBlob)).GetComponentCount(), 3);
}

TEST_F(ObjectCommandsTest, APictureThatOnlyPovRayReadsMakesATerrainAllTheSame)
{
    for (const char* name : {"hills.png", "hills.PGM"}) {
        // A plain-text PGM picture of 2 by 2 pixels with 255 as its maximum. The same content is
        // refused under the name ending in .png, but under .PGM it gives a terrain and a notice,
        // hence two messages and one object.
        test::WriteFile(app.Home().File(name), "P2 2 2 255 0 9 9 0");
        app.AnswerFile(app.Home().File(name));
        app.Run(CreateHeightField);
    }
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("Cannot import"), HasSubstr("Only POV-Ray")));
    EXPECT_EQ(Count(), 1);
}

TEST_F(ObjectCommandsTest, RenameAndDeleteAreUndone)
{
    // Nothing is selected yet, so the command reports that it did not run.
    EXPECT_FALSE(app.Run(Delete));
    const Object& cube = app.Create(CreateCube);
    app.AnswerDialog([](QDialog& dialog) { test::Enter(dialog, "name", "Crate"); });
    app.Run(Rename);
    EXPECT_EQ(cube.GetName(), "Crate");
    app.PressKey(Qt::Key_Delete);
    EXPECT_EQ(Count(), 0);
    app.Run(Undo);
    app.Run(Undo);
    // The first undo brings the object back as Crate, the second restores its old name. Comparing
    // addresses proves that the same object returned and not a copy.
    EXPECT_EQ(app.Document().FindObjectByName("Cube001"), &cube);
}

TEST_F(ObjectCommandsTest, AllLightsAreDimmedToHalfAtMost)
{
    const auto& light = static_cast<Light&>(app.Create(CreatePointLight));
    // Asks for more dimming than the command allows; the multiplier is expected to stop at 0.5.
    app.AnswerDialog([](QDialog& dialog) { test::Enter(dialog, "percentage", "-80"); });
    app.Run(AdjustAllLights);
    EXPECT_EQ(light.GetColor().multiplier, 0.5);
}

TEST_F(ObjectCommandsTest, LongWorkShowsTheWaitCursorButNotOverQuestions)
{
    std::vector<Qt::CursorShape> shapes;
    const auto note = [&] {
        const QCursor* cursor = QApplication::overrideCursor();
        // A blank cursor stands for "no override set", so a missing wait cursor shows up in the
        // list as a wrong entry.
        shapes.push_back(cursor ? cursor->shape() : Qt::BlankCursor);
    };
    QObject::connect(&app.Editor(), &EditSession::objectJoined, note);
    // Without automatic names the creation asks a question, which gives the first command a dialog
    // to note the cursor in.
    app.ChangeOptions([](GlobalState& options) { options.AutoNameOnCreate = false; });
    app.AnswerFile(test::DataFile("terrain/grey8.png"));
    for (const CommandId command : {CreateHeightField, ConvertToMesh}) {
        // The shape is noted before accepting, while the question is still open. Each command thus
        // adds an arrow from its dialog and then a wait cursor when the object joins.
        app.AnswerDialog([&](QDialog& dialog) { note(), dialog.accept(); });
        app.Run(command);
    }
    EXPECT_THAT(shapes, ElementsAre(Qt::ArrowCursor, Qt::WaitCursor, Qt::ArrowCursor, Qt::WaitCursor));
}

TEST_F(ObjectCommandsTest, TheSelectionGoesToBoundAndMaterialAndBack)
{
    Object& cube = app.Create(CreateCube);
    // A bare cube has no parent, bound or material, so there is nothing for these commands to act
    // on.
    for (const CommandId command : {SelectParent, SelectBound, SelectTexture, RemoveMaterial})
        EXPECT_FALSE(app.State(command).enabled);
    app.Editor().CreateBoundingBox(cube);
    app.Editor().AssignMaterial(cube, "Wood");

    for (const auto& [command, type] :
         {std::pair(SelectBound, ObjectType::BoundingBox), {SelectTexture, ObjectType::TextureLink}}) {
        app.Run(command);
        EXPECT_EQ(app.Editor().GetSelectedObject()->GetType(), type);
        EXPECT_FALSE(app.State(Copy).enabled);
        app.Run(SelectParent);
        EXPECT_EQ(app.Editor().GetSelectedObject(), &cube);
    }
    const Object& sphere = app.Create(CreateSphere);
    // Starting from the cube's link, the next object has to be the sphere and not the cube that
    // owns the link.
    app.Editor().SelectObject(cube.GetTextureLink());
    app.Run(SelectNext);
    EXPECT_EQ(app.Editor().GetSelectedObject(), &sphere);
    app.Editor().SelectObject(&cube);
    app.Run(RemoveMaterial);
    EXPECT_EQ(cube.GetOwnTextureName(), "");
}

TEST_F(ObjectCommandsTest, ACopyIsPastedUnderNewNames)
{
    app.Create(CreateSphere);
    app.PressKey(Qt::Key_C, Qt::ControlModifier);
    const QByteArray block = Clipboard();
    // Guards the reads below, which need the first eight bytes: a little-endian length that counts
    // the whole block, then a four-letter tag.
    ASSERT_GT(block.size(), 8);
    EXPECT_EQ(qFromLittleEndian<qint32>(block.constData()), block.size());
    EXPECT_EQ(block.mid(4, 4), "MDLY");

    for (const char* name : {"Sphere002", "Sphere003"}) {
        app.PressKey(Qt::Key_V, Qt::ControlModifier);
        EXPECT_EQ(app.Editor().GetSelectedObject()->GetName(), name);
        EXPECT_THAT(app.State(Undo).text.toStdString(), HasSubstr(std::string("Undo Paste ") + name));
    }
    app.Run(Undo);
    app.Run(Undo);
    EXPECT_EQ(Count(), 1);
}

TEST_F(ObjectCommandsTest, CutCarriesAnObjectIntoAnotherScene)
{
    app.Create(CreateTorus);
    app.Type("translateX", "2.5");
    // Takes the focus out of the number field, so that Cut means the torus and not the digits.
    app.Pane(ViewType::Top).setFocus();
    app.Run(Cut);
    EXPECT_EQ(Count(), 0);
    app.AnswerSavePrompt(MessageAnswer::No);
    app.Run(FileNew);
    app.Run(Paste);
    // Stops the test before the selection is dereferenced if nothing was pasted.
    ASSERT_EQ(Count(), 1);
    EXPECT_EQ(app.Editor().GetSelectedObject()->GetTranslate().x, 2.5);
}

TEST_F(ObjectCommandsTest, InAFieldCutTakesTheDigitsAndNoObject)
{
    app.Create(CreateCube);
    test::TypeOnly(app.Frame(), "translateX", "12");
    app.PressKey(Qt::Key_A, Qt::ControlModifier);
    EXPECT_TRUE(app.Run(Cut));
    EXPECT_EQ(QApplication::clipboard()->text(), "12");
    EXPECT_EQ(Count(), 1);
}

TEST_F(ObjectCommandsTest, AfterANumberWasEnteredCopyAndPasteMeanTheObject)
{
    app.Create(CreateCube);
    for (const char* field : {"translateX", "visibility"}) {
        QApplication::clipboard()->clear();
        app.Type(field, "1");
        test::FindEditor(app.Frame(), field).setFocus();
        // Counted anew for each field, because the Ctrl+X at the end of a round may change the
        // number of objects.
        const int before = Count();
        EXPECT_TRUE(app.Run(Copy)) << field;
        EXPECT_TRUE(app.Run(Paste)) << field;
        EXPECT_EQ(Count(), before + 1) << field;

        QApplication::clipboard()->clear();
        app.Type(field, "2");
        test::FindEditor(app.Frame(), field).setFocus();
        // The same copy and paste again through the keyboard, which reaches the focused field
        // first, unlike a command run directly.
        app.PressKey(Qt::Key_C, Qt::ControlModifier);
        app.PressKey(Qt::Key_V, Qt::ControlModifier);
        EXPECT_EQ(Count(), before + 2) << field;

        const QLineEdit& digits = *LineEditOf(&test::FindEditor(app.Frame(), field));
        app.Type(field, "3");
        test::FindEditor(app.Frame(), field).setFocus();
        app.PressKey(Qt::Key_X, Qt::ControlModifier);
        EXPECT_EQ(digits.text().left(1), "3") << "an empty field would count as 0";
    }
}

TEST_F(ObjectCommandsTest, CopyTakesANumberThatTheUserSelected)
{
    app.Create(CreateCube);
    // Ways to select text, each with the text that Copy should then deliver; a null pointer means
    // the whole field.
    const std::pair<const char*, std::function<void(QLineEdit&)>> cases[] = {
        {nullptr, [](QLineEdit& field) { QTest::mouseDClick(&field, Qt::LeftButton); }},
        {nullptr, [&](QLineEdit&) { app.PressKey(Qt::Key_A, Qt::ControlModifier); }},
        {"12", [&](QLineEdit& field) {
             // With "125" in the field, Shift+Home from position 2 selects "12".
             field.setCursorPosition(2);
             app.PressKey(Qt::Key_Home, Qt::ShiftModifier);
         }}};
    for (const char* key : {"translateX", "visibility"}) {
        for (const auto& [copied, select] : cases) {
            QApplication::clipboard()->clear();
            app.Type(key, "125");
            test::FindEditor(app.Frame(), key).setFocus();
            select(*LineEditOf(&test::FindEditor(app.Frame(), key)));
            EXPECT_TRUE(app.Run(Copy));
            // The expected text is read from the field, as it may be displayed differently from
            // what was typed.
            const QString all = LineEditOf(&test::FindEditor(app.Frame(), key))->text();
            EXPECT_EQ(QApplication::clipboard()->text(), copied ? QString(copied) : all) << key;
        }
    }
}

TEST_F(ObjectCommandsTest, ABlockThatLiesAboutItsLengthPastesNothing)
{
    app.Create(CreateSphere);
    app.Run(Copy);
    QByteArray block = Clipboard();
    // Lengths of 0 and 3 do not even cover the eight-byte header, size + 1 reaches one byte past
    // the end, and 0xffffffff reads as -1 in a signed 32-bit integer.
    for (const qint64 length : {qint64(0), qint64(3), qint64(block.size() + 1), qint64(0xffffffff)}) {
        qToLittleEndian(quint32(length), block.data());
        // The clipboard takes ownership of the data, so each round needs a new object and must not
        // delete it.
        auto* data = new QMimeData;
        data->setData(kObjectClipboardFormat, block);
        QApplication::clipboard()->setMimeData(data);
        // Paste still counts as run; the unchanged count shows that the block was rejected.
        EXPECT_TRUE(app.Run(Paste));
        EXPECT_EQ(Count(), 1);
    }
}

} // namespace
} // namespace zelto
