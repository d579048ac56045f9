/*
 * Moves a control point together with the neighbours that its kind ties to it. Neighbours are
 * indices into the caller's span, so the same span has to be passed each time. A dependent point
 * ignores the offset and is worked out from its neighbours, which must therefore be moved first.
 */
#include "model/polygons/PatchPoint.h"

#include "foundation/log/Log.h"

namespace zelto {

void PatchPoint::SetDependent(int first, int second)
{
    kind = Kind::Dependent;
    neighbours[0] = first;
    neighbours[1] = second;
}

void PatchPoint::UpdateDependent(std::span<PatchPoint> points)
{
    if (kind == Kind::Dependent)
        Move({}, points);
    else if (kind > Kind::Dependent && neighbours[0] != kNone && neighbours[1] != kNone)
        ErrorLog("PATCH: Strange point type [{}]", static_cast<int>(kind));
}

void PatchPoint::Move(const Vector3& offset, std::span<PatchPoint> points)
{
    const auto neighbour = [&](int index) {
        return index >= 0 && index < std::ssize(points) ? &points[index].position : nullptr;
    };
    Vector3* first = neighbour(neighbours[0]);
    Vector3* second = neighbour(neighbours[1]);
    const bool hasBoth = first && second;
    // A point stays where it is rather than leave the range of numbers.
    const auto place = [](Vector3& point, const Vector3& to) { point = to.IsFinite() ? to : point; };

    switch (kind) {
    case Kind::Handle:
        // Without both neighbours a handle does not move at all, whereas an anchor still moves
        // alone.
        if (hasBoth) {
            place(position, position + offset);
            // The opposite handle keeps its distance from the anchor. With the anchor at 0, this
            // handle at x = 2 and the other 3 away, that one goes to x = -3. A handle on its
            // anchor gives no direction, so the other stays.
            if (const Vector3 arm = position - *first; arm != Vector3())
                place(*second, *first - arm * ((*second - *first).Length() / arm.Length()));
        }
        break;
    case Kind::Anchor:
        place(position, position + offset);
        if (hasBoth) {
            place(*first, *first + offset);
            place(*second, *second + offset);
        }
        break;
    case Kind::Dependent:
        // Halved before adding, so that the sum of two huge coordinates does not overflow.
        if (hasBoth)
            position = *first / 2.0 + *second / 2.0;
        break;
    default: place(position, position + offset);
    }
}

} // namespace zelto
