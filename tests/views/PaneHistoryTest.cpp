#include "views/projection/PaneHistory.h"
#include "support/VectorMatchers.h"

namespace zelto::test {
namespace {

using enum ViewType;

const Vector3 kScene(100, 200, 300);

struct ChangingPane : testing::Test {
    void Show(ViewType type)
    {
        pane.window = history.ChangeView(
            pane, type, [] { return kScene; }, 51);
        pane.type = type;
    }
    Vector3 GetCentre() const { return pane.ScreenToWorld({pane.width / 2.0, pane.height / 2.0}); }

    PaneHistory history;
    PaneProjection pane{.type = Top, .width = 600, .height = 200};
};

TEST_F(ChangingPane, KeepsItsPlaceAndLooksForTheSceneAlongANewAxis)
{
    pane.FitWindow({4, 5, 0}, {6, 9, 0});
    const double pixel = pane.GetPixelSize();
    const struct {
        ViewType type;
        Vector3 centre;
    } steps[] = {{Front, {5, 0, 300}}, {Side, {0, 7, 300}}, {Perspective, {}},
                 {Front, {5, 0, 300}}, {UV, {5, -300, 0}},  {Top, {5, 7, 0}}};
    for (const auto& [type, centre] : steps) {
        Show(type);
        if (type != Perspective && type != UV) {
            EXPECT_THAT(GetCentre(), IsNear(centre, 1e-9)) << int(type);
            EXPECT_DOUBLE_EQ(pane.GetPixelSize(), pixel);
        }
    }
}

TEST_F(ChangingPane, ComesBackToExactlyWhatItShowed)
{
    for (const ViewType type : {Top, Front, Side}) {
        for (const ViewType between : {Top, Front, Side, Perspective, UV}) {
            history = {};
            pane.type = type;
            pane.window = {};
            const Vector3 corner = pane.ScreenToWorld({0, 0});
            Show(between);
            Show(type);
            EXPECT_THAT(pane.ScreenToWorld({0, 0}), IsNear(corner, 1e-9)) << int(type) << int(between);
            EXPECT_EQ(pane.GetPixelSize(), 51.0 / 600) << int(type) << int(between);
        }
    }
}

TEST_F(ChangingPane, ShowsTheFilesWindowInPlaceOfACameraAfterASceneWasOpened)
{
    const WorldWindow stored{{1, 2, -21}, {8, 8, 8}};
    history = PaneHistory(stored);
    pane.type = Perspective;
    Show(Top);
    EXPECT_EQ(pane.window.origin, stored.origin);
    EXPECT_EQ(pane.GetPixelSize(), 8.0 / 600);

    history = PaneHistory(stored);
    pane.type = Perspective;
    Show(Front);
    EXPECT_THAT(GetCentre(), IsNear(Vector3(5, 0, 300), 1e-9)) << "no pane has ever shown that height";
}

TEST_F(ChangingPane, FindsWhatItHasZoomedTo)
{
    for (const ViewType type : {Top, Front, Side}) {
        for (const ViewType next : {Top, Front, Side}) {
            Show(type);
            const Vector3 min(40, 50, 2000), max(44, 56, 2008);
            history.AddZoom(min, max);
            pane.FitWindow(min, max);
            Show(next);
            Vector3 centre = (min + max) / 2.0;
            (next == Top ? centre.z : next == Front ? centre.y : centre.x) = 0; // along the sight
            EXPECT_THAT(GetCentre(), IsNear(centre, 1e-9)) << int(type) << int(next);
            Show(Top);
            PaneProjection widened = pane;
            history.WidenRange(widened);
            EXPECT_NEAR(widened.nearClipping, -2008, 1);
            EXPECT_EQ(widened.farClipping, 1000);
        }
    }
}

} // namespace
} // namespace zelto::test
