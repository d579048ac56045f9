#pragma once

#include <QObject>

namespace zelto {

class CreateCommands;
class FileCommands;

/// Takes the files that are dropped on a window: a scene is opened, without one
/// description files become objects.
class FileDrop : public QObject {
    Q_OBJECT

public:
    FileDrop(QWidget& window, FileCommands& files, CreateCommands& objects);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void OnDrop(const std::vector<std::string>& paths);

    FileCommands& m_files;
    CreateCommands& m_objects;
};

} // namespace zelto
