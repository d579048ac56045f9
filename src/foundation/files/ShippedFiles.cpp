#include "foundation/files/ShippedFiles.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/log/Log.h"

#include <QCryptographicHash>
#include <QFile>

#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <set>
#include <sys/stat.h>

namespace zelto {
namespace {

namespace fs = std::filesystem;

constexpr char kRecordName[] = ".shipped";

/// A shipped file, as it was when it was last brought to the home folder.
struct Shipped {
    std::string digest;
    std::string stamp; ///< Spares reading a file that has not been touched since.

    bool operator==(const Shipped&) const = default;
};
using Record = std::map<std::string, Shipped>;

Record ReadRecord(const fs::path& path)
{
    Record record;
    std::ifstream lines(path);
    Shipped file;
    for (std::string name; lines >> file.digest >> file.stamp && lines.ignore() && std::getline(lines, name);)
        record[name] = file;
    return record;
}

void WriteRecord(const fs::path& path, const Record& record)
{
    std::string text;
    for (const auto& [name, shipped] : record)
        text += fmt::format("{} {} {}\n", shipped.digest, shipped.stamp, name);
    ReplaceFile(path, text, ReplacingFile::Links::Follow);
}

std::string StampOf(const fs::path& path)
{
    struct stat status {};
    stat(path.c_str(), &status);
    return fmt::format("{}:{}.{}", status.st_size, status.st_ctim.tv_sec, status.st_ctim.tv_nsec);
}

/// "-" for a file that can't be read.
std::string DigestOf(const fs::path& path)
{
    QFile file(QString::fromStdString(path));
    QCryptographicHash hash(QCryptographicHash::Sha256);
    return file.open(QIODevice::ReadOnly) && hash.addData(&file) ? hash.result().toHex().toStdString() : "-";
}

bool Exists(const fs::path& path)
{
    std::error_code ignored;
    return fs::exists(path, ignored);
}

fs::path WithSuffix(fs::path path, std::string_view suffix)
{
    return path += suffix;
}

/// A running program keeps the file that it has open, and a failure leaves the old one.
bool PutCopy(const fs::path& from, const fs::path& to)
{
    std::error_code error;
    fs::create_directories(to.parent_path(), error);
    QFile source(QString::fromStdString(from));
    ReplacingFile copy(QString::fromStdString(to), ReplacingFile::Links::Follow);
    if (source.open(QIODevice::ReadOnly) && copy.Begin()) {
        copy.setPermissions(source.permissions() | QFile::WriteOwner);
        const QByteArray bytes = source.readAll();
        if (source.error() == QFile::NoError && copy.write(bytes) == bytes.size() && copy.Replace())
            return true;
    }
    ErrorLog("Cannot copy {} to {}: {}", from.string(), to.string(),
             (source.isOpen() ? copy : source).errorString().toStdString());
    return false;
}

/// `last` is null for a file without a record.
bool Refresh(const fs::path& source, const std::string& digest, const fs::path& target, const Shipped* last)
{
    if (!Exists(target))
        return PutCopy(source, target);
    const std::string present = DigestOf(target);
    if (present == digest || (last && last->digest == digest))
        return true;
    if (!last)
        return PutCopy(target, WithSuffix(target, ".old")) && PutCopy(source, target);
    return PutCopy(source, present == last->digest ? target : WithSuffix(target, ".new"));
}

/// The names of the files in the folder and below it, from `base` on.
std::vector<fs::path> FilesBelow(const fs::path& folder, const fs::path& base)
{
    std::vector<fs::path> names;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; entry != end; entry.increment(error)) {
        if (entry->is_regular_file(error))
            names.push_back(entry->path().lexically_relative(base));
    }
    return names;
}

/// What a build folder holds besides the build: the folders of the user's work, scenes, and the program's data files.
std::vector<fs::path> UsersFilesOf(const fs::path& build, const fs::path& homeFolder)
{
    std::vector<fs::path> names;
    for (const char* folder : {home::kScenes, home::kExports, home::kPlugins, home::kLibraries, home::kMaps,
                               home::kFonts, home::kUserObjects, home::kTriangles, home::kBlobs})
        std::ranges::copy(FilesBelow(build / folder, build), std::back_inserter(names));
    std::error_code error;
    for (fs::directory_iterator entry(build, error), end; entry != end; entry.increment(error)) {
        const fs::path name = entry->path().filename();
        if (entry->is_regular_file(error) && (name.extension() == ".mdl" || Exists(homeFolder / name)))
            names.push_back(name);
    }
    return names;
}

} // namespace

void RefreshShippedFiles(const std::string& shippedFolder, const std::string& homeFolder)
{
    const fs::path recordPath = fs::path(homeFolder) / kRecordName;
    const Record before = ReadRecord(recordPath);
    Record record = before;
    for (const fs::path& name : FilesBelow(shippedFolder, shippedFolder)) {
        const fs::path source = shippedFolder / name;
        const fs::path target = homeFolder / name;
        const auto known = before.find(name);
        const Shipped* last = known != before.end() ? &known->second : nullptr;
        const std::string stamp = StampOf(source);
        if (last && last->stamp == stamp && Exists(target))
            continue;
        if (const std::string digest = DigestOf(source); Refresh(source, digest, target, last))
            record[name] = {digest, stamp};
    }
    if (record == before)
        return;
    // A start that was killed has left a part of one of the files that are new now.
    std::set<fs::path> folders;
    for (const auto& [name, shipped] : record) {
        if (!before.contains(name))
            folders.insert((homeFolder / fs::path(name)).parent_path());
    }
    for (const fs::path& folder : folders)
        RemoveLeftovers(QString::fromStdString(folder));
    WriteRecord(recordPath, record);
}

void CopyUsersFiles(const std::string& buildFolder, const std::string& homeFolder)
{
    for (const fs::path& name : UsersFilesOf(buildFolder, homeFolder)) {
        const fs::path source = buildFolder / name;
        const fs::path target = homeFolder / name;
        if (!Exists(target)) {
            PutCopy(source, target);
        } else if (const std::string present = DigestOf(target); present != DigestOf(source)) {
            // A data file is the user's when it is newer than the shipped one; else an earlier build has left it.
            const fs::path shipped = fs::path(buildFolder) / home::kShippedFolder / name;
            std::error_code error;
            const bool edited = present == DigestOf(shipped) &&
                                fs::last_write_time(source, error) > fs::last_write_time(shipped, error);
            PutCopy(source, edited ? target : WithSuffix(target, ".old"));
        }
    }
}

} // namespace zelto
