#pragma once

#include "materials/library/Thumbnails.h"
#include "povray/preview/PreviewFiles.h"
#include "povray/render/RenderAudience.h"

#include <memory>

namespace zelto {

class SceneRender;
struct GlobalState;

/// Renders one material at a time over the link that scenes use too; its signals tell of its own renders only.
/// It shows no message. A preview whose picture could not be kept ends as done, without one.
class MaterialPreview : public RenderAudience {
public:
    /// The link and the options outlive it.
    MaterialPreview(SceneRender& link, const GlobalState& options, FileResolver resolveFile);
    /// Has its render stopped, without a signal and without waiting for it. What that leaves is removed later.
    ~MaterialPreview() override;

    /// Whatever renders gives way first, and has then ended for its owner. Answers why the preview could not start;
    /// with none, `ended` follows. `keep` is called ahead of it, or never.
    [[nodiscard]] std::optional<std::string> Start(const CTreeItem& item, const PreviewSettings& settings = {},
                                                   PictureKeeper keep = {});
    /// Never stops a scene. False when POV-Ray goes on.
    bool Stop();
    /// The same without waiting for it.
    void RequestStop();
    bool IsRunning() const;

private:
    std::optional<std::string> PreparePOVRay();
    void Conclude(RenderOutcome outcome);

    SceneRender& m_link;
    const GlobalState& m_options;
    FileResolver m_resolveFile;
    std::unique_ptr<RenderAudience> m_heard = std::make_unique<RenderAudience>();
    PictureKeeper m_keep;
    bool m_hasLastLine = false;
};

} // namespace zelto
