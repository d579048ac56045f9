#pragma once

#include <QWidget>

class QLineEdit;

namespace zelto {

/// A path that is only shown, with a "..." button that browses for another.
class PathEdit : public QWidget {
    Q_OBJECT

public:
    QString GetPath() const;
    void ShowPath(const QString& path);
    void Browse();

signals:
    /// The user chose another path than the one shown.
    void pathEdited(const QString& path);

protected:
    explicit PathEdit(QWidget* parent);

    /// Empty when the user cancelled.
    virtual QString AskPath() = 0;

private:
    QLineEdit* m_field;
};

/// Browses for a file.
class CFileNameCtrl : public PathEdit {
public:
    enum class Mode {
        AnyFile,
        ExistingFile,
        FileToWrite, ///< Asks before an existing file is chosen.
    };

    /// `filter` is in the form of `QFileDialog`: "Scenes (*.mdl);;All files (*)".
    CFileNameCtrl(Mode mode, const QString& title, const QString& filter, QWidget* parent = nullptr);

protected:
    QString AskPath() override;

private:
    Mode m_mode;
    QString m_title;
    QString m_filter;
};

/// Browses for a folder, whose path ends with a separator.
class CFolderNameCtrl : public PathEdit {
public:
    explicit CFolderNameCtrl(const QString& title, QWidget* parent = nullptr);

protected:
    QString AskPath() override;

private:
    QString m_title;
};

} // namespace zelto
