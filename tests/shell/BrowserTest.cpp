/*
 * Drives the object browser inside the running application with real mouse and key events, then
 * checks the layout, the document and the pixels on screen. The browser takes the place of a
 * viewport pane, and keys act on whatever widget lies under the mouse, so tests move the cursor
 * before they press. Boxes are looked up in the current layout and turned into viewport positions
 * for clicks. Work that is put off runs in Settle, which has to come between a change and a look
 * at its result.
 */
#include "editing/structure/SceneStructure.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "support/window/LinkCatcher.h"
#include "views/input/PaneMenu.h"
#include "views/layout/PaneArrangement.h"

#include <QMenu>
#include <QScreen>
#include <QTabWidget>

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using enum CommandId;

struct ObjectBrowser : testing::Test {
    CObjectBrowser& Browser() { return app.Frame().GetView().GetBrowser(); }
    ViewController& Panes() { return app.Frame().GetView().GetMainViewController(); }
    BaseObject* Selected() { return app.Editor().GetSelectedObject(); }

    // The key goes to what lies under the mouse, so the cursor has to arrive and its events have
    // to be handled before the key is pressed. The widget must be visible at (3, 3).
    void PressOver(const QWidget& widget, Qt::Key key, Qt::KeyboardModifiers modifiers = {})
    {
        QCursor::setPos(widget.mapToGlobal(QPoint(3, 3)));
        app.Settle();
        app.PressKey(key, modifiers);
    }
    void Open(int pane = 0) { PressOver(Panes().GetViewByIndex(pane), Qt::Key_B); }

    /// In the viewport.
    QRect BoxOf(const Object& object)
    {
        // The layout counts from the top of its content, and the origin moves that into the
        // viewport, so the result changes with scrolling. The object must have an entry in the
        // layout, as the result of Find is used unchecked.
        const QRect box = Browser().GetLayout().Find(&object)->rect;
        return box.translated(Browser().GetOrigin());
    }
    bool IsInSight(const Object& object) { return Browser().viewport()->rect().contains(BoxOf(object)); }
    void ClickAt(QPoint point)
    {
        QTest::mouseClick(Browser().viewport(), Qt::LeftButton, {}, point);
        app.Settle();
    }

    /// Opens the menu, chooses the item if one is named, and returns the captions of all.
    std::vector<std::string> Menu(QPoint point, const QString& choice = {})
    {
        // The event is delivered at once, so the popup has to be open, without blocking, when
        // sendEvent returns. A choice is compared with the whole text, including the tab and the
        // key, as in "Minimize\tW"; one that matches nothing triggers nothing. Captions are copied
        // as strings before the action runs, so they outlive the menu.
        QContextMenuEvent event(QContextMenuEvent::Mouse, point, Browser().viewport()->mapToGlobal(point));
        QApplication::sendEvent(Browser().viewport(), &event);
        auto& menu = dynamic_cast<QMenu&>(*QApplication::activePopupWidget());
        menu.hide();
        std::vector<std::string> captions;
        for (QAction* action : menu.actions()) {
            if (!action->isSeparator())
                captions.push_back(action->text().toStdString());
            if (!action->isSeparator() && action->text() == choice)
                action->trigger();
        }
        app.Settle();
        return captions;
    }

    // The cast is unchecked: Kind has to fit the type that is created, such as Group for
    // ObjectType::Group or ObjectType::CSG.
    template <class Kind = Object>
    Kind& Add(ObjectType type, Group* parent = nullptr)
    {
        Object& object = *app.Editor().CreateNewObject(type);
        if (parent)
            SceneStructure(app.Editor()).AddObjectToGroup(object, *parent);
        return static_cast<Kind&>(object);
    }

    static constexpr QPoint kEmptyPlace{2, 2};
    AppDriver app;
};

// Each key press depends on the state left by the one before. Opening over a second pane moves the
// browser and gives the first pane back; maximizing another pane hides the browser, and pressing W
// again brings it back.
TEST_F(ObjectBrowser, TheKeyOpensMovesMaximizesAndClosesIt)
{
    BaseView &first = Panes().GetViewByIndex(0), &second = Panes().GetViewByIndex(1);
    EXPECT_EQ(BuildPaneMenu(first, true).Find(PaneBrowser)->text, "Browser\tB");
    Open(0);
    Open(1);
    EXPECT_TRUE(first.isVisible() && !second.isVisible());
    EXPECT_EQ(Browser().geometry(), second.geometry());

    PressOver(Browser(), Qt::Key_W);
    EXPECT_TRUE(Browser().isVisible() && !first.isVisible());
    EXPECT_EQ(Browser().geometry(), Panes().rect());
    EXPECT_THAT(Menu(kEmptyPlace, "Minimize\tW"), Contains("View\tB"));

    PressOver(first, Qt::Key_W);
    EXPECT_FALSE(Browser().isVisible());
    PressOver(first, Qt::Key_W);
    EXPECT_TRUE(Browser().isVisible());
    PressOver(Browser(), Qt::Key_B);
    EXPECT_TRUE(second.isVisible() && !Browser().isVisible());
}

TEST_F(ObjectBrowser, TheStatusLineTellsWhatTheMouseDoesThere)
{
    const auto tells = [&](const char* text) {
        return WaitUntil([&] { return TextOf(app.Frame(), "statusLine").find(text) != std::string::npos; });
    };
    Open();
    PressOver(Browser(), Qt::Key_Shift);
    EXPECT_TRUE(tells("B brings the pane back"));
    PressOver(Browser(), Qt::Key_B);
    EXPECT_TRUE(tells("Wheel zooms"));
}

TEST_F(ObjectBrowser, ItsPaneComesBackOnTheScreenAfterItWasMaximized)
{
    BaseView& pane = Panes().GetViewByIndex(2);
    const QPoint spot(7, 47);
    Open(2);
    for (const Qt::Key key : {Qt::Key_W, Qt::Key_W, Qt::Key_B})
        PressOver(Browser(), key);
    EXPECT_TRUE(QTest::qWaitFor(
        [&] {
            // Grabbing the screen shows what really stands there, while grabFramebuffer shows what
            // the pane has drawn. Both must agree at the spot, which is polled for up to 30
            // seconds because the window is repainted later.
            const QImage window = pane.screen()->grabWindow(app.Frame().winId()).toImage();
            return window.pixel(pane.mapTo(&app.Frame(), spot)) == pane.grabFramebuffer().pixel(spot);
        },
        30000));
}

TEST_F(ObjectBrowser, TheHelpKeyOpensItsPage)
{
    LinkCatcher help("file");
    Open();
    PressOver(Browser(), Qt::Key_F1);
    EXPECT_THAT(help.links, ElementsAre(app.Home().File("help/structure.html") + "#browser"));
}

TEST_F(ObjectBrowser, ItsPaneAndItsFoldsAreSavedWithTheScene)
{
    auto& group = Add<Group>(ObjectType::Group);
    const std::string without = app.Home().File("a.mdl"), with = app.Home().File("b.mdl");
    app.Editor().GetFiles().SaveScene(without);
    Open(2);
    // A click near the right end of a group's box folds it. Neither this nor opening the browser
    // counts as a modification of the document.
    ClickAt(BoxOf(group).topRight() + QPoint(-3, 3));
    EXPECT_FALSE(app.Document().IsModified());
    app.Editor().GetFiles().SaveScene(with);
    const std::string bytes = ReadFile(with);
    constexpr size_t kRangesOfPanes = 4 * 2 * sizeof(double); // stand behind it
    // The byte is found from the end, since the length of what precedes it varies: the last "END "
    // follows 4 * 2 * 8 = 64 bytes of ranges, and the byte stands right before those. Searching
    // from the back avoids an earlier match.
    EXPECT_EQ(bytes[bytes.rfind("END ") - kRangesOfPanes - 1], '\x82');

    app.Editor().GetFiles().OpenScene(without);
    EXPECT_FALSE(Browser().isVisible());
    app.Editor().GetFiles().OpenScene(with);
    app.Settle();
    EXPECT_TRUE(Browser().isVisible());
    EXPECT_EQ(Panes().GetArrangement().GetCoveredPane(), &Panes().GetViewByIndex(2));
    EXPECT_TRUE(app.Document().FindObjectByName("Group001")->AsGroup()->IsCollapsed());
}

TEST_F(ObjectBrowser, ClicksSelectAndDeselectWithoutScrolling)
{
    std::vector<Object*> cubes;
    while (cubes.size() < 80)
        cubes.push_back(&Add(ObjectType::Cube));
    Open();
    app.Editor().SelectObject(cubes[40]);
    app.Settle();
    ASSERT_TRUE(IsInSight(*cubes[43]));

    const QRect box = BoxOf(*cubes[43]);
    for (int click = 0; click < 2; ++click) {
        // The second click on the same object must keep it selected and not toggle it. Selecting
        // cube 40 beforehand has scrolled its neighbour into sight, and the clicks must not scroll
        // any further.
        ClickAt(box.topLeft() + QPoint(30, 3));
        EXPECT_EQ(Selected(), cubes[43]);
    }
    EXPECT_EQ(Browser().viewport()->grab().toImage().pixel(box.topRight()) & 0xffffff,
              app.Editor().GetState().GetColor("Browser", "SelectedObject"));
    // The right end of a selected object's box deselects it, at the same offset that folds a
    // group.
    ClickAt(box.topRight() + QPoint(-3, 3));
    EXPECT_EQ(Selected(), nullptr);
    EXPECT_EQ(BoxOf(*cubes[43]), box);

    QTest::mouseDClick(Browser().viewport(), Qt::LeftButton, {}, box.topLeft() + QPoint(30, 3));
    const int middle = Browser().viewport()->height() / 2;
    EXPECT_EQ(BoxOf(*cubes[43]).top(), middle);

    QTest::mousePress(Browser().viewport(), Qt::LeftButton, {}, kEmptyPlace);
    DragTo(*Browser().viewport(), kEmptyPlace + QPoint(0, 25));
    QTest::mouseRelease(Browser().viewport(), Qt::LeftButton, {}, kEmptyPlace + QPoint(0, 25));
    EXPECT_EQ(BoxOf(*cubes[43]).top(), middle + 25);
}

TEST_F(ObjectBrowser, APickShowsTheModifyTabWhenTheOptionSaysSo)
{
    const Object* objects[] = {&Add(ObjectType::Cube), &Add(ObjectType::Sphere)};
    Open();
    // The option also indexes the array, so each round clicks an object that is not selected yet.
    // Running CreateTab first gives both rounds the same starting tab.
    for (const bool option : {false, true}) {
        app.ChangeOptions([&](GlobalState& state) { state.SwitchToModifyAfterSelect = option; });
        app.Run(CreateTab);
        ClickAt(BoxOf(*objects[option]).center());
        const auto& panel = FindEditor<QTabWidget>(app.Frame(), "toolPanel");
        EXPECT_EQ(panel.tabText(panel.currentIndex()), option ? "Modify" : "Create");
    }
}

TEST_F(ObjectBrowser, TheMenuFitsTheObjectAndFoldsEveryGroup)
{
    auto& outer = Add<Group>(ObjectType::Group);
    auto& inner = Add<Group>(ObjectType::CSG, &outer);
    const Object& light = Add(ObjectType::Light);
    Open();
    EXPECT_THAT(Menu(kEmptyPlace),
                ElementsAre("Expand All", "Collapse All", "Overview", "Names", "Details", "View\tB", "Maximize\tW"));
    EXPECT_THAT(Menu(BoxOf(light).center()),
                testing::AllOf(Contains("Deselect"), Contains("Goto Selected"), Not(Contains("Material"))));
    EXPECT_EQ(Selected(), &light);

    const auto collapsed = [&] { return std::pair(outer.IsCollapsed(), inner.IsCollapsed()); };
    // The states follow from one another, so the order matters. Folding the outer group alone
    // leaves the inner flag as it is, {true, false}, and expanding it later does not open the
    // inner one, {false, true}. The first step needs the outer group open, or the inner one would
    // have no box of its own to click.
    const std::tuple<Object*, const char*, std::pair<bool, bool>> steps[] = {
        {&inner, "Collapse", {false, true}},        {&outer, "Expand All", {false, false}},
        {&outer, "Collapse", {true, false}},        {&outer, "Collapse All", {true, true}},
        {&outer, "Expand", {false, true}},          {&outer, "Collapse Children", {true, true}},
        {&outer, "Expand Children", {false, false}}};
    for (const auto& [object, item, expected] : steps) {
        Menu(BoxOf(*object).center(), item);
        EXPECT_EQ(collapsed(), expected) << item;
    }
    Menu(kEmptyPlace, "Overview");
    EXPECT_EQ(BoxOf(light).size(), QSize(14, 4));
}

TEST_F(ObjectBrowser, RenamingRefusesATakenNameAndLeavesNoUndoRecord)
{
    const Object& cube = Add(ObjectType::Cube);
    Add(ObjectType::Sphere);
    app.Editor().GetUndoStack().Clear();
    app.Document().SetModified(false);
    Open();
    const int width = BoxOf(cube).width();
    // Both answers have to be in place before the menu opens the dialog. The first name belongs to
    // the sphere and brings up the message, after which the dialog stays open for the second.
    // Clearing the undo stack and the modified flag earlier makes sure that what is seen below
    // comes from the renaming.
    app.AnswerMessage(MessageAnswer::Ok);
    app.AnswerDialog([](QDialog& dialog) {
        Enter(dialog, "name", "Sphere001");
        Enter(dialog, "name", "A much longer name");
    });
    Menu(BoxOf(cube).center(), "Rename");
    EXPECT_EQ(app.TakeMessages().size(), 1u);
    EXPECT_EQ(cube.GetName(), "A much longer name");
    EXPECT_GT(BoxOf(cube).width(), width);
    EXPECT_TRUE(app.Document().IsNameFree("Cube001") && app.Document().IsModified());
    EXPECT_FALSE(app.State(Undo).enabled);
}

TEST_F(ObjectBrowser, ACommandDoesNotReachAnObjectThatWasDeletedUnderTheMouse)
{
    Open();
    for (const bool destroyed : {false, true}) {
        Object& cube = Add(ObjectType::Cube);
        ClickAt(BoxOf(cube).center());
        ASSERT_EQ(Browser().GetHitObject(), &cube);
        app.Run(Delete);
        // In the first round the undo stack still holds the record of the deletion; in the second
        // that record is gone as well. The commands must cope with both, so the reference to the
        // cube is not used after this point.
        if (destroyed)
            app.Editor().GetUndoStack().Clear();
        for (const CommandId command : {BrowserRename, BrowserSelect, BrowserCollapse})
            EXPECT_TRUE(app.Run(command));
        EXPECT_EQ(Selected(), nullptr);
        EXPECT_THAT(Menu(Browser().viewport()->rect().center()), Not(Contains("Rename")));
    }
}

TEST_F(ObjectBrowser, OverItTheLevelKeysLimitTheDepth)
{
    auto& group = Add<Group>(ObjectType::Group);
    Object& cube = Add(ObjectType::Cube, &group);
    for (int i = 0; i < 60; ++i)
        Add(ObjectType::Sphere);
    Open();
    const int level = app.Document().GetVisibilityLevel();
    PressOver(Browser(), Qt::Key_1, Qt::AltModifier);
    EXPECT_EQ(app.Document().GetVisibilityLevel(), level);
    EXPECT_FALSE(IsInSight(group));
    app.Editor().SelectObject(&cube);
    app.Settle();
    // At depth 1 the cube has no box of its own and is found at that of its group. Selecting it
    // therefore scrolls to the group, which the long row of spheres had pushed out of sight.
    EXPECT_EQ(BoxOf(cube), BoxOf(group));
    EXPECT_TRUE(IsInSight(group));

    PressOver(Browser(), Qt::Key_0, Qt::AltModifier);
    EXPECT_NE(BoxOf(cube), BoxOf(group));
    PressOver(Panes().GetViewByIndex(1), Qt::Key_2, Qt::AltModifier);
    EXPECT_EQ(app.Document().GetVisibilityLevel(), 2);
}

TEST_F(ObjectBrowser, ItLaysOutOnlyWhatIsSeenAndHasChanged)
{
    int layouts = 0;
    QObject::connect(&Browser(), &CObjectBrowser::laidOut, [&] { ++layouts; });
    Object& cube = app.Create(CreateCube);
    // Nothing is laid out while the browser is hidden. Opening it makes the first layout, and the
    // drag in the viewport adds none; the second comes with the material, which doubles the height
    // of the box.
    EXPECT_EQ(layouts, 0);
    Open(0);
    app.Drag(ViewType::Top, {0, 0, 0}, {2, 0, 0});
    EXPECT_EQ(layouts, 1);

    const int height = BoxOf(cube).height();
    app.Editor().AssignMaterial(cube, "Wood");
    app.Settle();
    EXPECT_EQ(BoxOf(cube).height(), 2 * height);
    {
        // While the batch lives, the three new spheres cause no layout even though events are
        // handled in between. It ends with this block, and the Settle after it brings a single
        // layout for all of them, the third in total.
        const EditSession::Batch batch(app.Editor());
        for (int i = 0; i < 3; ++i) {
            Add(ObjectType::Sphere);
            app.Settle();
        }
    }
    app.Settle();
    EXPECT_EQ(layouts, 3);
}

TEST_F(ObjectBrowser, BoxesTellKindExportAndSelectionByTheirColor)
{
    auto& csg = Add<CSG>(ObjectType::CSG);
    csg.SetOperation(CsgOperation::Difference);
    Object& cube = Add(ObjectType::Cube, &csg);
    Open();
    const auto hasColor = [&](const Object& object, const char* entry) {
        app.Settle();
        // The picture is taken after Settle, so a change of selection or export is already drawn.
        // The sample lies on the top edge of the box, 24 pixels from its left, and the mask below
        // drops the alpha.
        const QRgb shown = Browser().viewport()->grab().toImage().pixel(BoxOf(object).topLeft() + QPoint(24, 0));
        return (shown & 0xffffff) == app.Editor().GetState().GetColor("Browser", entry);
    };
    EXPECT_TRUE(hasColor(csg, "CSGDifference") && hasColor(cube, "Object"));
    app.Editor().Edit(&csg, Change::Value, [&] { csg.SetExported(false); });
    // The cube itself was not changed: it takes the disabled color from its parent. Once the
    // parent is selected, that selection wins over the disabled color for the cube, while the
    // parent shows both at once.
    EXPECT_TRUE(hasColor(cube, "Disabled"));
    app.Editor().SelectObject(&csg);
    EXPECT_TRUE(hasColor(csg, "DisabledSelected") && hasColor(cube, "ParentSelected"));
}

} // namespace
} // namespace zelto::test
