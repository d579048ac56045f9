#include "enginehost/render/SceneTranslator.h"

#include "enginehost/render/FontRepair.h"
#include "enginehost/render/SceneFolder.h"
#include "enginehost/render/SceneTokens.h"
#include "enginehost/render/WorkFolder.h"
#include "extension/link/EngineContract.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/PovIncludeFolder.h"
#include "foundation/text/QtText.h"

#include <fmt/core.h>

#include <charconv>

namespace zelto {
namespace {

/// From this version on a scene without `assumed_gamma` counts as linear.
constexpr double kFirstLinearVersion = 3.7;
/// The most that povray reads between two quotes.
constexpr qsizetype kMaxLiteralBytes = 255;
/// Of those to be repaired, which takes some times their size.
constexpr qint64 kLargestFont = 1 << 26;
/// povray refuses more includes within each other, and more than some 190 questions.
constexpr int kDeepestInclude = 32;
constexpr std::size_t kMostQuestions = 100;
/// A macro of povray's own files that reads a string as POV-Ray text.
constexpr std::string_view kParsingMacro = "Parse_String";

/// Whether a file name follows that is only read. It may also follow other words, as may any text.
bool ReadsFile(std::string_view word)
{
    static constexpr std::string_view kWords[] = {"bmp", "df3", "exr", "gif", "hdr", "iff", "jpeg",
                                                  "pgm", "png", "pot", "ppm", "sys", "tga", "tiff"};
    return std::ranges::find(kWords, word) != std::end(kWords);
}

/// And neither a function nor an array.
bool IsVariable(std::string_view token, std::string_view text)
{
    const std::string_view rest = text.substr(std::size_t(token.data() - text.data()) + token.size());
    const std::size_t next = rest.find_first_not_of(" \t\r\n");
    return !IsString(token) && (next == std::string_view::npos || (rest[next] != '(' && rest[next] != '['));
}

/// Where the lights begin, or else the materials, with the objects behind them. An exported scene has headings there.
std::size_t FindObjects(std::string_view text)
{
    return std::min({text.find(engine::kLightsHeading), text.find(engine::kMaterialsHeading), text.size()});
}

QString Unquoted(std::string_view string)
{
    return QString::fromUtf8(string.data() + 1, qsizetype(string.size()) - 2).replace("\\\"", "\"");
}

std::optional<double> ToNumber(std::string_view token)
{
    double number = 0;
    if (std::from_chars(token.data(), token.data() + token.size(), number).ec != std::errc())
        return std::nullopt;
    return number;
}

} // namespace

SceneTranslator::SceneTranslator(const SceneFolder& folder, const WorkFolder& work) : m_folder(folder), m_work(work) {}

QString SceneTranslator::Translate(const QString& name)
{
    if (m_translated.contains(name)) {
        DigestUntranslated(name);
        return m_translated[name];
    }
    const bool isWritten = IsWritten(name); // and not just by its own text
    m_translated[name] = LinkIfNeeded(NameToRead(name));

    // What is not found here is povray's to find along its library path.
    const QString path = QFileInfo(m_folder.GetExported(), name).canonicalFilePath();
    const bool isNew = !m_copies.contains(path) && m_depth <= kDeepestInclude;
    const QByteArray text = isNew ? Read(path, m_toRead) : QByteArray();
    if (text.isNull()) {
        DigestUntranslated(name);
    } else {
        m_copies[path] = {}; // ends a circle of includes
        const bool isExported = !name.contains('/');
        if (!isExported)
            m_digest.BeginWhole();
        ++m_depth;
        m_copies[path] = TranslateText(name, {text.constData(), std::size_t(text.size())});
        --m_depth;
        if (!isExported)
            m_digest.EndWhole();
    }
    if (const QString copy = m_copies.value(path); !isWritten && !copy.isEmpty())
        m_translated[name] = copy;
    return m_translated[name];
}

QString SceneTranslator::TranslateText(const QString& name, std::string_view text)
{
    std::string copy;
    const char* copied = text.data();
    const auto replace = [&](std::string_view token, std::string_view replacement) {
        if (qint64(copy.size()) > m_toWrite)
            return;
        copy.append(copied, token.data()).append(replacement);
        copied = token.data() + token.size();
    };

    const char* objects = text.data() + FindObjects(text);
    SceneTokens tokens(text);
    for (std::string_view secondLast, previous, token; !(token = tokens.Next()).empty();) {
        if (token.data() > objects)
            m_digest.BeginObjects();
        if (previous != "include")
            m_digest.AddToken(token);
        else if (!IsString(token)) // a name that is put together
            m_digest.AddUnreadText(token);
        if (token == kParsingMacro)
            m_digest.NoteHiddenUse();
        if (IsSign(token))
            continue;
        if (previous == "version" && !m_version) {
            m_version = ToNumber(token);
        } else if (previous == "assumed_gamma") {
            m_gamma = ToNumber(token);
            m_gammaIsSrgb = token == "srgb";
        } else if (token == "hf_gray_16") {
            m_grayscale = true;
        } else if (previous == "hf_gray_16") {
            m_grayscale = token != "off" && token != "false" && token != "no" && ToNumber(token) != 0.0;
        } else if (token == "save_file") {
            m_savesFiles = true;
        } else if (previous == "load_file" && IsVariable(token, text) && !ReadsFile(token)) {
            if (const std::string choice = NameToLoad(token); choice != token)
                replace(token, choice);
        } else if (IsString(token) && !IsString(previous)) { // a string after a string is the text of a text object
            if (previous == "sys")
                replace(previous, "bmp");
            const QString file = Unquoted(token);
            if (previous == "save_file" || (secondLast == "fopen" && SceneTokens(tokens).Next() != "read"))
                m_written.insert(file);
            // Photons are loaded by another render than the one that saves them.
            const QString standIn = previous == "include"     ? Translate(file)
                                    : previous == "ttf"       ? RepairFont(file)
                                    : previous == "load_file" ? LinkIfNeeded(m_folder.NameFor(file))
                                    : ReadsFile(previous)     ? LinkIfNeeded(NameToRead(file))
                                                              : LinkIfNeeded(NoteFreeName(file));
            if (previous != "include")
                NoteFile(file);
            if (standIn != file)
                replace(token, '"' + standIn.toStdString() + '"');
        }
        secondLast = std::exchange(previous, token);
    }
    if (copy.empty())
        return {};

    copy.append(copied, text.data() + text.size());
    return WriteCopy(name, copy);
}

QByteArray SceneTranslator::Read(const QString& path, qint64 mostBytes)
{
    const QByteArray bytes = ReadWholeFile(path.toStdString(), mostBytes);
    m_toRead -= bytes.size();
    return bytes;
}

QString SceneTranslator::WriteCopy(const QString& name, std::string_view bytes)
{
    const auto size = qint64(bytes.size());
    if (size > m_toWrite)
        return {};
    m_toWrite -= size;
    QFile file(NewStandIn(name));
    const bool written = file.open(QIODevice::WriteOnly) && file.write(bytes.data(), size) == size && file.flush();
    return written ? file.fileName() : QString();
}

QString SceneTranslator::RepairFont(const QString& name)
{
    if (m_translated.contains(name))
        return m_translated[name];
    const QString path = QFileInfo(m_folder.PathOf(name)).canonicalFilePath();
    if (!m_copies.contains(path)) {
        const QByteArray repaired = WidenGlyphOffsets(Read(path, std::min(kLargestFont, m_toRead)));
        m_copies[path] =
            repaired.isEmpty() ? QString() : WriteCopy(name, {repaired.constData(), std::size_t(repaired.size())});
    }
    const QString copy = m_copies[path];
    return m_translated[name] = copy.isEmpty() ? LinkIfNeeded(NameToRead(name)) : copy;
}

QString SceneTranslator::LinkIfNeeded(const QString& name)
{
    if ((IsPlainFileName(name) && name.size() <= kMaxLiteralBytes) || !QFileInfo(m_folder.PathOf(name)).isFile())
        return name;
    const QString path =
        QDir::cleanPath(IsWritten(name) ? m_folder.GetCurrent().filePath(name) : m_folder.PathOf(name));
    if (!m_links.contains(path)) {
        const QString link = NewStandIn(name);
        m_links[path] = QFile::link(path, link) ? link : name;
    }
    return m_links[path];
}

const QString& SceneTranslator::NoteFreeName(const QString& name)
{
    if (!m_freeNames.contains(name)) {
        m_freeNames.insert(name);
        if (const QString exported = m_folder.NameFor(name);
            exported != name && IsPlainFileName(name) && exported.size() <= kMaxLiteralBytes)
            m_loadable.emplace_back(name.toStdString(), exported.toStdString());
    }
    return name;
}

/// povray looks for photons in its current folder only. POV-Ray text that gives the path of the exported file if that
/// is the variable's name, and else its value.
std::string SceneTranslator::NameToLoad(std::string_view variable)
{
    m_questions += m_loadable.size();
    if (m_questions > kMostQuestions)
        return std::string(variable);
    std::string choice, end;
    for (const auto& [name, exported] : m_loadable) {
        choice += fmt::format("#if (strcmp({}, \"{}\") = 0) \"{}\" #else ", variable, name, exported);
        end += " #end";
    }
    return choice.append(variable) + end;
}

/// What the scene has written itself povray finds before all others.
QString SceneTranslator::NameToRead(const QString& name) const
{
    return IsWritten(name) ? name : m_folder.NameFor(name);
}

/// By the scene, perhaps anew before it is read.
bool SceneTranslator::IsWritten(const QString& name) const
{
    return m_folder.IsOwn() &&
           (m_written.contains(name) || m_folder.PathOf(name) != m_folder.GetExported().filePath(name));
}

/// The path of that include file if it is one of povray's own, and no other can be meant.
QString SceneTranslator::FindShipped(const QString& name) const
{
    const QString folder = ToQString(FindPovIncludeFolder());
    if (folder.isEmpty() || name.startsWith(folder))
        return folder.isEmpty() ? QString() : name;
    const bool mayBeOther = m_written.contains(name) || m_folder.GetExported().exists(name);
    return !mayBeOther && QFile::exists(folder + name) ? folder + name : QString();
}

/// An include file that povray finds along its library path, or that was read before.
void SceneTranslator::DigestUntranslated(const QString& name)
{
    const QString shipped = m_digest.IsInObjects() ? FindShipped(name) : QString();
    if (!shipped.isEmpty())
        return DigestShipped(shipped);
    m_digest.AddUnreadText(name.toStdString());
    NoteFile(name);
}

/// One of povray's own files, with all that it includes, each once. Some use names that a scene may declare.
void SceneTranslator::DigestShipped(const QString& path)
{
    m_digest.BeginWhole();
    QStringList paths{path};
    for (qsizetype index = 0; index < paths.size(); ++index) {
        const QByteArray text = Read(paths[index], m_toRead);
        if (text.isNull())
            m_digest.NoteHiddenUse();
        SceneTokens tokens({text.constData(), std::size_t(text.size())});
        for (std::string_view previous, token; !(token = tokens.Next()).empty(); previous = token) {
            m_digest.AddToken(token);
            if (previous != "include")
                continue;
            const QString name = Unquoted(token);
            if (!IsString(token)) { // it stands for a file that the scene names
                m_digest.NoteHiddenUse();
            } else if (const QString next = FindShipped(name); !next.isEmpty()) {
                if (!paths.contains(next))
                    paths << next;
            } else if (m_folder.GetExported().exists(name)) {
                m_digest.NoteHiddenUse();
                NoteFile(name);
            }
        }
    }
    m_digest.EndWhole();
}

void SceneTranslator::NoteFile(const QString& name)
{
    if (!m_stamps.contains(name))
        m_stamps[name] = SceneDigest::StampOf(QFileInfo(m_folder.GetExported(), name));
    m_digest.AddStamp(m_stamps[name]);
}

QString SceneTranslator::NewStandIn(const QString& name)
{
    const QString extension = QFileInfo(name).suffix();
    const QString standIn =
        m_work.PathOf(QString("file%1.%2").arg(m_originals.size()).arg(IsPlainFileName(extension) ? extension : ""));
    QFile::remove(standIn); // an earlier translation's, which may be a link to the user's file
    m_originals[standIn] = name;
    return standIn;
}

DisplayCurve SceneTranslator::GetDisplayCurve() const
{
    if (m_gamma && *m_gamma > 0)
        return DisplayCurve(*m_gamma);
    if (!m_gammaIsSrgb && m_version >= kFirstLinearVersion)
        return DisplayCurve(1.0);
    return DisplayCurve(std::nullopt);
}

QString SceneTranslator::RestoreNames(QString message) const
{
    for (auto [standIn, original] : m_originals.asKeyValueRange())
        message.replace(standIn, original);
    return message.remove(m_folder.GetLink() + '/');
}

} // namespace zelto
