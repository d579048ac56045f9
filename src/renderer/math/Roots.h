#pragma once

#include "renderer/math/Ray.h"

namespace vextral {

// Real roots of polynomials between `lo` and `hi`. Coefficients come highest power first. Each solver writes the
// roots unsorted into `roots`, which has room for as many as the degree, and returns their number.

constexpr int kMaxDegree = 16;

/// These two accept roots at the ends of the interval.
int SolveLinear(const double* c, double* roots, double lo, double hi);
int SolveQuadratic(const double* c, double* roots, double lo, double hi);

/// These three don't. The quartic forms hand badly scaled polynomials to PolySolve.
int SolveCubic(const double* c, double* roots, double lo, double hi);
int SolveQuarticFerrari(const double* c, double* roots, double lo, double hi);
int SolveQuarticDescartes(const double* c, double* roots, double lo, double hi);

/// Any degree up to kMaxDegree, by a Sturm sequence.
int PolySolve(int degree, const double* c, double* roots, double lo, double hi);

/// Whether the coefficients span too many orders of magnitude for a closed form; then the tiny ones are zeroed.
bool ScreenCoefficients(int degree, double* c);

// ---- Called by no program so far.

/// n over k; 0 outside Pascal's triangle and where the result does not fit.
int Binomial(int n, int k);
/// Where a ray meets A xx + B xy + C xz + D x + E yy + F yz + G y + H zz + I z + J = 0.
int RayQuadricRoots(const Ray& ray, const double (&quadric)[10], double* roots, double lo, double hi);
/// Where a ray meets a x + b y + c z + d = 0.
int RayPlaneRoot(const Ray& ray, const double (&plane)[4], double* roots, double lo, double hi);

} // namespace vextral
