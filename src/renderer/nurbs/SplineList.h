#pragma once

#include <memory>
#include <unordered_set>
#include <vector>

namespace vextral {

class Spline;

/// The splines of a scene. One that is taken off the list lives on as long as the scene: surfaces may still use it.
class SplineList {
public:
    SplineList();
    ~SplineList();

    Spline* Add(std::unique_ptr<Spline> spline);
    /// A handle that is not on the list is never read and gives false.
    bool Unlist(const void* handle) { return m_listed.erase(handle) > 0; }
    void UnlistAll() { m_listed.clear(); }
    /// Empties the polylines of those on the list.
    void Untesselate();

private:
    std::vector<std::unique_ptr<Spline>> m_all;
    std::unordered_set<const void*> m_listed;
};

} // namespace vextral
