#include "enginehost/render/RenderJob.h"

#include "enginehost/render/PovrayMessages.h"
#include "enginehost/render/RenderOutput.h"
#include "enginehost/render/RowAssembler.h"
#include "enginehost/render/SceneFolder.h"
#include "enginehost/render/SceneTranslator.h"
#include "enginehost/render/StateFileDecoder.h"
#include "enginehost/render/StoppedState.h"
#include "enginehost/render/WorkFolder.h"
#include "enginehost/render/WriteLimits.h"
#include "extension/link/EngineContract.h"
#include "foundation/files/ReplacingFile.h"

#include <QDeadlineTimer>
#include <QRegularExpression>
#include <QStandardPaths>

#include <csignal>
#include <cstring>
#include <thread>
#include <utility>

namespace zelto {
namespace {

using namespace std::chrono_literals;

constexpr auto kPollStep = 5ms;
/// povray needs half a second to stop, but does not listen during some long steps.
constexpr auto kStopLimit = 2s;
constexpr qint64 kChunkSize = 1 << 18;
/// povray takes every processor; windows should not have to queue behind it.
constexpr int kNiceSteps = 10;

/// On a machine under load povray may give up on its own threads before it has read anything.
constexpr char kFalseStart[] = "Timed out waiting for worker thread startup";
constexpr int kStartAttempts = 3;
/// povray begins with it wherever the user has no such file, which nobody needs.
constexpr char kUsualComplaint[] = "povray: cannot open the user configuration file";
/// All that povray says of greys for which the file format has no room.
constexpr char kOptionClash[] = "Unsupported combination of options";

constexpr char kOptionsFile[] = "render.ini";
constexpr char kLogFile[] = "messages.txt";
constexpr char kCommandFile[] = "command.sh";

/// Small blocks let a picture grow evenly, but would cost a large one a quarter more time.
int BlockSize(const RenderRequest& request)
{
    const qint64 pixels = qint64(request.width) * request.height;
    return pixels <= 640 * 480 ? 8 : pixels <= 1024 * 768 ? 16 : 32;
}

QStringList PovrayOptions(const RenderRequest& request)
{
    return QStringList{"Version=3.5", QString("Render_Block_Size=%1").arg(BlockSize(request))} + request.options;
}

bool WriteOptions(const RenderRequest& request, const WorkFolder& work)
{
    return ReplaceFile(work.PathOf(kOptionsFile).toStdString(), PovrayOptions(request).join('\n').toStdString() + '\n');
}

RenderResult FailedWork(const WorkFolder& work, qint64 size = 0)
{
    return FailedRender(QObject::tr("Cannot write into %1.").arg(work.PathOf({})) + WorkFolder::ExplainFullDisk(size));
}

/// Some files povray leaves out without an error when it cannot write them, or it crashes.
bool SavesFiles(const RenderRequest& request)
{
    static const QRegularExpression kOption(
        R"(^\s*(radiosity_to_file|create_ini)\s*=\s*(?!(off|no|false|0)\b)|(^|\s)\+(RFO|GI))",
        QRegularExpression::CaseInsensitiveOption);
    return !request.options.filter(kOption).isEmpty();
}

/// The exported radiosity that povray shall load, which it looks for in its current folder only. Or nothing.
QString FindExportedRadiosity(const RenderRequest& request, const SceneFolder& folder)
{
    static const QRegularExpression kOption(R"(^\s*radiosity_file_name\s*=\s*["']?([^"';]+))",
                                            QRegularExpression::CaseInsensitiveOption);
    const QStringList options = request.options.filter(kOption);
    if (options.isEmpty() || SavesFiles(request))
        return {};
    const QString name = kOption.match(options.last()).captured(1).trimmed(), exported = folder.NameFor(name);
    return exported == name ? QString() : exported;
}

/// What stands behind the INI file here holds over anything in it.
std::vector<std::string> CommandLine(const QString& program, const RenderRequest& request, const QString& sceneFile,
                                     const SceneTranslator& scene, const SceneFolder& folder, const WorkFolder& work,
                                     const RenderOutput& output, bool isRendered)
{
    const auto quoted = [](const QString& path) { return '"' + path.toStdString() + '"'; };
    std::vector<std::string> command{
        program.toStdString(),
        quoted(work.PathOf(kOptionsFile)),
        "Input_File_Name=" + quoted(sceneFile),
        "Output_File_Name=" + quoted(output.GetStem()),
        "Output_to_File=On", // without it there is no state file
        output.Continues() ? "Continue_Trace=On" : "Continue_Trace=Off",
        "Display=Off",
        "Pause_When_Done=Off",
        "All_Console=On",
    };
    for (const QString& library : folder.GetLibraries())
        command.push_back("Library_Path=" + quoted(library));
    if (const QString radiosity = FindExportedRadiosity(request, folder); !radiosity.isEmpty())
        command.push_back("Radiosity_File_Name=" + quoted(radiosity));
    if (isRendered) // without photons, and without emptying what was saved
        command.insert(command.end(), {"Quality=0", "Radiosity_To_File=Off"});
    // Without the second, povray takes a PPM's 16 bits for 8 in its header.
    if (scene.WantsGrayscale())
        command.insert(command.end(), {"Grayscale_Output=on", "Bits_Per_Color=16"});
    return command;
}

std::vector<std::string> Variables(const SceneFolder& folder, const WorkFolder& work)
{
    constexpr char kOwnOptions[] = "POVINI";

    // There povray keeps large pictures while it renders them.
    std::vector<std::string> variables{"POV_TEMP_DIR=" + work.PathOf({}).toStdString()};
    // It takes the user's options from the current folder, unless told of another place.
    if (const QString options = folder.GetLink() + '/' + SceneFolder::kPovrayOptions;
        folder.IsOwn() && QFile::exists(options) && !qEnvironmentVariableIsSet(kOwnOptions))
        variables.push_back(kOwnOptions + ('=' + options.toStdString()));
    return variables;
}

std::vector<std::string> WritableFolders(const SceneFolder& folder, const WorkFolder& work)
{
    std::vector<std::string> folders{work.PathOf({}).toStdString()};
    if (folder.IsOwn())
        folders.push_back(folder.GetOwnPath().toStdString());
    return folders;
}

/// For whoever looks into a folder that was kept.
void NoteCommand(const std::vector<std::string>& command, const ChildProcess::Surroundings& surroundings,
                 const WorkFolder& work)
{
    const auto quoted = [](const std::string& word) {
        return " '" + QString::fromStdString(word).replace("'", "'\\''") + '\'';
    };
    const QString folder = quoted(surroundings.workingFolder); // no empty one stays
    QString text = "mkdir -p" + folder + " && cd" + folder + " && env";
    for (const auto* words : {&surroundings.variables, &command}) {
        for (const std::string& word : *words)
            text += quoted(word);
    }
    if (QFile file(work.PathOf(kCommandFile)); file.open(QIODevice::WriteOnly))
        file.write((text + '\n').toUtf8());
}

/// The name of the file that a scene could not write.
QString FindRefusedWrite(const QStringList& messages)
{
    static const QRegularExpression kRefused(R"(Cannot open user file (.+) \((write|append)\))");
    return kRefused.match(messages.join('\n')).captured(1);
}

QString ExplainRefusedWrite(const SceneFolder& folder)
{
    return (folder.IsOwn()
                ? QObject::tr("A scene may write files only into its own folder, %1. It follows no links there, and a "
                              "subfolder must also lie beside the scene.")
                : QObject::tr("A scene may write files only into a folder of its own, and %1 can't be made."))
        .arg(folder.GetOwnPath());
}

/// For this file and all others that the scene or its options name. True once there is room that there was not.
bool MakeRoomFor(QString file, const RenderRequest& request, const SceneTranslator& scene, SceneFolder& folder)
{
    QStringList names = scene.GetWrittenNames().values() << std::move(file);
    for (const QString& option : SavesFiles(request) ? request.options : QStringList())
        names << option.section('=', 1).remove('"').trimmed();
    bool isNew = false;
    for (const QString& name : names)
        isNew |= folder.MakeRoomFor(name);
    return isNew;
}

/// After the picture povray still runs the user's commands, and closes his logs and caches.
bool HasWorkAfterPicture(const RenderRequest& request)
{
    static const QRegularExpression kOption(R"(_(command|file|file_name)\s*=|(^|\s)[+-](G|RFO))",
                                            QRegularExpression::CaseInsensitiveOption);
    return !request.options.filter(kOption).isEmpty();
}

} // namespace

RenderResult RenderJob::Run(const RenderRequest& request, const Listener& listener)
{
    const QString program = QStandardPaths::findExecutable(engine::kPovrayProgram);
    if (program.isEmpty())
        return FailedRender(QObject::tr(engine::kPovrayMissing));
    if (const QString folder = QFileInfo(request.PicturePath("png")).path();
        request.writesPicture && !QFileInfo(folder).isWritable())
        return FailedRender(QObject::tr("Cannot write the picture into %1.").arg(folder));

    WorkFolder work(RenderOutput::KeepAbandonedState);
    if (!work.IsValid())
        return FailedRender(QObject::tr("Cannot make a folder in %1.").arg(WorkFolder::GetRoot().path()) +
                            WorkFolder::ExplainFullDisk());
    SceneFolder folder(request, work);
    std::optional<SceneTranslator> scene;
    QString sceneFile;
    const auto translate = [&] {
        scene.emplace(folder, work);
        sceneFile = scene->Translate(request.scene);
    };
    translate();
    const bool startsInOwn = folder.IsOwn() || scene->SavesFiles() || SavesFiles(request);
    if (startsInOwn && MakeRoomFor({}, request, *scene, folder))
        translate();

    const QString statePlace = FindStatePlace(request, PovrayOptions(request), scene->FinishDigest());
    RenderOutput output(request, statePlace, work, m_state);
    QFile printed(work.PathOf(kLogFile));
    QFile log(printed.fileName());
    if (!output.Begin() || !printed.open(QIODevice::Append) || !log.open(QIODevice::ReadOnly | QIODevice::Unbuffered))
        return FailedWork(work, output.Continues() ? QFileInfo(statePlace).size() : 0);

    const bool endsEarly = !HasWorkAfterPicture(request) && !output.Continues();
    const Listener silent{[](const QStringList&) {}, [](const PixelRow&) {}};
    Ending ending{};
    bool isRendered = false; // and only the picture is missing
    for (int falseStarts = 0; falseStarts < kStartAttempts;) {
        const WriteLimits limits(WritableFolders(folder, work));
        folder.RemoveOptions();
        if (!WriteOptions(request, work)) // each time, since the scene may have changed them
            return FailedWork(work);
        const auto command = CommandLine(program, request, sceneFile, *scene, folder, work, output, isRendered);
        const ChildProcess::Surroundings surroundings{.workingFolder = folder.GetCurrent().path().toStdString(),
                                                      .output = printed.handle(),
                                                      .limits = &limits,
                                                      .variables = Variables(folder, work)};
        NoteCommand(command, surroundings, work);
        if (!m_povray.Start(command, surroundings))
            return FailedRender(QObject::tr("Cannot start %1.").arg(program));
        ending = Follow(log, *scene, output, endsEarly, output.Repaints() ? silent : listener);
        if (ending.code == ZLT_EXIT_DONE && output.BeginRepaint() && !m_stopped) {
            isRendered = ending.hasAllPixels;
            continue;
        }
        if (m_stopped || ending.code == ZLT_EXIT_DONE)
            break;
        if (const QString refused = FindRefusedWrite(ending.messages); limits.AreEnforced() && !refused.isEmpty()) {
            if (!MakeRoomFor(refused, request, *scene, folder)) {
                ending.messages << ExplainRefusedWrite(folder);
                break;
            }
            translate();
        } else if (ending.messages.filter(kFalseStart).isEmpty()) {
            break;
        } else {
            ++falseStarts;
        }
    }

    if (!ending.unprinted.isEmpty())
        listener.printed(ending.unprinted);
    if (scene->WantsGrayscale() && !ending.messages.filter(kOptionClash).isEmpty())
        ending.messages << QObject::tr("A 16-bit heightfield needs the file format PNG or PPM.");
    return Conclude(ending, output);
}

RenderResult RenderJob::Conclude(const Ending& ending, RenderOutput& output)
{
    const QString fullDisk = WorkFolder::ExplainFullDisk(); // asked before anything leaves the folder
    if (ending.code == ZLT_EXIT_DONE && output.HasWholePicture(!fullDisk.isEmpty())) {
        RenderResult result = output.Deliver(ending.region);
        // A stop that came too late keeps the picture, but the listener has not seen all of it.
        if (m_stopped && result.exitCode == ZLT_EXIT_DONE)
            result.exitCode = ZLT_EXIT_STOPPED;
        return result;
    }

    const RenderOutput::KeptState kept = output.KeepState();
    if (m_stopped || ending.code == ZLT_EXIT_STOPPED)
        return kept.isInPlace ? RenderResult{ZLT_EXIT_STOPPED, {}, output.ExplainNewStart()}
                              : FailedRender(kept.text.trimmed());
    if (ending.code == ZLT_EXIT_SCENE_ERROR)
        return {ZLT_EXIT_SCENE_ERROR, {}, ending.messages + (fullDisk + kept.text).split('\n', Qt::SkipEmptyParts)};

    const QString reason =
        ending.code == ZLT_EXIT_DONE ? QObject::tr("POV-Ray could not write the whole picture.")
        : ending.code < 0            ? QObject::tr("POV-Ray ended unexpectedly (%1).").arg(sigdescr_np(-ending.code))
                          : QObject::tr("POV-Ray ended with code %1.\n").arg(ending.code) + ending.messages.join('\n');
    return FailedRender(reason + fullDisk + kept.text);
}

void RenderJob::Stop()
{
    m_stopped = true;
    m_povray.Signal(SIGTERM);
}

RenderJob::Ending RenderJob::Follow(QFile& log, const SceneTranslator& scene, RenderOutput& output, bool endsEarly,
                                    const Listener& listener)
{
    static const QRegularExpression kFailure(QString("^(File '.*' line \\d+: )?Parse Error|^Fatal error in |") +
                                             kFalseStart);
    const DisplayCurve curve = scene.GetDisplayCurve();
    PovrayMessages messages;
    QString picture;
    QStringList unprinted;
    m_state.seek(0);
    std::optional<RowAssembler> rows;
    std::optional<StateFileDecoder> decoder;
    QDeadlineTimer killTime(QDeadlineTimer::Forever);

    const auto readLog = [&] {
        const QByteArray bytes = log.read(kChunkSize);
        QStringList lines = messages.Feed(bytes);
        lines.removeIf([](const QString& line) { return line.startsWith(kUsualComplaint); });
        if (!lines.isEmpty()) {
            if (std::exchange(picture, messages.GetPicture()) != messages.GetPicture())
                output.DeliverFrames(messages.GetRegion(), picture);
            lines = scene.RestoreNames(lines.join('\n')).split('\n');
            if (!unprinted.isEmpty() || messages.HasLatest(kFailure))
                unprinted += lines;
            else
                listener.printed(lines);
        }
        if (!rows && messages.GetRegion()) {
            decoder.emplace(curve, rows.emplace(*messages.GetRegion()));
            m_povray.LowerPriority(kNiceSteps); // not earlier, which would invite false starts
        }
        return !bytes.isEmpty();
    };
    const auto readPixels = [&] {
        if (!rows || m_stopped)
            return false;
        const QByteArray bytes = m_state.read(kChunkSize);
        decoder->Feed({bytes.constData(), std::size_t(bytes.size())});
        for (std::optional<PixelRow> row; !m_stopped && (row = rows->TakeRow());)
            listener.rowFinished(*row);
        return !bytes.isEmpty();
    };

    for (;;) {
        // Asked before reading, so that nothing is written after the last read.
        const std::optional<int> code = m_povray.Poll();
        const bool pictureStands = rows && rows->AreAllTaken() && endsEarly && output.HasWholePng();
        if (m_stopped && killTime.isForever()) {
            m_povray.Signal(SIGTERM); // the stop may have come before the start
            killTime.setRemainingTime(kStopLimit);
        } else if (killTime.hasExpired()) {
            m_povray.Signal(SIGKILL);
        }

        output.NoteTime();
        const bool printed = readLog();
        if (readPixels() || printed)
            continue;
        if (pictureStands) {
            // It would only sleep for a third of a second more. The job collects it, after the news of the end.
            m_povray.Signal(SIGKILL);
            return {ZLT_EXIT_DONE, {}, messages.GetRegion(), unprinted, true};
        }
        if (code)
            return {*code, scene.RestoreNames(messages.GetFailure().join('\n')).split('\n', Qt::SkipEmptyParts),
                    messages.GetRegion(), unprinted, rows && rows->AreAllTaken()};
        std::this_thread::sleep_for(kPollStep);
    }
}

} // namespace zelto
