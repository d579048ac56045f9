#pragma once

#include <functional>
#include <string_view>

namespace vextral {

using DebugSink = std::function<void(std::string_view)>;

/// Sends the diagnostics of this thread to `sink`. Without one they go to stderr when VEXTRAL_DEBUG is set.
void SetDebugSink(DebugSink sink);

/// Whether anybody listens. Ask before formatting a text.
bool DebugOutputIsActive();

void DebugOutput(std::string_view text);

/// Tells the user of a failure: through the sink when there is one, else on stderr.
void ReportError(std::string_view text);

/// DebugOutput of a short line in printf's manner. Formats nothing unless somebody listens.
[[gnu::format(printf, 1, 2)]] void DebugPrint(const char* format, ...);

} // namespace vextral
