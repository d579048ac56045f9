// What the two sheets, a pane's settings and the refresh of the home folder cost in a large scene. Needs a display.

#include "Timing.h"
#include "controls/number/CNumericEdit.h"
#include "dialogs/settings/CSettingsSheet.h"
#include "dialogs/settings/RadiosityPresets.h"
#include "foundation/UserInterface.h"
#include "foundation/files/HomeFolder.h"
#include "model/CZeltoDoc.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"
#include "shell/preferences/CPreferenceSheet.h"
#include "views/BaseView.h"

#include <QApplication>
#include <QSpinBox>
#include <QTemporaryDir>
#include <QWindow>

#include <fmt/format.h>
#include <fmt/ranges.h>

using namespace zelto;

namespace {

// Fills a scene with spheres in the real main window and times how long the two settings sheets
// take to open and to accept, with and without a changed value, along with a repeated refresh of
// the home folder and a step of a pane's light factor. A SheetMaker builds a fresh sheet for each
// measurement, so none carries over the pages or values of the one before. Frames watches the
// paint events of the panes and prints, beside the time, how often each was painted and what was
// uploaded, which shows whether a change redrew more than it had to.
constexpr int kSpheres = 10000;
constexpr int kMediaNames = 500;
constexpr int kPresets = 200;
// Both sheets are walked through pages 0 to 6, so this has to follow the number of their pages.
constexpr int kPages = 7;

/// Counts the frames of each pane, and the wires that they upload.
class Frames : public QObject {
public:
    // The panes are not owned and must outlive this object as long as Report is used. Position in
    // m_panes is also the position in m_painted.
    explicit Frames(const ViewController& panes)
    {
        for (int index = 0; index < panes.GetViewCount(); ++index) {
            BaseView* pane = &panes.GetViewByIndex(index);
            m_panes.push_back(pane);
            pane->installEventFilter(this);
        }
    }

    // Settling first keeps paint events left by earlier work out of the counts. Settling again
    // afterwards lets in the frames that the work merely scheduled; these are counted but lie
    // outside the measured time.
    void Report(std::string_view title, const std::function<void()>& work)
    {
        Settle();
        m_painted.assign(m_panes.size(), 0);
        const double milliseconds = timing::Milliseconds(work);
        Settle();
        int wires = 0, instances = 0;
        for (std::size_t index = 0; index < m_panes.size(); ++index) {
            // A pane that was not painted still holds the statistics of an older frame, hence the
            // zero. One that was painted twice adds only its last frame.
            wires += m_painted[index] ? m_panes[index]->GetLastFrame().uploadedWires : 0;
            instances += m_painted[index] ? m_panes[index]->GetLastFrame().uploadedInstances : 0;
        }
        fmt::print("{:34} {:8.1f} ms, frames {}, uploaded {} wires and {} placements\n", title, milliseconds,
                   fmt::join(m_painted, " "), wires, instances);
    }

    static void Settle()
    {
        // Handling an event can post new ones, so one pass may not be enough. The fixed number of
        // rounds also ends when something keeps posting.
        for (int round = 0; round < 5; ++round)
            QApplication::processEvents();
    }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        // The filter sits on the panes alone, so the search finds its target. While m_painted is
        // empty, before the first Report, there is nothing to count into.
        if (event->type() == QEvent::Paint && !m_painted.empty())
            ++m_painted[std::ranges::find(m_panes, watched) - m_panes.begin()];
        // False passes the event on; true would keep the pane from painting.
        return false;
    }

private:
    std::vector<BaseView*> m_panes;
    std::vector<int> m_painted;
};

// The window must have been shown before: until then windowHandle() can be null.
void WaitUntilShown(QWidget& window)
{
    while (!window.windowHandle()->isExposed())
        QApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

using SheetMaker = std::function<std::unique_ptr<Sheet>()>;

// Takes the best of three openings for each page and the worst page of those: bests of 12, 9 and
// 40 ms give 40. The sheet is destroyed inside the timed lambda, so closing it counts too.
double SlowestOpening(const SheetMaker& make)
{
    double slowest = 0;
    for (int page = 0; page < kPages; ++page) {
        const auto open = [&] {
            const std::unique_ptr<Sheet> sheet = make();
            sheet->SetCurrentPage(page);
            sheet->show();
            WaitUntilShown(*sheet);
        };
        slowest = std::max(slowest, timing::BestMilliseconds(3, open));
    }
    return slowest;
}

/// Opens every page, enters the value into the field if one is named, and measures OK.
void ReportOk(Frames& frames, std::string_view title, const SheetMaker& make, const char* key = nullptr, int value = 0)
{
    const std::unique_ptr<Sheet> sheet = make();
    sheet->show();
    for (int page = 0; page < kPages; ++page)
        sheet->SetCurrentPage(page);
    // The name is tried as a QSpinBox first and then as a CNumericEdit, so it has to belong to one
    // of them. Without a key neither branch runs and the sheet is accepted unchanged.
    if (auto* spin = key ? sheet->findChild<QSpinBox*>(key) : nullptr)
        spin->setValue(value);
    else if (key)
        sheet->findChild<CNumericEdit*>(key)->EnterValue(value);
    frames.Report(title, [&] { sheet->accept(); });
}

} // namespace

int main(int argc, char** argv)
{
    const QTemporaryDir folder;
    qputenv("XDG_CONFIG_HOME", folder.filePath("config").toUtf8());
    qputenv("XDG_DATA_HOME", folder.filePath("data").toUtf8());
    ViewController::PrepareOpenGL(false);
    QApplication application(argc, argv);

    const std::string build = application.applicationDirPath().toStdString() + "/../../";
    const std::string home = PrepareHomeFolder(build);
    // The call above has already prepared the folder, so the timed ones find it up to date.
    fmt::print("home folder, nothing to refresh    {:8.1f} ms\n",
               timing::BestMilliseconds(20, [&] { PrepareHomeFolder(build); }));

    UserInterface user;
    ProgramServices services(home, build + "ZeltoWin", user);
    services.commandList.LoadCommandList(home, user);
    CMainFrame frame(services);
    frame.ActivateFrame();
    WaitUntilShown(frame);
    EditSession& editor = frame.GetView().GetEditor();
    CZeltoDoc& document = editor.GetDocument();
    // One Edit around the whole loop makes a single change of all the spheres. They form a flat
    // grid of 100 columns: number 250 stands at x = 3 * 50 = 150, y = 3 * 2 = 6.
    editor.Edit(nullptr, Change::Transform | Change::Color, [&] {
        for (int i = 0; i < kSpheres; ++i)
            document.AddTail(document.MakeObject(ObjectType::Sphere))
                ->SetTranslate(3.0 * (i % 100), 3.0 * (i / 100), 0);
    });

    GlobalMedia media;
    for (int i = 0; i < kMediaNames; ++i)
        media.available.push_back(fmt::format("Media {}", i));
    for (int i = 0; i < kPresets; ++i)
        RadiosityPresets(editor.GetState().ProgramIniFile).Save(fmt::format("Preset {}", i), {}, user);
    const SheetMaker sceneSheet = [&] {
        // The long list of media goes into a copy of the settings, so opening a sheet leaves the
        // document as it is.
        SceneSettings settings = document.GetSettings();
        settings.globalMedia = media;
        auto sheet = std::make_unique<CSettingsSheet>(editor, &frame);
        sheet->SetSettings(settings);
        return sheet;
    };
    const SheetMaker configuration = [&] {
        return std::make_unique<CPreferenceSheet>(editor, services.recentFiles, &frame);
    };

    Frames frames(frame.GetView().GetMainViewController());
    Frames::Settle();
    fmt::print("scene settings, slowest page       {:8.1f} ms\n", SlowestOpening(sceneSheet));
    fmt::print("configuration, slowest page        {:8.1f} ms\n", SlowestOpening(configuration));
    // The callback is empty and the Shape flag alone sets off the work, which gives a yardstick
    // for the OK figures below.
    fmt::print("all wires rebuilt once             {:8.1f} ms\n",
               timing::Milliseconds([&] { editor.Preview(nullptr, Change::Shape, [] {}); }));
    ReportOk(frames, "scene settings, OK", sceneSheet);
    ReportOk(frames, "scene settings, other detail", sceneSheet, "detailLevel", 50);
    ReportOk(frames, "configuration, OK", configuration);
    ReportOk(frames, "configuration, other divisions", configuration, "sphere", 10);

    BaseView& pane = frame.GetView().GetMainViewController().GetViewByIndex(0);
    // The settings are opened first because the field is then looked up among the pane's children.
    pane.ShowOpenGLSettings();
    frames.Report("a step of the light factor", [&] { pane.findChild<CNumericEdit*>("lightFactor")->stepBy(1); });
}
