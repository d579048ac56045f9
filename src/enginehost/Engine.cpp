#include "enginehost/Engine.h"

#include "enginehost/LoadedExtension.h"
#include "extension/link/EngineContract.h"
#include "extension/link/FixedText.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

namespace zelto {
namespace {

constexpr char kProgramTitle[] = "POV-Ray";
constexpr int kRowsPerTitle = 16;
constexpr std::chrono::seconds kClosingLimit(3);

Engine* g_engine = nullptr; // the service callback carries no context

/// Cut between characters, since the modeller would drop a text that is too long.
std::string FitMessage(const QString& message)
{
    return CutToBytes(message.toStdString(), ZLT_TEXT_SIZE - 1);
}

} // namespace

Engine::Engine()
{
    g_engine = this;
}

Engine::~Engine()
{
    {
        const std::lock_guard lock(m_mutex);
        m_closing = true;
    }
    Stop();
    if (m_background.joinable())
        m_background.join();
    // Let the render tell its end. If it hangs on the modeller, destroying the extension frees it.
    if (m_turn.try_lock_for(kClosingLimit))
        m_turn.unlock();
    for (const auto& extension : m_extensions)
        extension->Destroy();
    g_engine = nullptr;
}

LoadedExtension* Engine::LoadExtension(const QString& path, std::uint32_t mainWindow)
{
    // The extension may ask for a render before it is in the list.
    const std::lock_guard turn(m_turn);
    QString error;
    std::unique_ptr<LoadedExtension> extension = LoadedExtension::Load(path, mainWindow, HostService, error);
    if (!extension) {
        emit printed({tr("Cannot load a GUI extension: %1").arg(error)});
        return nullptr;
    }
    return m_extensions.emplace_back(std::move(extension)).get();
}

void Engine::RenderInBackground(const QString& command)
{
    m_background = std::thread([this, command] { Render(command, {}); });
}

void Engine::Stop()
{
    const std::lock_guard lock(m_mutex);
    if (m_job)
        m_job->Stop();
}

bool Engine::IsBusy() const
{
    const std::lock_guard lock(m_mutex);
    return m_job != nullptr;
}

QString Engine::GetTitle() const
{
    const std::lock_guard lock(m_mutex);
    if (!m_job)
        return kProgramTitle;
    return m_scene + engine::kBusyTitleMark + QString::number(m_row) + " - " + kProgramTitle;
}

int Engine::HostService(int command, void* data)
{
    switch (command) {
    case GUIEXT_GET_VARIABLES: g_engine->GetVariables(*static_cast<GuiExtVariables*>(data)); break;
    case GUIEXT_SET_VARIABLES: g_engine->SetVariables(*static_cast<const GuiExtVariables*>(data)); break;
    case GUIEXT_RENDER: g_engine->Render(g_engine->GetRequest(), g_engine->m_extensions); break;
    case GUIEXT_STOP: g_engine->Stop(); break;
    }
    return 0;
}

void Engine::GetVariables(GuiExtVariables& variables) const
{
    const std::lock_guard lock(m_mutex);
    WriteField(variables.Request, m_job ? m_folder.filePath(m_scene).toStdString() : m_request.toStdString());
    WriteField(variables.Picture,
               m_result.picture.isEmpty() ? std::string() : m_folder.relativeFilePath(m_result.picture).toStdString());
    variables.Busy = m_job != nullptr;
    variables.ExitCode = m_result.exitCode;
    variables.MessageCount = std::uint32_t(std::min<qsizetype>(m_result.messages.size(), GUIEXT_MAX_MESSAGES));
    for (std::uint32_t i = 0; i < variables.MessageCount; ++i)
        WriteField(variables.Messages[i], FitMessage(m_result.messages[i]));
}

void Engine::SetVariables(const GuiExtVariables& variables)
{
    const std::lock_guard lock(m_mutex);
    m_request = ToQString(ReadField(variables.Request));
}

QString Engine::GetRequest() const
{
    const std::lock_guard lock(m_mutex);
    return m_request;
}

void Engine::Render(const QString& command, const Audience& audience)
{
    const std::lock_guard turn(m_turn);
    const std::optional<RenderRequest> request = RenderRequest::Read(command);
    RenderJob job;
    {
        const std::lock_guard lock(m_mutex);
        if (m_closing)
            return;
        m_job = &job;
        m_scene = QFileInfo(request ? request->scene : command).fileName();
        m_folder = request ? request->folder : QDir();
        m_row = 0;
        m_result = {};
    }
    const bool isShown = request && request->displays;
    emit renderStarted(isShown ? QSize(request->width, request->height) : QSize());
    emit titleChanged();

    // Start and end are told whatever happens between them: somebody may be waiting for the end.
    for (const auto& extension : audience)
        extension->RenderStarted();
    const RenderJob::Listener listener{
        .printed = [this](const QStringList& lines) { emit printed(lines); },
        .rowFinished =
            [&](const PixelRow& row) {
                for (const auto& extension : audience)
                    extension->PutRow(row);
                if (isShown)
                    emit rowFinished(row);
                NoteRow(row.y);
            },
    };
    const RenderResult result =
        request ? job.Run(*request, listener) : RenderResult{ZLT_EXIT_FAILED, {}, {tr("Cannot read %1.").arg(command)}};
    for (const auto& extension : audience)
        extension->RenderEnded(result.exitCode);

    // Only now, so that a new request cannot overtake the news of this end.
    {
        const std::lock_guard lock(m_mutex);
        m_job = nullptr;
        m_result = result;
    }
    emit titleChanged();
    emit renderEnded(result);
}

void Engine::NoteRow(int row)
{
    {
        const std::lock_guard lock(m_mutex);
        m_row = row + 1;
    }
    if (row % kRowsPerTitle == 0)
        emit titleChanged();
}

} // namespace zelto
