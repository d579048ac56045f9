#pragma once

#include <QDialog>

class QCheckBox;
class QDialogButtonBox;
class QLabel;
class QProgressBar;
class QPushButton;

namespace zelto {

class ThumbnailRun;
struct PreviewSettings;

/// Starts and stops a run over materials, shows how far it has come, and closes at its end.
class ThumbnailRunDialog : public QDialog {
    Q_OBJECT

public:
    /// It starts as soon as it opens, and also renders the materials that have a thumbnail.
    void SetAutoStart();

signals:
    void runStarted();

protected:
    ThumbnailRunDialog(const QString& title, const QString& startText, QString stopText, QWidget* parent);

    /// Once, before it is shown. The settings are read when the run starts.
    void Drive(ThumbnailRun& run, const PreviewSettings& settings);
    void AddAtTop(QWidget* row);
    QProgressBar& GetBar() const { return *m_bar; }

private:
    void OnStartStop(ThumbnailRun& run, const PreviewSettings& settings);

    QString m_stopText;
    QCheckBox* m_force;
    QProgressBar* m_bar;
    QLabel* m_progress;
    QDialogButtonBox* m_buttons;
    QPushButton* m_start;
};

} // namespace zelto
