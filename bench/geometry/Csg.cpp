// The difference of two spheres: `MeshCsg` on one and two threads, against the plain way, and as the spheres grow. It
// runs on memory that is in use already.

#include "Timing.h"
#include "geometry/MeshCsg.h"
#include "model/csg/WireTriangles.h"
#include "model/wires/Shapes.h"
#include "support/PlainCsg.h"

#include <cstdio>

using namespace zelto;

namespace {

// `Time` runs a piece of work on a pair of triangle solids and returns its best round; the work is
// either `Fast`, with a given number of threads, or the plain way. `main` doubles the segments
// from 64 to 128 to 256, which gives about four times the triangles at each step, so a growth near
// 4 means a cost in proportion to them.
struct Spheres {
    explicit Spheres(int segments)
    {
        const MeshData sphere = MakeSphere(segments);
        AppendTriangles(a, sphere);
        AppendTriangles(b, sphere, MatCompose(Vector3(0.9), {}, {0.613, 0.217, 0.331}));
    }

    SolidTriangles a, b, out;
};

template <class Work>
double Time(const char* label, const Spheres& spheres, int rounds, Work work)
{
    double best = 1e9;
    int count = 0;
    for (int round = 0; round < rounds; ++round) {
        // Copied outside the timed part, so that each round starts with an empty `out` and the
        // copying is not counted.
        Spheres copy = spheres;
        best = std::min(best, timing::Milliseconds([&] { work(copy); }));
        count = copy.out.Count();
    }
    std::printf("%-16s 2 x %6d -> %6d triangles %8.1f ms\n", label, spheres.a.Count(), count, best);
    return best;
}

auto Fast(CsgThreads threads)
{
    // Captured by value, since the lambda outlives this call.
    return [threads](Spheres& s) { MeshCsg({.flags = CsgFlag::Difference, .threads = threads}, s.a, s.b, s.out); };
}

} // namespace

int main()
{
    timing::KeepFreedMemory();
    const Spheres small(64), middle(128), large(256);
    const double quarter = Time("one thread", small, 30, Fast(CsgThreads::One));
    const double one = Time("one thread", middle, 30, Fast(CsgThreads::One));
    const double fourfold = Time("one thread", large, 10, Fast(CsgThreads::One));
    Time("two threads", middle, 30, Fast(CsgThreads::Two));
    // The same spheres as for `one`, so that the quotient below compares the methods alone.
    const double plain = Time("whole operands", middle, 3,
                              [](Spheres& s) { MeshCsgOnWholeOperands(CsgFlag::Difference, s.a, s.b, s.out); });
    std::printf("growth %.2f and %.2f; %.0f times as fast as on whole operands\n", one / quarter, fourfold / one,
                plain / one);
}
