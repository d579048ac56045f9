#pragma once

#include "povray/render/RenderOutcome.h"

#include <QObject>

#include <cstdint>
#include <span>

namespace zelto {

/// Hears of the renders that were requested in its name, and of no others.
class RenderAudience : public QObject {
    Q_OBJECT

signals:
    // POV-Ray waits while these two are handled: open no dialog from them.
    void started();
    /// `line` counts from 0 at the top of the rendered region; three bytes a pixel.
    void lineRendered(int line, std::span<const std::uint8_t> pixels);

    /// POV-Ray is idle again.
    void ended(const zelto::RenderOutcome& outcome);
};

} // namespace zelto
