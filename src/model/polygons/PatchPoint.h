#pragma once

#include "foundation/Maths.h"

#include <array>
#include <span>

namespace zelto {

/// A control point of a patch, and how others follow when it is moved.
struct PatchPoint {
    enum class Kind {
        Free = 0,
        Handle = 1,    ///< Its neighbours are its anchor and the opposite handle, which stays in line.
        Anchor = 2,    ///< Takes its two neighbours along.
        Inner = 3,     ///< Moves as a free one.
        Dependent = 4, ///< Stays midway between its two neighbours.
    };
    static constexpr int kNone = -1;

    Vector3 position{};
    Kind kind = Kind::Free;
    int marked = 0;
    int spare = 0;
    std::array<int, 8> neighbours{kNone, kNone, kNone, kNone, kNone, kNone, kNone, kNone};

    /// As new, at that place.
    void Init(double x, double y, double z) { *this = {.position = {x, y, z}}; }
    void SetDependent(int first, int second);

    bool IsMarkable() const { return kind != Kind::Dependent; }
    bool IsMarked() const { return marked != 0; }
    void Mark() { marked = IsMarkable(); }
    void Unmark() { marked = 0; }

    /// A dependent point goes midway between its neighbours; the others stay.
    void UpdateDependent(std::span<PatchPoint> points);
    /// `points` is what the neighbours' indices refer to; one outside it counts as not set.
    void Move(const Vector3& offset, std::span<PatchPoint> points);

    bool operator==(const PatchPoint&) const = default;
};

} // namespace zelto
