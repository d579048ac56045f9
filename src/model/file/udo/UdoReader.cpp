/*
 * Parses one definition, a run of sections that share a name, into a mesh and optional settings.
 * Vertices come first, then edges, and the further sections follow in any order once both are
 * read. The sections share the position in `lines`: a reader stops on or before the next header,
 * and `NextKind` picks it up from there. Errors do not throw but go into two statuses, one for
 * saved scenes and one for new objects.
 */
#include "model/file/udo/UdoReader.h"

#include "foundation/Progress.h"
#include "foundation/text/Text.h"
#include "model/file/udo/UdoLines.h"
#include "model/wires/WireMesh.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <new>

namespace zelto {

namespace {

constexpr int kMinVertices = 2;
// Shorter sections report to a progress object that nobody sees.
constexpr int kLinesWorthProgress = 600;
constexpr int kProgressSteps = 100;

class DefinitionReader {
public:
    DefinitionReader(UdoLines& lines, Progress& progress) : m_lines(lines), m_progress(progress) {}

    // Moves the result out, so a reader serves for one definition.
    UdoDefinition Read()
    {
        try {
            // `FindSection` does not leave the header, so `ReadVertices` meets this same section
            // again.
            m_name = m_lines.FindSection().value_or(UdoLines::Section{}).name;
            if (ReadVertices() && ReadEdges())
                ReadOptionalSections();
        } catch (const std::bad_alloc&) {
            FailEmpty(UdoError::OutOfMemory);
        }
        // A mesh with vertices is handed over even after an error, for instance with the edges
        // read before the list broke off. `FailEmpty` is what prevents that.
        if (!m_mesh.vertices.empty())
            m_result.mesh = std::make_shared<WireMesh>(std::move(m_mesh));
        return std::move(m_result);
    }

private:
    /// The first error stays.
    void Note(UdoStatus& status, UdoError error) const
    {
        if (status.IsOk())
            status = {error, m_lines.GetPlace().number};
    }

    bool Fail(UdoError error)
    {
        Note(m_result.status, error);
        Note(m_result.importStatus, error);
        return false;
    }

    bool FailEmpty(UdoError error)
    {
        m_mesh = {};
        return Fail(error);
    }

    /// Nothing when the definition has no further section.
    std::optional<std::string> NextKind()
    {
        const auto section = m_lines.FindSection();
        // A section of another name ends the definition. The lines stay on its header, so the
        // caller can go on there.
        return section && EqualNoCase(section->name, m_name) ? std::optional(section->kind) : std::nullopt;
    }

    int ReadCount()
    {
        double count = 0;
        if (m_lines.NextInSection())
            m_lines.TakeNumbers({&count, 1});
        // Clamped before the cast, which is undefined for values outside the range of int: -3
        // becomes 0, and 1e12 becomes 2147483647. So large a count costs nothing, as the lists
        // grow with the lines that are really there.
        return static_cast<int>(std::clamp<double>(count, 0, std::numeric_limits<int>::max()));
    }

    /// Up to `count` lines, while the section lasts. False when `readLine` refused one.
    bool ReadLines(int count, std::string_view progressText, const std::function<bool()>& readLine)
    {
        Progress unseen;
        ProgressScope progress(count >= kLinesWorthProgress ? m_progress : unseen, kProgressSteps, progressText);
        // With 1000 lines a step is 10 lines; below 100 the maximum keeps the divisor from being
        // 0.
        const int linesPerStep = std::max(count / kProgressSteps, 1);
        for (int done = 0; done < count && m_lines.NextInSection(); ++done) {
            if (!readLine())
                return false;
            if (done % linesPerStep == 0)
                progress.Set(done / linesPerStep);
        }
        return true;
    }

    std::optional<Vector3> TakeVector()
    {
        double n[3];
        return m_lines.TakeNumbers(n) == 3 ? std::optional(Vector3(n[0], n[1], n[2])) : std::nullopt;
    }

    bool AreVertices(std::span<const double> indices)
    {
        // Compared as doubles, before the callers cast to int, so a huge index cannot overflow.
        // One bad index discards the whole mesh.
        const auto isVertex = [this](double index) { return index >= 0 && index < double(m_mesh.vertices.size()); };
        return std::ranges::all_of(indices, isVertex) || FailEmpty(UdoError::VertexOutOfRange);
    }

    bool ReadVertices()
    {
        if (!NextKind().value_or("").starts_with("VERTICES"))
            return Fail(UdoError::NoVertexSection);
        const int count = ReadCount();
        const auto readVertex = [this] {
            const auto vertex = TakeVector();
            if (vertex)
                m_mesh.vertices.push_back(*vertex);
            return vertex.has_value();
        };
        // A section that ends early passes if it gave two vertices: a count of 8 with 5 lines
        // leaves 5, and an index of 5 or more is refused later. A line without three numbers fails
        // at once.
        if (count < kMinVertices || !ReadLines(count, "Reading Vertices ...", readVertex) ||
            std::ssize(m_mesh.vertices) < kMinVertices)
            return FailEmpty(UdoError::NotEnoughVertices);
        // The sizes are compared first because a short section has already stopped on the next
        // header, and another step would skip it.
        if (std::ssize(m_mesh.vertices) == count && m_lines.NextInSection())
            Note(m_result.importStatus, UdoError::TooManyVertices);
        return true;
    }

    bool ReadEdges()
    {
        if (!NextKind().value_or("").starts_with("EDGES"))
            return FailEmpty(UdoError::NoEdgeSection);
        const int count = ReadCount();
        if (count < 1)
            return FailEmpty(UdoError::NotEnoughEdges);
        // The result is not needed, since the number of edges shows a refusal. After a bad index
        // the mesh is empty and that error is already noted, so `NotEnoughEdges` does not replace
        // it.
        ReadLines(count, "Reading Edges ...", [this] {
            double ends[2];
            if (m_lines.TakeNumbers(ends) < 2 || !AreVertices(ends))
                return false;
            m_mesh.edges.push_back({int32_t(ends[0]), int32_t(ends[1])});
            return true;
        });
        if (std::ssize(m_mesh.edges) < count)
            return Fail(UdoError::NotEnoughEdges);
        if (m_lines.NextInSection())
            Note(m_result.importStatus, UdoError::TooManyEdges);
        return true;
    }

    void ReadOptionalSections()
    {
        // Each branch must move past the header, or `NextKind` would return the same section
        // forever. A second vertex section starts another definition, even under the same name.
        for (std::optional<std::string> kind; (kind = NextKind()) && !kind->starts_with("VERTICES");) {
            if (kind->starts_with("FACES"))
                ReadFaces();
            else if (kind->starts_with("TEXTURE"))
                ReadMaterials();
            else if (kind->starts_with("TRANSFORMS"))
                ReadTransforms();
            else if (kind->starts_with("COLORS"))
                ReadColor();
            else
                m_lines.Next();
        }
    }

    void ReadFaces()
    {
        const int count = ReadCount();
        if (count < 1)
            return;
        // A repeated section replaces the faces of the one before.
        m_mesh.faces.clear();
        ReadLines(count, "Reading Faces ...", [this] {
            // The last corner starts as -1, the mark of a triangle. "0 1 2" leaves it so and three
            // indices are checked; "0 1 2 3" has all four checked.
            double corners[4] = {0, 0, 0, -1};
            if (m_lines.TakeNumbers(corners) < 3 || !AreVertices(std::span(corners).first(corners[3] == -1 ? 3 : 4)))
                return false;
            m_mesh.AddFace(int(corners[0]), int(corners[1]), int(corners[2]), int(corners[3]));
            return true;
        });
        m_mesh.ComputeNormals();
        if (std::ssize(m_mesh.faces) != count)
            Note(m_result.status, UdoError::NotEnoughFaces);
    }

    void ReadMaterials()
    {
        // Set as soon as the section is there, so an empty list differs from no section at all.
        m_result.materials = std::vector<UdoMaterial>();
        while (m_lines.NextInSection()) {
            if (!m_lines.TakeKeyword("USESTEXTURE"))
                continue;
            // The name must be taken before the keyword, which follows it on the line.
            if (std::string name = m_lines.TakeWord(); !name.empty())
                m_result.materials->push_back({std::move(name), m_lines.TakeKeyword("DEFINED")});
        }
    }

    void ReadTransforms()
    {
        while (m_lines.NextInSection()) {
            const std::string keyword = ToUpper(m_lines.TakeWord());
            // The last line of a kind wins; one without three numbers clears the value again.
            if (keyword.starts_with("SCALE"))
                m_result.scale = TakeVector();
            else if (keyword.starts_with("ROT"))
                m_result.rotation = TakeVector();
            else if (keyword.starts_with("TRANS"))
                m_result.translation = TakeVector();
        }
    }

    void ReadColor()
    {
        // Limits the value before the cast: 300 gives 255, -5 gives 0.
        const auto channel = [](double value) { return static_cast<int>(std::clamp(value, 0.0, 255.0)); };
        while (m_lines.NextInSection()) {
            if (const auto rgb = m_lines.TakeKeyword("RGB") ? TakeVector() : std::nullopt)
                m_result.color = MakeRGB(channel(rgb->x), channel(rgb->y), channel(rgb->z));
        }
    }

    UdoLines& m_lines;
    Progress& m_progress;
    std::string m_name;
    MeshData m_mesh;
    UdoDefinition m_result;
};

} // namespace

UdoDefinition ReadUdoDefinition(UdoLines& lines, Progress& progress)
{
    return DefinitionReader(lines, progress).Read();
}

} // namespace zelto
