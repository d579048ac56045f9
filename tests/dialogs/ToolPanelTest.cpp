/*
 * Covers the tabs of the tool panel that modify, create and select objects. The modify tests
 * select objects and watch which pages are stacked, whether showing them alters the scene, and
 * where half-finished input ends up. The create and select tests build their page on its own, next
 * to the fixture's editor. Buttons and menu entries are checked through the list of executed
 * commands, which is compared in order.
 */
#include "PanelFixture.h"

#include "controls/form/CDlgCommonObject.h"
#include "dialogs/panel/CPropertyPageMainCreate.h"
#include "dialogs/panel/CPropertyPageMainSelect.h"
#include "editing/ObjectKinds.h"
#include "editing/browser/SceneTreeModel.h"
#include "support/Waiting.h"

#include <QCheckBox>
#include <QMenu>
#include <QScrollBar>
#include <QTreeView>

namespace zelto::test {
namespace {

using testing::ElementsAre;

// Reads the stacked pages as one string of their class names in order, with the common prefix
// removed, so a whole stack is compared at once. The stack is looked up in the panel, which the
// base fixture has already built.
struct ModifyTab : PanelFixture {
    std::string PageNames() const
    {
        QStringList names;
        for (const QWidget* page : stack.GetDialogs())
            names << QString(page->metaObject()->className()).remove("zelto::CDlg");
        return names.join(' ').toStdString();
    }

    CDlgCommonObject& stack = *panel.findChild<CDlgCommonObject*>();
};

TEST_F(ModifyTab, StacksThePagesOfEachKind)
{
    // Starts with a space because it is appended to other page names.
    const std::string attributes = " ObjectParam ObjectFlags ObjectPhotons";
    const std::pair<ObjectType, std::string> cases[] = {
        {ObjectType::Cube, "Transformations SelectParent" + attributes},
        {ObjectType::Torus, "Transformations SelectParent Torus" + attributes},
        {ObjectType::CSG, "Transformations SelectParent CSG" + attributes},
        {ObjectType::Camera, "Camera FocalBlur"},
        {ObjectType::SpotLight, "Transformations SelectParent SpotLight ObjectPhotons"},
    };
    for (const auto& [type, pages] : cases) {
        Select(type);
        EXPECT_EQ(PageNames(), pages);
    }

    Object& cube = Create(ObjectType::Cube);
    editor.AssignMaterial(cube, "Gold");
    // A texture link is not an object with a name of its own: it can be moved, but the rename
    // button is off and the attribute pages are missing.
    editor.SelectObject(cube.GetTextureLink());
    EXPECT_EQ(PageNames(), "Transformations SelectParent");
    EXPECT_FALSE(IsEnabled(panel, "rename"));
    // Taking the material away removes the selected link, and the pages must go with it.
    editor.AssignMaterial(cube, "");
    EXPECT_EQ(PageNames(), "");
}

TEST_F(ModifyTab, ShowingAnObjectChangesNothingAndEveryBoxMarksTheScene)
{
    using enum ObjectType;
    for (const ObjectType type : {Group, CSG, Sphere, Cylinder, Cone, Torus, Plane, Disc, SuperQuad, HeightField, Blob,
                                  Light, SpotLight, AreaLight, Camera}) {
        SCOPED_TRACE(GetTypeInfo(type).name);
        Select(type);
        // Lets delayed updates run, so that a page writing its values back while it fills its
        // fields would be caught.
        QApplication::processEvents();
        EXPECT_FALSE(Doc().IsModified());

        for (QWidget* field : panel.findChildren<QWidget*>()) {
            auto* box = qobject_cast<QCheckBox*>(field);
            auto* number = qobject_cast<CNumericEdit*>(field);
            // Asked as each field comes up, because a box clicked earlier in the loop can enable
            // or disable the later ones.
            if (!(box || number) || !field->isVisible() || !field->isEnabled())
                continue;
            Doc().SetModified(false);
            if (box)
                box->click();
            else
                number->stepBy(number->GetValue() == number->GetRange().maximum ? -1 : 1);
            EXPECT_TRUE(Doc().IsModified()) << field->objectName().toStdString();
        }
    }
}

TEST_F(ModifyTab, AnotherObjectOfTheSameKindLeavesThePagesWhereTheyAre)
{
    Object& first = Create(ObjectType::Torus);
    Object& second = Select(ObjectType::Torus);
    // A scroll bar cuts a value to its range, so 30 can only be set after the pages have been laid
    // out.
    ASSERT_TRUE(WaitUntil([&] { return stack.verticalScrollBar()->maximum() > 30; }));
    QApplication::processEvents();
    stack.verticalScrollBar()->setValue(30);
    const QRect last = stack.GetDialogs().back()->geometry();
    // The tenth round, number 9, selects the second torus again, which was selected when the place
    // was noted.
    for (int round = 0; round < 10; ++round) {
        editor.SelectObject(round % 2 ? &second : &first);
        QApplication::processEvents();
    }
    EXPECT_EQ(stack.GetDialogs().back()->geometry(), last);
    EXPECT_EQ(stack.verticalScrollBar()->value(), 30);
}

TEST_F(ModifyTab, HalfTypedTextNeverReachesAnotherObject)
{
    Object& other = Create(ObjectType::Cube);
    Object& torus = Select(ObjectType::Torus);
    // The cube has no such field, so the unfinished text loses its page as well as its object.
    TypeOnly(panel, "outer", "7");
    editor.SelectObject(&other);
    TypeOnly(panel, "translateX", "7");
    editor.SelectObject(&torus);
    // The 7 was typed for the cube. Return in the same field now belongs to the torus, which must
    // keep 0.
    QTest::keyClick(&FindEditor(panel, "translateX"), Qt::Key_Return);
    EXPECT_EQ(torus.GetTranslate().x, 0);

    TypeOnly(panel, "outer", "7");
    editor.DeleteObject(torus);
    // Also drops the step that could bring the torus back, so the text still in the field has no
    // object left to go to.
    editor.GetUndoStack().Clear();
    QApplication::processEvents();
    EXPECT_EQ(PageNames(), "");
}

TEST_F(ModifyTab, ADragEndsAndTheFieldLetsGoOfTheKeysWhenAnotherObjectIsSelected)
{
    Object& other = Create(ObjectType::Cube);
    Select(ObjectType::Cube);
    auto& field = FindEditor<CNumericEdit>(panel, "visibility");
    QTest::mousePress(&field, Qt::LeftButton, {}, UpperArrowOf(field));
    // The selection changes while the button is down. The movement after it must not reach the
    // newly selected cube, and the field gives up the focus.
    editor.SelectObject(&other);
    DragTo(field, {0, -300});
    QTest::mouseRelease(&field, Qt::LeftButton);
    EXPECT_EQ(other.GetVisibility(), 0);
    EXPECT_FALSE(QApplication::focusWidget());
}

TEST_F(ModifyTab, DescribesTheObjectAndCatchesUpAfterBeingHidden)
{
    auto& csg = Create<CSG>(ObjectType::CSG);
    auto& inner = Select<CSG>(ObjectType::CSG, &csg);
    panel.hide();
    // Made while the panel is hidden, so it has to read the object afresh when shown. The name
    // looks like markup and must appear as typed.
    ChangeScene([&] { inner.SetOperation(CsgOperation::Merge); });
    editor.RenameObject(inner, "<b>Bolt");
    panel.show();
    EXPECT_EQ(TextOf(panel, "name"), "<b>Bolt");
    EXPECT_EQ(TextOf(panel, "type"), "CSG Merge");
    EXPECT_EQ(TextOf(panel, "parent"), csg.GetName());

    for (const char* key : {"rename", "assignMaterial", "materialEditor"})
        Click(panel, key);
    EXPECT_THAT(commands.executed,
                ElementsAre(CommandId::Rename, CommandId::AssignMaterial, CommandId::MaterialEditor));
}

using CreateTab = EditorFixture;

TEST_F(CreateTab, EachButtonRunsItsOwnCommandWhereverTheFocusIs)
{
    CPropertyPageMainCreate page(editor.GetKinds(), commands);
    ShowActive(page);
    // The focus sits on a button that is not clicked, so a page that went by focus would run the
    // wrong command.
    FindEditor(page, "cube").setFocus();
    Click(page, "torus");
    Click(page, "camera");
    EXPECT_THAT(commands.executed, ElementsAre(CommandId::CreateTorus, CommandId::CreateCamera));
}

TEST_F(CreateTab, ALongNameHasARowToItselfAndWidensNothing)
{
    CPropertyPageMainCreate page(editor.GetKinds(), commands);
    ShowActive(page);
    // Measured before the long name exists, to compare with afterwards.
    const int width = page.minimumSizeHint().width();
    const QString longName(80, 'w');
    CommandId command = CommandId::FirstPluginCreate;
    for (const QString& name : {QString("A"), QString("B"), longName, QString("C")}) {
        editor.GetKinds().Add({ObjectType::PluginObject, command, {}, name});
        command = command + 1;
    }
    // Looks the button up anew at each call and takes its height within the page, so equal values
    // mean the same row.
    const auto rowOf = [&](const QString& name) { return FindEditor(page, name).mapTo(&page, QPoint()).y(); };
    // The page lays out added kinds in its own time, hence the wait. The long name sits alone
    // between the row of A and B and the row of C.
    EXPECT_TRUE(WaitUntil([&] { return rowOf("B") < rowOf(longName) && rowOf(longName) < rowOf("C"); }));
    EXPECT_EQ(rowOf("A"), rowOf("B"));
    EXPECT_EQ(page.minimumSizeHint().width(), width);
}

// The tree and model references are found inside page and must be declared after it. Marked()
// gives null when no row is selected, because value(0) of an empty list is an invalid index.
struct SelectTab : EditorFixture {
    void SetUp() override { ShowActive(page); }
    QPoint PlaceOf(const Object& object) const { return tree.visualRect(model.IndexOf(&object)).center(); }
    Object* Marked() const { return model.GetObject(tree.selectionModel()->selectedIndexes().value(0)); }

    CPropertyPageMainSelect page{editor, commands};
    QTreeView& tree = *page.findChild<QTreeView*>();
    SceneTreeModel& model = *page.findChild<SceneTreeModel*>();
};

TEST_F(SelectTab, ShowsAndChangesTheSelection)
{
    Object& sphere = Create(ObjectType::Sphere);
    auto& group = Create<Group>(ObjectType::Group);
    Object& member = Select(ObjectType::Cube, &group);
    EXPECT_EQ(Marked(), &member);
    EXPECT_TRUE(tree.isExpanded(model.IndexOf(&group)));

    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, PlaceOf(sphere));
    EXPECT_EQ(editor.GetSelectedObject(), &sphere);
    // The move takes the sphere's row to another place in the tree. Whatever the editor has
    // selected afterwards, the tree has to mark the same object.
    SceneStructure(editor).AddObjectToGroup(sphere, group);
    EXPECT_EQ(Marked(), editor.GetSelectedObject());
}

TEST_F(SelectTab, ARowThatGoesSelectsNoNeighbour)
{
    Create(ObjectType::Sphere);
    Object& cube = Create(ObjectType::Cube);
    // NoUpdate makes the row current without selecting it. When it goes, the view passes the
    // current row to a neighbour, here the sphere, and that must not turn into a selection.
    tree.selectionModel()->setCurrentIndex(model.IndexOf(&cube), QItemSelectionModel::NoUpdate);
    editor.DeleteObject(cube);
    EXPECT_FALSE(editor.GetSelectedObject());
    EXPECT_FALSE(Marked());
}

TEST_F(SelectTab, TheMenuIsForTheObjectUnderTheMouse)
{
    Object& cube = Create(ObjectType::Cube);
    const auto askForMenu = [&](QPoint point) {
        QContextMenuEvent event(QContextMenuEvent::Mouse, point, tree.viewport()->mapToGlobal(point));
        QApplication::sendEvent(tree.viewport(), &event);
    };
    // The corner lies below the rows, where no object is meant and no menu opens.
    askForMenu(tree.viewport()->rect().bottomRight());
    EXPECT_FALSE(QApplication::activePopupWidget());

    // Asking for the menu selects the object first, so the commands chosen there apply to it.
    askForMenu(PlaceOf(cube));
    EXPECT_EQ(editor.GetSelectedObject(), &cube);
    auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
    ASSERT_TRUE(menu);
    for (QAction* action : menu->actions()) {
        // Both entries are clicked, but Delete alone may reach the commands.
        if (action->text() == "Paste" || action->text() == "Delete")
            QTest::mouseClick(menu, Qt::LeftButton, {}, menu->actionGeometry(action).center());
    }
    EXPECT_THAT(commands.executed, ElementsAre(CommandId::Delete));
}

} // namespace
} // namespace zelto::test
