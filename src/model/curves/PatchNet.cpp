#include "model/curves/PatchNet.h"

#include <cstdint>

namespace zelto {

namespace {

/// From one seam to the next.
constexpr int kSpan = SubPatch::kSide - 1;

constexpr Vector3 kTwoArcs[] = {{-1, 0, 0}, {-1, -1.33333333, 0}, {1, -1.3333333, 0},
                                {1, 0, 0},  {1, 1.333333, 0},     {-1, 1.33333, 0}};
constexpr Vector3 kFourArcs[] = {{-1, 0, 0}, {-1, -0.55, 0}, {-0.55, -1, 0}, {0, -1, 0}, {0.55, -1, 0}, {1, -0.55, 0},
                                 {1, 0, 0},  {1, 0.55, 0},   {0.55, 1, 0},   {0, 1, 0},  {-0.55, 1, 0}, {-1, 0.55, 0}};

/// The points lie row by row, `width` in each.
void JoinRows(PatchNet& net, int width)
{
    for (int seam = 1; seam < net.rows; ++seam) {
        for (int index = seam * kSpan * width; index < (seam * kSpan + 1) * width; ++index)
            net.points[index].SetDependent(index - width, index + width);
    }
}

void AddSubPatch(PatchNet& net, int width, int column, int row)
{
    SubPatch& subPatch = net.subPatches.emplace_back();
    for (int i = 0; i < SubPatch::kSide; ++i) {
        for (int j = 0; j < SubPatch::kSide; ++j)
            subPatch.SetIndex(i, j, (column * kSpan + i) % width + (row * kSpan + j) * width);
    }
}

PatchNet MakeTube(std::span<const Vector3> ring, double rowHeight, int segments, int maxSegments)
{
    if (segments < 1 || segments > maxSegments)
        return {};
    const int width = static_cast<int>(ring.size());
    PatchNet net{{}, {}, width / kSpan, segments};
    for (int row = 0; row <= segments * kSpan; ++row) {
        const int first = row * width;
        for (const Vector3& point : ring)
            net.points.push_back({.position = {point.x, point.y, row * rowHeight}});
        net.points[first].SetDependent(first + 1, first + width - 1);
        for (int index = first + kSpan; index < first + width; index += kSpan)
            net.points[index].SetDependent(index - 1, index + 1);
    }
    JoinRows(net, width);
    for (int row = 0; row < segments; ++row) {
        for (int column = 0; column < net.columns; ++column)
            AddSubPatch(net, width, column, row);
    }
    return net;
}

} // namespace

PatchNet MakeFlatSheet(int columns, int rows)
{
    if (columns < 1 || rows < 1 || int64_t{columns} * rows > PatchNet::kMaxSubPatches)
        return {};
    const int width = columns * kSpan + 1, height = rows * kSpan + 1;
    PatchNet net{{}, {}, columns, rows};
    for (int index = 0; index < width * height; ++index) {
        const int i = index % width, x = i - width / 2, y = index / width - height / 2;
        PatchPoint& point = net.points.emplace_back();
        point.Init(x, y, 0.0);
        if (i % kSpan == 0 && i > 0 && i < width - 1)
            point.SetDependent(index - 1, index + 1);
    }
    JoinRows(net, width);
    for (int column = 0; column < columns; ++column) {
        for (int row = 0; row < rows; ++row)
            AddSubPatch(net, width, column, row);
    }
    return net;
}

PatchNet MakeCylinder2(int segments)
{
    return MakeTube(kTwoArcs, 2.0, segments, PatchNet::kMaxCylinder2Segments);
}

PatchNet MakeCylinder4(int segments)
{
    return MakeTube(kFourArcs, 0.5, segments, PatchNet::kMaxCylinder4Segments);
}

} // namespace zelto
