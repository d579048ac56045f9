#include "editing/structure/DuplicateOptions.h"

namespace zelto {

namespace {

void Advance(Vector3& running, const DuplicateOptions::Step& step)
{
    for (int axis = 0; step.on && axis < 3; ++axis)
        running[axis] = step.isFactor ? running[axis] * step.value[axis] : running[axis] + step.value[axis];
}

} // namespace

std::vector<Transformation> MakeTransformationRun(const Transformation& start, const DuplicateOptions& options)
{
    const Matrix4 orbit = MatCompose(Vector3(1.0), options.orbit, {});
    std::vector<Transformation> run;
    for (Transformation running = start; std::ssize(run) < options.copies; run.push_back(running)) {
        Advance(running.scale, options.scale);
        Advance(running.rotate, options.rotation);
        Advance(running.translate, options.translation);
        if (options.orbitOn)
            running.translate = running.translate * orbit;
    }
    return run;
}

} // namespace zelto
