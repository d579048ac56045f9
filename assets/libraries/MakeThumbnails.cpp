// make_thumbnails <home folder> <stamp file> <library> ...
// Renders all thumbnails of the libraries, several at once. Without povray it does nothing, and leaves no stamp.

#include "enginehost/render/RenderJob.h"
#include "extension/link/EngineContract.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureModel.h"
#include "materials/MaterialUtilities.h"
#include "materials/library/LibraryFile.h"
#include "materials/library/Thumbnails.h"
#include "povray/preview/PreviewFiles.h"

#include <QStandardPaths>
#include <QTemporaryDir>
#include <fmt/format.h>

#include <thread>

using namespace zelto;

namespace {

/// povray sleeps most of the time.
constexpr int kRendersAtOnce = 6;
/// Beside busy compilers povray may give up on its own threads, and that should not fail the build.
constexpr int kAttempts = 4;

// Holds its own TreeItemPtr, because main destroys each model before rendering starts.
struct Thumbnail {
    TreeItemPtr material;
    std::string path;
};

// True only if a picture came back. When the preview files cannot be written or read back, no
// attempt is made and the failure is reported like any other. The temporary folder goes when the
// function returns, so the render has to finish within it.
bool Render(const std::string& home, const Thumbnail& thumbnail)
{
    const QTemporaryDir work;
    const auto inMaps = [&](int, const std::string& name) { return home + "/Maps/" + name; };
    const auto ini = WritePreviewFiles(home, work.path().toStdString(), {*thumbnail.material, {}, thumbnail.path}, inMaps);
    std::optional<RenderRequest> request = ini ? RenderRequest::Read(ToQString(*ini)) : std::nullopt;
    RenderResult result;
    // With six renders at once this asks for at most twelve working threads.
    if (request)
        request->options << "Work_Threads=2";
    // Ends at the first picture. Each attempt replaces the result, so the messages printed are
    // those of the last one.
    for (int attempt = 0; request && attempt < kAttempts && result.picture.isEmpty(); ++attempt) {
        result = RenderJob().Run(*request, {[](const QStringList&) {}, [](const PixelRow&) {}});
    }
    if (result.picture.isEmpty())
        fmt::print(stderr, "Cannot render {}\n{}\n", thumbnail.path, result.messages.join('\n').toStdString());
    return !result.picture.isEmpty();
}

// The workers draw indexes from one atomic counter, so each thumbnail is rendered once and a slow
// one holds up only its own worker. A failure is noted but the others go on. An empty list counts
// as success.
bool RenderAll(const std::string& home, const std::vector<Thumbnail>& thumbnails)
{
    std::atomic<size_t> next = 0;
    std::atomic<bool> succeeded = true;
    std::vector<std::thread> workers;
    for (int i = 0; i < kRendersAtOnce; ++i) {
        workers.emplace_back([&] {
            for (size_t index; (index = next++) < thumbnails.size();)
                if (!Render(home, thumbnails[index]))
                    succeeded = false;
        });
    }
    // The threads use the locals above by reference, so all must end before the function returns.
    for (std::thread& worker : workers)
        worker.join();
    return succeeded;
}

} // namespace

// Empties and refills the list of work for all libraries before any rendering begins. Returns 2
// for missing arguments and 1 for a failure.
int main(int argc, char** argv)
{
    if (argc < 3)
        return 2;
    if (QStandardPaths::findExecutable(engine::kPovrayProgram).isEmpty()) {
        fmt::print("povray is not installed: the material libraries get no thumbnails.\n");
        return 0;
    }

    std::vector<Thumbnail> thumbnails;
    for (const char* library : std::span(argv + 3, argv + argc)) {
        const std::unique_ptr<CTextureModel> model = LoadTextureLibrary(library);
        if (!model) {
            fmt::print(stderr, "Cannot read {}\n", library);
            return 1;
        }
        const auto folder = ThumbnailFolder::OfLibrary(library);
        // Removes the whole folder first, so that pictures of renamed or deleted materials do not
        // linger.
        QDir(ToQString(folder.GetPath())).removeRecursively();
        CreateFolderPath(folder.GetPath());
        for (const TreeItemPtr& material : model->GetRoot().GetChildren())
            thumbnails.push_back({material, folder.PathOf(GetItemNode(*material).GetName())});
    }
    // The stamp is opened, and thereby created, only after every render succeeded. A failure
    // leaves it untouched.
    return RenderAll(argv[1], thumbnails) && QFile(argv[2]).open(QIODevice::WriteOnly) ? 0 : 1;
}
