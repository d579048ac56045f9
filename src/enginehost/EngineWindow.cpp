#include "enginehost/EngineWindow.h"

#include "enginehost/Engine.h"
#include "enginehost/LoadedExtension.h"
#include "enginehost/PictureView.h"
#include "foundation/FaintHint.h"

#include <QFontDatabase>
#include <QMenuBar>
#include <QPlainTextEdit>
#include <QSplitter>
#include <QStatusBar>

namespace zelto {
namespace {

constexpr int kKeptLines = 5000;
constexpr QSize kPaneSize(90, 30); // in characters

} // namespace

EngineWindow::EngineWindow(Engine& engine) : m_picture(new PictureView), m_messages(new QPlainTextEdit)
{
    setWindowTitle(engine.GetTitle());
    setWindowIcon(QIcon(":/icons/render.svg"));

    m_messages->setObjectName("messages");
    m_messages->setReadOnly(true);
    m_messages->setMaximumBlockCount(kKeptLines);
    m_messages->setPlaceholderText(tr("POV-Ray's messages appear here while it renders."));
    new FaintHint(*m_messages);
    QFont font = QFontDatabase::systemFont(QFontDatabase::FixedFont);
    font.setStyleHint(QFont::Monospace);
    m_messages->setFont(font);
    auto* splitter = new QSplitter(Qt::Vertical);
    splitter->addWidget(m_picture);
    splitter->addWidget(m_messages);
    setCentralWidget(splitter);
    const QFontMetrics metrics(font);
    resize(metrics.horizontalAdvance('0') * kPaneSize.width(), metrics.lineSpacing() * kPaneSize.height());
    statusBar();

    QMenu* menu = menuBar()->addMenu(tr("&Render"));
    QAction* stop = menu->addAction(tr("&Stop Rendering"), &engine, &Engine::Stop);
    stop->setEnabled(false);
    menu->addSeparator();
    menu->addAction(tr("E&xit"), QKeySequence::Quit, this, &QWidget::close);

    connect(&engine, &Engine::titleChanged, this, [this, &engine, stop] {
        setWindowTitle(engine.GetTitle());
        stop->setEnabled(engine.IsBusy());
    });
    connect(&engine, &Engine::renderStarted, m_messages, &QPlainTextEdit::clear);
    connect(&engine, &Engine::renderStarted, m_picture, &PictureView::Begin);
    connect(&engine, &Engine::rowFinished, m_picture, &PictureView::PutRow);
    connect(&engine, &Engine::printed, this,
            [this](const QStringList& lines) { m_messages->appendPlainText(lines.join('\n')); });
    connect(&engine, &Engine::renderEnded, this, &EngineWindow::ShowResult);
}

void EngineWindow::AddExtension(const LoadedExtension& extension)
{
    if (QMenu* menu = extension.GetMenu()) {
        menu->setTitle(extension.GetName());
        menuBar()->addMenu(menu);
    }
}

void EngineWindow::ShowInBackground()
{
    setAttribute(Qt::WA_ShowWithoutActivating);
    showMinimized();
    lower(); // where no window manager minimises it
}

void EngineWindow::BringToFront()
{
    showNormal();
    raise();
    activateWindow();
}

void EngineWindow::ShowResult(const RenderResult& result)
{
    if (!result.picture.isEmpty())
        m_messages->appendPlainText(tr("The picture is %1").arg(result.picture));
    else if (result.exitCode == ZLT_EXIT_FAILED) // otherwise povray has said it all
        m_messages->appendPlainText(result.messages.join('\n'));
    m_messages->moveCursor(QTextCursor::End);
}

} // namespace zelto
