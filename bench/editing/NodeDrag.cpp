// What a step of dragging a node costs beside the painting, with 64 Cubic nodes at 32 divisions.

#include "BenchSession.h"
#include "Timing.h"
#include "editing/modes/CSweepSubController.h"
#include "model/objects/sweeps/Sweep.h"
#include "views/projection/PaneProjection.h"

#include <QCoreApplication>
#include <fmt/format.h>

using namespace zelto;

namespace {

constexpr int kNodes = 64;

/// A star: half of its outline is hollow, which makes the caps hard to fill.
bool MakeStar(Object& object)
{
    auto& sweep = static_cast<Sweep&>(object);
    sweep.GetNodeList().clear();
    for (int i = 0; i < kNodes; ++i) {
        const double angle = 2 * kPi * i / kNodes, radius = 8 + i % 2;
        sweep.GetNodeList().push_back({10 + radius * std::cos(angle), radius * std::sin(angle)});
    }
    sweep.GetNodeList()[1].Mark();
    sweep.SetSplineType(SplineType::Cubic);
    sweep.SetDivisions(32);
    return true;
}

} // namespace

int main(int argc, char** argv)
{
    BenchSession<QCoreApplication> bench(argc, argv);
    EditSession& session = bench.session;

    for (const ObjectType type :
         {ObjectType::TranslationalSweep, ObjectType::TaperingSweep, ObjectType::RotationalSweep}) {
        CSweepSubController mode(session);
        mode.AttachObject(session.CreateNewObject(type, {.prepare = MakeStar}));
        mode.StartDrag(PaneProjection{}, {});
        int step = 0;
        const double time = timing::BestMilliseconds(30, [&] { mode.Drag({1 + ++step % 2, 0}, {}); });
        mode.EndDrag();
        fmt::print("{:<20} {:6.2f} ms\n", GetTypeInfo(type).name, time);
    }
}
