#include "enginehost/render/PovrayMessages.h"

namespace zelto {
namespace {

constexpr char kOutputFile[] = "  Output file...";
constexpr qsizetype kLineWidth = 80;
constexpr qsizetype kKeptMessages = 24;
constexpr qsizetype kFailureMessages = 4;

std::optional<QRect> ParseRegion(const QString& message)
{
    static const QRegularExpression kPattern(
        R"(Image resolution\.+\d+ by \d+ \(rows (\d{1,7}) to (\d{1,7}), columns (\d{1,7}) to (\d{1,7})\))");
    const QRegularExpressionMatch match = kPattern.match(message);
    if (!match.hasMatch())
        return std::nullopt;
    const auto number = [&](int index) { return match.captured(index).toInt() - 1; };
    return QRect(QPoint(number(3), number(1)), QPoint(number(4), number(2)));
}

/// povray also calls its remarks on old keywords and the like errors. What stopped it is the last that names a line,
/// and before it on that line what it could not find.
void DropRemarks(QStringList& errors)
{
    static const QRegularExpression kPlace(R"(^File '.*?' line \d+\D)");
    const QStringList placed = errors.filter(kPlace);
    const QString last = placed.isEmpty() ? QString() : placed.last();
    const QString place = kPlace.match(last).captured();
    errors.removeIf([&](const QString& error) {
        return error.contains(kPlace) && error != last && !(error.startsWith(place) && error.contains(": Cannot "));
    });
}

} // namespace

QStringList PovrayMessages::Feed(QByteArrayView bytes)
{
    QByteArrayList pieces = m_pending.append(bytes).split('\n');
    m_pending = pieces.takeLast();
    m_pending.remove(0, m_pending.lastIndexOf('\r', -2) + 1);

    QStringList lines;
    for (const QByteArray& piece : pieces) {
        lines << QString::fromUtf8(piece).section('\r', -1, -1, QString::SectionSkipEmpty);
        TakeLine(lines.last());
    }
    return lines;
}

// povray wraps between words and indents the rest by one blank, or cuts a long word at the margin.
void PovrayMessages::TakeLine(const QString& line)
{
    static const QRegularExpression kWrapped("^ \\S");
    static const QRegularExpression kPicture(".*/([^/,]+),");
    static const QRegularExpression kMessageStart("^(File '|Fatal error|(Possible )?Parse |Render failed|  )");

    const bool continues = line.contains(kWrapped) || (m_lastLineWasFull && !line.contains(kMessageStart));
    if (continues && !m_latest.isEmpty())
        m_latest.last() += line;
    else if (!line.trimmed().isEmpty())
        m_latest << line;
    m_lastLineWasFull = line.size() == kLineWidth;

    if (m_latest.size() > kKeptMessages)
        m_latest.removeFirst();
    if (m_latest.isEmpty())
        return;
    if (!m_region)
        m_region = ParseRegion(m_latest.last());
    if (!m_latest.last().startsWith(kOutputFile)) // a message may be very long
        return;
    if (const QRegularExpressionMatch match = kPicture.match(m_latest.last()); match.hasMatch())
        m_picture = match.captured(1);
}

QStringList PovrayMessages::GetFailure() const
{
    static const QRegularExpression kError("Parse Error|^Photon Error|^Fatal error");
    static const QRegularExpression kFatal("(?<!Possible )Parse Error|^Fatal error");
    static const QRegularExpression kTelling("^(?!Render failed|\\S*povray[: ]|----|====)");

    QStringList failure = m_latest.filter(kError);
    DropRemarks(failure);
    if (failure.filter(kFatal).isEmpty()) {
        // Trouble with an option or an output file: the lines after the last table.
        failure.clear();
        for (auto line = m_latest.rbegin(); line != m_latest.rend() && !line->startsWith(' '); ++line)
            failure.prepend(*line);
        failure = failure.filter(kTelling);
        failure.removeDuplicates();
    }
    return failure.last(std::min(failure.size(), kFailureMessages));
}

} // namespace zelto
