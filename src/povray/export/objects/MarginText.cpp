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

std::string StretchText(const SolidBox& box, const Vector3& shares)
{
    Matrix4 stretch;
    for (int side = 0; side < 3; ++side) {
        const Vector3 along = box.sides[side].Normalized();
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 3; ++column)
                stretch[row][column] += shares[side] * along[row] * along[column];
        }
    }
    const bool isTurned = std::abs(stretch[0][1]) + std::abs(stretch[0][2]) + std::abs(stretch[1][2]) > 1e-12;
    const std::string factors =
        isTurned ? fmt::format("matrix <{}, {}, {}, 0, 0, 0>", ExactText(stretch.Row(0)), ExactText(stretch.Row(1)),
                               ExactText(stretch.Row(2)))
                 : fmt::format("scale <{}>", ExactText({stretch[0][0], stretch[1][1], stretch[2][2]}));
    // Off the middle, so that no plane stays where it is: exactly at the height of a sweep's node POV-Ray errs about
    // what is inside.
    const Vector3 fixed = box.centre + box.sides[0] * 0.001 + box.sides[1] * 0.0013 + box.sides[2] * 0.0008;
    return fmt::format("translate -1*{0} {1} translate {0}", PovVector(fixed), factors);
}

std::string MoveText(const Vector3& step)
{
    return fmt::format("translate <{}>", ExactText(step));
}

} // namespace zelto
