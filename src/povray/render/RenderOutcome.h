#pragma once

#include <string>

namespace zelto {

/// How a render ended.
struct RenderOutcome {
    enum class Status {
        Done,
        Stopped,
        SceneError, ///< POV-Ray refused the scene.
        Failed,     ///< POV-Ray could not be run, or went away.
    };

    bool Succeeded() const { return status == Status::Done; }

    Status status = Status::Failed;
    std::string picture{}; ///< The path of the finished picture; empty when there is none.
    std::string message{}; ///< What went wrong, in POV-Ray's own words where it gave some.
};

} // namespace zelto
