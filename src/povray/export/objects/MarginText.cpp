#include "povray/export/objects/MarginText.h"

#include "foundation/text/Numbers.h"
#include "povray/export/PovText.h"

namespace zelto {

namespace {

std::string ExactText(const Vector3& vector)
{
    const auto number = [](double value) { return FormatNumber(value, 12); };
    return fmt::format("{}, {}, {}", number(vector.x), number(vector.y), number(vector.z));
}

} // namespace

std::string StretchText(const SolidBox& box, const std::array<std::array<double, 2>, 3>& ends)
{
    // No two ends move alike, so that no plane stays in the middle: exactly at the height of a sweep's node POV-Ray
    // errs about what is inside.
    constexpr std::array<double, 3> kUnlike{1.004, 1.0052, 1.0032};
    Vector3 fixed = box.centre;
    Matrix4 stretch;
    for (int side = 0; side < 3; ++side) {
        const double first = kUnlike[side] * ends[side][0];
        const double share = first + ends[side][1];
        fixed += box.sides[side] * (first / share - 0.5);
        const Vector3 along = box.sides[side].Normalized();
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 3; ++column)
                stretch[row][column] += share * along[row] * along[column];
        }
    }
    const bool isTurned = std::abs(stretch[0][1]) + std::abs(stretch[0][2]) + std::abs(stretch[1][2]) > 1e-12;
    const std::string factors =
        isTurned ? fmt::format("matrix <{}, {}, {}, 0, 0, 0>", ExactText(stretch.Row(0)), ExactText(stretch.Row(1)),
                               ExactText(stretch.Row(2)))
                 : fmt::format("scale <{}>", ExactText({stretch[0][0], stretch[1][1], stretch[2][2]}));
    return fmt::format("translate -1*{0} {1} translate {0}", PovVector(fixed), factors);
}

std::string MoveText(const Vector3& step)
{
    return fmt::format("translate <{}>", ExactText(step));
}

} // namespace zelto
