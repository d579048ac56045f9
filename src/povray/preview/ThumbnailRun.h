#pragma once

#include "materials/library/Thumbnails.h"
#include "povray/preview/PreviewFiles.h"

#include <QObject>

#include <memory>

namespace zelto {

class MaterialPreview;
struct RenderOutcome;

/// Renders the thumbnails of a list of materials, one after the other. Their lines come from the preview's signals.
/// It goes on past a material that gets no thumbnail, and tells of all such once, at its end. When POV-Ray can't be
/// started, or goes away, that is told and the run ends.
class ThumbnailRun : public QObject {
    Q_OBJECT

public:
    /// Works on copies of the materials.
    ThumbnailRun(MaterialPreview& preview, UserInterface& user, const std::vector<const CTreeItem*>& materials,
                 ThumbnailFolder folder);

    int GetCount() const { return int(m_materials.size()); }
    const std::string& GetName(int index) const;

    /// Returns at once. Without `force`, materials that have a thumbnail are passed over without a signal.
    void Start(const PreviewSettings& settings, bool force);
    /// The present render goes on to its end.
    void RequestStop() { m_stopRequested = true; }
    bool IsRunning() const { return m_running; }

signals:
    void materialStarted(int index);
    void materialEnded(int index);
    /// After the message, if there is one.
    void finished();

private:
    void RenderNext();
    void TakeOutcome(const RenderOutcome& outcome);
    void Finish();

    MaterialPreview& m_preview;
    UserInterface& m_user;
    std::vector<std::shared_ptr<CTreeItem>> m_materials;
    ThumbnailFolder m_folder;
    PreviewSettings m_settings;
    bool m_force = false;

    bool m_running = false;
    bool m_awaitsEnd = false;
    bool m_stopRequested = false;
    int m_current = 0;
    std::vector<std::string> m_failedNames;
    std::string m_firstReason;
    std::string m_whyEnded;
};

} // namespace zelto
