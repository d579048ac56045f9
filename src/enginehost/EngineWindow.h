#pragma once

#include <QMainWindow>

class QPlainTextEdit;

namespace zelto {

class Engine;
class LoadedExtension;
class PictureView;
struct RenderResult;

/// POV-Ray's window: the picture of the render and the message pane, below the menus of the extensions.
class EngineWindow : public QMainWindow {
    Q_OBJECT

public:
    explicit EngineWindow(Engine& engine);

    void AddExtension(const LoadedExtension& extension);
    void ShowInBackground();
    void BringToFront();

private:
    void ShowResult(const RenderResult& result);

    PictureView* m_picture;
    QPlainTextEdit* m_messages;
};

} // namespace zelto
