#pragma once

#include "extension/ZeltoCtrl.h"

#include <QStringList>

namespace zelto {

struct RenderResult {
    ZltExitCode exitCode = ZLT_EXIT_DONE;
    QString picture{};      ///< Its path; empty when there is none.
    QStringList messages{}; ///< Why it failed, or what the user should know.
};

inline RenderResult FailedRender(const QString& reason)
{
    return {ZLT_EXIT_FAILED, {}, reason.split('\n')};
}

} // namespace zelto
