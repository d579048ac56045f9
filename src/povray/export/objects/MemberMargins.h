#pragma once

#include "foundation/Maths.h"

#include <limits>
#include <string>
#include <unordered_map>

namespace zelto {

class CZeltoDoc;
class Group;
class Object;

/// Where faces of two members of a set operation coincide, POV-Ray leaves a skin, or noise. So all members but the
/// first are written a hair larger or, in an intersection, smaller: by a margin that nobody sees.
class MemberMargins {
public:
    explicit MemberMargins(const CZeltoDoc& document);

    /// What gives the member its margin, to stand behind its statement. Empty when it has none.
    const std::string& TransformOf(const Object& member) const;

private:
    static constexpr double kNoLimit = std::numeric_limits<double>::infinity();

    /// What the set operation around an object makes of it.
    struct Part {
        int growth = 0; ///< 1 for larger, -1 for smaller.
        // The longest side that counts for the margins, of all and of what merges.
        double limit = kNoLimit;
        double mergeLimit = kNoLimit;
    };

    // These take the matrix that places the group in the outermost one, where all is measured, and give the least of
    // the longest sides that counted.
    double AddMembers(const Group& group, const Matrix4& placement, const Part& part);
    double Add(const Object& member, const Matrix4& placement, const Part& part);
    double Resize(const Object& member, const Matrix4& placement, const Part& part);

    std::unordered_map<const Object*, std::string> m_transforms;
};

} // namespace zelto
