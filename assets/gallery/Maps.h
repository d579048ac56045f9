#pragma once

// The two images that the scenes need. They are computed, so that the repository need not hold them.

class QImage;

namespace zelto::gallery {

inline constexpr char kMountainsFile[] = "Mountains.png";
inline constexpr char kMarbledPaperFile[] = "MarbledPaper.png";

/// Of a valley with a lake, from 0 to 1, for x and y from -1 to 1.
double MountainHeight(double x, double y);
inline constexpr double kLakeHeight = 0.06;

QImage DrawMountains();
QImage DrawMarbledPaper();

/// From 0 to 1, without any order, and on every machine the same.
double Scatter(int first, int second);

} // namespace zelto::gallery
