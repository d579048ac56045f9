// How fast the pages of material nodes appear, and follow a drag.

#include "TextureEd/pages/NodePages.h"
#include "Timing.h"
#include "controls/color/CCtrlColormap.h"
#include "controls/form/CDlgCommonObject.h"
#include "controls/number/CNumericSliderEdit.h"
#include "controls/number/CSlider.h"
#include "imaging/color/ColorMap.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureModel.h"
#include "support/TestScene.h"
#include "support/window/FormDriver.h"

#include <fmt/format.h>

using namespace zelto;

namespace {

constexpr int kRounds = 15;

/// The fastest step to and fro, with its repaint.
double MeasureDrag(QWidget& widget, QPoint start)
{
    // The button stays down when the function returns, so that the caller can look at the state
    // before the release.
    QTest::mousePress(&widget, Qt::LeftButton, {}, start);
    int way = 3;
    return timing::BestMilliseconds(10 * kRounds, [&] {
        // The sign flips before each use: the first step goes to 3 pixels left of the start, the
        // next to 3 pixels right, and so on. Every step therefore moves the pointer.
        test::DragTo(widget, start + QPoint(way = -way, 0));
        QApplication::processEvents();
    });
}

} // namespace

int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    test::TestScene scene;
    CTextureModel model;
    CDlgCommonObject stack;
    // Counts calls of the commit callback below. It is declared before the pages because the
    // callback refers to it.
    int commits = 0;
    // Optional, so that the pages can be constructed inside the timed work and still live until
    // the end of main.
    std::optional<NodePages> pages;
    const double making = timing::Milliseconds([&] {
        pages.emplace(PageHost{stack, scene.context, [&](auto, const auto&) { ++commits; }});
    });
    fmt::print("before any page is shown: {:.2f} ms\n", making);
    stack.resize(380, 700);
    test::ShowActive(stack);

    // Fetches the dialogs for the top item at this index, puts them into the stack and lets them
    // paint, all within the caller's timing.
    const auto show = [&](int index) {
        stack.SetDialogs(pages->SetData(model, CTreePosition(index)));
        QApplication::processEvents();
    };
    // Takes index 0, so that the loop's items land at the index equal to their kind. It is also
    // the page to return to between rounds.
    model.AddTopItem(CTexFabrik::CreateItem(NodeKind::Material));
    double slowestFirst = 0, slowestAgain = 0;
    for (int kind = 1; kind < kNodeKindCount; ++kind) {
        model.AddTopItem(std::make_shared<CTreeItem>(CTexFabrik::CreateNode(NodeKind(kind))));
        // Must come before the repeated rounds, as it is the first time that this kind is shown.
        slowestFirst = std::max(slowestFirst, timing::Milliseconds([&] { show(kind); }));
        double again = HUGE_VAL;
        for (int round = 0; round < kRounds; ++round) {
            // Leaves the kind's pages outside the timing. Otherwise the next call would show what
            // is already there.
            show(0);
            again = std::min(again, timing::Milliseconds([&] { show(kind); }));
        }
        // The best round of each kind, then the worst of the kinds, so that one slow kind is not
        // hidden by the others.
        slowestAgain = std::max(slowestAgain, again);
    }
    fmt::print("the slowest kind's pages: {:.1f} ms at first, {:.1f} ms again\n", slowestFirst, slowestAgain);

    // The kind serves as the index, thanks to the order in which the loop above added the items.
    const int mapIndex = int(NodeKind::ColormapNoisePattern);
    ColorMap& map = *GetChildTexData(model.GetRoot(), mapIndex).GetColorMap();
    map.entries.clear();
    // Fills the map to its limit with positions evenly spread from 0 to 1. The 1.0 keeps the
    // division from being an integer one, which would put all but the last entry at 0.
    for (int i = 0; i < CCtrlColormap::kMaxEntries; ++i)
        map.entries.push_back({{i % 2 * 1.0, i % 3 * 0.5, 0.5}, i / (CCtrlColormap::kMaxEntries - 1.0)});
    show(mapIndex);

    auto& ramp = test::FindEditor<CCtrlColormap>(stack, "ramp");
    fmt::print("a step of a marker: {:.2f} ms\n", MeasureDrag(ramp, ramp.GetMarkerRect(12).center()));
    // Printed while the button is still down, to tell whether the steps of the drag committed
    // anything.
    fmt::print("commits before the release: {}\n", commits);
    QTest::mouseRelease(&ramp, Qt::LeftButton);
    CSlider& slider = test::FindEditor<CNumericSliderEdit>(stack, "red").GetSlider();
    fmt::print("a step of a slider: {:.2f} ms\n", MeasureDrag(slider, slider.rect().center()));
}
