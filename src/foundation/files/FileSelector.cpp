#include "foundation/files/FileSelector.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/SystemFonts.h"
#include "foundation/settings/RegistryKey.h"

#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <utility>

namespace zelto {

namespace {

/// How long the system's folders are left alone after a search in vain.
constexpr std::chrono::seconds kMissingFontPause{2};

/// Every file of that name in the folders, each once.
std::vector<std::string> FindAll(const std::vector<std::string>& folders, std::string_view name)
{
    std::vector<std::string> paths;
    for (const std::string& folder : folders) {
        const std::string path = FindFileNoCase(folder, name);
        const auto isSameFile = [&path](const std::string& other) {
            std::error_code ignored;
            return std::filesystem::equivalent(path, other, ignored);
        };
        if (!path.empty() && std::ranges::none_of(paths, isSameFile))
            paths.push_back(path);
    }
    return paths;
}

} // namespace

FileSelector::FileSelector(const GlobalState& state, UserInterface& user) : m_user(user)
{
    for (const int id : FileSelectorType::BuiltInIds())
        AddType(FileSelectorType(id, state));
}

FileSelector::~FileSelector()
{
    for (const FileSelectorType& kind : m_kinds)
        kind.Save();
}

void FileSelector::AddType(FileSelectorType kind)
{
    if (RegistryKey key; key.Open(kind.SettingsPath()))
        kind.Load(key);
    m_kinds.push_back(std::move(kind));
}

FileSelectorType* FileSelector::GetType(int id)
{
    return const_cast<FileSelectorType*>(std::as_const(*this).GetType(id));
}

const FileSelectorType* FileSelector::GetType(int id) const
{
    const auto kind = std::ranges::find(m_kinds, id, &FileSelectorType::id);
    return kind != m_kinds.end() ? &*kind : nullptr;
}

std::string FileSelector::GetTypeName(int id) const
{
    const FileSelectorType* kind = GetType(id);
    return kind ? kind->name : "";
}

std::string FileSelector::ResolveFile(int kindId, std::string_view name) const
{
    const FileSelectorType* kind = GetType(kindId);
    if (!kind || name.empty() || !GetFolder(name).empty())
        return std::string(name);

    const std::string path =
        kindId == FileKind::TrueTypeFont ? FindFont(*kind, std::string(name)) : FindInFolders(*kind, name);
    return path.empty() ? std::string(name) : path;
}

std::string FileSelector::FindFont(const FileSelectorType& kind, const std::string& name) const
{
    if (const auto folders = kind.SearchFolders(); std::exchange(m_fontFolders, folders) != folders)
        m_fonts.clear();
    KnownFont font = m_fonts[name];
    if (!font.path.empty() && FileExists(font.path))
        return font.path;

    const auto now = std::chrono::steady_clock::now();
    const bool mayBeInstalled = !font.path.empty() || now - font.searched > kMissingFontPause;
    font.path = FindInFolders(kind, name);
    if (font.path.empty() && mayBeInstalled)
        font = {FindSystemFont(name), now};
    return (m_fonts[name] = font).path;
}

std::string FileSelector::FindInFolders(const FileSelectorType& kind, std::string_view name) const
{
    const auto paths = FindAll(kind.SearchFolders(), name);
    if (paths.size() < 2)
        return paths.empty() ? std::string() : paths.front();

    if (!m_choices.contains(paths)) {
        const auto question = fmt::format("The file \"{}\" lies in several folders. Which one is meant?", name);
        m_choices[paths] = m_user.ChoosePath(question, paths).value_or(0);
    }
    return paths.at(m_choices[paths]);
}

bool FileSelector::PromptForFilename(std::string& name, const FilePrompt& prompt, FileFlags flags)
{
    FileSelectorType* kind = GetType(prompt.kind);
    if (!kind)
        return false;
    if (prompt.dialog == FileDialog::Save)
        flags |= SaveDialog;

    const std::string start = GetFolder(name).empty() ? kind->lastFolder + name : name;
    const auto chosen = m_user.AskFile(prompt.title, *kind, start, flags);
    if (!chosen)
        return false;
    name = *chosen;
    kind->lastFolder = GetFolder(name);
    return true;
}

bool FileSelector::PromptForFilename(std::string& name, int kind, FileDialog dialog, FileFlags flags)
{
    return PromptForFilename(name, FilePrompt{"Browse for File", kind, dialog}, flags);
}

} // namespace zelto
