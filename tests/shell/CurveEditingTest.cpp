// The edit modes of sweeps and patches, and the pages of patches and texts, in the real window.

#include "controls/lists/CNewListCtrl.h"
#include "editing/modes/PointEditMode.h"
#include "editing/structure/SceneStructure.h"
#include "support/VectorMatchers.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "views/input/PaneMenu.h"

#include <QComboBox>
#include <QDialogButtonBox>
#include <QPushButton>
#include <QStatusBar>

namespace zelto::test {
namespace {

using enum CommandId;
using testing::AnyOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct CurveEditing : testing::Test {
    CMainViewController& Panes() { return app.Frame().GetView().GetMainViewController(); }
    int CountUndos() { return app.Editor().GetUndoStack().GetCount(); }
    BaseView& Top() { return app.Pane(ViewType::Top); }
    double Pixel() { return Top().GetProjection().GetPixelSize(); }

    template <class Kind>
    Kind& Edit(CommandId create)
    {
        auto& object = dynamic_cast<Kind&>(app.Create(create));
        EXPECT_TRUE(app.Run(EditTab));
        for (const ViewType type : {ViewType::Top, ViewType::Front})
            app.Pane(type).FitWindow(Vector3(-5), Vector3(5));
        app.Editor().GetUndoStack().Clear();
        app.Document().SetModified(false);
        return object;
    }

    Patch& EditSheet(const QString& columns)
    {
        app.AnswerDialog([&](QDialog& dialog) { Enter(dialog, "columns", columns); });
        return Edit<Patch>(CreateBezierPatch);
    }

    void ChooseSpline(SplineType type)
    {
        emit FindEditor<QComboBox>(app.Frame(), "splineType").activated(static_cast<int>(type) - 1);
        app.Settle();
    }

    void Press(const QString& key)
    {
        Click(app.Frame(), key);
        app.Settle();
    }

    void Mark(const Vector3& from, const Vector3& to) { app.Drag(ViewType::Top, from, to, Qt::ShiftModifier); }

    QStringList MenuAt(const Vector3& point)
    {
        QStringList texts;
        const CPopupItemList menu = BuildPaneMenu(Top(), false, *Top().GetProjection().WorldToScreen(point));
        for (const PopupItem& item : menu.GetItems())
            texts << item.text.section('\t', 0, 0);
        return texts;
    }

    bool StatusSays(const QString& words)
    {
        return std::ranges::any_of(app.Frame().statusBar()->findChildren<QLabel*>(),
                                   [&](const QLabel* label) { return label->text().contains(words); });
    }

    AppDriver app;
};

TEST_F(CurveEditing, TheEndsOfAProfileStayOnTheCurve)
{
    const auto& nodes = Edit<Sweep>(CreateRotationalSweep).GetNodeList();
    const size_t count = nodes.size();
    Panes().OnPopupChosen(app.Pane(ViewType::Front), SweepDeleteNode);
    app.Click(ViewType::Front, {nodes.back().x, 0, nodes.back().y});
    EXPECT_EQ(nodes.size(), count - 1);
    EXPECT_TRUE(nodes.back().IsOnCurve());
}

TEST_F(CurveEditing, NodesAreInsertedAndDeletedWithAClick)
{
    const auto& nodes = Edit<Sweep>(CreateTranslationalSweep).GetNodeList();
    Panes().OnPopupChosen(Top(), SweepInsertNode);
    EXPECT_TRUE(StatusSays("insert a node"));
    app.Click(ViewType::Top, {0, -1.5, 0});
    EXPECT_FALSE(StatusSays("insert a node"));
    ASSERT_EQ(nodes.size(), 5u);
    EXPECT_THAT(nodes[1].GetPosition(), IsNear(Vector3(0, -1, 0), Pixel()));
    EXPECT_THAT(app.State(Undo).text.toStdString(), HasSubstr("Undo Edit Sweep"));
    app.Run(Undo);
    EXPECT_EQ(nodes.size(), 4u);

    Panes().OnPopupChosen(Top(), SweepDeleteNode);
    app.Click(ViewType::Front, {4, 0, 4});
    app.Click(ViewType::Top, {1, 1, 0});
    EXPECT_EQ(nodes.size(), 4u) << "a click in another pane ends the wait";
    for (const Vector3& corner : {Vector3(1, 1, 0), Vector3(-1, 1, 0)}) {
        Panes().OnPopupChosen(Top(), SweepDeleteNode);
        app.Click(ViewType::Top, corner);
    }
    EXPECT_EQ(nodes.size(), 3u);
    EXPECT_THAT(MenuAt({}), Not(Contains("Delete node")));
    app.PressKey(Qt::Key_Delete);
    ASSERT_EQ(app.Document().GetObjectList().size(), 1u);

    ChooseSpline(SplineType::Cubic);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("not enough Control Points")));
    EXPECT_EQ(TextOf(app.Frame(), "marked"), "0");
    EXPECT_EQ(FindEditor<QComboBox>(app.Frame(), "splineType").currentText(), "Linear");
}

TEST_F(CurveEditing, UndoLeavesNoSplineTypeThatNeedsMoreNodes)
{
    Sweep& lathe = Edit<Sweep>(CreateRotationalSweep);
    app.Editor().Edit(&lathe, Change::Shape, [&] { lathe.GetNodeList().pop_back(); });
    Panes().OnPopupChosen(app.Pane(ViewType::Front), SweepInsertNode);
    app.Click(ViewType::Front, {2, 0, 0});
    ChooseSpline(SplineType::Cubic);
    ASSERT_EQ(lathe.GetSplineType(), SplineType::Cubic);
    app.Run(Undo);
    EXPECT_EQ(lathe.GetSplineType(), SplineType::Linear);
    EXPECT_FALSE(lathe.GetCurrentWire().IsEmpty());
}

TEST_F(CurveEditing, ALatheKeepsToItsSideOfTheAxisAndStaysOpen)
{
    Sweep& lathe = Edit<Sweep>(CreateRotationalSweep);
    app.Click(ViewType::Front, {1, 0, -1});
    EXPECT_EQ(CountUndos(), 0);
    EXPECT_FALSE(app.Document().IsModified());
    app.Drag(ViewType::Front, {1, 0, -1}, {-0.5, 0, -2});
    EXPECT_EQ(lathe.GetNodeList()[0].x, 0);
    EXPECT_NEAR(lathe.GetNodeList()[0].y, -2, Pixel());
    EXPECT_EQ(CountUndos(), 1);
    EXPECT_EQ(lathe.CountMarkedNodes(), 0);

    app.Run(Undo);
    Panes().OnPopupChosen(app.Pane(ViewType::Front), SweepInsertNode);
    app.Click(ViewType::Front, {1.4, 0, 0});
    EXPECT_THAT(lathe.GetNodeList().at(2).GetPosition(), IsNear(Vector3(2, 0, 0), Pixel()));

    app.PressKey(Qt::Key_A);
    EXPECT_EQ(TextOf(app.Frame(), "exportedAs"), "Primitive");
    app.Type("nodeX", "-1");
    EXPECT_EQ(TextOf(app.Frame(), "exportedAs"), "Triangles");
}

TEST_F(CurveEditing, MarkedNodesAreTypedAndSnapped)
{
    Sweep& sweep = Edit<Sweep>(CreateTaperingSweep);
    const uint64_t wire = sweep.GetCurrentWire().GetRevision();
    EXPECT_FALSE(IsEnabled(app.Frame(), "nodeX") || IsEnabled(app.Frame(), "snap") ||
                 IsEnabled(app.Frame(), "smoothing"));
    Mark({0.5, -2, 0}, {2, 2, 0});
    EXPECT_EQ(sweep.GetCurrentWire().GetRevision(), wire);
    EXPECT_EQ(TextOf(app.Frame(), "marked"), "2");
    EXPECT_FALSE(IsEnabled(app.Frame(), "nodeY"));

    app.Type("nodeX", "2.26");
    app.Type("snapStep", "0.75");
    app.Editor().GetTools().Change([](ToolSwitches& tools) { tools.axisEnabledY = false; });
    Press("snap");
    EXPECT_THAT(sweep.GetNodeList()[2].GetPosition(), IsAt(2.25, 1, 0));
    app.Type("topZ", "3");
    EXPECT_EQ(CountUndos(), 2);
    EXPECT_THAT(sweep.GetCurrentWire().GetMesh().vertices, Contains(IsAt(6.75, 3, 3)));

    app.Run(ModifyTab);
    app.Run(Undo);
    app.Run(Undo);
    EXPECT_EQ(sweep.GetNodeList()[2], (SweepNode{1, 1, SweepNode::kMarked}));
}

TEST_F(CurveEditing, TheHeightsOfALatheSnapWhileTheZAxisIsOn)
{
    Sweep& lathe = Edit<Sweep>(CreateRotationalSweep);
    lathe.GetNodeList()[0] = {1.17, -1.17, SweepNode::kMarked};
    app.Editor().GetTools().Change([](ToolSwitches& tools) { tools.axisEnabledZ = false; });
    app.Run(SweepSnap);
    EXPECT_THAT(lathe.GetNodeList()[0].GetPosition(), IsAt(1.2, -1.17, 0));
}

TEST_F(CurveEditing, EnterGoesOnFromFieldToField)
{
    Sweep& sweep = Edit<Sweep>(CreateTranslationalSweep);
    Mark({0.5, 0.5, 0}, {2, 2, 0});
    app.Type("nodeX", "2-");
    QTest::keyClicks(QApplication::focusWidget(), "2\r");
    QTest::keyClicks(QApplication::focusWidget(), "3\r");
    EXPECT_THAT(sweep.GetNodeList()[2].GetPosition(), IsAt(2, 3, 0));
    app.Type("topZ", "4");
    QTest::keyClicks(QApplication::focusWidget(), "1\r");
    EXPECT_EQ(static_cast<TranslationalSweep&>(sweep).GetTopZ(), 4);
    EXPECT_EQ(static_cast<TranslationalSweep&>(sweep).GetBottomZ(), 1);
}

TEST_F(CurveEditing, TheMenuOfAGlyphSectionPutsNodesOnAndOffTheCurve)
{
    Sweep& sweep = Edit<Sweep>(CreateTranslationalSweep);
    const auto onCurve = [&] {
        std::string flags;
        for (const SweepNode& node : sweep.GetNodeList())
            flags += node.IsOnCurve() ? 'o' : '-';
        return flags;
    };
    EXPECT_FALSE(IsEnabled(app.Frame(), "onOffCurve"));
    ChooseSpline(SplineType::Glyph);
    EXPECT_THAT(MenuAt({1, 1, 0}), Contains("On Curve"));
    Panes().OnPopupChosen(Top(), SweepToggleOnCurve);
    Panes().GetCurrentSubController().OnPopupClosed(Top(), SweepToggleOnCurve);
    EXPECT_EQ(onCurve(), "o-o-");
    EXPECT_EQ(sweep.CountMarkedNodes(), 0);

    Press("markAll");
    EXPECT_THAT(MenuAt({}), Contains("Off Curve"));
    Press("onOffCurve");
    EXPECT_EQ(onCurve(), "o---");
    Press("mirrorX");
    EXPECT_EQ(onCurve(), "---o");
    Press("mirrorX");
    EXPECT_EQ(CountUndos(), 4);
    Press("onOffCurve");
    EXPECT_EQ(onCurve(), "oooo") << "the first node, which stays on the curve, does not decide";
}

TEST_F(CurveEditing, TypedCoordinatesFlattenTheMarkedPointsOfAPatch)
{
    Patch& patch = EditSheet("2");
    Mark({-3.5, -2.5, 0}, {0.5, -1.5, 0});
    EXPECT_EQ(TextOf(app.Frame(), "marked"), "3");
    app.Type("pointZ", "2");
    EXPECT_TRUE(app.Document().IsModified());
    EXPECT_THAT(patch.GetPoint(0).position, IsAt(-3, -2, 2));
    EXPECT_THAT(patch.GetPoint(3).position, IsAt(0, -2, 1));

    Press("selectionMode1");
    Mark({-3.5, -2.5, 0}, {-2.5, 1.5, 0});
    EXPECT_EQ(patch.CountMarkedPoints(), 2);
    EXPECT_TRUE(app.Run(Undo));
    EXPECT_TRUE(
        std::ranges::all_of(patch.GetPointArray(), [](const PatchPoint& point) { return point.position.z == 0; }));

    app.Editor().Edit(&patch, Change::Transform, [&] { patch.SetTranslate(1, 0, 0); });
    EXPECT_FALSE(app.State(Undo).enabled || app.Run(Undo));
    app.Document().SetModified(false);
    app.Type("divisions", "1");
    EXPECT_TRUE(app.Document().IsModified());
    EXPECT_EQ(patch.GetCurrentWire().GetMesh().vertices.size(), 8u);
}

TEST_F(CurveEditing, ATypedCoordinateGoesToAllMarkedPointsAlsoWhenItIsTheirMean)
{
    const Sweep& sweep = Edit<Sweep>(CreateTranslationalSweep);
    for (const Vector3& corner : {Vector3(1, 1, 0), Vector3(-1, -1, 0)})
        Mark(corner - Vector3(0.5), corner + Vector3(0.5));
    app.Type("nodeX", "0");
    EXPECT_EQ(std::ranges::count(sweep.GetNodeList(), 0, &SweepNode::x), 2);
    EXPECT_EQ(CountUndos(), 1);

    Patch& patch = EditSheet("1");
    Press("markAll");
    app.Type("pointY", "0");
    EXPECT_TRUE(
        std::ranges::all_of(patch.GetPointArray(), [](const PatchPoint& point) { return point.position.y == 0; }));
}

TEST_F(CurveEditing, ALockedLayerGreysWhatWouldMovePoints)
{
    Layer locked(Layer::kNoId, "Locked", 0);
    locked.SetLocked(true);
    const int layer = app.Document().AddLayer(locked)->GetId();
    const auto expectGrey = [&](Object& object, const std::vector<QString>& keys) {
        Press("markAll");
        for (const QString& key : keys)
            EXPECT_TRUE(IsEnabled(app.Frame(), key)) << key.toStdString();
        app.Editor().Edit(&object, Change::Color, [&] { object.AddLayer(layer); });
        app.Settle();
        for (const QString& key : keys)
            EXPECT_FALSE(IsEnabled(app.Frame(), key)) << key.toStdString();
    };
    Sweep& sweep = Edit<Sweep>(CreateTranslationalSweep);
    EXPECT_THAT(MenuAt({1, 1, 0}), Contains("Insert Node"));
    ChooseSpline(SplineType::Glyph);
    expectGrey(sweep, {"nodeX", "snap", "mirrorX", "mirrorY", "onOffCurve"});
    EXPECT_THAT(MenuAt({1, 1, 0}), Not(AnyOf(Contains("Insert Node"), Contains("Delete node"), Contains("Off Curve"))));
    expectGrey(EditSheet("1"), {"pointX", "snap", "mirrorX", "mirrorZ"});

    app.Create(CreateCube);
    app.Run(ConvertToMesh);
    Object& mesh = *app.Editor().GetSelectedObject()->AsObject();
    app.Run(EditTab);
    Press("faces");
    expectGrey(mesh, {"flip", "flatten", "mirrorX", "deleteFaces", "detachUVs", "invert"});
    EXPECT_FALSE(app.Run(Delete)) << "neither the faces nor the object";
}

TEST_F(CurveEditing, UndoLeadsFromTheMeshOfAPatchBackToThePatchAlone)
{
    const Patch& patch = EditSheet("1");
    app.Run(ConvertToMesh);
    app.Run(EditTab);
    EXPECT_TRUE(app.Run(Undo) && app.Run(Undo));
    ASSERT_EQ(app.Document().GetObjectList().size(), 1u);
    EXPECT_EQ(app.Document().GetObjectList()[0].get(), &patch);
}

TEST_F(CurveEditing, ADraggedPointStaysUnderTheMouseWhateverItsParentDoes)
{
    Patch& patch = EditSheet("1");
    auto& group = static_cast<Group&>(*app.Editor().CreateNewObject(ObjectType::Group));
    SceneStructure(app.Editor()).AddObjectToGroup(patch, group);
    app.Editor().Edit(&group, Change::Transform, [&] {
        group.SetScale(1.5, 0.7, 1);
        group.SetRotate(20, 10, 40);
    });
    for (const char* coordinates : {"coordinates1", "coordinates0"}) {
        Press(coordinates);
        const Matrix4 frame = static_cast<PointEditMode&>(Panes().GetCurrentSubController()).GetEditMatrix();
        const Vector3 from = patch.GetPoint(0).position * frame, to = from + Vector3(-1, 0.5, 0);
        app.Drag(ViewType::Top, from, to);
        EXPECT_THAT(patch.GetPoint(0).position * frame, IsNear(to, 2 * Pixel())) << coordinates;
    }
}

TEST_F(CurveEditing, MarkedNodesTurnAndScaleAboutTheirMiddle)
{
    Sweep& sweep = Edit<Sweep>(CreateTranslationalSweep);
    app.Editor().Edit(&sweep, Change::Transform, [&] { sweep.SetRotate(0, 0, -90); });
    app.Editor().GetUndoStack().Clear();
    const auto drag = [&](MouseMode mode, const Vector3& from, const Vector3& to) {
        app.Editor().GetTools().Change([&](ToolSwitches& tools) { tools.mouseMode = mode; });
        app.Drag(ViewType::Top, from, to);
    };
    const auto placed = [&](int node) { return sweep.GetNodeList()[node].GetPosition() * sweep.GetEffectiveMatrix(); };
    drag(MouseMode::Rotate, {1, 1, 0}, {-1, 1, 0});
    drag(MouseMode::Scale, {1, 1, 0}, {3, 1, 0});
    EXPECT_EQ(CountUndos(), 0) << "one node is too few";

    Mark({-2, 0.5, 0}, {2, 2, 0});
    drag(MouseMode::Scale, {-1, 1, 0}, {4, 1, 0});
    EXPECT_THAT(placed(1), IsNear(Vector3(2, 1, 0), Pixel()));
    drag(MouseMode::Rotate, {3, 1, 0}, {0, 4, 0});
    EXPECT_THAT(placed(1), IsNear(Vector3(0, 3, 0), 3 * Pixel()));
    EXPECT_THAT(placed(0), IsAt(1, -1, 0));
    EXPECT_EQ(CountUndos(), 2);
}

TEST_F(CurveEditing, CreateFollowsEveryKeystrokeOfThePatchDialog)
{
    app.AnswerDialog([](QDialog& dialog) {
        const QPushButton& create = *dialog.findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Ok);
        Fill(dialog, "rows", "32");
        for (const auto& [columns, allowed] : {std::pair{"32", true}, {"0", false}, {"33", false}}) {
            TypeOnly(dialog, "columns", columns);
            EXPECT_EQ(create.isEnabled(), allowed) << columns;
        }
        Click(dialog, "kind1");
        EXPECT_FALSE(IsEnabled(dialog, "columns"));
        Enter(dialog, "segments2", "7");
    });
    auto& patch = dynamic_cast<Patch&>(app.Create(CreateBezierPatch));
    EXPECT_EQ(patch.GetSubPatches().size(), 14u);
    app.Type("uSteps", "9");
    EXPECT_EQ(patch.GetUSteps(), 5);
}

TEST_F(CurveEditing, ATextTakesWhatCanBeSavedAndTellsOfItsFont)
{
    auto& text = dynamic_cast<TrueType&>(app.Create(CreateText));
    app.Type("text", QString(300, 'i'));
    EXPECT_EQ(text.GetText().size(), 254u);
    app.Type("text", "i");

    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_EQ(FindEditor<CNewListCtrl>(dialog, "fonts").GetNextSelected(), -1);
        dialog.accept();
    });
    Press("font");
    EXPECT_EQ(text.GetFontFile(), "Arial.ttf");

    WriteFile(app.Home().File("Odd.ttf"), "no font");
    app.AnswerFile(app.Home().File("Odd.ttf"));
    Press("browse");
    EXPECT_EQ(text.GetFontFile(), app.Home().File("Odd.ttf"));
    EXPECT_THAT(TextOf(app.Frame(), "fontState"), HasSubstr("can't be read"));

    app.Editor().Edit(&text, Change::Shape, [&] { text.SetFontFile("DEJAVUSANS.TTF"); });
    app.AnswerDialog([](QDialog& dialog) { dialog.accept(); });
    Press("font");
    EXPECT_EQ(text.GetFontFile(), "DejaVuSans.ttf");

    app.Editor().Edit(&text, Change::Shape, [&] { text.SetFontFile("unheard.ttf"); });
    app.Settle();
    EXPECT_THAT(TextOf(app.Frame(), "fontState"), HasSubstr("missing"));
    app.Editor().Edit(&text, Change::Value, [&] { text.SetTexture("Any"); });
    app.Run(CheckScene);
    EXPECT_THAT(app.TakeMessages(), Contains(HasSubstr("unheard.ttf")));
}

} // namespace
} // namespace zelto::test
