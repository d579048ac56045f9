#include "dialogs/pages/CDialogBase.h"
#include "editing/modes/PointEditMode.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/settings/GlobalState.h"
#include "shell/window/CPropertySheetMain.h"
#include "support/VectorMatchers.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "views/input/PaneMenu.h"
#include "views/input/PaneMouse.h"

#include <QMenu>

namespace zelto::test {
namespace {

constexpr CommandId kMarkAll{6900};

struct Pin {
    Vector3 place;
    bool marked = false;
};

/// What the mode edits, and what it has met.
struct Board {
    std::vector<Pin> pins{{{-3, 0, 0}}, {{3, 0, 0}}, {{0, 6, 0}}};
    int cleared = 0;
    const BaseView* commandPane = nullptr;
    std::optional<QPoint> menuClick;
    std::vector<CommandId> menusClosed;
};

struct UndoPins : UndoRecord {
    explicit UndoPins(Board& edited) : board(edited), pins(edited.pins) {}
    UndoType GetType() const override { return UndoType::Transform; }
    std::string GetMenuText() const override { return "Undo Pins"; }
    bool IsValid() const override { return true; }
    void Undo(UndoContext&) override { board.pins = pins; }

    Board& board;
    std::vector<Pin> pins;
};

/// A small edit mode for cubes.
struct PinMode : PointEditMode {
    PinMode(EditSession& session, Board& edited) : PointEditMode(session), board(edited)
    {
        AddCommand(kMarkAll, [this](BaseView* pane) {
            board.commandPane = pane;
            MarkAll(true);
        });
    }
    static bool Takes(const BaseObject& object) { return object.GetType() == ObjectType::Cube; }
    bool AcceptsObject(const BaseObject* object) const override { return object && Takes(*object); }
    void ClearObject() override
    {
        EXPECT_TRUE(GetSession().GetDocument().IsInScene(*GetObject()));
        EXPECT_FALSE(IsDragging());
        ++board.cleared;
        PointEditMode::ClearObject();
    }

    int GetPointCount() const override { return static_cast<int>(board.pins.size()); }
    Vector3 GetPoint(int index) const override { return board.pins[index].place; }
    void SetPoint(int index, const Vector3& place) override { board.pins[index].place = place; }
    bool IsMarked(int index) const override { return board.pins[index].marked; }
    void SetMarked(int index, bool on) override { board.pins[index].marked = on; }
    std::unique_ptr<UndoRecord> MakeUndoRecord() const override { return std::make_unique<UndoPins>(board); }
    std::vector<Vector3> GetOverlayLines() const override { return {GetPoint(0), GetPoint(2)}; }

    void BuildViewPopup(BaseView&, CPopupItemList& items, bool, QPoint click) override
    {
        board.menuClick = click;
        items.AddItem(kMarkAll, "Mark All");
    }
    void GetPopupOrder(BaseView&, std::vector<CommandId>& order, bool) override
    {
        order.insert(order.begin(), kMarkAll);
    }
    CommandId GetNextPopupDefault(BaseView&, CommandId last) override { return last; }
    void OnPopupClosed(BaseView&, CommandId chosen) override { board.menusClosed.push_back(chosen); }

    Board& board;
};

struct PinDialog : CDialogBase {
    PinDialog(const PageContext& context, const PinMode& mode) : CDialogBase("Pins", context)
    {
        GetForm().Label("marked", {}, [&mode] { return QString::number(mode.CountMarked()); });
    }
};

struct EditMode : testing::Test {
    EditMode()
    {
        Panel().AddEditPage({PinMode::Takes, [this](const PageContext& context) {
                                 auto* page = new EditPage(context, std::make_unique<PinMode>(context.session, board));
                                 mode = &page->GetMode<PinMode>();
                                 page->AddDialog(new PinDialog(context, *mode));
                                 return page;
                             }});
    }
    CPropertySheetMain& Panel() { return *app.Frame().findChild<CPropertySheetMain*>(); }
    CMainViewController& Panes() { return app.Frame().GetView().GetMainViewController(); }
    BaseView& Top() { return app.Pane(ViewType::Top); }
    QString Tab() { return Panel().tabText(Panel().currentIndex()); }
    QPoint PixelOf(const Vector3& point) { return *Top().GetProjection().WorldToScreen(point); }

    Object& EditNewCube()
    {
        Object& cube = app.Create(CommandId::CreateCube);
        EXPECT_TRUE(app.Run(CommandId::EditTab));
        EXPECT_EQ(&Panes().GetCurrentSubController(), mode);
        return cube;
    }
    void BeginDragOfFirstPin()
    {
        const QPoint from = PixelOf(board.pins[0].place);
        QTest::mousePress(&Top(), Qt::LeftButton, {}, from);
        DragTo(Top(), from + QPoint(0, 30));
    }
    static auto Near(double x, double y)
    {
        return testing::Truly([=](const Vector3& point) { return (point - Vector3(x, y, 0)).Length() < 0.25; });
    }

    Board board;
    PinMode* mode = nullptr;
    AppDriver app;
};

TEST_F(EditMode, IsLeftByOneRoadWhateverTheCause)
{
    const std::string file = app.Home().File("empty.mdl");
    app.Editor().GetFiles().SaveSceneCopy(file);
    const std::pair<const char*, std::function<void()>> causes[] = {
        {"tab", [&] { app.Run(CommandId::ModifyTab); }},
        {"selection", [&] { app.Editor().SelectObject(app.Editor().CreateNewObject(ObjectType::Sphere)); }},
        {"delete", [&] { app.Run(CommandId::Delete); }},
        {"undo", [&] { app.Run(CommandId::Undo); }},
        {"new", [&] { app.Editor().GetFiles().NewScene(); }},
        {"open", [&] { app.Editor().GetFiles().OpenScene(file); }},
        {"another mode", [&] { Panes().SetSubController(Panes().GetDefaultSubController()); }},
        {"delete in a drag",
         [&] {
             app.Editor().GetTools().SetMode(MouseMode::Move);
             BeginDragOfFirstPin();
             app.Run(CommandId::Delete);
             EXPECT_FALSE(Panes().IsDragging());
             QTest::mouseRelease(&Top(), Qt::LeftButton);
         }},
    };
    const ViewSettings own = Top().GetSettings();
    for (const auto& [name, leave] : causes) {
        SCOPED_TRACE(name);
        board = {};
        EditNewCube();
        EXPECT_NE(Top().GetSettings(), own);
        app.Editor().GetTools().SetMode(MouseMode::EditDrag);
        leave();
        EXPECT_EQ(board.cleared, 1);
        EXPECT_EQ(Tab(), "Modify");
        EXPECT_EQ(Top().GetSettings(), own);
        EXPECT_FALSE(app.Frame().GetCommands().Query(kMarkAll));

        const Object& sphere = app.Create(CommandId::CreateSphere);
        EXPECT_FALSE(app.State(CommandId::EditTab).enabled);
        app.Drag(ViewType::Top, {}, {4, 0, 0});
        EXPECT_THAT(sphere.GetTranslate(), Near(4, 0));
    }

    board = {};
    EditNewCube();
    app.Document().SetModified(false);
    app.Restart();
    EXPECT_EQ(board.cleared, 1);
}

TEST_F(EditMode, GoesOnWithTheNextObjectOfItsKindAndSurvivesRegrouping)
{
    Group& group = *app.Create(CommandId::CreateGroup).AsGroup();
    Object& first = app.Create(CommandId::CreateCube);
    Object& second = EditNewCube();
    SceneStructure(app.Editor()).AddObjectToGroup(second, group);
    EXPECT_EQ(board.cleared, 0);

    bool waitEnded = false;
    Top().GetMouse().TrackPoint([&](std::optional<QPoint> click) { waitEnded = !click && board.cleared == 0; });
    app.Editor().SelectObject(&first);
    EXPECT_TRUE(waitEnded);
    EXPECT_EQ(board.cleared, 1);
    EXPECT_EQ(mode->GetObject(), &first);
    EXPECT_EQ(Tab(), "Edit");
}

TEST_F(EditMode, ADragTakesThePointUnderTheMouseAndIsOneStepOfUndo)
{
    const Object& cube = EditNewCube();
    UndoStack& undo = app.Editor().GetUndoStack();
    undo.Clear();
    app.Document().SetModified(false);

    app.Drag(ViewType::Top, {0, -8, 0}, {4, -8, 0});
    BeginDragOfFirstPin();
    QTest::keyClick(&Top(), Qt::Key_Escape);
    QTest::mouseRelease(&Top(), Qt::LeftButton);
    EXPECT_THAT(board.pins[0].place, IsAt(-3, 0, 0));
    EXPECT_FALSE(undo.CanUndo() || app.Document().IsModified());

    app.Drag(ViewType::Top, {3, 0, 0}, {5, 2, 0});
    EXPECT_THAT(board.pins[1].place, Near(5, 2));
    EXPECT_THAT(cube.GetTranslate(), IsAt(0, 0, 0));
    app.Run(CommandId::ModeRotate);
    app.Drag(ViewType::Top, {5, 2, 0}, {0, 9, 0});
    EXPECT_EQ(undo.GetCount(), 1) << "one point alone is not turned";
    EXPECT_EQ(mode->CountMarked(), 0);

    app.Run(CommandId::ModifyTab);
    app.Run(CommandId::Undo);
    EXPECT_THAT(board.pins[1].place, IsAt(3, 0, 0));
    EXPECT_EQ(mode->CountMarked(), 0);
}

TEST_F(EditMode, MarkedPointsTurnAndGrowAboutTheirMiddleWhereThePanesShowThem)
{
    Object& cube = EditNewCube();
    app.Editor().Edit(&cube, Change::Transform, [&] { cube.SetRotate(0, 0, 90); }); // x now runs along -y
    app.Drag(ViewType::Top, {-1, -5, 0}, {1, 5, 0}, Qt::ShiftModifier);
    EXPECT_EQ(TextOf(Panel(), "marked"), "2");

    app.Run(CommandId::ModeScale);
    app.Drag(ViewType::Top, {0, 3, 0}, {0, 8, 0});
    EXPECT_THAT(board.pins[1].place, Near(6, 0));

    mode->UseLocalCoordinates();
    app.Run(CommandId::ModeRotate);
    app.Drag(ViewType::Top, {9, 0, 0}, {0, 9, 0});
    EXPECT_THAT(board.pins[1].place, Near(0, 6));
    EXPECT_THAT(board.pins[2].place, IsAt(0, 6, 0));

    app.Drag(ViewType::Top, {-1, -7, 0}, {1, -5, 0}, Qt::ShiftModifier);
    EXPECT_EQ(TextOf(Panel(), "marked"), "1");
}

TEST_F(EditMode, ABandMarksWhatEachPaneShowsInside)
{
    auto& camera = dynamic_cast<Camera&>(app.Create(CommandId::CreateCamera));
    app.Editor().Edit(&camera, Change::Transform, [&] { camera.SetPosition({4, -30, 20}); });
    Object& cube = EditNewCube();
    app.Editor().Edit(&cube, Change::Transform, [&] {
        cube.SetRotate({0, 20, 30});
        cube.SetTranslate({1, 0, 0.5});
    });
    for (const ViewType type : {ViewType::Top, ViewType::Front, ViewType::Side, ViewType::Perspective}) {
        BaseView& pane = app.Pane(type);
        const Vector3 place = board.pins[2].place * mode->GetEditMatrix();
        const QPoint pixel = pane.GetProjection().WorldToScreen(place).value();
        for (const int marked : {1, 0}) {
            app.DragPixels(pane, pixel + QPoint(6, 6), pixel - QPoint(6, 6), Qt::ShiftModifier);
            EXPECT_EQ(mode->CountMarked(), marked) << static_cast<int>(type);
            EXPECT_EQ(board.pins[2].marked, marked) << static_cast<int>(type);
        }
    }
}

TEST_F(EditMode, DrawsItsHandles)
{
    EditNewCube();
    app.Run(kMarkAll);
    const QImage picture = Top().grabFramebuffer();
    const Color marked = app.Editor().GetState().GetColor("SweepEditor", "NodesSelected");
    int found = 0;
    for (int i = 0; i < 25; ++i)
        found += (picture.pixel(PixelOf({0, 6, 0}) + QPoint(i % 5 - 2, i / 5 - 2)) & 0xffffff) == marked;
    EXPECT_GE(found, 9);
}

TEST_F(EditMode, HasItsSayInTheMenu)
{
    EditNewCube();
    const auto openMenu = [&] {
        ShowPaneMenu(Top(), {150, 120});
        return Top().findChildren<QMenu*>().back();
    };
    openMenu()->close();
    app.Settle();
    EXPECT_EQ(board.menuClick, QPoint(150, 120));

    QMenu* menu = openMenu();
    menu->setActiveAction(menu->actions().front());
    QTest::keyClick(menu, Qt::Key_Return);
    app.Settle();
    EXPECT_THAT(board.menusClosed, testing::ElementsAre(CommandId::None, kMarkAll));
    EXPECT_EQ(board.commandPane, &Top());
    EXPECT_EQ(openMenu()->activeAction()->text(), "Mark All");
}

} // namespace
} // namespace zelto::test
