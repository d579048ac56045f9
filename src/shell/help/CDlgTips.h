#pragma once

#include "shell/help/TipReader.h"

#include <QDialog>

#include <optional>

class QCheckBox;
class QLabel;

namespace zelto {

/// The Tip of the Day. It goes on where it stopped the last time.
class CDlgTips : public QDialog {
    Q_OBJECT

public:
    CDlgTips(const std::string& homeFolder, QWidget* parent);

    static bool IsShownAtStartup();
    /// The next start shows the first tip.
    static void StartOver();

    void done(int result) override;

private:
    void OpenTips(const QString& path);
    void ShowNextTip();

    std::optional<TipReader> m_tips;
    QLabel* m_heading;
    QLabel* m_text;
    QCheckBox* m_atStartup;
};

} // namespace zelto
