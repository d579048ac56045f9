#pragma once

#include "povray/export/objects/GrowthOrder.h"
#include "povray/export/objects/ShownSizes.h"
#include "povray/export/objects/SolidBox.h"

#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <tuple>
#include <unordered_map>

namespace zelto {

class ExportRun;
struct FittedGroup;

/// Where faces of two members of a set operation coincide, POV-Ray leaves a skin, or noise. So one member stays as it
/// is, and the others are written a hair larger or, in an intersection, smaller: by a margin that nobody sees.
class MemberMargins {
public:
    /// What gives the member its margin, to stand behind its statement. Empty when it has none.
    const std::string& TransformOf(const Object& member) const;
    /// The version of the group that the member is or refers to. Null when the group itself will do.
    const FittedGroup* FittedFor(const Object& member) const;

private:
    friend class SceneMargins;

    std::unordered_map<const Object*, std::string> m_transforms;
    std::unordered_map<const Object*, const FittedGroup*> m_fitted;
    /// Of those resized in the outermost group at hand, on from its id: Undo may put it at another place in the scene.
    int64_t m_count = 0;
};

/// The name of a group that is referred to stands for the group as it is alone. This is another version of it, for all
/// places that ask the same other margins of it.
struct FittedGroup {
    int number = 0; ///< Among the versions of all groups.
    MemberMargins margins{};
    double narrowest = 0; ///< Of the margins that its members got, in its own measure.
};

/// Finds the margins in all groups of a scene.
///
/// What is cut out of a solid grows at its outside. Its cores, which it leaves standing, hardly move: another hole may
/// end flush with them.
/// - A group hands its margin on to its members, since each may end flush with something else. Only differences and
///   intersections that merge, or that may hold a drink, are resized as a whole.
/// - Margins inside of what is resized are narrower than its own, so that this decides.
class SceneMargins {
public:
    explicit SceneMargins(const ExportRun& run);

    /// In all groups as they are alone.
    const MemberMargins& GetMargins() const { return m_margins; }

private:
    static constexpr double kNoLimit = std::numeric_limits<double>::infinity();

    /// Where members lie. All lengths are in the measure of the outermost group.
    struct Place {
        MemberMargins& margins;
        Matrix4 matrix; ///< From the members' parent to the outermost group.
    };

    /// What the set operations around an object ask of it.
    struct Demand {
        int growth = 0;        ///< 1 for larger, -1 for smaller, 0 for what stays.
        bool isHole = false;   ///< See `GrowthOrder`.
        bool isInHole = false; ///< It is taken away from a hole that grows, or from a core in that.
        bool isWhole = false;  ///< A difference or an intersection is resized as a whole.
        // The widest margin in it, and that of what merges there.
        double widest = kNoLimit;
        double widestOfMerge = kNoLimit;
        double least = 0;                ///< However narrow its margin is.
        const SolidBox* solid = nullptr; ///< That is cut, or what a hole takes of it; where known.
        double reach = 0;                ///< In a hole, how far beyond that goes what ends flush with it.

        bool IsCore() const { return isInHole && !isHole; }
    };

    // These give the narrowest margin of what they resize.
    double FitMembers(const Place& place, const Group& group, const Demand& demand);
    double SetApart(const Place& place, const Group& group, const Demand& demand);
    double Fit(const Place& place, const Object& member, const Demand& demand);
    double FitInside(const Place& place, const Object& member, const Demand& demand);
    double Resize(const Place& place, const Object& member, const Demand& demand);
    void Move(const Place& place, const Object& member, const Matrix4& plane, const Demand& demand);
    double Stretch(const Place& place, const Object& member, const Demand& demand);
    static void Note(const Place& place, const Object& member, std::string text);

    bool MeetsSolid(const Place& place, const Object& member, const SolidBox* solid);
    static bool IsMetAlone(const Object& object, const Demand& demand);
    double FindSize(const Group& group);
    double MeasureOf(const Group& group);
    const FittedGroup& FindVersion(const Group& group, const Demand& demand);
    double LeastFor(const GrowthOrder::Task& task, const SolidBox& staying, const Object& member,
                    const Matrix4& matrix);

    const ExportRun& m_run;
    MemberMargins m_margins;
    /// By all that is demanded of them but what tells of their place, and by the powers of two of both limits.
    std::map<std::tuple<const Group*, int, bool, bool, bool, int, int>, std::unique_ptr<FittedGroup>> m_versions;
    SolidBoxes m_boxes;
    ShownSizes m_sizes;
    GrowthOrder m_order;
};

} // namespace zelto
