// Times Vextral2 and POV-Ray in turn on the same scene with equal settings.
//
//     vextral_against_povray [width = 1280 [runs = 5 [threads = 8]]]

#include "renderer/Measure.h"
#include "renderer/SphereField.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <regex>
#include <unistd.h>

using namespace vextral::bench;

namespace {

/// A temporary folder that is the working directory while it lives.
class WorkFolder {
public:
    WorkFolder() : m_path((std::filesystem::temp_directory_path() / "vextral-bench-XXXXXX").string())
    {
        if (!mkdtemp(m_path.data()) || chdir(m_path.c_str()) != 0)
            throw std::runtime_error("cannot make a temporary folder");
    }

    ~WorkFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }

private:
    std::string m_path;
};

/// Renders scene.pov and reads the figures from POV-Ray's own statistics.
Timing TimePovray(int width, int threads)
{
    const std::string command = "povray +Iscene.pov -F -D -A -V +Q9 +W" + std::to_string(width) + " +H" +
                                std::to_string(width * 3 / 4) + " +WT" + std::to_string(threads) + " >log.txt 2>&1";
    const int status = std::system(command.c_str());
    std::ifstream file("log.txt");
    const std::string log(std::istreambuf_iterator<char>(file), {});
    const auto number = [&](const char* pattern) {
        std::smatch match;
        if (status != 0 || !std::regex_search(log, match, std::regex(pattern)))
            throw std::runtime_error("povray failed:\n" + log);
        return std::stod(match[1]);
    };
    return {number(R"(Bounding Time:.*\(([\d.]+) seconds)"), number(R"(Trace Time:.*\(([\d.]+) seconds)"),
            number(R"(\nRays: +(\d+))"), number(R"(Shadow Ray Tests: +(\d+))")};
}

void PrintRow(const char* name, int threads, const Timing& t)
{
    std::printf("%-10s %7d %9.3f %9.3f %11.0f %11.0f\n", name, threads, t.tree, t.trace, t.rays, t.shadowRays);
    std::fflush(stdout);
}

void Compare(int width, int runs, int threads)
{
    const SphereField field;
    const SceneOwner scene = MakeScene();
    VxHandle view = field.Build(scene.get(), width);
    const WorkFolder folder;
    {
        std::ofstream file("scene.pov");
        field.WritePov(file);
    }

    std::printf("B1, 20,000 mirroring spheres, %d x %d, best of %d\n\n", width, width * 3 / 4, runs);
    std::printf("%-10s %7s %9s %9s %11s %11s\n", "", "threads", "tree (s)", "trace (s)", "rays", "shadow rays");
    const auto measure = [&](int count) {
        Timing ours, theirs;
        UseThreads(count);
        for (int run = 0; run < runs; ++run) {
            ours.KeepBest(TimeTracer(scene.get(), view, SphereField::kFlags));
            theirs.KeepBest(TimePovray(width, count));
        }
        PrintRow("Vextral2", count, ours);
        PrintRow("POV-Ray", count, theirs);
        return std::pair(ours.trace, theirs.trace);
    };
    const auto [oursAlone, theirsAlone] = measure(1);
    const auto [ours, theirs] = measure(threads);

    std::printf("\nshare of POV-Ray's trace time: %.2f on 1 thread, %.2f on %d (goal on 8: at most 0.5)\n",
                oursAlone / theirsAlone, ours / theirs, threads);
    std::printf("gain from 1 to %d threads: %.1f, POV-Ray's %.1f (goal on 8: at least 6)\n", threads, oursAlone / ours,
                theirsAlone / theirs);
}

} // namespace

int main(int argc, char** argv)
{
    const auto argument = [&](int i, int otherwise) { return i < argc ? std::atoi(argv[i]) : otherwise; };
    const int width = argument(1, 1280), runs = argument(2, 5), threads = argument(3, 8);
    try {
        if (width < 4 || runs < 1 || threads < 1)
            throw std::runtime_error("arguments: [width [runs [threads]]]");
        Compare(width, runs, threads);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return EXIT_FAILURE;
    }
}
