#pragma once

#include <QDir>
#include <QObject>
#include <QPointer>

#include <string>

class QDialog;

namespace zelto {

class CommandList;

/// The pages in the folder "help": "index.html", and "<number>.html" for a topic that has a page of its own.
/// The key of `CommandId::Help` brings them up in every dialog too.
class HelpPages : public QObject {
    Q_OBJECT

public:
    enum class Topic { Contents = 0, Panes = 38 };

    HelpPages(QWidget& window, const std::string& homeFolder, const CommandList& keys);

    /// In the user's browser; where none can be started, in a window of ours.
    void Show(Topic topic);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void ShowInOwnWindow(const QUrl& page, QWidget& owner);

    QWidget& m_window;
    QDir m_folder;
    const CommandList& m_keys;
    QPointer<QDialog> m_viewer;
};

} // namespace zelto
