#pragma once

#include "materials/text/CIOImpl.h"

#include <fmt/core.h>

#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace zelto {

/// The text channel of the materials: lines end in CR LF. After a failure every operation does nothing and fails.
///
/// It reads lines of blank-separated tokens with at most one 'quoted string' and a ";" comment, under [sections].
class CTextStream {
public:
    CTextStream() = default;
    /// Takes a back end that is open.
    explicit CTextStream(std::unique_ptr<CIOImpl> backEnd);

    /// Closes what was open, as every opening does.
    bool OpenMemoryWrite();
    /// False when not everything could be written.
    bool Close();

    /// What was written to memory; good until the next write.
    std::string_view GetBuffer() const { return m_backEnd ? m_backEnd->GetBuffer() : std::string_view(); }

    bool WriteString(std::string_view text);
    template <typename... Args>
    bool Printf(fmt::format_string<Args...> format, Args&&... args)
    {
        return WriteString(fmt::format(format, std::forward<Args>(args)...));
    }
    bool WriteLine(std::string_view text = {}) { return WriteString(text) && WriteString("\n"); }
    bool WriteDouble(double value) { return Printf("{:f} ", value); }
    bool WriteLong(int value) { return Printf("{} ", value); }
    /// With a printf format. One that does not hold exactly one conversion for such a number fails the stream.
    bool WriteDouble(double value, std::string_view format);
    bool WriteLong(int value, std::string_view format);

    // ---- Called by no program so far.

    bool OpenFileRead(const std::string& path);
    bool OpenFileWrite(const std::string& path, bool append);
    bool OpenMemoryRead(std::string_view bytes);
    /// Whatever is opened from now on passes through a `CIOKeyFilter`.
    void SetFilter(std::string key) { m_filterKey = std::move(key); }

    bool IsOk() const { return m_ok; }

    bool WriteNewlines(size_t count) { return WriteString(std::string(count, '\n')); }
    bool WriteQuoted(std::string_view text) { return Printf("'{}' ", text); }
    bool WriteEntry(std::string_view value, std::string_view key) { return Printf("{} {}\n", key, value); }
    bool WriteSection(std::string_view name) { return Printf("[{}]\n", name); }

    /// A nesting depth that is kept for the caller; it has no effect on the text.
    int GetDepth() const { return m_depth; }
    void SetDepth(int depth) { m_depth = depth; }
    void PushDepth(int depth) { m_pushedDepth = std::exchange(m_depth, depth); }
    /// Returns the depth and goes back to the one before the latest push, however often it is called.
    int PopDepth() { return std::exchange(m_depth, m_pushedDepth); }

    /// Only a carriage return ends a line. Past the last line the stream fails.
    bool ReadNextLine(bool skipEmpty);
    /// Each takes the line's next token; when there is none the stream fails.
    bool ReadToken(std::string& upperCased);
    bool ReadTokenCased(std::string& token);
    bool ReadDouble(double& value);
    bool ReadLong(int& value);
    bool ReadPercent(double& fraction);
    /// A token such as "3.1.5".
    bool ReadVersion(int& major, int& minor, int& patch);
    bool ReadQuoted(std::string& text) const;
    /// The line without its comment and its quoted string.
    const std::string& GetCasedLine() const { return m_read.casedLine; }

    bool IsEof() const { return m_read.eof; }
    bool AtSectionOrEof() const { return m_read.eof || m_read.rawLine.starts_with('['); }
    /// Stays on, or moves to, a section's head line.
    bool ReadSection(std::string& name, bool keepCase);
    bool FindSection(std::string_view name);

private:
    struct ReadState {
        std::optional<std::string> text;
        size_t nextLine = 0;
        std::string rawLine;
        std::string casedLine;
        std::string quoted;
        size_t nextToken = 0;
        bool eof = false;
    };

    CIOImpl& Adopt(std::unique_ptr<CIOImpl> backEnd);
    bool ReadLine();
    void TakeQuotedString();

    std::unique_ptr<CIOImpl> m_backEnd;
    std::optional<std::string> m_filterKey;
    bool m_ok = false;
    int m_depth = 0;
    int m_pushedDepth = 0;
    ReadState m_read;
};

} // namespace zelto
