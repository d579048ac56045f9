/*
 * Turns a text of triangles into a vertex and triangle table in two passes over the file. The
 * first counts lines, for the size of the vertex table and the progress display; the second parses
 * each line and adds its corners. Lines that do not parse are skipped without a message, and the
 * result is empty only when no triangle remains or the file or memory fails.
 */
#include "model/file/RawFile.h"

#include "foundation/Progress.h"
#include "foundation/files/PlainFile.h"
#include "foundation/log/Log.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <new>

namespace zelto {

namespace {

/// A longer line is read in pieces, each as a line of its own.
constexpr int kBlockBytes = 16384;
constexpr int kLinesPerReport = 1024;
constexpr int kUnlimited = std::numeric_limits<int>::max();

using Corners = std::array<Vector3, 3>;

bool IsWhiteSpace(char c)
{
    return c == ' ' || (c >= '\t' && c <= '\r');
}

// Takes one number off the front of `text`. `from_chars` accepts no leading plus, hence the skip,
// but does accept "inf" and "nan", hence the last test. Numbers need no space between them: "1-2"
// gives 1 and then -2.
bool TakeNumber(std::string_view& text, double& number)
{
    while (!text.empty() && IsWhiteSpace(text.front()))
        text.remove_prefix(1);
    if (text.starts_with('+'))
        text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    text.remove_prefix(end - text.data());
    return error == std::errc() && std::isfinite(number);
}

std::optional<Corners> ParseLine(std::string_view line)
{
    line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
    if (line.empty() || std::string_view("0123456789+-").find(line.front()) == std::string_view::npos)
        return std::nullopt;
    Corners corners;
    for (Vector3& corner : corners) {
        if (!TakeNumber(line, corner.x) || !TakeNumber(line, corner.y) || !TakeNumber(line, corner.z))
            return std::nullopt;
    }
    return corners;
}

int CountLines(QFile& file, Progress& progress)
{
    ProgressScope scanning(progress, static_cast<int>(file.size() / kBlockBytes + 1), "Scanning file ...");
    int64_t lines = 0;
    char block[kBlockBytes], last = '\n';
    for (qint64 size; (size = file.read(block, kBlockBytes)) > 0; scanning.Step()) {
        lines += std::count(block, block + size, '\n');
        last = block[size - 1];
    }
    // A last line without a line break counts too: "a\nb" has one break and gives 2. An empty file
    // gives 0, since `last` starts as a break.
    return static_cast<int>(std::min<int64_t>(lines + (last != '\n'), kUnlimited));
}

/// False for a file without lines. The pieces of long lines may hold more triangles than there are lines.
bool Allocate(TriangleTable& table, int lineCount, Progress& progress)
{
    const ProgressScope allocating(progress, 1, "Allocating Memory. Please be patient...");
    return table.Allocate(kUnlimited) && table.GetVertices().Allocate(lineCount);
}

void ReadTriangles(QFile& file, int lineCount, TriangleTable& table, Progress& progress)
{
    ProgressScope reading(progress, lineCount,
                          fmt::format("About {} Triangles. Building Triangle and Vertex list ...", lineCount));
    TriVertexTable& vertices = table.GetVertices();
    char line[kBlockBytes];
    // `readLine` keeps one byte of the buffer for a closing null, so a piece has at most 16383
    // bytes.
    for (qint64 size, done = 1; (size = file.readLine(line, kBlockBytes)) > 0; ++done) {
        if (const auto corners = ParseLine({line, static_cast<size_t>(size)})) {
            const auto& [a, b, c] = *corners;
            const int i = vertices.AddVertex(a), j = vertices.AddVertex(b), k = vertices.AddVertex(c);
            // Swapping the last two indexes is what reverses the winding: a, b, c becomes a, c, b.
            table.Add(i, k, j);
        }
        if (done % kLinesPerReport == 0) {
            reading.Set(static_cast<int>(done));
            progress.KeepAlive();
        }
    }
}

} // namespace

std::optional<TriangleTable> ReadRawFile(const std::string& path, Progress& progress)
try {
    PlainFile file(path);
    if (!file.OpenToRead(kLargestWholeFile)) {
        ErrorLog("TRIMESH: Cannot open {}", path);
        return std::nullopt;
    }
    const int lineCount = CountLines(file, progress);

    TriangleTable table;
    // Counting has moved the file to its end, so the second pass must start again from 0.
    if (!Allocate(table, lineCount, progress) || !file.seek(0))
        return std::nullopt;
    ReadTriangles(file, lineCount, table, progress);
    // The reading loop stops alike at the end of the file and at a read error. Only `error` tells
    // them apart and keeps a half-read table from being returned.
    if (table.GetCount() == 0 || file.error() != QFile::NoError)
        return std::nullopt;
    table.RemoveUnusedVertices();
    return table;
} catch (const std::bad_alloc&) {
    ErrorLog("TRI: ReadRaw() too many triangles");
    return std::nullopt;
}

} // namespace zelto
