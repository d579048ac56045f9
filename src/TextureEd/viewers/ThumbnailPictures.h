#pragma once

#include <QImage>

#include <string>

namespace zelto {

/// What stands in the place of a thumbnail.
enum class Placeholder { Loading, NotRendered, Render };

QImage MakePlaceholder(Placeholder kind);
/// At the size of a thumbnail; "Not Rendered" for a file that is missing or can't be read.
QImage LoadThumbnailImage(const std::string& path);

} // namespace zelto
