// Times Vextral2 and POV-Ray in turn on the same scenes with equal settings.
//
//     vextral_against_povray [width = 1280 [runs = 3 [threads = 8 [a part of the scenes' names]]]]

#include "renderer/Measure.h"
#include "renderer/TwinScenes.h"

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
    // mkdtemp writes the final name over the six X in m_path, so the string then holds the real
    // folder. Changing into it lets the relative names scene.pov, out.ppm and log.txt refer to
    // files in there.
    WorkFolder() : m_path((std::filesystem::temp_directory_path() / "vextral-bench-XXXXXX").string())
    {
        if (!mkdtemp(m_path.data()) || chdir(m_path.c_str()) != 0)
            throw std::runtime_error("cannot make a temporary folder");
    }

    // The overload with an error code is used because an exception must not leave a destructor.
    ~WorkFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }

private:
    std::string m_path;
};

// Gives an empty string if the file cannot be opened.
std::string ReadFile(const char* name)
{
    std::ifstream file(name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

double MeanBrightness(int width)
{
    const std::string picture = ReadFile("out.ppm");
    // The colours are taken from the end of the file, so the length of the PPM header does not
    // matter. Width 1280 means 3 * 1280 * 960 = 3,686,400 bytes, and the picture must hold at
    // least that many.
    const size_t count = size_t(3) * width * (width * 3 / 4);
    double sum = 0;
    // The cast to uint8_t is needed where char is signed: a byte of 255 would otherwise count as
    // -1.
    for (const char color : std::string_view(picture).substr(picture.size() - count))
        sum += uint8_t(color) / 255.0;
    return sum / double(count);
}

/// Renders scene.pov and reads the figures from POV-Ray's own statistics.
Timing TimePovray(int width, int threads)
{
    // Both output streams go to log.txt, where the statistics are looked up afterwards. The
    // picture is written as PPM, which MeanBrightness can read without a decoder.
    const std::string command = "povray +Iscene.pov +FP +Oout.ppm File_Gamma=1 -D -A -V +Q9 +W" +
                                std::to_string(width) + " +H" + std::to_string(width * 3 / 4) + " +WT" +
                                std::to_string(threads) + " >log.txt 2>&1";
    const int status = std::system(command.c_str());
    const std::string log = ReadFile("log.txt");
    // Returns the first group of the pattern as a number. A failed command or a missing figure
    // throws with the whole log as the message.
    const auto number = [&](const char* pattern) {
        std::smatch match;
        if (status != 0 || !std::regex_search(log, match, std::regex(pattern)))
            throw std::runtime_error("povray failed:\n" + log);
        return std::stod(match[1]);
    };
    // Braced values are evaluated from left to right, so a failed render throws in the first
    // `number` before the picture is read.
    return {number(R"(Bounding Time:.*\(([\d.]+) seconds)"), number(R"(Trace Time:.*\(([\d.]+) seconds)"),
            number(R"(\nRays: +(\d+))"), number(R"(Shadow Ray Tests: +(\d+))"), MeanBrightness(width)};
}

void Compare(const TwinScene& twin, int width, int runs, int threads)
{
    const SceneOwner scene = MakeScene();
    // Must come before the file is opened, as "scene.pov" is relative to the working directory.
    // Being destroyed at the end of the function, it gives each scene a folder of its own.
    const WorkFolder folder;
    std::ofstream file("scene.pov");
    VxHandle view = twin.build(scene.get(), file);
    // Closing flushes what `build` has written, so that POV-Ray finds the complete scene.
    file.close();
    SetViewResolution(scene.get(), view, width, width * 3 / 4);

    const auto measure = [&](int count) {
        Timing ours, theirs;
        double setUp = 0; // later runs find the meshes and levels built
        UseThreads(count);
        // The two renderers take turns within the loop, so a change in the machine's load falls on
        // both.
        for (int run = 0; run < runs; ++run) {
            ours.KeepBest(TimeTracer(scene.get(), view, RENDER_SHADOWS | RENDER_REFLECT | RENDER_REFRACT));
            theirs.KeepBest(TimePovray(width, count));
            setUp = std::max(setUp, ours.tree);
        }
        // The share is our trace time divided by POV-Ray's: 0.5 s against 2 s prints 0.25, and a
        // value below 1 means that ours is faster.
        std::printf("%-22s %7d %7.3f %7.3f %7.3f %6.3f %6.3f %8.0f %8.0f %6.2f %5.2f", twin.name.c_str(), count, setUp,
                    ours.trace, theirs.trace, ours.brightness, theirs.brightness, (ours.rays + ours.shadowRays) / 1000,
                    (theirs.rays + theirs.shadowRays) / 1000, ours.trace / theirs.trace, twin.goal);
        return std::pair(ours.trace, theirs.trace);
    };
    // One thread is the base of the gain: 8.0 s alone and 1.25 s on eight threads print as 6.4.
    const auto [oursAlone, theirsAlone] = measure(1);
    if (threads > 1) {
        std::printf("\n");
        const auto [ours, theirs] = measure(threads);
        std::printf(" %5.1f %5.1f", oursAlone / ours, theirsAlone / theirs);
    }
    std::printf("\n");
    // Shows each scene's row as soon as it is done, even when the output goes to a pipe.
    std::fflush(stdout);
}

} // namespace

int main(int argc, char** argv)
{
    // A missing argument takes its default. Text that is not a number becomes 0, which the check
    // below turns down.
    const auto argument = [&](int i, int otherwise) { return i < argc ? std::atoi(argv[i]) : otherwise; };
    const int width = argument(1, 1280), runs = argument(2, 3), threads = argument(3, 8);
    try {
        // The height is width * 3 / 4 in whole numbers, so width 1 would leave no rows at all; 4
        // gives 3.
        if (width < 4 || runs < 1 || threads < 1)
            throw std::runtime_error("arguments: [width [runs [threads [name]]]]");
        std::printf(
            "%d x %d, best of %d. Times in seconds. Each pair is Vextral2's, then POV-Ray's.\n"
            "The share is ours of POV-Ray's trace time; the gain is over one thread (goal on 8: at least 6).\n\n",
            width, width * 3 / 4, runs);
        std::printf("%-22s %7s %7s %15s %13s %17s %6s %5s %11s\n", "", "threads", "set-up", "trace", "brightness",
                    "thousand rays", "share", "goal", "gain");
        // The fourth argument selects scenes whose names contain it; without it all of them run.
        for (const TwinScene& twin : TwinScenes())
            if (argc < 5 || twin.name.find(argv[4]) != std::string::npos)
                Compare(twin, width, runs, threads);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return EXIT_FAILURE;
    }
}
