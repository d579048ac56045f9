#pragma once

#include <QWidget>

class QLineEdit;

namespace zelto {

/// A path that is only shown, with a "..." button that browses for another.
class PathEdit : public QWidget {
    Q_OBJECT

public:
    enum class Mode {
        AnyFile,
        ExistingFile,
        FileToWrite, ///< Asks before an existing file is chosen.
        Folder,      ///< The chosen path ends with a separator.
    };

    explicit PathEdit(QWidget* parent = nullptr);

    /// `filter` is in the form of `QFileDialog`: "Scenes (*.mdl);;All files (*)".
    void SetBrowseInfo(Mode mode, const QString& title, const QString& filter = {});
    QString GetPath() const;
    void ShowPath(const QString& path);
    void Browse();

signals:
    /// The user chose another path than the one shown.
    void pathEdited(const QString& path);

private:
    QString AskPath();

    QLineEdit* m_field;
    Mode m_mode = Mode::ExistingFile;
    QString m_title;
    QString m_filter;
};

} // namespace zelto
