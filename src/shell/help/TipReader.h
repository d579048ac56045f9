#pragma once

#include <QByteArray>
#include <QString>

namespace zelto {

struct Tip {
    QString heading; ///< Empty when the tip has none.
    QString text;
};

/// Reads the tips of "tips.txt" one after the other, round and round. A line that begins with "!"
/// is a heading, ";" a comment, "#" the end of a tip; an empty line ends a paragraph.
class TipReader {
public:
    /// Starts at the byte `position`, or at the beginning when that lies outside the content.
    TipReader(QByteArray content, qsizetype position);

    Tip Next();
    qsizetype GetPosition() const { return m_position; }

private:
    /// False when the content ended before the tip did.
    bool ReadUpToEndMark(Tip& tip);

    QByteArray m_content;
    qsizetype m_position;
};

} // namespace zelto
