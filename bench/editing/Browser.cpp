// What the object browser costs as the scene grows. Needs a display.

#include "Timing.h"
#include "editing/EditSession.h"
#include "editing/browser/CObjectBrowser.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/Preferences.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/Group.h"

#include <QApplication>
#include <QScrollBar>
#include <QTemporaryDir>

#include <fmt/format.h>

using namespace zelto;

namespace {

constexpr int kRounds = 30;
// One hit test is too short to time by itself, so a round does this many.
constexpr int kHitTests = 10000;

// Puts the cubes into one group or at the top level, where the group is null. Inserting at index i
// keeps them in the order of their numbers.
void FillScene(CZeltoDoc& scene, int count, bool grouped)
{
    Group* group = grouped ? scene.AddTail(scene.MakeObject(ObjectType::Group))->AsGroup() : nullptr;
    for (int i = 0; i < count; ++i) {
        std::unique_ptr<Object> cube = scene.MakeObject(ObjectType::Cube);
        // Padded to five digits, as in Cube00042, which makes all names equally long up to 100,000
        // cubes.
        scene.GiveUniqueName(*cube, fmt::format("Cube{:05}", i));
        cube->SetTexture("Wood");
        scene.InsertObject(std::move(cube), group, i);
    }
}

// Builds a session and a browser of its own for each row, so that nothing in memory carries over
// from a smaller scene.
void Measure(const std::string& home, int count, bool grouped)
{
    Preferences preferences(home);
    UserInterface user;
    EditPrompts prompts;
    FileSelector files(preferences.Get(), user);
    EditSession session({preferences.Get(), files, user}, preferences, prompts);
    FillScene(session.GetDocument(), count, grouped);

    CObjectBrowser browser(session, nullptr);
    browser.resize(600, 400);
    browser.show();
    // Lets the browser appear first, so that the work of showing it is not counted as layout.
    QApplication::processEvents();
    const double layout = timing::BestMilliseconds(5, [&] { browser.Refresh(); });

    // Goes to the middle of the scroll range, which has to be known from the layout by now, so
    // that there are objects above and below the painted part.
    browser.verticalScrollBar()->setValue(browser.verticalScrollBar()->maximum() / 2);
    QImage picture(browser.viewport()->size(), QImage::Format_RGB32);
    // Renders into an image at once, which keeps the screen and its refresh rate out of the
    // figure.
    const double paint = timing::BestMilliseconds(kRounds, [&] { browser.viewport()->render(&picture); });
    // The points run down the middle of the 600 by 400 window, and subtracting the origin turns
    // them into positions in the scrolled layout.
    const double hits = timing::BestMilliseconds(kRounds, [&] {
        for (int i = 0; i < kHitTests; ++i)
            browser.GetLayout().BrowserHitTest(QPoint(300, i % 400) - browser.GetOrigin());
    });
    // Turns the milliseconds of a round into microseconds for one hit test: 5 ms for 10,000 of
    // them gives 0.5.
    fmt::print("{:6} {:10} {:9.2f} {:9.3f} {:12.3f}\n", count, grouped ? "in a group" : "top level", layout, paint,
               hits * 1000 / kHitTests);
}

} // namespace

int main(int argc, char** argv)
{
    const QTemporaryDir home;
    // Has to precede the application and the preferences, which could otherwise pick up the user's
    // own settings.
    qputenv("XDG_CONFIG_HOME", home.path().toUtf8());
    QApplication application(argc, argv);
    fmt::print("objects           layout ms  paint ms  hit test us\n");
    for (const bool grouped : {false, true})
        for (const int count : {100, 2500, 10000})
            Measure(home.path().toStdString() + "/", count, grouped);
}
