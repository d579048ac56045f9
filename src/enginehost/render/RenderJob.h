#pragma once

#include "enginehost/render/ChildProcess.h"
#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/RenderResult.h"

#include <QFile>
#include <QRect>

#include <atomic>
#include <functional>

namespace zelto {

class RenderOutput;
class SceneTranslator;
struct PixelRow;

/// One run of the installed povray. It writes into a private folder; only finished pictures, or the state of an
/// unfinished one, are put where the request wants them.
class RenderJob {
public:
    struct Listener {
        std::function<void(const QStringList& lines)> printed;
        std::function<void(const PixelRow& row)> rowFinished; ///< From top to bottom.
    };

    /// Returns when povray has ended, or has nothing left to do but end.
    /// The listener is called meanwhile, on this thread.
    RenderResult Run(const RenderRequest& request, const Listener& listener);
    /// From any thread, also before `Run`; returns at once.
    void Stop();

private:
    struct Ending {
        int code;
        QStringList messages;
        std::optional<QRect> region; // as povray told it
        QStringList unprinted;       // from its first error on, which another start may cure
        bool hasAllPixels;           // the state file
    };

    /// With `endsEarly` also once there is a whole picture.
    Ending Follow(QFile& log, const SceneTranslator& scene, RenderOutput& output, bool endsEarly,
                  const Listener& listener);

    RenderResult Conclude(const Ending& ending, RenderOutput& output);

    QFile m_state; // closed only with the job: freeing a large one takes long enough to delay the news of the end
    ChildProcess m_povray;
    std::atomic<bool> m_stopped = false;
};

} // namespace zelto
