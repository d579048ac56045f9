#pragma once

#include <functional>
#include <string_view>

class QDate;

namespace zelto {

class ExportRun;

/// Writes the whole scene file into the run's text. `userHeader` is copied in behind the header as it is.
/// `makeInclude` runs where the file includes the materials.
void WriteSceneText(ExportRun& run, std::string_view includeName, std::string_view userHeader, const QDate& date,
                    const std::function<void()>& makeInclude = {});

} // namespace zelto
