#pragma once

#include "controls/HelpTopic.h"

#include <QDir>
#include <QObject>
#include <QPointer>

#include <string>

class QDialog;

namespace zelto {

class CommandList;

/// Shows the pages in the folder "help". In every dialog the key of `CommandId::Help` brings up the topic of the
/// focused widget.
class HelpPages : public QObject {
    Q_OBJECT

public:
    /// Where `helpFile` names a file in the home folder, that stands for the pages.
    HelpPages(QWidget& window, const std::string& homeFolder, const std::string& helpFile, const CommandList& keys);

    /// In the user's browser; where none can be started, in a window of ours.
    void Show(HelpTopic topic);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void ShowInOwnWindow(const QUrl& page, QWidget& owner);

    QWidget& m_window;
    QDir m_folder;
    QString m_helpFile;
    const CommandList& m_keys;
    QPointer<QDialog> m_viewer;
};

} // namespace zelto
