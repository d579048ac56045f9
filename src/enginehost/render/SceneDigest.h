#pragma once

#include <QByteArray>

#include <cstdint>
#include <string_view>
#include <unordered_map>

class QFileInfo;

namespace zelto {

/// Tells whether two renders are of the same scene, without delaying the start of a large one. Texts with the same
/// tokens have the same digest. So have two exported scenes that Undo has made of one: it may bring an object back at
/// another place, where it may be declared by another name, and leaves materials that nothing uses.
class SceneDigest {
public:
    void AddToken(std::string_view token);
    /// What `StampOf` says of a file that the last token names.
    void AddStamp(std::uint64_t stamp);
    /// Of its size and time; 0 when there is no such file.
    static std::uint64_t StampOf(const QFileInfo& file);
    /// An include file of which no tokens come.
    void AddUnreadText(std::string_view name);
    /// Something that is not read may use whatever the scene declares.
    void NoteHiddenUse() { m_mayUseAll |= m_isInObjects; }

    /// From here on statements may stand in any order, and one that only declares a name counts in place of that name.
    void BeginObjects() { m_isInObjects = true; }
    bool IsInObjects() const { return m_isInObjects; }
    /// What comes until `EndWhole` is one statement. Its braces need not match, as some depend on an "#if".
    void BeginWhole();
    void EndWhole();

    /// After the last token.
    QByteArray Finish();

private:
    struct Statement {
        std::uint64_t sum = 0;
        std::uint64_t name = 0; ///< That it declares; not in the sum.
        int length = 0;
        int depth = 0; ///< Of braces, and of directives that last until "#end".
        bool isInclude = false;
        bool isDeclaration = false; ///< And no more than that, so far.
        bool isClosed = false;
        char last = ' '; ///< The beginning of its last token.
    };

    std::uint64_t MeaningOf(std::string_view word);
    void TakeDirective(std::string_view word);
    void TakeSign(char sign);
    void Close();
    void EndStatement();

    std::uint64_t m_ordered = 0; // all before the objects, and what comes after too many words
    bool m_isInObjects = false;
    int m_wholes = 0;                                            // within each other
    Statement m_statement;                                       // as far as it is read
    std::uint64_t m_statements = 0;                              // their sum
    std::uint64_t m_declarations = 0;                            // the sum of those that count where they are used
    bool m_mayUseAll = false;                                    // in a text that isn't read
    std::unordered_map<std::uint64_t, std::uint64_t> m_meanings; // of all words so far; 0 for one that isn't declared
};

} // namespace zelto
