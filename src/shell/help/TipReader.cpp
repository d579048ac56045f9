/*
 * Walks through content held in memory by a byte offset, gives out one tip for each call and
 * begins again after the end.
 */
#include "shell/help/TipReader.h"

namespace zelto {

// Checks against the member, as the parameter has been moved from by then. The end itself is
// allowed: Next then wraps around.
TipReader::TipReader(QByteArray content, qsizetype position)
    : m_content(std::move(content)), m_position(position >= 0 && position <= m_content.size() ? position : 0)
{
}

Tip TipReader::Next()
{
    const bool startedAtTop = m_position == 0;
    Tip tip;
    // A start at the top always returns, even with an empty tip, so content without tips cannot
    // recurse forever.
    if (ReadUpToEndMark(tip) || startedAtTop || !tip.text.trimmed().isEmpty())
        return tip;

    // Nothing but blank lines and comments stood behind the last tip.
    m_position = 0;
    return Next();
}

bool TipReader::ReadUpToEndMark(Tip& tip)
{
    while (m_position < m_content.size()) {
        const qsizetype newline = m_content.indexOf('\n', m_position);
        const qsizetype end = newline < 0 ? m_content.size() : newline + 1;
        const QString line =
            QString::fromUtf8(m_content.sliced(m_position, end - m_position)).remove('\r').remove('\n');
        m_position = end;

        if (line.startsWith('#'))
            return true;
        if (line.startsWith('!'))
            tip.heading = line.sliced(1);
        else if (line.trimmed().isEmpty())
            tip.text += "\n\n";
        else if (!line.startsWith(';'))
            tip.text += line + ' ';
    }
    return false;
}

} // namespace zelto
