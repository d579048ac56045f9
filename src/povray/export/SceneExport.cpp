#include "povray/export/SceneExport.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/Stream.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/log/Log.h"
#include "model/CZeltoDoc.h"
#include "model/file/FileStatus.h"
#include "povray/export/ExportRun.h"
#include "povray/export/IncludeName.h"
#include "povray/export/MaterialInclude.h"
#include "povray/export/SceneText.h"
#include "povray/export/StartFiles.h"
#include "povray/export/objects/ObjectWriter.h"

#include <QDate>
#include <algorithm>
#include <optional>

namespace zelto {

namespace {

std::string ChooseFolder(const GlobalState& state, std::string_view scenePath, bool useItsFolder)
{
    const std::string own = useItsFolder ? GetFolder(scenePath) : "";
    const bool isAbsolute = own.starts_with('/') || own.starts_with('\\') || own.find(':') == 1;
    return AddBackslash(isAbsolute ? own : AddBackslash(state.PrintPathPOV) + own);
}

std::string ChooseName(const CZeltoDoc& document, std::string_view scenePath)
{
    std::string name = FileNameOf(scenePath);
    if (name.empty())
        name = FileNameOf(document.GetScenePath());
    return name.empty() ? kUntitledScene : name;
}

/// The name goes into the lines of the INI and batch files.
bool IsSafeName(std::string_view name)
{
    return std::ranges::none_of(name, [](char c) { return IsControlCharacter(c) || c == '"'; });
}

/// Replaces the file in one step, or leaves it as it is.
bool WriteWhole(Stream& stream, const std::string& path, std::string_view text, const TextSource& writeRest = {})
{
    stream.SetKeepBackup(false);
    bool isGood = stream.Open(path, StreamMode::WriteBinary);
    const auto write = [&](std::string_view piece) {
        isGood = isGood && stream.Write(piece.data(), std::ssize(piece));
    };
    write(text);
    if (isGood && writeRest)
        writeRest(write);
    return isGood && stream.Close();
}

void TellWriteError(UserInterface& user, const std::string& path, std::string_view reason,
                    std::string_view explanation = {})
{
    user.Tell(fmt::format("An error occurred while writing the file {}. The error was '{}'.{}", FileNameOf(path),
                          reason, explanation),
              MessageIcon::Error);
}

/// `cannotCreate`, when given, is told in place of the usual message for a file that cannot be opened.
bool WriteOrTell(UserInterface& user, const std::string& path, std::string_view text,
                 std::string_view cannotCreate = {}, const TextSource& writeRest = {})
{
    Stream stream;
    if (WriteWhole(stream, path, text, writeRest))
        return true;
    const FileStatus status = FileStatusOf(stream);
    const std::string explanation = ExplainWriteFailure(path, std::uintmax_t(stream.GetSizeAtFailure()));
    if (status == FileStatus::CannotCreate && !cannotCreate.empty())
        user.Tell(std::string(cannotCreate) + explanation, MessageIcon::Error);
    else
        TellWriteError(user, path, FileStatusText(status, &stream), explanation);
    return false;
}

/// No render here depends on them, so a failure is nobody's concern.
void WriteBatchFiles(const GlobalState& state, const std::string& folder, std::string_view sceneName)
{
    Stream go, trace;
    WriteWhole(go, folder + "Go.bat", MakeGoBatch(state, sceneName));
    if (const std::string path = folder + "povtrace.bat"; !FileExists(path))
        WriteWhole(trace, path, MakeTraceBatch(state));
}

bool IsInRangeOrTell(const ExportRun& run)
{
    if (run.numbers.GetOutOfRange().empty())
        return true;
    run.document.GetContext().user.Tell(
        fmt::format("{} has numbers that are out of range for POV-Ray, so the scene cannot be exported.\n\n"
                    "Look there for a huge value, and make it smaller.",
                    run.numbers.GetOutOfRange()),
        MessageIcon::Error);
    return false;
}

/// A file that is there and could not be read may hold protected materials, and stays.
bool WriteInclude(UserInterface& user, const std::string& path, std::string_view text, bool oldOneWasRead)
{
    if (!FileExists(path))
        return WriteOrTell(user, path, text, "Cannot create the Include file for Materials.");
    if (oldOneWasRead)
        return WriteOrTell(user, path, text, "Can't open a temporary materials file.");
    user.Tell("Cannot open the Include file for Materials.");
    return false;
}

bool WriteMeshIncludes(const ExportRun& run, const std::string& folder)
{
    return std::ranges::all_of(run.files.GetMeshIncludes(), [&](const MeshInclude& include) {
        const std::string path = folder + include.name;
        if (WriteOrTell(run.document.GetContext().user, path, include.text.GetText(), {}, include.writeRest))
            return true;
        ErrorLog("{}: Cannot open INC file {}", include.logTag, path);
        return false;
    });
}

int CountExportSteps(const CZeltoDoc& document)
{
    int steps = 0;
    for (const auto& object : document.GetObjectList())
        steps += CountPrimitives(*object);
    return steps;
}

} // namespace

ExportResult ExportPovScene(CZeltoDoc& document, std::string_view scenePath, bool useItsFolder,
                            ExportListener* listener)
{
    const GlobalState& state = document.GetContext().state;
    UserInterface& user = document.GetContext().user;
    if (!FileExists(state.PrintPathPOV)) {
        user.Tell(kNoExportFolderText, MessageIcon::Error);
        return {.status = ExportStatus::NoExportFolder};
    }

    const std::string folder = ChooseFolder(state, scenePath, useItsFolder);
    const std::string name = ChooseName(document, scenePath);
    const std::string sceneName = ToLowerDos(SetExtension(name, "pov"));
    if (!IsSafeName(name)) {
        TellWriteError(user, sceneName, FileStatusText(FileStatus::CannotCreate));
        return {};
    }

    if (state.AskBeforeExport && FileExists(folder + sceneName)) {
        const std::string question = fmt::format("{} already exists.\nDo you want to replace it?", folder + sceneName);
        if (user.ShowMessage(MessageIcon::Question, MessageButtons::YesNo, question) != MessageAnswer::Yes)
            return {};
    }

    const std::string includeName = ChooseIncludeName(folder, name);
    document.UpdateAllMatrices();
    const ProgressScope progress(user.GetProgress(), CountExportSteps(document),
                                 fmt::format("Exporting scene to {} ...", sceneName));
    ExportResult result{.iniPath = folder + SetExtension(name, "INI"),
                        .scenePath = folder + sceneName,
                        .size = ApplyCameraAspect(document)};
    if (!WriteOrTell(user, result.iniPath, MakeRenderIni(document, result.size, sceneName, listener)))
        return result;
    WriteBatchFiles(state, folder, name);

    const QByteArray oldBytes = ReadWholeFile(folder + includeName, kMostIncludeBytes);
    const std::string_view oldInclude(oldBytes.data(), oldBytes.size());
    ExportRun run(document, sceneName, oldInclude);
    run.listener = listener;
    std::string include;
    WriteSceneText(run, includeName, ReadWholeFile(state.IncludeFilePOV).toStdString(), QDate::currentDate(), [&] {
        include = !oldBytes.isNull() ? UpdateMaterialInclude(run, oldInclude) : WriteMaterialInclude(run);
    });
    // The triangles of sweeps are made only while their files are written.
    if (IsInRangeOrTell(run) && WriteOrTell(user, result.scenePath, run.out.GetText()) &&
        WriteInclude(user, folder + includeName, include, !oldBytes.isNull()) && WriteMeshIncludes(run, folder) &&
        IsInRangeOrTell(run))
        result.status = ExportStatus::Ok;
    return result;
}

} // namespace zelto
