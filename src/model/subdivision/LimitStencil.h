#pragma once

#include <map>
#include <vector>

namespace zelto {

/// The weights of a vertex, of the ends of its edges, and of the corners that follow those in its faces.
struct StencilMask {
    double centre = 0;
    std::vector<double> edges;
    std::vector<double> faces;
};

/// Two tangents of the limit surface at a vertex with `valence` faces; second x first points outwards.
struct LimitStencil {
    StencilMask first;
    StencilMask second;
    double eigenvalue = 0; ///< Of a closed ring.
    int valence = 0;
};

/// For a closed ring of at least three faces.
struct InteriorLimitStencil : LimitStencil {
    explicit InteriorLimitStencil(int n);
};

/// For a sector between two sharp edges, which has one edge more than faces.
struct BoundaryLimitStencil : LimitStencil {
    explicit BoundaryLimitStencil(int n);
};

/// Builds each stencil once.
class LimitStencilCache {
public:
    const LimitStencil& GetInterior(int valence) { return m_interior.try_emplace(valence, valence).first->second; }
    const LimitStencil& GetBoundary(int valence) { return m_boundary.try_emplace(valence, valence).first->second; }

private:
    std::map<int, InteriorLimitStencil> m_interior;
    std::map<int, BoundaryLimitStencil> m_boundary;
};

} // namespace zelto
