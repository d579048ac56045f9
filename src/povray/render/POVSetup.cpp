/*
 * Compares POV-Ray's settings, some in an ini file and some under a registry key, with what the
 * modeller needs, and writes those that differ. NeedsChanges must run first: it fills the rows and
 * finds the editor's key, and Apply writes only what the rows mark for change. Between the two a
 * caller can clear or set a mark through GetRow. The library and path settings are numbered lists,
 * searched slot by slot.
 */
#include "povray/render/POVSetup.h"

#include "extension/ZeltoCtrl.h"
#include "extension/link/EngineContract.h"
#include "foundation/files/Paths.h"
#include "foundation/files/ProfileFile.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"

#include <QDir>

#include <algorithm>

namespace zelto {
namespace {

constexpr char kVersionKey[] = "SOFTWARE\\POV-Ray\\CurrentVersion\\Windows";
constexpr char kLoadErrorFile[] = "AutoLoadErrorFile";
constexpr char kShowParseMessages[] = "ShowParseMessages";

constexpr const char* kPathSections[] = {"Permitted Input Paths", "Permitted Output Paths"};
constexpr int kLastPath = 31;
/// Lets one installed settings file serve every user.
constexpr char kAnyHome[] = "%ZELTOHOME%";

std::string PathKey(int number)
{
    return std::to_string(number);
}

void SetFirstFree(ProfileFile& ini, const char* section, std::string (*keyOf)(int), int first, int last,
                  const std::string& value)
{
    for (int number = first; number <= last; ++number) {
        // Existing entries are not overwritten: with slots 1 and 2 taken the value goes to 3, and
        // with no slot free nothing is written.
        if (ini.Get(section, keyOf(number)).empty())
            return ini.Set(section, keyOf(number), value);
    }
}

} // namespace

POVSetup::POVSetup(std::string iniPath, std::string libraryPath, std::string homeFolder)
    : m_iniPath(std::move(iniPath)), m_libraryPath(std::move(libraryPath)), m_homeFolder(std::move(homeFolder))
{
}

bool POVSetup::NeedsChanges()
{
    // Rows whose file or key is missing keep these defaults, so they count as unknown and ask for
    // no change.
    m_rows = {};
    CheckRegistry();
    if (FileExists(m_iniPath)) {
        ProfileFile ini(m_iniPath);
        Note(SingleInstance, ini.Get(engine::kOneInstance.section, engine::kOneInstance.key, "0") != "0");
        Note(Extensions, ini.Get(engine::kUseExtensions.section, engine::kUseExtensions.key, "0") != "0");
        Note(Library, CheckLibrary(ini));
        Note(Paths, std::ranges::all_of(kPathSections, [&](const char* section) { return PermitsHome(ini, section); }));
        // CheckLibrary may have removed entries, and this is what puts the removals on disk, even
        // if Apply is not called.
        ini.Save();
    }
    return std::ranges::any_of(m_rows, &RowState::change);
}

bool POVSetup::Apply()
{
    ProfileFile ini(m_iniPath);
    if (m_rows[SingleInstance].change)
        ini.Set(engine::kOneInstance.section, engine::kOneInstance.key, "1");
    if (m_rows[Extensions].change)
        ini.Set(engine::kUseExtensions.section, engine::kUseExtensions.key, "1");
    if (m_rows[Library].change) {
        SetFirstFree(ini, engine::kUseExtensions.section, engine::ExtensionKey, engine::kFirstExtension,
                     engine::kLastExtension, m_libraryPath);
    }
    for (const char* section : kPathSections) {
        // The one row stands for both sections, so each is checked again; one that already permits
        // the folder gets no second entry.
        if (m_rows[Paths].change && !PermitsHome(ini, section))
            SetFirstFree(ini, section, PathKey, 1, kLastPath, m_homeFolder);
    }
    ApplyToRegistry();
    return ini.Save();
}

void POVSetup::Note(Row row, bool right)
{
    m_rows[row] = {.known = true, .right = right, .change = !right};
}

void POVSetup::CheckRegistry()
{
    RegistryKey key;
    if (!key.Open(kVersionKey))
        return;
    std::string version;
    key.ReadString("VersionNo", version);
    // The key's name has no trailing letter: a version "3.5c" leads to the folder V3.5. One letter
    // at most is dropped.
    if (!version.empty() && QChar::isLetter(char32_t(version.back())))
        version.pop_back();
    m_editorKey = fmt::format("SOFTWARE\\POV-Ray\\V{}\\POV-Edit", version);

    const bool hasEditor = key.Open(m_editorKey);
    int loadsErrorFile = 0;
    int showsMessages = 0;
    if (hasEditor) {
        key.ReadDword(kLoadErrorFile, loadsErrorFile);
        key.ReadDword(kShowParseMessages, showsMessages);
    }
    // Without an editor key both rows come out right, so nothing is asked for that could not be
    // written.
    Note(NoErrorFile, !loadsErrorFile);
    Note(ParseMessages, !hasEditor || showsMessages);
}

void POVSetup::ApplyToRegistry() const
{
    RegistryKey key;
    if (m_editorKey.empty() || !key.Open(m_editorKey))
        return;
    if (m_rows[NoErrorFile].change)
        key.WriteDword(kLoadErrorFile, 0);
    if (m_rows[ParseMessages].change)
        key.WriteDword(kShowParseMessages, 1);
}

bool POVSetup::CheckLibrary(ProfileFile& ini) const
{
    const QDir iniFolder(ToQString(GetFolder(m_iniPath)));
    const auto resolved = [&](const std::string& path) {
        // Relative entries count from the ini file's folder. Existing files are compared by
        // canonical path, which sees through links; missing ones by their cleaned text, so "../a"
        // seen from /x/ini becomes /x/a.
        const QFileInfo file(iniFolder, ToQString(path));
        return file.exists() ? file.canonicalFilePath() : QDir::cleanPath(file.absoluteFilePath());
    };

    bool found = false;
    for (int number = engine::kFirstExtension; number <= engine::kLastExtension; ++number) {
        const std::string entry = ini.Get(engine::kUseExtensions.section, engine::ExtensionKey(number));
        // The pvengine of another installation keeps the library that came with it: the two work together.
        const bool isItsOwn = entry == std::string("../") + ZELTO_CTRL_FILE_NAME && QFile::exists(resolved(entry));
        // The loop does not end at a match, because later slots may still name a ZeltoCtrl
        // elsewhere that has to go.
        if (isItsOwn || resolved(entry) == resolved(m_libraryPath))
            found = true;
        else if (entry.find(ZELTO_CTRL_FILE_NAME) != std::string::npos)
            ini.Remove(engine::kUseExtensions.section, engine::ExtensionKey(number));
    }
    return found;
}

bool POVSetup::PermitsHome(const ProfileFile& ini, const char* section) const
{
    for (int number = 1; number <= kLastPath; ++number) {
        // Compared as plain text, so another spelling of the same folder does not count.
        if (const std::string path = ini.Get(section, PathKey(number)); path == m_homeFolder || path == kAnyHome)
            return true;
    }
    return false;
}

} // namespace zelto
