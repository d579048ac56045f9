#pragma once

#include "foundation/Maths.h"

#include <unordered_map>

namespace zelto {

class ExportRun;
class Object;

/// Of what is 1 wide, on the average of the axes.
double SizeIn(const Matrix4& placement);

/// Tells how large the scene shows an object, which references may do in many places.
class ShownSizes {
public:
    explicit ShownSizes(const ExportRun& run) : m_run(run) {}

    /// Of what is 1 wide in the object, where it is smallest; but at least a tenth of its largest. 0 when the scene
    /// doesn't show it.
    double Find(const Object& object);

private:
    struct Range {
        double smallest = 0, largest = 0;

        void Add(const Range& place, double factor);
    };

    const Range& FindRange(const Object& object);

    const ExportRun& m_run;
    std::unordered_map<const Object*, Range> m_found;
};

} // namespace zelto
