// A vase, a word and a cloth, from the empty window to the rendered picture.

#include "controls/lists/CNewListCtrl.h"
#include "foundation/text/QtText.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"

#include <QComboBox>
#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using enum CommandId;

// The sweep stands at x = -5, so the clicks and drags around x = -3 and -4 land to the right of
// its axis. The pane is fitted first, because the points are given in scene coordinates and must
// lie inside it.
void ShapeAVase(AppDriver& app)
{
    const auto& vase = dynamic_cast<Sweep&>(app.Create(CreateRotationalSweep));
    app.Type("translateX", "-5");
    app.PressKey(Qt::Key_E, Qt::AltModifier);
    BaseView& front = app.Pane(ViewType::Front);
    front.FitWindow({-9, 0, -4}, {0, 0, 4});
    QCursor::setPos(front.mapToGlobal(front.rect().center()));
    app.PressKey(Qt::Key_Insert);
    app.Click(ViewType::Front, {-3, 0, 0});
    app.Drag(ViewType::Front, {-3, 0, 0}, {-2.5, 0, 0});
    app.PressKey(Qt::Key_Insert);
    app.Click(ViewType::Front, {-3.5, 0, 0.75});
    app.Drag(ViewType::Front, {-3.5, 0, 0.75}, {-4.2, 0, 3});
    // A combo box sends activated only when a user picks an entry, not when code sets the index,
    // so the signal is emitted by hand.
    emit FindEditor<QComboBox>(app.Frame(), "splineType").activated(2);
    // Guards the access to node 4 below. A failed ASSERT leaves only this function, and the
    // calling test goes on.
    ASSERT_EQ(vase.GetNodeCount(), 6);
    EXPECT_NEAR(vase.GetNodeList()[4].y, 3, 0.1);
    EXPECT_EQ(vase.GetSplineType(), SplineType::Cubic);
}

void WriteAWord(AppDriver& app)
{
    const auto& text = dynamic_cast<TrueType&>(app.Create(CreateText));
    FindEditor<QLineEdit>(app.Frame(), "text").setText("Grün");
    QTest::keyClick(&FindEditor(app.Frame(), "text"), Qt::Key_Return);
    app.AnswerDialog([](QDialog& dialog) {
        auto& fonts = FindEditor<CNewListCtrl>(dialog, "fonts");
        // The font is looked up by its file name in column 1, so its row in the list does not
        // matter.
        for (int row = 0; row < fonts.GetItemCount(); ++row) {
            if (fonts.GetItemText(row, 1) == "DejaVuSans.ttf")
                fonts.SelectItem(row);
        }
        dialog.accept();
    });
    Click(app.Frame(), "font");
    app.Type("translateX", "-1.5");
    EXPECT_EQ(text.GetText() + " in " + text.GetFontFile(), "Grün in DejaVuSans.ttf");
}

void LiftACloth(AppDriver& app)
{
    // The answer has to be ready before Create, which opens the dialog and needs its result to
    // make the patch.
    app.AnswerDialog([](QDialog& dialog) {
        Fill(dialog, "columns", "2");
        Enter(dialog, "rows", "2");
    });
    auto& cloth = dynamic_cast<Patch&>(app.Create(CreateBezierPatch));
    app.Type("translateX", "5");
    app.PressKey(Qt::Key_E, Qt::AltModifier);
    app.Pane(ViewType::Front).FitWindow({0, 0, -4}, {9, 0, 4});
    app.Drag(ViewType::Front, {8, 0, 0}, {8, 0, 3});
    EXPECT_NEAR(cloth.GetPoint(6).position.z, 3, 0.1);
}

TEST(Curves, AreShapedSavedOpenedAndRenderedAsThePaneShowsThem)
{
    AppDriver app;
    app.ChangeOptions([](GlobalState& state) { state.Resolution = {160, 120}; });
    app.Create(CreateCamera);
    for (const auto& [editor, value] : {std::pair{"positionX", "0"}, {"positionY", "-18"}, {"positionZ", "14"}})
        app.Type(editor, value);
    ShapeAVase(app);
    WriteAWord(app);
    LiftACloth(app);

    const std::string scene = app.Home().File("Curves.mdl");
    app.AnswerFile(scene);
    ASSERT_TRUE(app.Run(FileSaveAs));
    // The scene is read back after a restart, so the picture below tests what the file holds.
    // References to objects made before this point must not be used any more.
    app.Restart();
    app.AnswerFile(scene);
    ASSERT_TRUE(app.Run(FileOpen));

    // Without lights the objects are black.
    auto settings = app.Document().GetSettings();
    settings.backgroundColor = {1, 1, 1};
    app.Document().SetSettings(settings);
    BaseView& pane = app.Pane(ViewType::Perspective);
    const PaneProjection projection = pane.GetProjection();
    const QImage picture(ToQString(app.Render().picture));
    ASSERT_EQ(picture.width(), 160);

    // For each object, how many sampled points the pane shows it at, and how many of those are
    // dark in the rendered picture. The null key collects the points where the pane shows nothing.
    std::map<BaseObject*, std::pair<int, int>> shownAndRendered;
    const QRectF frame = projection.GetPictureRect();
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            // Maps the centre of a picture pixel into the pane. With a frame 320 wide the scale is
            // 320 / 160 = 2, and pixel (10, 5) lies (21, 11) from the frame's corner. The scale of
            // the width serves for the height too.
            const QPoint at = (frame.topLeft() + QPointF(x + 0.5, y + 0.5) * frame.width() / picture.width()).toPoint();
            // Takes every third pixel, shifted from row to row: 0, 3, 6 in the first and 2, 5, 8
            // in the second.
            if ((x + y) % 3 != 0)
                continue;
            auto& [shown, rendered] = shownAndRendered[pane.FindObjectByArea({at.x(), at.y(), at.x() + 1, at.y() + 1})];
            ++shown;
            rendered += qGray(picture.pixel(x, y)) < 200;
        }
    }
    // Less than one in a hundred of the empty points may be dark, which leaves room for edges that
    // fall a pixel apart.
    EXPECT_LT(shownAndRendered[nullptr].second, shownAndRendered[nullptr].first / 100);
    for (const auto& object : app.Document().GetObjectList()) {
        // An object seen at 100 points needs more than 80 dark ones. One seen at 10 points or
        // fewer fails, since rendered cannot exceed shown.
        const auto [shown, rendered] = shownAndRendered[object.get()];
        EXPECT_GT(rendered, std::max(0.8 * shown, 10.0)) << object->GetName();
    }
}

} // namespace
} // namespace zelto::test
