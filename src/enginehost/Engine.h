#pragma once

#include "enginehost/render/RenderJob.h"
#include "enginehost/render/RowAssembler.h"

#include <QObject>

#include <memory>
#include <mutex>
#include <thread>

struct GuiExtVariables;

namespace zelto {

class LoadedExtension;

/// Renders one request at a time, for its extensions or for the command line. There is one in a
/// process. Its signals come from the thread of the render.
class Engine : public QObject {
    Q_OBJECT

public:
    Engine();
    /// Stops a running render and unloads the extensions.
    ~Engine() override;

    /// Null after telling why through `printed`.
    LoadedExtension* LoadExtension(const QString& path, std::uint32_t mainWindow);

    /// Renders the INI file on a thread of its own, without the extensions. Once only.
    void RenderInBackground(const QString& command);
    /// Returns at once; has no effect on a render that begins later.
    void Stop();

    bool IsBusy() const;
    /// Tells the scene and the row being rendered.
    QString GetTitle() const;

signals:
    /// `display` is the size of the picture, or empty when the request wants none shown.
    void renderStarted(const QSize& display);
    /// Of a picture that is to be shown.
    void rowFinished(const zelto::PixelRow& row);
    void titleChanged();
    void printed(const QStringList& lines);
    void renderEnded(const zelto::RenderResult& result);

private:
    using Audience = std::vector<std::unique_ptr<LoadedExtension>>;

    static int HostService(int command, void* data);
    void GetVariables(GuiExtVariables& variables) const;
    void SetVariables(const GuiExtVariables& variables);
    QString GetRequest() const;
    void Render(const QString& command, const Audience& audience);
    void NoteRow(int row);

    /// Held for a whole render.
    std::timed_mutex m_turn;
    Audience m_extensions;
    std::thread m_background;

    /// Guards what follows. Never held while an extension is called: the modeller may be waiting
    /// for the variables while the render waits for the modeller.
    mutable std::mutex m_mutex;
    bool m_closing = false;
    QString m_request; // of the next render
    QString m_scene;
    QDir m_folder;
    RenderJob* m_job = nullptr;
    int m_row = 0;
    RenderResult m_result;
};

} // namespace zelto
