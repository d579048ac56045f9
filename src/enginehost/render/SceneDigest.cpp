#include "enginehost/render/SceneDigest.h"

#include <QDateTime>
#include <QFileInfo>

#include <algorithm>
#include <functional>
#include <utility>

namespace zelto {
namespace {

constexpr std::string_view kLongDirectives[] = {"for", "if", "ifdef", "ifndef", "macro", "switch", "while"};
/// Where the brace stands in "#declare Ball = sphere {".
constexpr int kDeclaredBlockAt = 6;
/// Far more than an exported scene has. Hostile ones would take the memory.
constexpr std::size_t kMostWords = 1 << 20;

/// The same in every run, and much faster than what is safe against forgers.
std::uint64_t Hash(std::string_view text)
{
    return std::hash<std::string_view>()(text);
}

std::uint64_t Mix(std::uint64_t sum, std::uint64_t next)
{
    constexpr std::uint64_t kOddFactor = 0x9E3779B97F4A7C15;
    const std::uint64_t product = (sum ^ next) * kOddFactor;
    return product ^ product >> 32;
}

bool IsLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
}

} // namespace

void SceneDigest::AddToken(std::string_view token)
{
    std::uint64_t value = Hash(token);
    const bool isFull = m_meanings.size() >= kMostWords;
    m_mayUseAll |= isFull;
    if (!m_isInObjects || isFull) {
        m_ordered = Mix(m_ordered, value);
        if (IsLetter(token[0]) && !isFull)
            MeaningOf(token);
        return;
    }

    Statement& statement = m_statement;
    if (statement.isClosed && statement.isDeclaration && token == "texture") { // a further layer
        statement.isClosed = false;
        statement.length = kDeclaredBlockAt - 2;
    } else if (statement.isClosed || (statement.depth == 0 && token == "#")) {
        EndStatement();
        statement.isDeclaration = token == "#";
    }
    ++statement.length;
    const char last = std::exchange(statement.last, token[0]);
    if (last == '#' && m_wholes == 0)
        TakeDirective(token);
    else if (statement.isDeclaration && statement.length == 3)
        statement.name = std::exchange(value, 0);
    else if (IsLetter(token[0]))
        value = MeaningOf(token);
    else if (m_wholes == 0)
        TakeSign(token[0]);
    statement.sum = Mix(statement.sum, value);
}

void SceneDigest::AddStamp(std::uint64_t stamp)
{
    std::uint64_t& sum = m_isInObjects ? m_statement.sum : m_ordered;
    sum = Mix(sum, stamp);
}

std::uint64_t SceneDigest::StampOf(const QFileInfo& file)
{
    return file.isFile()
               ? Mix(Mix(0, std::uint64_t(file.size())), std::uint64_t(file.lastModified().toMSecsSinceEpoch()))
               : 0;
}

void SceneDigest::AddUnreadText(std::string_view name)
{
    AddToken("include");
    AddStamp(Hash(name));
    m_statement.isClosed = m_statement.depth == 0;
    NoteHiddenUse();
}

void SceneDigest::BeginWhole()
{
    if (m_statement.depth == 0)
        EndStatement();
    ++m_statement.depth;
    ++m_wholes;
}

void SceneDigest::EndWhole()
{
    --m_wholes;
    Close();
}

QByteArray SceneDigest::Finish()
{
    EndStatement();
    const std::uint64_t sum = Mix(m_ordered, m_statements + (m_mayUseAll ? m_declarations : 0));
    return QByteArray::number(qulonglong(sum), 16);
}

std::uint64_t SceneDigest::MeaningOf(std::string_view word)
{
    const std::size_t end = std::min(word.find('.'), word.size()); // as in "Place.x"
    const std::uint64_t meaning = m_meanings[Hash(word.substr(0, end))];
    return meaning == 0 ? Hash(word) : Mix(meaning, Hash(word.substr(end)));
}

void SceneDigest::TakeDirective(std::string_view word)
{
    Statement& statement = m_statement;
    if (std::ranges::find(kLongDirectives, word) != std::end(kLongDirectives))
        ++statement.depth;
    else if (word == "end")
        Close();
    else if (word == "include" && statement.length == 2)
        statement.isInclude = statement.isClosed = true; // its text comes in its place
    statement.isDeclaration &= word == "declare" && statement.length == 2;
}

void SceneDigest::TakeSign(char sign)
{
    Statement& statement = m_statement;
    statement.isDeclaration &= statement.length != 4 || sign == '=';
    if (sign == '{')
        statement.isDeclaration &= statement.depth++ > 0 || statement.length == kDeclaredBlockAt;
    else if (sign == '}')
        Close();
    else if (sign == ';' && statement.depth == 0)
        statement.isClosed = true;
}

void SceneDigest::Close()
{
    m_statement.depth = std::max(m_statement.depth - 1, 0);
    m_statement.isClosed = m_statement.depth == 0;
}

void SceneDigest::EndStatement()
{
    const Statement ended = std::exchange(m_statement, {});
    if (ended.length == 0 || ended.isInclude)
        return;
    const std::uint64_t named = Mix(ended.sum, ended.name);
    if (!ended.isClosed || !ended.isDeclaration) {
        m_statements += named;
        return;
    }
    const auto [meaning, isNew] = m_meanings.try_emplace(ended.name);
    if (!isNew) // a macro that names it sees what it means now
        m_statements += Mix(named, meaning->second);
    meaning->second = ended.sum;
    m_declarations += named;
}

} // namespace zelto
