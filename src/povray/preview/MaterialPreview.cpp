#include "povray/preview/MaterialPreview.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "materials/tree/CTreeItem.h"
#include "povray/render/SceneRender.h"

#include <fmt/format.h>

namespace zelto {

namespace {

/// Not among the thumbnails: when it is done, its material may be another.
constexpr char kPictureFile[] = "POVTXTR.png";

} // namespace

MaterialPreview::MaterialPreview(SceneRender& link, const GlobalState& options, FileResolver resolveFile)
    : m_link(link), m_options(options), m_resolveFile(std::move(resolveFile))
{
    connect(m_heard.get(), &RenderAudience::started, this, &RenderAudience::started);
    connect(m_heard.get(), &RenderAudience::lineRendered, this, [this](int line, std::span<const std::uint8_t> pixels) {
        m_hasLastLine = line == kThumbnailSize - 1;
        // A template without a size leaves that to POV-Ray.
        if (line < kThumbnailSize)
            emit lineRendered(line, pixels.first(std::min<size_t>(pixels.size(), 3 * kThumbnailSize)));
    });
    connect(m_heard.get(), &RenderAudience::ended, this, &MaterialPreview::Conclude);
}

MaterialPreview::~MaterialPreview()
{
    if (!IsRunning())
        return;
    m_link.RequestStop();
    RenderAudience* heard = m_heard.release();
    heard->setParent(&m_link);
    heard->disconnect(this);
    connect(heard, &RenderAudience::ended, heard, &QObject::deleteLater);
}

std::optional<std::string> MaterialPreview::Start(const CTreeItem& item, const PreviewSettings& settings,
                                                  PictureKeeper keep)
{
    // The event loop runs while POV-Ray is waited for, and the model may change in it.
    const TreeItemPtr copy = item.Clone();
    if (std::optional<std::string> refusal = PreparePOVRay())
        return refusal;

    const std::string picturePath = keep ? AddBackslash(m_options.PrintPathPOV) + kPictureFile : std::string();
    const std::optional<std::string> ini =
        WritePreviewFiles(m_options.HomeFolder, m_options.PrintPathPOV, {*copy, settings, picturePath}, m_resolveFile);
    if (!ini) {
        return fmt::format("Cannot write the files for the preview into {}, or {}{} is missing.{}",
                           m_options.PrintPathPOV, m_options.HomeFolder, home::kPreviewIni,
                           ExplainWriteFailure(AddBackslash(m_options.PrintPathPOV) + "any"));
    }
    m_keep = std::move(keep);
    m_hasLastLine = false;
    if (const PovResult result = m_link.Start(*ini, true, m_heard.get()); result != PovResult::Success) {
        return fmt::format("An unexpected error occurred while trying to make POV-Ray render the material. (Code {})",
                           int(result));
    }
    return std::nullopt;
}

std::optional<std::string> MaterialPreview::PreparePOVRay()
{
    m_link.CheckForEnd();
    POVController& controller = m_link.GetController();
    if (!controller.IsReady()) {
        return "The DLL that regulates the communication between POV-Ray  and Zelto (ZeltoCtrl.DLL) was not found by "
               "Zelto.";
    }
    if (!controller.ReadState() && controller.LaunchPOVRay() != PovResult::Success)
        return "Cannot start POV-Ray. Please start POV-Ray manually and try again.";
    if ((m_link.IsRunning() || controller.GetState().Busy) &&
        (m_link.Stop() != PovResult::Success || m_link.IsRunning())) {
        return "POV-Ray did not stop rendering. Cannot submit the current render request.\n\n"
               "Try stopping POV-Ray manually and then let Zelto retry to render this scene.";
    }
    return std::nullopt;
}

bool MaterialPreview::Stop()
{
    return !IsRunning() || m_link.Stop() == PovResult::Success;
}

void MaterialPreview::RequestStop()
{
    if (IsRunning())
        m_link.RequestStop();
}

bool MaterialPreview::IsRunning() const
{
    return m_link.IsRunningFor(*m_heard);
}

void MaterialPreview::Conclude(RenderOutcome outcome)
{
    using enum RenderOutcome::Status;
    if (outcome.status == Failed && m_hasLastLine)
        outcome.status = Done;
    const PictureKeeper keep = std::exchange(m_keep, nullptr);
    const QByteArray picture = ReadWholeFile(outcome.picture, kMostThumbnailBytes);
    if (picture.isEmpty() || !keep || !keep(picture.toStdString()))
        outcome.picture.clear();
    emit ended(outcome);
}

} // namespace zelto
