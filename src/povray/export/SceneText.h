#pragma once

#include <string_view>

class QDate;

namespace zelto {

class ExportRun;

/// Writes the whole scene file into the run's text. `userHeader` is copied in behind the header as it is.
void WriteSceneText(ExportRun& run, std::string_view includeName, std::string_view userHeader, const QDate& date);

} // namespace zelto
