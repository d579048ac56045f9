#include "journey/walk/SceneChecks.h"

#include "foundation/files/Paths.h"
#include "foundation/files/Stream.h"
#include "model/file/SceneFile.h"
#include "plugins/PluginHost.h"
#include "povray/export/SceneExport.h"
#include "support/window/AppDriver.h"
#include "views/layout/PaneArrangement.h"

#include <QRegularExpression>
#include <gtest/gtest.h>

#include <filesystem>

namespace zelto::test {
namespace {

void ExpectEqualFiles(const std::string& first, const std::string& second)
{
    const std::string before = ReadFile(first), after = ReadFile(second);
    const auto place = static_cast<size_t>(std::ranges::mismatch(before, after).in1 - before.begin());
    const auto around = [place](const std::string& bytes) {
        return bytes.substr(place - std::min<size_t>(place, 60), 100);
    };
    if (before == after)
        return;
    ADD_FAILURE() << "the scene is saved otherwise after opening, from byte " << place << ":\n"
                  << testing::PrintToString(around(before)) << '\n'
                  << testing::PrintToString(around(after));
    for (const std::string& file : {first, second}) {
        if (const char* keep = std::getenv("ZELTO_WALK_KEEP"))
            WriteFile(keep + ('/' + FileNameOf(file)), ReadFile(file));
    }
}

/// Takes away what opening a scene is meant to change.
void PrepareForOpening(AppDriver& app)
{
    std::filesystem::create_directory(app.Home().File("Checked"));
    SceneSettings settings = app.Document().GetSettings();
    settings.noiseGenerator = std::clamp(settings.noiseGenerator, 1u, 3u);
    app.Document().SetSettings(settings);
    // A pane opens without its last render. When it is disabled it does not open maximized, nor does the browser beside
    // a maximized one.
    ViewController& panes = app.Frame().GetView().GetMainViewController();
    for (int index = 0; index < panes.GetViewCount(); ++index) {
        if (panes.GetViewByIndex(index).GetBackdrop().IsRender())
            panes.GetViewByIndex(index).ClearBackdrop();
        if (panes.GetArrangement().GetCoveredPane() || panes.GetViewByIndex(index).IsDisabled())
            panes.GetArrangement().RestoreViews();
    }
}

} // namespace

void ExpectCopyReadsBack(AppDriver& app)
{
    const std::string first = app.Home().File("Checked/first.mdl"), second = app.Home().File("Checked/second.mdl");
    PrepareForOpening(app);
    ASSERT_TRUE(app.Editor().GetFiles().SaveSceneCopy(first));

    CZeltoDoc copy(app.Editor().GetContext());
    LoadReport report;
    Stream in, out;
    in.SetFileName(first);
    ASSERT_EQ(LoadScene(in, copy, report), FileStatus::Ok);
    EXPECT_TRUE(report.lostReferences.empty());
    EXPECT_TRUE(report.renamed.empty()) << "two objects had one name";
    report.extras.activeObject = report.activeObject;
    out.SetFileName(second);
    ASSERT_EQ(SaveScene(out, copy, report.extras), FileStatus::Ok);
    ExpectEqualFiles(first, second);
}

void ExpectSceneReopens(AppDriver& app)
{
    const std::string first = app.Home().File("Checked/first.mdl"), second = app.Home().File("Checked/second.mdl");
    PrepareForOpening(app);
    // The thumbnail shows what the file does not hold, such as the marks of an edit mode.
    const bool hadThumbnails = app.Editor().GetState().MDLSaveThumbnails;
    app.ChangeOptions([](GlobalState& options) { options.MDLSaveThumbnails = false; });
    ASSERT_TRUE(app.Editor().GetFiles().SaveSceneCopy(first));
    ASSERT_EQ(app.Editor().GetFiles().OpenScene(first), OpenResult::Opened);
    app.Settle();
    ASSERT_TRUE(app.Editor().GetFiles().SaveSceneCopy(second));
    ExpectEqualFiles(first, second);
    app.ChangeOptions([=](GlobalState& options) { options.MDLSaveThumbnails = hadThumbnails; });
}

std::string ExpectExportOfNumbers(AppDriver& app)
{
    const std::string folder = app.Home().File("Checked/export/");
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    const ExportResult result =
        ExportPovScene(app.Document(), folder + "scene.mdl", true, &app.Frame().GetPluginHost().GetExportListener());

    static const QRegularExpression noNumber(R"(\b(nan|inf)\b.*)");
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const QString found = noNumber.match(QString::fromStdString(ReadFile(entry.path()))).captured();
        EXPECT_EQ(found.toStdString(), "") << "in " << entry.path().filename();
    }
    return result ? result.scenePath : "";
}

} // namespace zelto::test
