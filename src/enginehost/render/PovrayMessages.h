#pragma once

#include <QRect>
#include <QRegularExpression>
#include <QStringList>

#include <optional>

namespace zelto {

/// Makes sense of what povray prints.
class PovrayMessages {
public:
    /// Takes the next bytes, cut anywhere; returns the lines that they complete, without the
    /// progress counters that a terminal would overwrite.
    QStringList Feed(QByteArrayView bytes);

    /// Among the latest messages, whose lines are whole again.
    bool HasLatest(const QRegularExpression& pattern) const { return !m_latest.filter(pattern).isEmpty(); }
    /// The pixels that will be rendered, counted from 0, once povray has told.
    std::optional<QRect> GetRegion() const { return m_region; }
    /// The name of the file that povray will write the picture to. Of an animation, the frame that it is at.
    const QString& GetPicture() const { return m_picture; }
    /// Why povray gave up, one message an entry. Only for a render that failed: povray also prints
    /// errors that it gets over.
    QStringList GetFailure() const;

private:
    void TakeLine(const QString& line);

    QByteArray m_pending;
    QStringList m_latest; // with wrapped lines joined again
    bool m_lastLineWasFull = false;
    std::optional<QRect> m_region;
    QString m_picture;
};

} // namespace zelto
