#pragma once

#include "enginehost/render/DisplayCurve.h"
#include "enginehost/render/SceneDigest.h"

#include <QHash>
#include <QSet>

#include <optional>
#include <string>
#include <vector>

namespace zelto {

class SceneFolder;
class WorkFolder;

/// Makes a scene that was written for POV-Ray on Windows readable for the povray here, without
/// touching the user's files: the image type `sys` becomes `bmp`, and a file whose name is not
/// ASCII, or too long, is reached through a link. A font that the povray here misreads gives way to a copy. Lines keep
/// their numbers.
class SceneTranslator {
public:
    /// For a povray that runs in `folder`. Copies and links go into `work`.
    SceneTranslator(const SceneFolder& folder, const WorkFolder& work);

    /// The name to give povray for this scene or include file: the same one when nothing in it, or
    /// in what it includes, had to change.
    QString Translate(const QString& name);

    /// The curve that the translated scene asks for.
    DisplayCurve GetDisplayCurve() const;
    /// The scene asks for a picture of 16-bit greys, in a way that the povray here passes over.
    bool WantsGrayscale() const { return m_grayscale; }
    /// The scene saves photons or radiosity, and povray would hardly tell when it can't.
    bool SavesFiles() const { return m_savesFiles; }
    /// The files that it may write, as far as its text tells.
    const QSet<QString>& GetWrittenNames() const { return m_savesFiles ? m_freeNames : m_written; }
    /// Of all that was exported for the scene, and read here or named there. What it wrote itself follows from that.
    QByteArray FinishDigest() { return m_digest.Finish(); }
    /// One of povray's messages, with the names that the user knows.
    QString RestoreNames(QString message) const;

private:
    /// A copy's name, or nothing when it would be the same.
    QString TranslateText(const QString& name, std::string_view text);
    QByteArray Read(const QString& path, qint64 mostBytes);
    QString WriteCopy(const QString& name, std::string_view bytes);
    QString RepairFont(const QString& name);
    QString LinkIfNeeded(const QString& name);
    const QString& NoteFreeName(const QString& name);
    std::string NameToLoad(std::string_view variable);
    QString NameToRead(const QString& name) const;
    bool IsWritten(const QString& name) const;
    QString FindShipped(const QString& name) const;
    void DigestUntranslated(const QString& name);
    void DigestShipped(const QString& path);
    void NoteFile(const QString& name);
    QString NewStandIn(const QString& name);

    /// Of texts and fonts. What exceeds it, povray gets as it is.
    static constexpr qint64 kMostBytes = 1 << 30;

    const SceneFolder& m_folder;
    const WorkFolder& m_work;
    qint64 m_toRead = kMostBytes;
    qint64 m_toWrite = kMostBytes;
    int m_depth = 0;                      // of includes
    QHash<QString, QString> m_translated; // by the names in the scene
    QHash<QString, QString> m_copies;     // by the canonical paths of what was read; empty where none is needed
    QHash<QString, QString> m_links;      // by the paths that they lead to
    QHash<QString, QString> m_originals;  // by their stand-ins
    std::optional<double> m_version;
    std::optional<double> m_gamma;
    bool m_gammaIsSrgb = false;
    bool m_grayscale = false;
    bool m_savesFiles = false;
    SceneDigest m_digest;
    QHash<QString, std::uint64_t> m_stamps; // of the files that it names
    QSet<QString> m_freeNames;              // those of which it is not known that they are only read
    QSet<QString> m_written;                // by the text so far
    std::vector<std::pair<std::string, std::string>> m_loadable; // free names of exported files, and where these lie
    std::size_t m_questions = 0;                                 // that were written into copies
};

} // namespace zelto
