#pragma once

#include <QCursor>

#include <optional>

namespace zelto {

class BaseView;

/// The say of plugins in what the panes do. The class itself does nothing.
class PaneHooks {
public:
    enum class Moment { BeforeScene, AfterScene };

    struct MouseAnswer {
        bool taken = false;                 ///< The pane leaves the mouse event alone.
        std::optional<QCursor> cursor = {}; ///< In place of the pane's own.
    };

    virtual ~PaneHooks() = default;

    /// Before a pane deals with a move, or with the left or the middle button.
    virtual MouseAnswer QueryPluginMouse(BaseView&) { return {}; }

    virtual bool WantsToDraw(Moment) const { return false; }
    /// The context is current and its matrices map world coordinates. The pane restores its state afterwards.
    virtual void OnPluginDraw(BaseView&, Moment) {}
};

} // namespace zelto
